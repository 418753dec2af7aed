/*
 * Runs the wheels that players turn for prizes, with rewards for reaching a number of turns. Find
 * turns an id into a Wheel, which brings fixed wheels and event wheels into one form: settings,
 * ways to pay, record key and milestones. The handlers load the player's WheelRecord through Of,
 * which starts a new day where needed, so it must come before the daily counters are read. Turn
 * takes the price, raises the counters and pays what Draw picks; Swap changes the group of skins;
 * Take pays a milestone. TakeLeft collects unclaimed milestones of past events and marks them
 * taken as its query runs.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's turns at one wheel.</summary>
internal sealed class WheelRecord : Entity, IPassing
{
    /// <summary>
    /// Counts turns over all days and is compared with the milestones, so the new day in Of leaves
    /// it alone.
    /// </summary>
    public int Turns { get; set; }

    /// <summary>
    /// The milestones paid out already, by their number of turns. Take and TakeLeft both add to it,
    /// and the result of Add keeps a reward from being paid twice.
    /// </summary>
    public HashSet<int> Taken { get; set; } = [];

    /// <summary>
    /// The day, counted since 1970, that the two counters below belong to. They are out of date
    /// until Of has compared it with today.
    /// </summary>
    public int Day { get; set; }

    public int TurnsToday { get; set; }

    public int SwapsToday { get; set; }

    /// <summary>Which group of skins is on the wheel.</summary>
    public int Group { get; set; }

    /// <summary>
    /// Unix seconds of the last paid swap. The change of group on a new day does not touch it.
    /// </summary>
    public long LastSwap { get; set; }
}

/// <summary>The wheels that are turned for gems or keys: the dragon's, the clan members' and those of the events.</summary>
internal sealed class Wheels(
    Store store,
    Players players,
    Clans clans,
    GameData data,
    Rewards rewards,
    Deeds deeds,
    EventCalendar events,
    EventBoards eventBoards,
    EventMoney eventMoney,
    Calendar calendar,
    Chance chance) : ICalls, IEnding
{
    private const string Path = "v1/api/pf/roi_spinner/";
    private const string Dragon = "dragon_spin";
    private const string ClanWheel = "clan_member_spin";

    public void Register(CallTable table)
    {
        // The setting is shared by all requests, so the answer gets a clone.
        table.Get(Path + "get-setting", ["spinner_id"], call => Find(call) is { } wheel ? wheel.Setting.DeepClone() : Reply.Refuse("404"));
        table.Get(Path + "player-spin-data", ["spinner_id"], call => Find(call) is { } wheel ? Describe(Of(wheel, call.PlayerId), wheel) : Reply.Refuse("404"));
        table.Post(Path + "spin", ["quantity", "currency_id", "spinner_id"], Turn);
        table.Post(Path + "reset-skin-reward-index", ["currency_id", "spinner_id"], Swap);
        table.Post(Path + "claim-spin-progress-reward", ["milestone", "spinner_id"], Take);
    }

    /// <summary>How far a player is at an event's wheel, as the event's own record tells it.</summary>
    public JsonObject Progress(RunningEvent item, string playerId)
    {
        // Read straight from the store and not through Of, as just Turns and Taken are needed here
        // and neither depends on the day.
        var record = store.Of<WheelRecord>(item.RecordOf(playerId));
        // The count shown stops at 100, though the record goes on: 130 turns show as 100, while
        // the milestones below are compared with the full 130.
        var progress = new JsonObject { ["spinCount"] = Math.Min(record.Turns, 100) };
        // Progress has two shapes. Events with their own money get a list with the rewards in it;
        // the others get one member per milestone, named by its number of turns.
        if (EventMoney.Codes.Contains(item.Data.Text("currency")))
        {
            progress["maxProgressCount"] = 100;
            progress["Boundary"] = new JsonArray([.. (item.Data["progressReward"] as JsonObject ?? []).Select((milestone, index) => new JsonObject
            {
                ["point"] = int.Parse(milestone.Key, CultureInfo.InvariantCulture),
                ["priority"] = index + 1,
                ["rewards"] = milestone.Value!.DeepClone(),
                ["claimed"] = record.Taken.Contains(int.Parse(milestone.Key, CultureInfo.InvariantCulture)),
                ["unlock"] = record.Turns >= int.Parse(milestone.Key, CultureInfo.InvariantCulture),
            })]);
            return progress;
        }

        foreach (var (milestone, _) in item.Data["progressReward"] as JsonObject ?? [])
        {
            var turns = int.Parse(milestone, CultureInfo.InvariantCulture);
            progress[milestone] = new JsonObject { ["unlock"] = record.Turns >= turns, ["claimed"] = record.Taken.Contains(turns) };
        }

        return progress;
    }

    /// <summary>A wheel's rules. As long as there is a key, turns are paid with keys.</summary>
    private sealed record Wheel(
        string Id,
        JsonObject Setting,
        string Key,
        string Money,
        Func<string, string> RecordOf,
        IReadOnlyDictionary<int, IReadOnlyList<KeyValuePair<string, int>>> Milestones)
    {
        /// <summary>
        /// Prices and daily limits sit in the first entry of the list; the handlers read no other.
        /// </summary>
        public JsonObject Price => (JsonObject)Setting["spin_price"]![0]!;

        public JsonArray Groups => (JsonArray)Setting["spin_skin_reward"]!;
    }

    /// <summary>What the turns at the wheels of past events have earned.</summary>
    public IEnumerable<Reward> TakeLeft(Player player) =>
        (from run in events.Past
         from part in run.Parts.Prepend(run)
         where part.Data["progressReward"] is JsonObject
         let record = store.Find<WheelRecord>(part.RecordOf(player.Id))
         where record is not null
         from milestone in MilestonesOf(part)
         where record.Turns >= milestone.Key && record.Taken.Add(milestone.Key)
         from reward in milestone.Value
         select new Reward(reward.Key, reward.Value)).ToList();

    /// <summary>
    /// Reads milestones of an event, whose keys are numbers written as text: "50" with two of an
    /// item becomes 50 and that one pair. Without a progressReward the result is empty, so there is
    /// nothing to claim.
    /// </summary>
    private static Dictionary<int, IReadOnlyList<KeyValuePair<string, int>>> MilestonesOf(RunningEvent item) =>
        (item.Data["progressReward"] as JsonObject ?? []).ToDictionary(
            pair => int.Parse(pair.Key, CultureInfo.InvariantCulture),
            pair => (IReadOnlyList<KeyValuePair<string, int>>)
            [
                .. pair.Value!.AsArray().OfType<JsonObject>()
                    .Select(reward => KeyValuePair.Create(reward.Text("item_id"), reward.Number("quantity"))),
            ]);

    private Wheel? Find(Call call) => Find(call.Text("spinner_id"));

    private Wheel? Find(string id)
    {
        // Fixed wheels have data of their own and are found at any date. Another id must be an
        // event that the event calendar finds and that carries wheel settings; otherwise the
        // result is null and the handlers refuse.
        return id switch
        {
            Dragon => Fixed(id, calendar.TurnOf(data.Call("dragon-wheel").AsArray()), "key_dragon_spin"),
            ClanWheel => Fixed(id, (JsonObject)data.Call("clan-member-wheel"), ""),
            "new_year_spin" => Fixed(id, (JsonObject)data.Call("new-year-wheel"), ""),
            "season_spin" => Fixed(id, (JsonObject)data.Call("season-wheel"), ""),
            "season_orbs" => Fixed(id, (JsonObject)data.Call("season-orbs"), ""),
            _ => events.Find(id) is { } item && item.Data["roiSpinnerSetting"] is JsonObject setting
                ? new Wheel(
                    id,
                    setting,
                    EventMoney.Codes.Contains(item.Data.Text("currency")) ? "" : "key_event_spin",
                    item.Data.Text("currency"),
                    item.RecordOf,
                    MilestonesOf(item))
                : null,
        };
    }

    /// <summary>
    /// Builds a wheel that is paid in gems. Its record key has no edition or year in it, so turns
    /// and claimed milestones carry on. A milestone with Count 10, fragCommon 5 and fragRare 0
    /// gives just the five fragCommon, as amounts of zero are left out.
    /// </summary>
    private static Wheel Fixed(string id, JsonObject setting, string key) =>
        new(id, setting, key, "GM", playerId => $"{playerId}/{id}", setting["spin_progress_reward"]!["reward"]!.AsArray().OfType<JsonObject>().ToDictionary(
            milestone => milestone.Number("Count"),
            milestone => (IReadOnlyList<KeyValuePair<string, int>>)
            [
                .. new[] { "fragCommon", "fragRare", "fragEpic" }
                    .Where(id => milestone.Number(id) > 0)
                    .Select(id => KeyValuePair.Create(id, milestone.Number(id))),
            ]));

    /// <summary>
    /// Gets the record ready for today. The first call on a new day clears both daily counters and
    /// changes the group of skins; later calls that day leave them as they are, so what was shown
    /// is also what is drawn from.
    /// </summary>
    private WheelRecord Of(Wheel wheel, string playerId)
    {
        var record = store.Of<WheelRecord>(wheel.RecordOf(playerId));
        if (record.Day != calendar.Today)
        {
            // a new day brings other skins than the last one, as the wheel promises
            (record.Day, record.TurnsToday, record.SwapsToday) = (calendar.Today, 0, 0);
            record.Group = OtherGroup(record, wheel);
        }

        return record;
    }

    /// <summary>
    /// Adds a roll to the old index and wraps around: with four groups, group 3 and a roll of 2
    /// give (3 + 2) % 4 = 1. With one group or none it stays at 0, which also avoids dividing by
    /// zero.
    /// </summary>
    private int OtherGroup(WheelRecord record, Wheel wheel) => wheel.Groups.Count > 1 ? (record.Group + chance.Roll(wheel.Groups.Count - 1)) % wheel.Groups.Count : 0;

    /// <summary>
    /// Lists just the milestones reached so far, which is why unlock can be a plain true.
    /// </summary>
    private static JsonObject Describe(WheelRecord record, Wheel wheel) => new()
    {
        ["spin_stats"] = new JsonObject { ["spin_progress"] = record.Turns },
        ["progress_data"] = new JsonObject(wheel.Milestones.Keys.Where(turns => turns <= record.Turns).Select(turns =>
            KeyValuePair.Create<string, JsonNode?>(turns.ToString(CultureInfo.InvariantCulture), new JsonObject { ["unlock"] = true, ["claimed"] = record.Taken.Contains(turns) }))),
        ["daily_data"] = new JsonObject
        {
            ["nb_spin_today"] = record.TurnsToday,
            ["nb_reset_skin_index_today"] = record.SwapsToday,
            ["skin_reward_index"] = record.Group,
            ["last_reset_ts"] = record.LastSwap,
        },
    };

    /// <summary>What so many turns give, by the chances that the wheel shows.</summary>
    internal List<JsonObject> Draw(string wheelId, string playerId, int times)
    {
        // The id must be one that Find knows; Turn has checked that before it calls.
        var wheel = Find(wheelId)!;
        // The pool is the wheel's standing prizes together with the skins of the player's present
        // group, if the wheel has groups.
        List<JsonObject> prizes =
        [
            .. wheel.Setting["spin_rate"]!.AsArray().OfType<JsonObject>(),
            .. wheel.Groups.Count > 0 ? wheel.Groups[Of(wheel, playerId).Group]!.AsArray().OfType<JsonObject>() : [],
        ];
        // The pool stays the same between picks, so one prize can come up several times in ten
        // turns.
        return [.. Enumerable.Range(0, times).Select(_ => chance.Pick(prizes, prize => prize["rate"]!.GetValue<double>()))];
    }

    private Reply Turn(Call call)
    {
        var times = call.Number("quantity");
        // Five turns at once are allowed just where the wheel has a price for them; one and ten
        // are accepted on all wheels.
        if (Find(call) is not { } wheel || !(times is 1 or 10 || (times == 5 && wheel.Price.ContainsKey("five_times"))))
            return Reply.Refuse("LUCKY_SPIN_FAILED");
        var player = players.Get(call.PlayerId)!;
        if (wheel.Id == ClanWheel && clans.Of(player) is null)
            return Reply.Refuse("PLAYER_NOT_IN_CLAN");
        var record = Of(wheel, call.PlayerId);
        var purse = store.Of<Purse>(call.PlayerId);
        // Has to be settled before TurnsToday goes up below. Five or ten turns never count as the
        // first.
        var isFirst = times == 1 && record.TurnsToday == 0;
        // The chain tests and pays in one go: the event's money is tried first, then keys, then
        // gems. Once a branch has succeeded the price is gone, so a new reason to refuse belongs
        // above it.
        if (eventMoney.Spend(call.PlayerId, wheel.Money, times == 1 ? 1 : 9))
        {
            // ten turns cost the money of nine
        }
        else if (purse.Count(wheel.Key) > 0)
        {
            // The first single turn of the day takes no key if its price is 0. Otherwise one key
            // is needed per turn: a player with three keys who asks for ten is refused, and gems
            // are not tried.
            var isFree = isFirst && wheel.Price.Number("first_time_today") == 0;
            if (!isFree && !purse.Take(wheel.Key, times))
                return Reply.Refuse("NOT_ENOUGH_KEY");
        }
        else if (!purse.Spend("GM", wheel.Price.Number(times switch { 1 => isFirst ? "first_time_today" : "once", 5 => "five_times", _ => "ten_times" })))
        {
            return Reply.Refuse("NOT_ENOUGH_GEM");
        }

        // Counted after payment, so a refused request leaves the progress towards milestones as it
        // was.
        record.Turns += times;
        record.TurnsToday += times;
        eventBoards.Gather(call.PlayerId, wheel.Id, times);

        // a wheel of former festivals costs nothing and gives nothing
        if (wheel.Price.Number("once") > 0)
            deeds.Note(player, "LuckySpin", times);
        if (wheel.Id == ClanWheel)
            deeds.Note(player, "ClanSpin", times);
        var results = new JsonArray();
        foreach (var prize in Draw(wheel.Id, call.PlayerId, times))
        {
            var isSkin = prize.ContainsKey("skinId");
            var id = prize.Text(isSkin ? "skinId" : "reward");
            var result = new JsonObject { ["reward"] = id, ["quantity"] = prize.Number("quantity"), ["index"] = prize.Number("index") };
            // Added before the skip below, so the client gets one result per turn even where there
            // is nothing to give. The same object is still completed afterwards.
            results.Add(result);

            // some seasons count their prizes themselves
            if (id == "")
                continue;
            // A haul for each prize, so that the contents of a box appear under the turn that won
            // it.
            var haul = new Haul();
            rewards.Give(player.Id, id, prize.Number("quantity"), haul);
            if (haul.HasBox)
                result["granted"] = haul.ToJson();
            if (isSkin)
                deeds.Note(player, "WheelSkin");
        }

        return results;
    }

    /// <summary>Puts another group of skins on the wheel.</summary>
    private Reply Swap(Call call)
    {
        if (Find(call) is not { } wheel)
            return Reply.Refuse("404");
        var record = Of(wheel, call.PlayerId);
        // Both limits are tested before the gems are taken. With fewer than two groups a swap
        // would change nothing, so it is refused and not charged.
        if (record.SwapsToday >= wheel.Price.Number("max_reset_skin_reward_index_each_day") || wheel.Groups.Count < 2)
            return Reply.Refuse("lucky_spin_reset_limit");
        if (!store.Of<Purse>(call.PlayerId).Spend("GM", wheel.Price.Number("reset_skin_reward_index_price")))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        record.SwapsToday++;
        record.Group = OtherGroup(record, wheel);
        record.LastSwap = calendar.Now.ToUnixTimeSeconds();
        return Reply.Done;
    }

    private Reply Take(Call call)
    {
        var milestone = call.Number("milestone");
        // The number must be exactly one of the wheel's milestones: 55 is unknown where there are
        // 50 and 100.
        if (Find(call) is not { } wheel || !wheel.Milestones.TryGetValue(milestone, out var reward))
            return Reply.Refuse("404");
        var record = Of(wheel, call.PlayerId);
        // Add tests and marks in one step, and is false for a milestone taken before. Turns must
        // be compared first, or asking too early would mark the reward as taken without paying it.
        if (record.Turns < milestone || !record.Taken.Add(milestone))
            return Reply.Refuse("CLAIM_FAILED");
        var haul = rewards.Give(call.PlayerId, reward);
        // Lists the reward as the wheel's data name it; what came out of a box goes separately
        // into granted.
        var answer = new JsonObject { ["reward_items"] = new JsonArray([.. reward.Select(part => new JsonObject { ["item_id"] = part.Key, ["quantity"] = part.Value })]) };
        if (haul.HasBox)
            answer["granted"] = haul.ToJson();
        return answer;
    }
}
