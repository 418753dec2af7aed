/*
 * Keeps each player's quests of the day, advances them as deeds are noted, and pays for them on
 * request or by post when the day has changed. Every path starts with Of, which returns today's
 * record or first closes the old day and draws new quests. Take and TakeLeft both end a quest
 * through Finish, which also feeds the piggy and the pass and notes a deed of its own, so Note can
 * run in the middle of a claim. The big reward depends on how many quests were claimed, not on how
 * many are done.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's quests of the day, and the piggy that fattens with them.</summary>
internal sealed class QuestRecord : Entity, IPassing
{
    /// <summary>
    /// Zero in a new record, so the first call to Of treats it like a day gone by and draws quests.
    /// </summary>
    public int Day { get; set; }

    public List<QuestState> Quests { get; set; } = [];

    /// <summary>
    /// The uid of the one big reward drawn for this day. A claim must name it, and its row in the
    /// settings holds the prize.
    /// </summary>
    public string BigRewardId { get; set; } = "";

    public bool IsBigRewardTaken { get; set; }

    public int PiggyGems { get; set; }

    public int PiggyVipPoints { get; set; }

    /// <summary>The day on which the piggy was broken; a new one comes the day after.</summary>
    public int PiggyBrokenOn { get; set; }
}

/// <summary>
/// Cannot be changed in place: progress and claims put a new copy at the same index of the list.
/// </summary>
internal sealed record QuestState(string Id, int Progress, bool IsTaken);

/// <summary>The quests of the day.</summary>
internal sealed class Quests(
    Store store,
    Players players,
    GameData data,
    Rewards rewards,
    Post post,
    BattlePass pass,
    Deeds deeds,
    Calendar calendar,
    Chance chance) : ICalls, IFactSource, IDeedWatcher
{
    /// <summary>
    /// Read once and shared by all players, so it must only be read.
    /// </summary>
    private readonly JsonNode settings = data.Title("meta.QuestSetting");

    /// <summary>
    /// One address serves both claims, and "QuestId" then holds either a quest's uid or the big
    /// reward's.
    /// </summary>
    public void Register(CallTable table) => table.Post(
        "v1/api/pf/inventory/claim-daily-quest",
        ["QuestId", "IsBigReward"],
        call => call.Flag("IsBigReward") ? TakeBigReward(call) : Take(call));

    public void Note(Player player, string deed, int times, string detail)
    {
        // Stands before Of, so a villager's deed neither opens a record nor draws quests.
        if (player.IsVillager)
            return;
        var record = Of(player);
        // Goes by index because entries are replaced during the loop, which would break a foreach
        // over the list.
        for (var i = 0; i < record.Quests.Count; i++)
        {
            var quest = record.Quests[i];
            var rule = Rule("lsDailyQuest", quest.Id);
            // A rule without role and fragmentType accepts any detail; otherwise the two joined
            // must equal it exactly. Progress stops at the quantity: with 3 wanted and 2 done, a
            // deed counted 5 times gives 3, not 7. A claimed quest stays claimed, as only Progress
            // is replaced.
            if (rule.Text("questType") == deed && (rule.Text("role") + rule.Text("fragmentType") is var wanted && (wanted.Length == 0 || wanted == detail)))
                record.Quests[i] = quest with { Progress = Math.Min(rule.Number("quantity"), quest.Progress + times) };
        }
    }

    public void Tell(Facts facts)
    {
        if (!facts.IsOwn)
            return;
        var record = Of(facts.Player);
        // A broken piggy holds 0 gems, so the day it was broken is what tells "Claimed" from
        // "Doing".
        var isBroken = record.PiggyBrokenOn == calendar.Today;
        facts.Record("dailyQuest", new JsonObject
        {
            ["lsQuestRecord"] = new JsonArray([.. record.Quests.Select(quest => new JsonObject
            {
                ["quest_id"] = quest.Id,
                ["progress"] = quest.Progress,
                ["status"] = quest.IsTaken ? "Claimed" : IsDone(quest) ? "Completed" : "Doing",
            })]),
            ["todayBigReward"] = new JsonObject
            {
                ["rewardId"] = record.BigRewardId,
                ["nbQuestCompleteRequired"] = data.Economy.Daily.QuestsForTheBigReward,
                ["status"] = record.IsBigRewardTaken ? "Claimed" : Taken(record) >= data.Economy.Daily.QuestsForTheBigReward ? "Completed" : "Doing",
            },
            ["piggyBank"] = new JsonObject
            {
                ["gem"] = record.PiggyGems,
                ["vipPoint"] = record.PiggyVipPoints,
                ["status"] = isBroken ? "Claimed" : record.PiggyGems >= Piggy("max", "gem") ? "Completed" : "Doing",
            },
        });
    }

    /// <summary>Empties the piggy, once it is paid for.</summary>
    /// <param name="vipPoints">What it promises beside the gems.</param>
    public bool BreakPiggy(Player player, Haul haul, out int vipPoints)
    {
        // Gives the gems into the caller's haul, but only hands back the VIP points without
        // crediting them. An empty piggy returns false with 0 points, which also stops a second
        // break on the same day.
        vipPoints = 0;
        var record = Of(player);
        if (record.PiggyGems < 1)
            return false;
        rewards.Give(player.Id, "GM", record.PiggyGems, haul);
        // Has to be read before the next line sets the points to zero.
        vipPoints = record.PiggyVipPoints;
        (record.PiggyGems, record.PiggyVipPoints, record.PiggyBrokenOn) = (0, 0, calendar.Today);
        return true;
    }

    /// <summary>
    /// Counts claimed quests; one that is done but not claimed does not bring the big reward
    /// nearer.
    /// </summary>
    private static int Taken(QuestRecord record) => record.Quests.Count(quest => quest.IsTaken);

    private int Piggy(string part, string key) => settings["piggyBank"]![part]![key]!.GetValue<int>();

    /// <summary>
    /// An id that is no longer in the settings gives an empty object instead of null, so callers
    /// can read from it without a check.
    /// </summary>
    private JsonObject Rule(string table, string id) => settings[table]!.AsArray().OfType<JsonObject>().FirstOrDefault(rule => rule.Text("uid") == id) ?? [];

    private bool IsDone(QuestState quest) => quest.Progress >= Rule("lsDailyQuest", quest.Id).Number("quantity");

    private QuestRecord Of(Player player)
    {
        var record = store.Of<QuestRecord>(player.Id);
        if (record.Day == calendar.Today)
            return record;
        // first of all: what is left of the old day counts as a deed, and whoever counts deeds asks for this record
        record.Day = calendar.Today;
        // Only an empty piggy gets the starting amounts; one that was not broken keeps its gems
        // from day to day. This comes before TakeLeft, so quests left from the old day add to the
        // new piggy.
        if (record.PiggyGems == 0)
            (record.PiggyGems, record.PiggyVipPoints) = (Piggy("min", "gem"), Piggy("min", "vipPoint"));
        // Must run while the record still holds the old quests and the old big reward, since both
        // are replaced below.
        post.SendLeft(player.Id, "UNTAKEN_QUESTS", TakeLeft(player, record));
        var level = players.LevelOf(player);
        // Both level limits are inclusive. Each group then draws its own number of quests from
        // those that fit.
        var quests = settings["lsDailyQuest"]!.AsArray().OfType<JsonObject>().Where(quest => quest.Number("minLevel") <= level && level <= quest.Number("maxLevel")).ToList();
        record.Quests =
        [
            .. settings["lsDailyQuestGroup"]!.AsArray().OfType<JsonObject>()
                .SelectMany(group => chance.Draw(quests.Where(quest => quest.Number("questGroupId") == group.Number("questGroudId")), group.Number("selectQuantity")))
                // the quest to visit the village is done at once: whoever gets it is here
                .Select(quest => new QuestState(quest.Text("uid"), quest.Text("questType") == "LoginDaily" ? 1 : 0, false)),
        ];
        record.BigRewardId = chance.Pick(settings["lsDailyQuestBigReward"]!.AsArray().OfType<JsonObject>().ToList()).Text("uid");
        record.IsBigRewardTaken = false;
        return record;
    }

    // what was done and not taken before the day was over
    private List<Reward> TakeLeft(Player player, QuestRecord record)
    {
        var rules = new List<JsonObject>();
        // Finish marks each quest as taken, so the count for the big reward below includes those
        // ended here. If 3 are needed, 2 were claimed and 1 was only done, the loop makes it 3 and
        // the big reward is sent too. IsBigRewardTaken need not be set, because Of clears it right
        // afterwards.
        for (var place = 0; place < record.Quests.Count; place++)
        {
            if (IsDone(record.Quests[place]) && !record.Quests[place].IsTaken)
                rules.Add(Finish(player, record, place));
        }

        if (!record.IsBigRewardTaken && Taken(record) >= data.Economy.Daily.QuestsForTheBigReward)
            rules.Add(Rule("lsDailyQuestBigReward", record.BigRewardId));
        // Parts lists every currency and fragment even at zero; those are dropped so that the post
        // holds only real amounts.
        return [.. rules.SelectMany(Parts).Where(static part => part.Value > 0).Select(static part => new Reward(part.Key, part.Value))];
    }

    private Reply Take(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var record = Of(player);
        var place = record.Quests.FindIndex(quest => quest.Id == call.Text("QuestId"));
        // An unknown id, a second claim and an unfinished quest all get the same refusal, and
        // nothing has changed by then.
        if (place < 0 || record.Quests[place].IsTaken || !IsDone(record.Quests[place]))
            return Reply.Refuse("Quest_Not_Complete_Yet");
        return Pay(player, Finish(player, record, place));
    }

    /// <summary>Ends a quest that is done: it feeds the piggy and the pass, and counts.</summary>
    /// <returns>What it pays.</returns>
    private JsonObject Finish(Player player, QuestRecord record, int place)
    {
        var rule = Rule("lsDailyQuest", record.Quests[place].Id);
        // Marked before the deed is noted below, because Note works on this same list and copies
        // the mark along.
        record.Quests[place] = record.Quests[place] with { IsTaken = true };
        // A piggy broken today stays empty until Of fills it on another day. Otherwise each quest
        // adds a fixed step up to the maximum: at 95 of 100, a step of 10 gives 100.
        if (record.PiggyBrokenOn != calendar.Today)
        {
            record.PiggyGems = Math.Min(Piggy("max", "gem"), record.PiggyGems + Piggy("progress", "gem"));
            record.PiggyVipPoints = Math.Min(Piggy("max", "vipPoint"), record.PiggyVipPoints + Piggy("progress", "vipPoint"));
        }

        pass.AddPoints(player, rule.Number("questPoint"));
        deeds.Note(player, "DailyQuest");
        return Rule("lsDailyQuestReward", rule.Text("questRewardId"));
    }

    private Reply TakeBigReward(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var record = Of(player);
        if (record.BigRewardId != call.Text("QuestId") || record.IsBigRewardTaken || Taken(record) < data.Economy.Daily.QuestsForTheBigReward)
            return Reply.Refuse("DailyQuest_BigReward_Not_Completed");
        // Set before paying, so a repeated call is refused by the check above.
        record.IsBigRewardTaken = true;
        return Pay(player, Rule("lsDailyQuestBigReward", record.BigRewardId));
    }

    private Reply Pay(Player player, JsonObject reward) => rewards.Give(player.Id, Parts(reward));

    private static KeyValuePair<string, int>[] Parts(JsonObject reward) =>
    [
        KeyValuePair.Create("GL", reward.Number("Gold")),
        KeyValuePair.Create("GM", reward.Number("Gem")),
        .. new[] { "fragCommon", "fragRare", "fragEpic" }.Select(id => KeyValuePair.Create(id, reward.Number(id))),
    ];
}
