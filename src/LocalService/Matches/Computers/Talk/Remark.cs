namespace Duskhollow.LocalService;

/// <summary>What lines of talk are about, as far as it matters to the match.</summary>
internal enum Topic
{
    /// <summary>Anything that tells nobody anything.</summary>
    SmallTalk,
    Suspects,
    Trusts,
    CallsForVote,
    Claims,

    /// <summary>The speaker takes back what he has said about himself.</summary>
    Recants,

    /// <summary>A look has shown who somebody is, as the speaker says.</summary>
    Found,

    /// <summary>The same, in the examples only: nobody to fear. It is heard as <see cref="Found"/>, with a harmless card.</summary>
    Cleared,

    /// <summary>The speaker says that he is innocent.</summary>
    Denies,

    /// <summary>Two players belong to the same side, as a detective says.</summary>
    SameSide,

    /// <summary>They don't.</summary>
    OtherSides,

    AsksSuspect,
    AsksTrusted,

    /// <summary>What to think of one player.</summary>
    AsksOpinion,

    /// <summary>Why somebody is suspected, or what a line meant.</summary>
    AsksWhy,

    /// <summary>The card of whoever is asked.</summary>
    AsksCard,
    AsksGuilt,

    /// <summary>Who has a card.</summary>
    AsksHolder,
    AsksSeen,
    AsksDead,
    AsksVoters,

    /// <summary>How many killers are left.</summary>
    AsksCount,

    /// <summary>How the game is played.</summary>
    AsksHelp,

    /// <summary>What a card can do.</summary>
    AsksRole,

    /// <summary>Whether to vote nobody out today.</summary>
    AsksSkip,

    /// <summary>To keep somebody alive by night.</summary>
    AsksGuard,

    /// <summary>To kill somebody with one's power.</summary>
    AsksStrike,

    /// <summary>The last question once more, of somebody else.</summary>
    AsksAgain,

    // what only villagers say
    Doubts,

    /// <summary>Somebody wants to know what stands behind a claim.</summary>
    AsksProof,

    /// <summary>A beast tamer smells a Zazovuda next door.</summary>
    SmellsPack,

    /// <summary>A beast tamer smells nothing.</summary>
    SmellsNothing,
    ProposesPrey,

    /// <summary>A slip of the tongue. Killers have more of them, but not only they.</summary>
    Slips,
}

/// <summary>What somebody means by a line: what it is about, whom, and which role.</summary>
internal sealed record Remark(Topic Topic, int Seat = -1, RoleCode Role = RoleCode.Unknown)
{
    /// <summary>A second player whom it is about; -1 for none.</summary>
    public int Other { get; init; } = -1;

    /// <summary>The seat from which an answer is expected; -1 when nobody in particular is called or asked.</summary>
    public int To { get; init; } = -1;

    /// <summary>What else was said in the same line.</summary>
    public IReadOnlyList<Remark> Also { get; init; } = [];

    /// <summary>The reason for a suspicion, as the occasion whose lines tell it.</summary>
    public Occasion? Why { get; init; }

    /// <summary>How many there are of what it tells about.</summary>
    public int Number { get; init; }

    /// <summary>The speaker says that he has kept this player alive.</summary>
    public bool IsRescue { get; init; }

    /// <summary>A person said it, who deserves an answer.</summary>
    public bool ByPerson { get; init; }

    /// <summary>The language of a person's line; null when it could be any.</summary>
    public string? Language { get; init; }

    /// <summary>The section of the phrasebook that answers a piece of small talk; null for what isn't clear.</summary>
    public string? Chat { get; init; }

    /// <summary>The card that the speaker says he has, or must have to know this; unknown when it doesn't tell.</summary>
    public RoleCode Claim => Topic switch
    {
        Topic.Claims => Role,
        Topic.Found => RoleCode.Seer,
        Topic.SameSide or Topic.OtherSides => RoleCode.Detective,
        Topic.SmellsPack or Topic.SmellsNothing => RoleCode.BeastTamer,
        _ => RoleCode.Unknown,
    };

    public bool IsQuestion => Topic is >= Topic.AsksSuspect and <= Topic.AsksAgain;

    /// <summary>It names the role of a killer.</summary>
    public bool IsAlarming => Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(Role).Gang);

    /// <summary>It speaks against somebody.</summary>
    public bool IsAccusation => Seat >= 0 && (Topic is Topic.Suspects or Topic.CallsForVote || (Topic == Topic.Found && IsAlarming));

    /// <summary>The section that answers it where no match goes on; null for what isn't clear.</summary>
    public string? PoliteAnswer => Topic switch
    {
        Topic.SmallTalk => Chat,
        Topic.AsksHelp => nameof(Occasion.Explains),
        Topic.AsksRole when Role != RoleCode.Unknown => nameof(Occasion.ExplainsRoleByCard),
        Topic.AsksAgain => "AnswersHealth",
        Topic.AsksWhy => "AnswersMeant",
        _ when IsQuestion => nameof(Occasion.HasNoAnswer),
        _ => null,
    };
}
