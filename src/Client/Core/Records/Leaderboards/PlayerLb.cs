namespace Duskhollow;

/// <summary>One row of a board as the screens show it.</summary>
public sealed class PlayerLb
{
    public PlayerLeaderboardEntry? OriginalData { get; set; }
    public AdditionalData? AdditionalData { get; set; }
}

/// <summary>What the game adds to a row of a board.</summary>
public sealed class AdditionalData
{
    public string TeamId { get; set; } = "";
    public string TeamName { get; set; } = "";
    public string Sum_score { get; set; } = "";
    public Dictionary<string, string>? ExternalIds { get; set; }
    public PlayfabPlayerAvatar? Avatar { get; set; }

    /// <summary>The outfit, for the first three places.</summary>
    public SkinCharacter? Skin { get; set; }

    public bool IsGotName { get; set; }
    public int Trophy { get; set; }
    public int Attractive { get; set; }
    public int Rich { get; set; }
    public int IntimatePoint { get; set; }
}

/// <summary>The player's own row of a board.</summary>
public sealed class LeaderboardResponse
{
    /// <summary>Absent when the player isn't on the board.</summary>
    public PlayerLb? LbPlayer { get; set; }

    /// <summary>The board's period; -1 as long as it doesn't matter.</summary>
    public int Version { get; set; } = -1;
}
