using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>How far a player is in the season's battle pass.</summary>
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

/// <summary>The battle pass. Its seasons take turns in the year.</summary>
internal sealed class BattlePass(Store store, GameData data, Rewards rewards, Post post, Calendar calendar) : ICalls, IDeedWatcher
{
    public const string Ticket = "iap_bp_25";

    private const string Name = "battle-pass";

    private readonly JsonArray seasons = data.Call(Name).AsArray();
    private readonly Dictionary<int, PassSeason> rules = data.Call<PassSeason[]>(Name).ToDictionary(static season => season.Season);

    /// <summary>The running season.</summary>
    private JsonObject Season => calendar.TurnOf(seasons);

    private PassSeason Rules => rules[Season.Number("season")];

    public void Register(CallTable table)
    {
        table.Get("v1/api/battle_pass/season", [], call => new JsonArray(new JsonObject
        {
            ["season"] = Rules.Season,
            ["unlock"] = true,
            ["banner_url"] = calendar.Fill(NameOf(Season), Season["banner_url"]!, Season),
            ["process_star"] = Progress(Of(call.PlayerId)),
        }));
        table.Post("v1/api/battle_pass", ["season"], call => InSeason(call, Describe));
        table.Post("v1/api/battle_pass/season/active", ["season"], call => InSeason(call, Describe));
        table.Post("v1/api/battle_pass/premium/active", ["season", "pack_id"], call => InSeason(call, ActivatePremium));
        table.Post("v1/api/battle_pass/purchase-exp-up-level", ["current_season_bp"], BuyLevel);
        table.Post("v1/api/battle_pass/claim", ["level", "type", "season"], call => InSeason(call, record => Take(call, record)));
    }

    public void Note(Player player, string deed, int times, string detail)
    {
        if (deed != "PlayMatch" || player.IsVillager)
            return;
        var record = Of(player.Id);
        if (record.PointsDay != calendar.Today)
            (record.PointsDay, record.PointsToday) = (calendar.Today, 0);
        var rule = data.Economy.Match.SeasonPoints;
        var points = Math.Clamp(rule.MostADay - record.PointsToday, 0, rule.Finished);
        record.PointsToday += points;
        record.Points += points;
    }

    public void AddPoints(Player player, int points) => Of(player.Id).Points += points;

    /// <summary>Notes that somebody has bought the pass for a friend. Some numbers of gifts bring a badge.</summary>
    public void NoteGift(string playerId)
    {
        var record = Of(playerId);
        record.Gifts++;
        foreach (var badge in Rules.ProcessGiftPoint.Reward.Where(badge => badge.Milestone == record.Gifts))
            rewards.Give(playerId, badge.IdBadgeGiftBp, 1, new Haul());
    }

    /// <summary>When a season runs.</summary>
    public static Period PeriodOf(JsonObject season, Calendar calendar) => calendar.PeriodOf(NameOf(season), season);

    private static string NameOf(JsonObject season) => $"{Name}/{season.Number("season")}";

    private PassRecord Of(string playerId)
    {
        var (season, edition) = (Rules.Season, PeriodOf(Season, calendar).Edition);
        var record = store.Of<PassRecord>(playerId);
        if ((record.Season, record.Edition) != (season, edition))
        {
            SendLeft(record);
            (record.Season, record.Edition, record.Points, record.IsPremium, record.Gifts) = (season, edition, 0, false, 0);
            record.Taken.Clear();
        }

        return record;
    }

    /// <summary>Sends what a player has earned and not taken when the season is over.</summary>
    private void SendLeft(PassRecord record)
    {
        var left = rules[record.Season].BattlePass.SelectMany(level => level.Rewards.Where(reward => IsOpen(record, level.Level, reward.Key) && !record.Taken.Contains($"{level.Level} {reward.Key}")))
            .Select(static reward => new Reward(reward.Value.Currency, reward.Value.Quantity));
        if (record.Points > 0 || record.IsPremium)
            post.SendLeft(record.Id, "BATTLE_PASS_END", left);
    }

    private Reply InSeason(Call call, Func<PassRecord, Reply> run) => call.Number("season") == Rules.Season ? run(Of(call.PlayerId)) : Reply.Refuse("404");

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

    private Reply Describe(PassRecord record)
    {
        var answer = calendar.Fill(NameOf(Season), Season);
        answer["active"] = true;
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

    private Reply ActivatePremium(PassRecord record)
    {
        if (record.IsPremium)
            return Reply.Refuse("ALREADY_BEEN_PURCHASED");
        if (!store.Of<Purse>(record.Id).Take(Ticket, Rules.RequiredTicketsForActivePremium))
            return Reply.Refuse("NOT_ENOUGH_PREMIUM_TICKET");
        record.IsPremium = true;
        return Describe(record);
    }

    private Reply BuyLevel(Call call)
    {
        var record = Of(call.PlayerId);
        var (level, from, next) = LevelOf(record);
        if (level >= rules[record.Season].BattlePass.Count)
            return Reply.Refuse("BUY_FAILED");
        if (!store.Of<Purse>(call.PlayerId).Spend("GM", Rules.RequiredGemForUnlockedLevel))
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
