using System.Globalization;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>One event of the event list, with the player's state in it.</summary>
public sealed class EventMenuData
{
    private long endTime;

    public string eventId { get; set; } = "";

    /// <summary>Which screen shows the event: 1 small, 2 big, 3 the winter one of 2022.</summary>
    public int type { get; set; }

    /// <summary>The event's own currency, or "GM" when it has none.</summary>
    public string currency { get; set; } = "";

    public string title { get; set; } = "";

    /// <summary>Unix seconds as text, like the end.</summary>
    public string timeStart { get; set; } = "";

    public string timeEnd { get; set; } = "";
    public string detailInfo { get; set; } = "";

    /// <summary>The picture in the list: a name or an address.</summary>
    public string path { get; set; } = "";

    public bool status { get; set; }
    public ShopBox? shopBox { get; set; }
    public List<string>? shopCurrency { get; set; }
    public string frame { get; set; } = "";
    public List<EventMenuData>? childEvents { get; set; }
    public List<CheckinRewardData>? checkInStreak { get; set; }
    public EventPlayerData? eventPlayerData { get; set; }
    public bool isChildEvent { get; set; }
    public string parentEvent { get; set; } = "";
    public List<string> lsFemaleSpecificSkinId { get; set; } = [];
    public List<string> lsMaleSpecificSkinId { get; set; } = [];
    public RoiSpinnerSetting? roiSpinnerSetting { get; set; }

    /// <summary>What many turns of the wheel bring on top, by their number.</summary>
    public Dictionary<string, List<EventProgressRewardData>>? progressReward { get; set; }

    /// <summary>The beginning in Unix seconds; 0 when the text is no number.</summary>
    public long GetStartTimeTimestamp() => long.TryParse(timeStart, CultureInfo.InvariantCulture, out var time) ? time : 0;

    /// <summary>The end in Unix seconds; 0 when the text is no number.</summary>
    public long GetEndTimeTimestamp()
    {
        if (endTime == 0 && !long.TryParse(timeEnd, CultureInfo.InvariantCulture, out endTime))
            Log.Error(nameof(EventMenuData), $"GetEndTime: Error parsing timeEnd={timeEnd}");
        return endTime;
    }
}

/// <summary>What one check-in day brings.</summary>
public sealed class CheckinRewardData
{
    public int day { get; set; }
    public Dictionary<string, int> reward { get; set; } = [];
}

public sealed class EventPlayerData
{
    public EventCheckinStatus? checkinStatus { get; set; }

    /// <summary>Absent when the event currency has no daily limit.</summary>
    public CurrencyLimitDaily? currencyLimitDaily { get; set; }

    public Dictionary<string, object?>? progressStatus { get; set; }
}

public sealed class EventCheckinStatus
{
    public bool claim { get; set; }
    public int day { get; set; }
}

public sealed class CurrencyLimitDaily
{
    public int max { get; set; }
    public int received { get; set; }
}

/// <summary>What the event's skin wheel costs in gems.</summary>
public sealed class ShopBox
{
    public int Box_1 { get; set; }
    public int Box_10 { get; set; }
}

/// <summary>Whether the prize for so many turns is reached, and taken.</summary>
public sealed class EventProgressData
{
    public bool claimed { get; set; }
    public bool unlock { get; set; }
}

public sealed class EventProgressRewardList
{
    public List<EventProgressRewardData> reward_items { get; set; } = [];

    /// <summary>What was in a box among them; null without one.</summary>
    public GrantedItemsResult? granted { get; set; }
}

/// <summary>A prize for many turns of the snowball event, with what it holds.</summary>
public sealed class EventProgressStatusData
{
    [JsonProperty("point")] public int nbMilestone { get; set; }
    [JsonProperty("priority")] public int nbPriority { get; set; }
    [JsonProperty("rewards")] public List<EventProgressStatusReward> eventProgressStatusReward { get; set; } = [];
    [JsonProperty("claimed")] public bool isClaimed { get; set; }
    [JsonProperty("unlock")] public bool isUnlock { get; set; }
}

public sealed class EventProgressStatusReward
{
    [JsonProperty("item_id")] public string strId { get; set; } = "";
    [JsonProperty("quantity")] public int nbQuantity { get; set; }
}
