/*
 * Runs the season's popup: four tabs of which one panel shows at a time, a calendar laid over
 * them, and info pages. The popup wires its buttons and marks in OnCreate, follows DailyData and
 * the gift signal to keep the calendar's mark right, and closes itself when the season ends. The
 * static Season class supplies the running season's name, data, currency and times to the
 * controllers here and in the shops, and its Buy method carries their purchases. The smaller
 * controllers fill single parts of the popup, such as the balances and the board.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The tabs of a season's popup.</summary>
public enum SeasonTab
{
    Leaderboard = 0,
    ShopCandy = 1,
    ShopNoelSkin = 2,
    ShopGiftBox = 3,
    Attendance = 4,
}

/// <summary>A season's own popup: a board, three shops and a calendar.</summary>
public sealed class Noel2020PopupController : Component
{
    [FromTemplate] private SeasonTab defaultTab;
    [FromTemplate] private SceneObject goTabLeaderboard = null!;
    [FromTemplate] private SceneObject goTabShopCandy = null!;
    [FromTemplate] private SceneObject goTabShopNoelSkin = null!;
    [FromTemplate] private SceneObject goTabShopGiftBox = null!;
    [FromTemplate] private SceneObject goTabAttendance = null!;
    [FromTemplate] private Noel2020InfoController eventInfoController = null!;
    [FromTemplate] private Noel2020TabButtonController tabButtonLeaderboard = null!;
    [FromTemplate] private Noel2020TabButtonController tabButtonShopCandy = null!;
    [FromTemplate] private Noel2020TabButtonController tabButtonShopNoelSkin = null!;
    [FromTemplate] private Noel2020TabButtonController tabButtonShopGiftBox = null!;
    [FromTemplate] private Noel2020TabButtonController tabButtonAttendance = null!;
    [FromTemplate] private Button btnBack = null!;
    [FromTemplate] private Button btnGem = null!;
    [FromTemplate] private Button btnCandy = null!;
    [FromTemplate] private Button btnInfo = null!;

    /// <summary>
    /// Set by the first Close, so that the end of the season and a press of the back button can't
    /// both reset the wardrobe and unload.
    /// </summary>
    private bool isClosing;

    /// <summary>
    /// The tabs that shut each other out. The calendar is not among them because it opens over
    /// whichever tab is showing and must not switch that one off.
    /// </summary>
    private (SeasonTab Tab, SceneObject Panel, Noel2020TabButtonController Button)[] Tabs =>
    [
        (SeasonTab.Leaderboard, goTabLeaderboard, tabButtonLeaderboard), (SeasonTab.ShopCandy, goTabShopCandy, tabButtonShopCandy),
        (SeasonTab.ShopNoelSkin, goTabShopNoelSkin, tabButtonShopNoelSkin), (SeasonTab.ShopGiftBox, goTabShopGiftBox, tabButtonShopGiftBox),
    ];

    /// <summary>Whether a gift of the calendar waits.</summary>
    public static bool HasGift => GlobalData.Get<DailyData>()?.seasonAttendance is { } visits
        && visits.seasonClaimedIndex + 1 < Season.Data.lsAttendanceReward.Count
        && Utilities.ConvertDateToInt(Utilities.GetServerEstimatedDateTime()) > Utilities.ConvertDateToInt(Utilities.GetDateTimeFromTimeStamp(visits.seasonLastClaimTime));

    /// <summary>Shows one tab. The calendar lies over the others.</summary>
    public void ActiveTab(SeasonTab tab)
    {
        foreach (var (other, panel, button) in Tabs)
        {
            panel.SetActive(other == tab);
            button.Object.Box!.SetState("chosen", other == tab);
        }
    }

    /// <summary>Leaves the season. What was won there is in the wardrobe.</summary>
    public void Close()
    {
        if (isClosing)
            return;
        isClosing = true;
        var wardrobe = EventScreens.Manager<InventoryManager>();
        // The wardrobe isn't part of this popup, so its shop type, lists and worn outfit are
        // renewed before the popup's own object is unloaded.
        wardrobe.SetShopType("");
        wardrobe.ReloadDataInventory();
        wardrobe.ReloadEquippedSkin();
        wardrobe.EquipSetSkin();
        Assets.UnloadSceneObject(Object);
    }

    protected override void OnCreate()
    {
        // Each handler keeps its own tab and button, as the loop variables are new in each round.
        // Opening a tab also puts out its mark.
        foreach (var (tab, _, button) in Tabs)
            button.button.Clicked += () =>
            {
                ActiveTab(tab);
                button.SetNotification(false);
            };
        // Unlike the other tabs, this one keeps its mark when opened; the mark goes out only once
        // HasGift turns false.
        tabButtonAttendance.button.Clicked += () => goTabAttendance.SetActive(true);
        btnBack.Clicked += Close;
        btnGem.Clicked += EventScreens.LeaveForShop;
        // Goes through the tab's own button, so that the tab opens and its mark is cleared just as
        // by a press.
        btnCandy.Clicked += () => tabButtonShopCandy.button.Click();
        btnInfo.Clicked += eventInfoController.Show;
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        this.RegisterListener<SeasonGiftSignal>(OnGift);
        ActiveTab(defaultTab);

        // somebody who is here for the first time is told what all this is
        var isFirst = !DataManager.GetBool(SaveTag.hasStartNoelEvent);
        foreach (var (_, _, button) in Tabs)
            button.SetNotification(isFirst);
        if (isFirst)
            eventInfoController.Show();
        // Written only after the flag was read into isFirst; set any earlier, the marks and the
        // info pages would not show on a first visit.
        DataManager.SetBool(SaveTag.hasStartNoelEvent, true);
        // HasGift needs a next day in the calendar and a last claim on an earlier day by server
        // time. With seven gifts and index 5 claimed, 6 is below 7 and a gift can wait; at index 6
        // none is left.
        tabButtonAttendance.SetNotification(HasGift);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        Start(EndWithSeason);
    }

    /// <summary>
    /// The event is static and would otherwise hold on to a destroyed popup and keep calling into
    /// it.
    /// </summary>
    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(DailyData))
            tabButtonAttendance.SetNotification(HasGift);
    }

    private void OnGift(SeasonGiftSignal signal) => tabButtonAttendance.SetNotification(HasGift);

    /// <summary>
    /// Takes back one layer at a time: the info pages, then the calendar, then the popup itself.
    /// While a wait is on, nothing closes.
    /// </summary>
    private bool GoBack()
    {
        if (UtilityUI.IsWaiting)
            return true;
        if (eventInfoController.Object.ActiveSelf)
            eventInfoController.Hide();
        else if (goTabAttendance.ActiveSelf)
            goTabAttendance.SetActive(false);
        else
            Close();
        return true;
    }

    private async Task EndWithSeason(Routine routine)
    {
        // The end time is in milliseconds, hence the division by 1000. While no times are known
        // the routine keeps waiting.
        await routine.Until(static () => Season.Times is { } times && EventScreens.SecondsTo(times.endTime / 1000) <= 0);
        EventScreens.Notice("event_expired");
        Close();
    }
}

/// <summary>A gift of the season's calendar was taken.</summary>
public sealed record SeasonGiftSignal;

/// <summary>What runs in this season, and what one pays with.</summary>
internal static class Season
{
    /// <summary>The name of the running season, by which the service knows it.</summary>
    public static string Name => Screens.eventData.eventGame.ToString();

    /// <summary>
    /// Falls back to a newly made object, so callers need no null check. The fallback isn't stored:
    /// each read without data makes another one.
    /// </summary>
    public static Noel2020.Data Data => GlobalData.Get<Noel2020.Data>() ?? new();

    /// <summary>Sweets, or pearls in summer.</summary>
    public static string Money => Screens.eventData.currencyName1 is { Length: > 0 } own ? own : Currency.CANDY;

    public static EventData? Times => Admin.clientSettingSystemData.setting.ongoingEvent;

    /// <summary>Says that there is too little of a money.</summary>
    public static void TellTooPoor(string currency)
    {
        var key = currency switch { Currency.GEM => "NOT_ENOUGH_GEM", Currency.PEARL => "NOT_ENOUGH_PEARL", _ => "NOT_ENOUGH_CANDY" };
        Notices.Show(key, 1.5f);
        Sounds.PlaySound(AUDIOLIST.not_ready);
    }

    /// <summary>Buys something of the season; null when it failed. Too little money isn't even asked for.</summary>
    public static async Task<GrantedItemsResult?> Buy(string id, int price, string currency)
    {
        if (!CurrencyManager.Instance.HasEnough(currency, price))
        {
            TellTooPoor(currency);
            return null;
        }

        GrantedItemsResult? given = null;
        // The price leaves the local balance only after the service has given something. What was
        // given is returned uncounted, and the caller must add it.
        await EventScreens.Wait(async () => given = await Playfab.PlayerService.PurchaseItem(id, 1, price, currency));
        if (given is null)
            EventScreens.Notice("BUY_FAILED");
        else
            CurrencyManager.Instance.Consume(currency, price, id);
        return given;
    }
}

/// <summary>A tab of the popup, with a mark for news.</summary>
public sealed class Noel2020TabButtonController : Component
{
    [FromTemplate] private SceneObject _goNotify = null!;

    [FromTemplate] public Button button { get; private set; } = null!;

    public void SetNotification(bool value) => _goNotify.SetActive(value);
}

/// <summary>Three pages that tell what the season is about.</summary>
public sealed class Noel2020InfoController : Component
{
    [FromTemplate] private SceneObject[] _lsPage = null!;
    [FromTemplate] private Button _btnNext = null!;
    [FromTemplate] private Text _eventTimeTxt = null!;

    private int _currentPage;

    public void Show()
    {
        Object.SetActive(true);
        _currentPage = 0;
        LoadPage();
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnCreate()
    {
        // what ends at midnight ends with the day before
        if (Season.Times is { } times)
            _eventTimeTxt.Value = Utilities.DateSpan(Utilities.GetDateTimeFromTimeStamp(times.startTime), Utilities.GetDateTimeFromTimeStamp(times.endTime - 1));
        _btnNext.Clicked += () =>
        {
            _currentPage++;
            LoadPage();
        };
    }

    /// <summary>
    /// Shows the page at the index and hides the rest. One press past the last page closes the
    /// whole: with three pages that is index 3. Show starts again at 0.
    /// </summary>
    private void LoadPage()
    {
        for (var i = 0; i < _lsPage.Length; i++)
            _lsPage[i].SetActive(i == _currentPage);
        if (_currentPage >= _lsPage.Length)
            Hide();
    }
}

/// <summary>What the player can spend.</summary>
public sealed class Noel2020CurrencyController : Component
{
    [FromTemplate] private Text txtGemQuantity = null!;
    [FromTemplate] private Text txtCandyQuantity = null!;

    /// <summary>
    /// Kept from OnCreate, so that OnDestroyed unregisters under the very currency that was
    /// registered, even if Season.Money has changed since.
    /// </summary>
    private string money = "";

    protected override void OnCreate()
    {
        money = Season.Money;
        UpdateGem(CurrencyManager.Instance.Quantity(Currency.GEM));
        UpdateCandy(CurrencyManager.Instance.Quantity(money));
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, UpdateGem);
        CurrencyManager.Instance.RegisterUpdateEvent(money, UpdateCandy);
    }

    protected override void OnDestroyed()
    {
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, UpdateGem);
        CurrencyManager.Instance.UnregisterUpdateEvent(money, UpdateCandy);
    }

    /// <summary>
    /// The number handed in is not used; the text comes from Shown, while the sweets below show
    /// their number as it arrives.
    /// </summary>
    private void UpdateGem(int quantity) => txtGemQuantity.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);

    private void UpdateCandy(int quantity) => txtCandyQuantity.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>Who has gathered most.</summary>
public sealed class Noel2020LeaderboardController : Component
{
    [FromTemplate] private SeasonLeaderboardPopup leaderboardPopup = null!;

    // it asks for its rows as soon as it shows, and must know then whose board it is
    protected override void OnCreate() => leaderboardPopup.SetData(Season.Name, Season.Money);
}

/// <summary>The outfits of the season.</summary>
public sealed class Noel2020ShopNoelSkinController : Component
{
    [FromTemplate] private InventoryViewController vcInventory = null!;

    // what stands in it wakes up after it
    protected override void OnActivated() => Later(ShowSeason, 0);

    private void ShowSeason()
    {
        // The type must be set before the reload, which would otherwise run with the one set
        // earlier.
        vcInventory.SetShopType(Screens.eventData.shopType);
        vcInventory.ReloadDataInventory();
    }
}
