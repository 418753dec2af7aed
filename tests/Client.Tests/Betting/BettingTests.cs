/*
 * Plays the betting table inside the running game, with the test speaking for the server. The
 * constructor loads the game up to the login screen, sets up player, day and config, and opens the
 * table's menu. Tests build messages with Room and Round, hand them to the table through Hear, and
 * act through TapOn, TakeBack and key presses. Each message carries the server's time, and running
 * the bed moves the clock on from there, so the order of messages and waits decides which phase
 * the table is in.
 */
using Newtonsoft.Json.Linq;
using SkiaSharp;

namespace Duskhollow.Client.Tests.Betting;

/// <summary>The betting table with a server whose words the test speaks.</summary>
public sealed class BettingTests : IDisposable
{
    private const string Me = "me";
    /// <summary>
    /// Seconds on the server's clock. A room heard at 100 is three seconds short of the betting,
    /// which then stays open for 20 seconds, until 123.
    /// </summary>
    private const int Start = 103;
    private const int Stop = 123;

    private readonly ScriptedServer server = new();
    private readonly TestBed bed = new();
    private readonly QBTManager table;

    public BettingTests()
    {
        FirstScene.Load();
        bed.Until(() => bed.Game.Shows("LoginScene"), "the game has started");
        HostTable.Map(Platform.Current.Deployment.Gateway.host, server.Address);
        UtilityUI.canvasMainTf!.Object.DestroyChildren();
        Player.playerId = Me;
        GlobalData.Set(new DailyData());
        // The gold chips are out of order on purpose for the reader to note: a tap without
        // choosing a chip stakes 100, not the 500 that comes first. The tests' sums rest on that.
        GlobalData.Set(new QBTConfig
        {
            setting = new()
            {
                client = new() { betSetting = new() { lsGoldBet = [500, 100, 200], lsGemBet = [1, 2, 5] }, goldThreshold = 1000, gemThreshold = 10, durationPerBet = 2, minGoldPerBet = 100, minGemPerBet = 1, timeLimitPerRequest = 1 },
            },
        });
        GameInstaller.Instance.GetManager<PlayfabManager>().SetSocketHost(new() { QBT = server.Address.ToString() });
        // The menu is loaded last, so that the table finds the player, the config and the socket
        // address ready when it starts.
        var menu = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(Constant.PATH_QBT_MENU, UtilityUI.LowPopupContainerTf!);
        menu.Get<QBTMenuController>()!.SetData(QBTManager.Gold);
        table = menu.Get<QBTManager>()!;
    }

    /// <summary>
    /// Looked up anew on each use, because a test replaces the whole player record while the table
    /// is open.
    /// </summary>
    private static PlayfabPlayerData Player => GameInstaller.Instance.GetManager<DataAdmin>().playerData;

    public void Dispose()
    {
        // The game goes first, so that it doesn't run on against a server that is already closed.
        bed.Dispose();
        server.Dispose();
    }

    [Fact]
    public void A_player_bets_sees_the_dice_and_has_his_prize()
    {
        Hear(Room(now: 100, budget: 1000));
        Assert.True(bed.Game.Shows("_goWolf"));
        // The clock stands at about 100, before the start at 103, so the tap is refused and the
        // budget stays whole.
        TapOn(0);
        Assert.Equal("NOT_TIME_BETTING", Notice());
        Assert.Equal("1,000", Text("_mineCell", "_txtBudget"));

        BeginBetting();
        TapOn(0);
        TapOn(3);
        TapOn(0);

        // the window may change while they fly
        bed.Game.Resize(2560, 1080);
        bed.Run(0.5);
        Assert.All(table.Object.FindAll<CurrencyPileCell>(), static pile => Assert.Equal(0, pile.Box.Position.Length, 1f));
        // Two taps on cell 0 and one on cell 3 make 200 and 100, and 1000 - 300 leaves 700, before
        // the server has confirmed anything.
        Assert.Equal(("200", "100", "700"), (Stake(0), Stake(3), Text("_mineCell", "_txtBudget")));

        // somebody else's bet brings news in which the own stakes are still missing
        Hear(Room(now: 106, budget: 1000, stakes: [("ann", "Killer", 300)]));
        Assert.Equal(("200", "100", "700"), (Stake(0), Stake(3), Text("_mineCell", "_txtBudget")));

        bed.Run(2);
        Hear(Room(now: 108, budget: 700, stakes: [(Me, "Seer", 200), (Me, "Fool", 100)]));
        // The stakes of 200 and 100 have left 700. Two dice show Seer, so that stake pays 200 + 2
        // * 200 = 600, and the budget becomes 700 + 600 = 1300. No die shows Fool, so its 100 is
        // lost.
        Hear(Room(now: 130, budget: 1300, start: 136, last: Round(Start, [(Me, "Seer", 200), (Me, "Fool", 100)], ("Seer", 2), ("Killer", 1))));
        Assert.Equal(QBT.State.ShowResult, table.CurrentState);
        TakeBack();
        Assert.Equal("NOT_TIME_BETTING", Notice());
        bed.Until(() => bed.Game.Shows("_goResultPanel"), "the dice show");
        // The winning cell shows the payout, while the lost stake stays visible until the next
        // round clears both.
        Assert.Equal(("600", "100"), (Stake(0), Stake(3)));
        bed.Until(() => table.CurrentState == QBT.State.Betting, "the next round");
        Assert.Equal(("", "", "1,300"), (Stake(0), Stake(3), Text("_mineCell", "_txtBudget")));
        Assert.Empty(bed.Failures);
    }

    /// <summary>A new day begins, or a broken line comes back, and the record that holds the clock is another one.</summary>
    [Fact]
    public void Betting_ends_though_the_players_day_was_read_anew()
    {
        // Replaced after the table has opened: a table that held on to the earlier record would
        // read a clock that no longer follows the messages.
        GlobalData.Set(new DailyData());
        Hear(Room(now: 100, budget: 1000));
        BeginBetting();
        // No message announces the end. The clock alone has to carry the table past 123.
        bed.Run(Stop - Start);
        Assert.Equal(QBT.State.ShowResult, table.CurrentState);
    }

    /// <summary>What never reached the server doesn't lie on the table, and what came from another window does.</summary>
    [Fact]
    public void The_server_has_the_last_word_about_stakes()
    {
        Hear(Room(now: 100, budget: 150));
        BeginBetting();
        TapOn(0);
        // The first 100 leaves 50 of the 150, so the second tap is refused and changes neither
        // stake nor budget.
        TapOn(0);
        Assert.Equal(("NOT_ENOUGH_GOLD", "100", "50"), (Notice(), Stake(0), Text("_mineCell", "_txtBudget")));
        TakeBack();
        bed.Run(3);
        // The server knows nothing of the 100 on cell 0 but has 20 on Villager, which is cell 5,
        // and 150 - 20 = 130 agrees with its budget.
        Hear(Room(now: 110, budget: 130, stakes: [(Me, "Villager", 20)]));
        Assert.Equal(("", "20", "130"), (Stake(0), Stake(5), Text("_mineCell", "_txtBudget")));
    }

    [Fact]
    public void Who_gets_up_takes_along_what_lies_on_the_table()
    {
        Hear(Room(now: 100, budget: 1300, stakes: [(Me, "Killer", 500)]));
        BeginBetting();
        for (var i = 0; i < 3; i++)
            TapOn(1);
        // the first Escape only closes the chat
        bed.Game.Shown("_btnChat")!.Get<Button>()!.Click();
        bed.Press(Key.Escape);
        Assert.Equal((true, false), (bed.Game.Shows("QbtTableMenu"), bed.Game.Shows("_goChatPanel")));

        // meanwhile he has become somebody
        GameInstaller.Instance.GetManager<DataAdmin>().playerData = new() { playerId = Me, trophy = 7 };
        bed.Press(Key.Escape);
        // The three taps moved 300 from the budget to the table, so 1000 + 300 + the earlier 500
        // come back as 1800. They must land in the new player record and leave its trophies alone.
        Assert.Equal((1800, 7), (Player.gold, Player.trophy));
        bed.Until(() => !bed.Game.Shows("QbtTableMenu"), "the table is gone");
        Assert.Equal(0, GlobalData.Get<DailyData>()!.estimatedServerTimeQBT);
    }

    [Fact]
    public void Everybody_keeps_his_seat()
    {
        Hear(Room(now: 100, budget: 1, people: ["ann", "bob"]));
        // Bob has left and the order has changed. Ann keeps the first seat, Cid takes Bob's, and
        // the third stays empty: the own player, whom Room always adds, doesn't get one of these.
        Hear(Room(now: 101, budget: 1, people: ["cid", "ann"]));
        // Inactive cells are included so that an empty seat is counted even when it is hidden.
        var seats = table.Object.FindAll<QBTPlayerCell>(inactive: true).Select(static seat => seat.PlayerId).ToArray();
        Assert.Equal(["ann", "cid", ""], seats[..3]);
    }

    [Fact]
    public void What_somebody_says_covers_neither_a_die_nor_the_clock()
    {
        string[] people = ["ann", "bob", "cid", "dan", "eve"];
        Hear(Room(now: 100, budget: 1, people: people));
        BeginBetting();
        foreach (var speaker in people)
            Hear(new JObject { ["type"] = "QBT_CHAT_ROOM", ["data"] = new JObject { ["msg"] = "All on the Seer!" }, ["sender"] = new JObject { ["uid"] = speaker } });
        bed.Run(0.5);
        var words = table.Object.FindAll<QBTChatBubble>().Select(static bubble => Place(bubble.Object.Box!)).ToArray();
        var dice = table.Object.FindAll<Image>().Where(static image => image.Object.Name.Contains("_lsDice")).Select(static die => Place(die.Object.Parent!.Box!)).ToArray();
        // The counts come first, because the check below would also pass if no bubble or no die
        // had been found.
        Assert.Equal((5, 3), (words.Length, dice.Length));
        Assert.DoesNotContain(words, word => dice.Append(Place(bed.Game.Shown("_bettingTimer")!.Box!)).Any(covered => covered.IntersectsWith(word)));

        static SKRect Place(Box box)
        {
            // In a mirrored box the left corner lands on the right of the screen. Sorting the X
            // values keeps the rectangle upright, since a reversed one would give wrong answers
            // about overlaps.
            var (from, to) = (box.ToScreen(default), box.ToScreen(new(box.Width, box.Height)));
            return new(Math.Min(from.X, to.X), from.Y, Math.Max(from.X, to.X), to.Y);
        }
    }

    /// <summary>Neither a silent server nor one that has forgotten the player keeps him.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_table_that_fails_lets_the_player_go(bool isSilent)
    {
        // The silent case sends nothing at all, so the table has to give up by itself. In the
        // other case the player is first seated, then missing from the next room, and a dialog has
        // to be confirmed.
        if (!isSilent)
        {
            Hear(Room(now: 100, budget: 1));
            var room = Room(now: 101, budget: 1);
            ((JObject)room["room"]!["dictPlayer"]!).Remove(Me);
            Hear(room);
            bed.Run(0.5);
            bed.Tap("okBtn");
        }

        bed.Until(() => !bed.Game.Shows("QbtTableMenu"), "the table is gone");
        Assert.False(UtilityUI.IsWaiting);
    }

    private void Hear(JToken message)
    {
        // The message goes straight to the table without a socket. The short run lets the table
        // act on it and also moves the clock by 0.05 seconds.
        table.OnMessageReceived(message);
        bed.Run(0.05);
    }

    private void BeginBetting() => bed.Until(() => table.CurrentState == QBT.State.Betting, "bets are taken");

    private void TapOn(int cell)
    {
        // Cells are counted in the order in which the tree holds them: 0 is Seer, 3 is Fool and 5
        // is Villager.
        table.Object.FindAll<QBTBetRoleCell>()[cell].Object.FindAll<Button>()[0].Click();
        bed.Run(0.05);
    }

    private void TakeBack()
    {
        table.Object.FindAll<Button>().First(static button => button.Object.Name.Contains("_btnWithdraw")).Click();
        bed.Run(0.05);
    }

    /// <summary>The own stake on a cell; empty without one.</summary>
    private string Stake(int cell) => table.Object.FindAll<QBTBetRoleCell>()[cell].Object.FindAll<Text>().LastOrDefault(static text => text.Object.Name.Contains("_txtMineBet"))?.Value ?? "";

    private string Text(string part, string name) => table.Object.Named(part)!.FindAll<Text>().First(text => text.Object.Name.Contains(name)).Value;

    private string Notice()
    {
        // Takes the newest notice and finds the key whose translation it shows, so the tests don't
        // depend on the language. Any other text makes First throw.
        var shown = bed.TextOf(bed.Game.Root.FindAll<NoticePopup>()[^1].Object.Find<Text>()!.Object.Name);
        return new[] { "NOT_TIME_BETTING", "NOT_ENOUGH_GOLD" }.First(key => Utilities.GetLocalize(key) == shown);
    }

    /// <summary>
    /// The own player is added to whoever is named, so people must not contain him: a JObject
    /// refuses a second property of the same name. Everybody gets the same budget.
    /// </summary>
    private static JObject Room(int now, int budget, int start = Start, (string Who, string Target, int Amount)[]? stakes = null, JObject? last = null, string[]? people = null) => new()
    {
        ["type"] = "QBT_UPDATE_ROOM_BET",
        ["room"] = new JObject
        {
            ["id"] = "room",
            ["playCurrency"] = "GL",
            ["dictPlayer"] = new JObject((people ?? ["ann"]).Append(Me).Select(id => new JProperty(id, new JObject { ["playerId"] = id, ["displayName"] = id, ["budget"] = budget }))),
            ["currentPlayTable"] = Round(start, stakes ?? []),
            ["lastPlayTable"] = last,
            ["tsNow"] = now,
        },
    };

    /// <summary>
    /// The length of a round is fixed, so a start at 136 gives a stop at 156. Stakes are grouped by
    /// player and then keyed by target, so a player may name each target only once per round.
    /// </summary>
    private static JObject Round(int start, (string Who, string Target, int Amount)[] stakes, params (string Target, int Count)[] dice) => new()
    {
        ["tsStartReceiveBet"] = start,
        ["tsStopReceiveBet"] = start + Stop - Start,
        ["result"] = new JObject(dice.Select(static die => new JProperty(die.Target, die.Count))),
        ["dictPlayerBet"] = new JObject(stakes.GroupBy(static stake => stake.Who).Select(static own => new JProperty(own.Key,
            new JObject(own.Select(static stake => new JProperty(stake.Target, new JObject { ["playerId"] = stake.Who, ["amount"] = stake.Amount, ["betTarget"] = stake.Target })))))),
    };
}
