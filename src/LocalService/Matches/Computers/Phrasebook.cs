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
    Contradicts,

    /// <summary>A slip of the tongue, by a killer more often than not.</summary>
    Slips,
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
    Replies,
    Banter,
    PackProposes,
    PackAgrees,
    Dead,
    Medium,
    Jails,
    Jailed,
    Visits,
    Visited,
    Won,
    Lost,

    /// <summary>While the players of a match gather.</summary>
    Waits,

    /// <summary>Between matches, among friends and in the clan.</summary>
    Chats,

    /// <summary>To everybody on a server.</summary>
    Shouts,

    /// <summary>How a player is named by his seat.</summary>
    Number,
}

/// <summary>
/// What computer players say in one language, from "talk/&lt;language&gt;.tsv": a line for an occasion, spoken by everybody
/// of a mood or by one character alone. {seat} stands for a player, {role} for the name of a role, {a role} for the
/// name with its article.
/// </summary>
internal sealed class Phrasebook
{
    private readonly string language;
    private readonly Dictionary<(Occasion, string), string[]> lines;
    private readonly Dictionary<RoleCode, string> roles;

    public Phrasebook(string dataFolder, string language)
    {
        this.language = language;
        lines = Regulars.ReadTable(Path.Combine(dataFolder, "talk", language + ".tsv"))
            .GroupBy(row => (Enum.Parse<Occasion>(row[0]), row[1].ToLowerInvariant()), row => row[2])
            .ToDictionary(group => group.Key, group => group.ToArray());
        var column = language switch
        {
            "vi" => 2,
            "th" => 3,
            _ => 1,
        };
        roles = Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv")).ToDictionary(row => Enum.Parse<RoleCode>(row[0]), row => row[column]);
    }

    /// <summary>What a character could say now: the own lines twice as often as those of the mood.</summary>
    public IEnumerable<string> For(Occasion occasion, Regular speaker)
    {
        var own = lines.GetValueOrDefault((occasion, speaker.Key), []);
        return [.. own, .. own, .. lines.GetValueOrDefault((occasion, speaker.Mood.ToString().ToLowerInvariant()), []), .. lines.GetValueOrDefault((occasion, "any"), [])];
    }

    /// <summary>Puts a player and a role into a line.</summary>
    public string Fill(string line, string seat, RoleCode role)
    {
        if (role != RoleCode.Unknown)
        {
            var article = language != "en" || role == RoleCode.SantaClaus ? "" : role is RoleCode.Zazovuda or RoleCode.Villager ? "a " : "the ";
            line = line.Replace("{a role}", article + roles[role]).Replace("{role}", roles[role]);
        }

        line = line.Replace("{seat}", seat);
        return line.Length > 0 ? char.ToUpperInvariant(line[0]) + line[1..] : line;
    }

    /// <summary>A player by his seat, such as "number 7".</summary>
    public string Number(int seat) => lines[(Occasion.Number, "any")][0].Replace("{n}", (seat + 1).ToString(System.Globalization.CultureInfo.InvariantCulture));
}
