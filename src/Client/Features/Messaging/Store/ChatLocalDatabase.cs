namespace Duskhollow;

/// <summary>Keeps the messages of one kind of rooms on this machine.</summary>
public abstract class ChatLocalDatabase
{
    /// <summary>The store for a kind of rooms; those who wait for a match have none.</summary>
    public static ChatLocalDatabase? Of(RoomType room)
    {
        var database = GameInstaller.Instance.GetManager<DatabaseController>().GetCurrentDatabaseContext();
        return room switch
        {
            RoomType.Friend => new ChatLocalDatabase<FriendChatTableItem>(database),
            RoomType.Clan => new ChatLocalDatabase<ClanChatTableItem>(database),
            RoomType.Global => new ChatLocalDatabase<GlobalChatTableItem>(database),
            _ => null,
        };
    }

    /// <summary>The newest messages that are older than a moment, newest first.</summary>
    /// <param name="dictItemQuery">Fields of the stored messages and the values that they must have.</param>
    public abstract List<ChatMessageData> FindOlderChatMessage(RoomType category, DateTime? startDateTime, IReadOnlyDictionary<string, string> dictItemQuery, int pageSize);

    /// <summary>Keeps messages for a player. One that is there already stays one.</summary>
    public abstract void SaveChatMessage(string databaseOwnerId, IReadOnlyList<ChatMessageData> lsChatMessageData);
}

/// <inheritdoc/>
public sealed class ChatLocalDatabase<T>(DocumentDbContext database) : ChatLocalDatabase
    where T : ChatTableItem, new()
{
    public override List<ChatMessageData> FindOlderChatMessage(RoomType category, DateTime? startDateTime, IReadOnlyDictionary<string, string> dictItemQuery, int pageSize)
    {
        var conditions = dictItemQuery.Keys.Select(static key => key + " = ?").ToList();
        var values = dictItemQuery.Values.ToList<object>();
        if (startDateTime is { } start)
        {
            conditions.Add("time < ?");
            values.Add(start);
        }

        var rows = database.Find<T>(string.Join(" AND ", conditions), values, "time", pageSize);
        return rows.ConvertAll(row => row.ConvertTableItemToChatMessage(category));
    }

    public override void SaveChatMessage(string databaseOwnerId, IReadOnlyList<ChatMessageData> lsChatMessageData)
    {
        foreach (var message in lsChatMessageData)
            database.Insert(
                new T
                {
                    typeName = typeof(T).Name,
                    msgChatId = message.id,
                    databaseOwnerId = databaseOwnerId,
                    time = message.time,
                    message = message.content,
                    senderId = message.playerId,
                    senderName = message.displayName,
                    senderAvatarPath = message.avatar,
                    clanRoleId = (int)message.clanRole,
                    clanId = message.clanId,
                    friendId = message.friendId,
                },
                isUpsert: true);
    }
}
