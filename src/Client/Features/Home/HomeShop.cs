/*
 * Wires the home screen's shop buttons, notice marks, sale labels and offer buttons to shared
 * player data. The first frame attaches the handlers, draws the state from what is already loaded
 * and starts the requests; later changes come in through events of GlobalData, Admin and
 * EventPacks, and OnDestroyed detaches from those three. The section buttons end in GoToShop,
 * which turns the player away until both the sale data and the store are ready. The sale lies in
 * GlobalData as DiscountEventData: null means not loaded yet, while an empty object means loaded
 * without a sale.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The ways into the shop, and the marks and discounts on them.</summary>
public sealed class HomeShop : HomePart
{
    /// <summary>
    /// The first VIP level that no longer sees the button: level 3 still gets it, level 4 doesn't.
    /// </summary>
    private const int VipWithoutAdverts = 4;

    [FromTemplate] private SceneObject notificatiobMonthlyCard = null!;
    [FromTemplate] private SceneObject notificationIAPShopObj = null!;
    [FromTemplate] private SceneObject notificationShopObj = null!;
    [FromTemplate] private SceneObject _goSaleShop = null!;
    [FromTemplate] private Text _txtSaleShop = null!;
    [FromTemplate] private SceneObject _goSaleMonthlyCard = null!;
    [FromTemplate] private Text _txtSaleMonthlyCard = null!;
    [FromTemplate] private SceneObject _goSaleZodiac = null!;
    [FromTemplate] private Text _txtSaleZodiac = null!;
    [FromTemplate] private SceneObject _zodiacNotice = null!;
    [FromTemplate] private Button _iapShopBtn = null!;
    [FromTemplate] private Button _monthlyCardBtn = null!;
    [FromTemplate] private Button _zodiacShopBtn = null!;
    [FromTemplate] private Button zodiacBtnInShop = null!;
    [FromTemplate] private Button _piggyBankBtn = null!;
    [FromTemplate] private Text priceRemoveAdsTxt = null!;
    [FromTemplate] private Box _rtEventIAP = null!;
    [FromTemplate] private Pattern<BtnEventIAP> _goBtnEventIAPPrefab = null!;
    [FromTemplate] private Button removeAdsBtn = null!;
    [FromTemplate] private Button buyGemBtn = null!;
    [FromTemplate] private Button _btnBuyGem = null!;
    [FromTemplate] private Button gemBtnInShop = null!;
    [FromTemplate] private Button shopTabBtn = null!;

    [Manager] private EventIAPController EventPacks = null!;

    /// <summary>
    /// Keyed by eventName and rebuilt together with the row of buttons, so a name taken before a
    /// wait has to be looked up again after it.
    /// </summary>
    private readonly Dictionary<string, BtnEventIAP> _dictActiveBtnEventIAP = [];
    /// <summary>
    /// Remembers the saved NOTI_SHOP flag for as long as this part lives, since reading that flag
    /// also clears it.
    /// </summary>
    private bool isShopNew;
    /// <summary>
    /// Set by the first list of offers, even an empty one, so that the offers start opening by
    /// themselves once per instance.
    /// </summary>
    private bool haveOffersOpened;

    /// <summary>The monthly cards with the player's state.</summary>
    public static List<MonthlyCardData> LsMonthlyCardData => GlobalData.Get<List<MonthlyCardData>>() ?? [];

    /// <summary>Whether the piggy is full, and still to be opened.</summary>
    public static bool IsPiggyFull => GlobalData.Get<QuestProgress>()?.piggyBankStatus is { status: not "Claimed" } piggy && piggy.gem >= GlobalData.Get<QuestSetting>()?.piggyBank?.max?.gem;

    /// <summary>
    /// A service that isn't there yet gives null, which is not equal to true and so counts as
    /// closed.
    /// </summary>
    public static bool IsStoreOpen => IAPManager.Instance.Service?.Initialized == true;

    /// <summary>Money is to be had in the shop.</summary>
    public void BuyGemBtnClick() => EnterShop(ShopSectionType.IAP);

    /// <summary>Whether gems of a card wait for the player.</summary>
    public static bool CheckMonthlyCardNotice() => LsMonthlyCardData.Exists(static card => card is { Days_Not_Claim: > 0, IsClaim: false });

    /// <summary>Marks the ways to the cards while their gems wait.</summary>
    public void CheckIAPShopNotification()
    {
        notificatiobMonthlyCard.SetActive(CheckMonthlyCardNotice());
        notificationIAPShopObj.SetActive(CheckMonthlyCardNotice());
    }

    public void SetPiggyButton(bool isActive) => ShowEntry(_piggyBankBtn, isActive);

    public void SetRemoveAdsButton(bool isActive) => ShowEntry(removeAdsBtn, isActive);

    /// <summary>Opens the collection of star signs.</summary>
    public void ZodiacBtnClick()
    {
        // Asked again on the click because zodiacBtnInShop leads here too, and its visibility
        // isn't tied to this setting in the first frame.
        if (!Setting.toggleSetting.isEnableZodiacShop)
            return;
        // The first frame shows the notice while this flag is false, so saving it keeps the mark
        // away the next time home is built.
        DataManager.SetBool(SaveTag.NoticeZodiacBtn, true);
        _zodiacNotice.SetActive(false);
        Ping();
        GoToShop(ShopSectionType.Zodiac);
        // GoToShop returns nothing, so the store is asked once more to keep clicks that met a
        // closed store out of the tracking.
        if (IsStoreOpen)
            ScreenTracking.Enter(TrackingEventName.ENTER_ZODIAC_EVENT);
    }

    /// <summary>Adverts bother neither newcomers nor good customers.</summary>
    public void ShowRemoveAds() => removeAdsBtn.Object.SetActive(
        homeManager.featureManager.IsFeatureUnlocked(Feature.RemoveAds, false) && Setting.isAllowShowBannerAds && Player.vipData.vipLevel < VipWithoutAdverts);

    protected override void OnCreate()
    {
        // ShowRemoveAds depends on the VIP level, which new player data may change.
        this.RegisterListener<PlayfabPlayerData>(_ => ShowRemoveAds());
        this.RegisterListener<MonthlyCardUpdatedSignal>(_ => CheckIAPShopNotification());
        // The first frame writes this price as well; this call covers a store that opens after it.
        this.RegisterListener<StoreOpenSignal>(_ => Utilities.SetPriceLocalize(Constant.pack_iap_remove_ads, priceRemoveAdsTxt));
    }

    protected override void OnFirstFrame()
    {
        foreach (var more in new[] { buyGemBtn, _btnBuyGem, gemBtnInShop })
            more.Clicked += BuyGemBtnClick;
        Admin.OnDiscountEventUpdate += ShowDiscountUIIfNeeded;
        _iapShopBtn.Clicked += BuyGemBtnClick;
        _monthlyCardBtn.Clicked += () => EnterShop(ShopSectionType.MonthlyCard);
        _zodiacShopBtn.Clicked += ZodiacBtnClick;
        zodiacBtnInShop.Clicked += ZodiacBtnClick;
        removeAdsBtn.Clicked += RemoveAdsClick;
        _piggyBankBtn.Clicked += () => Part<HomeGreetings>().ShowPiggyBankPromoPopup(false);
        Utilities.SetPriceLocalize(Constant.pack_iap_remove_ads, priceRemoveAdsTxt);
        _iapShopBtn.Object.SetActive(true);
        _zodiacShopBtn.Object.SetActive(Setting.toggleSetting is { zodiacShouldAllowSendGift: true, isEnableZodiacShop: true });
        _zodiacNotice.SetActive(!DataManager.GetBool(SaveTag.NoticeZodiacBtn));
        _monthlyCardBtn.Object.SetActive(LsMonthlyCardData.Count > 0);
        SetPiggyButton(IsPiggyFull);
        CheckIAPShopNotification();
        UpdateShopNotifyIfNeeded();
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        GetDiscountEventDataIfNeeded();
        // Both handlers are attached before the request below, so that an answer that raises these
        // events finds them in place.
        EventPacks.OnEventIAPListUpdated += UpdateEventIAPList;
        EventPacks.OnClaimAllPacksInEvent += OnUserClaimedAllPacksInEventIAP;
        ApiCaller.Unasked(() => EventPacks.GetDataFromServer(false)).Forget();
        GetSpinEndgame().Forget();
    }

    protected override void OnDestroyed()
    {
        // Undoes the four subscriptions of the first frame. Left attached, they would let the
        // publishers call into a destroyed part and keep it in memory.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        Admin.OnDiscountEventUpdate -= ShowDiscountUIIfNeeded;
        EventPacks.OnEventIAPListUpdated -= UpdateEventIAPList;
        EventPacks.OnClaimAllPacksInEvent -= OnUserClaimedAllPacksInEventIAP;
        Admin.StopCheckDiscountEventTime();
    }

    private void EnterShop(ShopSectionType section)
    {
        Ping();
        GoToShop(section);
    }

    // a new day brings new videos
    private void OnGlobalDataUpdated(Type type)
    {
        // DailyData carries the count of paid videos left today, QuestProgress the state of the
        // piggy bank; other types don't touch the marks here.
        if (type == typeof(DailyData) || type == typeof(ShopPack))
            UpdateShopNotifyIfNeeded();
        else if (type == typeof(QuestProgress))
            SetPiggyButton(IsPiggyFull);
    }

    // a mark of its own once, then as long as videos pay gems today
    private void UpdateShopNotifyIfNeeded()
    {
        // The flag has to be read before it is cleared. If it was saved as true, the first call
        // sets the field and clears the flag; a second call reads false, but true | false stays
        // true, so the mark remains while this part lives.
        isShopNew |= DataManager.GetBool(SaveTag.NOTI_SHOP);
        DataManager.SetBool(SaveTag.NOTI_SHOP, false);
        // Without the new mark, the feature must be unlocked and videos must remain. Missing
        // DailyData makes the comparison null > 0, which is false.
        notificationShopObj.SetActive(isShopNew || (homeManager.featureManager.IsFeatureUnlocked(Feature.FreeGemAds, false) && GlobalData.Get<DailyData>()?.gemRewardAdsRemain > 0));
    }

    /// <summary>Opens a part of the shop.</summary>
    public void GoToShop(ShopSectionType section)
    {
        // A successful answer without a sale stores an empty object, so a day without discounts
        // passes this test. A failed request stores nothing.
        if (GlobalData.Get<DiscountEventData>() is null)
        {
            Notices.Show("LOADING_DATA");
            return;
        }

        if (!IsStoreOpen)
        {
            Notices.Show("IAP_INITIALIZING");
            return;
        }

        shopTabBtn.Click();
        homeManager.currencyViewController.JumpToSection(section);
    }

    private void RemoveAdsClick()
    {
        // Unlike GoToShop, this doesn't wait for the sale data, because the popup is opened from
        // the pack in ShopIAP.
        if (!IsStoreOpen)
        {
            Notices.Show("IAP_INITIALIZING");
            return;
        }

        // When the pack list isn't loaded or holds no such pack, the click does nothing.
        if (GlobalData.Get<ShopIAP>()?.lsShopPack?.Find(static pack => pack.uid == Constant.pack_iap_remove_ads) is { } pack)
            BuyIAPPackPopup.Open(pack, OnAdsRemoved, template: Constant.PATH_BUY_REMOVE_ADS_POPUP);
    }

    /// <summary>
    /// Runs when the purchase is done, by which time home may be gone. The setting, the tracking
    /// and the message don't need home, so the check for existence guards the button alone.
    /// </summary>
    private void OnAdsRemoved()
    {
        Admin.clientSettingSystemData.DisableAllowShowAds();
        TrackingService.LogEvent("zRemoveAdsSuccess");
        Notices.Show("BUY_SUCCESS");
        if (this.Exists())
            SetRemoveAdsButton(false);
    }

    /// <summary>Reads how far the player is with the lucky turns after matches.</summary>
    public async Task GetSpinEndgame()
    {
        // A switched-off setting and an answer without data both end in a fresh object, so readers
        // find SpinEndGamePlayerData once this has completed.
        var response = Setting.toggleSetting.isGetNewSpinEndgameData ? await Playfab.ApiService.GetSpinEndgamePlayerData() : null;
        GlobalData.Set(response?.result?.data ?? new SpinEndGamePlayerData());
    }

    /// <summary>Reads which sale runs or comes next. Nobody has counted the hours while the machine slept.</summary>
    public async Task ReadSale()
    {
        // Asks the service even if a sale is already stored. After an error the old data stays,
        // and the marks are drawn from that.
        await GetDiscountEventData();
        UpdateDiscountUI();
    }

    // offers of some days

    private void UpdateEventIAPList()
    {
        // Objects and dictionary are emptied together, or the dictionary would go on handing out
        // destroyed buttons. Of two offers, one of them ended, a single button comes back.
        _rtEventIAP.Object.DestroyChildren();
        _dictActiveBtnEventIAP.Clear();
        foreach (var offer in EventPacks.GetListEventIAP())
            if (!EventPacks.IsPlayerClaimedAllPacks(offer.eventName) && !EventPacks.IsEventEnded(offer.eventName))
            {
                var button = _goBtnEventIAPPrefab.Copy(_rtEventIAP);
                button.SetData(offer.eventData);
                _dictActiveBtnEventIAP[offer.eventName] = button;
            }

        homeManager.panelMenu.UpdateContentSize();
        if (!haveOffersOpened)
            Start(ShowActiveEventIAP);
        haveOffersOpened = true;
    }

    // until the first search for a match they open by themselves, one after the other, after everything that greets
    private async Task ShowActiveEventIAP(Routine routine)
    {
        await routine.Seconds(Setting.delayTimeBeforeShowAllActiveEventIAPInSeconds);
        // Works on a copy of the names, because a new list may arrive during the waits below and
        // adding keys would break a running enumeration. Offers that come later are not opened by
        // this run.
        foreach (var name in _dictActiveBtnEventIAP.Keys.ToArray())
        {
            await routine.Until(() => Part<HomeQueue>().IsEmpty && Screens.IsCurrentScreen(ScreenGame.Home) && !AnnouncementCenterController.IsCovered());
            // Checked after the wait, during which the state may have changed; it ends the whole
            // run, not just this offer.
            if (Screens.appLifeState != AppLifeState.Starting)
                return;
            // The offer may have been dropped by a rebuild during the wait; the button is fetched
            // now so that it is the current one.
            if (!_dictActiveBtnEventIAP.TryGetValue(name, out var button))
                continue;
            button.Click();
            // Holding here until the offer is closed is what makes them come one after the other.
            await routine.Until(() => !button.IsOpen);
        }
    }

    private void OnUserClaimedAllPacksInEventIAP(string eventName)
    {
        // The button is hidden but keeps its entry until UpdateEventIAPList rebuilds the row.
        if (_dictActiveBtnEventIAP.TryGetValue(eventName, out var button))
            button.Object.SetActive(false);
    }

    // the sale

    private void GetDiscountEventDataIfNeeded() =>
        LoadOnce("GetDiscountEvent", static () => GlobalData.Get<DiscountEventData>() is not null, GetDiscountEventData, UpdateDiscountUI);

    private async Task GetDiscountEventData()
    {
        // An error leaves the stored sale as it was, while a success replaces it.
        var response = await Playfab.ApiService.GetDiscountProducts();
        if (!response.HasError)
            GlobalData.Set(response.result?.data is { eventId: not "" } sale ? sale : new DiscountEventData());
    }

    private void UpdateDiscountUI()
    {
        // This also runs after a request, during which home may have been destroyed.
        if (!this.Exists())
            return;
        // The status is brought up to date before IsDiscountEvent is read, as the answer may have
        // changed the sale.
        Admin.UpdateDiscountEventStatus();
        ShowDiscountUIIfNeeded(Admin.IsDiscountEvent);
        homeManager.currencyViewController.RefreshPrices();
    }

    private void ShowDiscountUIIfNeeded(bool isHasDiscount)
    {
        var packs = GlobalData.Get<ShopIAP>()?.lsShopPack ?? [];
        Show(_goSaleShop, _txtSaleShop, packs.Where(static pack => pack.shop == TypeShop.Gems).Select(static pack => pack.uid));
        Show(_goSaleMonthlyCard, _txtSaleMonthlyCard, LsMonthlyCardData.Select(static card => card.ItemId));
        Show(
            _goSaleZodiac,
            _txtSaleZodiac,
            Setting.dictOpenZodiacShop.Keys
                .SelectMany(sign => packs.Where(pack => pack.uid!.Contains(sign.ToString().ToLower(CultureInfo.InvariantCulture))))
                .Select(static pack => pack.uid));

        void Show(SceneObject mark, Text text, IEnumerable<string?> products)
        {
            var sale = GlobalData.Get<DiscountEventData>()?.products ?? [];
            // Max over nullable values skips products without a discount and gives null for an
            // empty list, where plain numbers would throw. Discounts of 10, none and 30 give 30;
            // no products give 0, which hides the mark.
            var most = isHasDiscount ? products.Max(product => sale.GetValueOrDefault(product ?? "")?.discountPercent) ?? 0 : 0;
            mark.SetActive(most > 0);
            text.Value = ShopPrices.Percent(most);
        }
    }
}
