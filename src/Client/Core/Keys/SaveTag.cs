/*
 * Lists the keys of the small local store that DataManager reads and writes. OpenCalls shows the
 * usual path: a tag goes to GetString, an empty text counts as nothing stored, and SetString puts
 * the new text under the same tag. The keys share one flat space, so a new one needs a text that
 * no other constant here has; otherwise two features would write over each other's values.
 * Renaming a constant is harmless, but a changed text leaves the player's old value behind under a
 * key that nobody asks for. Names and texts are mostly alike, but not everywhere, so nameof can't
 * replace a constant.
 */
namespace Duskhollow;

/// <summary>The keys under which the game keeps small things on this machine. The stored texts must never change.</summary>
public static class SaveTag
{
    public const string SET_GROUP_MATCHING = "SET_GROUP_MATCHING";
    public const string AppleSignInAuthorizationCode = "AppleSignInAuthorizationCode";
    public const string AppleUserIdKey = "AppleUserIdKey";
    public const string SavedVersion = "SavedVersion";
    /// <summary>
    /// Separate from COUNT_OPEN_GAME further down, though the names say nearly the same: writing
    /// one leaves the other as it was.
    /// </summary>
    public const string GameOpenCount = "GameOpenCount";
    public const string MUSIC_SETTING = "MUSIC_SETTING";
    public const string SOUND_SETTING = "SOUND_SETTING";
    /// <summary>
    /// Not to be confused with NOTIFICATION_FRIEND_REQUEST, whose text is the shorter
    /// "NOTIFICATION".
    /// </summary>
    public const string NOTIFICATION_SETTING = "NOTIFICATION_SETTING";
    public const string TUTORIAL_FIRST = "TUTORIAL_FIRST";
    public const string TUTORIAL_HAND_RIGHT = "TUTORIAL_HAND_RIGHT";
    public const string SERVER_CODE_MATCHING = "SERVER_CODE_MATCHING";
    public const string COUNT_MATCH = "COUNT_MATCH";
    public const string SERVER_NAME_MATCHING = "SERVER_NAME_MATCHING";
    public const string NOTI_CHAT_MESSAGE = "NOTI_CHAT_MESSAGE";
    public const string NOTI_FRIEND_REQUEST = "NOTI_FRIEND_REQUEST";
    public const string NOTI_NEWS = "NOTI_NEWS";
    public const string NOTI_SHOP = "NOTI_SHOP";
    public const string NOTI_BAG = "NOTI_BAG";

    /// <summary>With a player: the gift of the day until it is taken.</summary>
    public const string UntakenGift = "untaken_gift_";

    public const string OPEN_TUTORIAL_QUICK_PLAY = "OPEN_TUTORIAL_QUICK_PLAY";
    public const string OPEN_NOTICE_POPUP = "OPEN_NOTICE_POPUP";
    public const string OPEN_FREE_SHOP = "OPEN_FREE_SHOP";
    public const string COUNT_OPEN_GAME = "COUNT_OPEN_GAME";
    public const string JOINED_EVENT_SUMMER = "JOINED_EVENT_SUMMER";
    public const string COUNT_VIEW_VIDEO_ADS_DAILY = "COUNT_VIEW_VIDEO_ADS_DAILY";
    public const string DAY_LOGIN_BEFORE = "DAY_LOGIN_BEFORE";
    public const string TimeReconnectRealtimeGamespark = "TimeReconnectRealtimeGamespark";
    /// <summary>
    /// This key, gameDataVersion and SavedVersion are three entries; setting one doesn't bring the
    /// others up to date.
    /// </summary>
    public const string gameVersion = "gameVersion";
    public const string gameDataVersion = "gameDataVersion";
    public const string skinData = "skinData";
    public const string shopData = "shopData";
    public const string shopIAP = "shopIAP";
    public const string shopEvent = "shopEvent";
    public const string shopWeapon = "shopWeapon";
    public const string lotteryBox = "lotteryBox";
    public const string clanQuestRewardSetting = "clanQuestRewardSetting";
    public const string clanQuestExpSetting = "clanQuestExpSetting";
    public const string clanQuestSetting = "clanQuestSetting";
    public const string clanLevelSetting = "clanLevelSetting";
    public const string dailyLoginReward = "dailyLoginReward";
    /// <summary>
    /// Differs from TitleKey.BingoSpinnerKey, "BingoSpinner", in the first letter only. That one
    /// names the setting on the service, this one an entry on this machine, so one constant can't
    /// stand in for the other.
    /// </summary>
    public const string bingoSpinner = "bingoSpinner";
    public const string normalSpinner = "normalSpinner";
    public const string hasStartHalloweenEvent = "hasStartHalloweenEvent";
    public const string dragonSpinner = "dragonSpinner";
    public const string skinGiftBox = "skinGiftBox";
    public const string leaderboardReward = "leaderboardReward";
    public const string forgeFragment = "forgeFragment";
    public const string badgeRank = "badgeRank";
    public const string generalConfig = "generalConfig";
    public const string hasStartNoelEvent = "hasStartNoelEvent";
    public const string questData = "questData";
    public const string qbtConfig = "qbtConfig";
    public const string specialOfferSetting = "specialOfferSetting";
    /// <summary>
    /// The same text as TitleKey.LevelKey, but in another store: changing it there doesn't call for
    /// changing it here, where values are already saved.
    /// </summary>
    public const string levelConfig = "levelConfig";
    public const string frameBadgeData = "frameBadgeData";
    public const string oldEventCache = "oldEventCache";
    public const string unlockFeatureData = "unlockFeatureData";
    public const string extentLeft = "extentLeft";
    public const string extentRight = "extentRight";
    public const string giftBoxNoti = "giftBoxNoti";
    public const string Rated = "Rated";
    public const string QuickChat = "QuickChat";
    public const string NoticePlayRanked = "NoticePlayRanked";
    public const string NoticePlayQuick = "NoticePlayQuick";
    public const string NoticePlayQuickNoVoice = "NoticePlayQuickNoVoice";
    public const string MatchIdLast = "MatchIdLast";

    /// <summary>What matches have brought, until their player has seen it.</summary>
    public const string UnseenResults = "unseen_match_results";
    public const string UnseenPrizes = "unseen_prizes";
    public const string OwedVideo = "owed_video";
    /// <summary>
    /// The dot is part of the key and doesn't lead into the entry ScreenRecordSetting, whose text
    /// is "screen_record_setting". The two are stored apart.
    /// </summary>
    public const string RecordQuality = "ScreenRecordSetting.recordQuality";

    public const string ModeSenior = "ModeSenior";
    public const string PWF_Save = "PWF_Save";

    /// <summary>What the party's chat has shown.</summary>
    public const string PWF_Talk = "PWF_Talk";
    public const string jsonLsPlayerRecently = "jsonLsPlayerRecently";
    public const string IsCheckReconnectRequestPortal = "IsCheckReconnectRequestPortal";
    public const string RegisteredEmail = "RegisteredEmail";
    public const string Passcode = "Passcode";
    public const string AutoLoginEmail = "AutoLoginEmail";
    public const string ClientGameTag = "ClientGameTag";
    public const string LastTime = "LastTime";
    /// <summary>
    /// Goes with LocalizeData, as BadWordFilterVersion goes with BadWordFilterKey and
    /// RegexFileVersion with RegexFileKey. Version and content are separate entries, so writing
    /// only one of a pair would leave a version that doesn't describe the content beside it.
    /// </summary>
    public const string LocalizeVersion = "LocalizeVersion";
    public const string LocalizeData = "LocalizeData";
    public const string BadWordFilterVersion = "BadWordFilterVersion";
    public const string BadWordFilterKey = "BadWordFilterKey";
    public const string RegexFileKey = "RegexFileKey";
    public const string RegexFileVersion = "RegexFileVersion";
    /// <summary>
    /// PlayFabEquipmentKey has a key with this same text for the player's data on the service; this
    /// one belongs to the machine, and neither changes the other.
    /// </summary>
    public const string ClickJoinDiscord = "ClickJoinDiscord";
    public const string ShowNoticeBannerSeprateSkin = "ShowNoticeBannerSeprateSkin";
    public const string avatar_notice = "avatar_notice";
    public const string NewsNotify = "NewsNotify";

    /// <summary>With a player and a server: when the newest line was written that the player has read in that server's chat.</summary>
    public const string GlobalChatRead = "GlobalChatRead_";

    public const string DontShowAgain = "DontShowAgain";
    public const string NoticeZodiacBtn = "NoticeZodiacBtn";
    /// <summary>
    /// Begins with the whole text of avatar_notice, so a search by prefix for that key would find
    /// this one too.
    /// </summary>
    public const string avatar_notice_in = "avatar_notice_in";
    public const string VibrationSetting = "VibrationSetting";
    public const string CurrentGameMode = "CurrentGameMode";
    public const string LastQuickMatch = "LastQuickMatch";
    public const string IsNewUser = "IsNewUser";
    public const string RecentUsedEmoji = "RecentUsedEmoji";
    public const string EmojiIngameSetting = "EmojiIngameSetting";
    public const string HasConfirmServerForThaiApp = "HasConfirmServerForThaiApp";
    public const string PlayerReportInMatchData = "PlayerReportInMatchData";
    public const string HeroModeEnableVibrateWhenReceiveOffer = "HeroModeEnableVibrateWhenReceiveOffer";
    public const string HeroModeChooseGameMode = "HeroModeChooseGameMode";
    public const string InventoryFilterSetting = "InventoryFilterSetting";
    public const string SkinSetSetting = "SkinSetSetting";
    public const string ShowAttractiveGiftNoticeInMatch = "ShowAttractiveGiftNoticeInMatch";
    public const string LastMatchShowEndgameAds = "LastMatchShowEndgameAds";

    /// <summary>Whether the player knows that voices need a microphone.</summary>
    public const string ToldOfMicrophone = "ToldOfMicrophone";
    public const string PrivateInfoInMatch = "PrivateInfoInMatch";

    // stored under another text than the name says
    public const string VlmJwt = "VlmJWT";
    /// <summary>
    /// The text has "Quanlity" where the name has Quantity; the counts already stored are found
    /// only under the text.
    /// </summary>
    public const string QuantityGamePlay = "QuanlityGamePlay";
    public const string NOTIFICATION_FRIEND_REQUEST = "NOTIFICATION";
    /// <summary>
    /// The name speaks of a catalogue, the text of an inventory: look for "dictItemInventory" when
    /// inspecting the stored data.
    /// </summary>
    public const string dictItemCatalog = "dictItemInventory";
    /// <summary>
    /// From here to halloweenSetting, name and text differ only in the size of the first letter,
    /// which is easily overlooked: nameof(investmentQuest) gives "investmentQuest", while the value
    /// lies under "InvestmentQuest".
    /// </summary>
    public const string investmentQuest = "InvestmentQuest";
    public const string halloweenSpinner = "HalloweenSpinner";
    public const string ghostOrbSpinner = "GhostOrbSpinner";
    public const string wishListSkin = "WishListSkin";
    public const string halloweenSetting = "HalloweenSetting";
    /// <summary>
    /// The other way round: the name starts with a capital, the text with a small letter.
    /// </summary>
    public const string SkinDetachFragmentConfig = "skinDetachFragmentConfig";
    /// <summary>
    /// Shares its text with PlayFabEquipmentKey.FacebookKey, as the next one does with
    /// ClickJoinFacebook there; those are keys of the service, these of the local store.
    /// </summary>
    public const string FacebookId = "facebook_id";
    public const string ClickJoinFacebook = "ClickFacebookGroupPopup";
    public const string rankSetting = "rank_setting";
    public const string zodiacCollectionReward = "zodiac_collection_reward";
    public const string ScreenRecordSetting = "screen_record_setting";
    public const string HasShowNoticeWeeklyRole = "has_show_to_notice_weekly_role";
    /// <summary>
    /// Has the text of TitleKey.ClanQuestV2SettingKey, and the next two match their counterparts
    /// there as well. The older clanQuestSetting is an entry of its own, so both generations can be
    /// stored side by side.
    /// </summary>
    public const string ClanQuestV2Setting = "clan_quest_setting_v2";
    public const string ClanV2Setting = "clan_setting";
    public const string ClanSpinV2Setting = "clan_spin_setting";
    public const string AttractiveGiftItem = "attractive_gift_item";
    public const string AttractiveGiftLevelSetting = "player_attractive_level_setting";
    public const string CoupleRingItem = "couple_ring_item";
    public const string CoupleSetting = "couple_setting";
    public const string AnnouncementSaveData = "AnnouncementData";

    // not keys: what is assumed when nothing is stored
    public const string LANGUAGE_DEFAULT = "VI";
    /// <summary>
    /// The name that belongs to the code "VI" in LANGUAGE_DEFAULT; the two describe one language
    /// and have to be changed together.
    /// </summary>
    public const string NAME_LANGUAGE_DEFAULT = "Tiếng Việt";
}
