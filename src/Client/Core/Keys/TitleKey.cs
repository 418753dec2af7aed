/*
 * Names the settings that are the same for all players, as opposed to the keys of a single player
 * in PlayFabEquipmentKey. Several have a counterpart in SaveTag for the local store, sometimes
 * with the same text and sometimes not, so the two lists can't be used interchangeably. The texts
 * follow no single style: capitals, small letters, underscores and prefixes all occur, and each
 * has to be copied exactly.
 */
namespace Duskhollow;

/// <summary>Keys of the settings that the game service hands out to everybody.</summary>
public static class TitleKey
{
    public const string ShopIAPKey = "ShopIAP";
    public const string VipKey = "Vip";
    public const string ShopInGameKey = "ShopInGame";
    public const string WeaponKey = "Weapon";
    public const string Noel2020 = "Noel2020";
    /// <summary>
    /// The prefix "meta." belongs to the key; "LeaderboardReward" alone would be another one.
    /// Neighbours such as BingoSpinnerKey have no prefix.
    /// </summary>
    public const string LeaderboardRewardKey = "meta.LeaderboardReward";
    public const string DailyLoginRewardKey = "meta.DailyLoginReward";
    public const string AppSettingKey = "meta.AppSetting";
    public const string BingoSpinnerKey = "BingoSpinner";
    public const string NormalSpinnerKey = "NormalSpinner";
    public const string InvestmentQuestKey = "InvestmentQuest";
    public const string HalloweenSpinnerKey = "HalloweenSpinner";
    public const string Halloween2020Key = "Halloween2020";
    public const string GhostOrbSpinnerKey = "GhostOrbSpinner";
    public const string DragonSpinnerKey = "DragonSpinner";
    public const string BadgeRankKey = "BadgeRank";
    public const string ForgeFragmentKey = "ForgeFragment";
    public const string GeneralSettingKey = "GeneralSetting";
    public const string GiftBoxKey = "meta.GiftBox";
    public const string QbtSettingKey = "QbtSetting";
    public const string OfferSettingKey = "meta.OfferSetting";
    public const string ClanQuestRewardSettingKey = "meta.ClanQuestRewardSetting";
    public const string ClanQuestExpSettingKey = "meta.ClanQuestExpSetting";
    public const string ClanQuestSettingKey = "meta.ClanQuestSetting";
    public const string ClanLevelSettingKey = "meta.ClanLevelSetting";
    /// <summary>
    /// Separate from "meta.ClanQuestSetting" above: fetching one doesn't bring the other.
    /// </summary>
    public const string ClanQuestV2SettingKey = "clan_quest_setting_v2";
    public const string ClanV2SettingKey = "clan_setting";
    public const string ClanSpinV2SettingKey = "clan_spin_setting";
    /// <summary>
    /// PlayFabEquipmentKey.LevelKey has the same name but the text "LevelPoint", which belongs to
    /// one player; this one is for everybody.
    /// </summary>
    public const string LevelKey = "levelConfig";
    public const string QuestSettingKey = "meta.QuestSetting";
    public const string SkinDetachFragment = "skinDetachFragment";
    public const string EventList = "eventList";
    public const string ScreenRecordSettingKey = "screen_record_setting";
    public const string RoleGroupWeekly = "RoleGroupWeekly";
    public const string EmojiIngame = "emoji_ingame";
    public const string SkinSetKey = "skin_set_setting";
    public const string AttractiveGiftLevelSettingKey = "player_attractive_level_setting";
    public const string CoupleSettingKey = "couple_setting";
    public const string ZodiacRewardSettingKey = "zodiac_tag_reward_setting";
}
