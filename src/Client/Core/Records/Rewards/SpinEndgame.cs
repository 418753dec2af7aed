using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The wheel that can be turned after a match.</summary>
public sealed class SpinEndgameSetting
{
    public List<SpinEndgameRewardSetting> lsReward { get; set; } = [];
    public SpinEndgameProgressRewardSetting progressReward { get; set; } = new();
}

/// <summary>The names under which the statistics know the wheel's places.</summary>
public enum SpinReward
{
    fragCommon = 1,
    gem50 = 2,
    fragEpic = 3,
    gold50 = 4,
    small = 5,
    gold20 = 6,
    big = 7,
    gem10 = 8,
}

public sealed class SpinEndgameRewardSetting
{
    public string? type { get; set; }
    public float rate { get; set; }
    public int quantity { get; set; }
}

public sealed class SpinEndgameProgressRewardSetting
{
    public int maxSpinCount { get; set; } = 100;
    public List<SpinEndgameProgressRewardData> lsReward { get; set; } = [];
}

/// <summary>A prize for having turned the wheel so often.</summary>
public sealed class SpinEndgameProgressRewardData
{
    public string? reward { get; set; }
    public int spinCount { get; set; }
    public int rewardQuantity { get; set; }
}

/// <summary>How often the player has turned it, and which prizes were claimed.</summary>
public sealed class SpinEndGamePlayerData
{
    public int count { get; set; }

    [JsonProperty("milestone")] public Dictionary<string, SpinEndGameProgressStatusData> progressData { get; set; } = [];
}

public sealed class SpinEndGameProgressStatusData
{
    public bool claimed { get; set; }
}
