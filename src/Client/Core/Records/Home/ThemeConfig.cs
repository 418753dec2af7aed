using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>For how long the home screen wears a theme.</summary>
public sealed class ThemeConfig
{
    [JsonProperty("start_time")] public DateTime startTime { get; set; }

    [JsonProperty("end_time")] public DateTime endTime { get; set; }

    [JsonProperty("theme_ui_id")] public string? themeId { get; set; }
}
