/*
 * Fills the shop's page from GlobalData and keeps it in step with it. OnCreate reads the VIP
 * levels and subscribes, OnFirstFrame fills the sections, and OnActivated starts the routines that
 * follow the day and count it down. Later changes come as signals or through OnGlobalDataUpdated,
 * which run the Load methods of the sections concerned again; these read GlobalData at each call,
 * so they can be repeated. They share the VIP levels, the daily offer last shown and the status
 * that the gem panel gets by reference.
 */
namespace Duskhollow;

/// <summary>The shop: one long page with a section for each kind of goods.</summary>
public sealed partial class CurrencyViewController : Component
{
    private const string TAG = nameof(CurrencyViewController);

    [FromTemplate] private Scroll _scrollRect = null!;
    [FromTemplate] private BannerVipInfoViewController _bannerVipViewController = null!;
    [FromTemplate] private Box _rtBannerVip = null!;
    [FromTemplate] private Box _rtLotteryBoxSection = null!;
    [FromTemplate] private LotteryItemInShop lotteryItemInShop1 = null!;
    [FromTemplate] private LotteryItemInShop lotteryItemInShop2 = null!;
    [FromTemplate] private Box _rtDailySection = null!;
    [FromTemplate] private Box _rtGemSection = null!;
    [FromTemplate] private OffersPanel _gemIapPanel = null!;
    [FromTemplate] private Box _rtMonthlyCardSection = null!;
    [FromTemplate] private MonthlyCardPanel _monthlyCardPanel = null!;
    [FromTemplate] private Box _rtPiggyBankSection = null!;
    [FromTemplate] private SceneObject _goPiggyBankSeperateLine = null!;
    [FromTemplate] private SavingPiggyController _piggyBankController = null!;
    [FromTemplate] private Box _rtZodiacSection = null!;
    [FromTemplate] private ZodiacCategoryMenuController _zodiacCategoryMenuController = null!;
    [FromTemplate] private Box _rtCoupleRingSection = null!;
    [FromTemplate] private CoupleRingShopController _coupleRingShopController = null!;

    private readonly CurrencyModel currencyModel = new();
    private List<VipModel> _lsVipModels = [];
    /// <summary>
    /// Kept here because LoadGemSection hands it over by reference: what the panel writes into it
    /// is still there at the next reload.
    /// </summary>
    private uint _showSpecialNotifyStatus;

    private PlayfabPlayerData Player => Admin.playerData;

    /// <summary>Brings a section to the top of the view.</summary>
    public void JumpToSection(ShopSectionType shopSection)
    {
        var section = shopSection switch
        {
            ShopSectionType.Vip => _rtBannerVip,
            ShopSectionType.Box => _rtLotteryBoxSection,
            ShopSectionType.Daily => _rtDailySection,
            ShopSectionType.Zodiac => _rtZodiacSection,
            ShopSectionType.IAP => _rtGemSection,
            ShopSectionType.MonthlyCard => _rtMonthlyCardSection,
            ShopSectionType.PiggyBank => _rtPiggyBankSection,
            ShopSectionType.CoupleRing => _rtCoupleRingSection,
            _ => null,
        };
        if (section is null)
        {
            Log.Warning(TAG, $"JumpToSection: ShopSection={shopSection} is not supported");
            return;
        }

        // The section's place is read right after this, so sections that were just shown, hidden
        // or filled must be laid out first; else the page would scroll to where the section was
        // before.
        Game.Current.LayoutNow();
        // The awning covers the top 116 units, so the page stops that much earlier: a section at
        // 1000 gives a position of 884.
        _scrollRect.ScrollPosition = section.Frame.Top - AwningHeight;

        // in a wide window several sections are in sight: the one that was asked for swells twice when the page has come
        Tweens.Value(section, 0, 2, 1.2f, at =>
        {
            // The value runs from 0 to 2 and the sine's absolute value peaks at 0.5 and 1.5, so
            // the scale goes 1, 1.05, 1, 1.05, 1 and ends at the normal size.
            var size = 1 + 0.05f * MathF.Abs(MathF.Sin(at * MathF.PI));
            section.Scale = new(size, size);
        }).After(0.4f);
    }

    /// <summary>Writes all prices anew: it has turned out that there is a sale.</summary>
    public void RefreshPrices()
    {
        LoadGemSection();
        LoadMonthlyCard();
        _zodiacCategoryMenuController.ShowSigns();
    }

    /// <summary>
    /// Draws only the VIP banner again; changes of the points and of the language use it too.
    /// </summary>
    public void OnBuyIapSuccess() => _bannerVipViewController.SetData(Player, _lsVipModels);

    protected override void OnCreate()
    {
        _lsVipModels = GlobalData.Get<ShopPack>()?.lsVipModel ?? [];
        foreach (var cell in _dailyDealItem)
            cell.BuyItemSkinDailyDealClicked = BuyItemSkin;
        this.RegisterListener<OnChangeLanguageSignal>(_ => OnLanguageChanged());
        this.RegisterListener<UpdateVipPointSignal>(OnUpdateVipPoint);
        this.RegisterListener<StoreOpenSignal>(OnStoreOpen);
        this.RegisterListener<PlayfabPlayerData>(_ => OpenVideosIfDue());
        // The event holds on to this page until OnDestroyed takes the handler off again, so the
        // two lines must stay a pair.
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnActivated()
    {
        Start(FollowTheDay);
        Start(CountDown);
    }

    protected override void OnFirstFrame()
    {
        LoadUIBoxes();
        LoadUIOfferSkin();
        _bannerVipViewController.SetData(Player, _lsVipModels);
        LoadGemSection();
        LoadPiggyBankSectionIfNeeded();
        LoadMonthlyCard();
        LoadCoupleRings();
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    private void LoadCoupleRings()
    {
        var isOpen = Admin.clientSettingSystemData.setting.technicalSetting.coupleClientSetting.isEnableCoupleFeature;
        _rtCoupleRingSection.Object.SetActive(isOpen);
        if (isOpen)
            _coupleRingShopController.SetData((GlobalData.Get<Dictionary<string, CoupleRingItem>>() ?? []).Values);
    }

    private void LoadUIBoxes()
    {
        currencyModel.GetDataBox();
        Show(lotteryItemInShop1, currencyModel.smallBox);
        Show(lotteryItemInShop2, currencyModel.bigBox);

        static void Show(LotteryItemInShop cell, ShopInGamePack? box)
        {
            cell.Object.SetActive(box is not null);
            if (box is not null)
                cell.Setup(box);
        }
    }

    private void LoadGemSection() =>
        _gemIapPanel.SetData("gem", Player, GlobalData.Get<ShopPack>(), GlobalData.Get<ShopIAP>(), GlobalData.Get<DailyData>(), null, ref _showSpecialNotifyStatus);

    // a full piggy is for sale; what opens or fills it also changes the stored progress
    private void LoadPiggyBankSectionIfNeeded()
    {
        var bank = GlobalData.Get<QuestSetting>()?.piggyBank;
        var piggy = GlobalData.Get<QuestProgress>()?.piggyBankStatus;
        // A comparison with null gives false, so a missing piggy, bank or maximum hides the
        // section, and both objects are surely there when SetData gets them. The bound itself
        // counts as full: with a maximum of 500, 500 gems show the section and 499 don't.
        var isFull = piggy is { status: not "Claimed" } && piggy.gem >= bank?.max?.gem;
        _goPiggyBankSeperateLine.SetActive(isFull);
        _rtPiggyBankSection.Object.SetActive(isFull);
        if (isFull)
            _piggyBankController.SetData(bank!, piggy!);
    }

    /// <summary>
    /// Reloads only the section that the changed type belongs to. For DailyData the skins are
    /// loaded again only if the offer differs from the one shown, in content or order; missing data
    /// give null instead of false and leave the cells alone.
    /// </summary>
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(QuestProgress) || type == typeof(QuestSetting))
            LoadPiggyBankSectionIfNeeded();
        else if (type == typeof(List<MonthlyCardData>))
            LoadMonthlyCard();
        else if (type == typeof(DailyData) && GlobalData.Get<DailyData>()?.lsSkinOffer.SequenceEqual(_shownOffer) == false)
            LoadUIOfferSkin();
    }

    private void LoadMonthlyCard()
    {
        var cards = GlobalData.Get<List<MonthlyCardData>>() ?? [];
        // Without cards the section disappears, though the panel still gets the empty list.
        _rtMonthlyCardSection.Object.SetActive(cards.Count > 0);
        _monthlyCardPanel.SetData(MonthlyCardPanel.ConvertShopMonthlyCard(cards), cards, OnBuyMonthlyCardSuccess);
    }

    private async void OnBuyMonthlyCardSuccess()
    {
        // The cards must be fetched before the panel is drawn: LoadMonthlyCard reads what
        // GlobalData holds at that moment.
        await this.Still(Screens.GetDataMonthlyCard(true));
        LoadMonthlyCard();
        OnBuyIapSuccess();
    }

    private void OnUpdateVipPoint(UpdateVipPointSignal signal)
    {
        OnBuyIapSuccess();
        // The gem panel is given the player's data too, so it is drawn again along with the
        // banner.
        LoadGemSection();
    }

    private void OnStoreOpen(StoreOpenSignal signal)
    {
        RefreshPrices();
        // RefreshPrices leaves the piggy out, so it is loaded here.
        LoadPiggyBankSectionIfNeeded();
    }

    private void OnLanguageChanged()
    {
        // CountDown would write the time in the new language only at its next tick, up to a second
        // later.
        LoadTimeLeft();
        LoadUIOfferSkin();
        OnBuyIapSuccess();
        LoadGemSection();
        LoadMonthlyCard();
        LoadCoupleRings();
    }
}
