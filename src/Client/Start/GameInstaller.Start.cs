namespace Duskhollow;

// the order in which the managers start
public sealed partial class GameInstaller
{
    protected override void OnCreate() => Started = StartUp();

    private async Task StartUp()
    {
        try
        {
            await StartManagers();
        }
        catch (Exception error)
        {
            EngineLog.Exception(error);
            if (this.Exists())
                Game.Current.Find<SplashScreenController>(inactive: true)?.ShowFailure();
        }
    }

    private async Task StartManagers()
    {
        Log.level = LogLevel.Warning;

        // the first record takes a quarter of a second to read, and the log-in shouldn't have to wait for that
        Task.Run(static () => Utilities.DeserializeObject<ClientSetting>(Utilities.SerializeObject(new ClientSetting()))).Forget();
        var dataAdmin = GetManager<DataAdmin>();
        SetLanguage.Restore();
        Utilities.SetLanguageByDeviceSetting();

        // from here on all managers have been created
        await Task.Yield();
        var assetsManager = GetManager<AssetsManager>();
        GetManager<SoundManager>().LoadAudioAssets();

        var androidPlugin = GetManager<NativePluginService>().androidPlugin;
        androidPlugin.Initialize();
        androidPlugin.GetAndroidSdk();
        var gameManager = GetManager<GameManager>();
        gameManager.Init();
        var remoteConfigManager = GetManager<RemoteConfigManager>();
        remoteConfigManager.Init();

        // the game may have begun anew meanwhile
        if (!this.Exists())
            return;

        GetManager<ManagerAvatar>().Init(assetsManager, dataAdmin);
        GetManager<MobileNotificationManager>().Init();
        CurrencyManager.Instance.Init(dataAdmin);
        GetManager<FeatureRedirectManager>().Init(gameManager);
        GetManager<ShowRewardedVideoScript>().Init();
        var clanWorld = GetManager<ClanWorld>();
        clanWorld.Init();
        RegexFileManager.LoadLocalRegexFile();
        BadWordFilterManager.LoadLocalBadWordFilterSetting();
        var fxCurrency = GetManager<FxCurrency>();
        fxCurrency.Init(assetsManager);

        // opens the log-in when it is through
        GetManager<PlayfabManager>().Init(dataAdmin, GetManager<SceneLoaderAsync>(), GetManager<PopupManager>(), fxCurrency, androidPlugin, clanWorld, remoteConfigManager);
    }
}
