namespace Duskhollow.LocalService;

/// <summary>How much a player has turned or gathered in one run of an event, by the day.</summary>
internal sealed class EventScore : Entity, IPassing
{
    public Dictionary<int, int> Days { get; set; } = [];

    /// <summary>The first day of the run.</summary>
    public int First { get; set; }

    /// <summary>The day after its last.</summary>
    public int End { get; set; }

    public void Add(RunningEvent running, int day, int points)
    {
        (First, End) = (running.FirstDay, running.EndDay);
        Days[day] = Days.GetValueOrDefault(day) + points;
    }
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
    private readonly GameData data;
    private readonly Calendar calendar;

    public EventBoards(Store store, Players players, Villagers villagers, EventCalendar events, Boards boards, GameData data, Calendar calendar)
    {
        (this.store, this.players, this.villagers, this.events, this.boards, this.data, this.calendar) = (store, players, villagers, events, boards, data, calendar);
        boards.Add(this);
    }

    /// <summary>Counts something that a player has done in an event or in one of its parts.</summary>
    public void Gather(string playerId, string eventId, int points)
    {
        if (events.Whole(eventId) is { } running)
            store.Of<EventScore>(running.ScoreOf(playerId)).Add(running, calendar.Today, points);
    }

    public (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call)
    {
        var end = name.LastIndexOf('_');
        if (end < 0 || name[(end + 1)..] is not ("day" or "week" or "final") || events.Whole(name[..end]) is not { } running || running.Id != name[..end])
            return null;
        var length = name[(end + 1)..];
        var period = length == "final" ? running.Edition : Boards.Asked(length, version, calendar.Today);
        var days = Enumerable.Range(running.FirstDay, calendar.Today - running.FirstDay + 1).Where(day => length == "final" || Boards.Period(length, day) == period);
        return (Rows(running, [.. days]).Select(row => new BoardRow(row.Player.Id, place => boards.Row(row.Player, place, row.Value))), period, call.PlayerId);
    }

    /// <summary>Only the boards of seasons have prizes. Who was away for long has played in a run before the last.</summary>
    public IEnumerable<EndedPeriod> Ended(Player player, int since) =>
        from season in events.Seasons
        let prizes = data.Title(season.Id)["LeaderboardReward"]!["Candy"]!
        from edition in Enumerable.Range(1, season.Edition)
        let run = season with { Edition = edition }
        let score = store.Find<EventScore>(run.ScoreOf(player.Id))
        where score is not null && score.End >= since
        from length in new[] { ("day", "Daily"), ("week", "Weekly"), ("final", "Season") }
        from period in Enumerable.Range(score.First, score.End - score.First).GroupBy(day => length.Item1 == "final" ? 0 : Boards.Period(length.Item1, day))
        where period.Max() >= since && period.Max() < calendar.Today && period.Any(score.Days.ContainsKey)
        select new EndedPeriod(
            $"{run.RecordOf("")} {length.Item1} {period.Key}",
            player.Id,
            () => Rows(run, [.. period]).Select(row => row.Player.Id),
            prizes[length.Item2]!.AsArray(),
            length.Item1 == "final" ? new BoardTime(season.Id, "Season_Finale", (score.First, score.End - 1))
                : new BoardTime(season.Id, length.Item2, Boards.DaysOf(length.Item1, period.Key)));

    private IEnumerable<(Player Player, int Value)> Rows(RunningEvent run, List<int> days) => players.People.Concat(villagers.Ids.Select(id => players.Look(id)!))
        .Select(player => (Player: player, Value: days.Sum(day => PointsOf(player, run, day))))
        .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.Player.Id, StringComparer.Ordinal);

    /// <summary>Villagers gather in a season as if they played some matches. An event beside it has other favourites.</summary>
    private int PointsOf(Player player, RunningEvent run, int day)
    {
        if (!player.IsVillager)
            return store.Look<EventScore>(run.ScoreOf(player.Id)).Days.GetValueOrDefault(day);
        var lot = run.IsSeason ? player.Id : player.Id + run.Id;
        var times = Math.Max(0, (Villagers.Number(lot, day) % KeenVillager) - (Villagers.Number(lot, run.Edition) % KeenVillager));
        return (day < calendar.Today ? times : villagers.DoneToday(player.Id, times))
            * (run.IsSeason ? run.Data["rules"]!["for_a_match"]!.AsObject().Number("Loser") : 1);
    }
}
