namespace Duskhollow;

public sealed class GetFriendsListResult
{
    public List<FriendInfo?> Friends { get; set; } = [];
}

/// <summary>A friend, or somebody who was asked or asks to be one, as the service describes them.</summary>
public sealed class FriendInfo
{
    public string Avatar { get; set; } = "";
    public string FriendPlayFabId { get; set; } = "";
    public PlayerProfileModel? Profile { get; set; }

    /// <summary>"friend", "pending" or "invitation".</summary>
    public List<string> Tags { get; set; } = [];

    public string TitleDisplayName { get; set; } = "";
    public string Username { get; set; } = "";
    public string Nickname { get; set; } = "";
    public int trophy { get; set; }
    public int rich { get; set; }
    public int attractive { get; set; }
    public Dictionary<string, int> frame { get; set; } = [];
    public int IntimatePoint { get; set; }
    public string WeddingRingId { get; set; } = "";
}

/// <summary>A player that the search has found.</summary>
public sealed class SearchFriendResponse
{
    public int LevelPoint { get; set; }
    public int VipPoint { get; set; }
    public Avatar avatar { get; set; } = new();
    public string clan_id { get; set; } = "";
    public string country_code { get; set; } = "";
    public string displayName { get; set; } = "";
    public EquipRes? equip { get; set; }
    public Dictionary<string, string>? externalIds { get; set; }

    /// <summary>When the player was last seen: Unix milliseconds as text.</summary>
    public string lastPingOnline { get; set; } = "";

    public string playerId { get; set; } = "";
    public string uid { get; set; } = "";
    public string userName { get; set; } = "";
    public string nickname { get; set; } = "";
}

/// <summary>Whom a report is about.</summary>
public sealed class TargetPlayer
{
    public string playerId { get; set; } = "";
    public string displayName { get; set; } = "";
}
