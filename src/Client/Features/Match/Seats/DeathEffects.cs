using static Duskhollow.GamePlayer;

namespace Duskhollow;

/// <summary>How each death looks: its effect, and after how many seconds the tombstone stands.</summary>
internal static class DeathEffects
{
    /// <summary>A bomb that was passed on flies to its victim first.</summary>
    public const string ThrownBomb = "BlasterBombThrowAndExploded";

    private const float UsualSeconds = 2.2f;

    private static readonly (string Effect, float Seconds) usual = ("ZazovudaKill", UsualSeconds);

    private static readonly Dictionary<DeathCause, (string Effect, float Seconds)> effects = new()
    {
        [DeathCause.Unknown] = ("Suicide", UsualSeconds),
        [DeathCause.Suicidal] = ("Suicide", UsualSeconds),
        [DeathCause.VillagersHang] = ("VillagerKill", UsualSeconds),
        [DeathCause.ZazovudasBite] = ("ZazovudaKill", UsualSeconds),
        [DeathCause.KillerStabs] = ("KillerKill", UsualSeconds),
        [DeathCause.HunterShoot] = ("HunterKill", UsualSeconds),
        [DeathCause.JailerShoot] = ("JailerKill", UsualSeconds),
        [DeathCause.PriestThrowHolyWater] = ("PriestThrowHolyWater", UsualSeconds),
        [DeathCause.StupidPriest] = ("StupidPriest", UsualSeconds),
        [DeathCause.DieForMoonLady] = ("DieForMoonLady", UsualSeconds),
        [DeathCause.ZazovudaRevenge] = ("ZazovudaRevengeKill", UsualSeconds),
        [DeathCause.WitchKill] = ("WitchPoison", UsualSeconds),
        [DeathCause.DieForLover] = ("DieForLover", UsualSeconds),
        [DeathCause.GunnerKill] = ("GunnerKilled", UsualSeconds),
        [DeathCause.DieForCouple] = ("DieForCouple", UsualSeconds),
        [DeathCause.DieWithVampire] = ("DieWithVampire", UsualSeconds),
        [DeathCause.KillerFrenzy] = ("KillerFrenzy", UsualSeconds),
        [DeathCause.GunnerShootArmorMan] = ("GunnerShootArmorMan", 3.5f),
        [DeathCause.ZazovudaAssassinWinGamble] = ("ZazovudaAssassinKill", UsualSeconds),
        [DeathCause.ZazovudaAssassinLoseGamble] = ("ZazovudaAssassinLoseGamble", UsualSeconds),
        [DeathCause.BomberTriggerBomb] = ("BomberTriggerBomb", 1.35f),
        [DeathCause.AngelKill] = ("AngelKill", UsualSeconds),
        [DeathCause.ReaperKill] = ("ReaperKill", UsualSeconds),
        [DeathCause.LawyerDefendFailed] = ("StupidLawyer", UsualSeconds),
        [DeathCause.BlasterBombExploded] = ("BlasterBombExploded", 2.5f),
        [DeathCause.ZazovudaInfectedInfected] = ("ZazovudaInfectedInfected", UsualSeconds),
        [DeathCause.InspectorKill] = ("InspectorKill", UsualSeconds),
    };

    /// <summary>False when the cause has no effect of its own; it then looks like a bite.</summary>
    public static bool TryFind(DeathCause cause, out (string Effect, float Seconds) found)
    {
        if (effects.TryGetValue(cause, out found))
            return true;
        found = usual;
        return false;
    }
}
