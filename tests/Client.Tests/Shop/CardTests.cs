using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Shop;

public sealed class CardTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_card_on_sale_is_bought_at_the_lower_price_and_pays_gems_the_same_day()
    {
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        Bed.Until(() => SessionBed.Admin.IsDiscountEvent, "there is a sale");
        var card = Bed.Game.Root.FindAll<MonthlyCardCell>()[1];
        card.BuyMonthlyCard();
        Rest();
        Assert.Equal("$9.99", Bed.TextOf("_priceTxt"));
        Bed.Tap("_confirmBtn");
        Bed.Tap("_btnPay");
        Bed.Tap("_okBtn");
        Bed.Until(() => GameInstaller.Instance.GetManager<GameManager>().IsHaveActiveMonthlyCardPremium(), "the card is active");
        Rest();
        Bed.Until(static () => (SessionBed.Admin.playerData.gem, SessionBed.Admin.playerData.vipData.vipExp) == (1030, 120), "gems and points are here");
        Assert.Equal(2, SessionBed.Admin.playerData.vipData.vipLevel);

        card.BtnClaim_Onclicked();
        Bed.Until(() => SessionBed.Admin.playerData.gem == 1160, "today's gems are here");
        var answer = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => answer.IsCompleted, "the service has counted");
        Assert.Equal(1160, SessionBed.Admin.playerData.gem);
        Assert.Empty(Bed.Failures);
    }

    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
