namespace Duskhollow;

/// <summary>Lines of one kind in a row; those of other players also have one speaker.</summary>
public sealed class MessageLogViewData(InGameLogChatType type)
{
    private readonly List<MessageLogInGame> lsMessage = [];

    /// <summary>A group of one line.</summary>
    public MessageLogViewData(MessageLogInGame line)
        : this(line.typeChatLog) => Add(line);

    public InGameLogChatType ChatType => type;

    /// <summary>Oldest first.</summary>
    public IReadOnlyList<MessageLogInGame> LsMessage => lsMessage;

    /// <summary>Who speaks; empty without lines.</summary>
    public string Id => lsMessage.Count > 0 ? lsMessage[0].playerId : "";

    /// <summary>Whether a line belongs to the group. What somebody says in secret never stands below their name.</summary>
    public bool Takes(MessageLogInGame line) =>
        line.typeChatLog == type && (type != InGameLogChatType.other || (line.playerId == Id && line.isHideSeat == lsMessage[0].isHideSeat));

    public void Add(MessageLogInGame line) => lsMessage.Add(line);
}

/// <summary>Lines from before the player came back into the match.</summary>
public sealed record ChatRecoverSignal(List<MessageLogInGame> lsMessage);
