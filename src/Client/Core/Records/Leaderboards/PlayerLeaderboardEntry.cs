namespace Duskhollow;

/// <summary>A part of a board.</summary>
public sealed class GetLeaderboardResult
{
    public List<PlayerLeaderboardEntry> Leaderboard { get; set; } = [];
    public DateTime? NextReset { get; set; }

    /// <summary>Which period of the board this is; a later one has a higher number.</summary>
    public int Version { get; set; }
}

/// <summary>One row of a board. On some boards the "player" is a clan or a couple.</summary>
public sealed class PlayerLeaderboardEntry
{
    public string DisplayName { get; set; } = "";
    public string PlayFabId { get; set; } = "";

    /// <summary>Counted from 0.</summary>
    public int Position { get; set; }

    public PlayerProfileModel? Profile { get; set; }
    public int StatValue { get; set; }
    public object? Avatar { get; set; }
    public Dictionary<string, double>? Frame { get; set; }
    public EquipRes? Equip { get; set; }

    /// <summary>JSON as text, on boards that have more to tell.</summary>
    public string AdditionalData { get; set; } = "";
}

public sealed class PlayerProfileModel
{
    public string AvatarUrl { get; set; } = "";
    public DateTime? BannedUntil { get; set; }
    public DateTime? Created { get; set; }
    public string DisplayName { get; set; } = "";
    public List<string>? ExperimentVariants { get; set; }
    public DateTime? LastLogin { get; set; }
    public string PlayerId { get; set; } = "";
    public List<StatisticModel>? Statistics { get; set; }
}

public sealed class StatisticModel
{
    public string Name { get; set; } = "";
    public int Value { get; set; }
    public int Version { get; set; }
}

/// <summary>What a board shall tell about its players.</summary>
public sealed class PlayerProfileViewConstraints
{
    public bool ShowAvatarUrl { get; set; }
    public bool ShowBannedUntil { get; set; }
    public bool ShowCampaignAttributions { get; set; }
    public bool ShowContactEmailAddresses { get; set; }
    public bool ShowCreated { get; set; }
    public bool ShowDisplayName { get; set; }
    public bool ShowExperimentVariants { get; set; }
    public bool ShowLastLogin { get; set; }
    public bool ShowLinkedAccounts { get; set; }
    public bool ShowLocations { get; set; }
    public bool ShowMemberships { get; set; }
    public bool ShowOrigination { get; set; }
    public bool ShowPushNotificationRegistrations { get; set; }
    public bool ShowStatistics { get; set; }
    public bool ShowTags { get; set; }
    public bool ShowTotalValueToDateInUsd { get; set; }
    public bool ShowValuesToDate { get; set; }
}
