namespace Duskhollow;

/// <summary>Keeps what friends have written and the player hasn't read, for each player of this machine.</summary>
public sealed class FriendChatManager : Component
{
    private const string TAG = "FriendChatManagerTag";

    private readonly Dictionary<string, string> _dictFriendNewMsg = [];
    private readonly Dictionary<string, ChatDataSource> rooms = [];
    private string _curFriendChat = "";
    private string playerId = "";

    /// <summary>Something is unread, or has been read.</summary>
    public event Action? OnNewFriendMsg;

    private string Key => "SaveFriendChat_" + playerId;

    /// <summary>The line that a friend's row shows, by friend: it stays when the friends are read anew.</summary>
    public Dictionary<string, string> ShownLines { get; } = [];

    /// <summary>The newest line that this machine knows of a friend's chat, also from before the last start.</summary>
    public string NewestLine(string friendId)
    {
        if (ShownLines.TryGetValue(friendId, out var shown))
            return shown;
        var chat = new Dictionary<string, string> { ["databaseOwnerId"] = playerId, ["friendId"] = friendId };
        return ChatLocalDatabase.Of(RoomType.Friend)!.FindOlderChatMessage(RoomType.Friend, null, chat, 1) is [var newest, ..] ? Told(newest.content, newest.playerId != friendId) : "";
    }

    /// <summary>The messages with a friend. From now on they are kept up to date, whether their chat is open or not.</summary>
    public ChatDataSource RoomWith(string friendId)
    {
        if (rooms.TryGetValue(friendId, out var room))
            return room;
        room = rooms[friendId] = new SceneObject("Room", Object).Add(new ChatDataSource { Category = RoomType.Friend });
        room.Init(friendId);
        room.LoadChatMessageInLocalDb(null);
        return room;
    }

    /// <summary>A line stands last in the open chat: the friend's row shows it, too, and what they have written is read.</summary>
    public void Show(string friendId, string line)
    {
        var told = Told(line, RoomWith(friendId).IsOwn(line));

        // what a break still keeps away hasn't been read, and is newer
        if (GetFriendNewMsg(friendId) is { Length: > 0 } unread ? !RoomWith(friendId).Holds(unread) : ShownLines.GetValueOrDefault(friendId) == told)
            return;
        ShownLines[friendId] = told;
        RemoveFriendMsg(friendId);
    }

    /// <summary>Whether a friend has written something that the player hasn't read.</summary>
    public bool IsHaveNewFriendMsg() => _dictFriendNewMsg.Count > 0;

    /// <summary>What a friend has written last; empty when it has been read.</summary>
    public string GetFriendNewMsg(string friendId) => _dictFriendNewMsg.GetValueOrDefault(friendId, "");

    public void RemoveFriendMsg(string friendId)
    {
        if (_dictFriendNewMsg.Remove(friendId))
            Keep();
        OnNewFriendMsg?.Invoke();
    }

    /// <summary>The player reads along with this friend.</summary>
    public void SetCurrentFriendChat(string friendId) => _curFriendChat = friendId;

    public bool IsCurrentFriendInPopupChat(string friendId) => _curFriendChat == friendId;

    /// <summary>Brings back what was unread the last time. What has arrived since stays.</summary>
    public void LoadFriendChat()
    {
        if (playerId == "")
        {
            Log.Error(TAG, "Can not LoadFriendChat");
            return;
        }

        if (DataManager.GetString(Key) is { Length: > 0 } text && Utilities.DeserializeObject<Dictionary<string, string>>(text) is { } stored)
            foreach (var (friend, message) in stored)
                _dictFriendNewMsg.TryAdd(friend, message);

        // the last game may have ended before it had them
        foreach (var friend in _dictFriendNewMsg.Keys)
            RoomWith(friend);
    }

    public void SaveCurrentFriendChat()
    {
        if (playerId == "")
            Log.Error(TAG, "Can not SaveCurrentFriendChat");
        else
            DataManager.SetString(Key, Utilities.SerializeObject(_dictFriendNewMsg));
    }

    protected override void OnCreate()
    {
        this.RegisterListener<PlayfabPlayerData>(OnUpdatePlayerData);
        this.RegisterListener<ChatMessageSignal>(OnMessageReceived);
        this.RegisterListener<ChatControllerReconnect>(OnReconnect);
        this.RegisterListener<OnChangeLanguageSignal>(OnLanguageChanged);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    private void Keep()
    {
        if (playerId != "")
            SaveCurrentFriendChat();
    }

    // it stands below the friend's name
    private static string Told(string line, bool isOwn) => isOwn ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("OWN_LAST_LINE"), line) : line;

    private void OnUpdatePlayerData(PlayfabPlayerData player) => playerId = player.playerId;

    private void OnMessageReceived(ChatMessageSignal signal)
    {
        var sender = signal.messageData.sender.uid;
        if (signal.roomType != RoomType.Friend || sender == "")
            return;
        var friend = sender == playerId ? signal.messageData.receiverId : sender;
        if (!rooms.ContainsKey(friend))
        {
            // before a break can come between the line and its chat
            var room = RoomWith(friend);
            room.Hear(signal);
            room.LoadMoreChatMessage(null, static _ => { });
        }

        if (sender == playerId)
        {
            // one that was on its way when the window was closed
            if (!IsCurrentFriendInPopupChat(friend) && GetFriendNewMsg(friend) == "")
            {
                ShownLines[friend] = Told(signal.messageData.data.msg, isOwn: true);
                OnNewFriendMsg?.Invoke();
            }

            return;
        }

        if (IsCurrentFriendInPopupChat(sender))
        {
            // no banner calls for it, but the eyes may be elsewhere
            Sounds.PlaySound("notification");
            return;
        }

        _dictFriendNewMsg[sender] = signal.messageData.data.msg;
        Keep();
        OnNewFriendMsg?.Invoke();
    }

    // an open chat does that for its own room
    private void OnReconnect(ChatControllerReconnect signal)
    {
        foreach (var (friend, room) in rooms)
            if (!IsCurrentFriendInPopupChat(friend))
            {
                room.Reconnect();
                room.LoadMoreChatMessage(null, static _ => { });
            }
    }

    // own lines begin with a word for "you"
    private void OnLanguageChanged(OnChangeLanguageSignal signal)
    {
        ShownLines.Clear();
        OnNewFriendMsg?.Invoke();
    }

    // the next player begins with their own
    private void OnLogout(LogoutSignal signal)
    {
        SaveCurrentFriendChat();
        _dictFriendNewMsg.Clear();
        ShownLines.Clear();
        foreach (var room in rooms.Values)
            room.Object.Destroy();
        rooms.Clear();
    }
}
