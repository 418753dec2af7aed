namespace Duskhollow;

/// <summary>What the game knows about gifts, and about the levels to which they bring their receiver.</summary>
public static class PlayerAttractiveGiftUtility
{
    private const string TAG = nameof(PlayerAttractiveGiftUtility);
    private const string NoLevels = "lsAttractiveLevelSettings is null or empty";

    /// <summary>Every gift that there is, by its id.</summary>
    public static Dictionary<string, AttractiveGiftItem> Catalogue => GlobalData.Get<Dictionary<string, AttractiveGiftItem>>() ?? [];

    public static List<PlayerAttractiveLevelSetting> Levels => GlobalData.Get<List<PlayerAttractiveLevelSetting>>() ?? [];

    private static AttractiveGiftClientSetting Setting =>
        Admin.clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting;

    public static bool IsGiftOwned(string giftId, PlayerAttractiveGiftCollection collection) => collection.lsGift.Exists(gift => gift.giftId == giftId);

    /// <summary>Whether a gift is worth so much that everybody hears of it.</summary>
    public static bool IsPremiumGift(string giftId)
    {
        if (Catalogue.GetValueOrDefault(giftId) is { } gift)
            return gift.price >= Setting.minPriceForShowReceivePopup;
        Log.Error(TAG, $"IsPremiumGift: Gift with ID {giftId} not found in dictionary.");
        return false;
    }

    /// <summary>Whether a gift can be had only in an event.</summary>
    public static bool IsEventGift(string giftId)
    {
        if (Catalogue.GetValueOrDefault(giftId) is { } gift)
            return !string.IsNullOrEmpty(gift.eventId);
        Log.Error(TAG, $"IsEventGift: giftId= {giftId} not found in dictionary.");
        return false;
    }

    /// <summary>The level of a number of points; null for none.</summary>
    public static PlayerAttractiveLevelSetting? GetCurrentLevelSetting(int giftPoint, List<PlayerAttractiveLevelSetting>? levels)
    {
        if (levels is not { Count: > 0 })
        {
            Log.Error(TAG, $"GetCurrentLevelSetting: {NoLevels}");
            return null;
        }

        return levels.Find(level => giftPoint <= level.maxGiftPoint) ?? (giftPoint >= 1 ? levels[^1] : null);
    }

    /// <summary>The number of that level; 0 for none.</summary>
    public static int GetAttractiveLevelFromGiftPoint(int giftPoint, List<PlayerAttractiveLevelSetting>? levels) => GetCurrentLevelSetting(giftPoint, levels)?.level ?? 0;

    /// <summary>The level after that, or the last one.</summary>
    public static PlayerAttractiveLevelSetting? GetNextLevelSetting(int giftPoint, List<PlayerAttractiveLevelSetting>? levels) =>
        GetCurrentLevelSetting(giftPoint, levels) is { } current ? levels![Math.Min(levels.IndexOf(current) + 1, levels.Count - 1)] : levels?.LastOrDefault();

    /// <summary>How many of its stars a kind of gift has earned, and how many more of it the next one takes (0 after the last).</summary>
    public static (int Stars, int Missing) GetStars(int quantity)
    {
        var steps = Setting.lsMinGiftQuantityForStar;
        var stars = steps.FindLastIndex(step => quantity >= step) + 1;
        return (stars, stars < steps.Count ? steps[stars] - quantity : 0);
    }

    /// <summary>Shows the stars of a kind of gift, and gives how many more of it the next one takes.</summary>
    public static int ShowStars(IReadOnlyList<Image> places, int quantity)
    {
        var (stars, missing) = GetStars(quantity);
        for (var i = 0; i < places.Count; i++)
            places[i].Object.SetActive(i < stars);
        return missing;
    }

    /// <summary>Counts a gift at once where the service has counted it too.</summary>
    /// <param name="gifter">Null for one who doesn't want to be known.</param>
    public static PlayerAttractiveGiftCollection? UpdateGiftCollectionLocally(PlayerAttractiveGiftCollection? collection, string giftId, int quantity, PlayfabPlayerData? gifter) =>
        gifter is null ? UpdateGiftCollectionLocally(collection, giftId, quantity, "", GifterHistoryCellViewController.Anonymous, "")
        : UpdateGiftCollectionLocally(collection, giftId, quantity, gifter.playerId, gifter.displayName, gifter.avatar?.currentAvatar is { Length: > 0 } own ? own : Constant.DEFAULT_AVATAR_ID);

    /// <inheritdoc cref="UpdateGiftCollectionLocally(PlayerAttractiveGiftCollection?, string, int, PlayfabPlayerData)"/>
    public static PlayerAttractiveGiftCollection? UpdateGiftCollectionLocally(
        PlayerAttractiveGiftCollection? collection, string giftId, int quantity, string gifterId, string gifterName, string gifterAvatar)
    {
        if (collection is null)
        {
            Log.Error(TAG, "UpdateGiftCollectionLocally: playerAttractiveGiftCollection is null");
            return null;
        }

        if (collection.lsGift.Find(known => known.giftId == giftId) is not { } gift)
            collection.lsGift.Add(gift = new PlayerAttractiveGiftData { giftId = giftId });
        gift.quantity += quantity;
        if (gift.lsGifterHistory.Find(known => known.playerId == gifterId) is not { } gifter)
            gift.lsGifterHistory.Add(gifter = new AttractiveGifterData { playerId = gifterId, displayName = gifterName, avatar = gifterAvatar });
        gifter.nbGiftSent += quantity;

        collection.lsLatestGifter.Insert(0, new LatestAttractiveGifterData
        {
            playerId = gifterId, displayName = gifterName, avatar = gifterAvatar, giftId = giftId, quantity = quantity, dtSent = Utilities.GetServerEstimatedDateTime(),
        });
        if (collection.lsLatestGifter.Count > Setting.maxLatestHistoryLength)
            collection.lsLatestGifter.RemoveAt(collection.lsLatestGifter.Count - 1);
        return collection;
    }
}
