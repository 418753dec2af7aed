/*
 * Carries out what the player does about friendships: asking, accepting, denying, removing and
 * searching. Each change goes to the service first, through Done, and only when that has worked
 * are the local lists changed and the listeners told; on failure the method returns false and
 * leaves the lists alone. The records in the friends list are shared with the sorted lists and the
 * search hits, so a changed tag can show in several places. Search results stand apart and are
 * filled only by SearchFriend.
 */
using Newtonsoft.Json.Linq;

namespace Duskhollow;

// What the player does about friendships.
public sealed partial class FriendManager
{
    // only the newest search counts
    private readonly Latest searches = new();

    /// <summary>Asks somebody to be friends.</summary>
    public async Task<bool> SendFriendRequest(FriendData friendData)
    {
        var id = friendData.Info.FriendPlayFabId;
        // The task is kept because its answer is needed twice: Done checks it for an error, and
        // the tie is read from it further down.
        var answer = Api.DoFriendAction(FriendApiActionType.SEND_FRIEND_REQUEST, id);
        if (!await Done(answer, id, nameof(SendFriendRequest)))
            return false;

        // who was quick has answered already
        if (GetFriend(id) is { } known)
        {
            // A record for this person exists already, so it stays and the caller's copy only
            // takes over its tags; adding a second one would list the person twice.
            friendData.Info.Tags = known.Info.Tags;
        }
        else
        {
            friends.Add(friendData);
            SortListFriendData();
        }

        // both have asked at the same time
        if ((string?)((await answer).result?.data as JObject)?["tie"] == "friend" && !IsAccepted(id))
            HandleNewFriendRequest(friendData, FriendTag.ACCEPTED_FRIEND);

        // Who has been asked leaves the search results, where they could be asked again.
        found.RemoveAll(friend => friend.Info.FriendPlayFabId == id);
        OnListFriendUpdatedEvent?.Invoke();
        return true;
    }

    public async Task<bool> AcceptFriendRequest(string friendId)
    {
        if (!await Act(FriendApiActionType.ACCEPT_FRIEND_REQUEST, friendId, nameof(AcceptFriendRequest)))
            return false;
        // The request is moved by hand instead of sorting everybody anew, so the friend stands
        // last until the next sort. The record is the same object as in the friends list, so its
        // new tag counts there too.
        if (requests.Find(friend => friend.Info.FriendPlayFabId == friendId) is { } accepted)
        {
            requests.Remove(accepted);
            if (!LsAcceptedFriend.Contains(accepted))
            {
                accepted.Info.Tags = [FriendTag.ACCEPTED_FRIEND];
                // Builds a new list instead of adding to the old one, as LsAcceptedFriend promises
                // its readers.
                LsAcceptedFriend = [.. LsAcceptedFriend, accepted];
            }
        }
        else
        {
            // The service has accepted, so the method still returns true; only the local lists
            // lack the person.
            Log.Error(TAG, $"AcceptFriendRequest success but friend {friendId} not exist in lsFriendRequest");
        }

        // Must follow the change of the tags, which it copies to a search hit.
        UpdateHit(friendId);
        Answered(friendId);
        RequestFriendsOnlineStatus();
        return true;
    }

    public async Task<bool> DenyFriendRequest(string friendId)
    {
        // Denying uses the same action as ending a friendship.
        if (!await Act(FriendApiActionType.REMOVE_FRIEND, friendId, nameof(DenyFriendRequest)))
            return false;
        RemoveFriendInList(friendId);
        Answered(friendId);
        return true;
    }

    /// <summary>
    /// Call it only after the request has left the list: SeeNews keeps the mark as long as a
    /// request waits there.
    /// </summary>
    private void Answered(string friendId)
    {
        SeeNews();

        // who asks again later is told of again
        GameInstaller.Instance.GetManager<NotificationBannerManager>().RemoveFriendRequest(friendId);
        OnListFriendUpdatedEvent?.Invoke();
    }

    /// <summary>Ends a friendship, or takes back an own request.</summary>
    public async Task<bool> RemoveFriend(string friendId)
    {
        // a request that was accepted meanwhile isn't taken back: it is a friendship now
        var isAsked = GetFriend(friendId)?.Info.Tags?.Contains(FriendTag.PENDING_SENT_FRIEND_REQUEST) == true;
        // Somebody who isn't in the list counts as a friend here, so the removal is still sent.
        if (!await Done(isAsked ? Api.WithdrawFriendRequest(friendId) : Api.DoFriendAction(FriendApiActionType.REMOVE_FRIEND, friendId), friendId, "RemoveFriendAction"))
            return false;
        RemoveFriendInList(friendId);
        OnListFriendUpdatedEvent?.Invoke();
        return true;
    }

    /// <summary>Looks for players by name or id, into <see cref="LsFriendSearch"/>. The player doesn't find themselves.</summary>
    public async Task<bool> SearchFriend(string key)
    {
        found.Clear();
        if (key == "")
            return false;
        // A later search ends this one, so an answer that comes late is dropped below instead of
        // replacing newer results.
        var mine = searches.Next();
        var response = await Playfab.ApiService.SearchClanOrPlayer(new() { ["search_str"] = key, ["search_on"] = "player" });
        var me = Admin.playerData;
        if (response.HasError || mine.IsOver || key == me.playerId || key == me.displayName)
            return false;
        found.Clear();
        // Somebody known already is shown by their stored record, tags included; others get a new
        // one. An answer without data reads as an empty list, so a search without hits still
        // returns true.
        found.AddRange((Utilities.DeserializeObject<List<SearchFriendResponse>>(response.result?.data?.ToString() ?? "[]") ?? []).ConvertAll(hit => GetFriend(hit.playerId) ?? ToFriendData(hit)));
        return true;
    }

    private static FriendData ToFriendData(SearchFriendResponse hit) => new()
    {
        Info = new()
        {
            FriendPlayFabId = hit.playerId,
            TitleDisplayName = hit.displayName,
            Username = hit.displayName,
            Avatar = hit.avatar is { currentAvatar.Length: > 0 } avatar ? avatar.currentAvatar : Constant.DEFAULT_AVATAR_ID,
        },
        Nickname = hit.nickname,
        IsOnline = Playfab.PlayerService.CheckOnline(hit.lastPingOnline),
    };

    private PlayfabApiService Api => Playfab.ApiService;

    private Task<bool> Act(string action, string friendId, string operation) => Done(Api.DoFriendAction(action, friendId), friendId, operation);

    /// <summary>
    /// Takes a call that has already been started, so callers can choose between different requests
    /// and share the handling of errors.
    /// </summary>
    private static async Task<bool> Done(Task<HttpResponse<ServerResponseData<object>>> answer, string friendId, string operation)
    {
        var response = await answer;
        if (response.HasError)
        {
            Log.Error(TAG, $"{operation} failed {friendId} - {response.error}");
            GameInstaller.Instance.GetManager<PlayerState>().Look("FriendBook");
        }

        return !response.HasError;
    }
}
