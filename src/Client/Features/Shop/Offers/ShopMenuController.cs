/*
 * Runs the shop screen: tabs on top, and one panel below that fits the chosen tab. OnCreate notes
 * which shops have a free pack waiting; SetData then sets up the tabs, hides those without goods
 * and clicks one, which leads to LoadOffers or LoadMonthlyCards. The notes live in newPacks, which
 * the offers panel gets by reference and can change. Renew loads the open offers again when their
 * period is over.
 */
namespace Duskhollow;

/// <summary>The shop as a screen of its own, with one kind of offers at a time.</summary>
public sealed class ShopMenuController : Component
{
    private const float SecondsAfterMidnight = 2;

    [FromTemplate] private OffersPanel _offersPanel = null!;
    [FromTemplate] private MonthlyCardPanel _monthlyCardPanel = null!;
    [FromTemplate] private InvestmentPanel _investmentPanel = null!;
    [FromTemplate] private List<TabButton> _tabBtns = [];
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Scroll _scrollRect = null!;

    // in the order of the tabs; the bit stands for a free pack that nobody has looked at
    private static readonly (string Id, string Name, string Shop, uint Bit)[] shops =
    [
        ("gem", "Gems", TypeShop.Gems, 0), ("daily", "Daily", TypeShop.DailyOffer, 1), ("weekly", "Weekly", TypeShop.WeeklyOffer, 2),
        ("monthly", "Cards", TypeShop.MonthlyCard, 0), ("starter", "Starter", TypeShop.LimitedOffer, 0),
    ];

    /// <summary>
    /// One bit for each shop with gifts: 1 for daily, 2 for weekly, so 3 means both.
    /// </summary>
    private uint newPacks;

    /// <summary>The player has seen enough.</summary>
    public event Action? Closed;

    /// <summary>Opens a tab; the first one without an id.</summary>
    public void SetData(string subShopId)
    {
        ScreenTracking.Enter(TrackingEventName.ENTER_IAP_SHOP_EVENT);
        for (var i = 0; i < _tabBtns.Count; i++)
        {
            // Tabs and shops are matched by their place, so the tabs in the template must keep the
            // order of the table and can't outnumber it.
            var (id, name, shop, bit) = shops[i];
            // With newPacks at 3, the weekly tab gives 3 & 2 = 2 and is marked. A bit of 0 never
            // marks a tab, so the cards ask HomeShop instead.
            _tabBtns[i].SetData(id, Content.Current.Texts.Get(name), (newPacks & bit) != 0 || (id == "monthly" && HomeShop.CheckMonthlyCardNotice()), id == "monthly" ? LoadMonthlyCards : LoadOffers);
            // The cards' tab is shown without looking for goods, as its data doesn't come from the
            // packs that IsOpen searches.
            _tabBtns[i].Object.SetActive(id == "monthly" || IsOpen(shop));
        }

        (_tabBtns.Find(tab => tab.TabId == subShopId && tab.Object.ActiveSelf) ?? _tabBtns[0]).TabClicked();
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += Close;
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            Close();
            return true;
        });
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroyed);
        NoteGifts();
    }

    // a shop without goods stays closed, as does one whose goods can't be had any more
    private static bool IsOpen(string shop) =>
        GlobalData.Get<ShopIAP>()?.lsShopPack?.Exists(pack =>
            pack.shop == shop && PacksCellView.CheckPackLimit(pack, GlobalData.Get<DailyData>(), OfferPeriod.DayOf(shop)) != PackStatus.Expired) == true;

    private void NoteGifts()
    {
        // Only adds bits: a shop without a gift puts in 0 and leaves an earlier mark standing.
        foreach (var (_, _, shop, bit) in shops)
            newPacks |= OfferPeriod.HasGift(shop) ? bit : 0;
    }

    internal void Close()
    {
        // Listeners are told first, while the screen's object is still loaded.
        Closed?.Invoke();
        Assets.UnloadSceneObject(Object);
    }

    private void OnHomeDestroyed(OnHomeDestroySignal signal) => Close();

    private void LoadOffers(string id)
    {
        Open(_offersPanel);
        _tabBtns.Find(tab => tab.TabId == id)!.ShowNotify(false);
        _offersPanel.SetData(
            id, Admin.playerData, GlobalData.Get<ShopPack>(), GlobalData.Get<ShopIAP>(), GlobalData.Get<DailyData>(), Renew, ref newPacks);
    }

    // the next day has other offers
    private void Renew(string id) => Later(
        () =>
        {
            // The player may have gone to another tab during the wait; loading now would pull them
            // back.
            if (!_offersPanel.Object.ActiveSelf || _offersPanel.ShopId != id)
                return;
            // Comes before the loading, so that the panel gets the new day's marks.
            NoteGifts();
            LoadOffers(id);
        }, SecondsAfterMidnight);

    private void LoadMonthlyCards(string id)
    {
        Open(_monthlyCardPanel);
        ShowCards();
    }

    private void ShowCards()
    {
        var cards = GlobalData.Get<List<MonthlyCardData>>() ?? [];
        _monthlyCardPanel.SetData(MonthlyCardPanel.ConvertShopMonthlyCard(cards), cards, Reload);

        async void Reload()
        {
            await Screens.GetDataMonthlyCard(true);
            // The screen may have been closed while the data was on its way.
            if (this.Exists())
                ShowCards();
        }
    }

    private void Open(Component panel)
    {
        // The panels share one scroll, so a new one would otherwise start where the last one was
        // left.
        _scrollRect.ScrollPosition = 0;
        _offersPanel.Object.SetActive(panel == _offersPanel);
        _monthlyCardPanel.Object.SetActive(panel == _monthlyCardPanel);
        _investmentPanel.Object.SetActive(panel == _investmentPanel);
    }
}
