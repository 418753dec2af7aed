namespace Duskhollow;

// What one message tells of one seat. The values of construction mean that nothing was said.

/// <summary>What everybody learns of a seat, or what lies on it.</summary>
public sealed class PlayerInfoData
{
    public int seatIndex { get; set; } = -1;
    public int isOnline { get; set; } = -1;
    public int peerId { get; set; } = -1;

    /// <summary>For whom this player votes; -1 for nobody, -2 when nothing has changed.</summary>
    public int villagerVotingIndex { get; set; } = -2;

    public int villagerVotedCount { get; set; } = -1;
    public int alive { get; set; } = -1;
    public List<Ability.Code> lsInfected { get; set; } = [];
    public int deadCause { get; set; } = -1;
    public RoleCode rolePublic { get; set; } = RoleCode.Unknown;
    public RoleCode roleOriginal { get; set; } = RoleCode.Unknown;
    public WinningStatus winningStatus { get; set; } = WinningStatus.Unknown;
    public int deadAtIteration { get; set; } = -1;
    public TimeSystem.Stage deadStage { get; set; } = TimeSystem.Stage.Day;
    public GangCode gangCode { get; set; } = GangCode.Unknown;

    /// <summary>What the augur has foretold.</summary>
    public GangCode targetGangCode { get; set; } = GangCode.Unknown;

    public int ArmorManScarCount { get; set; }
    public int AugurStarCount { get; set; }

    /// <summary><see cref="lsInfected"/> is all that everybody sees on this seat.</summary>
    public bool IsHavePublicInfected { get; set; }

    /// <summary><see cref="lsInfected"/> is all that only this player feels.</summary>
    public bool IsHavePrivateInfected { get; set; }

    public int blasterBombHolderIndex { get; set; } = -1;
}

public sealed class PlayerZazovudaData
{
    public int seatIndex { get; set; } = -1;

    /// <summary>Whom this wolf wants to bite; -1 for nobody, -2 when nothing has changed.</summary>
    public int zazovudaVotingIndex { get; set; } = -2;

    public int zazovudaVotedCount { get; set; }
    public RoleCode roleNow { get; set; } = RoleCode.Unknown;
}

public sealed class PlayerCupidData
{
    public int seatIndex { get; set; } = -1;

    /// <summary>An <see cref="Ability.Code"/>; -1 when nothing has changed.</summary>
    public int infectedAbility { get; set; } = -1;

    public RoleCode roleNow { get; set; } = RoleCode.Unknown;
}

public sealed class PlayerVampireData
{
    public int seatIndex { get; set; } = -1;

    /// <summary>An <see cref="Ability.Code"/>; -1 when nothing has changed.</summary>
    public int infectedAbility { get; set; } = -1;

    public RoleCode roleNow { get; set; } = RoleCode.Unknown;
}

public sealed class PlayerReaperData
{
    public int seatIndex { get; set; } = -1;
    public int infectedAbility { get; set; } = -1;
    public RoleCode roleNow { get; set; } = RoleCode.Unknown;
}

public sealed class PlayerLittleGirlData
{
    public int seatIndex { get; set; } = -1;
    public int zazovudaVotedCount { get; set; }
}

public sealed class PlayerBomberData
{
    public int seatIndex { get; set; } = -1;

    /// <summary>An <see cref="Ability.Code"/>; -1 when nothing has changed.</summary>
    public int infectedAbility { get; set; } = -1;
}
