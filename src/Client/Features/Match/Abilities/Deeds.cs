/*
 * Turns an ability or an aim into the short English phrases of the ability panel. Of names the
 * deed, Ask wraps it in an instruction for tapping, and Tell wraps the seat numbers once somebody
 * is chosen. Ask and Tell return patterns whose {0} the caller fills, so a pattern must keep that
 * placeholder. The controller also hands these phrases to GetLocalize as keys, so rewording one
 * here changes the key that is looked up.
 */
using static Duskhollow.Ability;

namespace Duskhollow;

/// <summary>What abilities do, in the two or three words that fit on a button.</summary>
internal static class Deeds
{
    /// <summary>The pack's vote, which is no ability of its own.</summary>
    public const string Hunt = "Choose the prey";

    /// <summary>
    /// Several codes may share a phrase, so it can't be turned back into a code.
    /// </summary>
    private static readonly Dictionary<Code, string> words = new()
    {
        [Code.KillerStab] = "Stab a player",
        [Code.SeerTrueSign] = "See a role",
        [Code.AuraSeerTrueSense] = "Feel an aura",
        [Code.HunterChooseTarget] = "Take aim",
        [Code.BodyguardProtect] = "Protect a player",
        [Code.ProtectorProtect] = "Protect a player",
        [Code.JailerJail] = "Jail a player",
        [Code.JailerShoot] = "Shoot the prisoner",
        [Code.MayorAppear] = "Show who you are",
        [Code.MediumRevival] = "Call one back",
        [Code.MoonLadyInvite] = "Invite a player",
        [Code.ZazovudaShamanCurse] = "Curse a player",
        [Code.PriestThrowHolyWater] = "Throw holy water",
        [Code.ZazovudaRevengeChooseTarget] = "Take aim",
        [Code.WitchRevival] = "Save a player",
        [Code.WitchKill] = "Poison a player",
        [Code.DetectiveCheckSameSide] = "Compare two",
        [Code.SilencerCurse] = "Silence a player",
        [Code.GunnerShoot] = "Shoot a player",
        [Code.CupidLoveCharm] = "Join two hearts",
        [Code.CloneRole] = "Copy a player",
        [Code.AugurPredict] = "Foretell a death",
        [Code.ZazovudaLeaderKill] = "Bite two players",
        [Code.VampireConvert] = "Bite a player",
        [Code.GraveDiggerDig] = "Open a grave",
        [Code.SantaClausSendGift] = "Send a gift",
        [Code.ZazovudaIllusionCast] = "Weave an illusion",
        [Code.ZazovudaAssassinGambleKill] = "Guess a role",
        [Code.BomberPlaceBomb] = "Hide bombs",
        [Code.BomberTriggerBomb] = "Set off the bombs",
        [Code.ZazovudaAnestheticInject] = "Inject a player",
        [Code.AngelProtect] = "Protect a player",
        [Code.AngelKill] = "Strike a player",
        [Code.ReaperKill] = "Take a life",
        [Code.LawyerDefend] = "Defend a player",
        [Code.ZazovudaMistCast] = "Call the mist",
        [Code.BlasterPlantBomb] = "Plant a bomb",
        [Code.TalkerChooseTarget] = "Choose a player",
        [Code.BeastTamerCast] = "Let your beast sniff",
        [Code.InspectorCheckSameSide] = "Compare two",
    };

    /// <summary>
    /// A code without an entry gets the general phrase instead of an exception, so a new ability
    /// works before it has words of its own.
    /// </summary>
    public static string Of(Code ability) => words.GetValueOrDefault(ability, "Use your ability");

    /// <summary>
    /// The vote is tested first because it counts whatever Ability the aim carries. The aim must
    /// not be null; callers check that. With a Pair aim for DetectiveCheckSameSide, Of gives
    /// "Compare two" and Ask makes it "Compare two: tap both".
    /// </summary>
    public static string Of(Aim aim) => aim.Tap == Tap.Vote ? Hunt : Of(aim.Ability);

    /// <summary>Tells whom the player has chosen; {0} is the number. Some deeds wait until the village has voted.</summary>
    public static string Tell(Aim aim) => aim is { Tap: not Tap.Vote, Ability: Code.WitchKill or Code.AngelKill } ? "After the vote: {0}" : "Chosen: {0}";

    /// <summary>Tells whom to tap; {0} is what for.</summary>
    public static string Ask(Aim aim) => aim.Tap switch
    {
        Tap.Pair => "{0}: tap both",
        Tap.UpToTwo when aim.Most > 1 => "{0}: tap up to two",
        _ => "{0}: tap to choose",
    };
}
