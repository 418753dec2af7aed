using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's monthly card. Its days run from one midnight to another.</summary>
internal sealed class CardRecord : Entity
{
    /// <summary>The first day on which it no longer pays.</summary>
    public int EndDay { get; set; }

    /// <summary>The first day whose gems haven't been taken.</summary>
    public int NextDay { get; set; }

    public int TakenOn { get; set; }
}

/// <summary>Cards that pay gems every day for a month. Days on which nobody came are paid later.</summary>
internal sealed class MonthlyCards(Store store, GameData data, Rewards rewards, Calendar calendar) : ICalls, IShelf
{
    private readonly List<JsonObject> cards = [.. data.Call("monthly-cards")["item"]!.AsArray().OfType<JsonObject>()];

    public void Register(CallTable table)
    {
        table.Get("v1/api/monthly_card/get_list", [], call => new JsonObject { ["item"] = new JsonArray([.. cards.Select(card => Describe(card, call.PlayerId))]) });
        table.Post("v1/api/monthly_card/claim", ["ItemId"], Take);
    }

    public bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul)
    {
        // A card on sale is a product of its own.
        if (cards.FirstOrDefault(card => product.Id.StartsWith(card.Text("item_id"), StringComparison.Ordinal)) is not { } card)
            return false;
        var record = Of(card, buyer.Id);
        if (record.EndDay <= calendar.Today)
            (record.NextDay, record.EndDay) = (calendar.Today - DaysOpen(record), calendar.Today);
        record.EndDay += card["custom_data"]!["day"]!.GetValue<int>();
        rewards.Give(buyer.Id, "GM", card["custom_data"]!["bundle_currency"]!["GM"]!.GetValue<int>(), haul);
        return true;
    }

    private CardRecord Of(JsonObject card, string playerId) => store.Of<CardRecord>($"{playerId}/{card.Text("item_id")}");

    private int DaysOpen(CardRecord record) => Math.Max(0, Math.Min(calendar.Today + 1, record.EndDay) - record.NextDay);

    private JsonObject Describe(JsonObject card, string playerId)
    {
        var record = Of(card, playerId);
        var description = (JsonObject)card.DeepClone();

        // a card that is over still pays what wasn't taken in time
        description["is_purchase"] = record.EndDay > calendar.Today || DaysOpen(record) > 0;
        description["is_claim"] = record.TakenOn == calendar.Today;
        description["days_not_claim"] = DaysOpen(record);
        description["expire_time"] = Calendar.StartOf(record.EndDay).ToUnixTimeSeconds();
        return description;
    }

    private Reply Take(Call call)
    {
        var card = cards.FirstOrDefault(card => card.Text("item_id") == call.Text("ItemId"));
        if (card is null || Of(card, call.PlayerId) is not { } record || DaysOpen(record) is not (> 0 and var days))
            return Reply.Refuse("CLAIM_FAILED");
        (record.NextDay, record.TakenOn) = (calendar.Today + 1, calendar.Today);
        var gems = days * card["custom_data"]!["reward_daily"]!["GM"]!.GetValue<int>();
        rewards.Give(call.PlayerId, "GM", gems, new Haul());
        return new JsonObject { ["reward"] = new JsonObject { ["item_id"] = "GM", ["quantity"] = gems } };
    }
}
