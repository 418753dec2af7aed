using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>The last match of each person with each villager, for whoever talks about it afterwards.</summary>
internal sealed class SharedMatches
{
    private readonly ConcurrentDictionary<(string Person, string Villager), MatchRunner> matches = new();

    /// <summary>Notes a match that has ended, for a person and all who sat there with him.</summary>
    public void Note(string person, MatchRunner match, IEnumerable<Seat> seats)
    {
        foreach (var other in seats.Where(seat => seat.PlayerId != person))
            matches[(person, other.PlayerId)] = match;
    }

    /// <summary>What a villager answers to a line about their last match; null when it isn't about that, or they have had none.</summary>
    public string? Recall(string person, string villager, string line) => matches.GetValueOrDefault((person, villager))?.Do(match => match.Recall(person, villager, line));
}
