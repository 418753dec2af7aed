namespace Duskhollow;

public sealed partial class PlayfabApiService
{
    public Task<HttpResponse<ServerResponseData<GetFriendsListResult>>> GetFriendList(bool isForFriendLB) =>
        Call(Endpoints.GetFriendList, isForFriendLB);

    public Task<HttpResponse<ServerResponseData<GetFriendsListResult>>> GetFriendListPaging(int pageIndex, int pageSize) =>
        Call(Endpoints.GetFriendListPaging, pageIndex, pageSize);

    /// <summary>"1" asks, "2" accepts, "-1" refuses, withdraws or ends.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> DoFriendAction(string actionType, string friendPlayerId) =>
        Call(Endpoints.DoFriendAction, actionType, friendPlayerId);

    public Task<HttpResponse<ServerResponseData<object>>> SearchClanOrPlayer(Dictionary<string, object?> body) =>
        Send(Endpoints.SearchClanOrPlayer, body);
}
