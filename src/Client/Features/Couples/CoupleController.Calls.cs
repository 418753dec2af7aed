/*
 * Carries the couple's dealings with the service: proposals, profile, quests, gifts, parting and
 * making up. Most methods send the request first and change the local copy only when it succeeded,
 * so that a failure leaves the known state as it was. The own profile goes through Keep, which
 * also notes the time and forgets the boards; profile and gifts are then served from memory while
 * IsFresh allows it. ReadAnew drops those times, reads again and posts a signal for the screens.
 */
namespace Duskhollow;

// proposals, the couple's profile, its quests and its gifts
public sealed partial class CoupleController
{
    private const string TAG = nameof(CoupleController);

    [Manager] private InventoryManager _inventoryManager = null!;
    /// <summary>
    /// Null means never read or no longer valid; IsFresh then answers false and the next request
    /// goes to the service.
    /// </summary>
    private double? _lastGetMyCoupleDataTime;
    private double? _lastGetCoupleGiftCollection;

    /// <summary>The own couple, as last read.</summary>
    public CoupleProfileData? coupleProfileData { get; private set; }

    /// <summary>Proposals that came and those that were sent.</summary>
    public List<CoupleRequestData> lsCoupleRequest { get; private set; } = [];

    public PlayerCoupleDailyData? playerCoupleDailyData { get; private set; } = new();

    /// <summary>Gifts that the own couple has received.</summary>
    public CoupleGiftCollectionData? coupleGiftCollectionData { get; private set; } = new();

    private PlayfabApiService Api => Playfab.ApiService;

    /// <summary>
    /// Looked up at each use, so settings that are replaced take effect at once.
    /// </summary>
    private CoupleClientSetting Client => Admin.clientSettingSystemData.setting.technicalSetting.coupleClientSetting;

    /// <summary>
    /// A running clock for measuring ages. It is only compared with earlier values of itself, not
    /// with the server's timestamps.
    /// </summary>
    private static double Now => Game.Current.Real.Time;

    /// <summary>Reads the proposals anew. False when they can't be had.</summary>
    public async Task<bool> GetCoupleRequestsFromServer(string requestType)
    {
        var response = await Api.GetCoupleRequests(requestType);
        // A failure keeps the old list, while a success without data empties it.
        if (!response.HasError)
            lsCoupleRequest = response.result?.data ?? [];
        return !response.HasError;
    }

    /// <summary>Offers a ring to a friend.</summary>
    public async Task<bool> SendCoupleRequest(string friendId, string ringId) => !(await Api.SendCoupleRequest(friendId, ringId)).HasError;

    public async Task<bool> AcceptCoupleRequest(string requestId)
    {
        var response = await Api.AcceptCoupleRequest(requestId);
        if (response.HasError || response.result?.data is not { } couple)
            return false;
        SetCoupleId(couple.coupleId);
        Keep(couple);
        // With a partner found, the whole list goes, sent proposals included, not only the
        // accepted one.
        lsCoupleRequest.Clear();
        return true;
    }

    /// <summary>
    /// The request is awaited before Forget runs, so the proposal leaves the list only when the
    /// service agreed.
    /// </summary>
    public async Task<bool> RejectCoupleRequest(string requestId) => Forget(requestId, !(await Api.DeclineCoupleRequest(requestId)).HasError);

    /// <summary>Takes an own proposal back.</summary>
    public async Task<bool> CancelCoupleRequest(string requestId) => Forget(requestId, !(await Api.CancelCoupleRequest(requestId)).HasError);

    /// <summary>Whether the player and somebody are a couple.</summary>
    public async Task<bool> IsPartner(string playerId) =>
        CoupleId != "" && await GetCoupleDataFromServer(CoupleId, false) is { } couple && (couple.adamData?.playerId == playerId || couple.evaData?.playerId == playerId);

    /// <summary>The profile of a couple; null when it can't be had. The own one is kept for a while.</summary>
    /// <param name="isForced">Reads it anew in any case.</param>
    public async Task<CoupleProfileData?> GetCoupleDataFromServer(string coupleId, bool isForced)
    {
        // Only the own couple is answered from memory, and only if the read isn't forced, a
        // profile is there and its time is fresh.
        if (coupleId == CoupleId && !isForced && coupleProfileData is not null && IsFresh(_lastGetMyCoupleDataTime, Client.delayTimeBeforeFetchCoupleData))
            return coupleProfileData;
        var response = await Api.GetCoupleData(coupleId);
        if (response.HasError || response.result?.data is not { } couple)
            return null;
        // Other couples' profiles are handed out without being stored, so that they can't replace
        // the own one.
        if (coupleId == CoupleId)
            Keep(couple);
        return couple;
    }

    /// <summary>Something about the couple, or a proposal, has changed.</summary>
    public async Task ReadAnew()
    {
        (_lastGetMyCoupleDataTime, _lastGetCoupleGiftCollection) = (null, null);
        ForgetBoards();
        // The result isn't needed: after a failure the old proposals stay and the rest is still
        // read.
        await GetCoupleRequestsFromServer("proposal");
        // A profile that was never loaded isn't fetched here; it is read when somebody asks for
        // it. The gifts, too, have only lost their time.
        if (CoupleId != "" && coupleProfileData is not null)
        {
            // of its end a notice tells in a moment
            if ((await Api.GetCoupleData(CoupleId)).result?.data is not { } couple || couple.coupleId != CoupleId)
                return;
            // Reached only while the answer still names the player's couple. Otherwise the method
            // has ended above, and no signal is posted.
            Keep(couple);
            await GetDailyQuest();
        }

        // Comes last, so that listeners find the new data in place. It is also posted for a player
        // without a couple, whose proposals may have changed.
        this.PostEvent(new CoupleDataUpdateSignal());
    }

    /// <summary>Gives the own couple another name or story, for gems.</summary>
    public async Task<bool> ChangeCoupleInfo(string coupleInfoType, string updateInfo)
    {
        if ((await Api.ChangeCoupleInfo(coupleInfoType, updateInfo)).HasError)
            return false;
        ForgetBoards();
        // The service has accepted the change by now; what follows brings the local name or story
        // and the gems into line with it.
        var setting = GlobalData.Get<CoupleSetting>() ?? new();
        switch (coupleInfoType)
        {
            case CoupleInfoType.CoupleName:
                // The profile may not have been loaded yet. Then there is no copy to correct, but
                // the price is still taken off.
                if (coupleProfileData is not null)
                    coupleProfileData.coupleName = updateInfo;
                CurrencyManager.Instance.Consume(Currency.GEM, setting.changeCoupleNamePrice, "change_couple_name");
                return true;
            case CoupleInfoType.CoupleStory:
                if (coupleProfileData is not null)
                    coupleProfileData.coupleStory = updateInfo;
                CurrencyManager.Instance.Consume(Currency.GEM, setting.changeCoupleStoryPrice, "change_couple_story");
                return true;
            default:
                Log.Error(TAG, $"ChangeCoupleInfo: Unknown couple info type={coupleInfoType}");
                return false;
        }
    }

    /// <summary>Asks to part. The partner has some days to object.</summary>
    public async Task<bool> SendDivorceRequest(string coupleId)
    {
        var response = await Api.SendCoupleDivorceRequest(coupleId);
        if (response.HasError || response.result?.data is not { } couple)
            return false;
        // The answer is the couple's profile after the request, so it replaces the kept one whole.
        Keep(couple);
        return true;
    }

    /// <summary>Asks the partner who wants to part for another chance.</summary>
    public async Task<bool> SendMediationRequest(string coupleId)
    {
        var response = await Api.SendCoupleMediationRequest(coupleId);
        if (response.HasError)
            return false;
        // The request is stored inside the divorce record. Without a loaded profile or record
        // there is nothing to update, and the call still counts as done.
        if (coupleProfileData?.divorceData is { } divorce)
            divorce.mediationRequest = response.result?.data;
        return true;
    }

    /// <summary>Gives the partner another chance.</summary>
    public async Task<bool> AcceptMediationRequest(string coupleId)
    {
        if ((await Api.AcceptCoupleMediationRequest(coupleId)).HasError)
            return false;
        // Makes the same change locally without reading the profile again: an empty divorce record
        // and the active status. The time of the last read stays as it was.
        if (coupleProfileData is { } couple)
            (couple.divorceData, couple.coupleStatus) = (new(), CoupleStatus.ACTIVE);
        return true;
    }

    /// <summary>The gifts of a couple; null when they can't be had. Those of the own one are kept for a while.</summary>
    public async Task<CoupleGiftCollectionData?> GetGiftCollectionFromServer(string coupleId)
    {
        // The collection starts as an empty object, not as null, so it is the missing time that
        // sends the first request to the service.
        if (coupleId == CoupleId && coupleGiftCollectionData is not null && IsFresh(_lastGetCoupleGiftCollection, Client.delayTimeBeforeFetchCoupleData))
            return coupleGiftCollectionData;
        var response = await Api.GetCoupleGiftCollection(coupleId);
        if (response.HasError || response.result?.data is not { } gifts)
            return null;
        if (coupleId == CoupleId)
            (coupleGiftCollectionData, _lastGetCoupleGiftCollection) = (gifts, Now);
        return gifts;
    }

    public async Task<bool> ClaimQuest(CoupleDailyQuestSetting questSetting)
    {
        if ((await Api.ClaimCoupleDailyQuest(questSetting.questId, CoupleId)).HasError)
            return false;
        // The claim adds love points, which a board counts, so stored rows would be out of date.
        ForgetBoards();
        // HasClaimableQuest looks for "Completed", so the quest stops counting as claimable
        // without another read.
        if (playerCoupleDailyData?.lsCoupleDailyQuest.Find(quest => quest.questId == questSetting.questId) is { } status)
            status.status = "Claimed";
        // Added by hand to the kept profile, which would otherwise show the old sum until it is
        // read again.
        if (coupleProfileData is { } couple)
            couple.lovePoint += questSetting.lovePoint;
        return true;
    }

    public async Task<bool> GetDailyQuest()
    {
        var response = await Api.GetCoupleDailyData();
        // A failure keeps the quests that were read before.
        if (response.HasError || response.result?.data is not { } daily)
            return false;
        playerCoupleDailyData = daily;
        return true;
    }

    /// <summary>
    /// The comparison with true turns missing daily data into false.
    /// </summary>
    public bool HasClaimableQuest() => playerCoupleDailyData?.lsCoupleDailyQuest.Exists(static quest => quest.status == "Completed") == true;

    /// <summary>A couple's rings as things of a bag, without those that have ended.</summary>
    public List<BagItemUiData> ConvertItemCollectionToBagItemUiData(IReadOnlyList<ItemInstance>? lsItemCollection)
    {
        // The keys have to be in lower case, because the lookup below lowers the item's id first.
        var rings = GlobalData.Get<Dictionary<string, CoupleRingItem>>() ?? [];
        // The server's time comes in seconds and is multiplied to match the milliseconds of the
        // items' expiry times.
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp() * 1000;
        var things = new List<BagItemUiData>();
        foreach (var item in lsItemCollection ?? [])
        {
            var end = ClanInventory.GetItemExpiredTime(item);
            // An end of 0 or less means that the ring doesn't expire. A missing RemainingUses
            // isn't less than 1, so the ring stays and counts as one below, while a ring with 0
            // uses is left out.
            if ((end > 0 && end < now) || item.RemainingUses < 1)
                continue;
            // Comes after the check for ended rings, so an unknown id is logged only for a ring
            // that would be shown. The others still go into the list.
            if (!rings.TryGetValue(item.ItemId.ToLowerInvariant(), out var ring))
            {
                Log.Error(TAG, $"ConvertItemCollectionToBagItemUiData: couple_ring_id={item.ItemId} not found in server data");
                continue;
            }

            things.Add(new BagItemUiData
            {
                itemId = item.ItemId,
                quantity = (int)(item.RemainingUses ?? 1),
                remainingTime = end,
                type = item.ItemClass ?? "",
                rare = (int)ring.rarity,
                isClanInventory = true,
            });
        }

        return things;
    }

    /// <summary>A ring has left the player's bag.</summary>
    public void ConsumeCoupleRing(string ringId, int quantity)
    {
        // The local bag is changed only while IsTold is false; without a loaded bag nothing
        // happens.
        if (!CurrencyManager.Instance.IsTold)
            GlobalData.Get<BagData>()?.ConsumeItem(ringId, quantity, BagItemType.COUPLE_RING);
    }

    /// <summary>
    /// A comparison with null is false, so a missing time is never fresh. With since 100 and 60
    /// seconds, 159 is fresh and 160 no longer.
    /// </summary>
    private static bool IsFresh(double? since, float seconds) => Now - since < seconds;

    /// <summary>
    /// Doesn't check whose profile it gets, so callers must pass only the own couple's. Profile and
    /// time are set together, because a new time beside an old profile would keep the old one in
    /// use.
    /// </summary>
    private void Keep(CoupleProfileData couple)
    {
        (coupleProfileData, _lastGetMyCoupleDataTime) = (couple, Now);
        ForgetBoards();
    }

    /// <summary>
    /// Hands the outcome through, so that the callers can remove the proposal and return the result
    /// in one expression.
    /// </summary>
    private bool Forget(string requestId, bool done)
    {
        if (done)
            lsCoupleRequest.RemoveAll(request => request.requestId == requestId);
        return done;
    }
}
