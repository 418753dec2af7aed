/*
 * Keeps the clans up to date and books what their members earn for them. Nothing runs on a timer:
 * Find calls Turn, which drops expired items, begins a new day or week where due and lets
 * villagers catch up on their activity, so callers that need current figures come through Find or
 * Of. Deeds and match results arrive through Note and Played and end in Change, which replaces a
 * member's entry in the clan. Activity passes through AddActivity, which raises the clan's and the
 * member's counters together and posts chests for milestones. Tell, AddTo and DayOf turn that
 * state into JSON for answers.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The clans of the village. A few of them belong to villagers and take new members.</summary>
internal sealed partial class Clans(
    Store store,
    Players players,
    Villagers villagers,
    GameData data,
    Post post,
    Notices notices,
    Today today,
    Calendar calendar) : IDeedWatcher, IMatchWatcher, IMatchBonus, IFactSource, IDailyPart, IFarewell, ICounted
{
    public const string DefaultFrame = "frame_clan_default";

    /// <summary>
    /// Book cuts the fund's history to this many entries, the newest first.
    /// </summary>
    private const int FundShown = 100;

    /// <summary>So many weeks and months in which somebody looked are remembered, until their prizes have gone out.</summary>
    private const int PeriodsKept = 8;

    /// <summary>
    /// These words are used both as arguments to Boards.Period and as the beginnings of the keys in
    /// Clan.Periods, so changing one would orphan the stored entries.
    /// </summary>
    private static readonly string[] Lengths = ["week", "month"];

    /// <summary>Which of the day's clan quests a deed counts for.</summary>
    private static readonly Dictionary<string, string> QuestOf = new()
    {
        ["WinAny"] = "clan_quest_win_match",
        ["PlayMatch"] = "clan_quest_play_match",
        ["ChatInClan"] = "clan_quest_chat",
        ["ClanSpin"] = "clan_quest_spin",
        ["DailyQuest"] = "clan_quest_daily_quests",
    };

    /// <summary>
    /// Clans as they are stored: unlike Find, this does not call Turn, so their day and week may be
    /// old.
    /// </summary>
    public IEnumerable<Clan> All => store.All<Clan>();

    /// <summary>
    /// The tables that Rows reads. A JSON node can have only one parent, so a row must be cloned
    /// before it is put into an answer; DayOf takes single values out instead.
    /// </summary>
    public JsonObject Quests { get; } = (JsonObject)data.Title("clan_quest_setting_v2");

    /// <summary>Founds the villagers' clans in a new village.</summary>
    public void FoundFirst()
    {
        // One existing clan is enough to skip the founding, so a later call adds nothing.
        if (store.All<Clan>().Count > 0)
            return;
        var plans = data.Service("clans").AsArray().OfType<JsonObject>().ToList();
        var people = villagers.Ids.ToList();
        for (var i = 0; i < plans.Count; i++)
        {
            var plan = plans[i];
            // The week is set one back so that the first Turn sees a new week and can award a
            // badge for WeekPoints. A plan of level 4 starts with 10000 activity and 1400 points
            // for the week. The level must be at least 1, because the level table is indexed by
            // level minus one.
            var clan = store.Add($"clan{i + 1}", new Clan
            {
                Name = plan.Text("name"),
                Nickname = plan.Text("nickname"),
                Badge = plan.Text("badge"),
                Avatar = $"avatar_clan_{(i % 8) + 1}",
                News = plan.Text("news"),
                Description = plan.Text("description"),
                TrophyRequired = plan.Number("trophy"),
                IsOpen = plan.Flag("is_open"),
                Level = plan.Number("level"),
                Gems = plan.Number("gems"),
                ActivePoints = plan.Number("level") * 2500,
                Week = Boards.Period("week", calendar.Today) - 1,
                WeekPoints = plan.Number("level") * 350,
                LevelPoints = data.ClanLevels[plan.Number("level") - 1].ActivePointRequired,
            });
            // Deals the villagers out in turn: with 4 plans, the first clan gets places 0, 4, 8
            // and so on.
            foreach (var id in people.Where((_, place) => place % plans.Count == i))
            {
                // The role follows from how many are in already: the first becomes admin, the next
                // two elders, the rest members.
                clan.Members[id] = new ClanMember(clan.Members.Count switch { 0 => "admins", < 3 => "elders", _ => "members" })
                {
                    ActivePoints = Villagers.Number(id, 1) % 900,
                    Donated = Villagers.Number(id, 2) % 300,
                };
                // Membership is held twice, in the clan's Members and in the player's ClanId, and
                // both must agree: Of goes by the ClanId, and AddTo then expects the entry in
                // Members.
                players.Get(id)!.ClanId = clan.Id;
            }
        }
    }

    /// <summary>
    /// Gives null for an empty or unknown id. Finding a clan also changes it, since Turn runs
    /// first; code that must only read uses the store directly, as CountFor does.
    /// </summary>
    public Clan? Find(string clanId)
    {
        if (clanId.Length == 0 || store.Find<Clan>(clanId) is not { } clan)
            return null;
        Turn(clan);
        return clan;
    }

    public Clan? Of(Player player) => Find(player.ClanId);

    /// <summary>
    /// Reads with Look and not Find, so that counting does not begin a new day for the clan. A
    /// player without a clan yields an empty list.
    /// </summary>
    public IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId) =>
        players.Get(playerId) is { ClanId: { Length: > 0 } id } && store.Look<Clan>(id) is var clan
            ? [("CG", clan.Gems, clan.PaidGems), ("active_point", clan.ActivePoints, 0)] : [];

    /// <summary>
    /// Matches by level number and not by position; a level without an entry in the table throws.
    /// </summary>
    public ClanLevel Rule(Clan clan) => data.ClanLevels.First(level => level.Level == clan.Level);

    /// <summary>Moves gems into or out of the fund; false when there aren't enough, or when it can't hold them.</summary>
    public bool Book(Clan clan, string playerId, string from, int gems)
    {
        // The sum is made in long because an int would wrap: 2147483600 + 100 would turn negative.
        // Nothing has been changed yet when this refuses.
        if ((long)clan.Gems + gems is < 0 or > int.MaxValue)
            return false;
        clan.Gems += gems;
        clan.Fund.Insert(0, new FundEntry(playerId, from, gems, calendar.Now));
        // With 101 entries this removes one from index 100; with 40 it becomes RemoveRange(40, 0),
        // which does nothing.
        clan.Fund.RemoveRange(Math.Min(clan.Fund.Count, FundShown), Math.Max(0, clan.Fund.Count - FundShown));
        // Only gems paid in count as a member's donation; taking gems out leaves his figures
        // alone.
        if (gems > 0)
            Change(clan, playerId, member => member with { WeekGems = member.WeekGems + gems, DayGems = member.DayGems + gems, Donated = member.Donated + gems });
        return true;
    }

    /// <summary>Adds activity. A new weekly milestone brings every member a chest.</summary>
    public void AddActivity(Clan clan, string playerId, int points)
    {
        // Kept from before the addition, to tell below which milestones this very step has
        // crossed.
        var before = clan.WeekPoints;
        clan.ActivePoints += points;
        clan.WeekPoints += points;
        clan.DayPoints += points;
        // Progress stops at what the current level requires, but is not lowered if it is already
        // beyond. With 1000 required, 900 + 300 gives 1000, 200 + 300 gives 500, and 1100 stays
        // 1100.
        clan.LevelPoints = Math.Min(Math.Max(clan.LevelPoints, Rule(clan).ActivePointRequired), clan.LevelPoints + points);
        Change(clan, playerId, member => member with
        {
            ActivePoints = member.ActivePoints + points,
            WeekPoints = member.WeekPoints + points,
            DayPoints = member.DayPoints + points,
        });
        foreach (var length in Lengths)
        {
            // The period comes from the clan's own day and not from the calendar, so shares that
            // BeginDay makes up for an earlier day land in that day's week and month.
            var key = $"{length} {Boards.Period(length, clan.Day)}";
            var done = clan.Periods.GetValueOrDefault(key) ?? (clan.Periods[key] = []);
            done[playerId] = done.GetValueOrDefault(playerId) + points;
        }

        // Going from 900 to 1150 crosses a milestone at 1000 once; the next addition starts at
        // 1150 and no longer matches. A large step can cross several.
        foreach (var milestone in data.Clans.LsWeeklyMilestoneReward.Where(milestone =>
            before < milestone.ActivePointRequired && milestone.ActivePointRequired <= clan.WeekPoints))
        {
            foreach (var chest in milestone.LsReward)
                SendChest(clan, chest.RewardId, chest.Quantity, "CLAN_CHEST_MESSAGE");
        }
    }

    /// <summary>Sends every member a chest by post.</summary>
    /// <param name="sender">Whose words <paramref name="message"/> is; null for a key.</param>
    public void SendChest(Clan clan, string chest, int quantity, string message, Player? sender = null)
    {
        // Quantity and days are both multiplied: 2 chests with a part of 3 items for 2 days make 6
        // items for 4 days.
        var parts = data.Economy.Clan.Chests[chest].Select(part => new Reward(part.ItemId, part.Quantity * quantity, part.Days * quantity)).ToList();
        // Villagers are left out, as are ids for which no player is found.
        foreach (var id in clan.Members.Keys.Where(id => players.Get(id) is { IsVillager: false }))
            post.Send(id, LetterKind.ClanChest, chest, message, [new JsonObject { ["rewardType"] = (int)LetterKind.ClanChest, ["itemID"] = chest, ["quantity"] = quantity }], parts, sender);
    }

    /// <summary>Gives the clan what somebody has won for it. A support pack brings its activity at once.</summary>
    public void Receive(Clan clan, string playerId, string reward, int quantity, int days = 0)
    {
        // Gems and activity go through Book and AddActivity so that the member is credited too;
        // whatever is not a support pack either becomes an item of the clan.
        if (reward == "CG")
            Book(clan, playerId, "CLAN_SPIN_REWARD", quantity);
        else if (reward == "active_point")
            AddActivity(clan, playerId, quantity);
        else if (SupportPack(reward) is { } pack)
            AddActivity(clan, playerId, pack.ActivePoint * quantity);
        else
            AddItem(clan, reward, quantity, days);
    }

    /// <summary>Whether a member may still buy support packs today.</summary>
    public bool TakesSupport(Clan clan, string playerId) => clan.Members[playerId].DayPoints < data.Clans.MaxDailySupportActivePointPerMember;

    public SupportPack? SupportPack(string id) => data.Clans.LsClanGift.FirstOrDefault(pack => pack.GiftClanId == id);

    public void AddItem(Clan clan, string itemId, int quantity, int days) =>
        clan.Items[itemId] = Stock.Add(clan.Items.GetValueOrDefault(itemId), quantity, calendar.Now, days);

    public void Note(Player player, string deed, int times, string detail)
    {
        // Deeds that are missing from QuestOf are ignored before the clan is looked up.
        if (QuestOf.GetValueOrDefault(deed) is { } quest && Of(player) is { } clan)
            Advance(clan, player.Id, quest, times);
    }

    public void Played(Player player, MatchOutcome outcome)
    {
        if (Of(player) is not { } clan)
            return;
        // Counts once per match, however many of the others are in the clan.
        if (outcome.Others.Any(clan.Members.ContainsKey))
            Advance(clan, player.Id, "clan_quest_play_together", 1);
        // A win is tested before a draw, and whatever is neither counts as a loss.
        var trophies = data.Economy.Match.TrophyOf(outcome.Mode, outcome.Won ? "Winner" : outcome.Drawn ? "Draw" : "Loser");
        AdvanceTogether(clan, outcome.Won ? 1 : 0, 1, trophies);
        Advance(clan, player.Id, "clan_quest_earn_trophy", trophies);
        Change(clan, player.Id, member => member with { WeekTrophies = member.WeekTrophies + trophies, DayTrophies = member.DayTrophies + trophies });
    }

    /// <summary>What a level has brought a role stays on the higher ones.</summary>
    public double MoreGold(Player player, RoleCode role) => Of(player) is not { } clan ? 0
        : data.ClanLevels.Where(level => level.Level <= clan.Level && level.RoleBonusGold == role.ToString()).Sum(static level => level.BonusGold);

    /// <summary>
    /// The cast cuts off the fraction: a bonus of 0.25 gives 250, one of 0.0019 gives 1.
    /// </summary>
    public int MoreGoldADay(Player player) => Of(player) is { } clan ? (int)(1000 * Rule(clan).BonusMaxDailyGold) : 0;

    public void Tell(Facts facts)
    {
        if (Of(facts.Player) is { } clan)
        {
            facts.More["ClanInfo"] = new JsonObject
            {
                ["ClanId"] = clan.Id,
                ["ClanName"] = clan.Name,
                ["ClanLevel"] = clan.Level,
                ["Role"] = clan.Members.GetValueOrDefault(facts.Player.Id)?.Role,
                ["Rank"] = RankOf(clan),
                ["CurrentAvatar"] = clan.Picture,
                ["Frame"] = clan.Frame,
                ["LsTag"] = new JsonArray([.. clan.Tags.Select(tag => (JsonNode)tag)]),
                ["LsBadge"] = BadgesOf(clan),
            };
        }
    }

    public void AddTo(JsonObject answer, Player player)
    {
        if (Of(player) is { } clan)
        {
            // Throws if the player's ClanId names a clan that has no entry for him.
            var member = clan.Members[player.Id];
            answer["playerClanDailyData"] = DayOf(clan, player.Id);
            answer["playerClanWeeklyData"] = new JsonObject { ["earned_active_point"] = member.WeekPoints, ["donate_gem_clan"] = member.WeekGems };
        }
    }

    /// <summary>What a member has done for the clan today.</summary>
    public JsonObject DayOf(Clan clan, string playerId)
    {
        var member = clan.Members[playerId];
        // The player must be a member. The quest for spinning is left out until the clan has
        // reached UnlockSpinLevel. The offer's status is 2 once bought, 1 when enough quest points
        // are gathered, else 0.
        return new JsonObject
        {
            ["earned_active_point"] = member.DayPoints,
            ["ls_clan_quest"] = new JsonArray([.. Rows("ls_clan_daily_quest")
                .Where(quest => clan.Level >= data.Clans.UnlockSpinLevel || quest.Text("quest_id") != QuestOf["ClanSpin"])
                .Select(quest =>
                {
                    var id = quest.Text("quest_id");
                    // The stored count may run past the goal, so it is capped here: 5 of 3 is
                    // shown as 3.
                    var progress = Math.Min(quest.Number("quantity"), member.Quests.GetValueOrDefault(id));
                    return new JsonObject
                    {
                        ["quest_id"] = id,
                        ["progress"] = progress,
                        ["status"] = Status(member.Taken.Contains(id), progress >= quest.Number("quantity")),
                    };
                })]),
            ["progress_reward"] = new JsonObject
            {
                ["earned_active_point_by_quest"] = member.DayQuestPoints,
                ["ls_progress_reward"] = new JsonArray([.. Rows("ls_clan_daily_quest_progress_reward").Select(box => new JsonObject
                {
                    ["reward_id"] = box.Text("box_id"),
                    ["status"] = Status(member.Taken.Contains(box.Text("box_id")), member.DayQuestPoints >= box.Number("active_point_required")),
                })]),
            },
            ["daily_offer_data"] = new JsonObject
            {
                ["offer_pack_id"] = OfferOfToday.Text("pack_id"),
                ["status"] = member.HasBoughtOffer ? 2 : member.DayQuestPoints >= Quests.Number("active_point_to_unlock_offer_pack") ? 1 : 0,
            },
        };

        // Taken is tested first, because a claimed reward still meets its condition.
        static string Status(bool isTaken, bool isDone) => isTaken ? "Claimed" : isDone ? "Completed" : "InProgress";
    }

    /// <summary>
    /// The packs take turns by day: with 3 packs, day 10 shows the one at index 1. An empty table
    /// would divide by zero.
    /// </summary>
    public JsonObject OfferOfToday => Rows("ls_offer_pack").ElementAt(calendar.Today % Rows("ls_offer_pack").Count());

    public IEnumerable<JsonObject> Rows(string table) => Quests[table]!.AsArray().OfType<JsonObject>();

    /// <summary>
    /// Turn removes an expired badge from Items but not from Badges, so the filter is what hides
    /// it.
    /// </summary>
    public static JsonArray BadgesOf(Clan clan) => new([.. clan.Badges
        .Where(badge => clan.Items.ContainsKey(badge.Key))
        .Select(static badge => new JsonObject { ["badge_id"] = badge.Key, ["badge_description"] = badge.Value })]);

    /// <summary>
    /// The entry is replaced by what the function returns, so a member held from before the call is
    /// out of date. Ids that are not in the clan are passed over silently.
    /// </summary>
    public void Change(Clan clan, string playerId, Func<ClanMember, ClanMember> change)
    {
        if (clan.Members.TryGetValue(playerId, out var member))
            clan.Members[playerId] = change(member);
    }

    /// <summary>
    /// The dictionary is copied because "with" would share it between the old and the new entry.
    /// </summary>
    private void Advance(Clan clan, string playerId, string quest, int times) =>
        Change(clan, playerId, member => member with { Quests = new Dictionary<string, int>(member.Quests) { [quest] = member.Quests.GetValueOrDefault(quest) + times } });

    /// <summary>Takes away what has run out, and begins the new day and the new week. A good week earns the clan a badge for the next one.</summary>
    private void Turn(Clan clan)
    {
        // Copied to a list because the loop removes from Items. A tag or frame in use goes with
        // its item, and the frame falls back to the default.
        foreach (var (id, _) in clan.Items.Where(item => item.Value.Ends <= calendar.Now).ToList())
        {
            clan.Items.Remove(id);
            clan.Tags.Remove(id);
            clan.Frame = clan.Frame == id ? DefaultFrame : clan.Frame;
        }

        // Must come before today's shares, which are measured against the clan's Day and
        // DayPoints.
        if (clan.Day != calendar.Today)
            BeginDay(clan);
        DoShares(clan, villagers.DoneToday);
    }

    private void BeginDay(Clan clan)
    {
        // what the villagers had still to do on the last day on which somebody looked
        if (clan.Day > 0)
            DoShares(clan, static (_, whole) => whole);
        // Compared only after the old day's shares are in, so that they still count towards the
        // old week's badge.
        var week = Boards.Period("week", calendar.Today);
        if (clan.Week != week)
        {
            // Takes the last badge whose requirement is met, which is the best one only while the
            // table rises.
            var badge = data.Clans.LsWeeklyClanBadgeReward.LastOrDefault(badge => badge.ActivePointRequired <= clan.WeekPoints);
            if (badge is not null)
                AddItem(clan, badge.ClanBadgeId, 1, badge.Day);
            (clan.Week, clan.WeekPoints) = (week, 0);
            foreach (var (id, member) in clan.Members.ToList())
                clan.Members[id] = member with { WeekGems = 0, WeekPoints = 0, WeekTrophies = 0 };
        }

        foreach (var length in Lengths)
        {
            // The two lengths are pruned separately, so many weeks cannot push out the months.
            foreach (var key in clan.Periods.Keys
                .Where(key => key.StartsWith(length, StringComparison.Ordinal))
                .OrderByDescending(key => NumberOf(key, length))
                .Skip(PeriodsKept)
                .ToList())
                clan.Periods.Remove(key);
        }

        (clan.Day, clan.DayPoints, clan.TurnsToday) = (calendar.Today, 0, 0);
        // Starts every member afresh for the day; emptying Taken is what lets the same quests and
        // boxes be claimed again.
        foreach (var (id, member) in clan.Members.ToList())
            clan.Members[id] = member with
            {
                DayGems = 0,
                DayPoints = 0,
                DayTrophies = 0,
                DayQuestPoints = 0,
                TurnsToday = 0,
                HasBoughtOffer = false,
                Quests = [],
                Taken = [],
            };
    }

    /// <summary>The villagers among the members do their share of a day.</summary>
    /// <param name="done">How much of it a villager has done by now.</param>
    private void DoShares(Clan clan, Func<string, int, int> done)
    {
        // A villager's whole share is his number for the day modulo 25, so at most 24. Only the
        // difference to his DayPoints is added, which makes repeated calls harmless: with 11 done
        // by now and 7 booked, 4 are added, and a second look adds none. This needs
        // Villagers.Number to give the same result for the same id and day.
        foreach (var id in clan.Members.Keys.Where(villagers.Knows).ToList())
            if (done(id, Villagers.Number(id, clan.Day) % 25) - clan.Members[id].DayPoints is > 0 and var due)
                AddActivity(clan, id, due);
    }
}
