using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A line that runs across the menu.</summary>
public sealed class AnnouncementData
{
    public string id { get; set; } = "";
    public string title { get; set; } = "";

    /// <summary>The text, or its key.</summary>
    public string content { get; set; } = "";

    [JsonProperty("data")] public Dictionary<string, string>? dictAdditionalData { get; set; }
    [JsonProperty("created_at")] public DateTime dtCreated { get; set; }
    [JsonProperty("expired_at")] public DateTime dtExpired { get; set; }
    [JsonProperty("is_active")] public bool isActive { get; set; }
    [JsonProperty("country_code")] public string countryCode { get; set; } = "";

    /// <summary>The line in the player's language, with the values put in.</summary>
    public string GetLocalizedAnnounmentContent() =>
        (dictAdditionalData ?? []).Aggregate(Utilities.GetLocalize(content), static (text, value) => text.Replace($"{{{value.Key}}}", value.Value, StringComparison.Ordinal));
}
