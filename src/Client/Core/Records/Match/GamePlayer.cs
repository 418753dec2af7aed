namespace Duskhollow;

/// <summary>What becomes of a player in a match.</summary>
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
