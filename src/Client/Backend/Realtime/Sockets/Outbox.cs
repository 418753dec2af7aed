namespace Duskhollow;

/// <summary>What is said while the line may be down. It goes out in its order as soon as the line stands, and stays until it was heard.</summary>
public sealed class Outbox
{
    private const int LongestFarewellInMs = 60000;

    private readonly Queue<(string EventName, Dictionary<string, object?> Data)> unsaid = [];
    private bool isSaying;

    public void Add(string eventName, Dictionary<string, object?> data) => unsaid.Enqueue((eventName, data));

    public void Clear() => unsaid.Clear();

    /// <summary>Sends what waits; to be called in every frame.</summary>
    /// <param name="answered">Gets the answer to each.</param>
    public async void Send(SocketIOService? socket, Action<string, SocketAckResponse<object>>? answered = null)
    {
        if (isSaying || unsaid.Count == 0 || socket?.GetState() != SocketState.Open)
            return;
        isSaying = true;
        try
        {
            await socket.EmitAll(unsaid, answered);
        }
        finally
        {
            isSaying = false;
        }
    }

    /// <summary>Closes a line, and says before what still waits: whoever leaves while it is down would otherwise be put into the next match.</summary>
    public Task Close(SocketIOService socket)
    {
        Queue<(string, Dictionary<string, object?>)> words = new(unsaid);
        unsaid.Clear();
        if (words.Count == 0)
            return socket.Disconnect();
        SayLast(socket, words).Forget();
        return Task.CompletedTask;
    }

    private static async Task SayLast(SocketIOService socket, Queue<(string EventName, Dictionary<string, object?> Data)> words)
    {
        for (var giveUp = Environment.TickCount64 + LongestFarewellInMs; words.Count > 0 && Environment.TickCount64 < giveUp;)
        {
            await TaskTool.WaitUntil(() => socket.GetState() == SocketState.Open, (int)Math.Max(0, giveUp - Environment.TickCount64), 100);
            await socket.EmitAll(words);
        }

        await socket.Disconnect();
    }
}
