using Microsoft.AspNetCore.SignalR;
using Microsoft.AspNetCore.SignalR.Client;

namespace Duskhollow;

/// <summary>
/// What the player does in a match, kept until the server has taken it. What a break of the line has swallowed goes out
/// again with the next connection, in its order. The server counts along, so that nothing counts twice.
/// </summary>
internal sealed class HubDeeds
{
    /// <summary>After so many milliseconds the match has gone on, and a vote would count for another day.</summary>
    private const int Lifetime = 60000;

    private readonly Lock gate = new();
    private readonly string program = Guid.NewGuid().ToString("N");
    private readonly List<Deed> waiting = [];
    private HubConnection? open;

    /// <summary>Ends with the line. A hub that is on its way back would keep what it was asked to send, and send it beside what comes again.</summary>
    private CancellationTokenSource lineEnds = new();
    private int next;

    private sealed record Deed(int Number, string Method, ClientOpCode Operation, object Data)
    {
        public long Born { get; } = Environment.TickCount64;

        public TaskCompletionSource<string?> Answer { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        /// <summary>Tells the answer; null until it has come.</summary>
        public Action? Tell { get; set; }
    }

    /// <summary>A line is being opened: tells the server who speaks, and the number of the first deed that will come over it.</summary>
    public string Greet()
    {
        lock (gate)
        {
            open = null;
            lineEnds.Cancel();
            lineEnds = new CancellationTokenSource();
            while (waiting.Count > 0 && Environment.TickCount64 - waiting[0].Born > Lifetime)
            {
                // its answer may have come, and waited for that of an earlier one
                if (waiting[0].Tell is { } tell)
                    tell();
                else
                    waiting[0].Answer.TrySetResult("too late");
                waiting.RemoveAt(0);
            }

            return $"{program} {(waiting.Count > 0 ? waiting[0].Number : next)}";
        }
    }

    /// <summary>The line stands.</summary>
    public void SendAll(HubConnection hub)
    {
        lock (gate)
        {
            open = hub;
            foreach (var deed in waiting)
                Send(deed, hub, lineEnds.Token);
        }
    }

    /// <summary>Sends a deed now or as soon as there is a line. Answers why the server has refused it; null when it counts.</summary>
    public Task<string?> Add(string method, ClientOpCode operation, object data)
    {
        lock (gate)
        {
            var deed = new Deed(next++, method, operation, data);
            waiting.Add(deed);
            if (open is { State: HubConnectionState.Connected } hub)
                Send(deed, hub, lineEnds.Token);
            return deed.Answer.Task;
        }
    }

    private async void Send(Deed deed, HubConnection hub, CancellationToken end)
    {
        string? answer;
        try
        {
            answer = await hub.InvokeAsync<string?>(deed.Method, deed.Operation, deed.Data, end).ConfigureAwait(false);
        }
        catch (HubException error) when (hub.State == HubConnectionState.Connected)
        {
            // the server can't do anything with it, and never will
            answer = error.Message;
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            return;
        }

        lock (gate)
        {
            // the next line has been told already that this one comes again
            if (end.IsCancellationRequested)
                return;
            deed.Tell = () => deed.Answer.TrySetResult(answer);

            // answers that arrive together come here in any order, but what was done first is told first
            while (waiting is [{ Tell: { } tell }, ..])
            {
                waiting.RemoveAt(0);
                tell();
            }
        }
    }
}
