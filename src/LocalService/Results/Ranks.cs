using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player in the ranked seasons.</summary>
internal sealed class RankRecord : Entity, IPassing
{
    public int Season { get; set; }

    public int Points { get; set; }

    public int Matches { get; set; }

    public int Wins { get; set; }

    /// <summary>Points with which the season before ended.</summary>
    public int LastPoints { get; set; }

    public List<PastSeason> Past { get; set; } = [];
}

internal sealed record PastSeason(int Season, int Points, int Matches, int Wins);

/// <summary>The ranked seasons: one after the other, with a day of rest between them.</summary>
internal sealed class Ranks(Store store, Players players, Villagers villagers, GameData data, Calendar calendar, Post post)
{
    /// <summary>Five years of seasons.</summary>
    public const int SeasonsWithBadges = 30;

    /// <summary>More points than any villager gathers in a season.</summary>
    private const int KeenVillager = 110;

    private const string Legend = "eternal_legend";

    private readonly RankRules rules = data.Title<RankRules>("rank_setting", isSnake: true);

    public Season Current
    {
        get
        {
            var (first, length, rest) = Timing;
            return Season(((calendar.Today - first) / (length + rest)) + 1);
        }
    }

    public bool IsOpen => calendar.Now < Current.End;

    /// <summary>Whether somebody may play ranked matches: from a level on, or as a good customer.</summary>
    public bool IsOpenTo(Player player) =>
        players.LevelOf(player) >= data.Settings.MinimumLevelRequireToPlayRankGame || players.VipOf(player) >= data.Settings.MinimumVipLevelRequireToPlayRankGame;

    public Season Season(int number)
    {
        var (first, length, rest) = Timing;
        var start = first + ((number - 1) * (length + rest));
        return new Season(number, Calendar.StartOf(start), Calendar.StartOf(start + length), Calendar.StartOf(start + length + rest));
    }

    /// <summary>The player's record in the running season. What an older one earned goes out by post.</summary>
    public RankRecord Of(Player player)
    {
        if (player.IsVillager)
            return Guess(player);
        var record = store.Of<RankRecord>(player.Id);
        var season = Current.Number;
        if (record.Season != season)
        {
            if (record.Matches > 0)
            {
                record.Past.Insert(0, new PastSeason(record.Season, record.Points, record.Matches, record.Wins));
                SendReward(player, record);
            }

            (record.LastPoints, record.Season, record.Points, record.Matches, record.Wins) = (record.Points, season, FirstPoints, 0, 0);
        }

        return record;
    }

    /// <summary>A villager's record is as good as his places on the boards.</summary>
    private RankRecord Guess(Player villager)
    {
        if (!IsOpenTo(villager))
            return new RankRecord { Season = Current.Number, Points = FirstPoints };
        var seasons = Enumerable.Range(1, Current.Number).Reverse().Select(season => (season, points: PointsIn(season, villager)!.Value))
            .Select(played => new PastSeason(played.season, played.points, played.points + 5, (played.points + 5) / 2)).ToList();
        var (now, past) = (seasons[0], seasons[1..]);
        return new RankRecord { Season = now.Season, Points = now.Points, Matches = now.Matches, Wins = now.Wins, LastPoints = past.FirstOrDefault()?.Points ?? 0, Past = past };
    }

    /// <summary>With how many points somebody stands or stood on a season's board; null when he hasn't played.</summary>
    public int? PointsIn(int season, Player player)
    {
        if (player.IsVillager)
            return IsOpenTo(player) ? Villagers.Number(player.Id, season) % KeenVillager * DaysPlayed(season) / rules.SeasonTiming.SeasonDurationByDay : null;
        var record = store.Look<RankRecord>(player.Id);
        return record.Season == season ? record.Matches > 0 ? record.Points : null : record.Past.Find(past => past.Season == season)?.Points;
    }

    /// <summary>Who stands or stood where in a season, the best first.</summary>
    public IEnumerable<(Player Player, int Points)> Standing(int season) => players.People.Concat(villagers.Ids.Select(id => players.Look(id)!))
        .Where(player => PointsIn(season, player) is not null)
        .Select(player => (player, PointsIn(season, player)!.Value))
        .OrderByDescending(row => row.Value)
        .ThenBy(row => row.player.Id, StringComparer.Ordinal);

    /// <summary>Books a ranked match and returns the change of points.</summary>
    public int Book(Player player, string result)
    {
        var record = Of(player);
        var changes = data.Economy.Match.RankedPoints;
        var change = changes[result] is JsonValue rule && rule.TryGetValue<int>(out var fixedChange) ? fixedChange
            : (rules.Ranking.OtherRank.FirstOrDefault(step => step.RankPoint == record.Points) ?? rules.Ranking.OtherRank[^1]).Incr;
        var points = Math.Max(0, record.Points + change);
        if (change < 0 && changes["never_below_the_tier"]!.AsArray().Any(name => name!.GetValue<string>() == NameOf(record.Points)))
            points = Math.Max(points, TierOf(record.Points).MinRankPoint);
        change = points - record.Points;
        record.Points = points;
        record.Matches++;
        record.Wins += result == "Winner" ? 1 : 0;
        return change;
    }

    /// <summary>The name of the tier that these points mean.</summary>
    public string NameOf(int points) => rules.SeasonReward.First(tier => points <= tier.Value.MaxRankPoint).Key;

    /// <summary>The number under which the catalogue has the badges of a season.</summary>
    public static int BadgeSeason(int season) => Math.Min(season, SeasonsWithBadges);

    /// <summary>Ranked play starts with the service; its first season is number 1.</summary>
    private (int First, int Days, int FreeDays) Timing
    {
        get
        {
            var first = store.Of<Period>("ranked");
            if (first.Edition == 0)
                (first.Edition, first.Start) = (1, calendar.Now);
            return (Calendar.DayOf(first.Start), rules.SeasonTiming.SeasonDurationByDay, rules.SeasonTiming.RestDurationByDay);
        }
    }

    private int DaysPlayed(int season) => Math.Clamp(calendar.Today - Calendar.DayOf(Season(season).Start) + 1, 0, rules.SeasonTiming.SeasonDurationByDay);

    private int FirstPoints => rules.OtherSetting.BeginnerRankPoint;

    private RankTier TierOf(int points) => rules.SeasonReward[NameOf(points)];

    private void SendReward(Player player, RankRecord record)
    {
        var place = Standing(record.Season).Index().First(row => row.Item.Player.Id == player.Id).Index + 1;
        var isLegend = place <= rules.Ranking.EternalLegendTop && record.Points >= rules.SeasonReward[Legend].MinRankPoint;
        var reward = isLegend ? rules.SeasonReward[Legend] : TierOf(record.Points);
        var badge = reward.Badge[..^1] + BadgeSeason(record.Season);
        var days = rules.SeasonTiming.SeasonDurationByDay;
        var contents = new List<Reward> { new("GL", reward.Gold), new("GM", reward.Gem), new(badge, 1) };
        var frames = new JsonArray();
        if (reward.Frame is { Length: > 0 } frame)
        {
            contents.Add(new Reward(frame, 1, days));
            frames.Add(new JsonObject { ["item_id"] = frame, ["quantity"] = 1, ["custom_data"] = new JsonObject { ["expired"] = calendar.Now.AddDays(days).ToUnixTimeMilliseconds() } });
        }

        var (kind, title) = isLegend ? (LetterKind.SeasonTopReward, "MAIL_RANK_SEASON_TOP_REWARD") : (LetterKind.SeasonReward, "MAIL_RANK_SEASON_REWARD");
        post.Send(player.Id, kind, title + "_TITLE", title + "_MESSAGE", [new JsonObject
        {
            ["Frame"] = frames,
            ["Badge"] = new JsonArray(new JsonObject { ["item_id"] = badge, ["quantity"] = 1 }),
            ["SeasonIndex"] = record.Season,
            ["TopIndex"] = place,
            ["RankPoint"] = record.Points,
            ["Currency"] = new JsonArray(new JsonObject { ["currency_id"] = "GL", ["quantity"] = reward.Gold }, new JsonObject { ["currency_id"] = "GM", ["quantity"] = reward.Gem }),
        }], contents);
    }
}

/// <summary>A ranked season, which ends some time before the next one starts.</summary>
internal sealed record Season(int Number, DateTimeOffset Start, DateTimeOffset End, DateTimeOffset Next)
{
    public JsonObject ToJson(bool isOpen) => new()
    {
        ["active"] = isOpen,
        ["season_index"] = Number,
        ["star_time"] = Calendar.Iso(Start),
        ["end_time"] = Calendar.Iso(End),
        ["restart_time"] = Calendar.Iso(Next),
    };
}
