namespace Duskhollow;

/// <summary>What the game knows about gifts.</summary>
public static class PlayerAttractiveGiftUtility
{
    private const string TAG = nameof(PlayerAttractiveGiftUtility);

    /// <summary>Whether a gift is worth so much that everybody hears of it.</summary>
    public static bool IsPremiumGift(string giftId)
    {
        if (GlobalData.Get<Dictionary<string, AttractiveGiftItem>>()?.GetValueOrDefault(giftId) is { } gift)
            return gift.price >= GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting.minPriceForShowReceivePopup;
        Log.Error(TAG, $"IsPremiumGift: giftId={giftId} is not in the catalogue");
        return false;
    }
}
