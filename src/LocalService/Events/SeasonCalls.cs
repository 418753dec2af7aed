/*
 * Serves the attendance calendar of the running season. Claim moves the player's CheckInRecord on
 * by one day, pays out that day's money and skin into one Haul, and answers with Attendance, which
 * reads the same record back. Both build the record's key with RecordOf, so progress belongs to
 * one season and one player.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The season with a popup of its own: its calendar, and the boxes that its money buys.</summary>
internal sealed class SeasonCalls(Store store, EventCalendar events, EventBoards boards, Rewards rewards, Calendar calendar) : ICalls
{
    public void Register(CallTable table) => table.Post("v1/api/event-season/claim-attendance", ["season"], Claim);

    /// <summary>How far a player is in the calendar of the running season; null without one.</summary>
    public JsonObject? Attendance(string playerId)
    {
        if (events.Season is not { } season)
            return null;
        var record = store.Of<CheckInRecord>(season.RecordOf(playerId));
        return new JsonObject
        {
            ["season"] = season.Id,
            ["seasonLastClaimTime"] = record.LastDay == 0 ? 0 : Calendar.StartOf(record.LastDay).ToUnixTimeMilliseconds(),
            ["seasonClaimedIndex"] = record.Days - 1,
        };
    }

    private Reply Claim(Call call)
    {
        if (events.Season is not { } season || season.Id != call.Text("season"))
            return Reply.Refuse("404");
        var (record, days) = (store.Of<CheckInRecord>(season.RecordOf(call.PlayerId)), events.SeasonGoods!["AttendanceReward"]!.AsArray());
        // One claim a day by UTC, and none once the list is used up. Days counts claims, so a
        // missed day skips no gift.
        if (record.LastDay == calendar.Today || record.Days >= days.Count)
            return Reply.Refuse("CLAIM_FAILED");
        // The count of claims is also the zero-based index of the next gift: after three claims
        // days[3] is given, and seasonClaimedIndex then shows 3.
        var gift = (JsonObject)days[record.Days]!;
        (record.Days, record.LastDay) = (record.Days + 1, calendar.Today);
        var haul = new Haul();
        rewards.Give(call.PlayerId, season.Data.Text("currency"), gift.Number("Candy"), haul);
        boards.Gather(call.PlayerId, season.Id, gift.Number("Candy"));
        if (gift.Text("skinId") is { Length: > 0 } skin)
            rewards.Give(call.PlayerId, skin, 1, haul);
        return new JsonObject { ["reward"] = haul.ToJson(), ["season_attendance"] = Attendance(call.PlayerId) };
    }
}
