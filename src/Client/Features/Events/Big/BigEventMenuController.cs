/*
 * Builds a tabbed menu out of whatever one event has to offer. SetData shows what is known
 * already, awaits the player's details, lays out the tabs in the order calendar, outfits, shop,
 * board, and then starts the routine that closes the screen when the event ends. Screens and
 * buttons are paired by their position in tabs, and callbacks remember those positions, so tabs
 * may be appended but not removed or reordered. Progress signals and global updates later renew
 * the balance and the gift mark.
 */
namespace Duskhollow;

/// <summary>A big event of the list: a calendar, the outfits of its parts, a shop and a board, each only when the event has it.</summary>
public sealed class BigEventMenuController : EventMenuScreen
{
    /// <summary>
    /// These four are places in _tabTemplates and must match its order. They aren't positions in
    /// tabs: an event with a calendar and two outfit parts has tabs 0, 1 and 2, made from templates
    /// 3, 0 and 0.
    /// </summary>
    private const int Skin = 0;
    private const int Shop = 1;
    private const int Leaderboard = 2;
    private const int Daily = 3;

    [FromTemplate] private Box _screenGroup = null!;
    [FromTemplate] private Pattern<EventSkinMenu> _skinTemplate = null!;
    [FromTemplate] private Pattern<EventShopMenu> _shopTemplate = null!;
    [FromTemplate] private Pattern<SeasonLeaderboardPopup> _leaderboardTemplate = null!;
    [FromTemplate] private Pattern<EventDailyCheckinMenu> _checkinTemplate = null!;
    [FromTemplate] private Pattern<EventShopButton>[] _tabTemplates = null!;
    [FromTemplate] private Box _tabGroup = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private SceneObject _goDaily = null!;
    [FromTemplate] private Text _txtDaily = null!;
    [FromTemplate] private Image _imgDaily = null!;

    private readonly List<(SceneObject Screen, EventShopButton Button)> tabs = [];

    protected override string InfoKey => "EVENT_INFO_" + Data.eventId.ToUpperInvariant();

    /// <summary>
    /// Only a claim that is known to be false counts. Without player data or a check-in status the
    /// comparison is with null, and no gift is announced.
    /// </summary>
    private bool HasGift => Data.eventPlayerData?.checkinStatus?.claim == false;

    public async void SetData(EventMenuData eventData)
    {
        Data = eventData;
        SetUI();
        UpdateEventCurrency();
        await EventScreens.Wait(async () =>
        {
            await GetEventData();
            if (!this.Exists())
                return;
            // Drawn a second time because the answer may have brought new player data, and with it
            // another daily amount. The tabs wait until now, since the calendar's mark depends on
            // that data too.
            SetUI();
            InitMenuData();
        });
        if (this.Exists())
            Start(EndWithEvent);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<EventProgressSignal>(GetEventCurrencyData);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        // GlobalData outlives this screen and would go on calling it, and keep it in memory, if
        // the handler stayed.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        base.OnDestroyed();
    }

    // at midnight the next gift can be taken
    private void OnGlobalDataUpdated(Type type)
    {
        if (!EventPopup.Follow(Data, type))
            return;
        SetUI();
        foreach (var (screen, button) in tabs)
        {
            // Only the calendar's screen has this component; the tabs of outfits, shop and board
            // are passed over.
            if (screen.Get<EventDailyCheckinMenu>() is not { } calendar)
                continue;
            calendar.ShowDays();
            button.ShowNotify(HasGift);
        }
    }

    private void SetUI()
    {
        _txtName.Value = Utilities.GetLocalize("TITLE_" + Data.title.ToUpperInvariant());
        _txtTime.Value = Noel2022DailyCheckinHandler.DurationOf(Data);
        var earned = Data.eventPlayerData?.currencyLimitDaily;
        // Without a daily limit this is switched off, and the text below becomes a bare slash,
        // since null is written as nothing.
        _goDaily.SetActive(earned is not null);
        _txtDaily.Value = $"{earned?.received}/{earned?.max}";
        _imgDaily.Sprite = Assets.GetIcon(Data.currency.ToLowerInvariant());
    }

    private async Task GetEventData()
    {
        var response = await EventScreens.Api.GetEventDetails(Data.eventId);
        // A failed or empty answer leaves the old player data in place, so callers can redraw
        // afterwards without asking how it went.
        if (!response.HasError && response.result?.data?.eventPlayerData is { } own)
            Data.eventPlayerData = own;
    }

    private void InitMenuData()
    {
        if (Data.checkInStreak is { Count: > 0 })
        {
            // Taken before Add, when the count is still the position that the new tab is about to
            // get. The callback needs it later to find its button.
            var index = tabs.Count;
            Add(Daily, _checkinTemplate.Copy(_screenGroup), HasGift, false).SetData(Data, () => UpdateDailyRewardData(index));
        }

        foreach (var part in Data.childEvents ?? [])
        {
            var skins = Add(Skin, _skinTemplate.Copy(_screenGroup), false, true);
            // The last tab is the one Add has just appended, so this must come before another is
            // added. All parts share one template and are told apart by this icon and title.
            tabs[^1].Button.SetEventData(Assets.GetIcon("icon_" + part.eventId.ToLowerInvariant()), Utilities.GetLocalize("TITLE_" + part.eventId.ToUpperInvariant()));
            skins.SetData(part, UpdateEventCurrency);
        }

        if (Data.shopCurrency is { Count: > 0 })
        {
            var shop = Add(Shop, _shopTemplate.Copy(_screenGroup), false, true);
            shop.SetData(Data.shopCurrency, UpdateEventCurrency);
            shop.ShowWinners(Data);
        }

        if (Data.frame != "")
        {
            // it asks for its rows as soon as it shows, and must know then whose board it is
            var board = _leaderboardTemplate.Copy(_screenGroup, active: false);
            board.SetData(Data.eventId, "icon_luckyspin", new EventData { startTime = Data.GetStartTimeTimestamp() * 1000, endTime = Data.GetEndTimeTimestamp() * 1000 });
            Add(Leaderboard, board, false, true);
        }

        // An event with none of these parts has no tab to open.
        if (tabs.Count > 0)
            OpenMenu(0);
    }

    /// <summary>
    /// Appends a tab and hands the screen back for the caller to fill. The index is a local of this
    /// call, so each button keeps its own. The screen is switched off until OpenMenu picks it,
    /// which means that most callers fill it while it is inactive.
    /// </summary>
    private T Add<T>(int template, T screen, bool isShowNotify, bool isNotifyOffOnClick)
        where T : Component
    {
        var index = tabs.Count;
        var button = _tabTemplates[template].Copy(_tabGroup);
        button.SetData(() => OpenMenu(index), isShowNotify, isNotifyOffOnClick);
        tabs.Add((screen.Object, button));
        screen.Object.SetActive(false);
        return screen;
    }

    private void OpenMenu(int menuId)
    {
        for (var i = 0; i < tabs.Count; i++)
        {
            tabs[i].Screen.SetActive(i == menuId);
            Mark(tabs[i].Button, i == menuId);
        }
    }

    /// <summary>
    /// Runs after a gift is taken. The mark is set from the renewed data; if the request fails, the
    /// old data serves, in which the calendar's cell has already noted the claim. The balance is
    /// not renewed here, as the cell also posts an EventProgressSignal.
    /// </summary>
    private async void UpdateDailyRewardData(int tabIndex)
    {
        await this.Still(GetEventData());
        tabs[tabIndex].Button.ShowNotify(HasGift);
        OnEventNotifyCheck();
    }

    private async void GetEventCurrencyData(EventProgressSignal signal)
    {
        await this.Still(GetEventData());
        UpdateEventCurrency();
        OnEventNotifyCheck();
    }

    /// <summary>
    /// Money left to spend counts as well as a gift: with the gift taken, a balance of 30 still
    /// says true, and a balance of 0 says false.
    /// </summary>
    private void OnEventNotifyCheck() => this.PostEvent(new EventWaitsSignal(HasGift || EventPopup.BalanceOf(Data.currency) > 0));

    private async Task EndWithEvent(Routine routine)
    {
        await EventScreens.End(routine, this, Data);
        Close();
    }
}

/// <summary>The player has got on in an event, somewhere in its screens.</summary>
public sealed record EventProgressSignal;

/// <summary>Whether something in an event waits for the player.</summary>
public sealed record EventWaitsSignal(bool waits);
