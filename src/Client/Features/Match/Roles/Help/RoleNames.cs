namespace Duskhollow;

/// <summary>Names, texts and pictures of roles and gangs, all by the name in the code.</summary>
internal static class RoleNames
{
    public static string Key(this RoleCode role) => role.ToString().ToUpperInvariant();

    public static string Key(this GangCode gang) => gang.ToString().ToUpperInvariant();

    /// <summary>With whom somebody wins now: lovers, the bitten and those whose own goal has gone aren't with the side of their role any more.</summary>
    public static GangCode SideNow(this PlayerData player) =>
        player.gangNow is GangCode.Unknown or GangCode.None ? Utilities.GetGangCode(player.roleCode) : player.gangNow;

    public static bool HasChangedSides(this PlayerData player) => player.SideNow() != Utilities.GetGangCode(player.roleCode);

    /// <summary>The text that tells how somebody wins now.</summary>
    public static string TargetKey(this PlayerData player) => (!player.HasChangedSides() ? player.roleCode.Key() : player.SideNow() == GangCode.Cupid ? "LOVER" : player.SideNow().Key()) + "_TARGET";

    /// <summary>The text that tells what somebody can do. Head hunters and fools have nothing but their goal, and a robbed wolf still hunts.</summary>
    public static string AbilityKey(this PlayerData player) =>
        player.isRobbed ? Utilities.GetGangCode(player.roleCode) == GangCode.Zazovuda ? "ZAZOVUDA_ABILITY" : "SERVER_MESSAGE_ROBBED"
        : player.roleCode is RoleCode.HeadHunter or RoleCode.Fool && player.HasChangedSides() ? "HEADHUNTER_GOAL_GONE"
        : player is { roleCode: RoleCode.Gunner, bulletsLeft: 0 or 1 } ? player.bulletsLeft == 1 ? "GUNNER_ABILITY.last" : "GUNNER_ABILITY.spent"
        : player.roleCode.Key() + "_ABILITY";

    /// <summary>The text that tells what keeps somebody from an ability that is theirs.</summary>
    public static string HoldKey(this PlayerData player) =>
        player.isImprisoned ? "HELD_IN_JAIL" : player.isMoonLadyInvite ? "HELD_AS_GUEST" : player.isAnestheticInjected ? "DES_ZAZOVUDAANESTHETIC_NOTICE" : "SERVER_MESSAGE_ROBBED";

    /// <summary>The same in the word or two that fit on a button.</summary>
    public static string HoldWord(this PlayerData player) => player.isImprisoned ? "In jail" : player.isMoonLadyInvite ? "On a visit" : player.isAnestheticInjected ? "Numb" : "Stolen";

    /// <summary>The texts of the three sides, as players call them.</summary>
    public static string SideKey(this GangCode gang) => gang switch
    {
        GangCode.Villager => "VILLAGER_GANG",
        GangCode.Zazovuda => "WOLF_GANG",
        _ => "THIRD_GANG",
    };

    /// <summary>The text that names a winner: the whole village wins, not only its villagers.</summary>
    public static string WinnerKey(this GangCode gang) => gang is GangCode.Villager or GangCode.Zazovuda ? gang.SideKey() : gang.Key();

    /// <summary>The colour of the three sides.</summary>
    public static string SideColour(this GangCode gang) => gang switch
    {
        GangCode.Villager => "#3F9B76",
        GangCode.Zazovuda => "#7C5CE0",
        _ => "#D07A3A",
    };
}
