using static Duskhollow.LocalService.Ability.Code;
using static Duskhollow.LocalService.Aim;
using static Duskhollow.LocalService.Times;

namespace Duskhollow.LocalService;

/// <summary>When an ability can be used.</summary>
[Flags]
internal enum Times
{
    FirstNight = 1,
    LaterNights = 2,
    FirstDay = 4,
    LaterDays = 8,
    FirstVoting = 16,
    LaterVotings = 32,

    AnyNight = FirstNight | LaterNights,
    AnyDay = FirstDay | LaterDays,
    DayAndVoting = AnyDay | FirstVoting | LaterVotings,
    FromFirstVoting = DayAndVoting & ~FirstDay,
    FromFirstDay = LaterNights | DayAndVoting,
    Always = AnyNight | DayAndVoting,
}

/// <summary>On whom an ability can be used.</summary>
internal enum Aim
{
    Nobody,
    Self,
    Other,
    AnyLiving,
    OutsidePack,
    Dead,
    Online,
    Prisoner,
    NoReaper,
    NoVampire,
    WithoutBomb,
    DayNumber,
}

/// <summary>How an ability takes effect.</summary>
internal enum Deed
{
    /// <summary>With the tap.</summary>
    AtOnce,

    /// <summary>At dawn or dusk; until then the player may change it or take it back.</summary>
    Choice,

    /// <summary>At dawn, and it can't be taken back.</summary>
    Final,

    /// <summary>The target stays from stage to stage, until the player names another one.</summary>
    Stays,
}

/// <summary>
/// One ability: when, on whom and how often it can be used. <paramref name="Uses"/> counts for the whole match, 0 is without
/// limit; at-once abilities go once a night or day.
/// </summary>
internal sealed record AbilityRule(AbilityCode Code, Deed Deed, Times Times, Aim Aim, int Uses = 0)
{
    /// <summary>How many seats it needs, or with <see cref="OrFewer"/> how many it can take.</summary>
    public int Targets { get; init; } = 1;

    public bool OrFewer { get; init; }

    /// <summary>The same seat can't be chosen two nights running.</summary>
    public bool NotTwice { get; init; }

    /// <summary>The seat is attacked at the next dawn or dusk, with this cause of death.</summary>
    public DeathCause Attack { get; init; } = DeathCause.Unknown;

    private static readonly AbilityRule[] Rows =
    [
        new(SeerTrueSign, Deed.AtOnce, AnyNight, Other),
        new(AuraSeerTrueSense, Deed.AtOnce, AnyNight, Other),
        new(DetectiveCheckSameSide, Deed.AtOnce, AnyNight, Other) { Targets = 2 },
        new(BodyguardProtect, Deed.Choice, AnyNight, Other),
        new(ProtectorProtect, Deed.Choice, AnyNight, AnyLiving) { NotTwice = true },
        new(AngelProtect, Deed.Choice, AnyNight, Other),
        new(AngelKill, Deed.Choice, DayAndVoting, Other, Uses: 1) { Attack = DeathCause.AngelKill },
        new(WitchRevival, Deed.Choice, AnyNight, Other, Uses: 1),
        new(WitchKill, Deed.Choice, FromFirstVoting, Other, Uses: 1) { Attack = DeathCause.WitchKill },
        new(MediumRevival, Deed.Choice, AnyNight, Dead, Uses: 1),
        new(HunterChooseTarget, Deed.Stays, FromFirstDay, Other),
        new(TalkerChooseTarget, Deed.Stays, Always, Other),
        new(PriestThrowHolyWater, Deed.AtOnce, FromFirstVoting, Other, Uses: 1),
        new(GunnerShoot, Deed.AtOnce, FromFirstVoting, Other, Uses: 2),
        new(JailerJail, Deed.Choice, DayAndVoting, Other),
        new(JailerShoot, Deed.Final, LaterNights, Prisoner, Uses: 1) { Attack = DeathCause.JailerShoot },
        new(MoonLadyInvite, Deed.Choice, DayAndVoting, Other),
        new(MayorAppear, Deed.AtOnce, DayAndVoting, Self, Uses: 1),
        new(LawyerDefend, Deed.Choice, AnyDay, Other, Uses: 1),
        new(GraveDiggerDig, Deed.AtOnce, DayAndVoting, Dead),
        new(SilencerCurse, Deed.Choice, LaterNights, Other) { NotTwice = true },
        new(BeastTamerCast, Deed.AtOnce, AnyDay, Nobody, Uses: 1),
        new(BlasterPlantBomb, Deed.Choice, AnyNight, Other, Uses: 1),
        new(SantaClausSendGift, Deed.AtOnce, DayAndVoting, Online, Uses: 2),
        new(CloneRole, Deed.AtOnce, FirstNight, Other, Uses: 1),
        new(IdentityRobberChooseDay, Deed.AtOnce, FirstNight, DayNumber, Uses: 1),

        new(ZazovudaLeaderKill, Deed.Choice, AnyNight, Other) { Targets = 2, OrFewer = true, Attack = DeathCause.ZazovudasBite },
        new(ZazovudaShamanCurse, Deed.Choice, DayAndVoting, Other),
        new(ZazovudaRevengeChooseTarget, Deed.Stays, DayAndVoting, Other),
        new(ZazovudaAssassinGambleKill, Deed.AtOnce, DayAndVoting, OutsidePack, Uses: 1),
        new(ZazovudaIllusionCast, Deed.AtOnce, DayAndVoting, Nobody, Uses: 1),
        new(ZazovudaMistCast, Deed.AtOnce, AnyDay, Nobody, Uses: 1),
        new(ZazovudaAnestheticInject, Deed.Choice, AnyNight, OutsidePack),

        new(KillerStab, Deed.Choice, AnyNight, Other) { Attack = DeathCause.KillerStabs },
        new(ReaperKill, Deed.Choice, AnyNight, NoReaper) { Attack = DeathCause.ReaperKill },
        new(BomberPlaceBomb, Deed.Choice, AnyNight, WithoutBomb) { Targets = 2, OrFewer = true },
        new(BomberTriggerBomb, Deed.Final, LaterNights, Nobody),
        new(InspectorCheckSameSide, Deed.AtOnce, LaterNights, AnyLiving) { Targets = 2 },
        new(VampireConvert, Deed.Choice, AnyNight, NoVampire, Uses: 2),
        new(CupidLoveCharm, Deed.AtOnce, FirstNight, AnyLiving, Uses: 1) { Targets = 2 },
        new(AugurPredict, Deed.Choice, AnyNight, Other),
    ];

    private static readonly AbilityRule?[] ByCode =
        [.. Enumerable.Range(0, (int)Enum.GetValues<AbilityCode>().Max() + 1).Select(code => Rows.FirstOrDefault(row => row.Code == (AbilityCode)code))];

    /// <summary>The rule of an ability; null for marks that nobody can cast.</summary>
    public static AbilityRule? Of(AbilityCode code) => (int)code >= 0 && (int)code < ByCode.Length ? ByCode[(int)code] : null;

    /// <summary>The time that a stage is, for these rules; none for stages in which nobody acts.</summary>
    public static Times TimeOf(Stage stage, int night) => (stage, night) switch
    {
        (Stage.Night, 1) => FirstNight,
        (Stage.Night, _) => LaterNights,
        (Stage.Day, 1) => FirstDay,
        (Stage.Day, _) => LaterDays,
        (Stage.Voting, 1) => FirstVoting,
        (Stage.Voting, _) => LaterVotings,
        _ => 0,
    };
}
