using Duskhollow.LocalService;
using Microsoft.AspNetCore.Connections;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Session;

/// <summary>The whole game from its first scene on, without a window, with the real service behind real connections. A test may answer single calls itself.</summary>
internal sealed class SessionBed : IDisposable
{
    private readonly List<string> told = [];
    private readonly ScriptedServer relay = new();
    private readonly string folder = Directory.CreateTempSubdirectory("village").FullName;
    private readonly MatchPace pace;
    private readonly string? running;
    private readonly TimeProvider clock;
    private ServiceHost service;

    /// <param name="pace">How fast matches run.</param>
    /// <param name="running">An event that runs, whenever its turn would be.</param>
    /// <param name="clock">What time it is for the service; by default that of the machine.</param>
    public SessionBed(MatchPace pace = MatchPace.Relaxed, string? running = null, TimeProvider? clock = null)
    {
        (this.pace, this.running, this.clock) = (pace, running, clock ?? TimeProvider.System);
        service = StartSomewhere();
        relay.Script = request => Script?.Invoke(request) ?? Answer.From(service.Address, request);
        var deployment = new Deployment();
        deployment.SendTo(relay.Address);
        Bed = new TestBed(data => new Platform(data) { Deployment = deployment });
    }

    public TestBed Bed { get; }

    public Game Game => Bed.Game;

    /// <summary>Answers a call in place of the service, or leaves it alone with null.</summary>
    public Func<ReceivedRequest, Answer?>? Script { get; set; }

    /// <summary>What the game has asked so far, such as "GetCatalogItems".</summary>
    public IEnumerable<string> Asked => relay.Received.Select(static request => request.Call.Split('/')[^1].Split('?')[0]);

    /// <summary>What the game has sent with all calls of that name.</summary>
    public IEnumerable<string> Sent(string call) => relay.Received.Where(request => request.Call.EndsWith(call, StringComparison.Ordinal)).Select(static request => request.Text);

    /// <summary>What dialogs and notices tell the player now.</summary>
    public IEnumerable<string> Messages =>
    [
        .. Game.Root.FindAll<ConfirmPopup>().Where(static popup => !popup.IsClosing).Select(static popup => popup.Description),
        .. Game.Root.FindAll<NoticePopup>().Select(static notice => notice.Object.Named("_txtDesc")!.Get<Text>()!.Value),
    ];

    /// <summary>Where the service itself is, for players without a game.</summary>
    public string Address => service.Address;

    /// <summary>The parts of the service, to give players what they would have to earn.</summary>
    public IServiceProvider Village => service.Services;

    public static DataAdmin Admin => GameInstaller.Instance.GetManager<DataAdmin>();

    /// <summary>Starts the program, or starts it again.</summary>
    public SessionBed Begin()
    {
        FirstScene.Load();
        return this;
    }

    /// <summary>Makes an account and goes home.</summary>
    public SessionBed Settle()
    {
        Begin().Bed.Tap("btnLoginGuest");
        See("ipUserName");
        Bed.Tap("btnCompleted");
        See("Menu");
        SkipFirstSteps();
        Bed.Until(static () => GameInstaller.Instance.GetManager<SceneLoaderAsync>().loadingCG is not { Object.Active: true }, "home lies open");
        return this;
    }

    /// <summary>Lets a player who has just come home for the first time count as one who knows the way, and whom neither news nor offers greet.</summary>
    public static void SkipFirstSteps()
    {
        var game = GameInstaller.Instance.GetManager<GameManager>();
        Admin.clientSettingSystemData.setting.isTutorialQuickPlayComplete = game.IsShowedNewsPopup = true;
        game.appLifeState = AppLifeState.Running;
        GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.ForgetGift();
        DataManager.SetString(SaveTag.DontShowAgain, string.Concat(Offers.Select(static offer => ";" + offer)));
    }

    /// <summary>What home offers by itself until the player has had enough of it.</summary>
    public static IReadOnlyList<string> Offers { get; } = ["MonthlyCardPromoPopup", "ShopGemPromoPopup", "BattlePassPromoPopup"];

    /// <summary>Takes the player to a level, as many matches would. The game hears of it by itself.</summary>
    public void Grow(int level)
    {
        var me = Admin.playerData.playerId;
        Task.Run(() => Village.GetRequiredService<Store>().Run(() =>
        {
            var (players, self) = (Village.GetRequiredService<Players>(), Village.GetRequiredService<Store>().Find<Player>(me)!);
            while (players.LevelOf(self) < level)
                self.LevelPoints += 100;
        })).Wait();
        Bed.Until(() => Admin.playerData.levelData.level >= level, "the game knows of the level");
    }

    /// <summary>Lives on until a screen or an element can be seen.</summary>
    public SceneObject See(string name)
    {
        try
        {
            Bed.Until(() => Game.Shows(name), $"{name} shows");
        }
        catch (TimeoutException late)
        {
            throw new TimeoutException($"{late.Message}. The player reads: {string.Join(" | ", Messages)}. The game asked last: {string.Join(", ", Asked.TakeLast(8))}", late);
        }

        return Game.Shown(name)!;
    }

    public void StopService() => Task.Run(() => service.DisposeAsync().AsTask()).Wait();

    /// <summary>Starts the service anew at the address that it had, with the players that it had.</summary>
    public void StartServiceAgain() => service = StartService(new Uri(service.Address).Port);

    public void Dispose()
    {
        try
        {
            Bed.Dispose();
        }
        finally
        {
            relay.Dispose();
            StopService();
            Directory.Delete(folder, true);
        }

        Assert.DoesNotContain(told.ToList(), static line => line.StartsWith("UNKNOWN", StringComparison.Ordinal));
    }

    // from below those that connections take by themselves, so that it is still free after a restart
    private ServiceHost StartSomewhere()
    {
        while (true)
        {
            try
            {
                return StartService(Random.Shared.Next(20000, 32000));
            }
            catch (IOException error) when (error.InnerException is AddressInUseException)
            {
                // somebody has it
            }
        }
    }

    private ServiceHost StartService(int port) =>
        Task.Run(() => ServiceHost.Start(new ServiceOptions { Seed = 1, Folder = folder, Port = port, Log = Note, Pace = pace, Event = running, Clock = clock, CodeSent = LoginSystem.BringCode })).GetAwaiter().GetResult();

    private void Note(ServiceLine line)
    {
        lock (told)
            told.Add(line.Unknown ? "UNKNOWN " + line.Text : line.Text);
    }
}
