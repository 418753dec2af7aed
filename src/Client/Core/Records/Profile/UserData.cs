using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>One value that the service keeps for a player.</summary>
public sealed class UserDataRecord
{
    public DateTime LastUpdated { get; set; }
    public string Value { get; set; } = "";
}

public sealed class GetUserDataResult
{
    public Dictionary<string, UserDataRecord> Data { get; set; } = [];
    public uint DataVersion { get; set; }
}

/// <summary>What the game itself has written down for the signed-in player.</summary>
public sealed class UserPublisherData
{
    public Dictionary<string, string> dictData { get; set; } = [];
}

/// <summary>Who may read what the game writes down for a player.</summary>
public enum UserDataPermission
{
    Private = 0,
    Public = 1,
}

/// <summary>The answer to a new name: the old access token doesn't know it, so there is a new one.</summary>
public sealed class UpdatePlayerInfoAfterCreatedResult
{
    [JsonProperty("new_access_token")] public string VlmToken { get; set; } = "";

    /// <summary>The picture with which the player begins; empty when it stays.</summary>
    [JsonProperty("avatar")] public string Avatar { get; set; } = "";
}
