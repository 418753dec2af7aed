using System.Globalization;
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

    /// <summary>Up to which day the places of finished periods have been rewarded.</summary>
    public int SettledDay { get; set; }
}

/// <summary>The boards of the day, week and month. Villagers fill them, so nobody is alone.</summary>
internal sealed class Boards(
    Store store, Players players, Villagers villagers, GameData data, Ranks ranks, Post post, Calendar calendar)
    : ICalls, IFactSource, IMatchWatcher, IMatchBonus
{
    private static readonly string[] Matters = ["PlayRanked", "Rich", "Attractive"];
    private static readonly string[] Lengths = ["day", "week", "month"];

    /// <summary>About how much a keen villager gathers in a day.</summary>
    private static readonly Dictionary<string, int> Pace = new() { ["PlayRanked"] = 12, ["Rich"] = 40, ["Attractive"] = 45 };

    private static readonly string[] AskedKeys = ["StatisticName", "StartPosition", "MaxResultsCount", "ProfileConstraints", "Version"];

    /// <summary>What matches bring on top to whoever wears the crown.</summary>
    private const double CrownShare = 0.1;

    private readonly List<IBoardMaker> makers = [];
    private (int Day, string Wearer) crown;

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
        facts.More["IsHasAttractiveCrown"] = HasCrown(facts.Player);
    }

    /// <summary>Whoever has stood first on yesterday's board of the loved wears the crown today. Villagers leave it in its box.</summary>
    public bool HasCrown(Player player)
    {
        if (crown.Day != calendar.Today)
            crown = (calendar.Today, Rows("Attractive", "day", calendar.Today - 1).FirstOrDefault() is ({ IsVillager: false } first, _) ? first.Id : "");
        return crown.Wearer == player.Id;
    }

    public double MoreGold(Player player, RoleCode role) => MoreExperience(player);

    public double MoreExperience(Player player) => HasCrown(player) ? CrownShare : 0;

    public int MoreGoldADay(Player player) => 0;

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

    /// <summary>
    /// Sends out the prizes of all periods that have ended since this was last done, to everybody who took part: whoever
    /// is away finds them when he comes back. Only then their points are forgotten.
    /// </summary>
    public void Settle()
    {
        var standings = new Dictionary<string, Dictionary<string, int>>();
        foreach (var player in players.People
            .Where(player => store.Look<ScoreBook>(player.Id).SettledDay < calendar.Today)
            .Select(player => players.Get(player.Id)!)
            .ToList())
        {
            var book = store.Of<ScoreBook>(player.Id);
            foreach (var ended in makers.SelectMany(maker => maker.Ended(player, book.SettledDay)).Concat(Ended(book)))
            {
                if (!standings.TryGetValue(ended.Key, out var places))
                    places = standings[ended.Key] = ended.Standing().Index().ToDictionary(row => row.Item, row => row.Index + 1);
                var points = Reward(player, ended, places.GetValueOrDefault(ended.Id));
                if (ended.Matter.Length > 0)
                    book.Mastery[ended.Matter] = book.Mastery.GetValueOrDefault(ended.Matter) + points;
            }

            GiveBadges(book);
            book.SettledDay = calendar.Today;
        }

        if (standings.Count > 0)
            Forget();
    }

    private IEnumerable<EndedPeriod> Ended(ScoreBook book)
    {
        foreach (var (matter, length, period) in book.Periods.Keys.Select(Read)
            .Where(key => Period(key.Length, book.SettledDay) <= key.Period && key.Period < Period(key.Length, calendar.Today))
            .ToList())
        {
            var name = length switch { "day" => "Daily", "week" => "Weekly", _ => "Monthly" };
            yield return new EndedPeriod($"{matter}_{length} {period}", book.Id, () => Rows(matter, length, period).Select(row => row.Player.Id),
                data.Title("meta.LeaderboardReward")[matter]![name]!.AsArray(), new BoardTime(matter, name, DaysOf(length, period))) { Matter = matter };
        }
    }

    /// <summary>Each rung of the ladder brings its badge, once the points are above it.</summary>
    private void GiveBadges(ScoreBook book)
    {
        var purse = store.Of<Purse>(book.Id);
        foreach (var rung in data.Setting("BadgeRank").AsArray().OfType<JsonObject>())
        {
            foreach (var matter in Matters.Where(matter => book.Mastery.GetValueOrDefault(matter) > rung.Number("requiredMasteryPoint")))
            {
                var badge = $"badge_{matter.ToLowerInvariant()}_{rung.Text("badgeRank")}";
                if (purse.Count(badge) == 0)
                    purse.Add(badge, 1, calendar.Now);
            }
        }
    }

    /// <summary>Drops the points of periods that no board shows any more.</summary>
    private void Forget()
    {
        foreach (var id in store.All<ScoreBook>().Select(book => book.Id).ToList())
        {
            var periods = store.Of<ScoreBook>(id).Periods;
            foreach (var key in periods.Keys.Where(key => Read(key) is var (_, length, period) && period < Period(length, calendar.Today) - 1).ToList())
                periods.Remove(key);
        }
    }

    private static (string Matter, string Length, int Period) Read(string key) =>
        key.Split('_', ' ') is [var matter, var length, var period] ? (matter, length, int.Parse(period, CultureInfo.InvariantCulture)) : default;

    /// <summary>Sends what a place brings, and returns its lasting points.</summary>
    private int Reward(Player player, EndedPeriod ended, int place)
    {
        if (ended.Prizes.OfType<JsonObject>().FirstOrDefault(rule => rule.Number("minRank") <= place && place <= rule.Number("maxRank")) is not { } rule)
            return 0;
        var (frame, days) = (rule.Text("frameReward"), rule.Number("frameDayDuration"));
        post.Send(player.Id, LetterKind.BoardReward, "leaderboard_reward", ended.Message,
            [new JsonObject
            {
                ["PlayerRank"] = place,
                ["Frame"] = new JsonArray(new JsonObject { ["id"] = frame, ["amount"] = days * 86_400_000L }),
                ["Board"] = new JsonObject
                {
                    ["name"] = ended.Board.Name,
                    ["period"] = ended.Board.Period,
                    ["firstDay"] = Calendar.StartOf(ended.Board.Days.First).ToUnixTimeMilliseconds(),
                    ["lastDay"] = Calendar.StartOf(ended.Board.Days.Last).ToUnixTimeMilliseconds(),
                },
            }],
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

    /// <summary>The period with the number that a client names; the running one when there can't be such a period.</summary>
    public static int Asked(string length, int version, int today) =>
        Period(length, 0) < version && version < Period(length, today) ? version : Period(length, today);

    /// <summary>The first and the last day of such a period.</summary>
    public static (int First, int Last) DaysOf(string length, int period) => length switch
    {
        "day" => (period, period),
        "week" => ((period * 7) - 3, (period * 7) + 3),
        _ => new DateTimeOffset((period - 1) / 12, ((period - 1) % 12) + 1, 1, 0, 0, 0, TimeSpan.Zero) is var start
            ? (Calendar.DayOf(start), Calendar.DayOf(start.AddMonths(1)) - 1) : default,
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

    /// <summary>What a villager gathers in a period; in the running one it grows with the time.</summary>
    private int Guess(Player villager, string matter, string length, int period)
    {
        if (matter == "PlayRanked" && !ranks.IsOpenTo(villager))
            return 0;
        var keenness = Villagers.Number(villager.Id, (period * 31L) + Array.IndexOf(Matters, matter)) % 100;
        var (first, last) = DaysOf(length, period);
        if (last < calendar.Today)
            return After(last - first + 1);
        var before = After(calendar.Today - first);
        return before + villagers.DoneToday(villager.Id, After(calendar.Today - first + 1) - before);

        int After(int days) => days == 0 ? 0 : (Pace[matter] * keenness * days / 100) + (keenness % 7);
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
            return (ranks.Standing(season).Select(row => new BoardRow(row.Player.Id, place => Row(row.Player, place, row.Points))), season, call.PlayerId);
        }

        if (parts is [_, var matter, var length] && Matters.Contains(matter) && Lengths.Contains(length))
        {
            var period = Asked(length, version, calendar.Today);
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

    /// <summary>The periods of boards with prizes that have ended since a day, and in which a player took part.</summary>
    IEnumerable<EndedPeriod> Ended(Player player, int since) => [];
}

/// <summary>A board's period that is over.</summary>
/// <param name="Key">Tells it from all others.</param>
/// <param name="Id">Under which id the player stands there: his own, or his clan's.</param>
/// <param name="Standing">Who stood where, the best first.</param>
/// <param name="Prizes">What the places were worth.</param>
/// <param name="Board">What the letter says of it.</param>
internal sealed record EndedPeriod(string Key, string Id, Func<IEnumerable<string>> Standing, JsonArray Prizes, BoardTime Board)
{
    /// <summary>Key of the letter's words about the place.</summary>
    public string Message { get; init; } = "MAIL_LEADERBOARD_REWARD_MESSAGE";

    /// <summary>For what good places bring lasting points, if they do.</summary>
    public string Matter { get; init; } = "";
}

/// <summary>A board and its days, by the names under which the game knows them.</summary>
internal sealed record BoardTime(string Name, string Period, (int First, int Last) Days);
