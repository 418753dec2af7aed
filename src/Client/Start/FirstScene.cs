/*
 * Builds the object tree in which the game lives, at the start of the program and again for
 * AppManager.Restart. Load empties the root, hangs managers, layers and loading signs under one
 * inactive scene, and wakes that scene last. On the way it fills the static places of UtilityUI
 * and gives SceneLoaderAsync the splash and the cover. Managers are looked up through the
 * installer while the tree still grows, so Register has to come before the first GetManager.
 */
namespace Duskhollow;

/// <summary>The scene with which the game begins, and begins anew after a restart: all long-lived managers, and the places for screens.</summary>
public static class FirstScene
{
    /// <summary>Replaces everything that is there by a new first scene.</summary>
    public static GameInstaller Load()
    {
        var root = Game.Current.Root;
        // After a restart the old scene is still here. Once it is gone, a start that still runs in
        // its installer can find through Exists that it is out of date.
        root.DestroyChildren();

        // everything is there before anything wakes up
        var scene = Layer(root, Constant.SCENE_INIT, active: false);
        var installer = scene.Add<GameInstaller>();
        // The query is lazy: each object comes into being as Register walks through it, so walking
        // it twice would make a second set.
        installer.Register(Managers().Select(manager => new SceneObject(manager.GetType().Name, scene).Add(manager)));
        new SceneObject(nameof(AppManager), scene).Add<AppManager>();
        new SceneObject(nameof(ButtonFeedback), scene).Add<ButtonFeedback>();
        new SceneObject(nameof(ExceptionCatcher), scene).Add<ExceptionCatcher>();
        new SceneObject(nameof(ConfigManager), scene).Add<ConfigManager>();
        new SceneObject(nameof(DataBodyParts), scene).Add<DataBodyParts>();

        // from back to front
        var main = Layer(scene, "CanvasMain");
        UtilityUI.canvasMainTf = main.Box;
        UtilityUI.LowPopupContainerTf = Layer(scene, "LowPopupContainer").Box;
        UtilityUI.canvasOverlayTf = Layer(scene, Constant.TAG_CANVAS_OVERLAY).Box;
        UtilityUI._goLoadingWaiting = Content.Current.Templates.Make("LoadingWaiting", scene, active: false);
        // A second copy of the template, apart from the one in UtilityUI, so either can show while
        // the other stays hidden.
        installer.GetManager<LoadAsyncController>().Show(Content.Current.Templates.Make("LoadingWaiting", scene, active: false)!);
        var splash = Content.Current.Templates.Make(Constant.SCENE_INIT, scene);

        // over everything, while a screen changes
        var cover = Layer(scene, "Cover", active: false);
        cover.Box!.Write("fill", "Night1");
        // a busy machine needs a moment for the next screen
        var sign = Layer(cover, "sign");
        sign.Box!.Write("open", "fade 0.3");
        Content.Current.Templates.Make("Spinner", sign);
        var sceneLoader = installer.GetManager<SceneLoaderAsync>();
        sceneLoader.SplashScreen = splash;
        // Timekeeper reads this and SplashScreen too: a screen counts as shown only when neither
        // is active with an alpha above 0.5.
        sceneLoader.loadingCG = cover.Box;
        UtilityUI.canvasOutsideTf = Layer(scene, "Outside").Box;
        if (Platform.Current.Deployment.DeveloperTools)
        {
            Content.Current.Templates.Make(nameof(DeveloperMenu), scene);
            // it would lie over the log-in; the key ` shows it
            Content.Current.Templates.Make("ScreenConsole", scene)!.Named("window")!.SetActive(false);
            Content.Current.Templates.Make("GameBugReport", scene);
            Content.Current.Templates.Make(nameof(DebugVivoxOverlay), scene);
        }

        // Waking the scene runs GameInstaller.OnCreate, which asks for managers at once, so
        // nothing they need may be added below. Load returns while that start is still under way;
        // Started holds its task.
        scene.SetActive(true);
        return installer;
    }

    private static SceneObject Layer(SceneObject parent, string name, bool active = true)
    {
        // A layer made inactive stays hidden when the scene wakes, until somebody activates it.
        var layer = new SceneObject(name, parent, active) { Tag = name };
        layer.Add<Box>().Stretch();
        return layer;
    }

    /// <summary>The managers that <see cref="GameInstaller.GetManager{T}"/> knows, in the order in which they are created.</summary>
    private static IEnumerable<Component> Managers() =>
    [
        new DataAdmin(), new GameManager(), new RemoteConfigManager(), new AddressableDownloadManager(), new BackgroundTaskController(),
        new TrackingNewUser(), new UserSupportController(), new BattlePassNotificationManager(), new LateRewards(), new GiftNews(),
        new PlayfabManager(), new Possessions(), new PlayerState(),
        new AssetsManager(), new SoundManager(), new PopupManager(), new SceneLoaderAsync(), new LoadAsyncController(), new DownloadManager(),
        new ManagerAvatar(), new SkinCachingController(), new FxCurrency(),
        new NativePluginService(), new AndroidPlugin(), new VibrationManager(), new NativeKeyboardController(), new MobileNotificationManager(), new PlayerCountSystem(),
        new VlmMatchmaking(), new HubManager(), new SocketEmitAckManager(), new PushNotificationManager(),
        new ScreenRecordManager(), new VoiceServiceManager(),
        new NewsManager(), new ThemeManager(), new NotificationBannerManager(), new FeatureRedirectManager(), new AnnouncementCenterController(),
        new PWFManager(), new InventoryManager(),
        new DatabaseController(), new ChatController(), new GlobalChatManager(), new FriendChatManager(), new ChatEmojiManager(),
        new CalculateTextSize(), new ReportWorld(),
        new FriendManager(), new CoupleController(), new ClanWorld(),
        new AdsManager(), new ShowRewardedVideoScript(), new VideoGems(), new EventIAPController(),
    ];
}
