using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>Who sat in the last matches of each person, and when: a villager can't have talked elsewhere meanwhile.</summary>
internal sealed class SharedMatches
{
    /// <summary>So many of a person's matches are remembered.</summary>
    private const int Most = 5;

    private readonly ConcurrentDictionary<string, (string[] Players, DateTimeOffset Began, DateTimeOffset Ended)[]> matches = new();

    /// <summary>Notes a match that has ended.</summary>
    public void Note(string person, MatchRunner match, IEnumerable<Seat> seats)
    {
        var (began, ended) = match.Do(static match => (match.Began, match.Time));
        matches[person] = [([.. seats.Select(static seat => seat.PlayerId)], began, ended), .. matches.GetValueOrDefault(person, []).Take(Most - 1)];
    }

    /// <summary>Who sat in a match with a person at a time.</summary>
    public IEnumerable<string> With(string person, DateTimeOffset time) =>
        matches.GetValueOrDefault(person, []).Where(shared => shared.Began <= time && time <= shared.Ended).SelectMany(static shared => shared.Players);
}
