using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A player's picture with its decoration, as it comes with messages and search hits.</summary>
public sealed class Avatar
{
    public string frame { get; set; } = "";
    public string badge { get; set; } = "";
    [JsonProperty("current_avatar")] public string currentAvatar { get; set; } = "";

    // some services write the key in the other way
    [JsonProperty("currentAvatar")] private string otherKey { set => currentAvatar = value; }
}
