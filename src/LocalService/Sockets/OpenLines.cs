using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>All connections that players hold open, so that the end of a session can end them, too.</summary>
public sealed class OpenLines
{
    /// <summary>A game needs six at most. Those that a bad line has left behind aren't gone at once.</summary>
    private const int MostOfOne = 24;

    private readonly ConcurrentDictionary<Line, bool> lines = new();
    private long last;

    private sealed class Line(OpenLines lines, string playerId, Action close) : IDisposable
    {
        public long Number { get; } = Interlocked.Increment(ref lines.last);

        public string PlayerId => playerId;

        public void Close() => close();

        public void Dispose() => lines.lines.TryRemove(this, out _);
    }

    /// <summary>
    /// Enters a connection until the result is disposed of. When a player has too many, his oldest one closes. The caller asks
    /// once more afterwards whether the player may come in: his session may have ended meanwhile.
    /// </summary>
    public IDisposable Add(string playerId, Action close)
    {
        var line = new Line(this, playerId, close);
        lines[line] = true;
        foreach (var surplus in Of(playerId).OrderByDescending(static line => line.Number).Skip(MostOfOne).ToArray())
            surplus.Close();
        return line;
    }

    public void CloseAll(string playerId)
    {
        foreach (var line in Of(playerId))
            line.Close();
    }

    private IEnumerable<Line> Of(string playerId) => lines.Keys.Where(line => line.PlayerId == playerId);
}
