using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>What a villager still knows of the last match that he has played with somebody.</summary>
/// <param name="Own">His own card.</param>
/// <param name="Other">The card of the person who asks.</param>
/// <param name="HasWon">Whether that person has won.</param>
/// <param name="Cards">The names of all players and their cards.</param>
internal sealed record SharedMatch(RoleCode Own, RoleCode Other, bool HasWon, IReadOnlyList<(string Name, RoleCode Card)> Cards)
{
    private string[] Killers => [.. Cards.Where(static card => IsKiller(card.Card)).Select(static card => card.Name)];

    /// <summary>How he answers a question about it; null for any other question.</summary>
    public Occasion? Recall(Remark question) => question.Question switch
    {
        Question.OwnRole or Question.Guilt => Occasion.RecallsRole,
        Question.WhoHasRole or Question.Card when question.Role == Own => Occasion.RecallsRole,
        Question.WhoHasRole or Question.Card when HolderOf(question.Role) is not null => question.Role == Other ? Occasion.RecallsAskersRole : Occasion.RecallsHolder,
        Question.Self => Occasion.RecallsAskersRole,
        Question.Ending or Question.Outcome => HasWon ? Occasion.RecallsVictory : Occasion.RecallsDefeat,
        Question.Killers or Question.Suspect or Question.OwnDeath when IsKiller(Own) => Occasion.RecallsRole,
        Question.Killers or Question.Suspect or Question.OwnDeath when !IsKiller(Other) && Killers.Length > 0 => Killers.Length == 1 ? Occasion.RecallsKiller : Occasion.RecallsKillers,
        _ => null,
    };

    public string Fill(Phrasebook words, string line, Remark question) => Recall(question) switch
    {
        Occasion.RecallsRole => words.Fill(line, Own),
        Occasion.RecallsHolder => words.Fill(line, HolderOf(question.Role)!, question.Role),
        Occasion.RecallsKiller or Occasion.RecallsKillers => words.Fill(line, Killers[^1], RoleCode.Unknown, Killers[0]),
        _ => words.Fill(line, Other),
    };

    private string? HolderOf(RoleCode role) => role == RoleCode.Unknown ? null : Cards.Where(card => card.Card == role).Select(static card => card.Name).FirstOrDefault();

    private static bool IsKiller(RoleCode card) => RoleRule.Kills(RoleRule.Of(card).Gang);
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
        (string, RoleCode)[] cards = [.. seats.Select(static seat => (Conversation.Plain(seat.Name), seat.Role))];
        foreach (var other in seats.Where(seat => seat != own))
            matches[(person, other.PlayerId)] = new SharedMatch(other.Role, own.Role, own.Result == WinningStatus.Winner, cards);
    }

    public SharedMatch? Of(string person, string villager) => matches.GetValueOrDefault((person, villager));
}
