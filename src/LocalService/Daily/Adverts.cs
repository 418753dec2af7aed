/*
 * Pays players for watched adverts in two steps: Begin notes the placement in the player's
 * AdvertRecord, and Finish pays for what is noted there. A placement is paid by the lucky turn, by
 * a sponsor that claims it, or by the plain gem rule. The lucky turn needs a finished match and a
 * prize already drawn by Begin. Its turns also count towards milestones, which are claimed through
 * Take or sent by post when a new round starts.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The advert that a player watches now, and how far he is with the lucky turn.</summary>
internal sealed class AdvertRecord : Entity, IPassing
{
    /// <summary>
    /// Empty when no advert is open; Begin sets it and Finish clears it.
    /// </summary>
    public string Placement { get; set; } = "";

    /// <summary>The lucky turn's prize, once it is drawn. It stays until its turn is paid.</summary>
    public int Prize { get; set; }

    /// <summary>
    /// Needed beside Prize because 0 is a valid index and cannot mean that nothing is drawn.
    /// </summary>
    public bool IsDrawn { get; set; }

    /// <summary>
    /// Turns in the current round. It stays at the maximum until the next turn, so the last
    /// milestones can still be claimed.
    /// </summary>
    public int LuckyTurns { get; set; }

    /// <summary>
    /// Milestones already claimed in this round, by their spinCount.
    /// </summary>
    public HashSet<int> LuckyTaken { get; set; } = [];
}

/// <summary>A feature that pays for adverts of its own.</summary>
internal interface IAdvertSponsor
{
    /// <summary>Pays for a watched advert; null when the placement belongs to somebody else, false when the limit is reached.</summary>
    bool? Pay(Player player, string placement, Haul haul);
}

/// <summary>Rewarded adverts, and the lucky turn after a match that one of them pays for.</summary>
internal sealed class Adverts(
    Store store,
    Players players,
    GameData data,
    Rewards rewards,
    Deeds deeds,
    Today today,
    Post post,
    Chance chance,
    IEnumerable<IAdvertSponsor> sponsors) : ICalls
{
    private const string LuckyTurn = "SpinAds";

    /// <summary>
    /// AdvertRecord.Prize is an index into this list, so reordering the data changes a prize that
    /// is drawn but not yet paid.
    /// </summary>
    private readonly List<JsonObject> prizes = [.. data.Call("lucky-turn")["lsReward"]!.AsArray().OfType<JsonObject>()];
    private readonly JsonNode milestones = data.Call("lucky-turn")["progressReward"]!;

    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetAdPlacements", ["Identifier"], Begin);
        table.Post("p/ex/Client/RewardAdActivity", ["PlacementId", "RewardId"], Finish);
        // Cloned because a JSON node can have only one parent and the loaded data must stay whole.
        table.Get("v1/api/spin_endgame/get_setting", [], _ => data.Call("lucky-turn").DeepClone());
        table.Get("v1/api/spin_endgame/player-spin-progress-data", [], call => Progress(store.Of<AdvertRecord>(call.PlayerId)));
        table.Post("v1/api/spin_endgame/claim_progress_reward", ["milestone"], Take);
    }

    /// <summary>The lucky turn's prize is drawn before the video, because the client reads it from this answer.</summary>
    private Reply Begin(Call call)
    {
        var record = store.Of<AdvertRecord>(call.PlayerId);
        record.Placement = call.Object("Identifier").Text("Name");
        // Draws only when no prize is waiting, so asking again does not give a new draw.
        if (record.Placement == LuckyTurn && !record.IsDrawn)
            (record.Prize, record.IsDrawn) = (prizes.IndexOf(chance.Pick(prizes, prize => prize["rate"]!.GetValue<double>())), true);
        var prize = record.Placement == LuckyTurn ? prizes[record.Prize] : null;
        return new JsonObject
        {
            ["AdPlacements"] = new JsonArray(new JsonObject
            {
                ["PlacementId"] = record.Placement,
                ["PlacementName"] = record.Placement,
                ["RewardId"] = (prize is null ? 0 : record.Prize).ToString(CultureInfo.InvariantCulture),
                ["RewardName"] = prize?.Text("type") switch { null or "GM" => "gem", "GL" => "gold", var type => type },
            }),
        };
    }

    /// <summary>
    /// Goes by the placement in the record, not by the ids in the call.
    /// </summary>
    private Reply Finish(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var record = store.Of<AdvertRecord>(player.Id);
        var placement = record.Placement;
        // Cleared before paying, so one Begin pays at most once: a second call finds an empty
        // placement and is refused.
        record.Placement = "";
        var haul = new Haul();
        // Sponsors are asked one after another until one gives an answer. A false also ends the
        // search and refuses; the plain rule applies only if all gave null.
        var isPaid = placement switch
        {
            "" => false,
            LuckyTurn => TurnLuckily(player, record, haul),
            _ => sponsors.Select(sponsor => sponsor.Pay(player, placement, haul)).FirstOrDefault(paid => paid is not null) ?? PayPlain(player, placement, haul),
        };
        if (!isPaid)
            return Reply.Refuse("FREE_ADS_REACHED");
        deeds.Note(player, "WatchRewardAd");
        return new JsonObject
        {
            ["PlacementId"] = placement,
            ["RewardResults"] = new JsonObject
            {
                ["GrantedItems"] = haul.Flat(),
                ["GrantedVirtualCurrencies"] = new JsonObject(haul.Money.GroupBy(part => part.Id).Select(part => KeyValuePair.Create<string, JsonNode?>(part.Key, part.Sum(one => one.Quantity)))),
            },
        };
    }

    private bool PayPlain(Player player, string placement, Haul haul)
    {
        // The day's use is tested last, so a placement without a gem reward never reaches it.
        if (data.Economy.Adverts.GetValueOrDefault(placement) is not { GM: > 0 } rule || !today.Of(player.Id).Use(placement, rule.ADay))
            return false;
        rewards.Give(player.Id, "GM", rule.GM, haul);
        return true;
    }

    private bool TurnLuckily(Player player, AdvertRecord record, Haul haul)
    {
        // each finished match has one turn
        var match = store.Of<MatchLog>(player.Id);
        // A refusal leaves the drawn prize in place for the turn after a later match.
        if (match.IsTurned || match.Matches.Count == 0 || !record.IsDrawn)
            return false;
        (match.IsTurned, record.IsDrawn) = (true, false);
        // With a maximum of 30, the 31st turn closes the round and becomes turn 1 of the next.
        if (record.LuckyTurns >= milestones["maxSpinCount"]!.GetValue<int>())
        {
            // The filter runs only when SendLeft reads the list, so that must happen before
            // LuckyTaken is cleared. The turns are not compared again, which relies on no
            // milestone lying beyond the maximum.
            post.SendLeft(player.Id, "UNTAKEN_REWARDS", milestones["lsReward"]!.AsArray().OfType<JsonObject>().Where(reward => !record.LuckyTaken.Contains(reward.Number("spinCount")))
                .Select(reward => new Reward(reward.Text("reward"), reward.Number("rewardQuantity"))));
            record.LuckyTurns = 0;
            record.LuckyTaken.Clear();
        }

        record.LuckyTurns++;
        rewards.Give(player.Id, prizes[record.Prize].Text("type"), prizes[record.Prize].Number("quantity"), haul);
        deeds.Note(player, "LuckySpin");
        return true;
    }

    private static JsonObject Progress(AdvertRecord record) => new()
    {
        ["count"] = record.LuckyTurns,
        ["milestone"] = new JsonObject(record.LuckyTaken.Select(turns => KeyValuePair.Create<string, JsonNode?>(turns.ToString(CultureInfo.InvariantCulture), new JsonObject { ["claimed"] = true }))),
    };

    private Reply Take(Call call)
    {
        var record = store.Of<AdvertRecord>(call.PlayerId);
        var turns = call.Number("milestone");
        var reward = milestones["lsReward"]!.AsArray().OfType<JsonObject>().FirstOrDefault(reward => reward.Number("spinCount") == turns);
        // Add comes last because it also records the claim: asking for milestone 10 after 7 turns
        // is refused and leaves nothing marked. It returns false for one already taken.
        return reward is null || record.LuckyTurns < turns || !record.LuckyTaken.Add(turns)
            ? Reply.Refuse("DailyQuest_BigReward_Not_Completed")
            : rewards.Give(call.PlayerId, [KeyValuePair.Create(reward.Text("reward"), reward.Number("rewardQuantity"))]);
    }
}
