namespace Duskhollow;

/// <summary>A message that the chats haven't taken yet.</summary>
/// <param name="CountryCode">The server, for the chat that a whole server shares.</param>
public sealed record WaitingMessage(string Text, string ReceiverId, RoomType Room, string CountryCode, string RequestId);

// What the player writes goes out in its order, also when the connection is away: then it waits here, also over the end of the game.
public sealed partial class ChatController
{
    // after so many seconds without any host that answers, they are tried again
    private const float Patience = 5;

    // an answer that takes so many seconds hangs on a dead line
    private const float SlowAnswer = 4;

    private readonly List<(WaitingMessage Message, Action? Failed)> waiting = [];
    private readonly Latest visit = new();
    private readonly Latest reconnection = new();
    private bool keeps;
    private bool open;
    private bool sending;
    private double triedAt;
    private double askedAt = double.PositiveInfinity;
    private string waitingKey = "";

    /// <summary>Whether what is written now goes out at once, as far as one can tell.</summary>
    public bool Answers => open && Game.Current.Real.Time - askedAt < SlowAnswer;

    /// <summary>What the player has begun to write, by room and friend.</summary>
    public Dictionary<(RoomType Room, string FriendId), string> Drafts { get; } = [];

    /// <summary>Sends a message as soon as there is a connection. It comes back like everybody else's, with its request id.</summary>
    /// <param name="country_code">The server, for the chat that a whole server shares.</param>
    /// <param name="cbError">Called when it was refused.</param>
    public void SendChatMessage(string message, string receiverId, RoomType roomType, string country_code, string requestId, Action? cbError)
    {
        waiting.Add((new(BadWordFilterManager.FilterBadWords(message), receiverId, roomType, country_code, requestId != "" ? requestId : Guid.NewGuid().ToString()), cbError));
        SendWaiting();
    }

    /// <summary>What the player has written in a room and the chats haven't taken yet.</summary>
    public IEnumerable<WaitingMessage> WaitingIn(RoomType roomType, string receiverId) => waiting.Select(static entry => entry.Message)
        .Where(message => message.Room == roomType && (roomType != RoomType.Friend || message.ReceiverId == receiverId)).ToArray();

    protected override void Tick()
    {
        Watch();
        if (!keeps || _socketService?.GetState() != SocketState.Closed || Game.Current.Real.Time - triedAt < Patience)
            return;
        triedAt = Game.Current.Real.Time;
        Reconnect();
    }

    protected override void OnAppQuit() => SaveWaiting();

    private void Watch()
    {
        if (open == IsConnectSuccess())
            return;
        open = !open;
        if (open)
        {
            this.PostEvent(new ChatControllerReconnect());
            SendWaiting();
        }
    }

    private async void SendWaiting()
    {
        if (sending)
            return;
        sending = true;
        while (waiting.Count > 0 && open && this.Exists())
        {
            var entry = waiting[0];
            var request = CreateRequestData(entry.Message.Room, entry.Message.ReceiverId, entry.Message.Text, entry.Message.RequestId);
            if (entry.Message.CountryCode != "")
                request["country_code"] = entry.Message.CountryCode;
            // a break takes the answer along, but perhaps not the message: the chats take each request once
            if (await Send(request) is not { } taken)
            {
                await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(200));
                continue;
            }

            askedAt = double.PositiveInfinity;
            if (waiting.Remove(entry) && !taken)
                entry.Failed?.Invoke();
        }

        (sending, askedAt) = (false, double.PositiveInfinity);
    }

    // null when nobody knows
    private async Task<bool?> Send(Dictionary<string, object?> request)
    {
        askedAt = Math.Min(askedAt, Game.Current.Real.Time);
        try
        {
            return (await Acknowledged.EmitAckWithSocketResponse<object>(_socketService!, "message", request)).status == SocketAckResponse<object>.Success;
        }
        catch (Exception error)
        {
            Log.Warning(TAG, $"{nameof(SendChatMessage)} failed : {error.GetType().Name}");
            return null;
        }
    }

    private void LoadWaiting()
    {
        waitingKey = "WaitingChat_" + Admin.playerData.playerId;
        if (DataManager.GetString(waitingKey) is not { Length: > 0 } stored)
            return;
        DataManager.SetString(waitingKey, "");
        foreach (var message in Utilities.DeserializeObject<List<WaitingMessage>>(stored) ?? [])
            waiting.Add((message, null));
    }

    private void SaveWaiting()
    {
        if (waiting.Count > 0)
            DataManager.SetString(waitingKey, Utilities.SerializeObject(waiting.ConvertAll(static entry => entry.Message)));
    }
}
