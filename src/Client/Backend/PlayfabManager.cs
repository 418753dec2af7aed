namespace Duskhollow;

/// <summary>Owns the way to the game service: its calls, the player's data, the clan's. Starts last, and then opens the log-in.</summary>
public sealed partial class PlayfabManager : Component
{
    private const string TAG = "PlayfabManager";

    private DataAdmin _dataAdmin = null!;
    private TechnicalSetting _setting = new();
    [Manager] private UserSupportController _userSupportController = null!;
    private SceneLoaderAsync _sceneLoaderAsync = null!;
    private HostSetting _socketHost = new();

    /// <summary>Where the gateway is; changes count until the program ends.</summary>
    public ApiGatewaySetting apiGatewaySetting { get; } = Platform.Current.Deployment.Gateway with { };

    public PlayfabApiService ApiService { get; } = new();

    public PlayfabPlayerService PlayerService { get; } = new();

    public PlayfabClanService ClanService { get; } = new();

    /// <summary>Whether the log-in has been opened.</summary>
    public bool IsInitialized { get; private set; }

    /// <summary>Ends the start of the program: from here on calls go out, and the player sees the log-in.</summary>
    public void Init(
        DataAdmin dataAdmin,
        SceneLoaderAsync sceneLoaderAsync,
        PopupManager popupManager,
        FxCurrency fxCurrency,
        AndroidPlugin androidPlugin,
        ClanWorld clanWorld,
        RemoteConfigManager remoteConfigManager)
    {
        _dataAdmin = dataAdmin;
        _sceneLoaderAsync = sceneLoaderAsync;
        _setting = dataAdmin.clientSettingSystemData.setting.technicalSetting;
        ApiPace.Restore(_setting);
        PlayerService.Init(dataAdmin, this, popupManager, fxCurrency, clanWorld, remoteConfigManager, GameInstaller.Instance.GetManager<CoupleController>());
        ApiService.Init(dataAdmin, this, popupManager);
        ClanService.Init(dataAdmin, this);

        StopFakeLoading();
        ShowLoading(100);
        Log.Info(TAG, "Initializing....");
        if (Platform.Current.Deployment.DeveloperTools)
            ShowServerPanel();
        else
            OpenLogin();
    }

    /// <summary>The host of one of the realtime servers: "Realtime", "Chat", "QBT", "PWF" or "Push".</summary>
    public string GetSocket(string socketName)
    {
        switch (socketName)
        {
            case Constant.REALTIME_SOCKET_KEY: return _socketHost.Realtime;
            case Constant.CHAT_SOCKET_KEY: return _socketHost.Chat;
            case Constant.QBT_SOCKET_KEY: return _socketHost.QBT;
            case Constant.PWF_SOCKET_KEY: return _socketHost.PWF;
            case Constant.PUSH_SOCKET_KEY: return _socketHost.Push;
            default:
                Log.Error(TAG, socketName + " is not defined");
                throw new InvalidOperationException("SOCKET_NOT_DEFINED");
        }
    }

    /// <summary>Takes the hosts that came with a log-in.</summary>
    public void SetSocketHost(HostSetting hostSetting) => _socketHost = hostSetting;

    public void InvokeEvent<T>(T eventData) => this.PostEvent(eventData);

    protected override void OnCreate()
    {
        Object.Add<PlayfabPlatformBase>();
        this.RegisterListener<OnLoginCompletedSignal>(OnLoginCompleted);
        this.RegisterListener<LogoutSignal>(OnPlayerLogout);
    }

    protected override void OnActivated()
    {
        if (!IsInitialized)
            StartFakeLoading();
        Start(ExcuteApiCatchBatch);
    }

    private void OpenLogin()
    {
        IsInitialized = true;
        _userSupportController.Hide();
        _sceneLoaderAsync.LoadNormalScene(Constant.SCENE_LOGIN);
    }

    /// <summary>Starts the waiting calls in batches, as long as the program runs.</summary>
    private async Task ExcuteApiCatchBatch(Routine routine)
    {
        await routine.Until(() => IsInitialized);
        while (true)
        {
            await routine.Seconds(_setting.delayTimeBetweenBatchInSecond);
            await ApiService.ExcuteBatch(routine);
        }
    }

    private void OnLoginCompleted(OnLoginCompletedSignal signal)
    {
        _setting = _dataAdmin.clientSettingSystemData.setting.technicalSetting;
        ApiService.UpdateClientSetting(_dataAdmin);
    }

    private void OnPlayerLogout(LogoutSignal signal) => PlayerService.OnPlayerLogout();
}
