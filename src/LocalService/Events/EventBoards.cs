namespace Duskhollow.LocalService;

/// <summary>How much a player has turned or gathered in one run of an event, by the day.</summary>
internal sealed class EventScore : Entity
{
    public Dictionary<int, int> Days { get; set; } = [];
}

/// <summary>The boards of the events: the best of today, of the week and of all of it. Villagers take part.</summary>
internal sealed class EventBoards : IBoardMaker
{
    private const int KeenVillager = 9;

    private readonly Store store;
    private readonly Players players;
    private readonly Villagers villagers;
    private readonly EventCalendar events;
    private readonly Boards boards;
    private readonly Calendar calendar;

    public EventBoards(Store store, Players players, Villagers villagers, EventCalendar events, Boards boards, Calendar calendar)
    {
        (this.store, this.players, this.villagers, this.events, this.boards, this.calendar) = (store, players, villagers, events, boards, calendar);
        boards.Add(this);
    }

    /// <summary>Counts something that a player has done in an event or in one of its parts.</summary>
    public void Gather(string playerId, string eventId, int points)
    {
        if (events.Whole(eventId) is { } running)
        {
            var score = store.Of<EventScore>(running.RecordOf(playerId) + "/score");
            score.Days[calendar.Today] = score.Days.GetValueOrDefault(calendar.Today) + points;
        }
    }

    public (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call)
    {
        var end = name.LastIndexOf('_');
        if (end < 0 || name[(end + 1)..] is not ("day" or "week" or "final") || events.Whole(name[..end]) is not { } running || running.Id != name[..end])
        {
            return null;
        }

        var length = name[(end + 1)..];
        var current = length == "final" ? running.Edition : Boards.Period(length, calendar.Today);
        var period = length != "final" && version is > 0 && version < current ? version : current;
        var first = Calendar.DayOf(DateTimeOffset.FromUnixTimeSeconds(long.Parse(running.Data.Text("timeStart"))));
        var days = Enumerable.Range(first, calendar.Today - first + 1).Where(day => length == "final" || Boards.Period(length, day) == period).ToList();
        var rows = players.People.Concat(villagers.Ids.Select(id => players.Look(id)!))
            .Select(player => (Player: player, Value: days.Sum(day => PointsOf(player, running, day))))
            .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.Player.Id, StringComparer.Ordinal);
        return (rows.Select(row => new BoardRow(row.Player.Id, place => boards.Row(row.Player, place, row.Value))), period, call.PlayerId);
    }

    private int PointsOf(Player player, RunningEvent running, int day) => player.IsVillager
        ? Math.Max(0, (Villagers.Number(player.Id, day) % KeenVillager) - (Villagers.Number(player.Id, running.Edition) % KeenVillager))
        : store.Look<EventScore>(running.RecordOf(player.Id) + "/score").Days.GetValueOrDefault(day);
}
