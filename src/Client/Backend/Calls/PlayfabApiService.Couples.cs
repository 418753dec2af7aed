/*
 * Carries the requests between two players who form a couple, from proposal through shared quests
 * and gifts to divorce or mediation. Each method hands one endpoint and its values to Call, in the
 * order of its own parameters, and returns the task without looking at the result. No state is
 * kept here, so the ids that later steps need must be held by the caller.
 */
namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<List<CoupleRequestData>>>> GetCoupleRequests(string requestType) =>
        Call(Endpoints.GetCoupleRequests, requestType);

    public Task<HttpResponse<ServerResponseData<object>>> SendCoupleRequest(string friendId, string ringId) =>
        Call(Endpoints.SendCoupleRequest, friendId, ringId);

    /// <summary>
    /// Answers with the couple's profile, while declining or cancelling gives only a plain object.
    /// All three name the proposal by its request id, not by a couple id.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<CoupleProfileData>>> AcceptCoupleRequest(string requestId) =>
        Call(Endpoints.AcceptCoupleRequest, requestId);

    public Task<HttpResponse<ServerResponseData<object>>> DeclineCoupleRequest(string requestId) =>
        Call(Endpoints.DeclineCoupleRequest, requestId);

    public Task<HttpResponse<ServerResponseData<object>>> CancelCoupleRequest(string requestId) =>
        Call(Endpoints.CancelCoupleRequest, requestId);

    public Task<HttpResponse<ServerResponseData<CoupleProfileData>>> GetCoupleData(string coupleId) =>
        Call(Endpoints.GetCoupleData, coupleId);

    /// <summary>
    /// One method covers several kinds of change: infoType tells which, newInfo holds the new value
    /// as text.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ChangeCoupleInfo(string infoType, string newInfo) =>
        Call(Endpoints.ChangeCoupleInfo, infoType, newInfo);

    public Task<HttpResponse<ServerResponseData<List<NewCoupleData>>>> GetNewCouples() =>
        Call(Endpoints.GetNewCouples);

    public Task<HttpResponse<ServerResponseData<CoupleGiftCollectionData>>> GetCoupleGiftCollection(string coupleId) =>
        Call(Endpoints.GetCoupleGiftCollection, coupleId);

    /// <summary>
    /// Quest first, couple second, for caller and endpoint alike; ClaimClanQuest takes its clan
    /// first, so mind the order when moving between them.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> ClaimCoupleDailyQuest(string questId, string coupleId) =>
        Call(Endpoints.ClaimCoupleDailyQuest, questId, coupleId);

    public Task<HttpResponse<ServerResponseData<PlayerCoupleDailyData>>> GetCoupleDailyData() =>
        Call(Endpoints.GetCoupleDailyData);

    public Task<HttpResponse<ServerResponseData<CoupleProfileData>>> SendCoupleDivorceRequest(string coupleId) =>
        Call(Endpoints.SendCoupleDivorceRequest, coupleId);

    /// <summary>Asks the partner to stay.</summary>
    public Task<HttpResponse<ServerResponseData<CoupleRequestData>>> SendCoupleMediationRequest(string coupleId) =>
        Call(Endpoints.SendCoupleMediationRequest, coupleId);

    /// <summary>
    /// Takes the couple's id, unlike AcceptCoupleRequest, which wants the id of the request.
    /// </summary>
    public Task<HttpResponse<ServerResponseData<object>>> AcceptCoupleMediationRequest(string coupleId) =>
        Call(Endpoints.AcceptCoupleMediationRequest, coupleId);
}
