using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>All connections that players hold open, so that the end of a session can end them, too.</summary>
public sealed class OpenLines
{
    private readonly ConcurrentDictionary<Line, bool> lines = new();

    private sealed class Line(OpenLines lines, string playerId, Action close) : IDisposable
    {
        public string PlayerId => playerId;

        public void Close() => close();

        public void Dispose() => lines.lines.TryRemove(this, out _);
    }

    /// <summary>Enters a connection until the result is disposed of. Whoever lets somebody in asks once more afterwards whether he may: his session may have ended meanwhile.</summary>
    public IDisposable Add(string playerId, Action close)
    {
        var line = new Line(this, playerId, close);
        lines[line] = true;
        return line;
    }

    public void CloseAll(string playerId)
    {
        foreach (var line in lines.Keys.Where(line => line.PlayerId == playerId))
            line.Close();
    }
}
