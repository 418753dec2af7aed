namespace Duskhollow.LocalService;

/// <summary>A group of calls that belong together, such as everything about friends.</summary>
internal interface ICalls
{
    /// <summary>Enters the group's calls. Those that aren't entered anywhere are refused and logged as unknown.</summary>
    void Register(CallTable table);
}

/// <summary>Who may make a call, and how it runs.</summary>
internal enum CallKind
{
    /// <summary>For signed-in players. Runs as one piece of work on the store, and changes nothing if it is refused.</summary>
    Player,

    /// <summary>The same, but its answer lets somebody in, so it's never written down.</summary>
    PlayerKey,

    /// <summary>The same as for players, for everybody.</summary>
    Anyone,

    /// <summary>For signed-in players. Asks other parts of the service, so it goes to the store by itself.</summary>
    Free,
}

/// <summary>All calls of the gateway.</summary>
internal sealed class CallTable
{
    private readonly List<Entry> entries = [];

    /// <summary>A verb and a path, with the keys that the call may bring.</summary>
    public sealed record Entry(string Verb, string Path, string[] Keys, CallKind Kind, Func<Call, Reply> Run)
    {
        /// <summary>Whether the caller only wants to see something. What is noted by the way may get lost.</summary>
        public bool OnlyLooks => Path.StartsWith("p/ex/Client/Get", StringComparison.Ordinal);
    }

    public IReadOnlyList<Entry> Entries => entries;

    public void Get(string path, string[] keys, Func<Call, Reply> run, CallKind kind = CallKind.Player) => entries.Add(new Entry("GET", path, keys, kind, run));

    public void Post(string path, string[] keys, Func<Call, Reply> run, CallKind kind = CallKind.Player) => entries.Add(new Entry("POST", path, keys, kind, run));

    public void Delete(string path, string[] keys, Func<Call, Reply> run, CallKind kind = CallKind.Player) => entries.Add(new Entry("DELETE", path, keys, kind, run));
}
