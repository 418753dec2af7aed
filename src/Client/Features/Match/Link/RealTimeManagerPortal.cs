namespace Duskhollow;

/// <summary>Turns what the match's server says into events, and the player's wishes into requests.</summary>
public sealed partial class RealTimeManagerPortal : Component, IMatchReceiver
{
    private const string TAG = nameof(RealTimeManagerPortal);

    [FromTemplate] private RealtimeServerPortal _realtimeServerPortal = null!;

    private InGameDataAdmin _ingameDataAdmin = null!;
    private InGameEventManager _ingameEventManager = null!;
    private GameAbilityController _gameAbilityController = null!;
    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private GameManager _gameManager = null!;
    [Manager] private VoiceServiceManager _voiceServiceManager = null!;
    [Manager] private PopupManager _popupManager = null!;
    [Manager] private SoundManager _soundManager = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private HubManager _hubManager = null!;
    [Manager] private PWFManager _pWFManager = null!;

    // the state of the match for everybody

    /// <summary>The stage, and the seconds that are left of it.</summary>
    public event Action<TimeSystem.Stage, float>? OnChangeStage;

    /// <summary>How often each role is in the deck.</summary>
    public event Action<Dictionary<RoleCode, int>>? OnReceivedGameDeckPacket;

    public event Action<PlayerInfoData>? OnUpdatePlayerChannelPublic;

    public event Action<PlayerInfoData>? OnUpdatePlayerChannelPrivate;

    /// <summary>The seat at each microphone.</summary>
    public event Action<int[]>? OnMicSlotUpdated;

    public event Action<int>? OnBlasterBomberHolderResponse;

    // the own player

    public event Action<RoleCode>? OnAnnounceRoleMine;

    public event Action<GangCode>? OnNoticeGang;

    public event Action<VoiceChannel.Type>? OnReceivedSwitchChannelPacket;

    public event Action? OnCheckAbilityWitchRevivalSuccess;

    public event Action<int>? OnResponseChooseTargetAbility;

    public event Action<Ability.Code, int>? OnResponseInfectingAbility;

    public event Action<int>? OnResponseAbilityPermanentTarget1;

    public event Action<GangCode>? OnResponseAbilityPermanentTargetGangCode;

    public event Action<int>? OnResponseAbilityPersistentTarget1;

    public event Action<int>? OnArmorManScarCountResponse;

    public event Action<int>? OnAugurStarCountResponse;

    public event Action<int>? OnVampireRemainBiteResponse;

    public event Action? OnBlasterBombRemainingTurnResponse;

    // those who know of one another

    public event Action<PlayerZazovudaData>? OnUpdateZazovudaChannel;

    /// <summary>Also tells whether both lovers are known at once.</summary>
    public event Action<PlayerCupidData, bool>? OnCupidResponse;

    public event Action<PlayerVampireData>? OnVampireResponse;

    public event Action<PlayerReaperData>? OnUpdateReaperChannel;

    public event Action<PlayerLittleGirlData>? OnLittleGirlResponse;

    public event Action<PlayerBomberData>? OnBomberResponse;

    // what abilities have found out

    public event Action<int, RoleCode>? OnSeerResponse;

    public event Action<int, SenseCode>? OnAuraSeerResponse;

    public event Action<int, int, bool>? OnDetectiveResponse;

    public event Action<int, int, bool>? OnInspectorResponse;

    public event Action<List<int>, bool>? OnBeastTamerResponse;

    public event Action<int>? OnZazovudaShamanResponse;

    /// <summary>From whom to whom a gift goes.</summary>
    public event Action<int, int>? OnSantaClausResponse;

    // messages

    public event Action<MessageLogInGame>? OnReceivedChatMessagePacket;

    public event Action? OnUserGotBanned;

    /// <summary>From seat, to seat, item, quantity.</summary>
    public event Action<int, int, string, int>? OnReceivedThrowItemPacket;

    public event Action<StageEvent>? OnServerSendMessage;

    public event Action<HeroJoiningData>? OnHeroJoiningEvent;

    public event Action<PongInfo>? OnReceiveInfoPongToSync;

    // the link

    public event Action? OnConnectedRealtime;

    public event Action? OnReconnectingRealtime;

    public event Action? OnReconnectedRealtime;

    /// <summary>The match stands as everybody else sees it.</summary>
    public event Action? OnCaughtUp;

    public event Action? OnDisconnectingRealtime;

    public event Action? OnDisconnectedRealtime;

    private TechnicalSetting Setting => _dataAdmin.clientSettingSystemData.setting.technicalSetting;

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
