namespace Duskhollow;

/// <summary>Knows the player's friends, whom they have asked and who asks them, and keeps that up to date.</summary>
public sealed partial class FriendManager : SingletonMono<FriendManager>
{
    private const string TAG = "FriendManagerTag";

    private readonly List<FriendData> friends = [];
    private readonly List<FriendData> requests = [];
    private readonly List<FriendData> found = [];
    private int pageIndex;
    private int pageSize = 50;

    // ends with each log-out, so that what was asked for one player never reaches the next
    private readonly Latest session = new();

    [Manager] private ChatController _chatController = null!;
    [Manager] private FriendChatManager _friendChatManager = null!;
    [Manager] private VibrationManager _vibrationManager = null!;

    public delegate void OnListFriendUpdated();

    /// <summary>The friends have changed without the player's doing.</summary>
    public event OnListFriendUpdated? OnListFriendUpdatedEvent;

    /// <summary>Everybody with whom there is or may be a friendship, in the order in which they came.</summary>
    public IReadOnlyList<FriendData> LsFriend => friends;

    /// <summary>The friends, the closest first. Each change makes a new list.</summary>
    public IReadOnlyList<FriendData> LsAcceptedFriend { get; private set; } = [];

    /// <summary>Whether the service has told who the friends are; before, nobody knows whether there are any.</summary>
    public bool IsRead { get; private set; }

    /// <summary>Whom the player has asked, then who asks them.</summary>
    public IReadOnlyList<FriendData> LsFriendRequest => requests;

    /// <summary>What the last search has found.</summary>
    public IReadOnlyList<FriendData> LsFriendSearch => found;

    private FriendListSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting.friendListSetting;

    /// <summary>Reads all friends, page by page. A page that can't be had is asked for until it comes.</summary>
    public async Task InitGetFriendData()
    {
        var mine = session.Current;
        for (var failures = 0; ;)
        {
            var more = await this.Still(ReadPage());
            if (more == false || mine.IsOver)
                return;
            failures = more is null ? failures + 1 : 0;
            await Game.Current.Main.Delay(failures > 0 ? WayBack.Pause(failures) : TimeSpan.FromMilliseconds(Setting.delayBetweenFetchedInMs));
        }
    }

    /// <summary>Reads the next page. False when there is none, or when it can't be had: then it comes with the next call.</summary>
    public async Task<bool> GetFriendDataFromServer() => await ReadPage() == true;

    /// <summary>Whether there was another page; null when nobody could tell.</summary>
    private async Task<bool?> ReadPage()
    {
        var mine = session.Current;
        if (await Playfab.PlayerService.GetFriendDatas(pageIndex, pageSize) is not { } page)
            return null;
        if (mine.IsOver)
            return false;
        IsRead = true;
        if (page.Count == 0)
        {
            OnListFriendUpdatedEvent?.Invoke();
            return false;
        }

        // all may have been read anew between two pages
        friends.AddRange(page.Where(friend => GetFriend(friend.Info.FriendPlayFabId) is null));
        RequestFriendsOnlineStatus();
        SortListFriendData();
        if (HasPendingFriendRequest())
            SetRedDot(true);
        pageIndex++;
        OnListFriendUpdatedEvent?.Invoke();
        return true;
    }

    /// <summary>Reads all friends and requests at once: something about them has changed.</summary>
    public async Task ReadAnew()
    {
        var mine = session.Current;
        if (await Playfab.PlayerService.GetFriendList(false) is not { } told || mine.IsOver)
            return;
        var known = friends.DistinctBy(static friend => friend.Info.FriendPlayFabId).ToDictionary(static friend => friend.Info.FriendPlayFabId);
        IsRead = true;
        friends.Clear();
        friends.AddRange(told.OfType<FriendInfo>().Select(info => PlayfabPlayerService.Take(known.GetValueOrDefault(info.FriendPlayFabId) ?? new FriendData(), info)));
        SortListFriendData();
        var others = friends.FindAll(friend => !known.ContainsKey(friend.Info.FriendPlayFabId));
        if (others.Count > 0)
            RequestFriendsOnlineStatus();

        foreach (var gone in known.Keys.Where(id => GetFriend(id) is null))
            ForgetMessage(gone);

        // who has asked while the line was broken
        if (others.Exists(static friend => friend.Info.Tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST)))
            SetRedDot(true);
        OnListFriendUpdatedEvent?.Invoke();
    }

    public FriendData? GetFriend(string playerId) => friends.Find(friend => friend.Info.FriendPlayFabId == playerId);

    /// <summary>Whether somebody is a friend, was asked, or has asked.</summary>
    public bool IsFriend(string playerId) => GetFriend(playerId) is not null;

    /// <summary>Whether somebody can still be asked to be friends. Who has asked the player can: that is a yes.</summary>
    public bool CanAsk(string playerId) => GetFriend(playerId)?.Info.Tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST) != false;

    /// <summary>Whether somebody waits for an answer of the player.</summary>
    public bool HasPendingFriendRequest() => requests.Exists(static friend => friend.Info.Tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST));

    /// <summary>The player has looked at their friends: only a request or a message that waits keeps its mark.</summary>
    public void SeeNews()
    {
        if (Screens.redNotiDataCenter.GetNotiData(RedDotNotificationKey.FRIEND_UPDATE) is not null && !HasPendingFriendRequest() && !_friendChatManager.IsHaveNewFriendMsg())
            SetRedDot(false);
    }

    /// <summary>Sorts everybody by what they are to the player.</summary>
    public void SortListFriendData()
    {
        LsAcceptedFriend =
        [
            .. GetFriendsByTag(FriendTag.ACCEPTED_FRIEND)
                .OrderByDescending(static friend => friend.Info.IntimatePoint).ThenBy(static friend => !string.IsNullOrEmpty(friend.Info.WeddingRingId)),
        ];
        requests.Clear();
        requests.AddRange(GetFriendsByTag(FriendTag.PENDING_SENT_FRIEND_REQUEST));
        requests.AddRange(GetFriendsByTag(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST));
    }

    public List<FriendData> GetFriendsByTag(string tag) => friends.FindAll(friend => friend.Info.Tags?.Contains(tag) == true);

    /// <summary>Forgets somebody here, without telling the service.</summary>
    public void RemoveFriendInList(string friendId)
    {
        if (GetFriend(friendId) is { } friend)
        {
            friends.Remove(friend);
            SortListFriendData();
        }
        else
        {
            Log.Error(TAG, $"Try to remove friend {friendId} that not exist in lsFriendData");
        }

        ForgetMessage(friendId);
        UpdateHit(friendId);
    }

    /// <summary>Wants to know who is online; a <see cref="PlayerStatusUpdatedSignal"/> tells it.</summary>
    public void RequestFriendsOnlineStatus() => _chatController.RequestPlayersOnlineStatus(friends.Select(static friend => friend.Info.FriendPlayFabId));

    protected override void OnCreate()
    {
        pageSize = Setting.fetchedPageSize;
        this.RegisterListener<PushNotification>(OnPushNotification);
        this.RegisterListener<PlayerStatusUpdatedSignal>(OnPlayerStatusUpdated);
        this.RegisterListener<PlayerOnlineStatus>(OnPlayerComesOrGoes);
        // who came or went while the line was broken
        this.RegisterListener<ChatControllerReconnect>(_ => RequestFriendsOnlineStatus());
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    // a search that still stands shows what its players are to the player by now
    private void UpdateHit(string playerId)
    {
        if (found.Find(hit => hit.Info.FriendPlayFabId == playerId) is { } hit)
            hit.Info.Tags = [.. GetFriend(playerId)?.Info.Tags ?? []];
    }

    // what nobody can open any more needn't be read
    private void ForgetMessage(string friendId)
    {
        if (_friendChatManager.GetFriendNewMsg(friendId) != "")
            _friendChatManager.RemoveFriendMsg(friendId);
    }

    private void SetRedDot(bool news)
    {
        if (news)
            Screens.redNotiDataCenter.UpdateNotiData(RedDotNotificationKey.FRIEND_UPDATE);
        else
            Screens.redNotiDataCenter.RemoveNotiData(RedDotNotificationKey.FRIEND_UPDATE);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    private void OnPlayerStatusUpdated(PlayerStatusUpdatedSignal signal)
    {
        foreach (var friend in friends)
            if (signal.dictPlayerStatus.TryGetValue(friend.Info.FriendPlayFabId, out var online))
                friend.IsOnline = online;
        OnListFriendUpdatedEvent?.Invoke();
    }

    // the row that shows the friend listens by itself
    private void OnPlayerComesOrGoes(PlayerOnlineStatus status)
    {
        if (GetFriend(status.playerId) is { } friend)
            friend.IsOnline = status.isOnline;
    }

    private void OnLogout(LogoutSignal signal)
    {
        session.Next();
        IsRead = false;
        pageIndex = 0;
        LsAcceptedFriend = [];
        requests.Clear();
        found.Clear();
        friends.Clear();
    }
}
