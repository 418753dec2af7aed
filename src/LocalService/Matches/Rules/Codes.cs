#if GAME
namespace Duskhollow;
#else
namespace Duskhollow.LocalService;
#endif

// The words of a match, and the numbers under which game and service tell them each other. Both are built from this file.

/// <summary>The roles of the game. <see cref="Unknown"/> is one that a player may not know yet.</summary>
public enum RoleCode
{
    Unknown = 1,
    Zazovuda = 2,
    Killer = 3,
    Fool = 4,
    Seer = 5,
    AuraSeer = 6,
    Hunter = 7,
    Bodyguard = 8,
    Jailer = 9,
    Mayor = 10,
    Cursed = 11,
    Medium = 12,
    MoonLady = 13,
    ZazovudaShaman = 14,
    Priest = 15,
    Villager = 16,
    ZazovudaRevenge = 17,
    Detective = 18,
    Witch = 19,
    Silencer = 20,
    Gunner = 21,
    Cupid = 22,
    ZazovudaSeer = 23,
    Clone = 24,
    HeadHunter = 25,
    Augur = 26,
    ZazovudaLeader = 27,
    Vampire = 28,
    ArmorMan = 29,
    GraveDigger = 30,
    SantaClaus = 31,
    ZazovudaIllusion = 32,
    ZazovudaAssassin = 33,
    LittleGirl = 34,
    Protector = 35,
    Bomber = 36,
    ZazovudaAnesthetic = 37,
    Angel = 38,
    IdentityRobber = 39,
    BlackReaper = 40,
    WhiteReaper = 41,
    Lawyer = 42,
    ZazovudaMist = 43,
    Blaster = 44,
    Talker = 45,
    ZazovudaInfected = 46,
    BeastTamer = 47,
    Inspector = 48,
}

/// <summary>The teams. Everybody belongs to one at a time and wins or loses with it.</summary>
public enum GangCode
{
    Unknown = 1,
    None = 2,
    Villager = 3,
    Zazovuda = 4,
    Killer = 5,
    Fool = 6,
    Cupid = 7,
    HeadHunter = 8,
    Augur = 9,
    Vampire = 10,
    ArmorMan = 11,
    Bomber = 12,
    Reaper = 13,
    Inspector = 14,
}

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

/// <summary>The time of a match.</summary>
public static class TimeSystem
{
    /// <summary>The stages of a match. The service knows the first eight; the last two are the game's own pauses.</summary>
    public enum Stage
    {
        Waiting = 1,
        RolePick = 2,
        Night = 3,
        EndNight = 4,
        Day = 5,
        Voting = 6,
        EndVoting = 7,
        End = 8,
        DelayResultVoting = 9,
        DelayResultEndgame = 10,
    }
}

/// <summary>What happens to a player.</summary>
public static class GamePlayer
{
    /// <summary>Why somebody died. The name is also the key of the notice.</summary>
    public enum DeathCause
    {
        Unknown = 1,
        Suicidal = 2,
        Root = 3,
        VillagersHang = 4,
        ZazovudasBite = 5,
        KillerStabs = 6,
        HunterShoot = 7,
        JailerShoot = 8,
        PriestThrowHolyWater = 9,
        StupidPriest = 10,
        DieForMoonLady = 11,
        ZazovudaRevenge = 12,
        WitchKill = 13,
        DieForLover = 14,
        GunnerKill = 15,
        DieForCouple = 16,
        DieWithVampire = 17,
        KillerFrenzy = 18,
        GunnerShootArmorMan = 19,
        ZazovudaAssassinWinGamble = 20,
        ZazovudaAssassinLoseGamble = 21,
        BomberTriggerBomb = 22,
        AngelKill = 23,
        AngelProtectionDie = 24,
        ReaperKill = 25,
        LawyerDefendFailed = 26,
        BlasterBombExploded = 27,
        ZazovudaInfectedInfected = 28,
        InspectorKill = 29,
    }
}

/// <summary>How a match ended for one player.</summary>
public enum WinningStatus
{
    Unknown = 1,
    Loser = 2,
    Winner = 3,
    Suicidal = 4,
    Root = 5,
    Draw = 6,
}

/// <summary>Why a gang has won.</summary>
public enum WinReason
{
    Unknown = 1,
    None = 2,
    LastPlayerAlive = 3,
    LastGangAlive = 4,
    FoolHangByVillagers = 5,
    HeadHunterTargetDead = 6,
    ArmorManCollectEnoughScar = 7,
    ZazovudasBecomeMajority = 8,
    VillagerWinReason = 9,
    AugurPredictCorrect = 10,
}

/// <summary>Why nobody has.</summary>
public enum DrawReason
{
    Unknown = 1,
    None = 2,
    NoOneAlive = 3,
    NoOneDieInALongTime = 4,
    ThoseRemainingCannotEliminateEachOther = 5,
}

/// <summary>What a player asks of a match.</summary>
public enum ClientOpCode
{
    InfoPing = 1,
    InfoReady = 2,
    ActionVillagerVote = 3,
    ActionZazovudaVote = 4,
    ActionJoinVoiceMic = 5,
    ActionLeaveVoiceMic = 6,
    ActionCastAbility = 7,
    ActionTestRole = 8,
    ActionSelfSuicidal = 9,
    ActionReportSuicidal = 10,
    ActionShowEmoji = 11,
    ActionThrowStuff = 12,
    ActionSendMessage = 13,
    FetchPacketSentToMe = 16,
    ServerSendMessage = 17,
    ActionBlasterBombHolderPassBomb = 18,
}
