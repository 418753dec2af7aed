using Newtonsoft.Json;

namespace Duskhollow;

// What the skin shop of the event needs.
public static partial class Noel2020
{
    public sealed partial class Data
    {
        [JsonProperty("SkinRate")] public List<SkinRateData> lsSkinData { get; set; } = [];

        [JsonProperty("GeneralSetting")] public GeneralSetting? generalSetting { get; set; }
    }

    public sealed class GeneralSetting
    {
        /// <summary>Candy for one gem.</summary>
        [JsonProperty("GemToCandy")] public float rateGemToCandy { get; set; }

        [JsonProperty("FreeCandyLimitPerDay")] public int limitCandyPerDay { get; set; }
    }

    /// <summary>A skin of the event's boxes.</summary>
    public sealed class SkinRateData
    {
        public string skinId { get; set; } = "";

        /// <summary>Sets 1 to 3 are for women, 4 to 6 the same for men.</summary>
        public int set { get; set; }
    }
}
