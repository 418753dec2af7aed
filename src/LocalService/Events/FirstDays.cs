/*
 * Leads a new player through a list of quests, each of which asks for a number of matches. Note
 * counts the matches, Of opens the next quest when its day has come, Take pays a reward while the
 * time runs, and TakeLeft pays the rest after the deadline. They share one FirstDaysRecord per
 * player. Describe goes through Of as well, so even a look at the state can move the quest on.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>How far a new player has come with the quests of the first days.</summary>
internal sealed class FirstDaysRecord : Entity, IPassing
{
    /// <summary>
    /// Position of the current quest in ls_quest, from 0. Those before it are done.
    /// </summary>
    public int Quest { get; set; }

    /// <summary>
    /// Counts for the current quest only; matches beyond its need don't carry over to the next.
    /// </summary>
    public int Matches { get; set; }

    /// <summary>The day on which the current quest was finished, and when exactly.</summary>
    public int DoneDay { get; set; }

    /// <summary>
    /// Stays when the next quest opens, while DoneDay goes back to 0, which stands for not done.
    /// </summary>
    public long DoneAt { get; set; }

    public HashSet<int> Taken { get; set; } = [];
}

/// <summary>The quests of a new player's first days: one after the other, at most one a day.</summary>
internal sealed class FirstDays(Store store, Players players, GameData data, Rewards rewards, Calendar calendar) : ICalls, IDeedWatcher, IEnding
{
    private const string Name = "first-days";
    private const string Path = "v1/api/event-new-comer/";

    private readonly JsonObject source = (JsonObject)data.Call(Name);

    private IReadOnlyList<JsonObject> Quests => [.. source["ls_quest"]!.AsArray().OfType<JsonObject>()];

    public void Register(CallTable table)
    {
        table.Get(Path + "get-ongoing-player-event-data", [], call => Describe(players.Get(call.PlayerId)!));
        table.Get(Path + "get-event-setting", ["event_id"], call => call.Text("event_id") == source.Text("event_id") ? calendar.Fill(Name, source) : Reply.Refuse("404"));
        table.Post(Path + "claim-quest-reward", ["event_id", "quest_index"], Take);
    }

    public void Note(Player player, string deed, int times, string detail)
    {
        // After the deadline matches no longer count, so they can't finish a quest that TakeLeft
        // would then pay.
        if (deed != "PlayMatch" || player.IsVillager || !IsOn(player))
            return;
        var record = Of(player);
        record.Matches += times;
        // DoneDay is 0 only until the need is first met, so further matches don't move the time of
        // finishing.
        if (record.DoneDay == 0 && record.Matches >= Quests[record.Quest].Number("nb_match_required"))
            (record.DoneDay, record.DoneAt) = (calendar.Today, calendar.Now.ToUnixTimeSeconds());
    }

    /// <summary>
    /// The day of creation counts as one: created on day 100 with 7 days_to_finish, the time is up
    /// when day 107 begins.
    /// </summary>
    private DateTimeOffset DeadlineOf(Player player) => Calendar.StartOf(Calendar.DayOf(player.Created) + source.Number("days_to_finish"));

    private bool IsOn(Player player) => calendar.Now < DeadlineOf(player);

    /// <summary>The player's record. A new day brings the next quest if the one before is done.</summary>
    private FirstDaysRecord Of(Player player)
    {
        var record = store.Of<FirstDaysRecord>(player.Id);
        // The day of creation is day 1. A quest done on day 100 lets the next one open on day 101
        // at the earliest, or later if active_day_required asks for more.
        var day = calendar.Today - Calendar.DayOf(player.Created) + 1;
        if (record.DoneDay > 0
            && record.DoneDay < calendar.Today
            && record.Quest + 1 < Quests.Count
            && day >= Quests[record.Quest + 1].Number("active_day_required"))
            (record.Quest, record.Matches, record.DoneDay) = (record.Quest + 1, 0, 0);
        return record;
    }

    private JsonObject Describe(Player player)
    {
        if (!IsOn(player))
            return [];
        var record = Of(player);
        return new JsonObject
        {
            [source.Text("event_id")] = new JsonObject
            {
                ["event_id"] = source.Text("event_id"),
                ["ts_activate_quest_packet"] = player.Created.ToUnixTimeSeconds(),
                ["ts_completion_deadline"] = DeadlineOf(player).ToUnixTimeSeconds(),
                ["day_active_at_start"] = 1,
                ["current_quest_complete_ts"] = record.DoneAt,
                ["current_quest_progress"] = Math.Min(record.Matches, Quests[record.Quest].Number("nb_match_required")),
                ["current_quest_index"] = record.Quest,
                ["dict_claim_reward"] = new JsonObject(record.Taken.Select(quest => KeyValuePair.Create<string, JsonNode?>($"quest_{quest}", true))),
            },
        };
    }

    public IEnumerable<Reward> TakeLeft(Player player)
    {
        if (IsOn(player) || store.Find<FirstDaysRecord>(player.Id) is not { } record)
            return [];
        // With Quest at 2 this goes over 0 and 1, and over 2 as well if it is done. Taken.Add
        // leaves out what was claimed and marks the rest, so ToList has to run it here: a lazy
        // result would mark nothing until it is read, and be empty on a second reading.
        return Enumerable.Range(0, record.Quest + (record.DoneDay > 0 ? 1 : 0)).Where(record.Taken.Add).SelectMany(RewardOf).ToList();
    }

    private Reply Take(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var (record, index) = (Of(player), call.Number("quest_index"));
        // Taken.Add stands last because it changes the record, and a refused claim must leave no
        // mark. Quests before the current one can still be claimed.
        if (call.Text("event_id") != source.Text("event_id") || !IsOn(player) || index < 0 || index > record.Quest
            || (index == record.Quest && record.DoneDay == 0) || !record.Taken.Add(index))
            return Reply.Refuse("CLAIM_FAILED");
        return rewards.Give(player.Id, RewardOf(index).Select(part => KeyValuePair.Create(part.Id, part.Quantity)));
    }

    private IEnumerable<Reward> RewardOf(int index) =>
    [
        .. Quests[index]["ls_reward_currency"]!.AsArray().OfType<JsonObject>().Select(part => new Reward(part.Text("currency_id"), part.Number("currency_quantity"))),
        .. Quests[index]["ls_reward_item"]!.AsArray().OfType<JsonObject>().Select(part => new Reward(part.Text("item_id"), part.Number("item_quantity"))),
    ];
}
