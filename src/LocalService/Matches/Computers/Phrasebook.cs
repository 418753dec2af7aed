namespace Duskhollow.LocalService;

/// <summary>The moments in which computer players find words.</summary>
internal enum Occasion
{
    FirstDay,
    QuietNight,
    DeathAtNight,
    Suspects,
    Accused,
    ClaimsRole,
    FoundKiller,
    FoundFriend,
    Trusts,
    Agrees,
    Doubts,
    AsksSilent,
    CallsForVote,
    SmellsPack,
    SmellsNothing,
    FriendVotedOut,
    KillerVotedOut,
    NobodyVotedOut,
    Answers,
    Greets,
    Thanked,
    Banter,
    PackProposes,
    PackAgrees,
    Dead,
    Won,
    Lost,
}

/// <summary>
/// What computer players say in one language, from "talk/&lt;language&gt;.tsv": a line for an occasion, spoken by everybody
/// of a mood or by one character alone. {seat} stands for a player, {role} for the name of a role.
/// </summary>
internal sealed class Phrasebook
{
    private readonly Dictionary<(Occasion, string), string[]> lines;

    public Phrasebook(string folder, string language) => lines = Regulars.ReadTable(Path.Combine(folder, "talk", language + ".tsv"))
        .GroupBy(row => (Enum.Parse<Occasion>(row[0]), row[1].ToLowerInvariant()), row => row[2])
        .ToDictionary(group => group.Key, group => group.ToArray());

    /// <summary>What a character could say now: the own lines twice as often as those of the mood.</summary>
    public IEnumerable<string> For(Occasion occasion, Regular speaker)
    {
        var own = lines.GetValueOrDefault((occasion, speaker.Key), []);
        return [.. own, .. own, .. lines.GetValueOrDefault((occasion, speaker.Mood.ToString().ToLowerInvariant()), []), .. lines.GetValueOrDefault((occasion, "any"), [])];
    }
}
