/*
 * Gives fixed texts one spelling across the game: message codes, mail kinds, analytics events,
 * socket names, and keys of settings and events. Nothing here runs or holds state; the compiler
 * copies a const into the code that uses it, so an assembly built against an old value keeps it
 * until rebuilt. What gets compared is the text and not the C# name, and the two often differ in
 * case or wording. Renaming a constant leaves its text alone, while altering the text breaks the
 * match with whatever still uses the old one.
 */
namespace Duskhollow;

public static partial class Constant
{
    // realtime and push messages
    public const string MATCH_REWARD_END_GAME = "MessageOpCode.MatchReward";
    /// <summary>
    /// The prefix is plain text. No enum is looked up, so renaming a MessageOpCode member wouldn't
    /// change this value.
    /// </summary>
    public const string VivoxToken = "MessageOpCode.VivoxToken";
    /// <summary>
    /// Shares no word with the constant's name, so search logs and payloads for the value.
    /// </summary>
    public const string SHOW_MESSAGE_FROM_SERVER = "backdoor";
    public const string PLAYER_INFO_CHANGE = "player_info_change";
    public const string UpdateResource = "UpdateResource";
    /// <summary>
    /// The double c is part of the key; a comparison with any other spelling fails.
    /// </summary>
    public const string RECONNECT_MATCH_MESSAGE = "recconect_match_message";
    public const string EXECUTE_CUSTOM_REQUEST_MESSAGE = "execute_custom_request_message";
    public const string END_GAME_MESSAGE = "end_game_message";
    public const string EXIT_GAME_BY_SERVER = "exit_game_by_server";
    /// <summary>
    /// Upper case, unlike its neighbours. String equality in C# heeds case, so
    /// "server_chat_message" would be a different key.
    /// </summary>
    public const string SERVER_CHAT_MESSAGE = "SERVER_CHAT_MESSAGE";
    public const string QUIT_GAME_MESSAGE = "quit_game_message";
    public const string ReportChaosMatchMessage = "ReportChaosMatchMessage";
    public const string FRIEND_REQUEST_ACCEPTED = "friend_request_accept";
    /// <summary>
    /// Not a prefix of the accepted message's text, which is written with underscores, so the two
    /// can't be found by a shared beginning.
    /// </summary>
    public const string FRIEND_REQUEST = "FriendRequest";
    public const string GIFT_BOX = "GIFT_BOX";
    public const string MONTHLY_CARD_REWARD = "MONTHLY_CARD_REWARD";
    public const string NEED_UPDATE_BAG = "MessageOnNeedUpdateBag";
    public const string INVITE_PLAY_MESSGAE = "invite_play_message";
    public const string ON_JOINED_FRIENDS_ROOM = "on_joined_friends_room";
    public const string ON_EXIT_FRIENDS_ROOM = "on_exit_friends_room";
    public const string KICK_FROM_ROOM_BY_HOST = "kick_from_room_by_host";
    public const string NO_MODERATOR_ROOM = "NO_MODERATOR_ROOM";
    public const string MSG_MATCHING = "manual_match_chat_message";
    public const string RECEIVE_MESSAGE_FRIEND = "chat_message_receive";
    public const string PUSH_NOTIFICATION_ID_KEY = "message_id";

    // kinds and titles of mails
    public const string MAIL_EXPIRED = "MAIL_EXPIRED";
    public const string MAIL_THANKS_TO_REPORTED = "mail_thanks_to_reported";
    public const string MAIL_HAS_BEEN_REPORTED = "mail_has_been_reported";
    public const string MAIL_RECEIVED_GIFT = "recieved_gift_from_player";
    public const string MAIL_RECEIVED_NOTI_FROM_DEVELOPMENT = "mail_dev_noti";
    /// <summary>
    /// The text contains TITLE where the name doesn't, so it can't be derived from the constant's
    /// name.
    /// </summary>
    public const string MAIL_REPORT_WARNING_1 = "MAIL_REPORT_TITLE_WARNING_1";
    public const string MAIL_REPORT_WARNING_2 = "MAIL_REPORT_TITLE_WARNING_2";
    public const string MAIL_REPORT_SUCCESS = "MAIL_REPORT_SUCCESS";
    public const string MAIL_REPORT_BANNED = "MAIL_REPORT_BANNED";
    public const string MAIL_QUIT_GAME_PUNISHMENT = "MAIL_QUIT_GAME_PUNISHMENT";
    public const string MailKickOutClan = "kick_out_clan_message";
    public const string MailGetGemVip = "get_gem_vip_pack";
    public const string MAIL_COMPENSION = "MAIL_COMPENSION";
    public const string NUMBER_GIFT_MAIL = "number_gift_mail";
    /// <summary>
    /// Four texts cover clan or player, accepted or rejected. A further outcome needs one for both
    /// owners.
    /// </summary>
    public const string MAIL_TITLE_CLAN_AVATAR_ACCEPTED = "MAIL_TITLE_CLAN_AVATAR_ACCEPTED";
    public const string MAIL_TITLE_CLAN_AVATAR_REJECTED = "MAIL_TITLE_CLAN_AVATAR_REJECTED";
    public const string MAIL_TITLE_PLAYER_AVATAR_ACCEPTED = "MAIL_TITLE_PLAYER_AVATAR_ACCEPTED";
    public const string MAIL_TITLE_PLAYER_AVATAR_REJECTED = "MAIL_TITLE_PLAYER_AVATAR_REJECTED";
    public const string MAIL_DENOUNCE_WARNING = "MAIL_DENOUNCE_WARNING";
    public const string MAIL_DENOUNCE_PUNISH = "MAIL_DENOUNCE_PUNISH";
    public const string MAIL_TITLE_DENOUNCE_SUCCEED = "MAIL_TITLE_DENOUNCE_SUCCEED";

    // events told to the analytics service
    public const string error_voice_reconnect_popup_show = "error_voice_reconnect_popup_show";
    public const string error_voice_reconnect_success = "error_voice_reconnect_success";
    public const string error_voice_reconnect_button_clicked = "error_voice_reconnect_button_clicked";
    public const string mute_other_player_success = "mute_other_player_success";
    public const string mute_other_player_failed = "mute_other_player_failed";
    public const string piggy_bank_full_popup_show = "piggy_bank_full_popup_show";
    public const string piggy_bank_full_buy_from_popup = "piggy_bank_full_buy_from_popup";
    public const string monthly_card_show = "monthly_card_show";
    public const string monthly_card_go_btn_clicked = "monthly_card_go_btn_clicked";
    /// <summary>
    /// Six events cover three ways to change an avatar (default, custom, upload), with success and
    /// failure for each. A new way needs both.
    /// </summary>
    public const string CHANGE_AVATAR_DEFAULT_SUCCESS = "change_avatar_default_success";
    public const string CHANGE_AVATAR_DEFAULT_FAILED = "change_avatar_default_failed";
    public const string CHANGE_AVATAR_CUSTOM_SUCCESS = "change_avatar_custom_success";
    public const string CHANGE_AVATAR_CUSTOM_FAILED = "change_avatar_custom_failed";
    public const string CHANGE_AVATAR_UPLOAD_SUCCESS = "change_avatar_upload_success";
    public const string CHANGE_AVATAR_UPLOAD_FAILED = "change_avatar_upload_failed";
    /// <summary>
    /// A prefix, as the trailing underscore shows: the season is appended, so 3 gives
    /// "battle_pass_title_season_3".
    /// </summary>
    public const string battle_pass_title_season = "battle_pass_title_season_";
    public const string bp_send_ticket_success = "bp_send_ticket_success";
    public const string btn_history_end_game = "btn_history_end_game";

    // names of the socket hosts
    public const string REALTIME_SOCKET_KEY = "Realtime";
    public const string CHAT_SOCKET_KEY = "Chat";
    public const string QBT_SOCKET_KEY = "QBT";
    public const string PWF_SOCKET_KEY = "PWF";
    public const string PUSH_SOCKET_KEY = "Push";

    // switches of the vibration setting
    public const string matchingVibrate = "matchingVibrate";
    /// <summary>
    /// Name and text are identical throughout this group. Keep the text when renaming, or a switch
    /// kept under the old key is no longer found.
    /// </summary>
    public const string friendRequestVibrate = "friendRequestVibrate";
    public const string friendChatVibrate = "friendChatVibrate";
    public const string enableChatVibrate = "enableChatVibrate";
    public const string stageDayVibrate = "stageDayVibrate";
    public const string stageNightVibrate = "stageNightVibrate";

    // events and their currencies
    public const string SMALL_EVENT_CURRENCY = "event_small_currency";
    /// <summary>
    /// The server's counterpart of the text above. They don't compare equal, so code that passes a
    /// currency between the two has to translate it.
    /// </summary>
    public const string SMALL_EVENT_CURRENCY_SERVER = "currency_event";
    public const string SMALL_EVENT_TICKET = "ticket_spin";
    /// <summary>
    /// Begins with the whole text of SMALL_EVENT_TICKET, so a StartsWith test for the small ticket
    /// also accepts this one. Compare complete texts.
    /// </summary>
    public const string SMALL_EVENT_TICKET_BIG = "ticket_spin_big";
    /// <summary>
    /// The year belongs to the key, so the same feast in another year is a different event.
    /// </summary>
    public const string Halloween2020_Event = "Halloween2020";
    public const string Noel2020_Event = "Noel2020";
    public const string LunaNewYear2021_Event = "LunaNewYear2021";
    public const string Summer2021_Event = "Summer2021";
    public const string DRAGON_SPIN = "dragon_spin";
    public const string MATCH_AD_REWARD_GOLD = "ad_gold";
    public const string MATCH_AD_REWARD_EXP = "ad_exp";
    /// <summary>
    /// The same text as the property asset_version_app in AssetsVersionData, into which the
    /// service's JSON is read; the two have to change together.
    /// </summary>
    public const string REMOTE_ASSET_VERSION_APP = "asset_version_app";

    // other texts and keys
    public const string logTagClan = "#clan: ";
    public const string channelVoiceClan = "channelVoiceClan";
    public const string COUNTDOWN_MATCH_RATING = "COUNTDOWN_MATCH_RATING";
    public const string IS_RATING = "IS_RATING";
    /// <summary>
    /// A finished Vietnamese prompt and not a key for GetLocalize, so it reads the same in every
    /// language. The closing space leaves room for text after it.
    /// </summary>
    public const string INPUT_SERI_CARD = "Nhập Seri thẻ # ";
    public const string INPUT_PIN_CARD = "Nhập Mã thẻ # ";
    public const string userNameKey = "username";
    /// <summary>
    /// Names the entry and holds no password itself; the same goes for the user name and token keys
    /// around it.
    /// </summary>
    public const string passWordKey = "password";
    public const string googleAuthTokenKey = "googleAuthKey";
    public const string googleRefeshTokenKey = "googleRefeshTokenKey";
    /// <summary>
    /// A language's English name, which doesn't equal the code "TH" in listServerLanguage.
    /// </summary>
    public const string THAI_LANGUAGE = "Thai";
    public const string IS_RECONNECT = "isReconnect";
    public const string SAVE_FRIEND_CHAT = "SaveFriendChat";
    /// <summary>
    /// HTTP ignores case in header names, unlike the ordinal comparison that the other keys here
    /// get by default.
    /// </summary>
    public const string SERVER_TARGET_HEADER = "x-vlm-server-target";
    public const string SHOW_RATING_POPUP_EVENT = "ShowRatingPopupEvent";
    public const string SETTING_PRIVATE_DATA_IN_MATCH = "SettingPrivateDataInMatch";
    /// <summary>
    /// An empty JSON object: it parses to something without members, whereas an empty string isn't
    /// valid JSON. IsNullOrEmpty is false for it.
    /// </summary>
    public const string EMPTY_CUSTOM_DATA = "{}";
    public const string FETCH_CHAT_MESSAGE_FROM_SERVER_ERROR = "FETCH_CHAT_MESSAGE_FROM_SERVER_ERROR";
    public const string TASK_CANCELED = "TASK_CANCELED";
}
