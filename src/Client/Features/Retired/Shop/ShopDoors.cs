/*
 * Puts dialogs and cards of the shop on the overlay canvas with sample data, so that they can be
 * looked at. All doors but Deals go through Open, which loads a template by its key and hands its
 * component to a fill action. The two offer popups also need a SpecialOfferManager, which Offers
 * builds by swapping the daily offers for a moment.
 */
namespace Duskhollow;

/// <summary>Opens the dialogs of the shop that nothing in the game opens, with made-up goods.</summary>
internal static class ShopDoors
{
    [DeveloperDoor("Shop: menu")]
    private static void Menu() => Open<ShopMenuController>(Constant.PATH_SHOP_MENU_PREFAB, static menu => menu.SetData(""));

    [DeveloperDoor("Shop: champion's plan")]
    private static void Plan() => Open<InvestmentPanel>("ShopInvestment", static panel =>
    {
        panel.Box.Write("fill", "Night1");
        // The sample shows both states: the Witch's 6 is above the 5 required, while the Seer has
        // no entry towards 10.
        panel.SetData(
            [new SettingQuest { uid = "seer", gem = 40, reqWin = 10, role = "Seer" }, new SettingQuest { uid = "witch", gem = 20, reqWin = 5, role = "Witch" }],
            new Dictionary<string, int> { ["Witch"] = 6 },
            new ShopIAP { lsShopPack = [new ItemShop { uid = Constant.pack_investment_offer, shop = TypeShop.LimitedOffer, unlockAdvancementQuest = 1 }] }, GlobalData.Get<DailyData>());
        // Written after SetData, so that the sample price is the one that stays.
        panel.Object.Named("_txtPrice")!.Get<Text>()!.Value = "$4.99";
        panel.Object.Destroy(20);
    });

    [DeveloperDoor("Shop: only for you")]
    private static void Single() => Open<SingleOfferPopup>(nameof(SingleOfferPopup), static popup => popup.SetData(Offers(Constant.pack_iap_gems_20)));

    [DeveloperDoor("Shop: one after the other")]
    private static void Chain() => Open<MultipleOffersPopup>(nameof(MultipleOffersPopup), static popup => popup.SetData(Offers("unlock_offer1")));

    /// <summary>
    /// The two packs take both ways through the popup: 3 days without a discount rewrites the name
    /// and shows the plain price, 30 days with 50 keeps the template's name and shows old and new
    /// price.
    /// </summary>
    [DeveloperDoor("Shop: everything for some days")]
    private static void Everything() => Open<BuyAllShopPopup>(nameof(BuyAllShopPopup), static popup => popup.Setup(
        new PackUnlockShop { pack_id = Constant.pack_iap_gems_2, nbDay = "3" },
        new PackUnlockShop { pack_id = Constant.pack_iap_gems_5, old_id_package = Constant.pack_iap_gems_10, discount_text = 50, nbDay = "30" }));

    /// <summary>
    /// 86400 seconds are 24 hours.
    /// </summary>
    [DeveloperDoor("Shop: free for newcomers")]
    private static void Newcomer() => Open<FreeShopNewUserPopup>(nameof(FreeShopNewUserPopup), static popup => popup.Setup(86400));

    [DeveloperDoor("Shop: not enough gems")]
    private static void Poor() => Open<FastBuyCurrencyPopup>(nameof(FastBuyCurrencyPopup), static _ => { });

    /// <summary>
    /// The id picks the second picture. As both callbacks are null, the button only closes the
    /// popup.
    /// </summary>
    [DeveloperDoor("Shop: gold")]
    private static void Gold() => Open<BuyGemPopup>(nameof(BuyGemPopup), static popup => popup.InitData(new ItemCurrency { id = "pack_currency_10000_gold", price = 330, value = 10000 }, null, null));

    /// <summary>
    /// Without a callback the button only closes the popup, and nothing is bought.
    /// </summary>
    [DeveloperDoor("Shop: an outfit")]
    private static void Outfit() => Open<BuySetSkinPopup>(nameof(BuySetSkinPopup), static popup => popup.SetData(
        new PackSetSkin { price = 340, skinCharacter = Utilities.ConvertListToSkinCharacter(["f_body_003", "f_outfit_003", "f_face_005", "f_hat_003"]) }, null));

    /// <summary>
    /// 2500 pumpkins let the slider run from 1 to 4. Only this range comes from the sample; Buy
    /// still goes by the balance in CurrencyManager and really spends it.
    /// </summary>
    [DeveloperDoor("Shop: ghost orbs")]
    private static void Orbs() => Open<BuyGhostOrbPopup>(nameof(BuyGhostOrbPopup), static popup => popup.SetData(
        new CurrentEventData { currencyName1 = Currency.PUMPKIN, currencyName2 = Currency.GHOST_ORB }, new Dictionary<string, long> { ["Pumpkin"] = 2500 }, null));

    [DeveloperDoor("Shop: other deals of the day")]
    private static void Deals()
    {
        // These deals are plain components, not popups, so a column is made to hold them.
        var row = new SceneObject("Deals", UtilityUI.canvasOverlayTf!.Object).Add<Column>();
        row.Write("width", "340");
        row.Write("x", "0");
        row.Write("y", "0");
        // Nothing listens to the events of these cards, so a click on one buys nothing and leaves
        // it open.
        Make<DailyDealBoxItem>("ShopDealBox").Setup(new ShopInGamePack { uid = TypeLotteryBox.BigBox, price = 20 }, true);
        Make<DailyDealGoldItem>("ShopDealGold").Setup(true);
        Make<DailyDealIAPItem>("ShopDealMoney").Setup(new ItemCurrency { id = Constant.pack_iap_gems_5, old_id = Constant.pack_iap_gems_10, discount = 50, value = 320, redPacket = 3 }, true);
        // The column has no button to close it, so it is removed after a delay.
        row.Object.Destroy(20);

        T Make<T>(string key)
            where T : Component => Content.Current.Templates.Make(key, row.Object)!.Get<T>()!;
    }

    [DeveloperDoor("Adverts: announcement")]
    private static void Announce() => Open<AdsAnnouncePopup>(nameof(AdsAnnouncePopup), static popup => popup.SetData(true));

    [DeveloperDoor("Adverts: no more of them")]
    private static void NoAdverts() => Open<RemoveAdsPopup>(nameof(RemoveAdsPopup), static popup =>
    {
        // no store sells them at the moment
        foreach (var (name, price) in new[] { ("_txtOldPrice", "$5.99"), ("_txtOfferPrice", "$2.99"), ("_txtGemPrice", "$1.99") })
            popup.Object.Named(name)!.Get<Text>()!.Value = price;
    });

    /// <summary>
    /// The action is the real one of the game's AdsManager, not a sample.
    /// </summary>
    [DeveloperDoor("Adverts: between matches")]
    private static void Break() => Open<AdsBreakPopup>(nameof(AdsBreakPopup), static popup => popup.SetData(GameInstaller.Instance.GetManager<AdsManager>().ShowInterstitialAds));

    /// <summary>
    /// The key must lead to a template that carries a T on its own object; otherwise fill would be
    /// handed null.
    /// </summary>
    private static void Open<T>(string key, Action<T> fill)
        where T : Component => fill(Assets.LoadSceneObject(key, UtilityUI.canvasOverlayTf!).Get<T>()!);

    // an offer as the service would make it to one player
    private static SpecialOfferManager Offers(string id)
    {
        // Needs the daily data and the shop packs to be loaded already and throws without them.
        var (daily, packs) = (GlobalData.Get<DailyData>()!, GlobalData.Get<ShopIAP>()!.lsShopPack!);
        // Added to the loaded shop data and left there, so the check for the first one keeps a
        // second opening from adding them again. They bring 100, 200, 300 and 400 gold.
        if (!packs.Exists(static pack => pack.uid == "iap_offer1_free_1"))
            packs.AddRange(Enumerable.Range(1, 4).Select(static number => new ItemShop { uid = $"iap_offer1_free_{number}", gold = 100 * number, shop = "Sample" }));
        // Changed only if the pack has no gems yet, so that its cell has a reward to show.
        if (packs.Find(static pack => pack.uid == Constant.pack_iap_offer1_unlock_1) is { gem: 0 } paid)
            paid.gem = 100;
        var before = daily.offerData;
        // The server time is in seconds and the expiry in milliseconds, so the offer ends 600
        // seconds, or ten minutes, from now.
        daily.offerData = new() { ["sample"] = new OfferData { offerId = id, expiredTime = (daily.estimatedServerTime + 600) * 1000 } };
        var manager = new SceneObject("SampleOffers", UtilityUI.canvasMainTf!.Object).Add<SpecialOfferManager>();
        // The player's own offers are put back as soon as the manager exists, so it has to read
        // the sample while Add runs.
        daily.offerData = before;
        return manager;
    }
}
