/*
 * Books gains and purchases through the shared CurrencyManager and checks the balance, the
 * refusals and what listeners are told. The constructor fills the player's data and the bag with
 * 50 of each currency used, and runs anew for each case, so no case sees another's bookings.
 */
namespace Duskhollow.Client.Tests;

/// <summary>What is booked when the service has agreed to a purchase or a gain.</summary>
public sealed class CurrencyTests : IDisposable
{
    private readonly ScriptedServer server = new();
    private readonly TestBackend backend;

    public CurrencyTests()
    {
        backend = new TestBackend(server.Address);
        // Has to be set before the items below are added to it.
        GlobalData.Set(new BagData());
        // Balances live in different places: fields of the player, his event currencies, his
        // tickets and the bag. The cases cover each.
        backend.Admin.playerData = new() { gem = 50, gold = 50, currencyEvent = { [Currency.FROST_BALL] = 50 }, reportTicket = new() { normalTicket = 50, vipTicket = 50 } };
        GlobalData.Get<BagData>()!.AddItem(Currency.KEY_RENAME, 50, BagItemType.KEY_ITEM);
        GlobalData.Get<BagData>()!.AddItem(Currency.FRAG_LEGENDARY, 50, BagItemType.FRAGMENT);
        GlobalData.Get<BagData>()!.AddItem("giftbox_zodiac_scorpion2_male", 50, BagItemType.GIFT_BOX);
    }

    public void Dispose()
    {
        backend.Dispose();
        server.Dispose();
    }

    [Theory]
    [InlineData(Currency.GEM)]
    [InlineData(Currency.GOLD)]
    [InlineData(Currency.FROST_BALL)]
    [InlineData(Currency.NORMAL_TICKET)]
    [InlineData(Currency.VIP_TICKET)]
    [InlineData(Currency.KEY_RENAME)]
    [InlineData(Currency.FRAG_LEGENDARY)]
    [InlineData("giftbox_zodiac_scorpion2_male")]
    public void A_balance_follows_each_booking_and_never_falls_below_nothing(string id)
    {
        var manager = CurrencyManager.Instance;
        List<int> told = [];
        manager.RegisterUpdateEvent(id, told.Add);
        // 50 and 5 make 55, so 56 is one too many below, while 55 empties the balance exactly.
        Assert.True(manager.Earn(id, 5));
        Assert.False(manager.Earn(id, 0));
        Assert.False(manager.Consume(id, 56, "too much"));
        // Taking away a negative amount would otherwise be a gain.
        Assert.False(manager.Consume(id, -5, "a trick"));
        Assert.True(manager.HasEnough(id, 55));
        Assert.True(manager.Consume(id, 55, "everything"));
        // This delegate is a new object, but equals the registered one by target and method.
        manager.UnregisterUpdateEvent(id, told.Add);
        Assert.Equal(0, manager.Quantity(id));
        // Only the two bookings that succeeded are announced, with the new balance and not the
        // difference.
        Assert.Equal([55, 0], told);
    }

    [Theory]
    [InlineData(Currency.GEM_TOPAZ, true)]
    [InlineData(Currency.CLAN_ACTIVE_POINT, true)]
    [InlineData(Currency.FROST_BALL, true)]
    [InlineData(Currency.PUMPKIN, false)]
    [InlineData("fragLegendary", false)]
    public void What_cant_be_stored_isnt_announced(string id, bool isKnown)
    {
        // Replaces the filled player, so even the event currency that had 50 has no entry now.
        backend.Admin.playerData = new();
        var manager = CurrencyManager.Instance;
        manager.RegisterUpdateEvent(id, static _ => Assert.Fail("nothing has changed"));
        // Being known isn't enough: the first three are currencies, and earning them fails all the
        // same.
        Assert.Equal(isKnown, manager.IsCurrency(id));
        Assert.False(manager.Earn(id, 5));
        Assert.Equal(0, manager.Quantity(id));
    }

    [Fact]
    public void There_is_a_box_for_each_sign_series_and_gender()
    {
        // 12 signs, 3 series and 2 genders make 72. The first series bears no number in its name.
        Assert.Equal(72, Currency.ZodiacBoxes.Distinct().Count(CurrencyManager.Instance.IsCurrency));
        Assert.Contains("giftbox_zodiac_aries_female", Currency.ZodiacBoxes);
        Assert.Contains("giftbox_zodiac_pisces3_female", Currency.ZodiacBoxes);
    }
}
