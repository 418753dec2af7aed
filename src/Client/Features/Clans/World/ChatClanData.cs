namespace Duskhollow;

/// <summary>A line of the clan's chat: what somebody says, or something that has happened in the clan.</summary>
public sealed class ChatClanData
{
    public string? msgId { get; set; }
    public string idPlayer { get; set; } = "";

    /// <summary>Who speaks, or whom the news is about.</summary>
    public string displayName { get; set; } = "";

    /// <summary>Who was sent away, when somebody was.</summary>
    public string displayNameKick { get; set; } = "";

    public string? avatar { get; set; }
    public ClanRole clanRole { get; set; } = ClanRole.Member;
    public DateTime dateTime { get; set; } = DateTime.Now;
    public string message { get; set; } = "";
    public bool isNewMessage { get; set; }
    public float height { get; set; }
    public RowChatClanType rowChatClanType { get; set; } = RowChatClanType.Other;
}

public enum RowChatClanType
{
    Me = 1,
    Other = 2,
    RequestJoin = 3,
    Join = 4,
    Leave = 5,
    Kick = 6,
    RoleChange = 7,
    ClanLevelUp = 8,
    UpdateQuestProgress = 9,
    ClanInfoChange = 10,
    NormalClanGameInfoChange = 11,
    BetaClanGameInfoChange = 12,
    MicUpdated = 13,
}
