namespace Duskhollow.LocalService;

/// <summary>What a player has aimed an ability at. <paramref name="Order"/> tells who was first.</summary>
internal sealed record Aimed(int Target1, int Target2, int Order)
{
    public bool At(int seat) => seat >= 0 && (Target1 == seat || Target2 == seat);
}

/// <summary>One player's place in a match, with all that the rules remember about it.</summary>
internal sealed class Seat(int index, string playerId, string name, RoleCode role)
{
    public int Index { get; } = index;

    /// <summary>The number that binds a seat to a participant on the client's screen.</summary>
    public int PeerId => Index + 1;

    public string PlayerId { get; set; } = playerId;

    public string Name { get; set; } = name;

    /// <summary>"Male" or "Female", as the player's figure shows; empty where nobody knows.</summary>
    public string Gender { get; init; } = "";

    public RoleCode Role { get; set; } = role;

    public RoleCode FirstRole { get; } = role;

    public GangCode Gang { get; set; } = RoleRule.Of(role).Gang;

    public bool Alive { get; set; } = true;

    public DeathCause Cause { get; set; } = DeathCause.Unknown;

    public Stage DiedIn { get; set; }

    public int DiedAt { get; set; }

    /// <summary>The others have been told of the death. Between the two lies the time that its wave takes.</summary>
    public bool DeathTold { get; set; }

    /// <summary>The death came at dawn with a grave digger about, or in a room that keeps such secrets: nobody learns the role before the end.</summary>
    public bool RoleBuried { get; set; }

    /// <summary>Everybody has seen the role of this living player.</summary>
    public bool RoleShown { get; set; }

    /// <summary>Everybody knows the role from a talker's last word.</summary>
    public bool TalkedAbout { get; set; }

    /// <summary>Left or removed, instead of beaten.</summary>
    public bool Gone => Cause is DeathCause.Suicidal or DeathCause.Root;

    /// <summary>The player has gone home before the end, alive or dead, and doesn't come back.</summary>
    public bool WentHome { get; set; }

    public bool Online { get; set; } = true;

    public WinningStatus Result { get; set; } = WinningStatus.Unknown;

    public int Vote { get; set; } = -1;

    public int PackVote { get; set; } = -1;

    /// <summary>Can't speak or vote today, by the silencer.</summary>
    public bool Silenced { get; set; }

    /// <summary>Can't speak or vote today, by the injection.</summary>
    public bool Injected { get; set; }

    /// <summary>The injection keeps its player from any ability until this night is over.</summary>
    public int NumbUntilNight { get; set; }

    /// <summary>Has lost the ability for good to an identity robber.</summary>
    public bool Robbed { get; set; }

    /// <summary>The seat of the jailer, for tonight's prisoner; else -1.</summary>
    public int JailedBy { get; set; } = -1;

    /// <summary>The seat of the moon lady, for tonight's guest; else -1.</summary>
    public int VisitedBy { get; set; } = -1;

    /// <summary>Tonight's prisoner of this jailer; else -1.</summary>
    public int Prisoner { get; set; } = -1;

    /// <summary>Tonight's guest of this moon lady; else -1.</summary>
    public int Guest { get; set; } = -1;

    /// <summary>The other half of the pair; else -1.</summary>
    public int Lover { get; set; } = -1;

    /// <summary>Has been turned by a vampire.</summary>
    public bool Turned { get; set; }

    /// <summary>Carries a bomb of the bomber.</summary>
    public bool Bombed { get; set; }

    /// <summary>Whom a clone copies or a head hunter hunts; else -1.</summary>
    public int BoundTo { get; set; } = -1;

    /// <summary>The day on which an identity robber strikes; else -1.</summary>
    public int RobsOnDay { get; set; } = -1;

    /// <summary>Whom the augur has named as the next to die; else -1.</summary>
    public int Predicted { get; set; } = -1;

    public int Stars { get; set; }

    public int Scars { get; set; }

    /// <summary>Whom the ability was used on last night, for those who can't do it twice running; else -1.</summary>
    public int LastTarget { get; set; } = -1;

    /// <summary>The infection of this Zazovuda has found its victim.</summary>
    public bool HasInfected { get; set; }

    public int LastGiftDay { get; set; } = -1;

    /// <summary>The blaster's own countdown: hands through which the bomb may still go.</summary>
    public int BombTurns { get; set; } = -1;

    /// <summary>Seats whose role this grave digger has dug up.</summary>
    public HashSet<int> Dug { get; } = [];

    /// <summary>How often each ability has taken effect.</summary>
    public Dictionary<AbilityCode, int> Used { get; } = [];

    /// <summary>The at-once abilities that were used this night or day.</summary>
    public HashSet<AbilityCode> UsedNow { get; } = [];

    /// <summary>Choices that can still change, and targets that stay.</summary>
    public Dictionary<AbilityCode, Aimed> Aims { get; } = [];

    /// <summary>What the player has done that quests and badges count, such as "UseMic".</summary>
    public Dictionary<string, int> Deeds { get; } = [];

    public void Count(string deed) => Deeds[deed] = Deeds.GetValueOrDefault(deed) + 1;

    public bool IsMute => Silenced || Injected;

    public bool InPack => RoleRule.InPack(Role);

    /// <summary>Something keeps the player from every ability just now.</summary>
    public bool IsBlocked => Robbed || JailedBy >= 0 || VisitedBy >= 0 || Guest >= 0 || NumbUntilNight > 0;

    /// <summary>Whom a member of the pack may not touch: the pack. Love frees from that, but never against the lover.</summary>
    public bool Spares(Seat other) => Lover >= 0 ? other.Index == Lover : other.InPack;

    public int TimesUsed(AbilityCode ability) => Used.GetValueOrDefault(ability);

    public void Use(AbilityCode ability)
    {
        Used[ability] = TimesUsed(ability) + 1;
        UsedNow.Add(ability);
    }

    public Aimed? AimOf(AbilityCode ability) => Aims.GetValueOrDefault(ability);

    /// <summary>Becomes another role with all its uses. A lover stays a lover.</summary>
    public void Become(RoleCode role, GangCode gang)
    {
        Role = role;
        Gang = Lover >= 0 ? GangCode.Cupid : gang;
        Used.Clear();
        UsedNow.Clear();
        Aims.Clear();
        BoundTo = -1;
        LastTarget = -1;
        Stars = Scars = 0;
    }

    public override string ToString() => $"{Index + 1} {Name} ({Role})";
}
