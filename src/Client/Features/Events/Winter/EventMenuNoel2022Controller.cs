/*
 * Opens the snowball event's popup and switches between its calendar and up to four banner pages.
 * Open finds the running event, creates the popup, runs Init and then goes to the wanted page.
 * Init draws the calendar from the data already at hand, and ReadAnew replaces the player's part
 * when the server answers. The calendar and the banner handler work from the same EventMenuData,
 * and one of them is active at a time.
 */
namespace Duskhollow;

/// <summary>The snowball event: a calendar, and a page for each of its wheels.</summary>
public sealed class EventMenuNoel2022Controller : BasePopup
{
    [FromTemplate] private Noel2022DailyCheckinHandler _dailyCheckinHandler = null!;
    [FromTemplate] private Noel2022BannerEventHander _bannerEventHandler = null!;
    [FromTemplate] private Button _btnCheckin = null!;
    [FromTemplate] private Button _btnBanner1 = null!;
    [FromTemplate] private Button _btnBanner2 = null!;
    [FromTemplate] private Button _btnBanner3 = null!;
    [FromTemplate] private Button _btnBanner4 = null!;

    private EventMenuData _eventMenuData = new();

    /// <summary>
    /// Index i holds the tab of page i + 1; the numbers passed around outside count from 1.
    /// </summary>
    private Button[] Banners => [_btnBanner1, _btnBanner2, _btnBanner3, _btnBanner4];

    /// <summary>Opens the event, if it runs, at the page of this number; 0 is the calendar.</summary>
    public static void Open(int page)
    {
        if (EventPopup.OpenEvents.Find(static data => data.type == (int)EventMenuType.Noel2022) is not { } running)
        {
            EventScreens.Notice("event_expired");
            return;
        }

        var menu = Assets.LoadSceneObject(Constant.PATH_EVENT_NOEL2022_POPUP, UtilityUI.LowPopupContainerTf!).Get<EventMenuNoel2022Controller>()!;
        menu.Init(running);
        // Has to follow Init, which sets the event whose child events limit the page number. Page
        // 0 fails that check, so the calendar stays open.
        menu.ClickOnNavigationButtonAtIndex(page);
    }

    public void Init(EventMenuData news)
    {
        _eventMenuData = news;
        _dailyCheckinHandler.Init(news);
        // A tab is shown for each child event: with two of them, tabs 1 and 2 stay and 3 and 4 are
        // hidden. A missing list counts as none.
        for (var i = 0; i < Banners.Length; i++)
            Banners[i].Object.SetActive(i < (news.childEvents?.Count ?? 0));
        Start(EndWithEvent);
        ReadAnew();
    }

    /// <summary>Opens a page by its number, from 1; others do nothing.</summary>
    public void ClickOnNavigationButtonAtIndex(int index)
    {
        if (index >= 1 && index <= (_eventMenuData.childEvents?.Count ?? 0))
            NavigateToBanner(index);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnCheckin.Clicked += () => Open(_btnCheckin);
        for (var i = 0; i < Banners.Length; i++)
        {
            // Each handler needs its own copy, because the lambdas would share i and find it past
            // the end of the array at the click.
            var number = i + 1;
            Banners[i].Clicked += () => NavigateToBanner(number);
        }

        Open(_btnCheckin);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        // Undoes the subscription from OnCreate; otherwise the event would go on calling a
        // destroyed popup.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        base.OnDestroyed();
    }

    // at midnight the next gift can be taken
    private void OnGlobalDataUpdated(Type type)
    {
        if (EventPopup.Follow(_eventMenuData, type))
            _dailyCheckinHandler.Init(_eventMenuData);
    }

    private void NavigateToBanner(int bannerNumber)
    {
        Open(Banners[bannerNumber - 1]);
        _bannerEventHandler.SetDataBanner(_eventMenuData, bannerNumber);
    }

    private void Open(Button tab)
    {
        // Any tab but the calendar's shows the one banner handler, which is then filled for the
        // page by NavigateToBanner.
        _dailyCheckinHandler.Object.SetActive(tab == _btnCheckin);
        _bannerEventHandler.Object.SetActive(tab != _btnCheckin);
        foreach (var other in Banners.Append(_btnCheckin))
            other.SetState("chosen", other == tab);
    }

    // matches have paid since the list was read, or it is another day
    private async void ReadAnew()
    {
        var response = await EventScreens.Api.GetEventDetails(_eventMenuData.eventId);
        if (response.HasError || response.result?.data?.eventPlayerData is not { } own)
            return;
        // Stored before the check that the popup still exists, since the data belongs to the event
        // and only the drawing needs the popup.
        _eventMenuData.eventPlayerData = own;
        if (this.Exists())
            _dailyCheckinHandler.Init(_eventMenuData);
    }

    private async Task EndWithEvent(Routine routine)
    {
        await EventScreens.End(routine, this, _eventMenuData);
        Hide();
    }
}

/// <summary>Tells which outfits the pages have.</summary>
public sealed class Noel2022InfoPopup : BasePopup;
