/*
 * Gathers the exact strings that go to the analytics service, as constants: several groups of
 * event names and one of names for the parameters told with them. A caller passes an event name to
 * TrackingService or, for the steps of newcomers, to TrackingNewUser, which stores the names it
 * has told once and knows them again by their text alone. A name that ends in "_" is only a
 * beginning, and TrackNewUserRepeatEvent puts a number behind it. Names with {FACTION} also need
 * the word for a gang, which GetGangAsString gives: "villager", "wolf", or "3rd" for any other
 * gang.
 */
namespace Duskhollow;

/// <summary>The events that are counted. A name that ends in "_" takes a number.</summary>
public static class TrackingEventName
{
    /// <summary>
    /// The text is what reaches the service, not the name of the constant. The constant can be
    /// renamed, but a changed text would be counted as another event.
    /// </summary>
    public const string INIT_GAME_EVENT = "e_screen_init";
    public const string LOGIN_EVENT = "e_screen_login";
    public const string CHOOSE_GENDER_EVENT = "e_screen_gender";
    public const string ENTER_MENU_EVENT = "e_screen_home";
    public const string ENTER_INVENTORY_EVENT = "e_screen_inventory";
    public const string ENTER_LEADBOARD_EVENT = "e_screen_leaderboard";
    public const string ENTER_CLAN_EVENT = "e_screen_clan";
    public const string ENTER_FRIEND_EVENT = "e_screen_friend";
    public const string ENTER_FRIEND_CHAT_EVENT = "e_screen_friend_chat";
    public const string ENTER_IAP_SHOP_EVENT = "e_screen_shop_iap";
    public const string ENTER_INGAME_SHOP_EVENT = "e_screen_shop_ingame";
    public const string ENTER_PROFILE_EVENT = "e_screen_my_profile";
    public const string ENTER_OTHER_PROFILE_EVENT = "e_screen_other_profile";
    public const string ENTER_ZODIAC_EVENT = "e_screen_shop_zodiac";
    public const string ENTER_QBT_EVENT = "e_screen_qbt";
    public const string ENTER_BAG_EVENT = "e_screen_bag";
    public const string FIND_MATCH_EVENT = "e_screen_find_match";
    public const string ENTER_INGAME = "e_screen_game";
    public const string INGAME_LOADING_EVENT = "e_screen_game_loading";
    public const string INGAME_KILLED_EVENT = "e_screen_game_killed";
    public const string INGAME_NIGHT_EVENT = "e_screen_game_night";
    public const string INGAME_DAY_EVENT = "e_screen_game_day";
    public const string INGAME_END_EVENT = "e_screen_game_end";
    public const string BUTTON_HELP_CLICKED_EVENT = "e_button_game_help_clicked";
    public const string BUTTON_VOICE_CLICKED_EVENT = "e_button_game_voice_clicked";
    public const string VIEW_LUCKY_CHARM = "e_amulet_clicked";
    public const string ENTER_CUSTOM_MODE_EVENT = "e_screen_custom_mode";
    public const string START_GAME_CUSTOM_MODE_EVENT = "e_custom_mode_start";
    public const string CREATE_CUSTOM_ROOM_SUCCESS_EVENT = "btn_create_custom_success";
    public const string CREATE_CUSTOM_ROOM_FAILED_EVENT = "btn_create_custom_fail";
    public const string START_CUSTOM_MODE_SUCCESS_EVENT = "btn_start_custom_success";
    public const string PLAYER_HELPER_POPUP_SHOW_EVENT = "show_popup_option";
    public const string Z_ENTER_SCREEN_GENDER = "z_first_screen_gender";
    public const string Z_FINISH_INPUT_INFO = "z_btn_create_new_user";
    public const string Z_ENTER_LOADING = "z_first_start_screen_loading";
    public const string Z_EXIT_LOADING = "z_first_end_screen_loading";
    /// <summary>
    /// Has no number, unlike Z_ENTER_MENU, so it fits TrackNewUserEvent, which tells a name once on
    /// a machine.
    /// </summary>
    public const string Z_FIRST_ENTER_MENU = "z_first_scene_menu";
    /// <summary>
    /// Takes a number: with 3, TrackNewUserRepeatEvent tells "z_screen_end_match_3". Without the
    /// "_" at the end that method would log an error and tell nothing.
    /// </summary>
    public const string Z_SCREEN_END_MATCH = "z_screen_end_match_";
    public const string Z_ENTER_MENU = "z_scene_menu_";
    public const string Z_START_TUTORIAL = "z_start_tutorial";
    /// <summary>
    /// The step is part of the text and no "_" follows, so this is not a name for
    /// TrackNewUserRepeatEvent. A further step needs a constant of its own.
    /// </summary>
    public const string Z_TUTORIAL_STEP_1 = "z_tutorial_step_1";
    public const string Z_TUTORIAL_STEP_2 = "z_tutorial_step_2";
    public const string Z_TUTORIAL_STEP_3 = "z_tutorial_step_3";
    public const string Z_TUTORIAL_STEP_4 = "z_tutorial_step_4";
    public const string Z_END_TUTORIAL = "z_end_tutorial";
    /// <summary>
    /// The 1 is fixed. TrackNewUserQuitFirstFindMatchIfNeeded tells this only while TotalMatch is
    /// below 1, and it goes past the stored list, so the event can come more than once.
    /// </summary>
    public const string Z_STOP_FIRST_FIND_MATCH = "z_btn_stop_find_match_1";
    public const string Z_SCREEN_FIND_MATCH = "z_screen_find_match_";
    public const string Z_ENTER_LOADING_GAMEPLAY = "z_screen_loading_start_gp_";
    public const string Z_EXIT_LOADING_GAMEPLAY = "z_screen_loading_end_gp_";
    public const string Z_SCREEN_GAMEPLAY = "z_screen_gp_";
    public const string Z_BTN_ROLE_POPUP = "z_btn_see_role_gp_";
    /// <summary>
    /// Needs two things filled in. The caller has to replace {FACTION}, because
    /// TrackNewUserRepeatEvent only adds the number at the end. For GangCode.Zazovuda and 2 the
    /// finished name is "z_out_faction_wolf_match_2".
    /// </summary>
    public const string Z_SUICIDE_MATCH = "z_out_faction_{FACTION}_match_";
    /// <summary>
    /// Holds two numbers: the 1 of the night is fixed, the one after "match_" is added. With 4 it
    /// becomes "z_out_night_1_match_4".
    /// </summary>
    public const string Z_SUICIDE_NIGHT_1 = "z_out_night_1_match_";
    public const string Z_DIE_NIGHT_1 = "z_die_night_1_match_";
    public const string Z_DIE_DAY_1 = "z_die_day_1_match_";
    public const string Z_ROLE_WOLF = "z_role_wolf_match_";
    public const string Z_FORCE_ALIVE_NIGHT_1 = "z_force_alive_night_1_match_";
    public const string Z_FORCE_ALIVE_DAY_1 = "z_force_alive_day_1_match_";
    public const string Z_FORCE_DIE_DAY_1 = "z_force_die_day_1_match_";
    public const string Z_FORCE_MATCH_WITH_FACTION = "z_force_faction_{FACTION}_match_";
    public const string Z_ALIVE_BTN_AGREE_QUIT_MATCH = "z_alive_btn_agree_out_gp_match_";
    public const string Z_DIE_BTN_AGREE_QUIT_MATCH = "z_die_btn_agree_out_gp_match_";
    public const string Z_FORCE_MATCH = "z_off_match_";
    /// <summary>
    /// Differs from Z_SCREEN_END_MATCH only by "on" in place of "screen", yet the two are counted
    /// apart.
    /// </summary>
    public const string Z_ON_END_MATCH = "z_on_end_match_";
    public const string Z_COMPLETE_MATCH = "z_complete_match_";
    /// <summary>
    /// The number follows the word for the gang directly: GangCode.Villager and 5 make
    /// "z_win_faction_villager_5". Gangs that share "3rd" can't be told apart by this name.
    /// </summary>
    public const string Z_WIN_WITH_FACTION = "z_win_faction_{FACTION}_";
    public const string Z_LOSE_WITH_FACTION = "z_lose_faction_{FACTION}_";
    public const string Z_SCREEN_RESULT_MATCH = "z_screen_win_or_lose_match_";
    public const string Z_BTN_CONTINUE_END = "z_btn_continue_end_";
    public const string Z_ENTER_REWARD_LOADING = "z_start_loading_screen_reward_match_";
    public const string Z_EXIT_REWARD_LOADING = "z_end_loading_screen_reward_match_";
    public const string Z_SCREEN_REWARD = "z_screen_reward_match_";
    public const string Z_BTN_REPLAY = "z_btn_replay_after_end_match_";
    public const string Z_BTN_BACK_TO_MENU = "z_btn_out_to_screen_match_";
    public const string BTN_SEND_CHAT_FRIEND = "btn_send_chat_with_friend";
    public const string BTN_CHAT_GLOBAL = "btn_chat_global";
    public const string BTN_SEND_CHAT_GLOBAL = "btn_send_global_chat";
    public const string PWF_BTN_SHOW_INVITE_POPUP = "pwf_btn_show_popup_invite_friend";
    public const string PWF_BTN_SEND_INVITE = "pwf_btn_invite_friend";
    /// <summary>
    /// The text tells only which checkbox it was; the choice behind it is named by the constant
    /// alone. From here to PWF_BTN_PLAY_AGAIN the texts also lack the "pwf_" of the two before, so
    /// a search for that prefix misses them.
    /// </summary>
    public const string PWF_BTN_TYPE_SAME_GANG = "btn_checkbox_one";
    public const string PWF_BTN_TYPE_SPECTATOR = "btn_checkbox_two";
    public const string PWF_INVITE_NOTIFICATION = "popup_come_in_room_friend";
    public const string PWF_BTN_ACCEPT_INVITATION = "btn_accept_in_room_friend";
    public const string PWF_BTN_DECLINE_INVITATION = "btn_no_accept_in_room_friend";
    public const string PWF_QUIT_ROOM = "btn_out_room_friend";
    public const string PWF_BTN_PLAY_AGAIN = "btn_back_to_room_friend";
    public const string NEWCOMER_EVENT_CLICKED = "btn_open_event_daily_login_th";
    /// <summary>
    /// Takes a number, unlike the other two newcomer events: with 7 it becomes
    /// "btn_claimed_event_dl_th_day_7".
    /// </summary>
    public const string NEWCOMER_EVENT_CLAIM = "btn_claimed_event_dl_th_day_";
    public const string NEWCOMER_EVENT_SHOW = "e_screen_event_daily_login_th";
    public const string USE_EMOJI_IN_GAME_EVENT = "use_emoji_in_game";
    public const string CHANGE_PROXY_SUCCESS = "change_proxy_success";
    public const string CHANGE_PROXY_FAILED = "change_proxy_failed";

    /// <summary>The word that stands for a gang in these names.</summary>
    public static string GetGangAsString(GangCode gang) => gang switch
    {
        GangCode.Villager => "villager",
        GangCode.Zazovuda => "wolf",
        _ => "3rd",
    };
}

/// <summary>How newcomers choose their looks.</summary>
public static class TrackingNewUserDefaultSkinsEventName
{
    public const string RANDOM_OUTFIT_EVENT = "btn_random_outfit";
    /// <summary>
    /// Takes a number, so 2 makes "z_screen_character_group_2".
    /// </summary>
    public const string NEW_USER_INFO_VIEW_GROUP_EVENT = "z_screen_character_group_";
}

/// <summary>The quiz before the first voice match.</summary>
public static class TrackingUnlockVoiceQuizEventName
{
    public const string QUIZ_START = "start_question";
    public const string QUIZ_END = "end_question";
    /// <summary>
    /// One name serves all questions, so which one was answered can only be told by a parameter.
    /// </summary>
    public const string QUIZ_ANSWER_QUESTION = "answer_the_question";
}

/// <summary>Recordings of matches.</summary>
public static class TrackingScreenRecordEventName
{
    public const string SAVE_SUCCESS = "save_record";
    /// <summary>
    /// The name is the same for on and off; the state has to go along as a parameter.
    /// </summary>
    public const string RECORDING_STATUS = "record_on_or_off";
    public const string RECORD_DISABLE = "record_off";
}

/// <summary>The screens after a match.</summary>
public static class TrackingEndgameEventName
{
    public const string CLAIM_REWARD_POPUP = "show_claim_reward_popup";
    public const string OPEN_SPIN_POPUP = "open_spin_popup";
    public const string SPIN_ADS_CLICKED = "watch_spin_ads";
}

/// <summary>What is told along with an event.</summary>
public static class TrackingParameterName
{
    /// <summary>
    /// BuildMatchScreenParameter gives the "dimension_" names a text and the match counts a whole
    /// number. The kind matters, because a TrackingParameter throws when it is read as the other
    /// one.
    /// </summary>
    public const string COMMUNICATION = "dimension_communication_mode";
    public const string MODE = "dimension_game_mode";
    public const string MATCH_NIGHT_COUNT = "metric_match_night_count";
    public const string MATCH_DAY_COUNT = "metric_match_day_count";
    /// <summary>
    /// This and the next four come from BuildAllScreenParameter. They go with the screens of a
    /// match too, since BuildMatchScreenParameter starts from that list.
    /// </summary>
    public const string DAY_ACTIVE = "metric_day_active";
    public const string DAY_SINCE_REGISTER = "metric_day_since_register";
    public const string TOTAL_MATCH = "metric_total_match";
    public const string TOTAL_PURCHASE = "metric_total_purchase";
    public const string TOTAL_PURCHASE_COUNT = "metric_total_purchase_count";
    /// <summary>
    /// Neither builder in TrackingService adds this or QUIT_GAME_TYPE, so the caller has to pass
    /// them.
    /// </summary>
    public const string MATCHING_TIME = "metric_matching_time";
    public const string QUIT_GAME_TYPE = "dimension_quit_game_type";
}
