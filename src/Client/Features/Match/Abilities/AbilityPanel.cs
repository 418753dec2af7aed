using static Duskhollow.Ability;
using static Duskhollow.RoleCode;

namespace Duskhollow;

/// <summary>The buttons of the ability panel, of which one shows.</summary>
internal enum PanelButton
{
    None,

    /// <summary>Tells what the ability is about.</summary>
    Hint,

    /// <summary>Begins to choose a target.</summary>
    Target,

    /// <summary>Takes the choice back.</summary>
    Cancel,

    /// <summary>Casts without a target.</summary>
    UseNow,

    /// <summary>Tells that there is nothing left to do.</summary>
    Used,

    /// <summary>Changes between injection and vote.</summary>
    Switch,

    /// <summary>Stays as it is.</summary>
    Keep,
}

/// <summary>What the panel shows in one stage.</summary>
/// <param name="Aims">The choice begins by itself.</param>
internal sealed record Face(PanelButton Shows, bool Aims = false)
{
    /// <summary>Whether the picture of the hint is that of an ability that can be used now.</summary>
    public bool Lit { get; init; }

    /// <summary>Whose ability it is, if not that of the own role: most wolves hunt as Zazovudas at night.</summary>
    public RoleCode? As { get; init; }

    /// <summary>Key of what the player is told when the stage begins.</summary>
    public string? Notice { get; init; }

    /// <summary>Key of what a tap on the spent ability tells.</summary>
    public string Spent { get; init; } = "UsedAbility";

    /// <summary>Whether there can be more to do than to read.</summary>
    public bool CanAct => When is not null || Aims || Shows is PanelButton.Target or PanelButton.UseNow or PanelButton.Switch;

    /// <summary>The ability that the server has to offer, if it is a certain one.</summary>
    public Code? Needs { get; private init; }

    /// <summary>Whether it is gone for good when the server doesn't offer it any more.</summary>
    public bool CanBeUsedUp => Needs is not null && Else is { Spent: "UsedAbility" };

    /// <summary>Whether it is gone for good, and not only until tomorrow.</summary>
    /// <param name="given">What the server offers at its time.</param>
    public bool IsUsedUp(InGameDataAdmin match, Code given) => Needs is not null && Needs != given && Else!.Now(match) is { Spent: "UsedAbility" };

    private Func<InGameDataAdmin, bool>? When { get; init; }

    private Face? Then { get; init; }

    private Face? Else { get; init; }

    /// <summary>Shows only while something is so. Of several conditions the last one is asked first.</summary>
    public Face If(Func<InGameDataAdmin, bool> when, Face otherwise) => new(PanelButton.None) { When = when, Then = this, Else = otherwise };

    /// <summary>Shows only while the server lets the player use this ability.</summary>
    public Face For(Code ability, string spent = "UsedAbility") => For(ability, AbilityPanel.Used with { Spent = spent });

    public Face For(Code ability, Face otherwise) =>
        If(match => ability == (match.gameStage == TimeSystem.Stage.Night ? match.abilityNight : match.abilityDay), otherwise) with { Needs = ability };

    /// <summary>What shows as things are.</summary>
    public Face Now(InGameDataAdmin match) => When is null ? this : (When(match) ? Then! : Else!).Now(match);
}

/// <summary>What a role finds on the ability panel, stage by stage. This is the place for the rules of when an ability can be used.</summary>
/// <param name="Rest">At dawn and at dusk.</param>
internal sealed record AbilityPanel(Face Night, Face Day, Face Voting, Face Rest)
{
    private const string PackHint = "HintAbilityNightZazovuda";
    private const string BeforeVote = "You can only do this before the vote begins.";
    private const int GiftsPerMatch = 2;

    // what a tap tells on an ability that comes back later
    internal const string OnceADay = "You can't do this any more today.";
    internal const string OtherReaper = "DES_REAPER_CANNOT_KILL";

    /// <summary>There is no ability at all.</summary>
    public static readonly Face None = new(PanelButton.None);

    /// <summary>Nothing can be done with the ability now.</summary>
    public static readonly Face Quiet = new(PanelButton.Hint);

    /// <summary>The ability works by itself.</summary>
    public static readonly Face Always = new(PanelButton.Hint) { Lit = true };

    public static readonly Face Used = new(PanelButton.Used);
    public static readonly Face Choose = new(PanelButton.Hint, Aims: true) { Lit = true };
    public static readonly Face Hunt = Choose with { As = Zazovuda };

    /// <summary>Begins at once, and can be taken back.</summary>
    public static readonly Face Aims = new(PanelButton.Target, Aims: true);

    public static readonly Face Offer = new(PanelButton.Target);
    public static readonly Face Cast = new(PanelButton.UseNow);
    public static readonly Face Keep = new(PanelButton.Keep);

    // used since this morning, it comes back tomorrow, unless that was the last bullet or gift; one that was missing in the morning is gone for good
    private static readonly Face usedToday = (Used with { Spent = OnceADay }).If(static match => match.hadAbilityThisMorning && !HasUsedLast(match), Used);
    private static readonly Face shoot = Offer.For(Code.GunnerShoot, usedToday);
    private static readonly Face give = Offer.If(MayGiveToday, Used with { Spent = OnceADay }).For(Code.SantaClausSendGift, usedToday);
    private static readonly Face dig = Offer.If(HasSecretGrave, Quiet).For(Code.GraveDiggerDig, OnceADay);
    private static readonly Face convert = Aims.If(IsNoNightOfFriends, Used with { Spent = "pwf_vampire_notice" }).If(CanBite, Used).For(Code.VampireConvert);

    private static readonly Dictionary<RoleCode, AbilityPanel> panels = new()
    {
        // the village
        [Villager] = new(None, None, None, None),
        [Cursed] = new(None, None, None, None),
        [LittleGirl] = new(Always, Always, Always, Always) { Goal = "LITTLEGIRL_ABILITY" },
        [Seer] = new(Choose, Quiet, Quiet, Quiet) { NightHint = "DES_SEER_NIGHT" },
        [AuraSeer] = new(Choose, Quiet, Quiet, Quiet) { NightHint = "DES_AURASEER_NIGHT" },
        [Detective] = new(Choose, Quiet, Quiet, Quiet) { NightHint = "DES_DETECTIVE_NIGHT" },
        [Bodyguard] = new(Choose, Quiet, Quiet, Quiet),
        [Protector] = new(Choose, Quiet, Quiet, Quiet),
        [Angel] = new(Aims.For(Code.AngelProtect), (Offer with { Notice = "ANGEL_CAN_KILL" }).For(Code.AngelKill), Offer.For(Code.AngelKill), Quiet),
        [Witch] = new(Offer.For(Code.WitchRevival), Offer.For(Code.WitchKill), Offer.For(Code.WitchKill), Quiet.If(HasPotion, Used)) { TooEarly = Code.WitchKill },
        [Medium] = new(Aims.If(CanCallBack, Quiet).For(Code.MediumRevival), Quiet, Quiet, Quiet) { NightHint = "Nobody can be called back yet." },
        [Hunter] = new(Aims.If(HasNoTarget, Offer).If(IsLaterNight, Quiet), Offer, Keep, Quiet) { FirstNightHint = "DES_HUNTER_FIRST_NIGHT" },
        [Talker] = new(Aims.If(HasNoTarget, Offer), Offer, Offer, Quiet),
        [Priest] = new(Quiet, Offer.For(Code.PriestThrowHolyWater), Offer.For(Code.PriestThrowHolyWater), Quiet) { TooEarly = Code.PriestThrowHolyWater },
        [Gunner] = new(Quiet, shoot, shoot, Quiet) { TooEarly = Code.GunnerShoot },
        [Jailer] = new(Cast.If(static match => match.abilityNight == Code.JailerShoot, Quiet), Offer, Keep, Quiet) { NightHint = "NoMoreBullet" },
        [MoonLady] = new(Quiet, Offer, Keep, Quiet),
        [Mayor] = new(Quiet, Cast.For(Code.MayorAppear), Cast.For(Code.MayorAppear), Quiet),
        [Lawyer] = new(Quiet, Offer.For(Code.LawyerDefend), Quiet, Quiet) { DayHint = BeforeVote },
        [GraveDigger] = new(Quiet, dig, dig, Quiet) { DayHint = "No grave holds a secret right now." },
        [Silencer] = new(Aims.If(IsLaterNight, Quiet), Quiet, Quiet, Quiet) { FirstNightHint = "DES_SILENCER_FIRST_NIGHT" },
        [BeastTamer] = new(Quiet, Cast.For(Code.BeastTamerCast), Quiet, Quiet) { DayHint = BeforeVote },
        [Blaster] = new(Offer.For(Code.BlasterPlantBomb), Quiet, Quiet, Quiet) { NightHint = "DES_BLASTER_CANNOT_PLANT_BOMB", Count = TurnsLeft },
        [SantaClaus] = new(Quiet, give, give, Quiet) { Count = GiftsLeft },
        [Clone] = new(Choose.For(Code.CloneRole), Used, Used, Used),
        [IdentityRobber] = new(Always, Always, Always, Always) { Goal = "IDENTITYROBBER_ABILITY", Count = DayOfTheft },

        // the pack
        [Zazovuda] = new(Choose, Quiet, Quiet, Quiet) { NightHint = PackHint },
        [ZazovudaInfected] = new(Choose, Quiet, Quiet, Quiet) { NightHint = PackHint },
        [ZazovudaLeader] = new(Choose, Quiet, Quiet, Quiet) { NightHint = "DES_ZAZOVUDALEADER_NIGHT" },
        [ZazovudaSeer] = new(Choose, Quiet, Quiet, Quiet) { NightHint = "DES_SEER_NIGHT" },
        [ZazovudaShaman] = new(Hunt, Offer, Keep, Quiet with { As = Zazovuda }) { NightHint = PackHint },
        [ZazovudaRevenge] = new(Hunt, Offer, Keep, Quiet) { NightHint = PackHint },
        [ZazovudaAssassin] = new(Hunt, Offer.For(Code.ZazovudaAssassinGambleKill), Offer.For(Code.ZazovudaAssassinGambleKill), Quiet) { NightHint = PackHint },
        [ZazovudaIllusion] = new(Hunt, Offer.For(Code.ZazovudaIllusionCast), Offer.For(Code.ZazovudaIllusionCast), Quiet) { NightHint = PackHint },
        [ZazovudaMist] = new(Hunt, Offer.For(Code.ZazovudaMistCast), Quiet, Quiet) { NightHint = PackHint, DayHint = "ZAZOVUDAMIST_HINT_DAY" },
        [ZazovudaAnesthetic] = new(new(PanelButton.Switch), Quiet, Quiet, Quiet) { NightHint = PackHint },

        // on their own
        [Killer] = new(Choose, Quiet, Quiet, Quiet),
        [BlackReaper] = new(Aims.For(Code.ReaperKill, OtherReaper), Quiet, Quiet, Quiet),
        [WhiteReaper] = new(Aims.For(Code.ReaperKill, OtherReaper), Quiet, Quiet, Quiet),
        [Bomber] = new(Cast with { Aims = true }, Quiet, Quiet, Quiet),
        [Inspector] = new(Choose.If(IsLaterNight, Quiet), Quiet, Quiet, Quiet) { FirstNightHint = "DES_INSPECTOR_FIRST_NIGHT", NightHint = "DES_INSPECTOR_NIGHT" },
        [Vampire] = new(convert, Quiet, Quiet, Quiet) { Count = BitesLeft },
        [Cupid] = new(Choose.For(Code.CupidLoveCharm), Used, Used, Used) { Goal = "TUTORIAL_CUPID_NIGHT" },
        [Augur] = new(Choose, Quiet, Quiet, Quiet),
        [Fool] = new(Always, Always, Always, Always) { Goal = "FOOL_ABILITY" },
        [HeadHunter] = new(Always, Always, Always, Always) { Goal = "DES_HEADHUNTER_GOAL", TooEarlyByNight = "HEADHUNTER_ABILITY_FIRST_NIGHT_DESC" },
        [ArmorMan] = new(Always, Always, Always, Always) { Goal = "DES_ARMORMAN_GOAL" },
    };

    /// <summary>Key of what the hint tells whatever the time.</summary>
    public string? Goal { get; private init; }

    /// <summary>Keys of what the hint tells.</summary>
    public string NightHint { get; private init; } = "AbilityOnlyUsePhaseDay";

    public string? FirstNightHint { get; private init; }

    public string DayHint { get; private init; } = "AbilityOnlyUsePhaseNight";

    /// <summary>This ability waits for the first vote.</summary>
    public Code? TooEarly { get; private init; }

    /// <summary>Why the role has nothing to do in the first night.</summary>
    public string? TooEarlyByNight { get; private init; }

    /// <summary>The number on the button; null shows none.</summary>
    public Func<InGameDataAdmin, int?>? Count { get; private init; }

    public static AbilityPanel? Of(RoleCode role) => panels.GetValueOrDefault(role);

    /// <summary>What shows in a stage.</summary>
    public Face At(TimeSystem.Stage stage, InGameDataAdmin match) => (stage switch
    {
        TimeSystem.Stage.Night => Night,
        TimeSystem.Stage.Day => Day,
        TimeSystem.Stage.Voting => Voting,
        _ => Rest,
    }).Now(match);

    private static bool IsLaterNight(InGameDataAdmin match) => match.numberNight > 0;

    private static bool CanCallBack(InGameDataAdmin match) =>
        match.playerControllerMine is { } mine && match.Seats().Any(seat => seat.isDead && Targets.OtherGang(seat, mine) is null);

    private static bool HasSecretGrave(InGameDataAdmin match) => match.Seats().Any(static seat => seat is { isDead: true, playerData.roleCode: Unknown });

    private static bool HasPotion(InGameDataAdmin match) => match.abilityNight != Code.None || match.abilityDay != Code.None;

    private static bool HasNoTarget(InGameDataAdmin match) => match.persistentTargetSeat == -1;

    private static bool MayGiveToday(InGameDataAdmin match) => match.playerControllerMine!.Counters.SantaClausLastSendIteration != match.numberDay;

    private static bool HasUsedLast(InGameDataAdmin match) =>
        match.playerControllerMine is { playerData: var own } && (own.roleCode == Gunner ? own.bulletsLeft == 0 : GiftsLeft(match) == 0);

    private static int? GiftsLeft(InGameDataAdmin match) => GiftsPerMatch - match.playerControllerMine!.Counters.SantaClausTotalGiftSent;

    private static int? BitesLeft(InGameDataAdmin match) => match.playerControllerMine!.Love.VampireBiteRemain;

    private static int? TurnsLeft(InGameDataAdmin match) => match.blasterBombRemainingTurn is > 0 and var turns ? turns : null;

    private static int? DayOfTheft(InGameDataAdmin match) => match.permanentTargetDayCount is not -1 and var day ? day : null;

    private static bool CanBite(InGameDataAdmin match) => match.playerControllerMine!.Love.VampireBiteRemain > 0;

    private static bool IsNoNightOfFriends(InGameDataAdmin match) => match.numberNight > 0 || !GameInstaller.Instance.GetManager<PWFManager>().IsPlaySameGang();
}
