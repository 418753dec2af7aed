using System.Globalization;

namespace Duskhollow;

/// <summary>Holds the messages of one room: those that arrive, those that the service and this machine have kept, and the player's own that are still on their way.</summary>
public sealed partial class ChatDataSource : Component
{
    private const string TAG = nameof(ChatDataSource);

    [FromTemplate(Optional = true)] private RoomType _category = RoomType.None;

    // by time; those on their way come last
    private readonly List<ChatMessageData> _lsChatMessageData = [];
    private readonly HashSet<string> _dictAddedChatMessage = [];
    private readonly Dictionary<string, ChatMessageData> _dictDummyChatMessage = [];

    // as the service has described them last: it tells with each message who its sender is now
    private readonly Dictionary<string, (string Name, string Picture, ClanRole Role)> senders = [];
    private ChatLocalDatabase? _chatLocalDatabase;
    private string _receiverId = "";
    private bool _isInitialized;
    private ChatController _chatController = null!;
    private ClanWorld _clanWorld = null!;

    /// <summary>The kind of rooms that it holds; it never changes.</summary>
    public RoomType Category
    {
        init => _category = value;
    }

    private string OwnId => Admin.playerData.playerId;

    private string PartnerId => _category == RoomType.Global ? DataAdmin.ServerCode : _receiverId;

    // messages that have arrived end here
    private int Arrived => _lsChatMessageData.Count - _dictDummyChatMessage.Count;

    public RoomType GetDataSourceCategory() => _category;

    public int GetNumberOfChatMessage() => _lsChatMessageData.Count;

    public ChatMessageData? GetChatMessageData(int index)
    {
        if (index >= 0 && index < _lsChatMessageData.Count)
            return Current(_lsChatMessageData[index]);
        Log.Error(TAG, $"GetChatMessageData: _lsChatMessageData out of index, index={index}, _lsChatMessageData.Count={_lsChatMessageData.Count}");
        return null;
    }

    /// <summary>Must come before all else.</summary>
    /// <param name="receiverId">The friend, in a chat of two.</param>
    public void Init(string receiverId)
    {
        if (!_isInitialized)
        {
            var installer = GameInstaller.Instance;
            _chatController = installer.GetManager<ChatController>();
            _clanWorld = installer.GetManager<ClanWorld>();
            _chatLocalDatabase = ChatLocalDatabase.Of(_category);
        }

        (_receiverId, ownerId, _isInitialized) = (receiverId, OwnId, true);
        foreach (var message in _chatController.WaitingIn(_category, receiverId))
            if (!_dictDummyChatMessage.ContainsKey(message.RequestId))
                AddDummy(message.Text, message.RequestId);
    }

    /// <summary>Shows what the player has written while it is on its way.</summary>
    public void CreateDummyChatMessage(string message, string requestId)
    {
        AddDummy(message, requestId);
        TellOfNews();
    }

    /// <summary>Takes away a message that isn't on its way any more.</summary>
    public void RemoveDummyChatMessageIfNeeded(string requestId, bool isNeedToReload)
    {
        if (!_dictDummyChatMessage.Remove(requestId, out var dummy))
            return;
        _lsChatMessageData.Remove(dummy);
        if (isNeedToReload)
            TellOfNews();
    }

    /// <summary>Whether it has something that the friend has written.</summary>
    public bool Holds(string line) => _lsChatMessageData.Exists(message => message.playerId == _receiverId && message.content == line);

    /// <summary>Whether the player was the last who wrote this.</summary>
    public bool IsOwn(string line) => _lsChatMessageData.FindLast(message => message.content == line) is { } last && last.playerId != _receiverId;

    /// <summary>Takes a message that is for this room, as it does by itself with all that come from now on.</summary>
    public void Hear(ChatMessageSignal signal)
    {
        if (signal.roomType != _category || !_isInitialized || !IsForThisRoom(signal.messageData))
            return;
        if (Add(signal.messageData) is not { } message)
            return;
        TellOfNews();
        SaveChatMessage([message]);
    }

    protected override void OnCreate()
    {
        this.RegisterListener<ChatMessageSignal>(Hear);
        this.RegisterListener<ClearChatMessageSignal>(OnClear);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void OnDestroyed() => SaveRest();

    private void TellOfNews() => this.PostEvent(new NewChatMessageSignal(_category, _receiverId));

    // the messages of all friends arrive alike
    private bool IsForThisRoom(MessageEventData message) =>
        _category != RoomType.Friend || message.sender.uid == _receiverId || (message.sender.uid == OwnId && message.receiverId == _receiverId);

    private void OnClear(ClearChatMessageSignal signal)
    {
        if (signal.category == _category && _isInitialized)
            Clear();
    }

    // the next player has other rooms, and another history
    private void OnLogout(LogoutSignal signal)
    {
        SaveRest();
        Clear();
        _lsChatMessageData.Clear();
        _dictDummyChatMessage.Clear();
        _isInitialized = false;
    }

    private void Clear()
    {
        _lsChatMessageData.RemoveRange(0, Arrived);
        _dictAddedChatMessage.Clear();
        senders.Clear();
        Forget();
    }

    // whoever has another name, picture or role by now has it on his old messages, too
    private ChatMessageData Current(ChatMessageData message)
    {
        if (senders.TryGetValue(message.playerId, out var now))
            (message.displayName, message.avatar, message.clanRole) = now;
        return message;
    }

    private void AddDummy(string text, string requestId)
    {
        var message = new ChatMessageData
        {
            id = requestId + "_dummy",
            content = text,
            time = Utilities.GetServerEstimatedDateTime().ToLocalTime(),
            requestId = requestId,
            playerId = OwnId,
            avatar = Admin.playerData.avatar.currentAvatar,
            clanRole = ClanRole.None,
            clanId = _category == RoomType.Clan ? _clanWorld.MyClanId : "",
            friendId = PartnerId,
            messageCategory = _category,
            cellViewPropeties = { isDummy = true },
        };
        _dictDummyChatMessage[requestId] = message;
        _lsChatMessageData.Add(message);
    }

    private ChatMessageData? Add(MessageEventData record)
    {
        var known = record.id == "" || _dictAddedChatMessage.Contains(record.id);
        if (record.sender.uid == OwnId)
            RemoveDummyChatMessageIfNeeded(record.requestId, isNeedToReload: known);
        var role = _category == RoomType.Clan && record.sender.clanRole != "" ? RoleOf(record.sender.clanRole) : ClanRole.None;

        // whoever has deleted his account is remembered as he was
        if (record.sender.displayName != "")
            senders[record.sender.uid] = (record.sender.displayName, record.sender.avatar.currentAvatar, role);
        if (known)
            return null;
        var message = new ChatMessageData
        {
            id = record.id,
            content = record.data.msg,
            avatar = record.sender.avatar.currentAvatar,
            time = TimeOf(record),
            playerId = record.sender.uid,
            displayName = record.sender.displayName,
            requestId = record.requestId,
            clanRole = role,
            clanId = _category == RoomType.Clan ? _clanWorld.MyClanId : "",
            friendId = PartnerId,
            messageCategory = _category,
        };
        Insert(message);
        return message;
    }

    // mostly the newest or the oldest one; equal times go by the id, so that everybody sees the same order.
    // Who waits for a match reads in the order in which it comes: some lines are this machine's own, and its clock may be wrong.
    private bool Insert(ChatMessageData message)
    {
        if (!_dictAddedChatMessage.Add(message.id))
            return false;
        var at = Arrived;
        if (at > 0 && _category != RoomType.Matchmaking && IsLater(_lsChatMessageData[at - 1], message))
        {
            var low = 0;
            for (var high = at - 1; low < high;)
            {
                var middle = (low + high) / 2;
                if (IsLater(_lsChatMessageData[middle], message))
                    high = middle;
                else
                    low = middle + 1;
            }

            at = low;
        }

        _lsChatMessageData.Insert(at, message);
        return true;
    }

    private static bool IsLater(ChatMessageData one, ChatMessageData other)
    {
        var order = one.time.ToUniversalTime().CompareTo(other.time.ToUniversalTime());
        return order > 0 || (order == 0 && string.CompareOrdinal(one.id, other.id) > 0);
    }

    private static DateTime TimeOf(MessageEventData record) =>
        DateTime.TryParse(record.iat, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time) ? time : DateTime.Now;

    private static ClanRole RoleOf(string role) => role.ToLowerInvariant() switch
    {
        "mayors" or "admins" => ClanRole.Leader,
        "elders" => ClanRole.Elder,
        "members" => ClanRole.Member,
        _ => ClanRole.None,
    };
}
