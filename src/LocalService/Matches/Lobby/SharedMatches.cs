using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>The last matches of each person, for the villagers who sat there and talk about it afterwards.</summary>
internal sealed class SharedMatches
{
    /// <summary>So many of a person's matches are remembered; each takes some hundred kilobytes.</summary>
    private const int Most = 5;

    private readonly ConcurrentDictionary<string, (MatchRunner Match, string[] Players, DateTimeOffset Began, DateTimeOffset Ended)[]> matches = new();

    /// <summary>Notes a match that has ended.</summary>
    public void Note(string person, MatchRunner match, IEnumerable<Seat> seats)
    {
        var (began, ended) = match.Do(static match => (match.Began, match.Time));
        matches[person] = [(match, [.. seats.Select(static seat => seat.PlayerId)], began, ended), .. matches.GetValueOrDefault(person, []).Take(Most - 1)];
    }

    /// <summary>Who sat in a person's last match.</summary>
    public IReadOnlyList<string> LastWith(string person) => matches.GetValueOrDefault(person, []) is [var last, ..] ? last.Players : [];

    /// <summary>Who sat in a match with a person at a time.</summary>
    public IEnumerable<string> With(string person, DateTimeOffset time) =>
        matches.GetValueOrDefault(person, []).Where(shared => shared.Began <= time && time <= shared.Ended).SelectMany(static shared => shared.Players);

    /// <summary>
    /// What a villager answers to a line about their last match; null when it isn't about that, or he remembers none. When the
    /// person has played without him since, only what is said of himself can be about it: "Nell bit me" is about the other one.
    /// </summary>
    public string? Recall(string person, string villager, string line) =>
        matches.GetValueOrDefault(person, []).Index().FirstOrDefault(shared => shared.Item.Players.Contains(villager)) is (var since, { Match: { } runner }) && (since == 0 || Conversation.SaysYou(line))
            ? runner.Do(match => match.Recall(person, villager, line)) : null;
}
