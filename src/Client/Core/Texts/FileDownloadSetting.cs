using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Where the newest texts of the game are.</summary>
public sealed class FileDownloadSetting
{
    public int version { get; set; }
    public string? link { get; set; }
}

/// <summary>Where the newest lists of bad words are, by server.</summary>
public sealed class FileDownloadBadWorkSetting
{
    public int version { get; set; }
    [JsonProperty("dictlink")] public Dictionary<string, string>? dictLink { get; set; }
}

/// <summary>Where the newest lists of abbreviations are, by server.</summary>
public sealed class FileDownloadRegexSetting
{
    public int version { get; set; } = -1;
    public Dictionary<string, string> dictlinkRegexPerCountry { get; set; } = [];
}
