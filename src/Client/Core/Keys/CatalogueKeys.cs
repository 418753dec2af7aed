/*
 * Spells out, as constants without logic or state, the texts by which currencies and the extra
 * data of catalogue items are looked up; the compiler can't check them against the catalogue, so a
 * wrong letter shows only when a lookup misses.
 */
namespace Duskhollow;

/// <summary>Codes of the currencies.</summary>
public static class PlayFabCurrencyKey
{
    public const string Gold = "GL";
    public const string Gem = "GM";
    public const string ClanGem = "CG";
    public const string RealMoney = "RM";
}

/// <summary>Keys of the extra data of a catalogue item.</summary>
public static class PlayFabCustomDataKey
{
    /// <summary>
    /// Starts with a small letter, while the player's own entry, PlayFabEquipmentKey.VipKey, is
    /// "VipPoint"; an ordinal comparison takes them for two keys.
    /// </summary>
    public const string VipPoint = "vipPoint";
    public const string RemoveAds = "removeAds";
    public const string OpenPiggyBank = "openPiggyBank";
    public const string Bonus = "bonus";
    public const string RefreshAfter = "refreshAfter";
    public const string Limit = "limit";
    public const string Duration = "duration";
    public const string DailyGemAmount = "dailyGemAmount";
    public const string DailyGemDuration = "dailyGemDuration";
    public const string FragCommon = "fragCommon";
    public const string FragRare = "fragRare";
    public const string FragEpic = "fragEpic";
    public const string UnlockAdvancementQuest = "unlockAdvancementQuest";
    public const string SubDes = "subDes";
    /// <summary>
    /// Written with underscores, unlike the keys above; the text has to match the catalogue letter
    /// for letter.
    /// </summary>
    public const string OnlyAvailableInEvent = "only_available_in_event";
}

/// <summary>Keys of the extra data of a simple item.</summary>
public static class PlayfabSimpleItemCustomDataKey
{
    public const string ItemId = "itemId";
    public const string IsHasAnimPrefab = "isHasAnimPrefab";
}
