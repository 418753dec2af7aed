/*
 * Maps a cause of death to the effect that is played and to the seconds until the tombstone
 * replaces it. PlayerController asks TryFind when a player dies, loads the effect it gets, lets
 * GiveVoice choose a cry for it, and starts a timer with the seconds. A cause without an entry
 * still gets a usable effect, so a death can be shown in any case.
 */
using static Duskhollow.GamePlayer;

namespace Duskhollow;

/// <summary>How each death looks: its effect, and after how many seconds the tombstone stands.</summary>
internal static class DeathEffects
{
    /// <summary>A bomb that was passed on flies to its victim first.</summary>
    public const string ThrownBomb = Constant.PATH_BLASTER_BOMB_THROW_AND_EXPLODED_PREFAB;

    /// <summary>
    /// The wait for effects that need no time of their own. Changing it moves the tombstone for all
    /// entries that name it, and for the fallback.
    /// </summary>
    private const float UsualSeconds = 2.2f;

    /// <summary>
    /// The fallback for causes that are missing below.
    /// </summary>
    private static readonly (string Effect, float Seconds) usual = (Constant.PATH_ZAZOVUDA_KILL_PREFAB, UsualSeconds);

    /// <summary>
    /// The seconds must fit the length of the effect, because the effect is unloaded when they are
    /// over: too few cut it short. The wait counts from the start of the effect, so the flight of a
    /// blaster's bomb comes on top of its 2.5 seconds.
    /// </summary>
    private static readonly Dictionary<DeathCause, (string Effect, float Seconds)> effects = new()
    {
        [DeathCause.Unknown] = (Constant.PATH_SUICIDE_PREFAB, UsualSeconds),
        [DeathCause.Suicidal] = (Constant.PATH_SUICIDE_PREFAB, UsualSeconds),
        [DeathCause.VillagersHang] = (Constant.PATH_VILLAGER_KILL_PREFAB, UsualSeconds),
        [DeathCause.ZazovudasBite] = (Constant.PATH_ZAZOVUDA_KILL_PREFAB, UsualSeconds),
        [DeathCause.KillerStabs] = (Constant.PATH_KILLER_KILL_PREFAB, UsualSeconds),
        [DeathCause.HunterShoot] = (Constant.PATH_HUNTER_KILL_PREFAB, UsualSeconds),
        [DeathCause.JailerShoot] = (Constant.PATH_JAILER_KILL_PREFAB, UsualSeconds),
        [DeathCause.PriestThrowHolyWater] = (Constant.Path_PriestThrowHolyWater_Prefab, UsualSeconds),
        [DeathCause.StupidPriest] = (Constant.Path_StupidPriest_Prefab, UsualSeconds),
        [DeathCause.DieForMoonLady] = (Constant.Path_DieForMoonLady_Prefab, UsualSeconds),
        [DeathCause.ZazovudaRevenge] = (Constant.PATH_ZAZOVUDAREVENGE_KILL_PREFAB, UsualSeconds),
        [DeathCause.WitchKill] = (Constant.Path_WithPoison_Prefab, UsualSeconds),
        [DeathCause.DieForLover] = (Constant.Path_DieForLover_Prefab, UsualSeconds),
        [DeathCause.GunnerKill] = (Constant.Path_GunnerKilled_Prefab, UsualSeconds),
        [DeathCause.DieForCouple] = (Constant.Path_DieForCouple_Prefab, UsualSeconds),
        [DeathCause.DieWithVampire] = (Constant.Path_DieWithVampire_Prefab, UsualSeconds),
        [DeathCause.KillerFrenzy] = (Constant.Path_KillerFrenzy_Prefab, UsualSeconds),
        [DeathCause.GunnerShootArmorMan] = (Constant.Path_GunnerShootArmorMan_Prefab, 3.5f),
        [DeathCause.ZazovudaAssassinWinGamble] = (Constant.PATH_ZAZOVUDA_ASSASSIN_KILL, UsualSeconds),
        [DeathCause.ZazovudaAssassinLoseGamble] = (Constant.Path_ZazovudaAssassinLoseGamble_Prefab, UsualSeconds),
        [DeathCause.BomberTriggerBomb] = (Constant.PATH_BOMBER_TRIGGER_BOMB_PREFAB, 1.35f),
        [DeathCause.AngelKill] = (Constant.PATH_ANGEL_KILL_PREFAB, UsualSeconds),
        [DeathCause.ReaperKill] = (Constant.PATH_REAPER_KILL_PREFAB, UsualSeconds),
        [DeathCause.LawyerDefendFailed] = (Constant.Path_StupidLawyer_Prefab, UsualSeconds),
        [DeathCause.BlasterBombExploded] = (Constant.PATH_BLASTER_BOMB_EXPLODED_PREFAB, 2.5f),
        [DeathCause.ZazovudaInfectedInfected] = (Constant.PATH_ZAZOVUDA_INFECTED_INFECTED_PREFAB, UsualSeconds),
        [DeathCause.InspectorKill] = (Constant.PATH_INSPECTOR_KILL_PREFAB, UsualSeconds),
    };

    /// <summary>False when the cause has no effect of its own; it then looks like a bite.</summary>
    public static bool TryFind(DeathCause cause, out (string Effect, float Seconds) found)
    {
        // A miss leaves the default in found, a null effect and 0 seconds, which is why it is
        // overwritten below. The caller can therefore use found after either result and needs the
        // result only to report the gap.
        if (effects.TryGetValue(cause, out found))
            return true;
        found = usual;
        return false;
    }

    /// <summary>Lets a man's or a woman's cry sound from an effect.</summary>
    public static void GiveVoice(SceneObject? effect, GenderSkin gender)
    {
        // Nothing happens without an effect or without its sound component. The second value is a
        // toss between two cries: a female with a toss of 0 gets female_dead_1, with 1
        // female_dead_2. Any other gender gets a male cry.
        if (effect?.Get<PlaySoundAnim>() is { } sounds)
            sounds.audioClipDead = (gender == GenderSkin.female, Random.Shared.Next(2) == 0) switch
            {
                (true, true) => AUDIOLIST.female_dead_1,
                (true, false) => AUDIOLIST.female_dead_2,
                (false, true) => AUDIOLIST.male_dead_1,
                _ => AUDIOLIST.male_dead_2,
            };
    }
}
