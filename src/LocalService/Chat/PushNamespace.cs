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

    /// <summary>Held while somebody comes, goes or is told something, so that nothing falls between two lines.</summary>
    private readonly Lock gate = new();
    private readonly Dictionary<string, Break> breaks = [];
    private readonly Dictionary<string, Queue<(long At, JsonObject Notice, bool Lasts)>> recent = [];

    /// <summary>Since when a player's connection is gone, and what it has missed.</summary>
    private sealed record Break(DateTime Since, List<JsonObject> Missed);

    protected internal override string? Admit(SocketClient client) => players.FromAccessToken(client.Token);

    protected internal override void Joined(SocketClient client)
    {
        lock (gate)
        {
            foreach (var notice in store.Run(() => store.Of<WaitingNotices>(client.PlayerId).TakeAll()))
                Tell(client.PlayerId, JsonNode.Parse(notice)!.AsObject(), lasts: true);
            if (!breaks.Remove(client.PlayerId, out var gap) || DateTime.UtcNow - gap.Since > Comeback)
                return;
            foreach (var notice in gap.Missed)
                Tell(client.PlayerId, notice, lasts: false);
        }
    }

    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            var now = DateTime.UtcNow;
            foreach (var (id, gap) in breaks)
                if (now - gap.Since > Comeback)
                    breaks.Remove(id);
            var missed = client.HasSaidGoodbye ? [] : recent.GetValueOrDefault(client.PlayerId, []).Where(notice => notice.At >= client.ReachedUntil).ToArray();
            if (!IsOnline(client.PlayerId))
            {
                recent.Remove(client.PlayerId);
                breaks[client.PlayerId] = new Break(now, []);
            }

            // the next line may have been there before this one was known to be dead; games know what they have heard before by its id
            foreach (var (_, notice, lasts) in missed)
                Tell(client.PlayerId, notice, lasts);
        }
    }

    /// <summary>
    /// Sends a notice now. It waits a little for a player whose connection has just broken, or who is logging in: he has read his
    /// records by then, but isn't connected yet.
    /// </summary>
    /// <param name="lasts">Whether it waits for longer than that.</param>
    public void Tell(string playerId, JsonObject notice, bool lasts)
    {
        lock (gate)
        {
            if (IsOnline(playerId))
            {
                Send(playerId, Event, notice);
                Keep(playerId, notice, lasts);
                return;
            }

            if (lasts)
            {
                store.Run(() => store.Of<WaitingNotices>(playerId).Add(notice));
                return;
            }

            // a break that was too long ago holds nothing that anybody will hear
            if (!breaks.TryGetValue(playerId, out var gap) || DateTime.UtcNow - gap.Since > Comeback)
                breaks[playerId] = gap = new Break(DateTime.UtcNow, []);
            if (gap.Missed.Count < WaitingNotices.Most)
                gap.Missed.Add(notice);
        }
    }

    /// <summary>Keeps a notice that is no news any more from coming again.</summary>
    public void Forget(string playerId, Predicate<JsonObject> isOver)
    {
        lock (gate)
        {
            if (recent.TryGetValue(playerId, out var sent))
                recent[playerId] = new(sent.Where(notice => !isOver(notice.Notice)));
            if (breaks.TryGetValue(playerId, out var gap))
                gap.Missed.RemoveAll(isOver);
        }
    }

    // any line may be dying
    private void Keep(string playerId, JsonObject notice, bool lasts)
    {
        // whoever comes back reads all his records anew
        if (notice.Text("Code") == Crier.Code)
            return;
        if (!recent.TryGetValue(playerId, out var sent))
            recent[playerId] = sent = [];
        sent.Enqueue((Environment.TickCount64, notice, lasts));
        if (sent.Count > MostRecent)
            sent.Dequeue();
    }
}

/// <summary>Notices that a player has to get, however late.</summary>
internal sealed class WaitingNotices : Entity
{
    public const int Most = 20;

    public List<string> Texts { get; set; } = [];

    public void Add(JsonObject notice)
    {
        Texts.Add(notice.ToJsonString());
        if (Texts.Count > Most)
            Texts.RemoveAt(0);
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
        store.Of<WaitingNotices>(playerId).Add(content);
    }

    /// <summary>Takes back what somebody has caused: it is over, and isn't told any more. True when the player has never heard of it.</summary>
    public bool Recall(string playerId, string code, string from)
    {
        store.Afterwards(() => Sockets.Forget(playerId, IsMeant));
        return store.Of<WaitingNotices>(playerId).Texts.RemoveAll(text => IsMeant(JsonNode.Parse(text)!.AsObject())) > 0;

        bool IsMeant(JsonObject notice) => notice.Text("Code") == code && notice.Text("From") == from;
    }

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
