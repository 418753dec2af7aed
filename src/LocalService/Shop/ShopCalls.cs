/*
 * Sells catalogue goods for gold, gems and the money of running events. Buy works in stages: it
 * checks and prices each line, compares the summed costs with the player's balances, and only then
 * takes the money and hands out the goods. A refusal in the first two stages comes before any
 * money is spent. BuyDailyDeal sells one of the day's skin offers for gold, outside that list.
 * Both pass the goods to Rewards.
 */
namespace Duskhollow.LocalService;

/// <summary>Buying with gold and gems. The catalogue says what a thing costs, never the call.</summary>
internal sealed class ShopCalls(Store store, Players players, Clans clans, GameData data, Rewards rewards, EventMoney eventMoney, EventCalendar events, Today today) : ICalls
{
    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/PurchaseItem", ["ls_purchase_request"], Buy);
        table.Post("v1/api/pf/inventory/shop-daily", ["item_id"], BuyDailyDeal);
    }

    /// <summary>Everything on the list, or nothing.</summary>
    private Reply Buy(Call call)
    {
        var purse = store.Of<Purse>(call.PlayerId);
        var lines = new List<(CatalogueItem Item, int Quantity)>();
        var costs = new Dictionary<string, long>();
        foreach (var line in call.Objects("ls_purchase_request"))
        {
            var (quantity, currency) = (line.Number("ItemQuantity"), line.Text("VirtualCurrency"));
            // The item is looked up first because the later conditions need it. A null price means
            // it isn't sold for that currency. Skins are refused for gold here, which leaves
            // BuyDailyDeal as the way to pay gold for one.
            if (data.Catalogue.Find(line.Text("ItemId")) is not { } item
                || !Takes(currency)
                || PriceOf(item, currency) is not { } price
                || quantity is < 1 or > 1000
                || (item.IsSkin && currency == "GL"))
                return Reply.Refuse("BUY_FAILED");
            if (item.Class == "ClanSupportGift" && RefuseSupport(call.PlayerId) is { } refusal)
                return refusal;
            // the day's limit is looked at before each
            if (item.Class == "ClanSupportGift" && (quantity > 1 || lines.Any(other => other.Item.Class == item.Class)))
                return Reply.Refuse("BUY_FAILED");
            // nobody needs a part twice, and spare copies would bring more than they cost
            if (item.IsSkin && (quantity > 1 || purse.Count(item.Id) > 0 || lines.Any(other => other.Item == item)))
                return Reply.Refuse("ALREADY_BEEN_PURCHASED");
            // nor a frame
            if (item.Class == "SeasonPack" && (quantity > 1 || item.BundledItems.Any(id => purse.Count(id) > 0)))
                return Reply.Refuse("ALREADY_BEEN_PURCHASED");
            if (item.Class == "ShopEventSmall" && (quantity > 1 || !today.Of(call.PlayerId).Use(item.Id, item.Custom.Number("limit"))))
                return Reply.Refuse("ALREADY_BEEN_PURCHASED");
            lines.Add((item, quantity));
            // Costs add up per currency, so two lines of 60 gems need 120 together. The cast to
            // long keeps a high price times 1000 from overflowing an int.
            costs[currency] = costs.GetValueOrDefault(currency) + (price * (long)quantity);
        }

        // Each currency has to suffice before the first is spent; otherwise a list in gold and
        // gems could take the gold and then fail on the gems.
        foreach (var (currency, cost) in costs)
            if (cost > (IsOfEvent(currency) ? eventMoney.Balance(call.PlayerId, currency) : purse.Balance(currency)))
                return Reply.Refuse(currency switch { "GL" => "NOT_ENOUGH_GOLD", "GM" => "NOT_ENOUGH_GEM", "pearl" => "NOT_ENOUGH_PEARL", _ => "NOT_ENOUGH_CANDY" });
        var haul = new Haul();
        foreach (var (currency, cost) in costs)
        {
            if (IsOfEvent(currency))
                eventMoney.Spend(call.PlayerId, currency, (int)cost);
            else
                purse.Spend(currency, (int)cost);
        }

        foreach (var (item, quantity) in lines)
            Deliver(call.PlayerId, item, quantity, haul);
        return haul.IsEmpty ? Reply.Refuse("BUY_FAILED") : haul;
    }

    /// <summary>
    /// Null means that the gift may be bought.
    /// </summary>
    private Reply? RefuseSupport(string playerId) => clans.Of(players.Get(playerId)!) is not { } clan ? Reply.Refuse("PLAYER_NOT_IN_CLAN")
        : clans.TakesSupport(clan, playerId) ? null : Reply.Refuse("CLAN_DAILY_ACTIVE_POINT_MAX_REACHED");

    private static bool IsOfEvent(string currency) => EventMoney.Codes.Contains(currency);

    /// <summary>The money of an event pays only while it runs.</summary>
    private bool Takes(string currency) => currency is "GL" or "GM" || eventMoney.IsOn(currency);

    /// <summary>
    /// Null means not for sale. A season skin paid in the season's currency costs its gem price
    /// times GemToCandy, cut to a whole number: 25 gems at 1.5 make 37. If it has no gem price, the
    /// result is null as well.
    /// </summary>
    private int? PriceOf(CatalogueItem item, string currency)
    {
        // nor is it sold any longer
        if (item.BundledMoney.Any(money => IsOfEvent(money.Key) && !eventMoney.IsOn(money.Key)))
            return null;

        // the season's own outfits can also be had for its money
        return currency == events.Season?.Data.Text("currency")
            && item.IsSkin
            && events.SeasonGoods is { } season
            && season["SkinRate"]!.AsArray().Any(skin => skin!["skinId"]!.GetValue<string>() == item.Id)
            ? (int?)(item.Price("GM") * season["GeneralSetting"]!["GemToCandy"]!.GetValue<double>())
            : item.Price(currency);
    }

    /// <summary>
    /// An item with bundled money gives that, times the quantity, and returns before items are
    /// looked at: 3 packs of 50 bring 150.
    /// </summary>
    private void Deliver(string playerId, CatalogueItem item, int quantity, Haul haul)
    {
        var money = item.BundledMoney.ToList();
        foreach (var (currency, amount) in money)
            rewards.Give(playerId, currency, amount * quantity, haul);
        if (money.Count > 0)
            return;
        // An item without a bundle stands for itself.
        foreach (var id in item.BundledItems.DefaultIfEmpty(item.Id))
            rewards.Give(playerId, id, quantity, haul);
    }

    /// <summary>Gold buys only what the day offers.</summary>
    private Reply BuyDailyDeal(Call call)
    {
        var id = call.Text("item_id");
        if (!today.Of(call.PlayerId).SkinOffers.Contains(id) || data.Catalogue.Find(id)?.Price("GL") is not { } price)
            return Reply.Refuse("BUY_FAILED");
        var purse = store.Of<Purse>(call.PlayerId);
        if (purse.Count(id) > 0)
            return Reply.Refuse("ALREADY_BEEN_PURCHASED");
        // Spend reports whether the gold sufficed, so it must come before Give, and after the
        // ownership check, so that a skin already owned costs nothing.
        if (!purse.Spend("GL", price))
            return Reply.Refuse("NOT_ENOUGH_GOLD");
        rewards.Give(call.PlayerId, id, 1, new Haul());
        return Reply.Done;
    }
}
