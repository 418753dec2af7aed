/*
 * Follows the monthly cards from purchase to daily payout, against the local service whose records
 * the tests can change directly. A test prepares the service's data, settles a session or makes
 * the game read anew, and then works the card cells of the shop. Gems start at 50 and each day of
 * the premium card pays 130, which the expected sums build on. Cell 1 is the premium card, while
 * cell 0 serves only for the countdown label.
 */
using System.Globalization;
using Duskhollow.Client.Tests.Session;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Shop;

public sealed class CardTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_card_on_sale_is_bought_at_the_lower_price_and_pays_gems_the_same_day()
    {
        // The dates of the sale are changed before the session settles, so the game already reads
        // them at its start. Yesterday to tomorrow keeps today inside the range.
        var sale = session.Village.GetRequiredService<LocalService.GameData>().Call("discount-event")[0]!;
        sale["start_date"]!["$date"] = Day(-1);
        sale["end_date"]!["$date"] = Day(1);
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Until(() => SessionBed.Admin.IsDiscountEvent, "there is a sale");
        Assert.Single(Bed.Game.Root.FindAll<ZodiacCategoryButton>(), static sign => sign.Object.Named("saleObj")!.ActiveSelf);
        var card = Bed.Game.Root.FindAll<MonthlyCardCell>()[1];
        card.BuyMonthlyCard();
        Rest();
        // The price is read in the confirmation, before anything is paid.
        Assert.Equal("$9.99", Bed.TextOf("_priceTxt"));
        Bed.Tap("_confirmBtn");
        Bed.Tap("_btnPay");
        Bed.Tap("_okBtn");
        Bed.Until(() => GameInstaller.Instance.GetManager<GameManager>().IsHaveActiveMonthlyCardPremium(), "the card is active");
        Rest();
        // The purchase itself brings 980 gems, from 50 to 1030, and 120 VIP points. Both are
        // awaited together, as either may arrive first.
        Bed.Until(static () => (SessionBed.Admin.playerData.gem, SessionBed.Admin.playerData.vipData.vipExp) == (1030, 120), "gems and points are here");
        Assert.Equal(2, SessionBed.Admin.playerData.vipData.vipLevel);

        // The first day can be claimed on the day of purchase: 1030 + 130 = 1160.
        card.BtnClaim_Onclicked();
        Bed.Until(() => SessionBed.Admin.playerData.gem == 1160, "today's gems are here");
        // Asking the service again overwrites the game's own count, so an amount that was only
        // added on screen would be found out.
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
        Assert.Equal(1160, SessionBed.Admin.playerData.gem);
        Assert.Empty(Bed.Failures);

        static string Day(int fromToday) => DateTime.UtcNow.AddDays(fromToday).ToString("MM-dd", CultureInfo.InvariantCulture);
    }

    [Fact]
    public void A_card_that_is_over_still_pays_what_was_not_taken()
    {
        session.Settle();
        var store = session.Village.GetRequiredService<LocalService.Store>();
        var today = LocalService.Calendar.DayOf(DateTimeOffset.UtcNow);
        // The next unpaid day is three days back and the card ends today. The end day itself does
        // not pay, so three days are due: today - 3, today - 2 and today - 1.
        store.Run(() => (store.Of<LocalService.CardRecord>(SessionBed.Admin.playerData.playerId + "/iap_monthly_premium").NextDay, store.Of<LocalService.CardRecord>(SessionBed.Admin.playerData.playerId + "/iap_monthly_premium").EndDay) = (today - 3, today));
        // The record was changed behind the game's back, so the cards have to be read again before
        // the shop shows them.
        var read = GameInstaller.Instance.GetManager<GameManager>().GetDataMonthlyCard(true);
        Bed.Until(() => read.IsCompleted, "the cards are read");
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Game.Root.Find<CurrencyViewController>()!.RefreshPrices();
        // The claim has to work although the card no longer counts as active.
        Assert.False(GameInstaller.Instance.GetManager<GameManager>().IsHaveActiveMonthlyCardPremium());
        Bed.Game.Root.FindAll<MonthlyCardCell>()[1].BtnClaim_Onclicked();
        Bed.Until(() => SessionBed.Admin.playerData.gem == 50 + (3 * 130), "three days' gems are here");
        Assert.Empty(Bed.Failures);
    }

    /// <summary>The goods arrive after the cards were read, and before the service can tell of them.</summary>
    [Fact]
    public void A_card_that_was_paid_for_and_comes_at_the_next_start_is_active()
    {
        session.Settle();
        // Only the payment is made here. The test claims no goods, so the card has to come with
        // the next start.
        var payment = GameInstaller.Instance.GetManager<PlayfabManager>().ApiService.PayInTestStore("iap_monthly_premium");
        Bed.Until(() => payment.IsCompleted, "it is paid for");
        IAPManager.Instance.Close();
        session.Begin().See("Menu");
        Bed.Until(() => GameInstaller.Instance.GetManager<GameManager>().IsHaveActiveMonthlyCardPremium(), "the card is active");
    }

    [Theory]
    [InlineData("2030-01-01T00:00:00Z", "29")]
    [InlineData("2030-01-01T23:59:50Z", "29")]
    [InlineData("2030-01-02T00:00:00Z", "28")]
    [InlineData("2030-01-30T00:00:00Z", "0")]
    [InlineData("2030-01-31T00:00:00Z", null)]
    public void A_card_counts_the_days_after_today_from_midnight_on(string now, string? left)
    {
        // The card expires at midnight on 31 January and today is not counted. On 1 January that
        // leaves 31 - 1 - 1 = 29, even ten seconds before midnight, and 28 right after it. The
        // 30th shows 0 and is still active, the 31st is not.
        session.Settle();
        var card = Bed.Game.Root.FindAll<MonthlyCardCell>()[0];
        GlobalData.Set(new DailyData { serverTime = now });
        card.SetData(new ItemShop(), new MonthlyCardData { IsPurchase = true, ExpiredTime = DateTimeOffset.Parse("2030-01-31T00:00:00Z", CultureInfo.InvariantCulture).ToUnixTimeSeconds() }, null);
        Assert.Equal(left is null ? Utilities.GetLocalize("inactive") : Utilities.GetLocalizeParameter(Utilities.GetLocalize("count_down_expire_day"), left), card.Object.Named("_txtStatus")!.Get<Text>()!.Value);
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
