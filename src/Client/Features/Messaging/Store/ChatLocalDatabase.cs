namespace Duskhollow;

/// <summary>Keeps the messages of one kind of rooms on this machine.</summary>
public interface IChatLocalDatabase
{
    /// <summary>The newest messages that are older than a moment, newest first.</summary>
    /// <param name="dictItemQuery">Fields of the stored messages and the values that they must have.</param>
    Task<List<ChatMessageData>> FindOlderChatMessage(RoomType category, DateTime? startDateTime, IReadOnlyDictionary<string, string?> dictItemQuery, int pageSize);

    /// <summary>Keeps messages for a player. One that is there already stays one.</summary>
    Task SaveChatMessage(string databaseOwnerId, IReadOnlyList<ChatMessageData> lsChatMessageData);

    /// <summary>Must come before all else.</summary>
    void Init();
}

/// <summary>The store that a chat finds on its own object.</summary>
public abstract class ChatLocalDatabase : Component, IChatLocalDatabase
{
    protected const string TAG = "ChatLocalDatabase";

    public abstract Task<List<ChatMessageData>> FindOlderChatMessage(RoomType category, DateTime? startDateTime, IReadOnlyDictionary<string, string?> dictItemQuery, int pageSize);

    public abstract Task SaveChatMessage(string databaseOwnerId, IReadOnlyList<ChatMessageData> lsChatMessageData);

    public abstract void Init();

    protected static QueryObject BuildQueryForDocumentDb(DateTime? startDateTime, IReadOnlyDictionary<string, string?> dictItemQuery)
    {
        var conditions = new List<string>();
        var values = new List<object>();
        if (startDateTime is { } start)
        {
            conditions.Add("time < ?");
            values.Add(start);
        }

        foreach (var (key, value) in dictItemQuery)
            if (value is null)
            {
                Log.Error(TAG, $"GetListChatMsgInTableType itemKey={key} have null value");
            }
            else
            {
                conditions.Add(key + " = ?");
                values.Add(value);
            }

        return new(string.Join(" AND ", conditions), values, "time");
    }

    protected static T? CreateChatTableItem<T>(ChatMessageData? message, string dbOwnerId)
        where T : ChatTableItem, new()
    {
        if (message is null or { id: "" })
        {
            Log.Error(TAG, message is null ? "CreateChatTableItem with msg null" : "CreateChatTableItem lsMsg have msg with id null");
            return null;
        }

        return new()
        {
            typeName = typeof(T).Name,
            msgChatId = message.id,
            databaseOwnerId = dbOwnerId,
            time = message.time,
            message = message.content,
            senderId = message.playerId,
            senderName = message.displayName,
            senderAvatarPath = message.avatar,
            clanRoleId = (int)message.clanRole,
            clanId = message.clanId,
            friendId = message.friendId,
        };
    }

    /// <summary>What is asked of the database.</summary>
    /// <param name="lsArg">The values for the places that the query leaves open, in their order.</param>
    protected sealed record QueryObject(string query, IReadOnlyList<object> lsArg, string sort);
}

/// <inheritdoc/>
public abstract class ChatLocalDatabase<T>(Func<IDatabaseContext, IRepository<T>> make) : ChatLocalDatabase
    where T : ChatTableItem, new()
{
    private IRepository<T> repository = null!;

    public override void Init() => repository = make(GameInstaller.Instance.GetManager<DatabaseController>().GetCurrentDatabaseContext());

    public override async Task<List<ChatMessageData>> FindOlderChatMessage(RoomType category, DateTime? startDateTime, IReadOnlyDictionary<string, string?> dictItemQuery, int pageSize)
    {
        var query = BuildQueryForDocumentDb(startDateTime, dictItemQuery);
        var rows = await repository.Find(query.query, query.lsArg, query.sort, pageSize);
        return rows.ConvertAll(row => row.ConvertTableItemToChatMessage(category));
    }

    public override async Task SaveChatMessage(string databaseOwnerId, IReadOnlyList<ChatMessageData> lsChatMessageData)
    {
        foreach (var message in lsChatMessageData)
            if (CreateChatTableItem<T>(message, databaseOwnerId) is { } row)
                await repository.Insert(row, isUpsert: true);
    }
}

public sealed class FriendChatRepository(IDatabaseContext context) : Repository<FriendChatTableItem>(context);

public sealed class ClanChatRepository(IDatabaseContext context) : Repository<ClanChatTableItem>(context);

public sealed class GlobalChatRepository(IDatabaseContext context) : Repository<GlobalChatTableItem>(context);

/// <summary>Keeps what the player and their friends write to each other.</summary>
public sealed class FriendChatLocalDatabase() : ChatLocalDatabase<FriendChatTableItem>(static context => new FriendChatRepository(context));

/// <summary>Keeps the chats of the player's clans.</summary>
public sealed class ClanChatLocalDatabase() : ChatLocalDatabase<ClanChatTableItem>(static context => new ClanChatRepository(context));

/// <summary>Keeps the chats of whole servers.</summary>
public sealed class GlobalChatLocalDatabase() : ChatLocalDatabase<GlobalChatTableItem>(static context => new GlobalChatRepository(context));
