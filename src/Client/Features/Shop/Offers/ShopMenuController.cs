namespace Duskhollow;

/// <summary>The shop as a screen of its own, with one kind of offers at a time.</summary>
public sealed class ShopMenuController : Component
{
    private const uint AllNew = 7;

    [FromTemplate] private OffersPanel _offersPanel = null!;
    [FromTemplate] private MonthlyCardPanel _monthlyCardPanel = null!;
    [FromTemplate] private InvestmentPanel _investmentPanel = null!;
    [FromTemplate] private List<TabButton> _tabBtns = [];
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Scroll _scrollRect = null!;

    private readonly (string Id, string Name)[] shops =
        [("gem", "gems"), ("daily", "daily_offer"), ("weekly", "weekly_offer"), ("monthly", "monthly_offer"), ("starter", "starter_pack")];

    private uint newPacks;

    /// <summary>Opens a tab; the first one without an id.</summary>
    public void SetData(IAPShopType shopType, string subShopId)
    {
        ScreenTracking.Enter("e_screen_shop_iap");
        var packs = GlobalData.Get<ShopIAP>()?.lsShopPack ?? [];
        for (var i = 0; i < _tabBtns.Count; i++)
        {
            var (id, name) = shops[i];
            var isCards = id == "monthly";
            _tabBtns[i].SetData(id, Utilities.GetLocalize(name), false, isCards ? LoadMonthlyCards : LoadOffers);

            // a shop without goods stays closed
            _tabBtns[i].Object.SetActive(isCards || packs.Exists(pack => pack.shop == id switch
            {
                "gem" => TypeShop.Gems,
                "daily" => TypeShop.DailyOffer,
                "weekly" => TypeShop.WeeklyOffer,
                _ => TypeShop.LimitedOffer,
            }));
        }

        (_tabBtns.Find(tab => tab.TabId == subShopId && tab.Object.ActiveSelf) ?? _tabBtns[0]).TabClicked();
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += Close;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroyed);
        newPacks = GlobalData.Get<DailyData>() is { } daily
            ? AllNew & ~(Taken("daily", 1) | Taken("weekly", 2) | Taken("monthly", 4))
            : 0;

        uint Taken(string period, uint bit) => daily.dictPurchaseCount.ContainsKey($"iap_{period}_offer_free") ? bit : 0;
    }

    protected override void OnDestroyed() => this.RemoveListener<OnHomeDestroySignal>(OnHomeDestroyed);

    private void Close() => GameInstaller.Instance.GetManager<AssetsManager>().UnloadSceneObject(Object);

    private void OnHomeDestroyed(OnHomeDestroySignal signal) => Close();

    private void LoadOffers(string id)
    {
        Open(_offersPanel);
        _offersPanel.SetData(
            id, GameInstaller.Instance.GetManager<DataAdmin>().playerData, GlobalData.Get<ShopPack>(), GlobalData.Get<ShopIAP>(), GlobalData.Get<DailyData>(), null, ref newPacks);
    }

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
            await GameInstaller.Instance.GetManager<GameManager>().GetDataMonthlyCard(true);
            if (this.Exists())
                ShowCards();
        }
    }

    private void Open(Component panel)
    {
        _scrollRect.ScrollPosition = 0;
        _offersPanel.Object.SetActive(panel == _offersPanel);
        _monthlyCardPanel.Object.SetActive(panel == _monthlyCardPanel);
        _investmentPanel.Object.SetActive(panel == _investmentPanel);
    }
}
