namespace Duskhollow.LocalService;

/// <summary>
/// What each person has heard the village say lately. Such lines rest for some matches, while something else is left to
/// say. It is kept in the service's folder, so that the next evening doesn't begin with yesterday's jokes.
/// </summary>
internal sealed class HeardLines(string? folder)
{
    /// <summary>For how many matches a line rests.</summary>
    public const int Matches = 3;

    private readonly string? folder = folder is null ? null : Path.Combine(folder, "heard");
    private readonly Dictionary<string, List<HashSet<string>>> byPlayer = [];

    /// <summary>All lines that still rest for one of these people.</summary>
    public IReadOnlySet<string> Resting(IEnumerable<string> people)
    {
        lock (byPlayer)
        {
            return people.SelectMany(Of).SelectMany(match => match).ToHashSet();
        }
    }

    /// <summary>Notes a line that somebody hears before his next match.</summary>
    public void Hear(string playerId, string line)
    {
        lock (byPlayer)
        {
            Of(playerId)[0].Add(line);
        }
    }

    /// <summary>A match is over for somebody: what was said in it rests from now on.</summary>
    public void EndMatch(string playerId, IEnumerable<string> lines)
    {
        lock (byPlayer)
        {
            var matches = Of(playerId);
            matches[0].UnionWith(lines);
            matches.Insert(0, []);
            matches.RemoveRange(Math.Min(matches.Count, Matches + 1), Math.Max(0, matches.Count - Matches - 1));
            if (folder is not null)
            {
                PrivateFolder.Write(
                    Path.Combine(folder, playerId),
                    string.Concat(matches.Skip(1).SelectMany(match => match.Append("")).Select(static line => line + "\n")));
            }
        }
    }

    /// <summary>The lines by match, the newest first; the first set belongs to the match that hasn't ended yet.</summary>
    private List<HashSet<string>> Of(string playerId)
    {
        if (!byPlayer.TryGetValue(playerId, out var matches))
        {
            byPlayer[playerId] = matches = [[]];
            if (folder is not null && Path.Combine(folder, playerId) is var file && File.Exists(file))
            {
                var match = new HashSet<string>();
                foreach (var line in File.ReadLines(file))
                {
                    if (line.Length > 0)
                    {
                        match.Add(line);
                        continue;
                    }

                    matches.Add(match);
                    match = [];
                }
            }
        }

        return matches;
    }
}
