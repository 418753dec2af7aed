using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Whether and how matches can be recorded.</summary>
public sealed class ScreenRecordConfig
{
    /// <summary>Takes a recording's name out of its path.</summary>
    public string regexExtractRecordName { get; set; } = @"(?<=.*/)(\w|\d)(?=\..*)";
    public int maxHistoryLength { get; set; } = 3;
    public float minFreeSizeInGb { get; set; } = 1.5f;
    public float bufferSizeForSavingInMb { get; set; } = 100;
    public bool isFeatureEnable { get; set; }
    public int supportedAndroidSdk { get; set; } = 29;
    public int supportedIOSVersion { get; set; } = 15;

    [JsonProperty("dict_supported_device_model")] public Dictionary<string, List<string>>? dictSupportedDeviceModel { get; set; }
}
