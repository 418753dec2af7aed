/*
 * Collects small groups of settings, nearly all plain values with defaults that other code reads;
 * several of them hang from ClientSetting, such as the toggles, the global chat and the default
 * skins. Three places compute something. DefaultItemSkins.Of turns a built-in character into the
 * starting wardrobe, and IntRange tests whether a number lies between two bounds.
 * SkinCachingSetting weighs a skin by the enum number of its part plus one, so a part numbered 3
 * counts 4; renumbering TypeSkin would shift these weights.
 */
namespace Duskhollow;

/// <summary>Switches of single features.</summary>
public sealed class ToggleSetting
{
    public bool zodiacShouldAllowSendGift { get; set; }
    public bool qbtShouldEnable { get; set; }
    public bool isEnableZodiacShop { get; set; } = true;
    public bool isEnableDragonSpinner { get; set; } = true;
    public bool isGetNewSpinEndgameData { get; set; } = true;
    public bool isEnableCharmItem { get; set; }
    public bool isEnablePrivateDataInMatch { get; set; }
}

/// <summary>To whom a player writes for help.</summary>
public sealed class CustomerSupportSetting
{
    /// <summary>
    /// Null until a setting supplies it, as is the subject, so a reader needs an answer for both
    /// being absent.
    /// </summary>
    public string? email { get; set; }
    public string? templateSubject { get; set; }
}

public sealed class TutorialSetting
{
    /// <summary>Video of a role.</summary>
    public Dictionary<string, string> dictLinkTutorial { get; set; } = [];
    public int nbMatchBeforeUnlockOtherGameMode { get; set; } = 5;
}

/// <summary>In which order the profile shows frames and badges.</summary>
public sealed class SortItemSetting
{
    /// <summary>
    /// Both tables start empty, so an item may have no place in the order, and sorting code must
    /// allow for a missing key.
    /// </summary>
    public Dictionary<string, int> dictFrameSort { get; set; } = [];
    public Dictionary<string, int> dictBadgeSort { get; set; } = [];
}

public sealed class VibrateSetting
{
    /// <summary>Milliseconds as text, by feature and system.</summary>
    public Dictionary<string, string> dictVibration { get; set; } = [];
}

/// <summary>The chat that a whole server shares.</summary>
public sealed class GlobalChatSetting
{
    public List<string> lsServerEnableGlobalChat { get; set; } = [];

    /// <summary>Seconds between two messages of a player.</summary>
    public double limitGlobalChatTime { get; set; } = 20;
    public bool autoChatOnlineGlobalChat { get; set; }
    public double globalChatLimit { get; set; } = 200;
    /// <summary>
    /// Keyed by text and empty at first, so a missing entry has to be expected; globalChatLimit is
    /// a separate value that is set from the start.
    /// </summary>
    public Dictionary<string, int> dictLimitGlobalChatLevel { get; set; } = [];
    public float decelerationRateScroller { get; set; } = 0.2f;

    /// <summary>Seconds for which a message is held down to copy it.</summary>
    public float copyTime { get; set; } = 1;
    public int maxSaveOperationEachProcess { get; set; } = 10;
}

public sealed class NewUserTrackingSetting
{
    public int maxMatchToStopTrack { get; set; } = 4;
}

/// <summary>How each chat makes room for the keyboard.</summary>
public sealed class AllNativeKeyboardSetting
{
    /// <summary>
    /// Each chat has its own object, so the speeds of one can be tuned without moving the keyboard
    /// differently in the others.
    /// </summary>
    public NativeKeyboardSetting global { get; set; } = new();
    public NativeKeyboardSetting friend { get; set; } = new();
    public NativeKeyboardSetting clan { get; set; } = new();
    public NativeKeyboardSetting mmk { get; set; } = new();
    public NativeKeyboardSetting inGame { get; set; } = new();
}

public sealed class NativeKeyboardSetting
{
    public float keyboardUpSpeed { get; set; } = 0.225f;
    public float keyboardDownSpeed { get; set; } = 0.2f;
}

/// <summary>How a chat shows that somebody is meant by name.</summary>
public sealed class HighlightPlayerMentionData
{
    public Dictionary<string, string> DictPatternMatchWithCountryForHighlightPlayerMention { get; set; } = [];
    /// <summary>
    /// As with other ColorItemData values, the colour is worked out on first reading and then kept.
    /// Day and night have a pair each, ground and text, which should be changed together to stay
    /// readable.
    /// </summary>
    public ColorItemData mentionBgDayColor { get; set; } = new("#247976");
    public ColorItemData mentionTextDayColor { get; set; } = new("#FFFFFF");
    public ColorItemData mentionBgNightColor { get; set; } = new("#256c69");
    public ColorItemData mentionTextNightColor { get; set; } = new("#FFFFFF");
}

/// <summary>What a new character can wear.</summary>
public sealed class DefaultItemSkinsConfig
{
    /// <summary>Groups by the seconds that a newcomer spends choosing.</summary>
    public Dictionary<string, IntRange> dictTrackingGroupSetting { get; set; } = new()
    {
        ["1"] = new(0, 59), ["2"] = new(60, 119), ["3"] = new(120, 179), ["4"] = new(180, 99999),
    };

    /// <summary>
    /// Built from the constant character for this sex when the config is created, so a newcomer has
    /// a full outfit even with no setting from the service.
    /// </summary>
    public DefaultItemSkins femaleDefaultSkins { get; set; } = DefaultItemSkins.Of(Constant.DefaultFemaleSkinCharacter);
    public DefaultItemSkins maleDefaultSkins { get; set; } = DefaultItemSkins.Of(Constant.DefaultMaleSkinCharacter);
}

public sealed class DefaultItemSkins
{
    /// <summary>
    /// The skins worn at the start. Of fills it in the order body, outfit, face, hat, hand; each
    /// should also appear under its part in dictAvailableSkin, or the character would wear
    /// something that isn't on offer.
    /// </summary>
    public List<string> lsDefaultSelectedSkin { get; set; } = [];
    public Dictionary<TypeSkin, List<string>> dictAvailableSkin { get; set; } = [];

    /// <summary>
    /// Offers exactly one skin for each part, the one that is also selected, so the built-in
    /// wardrobe leaves no choice; a wider one has to come from the service. Each call makes new
    /// lists, so changing the female set leaves the male one alone.
    /// </summary>
    internal static DefaultItemSkins Of(SkinCharacter skin) => new()
    {
        lsDefaultSelectedSkin = [skin.body, skin.outfit, skin.face, skin.hat, skin.hand],
        dictAvailableSkin = new()
        {
            [TypeSkin.body] = [skin.body],
            [TypeSkin.outfit] = [skin.outfit],
            [TypeSkin.face] = [skin.face],
            [TypeSkin.hat] = [skin.hat],
            [TypeSkin.hand] = [skin.hand],
        },
    };
}

/// <summary>From one number to another, both included.</summary>
public sealed class IntRange(int min, int max)
{
    /// <summary>
    /// The bounds are taken as given and not put in order. With min above max, Holds is false for
    /// every value.
    /// </summary>
    public int min { get; set; } = min;
    public int max { get; set; } = max;

    /// <summary>
    /// Both ends count, so neighbouring ranges must not share a bound. With the tracking groups
    /// above, 59 falls in "1" and 60 in "2", while -1 and 100000 fall in none.
    /// </summary>
    public bool Holds(int value) => value >= min && value <= max;
}

public sealed class UserSupportSetting
{
    public int delayTimeInInitSceneInSeconds { get; set; } = 5;
    public int delayTimeInLoginSceneInSeconds { get; set; } = 20;
    public int delayTimeInLoadingSceneInSeconds { get; set; } = 10;
}

/// <summary>How many pictures of clothes stay in memory.</summary>
public sealed class SkinCachingSetting
{
    public float maxCachedValue { get; set; } = 5000;
    public float waitTimeBetweenCachedValueValidation { get; set; } = 5;
    /// <summary>
    /// Full skin ids, one for each of five parts. The male list differs in the first four and
    /// shares the last, so replacing that one means editing both.
    /// </summary>
    public List<string> lsFemaleFallbackSkin { get; set; } = ["f_hand_162", "f_outfit_189", "f_body_001", "f_face_001", "wing_145"];
    public List<string> lsMaleFallbackSkin { get; set; } = ["m_hand_170", "m_outfit_180", "m_body_001", "m_face_001", "wing_145"];

    /// <summary>What one loaded skin counts, by the part that it dresses.</summary>
    public Dictionary<TypeSkin, float> dictBaseSkinCacheValueByType { get; set; } =
        Enumerable.Range((int)TypeSkin.hat, (int)TypeSkin.background + 1).ToDictionary(part => (TypeSkin)part, part => part + 1f);
}

public sealed class FriendListSetting
{
    /// <summary>
    /// In milliseconds, unlike the delays in the support settings above, which are in seconds.
    /// </summary>
    public int delayBetweenFetchedInMs { get; set; } = 100;
    public int fetchedPageSize { get; set; } = 50;
}

public sealed class AttractiveGiftClientSetting
{
    /// <summary>How many of a gift earn its first, second and third star.</summary>
    public List<int> lsMinGiftQuantityForStar { get; set; } = [1, 4, 8];
    public float delayTimeBeforeFetchAttractiveGiftCollection { get; set; } = 180;
    /// <summary>
    /// Kept in rising order, each amount once; keep it so if the choices are shown as they stand
    /// here.
    /// </summary>
    public List<int> lsSendGiftQuantityOption { get; set; } = [1, 2, 3, 4, 5, 10, 20, 30, 50, 99];
    public int minPriceForShowReceivePopup { get; set; } = 100;
    public int maxReceiveGiftNotice { get; set; } = 3;
    public float delayTimeBeforeShowCashbackPopup { get; set; } = 2;
    public int minLevelForSendGift { get; set; } = 3;

    /// <summary>
    /// Plain hex texts, not ColorItemData, so the reader has to parse them and deal with a bad one.
    /// Levels 3 to 5, 6 to 8 and 9 to 11 share a colour each. There is no entry beyond 12, so a new
    /// badge needs a line here or a lookup that allows for its absence.
    /// </summary>
    public Dictionary<string, string> dictBadgeLevelBackgroundColor { get; set; } = new()
    {
        ["badge_gift_1"] = "#AFFBFF",
        ["badge_gift_2"] = "#FBA7D5",
        ["badge_gift_3"] = "#88FFBF",
        ["badge_gift_4"] = "#88FFBF",
        ["badge_gift_5"] = "#88FFBF",
        ["badge_gift_6"] = "#BDB4FF",
        ["badge_gift_7"] = "#BDB4FF",
        ["badge_gift_8"] = "#BDB4FF",
        ["badge_gift_9"] = "#FF9384",
        ["badge_gift_10"] = "#FF9384",
        ["badge_gift_11"] = "#FF9384",
        ["badge_gift_12"] = "#E984FF",
    };

    public int maxLatestHistoryLength { get; set; } = 20;
}

/// <summary>The lines that run over the home screen.</summary>
public sealed class AnnouncementClientSetting
{
    public int delayTimeBeforeStartShowAnnouncement { get; set; } = 30;
    public int delayTimeBetweenAnnouncement { get; set; } = 10;
    public float delayTimeBeforeDestroyAnnouncement { get; set; } = 7;
    public float announcementAnimationDuration { get; set; } = 2;
    public int maxAnnouncementToShow { get; set; } = 1;
    /// <summary>
    /// A separate limit from maxAnnouncementToShow: that one starts at 1 and this one at 2, and
    /// changing either leaves the other as it is.
    /// </summary>
    public int maxShowPerDay { get; set; } = 2;
}

public sealed class CoupleClientSetting
{
    public float delayTimeBeforeFetchCoupleData { get; set; } = 120;
    /// <summary>
    /// Off by default, as is the daily quest switch below. The two are independent values, so
    /// turning on the feature doesn't turn on its quest.
    /// </summary>
    public bool isEnableCoupleFeature { get; set; }
    public float maxTimeForCacheLeaderboardData { get; set; } = 300;
    public int requiredIntimatePointToPropose { get; set; } = 3000;
    public bool isShowCoupleDailyQuest { get; set; }
}
