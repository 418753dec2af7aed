/*
 * Drives the loading screen from the first frame to the change to the home screen. LoadAllAction
 * starts one attempt, which runs the session's reads side by side against a time limit, and either
 * finishes in LoadingCompleted or hands its failure to RetryGetGameData. That one starts the next
 * attempt by itself or shows a popup whose button does. The attempts share the failure count, the
 * start of the waiting time and the flag that says where the tables come from. After each wait the
 * code checks that the screen still exists before it goes on.
 */
namespace Duskhollow;

/// <summary>The loading screen: reads everything that the game needs of the player's session, tries again when something fails, and opens the home screen.</summary>
public sealed partial class SceneLoadingManager : Component
{
    private const string TAG = nameof(SceneLoadingManager);
    private const string LOADING_TIMEOUT = "loading_timeout";

    /// <summary>Failures that the player doesn't hear of.</summary>
    private const int MaxSilentRetry = 3;

    [FromTemplate] private Text _playerIdTxt = null!;
    [FromTemplate] private Button btnSendSupport = null!;
    [FromTemplate] private LoadingThemeUIController _loadingThemeController = null!;
    [FromTemplate] private string _globalAdSetting = "";
    [FromTemplate] private string _vnAdSetting = "";
    [FromTemplate] private string _thAdSetting = "";

    [Manager] private AddressableDownloadManager _remoteAssetDownloadManager = null!;

    /// <summary>Whether the service's tables are read anew; otherwise the copies on this machine are good enough.</summary>
    private bool _isUpdateGameData;

    /// <summary>
    /// Counts failed attempts since the start or the last press of the popup's button. It is raised
    /// before it is compared, so failures one to three are retried silently and the fourth opens
    /// the popup.
    /// </summary>
    private int _nbRetry;
    private ConfirmPopup? retryPopup;

    // since when the player waits, over all attempts of which they haven't heard
    private double waitsSince;

    private PlayfabApiService Api => Playfab.ApiService;

    private PlayfabPlayerService Players => Playfab.PlayerService;

    private TechnicalSetting Technical => Admin.clientSettingSystemData.setting.technicalSetting;

    protected override void OnCreate()
    {
        var installer = GameInstaller.Instance;
        installer.GetManager<UserSupportController>().Use(btnSendSupport);
        _playerIdTxt.Value = Admin.playerData.playerId;
        SetupAds();
        _isUpdateGameData = Admin.IsUpdateGameData();
    }

    protected override void OnFirstFrame()
    {
        Screens.SetCurrentScene(ScreenGame.Loading);
        PlayFakeLoading();
        // Set before the first attempt, because the time limit is reckoned from here and not from
        // the start of each attempt.
        waitsSince = Game.Current.Real.Time;
        FriendManager.Instance.InitGetFriendData().Forget();
        LoadAllAction();
    }

    private void SetupAds() => GameInstaller.Instance.GetManager<AdsManager>().Initialized(Admin.playerData.playerId, new AdSetting
    {
        ISAndroidId = DeviceInfo.BundleId switch
        {
            Deployment.MainEdition => _vnAdSetting,
            Deployment.ThaiEdition => _thAdSetting,
            _ => _globalAdSetting,
        },
    });

    /// <summary>One attempt to read everything. What a late one still brings is kept, but no longer opens the home screen.</summary>
    private async void LoadAllAction()
    {
        try
        {
            var session = GetServerDataAsync();
            // What is left of the limit after all silent attempts. With a limit of 30000 ms and 12
            // s already gone, 18 s remain; once it is used up, the negative rest is raised to
            // zero.
            var patience = TimeSpan.FromMilliseconds(Technical.timeoutLoadingSceneInMs) - TimeSpan.FromSeconds(Game.Current.Real.Time - waitsSince);
            // WhenAny doesn't cancel the loser: after a timeout the reads go on and still store
            // what they bring, while this attempt ends in the catch below.
            if (await Task.WhenAny(session, Game.Current.Main.Delay(patience > TimeSpan.Zero ? patience : TimeSpan.Zero)) != session)
                throw new TimeoutException(LOADING_TIMEOUT);
            // WhenAny doesn't throw for a failed session. This await, on a task that has already
            // ended, brings its exception out.
            await session;
            if (this.Exists())
                await LoadingCompleted();
        }
        catch (Exception failure)
        {
            // Failures of LoadingCompleted land here as well and cost an attempt. Nobody awaits
            // this method, so nothing above it could catch them.
            if (this.Exists())
                RetryGetGameData(failure.Message);
        }
    }

    private async Task GetServerDataAsync()
    {
        // One task shared by the theme, the bag and the list below, so that the daily login is
        // asked for only once in an attempt.
        var visit = GetDailyLoginAsync();
        List<Task> first =
        [
            GetThemeDataAsync(visit), visit, GetWeeklyRoleGroup(), GetSkinCollection(), GetCatalogItems(), GetClientDataAsync(),
            DownloadEventAssets(Constant.EVENT_BIG_ASSET), DownloadEventAssets(Constant.EVENT_SMALL_ASSET), DownloadEventAssets(Constant.EVENT_IAP_ASSET),
            GetDataMonthlyCardAsync(), GetUserPublisherDataAsync(), GetSpinEndgame(),
        ];
        if (!Admin.loginSystemData.loginData.isUnlockedVoiceMode)
            first.Add(GetSettingForQuestionToUnlockVoiceMode());
        // Started before the first group is awaited, so both run at the same time. Awaiting them
        // in turn only decides whose failure is told: one of the first group goes before one of
        // the second.
        var second = Task.WhenAll(ReadBag(), GetAnnouncementDataAsync(), CheckReconnectMatchAsync());
        // WhenAll waits for the whole group even when one task has failed, then throws the failure
        // that stands first in the list.
        await Task.WhenAll(first);
        await second;

        // the visit brings the gift of the day, which lies in the bag from then on
        async Task ReadBag()
        {
            // Waits for the end of the visit, failed or not; its failure is already reported
            // through the first group.
            await Task.WhenAny(visit);
            await GetInventoryAsync();
        }
    }

    /// <summary>Tries again by itself for a while, then asks the player.</summary>
    private void RetryGetGameData(string reason)
    {
        if (retryPopup.Exists())
            return;
        // From the first failure on, the tables come from the service. A copy that can't be read
        // would otherwise fail each further attempt in the same way.
        _isUpdateGameData = true;
        _nbRetry++;
        EngineLog.Info($"retry get game data: {_nbRetry}");
        // A timeout skips the silent attempts, since the waiting time is used up and another one
        // would have none left.
        if (_nbRetry <= MaxSilentRetry && reason != LOADING_TIMEOUT)
        {
            LoadAllAction();
            return;
        }

        Log.Error(TAG, $"LoadAllAction: ex.Message={reason}\n{Admin.erroMsg}");
        // A known trouble of the connection replaces the whole text. Otherwise the general line,
        // the translated reason and the last error message are put together, and TrimEnd later
        // removes the empty line that a blank message leaves.
        LoadPopupRetry(Wire.Trouble?.ToString() ?? $"{Utilities.GetLocalize("get_game_data_failed")}\n{Utilities.GetLocalize(reason)}\n{Admin.erroMsg}");
    }

    private void LoadPopupRetry(string reason)
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_CONFIRM_POPUP, UtilityUI.canvasOverlayTf!);
        retryPopup = popup.Get<ConfirmPopup>()!;
        retryPopup.InitData(false, "NOTICE", reason.TrimEnd(), titleYes: Utilities.GetLocalize("OK"), isAllowTapOutBtn: false, callback_yes: () =>
        {
            // the popup is still fading, and mustn't keep the next failure from being told
            retryPopup = null;
            _nbRetry = 0;
            // Without a new start the next attempt would find its time already spent and end in a
            // timeout at once.
            waitsSince = Game.Current.Real.Time;
            LoadAllAction();
        });
    }

    private async Task LoadingCompleted()
    {
        // The versions are noted only after a full read from the service. Noting them after a
        // restore or a partial read would mark old tables as current.
        if (_isUpdateGameData && !isTitleDataIncomplete)
        {
            DataManager.SetInt(SaveTag.gameDataVersion, Admin.clientSettingSystemData.setting.gameDataVersion);
            DataManager.SetString(SaveTag.gameVersion, DeviceInfo.Version);
        }

        var installer = GameInstaller.Instance;
        installer.GetManager<FriendChatManager>().LoadFriendChat();
        // The chat connects in the background, but the push notifications below are awaited, so a
        // failure there counts as a failed attempt.
        installer.GetManager<ChatController>().Connect().Forget();
        await installer.GetManager<PushNotificationManager>().Connect();
        var newcomers = installer.GetManager<TrackingNewUser>();
        newcomers.TrackNewUserEvent(TrackingEventName.Z_EXIT_LOADING);
        var globalChat = installer.GetManager<GlobalChatManager>();
        globalChat.Initialize();
        globalChat.GetNumberNewMessageInGlobalChatFirstTime();
        if (!this.Exists())
            return;

        StopFakeLoading();
        // The change of scene hangs on the callback, so the bar reaches its end first.
        IncreasePercent(98, 100, () =>
        {
            installer.GetManager<UserSupportController>().Hide();
            installer.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_MENU, () =>
            {
                newcomers.TrackNewUserEvent(TrackingEventName.Z_FIRST_ENTER_MENU);
                TellOfNewEmail();
            });
        });
    }

    private void TellOfNewEmail()
    {
        var login = Admin.loginSystemData;
        if (login.HasNewEmail)
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("EMAIL_LINKED"), DataManager.GetString(SaveTag.RegisteredEmail)), 4);
        // Cleared whether or not a notice was shown, so one new address is told once.
        login.HasNewEmail = false;
    }
}
