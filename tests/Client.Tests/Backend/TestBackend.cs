using System.Diagnostics;

namespace Duskhollow.Client.Tests;

/// <summary>The client's way to the game service without anything around it: no screens, a clock moved by hand, and dialogs that are written down.</summary>
internal sealed class TestBackend : IDisposable
{
    public const string Gateway = "gateway.test";

    private readonly TestBed bed;
    private readonly List<string> mapped = [];

    public TestBackend(Uri gateway, bool developer = false)
    {
        bed = new TestBed(data => new Platform(data)
        {
            Deployment = new Deployment
            {
                DeveloperTools = developer,
                Gateway = new ApiGatewaySetting { host = Gateway },
                FunctionKeys = new Dictionary<string, string> { ["send-otp"] = "key-1", ["login-with-otp"] = "key-2", ["refresh-token"] = "key-3" },
            },
        });

        // the installer only hands out managers here: what is inactive doesn't start the program
        Admin = new DataAdmin();
        Manager = new PlayfabManager();
        var installer = new SceneObject("Installer", bed.Thing, active: false).Add<GameInstaller>();
        Component[] managers =
        [
            Admin, Manager, new GameManager(), new UserSupportController(), Couple, Clan, new FxCurrency(), new RemoteConfigManager(), new AndroidPlugin(),
            new AssetsManager(), new SoundManager(), new PopupManager(), new InventoryManager(),
        ];
        installer.Register(managers);
        foreach (var manager in managers)
            new SceneObject(manager.GetType().Name, bed.Thing).Add(manager);
        Popups = new SceneObject("Popups", bed.Thing).Add<WrittenPopups>();
        Screens = new SceneObject("Screens", bed.Thing).Add<WrittenScreens>();
        CurrencyManager.Instance.Init(Admin);
        Map(Gateway, gateway);
        Map(Setting.uploadAvatarHost, gateway);
    }

    public DataAdmin Admin { get; }

    public PlayfabManager Manager { get; }

    public CoupleController Couple { get; } = new();

    public ClanWorld Clan { get; } = new();

    public WrittenPopups Popups { get; }

    public WrittenScreens Screens { get; }

    /// <summary>Every line of the log, with its kind.</summary>
    public List<string> Lines => bed.Lines;

    public PlayfabApiService Api => Manager.ApiService;

    public PlayfabPlayerService Players => Manager.PlayerService;

    public ClientSetting Setting => Admin.clientSettingSystemData.setting;

    public TechnicalSetting Technical => Setting.technicalSetting;

    /// <summary>Starts the queue of calls and everything else that the manager does.</summary>
    public TestBackend Begin()
    {
        var installer = GameInstaller.Instance;
        Manager.Init(Admin, Screens, Popups, installer.GetManager<FxCurrency>(), installer.GetManager<AndroidPlugin>(), Clan, installer.GetManager<RemoteConfigManager>());
        return this;
    }

    /// <inheritdoc cref="TestBed.Start"/>
    public Routine Start(Func<Routine, Task> body) => bed.Start(body);

    /// <summary>Sends what is meant for a host elsewhere, until the test is over.</summary>
    public void Map(string host, Uri address)
    {
        HostTable.Map(host, address);
        mapped.Add(host);
    }

    /// <summary>Lives on until a task has ended, and gives its result.</summary>
    public T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    public void Run(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    /// <summary>Lives on until something is so. The game's time runs much faster than the clock on the wall, by which the network goes.</summary>
    public void Until(Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            Assert.True(Stopwatch.GetElapsedTime(start) < TimeSpan.FromSeconds(30), "it never happens");
            Frame();
            Thread.Sleep(1);
        }
    }

    public void Frame(double seconds = 0.05) => bed.Game.Frame(seconds);

    public void Dispose()
    {
        bed.Dispose();
        foreach (var host in mapped)
            HostTable.Forget(host);
        Assert.Empty(bed.Failures);
    }
}

/// <summary>Writes dialogs down instead of showing them.</summary>
internal sealed class WrittenPopups : PopupManager
{
    /// <summary>Texts in the order in which the player would see them.</summary>
    public List<string> Shown { get; } = [];

    /// <summary>What the last dialog's OK and cancel do, and where it leads.</summary>
    public Action? Ok { get; private set; }

    public Action? No { get; private set; }

    public string Link { get; private set; } = "";

    public override void ShowPopupGenericConfirm(string description, Action? cbOK, string titleKey, Action? cbCancel = null) => Write(description, cbOK, cbCancel);

    public override void ShowPopupGenericError(string errorDescription, string? detailError = null, Action? cbOK = null, bool isAlignCenter = false) => Write(errorDescription, cbOK);

    public override void ShowLocalPopupGenericError(string errorDescription, string redirectUrl = "", Action? cbOK = null, bool isAlignCenter = false) =>
        Write(errorDescription, cbOK, link: redirectUrl);

    public override void ShowPopupBanInfo(IReadOnlyDictionary<string, string> dictLocalized) => Write("ban: " + dictLocalized.GetValueOrDefault("ban_reason"), null);

    public override void ShowNotice(Box? parentTransform, string des, float seconds) => Write(des, null);

    protected override void OnCreate()
    {
    }

    private void Write(string text, Action? ok, Action? cancel = null, string link = "")
    {
        Shown.Add(text);
        (Ok, No, Link) = (ok, cancel, link);
    }
}

/// <summary>Writes down which screens would open.</summary>
internal sealed class WrittenScreens : SceneLoaderAsync
{
    public List<string> Opened { get; } = [];

    public override void LoadNormalScene(string nameScene) => Opened.Add(nameScene);

    protected override void OnCreate()
    {
    }
}
