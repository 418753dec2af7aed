/*
 * Keeps separate role groups for normal and ranked play, each a list with an index that picks the
 * current one.
 */
namespace Duskhollow;

/// <summary>The roles of the week.</summary>
public sealed class WeeklyRoleGroupTitleData
{
    public bool isEnable { get; set; }
    public WeeklyRoleGroupSetting? normal { get; set; }
    public WeeklyRoleGroupSetting? rank { get; set; }
}

public sealed class WeeklyRoleGroupSetting
{
    /// <summary>
    /// Counts from 0. With two groups, 1 picks the last, while 2 or -1 yields null instead of
    /// throwing.
    /// </summary>
    public int currentRoleGroupIndex { get; set; }
    public List<WeeklyRoleGroup> lsWeeklyRoleGroup { get; set; } = [];

    /// <summary>This week's group, or null.</summary>
    public WeeklyRoleGroup? GetCurrentRoleGroup() => lsWeeklyRoleGroup.ElementAtOrDefault(currentRoleGroupIndex);
}

public sealed class WeeklyRoleGroup
{
    public List<string> lsRole { get; set; } = [];
}
