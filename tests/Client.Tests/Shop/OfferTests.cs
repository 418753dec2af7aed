/*
 * Covers the offers beside the plain shop: the event offer with its chain of packs, the daily and
 * weekly gifts, event money, the newcomer's pack, and what changes at midnight. The tests drive
 * the real screens and compare the game's purse with what the service has booked. For midnight
 * they move the server time inside the live DailyData to a few seconds before the day ends and set
 * its local time to now, so that the estimated time runs on from there. Local functions look up
 * buttons and cells afresh on each call, because the screens may rebuild them.
 */
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Shop;

public sealed class OfferTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    private PlayfabPlayerData Player => SessionBed.Admin.playerData;

    public void Dispose() => session.Dispose();

    [Fact]
    public void Each_pack_of_an_offer_opens_the_next_and_brings_what_the_service_books()
    {
        session.Settle();
        Rest();
        // Level and life state are set before the offer is fetched, so they are in place when its
        // data arrives.
        Player.levelData.level = 5;
        GameInstaller.Instance.GetManager<GameManager>().appLifeState = AppLifeState.Starting;
        // The settings are opened first, so that something covers home when the offer wants to
        // open.
        Bed.Tap("settingBtn");
        _ = GameInstaller.Instance.GetManager<EventIAPController>().GetDataFromServer(true);
        Bed.Until(() => Bed.Game.Root.Find<BtnEventIAP>() is not null, "home has a button for the offer");
        Bed.Until(IsMarked, "a free pack is marked");

        // it opens by itself, but over nothing else
        Bed.Run(3);
        Assert.False(Bed.Game.Shows("EventIAPUnlockMadnessPopup"));
        // Once the settings are closed, the offer that was held back must open without a tap.
        Bed.Press(Key.Escape);
        session.See("EventIAPUnlockMadnessPopup");
        Rest();
        Bed.Press(Key.Escape);
        Rest();
        var offer = Bed.Game.Root.Find<BtnEventIAP>()!;
        // The name is read in Vietnamese and the language put back before the assertion, so the
        // rest of the test runs in English.
        SetLanguage.Speak(offer, "vi");
        var name = offer.Object.Named("_txtName")!.Get<Text>()!.Value;
        SetLanguage.Speak(offer, "en");
        Assert.Equal("Bậc thang lên trăng", name);
        offer.Click();
        session.See("EventIAPUnlockMadnessPopup");
        Rest();

        // Packs 0 and 1 are free and pack 2 costs money. The free mark therefore has to last until
        // pack 1 is taken, and only pack 2 leads to the confirmation and the store.
        Take(0);
        Bed.Until(() => Player.gold == 1200, "the first pack is here");
        Take(1);
        Bed.Until(() => !IsMarked(), "the next pack has a price");
        Take(2);
        Bed.Tap("_confirmBtn");
        Bed.Tap("_btnPay");
        Bed.Tap("_okBtn");

        // the purse tells of the prizes when the box has shown them
        session.See("btnSkip");
        // Every prize may need a skip of its own, so the button is clicked again on each check
        // until OK appears. It may be missing in between, hence the null checks.
        Bed.Until(() =>
        {
            Bed.Game.Shown("btnSkip")?.Get<Button>()?.Click();
            return Bed.Game.Shows("btnOk");
        }, "all prizes are seen");
        Bed.Tap("btnOk");
        Bed.Until(() => Player.gem > 100, "the bought pack is here");
        Rest();
        // The purse is noted before the service is asked, since the answer writes its own figures
        // into the same player data. Equal numbers mean that the game had counted correctly by
        // itself.
        var (gold, gems) = (Player.gold, Player.gem);
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
        Assert.Equal((Player.gold, Player.gem), (gold, gems));
        Assert.Empty(Bed.Failures);

        // False as well while the button does not exist.
        bool IsMarked() => Bed.Game.Root.Find<BtnEventIAP>()?.Object.Named("_goFree")!.ActiveSelf == true;
    }

    [Fact]
    public void Gifts_of_the_day_and_week_are_booked_once_and_marked_until_they_are_taken()
    {
        session.Settle();
        Rest();
        var gold = Player.gold;
        Bed.Tap("shopTabBtn");
        session.See("_goGift");
        Rest();
        Bed.Tap("_btnOffers");
        session.See("ShopMenu");
        Rest();
        var menu = Bed.Game.Root.Find<ShopMenuController>()!.Object;
        // The running total is checked after each gift: 300 more for the week, then 100 for the
        // day.
        foreach (var (shop, amount) in new[] { ("weekly", 300), ("daily", 100) })
        {
            // The cell of the former tab is remembered, because it may still be there just after
            // the tap. Without the comparison the test could click the gift of the wrong tab.
            var before = menu.Find<PackCell>();
            menu.FindAll<TabButton>().Find(tab => tab.TabId == shop)!.TabClicked();
            Bed.Until(() => menu.Find<PackCell>() is { } cell && cell != before, $"the {shop} packs show");
            Rest();
            var gift = menu.Find<PackCell>()!.Object.Get<Button>()!;
            // Two clicks without a frame between them must book one gift.
            gift.Click();
            gift.Click();
            gold += amount;
            Bed.Until(() => Player.gold == gold && menu.Named("_goCheck")!.Active, $"the {shop} gift is booked and ticked");
            Rest();
        }

        // the way to the VIP levels opens over the offers, not under them
        menu.Named("_btnVip")!.Get<Button>()!.Click();
        session.See("VIPInfoPopup");
        Rest();
        // Being shown is not enough, as the popup could lie beneath the menu. What the pointer
        // would hit at the centre of the screen has to belong to it.
        Assert.True(Bed.Game.Pointer.ElementAt(new(Bed.Game.Canvas.Width / 2, Bed.Game.Canvas.Height / 2))!.Object.IsIn(Bed.Game.Shown("VIPInfoPopup")!));
        Bed.Press(Key.Escape);
        Rest();

        menu.Named("_btnClose")!.Get<Button>()!.Click();
        Bed.Until(() => !Bed.Game.Shows("ShopMenu"), "the menu is gone");
        // With both gifts taken, the mark in the shop has to go as well.
        Assert.False(Bed.Game.Shows("_goGift"));
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
        Assert.Equal(gold, Player.gold);
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Who_has_too_few_gems_for_the_pack_of_an_event_reads_that()
    {
        session.Settle();
        // The price is one gem above what the player owns, the smallest shortage there is.
        GlobalData.Set(new ShopEvent { lsShopPack = [new() { uid = "event_gold_3", shop = TypeShop.Event, price = Player.gem + 1 }] });
        // The event shop is built straight from its template, so no event has to be running.
        var shop = Content.Current.Templates.Make("EventShop", UtilityUI.canvasOverlayTf!.Object)!;
        shop.Get<EventShopMenu>()!.SetData(["event_gold_3"], static () => { });
        Bed.Until(() => shop.Find<PackCell>() is not null, "the pack shows");
        shop.Find<PackCell>()!.BuyPack();
        Bed.Run(0.2);
        Assert.Contains(Content.Current.Texts.Get("NOT_ENOUGH_GEM"), session.Messages);
    }

    /// <summary>The money of an event is worth nothing after it.</summary>
    [Theory]
    [InlineData(2, false)]
    [InlineData(30, true)]
    public void On_the_last_day_of_an_event_its_money_is_sold_after_a_question(int hours, bool atOnce)
    {
        session.Settle();
        Rest();
        var bought = 0;
        var popup = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<BuyCurrencyPopup>(UtilityUI.canvasOverlayTf!);
        // The event's end is given in seconds from the estimated server time: 2 hours are 7200 and
        // bring up the question, 30 hours are 108000 and buy at once.
        popup.SetData(1, Constant.SMALL_EVENT_TICKET, (quantity, _) => bought = quantity, null, "gm", Utilities.GetServerEstimateDateTimeAsTimestamp() + (hours * 3600));
        popup.Object.Named("_btnBuy")!.Get<Button>()!.Click();
        Bed.Run(0.5);
        Assert.Equal(atOnce ? 1 : 0, bought);
        if (!atOnce)
            Bed.Tap("okBtn");
        Assert.Equal(1, bought);
    }

    [Theory]
    [InlineData("2030-05-08T08:00:00Z", PackStatus.Actived)]
    [InlineData("2030-05-08T20:00:00Z", PackStatus.Expired)]
    public void A_newcomers_pack_is_sold_until_its_countdown_ends(string now, PackStatus status)
    {
        // The account dates from 1 May, 19:00, and the duration is 8. The pack is still sold after
        // 6 days and 13 hours and is over after 7 days and 1 hour, so it does not last eight full
        // days from creation.
        var daily = new DailyData { serverTime = now, localTime = GameTime.UtcNow, creationDate = new DateTimeOffset(2030, 5, 1, 19, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds() };
        Assert.Equal(status, PacksCellView.CheckPackLimit(new() { uid = "iap_starter_offer_1", shop = TypeShop.LimitedOffer, duration = 8 }, daily, default));
    }

    [Fact]
    public void At_midnight_there_is_a_new_gift()
    {
        session.Settle();
        Rest();
        var daily = GlobalData.Get<DailyData>()!;
        (daily.serverTime, daily.localTime) = ("2030-05-05T23:59:56Z", GameTime.UtcNow);
        // Despite its name the dictionary holds the time of the purchase, in milliseconds, while
        // the estimate is in seconds. This marks the gift as taken today.
        daily.dictPurchaseCount["iap_daily_offer_free"] = daily.estimatedServerTime * 1000;
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Tap("_btnOffers");
        session.See("ShopMenu");
        Bed.Until(() => Gift() is not null, "the packs show");
        Assert.False(Gift()!.Interactable);
        Bed.Until(() => Gift()?.Interactable == true, "the gift is new");

        Button? Gift() => Bed.Game.Root.Find<ShopMenuController>()!.Object.Find<PackCell>()?.Object.Get<Button>();
    }

    [Fact]
    public void At_midnight_the_shop_reads_only_which_skins_are_on_sale()
    {
        session.Settle();
        Rest();
        var daily = GlobalData.Get<DailyData>()!;
        (daily.serverTime, daily.localTime) = ("2030-05-05T23:59:50Z", GameTime.UtcNow);
        Bed.Tap("shopTabBtn");
        Rest();
        var old = Pictures();
        var (store, today) = (session.Village.GetRequiredService<LocalService.Store>(), session.Village.GetRequiredService<LocalService.Today>());
        // The service draws new skins while the game still shows the old ones. The list is copied
        // inside the store's run, to be compared later.
        var fresh = store.Run(() =>
        {
            today.DrawSkinsAgain(Player.playerId);
            return today.Of(Player.playerId).SkinOffers.ToList();
        });
        // Were both lists equal by now, the wait below would end at once and prove nothing.
        Assert.NotEqual(fresh, daily.lsSkinOffer);
        // The variable still points to the object from before midnight, so the new skins must be
        // written into it and not into a replacement.
        Bed.Until(() => fresh.SequenceEqual(daily.lsSkinOffer), "the new day's skins are here");
        Bed.Until(() => !Pictures().SequenceEqual(old), "they show");
        // The one login is that of the start. Midnight must fetch the skins without a second one.
        Assert.Single(session.Asked, static call => call == "daily-login");

        List<string?> Pictures() => [.. Bed.Game.Root.FindAll<DailyDealItem>().Select(static cell => cell.Object.Named("skinIconImg")!.Get<Image>()!.Sprite)];
    }

    /// <summary>
    /// Takes the pack in the row with this index, free or priced. A pack becomes active only after
    /// the one before it was taken, so the wait also checks the order of the chain.
    /// </summary>
    private void Take(int number)
    {
        Bed.Until(() => View()?.Object.Active == true, "the next pack is open");
        View()!.BtnClaim_OnClicked();
        Rest();

        EventIAPPackView? View() => Bed.Game.Root.FindAll<EventIAPMadnessPackView>().Find(row => row.DataIndex == number)?.Object.Find<EventIAPPackView>();
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
