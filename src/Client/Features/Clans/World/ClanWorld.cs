namespace Duskhollow;

// What the game knows of the clan at the moment, and whom it tells of changes.
public sealed partial class ClanWorld
{
    public const string TAG = "ClanWorld";

    private ChatController _chatController = null!;

    /// <summary>The way in which the clan's screens tell each other of changes.</summary>
    public ClanController controllerClan { get; private set; } = null!;

    /// <summary>The clan's chat as it is kept on this machine.</summary>
    public ClanChatDatabase clanChatDatabase { get; private set; } = null!;

    /// <summary>Absent until it has been read. What shows the clan's frames finds it among the records, too.</summary>
    public Clan? clanInfo
    {
        get;
        private set
        {
            field = value;
            GlobalData.Set(value);
        }
    }

    /// <summary>The older quests of the clan's level.</summary>
    public List<ClanQuestSetting> clanQuestSettings { get; } = [];

    public QuantityOnlineClanRow clanManager { get; private set; } = new();

    public List<ClanMember> clanMembers { get; private set; } = [];

    /// <summary>The fund's entries read so far, newest first.</summary>
    public List<ClanLedger> lsClanLedger { get; } = [];

    public ClanRole roleInClan { get; private set; }

    public ClanLedgerAds ledgerAds { get; private set; } = new();

    /// <summary>The outfits of the clan's shop; absent until they have been read.</summary>
    public List<ClanShopItemData>? lsClanSkin { get; private set; }

    /// <summary>Who wants to hear of changes, for as long as the owner exists.</summary>
    public List<(Action? Callback, SceneObject Owner)> notifyWhenInfoChange { get; } = [];

    /// <summary>Whether the clan was read since it became the player's.</summary>
    public bool isJoinedClan { get; set; }

    /// <summary>The shop was read anew.</summary>
    public Action? ClanShopUpdated { get; set; }

    private PlayfabApiService Api => Playfab.ApiService;

    private static ClanLevelSetting Levels => GlobalData.Get<ClanLevelSetting>() ?? new();

    public void Init()
    {
        _chatController = GameInstaller.Instance.GetManager<ChatController>();
        controllerClan.Init(this, _chatController);
        clanChatDatabase.Init(this, Admin);
    }

    /// <summary>The name under which a clan's picture is kept.</summary>
    public static string GetClanAvatarDownloadKey(string clanId) => clanId + "_avatar";

    /// <inheritdoc cref="GetClanAvatarDownloadKey"/>
    public static string GetClanBackgroundDownloadKey(string clanId) => clanId + "_background";

    /// <summary>What a clan of this level may do; absent for a level that nobody knows.</summary>
    public static ClanSetting? GetLevel(int level) => Levels.clanLevelSetting.GetValueOrDefault(level.ToString(System.Globalization.CultureInfo.InvariantCulture));

    /// <summary>Tells everybody who shows the clan that something about it has changed.</summary>
    public void NotifyInfoChange()
    {
        notifyWhenInfoChange.RemoveAll(static entry => entry.Callback is null || !entry.Owner.Exists());
        foreach (var (callback, _) in notifyWhenInfoChange.ToArray())
            try
            {
                callback!();
            }
            catch (Exception error)
            {
                EngineLog.Exception(error);
            }
    }

    protected override void OnCreate()
    {
        controllerClan = Object.Add<ClanController>();
        clanChatDatabase = Object.Add<ClanChatDatabase>();
        _clanLost = LogoutClan;
        this.RegisterListener<LogoutSignal>(OnLogout);
        this.RegisterListener<PushNotification>(OnPush);
    }
}
