using System.Text.Json;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Remembers in the service's folder which matches run, so that a service that has died finds them again. Nobody can go on
/// with them, but everybody who played is owed something.
/// </summary>
internal sealed partial class OpenMatches(string? folder)
{
    /// <summary>So long somebody may still ask for a match that was lost.</summary>
    private static readonly TimeSpan Memory = TimeSpan.FromHours(3);

    private readonly string? folder = folder is null ? null : Path.Combine(folder, "open-matches");

    public sealed record Sitter(string PlayerId, int Role, int Gang);

    public sealed record Entry(string Id, string Mode, Sitter[] People);

    public void Write(Match match)
    {
        var people = match.Seats
            .Where(seat => !match.Players[seat.Index].IsComputer && !seat.Gone)
            .Select(seat => new Sitter(seat.PlayerId, (int)seat.Role, (int)seat.Gang))
            .ToArray();
        if (people.Length == 0)
            Close(match.Id);
        else if (folder is not null)
            PrivateFolder.Write(PathOf(match.Id, isLost: false), JsonSerializer.Serialize(new Entry(match.Id, match.Mode, people)));
    }

    /// <summary>The match is over, and everybody has been paid.</summary>
    public void Close(string matchId)
    {
        if (Directory.Exists(folder))
            PrivateFolder.Delete(PathOf(matchId, isLost: false));
    }

    /// <summary>Whether the match has ended with the service, or by a fault of it.</summary>
    public bool IsLost(string matchId) => folder is not null && MatchId().IsMatch(matchId) && File.Exists(PathOf(matchId, isLost: true));

    /// <summary>The matches that were running when the last service died. Each is returned until <see cref="Lose"/> is told that it's settled.</summary>
    public IReadOnlyList<Entry> TakeStock()
    {
        if (!Directory.Exists(folder))
            return [];
        foreach (var old in new DirectoryInfo(folder).GetFiles("*.lost").Where(file => file.LastWriteTimeUtc + Memory < DateTime.UtcNow))
            old.Delete();
        return [.. Directory.GetFiles(folder, "*.open").Select(Read).OfType<Entry>()];
    }

    public void Lose(string matchId)
    {
        if (folder is not null && File.Exists(PathOf(matchId, isLost: false)))
        {
            File.Move(PathOf(matchId, isLost: false), PathOf(matchId, isLost: true), overwrite: true);
            File.SetLastWriteTimeUtc(PathOf(matchId, isLost: true), DateTime.UtcNow);
        }
    }

    private string PathOf(string matchId, bool isLost) => Path.Combine(folder!, matchId + (isLost ? ".lost" : ".open"));

    // the service may have died while it was writing
    private static Entry? Read(string path)
    {
        try
        {
            return JsonSerializer.Deserialize<Entry>(File.ReadAllText(path));
        }
        catch (JsonException)
        {
            File.Delete(path);
            return null;
        }
    }

    [GeneratedRegex("^m[0-9a-f]{16}$")]
    private static partial Regex MatchId();
}
