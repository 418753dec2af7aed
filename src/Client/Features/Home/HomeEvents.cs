/*
 * Keeps the buttons on home that lead to the big event, the small event, the event list and the
 * seasons. OnCreate starts reading the two events before the first frame, and ShowEntries awaits
 * those same tasks before it shows their buttons. What the server answers is put into GlobalData,
 * and the Show and Refresh methods read it back from there, so they can run again after a language
 * change, a download or a closed popup. Nearly every await may outlast home, which is why the
 * methods that touch the screen first ask whether this part still exists. The big event and the
 * small one follow the same path but mark "nothing runs" differently: a null entry for the big
 * one, an empty eventId for the small one.
 */
namespace Duskhollow;

/// <summary>The ways into the events, with how long each still runs and whether something in it waits.</summary>
public sealed class HomeEvents : HomePart
{
    /// <summary>
    /// The event's id is appended to form the label that is asked for, whose status is checked, and
    /// which OnEventAssetsHere compares. All three must build it alike, or the entry won't appear
    /// when its pictures arrive.
    /// </summary>
    private const string BigEventAssets = "EventBigAssets_";
    private const string SmallEventAssets = "EventSmallAssets_";

    [FromTemplate] private Button _eventBigBtn = null!;
    [FromTemplate] private Image _imgIconEventBig = null!;
    [FromTemplate] private Text _txtEventBigName = null!;
    [FromTemplate] private Text _txtEventBigTime = null!;
    [FromTemplate] private SceneObject notificationEventBig = null!;
    [FromTemplate] private Button _eventSmallBtn = null!;
    [FromTemplate] private Box _tfIconEventSmall = null!;
    [FromTemplate] private Text _txtEventSmallName = null!;
    [FromTemplate] private Text _txtEventSmallTime = null!;
    [FromTemplate] private SceneObject notificationEventSmall = null!;
    [FromTemplate] private Button _eventBtn = null!;
    [FromTemplate] private Text _txtNbActiveEvent = null!;
    [FromTemplate] private SceneObject _goNotifyEvent = null!;
    [FromTemplate] private Button _noel2020EventBtn = null!;
    [FromTemplate] private SceneObject[] notificationSeason = null!;
    [FromTemplate] private Button _btnTet2021 = null!;
    [FromTemplate] private Button _btnSummer2021 = null!;

    [Manager] private AddressableDownloadManager Downloads = null!;

    private Routine? _coEventBigCountDown;
    private Routine? _coEventSmallCountDown;
    /// <summary>
    /// Begins as a finished task, so that ShowEntries can await it even before OnCreate has put the
    /// real request here.
    /// </summary>
    private Task _taskGetEventBig = Task.CompletedTask;
    private Task _taskGetEventSmall = Task.CompletedTask;

    /// <summary>Whether the dice board can be entered.</summary>
    public bool HasDiceBoard => _eventBigBtn.Object.ActiveSelf;

    /// <summary>Reads how far the player is in all that runs.</summary>
    public async Task ReadAnew()
    {
        // The three requests run side by side. Home may be gone once the slowest has answered, so
        // nothing on the screen is touched before the check.
        await Task.WhenAll(GetBigEventData(), GetSmallEventData(), GetListResaleEventData());
        if (!this.Exists())
            return;
        UpdateResaleEventUI();
        ShowSeasons();
    }

    /// <summary>Shows the ways into events that are open to the player.</summary>
    public async Task ShowEntries()
    {
        // The list's button needs no data and is set at once. The small event is awaited before
        // the big one, so a slow answer for the small event also holds back this refresh of the
        // big one.
        _eventBtn.Object.SetActive(homeManager.featureManager.IsFeatureUnlocked(Feature.Event, false));
        await _taskGetEventSmall;
        ShowEventSmallButton();
        await _taskGetEventBig;
        ShowEventBigButton(false);
    }

    protected override void OnCreate()
    {
        _taskGetEventBig = GetBigEventData();
        _taskGetEventSmall = GetSmallEventData();
    }

    protected override void OnFirstFrame()
    {
        _eventBigBtn.Clicked += ShowEventBig;
        _eventSmallBtn.Clicked += ShowEventSmall;
        _eventBtn.Clicked += ShowEventList;
        Lead(_noel2020EventBtn, Constant.PATH_NOEL_2020_EVENT_PREFAB, canvasMenuTf);
        Lead(_btnTet2021, Constant.PATH_TET2020_PREFAB, canvasMenuTf);
        Lead(_btnSummer2021, Constant.PATH_SUMMER2021_PREFAB, canvasMenuTf);
        ShowSeasons();
        this.RegisterListener<SeasonGiftSignal>(_ => MarkSeasons());
        GlobalData.OnGlobalDataUpdated += OnDataUpdated;
        this.RegisterListener<EventWaitsSignal>(signal => ShowBigEventNotify(signal.waits));
        this.RegisterListener<OnChangeLanguageSignal>(OnLanguageChanged);
        Downloads.DownloadSuccessEvent += OnEventAssetsHere;
        LoadOnce("ListEventData", static () => GlobalData.Get<List<EventMenuData>>() is not null, GetListResaleEventData, UpdateResaleEventUI);
    }

    /// <summary>
    /// The download manager and the static GlobalData event would otherwise go on calling into a
    /// destroyed home. Whatever OnFirstFrame adds to them must be taken off here.
    /// </summary>
    protected override void OnDestroyed()
    {
        Downloads.DownloadSuccessEvent -= OnEventAssetsHere;
        GlobalData.OnGlobalDataUpdated -= OnDataUpdated;
    }

    /// <summary>
    /// These texts are set from code, so each must be written again in the new language. False is
    /// passed for the big event because a change of language is no reason to announce it.
    /// </summary>
    private void OnLanguageChanged(OnChangeLanguageSignal signal)
    {
        ShowEventBigButton(false);
        ShowEventSmallButton();
        UpdateResaleEventUI();
    }

    // a season has its button only while it runs
    private void ShowSeasons()
    {
        // Season.Times is divided by 1000 to match Now: an endTime of 5,000,000 is compared as
        // 5,000. Without Times the comparison is false, the season becomes none, and all three
        // buttons are hidden.
        var running = Season.Times?.endTime / 1000 > Now ? Screens.eventData.eventGame : EventGame.none;
        _noel2020EventBtn.Object.SetActive(running == EventGame.Noel2020);
        _btnTet2021.Object.SetActive(running == EventGame.LunaNewYear2021);
        _btnSummer2021.Object.SetActive(running == EventGame.Summer2021);
        MarkSeasons();
    }

    private void MarkSeasons() => Array.ForEach(notificationSeason, static mark => mark.SetActive(Noel2020PopupController.HasGift));

    // a new day brings a new gift
    private void OnDataUpdated(Type type)
    {
        if (type == typeof(DailyData))
            MarkSeasons();
    }

    /// <summary>
    /// Only the big event's label is acted on. GetBigEvent leaves the button alone while its
    /// pictures are loading, so this is where it gets shown, with true to let the feature be
    /// announced.
    /// </summary>
    private void OnEventAssetsHere(string label)
    {
        if (label == BigEventAssets + GlobalData.Get<BigEventData>()?.eventId)
            ShowEventBigButton(true);
    }

    private bool IsDownloading(string label) => Downloads.GetDownloadStatus(label) == DownloadStatusEnum.Downloading;

    // the dice board

    private async Task GetBigEventData()
    {
        // A missing result is treated like an empty id: the stored event is cleared and its button
        // hidden. The data is cleared even if home is gone, since GlobalData is shared.
        var running = (await Playfab.ApiService.GetEventBigConfig()).result?.data?.eventId;
        if (string.IsNullOrEmpty(running))
        {
            GlobalData.Set<BigEventData>(null);
            if (this.Exists())
                ShowEntry(_eventBigBtn, false);
            return;
        }

        // Asked for before the event itself is read, because GetBigEvent looks at this label's
        // status to choose between showing the button now and leaving it to OnEventAssetsHere.
        Downloads.AddDownloadRemoteAsset(BigEventAssets + running);
        await this.Still(GetBigEvent(running));
        var shop = (await Playfab.ApiService.GetEventBigShop(running)).result;
        if (shop?.data is not { } packs || Utilities.IsErrorStatus(shop.status))
            return;
        GlobalData.Set(packs.shop);
        RefreshEventBigNotification();
    }

    /// <summary>
    /// Also handed to the event's screen, which can use it to read the event again. On a failed
    /// answer the stored event stays as it was.
    /// </summary>
    private async Task GetBigEvent(string eventId)
    {
        var answer = (await Playfab.ApiService.GetEventBig(eventId)).result;
        if (answer?.data is not { } data || Utilities.IsErrorStatus(answer.status))
            return;
        // The id that was asked for is written into the data, since the label, the asset paths,
        // the icon and the name are all built from it later.
        data.eventId = eventId;
        GlobalData.Set(data);
        if (!IsDownloading(BigEventAssets + eventId))
            ShowEventBigButton(false);
    }

    /// <param name="isNew">Whether its pictures have only just come, so that home couldn't tell of it before.</param>
    private void ShowEventBigButton(bool isNew)
    {
        // Without data the button is left as it is; GetBigEventData hides it itself when no event
        // runs.
        if (!this.Exists() || GlobalData.Get<BigEventData>() is not { } data)
            return;
        // The feature must be unlocked, the end must lie ahead, and the menu must open from the
        // event's own folder. The last keeps the player from an entry whose screen can't be loaded
        // yet.
        var isShown = homeManager.featureManager.IsFeatureUnlocked(Feature.EventBig, false) && data.tsEndDate > Now
            && AssetsManager.Opens($"{data.eventId}/{Constant.PATH_EVENT_BIG_MENU_PREFAB}");
        _imgIconEventBig.Sprite = Assets.GetIcon("icon_event_big_" + data.eventId);
        _txtEventBigName.Value = Utilities.GetLocalize(data.eventId);
        ShowEntry(_eventBigBtn, isShown);
        // Stopped before a new one starts, and also when the entry is hidden. Two countdowns would
        // write to the same text, and the older could hide the button at an outdated end.
        _coEventBigCountDown?.Stop();
        if (!isShown)
            return;
        _coEventBigCountDown = Start(routine => CountDownEvent(routine, _eventBigBtn, _txtEventBigTime, data.tsEndDate));
        if (isNew && homeManager.featureManager.IsNewFeatureUnlock(Feature.EventBig))
            Part<HomeGreetings>().ShowPopupNewUnlockFeature([Feature.EventBig]);
    }

    private void RefreshEventBigNotification()
    {
        if (this.Exists())
            notificationEventBig.SetActive(GlobalData.Get<BigEventData>() is not null && BigEventMenuView.HasFreePack());
    }

    private void ShowEventBig()
    {
        // The button can be visible while the label is downloading again, so the status is checked
        // once more at the click.
        if (GlobalData.Get<BigEventData>() is not { } data || IsDownloading(BigEventAssets + data.eventId))
        {
            Popups.ShowEventNotice(canvasOverlayTf, Utilities.GetLocalize("LOADING_DATA"), 2);
            return;
        }

        // OpenView names the screen for as long as it is open, and the close callback sets it back
        // to None. If that callback were lost, home would go on believing that the event is open.
        Part<HomeController>().OpenView = PopupHomeType.EventBig;
        var screen = Assets.LoadSceneObject($"{data.eventId}/{Constant.PATH_EVENT_BIG_MENU_PREFAB}", canvasMenuTf).Get<NewBigEventMenuController>()!;
        screen.CallbackClose = () => Part<HomeController>().OpenView = PopupHomeType.None;
        screen.CbGetBigEvent = GetBigEvent;
        screen.CbRefreshNoti = RefreshEventBigNotification;
    }

    // the small event

    private async Task GetSmallEventData()
    {
        var response = await Playfab.ApiService.GetEventSmall();
        if (response.HasError || response.result?.data is not { } data)
            return;
        // Stored even when the id is empty, so that an event which has ended replaces the old one.
        // Only the download is skipped then.
        GlobalData.Set(data);
        if (data.eventId != "")
            Downloads.AddDownloadRemoteAsset(SmallEventAssets + data.eventId);
        ShowEventSmallButton();
        RefreshEventSmallNotification();
    }

    private void ShowEventSmallButton()
    {
        if (!this.Exists())
            return;
        var data = GlobalData.Get<SmallEventData>() ?? new();
        // The start is included and the end is not: with a start of 100 and an end of 200, the
        // entry shows from 100 up to 199 and is hidden at 200.
        var isShown = data.eventId != "" && homeManager.featureManager.IsFeatureUnlocked(Feature.EventSmall, false) && data.tsStartDate <= Now && Now < data.tsEndDate;
        ShowEntry(_eventSmallBtn, isShown);
        _coEventSmallCountDown?.Stop();
        if (!isShown)
            return;
        _txtEventSmallName.Value = Utilities.GetLocalize("event_small_title_" + data.eventId);
        // This method runs again after each reading and each change of language, so the former
        // icon is removed first, or icons would pile up in the box.
        _tfIconEventSmall.Object.DestroyChildren();
        // An event with the id "abc" looks for "abc/EventSmallMenuIcon_abc". If that can't be
        // opened, the default icon is used, so missing pictures don't hide the small event.
        var own = $"{data.eventId}/EventSmallMenuIcon_{data.eventId}";
        Assets.LoadSkinPrefab(AssetsManager.Opens(own) ? own : Constant.PATH_EVENT_SMALL_MENU_ICON_DEFAULT, _tfIconEventSmall.Object);
        _coEventSmallCountDown = Start(routine => CountDownEvent(routine, _eventSmallBtn, _txtEventSmallTime, data.tsEndDate));
    }

    private void RefreshEventSmallNotification()
    {
        if (this.Exists())
            notificationEventSmall.SetActive(GlobalData.Get<SmallEventData>() is { eventId: not "" } data && SmallEventPopup.HasNews(data));
    }

    private void ShowEventSmall()
    {
        if (GlobalData.Get<SmallEventData>() is not { eventId: not "" } data || IsDownloading(SmallEventAssets + data.eventId))
        {
            Popups.ShowEventNotice(canvasOverlayTf, Utilities.GetLocalize("LOADING_DATA"), 2);
            return;
        }

        Part<HomeController>().OpenView = PopupHomeType.EventSmall;
        var popup = Assets.LoadSceneObject(Constant.PATH_EVENT_SMALL_PREFAB, canvasMenuTf).Get<SmallEventPopup>()!;
        popup.CallbackClosePopup = () => Part<HomeController>().OpenView = PopupHomeType.None;
        popup.CbRefreshNoti = RefreshEventSmallNotification;
    }

    // the list

    private async Task GetListResaleEventData()
    {
        var response = await Playfab.ApiService.GetListEvents();
        if (response.HasError || response.result?.data is not { } events)
            return;
        // Details are asked for one after another, and only for events whose status is set. An
        // event whose details fail stays in the list with the player data it came with. The list
        // is stored after the loop, so listeners don't see it half filled.
        foreach (var running in events.Where(static data => data.status))
            if ((await Playfab.ApiService.GetEventDetails(running.eventId)) is { HasError: false, result.data.eventPlayerData: { } own })
                running.eventPlayerData = own;
        GlobalData.Set(events);
    }

    private void UpdateResaleEventUI()
    {
        if (!this.Exists())
            return;
        var events = GlobalData.Get<List<EventMenuData>>();
        // Drops remembered ids that the server no longer lists: with a, b and c remembered and b,
        // c and d listed, b and c are saved. While the list is still null nothing is trimmed,
        // since every id would look outdated.
        if (events is not null && EventPopup.GetOldEvents() is { Count: > 0 } seen)
            DataManager.SetString(SaveTag.oldEventCache, Utilities.SerializeObject(seen.FindAll(id => events.Exists(data => data.eventId == id))));
        ShowEventNotifyIfNeeded();
        _txtNbActiveEvent.Value = $"{EventPopup.OpenEvents.Count} {Utilities.GetLocalize("inventory_tag_event")}";
        _eventBtn.Object.SetActive(homeManager.featureManager.IsFeatureUnlocked(Feature.Event, false));
        if (events is { Count: > 0 })
            Screens.redNotiDataCenter.UpdateNotiData(RedDotNotificationKey.RESALE_EVENT);
        else
            Screens.redNotiDataCenter.RemoveNotiData(RedDotNotificationKey.RESALE_EVENT);
        // Posted after the red dot data has changed, so that listeners read the new state.
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    private void ShowEventNotifyIfNeeded() =>
        ShowBigEventNotify(EventPopup.OpenEvents.Exists(EventPopup.CheckShowEventNotify));

    /// <summary>
    /// Set both by the check over the open events and directly by EventWaitsSignal; whichever comes
    /// last decides.
    /// </summary>
    private void ShowBigEventNotify(bool isShowNotify) => _goNotifyEvent.SetActive(isShowNotify);

    private void ShowEventList()
    {
        if (EventPopup.OpenEvents.Count == 0)
        {
            // A null list hasn't been read yet, while a list without open events means that
            // nothing runs.
            Notices.Show(GlobalData.Get<List<EventMenuData>>() is null ? "LOADING_DATA" : "NO_EVENT_RUNNING");
            return;
        }

        Ping();
        Assets.LoadSceneObject(Constant.PATH_EVENT_LIST_POPUP, canvasMenuTf).Get<EventPopup>()!.SetData(ShowEventNotifyIfNeeded);
    }

    /// <summary>
    /// The time left is worked out from the clock on every turn instead of being counted down, so
    /// late wake-ups don't add up. With 3 seconds left it shows 3, 2 and 1, then hides the entry;
    /// an end that has already passed hides it at once.
    /// </summary>
    private async Task CountDownEvent(Routine routine, Button entry, Text time, long end)
    {
        time.Object.SetActive(true);
        for (var left = end - Now; left > 0; left = end - Now)
        {
            time.Value = Utilities.FormatDateTimeFromTimestamp(left);
            await routine.RealSeconds(1);
        }

        ShowEntry(entry, false);
    }
}
