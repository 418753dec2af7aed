namespace Duskhollow;

// What the chats are asked.
public sealed partial class ChatController
{
    private readonly List<string> _lsPlayerIdNeedVerify = [];

    // who has come or gone since the last question about it
    private readonly HashSet<string> comeOrGone = [];
    private Routine? polling;

    private static SocketEmitAckManager Acknowledged => GameInstaller.Instance.GetManager<SocketEmitAckManager>();

    /// <summary>Opens the chat with a friend.</summary>
    public async Task JoinRoom(RoomType roomType, string friendId)
    {
        if (IsConnectSuccess())
            await Ask<object>("join_room", new() { ["room_type"] = NameOf(roomType), ["receiver"] = friendId }, nameof(JoinRoom));
    }

    /// <summary>Tells the chats that the player is done with a room; nobody waits for an answer.</summary>
    public void LeaveChat(RoomType roomType)
    {
        _socketService?.Emit("leave", CreateRequestData(roomType, Admin.playerData.playerId, "", ""));
        this.PostEvent(new LeaveChatSignal());
    }

    /// <summary>Asks for older messages of a room; page 0 is the newest.</summary>
    /// <param name="OnFetchMessageCb">Gets the page, an empty one at the end of the history, and null when it can't be had.</param>
    public async void FetchChatMessage(Action<List<MessageEventData>?> OnFetchMessageCb, int index, RoomType roomType, string receiver, string country_code)
    {
        var request = new Dictionary<string, object?> { ["page_index"] = index, ["room_type"] = NameOf(roomType) };
        if (receiver != "")
            request["receiver"] = receiver;
        if (country_code != "")
            request["country_code"] = country_code;
        var answer = IsConnectSuccess() ? await Ask<List<string>>("fetch_chat_message", request, nameof(FetchChatMessage)) : null;
        OnFetchMessageCb(answer?.data is { } page
            ? await Task.Run(() => page.ConvertAll(static text => Utilities.DeserializeObject<MessageEventData>(text)).OfType<MessageEventData>().ToList())
            : null);
    }

    /// <summary>Wants to know whether a player is online; a <see cref="PlayerStatusUpdatedSignal"/> tells it.</summary>
    public void RequestPlayerOnlineStatus(string playerId) => RequestPlayersOnlineStatus([playerId]);

    /// <inheritdoc cref="RequestPlayerOnlineStatus"/>
    public void RequestPlayersOnlineStatus(IEnumerable<string> lsPlayerId) => _lsPlayerIdNeedVerify.AddRange(lsPlayerId.Except(_lsPlayerIdNeedVerify));

    /// <summary>How many players are online, by server; empty when that can't be told.</summary>
    public async Task<Dictionary<string, int>> GetCCU() => await Poll<Dictionary<string, int>>("get_ccu", []) ?? [];

    private static string NameOf(RoomType roomType) => roomType.ToString().ToLowerInvariant();

    private static Dictionary<string, object?> CreateRequestData(RoomType roomType, string receiverInfo, string message, string requestId) => new()
    {
        ["room_type"] = NameOf(roomType),
        ["receiver"] = receiverInfo,
        ["data"] = new Dictionary<string, string> { ["msg"] = message },
        ["req_id"] = requestId != "" ? requestId : Guid.NewGuid().ToString(),
    };

    private void StartPolling()
    {
        polling?.Stop();
        polling = Start(async routine =>
        {
            while (true)
            {
                await routine.Seconds(Setting.delayTimeBetweenFetchPlayerStatus);
                if (_lsPlayerIdNeedVerify.Count > 0 && IsConnectSuccess())
                    await FetchPlayerOnlineStatus();
            }
        });
    }

    private async Task FetchPlayerOnlineStatus()
    {
        string[] asked = [.. _lsPlayerIdNeedVerify];
        comeOrGone.Clear();
        // what a break has swallowed is asked again
        if (await Poll<Dictionary<string, bool>>("fetch_player_online_status", new() { ["ls_target_player_id"] = asked }) is not { } online || !this.Exists())
            return;
        _lsPlayerIdNeedVerify.RemoveAll(asked.Contains);
        // news may overtake the answer
        foreach (var playerId in comeOrGone)
            online.Remove(playerId);
        this.PostEvent(new PlayerStatusUpdatedSignal(online));
    }

    // a refusal has been told by the way; a break shows in the chats, and what it has cut off is asked again after it
    private async Task<SocketAckResponse<T>?> Ask<T>(string name, Dictionary<string, object?> data, string operation)
    {
        while (true)
        {
            try
            {
                var answer = await Acknowledged.EmitAckWithSocketResponse<T>(_socketService ?? throw new InvalidOperationException("there is no connection"), name, data);
                return answer.status == SocketAckResponse<T>.Success ? answer : null;
            }
            catch (Exception error)
            {
                Log.Warning(TAG, $"{operation} failed : {error.GetType().Name}");
                // a connection that stands is only slow, and no other one will come that would ask again
                if (error is not TimeoutException || !IsConnectSuccess())
                    return null;
            }
        }
    }

    // nobody waits for these, so nobody is disturbed when they fail
    private async Task<T?> Poll<T>(string name, Dictionary<string, object?> data)
    {
        if (!IsConnectSuccess())
            return default;
        try
        {
            var answer = await _socketService!.EmitAck<SocketAckResponse<T>>(name, data);
            if (answer is { status: SocketAckResponse<T>.Success })
                return answer.data;
            Log.Error(TAG, $"{name} refused: {answer?.msg}");
        }
        catch (Exception error)
        {
            Log.Warning(TAG, $"{name} failed: {error.GetType().Name}");
        }

        return default;
    }
}
