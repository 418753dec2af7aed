using System.Globalization;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What belongs to the clan as a whole: badges, frames, tags and boxes.</summary>
public sealed class ClanInventory
{
    [JsonProperty("clan_id")] public string clanId { get; set; } = "";
    public List<ItemInstance> inventory { get; set; } = [];

    /// <summary>Whether the next question must go to the service.</summary>
    [JsonIgnore] public bool IsDirty { get; set; }

    /// <summary>When an item ends, in Unix milliseconds; 0 when it stays.</summary>
    public static long GetItemExpiredTime(ItemInstance item) =>
        item.CustomData?.GetValueOrDefault("expired") is { } text
        && long.TryParse(Convert.ToString(text, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var end) ? end : 0;
}
