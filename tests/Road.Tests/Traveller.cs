using System.Diagnostics;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;
using SkiaSharp;

namespace Duskhollow.Road.Tests;

/// <summary>A person at the game: sees what shows, taps and types. Behind the game stands the real service, at a quick pace.</summary>
internal sealed class Traveller : IDisposable
{
    /// <summary>The game runs about three times as fast as it would in its window: faster, and it would lose patience with a service that needs a moment. Without a service there is nothing to wait for.</summary>
    private const int Pause = 5;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    private readonly List<string> complaints = [];
    private readonly string? album;
    private readonly string folder = Directory.CreateTempSubdirectory("duskhollow-village-").FullName;
    private readonly RoleCode role;
    private readonly int stage;
    private readonly MatchPace pace;
    private readonly TimeProvider clock;
    private readonly MatchClock matchClock = new();
    private ServiceHost? service;
    private int pictures;

    /// <param name="role">The role in each match; 0 leaves it to chance.</param>
    /// <param name="album">Where a picture of each station goes.</param>
    /// <param name="clock">What time it is in the village.</param>
    /// <param name="grows">Whether home opens up with the player's level, as it does outside of tests.</param>
    /// <param name="village">Where the service of another window is; null starts one.</param>
    /// <param name="stage">How many seconds a stage of a match lasts.</param>
    /// <param name="pace">How long others take to come together for a match.</param>
    public Traveller(RoleCode role = 0, string? album = null, TimeProvider? clock = null, bool grows = false, Uri? village = null, int stage = 1, MatchPace pace = MatchPace.Quick)
    {
        (this.role, this.album, this.clock, this.stage, this.pace) = (role, album, clock ?? TimeProvider.System, stage, pace);
        if (village is null)
            StartService();
        else
            Link.Target = village;
        var deployment = new Deployment();
        deployment.SendTo(Link.Address);
        Bed = new TestBed(data => new Platform(data)
        {
            Deployment = deployment,
            RemoteValues = new LocalRemoteValues(data.Under("remote-values.json"), grows ? LocalRemoteValues.ForPlayers : null),
        });
        matchClock.Game = Game;
    }

    public Link Link { get; } = new();

    /// <summary>The parts of the service, to look behind the counter.</summary>
    public IServiceProvider Village => service!.Services;

    public TestBed Bed { get; }

    public Game Game => Bed.Game;

    /// <summary>Whether matches run as fast as the game does: for as long as the player only waits for their end.</summary>
    public bool Hurries
    {
        set => matchClock.Hurries = value;
    }

    /// <summary>Waits until the player's money is what the service has in its book.</summary>
    public void CountMoney() => Until(() => Shown.SequenceEqual(Booked), "the money is right");

    /// <summary>Under which the service knows the player.</summary>
    public string Id => GameInstaller.Instance.GetManager<DataAdmin>().playerData.playerId;

    /// <summary>What the player sees of his money.</summary>
    public static Dictionary<string, int> Shown =>
        new[] { "GL", "GM", "fragCommon", "fragRare", "fragEpic", "key_dragon_spin" }.ToDictionary(static code => code, CurrencyManager.Instance.Quantity);

    /// <summary>What the service has in its book of it.</summary>
    public Dictionary<string, int> Booked
    {
        get
        {
            var (store, me) = (service!.Services.GetRequiredService<Store>(), Id);
            return Task.Run(() => store.Run(() => Shown.Keys.ToDictionary(static code => code, code => code is "GL" or "GM" ? store.Of<Purse>(me).Balance(code) : store.Of<Purse>(me).Count(code)))).Result;
        }
    }

    /// <summary>Starts the program, for the first time or anew.</summary>
    public void StartGame()
    {
        GlobalData.ClearCache();
        FirstScene.Load();
    }

    /// <summary>Starts the service again. It knows its players still, but no match.</summary>
    public void StartService()
    {
        service = ServiceHost.Start(new ServiceOptions { Folder = folder, Seed = 1, Pace = pace, QuickStage = stage, OwnRole = (int)role, PublicAddress = Link.Address, Clock = clock, MatchClock = matchClock, Log = Note }).GetAwaiter().GetResult();
        Link.Target = new Uri(service.Address);
    }

    /// <summary>Changes what the service remembers. The game hears of it when it starts anew.</summary>
    public void Change(Action<Store> change)
    {
        var store = service!.Services.GetRequiredService<Store>();
        store.Run(() => change(store));
    }

    /// <summary>The service is gone, and with it every connection.</summary>
    public void KillService()
    {
        if (service is not { } old)
            return;
        (service, Link.Target) = (null, null);
        Link.Cut();
        Task.Run(old.DisposeAsync().AsTask).Wait();
    }

    /// <summary>The line is down for some time of the game.</summary>
    public void BreakFor(double seconds, Action? meanwhile = null)
    {
        var village = Link.Target;
        Link.Target = null;
        Link.Cut();
        meanwhile?.Invoke();
        for (var left = seconds; left > 0; left -= TestGame.Step)
        {
            Bed.Run(TestGame.Step);
            Thread.Sleep(Pause);
        }

        Link.Target = village;
    }

    /// <summary>The game runs as fast as in its window, at most for some time, until something is so.</summary>
    public bool Live(TimeSpan time, Func<bool>? until = null)
    {
        for (var (watch, lived) = (Stopwatch.StartNew(), 0.0); lived < time.TotalSeconds; lived += TestGame.Step)
        {
            if (until?.Invoke() == true)
                return true;
            Bed.Run(TestGame.Step);
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, lived - watch.Elapsed.TotalSeconds)));
        }

        return false;
    }

    public void See(string name) => Until(() => Game.Shows(name), $"{name} shows");

    public void SeeNoMore(string name) => Until(() => !Game.Shows(name), $"{name} goes");

    /// <summary>Lives on until something is so; when it never is, a picture and the log show why.</summary>
    public void Until(Func<bool> condition, string what)
    {
        // matches run by the time of the game, which a busy machine slows down
        var last = Game.Real.Time + (MatchClock.Haste * patience.TotalSeconds);
        for (var watch = Stopwatch.StartNew(); !condition();)
        {
            if (watch.Elapsed > patience && Game.Real.Time > last)
            {
                Photograph("stuck");
                lock (Bed.Lines)
                    throw new TimeoutException(string.Join(Environment.NewLine, [$"waited in vain for: {what}", .. Bed.Lines.TakeLast(20).Select(static line => line.Split('\n')[0]), .. Bed.Failures]));
            }

            Bed.Run(TestGame.Step);
            Thread.Sleep(Link.Dead || Link.Target is null ? 1 : Pause);
        }
    }

    /// <summary>Whether these words stand somewhere on the screen.</summary>
    public bool Reads(string words) => Game.Root.FindAll<Text>().Exists(text => text.Value.Contains(words, StringComparison.Ordinal));

    public void Tap(string name)
    {
        // while the game waits for an answer, its sign takes all taps
        Until(() => Game.Shown(name)?.Box is { Usable: true, Frame.Width: > 0 } && !UtilityUI.IsWaiting, $"{name} can be pressed");
        Bed.Tap(name);
    }

    /// <summary>Taps an element of the row, card or dialog in which something stands: these words, or this picture.</summary>
    public void Tap(string name, string beside)
    {
        Box? found = null;
        Until(
            () =>
            {
                var mark = Game.Root.FindAll<Box>().FindLast(box => box is { Drawn: true, Frame.Width: > 0 } && (box is Text text ? text.Value.Contains(beside, StringComparison.Ordinal) : box is Image image && image.Sprite == beside));
                for (var around = mark?.Object; around is not null && found is null; around = around.Parent)
                    found = around.FindAll<Box>().Find(box => box.Object.Name == name && box is { Usable: true, Frame.Width: > 0 });
                return found is not null;
            },
            $"{name} beside {beside} can be pressed");
        Bed.Tap(found!.ToScreen(new SKPoint(found!.Frame.Width / 2, found.Frame.Height / 2)));
    }

    /// <summary>Reads what has opened, keeps a picture of it, and closes it.</summary>
    public void Read(string words, string station)
    {
        Until(() => Reads(words), $"\"{words}\" shows");
        Bed.Run(1);
        Photograph(station);
        Bed.Press(Key.Escape);
        Until(() => !Reads(words), $"\"{words}\" goes");
    }

    /// <summary>Presses something and doesn't let go.</summary>
    public void Hold(string name)
    {
        var middle = default(SKPoint);
        Until(() => Game.Shown(name)?.Box is { } box && IsInReach(box, out middle), $"{name} can be held");
        Game.Push(new InputEvent.Pointer(PointerPhase.Move, middle));
        Game.Push(new InputEvent.Pointer(PointerPhase.Down, middle));
    }

    /// <summary>Taps a field and writes into it, in place of what stood there.</summary>
    public void Write(string field, string text)
    {
        Tap(field);
        for (var left = Game.Shown(field)!.Find<Field>()!.Value.Length; left > 0; left--)
            Bed.Press(Key.Backspace);
        Bed.Type(text);
    }

    /// <summary>Taps the last of several like elements, which lies on top; false when there is none, or something lies over it.</summary>
    public bool TapOne(string name)
    {
        if (Game.Root.FindAll<Box>().FindLast(box => box.Object.Name == name && box is { Usable: true, Frame.Width: > 0 }) is not { } box || !IsInReach(box, out var middle))
            return false;
        Bed.Tap(middle);
        return true;
    }

    /// <summary>Opens the box with a newcomer's clothes.</summary>
    public void OpenClothes()
    {
        Tap("btnSkip");
        Bed.Run(1);
        Photograph("clothes");
        Tap("btnOk");
        SeeNoMore("btnOk");
    }

    /// <summary>Closes what home shows to newcomers, also over the room to which they come back.</summary>
    public void CloseGreetings()
    {
        Until(() => Game.AtRest, "the room is at rest");
        Bed.Run(2);
        while (Game.Root.FindAll<BasePopup>().Exists(static popup => popup is not RoomPopup && !popup.IsClosing))
        {
            Bed.Press(Key.Escape);
            Bed.Run(1);
        }
    }

    /// <summary>Looks for a match over a line that falls silent, and stops: the service hears of it when it has found one.</summary>
    /// <param name="play">Opens the choice of a game.</param>
    public void StopSearchTooLate(string play)
    {
        var lobbies = Village.GetServices<SocketNamespace>().OfType<Lobbies>().Single();
        Link.Delay = 100;
        Tap(play);
        Tap("btnTextMode");
        Until(() => lobbies.IsOnline(Id), "the player waits among others");
        (Link.Held, Link.Delay) = (true, 0);
        StopSearch();
        Until(() => Village.GetRequiredService<MatchService>().PlaceOf(Id) == AtTable.Playing, "the service has found a match");
        Link.Held = false;
    }

    /// <summary>Stops a search that has begun. The choice of a game opens again.</summary>
    public void StopSearch()
    {
        Tap("btnStopMatching");
        Tap("okBtn");
        See("btnStart");
    }

    /// <summary>Keeps a picture of where the player is.</summary>
    public void Photograph(string station)
    {
        if (album is null)
            return;
        var file = Path.Combine(Directory.CreateDirectory(album).FullName, $"{++pictures:00}-{station}.png");
        // what is drawn for the first time asks for its pictures, and they take a moment
        Bed.Save(file);
        do
            Bed.Run(TestGame.Step);
        while (Content.Current.Art.Busy);
        Bed.Save(file);
    }

    /// <summary>Makes an account, goes home and wants no guide.</summary>
    public void ComeHome()
    {
        StartGame();
        Tap("btnLoginGuest");
        See("ipUserName");
        Tap("btnCompleted");
        See("btnKeepLanguage");
        Tap("closeBtn");
        SeeNoMore("closeBtn");
    }

    /// <summary>What greets the player at home.</summary>
    public IEnumerable<BasePopup> Greetings()
    {
        See("Menu");
        return Popups();
    }

    /// <summary>One popup after the other, until no more come. Whatever isn't pressed away is closed.</summary>
    public IEnumerable<BasePopup> Popups()
    {
        for (var quiet = 0; quiet < 3; quiet++)
        {
            Rest();
            if (Popup is not { } popup)
                continue;
            quiet = -1;
            yield return popup;
            if (Popup == popup)
                Bed.Press(Key.Escape);
        }
    }

    /// <summary>Gives the service time to answer, and the screen time to move.</summary>
    public void Rest()
    {
        for (var frame = 0; frame < 60; frame++)
        {
            Bed.Run(TestGame.Step);
            Thread.Sleep(Pause);
        }

        Until(() => Game.AtRest, "the screen is at rest");
    }

    private BasePopup? Popup => Game.Root.FindAll<BasePopup>().FindLast(static popup => !popup.IsClosing);

    /// <summary>The game is closed while others do something.</summary>
    public void StayAway(Action others)
    {
        var there = Link.Target;
        Link.Target = null;
        Link.Cut();
        var notices = service!.Services.GetRequiredService<LocalService.Notices>();
        Until(() => !notices.Reaches(Id), "the service knows that nobody is there");
        others();
        Link.Target = there;
    }

    /// <summary>Starts the program again, comes home, and closes what greets the player.</summary>
    /// <param name="news">What the player wants to see, so that it stays.</param>
    public void ComeBack(string? news = null)
    {
        StartGame();
        See("Menu");

        // offers of some days open by themselves until the first search
        GameInstaller.Instance.GetManager<GameManager>().appLifeState = AppLifeState.Running;

        // news and offers come one after the other
        for (var quiet = 0; quiet < 4 || news is not null; quiet++)
        {
            Rest();
            if (news is not null && Reads(news))
                return;
            if (!Game.Root.FindAll<BasePopup>().Exists(static popup => !popup.IsClosing))
                continue;
            Bed.Press(Key.Escape);
            quiet = -1;
        }
    }

    /// <summary>The game lives on until the service has answered somebody.</summary>
    public T Wait<T>(Task<T> task)
    {
        Until(() => task.IsCompleted, "the service answers");
        return task.GetAwaiter().GetResult();
    }

    /// <summary>Somebody asks for the player's friendship, and gets it.</summary>
    public void MakeFriends(Neighbour other)
    {
        other.Ask(Id);
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        Until(() => friends.GetFriend(other.Id) is not null, "the request arrives");
        Wait(friends.AcceptFriendRequest(other.Id));
    }

    public void Dispose()
    {
        try
        {
            Bed.Dispose();
        }
        finally
        {
            KillService();
            Link.Dispose();
            Directory.Delete(folder, recursive: true);
        }

        Assert.True(complaints.Count == 0, string.Join(Environment.NewLine, complaints));
    }

    /// <summary>Whether a tap would hit it.</summary>
    public bool IsInReach(Box box) => IsInReach(box, out _);

    // nothing lies over it
    private bool IsInReach(Box box, out SKPoint middle)
    {
        middle = box.ToScreen(new SKPoint(box.Frame.Width / 2, box.Frame.Height / 2));
        return box is { Usable: true, Frame.Width: > 0 } && Game.Pointer.ElementAt(middle)?.Object.IsIn(box.Object) == true;
    }

    private void Note(ServiceLine line)
    {
        if (!line.Unknown)
            return;
        lock (complaints)
            complaints.Add(line.Text);
    }
}
