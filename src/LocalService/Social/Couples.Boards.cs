using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

// the boards of couples for love and blessings, of the week and the month
internal sealed partial class Couples : IBoardMaker
{
    public (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call)
    {
        if (name.Split('_') is not [_, Love or Blessing, "week" or "month"] || name.Split('_') is not [_, var matter, var length])
            return null;
        var current = Boards.Period(length, calendar.Today);
        var period = version is > 0 && version < current ? version : current;
        var rows = All.Select(couple => (Couple: couple, Value: couple.Periods.GetValueOrDefault($"{matter}_{length} {period}") + Guess(couple, length, period)))
            .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.Couple.Id, StringComparer.Ordinal);
        return (rows.Select(row => new BoardRow(row.Couple.Id, place => Describe(row.Couple, place, row.Value))), period, players.Get(call.PlayerId)!.CoupleId);
    }

    // a couple of villagers gathers a little each day
    private int Guess(Couple couple, string length, int period)
    {
        if (players.Get(couple.Adam) is not { IsVillager: true } || players.Get(couple.Eva) is not { IsVillager: true })
            return 0;
        var daily = 3 + (Villagers.Number(couple.Adam, period) % 12);
        return period < Boards.Period(length, calendar.Today) ? (length == "week" ? 7 : 30) * daily
            : ((calendar.Today - Boards.DaysOf(length, period).First) * daily) + villagers.DoneToday(couple.Adam, daily);
    }

    private JsonObject Describe(Couple couple, int place, int value)
    {
        var about = Announce(couple);
        about.Remove("couple_id");
        return new JsonObject { ["PlayFabId"] = couple.Id, ["DisplayName"] = couple.Name, ["Position"] = place, ["StatValue"] = value, ["AdditionalData"] = about.ToJsonString() };
    }
}
