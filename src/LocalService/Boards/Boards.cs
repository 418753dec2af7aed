using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What a player has gathered for the boards.</summary>
internal sealed class ScoreBook : Entity, IPassing
{
    /// <summary>All that was ever gathered, by matter.</summary>
    public Dictionary<string, int> Totals { get; set; } = [];

    /// <summary>Points by matter, period and number of the period, such as "Rich_week 2948".</summary>
    public Dictionary<string, int> Periods { get; set; } = [];

    /// <summary>Lasting points that good places have brought, by matter.</summary>
    public Dictionary<string, int> Mastery { get; set; } = [];

    /// <summary>Up to which day finished periods have been rewarded.</summary>
    public int SettledDay { get; set; }
}

/// <summary>The boards of the day, week and month. Villagers fill them, so nobody is alone.</summary>
internal sealed class Boards(Store store, Players players, Villagers villagers, GameData data, Ranks ranks, Post post, Calendar calendar) : ICalls, IFactSource, IMatchWatcher
{
    private static readonly string[] Matters = ["PlayRanked", "Rich", "Attractive"];
    private static readonly string[] Lengths = ["day", "week", "month"];

    /// <summary>About how much a keen villager gathers in a day.</summary>
    private static readonly Dictionary<string, int> Pace = new() { ["PlayRanked"] = 12, ["Rich"] = 40, ["Attractive"] = 45 };

    private static readonly string[] AskedKeys = ["StatisticName", "StartPosition", "MaxResultsCount", "ProfileConstraints", "Version"];

    private readonly List<IBoardMaker> makers = [];

    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetLeaderboard", AskedKeys, call => Read(call, around: false));
        table.Post("p/ex/Client/GetLeaderboardAroundPlayer", AskedKeys, call => Read(call, around: true));
    }

    /// <summary>Lets a feature show boards of its own.</summary>
    public void Add(IBoardMaker maker) => makers.Add(maker);

    public void Tell(Facts facts)
    {
        var book = store.Of<ScoreBook>(facts.Player.Id);
        foreach (var matter in Matters)
            facts.Statistics[matter + "_point"] = book.Mastery.GetValueOrDefault(matter);
        facts.Statistics["TotalRichPoint"] = Total(facts.Player, "Rich");
        facts.Statistics["TotalAttractivePoint"] = Total(facts.Player, "Attractive");
    }

    public void Played(Player player, MatchOutcome outcome)
    {
        if (outcome.Mode == "RankMatch")
            Gather(player, "PlayRanked", outcome.Won ? 5 : outcome.Drawn ? 2 : 1);
    }

    /// <summary>Adds points to a player's running periods.</summary>
    public void Gather(Player player, string matter, int points)
    {
        var book = store.Of<ScoreBook>(player.Id);
        book.Totals[matter] = book.Totals.GetValueOrDefault(matter) + points;
        foreach (var length in Lengths)
        {
            var key = $"{matter}_{length} {Period(length, calendar.Today)}";
            book.Periods[key] = book.Periods.GetValueOrDefault(key) + points;
        }
    }

    public int Total(Player player, string matter) =>
        store.Of<ScoreBook>(player.Id).Totals.GetValueOrDefault(matter) + (player.IsVillager ? player.Matches.Total * Pace[matter] / 8 : 0);

    /// <summary>Rewards the places of periods that have ended since the last visit.</summary>
    public void Settle(Player player)
    {
        var book = store.Of<ScoreBook>(player.Id);
        var last = book.SettledDay == 0 ? calendar.Today : book.SettledDay;
        book.SettledDay = calendar.Today;
        foreach (var matter in Matters)
        {
            foreach (var length in Lengths)
            {
                var ended = Period(length, last);
                if (ended < Period(length, calendar.Today) && book.Periods.GetValueOrDefault($"{matter}_{length} {ended}") > 0)
                {
                    var table = data.Title("meta.LeaderboardReward")[matter]![length switch { "day" => "Daily", "week" => "Weekly", _ => "Monthly" }]!.AsArray();
                    var points = Reward(player, table, Rows(matter, length, ended).ToList().FindIndex(row => row.Player.Id == player.Id) + 1);
                    book.Mastery[matter] = book.Mastery.GetValueOrDefault(matter) + points;
                }
            }
        }

        foreach (var maker in makers)
            maker.Settle(player, last);
        var oldest = Lengths.ToDictionary(length => length, length => Period(length, calendar.Today) - 1);
        foreach (var key in book.Periods.Keys.Where(key => int.Parse(key.Split(' ')[1]) < oldest[key.Split(' ')[0].Split('_')[1]]).ToList())
            book.Periods.Remove(key);
    }

    /// <summary>Sends what a place brings, and returns its lasting points.</summary>
    /// <param name="table">Rewards by places.</param>
    /// <param name="message">Key of the letter's words about the place.</param>
    public int Reward(Player player, JsonArray table, int place, string message = "MAIL_LEADERBOARD_REWARD_MESSAGE")
    {
        if (table.OfType<JsonObject>().FirstOrDefault(rule => rule.Number("minRank") <= place && place <= rule.Number("maxRank")) is not { } rule)
            return 0;
        var (frame, days) = (rule.Text("frameReward"), rule.Number("frameDayDuration"));
        post.Send(player.Id, LetterKind.BoardReward, "leaderboard_reward", message,
            [new JsonObject { ["PlayerRank"] = place, ["Frame"] = new JsonArray(new JsonObject { ["id"] = frame, ["amount"] = days * 86_400_000L }) }],
            [new Reward(frame, 1, days)]);
        return rule.Number("masteryPoint");
    }

    /// <summary>The number of the day, the week or the month; an earlier one is lower.</summary>
    public static int Period(string length, int day) => length switch
    {
        "day" => day,
        "week" => (day + 3) / 7,
        _ => Calendar.StartOf(day) is var date ? (date.Year * 12) + date.Month : 0,
    };

    public JsonObject Row(Player player, int position, int value) => new()
    {
        ["PlayFabId"] = player.Id,
        ["DisplayName"] = player.DisplayName,
        ["Position"] = position,
        ["StatValue"] = value,
        ["Avatar"] = player.Avatar,
        ["Frame"] = player.FrameAndBadge(),
        ["Equip"] = System.Text.Json.JsonSerializer.SerializeToNode(player.Wardrobe),
        ["Profile"] = new JsonObject
        {
            ["PlayerId"] = player.Id,
            ["DisplayName"] = player.DisplayName,
            ["Statistics"] = new JsonArray(new JsonObject { ["Name"] = "VipPoint", ["Value"] = player.VipPoints, ["Version"] = 0 }),
        },
    };

    private IEnumerable<(Player Player, int Value)> Rows(string matter, string length, int period)
    {
        var key = $"{matter}_{length} {period}";
        return players.People.Concat(villagers.Ids.Select(id => players.Look(id)!))
            .Select(player => (player, Value: store.Look<ScoreBook>(player.Id).Periods.GetValueOrDefault(key) + (player.IsVillager ? Guess(player, matter, length, period) : 0)))
            .Where(row => row.Value > 0).OrderByDescending(row => row.Value).ThenBy(row => row.player.Id, StringComparer.Ordinal);
    }

    /// <summary>What a villager gathers in a period; in the running one it grows from day to day.</summary>
    private int Guess(Player villager, string matter, string length, int period)
    {
        var days = length switch { "day" => 1, "week" => 7, _ => 30 };
        var passed = period < Period(length, calendar.Today) ? days
            : length switch { "day" => 1, "week" => ((calendar.Today + 3) % 7) + 1, _ => calendar.Now.Day };
        var keenness = Villagers.Number(villager.Id, (period * 31L) + matter.Length) % 100;
        return (Pace[matter] * keenness * Math.Min(days, passed) / 100) + (keenness % 7);
    }

    private Reply Read(Call call, bool around)
    {
        var name = call.Text("StatisticName");
        var size = Math.Clamp(call.Number("MaxResultsCount"), 1, 100);
        var board = Find(name, call.Number("Version"), call);
        if (board is null)
            return Reply.Refuse("404");
        var (rows, version, mine) = board.Value;
        var list = rows.Select((row, place) => (row, place)).ToList();
        var shown = around ? list.Where(entry => entry.row.Id == mine).Take(1) : list.Skip(Math.Max(0, call.Number("StartPosition"))).Take(size);
        return new JsonObject
        {
            ["Leaderboard"] = new JsonArray([.. shown.Select(entry => entry.row.Describe(entry.place))]),
            ["Version"] = version,
            ["NextReset"] = Calendar.Iso(NextReset(name)),
        };
    }

    private DateTimeOffset NextReset(string name)
    {
        var today = Calendar.StartOf(calendar.Today);
        return name.EndsWith("_week", StringComparison.Ordinal) ? today.AddDays(7 - ((calendar.Today + 3) % 7))
            : name.EndsWith("_month", StringComparison.Ordinal) ? new DateTimeOffset(today.Year, today.Month, 1, 0, 0, 0, TimeSpan.Zero).AddMonths(1)
            : name.EndsWith("_RankSeason", StringComparison.Ordinal) ? ranks.Current.End
            : today.AddDays(1);
    }

    private (IEnumerable<BoardRow> Rows, int Version, string Mine)? Find(string name, int version, Call call)
    {
        foreach (var maker in makers)
            if (maker.Make(name, version, call) is { } own)
                return own;
        var parts = name.Split('_');
        if (parts is [_, "RankPoint", "RankSeason"])
        {
            var season = ranks.Current.Number;
            var people = players.People.Where(player => ranks.Of(player).Matches > 0).Select(player => (player, ranks.Of(player).Points));
            var rows = people.Concat(villagers.Ids.Select(id => (players.Look(id)!, Villagers.Number(id, season) % 110))).OrderByDescending(row => row.Item2);
            return (rows.Select(row => new BoardRow(row.Item1.Id, place => Row(row.Item1, place, row.Item2))), season, call.PlayerId);
        }

        if (parts is [_, var matter, var length] && Matters.Contains(matter) && Lengths.Contains(length))
        {
            var current = Period(length, calendar.Today);
            var period = version is > 0 && version < current ? version : current;
            return (Rows(matter, length, period).Select(row => new BoardRow(row.Player.Id, place => Row(row.Player, place, row.Value))), period, call.PlayerId);
        }

        return ([], 0, call.PlayerId);
    }
}

/// <summary>A line of a board. It is written out only when somebody looks at it.</summary>
internal sealed record BoardRow(string Id, Func<int, JsonObject> Describe);

/// <summary>A feature with boards of its own, such as the clans.</summary>
internal interface IBoardMaker
{
    /// <summary>The rows of a board with the number of its period and the caller's own row id; null when it is somebody else's.</summary>
    (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call);

    /// <summary>Rewards the places of periods that have ended since a day.</summary>
    void Settle(Player player, int since)
    {
    }
}
