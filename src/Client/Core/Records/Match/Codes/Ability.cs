/*
 * Numbers the abilities so that a match event can carry one as a number or a name. StageEvent
 * parses either form with Enum.TryParse and uses the member's name as the key of the text to show,
 * so renaming a member also changes which text is looked up.
 */
namespace Duskhollow;

/// <summary>What roles can do.</summary>
public static class Ability
{
    /// <summary>An ability; also what lies on somebody whom it has hit.</summary>
    public enum Code
    {
        None = 1,
        KillerStab = 2,
        SeerTrueSign = 3,
        AuraSeerTrueSense = 4,
        HunterChooseTarget = 5,
        BodyguardProtect = 6,
        JailerJail = 7,
        JailerShoot = 8,
        MayorAppear = 9,
        MediumRevival = 10,
        MoonLadyInvite = 11,
        ZazovudaShamanCurse = 12,
        PriestThrowHolyWater = 13,
        ZazovudaRevengeChooseTarget = 14,
        WitchRevival = 15,
        WitchKill = 16,
        DetectiveCheckSameSide = 17,
        SilencerCurse = 18,
        /// <summary>
        /// An event value of 19 or "GunnerShoot" ends up here; if the event also has a
        /// sourceSeatIndex, the text "GunnerShoot.deed" is tried before "GunnerShoot".
        /// </summary>
        GunnerShoot = 19,
        CupidLoveCharm = 20,
        CloneRole = 21,
        HeadHunterContract = 22,
        AugurPredict = 23,
        ZazovudaLeaderKill = 24,
        VampireConvert = 25,
        GraveDiggerDig = 26,
        SantaClausSendGift = 27,
        ZazovudaIllusionCast = 28,
        ZazovudaAssassinGambleKill = 29,
        ProtectorProtect = 30,
        BomberPlaceBomb = 31,
        BomberTriggerBomb = 32,
        ZazovudaAnestheticInject = 33,
        AngelProtect = 34,
        AngelKill = 35,
        IdentityRobberChooseDay = 36,
        ReaperKill = 37,
        PermanentDisableAbility = 38,
        LawyerDefend = 39,
        ZazovudaMistCast = 40,
        BlasterPlantBomb = 41,
        TalkerChooseTarget = 42,
        BeastTamerCast = 43,
        InspectorCheckSameSide = 44,
    }
}
