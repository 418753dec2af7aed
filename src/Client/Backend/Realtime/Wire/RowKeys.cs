namespace Duskhollow;

// The rows of a match name their values by these numbers and hold only what has changed.

/// <summary>What everybody learns of a player.</summary>
public enum PlayerPublic
{
    SeatIndex = 1,
    PeerId = 2,
    IsOnline = 3,
    VillagerVotingIndex = 4,
    VillagerVotedCount = 5,
    IsAlive = 6,
    DeadCause = 7,
    RolePublic = 8,
    IsWinner = 9,
    DeadAtIteration = 10,
    DeadStage = 11,
    PublicInfected = 12,
    RoleOriginalPublic = 13,
    TargetGangCode = 14,
    GangPublic = 15,
    ArmorManScarCount = 16,
    AugurStarCount = 17,
}

/// <summary>What only the player learns.</summary>
public enum PlayerPrivate
{
    SeatIndex = 1,
    VoiceChannel = 2,
    RoleNow = 3,
    AbilityDay = 4,
    AbilityNight = 5,
    AbilityTarget1 = 6,
    InfectingAbility = 7,
    InfectingTarget = 8,
    InfectedAbility = 9,
    AbilityTarget2 = 10,
    RolePlayerInfo = 11,
    PermanentAbilityTarget1 = 12,
    PermanentTargetGangCode = 13,
    GangNow = 14,
    ArmorManScarCount = 15,
    SantaClausLastSendIteration = 16,
    SantaClausTotalGiftSent = 17,
    VampireRemainBite = 18,
    IsCastingNoTargetAbility = 19,
    LastNightPrimaryAbilityTarget = 20,
    CastedAbilityToNight = 21,
    AbilityNightSecond = 22,
    PermanentTargetDayCount = 23,
    AugurStarCount = 24,
    LawyerRemainChance = 25,
    BlasterBombRemainingTurn = 26,
    PersistentAbilityTarget1 = 27,
    GunnerRemainBullet = 28,
}

/// <summary>What the pack learns of its own.</summary>
public enum PlayerZazovuda
{
    SeatIndex = 1,
    ZazovudaVotingIndex = 2,
    ZazovudaVotedCount = 3,
    RoleNow = 4,
    InfectedAbility = 5,
}

/// <summary>What the lovers learn.</summary>
public enum PlayerCupid
{
    SeatIndex = 1,
    RoleNow = 2,
    InfectedAbility = 3,
}

/// <summary>What the vampires learn.</summary>
public enum PlayerVampire
{
    SeatIndex = 1,
    RoleNow = 2,
    InfectedAbility = 3,
}

/// <summary>What the reapers learn.</summary>
public enum PlayerReaper
{
    SeatIndex = 1,
    RoleNow = 2,
    InfectedAbility = 3,
}

/// <summary>What the little girl sees through her fingers.</summary>
public enum PlayerLittleGirl
{
    SeatIndex = 1,
    ZazovudaVotedCount = 2,
}

/// <summary>What the bomber knows.</summary>
public enum PlayerBomber
{
    SeatIndex = 1,
    InfectedAbility = 2,
}
