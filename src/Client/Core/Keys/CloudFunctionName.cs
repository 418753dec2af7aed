/*
 * Names the remote functions that the client can call, the arguments that go with them, and the
 * events written down for a player. Functions and arguments stand in one class without a mark in
 * the type system: a plain string is all that a caller gets, so nothing stops an argument's name
 * from being passed where a function's name belongs. The text is what the service sees; the
 * constant's name can be changed freely in the client.
 */
namespace Duskhollow;

/// <summary>Names of the functions of the game service and of their arguments.</summary>
public static class CloudFunctionName
{
    /// <summary>
    /// The function itself; the next constant, "new_user_name", names its argument, so the two are
    /// used as a pair.
    /// </summary>
    public const string ChangeUserNameHead = "ChangeUserName";
    public const string ChangeUserNameBody = "new_user_name";
    public const string GetPlayerClanInfoName = "GetPlayerClanInfo";
    public const string PlayFabIdName = "PlayFabId";
    public const string LinkEmail = "LinkEmail";
    public const string ConfirmLinkEmail = "ConfirmLinkEmail";
    public const string UserUpgradeFragment = "UserUpgradeFragment";
    public const string EquipSkin = "EquipSkin";
    public const string EquipFrame = "EquipFrame";
    /// <summary>
    /// Several names for clans differ from their texts: UpdateClan is "GroupUpdate", GetLedgerClan
    /// is "GetHistoryFund" and OtherClanMembers is "ListGroupMembers". To follow a call to the
    /// service, search for the text.
    /// </summary>
    public const string UpdateClan = "GroupUpdate";
    public const string GetClanInfo = "GetMyClanInfo";
    public const string JoinClan = "JoinClan";
    public const string GetLedgerClan = "GetHistoryFund";
    public const string DonateClan = "DonateClan";
    public const string AcceptClanRequest = "AcceptGroupApplication";
    public const string GetClanMemberInfo = "GetDetailMember";
    public const string LevelUpClan = "LevelUpClan";
    public const string UserRevokeItem = "UserRevokeItem";
    public const string CheckLogInMulDevice = "CheckLogInMulDevice";
    public const string DailyLogin = "DailyLogin";
    public const string OtherClanMembers = "ListGroupMembers";
    public const string ClaimClanQuest = "ClaimQuest";
    public const string PurchaseDailyShop = "PurchaseDailyShop";
    public const string ExchangeDuplicateItems = "ExchangeDuplicateItems";
    public const string BuySkinClan = "BuySkinClan";
    /// <summary>
    /// SocketChatToken below has the same text, so both reach the same function. A new text has to
    /// go into both, and the two can't be cases of one switch.
    /// </summary>
    public const string GetAccessTokenSocket = "AskForDKVSocketIO";
    public const string GetReadOnlyData = "GetReadOnlyData";
    /// <summary>
    /// Ends in a capital "ID", while MailId and QuestId end in "Id"; the spelling can't be inferred
    /// from one argument to the next.
    /// </summary>
    public const string ItemIdName = "ItemID";
    public const string MessageName = "Message";
    public const string GetMailName = "ListMail";
    public const string SendGiftName = "SendGift";
    public const string ClaimMailName = "ClaimGift";
    public const string MailIdName = "MailId";
    public const string DeleteMailName = "DeleteMail";
    public const string SenderName = "SenderName";
    public const string ReasonReportName = "reasonReport";
    public const string SendReportMailName = "sendReportMail";
    public const string MatchId = "matchId";
    public const string MatchShortCode = "matchShortCode";
    public const string Reason = "reason";
    public const string Ticket = "ticket";
    public const string Desc = "desc";
    public const string GiftTypeName = "Type";
    public const string ClaimSpinProgressReward = "ClaimSpinProgressReward";
    public const string StartSpin = "PlayDragonSpin";
    public const string InviteFriendLobby = "InviteFriendLobby";
    public const string FuncFriend = "FuncFriend";
    public const string AskForMatch = "AskForMatch";
    public const string OnPlayerLeaveMatchLobby = "OnPlayerLeaveMatchLobby";
    public const string AdRewardMatch = "Ad_Reward_Match";
    public const string RewardAdsType = "RewardType";
    public const string Goldx2 = "ad_gold";
    public const string Expx2 = "ad_exp";
    public const string ClaimDailyQuest = "ClaimDailyQuest";
    public const string QuestId = "QuestId";
    public const string IsBigReward = "IsBigReward";
    public const string SocketChatToken = "AskForDKVSocketIO";
    public const string SpinEvent = "PlayEventSpin";
    public const string EventId = "EventId";
    public const string Quantity = "Quantity";
    public const string Gender = "Gender";
    public const string PlayerPresence = "PlayerPresence";
}

/// <summary>Names of the events that the game service writes down for a player.</summary>
public static class WriteEventName
{
    public const string PlayerActionEvent = "PlayerActionEvent";
    /// <summary>
    /// Here nameof would give "ReadyMatch" and not "ready_match", so the constant itself has to be
    /// used.
    /// </summary>
    public const string ReadyMatch = "ready_match";
    public const string ClientFocusChange = "ClientFocusChange";
    public const string State = "State";
}
