/*
 * Ranks couples by the love or blessings gathered in one week or month: Make filters and sorts
 * them, and Describe writes a row once its place is known.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

// the boards of couples for love and blessings, of the week and the month
internal sealed partial class Couples : IBoardMaker
{
    public (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call)
    {
        // The first pattern decides, and null means that the name is none of these boards; the
        // second only binds the parts.
        if (name.Split('_') is not [_, Love or Blessing, "week" or "month"] || name.Split('_') is not [_, var matter, var length])
            return null;
        var period = Boards.Asked(length, version, calendar.Today);
        // Equal values are ordered by id, so tied couples don't swap places between calls.
        var rows = All.Select(couple => (Couple: couple, Value: couple.Periods.GetValueOrDefault($"{matter}_{length} {period}")))
            .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.Couple.Id, StringComparer.Ordinal);
        return (rows.Select(row => new BoardRow(row.Couple.Id, place => Describe(row.Couple, place, row.Value))), period, players.Get(call.PlayerId)!.CoupleId);
    }

    private JsonObject Describe(Couple couple, int place, int value)
    {
        var about = Announce(couple);
        about.Remove("couple_id");
        return new JsonObject { ["PlayFabId"] = couple.Id, ["DisplayName"] = couple.Name, ["Position"] = place, ["StatValue"] = value, ["AdditionalData"] = about.ToJsonString() };
    }
}
