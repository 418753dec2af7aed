using Newtonsoft.Json;

namespace Duskhollow;

// What the event's shops, calendar and boards need.
public static partial class Noel2020
{
    public sealed partial class Data
    {
        [JsonProperty("LeaderboardReward")] public LeaderboardReward leaderboardReward { get; set; } = new();

        [JsonProperty("AttendanceReward")] public List<AttendanceReward> lsAttendanceReward { get; set; } = [];

        /// <summary>Candy for gems.</summary>
        [JsonProperty("ShopCandy")] public Dictionary<string, ProductCandyData> dictProductCandyData { get; set; } = [];

        [JsonProperty("ShopBoxes")] public Dictionary<string, ProductBoxData> dictProductBoxData { get; set; } = [];

        /// <summary>Frames for candy.</summary>
        [JsonProperty("ShopNoelPack")] public Dictionary<string, ProductCandyData> dictNoelPack { get; set; } = [];

        [JsonProperty("SkinRate")] public List<SkinRateData> lsSkinData { get; set; } = [];

        [JsonProperty("GeneralSetting")] public GeneralSetting? generalSetting { get; set; }
    }

    public sealed class LeaderboardReward
    {
        [JsonProperty("Candy")] public LbRewardByType candy { get; set; } = new();
    }

    /// <summary>A day of the calendar: candy, a part of an outfit, or both.</summary>
    public sealed class AttendanceReward
    {
        public int day { get; set; }
        [JsonProperty("Candy")] public int candy { get; set; }
        public string skinId { get; set; } = "";
    }

    /// <summary>A pack: candy for gems, or a frame for candy.</summary>
    public sealed class ProductCandyData
    {
        public string packId { get; set; } = "";
        [JsonProperty("gem")] public int priceGem { get; set; }

        /// <summary>What the pack holds, or what the frame costs.</summary>
        [JsonProperty("Candy")] public int candy { get; set; }

        /// <summary>Empty when the pack holds candy.</summary>
        public string frame { get; set; } = "";
    }

    public sealed class ProductBoxData
    {
        public string boxId { get; set; } = "";
        [JsonProperty("Candy")] public int candy { get; set; }

        /// <summary>How many things are in it.</summary>
        [JsonProperty("SpinCount")] public int spinCount { get; set; }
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
