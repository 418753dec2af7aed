using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>The kinds of letters, and of the gifts in them.</summary>
public enum MailType
{
    LEADERBOARD_REWARD = 0,
    GIFT_BOX = 1,
    BIG_BOX = 2,
    SMALL_BOX = 3,
    REPORT = 4,
    ADMIN = 5,
    BATTLE_PASS = 6,
    RANK_SEASON_REWARD = 7,
    RANK_SEASON_TOP_REWARD = 8,
    SANTA_CLAUS_GIFT_BOX = 9,
    AUTO_MAIL_GIFT = 10,
    NOTICE_MAIL = 11,
    CLAN_CHEST_GIFT = 12,
    ATTRACTIVE_GIFT = 13,
}

/// <summary>A letter as the service sends it.</summary>
public sealed class MailData
{
    public string id { get; set; } = "";
    public MailType code { get; set; }

    /// <summary>UTC, as "24/12/2030 18:30:00".</summary>
    public string time { get; set; } = "";
    public string senderId { get; set; } = "";
    public string senderName { get; set; } = "";
    public string title { get; set; } = "";
    public string message { get; set; } = "";

    /// <summary>How a gift is described depends on the kind of the letter.</summary>
    public JArray gift { get; set; } = [];
}

/// <summary>A letter with gifts.</summary>
public sealed class GiftMail
{
    public string id { get; set; } = "";
    public string senderId { get; set; } = "";
    public string senderName { get; set; } = "";
    public string title { get; set; } = "";
    public string message { get; set; } = "";
    public List<GiftData> lsReward { get; set; } = [];

    /// <summary>By this machine's clock, as "24/12/2030 18:30:00".</summary>
    public string time { get; set; } = "";
    public MailType mailType { get; set; }

    /// <summary>Unix seconds; none for a letter that can always be opened.</summary>
    public long? tsExpire { get; set; }
}

/// <summary>A gift in a letter, with what it was earned for.</summary>
public sealed class GiftData
{
    public TypeLotteryBox rewardType { get; set; }
    public int rewardQuantity { get; set; }
    [JsonProperty("giftBoxId")] public string? giftId { get; set; }
    [JsonProperty("Frame")] public JArray lsFrame { get; set; } = [];
    [JsonProperty("Badge")] public JArray lsBadge { get; set; } = [];

    /// <summary>The place on a board.</summary>
    [JsonProperty("PlayerRank")] public double playerRank { get; set; }

    /// <summary>Where that place was. Older letters don't tell.</summary>
    [JsonProperty("Board")] public MailBoard? board { get; set; }
    public double SeasonIndex { get; set; }
    public double TopIndex { get; set; }
    public double RankPoint { get; set; }
    public List<CurrencyMailData> Currency { get; set; } = [];
}

/// <summary>A board whose time is over.</summary>
public sealed class MailBoard
{
    /// <summary>What it counted, or the event.</summary>
    public string name { get; set; } = "";

    /// <summary>"Daily", "Weekly", "Monthly" or "Season_Finale".</summary>
    public string period { get; set; } = "";

    /// <summary>Unix milliseconds, as the last day.</summary>
    public long firstDay { get; set; }
    public long lastDay { get; set; }
}

public sealed class CurrencyMailData
{
    public string currency_id { get; set; } = "";
    public double quantity { get; set; }
}

/// <summary>A frame for some time.</summary>
public sealed class EquipableReward
{
    public string id { get; set; } = "";

    /// <summary>Milliseconds.</summary>
    public long amount { get; set; }
}

/// <summary>An item, perhaps for some time.</summary>
public sealed class ItemMailReward
{
    public string item_id { get; set; } = "";
    public int quantity { get; set; }
    public CustomData? custom_data { get; set; }
}

public sealed class CustomData
{
    /// <summary>When it ends, in Unix milliseconds.</summary>
    public double expired { get; set; }
}

/// <summary>A gift in a letter of other players and of the village.</summary>
public sealed class GiftDataRes
{
    public MailType rewardType { get; set; }
    public string? itemID { get; set; }
    public int quantity { get; set; }
}

/// <summary>A gift in a letter that the service writes by itself.</summary>
public sealed class AutoGiftDataRes
{
    public string? itemID { get; set; }
    public int quantity { get; set; }
}
