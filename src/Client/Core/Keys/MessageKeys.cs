/*
 * Holds the texts that the client compares with or looks up in push messages, rooms of friends and
 * the match search, where fields such as "Title" and codes such as "player_invite_friend" share
 * one class.
 */
namespace Duskhollow;

/// <summary>Fields and codes of push messages.</summary>
public static class NotificationKey
{
    public const string InviteFriend = "player_invite_friend";
    public const string Code = "Code";
    public const string Title = "Title";
    public const string Message = "Message";
    public const string ReportMail = "player_report_mail";
    public const string MessageInfo = "default";
    public const string To = "To";
    /// <summary>
    /// Name and text are spelled differently; only the text is compared, so changing a letter of it
    /// would leave the code unrecognised.
    /// </summary>
    public const string ReciveGift = "player_recevied_gift";
    public const string From = "From";
    public const string DisplayName = "DisplayName";
    public const string NickName = "NickName";
    public const string ReceiveBattlePass = "player_recevied_battle_pass";
    public const string ImageUrl = "Image";
    public const string ReceiveAttractiveGift = "player_recevied_attractive_gift";
    public const string LateReward = "player_late_reward";
    public const string AdditionalData = "AdditionalData";
}

/// <summary>Keys of a room of friends.</summary>
public static class PlayfabPlayWithFriend
{
    public const string ConnectionString = "ConnectionString";
    public const string LobbyID = "LobbyID";
    /// <summary>
    /// The text is plural, "FriendIds", though the name is singular.
    /// </summary>
    public const string FriendId = "FriendIds";
    public const string NetworkId = "NetworkId";
}

/// <summary>Queues and states of the match search.</summary>
public static class PlayFabMatchmakingKey
{
    public const string QUEUE_QUICK_MATCH = "Quick";
    public const string QUEUE_RANK_MATCH = "Rank";
    /// <summary>
    /// Equal to QUEUE_QUICK_MATCH: by the text alone, a test search can't be told from a quick one.
    /// </summary>
    public const string QUEUE_TEST_MATCH = "Quick";
    public const string STATUS_MATCH_FOUND = "Matched";
    public const string STATUS_MATCH_CANCEL = "Canceled";
}
