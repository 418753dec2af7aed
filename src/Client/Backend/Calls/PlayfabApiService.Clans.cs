/*
 * Turns clan actions into backend requests, one per method. A method picks an entry of Endpoints
 * and passes it on with its values: through Call when they are separate arguments, through Send
 * when the caller has already filled a dictionary as the body. The task is returned as it is,
 * neither awaited nor inspected, so checking the response is left to the caller. Values reach Call
 * by position, and their order doesn't always match the method's own parameters. Token, shared
 * with the rest of the class, is read at the moment of the request by the methods that pass it.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<GetClanData>>> GetMyClanData() =>
        Call(Endpoints.GetMyClanData);

    /// <summary>Founds a clan, or changes the one whose "id" is in the body.</summary>
    public Task<HttpResponse<ServerResponseData<CreateClanData>>> UpdateClan(Dictionary<string, object?> body) =>
        Send(Endpoints.UpdateClan, body);

    /// <summary>
    /// The body goes to Send unchanged and no key is checked or added here, so the caller must have
    /// filled it completely.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<JoinClanRes>>> JoinClan(Dictionary<string, object?> body) =>
        Send(Endpoints.JoinClan, body);

    /// <summary>Who wants to join; always about the player's own clan, as the next two.</summary>
    public Task<HttpResponse<ServerResponseData<ClanApplicationResponse>>> GetClanApplications(string clanId) =>
        Call(Endpoints.GetClanApplications);

    /// <summary>
    /// Unlike GetClanApplications, this hands clanId on to Call, so the id given by the caller
    /// takes part in the request.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<ClanMembersResponse>>> GetClanMembers(string clanId) =>
        Call(Endpoints.GetClanMembers, clanId);

    /// <summary>Another clan in the older form; "clan_id" in the body names it.</summary>
    public Task<HttpResponse<ServerResponseData<GroupDetailResponse>>> GetGroupDetail(Dictionary<string, object?> body) =>
        Send(Endpoints.GetGroupDetail, body);

    /// <summary>Another clan; "clan_id" in the body names it.</summary>
    public Task<HttpResponse<ServerResponseData<Clan>>> GetOtherClan(Dictionary<string, object?> body) =>
        Send(Endpoints.GetOtherClan, body);

    /// <summary>
    /// Here the body is the plain text of the news, not a dictionary, which is why it goes through
    /// Call and not Send.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> PostClanNews(string body) =>
        Call(Endpoints.PostClanNews, body);

    public Task<HttpResponse<ServerResponseData<ClanLevelSettingsResponse>>> GetClanLevelSettings() =>
        Call(Endpoints.GetClanLevelSettings);

    public Task<HttpResponse<ServerResponseData<ClanShopSkinResponse>>> GetShopClan() =>
        Call(Endpoints.GetShopClan);

    public Task<HttpResponse<ServerResponseData<List<string>>>> BuyClanShopItem(string itemId) =>
        Call(Endpoints.BuyClanShopItem, itemId);

    /// <summary>
    /// Passes the stored Token as its one value, while the paged form below passes only the page
    /// numbers.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<FundHistoryData>>> GetClanHistoryFund() =>
        Call(Endpoints.GetClanHistoryFund, Token);

    /// <summary>
    /// Both numbers go on as given, without a shift or a range check: page 0 of size 20 is passed
    /// as 0 and 20.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<FundHistoryData>>> GetClanHistoryFundPaging(int pageIndex, int pageSize) =>
        Call(Endpoints.GetClanHistoryFundPaging, pageIndex, pageSize);

    public Task<HttpResponse<ServerResponseData<object>>> SendClanGift(string giftId) =>
        Call(Endpoints.SendClanGift, giftId);

    public Task<HttpResponse<ServerResponseData<object>>> SendClanGiftToMember(string giftId, string message) =>
        Call(Endpoints.SendClanGiftToMember, giftId, message);

    public Task<HttpResponse<ServerResponseData<object>>> ChangeClanAccessory(string itemId, string clanId) =>
        Call(Endpoints.ChangeClanAccessory, itemId, clanId);

    /// <summary>
    /// Uses the same endpoint as ChangeClanAccessory; the extra true at the end is all that tells
    /// taking off from putting on. Dropping it would turn this call into ChangeClanAccessory.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> TakeOffClanAccessory(string itemId, string clanId) =>
        Call(Endpoints.ChangeClanAccessory, itemId, clanId, true);

    public Task<HttpResponse<ServerResponseData<object>>> ChangeBadgeDescription(string badgeId, string description) =>
        Call(Endpoints.ChangeBadgeDescription, badgeId, description);

    /// <summary>
    /// Token comes first and the amount second. The amount isn't checked here, so zero or a
    /// negative number would be passed on too.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> DonateToClan(int gem) =>
        Call(Endpoints.DonateToClan, Token, gem);

    /// <summary>
    /// The endpoint takes the quest before the clan, the reverse of this method's parameters:
    /// ClaimClanQuest("c1", "q7") passes "q7", then "c1". Both are strings, so the compiler
    /// wouldn't notice a swap.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ClaimClanQuest(string clanId, string clanQuestId) =>
        Call(Endpoints.ClaimClanQuest, clanQuestId, clanId);

    /// <summary>
    /// Same swap as in ClaimClanQuest, quest first and clan second, but sent to an endpoint of its
    /// own.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ClaimClanQuestV2(string clanId, string clanQuestId) =>
        Call(Endpoints.ClaimClanQuestV2, clanQuestId, clanId);

    public Task<HttpResponse<ServerResponseData<object>>> ClaimDailyQuestProgressReward(string rewardId) =>
        Call(Endpoints.ClaimDailyQuestProgressReward, rewardId);

    public Task<HttpResponse<ServerResponseData<GetMyClanDailyQuestResponse>>> GetMyClanDailyQuest() =>
        Call(Endpoints.GetMyClanDailyQuest);

    /// <summary>
    /// The order is turned round for the endpoint: PlayClanSpin("c1", 10) passes 10, then "c1".
    /// </summary>
    public Task<HttpResponse<ServerResponseData<ClanSpinResponse>>> PlayClanSpin(string clanId, int quantity) =>
        Call(Endpoints.PlayClanSpin, quantity, clanId);

    public Task<HttpResponse<ServerResponseData<ClanSpinV2Setting>>> GetClanSpinSetting(string clanId, int quantity) =>
        Call(Endpoints.GetClanSpinSetting);

    public Task<HttpResponse<ServerResponseData<ClanInventory>>> GetClanInventory(string clanId) =>
        Call(Endpoints.GetClanInventory);

    /// <summary>Shows an uploaded picture behind the clan.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> ExecuteClanBackground(string imageServerPath) =>
        Call(Endpoints.ExecuteClanBackground, imageServerPath);

    public Task<HttpResponse<ServerResponseData<object>>> ExcuteClanAvatar(string imageServerPath) =>
        Call(Endpoints.ExcuteClanAvatar, imageServerPath);

    /// <summary>
    /// The picture's path goes first and the avatar id second, against the order of the parameters;
    /// as both are strings, a mix-up would still compile.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ChangeClanAvatar(string avatarId, string imageServerPath) =>
        Call(Endpoints.ChangeClanAvatar, imageServerPath, avatarId);

    /// <summary>
    /// Takes Token ahead of the player and the clan, whereas DeclineClanApplication passes only
    /// those two. The value lists of the pair therefore can't be copied from one to the other.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ApproveClanApplication(string targetPlayerId, string clanId) =>
        Call(Endpoints.ApproveClanApplication, Token, targetPlayerId, clanId);

    public Task<HttpResponse<ServerResponseData<object>>> DeclineClanApplication(string targetPlayerId, string clanId) =>
        Call(Endpoints.DeclineClanApplication, targetPlayerId, clanId);

    public Task<HttpResponse<ServerResponseData<object>>> ChangeClanMemberRole(string targetPlayerId, string clanId, string destinationRoleId) =>
        Call(Endpoints.ChangeClanMemberRole, targetPlayerId, clanId, destinationRoleId);

    /// <summary>
    /// The whole list goes out in a single request, so several members can be named at once. An
    /// empty list isn't stopped here.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> RemoveClanMember(List<string> lsTargetMemberId, string clanId) =>
        Call(Endpoints.RemoveClanMember, lsTargetMemberId, clanId);

    public Task<HttpResponse<ServerResponseData<object>>> LeaveClan() =>
        Call(Endpoints.LeaveClan);

    public Task<HttpResponse<ServerResponseData<object>>> IncreaseClanLevel() =>
        Call(Endpoints.IncreaseClanLevel, Token);
}
