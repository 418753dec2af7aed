using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>What a villager still knows of the last match that he has played with somebody.</summary>
/// <param name="Own">His own card.</param>
/// <param name="Other">The card of the person who asks.</param>
/// <param name="HasWon">Whether that person has won.</param>
/// <param name="Killers">The names of those who hunted the village.</param>
internal sealed record SharedMatch(RoleCode Own, RoleCode Other, bool HasWon, IReadOnlyList<string> Killers)
{
    /// <summary>How he answers a question about it; null for any other question.</summary>
    public Occasion? Recall(Remark question) => question.Question switch
    {
        Question.OwnRole or Question.Guilt => Occasion.RecallsRole,
        Question.Self => Occasion.RecallsAskersRole,
        Question.Ending or Question.Outcome => HasWon ? Occasion.RecallsVictory : Occasion.RecallsDefeat,
        Question.Killers or Question.Suspect or Question.OwnDeath when !RoleRule.Kills(RoleRule.Of(Other).Gang) && Killers.Count > 0 => Killers.Count == 1 ? Occasion.RecallsKiller : Occasion.RecallsKillers,
        _ => null,
    };

    public string Fill(Phrasebook words, string line, Occasion memory) =>
        words.Fill(line, Killers.Count > 0 ? Killers[^1] : "", memory == Occasion.RecallsRole ? Own : Other, Killers.Count > 1 ? Killers[0] : "");
}

/// <summary>The last match of each person with each villager, for whoever talks about it afterwards.</summary>
internal sealed class SharedMatches
{
    private readonly ConcurrentDictionary<(string Person, string Villager), SharedMatch> matches = new();

    /// <summary>Notes a match that has ended, for all who sat in it.</summary>
    public void Note(string person, IReadOnlyList<Seat> seats)
    {
        if (seats.FirstOrDefault(seat => seat.PlayerId == person) is not { } own)
            return;
        string[] killers = [.. seats.Where(static seat => RoleRule.Kills(RoleRule.Of(seat.Role).Gang)).Select(static seat => Conversation.Plain(seat.Name))];
        foreach (var other in seats.Where(seat => seat != own))
            matches[(person, other.PlayerId)] = new SharedMatch(other.Role, own.Role, own.Result == WinningStatus.Winner, killers);
    }

    public SharedMatch? Of(string person, string villager) => matches.GetValueOrDefault((person, villager));
}
