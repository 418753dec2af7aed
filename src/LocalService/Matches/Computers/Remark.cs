namespace Duskhollow.LocalService;

/// <summary>What lines of talk are about.</summary>
internal enum Topic
{
    /// <summary>Anything that tells nobody anything.</summary>
    SmallTalk,
    Suspects,
    Trusts,
    Claims,

    /// <summary>A look has shown who somebody is, as the speaker says.</summary>
    Found,
    CallsForVote,
    Doubts,
    Asks,

    /// <summary>A beast tamer smells a Zazovuda next door.</summary>
    SmellsPack,

    /// <summary>A beast tamer smells nothing.</summary>
    SmellsNothing,
    ProposesPrey,

    /// <summary>A slip of the tongue. Killers have more of them, but not only they.</summary>
    Slips,
    Greets,
    Thanks,
}

/// <summary>What somebody means by a line: what it is about, whom, and which role.</summary>
internal sealed record Remark(Topic Topic, int Seat = -1, RoleCode Role = RoleCode.Unknown)
{
    /// <summary>A second player whom it is about; -1 for none.</summary>
    public int Other { get; init; } = -1;

    /// <summary>A person said it, who deserves an answer.</summary>
    public bool ByPerson { get; init; }
}
