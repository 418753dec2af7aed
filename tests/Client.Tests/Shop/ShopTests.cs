/*
 * Buys packs and skins through the shop's own screens and checks that each purchase is booked
 * once, shown correctly and never lost. GoPay leads up to the store's dialog, the test then
 * answers as the store would, and Count asks the service for the gems it has booked. Where the
 * network should fail, the session's script answers a chosen call, and null lets the real service
 * answer. A restart consists of closing the IAPManager and beginning the session again, in that
 * order.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Shop;

/// <summary>Buys in the game's own shop, from the real service.</summary>
public sealed class ShopTests : IDisposable
{
    private const int StartGems = 50;

    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_store_that_fails_at_the_start_opens_some_seconds_later()
    {
        var failures = 2;
        // Only calls to the test store lower the counter. The first two get a 500, the third finds
        // 0 and passes, leaving -1, which the last assertion takes as proof that the game asked a
        // third time.
        session.Script = request => request.Call.EndsWith("test-store", StringComparison.Ordinal) && failures-- > 0 ? Answer.Status(500) : null;
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Bed.Until(() => Bed.Game.Root.Find<PackCell>()?.Object.FindAll<Engine.Text>().Exists(static text => text.Value.Contains('$', StringComparison.Ordinal)) == true, "packs have prices");
        Assert.True(failures < 0);
    }

    /// <summary>
    /// Each row gives the store buttons in the order they are tapped, the gems expected right away,
    /// the message told, the gems after a restart, and what happens to the claim. Both gem numbers
    /// count from the start, so 0 and then 120 means that the goods came late, not twice.
    /// </summary>
    [Theory]
    [InlineData("_btnRefuse", 0, "BUY_FAILED")]
    [InlineData("_btnPay", 120)]
    [InlineData("_btnNoAnswer _btnAnswerNow", 120)]
    [InlineData("_btnNoAnswer _btnAnswerLater", 0, "PURCHASE_PENDING", 120)]
    [InlineData("_btnPay", 0, "PURCHASE_PENDING", 120, "the line breaks")]
    [InlineData("_btnPay", 0, "PURCHASE_PENDING", 120, "a web server answers")]
    public void A_purchase_books_once_whatever_the_store_answers(string answers, int gems, string told = "", int gemsAfterRestart = 0, string beforeTheGoods = "")
    {
        // Just the claim is disturbed, after the store has taken the money. That is the moment
        // when a purchase could get lost.
        session.Script = request => beforeTheGoods == "" || !request.Call.EndsWith("claim-purchase", StringComparison.Ordinal) ? null
            : beforeTheGoods == "the line breaks" ? Answer.Cut : Answer.Status(502);
        GoPay();
        // The pack's cell says 60, while the store's product line and the booking say 120.
        Assert.Equal(60, Bed.Game.Root.Find<BuyIAPPackPopup>()!.Object.FindAll<RewardCell>().Find(static cell => cell.Name == "gm")!.Quantity);

        // a second tap, and a second dialog, find the store busy
        Assert.False(IAPManager.Instance.Service!.RequestPaymentThenClaimResult("iap_gems_5", null).Result);
        session.See("_btnPay").Above<TestStorePopup>()!.Object.Named("_goTest")!.SetActive(true);
        Assert.Equal("120 gems", Bed.TextOf("_txtProduct"));
        // The message about the busy store has to be gone, or it would be taken for the outcome of
        // the purchase.
        Bed.Until(() => !session.Messages.Any(), "that has been read");
        foreach (var answer in answers.Split(' '))
        {
            session.See(answer);
            Rest();
            Bed.Run(2);
            Bed.Tap(answer);
        }

        Bed.Until(() => !IAPManager.Instance.Service.IsProcessingPurchase, "the purchase is over");
        if (told != "")
            Bed.Until(() => session.Messages.Any(), "the player is told how it went");
        // A purchase that simply succeeds must bring no message at all.
        Assert.Equal(told == "" ? [] : [Utilities.GetLocalize(told)], session.Messages);
        // Gives a second booking time to arrive before the gems are compared, first in the game
        // and then at the service.
        Bed.Run(3);
        Bed.Until(() => SessionBed.Admin.playerData.gem == StartGems + gems, "the gems are counted");
        Assert.Equal(StartGems + gems, Count());
        Assert.Empty(Bed.Failures);
        if (gemsAfterRestart == 0)
            return;

        // From here the claim gets through, so the next start can fetch what was paid for.
        session.Script = null;
        IAPManager.Instance.Close();
        session.Begin().See("Menu");
        Bed.Until(() => SessionBed.Admin.playerData.gem == StartGems + gemsAfterRestart, "what was paid for has arrived");
        Assert.Equal(StartGems + gemsAfterRestart, Count());
        IAPManager.Instance.Close();
        // A second restart must not deliver the same payment again.
        session.Begin().See("Menu");
        Bed.Run(3);
        Assert.Equal(StartGems + gemsAfterRestart, Count());
    }

    [Fact]
    public void An_older_payment_that_stays_without_an_answer_says_nothing_of_the_present_one()
    {
        GoPay();
        session.See("_btnPay");
        session.Script = static request => request.Call.EndsWith("claim-purchase", StringComparison.Ordinal) ? Answer.Cut : null;
        // A claim for another payment of the same product runs into the dead line while the
        // store's dialog for the present one is open. Its failure must not be reported as the
        // outcome of the new purchase.
        var older = IAPManager.Instance.Service!.RequestIAPReward("USD", 5, "of an earlier run", "iap_gems_5");
        Bed.Until(() => older.IsCompleted, "nobody has answered");
        session.Script = null;
        Bed.Tap("_btnPay");
        session.See("_progressTxt");
        Assert.Empty(session.Messages);
    }

    [Fact]
    public void The_way_to_the_next_vip_level_counts_a_purchase_once()
    {
        GoPay();
        session.See("_btnPay");
        Rest();
        Bed.Tap("_btnPay");
        session.See("_progressTxt");
        // The button stays locked until the points are in, so reading the progress earlier could
        // give an unfinished number.
        Bed.Until(() => Bed.Game.Shown("_okBtn")!.Get<Button>()!.Interactable, "the points are counted");
        // The text has the form "points/needed", and the part before the slash is what the player
        // has.
        var shown = Bed.TextOf("_progressTxt").Split('/')[0];
        Assert.Equal([("fragcommon", 10), ("frame_005", 1)], Bed.Game.Root.Find<BuyIAPPackPopup>()!.Object.FindAll<RewardCell>().Select(static gift => (gift.Name, gift.Quantity)));
        Bed.Press(Key.Return);
        Bed.Until(() => !Bed.Game.Shows("_okBtn"), "Return says OK");
        // The player data may learn of the points later than the popup. If the popup had added the
        // purchase on top of points that already held it, the two numbers would differ.
        Bed.Until(static () => SessionBed.Admin.playerData.vipData.vipExp > 0, "the game knows of the points");
        Assert.Equal($"{SessionBed.Admin.playerData.vipData.vipExp}", shown);
    }

    [Fact]
    public void A_skin_of_the_day_that_becomes_the_players_is_marked_also_after_the_catalogue_was_read_anew()
    {
        session.Settle();
        Rest();
        // Puts freshly read skin objects in place of the old ones. The unlocking and the deals
        // must both work with the new list, or the mark would be set on an object that nobody
        // shows.
        GlobalData.Set(Utilities.DeserializeObject<List<ItemSkin>>(DataManager.GetString(SaveTag.skinData)));
        GameInstaller.Instance.GetManager<InventoryManager>().UnlockSkinById(GlobalData.Get<DailyData>()!.lsSkinOffer[1]);
        Bed.Tap("shopTabBtn");
        Bed.Until(() => Bed.Game.Root.FindAll<DailyDealItem>().Count > 1, "the deals show");
        Assert.Single(Bed.Game.Root.FindAll<DailyDealItem>(), static cell => cell.Object.Named("purchasedObj")!.Active);
    }

    [Fact]
    public void A_bought_skin_of_the_day_is_marked_and_leaves_the_outfit_alone()
    {
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        // The gold is given at the service, so the game has to hear of it before it can buy.
        store.Run(() => session.Village.GetRequiredService<LocalService.Rewards>().Give(SessionBed.Admin.playerData.playerId, [KeyValuePair.Create("GL", 100_000)]));
        Bed.Until(static () => SessionBed.Admin.playerData.gold > 50_000, "the game has heard of the gold");
        Rest();
        Bed.Tap("shopTabBtn");
        Bed.Until(() => Bed.Game.Root.FindAll<DailyDealItem>().Count > 1, "the deals show");
        var skin = GlobalData.Get<List<ItemSkin>>()!.Find(static skin => skin.item_id == GlobalData.Get<DailyData>()!.lsSkinOffer[1])!;
        var cell = Bed.Game.Root.FindAll<DailyDealItem>().First(static cell => cell.Object.Active && cell.Object.Named("priceObj")!.Active);
        cell.ItemClick();
        Rest();
        Bed.Tap("_buyBtn");
        Bed.Until(() => cell.Object.Named("purchasedObj")!.Active, "it is marked");
        var wardrobe = GameInstaller.Instance.GetManager<InventoryManager>();
        // A skin for both genders is looked up in the outfit worn now. Buying must mark the skin
        // as owned without putting it on.
        Assert.False(wardrobe.GetSkinCharacter(skin.gender == GenderSkin.both ? wardrobe.gender : skin.gender).IsSkinEquipped(skin));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void The_next_days_skins_that_wait_for_the_line_bother_nobody()
    {
        session.Settle();
        Rest();
        var day = GlobalData.Get<DailyData>()!;
        (day.serverTime, day.localTime) = (DateTime.UtcNow.AddDays(-1).ToString("O", CultureInfo.InvariantCulture), day.localTime.AddDays(-1));
        session.Script = static request => request.Call.EndsWith("GetUserReadOnlyData", StringComparison.Ordinal) ? Answer.Cut : null;
        Bed.Tap("shopTabBtn");
        // Without this proof that the request was made and failed, the missing messages would mean
        // nothing. The lines are copied first, as the log may grow during the search.
        Bed.Until(() => Bed.Lines.ToArray().Any(static line => line.Contains($"Failed for [\"{PlayFabEquipmentKey.DailyDataKey}", StringComparison.Ordinal)), "the game has asked in vain");
        Bed.Run(1);
        Assert.Empty(session.Messages);
        Assert.Empty(Bed.Failures);
    }

    // as far as the till
    private void GoPay()
    {
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Game.Root.Find<PackCell>()!.BuyPack();
        Rest();
        Bed.Tap("_confirmBtn");
    }

    /// <summary>
    /// The answer of the service is written into the player data, so the gems are read only after
    /// it is complete.
    /// </summary>
    private int Count()
    {
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
        return SessionBed.Admin.playerData.gem;
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
