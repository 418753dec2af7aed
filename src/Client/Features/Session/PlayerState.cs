namespace Duskhollow;

/// <summary>
/// Keeps what the game knows of its player true. The service tells which of his records have changed, whoever has changed them;
/// a moment later they are read anew, several changes at once. Nobody looks at them during a match: then they wait for its end.
/// </summary>
public sealed class PlayerState : Component
{
    private const string CodeOfChange = "records_changed";
    private const float CalmSeconds = 0.4f;

    /// <summary>What a new day changes.</summary>
    private const string Day = "Day";

    private readonly HashSet<string> changed = [];
    private readonly HashSet<object> holders = [];
    private GameManager _gameManager = null!;
    private bool isReading;

    // how each kind is read: by the same calls and into the same places as at the start
    private IEnumerable<(string[] Kinds, Func<Task> Read)> Readers =>
    [
        (["Purse", "EventPurse", "Clan"], ReadPossessions),
        (["Player", "ScoreBook", "GiftShelf", "Couple", "Clan"], Players.ReadProfile),
        (["DayRecord", "Player", "Clan", Day], Players.ReadDay),
        (["QuestRecord", Day], Players.ReadQuests),
        (["GiftShelf"], () => Players.GetMyAttractiveGiftCollection(true)),
        (["CardRecord", Day], () => _gameManager.GetDataMonthlyCard(true)),
        (["WheelRecord", Day], Players.GetDragonSpinPlayerData),
        (["FriendBook", "Couple"], Manager<FriendManager>().ReadAnew),
    ];

    private static PlayfabPlayerService Players => Manager<PlayfabManager>().PlayerService;

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();

    /// <summary>Reads these kinds of records soon, such as "Purse".</summary>
    public void Look(params IEnumerable<string> kinds)
    {
        changed.UnionWith(kinds);
        if (!isReading && changed.Count > 0 && !IsWaiting(Read))
            Later(Read, CalmSeconds);
    }

    /// <summary>Keeps everything as it is until the result is disposed: a wheel or a box shows its prize before the purse tells of it.</summary>
    public IDisposable Hold() => new Holding(this);

    protected override void OnCreate()
    {
        _gameManager = GameInstaller.Instance.GetManager<GameManager>();
        this.RegisterListener<PushNotification>(OnPush);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void OnDestroyed()
    {
        this.RemoveListener<PushNotification>(OnPush);
        this.RemoveListener<LogoutSignal>(OnLogout);
    }

    private void OnPush(PushNotification push)
    {
        if (push.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == CodeOfChange)
            Look(data.GetValueOrDefault("kinds", "").Split(','));
    }

    private void OnLogout(LogoutSignal signal) => changed.Clear();

    private async void Read()
    {
        if (changed.Count == 0)
            return;
        if (isReading || holders.Count > 0 || !_gameManager.IsInMenu())
        {
            Later(Read, CalmSeconds);
            return;
        }

        isReading = true;
        var kinds = changed.ToHashSet();
        changed.Clear();
        try
        {
            await Task.WhenAll(Readers.Where(reader => kinds.Overlaps(reader.Kinds)).Select(static reader => Try(reader.Read)));
        }
        finally
        {
            isReading = false;
            Look();
        }

        // what can't be read now is told again when the connection is back
        static async Task Try(Func<Task> read)
        {
            try
            {
                await read();
            }
            catch (Exception error)
            {
                Log.Exception(nameof(PlayerState), error);
            }
        }
    }

    private static async Task ReadPossessions()
    {
        if (await Players.GetInventoryData() == "ok")
            Manager<InventoryManager>().ReloadDataInventory();
    }

    private sealed class Holding : IDisposable
    {
        private readonly PlayerState state;

        public Holding(PlayerState state) => (this.state = state).holders.Add(this);

        public void Dispose() => state.holders.Remove(this);
    }
}
