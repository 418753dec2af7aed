/*
 * Ties the roles to their teams, their abilities by day and at night and their aura, in one fixed
 * table. ByRole is built once from Rows, so that a role's number leads straight to its row. Decks
 * draws wild cards from All, asks Of for a role's team, and uses Kills to see whether a host's
 * deck has a killer.
 */
using static Duskhollow.LocalService.Ability.Code;
using static Duskhollow.LocalService.GangCode;

namespace Duskhollow.LocalService;

/// <summary>One role: its team, what it can do by day and at night, and whether an aura seer finds it good.</summary>
internal sealed record RoleRule(RoleCode Role, GangCode Gang, AbilityCode Day = AbilityCode.None, AbilityCode Night = AbilityCode.None, bool Good = false)
{
    /// <summary>
    /// A bare name such as Villager or Killer is the team here, from the static using of GangCode,
    /// so roles are spelled out with RoleCode. The day ability comes before the night ability, so a
    /// role with only a night ability must name it, or it would land in Day. Good is false unless
    /// set: the Witch is a Villager but not good.
    /// </summary>
    private static readonly RoleRule[] Rows =
    [
        new(RoleCode.Villager, Villager, Good: true),
        new(RoleCode.Seer, Villager, Night: SeerTrueSign, Good: true),
        new(RoleCode.AuraSeer, Villager, Night: AuraSeerTrueSense, Good: true),
        new(RoleCode.Detective, Villager, Night: DetectiveCheckSameSide, Good: true),
        new(RoleCode.Bodyguard, Villager, Night: BodyguardProtect, Good: true),
        new(RoleCode.Protector, Villager, Night: ProtectorProtect, Good: true),
        new(RoleCode.Angel, Villager, AngelKill, AngelProtect),
        new(RoleCode.Witch, Villager, WitchKill, WitchRevival),
        new(RoleCode.Medium, Villager, Night: MediumRevival),
        new(RoleCode.Hunter, Villager, HunterChooseTarget, HunterChooseTarget, Good: true),
        new(RoleCode.Talker, Villager, TalkerChooseTarget, TalkerChooseTarget, Good: true),
        new(RoleCode.Priest, Villager, PriestThrowHolyWater, Good: true),
        new(RoleCode.Gunner, Villager, GunnerShoot),
        new(RoleCode.Jailer, Villager, JailerJail, JailerShoot),
        new(RoleCode.MoonLady, Villager, MoonLadyInvite),
        new(RoleCode.Mayor, Villager, MayorAppear, Good: true),
        new(RoleCode.Lawyer, Villager, LawyerDefend, Good: true),
        new(RoleCode.GraveDigger, Villager, GraveDiggerDig, Good: true),
        new(RoleCode.Silencer, Villager, Night: SilencerCurse, Good: true),
        new(RoleCode.BeastTamer, Villager, BeastTamerCast, Good: true),
        new(RoleCode.Blaster, Villager, Night: BlasterPlantBomb),
        new(RoleCode.LittleGirl, Villager),
        new(RoleCode.SantaClaus, Villager, SantaClausSendGift, Good: true),
        new(RoleCode.Cursed, Villager, Good: true),
        new(RoleCode.Clone, Villager, Night: CloneRole),
        new(RoleCode.IdentityRobber, Villager, Night: IdentityRobberChooseDay),

        new(RoleCode.Zazovuda, Zazovuda),
        new(RoleCode.ZazovudaSeer, Zazovuda, Night: SeerTrueSign),
        new(RoleCode.ZazovudaLeader, Zazovuda, Night: ZazovudaLeaderKill),
        new(RoleCode.ZazovudaShaman, Zazovuda, ZazovudaShamanCurse),
        new(RoleCode.ZazovudaRevenge, Zazovuda, ZazovudaRevengeChooseTarget),
        new(RoleCode.ZazovudaAssassin, Zazovuda, ZazovudaAssassinGambleKill),
        new(RoleCode.ZazovudaIllusion, Zazovuda, ZazovudaIllusionCast),
        new(RoleCode.ZazovudaMist, Zazovuda, ZazovudaMistCast),
        new(RoleCode.ZazovudaAnesthetic, Zazovuda, Night: ZazovudaAnestheticInject),
        new(RoleCode.ZazovudaInfected, Zazovuda),

        new(RoleCode.Killer, Killer, Night: KillerStab),
        new(RoleCode.BlackReaper, Reaper, Night: ReaperKill),
        new(RoleCode.WhiteReaper, Reaper, Night: ReaperKill),
        new(RoleCode.Bomber, Bomber, Night: BomberPlaceBomb),
        new(RoleCode.Inspector, Inspector, Night: InspectorCheckSameSide),
        new(RoleCode.Vampire, Vampire, Night: VampireConvert),
        new(RoleCode.Cupid, Cupid, Night: CupidLoveCharm),
        new(RoleCode.Fool, Fool),
        new(RoleCode.HeadHunter, HeadHunter),
        new(RoleCode.Augur, Augur, Night: AugurPredict),
        new(RoleCode.ArmorMan, ArmorMan),
    ];

    /// <summary>
    /// Must stand below Rows, since static fields are set in the order they are written. There is a
    /// slot for every number from 0 to the highest role code, 48; 0 and Unknown, which is 1, have
    /// no row and stay null.
    /// </summary>
    private static readonly RoleRule?[] ByRole =
        [.. Enumerable.Range(0, (int)Enum.GetValues<RoleCode>().Max() + 1).Select(code => Rows.FirstOrDefault(row => row.Role == (RoleCode)code))];

    /// <summary>All roles that can be dealt.</summary>
    public static IReadOnlyList<RoleRule> All => Rows;

    /// <summary>
    /// Throws for a role without a row, such as Unknown, instead of returning null. A number
    /// outside 0 to 48 already fails on the array index.
    /// </summary>
    public static RoleRule Of(RoleCode role) => ByRole[(int)role] ?? throw new ArgumentOutOfRangeException(nameof(role), role, null);

    /// <summary>
    /// Tests the range before reading the array, so no number makes it throw: 1 gives false for
    /// want of a row, 16 gives true, 49 is out of range.
    /// </summary>
    public static bool Exists(int role) => role >= 0 && role < ByRole.Length && ByRole[role] is not null;

    /// <summary>Whether the role hunts with the pack.</summary>
    public static bool InPack(RoleCode role) => Of(role).Gang == Zazovuda;

    /// <summary>The teams that must be got rid of before the village can sleep.</summary>
    public static bool Kills(GangCode gang) => gang is Zazovuda or Killer or Vampire or Bomber or Reaper or Inspector;
}
