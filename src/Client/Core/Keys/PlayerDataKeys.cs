/*
 * Gathers the keys for what the game service knows of a player: stored data, profile, dragon
 * wheel, kinds of account and red dots. Each class belongs to a place of its own, so the same word
 * can be spelled differently in two of them, and a key is only good for the place that its class
 * describes. The values behind the keys outlive a session on the service, which is why a changed
 * text would no longer find what was stored under the old one.
 */
namespace Duskhollow;

/// <summary>Keys of what the game service stores for a player.</summary>
public static class PlayFabEquipmentKey
{
    public const string EquipKey = "equip";
    public const string FrameKey = "frame";
    public const string IngameEffectKey = "dict_ingame_effect";
    public const string FacebookKey = "facebook_id";
    public const string PlayByServerKey = "playByServer";
    public const string LevelKey = "LevelPoint";
    public const string VipKey = "VipPoint";
    public const string BattleKey = "battleStats";
    public const string ActionKey = "completedAction";
    public const string DailyDataKey = "dailyData";
    public const string DailyQuestKey = "dailyQuest";
    public const string PlayRankedPointKey = "PlayRanked_point";
    /// <summary>
    /// The name says Rick, the text "Rich_point"; TotalRichPoint is a separate key.
    /// </summary>
    public const string RickPointKey = "Rich_point";
    public const string AttractivePointKey = "Attractive_point";
    /// <summary>
    /// Written with a hyphen, so it can't become a C# member name as it stands; a class that reads
    /// it by member name needs the key stated explicitly.
    /// </summary>
    public const string LastTimeKey = "last-time";
    public const string Tutorial = "tutorial";
    public const string TutorialChoose = "tutorial_choose";
    public const string BanMatchKey = "banMatch";
    public const string Trophy = "trophy";
    /// <summary>
    /// Starts with a small letter, unlike PlayFabProfileKey.DisplayName, which reads the profile
    /// and not the stored data.
    /// </summary>
    public const string DisplayName = "displayName";
    public const string VipLevel = "level_vip";
    public const string x2FirstTime = "x2_first_time_iap";
    public const string ClickJoinFacebook = "ClickFacebookGroupPopup";
    public const string ClickJoinDiscord = "ClickJoinDiscord";
    public const string BattlePassKey = "current_season_bp";
    public const string AvatarKey = "avatar";
    public const string GiftPointKey = "gift_point";
    public const string Nickname = "nickname";
    public const string TotalAttractivePointKey = "TotalAttractivePoint";
    public const string TotalRichPoint = "TotalRichPoint";
    /// <summary>
    /// The same entry as Trophy above: a value written through one constant is read through the
    /// other.
    /// </summary>
    public const string TrophyPoint = "trophy";
    /// <summary>
    /// The same entry as x2FirstTime, so the two texts have to change together.
    /// </summary>
    public const string IAPFirstTime = "x2_first_time_iap";
    public const string ProfileTag = "profile_tag";
    public const string AttractiveGift = "attractive_gift_data";
    public const string Charm = "charm";
    public const string PrivateInfoInMatchSetting = "is_enable_private_data_in_match";
}

/// <summary>Keys of a player's profile.</summary>
public static class PlayFabProfileKey
{
    public const string DisplayName = "DisplayName";
    public const string ExternalIds = "ExternalIds";
    public const string PlayFabId = "PlayFabId";
}

/// <summary>Keys of the dragon wheel's state.</summary>
public static class PlayFabDragonSpinKey
{
    /// <summary>
    /// Only the prefix is in capitals in the text: "DS_data", not "DS_DATA".
    /// </summary>
    public const string DS_DATA = "DS_data";
    public const string DS_PROGRESS_STATUS = "DS_progress_status";
    public const string DS_FIRST_TIME = "DS_first_time";
    public const string DS_SKIN_REWARD_INDEX = "DS_skin_reward_index";
}

/// <summary>Kinds of account on the game service.</summary>
public static class PlayfabEntityKey
{
    /// <summary>
    /// An account within this one game; MasterAccount below stands for the same person across the
    /// games of one publisher. Their ids differ, so an id has to travel with its kind.
    /// </summary>
    public const string PlayerAccount = "title_player_account";
    public const string Group = "group";
    public const string MasterAccount = "master_player_account";
}

/// <summary>What a red dot can stand for.</summary>
public static class RedDotNotificationKey
{
    public const string PLAYER_AVATAR = "new_player_avatar";
    public const string FRIEND_UPDATE = "friend_update";
    public const string CLAN_UPDATE = "clan_update";
    public const string RESALE_EVENT = "event_resale_notice";
}
