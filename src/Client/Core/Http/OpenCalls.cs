namespace Duskhollow;

/// <summary>The outbox of idempotent calls: those that wait for their answer, kept beyond the end of the program; the next start asks what has become of them.</summary>
public static class OpenCalls
{
    /// <summary>So many of the last ones are kept.</summary>
    private const int Most = 8;

    public static IReadOnlyList<OpenCall> All
    {
        get => DataManager.GetString(SaveTag.OpenCalls) is { Length: > 0 } text ? Utilities.DeserializeObject<List<OpenCall>>(text) ?? [] : [];
        private set => DataManager.SetString(SaveTag.OpenCalls, value.Count == 0 ? "" : Utilities.SerializeObject(value));
    }

    public static void Add(OpenCall call) => All = [.. All.Where(open => open.Id != call.Id).TakeLast(Most - 1), call];

    public static void Remove(string id)
    {
        if (All is var open && open.Any(call => call.Id == id))
            All = [.. open.Where(call => call.Id != id)];
    }
}

/// <summary>One of them: the id by which the service knows it, a <see cref="PlayfabApiCode"/>, and the path below the host.</summary>
public sealed record OpenCall(string Id, int Code, string Path);
