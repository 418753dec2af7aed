using System.Globalization;

namespace Duskhollow;

/// <summary>Tells how far the player is on the way to the next VIP level, the same on every screen.</summary>
public static class VipProgress
{
    /// <summary>The player's VIP level as the table describes it; null for those without one.</summary>
    public static VipModel? Current(PlayfabPlayerData player, IReadOnlyList<VipModel> levels) =>
        player.vipData.vipLevel is > 0 and var level && level <= levels.Count ? levels[level - 1] : null;

    /// <param name="level">The level reached.</param>
    /// <param name="next">What is missing for the next one.</param>
    public static void Show(PlayfabPlayerData player, IReadOnlyList<VipModel> levels, Text level, Text next, Text progress, Bar bar)
    {
        if (levels.Count == 0)
            return;
        var (points, goal) = (player.vipData.vipExp, Goal(player, levels));
        var isTop = player.vipData.vipLevel >= levels.Count;
        level.Value = (isTop ? goal : Current(player, levels))?.level.ToString(CultureInfo.InvariantCulture) ?? "0";
        next.Value = isTop ? Utilities.GetLocalize("VIP_FULL") : Utilities.GetLocalizeParameter(
            Utilities.GetLocalize("acquire_vip"), Number(goal.reqVipPoint - points), Number(goal.level));
        progress.Value = $"{Number(points)}/{Number(goal.reqVipPoint)}";
        bar.Amount = isTop || goal.reqVipPoint < 1 ? 1 : (float)points / goal.reqVipPoint;
    }

    /// <summary>Names the level that comes next, or the highest one to those who have it.</summary>
    public static string Title(PlayfabPlayerData player, IReadOnlyList<VipModel> levels) =>
        levels.Count == 0 ? "" : Title(Goal(player, levels), player.vipData.vipLevel < levels.Count ? "vip_next_level" : "vip_rewards_info");

    public static string Title(VipModel level, string key = "vip_rewards_info") => Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), Number(level.level));

    private static VipModel Goal(PlayfabPlayerData player, IReadOnlyList<VipModel> levels) => levels[Math.Min(player.vipData.vipLevel, levels.Count - 1)];

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);
}
