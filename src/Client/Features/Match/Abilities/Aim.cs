using static Duskhollow.Ability;
using static Duskhollow.RoleCode;

namespace Duskhollow;

/// <summary>Whether somebody can be aimed at.</summary>
/// <param name="mine">Whoever aims.</param>
internal delegate bool Whom(PlayerController seat, PlayerController mine, InGameDataAdmin match);

/// <summary>What a tap on a seat does.</summary>
internal enum Tap
{
    /// <summary>Casts at the seat. Another tap elsewhere changes it.</summary>
    Choose,

    /// <summary>Casts with every tap: the server says how often that works.</summary>
    Look,

    /// <summary>Casts once, and that was it.</summary>
    Strike,

    /// <summary>Casts when two seats are chosen.</summary>
    Pair,

    /// <summary>Casts at up to two seats; a third one takes the place of the first, another tap frees a seat.</summary>
    UpToTwo,

    /// <summary>Votes with the pack.</summary>
    Vote,

    /// <summary>Asks for the role of the seat.</summary>
    Guess,

    /// <summary>Needs no seat: asks at once whether to cast.</summary>
    Confirm,
}

/// <summary>One way in which a role uses the seats. This is the place for the rules of who may aim when at whom.</summary>
internal sealed record Aim(Code Ability, Tap Tap = Tap.Choose)
{
    private static readonly TimeSystem.Stage[] night = [TimeSystem.Stage.Night];
    private static readonly TimeSystem.Stage[] light = [TimeSystem.Stage.Day, TimeSystem.Stage.Voting];

    private static readonly Aim bite = new(Code.None, Tap.Vote) { In = night, On = Targets.Prey, Icon = Zazovuda };

    private static readonly Aim hide = new(Code.BomberPlaceBomb, Tap.UpToTwo) { In = night, On = Targets.NoBomb };

    /// <summary>They take turns.</summary>
    private static readonly Aim reap = new(Code.ReaperKill) { On = Targets.NoReaper, While = static (_, match) => match.abilityNight == Code.ReaperKill };

    /// <summary>The first entry that fits counts.</summary>
    private static readonly Dictionary<RoleCode, Aim[]> aims = new()
    {
        // the village
        [Seer] = [new(Code.SeerTrueSign, Tap.Look)],
        [AuraSeer] = [new(Code.AuraSeerTrueSense, Tap.Look)],
        [Detective] = [new(Code.DetectiveCheckSameSide, Tap.Pair)],
        [Bodyguard] = [new(Code.BodyguardProtect)],
        [Protector] = [new(Code.ProtectorProtect) { On = Targets.Anybody, LastNight = "PROTECTED_LAST_NIGHT" }],
        [Angel] = [new(Code.AngelProtect) { In = night }, new(Code.AngelKill) { In = light }],
        [Witch] = [new(Code.WitchRevival) { In = night }, new(Code.WitchKill) { In = light }],
        [Medium] = [new(Code.MediumRevival) { On = Targets.Dead, Refuse = Targets.OtherGang }],
        [Hunter] = [new(Code.HunterChooseTarget)],
        [Talker] = [new(Code.TalkerChooseTarget)],
        [Priest] = [new(Code.PriestThrowHolyWater, Tap.Strike)],
        [Gunner] = [new(Code.GunnerShoot, Tap.Strike)],
        [Jailer] = [new(Code.JailerJail) { In = light }],
        [MoonLady] = [new(Code.MoonLadyInvite) { In = light }],
        [Lawyer] = [new(Code.LawyerDefend)],
        [GraveDigger] = [new(Code.GraveDiggerDig) { On = Targets.Dead, Refuse = Targets.KnownRole, Marks = true }],
        [Silencer] = [new(Code.SilencerCurse) { LastNight = "SILENCER_LAST_NIGHT" }],
        [Blaster] = [new(Code.BlasterPlantBomb)],
        [SantaClaus] = [new(Code.SantaClausSendGift, Tap.Strike) { On = Targets.Online }],
        [Clone] = [new(Code.CloneRole)],

        // the pack
        [Zazovuda] = [bite],
        [ZazovudaInfected] = [bite],
        [ZazovudaSeer] =
        [
            new(Code.SeerTrueSign, Tap.Look) { On = Targets.OutsidePackOrLoved, While = static (mine, match) => !match.isZazovudaSeerFinish && IsFree(mine) },
            bite,
        ],
        [ZazovudaLeader] =
        [
            new(Code.ZazovudaLeaderKill, Tap.UpToTwo) { In = night, While = static (mine, match) => match.IsZazovudaLeaderAlone() && IsFree(mine), Notice = static _ => "ZAZOVUDALEADER_HINT" },
            bite,
        ],
        [ZazovudaShaman] = [bite, new(Code.ZazovudaShamanCurse) { In = light }],
        [ZazovudaRevenge] = [bite, new(Code.ZazovudaRevengeChooseTarget) { In = light, Icon = Hunter }],
        [ZazovudaAssassin] =
        [
            BiteAlone(Targets.OutsidePack),
            new(Code.ZazovudaAssassinGambleKill, Tap.Guess) { In = light, On = Targets.OutsidePack },
        ],
        [ZazovudaIllusion] =
        [
            BiteAlone(Targets.Outsider),
            new(Code.ZazovudaIllusionCast, Tap.Confirm) { In = light, On = Targets.Self, Notice = static _ => "ZazovudaIllusion_popup", Done = "ZazovudaIllusion_popup_success" },
        ],
        [ZazovudaMist] =
        [
            BiteAlone(Targets.OutsidePack),
            new(Code.ZazovudaMistCast, Tap.Confirm) { In = [TimeSystem.Stage.Day], On = Targets.Self, Notice = static _ => "ZAZOVUDAMIST_CONFIRM_CASE_DESC", Done = "ZAZOVUDAMIST_CAST_SUCCESS" },
        ],
        [ZazovudaAnesthetic] =
        [
            new(Code.ZazovudaAnestheticInject)
            {
                On = Targets.OutsidePack,
                While = static (mine, match) => match.isSelectZazovudaAnestheticAbility && IsFree(mine),
                LastNight = "ZAZOVUDAANESTHETIC_LAST_NIGHT",
            },
            bite,
        ],

        // on their own
        [Killer] = [new(Code.KillerStab)],
        [BlackReaper] = [reap],
        [WhiteReaper] = [reap],
        [Bomber] =
        [
            hide with { While = static (_, match) => match.castedAbility != Code.BomberTriggerBomb && Targets.BombsLeft(match) > 1, Notice = static _ => "BOMBER_HINT" },
            hide with { While = static (_, match) => match.castedAbility != Code.BomberTriggerBomb && Targets.BombsLeft(match) == 1, Most = 1 },
        ],
        [Inspector] = [new(Code.InspectorCheckSameSide, Tap.Pair) { On = Targets.Anybody }],
        [Vampire] = [new(Code.VampireConvert) { On = Targets.NoVampire, Marks = true }],
        [Cupid] = [new(Code.CupidLoveCharm, Tap.Pair) { On = Targets.Anybody, Refuse = Targets.GangOfFriends }],
        [Augur] = [new(Code.AugurPredict)],
    };

    /// <summary>Stages in which it works; none means all in which the player is asked.</summary>
    public TimeSystem.Stage[] In { get; init; } = [];

    public Whom On { get; init; } = Targets.Other;

    /// <summary>What else must be so.</summary>
    public Func<PlayerController, InGameDataAdmin, bool>? While { get; init; }

    /// <summary>Whose picture marks the seats; by default that of the role, none for the pack's vote.</summary>
    public RoleCode? Icon { get; init; }

    /// <summary>How many seats it takes where a player may choose several, or fewer.</summary>
    public int Most { get; init; } = 2;

    /// <summary>Key of what the player is told before the choice.</summary>
    public Func<InGameDataAdmin, string?>? Notice { get; init; }

    /// <summary>Key of what the player is told instead of casting at somebody who can't be chosen.</summary>
    public Func<PlayerController, PlayerController, string?>? Refuse { get; init; }

    /// <summary>Key of what the player is told who chooses the same seat as last night.</summary>
    public string? LastNight { get; init; }

    /// <summary>Key of what the player is told afterwards.</summary>
    public string? Done { get; init; }

    /// <summary>The seat is marked with the tap, without waiting for the server.</summary>
    public bool Marks { get; init; }

    /// <summary>What the own role can do with the seats right now; null for nothing.</summary>
    public static Aim? Of(PlayerController mine, InGameDataAdmin match) =>
        aims.GetValueOrDefault(mine.playerData.roleCode)?.FirstOrDefault(aim =>
            (aim.In.Length == 0 || aim.In.Contains(match.gameStage)) && aim.While?.Invoke(mine, match) != false);

    /// <summary>The vote of wolves who go their own ways by day. Love doesn't turn them against the pack, nor the pack against their lover.</summary>
    private static Aim BiteAlone(Whom whom) => bite with { On = (seat, mine, match) => whom(seat, mine, match) && !(mine.Love.isLoving && seat.Love.isLoving) };

    private static bool IsFree(PlayerController mine) => !mine.playerData.isLockedAbility;
}

/// <summary>Who can be aimed at. Whoever is locked up, robbed or numb aims at nobody, but most wolves still vote.</summary>
internal static class Targets
{
    private const int BombsAtATime = 4;

    public static bool Other(PlayerController seat, PlayerController mine, InGameDataAdmin match) => seat.CanPlayerUseAbility(mine, false);

    public static bool Anybody(PlayerController seat, PlayerController mine, InGameDataAdmin match) => seat.CanPlayerUseAbility(mine, true);

    public static bool Self(PlayerController seat, PlayerController mine, InGameDataAdmin match) => seat == mine && seat.CanPlayerUseAbility(mine, true);

    public static bool Dead(PlayerController seat, PlayerController mine, InGameDataAdmin match) => seat.isDead && seat != mine && !mine.playerData.isLockedAbility;

    /// <summary>Gifts reach the dead, too.</summary>
    public static bool Online(PlayerController seat, PlayerController mine, InGameDataAdmin match) => seat.Presence.isOnline && seat != mine && !mine.playerData.isLockedAbility;

    public static bool NoBomb(PlayerController seat, PlayerController mine, InGameDataAdmin match) => Other(seat, mine, match) && !seat.Marks.Has(Code.BomberPlaceBomb);

    /// <summary>How many bombs the bomber can still hide.</summary>
    public static int BombsLeft(InGameDataAdmin match) => BombsAtATime - match.Seats().Count(static seat => !seat.isDead && seat.Marks.Has(Code.BomberPlaceBomb));

    public static bool NoReaper(PlayerController seat, PlayerController mine, InGameDataAdmin match) =>
        Other(seat, mine, match) && seat.playerData.roleCode is not (BlackReaper or WhiteReaper);

    /// <summary>Friends who play as one gang bite only one another in the first night.</summary>
    public static bool NoVampire(PlayerController seat, PlayerController mine, InGameDataAdmin match) =>
        Other(seat, mine, match) && seat.playerData.gangNow != GangCode.Vampire
        && !(match.numberNight == 0 && Party.IsPlaySameGang() && !Party.GetLsFriend().Contains(seat.playerData.id));

    /// <summary>A wolf in love may turn against the pack.</summary>
    public static bool Prey(PlayerController seat, PlayerController mine, InGameDataAdmin match) =>
        !seat.isDead && seat != mine && IsAtHome(mine) && !mine.playerData.isAnestheticInjected && IsOutsidePack(seat, mine, match);

    public static bool Outsider(PlayerController seat, PlayerController mine, InGameDataAdmin match) =>
        !seat.isDead && seat != mine && IsAtHome(mine) && !match.lsZazovudaSeat.Contains(seat.playerData.seatIdx);

    public static bool OutsidePackOrLoved(PlayerController seat, PlayerController mine, InGameDataAdmin match) => Other(seat, mine, match) && IsOutsidePack(seat, mine, match);

    public static bool OutsidePack(PlayerController seat, PlayerController mine, InGameDataAdmin match) => Other(seat, mine, match) && Outsider(seat, mine, match);

    /// <summary>Nobody needs to dig for what everybody knows.</summary>
    public static string? KnownRole(PlayerController seat, PlayerController mine) => seat.playerData.roleCode == Unknown ? null : "You know this player's role already.";

    /// <summary>A medium of the village brings back nobody who is known to be of another gang, and no medium brings back who has left.</summary>
    public static string? OtherGang(PlayerController seat, PlayerController mine)
    {
        var player = seat.playerData;
        var gang = player.gangNow != GangCode.Unknown ? player.gangNow : Utilities.GetGangCode(player.roleCode);
        var isOther = mine.playerData.gangNow == GangCode.Villager && player.roleCode != Unknown && gang != GangCode.Villager;
        return player.winningStatus is WinningStatus.Suicidal or WinningStatus.Root ? "This player has left the match." : isOther ? "can_not_choose_gang" : null;
    }

    /// <summary>Friends who play as one gang stay one.</summary>
    public static string? GangOfFriends(PlayerController seat, PlayerController mine) => Party.IsPlaySameGang() ? "can_not_choose_gang" : null;

    private static PWFManager Party => GameInstaller.Instance.GetManager<PWFManager>();

    private static bool IsAtHome(PlayerController mine) => mine.playerData is { isImprisoned: false, isMoonLadyInvite: false };

    // love frees from the pack, but never turns against the lover
    private static bool IsOutsidePack(PlayerController seat, PlayerController mine, InGameDataAdmin match) =>
        mine.Love.isLoving ? !seat.Love.isLoving : !match.lsZazovudaSeat.Contains(seat.playerData.seatIdx);
}
