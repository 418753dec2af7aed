namespace Duskhollow;

/// <summary>Levels out of points, by the table that comes with the log-in.</summary>
internal static class PlayerLevels
{
    private const string UPPER_LEVELS = "uper";
    private const int LAST_LISTED_LEVEL = 7;

    /// <summary>What so many points make: the level, and how far it is to the next one.</summary>
    public static PlayfabPlayerLevelData Of(int levelPoint)
    {
        var data = new PlayfabPlayerLevelData { totalLevelPoint = levelPoint };
        if (GlobalData.Get<PlayerLevelConfig>() is null)
            return data;
        data.level = At(levelPoint);
        data.next_exp = Needed(data.level);
        data.exp = Within(data.level, levelPoint);
        return data;
    }

    /// <summary>The table lists where each level up to the last one begins; above it, every level takes the same.</summary>
    public static int At(int levelPoint)
    {
        if (GlobalData.Get<PlayerLevelConfig>()?.level is not { } table)
            return 1;
        var last = Threshold(LAST_LISTED_LEVEL);
        if (levelPoint > last && table.ContainsKey(Name(LAST_LISTED_LEVEL)))
            return LAST_LISTED_LEVEL + (PerUpperLevel is var step and not 0 ? (levelPoint - last) / step : 0);
        var level = 1;
        foreach (var (name, threshold) in table)
            if (name != UPPER_LEVELS && threshold <= levelPoint)
                level = Math.Max(level, Utilities.ConvertStringToInt(name, new DebugConvert("", "Level")));
        return level;
    }

    /// <summary>The points that it takes from a level to the next one.</summary>
    public static int Needed(int level) => level >= LAST_LISTED_LEVEL ? PerUpperLevel : Threshold(level + 1) - Threshold(level);

    /// <summary>The points that a player has gathered within a level.</summary>
    public static int Within(int level, int levelPoint) => level > LAST_LISTED_LEVEL
        ? levelPoint - Threshold(LAST_LISTED_LEVEL) - (level - LAST_LISTED_LEVEL) * PerUpperLevel
        : levelPoint - Threshold(level);

    private static int PerUpperLevel => GlobalData.Get<PlayerLevelConfig>()?.level.GetValueOrDefault(UPPER_LEVELS) ?? 0;

    private static int Threshold(int level) => GlobalData.Get<PlayerLevelConfig>()?.level.GetValueOrDefault(Name(level)) ?? 0;

    private static string Name(int level) => FormattableString.Invariant($"{level}");

    /// <summary>What payments have made of a player.</summary>
    public static PlayfabPlayerVipData VipOf(int vipPoint) => new() { totalVipPoint = vipPoint, vipExp = vipPoint, vipLevel = VipAt(vipPoint) };

    /// <summary>The level that payments have brought.</summary>
    public static int VipAt(int vipPoint)
    {
        var level = 0;
        foreach (var (next, threshold) in GlobalData.Get<PlayerLevelConfig>()?.vip ?? [])
        {
            if (threshold > vipPoint)
                break;
            level = next;
        }

        return level;
    }
}
