using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A player's or clan's picture with everything around it, by item id.</summary>
public sealed class PlayfabPlayerAvatar
{
    public string frame { get; set; } = "";
    public string badge { get; set; } = "";
    public string facebook_id { get; set; } = "";
    [JsonProperty("profile")] public List<PlayerCustomAvatar> lsCustomAvatar { get; set; } = [];

    /// <summary>A picture of the game by its name, or an uploaded one by its path.</summary>
    [JsonProperty("current_avatar")] public string currentAvatar { get; set; } = "";

    public double gift_point { get; set; }
    public string crown { get; set; } = "";
}

/// <summary>The pictures of a player as the service keeps them.</summary>
public sealed class PlayerAvatarResponseData
{
    [JsonProperty("profile")] public List<PlayerCustomAvatar> lsCustomAvatar { get; set; } = [];
    [JsonProperty("current_avatar")] public string currentAvatar { get; set; } = "";
}

/// <summary>An uploaded picture.</summary>
public sealed class PlayerCustomAvatar
{
    [JsonProperty("avatar_id")] public string avatarId { get; set; } = "";
    [JsonProperty("path")] public string serverPath { get; set; } = "";

    /// <summary>One of <see cref="CustomAvatarStatus"/>.</summary>
    public string status { get; set; } = "";
}

/// <summary>Whether an uploaded picture may be seen.</summary>
public static class CustomAvatarStatus
{
    public const string PENDING = "pending";
    public const string ACCEPTED = "accepted";
    public const string DECLINED = "declined";
}
