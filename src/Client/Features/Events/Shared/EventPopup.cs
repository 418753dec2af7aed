namespace Duskhollow;

/// <summary>Which screen shows an event of the list.</summary>
public enum EventMenuType
{
    Small = 1,
    Big = 2,
    Noel2022 = 3,
}

/// <summary>The list of running events. A tap opens one.</summary>
public sealed class EventPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;

    private Action? seen;

    /// <summary>The events that are on.</summary>
    public static List<EventMenuData> OpenEvents =>
        GlobalData.Get<List<EventMenuData>>()?.FindAll(static data => data.status && EventScreens.SecondsTo(data.GetEndTimeTimestamp()) > 0) ?? [];

    /// <summary>Shows the list.</summary>
    /// <param name="seen">Runs when one was opened or left.</param>
    public void SetData(Action seen)
    {
        this.seen = seen;
        Fill();
    }

    /// <summary>Whether an event is new to the player, or something in it waits for them.</summary>
    public static bool CheckShowEventNotify(EventMenuData data)
    {
        if (!GetOldEvents().Contains(data.eventId))
            return true;
        if (data.eventPlayerData?.checkinStatus is not { } visits)
            return false;
        return (!visits.claim && data.checkInStreak is { Count: > 0 }) || (data.type == (int)EventMenuType.Big && BalanceOf(data.currency) > 0);
    }

    /// <summary>The events that the player has opened before.</summary>
    public static List<string> GetOldEvents() => Utilities.DeserializeObject<List<string>>(DataManager.GetString(SaveTag.oldEventCache)) ?? [];

    /// <summary>What a player has of an event's own money.</summary>
    public static int BalanceOf(string currency) => Admin.playerData.currencyEvent.GetValueOrDefault(currency);

    /// <summary>Takes over how far the player is in an event that is open, when home has read it anew. False when the news is about something else.</summary>
    public static bool Follow(EventMenuData open, Type news)
    {
        if (news != typeof(List<EventMenuData>) || GlobalData.Get<List<EventMenuData>>()?.Find(data => data.eventId == open.eventId)?.eventPlayerData is not { } own)
            return false;

        // gifts that were taken stay taken: with fewer of them it was asked for before the last one, and newer news is on its way
        if (TakenIn(own) < TakenIn(open.eventPlayerData))
            return false;
        open.eventPlayerData = own;
        return true;
    }

    private static int? TakenIn(EventPlayerData? own) => own?.checkinStatus is { } status ? status.claim ? status.day : status.day - 1 : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    // at midnight one event follows the other
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(List<EventMenuData>))
            Fill();
    }

    private void Fill() => _scroller.Show<EventCell, EventMenuData>(OpenEvents, (cell, data) => cell.SetData(data, CheckShowEventNotify(data), OnNewsClicked));

    private void OnNewsClicked(EventMenuData data)
    {
        switch ((EventMenuType)data.type)
        {
            case EventMenuType.Small:
                Open(Constant.PATH_EVENT_MENU_POPUP).Get<EventMenuController>()!.SetData(data);
                break;
            case EventMenuType.Big:
                Open(Constant.PATH_EVENT_MENU_BIG_POPUP).Get<BigEventMenuController>()!.SetData(data);
                break;
            case EventMenuType.Noel2022:
                Open(Constant.PATH_EVENT_NOEL2022_POPUP).Get<EventMenuNoel2022Controller>()!.Init(data);
                break;
            default:
                Log.Info(nameof(EventPopup), "EventMenuType invalid");
                return;
        }

        CacheEvent(data.eventId);
    }

    private SceneObject Open(string key)
    {
        var screen = Assets.LoadSceneObject(key, UtilityUI.LowPopupContainerTf!);

        // what waited in it may have been taken
        Start(async routine =>
        {
            await routine.Until(() => !screen.Exists());
            ShowNews();
        });
        return screen;
    }

    private void ShowNews()
    {
        _scroller.RefreshActiveCellViews();
        seen?.Invoke();
    }

    private void CacheEvent(string eventId)
    {
        DataManager.SetString(SaveTag.oldEventCache, Utilities.SerializeObject(GetOldEvents().Append(eventId).Distinct()));
        ShowNews();
    }
}

/// <summary>An event in the list.</summary>
public sealed class EventCell : CellView
{
    [FromTemplate] private Button _btn = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _img = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goNoti = null!;

    private EventMenuData _data = new();
    private Action<EventMenuData>? onNewsClicked;

    public void SetData(EventMenuData data, bool isShowNoti, Action<EventMenuData> clicked)
    {
        (_data, onNewsClicked) = (data, clicked);
        _txtTitle.Value = Utilities.GetLocalize(data.title.ToLowerInvariant());
        _goNoti.SetActive(isShowNoti);
        ShowLoadingObj(true);
        if (Assets.GetIcon(data.path) == data.path)
            Show(() => _img.Sprite = data.path);
        else
            EventScreens.Manager<NewsManager>().DownloadNewsImage(data.eventId, data.path, picture =>
            {
                // the row may show another event by now
                if (this.Exists() && _data == data)
                    Show(() => _img.Show(picture));
            });
    }

    protected override void OnCreate() => _btn.Clicked += () => onNewsClicked?.Invoke(_data);

    private void Show(Action picture)
    {
        picture();
        ShowLoadingObj(false);
    }

    private void ShowLoadingObj(bool isActive)
    {
        _goLoading.SetActive(isActive);
        _img.Object.SetActive(!isActive);
    }
}
