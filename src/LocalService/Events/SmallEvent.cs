/*
 * Runs an event in which players check in daily, earn coins from matches, turn a wheel with
 * tickets and exchange coins for rewards. Its state is one EventPurse per player and edition,
 * reached through Of, with the coins, tickets, check-in days and used limits. The calendar picks
 * the dress that the event wears: Source gives it as JSON for Describe, Rules gives the same one
 * typed for the checks. The handlers refuse before they change anything, then take the price and
 * pay out.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The small event: check-in, a wheel for tickets, and an exchange for its own currency.</summary>
internal sealed class SmallEvent(
    Store store, Players players, GameData data, Rewards rewards, Deeds deeds, Calendar calendar, Chance chance)
    : ICalls, IEventPayer, IShelf, IAdvertSponsor, ICounted
{
    private const string Name = "small-event";
    private const string Path = "v1/api/event-small/";

    /// <summary>
    /// The same data are read twice, here as JSON and below as typed rules, so that one index fits
    /// both.
    /// </summary>
    private readonly JsonArray dresses = (JsonArray)data.Call(Name);
    private readonly SmallEventRules[] rules = data.Call<SmallEventRules[]>(Name);

    private JsonObject Source => calendar.DressOf(Name, dresses);

    /// <summary>
    /// IndexOf compares JSON nodes by reference. It finds the dress because DressOf returns the
    /// element itself; a copy would give -1 and an exception here.
    /// </summary>
    private SmallEventRules Rules => rules[dresses.IndexOf(Source)];

    public void Register(CallTable table)
    {
        table.Get(Path + "get-event-config", [], _ => new JsonArray());
        table.Get(Path + "get-event", [], call => Describe(call.PlayerId));
        table.Post(Path + "claim-checkin", ["event_id", "checkin_id"], CheckIn);
        table.Post(Path + "spin", ["event_id", "quantity"], Turn);
        table.Post(Path + "exchange", ["event_id", "exchange_id", "quantity"], Exchange);
        table.Post(Path + "purchase-ticket", ["event_id", "amount"], BuyTickets);
        table.Post(Path + "shop", ["event_id"], call => Describe(call.PlayerId)["shop"]!.DeepClone());
    }

    /// <summary>
    /// An iterator: Earn runs while the caller enumerates, so enumerating the result twice would
    /// earn twice, and not enumerating it would earn nothing.
    /// </summary>
    public IEnumerable<KeyValuePair<string, int>> Pay(Player player, MatchOutcome outcome)
    {
        if (IsOn)
            yield return KeyValuePair.Create("currency_event", Of(player.Id).Earn(calendar.Today, Rules.Rules.FirefliesPerMatch, Rules.Rules.FirefliesPerDay));
    }

    public bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul) => HandOver(buyer.Id, product.Id, haul);

    /// <summary>
    /// Null says that the placement does not belong to this event; false says that it does, but
    /// nothing was handed over, as when the event is off.
    /// </summary>
    public bool? Pay(Player player, string placement, Haul haul) =>
        placement.StartsWith("event_small", StringComparison.Ordinal) ? HandOver(player.Id, placement, haul) : null;

    /// <summary>
    /// Does not ask whether the event is on, so a purse is still counted after the end date while
    /// its edition lasts.
    /// </summary>
    public IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId)
    {
        var purse = store.Look<EventPurse>(IdFor(playerId));
        return [($"{Name} coins", purse.Coins, purse.PaidCoins), ($"{Name} tickets", purse.Tickets, purse.PaidTickets)];
    }

    /// <summary>
    /// Fill puts real times into a copy, and IsWithin reads them as numbers. That works because the
    /// calendar writes start_date and end_date as Unix seconds for this very Name; under another
    /// name they would be text and reading them would throw.
    /// </summary>
    private bool IsOn => calendar.IsWithin(calendar.Fill(Name, Source, dresses));

    private bool HandOver(string playerId, string packId, Haul haul) => IsOn && rewards.GivePack(playerId, Of(playerId), Rules.Shop, packId, haul);

    private EventPurse Of(string playerId) => store.Of<EventPurse>(IdFor(playerId));

    /// <summary>
    /// The edition is part of the key, as in "p1/small-event/3". When the calendar begins edition
    /// 4, players get a new purse, and old coins, check-ins and limits no longer count.
    /// </summary>
    private string IdFor(string playerId) => $"{playerId}/{Name}/{calendar.PeriodOf(Name, dresses).Edition}";

    private JsonObject Describe(string playerId)
    {
        if (!IsOn)
            return new JsonObject { ["event_id"] = "" };
        var purse = Of(playerId);
        // Fill returns a copy, so the changes below stay out of the shared data.
        var answer = (JsonObject)calendar.Fill(Name, Source, dresses);
        answer.Remove("rules");
        answer.Remove("turn");
        answer["currency_event"] = purse.Coins;
        answer["spin"]!["ticket"] = purse.Tickets;
        // Marks a skin that the player owns already, by the same test that keeps it out of the
        // draw in Turn.
        foreach (var slot in answer["spin"]!["reward_data"]!.AsArray().OfType<JsonObject>())
            slot["is_limit"] = slot.Flag("is_skin") && store.Of<Purse>(playerId).Count(slot.Text("reward")) > 0;
        // Shows the day in question, claimed or not. With three days claimed earlier it is 4;
        // after today's claim Days is 4 and it stays 4 until midnight UTC.
        answer["checkin"]!["checkin_day"] = purse.LastDay == calendar.Today ? purse.Days : purse.Days + 1;
        answer["checkin"]!["refresh_timestamp"] = Calendar.StartOf(calendar.Today + 1).ToUnixTimeSeconds();
        foreach (var day in answer["checkin"]!["checkin_progress"]!.AsArray().OfType<JsonObject>())
        {
            day["is_claim"] = purse.Taken.Contains(day.Text("id"));
            day["can_claim"] = purse.LastDay != calendar.Today && day.Number("day") == purse.Days + 1;
        }

        // What has been used is kept per id in the purse; an id without an entry counts as 0,
        // which leaves the full limit.
        foreach (var offer in answer["exchange"]!.AsArray().OfType<JsonObject>())
            offer["limit"] = offer.Number("total_limit") - purse.Used.GetValueOrDefault(offer.Text("exchange_id"));
        foreach (var pack in answer["shop"]!["list_iap"]!.AsArray().OfType<JsonObject>())
        {
            pack["remaining_limit"] = pack["custom_data"]!["limit"]!.GetValue<int>() - purse.Used.GetValueOrDefault(pack.Text("item_id"));
            pack["is_purchase"] = pack.Number("remaining_limit") <= 0;
        }

        return answer;
    }

    /// <summary>
    /// The id must be that of the dress worn now, so a request that still names another dress is
    /// refused.
    /// </summary>
    private bool IsMeant(Call call) => IsOn && call.Text("event_id") == Rules.EventId;

    private Reply CheckIn(Call call)
    {
        var purse = Of(call.PlayerId);
        var day = Rules.Checkin.CheckinProgress.FirstOrDefault(day => day.Id == call.Text("checkin_id"));
        // Days are taken in order: the one asked for must follow the number claimed so far, so
        // after two claims it is day 3, however many dates were missed.
        if (!IsMeant(call) || day is null || purse.LastDay == calendar.Today || day.Day != purse.Days + 1)
            return Reply.Refuse("CLAIM_FAILED");
        (purse.Days, purse.LastDay) = (purse.Days + 1, calendar.Today);
        purse.Taken.Add(day.Id);
        var received = new JsonArray();
        foreach (var reward in day.Rewards)
        {
            var haul = new Haul();
            rewards.Give(call.PlayerId, purse, reward.ItemId, reward.Quantity, haul);
            // A reward that opened as a box is listed by its contents, another one by its own id
            // and quantity.
            foreach (var (id, quantity) in haul.HasBox ? haul.Inside : [(reward.ItemId, reward.Quantity)])
                received.Add(new JsonObject { ["item_id"] = id, ["quantity"] = quantity });
        }

        return received;
    }

    private Reply Turn(Call call)
    {
        var (purse, times) = (Of(call.PlayerId), call.Number("quantity"));
        // Just these two sizes are accepted, which also keeps out zero and negative numbers; a
        // negative one would add tickets below.
        if (!IsMeant(call) || times is not (1 or 10) || purse.Tickets < times)
            return Reply.Refuse("LUCKY_SPIN_FAILED");
        purse.Tickets -= times;
        var player = players.Get(call.PlayerId)!;
        deeds.Note(player, "LuckySpin", times);
        var contents = new List<string>();
        var results = new JsonArray();
        // The list of prizes is built again for each turn, so ownership is checked afresh and not
        // once for all ten.
        for (var i = 0; i < times; i++)
        {
            // A skin that is owned already is out of the draw.
            var slot = chance.Pick(
                Rules.Spin.RewardData.Where(slot => !slot.IsSkin || store.Of<Purse>(call.PlayerId).Count(slot.Reward) == 0).ToList(),
                static slot => slot.Rate);
            var won = new Haul();
            rewards.Give(call.PlayerId, purse, slot.Reward, slot.Quantity, won);
            var result = new JsonObject { ["reward"] = slot.Reward, ["quantity"] = slot.Quantity, ["spin_id"] = slot.SpinId };
            if (won.HasBox)
                result["grant"] = won.ToJson();
            results.Add(result);
            if (slot.IsSkin)
                deeds.Note(player, "WheelSkin");
            contents.AddRange(won.Flat().OfType<JsonObject>().Select(part => part.Text("ItemId")));
        }

        return new JsonObject { ["ls_spin_result"] = results, ["list_reward"] = new JsonArray([.. contents]) };
    }

    private Reply Exchange(Call call)
    {
        var (purse, times) = (Of(call.PlayerId), call.Number("quantity"));
        var offer = Rules.Exchange.FirstOrDefault(offer => offer.ExchangeId == call.Text("exchange_id"));
        // The order matters: the offer must be known before its limit and price are read, and
        // times must be in range before it is multiplied. At a price of 30, four times need 120
        // coins; a negative number would earn coins instead.
        if (!IsMeant(call)
            || offer is null
            || times is < 1 or > 1000
            || purse.Used.GetValueOrDefault(offer.ExchangeId) + times > offer.TotalLimit
            || offer.Price.Quantity * times > purse.Coins)
            return Reply.Refuse("NOT_ENOUGH_MONEY");
        var (id, reward) = (offer.ExchangeId, offer.Reward);
        purse.Coins -= offer.Price.Quantity * times;
        purse.Used[id] = purse.Used.GetValueOrDefault(id) + times;
        var haul = new Haul();
        rewards.Give(call.PlayerId, purse, reward.ItemId, reward.Quantity * times, haul);
        // The limit is worked out after Used has grown, so it tells what is left now: 5 in total
        // with 2 used before and 1 taken gives 2.
        return new JsonObject
        {
            ["reward"] = haul.ToJson(),
            ["item_id"] = reward.ItemId,
            ["quantity"] = reward.Quantity * times,
            ["limit"] = offer.TotalLimit - purse.Used[id],
            ["total_limit"] = offer.TotalLimit,
        };
    }

    private Reply BuyTickets(Call call)
    {
        var amount = call.Number("amount");
        // Spend stands last because it takes the gems as it tests. Placed earlier, it would charge
        // for a request that another condition then refuses.
        if (!IsMeant(call) || amount is < 1 or > 100_000 || !store.Of<Purse>(call.PlayerId).Spend("GM", amount * Rules.TicketPrice))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        return new JsonObject { ["ticket"] = Of(call.PlayerId).Tickets += amount };
    }
}
