namespace Duskhollow;

public sealed class GetAdPlacementsResult
{
    public List<AdPlacementDetails> AdPlacements { get; set; } = [];
}

/// <summary>A place for a rewarded advert.</summary>
public sealed class AdPlacementDetails
{
    public string PlacementId { get; set; } = "";
    public string PlacementName { get; set; } = "";
    public int? PlacementViewsRemaining { get; set; }
    public double? PlacementViewsResetMinutes { get; set; }
    public string RewardAssetUrl { get; set; } = "";
    public string RewardDescription { get; set; } = "";
    public string RewardId { get; set; } = "";
    public string RewardName { get; set; } = "";
}

/// <summary>What the service gives for a watched advert.</summary>
public sealed class RewardAdActivityResult
{
    public string AdActivityEventId { get; set; } = "";
    public List<string>? DebugResults { get; set; }
    public string PlacementId { get; set; } = "";
    public string PlacementName { get; set; } = "";
    public int? PlacementViewsRemaining { get; set; }
    public double? PlacementViewsResetMinutes { get; set; }
    public AdRewardResults? RewardResults { get; set; }
}

public sealed class AdRewardResults
{
    public List<GrandedItem> GrantedItems { get; set; } = [];
    public Dictionary<string, int> GrantedVirtualCurrencies { get; set; } = [];
    public Dictionary<string, int>? IncrementedStatistics { get; set; }
}

/// <summary>The reward of an advert, sorted for the screens that show it.</summary>
public sealed class RewardAdsData
{
    /// <summary>The reward's number in the list of its place.</summary>
    public int rewardIndex { get; set; }

    public string rewardType { get; set; } = "";
    public int Gold { get; set; }
    public int Gem { get; set; }
    public int FragCommon { get; set; }
    public int FragEpic { get; set; }
    public List<string> Items { get; set; } = [];
}
