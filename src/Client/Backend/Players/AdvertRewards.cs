namespace Duskhollow;

/// <summary>What a watched advert has brought.</summary>
internal static class AdvertRewards
{
    /// <summary>The kind of reward that the screens know, out of the name that the service gives it.</summary>
    public static string KindOf(string rewardName) => rewardName switch
    {
        "BigBox" => "big",
        "SmallBox" => "small",
        Currency.FRAG_COMMON or Currency.FRAG_EPIC => rewardName,
        _ when rewardName.Contains("gold") => rewardName.Contains("big") ? "gold50" : rewardName.Contains("small") || rewardName.Contains("Gold") ? "gold20" : "gold",
        _ when rewardName.Contains("gem") || rewardName.Contains("Gem") => rewardName.Contains("big") ? "gem50" : rewardName.Contains("small") ? "gem10" : "gem",
        _ => "",
    };

    /// <summary>Sorts a reward. Each item counts once, however many it says there are.</summary>
    public static RewardAdsData Read(RewardAdActivityResult result)
    {
        var reward = new RewardAdsData();
        foreach (var (code, amount) in result.RewardResults?.GrantedVirtualCurrencies ?? [])
            if (code == PlayFabCurrencyKey.Gold)
                reward.Gold += amount;
            else if (code == PlayFabCurrencyKey.Gem)
                reward.Gem += amount;
        foreach (var item in result.RewardResults?.GrantedItems ?? [])
            if (!item.itemId.Contains("frag"))
                reward.Items.Add(item.itemId);
            else if (Enum.Parse<Rarity>(item.itemId.Replace("frag", "")) is var rarity && rarity == Rarity.Common)
                reward.FragCommon++;
            else if (rarity == Rarity.Epic)
                reward.FragEpic++;
        return reward;
    }
}
