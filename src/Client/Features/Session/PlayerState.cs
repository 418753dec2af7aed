namespace Duskhollow;

/// <summary>
/// Keeps what the game knows of its player true. The service tells which of his records have changed, whoever has changed them;
/// a moment later they are read anew, several changes at once. During a match nobody looks at them: then they wait for home.
/// </summary>
public sealed class PlayerState : Component
{
    private const string CodeOfChange = "records_changed";
    private const float CalmSeconds = 0.4f;

    /// <summary>What a new day changes.</summary>
    private const string Day = "Day";

    /// <summary>What home has once asked for in vain.</summary>
    private const string Missing = "Missing";

    private readonly HashSet<string> changed = [];
    [Manager] private Possessions _possessions = null!;
    [Manager] private PushNotificationManager _pushes = null!;
    private bool isReading;

    /// <summary>How each kind is read: by the same calls and into the same places as at the start.</summary>
    private (string[] Kinds, Func<Task> Read)[] Readers =>
    [
        (["Purse", "EventPurse", "Wardrobe"], ReadPossessions),
        (["Player", "ScoreBook", "GiftShelf", "Clan", "Couple", Day], ReadProfile),
        (["DayRecord", "Player", "Clan"], Players.ReadDay),
        ([Day], Players.ReadWeeklyRoles),
        (["QuestRecord", Day], Players.ReadQuests),
        (["GiftShelf"], () => Players.GetMyAttractiveGiftCollection(true)),
        (["CardRecord", Day], () => Screens.GetDataMonthlyCard(true)),
        (["WheelRecord", Day], Players.GetDragonSpinPlayerData),
        (["FriendBook", "Couple"], () => Manager<FriendManager>().ReadAnew()),
        (["Clan", Day], () => Manager<ClanWorld>().ReadAnew()),
        (["Couple", "Proposal", Day], () => Manager<CoupleController>().ReadAnew()),
        (["PackRecord", Day], () => Manager<EventIAPController>().GetDataFromServer(true)),
        (["PassRecord", Day], () => OfHome<HomePass>(static home => home.ReadAnew())),
        (["EventPurse", "EventScore", "CheckInRecord", "WheelRecord", Day], () => OfHome<HomeEvents>(static home => home.ReadAnew())),
        (["Mailbox", Day], () => OfHome<HomeMail>(static home => home.GetMailAsync())),
        (["Mailbox"], () => OfHome<InboxViewController>(static inbox => inbox.ReadAnew())),
        ([Day], () => OfHome<HomeMail>(static home => home.ReadNews())),
        ([Day], () => OfHome<MenuThemeUIController>(static home => home.ReadAnew())),
        ([Day], () => OfHome<HomeShop>(static home => home.ReadSale())),
        (["AdvertRecord"], () => OfHome<HomeShop>(static home => home.GetSpinEndgame())),
        (["RankRecord", Day], () => OfHome<HomeMatch>(static home => home.ReadRank())),
        (["FirstDaysRecord", Day], () => OfHome<NewcomerEventController>(static home => home.GetNewComerEventData())),
        ([Missing], LoadMissing),
    ];

    private PlayfabPlayerService Players => Playfab.PlayerService;

    private bool CanRead => !Screens.IsSceneGame() && Game.Current.Find<HomeController>() is not null;

    /// <summary>Reads these kinds of records soon, such as "Purse".</summary>
    public void Look(params IEnumerable<string> kinds)
    {
        changed.UnionWith(kinds);
        if (!isReading && changed.Count > 0 && !IsWaiting(Read))
            Later(Read, CalmSeconds);
    }

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnPush);
        this.RegisterListener<LogoutSignal>(_ => changed.Clear());
        this.RegisterListener<PurchaseArrivedSignal>(_ => LookAtAll());
        _pushes.CameBack += LookAtAll;
    }

    protected override void OnDestroyed() => _pushes.CameBack -= LookAtAll;

    private static T Manager<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();

    private static Task OfHome<T>(Func<T, Task> read)
        where T : Component => Game.Current.Find<T>() is { } home ? read(home) : Task.CompletedTask;

    private static Task LoadMissing()
    {
        Manager<ManagerAvatar>().LoadMissing();
        foreach (var part in Game.Current.Find<HomeController>()?.Object.Components.OfType<HomePart>().ToArray() ?? [])
            part.LoadMissing();
        return Task.WhenAll(OfHome<HomeDay>(static home => home.GetReportTicketAsync()), Manager<PlayerCountSystem>().UpdateCCU());
    }

    private void OnPush(PushNotification push)
    {
        if (push.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == CodeOfChange)
            Look(data.GetValueOrDefault("kinds", "").Split(','));
    }

    // nobody knows what was told meanwhile
    private void LookAtAll() => Look(Readers.SelectMany(static reader => reader.Kinds));

    private async void Read()
    {
        if (changed.Count == 0)
            return;
        if (isReading || _possessions.IsHeld || Playfab.ApiService.IsBusy || IAPManager.Instance.Service?.IsSelling == true || !CanRead)
        {
            Later(Read, CalmSeconds);
            return;
        }

        isReading = true;
        var kinds = changed.ToHashSet();
        changed.Clear();
        try
        {
            // the others go by the service's time, and by its season
            if (kinds.Contains(Day))
                await Task.WhenAll(Try(() => Players.GetDailyLoginAsync(null)), Try(() => Admin.FollowSeason(ReadTables)));
            await Task.WhenAll(Readers.Where(reader => kinds.Overlaps(reader.Kinds)).Select(static reader => Try(reader.Read)));
        }
        finally
        {
            isReading = false;
            Look();
        }

        // what can't be had now is read when the connection is back
        static async Task Try(Func<Task> read)
        {
            try
            {
                await ApiCaller.Unasked(read);
            }
            catch (Exception error)
            {
                Log.Exception(nameof(PlayerState), error);
            }
        }
    }

    private async Task<bool> ReadTables()
    {
        if (await Players.GetTitleData(TitleTables.Keys) is not { } tables)
            return false;
        TitleTables.Take(tables);
        return true;
    }

    private async Task ReadProfile()
    {
        var (clans, couples) = (Manager<ClanWorld>(), Manager<CoupleController>());
        var (clanId, coupleId) = (clans.MyClanId, couples.CoupleId);
        await Players.ReadProfile();

        // the answer that told of a new clan or partner may have been lost; but what has changed here since the question is newer
        var me = Admin.playerData;
        if (clans.MyClanId == clanId && me.clanData.clanId != clanId)
            clans.FollowSoon(me.clanData.clanId);
        if (couples.CoupleId == "" && coupleId == "")
            couples.SetCoupleId(me.playerCoupleData.coupleId);
        await clans.ReadOwnRow();
    }

    private async Task ReadPossessions()
    {
        var (wardrobe, before) = (Manager<InventoryManager>(), GlobalData.Get<InventoryData>());
        if (await Players.GetInventoryData() != "ok")
            return;
        if (GlobalData.Get<InventoryData>() is { } now && (before is null || !now.OrderBy(static skin => skin.Key).SequenceEqual(before.OrderBy(static skin => skin.Key))))
            wardrobe.ReloadDataInventory();
        await wardrobe.ReadOutfits();
    }
}
