using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Duskhollow.LocalService;
using SkiaSharp;

namespace Duskhollow.Road.Tests;

/// <summary>Presses every button of the game once, takes a picture of all that opens, and compares what the game believes with what the service knows.</summary>
public sealed partial class ScreenWalk(ITestOutputHelper output)
{
    private const int Deepest = 7;
    private const string Door = "door ";

    /// <summary>What ends the visit, or leads to a browser or into a match, which has pictures of its own.</summary>
    private static readonly Regex shunned = new(
        string.Join('|', "logout|delete|quit|btnStart(Game)?$|_btnPlay(Classic|Camp|Rank)|quickPlay|playNow|playAgain|restart|howToPlay|next search|in a video", Environment.GetEnvironmentVariable("DUSKHOLLOW_SKIP") ?? "logout"), RegexOptions.IgnoreCase);

    /// <summary>What may lead away from a screen, and is pressed when nothing else is left on it.</summary>
    private static readonly Regex leaving = new("back|close|cancel|tapOut|buyGem|btnGem", RegexOptions.IgnoreCase);

    // what is laid over others on purpose
    private static readonly Regex opened = new("tapOut|loading|block|popup|menu|claimed|lock|owned|hide|empty|countdown|disable|form$|chat|emoji|bubble|TabTitle", RegexOptions.IgnoreCase);

    // with the width of their pictures; the buttons are pressed in the first one
    private static readonly (string Name, int Width, int Height, int Picture)[] windows =
        [.. new[] { ("phone", 1080, 1920, 540), ("tall", 1080, 2400, 540), ("laptop", 1366, 768, 1366), ("desktop", 1920, 1080, 1366), ("ultrawide", 3440, 1440, 1900) }
            .Where(static window => (Environment.GetEnvironmentVariable("DUSKHOLLOW_WINDOW") ?? window.Item1) == window.Item1)];

    private readonly string language = Environment.GetEnvironmentVariable("DUSKHOLLOW_LANGUAGE") ?? "en";
    private readonly TimeSpan time = TimeSpan.FromMinutes(double.Parse(Environment.GetEnvironmentVariable("DUSKHOLLOW_MINUTES") ?? "30", System.Globalization.CultureInfo.InvariantCulture));
    private readonly string breaks = Environment.GetEnvironmentVariable("DUSKHOLLOW_BREAKS") ?? "";
    private readonly HashSet<string> pressed = [];
    private readonly HashSet<string> seen = [];
    private readonly HashSet<SceneObject> visited = [];
    private readonly SortedSet<string> faults = new(StringComparer.Ordinal);
    private readonly HashSet<string> wrong = [];
    private readonly List<string> passing = [];
    private Dictionary<string, int> money = [];
    private readonly System.Diagnostics.Stopwatch watch = System.Diagnostics.Stopwatch.StartNew();
    private Dictionary<string, ContactSheet> sheets = [];
    private Traveller player = null!;
    private Beliefs beliefs = null!;
    private bool isAlbum;
    private string name = "";

    private string Folder => Path.Combine(Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") ?? Path.Combine(AppContext.BaseDirectory, "pictures", "walk"), isAlbum ? language : $"{language}-{name}");

    private static SceneObject[] Layers => [UtilityUI.canvasMainTf!.Object, UtilityUI.LowPopupContainerTf!.Object, UtilityUI.canvasOverlayTf!.Object, UtilityUI.canvasOutsideTf!.Object];

    /// <summary>The screens and popups that are open, the uppermost last; notices lie above them, and so does the empty place of those that tell of gifts.</summary>
    private static List<SceneObject> Open => [.. Layers.SelectMany(static layer => layer.Children)
        .Where(static thing => thing is { Active: true, Name: not "_rtReceiveGiftNotice", Box: { BlocksPointer: true, Alpha: > 0 } } && thing.Get<NoticePopup>() is null)];

    /// <summary>DUSKHOLLOW_LANGUAGE is en, vi or th, DUSKHOLLOW_PICTURES a folder, DUSKHOLLOW_WINDOW the only one to walk through, such as laptop, DUSKHOLLOW_MINUTES the longest time, DUSKHOLLOW_SKIP a pattern for buttons to leave alone, DUSKHOLLOW_PLAYER who walks alone and has pictures taken, such as leader. With DUSKHOLLOW_BREAKS the line breaks under each button for a moment: deaf loses only the answers, dead everything; held keeps all back for a while. With double each button is clicked twice.</summary>
    /// <param name="who">The first one has come far, and has pictures taken; the last one leads a clan and has a partner.</param>
    [Theory(Explicit = true)]
    [InlineData("rich")]
    [InlineData("newcomer")]
    [InlineData("leader")]
    public void Every_button_leads_somewhere_and_every_text_has_room(string who)
    {
        Assert.SkipWhen((Environment.GetEnvironmentVariable("DUSKHOLLOW_PLAYER") ?? who) != who, "somebody else walks");
        (isAlbum, name) = (breaks == "" && who == (Environment.GetEnvironmentVariable("DUSKHOLLOW_PLAYER") ?? "rich"), who);
        if (Directory.Exists(Folder))
            Directory.Delete(Folder, recursive: true);
        sheets = windows.ToDictionary(static window => window.Name, window => new ContactSheet(Path.Combine(Folder, "sheets", window.Name)));
        // in the evening, the villagers have done their share of the day: what changes is the player's doing
        using (player = new Traveller(clock: new FastClock(TimeSpan.FromDays(1).TotalSeconds, null, DateTime.UtcNow.Date.AddHours(20))))
        {
            player.ComeHome();
            if (who != "newcomer")
                player.Change(Enrich);
            if (who == "leader")
                player.Change(store => Beliefs.Bind(player, store));
            ComeBack();
            beliefs = new Beliefs(player);
            while (watch.Elapsed < time && !Explore("home", 0))
                ComeBack();
            foreach (var door in Doors().Where(static door => !shunned.IsMatch(door.Name)))
            {
                if (watch.Elapsed > time)
                    break;
                var before = Open;
                door.Open();
                Settle();
                if (!Open.Except(before).Any())
                    Blame($"the door \"{door.Name}\" opens nothing");
                else if (!Explore($"{Door}{door.Name}", Deepest - 1))
                    ComeBack();
                // some are only parts of a screen, without a cross of their own
                Open.Except(before).ToList().ForEach(static thing => thing.Destroy());
                Settle();
            }
        }

        foreach (var sheet in sheets.Values)
            sheet.Dispose();
        output.WriteLine($"{seen.Count} screens, {pressed.Count} buttons, pictures in {Folder}");
        Directory.CreateDirectory(Folder);
        File.WriteAllLines(Path.Combine(Folder, "faults.txt"), faults);
        Assert.Empty(faults);
        Assert.Contains(pressed, static button => button.StartsWith("Menu/", StringComparison.Ordinal));
    }

    // far, rich, and known to many
    private static void Enrich(Store store)
    {
        var self = store.Find<Player>(store.All<Player>().Single(static player => !player.IsVillager).Id)!;
        (self.LevelPoints, self.Trophy, self.VipPoints) = (12000, 220, 300);
        var purse = store.Of<Purse>(self.Id);
        foreach (var (money, amount) in new[] { ("GL", 480250), ("GM", 34600) })
            purse.Money[money] = amount;
        foreach (var (item, amount) in new[] { ("fragCommon", 420), ("fragRare", 85), ("fragEpic", 12), ("iap_bp_25", 2), ("key_dragon_spin", 12), ("ring_rose", 1) })
            purse.Items[item] = new Stock(amount);
        store.Of<PassRecord>(self.Id).Points = 3600;
        var friends = store.Of<FriendBook>(self.Id);
        foreach (var (villager, index) in store.All<Player>().Where(static player => player.IsVillager).OrderBy(static player => player.Id, StringComparer.Ordinal).Take(14).Select(static (villager, index) => (villager, index)))
        {
            friends.Ties[villager.Id] = new Tie(index < 11 ? "friend" : "invitation", index * 120);
            store.Of<FriendBook>(villager.Id).Ties[self.Id] = new Tie(index < 11 ? "friend" : "pending", index * 120);
        }

        var letters = store.Of<Mailbox>(self.Id).Letters;
        letters.Insert(0, new Letter("walk-notice", LetterKind.Notice, DateTimeOffset.UtcNow, "FRIENDS_NEWS", "FRIENDSHIP_ENDED", []) { SenderName = "Hob" });
    }

    private static List<(string Name, Action Open)> Doors() =>
    [
        .. typeof(DeveloperDoorAttribute).Assembly.GetTypes()
            .SelectMany(static type => type.GetMethods(System.Reflection.BindingFlags.Static | System.Reflection.BindingFlags.NonPublic | System.Reflection.BindingFlags.Public))
            .Select(static method => ((System.Reflection.CustomAttributeExtensions.GetCustomAttribute<DeveloperDoorAttribute>(method))?.Name, method))
            .Where(static door => door.Name is not null)
            .Select(static door => (door.Name!, door.method.CreateDelegate<Action>())),
    ];

    private void ComeBack()
    {
        player.StartGame();
        player.See("Menu");
        new SetLanguage { language = language }.ApplyLanguage();
        Settle();
        player.Bed.Run(2);
        Settle();
        for (var greetings = 0; greetings < 8 && Open.Count > 1; greetings++)
        {
            Photograph(Name(Open[^1]));
            player.Bed.Press(Key.Escape);
            Settle();
        }
    }

    /// <summary>Presses whatever wasn't pressed yet; false when there is no way back.</summary>
    private bool Explore(string way, int depth)
    {
        var here = Open;
        if (here.Count == 0)
            return false;
        visited.Add(here[^1]);
        Photograph(way);
        while (watch.Elapsed < time && (Next(here[^1]) ?? (depth == 0 ? NextAtHome(here[^1]) : null)) is { } button)
        {
            var name = Name(button.Object);
            var (before, errors) = (Sight(), Errors());
            var noticed = Press(button, before);
            Settle(() => noticed |= Sight() != before);
            // what lies behind a door is made up, and the service refuses it
            Blame(Errors().Skip(errors.Count).Where(line => line.StartsWith("Exception", StringComparison.Ordinal) || (breaks == "" && !way.StartsWith(Door, StringComparison.Ordinal))).Select(line => $"{way} > {name}: {line}"));
            if (!noticed && Sight() == before && !(button.Exists() && button is Tab { Chosen: true }))
            {
                Blame($"{way} > {name} does nothing");
                continue;
            }

            if (!player.Game.Shows("Menu"))
                return false;
            var now = Open;
            if (now.SequenceEqual(here))
                Photograph($"{way} > {name}");
            else if (now.Count > here.Count || now[^1] != here[^1])
            {
                // some take the place of what they were opened from
                if (depth < Deepest && (now.Except(here).Any() || !visited.Contains(now[^1])) && !Explore($"{way} > {name}", depth + 1))
                    return false;
                if (!GoBack(here, $"{way} > {name}"))
                    return depth > 0 && here[^1].Exists() == false;
            }

            if (!way.StartsWith(Door, StringComparison.Ordinal))
                Compare($"{way} > {name}");
        }

        if (depth == 0 || here.Count < 2 || visited.Contains(here[^2]))
            return true;

        // a screen that has opened with a greeting over it
        player.Bed.Press(Key.Escape);
        Settle();
        return Open.Count == 0 || Open[^1] != here[^2] || Explore(way, depth);
    }

    /// <summary>Taps a button, on a line that breaks for a moment if that was asked for. Whether something has changed meanwhile.</summary>
    private bool Press(Button button, string before)
    {
        if (breaks == "")
        {
            player.Bed.Tap(Middle(button));
            return false;
        }

        if (breaks == "held")
            return Hold(button);
        if (breaks == "double")
            return Twice(button);
        var noticed = false;
        (player.Link.Deaf, player.Link.Dead) = (breaks == "deaf", breaks == "dead");
        player.Bed.Tap(Middle(button));
        for (var frames = 0; frames < 60; frames++)
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(5);
            noticed |= frames % 10 == 0 && Sight() != before;
        }

        player.Link.Deaf = player.Link.Dead = false;
        player.Link.Cut();
        WaitForService();
        return noticed;
    }

    /// <summary>Taps a button, and sees what the second press of a double click meets: another one, or the same one in a row that tells of something else by then.</summary>
    private bool Twice(Button button)
    {
        var (name, at, row) = (Name(button.Object), Middle(button), RowOf(button));
        player.Bed.Tap(at);
        for (var frames = 0; frames < 5; frames++)
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(15);
        }

        player.Game.Push(new InputEvent.Pointer(PointerPhase.Down, at));
        player.Game.Frame(TestGame.Step);
        if (player.Game.Root.FindAll<Box>().FindLast(static box => box.Has("pressed")) is { } met)
        {
            if (met != button)
                Blame($"{name}: the second press meets {Name(met.Object)}");
            else if (RowOf(button) != row)
                Blame($"{name}: the second press meets {RowOf(button)} instead of {row}");
        }

        player.Game.Push(new InputEvent.Pointer(PointerPhase.Cancel, at));
        player.Game.Frame(TestGame.Step);
        return false;

        // without what counts
        static string RowOf(Button button) => button.Exists() && button.Object.Above<List>() is not null
            ? string.Concat(button.Outer!.Object.FindAll<Text>().SelectMany(static text => $"{text.Value}|").Where(static letter => !char.IsDigit(letter)))
            : "";
    }

    /// <summary>Fills in what can be written, and taps a button twice while nothing comes through. Something has to tell that the game waits, and nothing may be asked for twice.</summary>
    private bool Hold(Button button)
    {
        var empty = Open[^1].FindAll<Field>().FindAll(static field => field is { Usable: true, Value: "", Frame.Width: > 0 });
        foreach (var field in empty)
        {
            player.Bed.Tap(Middle(field));
            player.Bed.Type("Garrick");
        }

        player.Bed.Run(0.5);
        if (!button.Exists() || !button.Usable)
            return true;
        var (name, at, before, noticed) = (Name(button.Object), Middle(button), Sight(), empty.Count > 0);
        player.Link.Asked.Clear();
        player.Link.Held = true;
        player.Bed.Tap(at);
        Pass(3);
        var (asked, changed) = (player.Link.Asked.Distinct().ToArray(), Sight() != before);
        if (asked.Length > 0 && !changed && !UtilityUI.IsWaiting)
            Blame($"{name} doesn't show that it waits for {string.Join(", ", asked)}");
        if (button.Exists() && player.Game.Pointer.ElementAt(at)?.Object.IsIn(button.Object) == true)
        {
            player.Link.Asked.Clear();
            player.Bed.Tap(at);
            Pass(0.5);
            Blame(player.Link.Asked.Where(asked.Contains).Select(call => $"{name} asks twice for {call}"));
        }

        player.Link.Held = false;
        WaitForService();
        return noticed || asked.Length > 0;

        void Pass(double seconds)
        {
            for (var left = seconds; left > 0; left -= 0.2)
            {
                player.Bed.Run(0.2);
                Thread.Sleep(50);

                // a notice comes and goes
                noticed |= Sight() != before;
            }
        }
    }

    /// <summary>What the game shows has to be what a fresh start would show, a moment later at the latest.</summary>
    private void Compare(string way)
    {
        // a box or a wheel tells what it brought when it is closed, and then it is compared
        if (GameInstaller.Instance.GetManager<Possessions>().IsHeld)
            return;
        var left = beliefs.Differences();
        for (var waits = 0; waits < 120 && !wrong.IsSupersetOf(left); waits++, left = beliefs.Differences())
        {
            player.Bed.Run(0.1);
            Thread.Sleep(50);
        }

        if (GameInstaller.Instance.GetManager<Possessions>().IsHeld)
            return;
        Blame(left.Where(wrong.Add).Select(fact => $"{way}: {fact}"));
        Blame(passing.Select(fact => $"{way}: {fact}"));
        passing.Clear();
    }

    /// <summary>A counter that changes shows at once what the service has, unless a prize is still a secret.</summary>
    private void CheckMoney()
    {
        var before = money;
        money = Traveller.Shown;
        if (before.Count == 0 || money.SequenceEqual(before) || GameInstaller.Instance.GetManager<Possessions>().IsHeld)
            return;
        var booked = player.Booked;
        passing.AddRange(money.Where(now => now.Value != before[now.Key] && now.Value != booked[now.Key]).Select(now => $"{now.Key} showed {now.Value} for a moment, but there were {booked[now.Key]}"));
    }

    private bool GoBack(List<SceneObject> here, string way)
    {
        for (var tries = 0; tries < 40; tries++)
        {
            if (Open.Count <= here.Count)
                return Open.SequenceEqual(here);

            // several boxes are opened one by one
            StepBack(agree: tries > 1);
        }

        Blame($"{way}: no way back from {string.Join(" over ", Open.Select(Name).Reverse())}");
        return false;
    }

    /// <summary>Escape, or yes to a party that asks whether one really leaves it.</summary>
    private void StepBack(bool agree)
    {
        if (agree && Open[^1].Get<ConfirmPopup>() is not null && Open[^1].FindAll<Button>().Find(static button => button is { Usable: true, Object.Name: "okBtn" }) is { } leave)
            player.Bed.Tap(Middle(leave));
        else
            player.Bed.Press(Key.Escape);
        Settle();
    }

    private Button? Next(SceneObject screen) => Next(screen, leaves: false) ?? Next(screen, leaves: true);

    private Button? Next(SceneObject screen, bool leaves)
    {
        foreach (var button in screen.FindAll<Button>())
        {
            if (leaving.IsMatch(button.Object.Name) != leaves || !button.Usable || button is Tab { Chosen: true } || shunned.IsMatch(Name(button.Object)) || Hidden(button))
                continue;
            // a greeting has several pages, and the first tap on a way to play only marks it
            var name = $"{Name(screen)}/{Name(button.Object)}";
            if (pressed.Add(name) || ((button.Object.Name is "_btnNext" or "_nextBtn" || name.EndsWith("Custom rooms", StringComparison.Ordinal)) && Enumerable.Range(2, 8).Any(page => pressed.Add($"{name} {page}"))))
                return button;
        }

        // further down there may be more
        foreach (var scroll in screen.FindAll<Scroll>())
            if (scroll.ScrollPosition is var before && before < scroll.ScrollSize - 2 && player.Game.Pointer.ElementAt(Middle(scroll))?.Object.IsIn(scroll.Object) == true)
            {
                scroll.ScrollPosition = Math.Min(scroll.ScrollSize, before + scroll.View * 0.8f);
                Settle();
                // a folded column stays where it is
                if (scroll.ScrollPosition > before)
                    return Next(screen, leaves);
            }

        return null;
    }

    // the way through the tabs ends elsewhere, while the square still has unpressed buttons
    private Button? NextAtHome(SceneObject menu)
    {
        // an answer to a proposal comes by itself, and covers the way back
        for (var tries = 0; tries < 8 && Open[^1] != menu && Open.Contains(menu); tries++)
        {
            Photograph(Name(Open[^1]));
            player.Bed.Press(Key.Escape);
            Settle();
        }

        if (player.Game.Shown("homeTabBtn")?.Find<Button>() is not { Usable: true } tab)
            return null;
        // a party comes when the service has answered, and lies over the square without being a popup
        WaitForService();
        if (Next(menu) is { } seat)
            return seat;
        for (var tries = 0; tries < 8 && player.Game.Root.Find<RoomPopup>() is not null; tries++)
        {
            StepBack(agree: true);
            WaitForService();
        }

        if (player.Game.Root.Find<RoomPopup>() is not null)
            Blame("home: no way out of the party");
        player.Bed.Tap(Middle(tab));
        Settle();
        player.Bed.Run(1);
        // the shelf under the three dots folds itself up
        if (player.Game.Shown("_extentBtn")?.Find<Button>() is { Usable: true } dots)
        {
            player.Bed.Tap(Middle(dots));
            Settle();
        }

        return Next(menu);
    }

    private void WaitForService()
    {
        for (var wait = 0; wait < 2000 && UtilityUI.IsWaiting; wait++)
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(5);
        }

        player.Bed.Run(1);
    }

    private bool Hidden(Button button) => button.Frame.Width <= 0 || player.Game.Pointer.ElementAt(Middle(button))?.Object.IsIn(button.Object) != true;

    /// <summary>What keeps a button from being pressed in its middle, though nothing has been opened over it; null for nothing.</summary>
    private Box? Cover(Button button, SceneObject screen)
    {
        if (!button.Usable || !button.BlocksPointer || !button.Catches || button.Frame.Width <= 0 || opened.IsMatch(button.Object.Name))
            return null;
        var middle = Middle(button);
        var (over, target) = (player.Game.Pointer.ElementAt(middle), player.Game.Pointer.TargetAt(middle));
        // what can be scrolled comes out from below, and a closed drawer hides what it holds
        for (var around = button.Outer; around is not null; around = around.Outer)
            if (around is Scroll ? over?.Object.IsIn(around.Object) != true : (around.ClipX || around.ClipY) && !around.Contains(middle))
                return null;
        if (over is null || !over.Object.IsIn(screen) || (target is not null && (target == button || target.Object.IsIn(button.Object) || button.Object.IsIn(target.Object))))
            return null;
        for (var at = over; at is not null && !button.Object.IsIn(at.Object); at = at.Outer)
            if (at.Written("touch") == "true" || opened.IsMatch(at.Object.Name) || opened.IsMatch(at.Node?.Key ?? "") || IsLarge(at))
                return null;
        return over;
    }

    // whatever takes half of the window has been opened, and so has what stands on a ground of that size
    private bool IsLarge(Box box) => box.Object.Children.Select(static child => child.Box).Append(box).Any(part =>
        part is not null && part.ToScreen(new SKPoint(part.Frame.Width, part.Frame.Height)) - part.ToScreen(default) is var size
        && Math.Abs(size.X * size.Y) > player.Game.Canvas.Width * player.Game.Canvas.Height / 2);

    private static SKPoint Middle(Box box) => box.ToScreen(new SKPoint(box.Frame.Width / 2, box.Frame.Height / 2));

    /// <summary>What an element is called, with the template in which it stands; tabs also by their words.</summary>
    private static string Name(SceneObject thing)
    {
        var around = thing.Parent;
        while (around?.Box is not null && around.Box.Node?.Key is null)
            around = around.Parent;
        if (around?.Box is null)
            return thing.Box?.Node?.Key ?? thing.Name;
        var words = thing.Box is Toggle || thing.Name.Contains("tab", StringComparison.OrdinalIgnoreCase) || thing.Box?.Node?.Names.Count is null or 0 ? thing.Find<Text>()?.Value ?? thing.Find<Image>()?.Sprite : null;
        // all ways to play are the same card
        if (around.Box.Node?.Key == "ModeCard")
            words = around.Find<Text>()?.Value;
        return $"{around.Box.Node?.Key}.{thing.Name}{words}";
    }

    /// <summary>Everything that a player would notice, but for clocks.</summary>
    private string Sight()
    {
        var sight = new System.Text.StringBuilder();
        foreach (var layer in Layers)
            Look(layer);
        return sight.ToString();

        void Look(SceneObject at)
        {
            if (!at.ActiveSelf || at.Box is { Alpha: <= 0 })
                return;
            sight.Append(at.Id).Append(at.Box is { Interactable: true } ? ' ' : '-');
            if (at.Box is Text text && !Clock().IsMatch(text.Value))
                sight.Append(text.Value);
            if (at.Box is Toggle { Chosen: true })
                sight.Append('x');
            if (at.Box is Image image)
                sight.Append(image.Sprite);
            if (at.Box is Scroll scroll)
                sight.Append(scroll.Object.Children.FirstOrDefault()?.Box?.Frame.Top);
            foreach (var child in at.Children)
                Look(child);
        }
    }

    private void Settle(Func<bool>? changed = null)
    {
        for (var frames = 0; frames < 150; frames++)
        {
            player.Bed.Run(TestGame.Step);
            Thread.Sleep(2);
            CheckMoney();

            // a notice comes and goes
            var moved = frames % 10 != 0 || changed?.Invoke() != false;
            if (frames > 20 && frames % 10 == 0 && player.Game.AtRest && !UtilityUI.IsWaiting && (frames > 90 || moved))
                break;
        }

        if (changed is not null)
            player.Bed.Run(0.3);
        // the walk presses the buttons of languages, too
        if (Content.Current.Texts.Language != language)
            new SetLanguage { language = language }.ApplyLanguage();
    }

    private void Photograph(string way)
    {
        if (Open is not [.., var top])
            return;
        // a screen is known by its templates and the pages that are open in it
        var look = string.Join(',', top.FindAll<Box>().Where(box => box.Drawn && box.Alpha > 0 && box.Node is { Names.Count: > 0 } && box is not Text).Select(static box => box.Node!.Names[0]).Distinct().Order());
        if (!seen.Add($"{Name(top)} {look}"))
            return;

        // what lies behind a door waits for data that only the game has
        if (!way.StartsWith(Door, StringComparison.Ordinal))
            Blame(top.FindAll<Button>().Where(static button => button is { Usable: true, IsHeard: false } && button is not Toggle && button.Object.Get<PressButton>() is null).Select(button => $"{Name(top)}: nobody hears {Name(button.Object)}"));
        if (!isAlbum)
            return;
        foreach (var (window, width, height, picture) in windows)
        {
            player.Game.Resize(width, height);
            player.Bed.Run(0.1);
            Blame(top.FindAll<Button>().Select(button => (Button: button, Over: Cover(button, top))).Where(static pair => pair.Over is not null).Select(pair => $"{Name(top)}: {Name(pair.Button.Object)} lies below {Name(pair.Over!.Object)} ({window})"));
            var file = Path.Combine(Folder, window, $"{seen.Count:000} {Safe().Replace(way, "-")[Math.Max(0, way.Length - 90)..]}.png");
            player.Bed.Save(file, picture);
            // each picture asks for the next ones, and only a drawn one asks
            for (var round = 0; round == 0 || (Content.Current.Art.Busy && round < 5); round++)
            {
                for (int wait = 0, quiet = 0; wait < 1000 && quiet < 10; wait++)
                {
                    player.Bed.Run(TestGame.Step);
                    Thread.Sleep(5);
                    quiet = Content.Current.Art.Busy ? 0 : quiet + 1;
                }

                player.Bed.Save(file, picture);
            }

            sheets[window].Add($"{seen.Count}", SKImage.FromEncodedData(file));
            // ids are copied, not read
            foreach (var text in top.FindAll<Text>().Where(static text => text.Value.Length > 0 && text.Frame.Width > 0))
            {
                if (text.Layout.Cut && text.Object.Name != "_txtPlayerId")
                    Blame($"{Name(text.Object)} in {Name(top)} ({window}) is cut: {text.Value}");
                if (text.Layout is var layout && Typesetter.IsTorn(layout, layout.Breaks))
                    Blame($"{Name(text.Object)} in {Name(top)} ({window}) tears a word apart: {text.Value}");
            }
        }

        player.Game.Resize(windows[0].Width, windows[0].Height);
        player.Bed.Run(0.1);
    }

    private List<string> Errors()
    {
        lock (player.Bed.Lines)
            return [.. player.Bed.Lines.Where(static line => line.StartsWith("E", StringComparison.Ordinal)).Select(static line => line.Split('\n')[0])];
    }

    private void Blame(string fault) => Blame([fault]);

    private void Blame(IEnumerable<string> found)
    {
        foreach (var fault in found)
            if (faults.Add(fault))
                File.AppendAllText(Path.Combine(Directory.CreateDirectory(Folder).FullName, "log.txt"), $"{fault}{Environment.NewLine}");
    }

    [GeneratedRegex(@"\d:\d\d|\d+ ?[smhd]\b")]
    private static partial Regex Clock();

    [GeneratedRegex(@"[^\w.> -]")]
    private static partial Regex Safe();
}
