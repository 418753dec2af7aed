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

    /// <summary>What runs with the clock, or is counted on this machine.</summary>
    private static readonly HashSet<string> clocks =
        ["serverTime", "localTime", "estimatedServerTime", "estimatedServerTimeQBT", "SecondsLeft", "secondsLeft", "isNewClaim", "reward"];

    private readonly CallTable calls = player.Village.GetRequiredService<CallTable>();
    private readonly Store store = player.Village.GetRequiredService<Store>();

    private static DataAdmin Admin => Manager<DataAdmin>();

    private static PlayfabPlayerData Me => Admin.playerData;

    /// <summary>What differs, as "kind fact: shown, but booked".</summary>
    public IReadOnlyList<string> Differences()
    {
        var found = new List<string>();
        foreach (var (kind, believed, told) in Kinds())
        {
            var (shown, booked) = (Facts(believed), Facts(told));
            found.AddRange(shown.Keys.Union(booked.Keys).Where(fact => shown.GetValueOrDefault(fact) != booked.GetValueOrDefault(fact))
                .Select(fact => $"{kind}{fact}: {shown.GetValueOrDefault(fact) ?? "nothing"}, but {booked.GetValueOrDefault(fact) ?? "nothing"}"));
        }

        return found;
    }

    private IEnumerable<(string Kind, object? Believed, object? Told)> Kinds()
    {
        var bag = Ask<GetUserInventoryResult>("POST", Client + "GetUserInventory") ?? new();
        yield return ("money", new Dictionary<string, int>(Me.currencyEvent) { ["GL"] = Me.gold, ["GM"] = Me.gem }, bag.VirtualCurrency);
        yield return ("things", Owned(), bag.Inventory!.Where(static item => item.RemainingUses > 0).ToDictionary(static item => item.ItemId.ToLowerInvariant(), static item => (int)item.RemainingUses!));
        yield return ("purchases", new { Me.totalPurchase, Me.totalPurchaseCount }, new { totalPurchase = bag.total_purchase, totalPurchaseCount = bag.total_purchase_count });
        yield return ("player", Profile(Me), Profile(Combined()));

        var records = Ask<GetUserDataResult>("POST", Client + "GetUserReadOnlyData", new { Keys = new[] { "dailyData", "dailyQuest", "equip" }, PlayFabId = Me.playerId })!.Data;
        var (day, today) = (GlobalData.Get<DailyData>()!, Read<DailyData>("dailyData"));
        yield return ("day", Day(day, Me.reportTicket, Me.goldBattleToday), Day(today, new() { normalTicket = today.dailyReportTicket!.remainDailyTicket, vipTicket = today.dailyReportTicket.remainVipTicket }, today.goldBattleToday!));
        yield return ("outfits", Manager<InventoryManager>().GetEquipChange(), Read<EquipRes>("equip"));
        var quests = Read<DailyQuestRes>("dailyQuest");
        yield return ("quests", GlobalData.Get<QuestProgress>(), new QuestProgress { lsDailyQuest = Utilities.SortQuest(quests.lsQuestRecord ?? []), todayBigReward = quests.todayBigReward, piggyBankStatus = quests.piggyBank });

        yield return ("seasons", GlobalData.Get<List<SeasonData>>(), Ask<List<SeasonData>>("GET", Api + "battle_pass/season"));
        yield return ("pass", GlobalData.Get<BattlePassResponse>(), Ask<BattlePassResponse>("POST", Api + "battle_pass", new { season = Admin.GetCurrentUnlockBattlePassSeasonId() }));
        yield return ("cards", GlobalData.Get<List<MonthlyCardData>>(), Ask<MonthlyCardDataResponse>("GET", Api + "monthly_card/get_list")?.LsMonthlyData);
        yield return ("offers", Manager<EventIAPController>().GetListEventIAP(), Ask<List<PlayerEventIAPData>>("GET", Api + "event-iap/get-ongoing-events"));
        yield return ("wheel", GlobalData.Get<PlayerSpinData>(), Ask<PlayerSpinData>("GET", Api + "pf/roi_spinner/player-spin-data", new { spinner_id = Constant.DRAGON_SPIN }));
        yield return ("lucky turns", GlobalData.Get<SpinEndGamePlayerData>(), Ask<SpinEndGamePlayerData>("GET", Api + "spin_endgame/player-spin-progress-data"));
        yield return ("small event", GlobalData.Get<SmallEventData>(), Ask<SmallEventData>("GET", Api + "event-small/get-event"));
        yield return ("gifts", GlobalData.Get<PlayerAttractiveGiftCollection>(), Ask<PlayerAttractiveGiftCollection>("POST", Api + "pf/player/get_attractive_gift", new { player_id = Me.playerId }));

        yield return ("friends", Manager<FriendManager>().LsFriend.ToDictionary(static friend => friend.Info.FriendPlayFabId, static friend => friend.Info), Ask<GetFriendsListResult>("POST", Client + "GetFriendsList")!.Friends!.ToDictionary(static friend => friend!.FriendPlayFabId));

        T Read<T>(string key)
            where T : class => Utilities.DeserializeObject<T>(records[key].Value)!;
    }

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();

    private static Dictionary<string, int> Owned()
    {
        var owned = new Dictionary<string, int>();
        foreach (var (id, count) in GlobalData.Get<InventoryData>() ?? [])
            owned[id.ToLowerInvariant()] = count;
        foreach (var item in (GlobalData.Get<BagData>() ?? []).Values.SelectMany(static things => things))
            owned[item.Key.ToLowerInvariant()] = item.Value.quantity;
        return owned.Where(static item => item.Value > 0).ToDictionary();
    }

    private static object Day(DailyData day, PlayfabPlayerReportTicket? tickets, GoldBattleToday gold) =>
        new { day.gemRewardAdsRemain, day.lsSkinOffer, day.seasonAttendance, tickets, gold };

    private PlayfabPlayerData Combined()
    {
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
        var call = new Call(body is null ? [] : JsonNode.Parse(Utilities.SerializeObject(body))!.AsObject(), Me.playerId, "", "", "");
        var entry = calls.Entries.Single(entry => entry.Verb == verb && entry.Path == path);
        byte[] answer = [];
        Task.Run(() => store.Run(
            () =>
            {
                answer = Gateway.Write(entry.Run(call)).Body;
                return false;
            },
            static kept => kept)).Wait();
        return Utilities.DeserializeObject<ServerResponseData<T>>(Encoding.UTF8.GetString(answer))?.data;
    }

    private static Dictionary<string, string> Facts(object? record)
    {
        var facts = new Dictionary<string, string>();
        if (record is not null)
            Add("", JToken.FromObject(record));
        return facts;

        void Add(string path, JToken token)
        {
            switch (token)
            {
                case JObject thing:
                    foreach (var part in thing.Properties().Where(static part => !clocks.Contains(part.Name)))
                        Add($"{path} {part.Name}", part.Value);
                    break;
                case JArray list:
                    for (var i = 0; i < list.Count; i++)
                        Add($"{path} {i}", list[i]);
                    break;
                case JValue { Value: null or "" or 0L or 0d or false }:
                    break;
                default:
                    facts[path] = token.ToString();
                    break;
            }
        }
    }
}
