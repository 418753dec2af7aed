using SQLite;

namespace Duskhollow;

/// <summary>Keeps what is said in the clan on this machine, until the player leaves it.</summary>
public sealed class ClanChatDatabase : Component
{
    private const string TAG = "ClanChatDB";
    private const string FileName = "clanchatdatanew.db";

    private readonly string path = Platform.Current.Data.Under(FileName);
    private Task writing = Task.CompletedTask;
    private ClanWorld _clanWorld = null!;
    private DataAdmin _dataAdmin = null!;

    public void Init(ClanWorld clanWorld, DataAdmin dataAdmin)
    {
        _clanWorld = clanWorld;
        _dataAdmin = dataAdmin;
    }

    public bool IsHasClanID() => _clanWorld.MyClanId != "";

    /// <summary>Calls back once the player has a clan.</summary>
    public void WaitHasClanID(Action callback) => Start(async routine =>
    {
        await routine.Until(IsHasClanID);
        callback();
    });

    /// <summary>Keeps a line, as soon as it is known whose clan it belongs to.</summary>
    public void SaveRow(string msgId, string idPlayer, string displayName, string message, ClanRole typeRole, RowChatClanType chatClanTypeRow, string displayNameKick, DateTime dateTime)
    {
        if (string.IsNullOrEmpty(_dataAdmin.playerData.playerId))
        {
            Log.Error(TAG, "null player id");
            return;
        }

        Log.Info(TAG, "SaveRow MsgId; " + msgId);
        if (dateTime == default)
            dateTime = DateTime.Now;
        if (IsHasClanID())
            Insert();
        else
            WaitHasClanID(Insert);

        void Insert() => InsertData(msgId, idPlayer, displayName, message, typeRole, chatClanTypeRow, displayNameKick, dateTime);
    }

    public void InsertData(string msgId, string idPlayer, string displayName, string message, ClanRole typeRole, RowChatClanType chatClanTypeRow, string displayNameKick, DateTime dateTime)
    {
        var line = new Line
        {
            MessageId = msgId,
            DateTimeReceiver = dateTime,
            IdPlayer = idPlayer,
            NamePlayer = displayName,
            NamePlayerKick = displayNameKick,
            Message = message,
            TypeRole = (int)typeRole,
            ChatClanTypeRow = (int)chatClanTypeRow,
        };
        // one line after the other, and none of them on the game's thread
        writing = writing.ContinueWith(_ => Insert(line), TaskScheduler.Default);
    }

    /// <summary>A page of the kept lines, newest first; none when they can't be read.</summary>
    /// <param name="lastTime">The time of the oldest line that is known, for the page before it.</param>
    public List<Line>? GetListChatClan(DateTime? lastTime, int limit)
    {
        writing.Wait();
        try
        {
            using var connection = Open();
            return lastTime is { } time
                ? connection.Query<Line>("SELECT * FROM ChatClanDatabase WHERE DateTimeReceiver < ? ORDER BY DateTimeReceiver DESC LIMIT ?", time, limit)
                : connection.Query<Line>("SELECT * FROM ChatClanDatabase ORDER BY DateTimeReceiver DESC LIMIT ?", limit);
        }
        catch (Exception error)
        {
            Log.Error(TAG, "GetListChatClan: " + error.Message);
            return null;
        }
    }

    /// <summary>Forgets everything that was said.</summary>
    public void DeleteAllClanMessage()
    {
        writing.Wait();
        try
        {
            using var connection = Open();
            connection.DeleteAll<Line>();
        }
        catch (Exception error)
        {
            Log.Error(TAG, error.Message);
        }
    }

    protected override void OnDestroyed() => writing.Wait();

    private void Insert(Line line)
    {
        try
        {
            using var connection = Open();
            connection.Insert(line);
        }
        catch (SQLiteException error)
        {
            // most of all a line that is there already
            Log.Info(TAG, "InsertData: " + error.Message);
        }
    }

    private SQLiteConnection Open()
    {
        var connection = new SQLiteConnection(path, SQLiteOpenFlags.ReadWrite | SQLiteOpenFlags.Create, storeDateTimeAsTicks: false);
        connection.CreateTable<Line>();
        return connection;
    }

    /// <summary>A kept line.</summary>
    [Table("ChatClanDatabase")]
    public sealed class Line
    {
        [PrimaryKey] public string MessageId { get; set; } = "";

        [Indexed] public DateTime DateTimeReceiver { get; set; }

        public string IdPlayer { get; set; } = "";

        public string NamePlayer { get; set; } = "";

        /// <summary>Who was sent away, when somebody was.</summary>
        public string NamePlayerKick { get; set; } = "";

        public string Message { get; set; } = "";

        public bool IsRead { get; set; }

        /// <summary>A <see cref="ClanRole"/>.</summary>
        public int TypeRole { get; set; }

        /// <summary>A <see cref="RowChatClanType"/>.</summary>
        public int ChatClanTypeRow { get; set; }
    }
}
