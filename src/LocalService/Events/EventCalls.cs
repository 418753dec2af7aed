/*
 * Serves the running events with the player's state in them, and gives the daily check-in gift.
 * The list and the single event both go through Describe, which writes that state into the event's
 * own JSON. CheckIn changes the CheckInRecord that Describe reads. The record's id holds the
 * edition, so a new run of an event starts from zero.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's check-ins in one run of an event.</summary>
internal sealed class CheckInRecord : Entity, IPassing
{
    /// <summary>
    /// Also the index of the next gift in checkInStreak. A missed day doesn't set it back.
    /// </summary>
    public int Days { get; set; }

    public int LastDay { get; set; }
}

/// <summary>The list of events, each with the player's state, and the daily check-in.</summary>
internal sealed class EventCalls(Store store, EventCalendar events, EventMoney money, Wheels wheels, Rewards rewards, Calendar calendar) : ICalls
{
    public void Register(CallTable table)
    {
        table.Get("v1/api/events", [], call => new JsonArray([.. events.All.Where(item => !item.IsSeason).Select(item => Describe(item, call.PlayerId))]));
        table.Get("v1/api/events/{id}", [], call => events.Find(call.Text("id")) is { } item ? Describe(item, call.PlayerId) : Reply.Refuse("404"));
        table.Get("v1/api/events/{id}/claim-checkin", [], CheckIn);
    }

    private JsonObject Describe(RunningEvent item, string playerId)
    {
        var record = store.Of<CheckInRecord>(item.RecordOf(playerId));

        // a calendar that is done has nothing more to give
        var isClaimed = record.LastDay == calendar.Today || record.Days >= item.Data["checkInStreak"]!.AsArray().Count;
        // With 3 days done and none today this gives claim false and day 4; after today's
        // check-in, claim true and still day 4.
        item.Data["eventPlayerData"] = new JsonObject
        {
            ["checkinStatus"] = new JsonObject { ["claim"] = isClaimed, ["day"] = isClaimed ? record.Days : record.Days + 1 },
            ["progressStatus"] = wheels.Progress(item, playerId),
        };
        // This is more than a look: Today may open the purse, and a purse that is opened for the
        // first time gets its at_start money.
        if (money.Today(playerId, item) is { } limit)
            item.Data["eventPlayerData"]!["currencyLimitDaily"] = limit;
        // Parts wrap the nodes inside childEvents, so what is written here shows up in item.Data.
        foreach (var part in item.Parts)
            part.Data["eventPlayerData"] = new JsonObject { ["checkinStatus"] = new JsonObject { ["claim"] = true, ["day"] = 0 }, ["progressStatus"] = wheels.Progress(part, playerId) };
        return item.Data;
    }

    /// <summary>Gives the day's gift; whoever comes on all days gets one more.</summary>
    private Reply CheckIn(Call call)
    {
        if (events.Find(call.Text("id")) is not { } item)
            return Reply.Refuse("404");
        var record = store.Of<CheckInRecord>(item.RecordOf(call.PlayerId));
        var days = item.Data["checkInStreak"]!.AsArray();
        if (record.LastDay == calendar.Today || record.Days >= days.Count)
            return Reply.Refuse("CLAIM_FAILED");
        // The day is picked here, before Days goes up: with 2 done, days[2] is the third gift.
        var gifts = days[record.Days]!["reward"]!.AsObject().Select(part => KeyValuePair.Create(part.Key, part.Value!.GetValue<int>()));
        (record.Days, record.LastDay) = (record.Days + 1, calendar.Today);
        if (record.Days == days.Count && item.Data["checkInReward"] is JsonArray last)
            gifts = gifts.Concat(last.OfType<JsonObject>().Select(part => KeyValuePair.Create(part.Text("item_id"), part.Number("quantity"))));
        return rewards.Give(call.PlayerId, gifts.ToList());
    }
}
