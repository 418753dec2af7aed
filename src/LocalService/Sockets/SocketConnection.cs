/*
 * Runs one web socket from its opening frame to its end. Run starts three tasks, for writing,
 * pinging and the time limit on joining, and itself reads; all share one cancellation source, so
 * whichever cancels it ends the whole connection. Incoming frames are handled one at a time, from
 * Read through Take to Join or to the event's handler in its namespace. Outgoing frames from any
 * thread pass through Post into the outbox, which Write empties in order. Events count only for a
 * namespace that the client has joined before.
 */
using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>One web socket: speaks the transport's frames (open, ping, pong, message) and hands packets to the namespaces that the client joined.</summary>
internal sealed class SocketConnection(WebSocket socket, HttpRequest request, SocketServer server)
{
    private const int MaxWaitingPackets = 4096;
    private const int MaxWaitingBytes = 200_000;
    /// <summary>
    /// Limits a whole message in bytes until the first namespace is joined, and is handed to
    /// IsReadable for event bodies afterwards.
    /// </summary>
    private const int LongestText = 4000;

    private readonly Channel<byte[]> outbox = Channel.CreateBounded<byte[]>(MaxWaitingPackets);
    private readonly ConcurrentDictionary<string, (SocketNamespace Space, SocketClient Client)> joined = new();
    private readonly CancellationTokenSource ending = new();
    /// <summary>
    /// One entry for each admitted join, kept until the connection ends even if the client leaves
    /// the namespace earlier. Only the reading flow touches the list, so it needs no lock.
    /// </summary>
    private readonly List<IDisposable> entries = [];

    /// <summary>When the client was asked whether it is still there, as long as it hasn't answered.</summary>
    private readonly ConcurrentQueue<long> unanswered = new();
    private Budget budget = SocketServer.NewBudget();
    /// <summary>
    /// What the current frame costs: Read sets it to 1, an event may change it, and Read spends it
    /// afterwards.
    /// </summary>
    private int price;
    /// <summary>
    /// Includes the frame that is just being sent, as Write subtracts it only afterwards.
    /// </summary>
    private int waitingBytes;
    private long lastHeard = Environment.TickCount64;
    private long reachedUntil = Environment.TickCount64;
    /// <summary>
    /// Set by the reading flow and read by ExpectToJoin on another thread, hence volatile.
    /// </summary>
    private volatile bool hasJoined;

    public HttpRequest Request => request;

    /// <summary>What was sent until then has reached the client, by the machine's own clock: it has answered a question that came after it.</summary>
    public long ReachedUntil => Interlocked.Read(ref reachedUntil);

    /// <summary>Serves the client until it leaves, falls silent or is thrown out.</summary>
    public async Task Run(CancellationToken serverStops)
    {
        using var registration = serverStops.Register(ending.Cancel);
        var writing = Write();
        var pinging = Ping();
        var joining = ExpectToJoin();
        try
        {
            Post("0" + new JsonObject
            {
                ["sid"] = NewId(),
                ["upgrades"] = new JsonArray(),
                ["pingInterval"] = (int)server.PingInterval.TotalMilliseconds,
                ["pingTimeout"] = (int)server.PingTimeout.TotalMilliseconds,
                ["maxPayload"] = SocketServer.MaxPayload,
            }.ToJsonString());
            await Read();
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException)
        {
            // The usual end of a connection: the other side has gone.
        }
        finally
        {
            // Cancelling comes first, because the three tasks awaited at the end would otherwise
            // go on. They catch the cancellation themselves, so the wait doesn't throw for it.
            ending.Cancel();
            foreach (var entry in entries)
                entry.Dispose();
            foreach (var path in joined.Keys)
                Leave(path, tell: false);
            await Task.WhenAll(writing, pinging, joining);
        }
    }

    public void Send(SocketPacket packet) => Post("4" + packet);

    /// <summary>
    /// Only the caller who removes the entry goes on, so the namespace hears of a leaving client
    /// once, even if a disconnect and the end of the connection coincide.
    /// </summary>
    public void Leave(string path, bool tell)
    {
        if (!joined.TryRemove(path, out var place))
            return;
        if (tell)
            Send(new SocketPacket(SocketPacket.Kinds.Disconnect, path, null, null));
        place.Space.Leave(place.Client);
    }

    private static string NewId() => Convert.ToHexStringLower(System.Security.Cryptography.RandomNumberGenerator.GetBytes(10));

    /// <summary>Whoever doesn't read what he is told loses his connection.</summary>
    private void Post(string frame)
    {
        var bytes = Encoding.UTF8.GetBytes(frame);
        // The bytes are compared before the new frame is added: at 199,000 waiting, a frame of
        // 5,000 still gets in, and the next one ends the connection. A full channel makes TryWrite
        // return false instead of waiting.
        if (Volatile.Read(ref waitingBytes) > MaxWaitingBytes || !outbox.Writer.TryWrite(bytes))
            ending.Cancel();
        else
            Interlocked.Add(ref waitingBytes, bytes.Length);
    }

    private async Task Write()
    {
        try
        {
            await foreach (var frame in outbox.Reader.ReadAllAsync(ending.Token))
            {
                await socket.SendAsync(frame, WebSocketMessageType.Text, true, ending.Token);
                Interlocked.Add(ref waitingBytes, -frame.Length);
            }
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            ending.Cancel();
        }
    }

    private async Task Ping()
    {
        try
        {
            while (true)
            {
                await Task.Delay(server.PingInterval, ending.Token);
                // Anything received counts as a sign of life, not just a pong. With an interval of
                // 25 s and a timeout of 20 s, more than 45 s of silence end the connection; the
                // loop itself then stops at its next delay.
                if (Environment.TickCount64 - Interlocked.Read(ref lastHeard) > (server.PingInterval + server.PingTimeout).TotalMilliseconds)
                    ending.Cancel();
                // The time is queued before the ping goes out, so that an answer finds it there.
                // Whatever was posted earlier stands ahead of the ping in the outbox, which is why
                // a pong proves its arrival.
                unanswered.Enqueue(Environment.TickCount64);
                Post("2");
            }
        }
        catch (OperationCanceledException)
        {
            // The connection has ended.
        }
    }

    private async Task ExpectToJoin()
    {
        // The empty continuation swallows the cancellation; without it, this task would throw when
        // Run awaits it.
        await Task.Delay(server.JoinTimeout, ending.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
        if (!hasJoined)
            ending.Cancel();
    }

    private async Task Read()
    {
        var buffer = new byte[16 * 1024];
        using var message = new MemoryStream();
        while (true)
        {
            var part = await socket.ReceiveAsync(buffer.AsMemory(), ending.Token);
            Interlocked.Exchange(ref lastHeard, Environment.TickCount64);
            if (part.MessageType == WebSocketMessageType.Close)
            {
                await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, ending.Token);
                return;
            }

            // Checked before the part is stored, so a message sent in many pieces can't grow past
            // the limit either.
            if (message.Length + part.Count > (hasJoined ? SocketServer.MaxPayload : LongestText))
            {
                server.Tell("A socket message was too long.", unknown: true);
                await socket.CloseOutputAsync(WebSocketCloseStatus.MessageTooBig, null, ending.Token);
                return;
            }

            message.Write(buffer, 0, part.Count);
            if (!part.EndOfMessage)
                continue;
            // A binary message becomes an empty frame, which Take reports as unknown.
            var frame = part.MessageType == WebSocketMessageType.Text ? Encoding.UTF8.GetString(message.GetBuffer(), 0, (int)message.Length) : "";
            message.SetLength(0);
            if (frame == "1")
                return;
            price = 1;
            Take(frame);
            // Paid after the work, so waiting here holds up the next frame, not this one. The
            // frame that joins a namespace is already charged to the player's budget, which Join
            // has put in place by then.
            await budget.Spend(price, ending.Token);
        }
    }

    private void Take(string frame)
    {
        switch (frame)
        {
            case "3":
                // Pongs are matched with the oldest open question, and the time of asking is kept,
                // not that of the answer: asked at 1000 and answered at 1400 gives 1000. A pong
                // without a question changes nothing.
                if (unanswered.TryDequeue(out var asked))
                    Interlocked.Exchange(ref reachedUntil, asked);
                return;
            case ['2', .. var probe]:
                Post("3" + probe);
                return;
            case ['4', .. var text] when SocketPacket.Read(text) is { } packet:
                Take(packet);
                return;
            default:
                server.Tell("A socket frame has an unknown form.", unknown: true);
                return;
        }
    }

    private void Take(SocketPacket packet)
    {
        switch (packet.Kind)
        {
            case SocketPacket.Kinds.Connect:
                Join(packet.Namespace);
                break;
            case SocketPacket.Kinds.Disconnect:
                // Must be set before Leave, which takes the client out of the list and hands it to
                // the namespace.
                if (joined.TryGetValue(packet.Namespace, out var place))
                    place.Client.HasSaidGoodbye = true;
                Leave(packet.Namespace, tell: false);
                break;
            case SocketPacket.Kinds.Event:
                Run(packet);
                break;
            default:
                server.Tell($"{packet.Namespace} got a {packet.Kind} packet that nobody waits for.", unknown: true);
                break;
        }
    }

    private void Join(string path)
    {
        if (server.Find(path) is not { } space)
        {
            server.Tell($"There is no namespace {path}.", unknown: true);
            Refuse(path, "Invalid namespace");
            return;
        }

        var client = new SocketClient(this, path);
        if (space.Admit(client) is not { } playerId)
        {
            server.Tell($"{path} turned a client away: its token isn't valid.");
            Refuse(path, "Unauthorized");
            return;
        }

        client.PlayerId = playerId;
        entries.Add(server.Lines.Add(playerId, ending.Cancel));
        // Asked again because the session may have ended between the first check and the entry in
        // Lines, when CloseAll couldn't find this connection yet. If it ends later, CloseAll finds
        // the entry.
        if (space.Admit(client) is null)
        {
            ending.Cancel();
            return;
        }

        // Joining the same namespace again is passed over without an answer, and the first client
        // stays.
        if (joined.TryAdd(path, (space, client)))
        {
            hasJoined = true;
            budget = server.BudgetOf(playerId);
            // Queued before Enter, so that what the namespace sends on entering arrives after the
            // confirmation.
            Send(new SocketPacket(SocketPacket.Kinds.Connect, path, null, new JsonObject { ["sid"] = NewId() }));
            space.Enter(client);
        }
    }

    private void Refuse(string path, string message) =>
        Send(new SocketPacket(SocketPacket.Kinds.Refused, path, null, new JsonObject { ["message"] = message }));

    private void Run(SocketPacket packet)
    {
        // An event is a list of its name and at most one payload, such as ["move"] or ["move",
        // {"x": 1}].
        if (!joined.TryGetValue(packet.Namespace, out var place)
            || packet.Body is not JsonArray { Count: 1 or 2 } body
            || !body.IsReadable(LongestText)
            || body[0] is not JsonValue first || !first.TryGetValue<string>(out var name))
        {
            server.Tell($"{packet.Namespace} got an event that isn't one.", unknown: true);
            return;
        }

        price = place.Space.PriceOf(name);
        SocketAnswer? answer;
        try
        {
            answer = place.Space.Handle(place.Client, name, body.Count == 2 ? body[1] : null);
            if (answer is null)
                server.Tell($"{packet.Namespace} doesn't know the event {name} with {Shape(body)}.", unknown: true);
        }
        catch (ObjectDisposedException)
        {
            // the service ends; nobody waits for the answer any more
            return;
        }
        catch (Exception error)
        {
            // A handler's failure doesn't end the connection. Trouble that DiskTrouble recognises
            // is answered with its own key, while other errors leave the answer null.
            var trouble = DiskTrouble.Of(error);
            server.Tell($"{packet.Namespace} failed at the event {name}: {error}", unknown: trouble is null);
            answer = trouble is null ? null : SocketAnswer.Refuse(trouble);
        }

        if (packet.AnswerId is { } id)
        {
            // Null stands for an unknown event as well as an unexpected error, and both get the
            // same refusal. A sender who gave no answer id hears nothing either way.
            answer ??= SocketAnswer.Refuse("SERVER_UNKNOWN_ERROR");
            Send(new SocketPacket(SocketPacket.Kinds.Answer, packet.Namespace, id, new JsonArray(answer.ToJson())));
        }
    }

    /// <summary>The keys of a payload without their values, which may be private.</summary>
    private static string Shape(JsonArray body) => body.Count < 2 ? "no payload"
        : body[1] is JsonObject data ? "the keys " + string.Join(", ", data.Select(pair => pair.Key))
        : "a payload that is no object";
}
