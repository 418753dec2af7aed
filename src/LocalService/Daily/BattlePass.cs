using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>How far a player is in a season of the battle pass. That of his first season has his own id, the others have their number behind it.</summary>
internal sealed class PassRecord : Entity, IPassing
{
    /// <summary>The season that the record is about, and which run of it.</summary>
    public int Season { get; set; } = 1;

    public int Edition { get; set; }

    public int Points { get; set; }

    public bool IsPremium { get; set; }

    /// <summary>What he has taken, as "level track".</summary>
    public HashSet<string> Taken { get; set; } = [];

    /// <summary>How often he has given the pass to friends.</summary>
    public int Gifts { get; set; }

    public int PointsDay { get; set; }

    public int PointsToday { get; set; }
}

/// <summary>The season that a player has chosen to play, and which run of it.</summary>
internal sealed class PassChoice : Entity, IPassing
{
    public int Season { get; set; }

    public int Edition { get; set; }
}

/// <summary>The battle pass. Its seasons take turns in the year; whoever wants to plays another one than the running.</summary>
internal sealed class BattlePass(Store store, GameData data, Rewards rewards, Post post, Calendar calendar) : ICalls, IDeedWatcher
{
    public const string Ticket = "iap_bp_25";

    private const string Name = "battle-pass";

    private readonly Dictionary<int, JsonObject> sources = data.Call(Name).AsArray().OfType<JsonObject>().ToDictionary(static season => season.Number("season"));
    private readonly Dictionary<int, PassSeason> rules = data.Call<PassSeason[]>(Name).ToDictionary(static season => season.Season);

    public void Register(CallTable table)
    {
        table.Get("v1/api/battle_pass/season", [], call => List(call.PlayerId));
        table.Post("v1/api/battle_pass", ["season"], call => InSeason(call, Describe));
        table.Post("v1/api/battle_pass/season/active", ["season"], call => InSeason(call, Play));
        table.Post("v1/api/battle_pass/premium/active", ["season", "pack_id"], call => InSeason(call, ActivatePremium));
        table.Post("v1/api/battle_pass/purchase-exp-up-level", ["current_season_bp"], BuyLevel);
        table.Post("v1/api/battle_pass/claim", ["level", "type", "season"], call => InSeason(call, Take));
    }

    public void Note(Player player, string deed, int times, string detail)
    {
        if (deed != "PlayMatch" || player.IsVillager)
            return;
        // the day has one limit for all seasons
        var day = store.Of<PassRecord>(player.Id);
        if (day.PointsDay != calendar.Today)
            (day.PointsDay, day.PointsToday) = (calendar.Today, 0);
        var rule = data.Economy.Match.SeasonPoints;
        var points = Math.Clamp(rule.MostADay - day.PointsToday, 0, rule.Finished);
        day.PointsToday += points;
        AddPoints(player, points);
    }

    public void AddPoints(Player player, int points) => Of(player.Id).Points += points;

    /// <summary>Notes that somebody has bought the pass for a friend. Some numbers of gifts bring a badge.</summary>
    public void NoteGift(string playerId)
    {
        var record = Of(playerId);
        record.Gifts++;
        foreach (var badge in rules[record.Season].ProcessGiftPoint.Reward.Where(badge => badge.Milestone == record.Gifts))
            rewards.Give(playerId, badge.IdBadgeGiftBp, 1, new Haul());
    }

    /// <summary>When a season runs.</summary>
    public static Period PeriodOf(JsonObject season, Calendar calendar) => calendar.PeriodOf(NameOf(season), season);

    private static string NameOf(JsonObject season) => $"{Name}/{season.Number("season")}";

    private int EditionOf(int season) => PeriodOf(sources[season], calendar).Edition;

    /// <summary>The season in which a player gets on: the one that he has chosen, until its run is over, else the running one.</summary>
    private int Played(string playerId)
    {
        var choice = store.Look<PassChoice>(playerId);
        return choice.Season > 0 && choice.Edition == EditionOf(choice.Season) ? choice.Season : calendar.TurnOf(data.Call(Name).AsArray()).Number("season");
    }

    private PassRecord Of(string playerId) => Of(playerId, Played(playerId));

    private PassRecord Of(string playerId, int season)
    {
        var first = store.Of<PassRecord>(playerId);
        var record = first.Season == season ? first : store.Of($"{playerId}/{season}", () => new PassRecord { Season = season });
        if (record.Edition != EditionOf(season))
        {
            SendLeft(playerId, record);
            (record.Edition, record.Points, record.IsPremium, record.Gifts) = (EditionOf(season), 0, false, 0);
            record.Taken.Clear();
        }

        return record;
    }

    /// <summary>Sends what a player has earned and not taken when the season is over.</summary>
    private void SendLeft(string playerId, PassRecord record)
    {
        var left = rules[record.Season].BattlePass
            .SelectMany(level => level.Rewards.Where(reward =>
                IsOpen(record, level.Level, reward.Key) && !record.Taken.Contains($"{level.Level} {reward.Key}")))
            .Select(static reward => new Reward(reward.Value.Currency, reward.Value.Quantity));
        if (record.Points > 0 || record.IsPremium)
            post.SendLeft(playerId, "BATTLE_PASS_END", left);
    }

    /// <summary>All seasons, the player's own first.</summary>
    private JsonArray List(string playerId)
    {
        var played = Played(playerId);
        return new JsonArray([.. sources.OrderByDescending(season => season.Key == played).Select(season => new JsonObject
        {
            ["season"] = season.Key,
            ["unlock"] = season.Key == played,
            ["banner_url"] = calendar.Fill(NameOf(season.Value), season.Value["banner_url"]!, season.Value),
            ["process_star"] = Progress(Of(playerId, season.Key)),
        })]);
    }

    private Reply InSeason(Call call, Func<Call, PassRecord, Reply> run) =>
        rules.ContainsKey(call.Number("season")) ? run(call, Of(call.PlayerId, call.Number("season"))) : Reply.Refuse("404");

    private Reply Play(Call call, PassRecord record)
    {
        var choice = store.Of<PassChoice>(call.PlayerId);
        (choice.Season, choice.Edition) = (record.Season, record.Edition);
        return Describe(call, record);
    }

    /// <summary>The level, and the points at which it began and ends. Everybody begins at level 1; after the last one there is nothing to reach.</summary>
    private (int Level, int From, int To) LevelOf(PassRecord record)
    {
        var (list, points, from) = (rules[record.Season].BattlePass, record.Points, 0);
        foreach (var level in list)
        {
            if (level == list[^1])
                return (level.Level, from, from);
            var to = from + level.Points;
            if (points < to)
                return (level.Level, from, to);
            from = to;
        }

        return (1, 0, 0);
    }

    private JsonObject Progress(PassRecord record)
    {
        var (level, from, to) = LevelOf(record);
        return new JsonObject { ["current"] = record.Points, ["target"] = to, ["level"] = level, ["target_old"] = from };
    }

    private Reply Describe(Call call, PassRecord record)
    {
        var (source, isPlayed) = (sources[record.Season], record.Season == Played(call.PlayerId));
        var answer = calendar.Fill(NameOf(source), source);
        answer["active"] = isPlayed;
        answer["is_premium_1"] = record.IsPremium;
        answer["process_star"] = Progress(record);
        answer["process_gift_point"]!["gift_point"] = record.Gifts;
        foreach (var level in answer["battle_pass"]!.AsArray().OfType<JsonObject>())
        {
            foreach (var (track, reward) in level["rewards"]!.AsObject())
            {
                var isOpen = IsOpen(record, level.Number("level"), track);
                reward!["can_claim"] = isOpen;
                reward["unlock"] = isOpen;
                reward["is_claim"] = record.Taken.Contains($"{level.Number("level")} {track}");
            }
        }

        return answer;
    }

    private bool IsOpen(PassRecord record, int level, string track) => level <= LevelOf(record).Level && (track == "free" || record.IsPremium);

    private Reply ActivatePremium(Call call, PassRecord record)
    {
        if (record.IsPremium)
            return Reply.Refuse("ALREADY_BEEN_PURCHASED");
        if (!store.Of<Purse>(call.PlayerId).Take(Ticket, rules[record.Season].RequiredTicketsForActivePremium))
            return Reply.Refuse("NOT_ENOUGH_PREMIUM_TICKET");
        record.IsPremium = true;
        return Describe(call, record);
    }

    private Reply BuyLevel(Call call)
    {
        var record = Of(call.PlayerId);
        var (level, from, next) = LevelOf(record);

        // the season that the player saw may just have ended
        if (record.Season != call.Number("current_season_bp") || level >= rules[record.Season].BattlePass.Count)
            return Reply.Refuse("BUY_FAILED");
        if (!store.Of<Purse>(call.PlayerId).Spend("GM", rules[record.Season].RequiredGemForUnlockedLevel))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        // what was gathered on the way counts for the level after it, which is never shorter
        record.Points += next - from;
        return Reply.Done;
    }

    private Reply Take(Call call, PassRecord record)
    {
        var (level, track) = (call.Number("level"), call.Text("type"));
        if (rules[record.Season].BattlePass.FirstOrDefault(entry => entry.Level == level)?.Rewards.GetValueOrDefault(track) is not { } reward
            || !IsOpen(record, level, track) || !record.Taken.Add($"{level} {track}"))
            return Reply.Refuse("CLAIM_FAILED");
        return rewards.Give(call.PlayerId, [KeyValuePair.Create(reward.Currency, reward.Quantity)]);
    }
}
