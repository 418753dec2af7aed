using static Duskhollow.LocalService.Ability.Code;
using static Duskhollow.LocalService.Pick;

namespace Duskhollow.LocalService;

/// <summary>By what a computer player chooses a target.</summary>
internal enum Pick
{
    Lot,

    /// <summary>Somebody whom he hasn't looked at yet.</summary>
    Stranger,

    /// <summary>Whom the village can least afford to lose.</summary>
    Worthiest,

    Suspect,

    /// <summary>Whom a killer fears most: rather a seer.</summary>
    Prey,

    /// <summary>The strongest role among the dead.</summary>
    Lost,

    /// <summary>One of the own pack.</summary>
    Packmate,

    /// <summary>Somebody who claims to be the seer.</summary>
    Boaster,

    Nobody,
}

/// <summary>
/// How computer players use one ability. The village's deadly powers wait for a suspicion of <paramref name="From"/>;
/// <paramref name="Chance"/> tells how likely it is used in a night or day at all.
/// </summary>
internal sealed record Tactic(AbilityCode Ability, Pick Pick, double From = 0, double Chance = 1)
{
    private static readonly Tactic[] Rows =
    [
        new(SeerTrueSign, Stranger),
        new(AuraSeerTrueSense, Stranger),
        new(DetectiveCheckSameSide, Stranger),
        new(InspectorCheckSameSide, Stranger),

        new(BodyguardProtect, Worthiest),
        new(ProtectorProtect, Worthiest),
        new(AngelProtect, Worthiest),
        new(WitchRevival, Worthiest),
        new(LawyerDefend, Worthiest),

        new(KillerStab, Prey),
        new(ReaperKill, Prey),
        new(AugurPredict, Prey),
        new(ZazovudaLeaderKill, Prey),
        new(VampireConvert, Lot),
        new(ZazovudaAnestheticInject, Prey, Chance: 0.5),
        new(ZazovudaRevengeChooseTarget, Prey),

        new(SilencerCurse, Suspect),
        new(JailerJail, Suspect),
        new(HunterChooseTarget, Suspect),
        new(TalkerChooseTarget, Suspect),

        new(JailerShoot, Suspect, From: 72),
        new(WitchKill, Suspect, From: 85),
        new(AngelKill, Suspect, From: 85),
        new(GunnerShoot, Suspect, From: 90),
        new(PriestThrowHolyWater, Suspect, From: 92),

        new(MediumRevival, Lost),
        new(ZazovudaAssassinGambleKill, Boaster, Chance: 0.6),
        new(ZazovudaShamanCurse, Packmate),

        new(BomberPlaceBomb, Lot),
        new(BomberTriggerBomb, Nobody),
        new(BlasterPlantBomb, Lot, Chance: 0.6),
        new(MoonLadyInvite, Lot, Chance: 0.7),
        new(GraveDiggerDig, Lot),
        new(SantaClausSendGift, Lot, Chance: 0.5),
        new(CupidLoveCharm, Lot),
        new(CloneRole, Lot),
        new(IdentityRobberChooseDay, Nobody),
        new(MayorAppear, Nobody, Chance: 0.4),
        new(BeastTamerCast, Nobody, Chance: 0.5),
        new(ZazovudaIllusionCast, Nobody, Chance: 0.4),
        new(ZazovudaMistCast, Nobody, Chance: 0.4),
    ];

    private static readonly Dictionary<AbilityCode, Tactic> ByAbility = Rows.ToDictionary(row => row.Ability);

    public static Tactic Of(AbilityCode ability) => ByAbility[ability];

    /// <summary>The village's roles by what they can do for it, for those who can call somebody back.</summary>
    public static readonly RoleCode[] Strength =
    [
        RoleCode.Seer, RoleCode.Detective, RoleCode.AuraSeer, RoleCode.Bodyguard, RoleCode.Protector, RoleCode.Witch, RoleCode.Jailer,
        RoleCode.Gunner, RoleCode.Priest, RoleCode.Mayor, RoleCode.Angel, RoleCode.Hunter, RoleCode.Medium, RoleCode.Silencer,
    ];
}
