/*
 * Balances that keep their number elsewhere: in the player data, in the bag or with the clan. A
 * getter looks it up at each read, so a value replaced there shows at once. Earn and Consume in
 * the base class write the new sum through SetQuantity, read Quantity back, and tell listeners
 * only if the two agree.
 */
namespace Duskhollow;

internal sealed class GemCurrencyService(DataAdmin dataAdmin) : CurrencyService
{
    public override int Quantity => dataAdmin.playerData.gem;

    public override void SetQuantity(int newValue) => dataAdmin.playerData.gem = newValue;
}

internal sealed class GoldCurrencyService(DataAdmin dataAdmin) : CurrencyService
{
    public override int Quantity => dataAdmin.playerData.gold;

    public override void SetQuantity(int newValue) => dataAdmin.playerData.gold = newValue;
}

/// <summary>An event's currency, which a player has only while the service sends it.</summary>
internal sealed class EventCurrencyService(DataAdmin dataAdmin, string code) : CurrencyService
{
    /// <summary>
    /// A code that the player doesn't have reads as 0.
    /// </summary>
    public override int Quantity => dataAdmin.playerData.currencyEvent.GetValueOrDefault(code);

    public override void SetQuantity(int newValue)
    {
        // A missing code is not added. Earn(5) then reads back 0 instead of 5, returns false and
        // tells nobody.
        if (dataAdmin.playerData.currencyEvent.ContainsKey(code))
            dataAdmin.playerData.currencyEvent[code] = newValue;
    }
}

internal sealed class NormalReportTicketService(DataAdmin dataAdmin) : CurrencyService
{
    public override int Quantity => dataAdmin.playerData.reportTicket?.normalTicket ?? 0;

    /// <summary>
    /// Makes the ticket record if there is none, since the write would have nowhere to go; an
    /// existing record keeps its VIP count.
    /// </summary>
    public override void SetQuantity(int newValue) => (dataAdmin.playerData.reportTicket ??= new()).normalTicket = newValue;
}

internal sealed class VipReportTicketService(DataAdmin dataAdmin) : CurrencyService
{
    public override int Quantity => dataAdmin.playerData.reportTicket?.vipTicket ?? 0;

    public override void SetQuantity(int newValue) => (dataAdmin.playerData.reportTicket ??= new()).vipTicket = newValue;
}

/// <summary>Fragments, keys and boxes: how many of them lie in the bag.</summary>
internal sealed class BagCurrencyService(string id, string itemClass) : CurrencyService
{
    /// <summary>
    /// Without bag data the balance is 0, so Consume stops at HasEnough.
    /// </summary>
    public override int Quantity => GlobalData.Get<BagData>()?.GetItemQuantity(id, itemClass) ?? 0;

    public override void SetQuantity(int newValue) => GlobalData.Get<BagData>()?.AddItem(id, newValue, itemClass);
}

/// <summary>Balances that belong to the clan: only <see cref="ClanWorld"/> knows them.</summary>
internal sealed class ClanCurrencyService(string tag, string name) : CurrencyService
{
    public override int Quantity
    {
        get
        {
            Log.Error(tag, $"Quantity: DO NOT USE THIS. Use ClanWorld to get {name}");
            return 0;
        }
    }

    public override void SetQuantity(int newValue) => Log.Error(tag, $"SetQuantity: DO NOT USE THIS. Use ClanWorld to add {name}");

    /// <summary>
    /// The inherited version reads Quantity, which would log an error at each call.
    /// </summary>
    public override void TellChange()
    {
        // the clan's screens ask the clan
    }
}
