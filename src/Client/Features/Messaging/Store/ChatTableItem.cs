using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A message of a chat as it is kept on this machine. It belongs to the player who has read it here.</summary>
public abstract class ChatTableItem : BaseEntity
{
    // players who share a machine also share rooms
    public override string id
    {
        get => $"{databaseOwnerId}_{msgChatId}";
        set { }
    }

    /// <summary>The message's own id.</summary>
    public string msgChatId { get; set; } = "";
    public string databaseOwnerId { get; set; } = "";
    public DateTime time { get; set; }

    /// <summary>What was written, as it arrived.</summary>
    public string message { get; set; } = "";
    public string senderId { get; set; } = "";
    public string senderName { get; set; } = "";
    public string senderAvatarPath { get; set; } = "";
    public int clanRoleId { get; set; }
    public string clanId { get; set; } = "";
    public string friendId { get; set; } = "";

    /// <summary>The message as the chats show it.</summary>
    public ChatMessageData ConvertTableItemToChatMessage(RoomType category) => new()
    {
        id = msgChatId,
        time = time,
        content = message,
        playerId = senderId,
        displayName = senderName,
        avatar = senderAvatarPath,
        clanRole = (ClanRole)clanRoleId,
        clanId = clanId,
        friendId = friendId,
        messageCategory = category,
    };
}

public sealed class FriendChatTableItem : ChatTableItem;

public sealed class ClanChatTableItem : ChatTableItem;

public sealed class GlobalChatTableItem : ChatTableItem;
