namespace Duskhollow;

/// <summary>How fragments are forged into better ones.</summary>
public sealed class ForgeFragment
{
    public string? uid { get; set; }
    public List<ForgeFragmentSetting>? setting { get; set; }
}

public sealed class ForgeFragmentSetting
{
    public string? materialFrag { get; set; }
    public string? forgedFrag { get; set; }
    public int materialFragRequired { get; set; }
}

public sealed class GeneralConfig
{
    public string? uid { get; set; }
    public GeneralSetting? setting { get; set; }
}

public sealed class GeneralSetting
{
    public int RewardLeaderboardBatchSize { get; set; }
    public ReportPurifyTicket? ReportPurifyTicket { get; set; }
}

/// <summary>What it costs to shorten a penalty.</summary>
public sealed class ReportPurifyTicket
{
    public int price { get; set; }
    public int reduceMinute { get; set; }
}

/// <summary>The skins that can be in a gift box.</summary>
public sealed class SkinGiftBoxData
{
    public string? uid { get; set; }
    public List<string>? lsSkinId { get; set; }
}

/// <summary>A prize from a box of the winter event.</summary>
public sealed class ClientRewardData
{
    public string? rewardId { get; set; }
    public int quantity { get; set; }
    public Type rewardType { get; set; }

    public enum Type
    {
        Fragment = 0,
        Skin = 1,
    }
}

/// <summary>How many fragments a sold skin gives.</summary>
public sealed class SkinDetachFragmentSetting
{
    public Dictionary<string, int>? data { get; set; }
}

/// <summary>What the catalogue says about a badge beside its id.</summary>
public sealed class BadgeCustomData
{
    public string? itemId { get; set; }
    public int isHasAnimPrefab { get; set; }
}
