using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Tells players at once what others have done to them. Whoever isn't there finds it at the next log-in.</summary>
internal sealed class PushNamespace(IPlayers players, Store store) : SocketNamespace("/events/push_notification")
{
    private const string Event = "push_notification";

    /// <summary>A broken connection comes back within this time, or its player is away.</summary>
    public static readonly TimeSpan Comeback = TimeSpan.FromMinutes(2);

    /// <summary>So many of the last notices are kept for each player, in case they were sent into a line that was dead already.</summary>
    private const int MostRecent = WaitingNotices.Most;

    private readonly ConcurrentDictionary<string, Break> breaks = new();

    /// <summary>Held while it is decided whether a player is away, so that nobody comes back unseen meanwhile.</summary>
    private readonly Lock leaving = new();
    private readonly ConcurrentDictionary<string, Queue<(long At, JsonObject Notice, bool Lasts)>> recent = new();

    /// <summary>Since when a player's connection is gone, and what it has missed.</summary>
    private sealed record Break(DateTime Since, List<JsonObject> Missed);

    protected internal override string? Admit(SocketClient client) => players.FromAccessToken(client.Token);

    protected internal override void Joined(SocketClient client)
    {
        Break? gap;
        IReadOnlyList<string> waiting;
        lock (leaving)
        {
            waiting = store.Run(() => store.Of<WaitingNotices>(client.PlayerId).TakeAll());
            if (breaks.TryRemove(client.PlayerId, out gap) && DateTime.UtcNow - gap.Since > Comeback)
                gap = null;
        }

        foreach (var notice in waiting)
            Hand(JsonNode.Parse(notice)!.AsObject(), lasts: true);
        if (gap is null)
            return;
        lock (gap.Missed)
        {
            foreach (var notice in gap.Missed)
                Hand(notice, lasts: false);
        }

        // this line may be dying, too
        void Hand(JsonObject notice, bool lasts)
        {
            client.Send(Event, notice.DeepClone());
            Keep(client.PlayerId, notice, lasts);
        }
    }

    protected internal override void Left(SocketClient client)
    {
        var now = DateTime.UtcNow;
        foreach (var (id, gap) in breaks)
            if (now - gap.Since > Comeback)
                breaks.TryRemove(id, out _);
        List<(long At, JsonObject Notice, bool Lasts)> missed = [];
        if (!client.HasSaidGoodbye && recent.TryGetValue(client.PlayerId, out var sent))
            lock (sent)
                missed.AddRange(sent.Where(notice => notice.At >= client.ReachedUntil));
        lock (leaving)
        {
            if (!IsOnline(client.PlayerId))
            {
                recent.TryRemove(client.PlayerId, out _);
                breaks[client.PlayerId] = new Break(now, [.. missed.Where(static notice => !notice.Lasts).Select(static notice => notice.Notice)]);
                if (missed.Exists(static notice => notice.Lasts))
                    store.Run(() => store.Of<WaitingNotices>(client.PlayerId).Add(missed.Where(static notice => notice.Lasts).Select(static notice => notice.Notice)));
                return;
            }
        }

        // the next line was there before this one was known to be dead; games know what they have heard before by its id
        foreach (var (_, notice, _) in missed)
            Send(client.PlayerId, Event, notice.DeepClone());
    }

    /// <summary>Sends a notice now, or when a connection comes that has just broken, or is only on its way: whoever logs in has read his records before it stands.</summary>
    /// <param name="lasts">Whether it waits for longer than that, should the line be dying.</param>
    public void Tell(string playerId, JsonObject notice, bool lasts)
    {
        if (IsOnline(playerId))
        {
            Send(playerId, Event, notice);
            Keep(playerId, notice, lasts);
            return;
        }

        // a break that was too long ago holds nothing that anybody will hear
        var gap = breaks.AddOrUpdate(playerId, static _ => new Break(DateTime.UtcNow, []), static (_, old) => DateTime.UtcNow - old.Since > Comeback ? new Break(DateTime.UtcNow, []) : old);
        lock (gap.Missed)
        {
            if (gap.Missed.Count < WaitingNotices.Most)
                gap.Missed.Add(notice);
        }
    }

    private void Keep(string playerId, JsonObject notice, bool lasts)
    {
        // whoever comes back reads all his records anew
        if (notice.Text("Code") == Crier.Code || !IsOnline(playerId))
            return;
        var sent = recent.GetOrAdd(playerId, static _ => []);
        lock (sent)
        {
            sent.Enqueue((Environment.TickCount64, notice, lasts));
            if (sent.Count > MostRecent)
                sent.Dequeue();
        }
    }
}

/// <summary>Notices that a player has to get, however late.</summary>
internal sealed class WaitingNotices : Entity
{
    public const int Most = 20;

    public List<string> Texts { get; set; } = [];

    public void Add(IEnumerable<JsonObject> notices)
    {
        Texts.AddRange(notices.Select(static notice => notice.ToJsonString()));
        if (Texts.Count > Most)
            Texts.RemoveRange(0, Texts.Count - Most);
    }

    public IReadOnlyList<string> TakeAll()
    {
        var all = Texts;
        Texts = [];
        return all;
    }
}

/// <summary>Sends notices once the piece of work that causes them is kept.</summary>
internal sealed class Notices(Store store, IServiceProvider parts)
{
    // each needs the other, and the last calls are still at work while the service ends
    private readonly Lazy<PushNamespace> sockets = new(() => (PushNamespace)parts.GetService(typeof(PushNamespace))!);

    private PushNamespace Sockets => sockets.Value;

    /// <summary>Whether somebody is there to hear a notice now.</summary>
    public bool Reaches(string playerId) => Sockets.IsOnline(playerId);

    /// <summary>Everybody who hears notices now.</summary>
    public IEnumerable<string> Listeners => Sockets.Clients.Select(static client => client.PlayerId).Distinct();

    /// <summary>The notice's keys differ by its code.</summary>
    public void Send(string playerId, string code, JsonObject content) => Send(playerId, code, content, lasts: false);

    /// <summary>Sends a notice that waits for a player who isn't there.</summary>
    public void Leave(string playerId, string code, JsonObject content)
    {
        if (Reaches(playerId))
        {
            Send(playerId, code, content, lasts: true);
            return;
        }

        Sign(code, content);
        store.Of<WaitingNotices>(playerId).Add([content]);
    }

    /// <summary>Takes back what somebody caused and the player hasn't heard of yet. False when there is no such notice.</summary>
    public bool Recall(string playerId, string code, string from) => store.Of<WaitingNotices>(playerId).Texts.RemoveAll(text =>
        JsonNode.Parse(text)!.AsObject() is var notice && notice.Text("Code") == code && notice.Text("From") == from) > 0;

    private void Send(string playerId, string code, JsonObject content, bool lasts)
    {
        Sign(code, content);
        store.Afterwards(() => Sockets.Tell(playerId, content, lasts));
    }

    private static void Sign(string code, JsonObject content)
    {
        content["message_id"] = Guid.NewGuid().ToString("N");
        content["Code"] = code;
    }
}
