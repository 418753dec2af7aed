/*
 * Holds the state in the running game's memory against the answers the service would give now.
 * Kinds pairs the two sides for each kind of state, Facts flattens either side into paths with
 * texts, and Differences lists the paths whose texts disagree. Ask gets the service's side by
 * running entries of its call table directly, past the network and the game's own request code, so
 * the game doesn't learn anything from the comparison. The game's side is read from global
 * managers and GlobalData, so it belongs to whichever game is running. Bind stands apart and
 * prepares a clan and a couple for tests.
 */
using System.Text;
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;
using Newtonsoft.Json.Linq;

namespace Duskhollow.Road.Tests;

/// <summary>
/// Compares everything that the game believes about its player with what the service would tell a fresh start.
/// A new kind of state is one more line in <see cref="Kinds"/>. The service forgets that it was asked, so asking changes nothing.
/// </summary>
internal sealed class Beliefs(Traveller player)
{
    private const string Client = "p/ex/Client/";
    private const string Api = "v1/api/";

    /// <summary>What runs with the clock, comes over the chats' line, or is counted on this machine.</summary>
    private static readonly HashSet<string> clocks =
        ["IsOnline", "serverTime", "localTime", "nextLevel", "estimatedServerTime", "estimatedServerTimeQBT", "SecondsLeft", "secondsLeft", "isNewClaim", "reward"];

    /// <summary>
    /// Taken from the player's village once, when the object is made. The tests make it after
    /// ComeBack, with the game up.
    /// </summary>
    private readonly CallTable calls = player.Village.GetRequiredService<CallTable>();
    private readonly Store store = player.Village.GetRequiredService<Store>();

    private static DataAdmin Admin => Manager<DataAdmin>();

    private static PlayfabPlayerData Me => Admin.playerData;

    /// <summary>What differs, as "kind fact: shown, but booked". What the game hasn't asked for yet can't be wrong.</summary>
    public IReadOnlyList<string> Differences()
    {
        var found = new List<string>();
        // Null on the game's side means not loaded yet and is skipped. Kinds has worked out the
        // service's side by then, so a request that makes no sense without the game's data has to
        // be guarded there, not here.
        foreach (var (kind, believed, told) in Kinds().Where(static kind => kind.Believed is not null))
        {
            var (shown, booked) = (Facts(believed), Facts(told));
            // The union of keys also catches a fact known to one side alone, which then reads
            // "nothing" on the other. If the game shows 3000 GM and 3070 are booked, the line is
            // "money GM: 3000, but 3070".
            found.AddRange(shown.Keys.Union(booked.Keys).Where(fact => shown.GetValueOrDefault(fact) != booked.GetValueOrDefault(fact))
                .Select(fact => $"{kind}{fact}: {shown.GetValueOrDefault(fact) ?? "nothing"}, but {booked.GetValueOrDefault(fact) ?? "nothing"}"));
        }

        return found;
    }

    /// <summary>Makes the player the leader of a clan, and one of its members a partner. Without names, villagers take part.</summary>
    public static void Bind(Traveller player, Store store, params string[] others)
    {
        // Without names, up to two of the player's friends are taken. At least one has to come out
        // of this, because the first becomes the partner below.
        others = others.Length > 0 ? others : [.. store.Of<FriendBook>(player.Id).Ties.Where(static tie => tie.Value.Kind == "friend").Select(static tie => tie.Key).Take(2)];
        var (clans, players) = (player.Village.GetRequiredService<Clans>(), player.Village.GetRequiredService<Players>());
        var clan = store.Add("lanterns", new LocalService.Clan { Name = "The Lanterns", Nickname = "lamp", Badge = "badge_1", Description = "Light!", IsOpen = true, Level = 5, Gems = 20_000, News = "Soup" });
        // The player enters first and as leader, the others as elders. Each id must belong to a
        // known player.
        foreach (var id in others.Prepend(player.Id))
            clans.Enter(clan, players.Get(id)!, id == player.Id ? Clans.Leader : Clans.Elder);
        // Tests use the ids "us" and "lanterns" in their requests, so they can't be changed here
        // alone. The couple is complete only when both partners carry its id, too.
        store.Add("us", new Couple { Adam = player.Id, Eva = others[0], Name = "Us", Ring = "ring_rose", Since = DateTimeOffset.UtcNow });
        (players.Get(player.Id)!.CoupleId, players.Get(others[0])!.CoupleId) = ("us", "us");
    }

    /// <summary>
    /// Yields the pairs one by one, the game's side first. Both sides need the same property names
    /// and the same shape, since Facts compares by path; where they differ by nature, they are
    /// brought together here.
    /// </summary>
    private IEnumerable<(string Kind, object? Believed, object? Told)> Kinds()
    {
        var bag = Ask<GetUserInventoryResult>("POST", Client + "GetUserInventory") ?? new();
        // The game keeps GL and GM in fields of their own, the service among all currencies. They
        // are added to a copy, so the game's dictionary stays as it is.
        yield return ("money", new Dictionary<string, int>(Me.currencyEvent) { ["GL"] = Me.gold, ["GM"] = Me.gem }, bag.VirtualCurrency);
        // Items without remaining uses are left out, as Owned does on the game's side, and both
        // sides go through Name so that the keys meet.
        yield return ("things", Owned(), bag.Inventory!.Where(static item => item.RemainingUses > 0).ToDictionary(static item => Name(item.ItemId), static item => (int)item.RemainingUses!));
        yield return ("purchases", new { Me.totalPurchase, Me.totalPurchaseCount }, new { totalPurchase = bag.total_purchase, totalPurchaseCount = bag.total_purchase_count });
        yield return ("player", Profile(Me), Profile(Combined()));

        // One request fetches three records, and Read takes them out by key.
        var records = Ask<GetUserDataResult>("POST", Client + "GetUserReadOnlyData", new { Keys = new[] { "dailyData", "dailyQuest", "equip" }, PlayFabId = Me.playerId })!.Data;
        var (day, today) = (GlobalData.Get<DailyData>()!, Read<DailyData>("dailyData"));
        // The game holds tickets and gold with the player, the service within the day's record.
        // Day gives both the same form.
        yield return ("day", Day(day, Me.reportTicket, Me.goldBattleToday), Day(today, new() { normalTicket = today.dailyReportTicket!.remainDailyTicket, vipTicket = today.dailyReportTicket.remainVipTicket }, today.goldBattleToday!));
        yield return ("outfits", Manager<InventoryManager>().GetEquipChange(), Read<EquipRes>("equip"));
        var quests = Read<DailyQuestRes>("dailyQuest");
        // Lists are compared by position, so the service's quests need the sorting the game uses;
        // otherwise equal quests in another order would count as different.
        yield return ("quests", GlobalData.Get<QuestProgress>(), new QuestProgress { lsDailyQuest = Utilities.SortQuest(quests.lsQuestRecord ?? []), todayBigReward = quests.todayBigReward, piggyBankStatus = quests.piggyBank });

        yield return ("seasons", GlobalData.Get<List<SeasonData>>(), Ask<List<SeasonData>>("GET", Api + "battle_pass/season"));
        // The season asked for is the one the game believes in; a wrong belief about the seasons
        // themselves shows under "seasons".
        yield return ("pass", GlobalData.Get<BattlePassResponse>(), Ask<BattlePassResponse>("POST", Api + "battle_pass", new { season = Admin.GetCurrentUnlockBattlePassSeasonId() }));
        yield return ("cards", GlobalData.Get<List<MonthlyCardData>>(), Ask<MonthlyCardDataResponse>("GET", Api + "monthly_card/get_list")?.LsMonthlyData);
        // Below the level set for these offers the pair isn't yielded at all, and the service
        // isn't asked.
        if (Me.levelData.level >= Admin.clientSettingSystemData.setting.minimumLevelRequireToEnableEventIAP)
            yield return ("offers", Manager<EventIAPController>().GetListEventIAP(), Ask<List<PlayerEventIAPData>>("GET", Api + "event-iap/get-ongoing-events"));
        yield return ("wheel", GlobalData.Get<PlayerSpinData>(), Ask<PlayerSpinData>("GET", Api + "pf/roi_spinner/player-spin-data", new { spinner_id = Constant.DRAGON_SPIN }));
        yield return ("lucky turns", GlobalData.Get<SpinEndGamePlayerData>(), Ask<SpinEndGamePlayerData>("GET", Api + "spin_endgame/player-spin-progress-data"));
        yield return ("small event", GlobalData.Get<SmallEventData>(), Ask<SmallEventData>("GET", Api + "event-small/get-event"));
        yield return ("gifts", GlobalData.Get<PlayerAttractiveGiftCollection>(), Ask<PlayerAttractiveGiftCollection>("POST", Api + "pf/player/get_attractive_gift", new { player_id = Me.playerId }));

        // Keyed by the friend's id, so the order of the two lists doesn't matter.
        yield return ("friends", Manager<FriendManager>().LsFriend.ToDictionary(static friend => friend.Info.FriendPlayFabId, static friend => friend.Info), Ask<GetFriendsListResult>("POST", Client + "GetFriendsList")!.Friends!.ToDictionary(static friend => friend!.FriendPlayFabId));

        // The game keeps just a number, so the letters are counted. The count covers the first
        // page of 50, which is enough as long as a test sends fewer.
        yield return ("letters", new { Count = DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) }, new { Ask<JArray>("GET", Api + "pf/player/list-mail", new { page_index = 0, page_size = 50 })!.Count });
        yield return ("rank", Admin.IsRankEnabled() ? Admin.playerRank.player_rank : null, Ask<Rank.FullRankData>("GET", Api + "rank/active-season", new { language_server = DataAdmin.ServerCode })?.player_rank);
        yield return ("first days", day.dictOngoingNewComerPlayerEventData, Ask<Dictionary<string, NewComerPlayerEventData>>("GET", Api + "event-new-comer/get-ongoing-player-event-data"));
        yield return ("events", GlobalData.Get<List<EventMenuData>>(), Events());
        // The request needs the id of the board the game has loaded, so without a board there is
        // nothing to ask.
        if (GlobalData.Get<BigEventData>() is { } board)
            yield return ("dice board", board, Ask<BigEventData>("POST", Api + "event-big/get-event", new { event_id = board.eventId }));

        var (clans, couples) = (Manager<ClanWorld>(), Manager<CoupleController>());
        // Compared even when the game has no clan: an empty id makes no fact, so two empty ids
        // agree, while a clan the player has left or not noticed shows up.
        yield return ("clan id", new { clans.MyClanId }, new { MyClanId = Combined().clanData.clanId });
        yield return ("clan", clans.clanInfo, clans.clanInfo is null ? null : Ask<GetClanData>("GET", Api + "pf/clan/my-clan-info")?.clan);
        // An empty list is turned into null and so counts as not loaded. The service's members
        // pass through the game's own conversion to get the same type.
        yield return ("clan's members", clans.clanMembers.Count == 0 ? null : clans.clanMembers, clans.clanMembers.Count == 0 ? null : clans.ConvertClanMember(Ask<ClanMembersResponse>("GET", Api + "pf/clan/Group/PlayerInfo")?.members ?? []));
        yield return ("clan's day", clans.MyClanId == "" ? null : GlobalData.Get<PlayerClanDailyData>(), clans.MyClanId == "" ? null : Ask<GetMyClanDailyQuestResponse>("GET", Api + "pf/clan/my-clan-quest")?.playerClanDailyData);
        yield return ("couple id", new { couples.CoupleId }, new { CoupleId = Combined().playerCoupleData.coupleId });
        // Asks for the couple whose profile the game holds; whether it is the right couple is
        // settled by "couple id".
        yield return ("couple", couples.coupleProfileData, couples.coupleProfileData is { } couple ? Ask<CoupleProfileData>("GET", Api + "pf/couple/get-couple", new { couple_id = couple.coupleId }) : null);
        yield return ("couple's day", couples.playerCoupleDailyData is { lsCoupleDailyQuest.Count: > 0 } tasks ? tasks : null, Ask<PlayerCoupleDailyData>("GET", Api + "pf/couple/get-daily-data"));
        yield return ("proposals", couples.lsCoupleRequest, Ask<List<CoupleRequestData>>("GET", Api + "pf/couple/get-requests", new { request_type = "proposal" }));

        List<EventMenuData>? Events()
        {
            var all = Ask<List<EventMenuData>>("GET", Api + "events");
            // Each event that is running is asked for again by its id, and the player's part is
            // taken from that answer. The path is the pattern as it stands in the call table; the
            // id travels in the body.
            foreach (var running in all!.Where(static data => data.status))
                running.eventPlayerData = Ask<EventMenuData>("GET", Api + "events/{id}", new { id = running.eventId })!.eventPlayerData;
            return all;
        }

        // The value of a record is itself JSON text and is parsed a second time. The key has to be
        // one of those requested above.
        T Read<T>(string key)
            where T : class => Utilities.DeserializeObject<T>(records[key].Value)!;
    }

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();

    // the game has its own name for some boxes
    private static string Name(string id) => id.ToLowerInvariant().Replace("iap", "giftbox", StringComparison.Ordinal);

    private static Dictionary<string, int> Owned()
    {
        // Inventory and bag are joined under one spelling. The bag is written second, so its
        // quantity stands where both know a thing, and things with nothing left are dropped at the
        // end.
        var owned = new Dictionary<string, int>();
        foreach (var (id, count) in GlobalData.Get<InventoryData>() ?? [])
            owned[Name(id)] = count;
        foreach (var item in (GlobalData.Get<BagData>() ?? []).Values.SelectMany(static things => things))
            owned[Name(item.Key)] = item.Value.quantity;
        return owned.Where(static item => item.Value > 0).ToDictionary();
    }

    private static object Day(DailyData day, PlayfabPlayerReportTicket? tickets, GoldBattleToday gold) =>
        new { day.gemRewardAdsRemain, day.lsSkinOffer, day.seasonAttendance, tickets, gold };

    private PlayfabPlayerData Combined()
    {
        // The service's answer goes through the game's own reader, which yields the same type as
        // the player's data. The flag is noted before and compared afterwards, to make sure that
        // this reading hasn't changed what the game shows.
        var deal = Admin.IsShowDeal;
        var answer = Ask<GetPlayerCombinedInfoResult>("POST", Client + "GetPlayerCombinedInfo", new { PlayFabId = Me.playerId, InfoRequestParameters = new { } })!;
        var told = Manager<PlayfabManager>().PlayerService.GetPlayfabPlayerDataFromCombinedInfo(answer.InfoResultPayload)!;
        Assert.Equal(Admin.IsShowDeal, deal);
        return told;
    }

    // the rest is told elsewhere
    private static object Profile(PlayfabPlayerData data) => new
    {
        data.displayName, data.trophy, data.battleStatData, data.clanData, data.levelData, data.vipData, data.playerCoupleData, data.avatar, data.ingameEffect, data.masteryPoint,
        data.completedAction, data.playByServer, data.attractiveGiftData, data.nicknameData, data.profileTag, data.charm, data.isHasAttractiveCrown, data.isHasShowRatingPopup, data.isPrivateInfoInMatch,
    };

    private T? Ask<T>(string verb, string path, object? body = null)
        where T : class
    {
        // The body passes through the game's serializer, so names are spelled as in a real
        // request. Without a body the call gets an empty object.
        var call = new Call(body is null ? [] : JsonNode.Parse(Utilities.SerializeObject(body))!.AsObject(), Me.playerId, "", "", "");
        // Single throws if no entry or more than one fits, so a mistyped path fails loudly instead
        // of looking like an empty answer.
        var entry = calls.Entries.Single(entry => entry.Verb == verb && entry.Path == path);
        byte[] answer = [];
        // The answer leaves through the captured variable, because the work's return value is
        // needed for something else: the second function hands on its false, so that nothing done
        // while answering is kept.
        Task.Run(() => store.Run(
            () =>
            {
                answer = Gateway.Write(entry.Run(call)).Body;
                return false;
            },
            static kept => kept)).Wait();
        // Answers come wrapped, and the caller gets the data inside, or null if there is none.
        return Utilities.DeserializeObject<ServerResponseData<T>>(Encoding.UTF8.GetString(answer))?.data;
    }

    private static Dictionary<string, string> Facts(object? record)
    {
        // Each step adds a space and a name or index to the path, so the count of the second
        // friend in a list would be " 1 count". A null record gives no facts.
        var facts = new Dictionary<string, string>();
        if (record is not null)
            Add("", JToken.FromObject(record));
        return facts;

        void Add(string path, JToken token)
        {
            switch (token)
            {
                case JObject thing:
                    // Names that run with the clock are left out at any depth, together with
                    // everything beneath them.
                    foreach (var part in thing.Properties().Where(static part => !clocks.Contains(part.Name)))
                        Add($"{path} {part.Name}", part.Value);
                    break;
                case JArray list:
                    // The index is part of the path, so order counts: one element put in front
                    // shifts all that follow and makes them differ.
                    for (var i = 0; i < list.Count; i++)
                        Add($"{path} {i}", list[i]);
                    break;
                // These values make no fact, so a side that writes them agrees with one that
                // leaves them out. Empty objects and lists vanish as well, as they have no parts
                // to add.
                case JValue { Value: null or "" or 0L or 0d or false }:
                    break;
                default:
                    // Values are compared as text, so the number 5 and the string "5" are equal
                    // here.
                    facts[path] = token.ToString();
                    break;
            }
        }
    }
}
