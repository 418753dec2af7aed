namespace Duskhollow;

/// <summary>Turns what the match's server says into news for the match, and the player's wishes into requests.</summary>
public sealed partial class RealTimeManagerPortal : Component, IMatchReceiver
{
    private const string TAG = nameof(RealTimeManagerPortal);

    [FromTemplate] private RealtimeServerPortal _realtimeServerPortal = null!;

    private InGameDataAdmin _ingameDataAdmin = null!;
    private InGameEventManager _ingameEventManager = null!;
    private GameAbilityController _gameAbilityController = null!;
    [Manager] private HubManager _hubManager = null!;
    [Manager] private PWFManager _pWFManager = null!;
    private int emojisOnTheirWay;

    /// <summary>What everybody may know of a seat.</summary>
    public event Action<PlayerInfoData>? OnUpdatePlayerChannelPublic;

    public event Action? OnCheckAbilityWitchRevivalSuccess;

    public event Action<int, RoleCode>? OnSeerResponse;

    public event Action<MessageLogInGame>? OnReceivedChatMessagePacket;

    public event Action? OnUserGotBanned;

    /// <summary>The match stands as everybody else sees it.</summary>
    public event Action? OnCaughtUp;

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    protected override void OnCreate()
    {
        var world = GameWorld.Instance;
        _ingameDataAdmin = world.inGameDataAdmin;
        _gameAbilityController = world.gameAbilityController;
        _ingameEventManager = InGameEventManager.Instance;
        _realtimeServerPortal.Receiver = this;
        StartPing();
    }

    protected override void OnDestroyed()
    {
        // a connection that closes with the screen has nobody to tell
        _realtimeServerPortal.Receiver = null;
        IsCatchingUp = false;
    }
}
