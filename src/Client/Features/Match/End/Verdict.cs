namespace Duskhollow;

/// <summary>Who wins with whom, and why a match was over.</summary>
internal static class Verdict
{
    private static readonly Dictionary<GangCode, string> reasons = new()
    {
        [GangCode.Villager] = "REASON_END_GAME_2",
        [GangCode.Zazovuda] = "REASON_END_GAME_1",
        [GangCode.Killer] = "REASON_END_GAME_4",
        [GangCode.Fool] = "REASON_END_GAME_3",
        [GangCode.Cupid] = "REASON_END_GAME_6",
        [GangCode.HeadHunter] = "REASON_END_GAME_8",
        [GangCode.Augur] = "REASON_END_GAME_AUGUR",
        [GangCode.Vampire] = "REASON_END_GAME_VAMPIRE",
        [GangCode.ArmorMan] = "REASON_END_GAME_ARMOR_MAN",
        [GangCode.Bomber] = "REASON_END_GAME_BOMBER",
        [GangCode.Reaper] = "REASON_END_GAME_REAPER",
        [GangCode.Inspector] = "REASON_END_GAME_INSPECTOR",
    };

    // who wins with a gang even when the server has said nothing
    private static readonly Dictionary<GangCode, RoleCode[]> roles = new()
    {
        [GangCode.Villager] =
        [
            RoleCode.Seer, RoleCode.AuraSeer, RoleCode.Hunter, RoleCode.Bodyguard, RoleCode.Jailer, RoleCode.Mayor,
            RoleCode.Medium, RoleCode.MoonLady, RoleCode.Priest, RoleCode.Witch, RoleCode.Clone,
        ],
        [GangCode.Zazovuda] =
        [
            RoleCode.Zazovuda, RoleCode.ZazovudaShaman, RoleCode.ZazovudaRevenge, RoleCode.ZazovudaSeer, RoleCode.ZazovudaLeader, RoleCode.ZazovudaIllusion, RoleCode.ZazovudaAssassin,
        ],
        [GangCode.Killer] = [RoleCode.Killer],
        [GangCode.Fool] = [RoleCode.Fool],
        [GangCode.Cupid] = [RoleCode.Cupid],
        [GangCode.HeadHunter] = [RoleCode.HeadHunter],
        [GangCode.Augur] = [RoleCode.Augur],
        [GangCode.Vampire] = [RoleCode.Vampire],
        [GangCode.ArmorMan] = [RoleCode.ArmorMan],
        [GangCode.Inspector] = [RoleCode.Inspector],
    };

    /// <summary>The text that tells why a gang has won; null when it can't win.</summary>
    public static string? ReasonOf(GangCode gang) => reasons.GetValueOrDefault(gang);

    public static bool HasWon(GangCode winner, PlayerController? mine) =>
        mine is not null && HasWon(winner, mine.playerData.winningStatus, mine.playerData.roleCode, mine.playerData.gangNow, mine.Love.IsLover);

    /// <summary>The server's word counts first.</summary>
    public static bool HasWon(GangCode winner, WinningStatus status, RoleCode role, GangCode gang, bool isLover)
    {
        if (status == WinningStatus.Winner)
            return true;

        // whoever didn't stay has no part in the victory
        if (status is WinningStatus.Suicidal or WinningStatus.Root)
            return false;
        var byRole = roles.TryGetValue(winner, out var with) && with.Contains(role);
        return winner switch
        {
            // lovers and bitten ones have left their old team
            GangCode.Villager or GangCode.Zazovuda or GangCode.Killer or GangCode.Fool => byRole && gang != GangCode.Vampire && !isLover,
            GangCode.Cupid => byRole || isLover,
            GangCode.Vampire => byRole || gang == GangCode.Vampire,
            _ => byRole,
        };
    }
}
