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

    /// <summary>Takes a request back. It is refused when there is a friendship by now.</summary>
    public Task<HttpResponse<ServerResponseData<object>>> WithdrawFriendRequest(string friendPlayerId) =>
        Call(Endpoints.DoFriendAction, FriendApiActionType.REMOVE_FRIEND, friendPlayerId, FriendTag.PENDING_SENT_FRIEND_REQUEST);

    public Task<HttpResponse<ServerResponseData<object>>> SearchClanOrPlayer(Dictionary<string, object?> body) =>
        Send(Endpoints.SearchClanOrPlayer, body);

    /// <summary>Whether somebody is called that. False as well when nobody can tell, and the player isn't bothered with it.</summary>
    public async Task<bool> IsNameTaken(string name)
    {
        var response = await Quietly.SearchClanOrPlayer(new() { ["search_str"] = name, ["search_on"] = "player" });
        return !response.HasError && Utilities.DeserializeObject<List<SearchFriendResponse>>(response.result?.data?.ToString() ?? "[]")?.Exists(player => player.displayName == name) == true;
    }
}
