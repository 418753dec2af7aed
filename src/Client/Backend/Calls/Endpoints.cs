/*
 * Describes the requests to the game service as data: verb, code, the two parts of the path,
 * departures from the usual, and the names of the values. An operation hands its row to Call,
 * which pairs values with keys by position, or to Send with a dictionary or request of its own, so
 * a row without keys may still carry parameters. Prepare turns the row into host, scheme, header
 * and flags, and the type argument fixes the type of the answer. The rows hold no changing state
 * and don't depend on each other's order. The order of keys within a row does matter: nothing here
 * notices when two are swapped.
 */
using static Duskhollow.CallTraits;
using static Duskhollow.HttpRequest.Method;
using static Duskhollow.PlayfabApiCode;

namespace Duskhollow;

/// <summary>Every call of the game service in one table. <see cref="PlayfabApiService"/> has an operation of the same name for each.</summary>
internal static class Endpoints
{
    /// <summary>
    /// These prefixes are constants, so the rows can use them whatever the order of initialisation.
    /// A controller is handed to the URL builder apart from the action, so a path can be cut in
    /// different places: LinkEmail takes Player with "auth/link-email", Logout takes Auth with
    /// "logout", and both name something under v1/api/pf/auth.
    /// </summary>
    private const string Api = "v1/api";
    private const string Player = "v1/api/pf";
    /// <summary>
    /// For rows with FunctionKey the cut between controller and action isn't free, because Prepare
    /// looks the function key up by the action alone. With this prefix it asks for "send-otp"; with
    /// Player as the controller it would ask for "auth/send-otp", and a key stored under the
    /// shorter name would not be found.
    /// </summary>
    private const string Auth = "v1/api/pf/auth";
    private const string Wheels = "v1/api/pf/roi_spinner";
    private const string Newcomers = "v1/api/event-new-comer";
    /// <summary>
    /// Doesn't begin with v1/api like the others. The rows under it are POST even where they only
    /// read, so their values go into a JSON body and Prepare doesn't flag them as fleeting, as it
    /// would a GET that only looks.
    /// </summary>
    private const string Client = "p/ex";

    // Log-in and account
    public static readonly Endpoint<VlmAuthData> RefreshAccessToken = new(POST, API_REFRESH_ACCESS_TOKEN, Client, "Client/ReloadToken", OwnScheme);
    public static readonly Endpoint<object> RegisterPushNotifcation = new(POST, API_REGISTER_PUSH, Client, "Client/UpdateThirdPartyInfo");
    /// <summary>
    /// Logs in, yet has no FunctionKey, so Prepare still adds an Authorization header: the token
    /// given to Send or, without one, the player's present token or the stored one.
    /// </summary>
    public static readonly Endpoint<LoginResult> LoginWithCustomId = new(POST, API_LOGIN_CUSTOM_ID, Client, "Client/LoginWithCustomID");
    /// <summary>
    /// With FunctionKey the header x-functions-key takes the place of Authorization, so a token
    /// handed to Send has no effect on this row. OwnScheme changes only the scheme, from the fixed
    /// https to the prefix of the gateway's setting; the host is still the gateway's current one.
    /// </summary>
    public static readonly Endpoint<SendMailResponseData> SendMailOTP = new(POST, API_SEND_OTP, Auth, "send-otp", OwnScheme | FunctionKey, "email");
    public static readonly Endpoint<LoginResult> VerifyCodeOTP = new(POST, API_LOGIN_WITH_OTP, Auth, "login-with-otp", OwnScheme | FunctionKey, "email", "otp");
    /// <summary>
    /// The session ticket travels as a value in the body, since a row with FunctionKey carries no
    /// token in its header.
    /// </summary>
    public static readonly Endpoint<LoginResult> RefreshAccessTokenForEmail = new(POST, API_REFRESH_TOKEN, Auth, "refresh-token", OwnScheme | FunctionKey, "SessionTicket");
    /// <summary>
    /// Unlike the mail log-in rows above, this one and ConfirmLinkEmail go out with the player's
    /// token and no function key, so they need somebody signed in. Adding FunctionKey would drop
    /// the token from the request.
    /// </summary>
    public static readonly Endpoint<object> LinkEmail = new(POST, API_LINK_EMAIL, Player, "auth/link-email", "email");
    public static readonly Endpoint<object> ConfirmLinkEmail = new(POST, API_CONFIRM_LINK_EMAIL, Player, "auth/confirm-link-email", "email", "otp");
    public static readonly Endpoint<object> Logout = new(POST, API_LOG_OUT, Auth, "logout");
    public static readonly Endpoint<object> DeleteAccount = new(POST, API_DELETE_ACCOUNT, Player, "player/delete-account");
    /// <summary>
    /// RequestRestoreAccount fills the key with the user_id from the details of the deletion
    /// notice. The row isn't Quiet, so a failure the player has asked for goes to OnFailure before
    /// the task completes; that is why RequestRestoreAccount can simply return when it sees an
    /// error.
    /// </summary>
    public static readonly Endpoint<object> RestoreAccount = new(POST, API_RESTORE_ACCOUNT, Player, "player/restore-account", "player_id");
    public static readonly Endpoint<UserAccountInfo> GetAccountInfo = new(POST, API_GET_ACCOUNT_INFO, Client, "Client/GetAccountInfo", "PlayFabId");
    public static readonly Endpoint<CheckLogInMulDeviceResponse> CheckLoginMultipleDevices = new(POST, API_CHECK_LOGIN_MULTIPLE_DEVICES, Player, "auth/check-login-mul-device");
    public static readonly Endpoint<object> UpdateUserCountryCode = new(POST, API_UPDATE_COUNTRY_CODE, Client, "Client/UpdateUserCountryCode", Sets, "new_country_code");
    public static readonly Endpoint<object> UpdateUserCountryCodeForThaiApp = new(POST, API_UPDATE_COUNTRY_CODE_FOR_THAI_APP, Client, "Client/UpdateUserCountryCodeForThaiApp", Sets, "new_country_code");

    // What players show and give each other
    public static readonly Endpoint<EquipResponse> SendGift = new(POST, API_SEND_GIFT, Player, "inventory/send-gift");
    /// <summary>
    /// Upload swaps the gateway's host for uploadAvatarHost from the player's client setting, so
    /// that setting must be there before Prepare runs. The scheme is https, as OwnScheme is
    /// missing, and the gateway's suffix still applies. With no keys listed, Call could send only
    /// an empty JSON body; content of another kind needs the Send that takes a finished request.
    /// </summary>
    public static readonly Endpoint<object> UploadCustomAvatar = new(POST, API_UPLOAD_AVATAR, Api, "file-upload", Upload);
    public static readonly Endpoint<object> ApplyAvatarForValidate = new(POST, API_VALIDATE_AVATAR, Api, "avatar/", Sets, "path");
    public static readonly Endpoint<object> ChangeAvatar = new(POST, API_UPDATE_AVATAR, Player, "player/update-avatar", Sets, "avatar_id", "path");
    public static readonly Endpoint<GetPlayerCombinedInfoResult> GetPlayerCombinedInfo = new(POST, API_GET_PLAYER_COMBINED_INFO, Client, "Client/GetPlayerCombinedInfo");
    /// <summary>
    /// Call walks the values, not the keys. Given one value it sends Keys alone and leaves
    /// PlayFabId out without complaint; given a third value other than LeftOut it reaches past the
    /// end of the key list and throws.
    /// </summary>
    public static readonly Endpoint<GetUserDataResult> GetuserReadOnlyData = new(POST, API_GET_USER_READ_ONLY_DATA, Client, "Client/GetUserReadOnlyData", "Keys", "PlayFabId");
    public static readonly Endpoint<UpdatePlayerInfoAfterCreatedResult> UpdateDisplayNameAfterCreated = new(POST, API_UPDATE_DISPLAY_NAME_AFTER_CREATED, Client, "Client/UpdateUserTitleDisplayName", "DisplayName");
    public static readonly Endpoint<object> UpdateGenderAfterCreated = new(POST, API_UPDATE_GENDER_AFTER_CREATED, Client, "Client/UpdateUserData", Sets, "Gender");
    public static readonly Endpoint<object> ChangeNickname = new(POST, API_CHANGE_NICKNAME, Player, "player/update-nickname", "new_nickname");
    public static readonly Endpoint<object> ChangeUsername = new(POST, API_CHANGE_USER_NAME, Player, "player/change-display-name", Sets, "new_user_name");
    public static readonly Endpoint<object> UpdateUserPublisherData = new(POST, API_UPDATE_PUBLISHER_DATA, Client, "Client/UpdateUserPublisherData", OwnScheme | Sets, "Data", "Permission");
    public static readonly Endpoint<GetUserDataResult> GetUserPublisherData = new(POST, API_GET_PUBLISHER_DATA, Client, "Client/GetUserPublisherData", OwnScheme, "Keys", "PlayFabId");
    /// <summary>
    /// Quiet makes Send pass over OnFailure altogether, even for special errors such as a ban,
    /// which otherwise get through when the player has asked for nothing. Whoever uses this row has
    /// to look at HasError and deal with each case.
    /// </summary>
    public static readonly Endpoint<UpdatePlayerInfoAfterCreatedResult> UpdateNewPlayerInfo = new(POST, API_UPDATE_NEW_PLAYER_INFO, Client, "Client/UpdateNewPlayerInfo", Quiet, "DisplayName", "Gender", "lsFemaleSkin", "lsMaleSkin");
    public static readonly Endpoint<object> WritePlayerEvent = new(POST, API_WRITE_PLAYER_EVENT, Client, "Client/WritePlayerEvent", Sets, "EventName", "Body");
    public static readonly Endpoint<object> GetReadOnlyData = new(POST, API_GET_READ_ONLY_DATA, Player, "player/read-only-data", "keys", "scope");
    public static readonly Endpoint<PlayerAttractiveGiftCollection> GetPlayerAttractiveGiftCollection = new(POST, API_GET_ATTRACTIVE_GIFT_COLLECTION, Api, "pf/player/get_attractive_gift", "player_id");
    /// <summary>
    /// Eight values go by position, so one that doesn't apply must be replaced by LeftOut and not
    /// dropped from the list. Without a placeholder for match_id, the value meant for
    /// is_player_alive would be sent as match_id, and is_target_player_alive would be missing.
    /// </summary>
    public static readonly Endpoint<SendAttractiveGiftResponse> SendAttractiveGift = new(POST, API_SEND_ATTRACTIVE_GIFT, Api, "pf/player/send_attractive_gift", "target_player_id", "gift_id", "quantity", "is_anonymous", "target_type", "match_id", "is_player_alive", "is_target_player_alive");

    // Mail and reports
    public static readonly Endpoint<object> SendReport = new(POST, API_SEND_REPORT, Api, "denounce", OwnScheme, "target_id", "denounce_id", "match_id", "ticket_name", "second_target_id", "other_reason_message");
    public static readonly Endpoint<DailyReportResponse> GetReportTicket = new(GET, API_GET_REPORT_TICKET, Api, "denounce/ticket-data", OwnScheme);
    public static readonly Endpoint<BanRemainTime> SendParoleRequest = new(POST, API_SEND_PAROLE, Api, "pardon/", OwnScheme, "matchType", "gem");
    /// <summary>
    /// A GET puts its values into the query. The values "en", 0 and 20 give
    /// ?language_server=en&amp;page_index=0&amp;page_size=20, escaped and written in the invariant
    /// culture. A null still sends its key, as "page_index=" with nothing after it; only LeftOut
    /// removes the key.
    /// </summary>
    public static readonly Endpoint<List<MailReportData>> GetReportMail = new(GET, API_GET_REPORT_MAIL, Api, "denounce/mail", OwnScheme, "language_server", "page_index", "page_size");
    /// <summary>
    /// Shares its path with GetReportMail and is told apart by the verb alone. Send treats a DELETE
    /// like a GET and writes parameters into the query, but no keys are named here, so a caller
    /// with something to pass must bring its own dictionary.
    /// </summary>
    public static readonly Endpoint<object> DeleteMail = new(DELETE, API_DELETE_REPORT_MAIL, Api, "denounce/mail", OwnScheme);
    public static readonly Endpoint<object> GetListMail = new(GET, API_GET_LIST_MAIL, Player, "player/list-mail", "page_index", "page_size");
    public static readonly Endpoint<object> ClaimMail = new(POST, API_CLAIM_GIFT_MAIL, Player, "inventory/claim-gift", "MailId");

    // Friends and search
    public static readonly Endpoint<GetFriendsListResult> GetFriendList = new(POST, API_GET_FRIEND_LIST, Client, "Client/GetFriendsList", "for_friend_leaderboard");
    public static readonly Endpoint<GetFriendsListResult> GetFriendListPaging = new(POST, API_GET_FRIEND_LIST_PAGING, Client, "Client/GetFriendsListPaging", "page_index", "page_size");
    public static readonly Endpoint<object> DoFriendAction = new(POST, API_FRIEND_ACTION, Player, "friend", Sets, "type", "friend_playfab_id", "tie");
    public static readonly Endpoint<object> SearchClanOrPlayer = new(POST, API_SEARCH_CLAN_OR_PLAYER, Client, "search", OwnScheme);

    // Possessions, purchases and adverts
    public static readonly Endpoint<MonthlyCardDataResponse> GetMonthlyCard = new(GET, API_GET_MONTHLY_CARD_END_POINT, Api, "monthly_card/get_list", OwnScheme);
    public static readonly Endpoint<MonthlyCardClaimRewardResponse> ClaimMonthlyCard = new(POST, API_CLAIM_MONTHLY_CARD, Api, "monthly_card/claim", OwnScheme, "ItemId");
    /// <summary>
    /// AtOnce makes AddRequest start the call on the spot. It overtakes whatever is waiting, needs
    /// no run of ExcuteBatch and doesn't count towards maxApiCallPerBatch. The answer takes the
    /// same way back as that of a queued call, so IsBusy covers it too.
    /// </summary>
    public static readonly Endpoint<GetCatalogItemsResult> GetCatalogItems = new(POST, API_GET_CATALOG_ITEMS, Client, "Client/GetCatalogItems", AtOnce, "CatalogVersion");
    public static readonly Endpoint<GetUserInventoryResult> GetUserInventory = new(POST, API_GET_USER_INVENTORY, Client, "Client/GetUserInventory");
    public static readonly Endpoint<EquipSkinResponse> EquipSkin = new(POST, API_EQUIP_SKIN, Player, "inventory/equip-skin", Sets, "Equip");
    public static readonly Endpoint<object> UseFragment = new(POST, API_USE_FRAGMENT, Player, "inventory/fragment", "fragment", "type", "number_time");
    /// <summary>
    /// One row both puts on and takes off, depending on is_remove. Putting item X on, taking it off
    /// and putting it on again makes a third request equal to the first, though it is a new wish;
    /// Sets tells the request so through isSetting.
    /// </summary>
    public static readonly Endpoint<EquipResponse> EquipAccessory = new(POST, API_EQUIP_ACCESSORY, Player, "inventory/equip-frame", Sets, "item_id", "is_remove");
    public static readonly Endpoint<EquipResponse> EquipIngameEffect = new(POST, API_CHANGE_INGAME_EFFECT, Player, "inventory/equip-ingame-effect", Sets, "item_id", "is_remove");
    public static readonly Endpoint<object> BuyItemShopDaily = new(POST, API_BUY_ITEM_IN_SHOP_DAILY, Player, "inventory/shop-daily", Quiet, "item_id");
    public static readonly Endpoint<object> ExchangeDuplicateItems = new(POST, API_EXCHANGE_DUPLICATE_ITEMS, Player, "inventory/exchange-duplicate-items");
    /// <summary>
    /// For tags and charms the two directions are rows of their own instead of one row with
    /// is_remove. Each direction can undo the other, so both rows of a pair need Sets.
    /// </summary>
    public static readonly Endpoint<EquipResponse> EquipProfileTag = new(POST, API_EQUIP_PROFILE_TAG, Player, "inventory/equip-profile-tag", Sets, "profile_tag_id");
    public static readonly Endpoint<EquipResponse> UnequipProfileTag = new(POST, API_UNEQUIP_PROFILE_TAG, Player, "inventory/unequip-profile-tag", Sets, "profile_tag_id");
    public static readonly Endpoint<EquipResponse> EquipCharm = new(POST, API_EQUIP_CHARM, Player, "inventory/equip-charm", Sets, "charm_id");
    public static readonly Endpoint<EquipResponse> UnequipCharm = new(POST, API_UNEQUIP_CHARM, Player, "inventory/unequip-charm", Sets, "charm_id");
    /// <summary>
    /// When an answer without error brings possessions, Send raises PossessionsTold before it
    /// completes the task, so listeners know of the purchase by the time the caller goes on. As the
    /// row is Quiet, a refused purchase is for the caller to explain.
    /// </summary>
    public static readonly Endpoint<GrantedItemsResult> PurchaseListItem = new(POST, API_PURCHASE_ITEM, Client, "Client/PurchaseItem", Quiet, "ls_purchase_request");
    public static readonly Endpoint<ItemInstance> ConsumeItem = new(POST, API_CONSUME_ITEM, Client, "Client/ConsumeItem", "ItemInstanceId", "ConsumeCount");
    public static readonly Endpoint<GrantedItemsResult> UnlockContainerItem = new(POST, API_UNLOCK_CONTAINER_ITEM, Client, "Client/UnlockContainerItem", "ContainerItemId");
    public static readonly Endpoint<GetAdPlacementsResult> GetAdPlacement = new(POST, API_GET_AD_PLACEMENT, Client, "Client/GetAdPlacements", "Identifier");
    public static readonly Endpoint<RewardAdActivityResult> GetAdRewardActivity = new(POST, API_GET_AD_REWARD, Client, "Client/RewardAdActivity", "PlacementId", "RewardId");
    public static readonly Endpoint<object> GetAdRewardMatch = new(POST, API_GET_MATCH_AD_REWARD, Player, "title/ad-reward-match", "RewardType");
    public static readonly Endpoint<ClaimZodiacCollectionResult> ClaimZodiacCollectionReward = new(POST, API_CLAIM_ZODIAC_COLLECTION_ENDPOINT, Api, "pf/inventory/claim-zodiac-collection-reward", "gender");
    public static readonly Endpoint<DiscountEventData> GetDiscountProducts = new(GET, API_DISCOUNT_EVENT_ENDPOINT, Api, "pf/title/get_iap_discount_event", AtOnce);
    public static readonly Endpoint<List<PlayerEventIAPData>> GetEventIAPList = new(GET, API_EVENT_IAP_GET_LIST, Api, "event-iap/get-ongoing-events");
    public static readonly Endpoint<PlayerEventIAPData> GetEventIAPPlayerData = new(GET, API_EVENT_IAP_GET_PLAYER_DATA, Api, "event-iap/get-player-event-data", "event_id");
    public static readonly Endpoint<GrantedItemsResult> ClaimEventIAPReward = new(POST, API_EVENT_IAP_CLAIM_REWARD, Api, "event-iap/claim-free-pack", "event_id", "pack_id");

    /// <summary>
    /// Names no keys, so any parameter has to come through Send in a dictionary or on a request of
    /// the caller's own. Being Quiet, it also leaves every failure to the caller.
    /// </summary>
    public static readonly Endpoint<PurchaseClaim> ClaimPurchase = new(POST, API_CLAIM_PURCHASE, Api, "pf/inventory/claim-purchase", Quiet);
    public static readonly Endpoint<TestStoreData> GetTestStore = new(GET, API_GET_TEST_STORE, Api, "test-store", Quiet);
    public static readonly Endpoint<TestPayment> PayInTestStore = new(POST, API_PAY_IN_TEST_STORE, Api, "test-store/pay", Quiet, "product_id");
    public static readonly Endpoint<object> CloseTestPayment = new(POST, API_CLOSE_TEST_PAYMENT, Api, "test-store/close", Quiet, "receipt");

    // Matches, rooms, ranks and boards
    public static readonly Endpoint<GetMatchResponse> GetMatchmaking = new(GET, API_MATCHMAKING_GET, Api, "mmk");
    /// <summary>
    /// Fleeting has to be said here, because only a GET gets that flag from its verb. A player who
    /// gives up a search and starts another sends the same request but needs a new ticket. The path
    /// "mmk" also serves GetMatchmaking by GET and CancelReconnectMatch by DELETE, so the verb is
    /// part of what tells the three apart.
    /// </summary>
    public static readonly Endpoint<MatchmakingTicketResponse> GetMatchmakingTicket = new(POST, API_MATCHMAKING_POST, Api, "mmk", Quiet | Fleeting);
    public static readonly Endpoint<MatchmakingTicketResponse> GetMatchmakingHeroTicket = new(POST, API_MATCHMAKING_HERO_POST, Api, "mmk/create_ticket_hero", Quiet | Fleeting);
    /// <summary>
    /// match_id goes into the query, as in mmk?match_id=..., since Send writes a JSON body only for
    /// POST. A DELETE doesn't count as only looking either, so without the trait isFleeting would
    /// be false.
    /// </summary>
    public static readonly Endpoint<MatchmakingTicketResponse> CancelReconnectMatch = new(DELETE, API_MATCHMAKING_DELETE, Api, "mmk", Quiet | Fleeting, "match_id");
    public static readonly Endpoint<Rank.FullRankData> GetFullRankData = new(GET, API_GET_RANK_DATA, Api, "rank/active-season", "language_server");
    public static readonly Endpoint<Rank.HistoryMatchRank> GetHistoryRankMatch = new(GET, API_GET_RANK_HISTORY_MATCH, Api, "rank/active-season/player-rank-point-history", "language_server");
    public static readonly Endpoint<Rank.HistorySeason> GetHistoryRankSeason = new(GET, API_GET_RANK_HISTORY_SEASON, Api, "rank/active-season/player-rank-season-history", "language_server", "page_index", "page_size");
    /// <summary>
    /// Prepare tests Rooms before it chooses a host and returns at once with an address made from
    /// the room socket. The gateway's host, prefix and suffix play no part, so adding OwnScheme or
    /// Upload to a Rooms row would change nothing. The header with the player's token is already
    /// set by then.
    /// </summary>
    public static readonly Endpoint<HostPWFData> HostPWFRoom = new(POST, API_HOST_PWF_ROOM, Api, "play-with-friend/create-room", Rooms | Fleeting, "custom_mode_data");
    /// <summary>
    /// Needs no Fleeting, unlike the POST rows for rooms around it: a GET without Takes is flagged
    /// as fleeting in any case, so each look at the list means the rooms of that moment.
    /// </summary>
    public static readonly Endpoint<PWFListRoomData> GetPWFCustomRoomList = new(GET, API_GET_LIST_PWF_ROOM, Api, "play-with-friend/room-list", Rooms, "last_page_cursor", "page_size");
    public static readonly Endpoint<PWFRoomCountData> GetPWFCustomRoomCount = new(GET, API_GET_CUSTOM_MODE_ROOM_COUNT, Api, "play-with-friend/room-count", Rooms);
    public static readonly Endpoint<object> UpdatePWFCustomRoom = new(POST, API_PWF_UPDATE_ROOM, Api, "play-with-friend/update-custom-mode-data", Rooms | Fleeting, "host_id", "custom_mode_data");
    /// <summary>
    /// A null password doesn't drop its key, for Call leaves out only what is LeftOut. A room
    /// without a password therefore takes Given(password), which turns null or an empty string into
    /// LeftOut, if the key isn't to be sent.
    /// </summary>
    public static readonly Endpoint<PWFJoinRoomResponseData> JoinPWFCustomRoom = new(POST, API_PWF_JOIN_ROOM, Api, "play-with-friend/join-with-room-number", Rooms | Fleeting, "target_room_number", "target_room_password");
    public static readonly Endpoint<GetLeaderboardResult> GetLeaderboard = new(POST, API_GET_LEADERBOARD, Client, "Client/GetLeaderboard");
    public static readonly Endpoint<GetLeaderboardResult> GetLeaderboardAroundPlayer = new(POST, API_GET_LEADERBOARD_AROUND_PLAYER, Client, "Client/GetLeaderboardAroundPlayer");
    public static readonly Endpoint<GetListQuestionUnlockVoice> GetListQuestionUnlockVoiceMode = new(GET, API_GET_LIST_QUESTION_VOICE_QUIZ, Api, "question/get_list_question_unlock_voice");
    public static readonly Endpoint<PostListAnswerUnlockVoice> PostListAnswerUnlockVoice = new(POST, API_POST_ANSWER_VOICE_QUIZ, Api, "question/post_answer_unlock_voice", "lsAnswer");
    public static readonly Endpoint<GetQuestionUnlockVoiceSetting> GetQuestionUnlockVoiceSetting = new(GET, API_GET_QUESTION_VOICE_QUIZ_SETTING, Api, "question/get_setting");
    public static readonly Endpoint<List<BasicMatchHistory>> GetBasicMatchHistory = new(GET, API_GET_LIST_MATCH_HISTORY, Api, "match_history/get_list_match_history", "match_mode");
    public static readonly Endpoint<List<StageRecord>> GetListStageRecord = new(GET, API_GET_LIST_STAGE_RECORD, Api, "match_history/get_match_list_stage_record", "match_id");

    // Battle pass, daily rewards and wheels
    public static readonly Endpoint<BattlePassResponse> GetBattlePass = new(POST, API_GET_BATTLE_PASS_END_POINT, Api, "battle_pass", OwnScheme, "season");
    public static readonly Endpoint<List<SeasonData>> GetSeasonBattlePass = new(GET, API_GET_SEASON_BATTLE_PASS_END_POINT, Api, "battle_pass/season", OwnScheme);
    public static readonly Endpoint<BattlePassResponse> ActiveSeasonBattlePass = new(POST, API_ACTIVE_SEASON_BATTLE_PASS_END_POINT, Api, "battle_pass/season/active", OwnScheme | Sets, "season");
    public static readonly Endpoint<BattlePassResponse> ActivePremiumBattlePass = new(POST, API_ACTIVE_PREMIUM_BATTLE_PASS_END_POINT, Api, "battle_pass/premium/active", OwnScheme, "season", "pack_id");
    public static readonly Endpoint<object> LevelUpPurchase = new(POST, API_LEVEL_UP_BATTLE_PASS_END_POINT, Api, "battle_pass/purchase-exp-up-level", OwnScheme, "current_season_bp");
    /// <summary>
    /// The season comes last here but first in ActivePremiumBattlePass. Values passed in that other
    /// order, such as season 12, level 3 and then the type, would ask for the reward of level 12.
    /// </summary>
    public static readonly Endpoint<GrantedItemsResult> ClaimRewardBattlePass = new(POST, API_CLAIM_REWARD_BATTLE_PASS_END_POINT, Api, "battle_pass/claim", OwnScheme, "level", "type", "season");
    public static readonly Endpoint<DailyLoginResponse> GetDailyLogin = new(POST, API_GET_DAILY_LOGIN, Player, "auth/daily-login", AtOnce);
    public static readonly Endpoint<object> ClaimDailyQuest = new(POST, API_CLAIM_DAILY_QUEST, Player, "inventory/claim-daily-quest", "QuestId", "IsBigReward");
    /// <summary>
    /// Has neither Sets nor Fleeting, so Prepare leaves both flags false, as for other POST rows
    /// without traits. Adding one would declare every repeat a new wish, which weighs more for a
    /// call that names a currency than for one that only reads.
    /// </summary>
    public static readonly Endpoint<List<SpinResult>> SpinRoiSpinner = new(POST, API_SPIN, Wheels, "spin", "quantity", "currency_id", "spinner_id");
    public static readonly Endpoint<object> ResetRoiSpinner = new(POST, API_RESET_ROI_SPIN, Wheels, "reset-skin-reward-index", "currency_id", "spinner_id");
    public static readonly Endpoint<RoiSpinnerSetting> GetRoiSpinnerSetting = new(GET, API_GET_ROI_SPIN_SETTING, Wheels, "get-setting", "spinner_id");
    public static readonly Endpoint<PlayerSpinData> GetPlayerSpinData = new(GET, API_GET_PLAYER_SPIN_DATA, Wheels, "player-spin-data", "spinner_id");
    public static readonly Endpoint<EventProgressRewardList> ClaimRoiSpinProgressReward = new(POST, API_CLAIM_ROI_SPIN_PROGRESS_REWARD, Wheels, "claim-spin-progress-reward", "milestone", "spinner_id");
    public static readonly Endpoint<SpinEndgameSetting> GetSpinEndgameSetting = new(GET, API_GET_SPIN_ENDGAME_SETTING, Api, "spin_endgame/get_setting");
    public static readonly Endpoint<SpinEndGamePlayerData> GetSpinEndgamePlayerData = new(GET, API_GET_SPIN_ENDGAME_PLAYER_DATA, Api, "spin_endgame/player-spin-progress-data");
    public static readonly Endpoint<GrantedItemsResult> ClaimSpinEndgameProgressReward = new(POST, API_CLAIM_SPIN_ENDGAME_PROGRESS_DATA, Api, "spin_endgame/claim_progress_reward", "milestone");

    // Events
    public static readonly Endpoint<List<EventMenuData>> GetListEvents = new(GET, API_GET_LIST_EVENT, Api, "events", OwnScheme | AtOnce);
    /// <summary>
    /// The id fills {0} in the path and is not a key, so it has to be given to Send as its id
    /// argument; Call offers no way to pass one. Send hands it to Prepare, which escapes it: "7"
    /// gives events/7, while the default empty id leaves just events/.
    /// </summary>
    public static readonly Endpoint<EventMenuData> GetEventDetails = new(GET, API_GET_EVENT_DETAIL, Api, "events/{0}", OwnScheme);
    /// <summary>
    /// A GET that hands out a reward. By its verb alone Prepare would take it for a mere look and
    /// set isFleeting; Takes prevents that. The id goes into the middle of the path, so "7" gives
    /// events/7/claim-checkin.
    /// </summary>
    public static readonly Endpoint<GrantedItemsResult> ClaimEventCheckinReward = new(GET, API_CLAIM_EVENT_CHECKIN_REWARD, Api, "events/{0}/claim-checkin", OwnScheme | Takes);
    /// <summary>
    /// Reads by POST, so event_id stands in the JSON body and isFleeting stays false.
    /// GetEventBigConfig is a GET and gets the flag from its verb, so the two are not marked alike
    /// though both fetch data.
    /// </summary>
    public static readonly Endpoint<BigEventData> GetEventBig = new(POST, API_GET_EVENT_BIG_ENDPOINT, Api, "event-big/get-event", "event_id");
    public static readonly Endpoint<BigEventShopResponseData> GetEventBigShop = new(POST, API_GET_EVENT_BIG_SHOP_ENDPOINT, Api, "event-big/shop", "event_id");
    public static readonly Endpoint<BigEventConfigData> GetEventBigConfig = new(GET, API_GET_EVENT_BIG_CONFIG_ENDPOINT, Api, "event-big/get-event-config");
    public static readonly Endpoint<BigEventRollResult> RollEventBig = new(POST, API_EVENT_BIG_ROLL_ENDPOINT, Api, "event-big/roll-dice", Quiet, "event_id", "gender");
    public static readonly Endpoint<ExchangeBigEventCurrencyResponse> ExchangeBigEventCurrency = new(POST, API_EVENT_BIG_EXCHANGE_CURRENCY_ENDPOINT, Api, "event-big/purchase-dice", "event_id", "amount");
    public static readonly Endpoint<BigEventClaimProgressResponseData> ClaimBigEventProgress = new(POST, API_EVENT_BIG_CLAIM_PROGRESS_ENDPOINT, Api, "event-big/claim-progress", "event_id", "gender", "round");
    public static readonly Endpoint<List<BigEventConfigData>> GetEventSmallConfig = new(GET, API_GET_EVENT_SMALL_CONFIG_ENDPOINT, Api, "event-small/get-event-config");
    public static readonly Endpoint<SmallEventData> GetEventSmall = new(GET, API_GET_EVENT_SMALL_ENDPOINT, Api, "event-small/get-event");
    public static readonly Endpoint<List<EventProgressRewardData>> ClaimEventSmallCheckin = new(POST, API_EVENT_SMALL_CLAIM_CHECKIN_ENDPOINT, Api, "event-small/claim-checkin", "event_id", "checkin_id");
    public static readonly Endpoint<SmallSpinRewardResponse> SpinEventSmall = new(POST, API_EVENT_SMALL_SPIN_ENDPOINT, Api, "event-small/spin", "event_id", "quantity");
    /// <summary>
    /// The quantity is third here but second in SpinEventSmall. The values of a spin, say an event
    /// and 5, would go through unchecked and send 5 as exchange_id with no quantity at all.
    /// </summary>
    public static readonly Endpoint<SmallEventExchangeRewardResponse> ExchangeEventSmall = new(POST, API_EVENT_SMALL_EXCHANGE_ENDPOINT, Api, "event-small/exchange", "event_id", "exchange_id", "quantity");
    public static readonly Endpoint<PurchaseEventSmallTicketResponse> PurchaseEventSmallTicket = new(POST, API_EVENT_SMALL_PURCHASE_TICKET_ENDPOINT, Api, "event-small/purchase-ticket", "event_id", "amount");
    public static readonly Endpoint<SmallEventShopData> GetEventSmallShop = new(POST, API_EVENT_SMALL_SHOP_ENDPOINT, Api, "event-small/shop", "event_id");
    public static readonly Endpoint<Dictionary<string, NewComerPlayerEventData>> GetNewComerEventData = new(GET, API_GET_NEWCOMER_EVENT_DATA, Newcomers, "get-ongoing-player-event-data");
    public static readonly Endpoint<NewComerPlayerEventSetting> GetNewComerEventSetting = new(GET, API_GET_NEWCOMER_EVENT_SETTING, Newcomers, "get-event-setting", "event_id");
    public static readonly Endpoint<GrantedItemsResult> ClaimNewComerReward = new(POST, API_CLAIM_NEWCOMER_REWARD, Newcomers, "claim-quest-reward", "event_id", "quest_index");
    public static readonly Endpoint<SeasonAttendanceResponse> ClaimSeasonAttendance = new(POST, API_CLAIM_SEASON_ATTENDANCE, Api, "event-season/claim-attendance", "season");

    // Clans
    public static readonly Endpoint<GetClanData> GetMyClanData = new(GET, API_GET_CLAN_DATA, Api, "pf/clan/my-clan-info", Quiet);
    /// <summary>
    /// Without keys the caller builds the dictionary and so decides which fields go out. Any value
    /// given through Call would throw, as there is no key to pair it with.
    /// </summary>
    public static readonly Endpoint<CreateClanData> UpdateClan = new(POST, API_UPDATE_GROUP, Api, "pf/clan/group-update", Sets);
    public static readonly Endpoint<JoinClanRes> JoinClan = new(POST, API_REQUEST_JOIN_CLAN, Api, "pf/clan/join", Sets);
    public static readonly Endpoint<ClanApplicationResponse> GetClanApplications = new(GET, API_GET_GROUP_APPLICATION_ENDPOINT, Api, "pf/clan/Group/Applications", Quiet);
    public static readonly Endpoint<ClanMembersResponse> GetClanMembers = new(GET, API_GET_GROUP_MEMBERS_ENDPOINT, Api, "pf/clan/Group/PlayerInfo", "clan_id");
    public static readonly Endpoint<GroupDetailResponse> GetGroupDetail = new(POST, API_GET_CLAN_DETAIL, Api, "pf/clan/Group/GroupDetail");
    /// <summary>
    /// Has the same verb and path as GetGroupDetail; only the code and the type of the answer
    /// differ. If the path changes, both rows must change together.
    /// </summary>
    public static readonly Endpoint<Clan> GetOtherClan = new(POST, API_GET_CLAN_OTHER_INFO, Api, "pf/clan/Group/GroupDetail");
    public static readonly Endpoint<object> PostClanNews = new(POST, API_NEWS_CLAN, Api, "pf/clan/Group/News", Sets, "content");
    public static readonly Endpoint<ClanLevelSettingsResponse> GetClanLevelSettings = new(GET, API_CLAN_LEVEL_SETTINGS, Api, "pf/clan/Group/LevelSettings");
    public static readonly Endpoint<ClanShopSkinResponse> GetShopClan = new(GET, API_GET_SHOP_CLAN, Api, "pf/clan/Group/Shop");
    public static readonly Endpoint<List<string>> BuyClanShopItem = new(POST, API_BUY_CLAN_SKIN, Api, "pf/clan/buy-skin-clan", "item_id");
    /// <summary>
    /// EntityToken is an ordinary value in the body and doesn't replace the Authorization header,
    /// which Prepare adds as usual. GetClanHistoryFundPaging has no such key, so its first value is
    /// the page.
    /// </summary>
    public static readonly Endpoint<FundHistoryData> GetClanHistoryFund = new(POST, API_GET_CLAN_HISTORY_FUND, Api, "pf/clan/history-fund", "EntityToken");
    public static readonly Endpoint<FundHistoryData> GetClanHistoryFundPaging = new(POST, API_GET_CLAN_HISTORY_FUND_PAGING, Api, "pf/clan/history-fund-paging", "page_index", "page_size");
    public static readonly Endpoint<object> SendClanGift = new(POST, API_SEND_GIFT_TO_CLAN, Api, "pf/clan/sent-clan-gift", "gift_id");
    public static readonly Endpoint<object> SendClanGiftToMember = new(POST, API_CLAN_SEND_GIFT_TO_MEMBERS, Api, "pf/clan/sent-gift-to-members", "gift_id", "message");
    /// <summary>
    /// clan_id stands between the item and is_remove, whereas EquipAccessory has is_remove right
    /// after the item. A flag passed second would be sent as the clan's id.
    /// </summary>
    public static readonly Endpoint<object> ChangeClanAccessory = new(POST, API_CLAN_CHANGE_ACCESSORY, Api, "pf/clan/change-item", Sets, "item_id", "clan_id", "is_remove");
    public static readonly Endpoint<object> ChangeBadgeDescription = new(POST, API_CLAN_CHANGE_BADGE_DESCRIPTION, Api, "pf/clan/change-badge-description", Sets, "badge_id", "description");
    public static readonly Endpoint<object> DonateToClan = new(POST, API_DONATE_TO_CLAN, Api, "pf/clan/donate", "EntityToken", "gem");
    public static readonly Endpoint<object> ClaimClanQuest = new(POST, API_CLAN_CLAIM_QUEST, Api, "pf/clan/claim-quest", "quest_id", "clan_id");
    public static readonly Endpoint<object> ClaimClanQuestV2 = new(POST, API_CLAN_CLAIM_QUEST_V2, Api, "pf/clan/claim-quest-v2", "quest_id", "clan_id");
    public static readonly Endpoint<object> ClaimDailyQuestProgressReward = new(POST, API_CLAN_CLAIM_DAILY_QUEST_PROGRESS_V2, Api, "pf/clan/claim-progress-reward-v2", "reward_id");
    public static readonly Endpoint<GetMyClanDailyQuestResponse> GetMyClanDailyQuest = new(GET, API_GET_MY_CLAN_QUEST_V2, Api, "pf/clan/my-clan-quest");
    public static readonly Endpoint<ClanSpinResponse> PlayClanSpin = new(POST, API_CLAN_SPIN, Api, "pf/clan/spin", "quantity", "clan_id");
    public static readonly Endpoint<ClanSpinV2Setting> GetClanSpinSetting = new(GET, API_GET_CLAN_SPIN_SETTING, Api, "pf/clan/get-spin-info");
    public static readonly Endpoint<ClanInventory> GetClanInventory = new(GET, API_GET_CLAN_INVENTORY, Api, "pf/clan/get-clan-inventory");
    public static readonly Endpoint<object> ExecuteClanBackground = new(POST, API_EXECUTE_CLAN_IMAGE, Api, "pf/clan/Group/ExecuteImage", Sets, "path");
    public static readonly Endpoint<object> ExcuteClanAvatar = new(POST, API_CLAN_EXCUTE_CLAN_AVATAR, Api, "pf/clan/Group/ExecuteAvatarImage", Sets, "path");
    /// <summary>
    /// The path comes before avatar_id, the reverse of ChangeAvatar for players. Values copied from
    /// there would arrive under each other's names.
    /// </summary>
    public static readonly Endpoint<object> ChangeClanAvatar = new(POST, API_CLAN_CHANGE_AVATAR, Api, "pf/clan/change-clan-avatar", Sets, "path", "avatar_id");
    public static readonly Endpoint<object> ApproveClanApplication = new(POST, API_CLAN_APPROVE_APPLICATION, Api, "pf/clan/accept-group-application", "EntityToken", "target_player_id", "clan_id");
    /// <summary>
    /// The player is the first value here but the second in ApproveClanApplication, which begins
    /// with EntityToken. An operation that chooses between the two rows can't pass both the same
    /// list.
    /// </summary>
    public static readonly Endpoint<object> DeclineClanApplication = new(POST, API_CLAN_DECLINE_APPLICATION, Api, "pf/clan/Group/RemoveGroupApplication", "target_player_id", "clan_id");
    public static readonly Endpoint<object> ChangeClanMemberRole = new(POST, API_CLAN_CHANGE_MEMBER_ROLE, Api, "pf/clan/Group/ChangeMemberRole", Sets, "target_member_id", "clan_id", "destination_role_id");
    /// <summary>
    /// A value that is a list can travel only in the JSON body of a POST. In the query of a GET or
    /// DELETE, Convert.ToString would write the name of the list's type instead of its members.
    /// </summary>
    public static readonly Endpoint<object> RemoveClanMember = new(POST, API_CLAN_REMOVE_MEMBER, Api, "pf/clan/Group/RemoveMembers", "ls_member_id", "clan_id");
    /// <summary>
    /// Carries Sets like JoinClan, because each undoes the other: after joining, leaving and
    /// joining again, leaving once more is a new wish although the request looks the same.
    /// </summary>
    public static readonly Endpoint<object> LeaveClan = new(POST, API_LEAVE_CLAN, Api, "pf/clan/leave", Sets);
    public static readonly Endpoint<object> IncreaseClanLevel = new(POST, API_CLAN_LEVEL_UP, Api, "pf/clan/level-up", "EntityToken");

    // Couples
    public static readonly Endpoint<List<CoupleRequestData>> GetCoupleRequests = new(GET, API_GET_COUPLE_REQUESTS, Api, "pf/couple/get-requests", OwnScheme, "request_type");
    /// <summary>
    /// A proposal can be withdrawn and made again with the same eva_user_id and ring_id. Both this
    /// row and CancelCoupleRequest carry Sets, so neither step of that round passes for a mere
    /// repeat.
    /// </summary>
    public static readonly Endpoint<object> SendCoupleRequest = new(POST, API_SEND_COUPLE_REQUEST, Api, "pf/couple/send-proposal", OwnScheme | Sets, "eva_user_id", "ring_id");
    public static readonly Endpoint<CoupleProfileData> AcceptCoupleRequest = new(POST, API_ACCEPT_COUPLE_REQUEST, Api, "pf/couple/accept-proposal", OwnScheme, "request_proposal_id");
    public static readonly Endpoint<object> DeclineCoupleRequest = new(POST, API_DECLINE_COUPLE_REQUEST, Api, "pf/couple/reject-proposal", OwnScheme, "request_proposal_id");
    public static readonly Endpoint<object> CancelCoupleRequest = new(POST, API_CANCEL_COUPLE_REQUEST, Api, "pf/couple/cancel-proposal", OwnScheme | Sets, "request_proposal_id");
    public static readonly Endpoint<CoupleProfileData> GetCoupleData = new(GET, API_GET_COUPLE_DATA, Api, "pf/couple/get-couple", OwnScheme, "couple_id");
    public static readonly Endpoint<object> ChangeCoupleInfo = new(POST, API_CHANGE_COUPLE_INFO, Api, "pf/couple/change-info", OwnScheme | Sets, "info_type", "new_info");
    public static readonly Endpoint<List<NewCoupleData>> GetNewCouples = new(GET, API_GET_NEW_COUPLES, Api, "pf/couple/get-new-couples", OwnScheme);
    public static readonly Endpoint<CoupleGiftCollectionData> GetCoupleGiftCollection = new(GET, API_GET_COUPLE_GIFT_COLLECTION, Api, "pf/couple/get-couple-gift-collection", OwnScheme, "couple_id");
    public static readonly Endpoint<object> ClaimCoupleDailyQuest = new(POST, API_CLAIM_COUPLE_DAILY_QUEST, Api, "pf/couple/claim-daily-quest", OwnScheme, "quest_id", "couple_id");
    public static readonly Endpoint<PlayerCoupleDailyData> GetCoupleDailyData = new(GET, API_GET_COUPLE_DAILY_QUEST, Api, "pf/couple/get-daily-data", OwnScheme);
    /// <summary>
    /// Sending a divorce and accepting a mediation both name only couple_id and can follow each
    /// other more than once for the same couple, so both carry Sets.
    /// </summary>
    public static readonly Endpoint<CoupleProfileData> SendCoupleDivorceRequest = new(POST, API_SEND_COUPLE_DIVORCE_REQUEST, Api, "pf/couple/send-divorce", OwnScheme | Sets, "couple_id");
    public static readonly Endpoint<CoupleRequestData> SendCoupleMediationRequest = new(POST, API_SEND_COUPLE_MEDIATION_REQUEST, Api, "pf/couple/send-mediation", OwnScheme, "couple_id");
    public static readonly Endpoint<object> AcceptCoupleMediationRequest = new(POST, API_ACCEPT_COUPLE_MEDIATION_REQUEST, Api, "pf/couple/accept-mediation", OwnScheme | Sets, "couple_id");

    // What the service tells everybody
    public static readonly Endpoint<Dictionary<string, string>> GetTitleData = new(POST, API_GET_TITLE_DATA, Client, "Client/GetTitleData", "Keys");
    /// <summary>
    /// Traits are single bits and add up: OwnScheme | AtOnce is 1 | 2 = 3. Is(AtOnce) finds 3 &amp;
    /// 2 = 2 and the call skips the queue; Is(Quiet) finds 3 &amp; 4 = 0, so a failure is still
    /// told.
    /// </summary>
    public static readonly Endpoint<TitleNewsData> GetTitleNews = new(POST, API_GET_TITLE_NEW, Client, "Client/GetTitleNewsAll", OwnScheme | AtOnce);
    /// <summary>
    /// Has no AtOnce, unlike the title news and the themes beside it, so it waits for its batch and
    /// may start after calls that were made later.
    /// </summary>
    public static readonly Endpoint<List<MaintainNews>> GetMaintainNews = new(GET, API_MAINTAIN_NOTICE_ENDPOINT, Player, "title/maintenance_notice");
    public static readonly Endpoint<List<ThemeConfig>> GetThemeData = new(GET, API_GET_THEME_ENDPOINT, Api, "events/get-all-theme-ui", OwnScheme | AtOnce);
    /// <summary>
    /// Without a trait after the action, the shorter constructor applies and fills in
    /// CallTraits.None: https, the gateway, the player's token and the queue. A string in that
    /// place would start the list of keys, so traits must come before any key.
    /// </summary>
    public static readonly Endpoint<List<AnnouncementData>> GetAnounments = new(GET, API_GET_ANNOUNCEMNT, Api, "announcement");
}
