/*
 * Drives a match screen through the messages its server would send, and checks seating, the
 * loading cover, the role deal, lost connections, the end screens and reporting. Each test builds
 * its own StagedMatch, sends packets through it or calls the portal's connection callbacks
 * directly, lets time run on the bed and then reads what the screen shows. Most tests call Seat
 * first, because roles, stages and reports refer to players who already sit somewhere. Send, and
 * with it Seat, Tell and Begin, already runs 0.6 seconds, which counts towards the waits in tests
 * about timing.
 */
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>The seats, the deal and the way into a match.</summary>
public sealed class TableTests
{
    /// <summary>
    /// Two updates about seat 1 arrive zero, one or two frames apart: first offline, then online.
    /// The later one has to win, even if the first is still being worked on when it comes in.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void What_comes_before_the_own_seat_is_known_undoes_nothing_that_comes_after(int frames)
    {
        using var match = new StagedMatch();
        // The row of seat 1 stands before the row with peer id 1, so the client reads about
        // another player before it learns its own seat.
        Send(1, new() { [PlayerPublic.SeatIndex] = 1, [PlayerPublic.PeerId] = 2, [PlayerPublic.IsOnline] = 0 }, new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.PeerId] = 1 });
        match.Bed.Run(frames / 60.0);
        Send(2, new Dictionary<PlayerPublic, int> { [PlayerPublic.SeatIndex] = 1, [PlayerPublic.IsOnline] = 1 });
        match.Bed.Run(0.6);
        Assert.True(match.Match.lsPlayerController[1]!.Presence.isOnline);

        // Puts the packet in the queue without running any time. StagedMatch.Send would let 0.6
        // seconds pass after the first packet and so hide the gap of a few frames that is tested
        // here.
        void Send(int number, params List<Dictionary<PlayerPublic, int>> rows) => match.Portal.Object.Get<RealtimeServerPortal>()!.EnqueueDirectPacket(
            new() { packetId = number, targetChannel = EventName.UPDATE_PUBLIC_DATA, packet = new PublicData { lsPlayerData = rows } });
    }

    /// <summary>
    /// The places are columns times rows, and some may stay empty: 7 players get 3 by 3, so 9
    /// places are active and 2 have nobody. In each case the last player sits in the bottom row,
    /// which the check of the last seat's lower edge relies on.
    /// </summary>
    [Theory]
    [InlineData(6, 2, 3, 6)]
    [InlineData(7, 3, 3, 9)]
    [InlineData(9, 3, 3, 9)]
    [InlineData(11, 3, 4, 12)]
    [InlineData(13, 3, 5, 15)]
    [InlineData(15, 3, 5, 15)]
    public void The_seats_fill_their_room(int players, int columns, int rows, int places)
    {
        using var match = new StagedMatch(players, BattleType.Normal);
        match.Bed.Run(0.1);
        var seats = match.Match.Seats().Select(static seat => seat.Object.Parent!.Box!.Frame).ToList();
        var grid = match.Match.lsPlayerController[0]!.Object.Parent!.Parent!;
        // The columns are counted from the layout itself, as the seats whose top equals that of
        // the first seat, and then compared with what the controller reports.
        Assert.Equal((players, columns, places), (seats.Count, seats.Count(seat => seat.Top == seats[0].Top), grid.Children.Count(static place => place.ActiveSelf)));
        Assert.Equal((columns, rows), (match.World.inGameController.GetNbColumn(), match.World.inGameController.GetNbRow()));

        // they stand side by side, and the last one within the grid
        Assert.True(seats[1].Left >= seats[0].Right && seats[columns].Top >= seats[0].Bottom);
        // The last seat must end in the lowest tenth of the grid: further down it would stick out,
        // further up the room would be wasted.
        Assert.InRange(seats[^1].Bottom, grid.Box!.Height * 0.9f, grid.Box.Height);
    }

    /// <summary>
    /// No packet is sent at all, so only the passing of time can change the title.
    /// </summary>
    [Fact]
    public void A_village_that_cannot_be_reached_says_so_before_it_gives_up()
    {
        using var match = new StagedMatch();
        Assert.Equal("The village gathers", match.Bed.TextOf("_txtLoadingTitle"));
        match.Bed.Run(8);
        Assert.Equal("Connecting to the match", match.Bed.TextOf("_txtLoadingTitle"));
    }

    /// <summary>
    /// Deck and role alone must leave the loading cover in place; it is the RolePick stage that
    /// takes it away. The role card then goes again when the night begins.
    /// </summary>
    [Fact]
    public void The_roles_are_dealt_once_and_uncover_the_village()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { gameDeckData = new() { lsRole = [RoleCode.Seer, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda] } });
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        Assert.True(match.Bed.Game.Shows("_goLoadingConnect"));
        match.Begin(TimeSystem.Stage.RolePick);
        match.Bed.Run(2.5);
        Assert.False(match.Bed.Game.Shows("_goLoadingConnect"));
        Assert.Equal("SEER", match.Bed.Game.Shown("_txtRoleMine")!.Get<Text>()!.Value);
        // Of the four dealt roles only the villager occurs twice, so a single "2X" is expected and
        // the roles that occur once carry no count.
        Assert.Equal(["2X"], match.Bed.Game.Root.FindAll<ItemRoleSetup>().SelectMany(static item => item.Object.FindAll<Text>()).Select(static text => text.Value));
        match.Begin(TimeSystem.Stage.Night);
        match.Bed.Run(0.5);
        Assert.False(match.Bed.Game.Shows("_txtRoleMine"));
        Assert.Equal(ScreenGame.InGame, GameInstaller.Instance.GetManager<GameManager>().screen);
    }

    /// <summary>
    /// The sign for a broken link comes between 2.8 and 3.2 seconds after the break. A break that
    /// recovers within 2.8 seconds must not raise it, not even later, which is why another second
    /// runs after the recovery.
    /// </summary>
    [Fact]
    public void A_short_break_of_the_link_shows_nothing_and_a_lost_link_is_told_once()
    {
        using var match = new StagedMatch();
        var signs = new List<bool>();
        match.World.RegisterListener<ShowLoadingSignal>(signal => signs.Add(signal.isActive));
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(2.8);
        match.Portal.OnRecoverPacketProcessCompleted();
        match.Bed.Run(1);
        Assert.DoesNotContain(true, signs);
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(3.2);
        Assert.True(signs[^1]);

        // An error and a closed connection are two reports of the same loss: the loading sign goes
        // off and just one popup may stand there.
        match.Portal.OnRealtimeConnectError("gone");
        match.Portal.OnRealtimeConnectionClosed(null);
        match.Bed.Run(0.5);
        Assert.False(signs[^1]);
        Assert.Single(match.Bed.Game.Root.FindAll<ConfirmPopup>());

        // what still tries to come back doesn't promise it beside that
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(3.2);
        Assert.False(match.Bed.Game.Shows("_goGameplayLoading"));
    }

    /// <summary>
    /// After 8 seconds the opening screen itself says that it is connecting. The sign for the
    /// broken link then appears as well, but must not repeat the same sentence.
    /// </summary>
    [Fact]
    public void A_line_that_is_lost_while_the_match_loads_is_told_once()
    {
        using var match = new StagedMatch();
        match.Bed.Run(8);
        Assert.Single(Signs());
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(3.5);
        Assert.True(match.Bed.Game.Shows("_goGameplayLoading"));
        Assert.Single(Signs());

        List<Text> Signs() => match.Bed.Game.Root.FindAll<Text>().FindAll(static text => text.Value == "Connecting to the match");
    }

    /// <summary>
    /// The stage lasts 5 seconds. With the 0.6 from Begin, 7.1 seconds have passed at the first
    /// check, when the delay is still tolerated, and 9.6 at the second, when the sign must show.
    /// The next stage removes it.
    /// </summary>
    [Fact]
    public void A_stage_that_does_not_end_shows_that_the_line_is_silent()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day, milliseconds: 5000);
        match.Bed.Run(6.5);
        Assert.False(match.Bed.Game.Shows("_goGameplayLoading"));
        match.Bed.Run(2.5);
        Assert.True(match.Bed.Game.Shows("_goGameplayLoading"));
        match.Begin(TimeSystem.Stage.Voting);
        Assert.False(match.Bed.Game.Shows("_goGameplayLoading"));
    }

    /// <summary>
    /// The End stage has to do two things: take away a sign that already shows, and keep a later
    /// break from raising a new one.
    /// </summary>
    [Fact]
    public void A_line_that_is_broken_at_the_end_covers_nothing()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(3.5);
        Assert.True(match.Bed.Game.Shows("_goGameplayLoading"));
        match.Begin(TimeSystem.Stage.End);
        Assert.False(match.Bed.Game.Shows("_goGameplayLoading"));
        match.Portal.OnRealtimeReconnecting();
        match.Bed.Run(3.5);
        Assert.False(match.Bed.Game.Shows("_goGameplayLoading"));
    }

    /// <summary>What lies above is also what a tap reaches.</summary>
    [Fact]
    public void After_the_end_the_log_lies_over_the_way_to_the_result_and_the_result_over_the_log()
    {
        // The same point on the screen, the middle of the chat's input field, is probed twice. It
        // must belong to the field while the log is open and to the result once that is opened.
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Begin(TimeSystem.Stage.End);
        // Set before ShowGameOverUI, with a delay far beyond the few seconds the test runs.
        GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.gameplay.delayBeforeShowForceBackToMenuPopup = 60;
        match.World.gameOverController.ShowGameOverUI();
        match.Bed.Until(() => match.Bed.Game.Shows("_btnShowChatWhenEndgame"), "the match is over");
        match.World.gameOverController.Object.Named("_btnShowChatWhenEndgame")!.Get<Button>()!.Click();
        match.Bed.Run(1);
        // there are no voices here, and the staged match waits for them
        match.Bed.Game.Root.Find<ConfirmPopup>()?.Object.SetActive(false);
        // The loading cover and the popup are switched off by hand, since either could take the
        // hit at the probed point.
        match.Bed.Game.Shown("_goLoadingConnect")?.SetActive(false);
        var entry = match.Bed.Game.Shown("_inputFieldChat")!.Box!;
        var middle = entry.ToScreen(new(entry.Frame.Width / 2, entry.Frame.Height / 2));
        Assert.True(match.Bed.Game.Pointer.ElementAt(middle)!.Object.IsIn(entry.Object));
        match.World.gameOverController.InvokeViewGameOver();
        match.Bed.Run(1);
        Assert.True(match.Bed.Game.Pointer.ElementAt(middle)!.Object.IsIn(match.Bed.Game.Shown("_goGameOver")!));
    }

    /// <summary>
    /// The pointer is asked what lies at the middle of the first row, so the list must be on top of
    /// the result and not merely active.
    /// </summary>
    [Fact]
    public void Whom_to_report_can_be_chosen_over_the_result()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Begin(TimeSystem.Stage.End);
        match.World.gameOverController.InvokeViewGameOver();
        match.Bed.Run(1);
        match.Bed.Tap("_btnReport");
        match.Bed.Run(1);
        var list = match.World.reportPlayerPopup.Object;
        var row = list.Find<InGamePlayerCellView>()!.Object.Box!;
        Assert.True(match.Bed.Game.Pointer.ElementAt(row.ToScreen(new(row.Frame.Width / 2, row.Frame.Height / 2)))!.Object.IsIn(list));

        // nobody reports himself
        Assert.Single(list.FindAll<InGamePlayerCellView>(), static one => one.Object is { Active: true, Box: Button { Interactable: false } });

        // what a ticket is good for is told in a sentence
        match.Bed.Tap("_btnDailyInfo");
        match.Bed.Run(1);
        // A space is enough to tell a sentence from a single word.
        Assert.Contains(" ", match.Bed.Game.Root.FindAll<ConfirmPopup>()[^1].Description);
    }

    /// <summary>
    /// The last row that has a flag is used, so a popup that simply took the first player would
    /// show the wrong name.
    /// </summary>
    [Fact]
    public void The_flag_beside_a_name_is_about_that_player()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Begin(TimeSystem.Stage.End);
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayersInGamePopup>(UtilityUI.canvasOverlayTf!).InitData(match.Match.matchingData.lsParticipants);
        match.Bed.Run(1);
        var row = match.Bed.Game.Root.FindAll<ItemPlayerOnline>().Last(static row => row.Object.Named("btn_report")!.Active);
        row.Object.Named("btn_report")!.Get<Button>()!.Click();
        match.Bed.Run(1);
        Assert.Equal(row.Object.Named("seatNameTxt")!.Get<Text>()!.Value, match.Bed.Game.Root.Find<ReportedPopup>()!.Object.Named("_txtName")!.Get<Text>()!.Value);

        // nobody answers here: a request that didn't arrive can be sent again
        var ask = row.Object.Named("btn_add_friend")!.Get<Button>()!;
        // The button locks at once on the click, which prevents a second request while the first
        // is under way, and opens again when no answer comes.
        ask.Click();
        Assert.False(ask.Interactable);
        match.Bed.Until(() => ask.Interactable, "the player can be asked again");
    }

    /// <summary>
    /// Nobody touches the toggle: choosing a partner in the list has to tick it.
    /// </summary>
    [Fact]
    public void A_report_is_about_the_partner_who_is_named_in_it()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Begin(TimeSystem.Stage.End);
        var report = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ReportedPopup>(UtilityUI.canvasOverlayTf!);
        report.InitData(match.Match.matchingData.lsParticipants[1]);
        report.Object.Named("_teamupDrop")!.Get<Dropdown>()!.Value = 2;
        Assert.True(report.Object.Named("_toggleTeamup")!.Get<Toggle>()!.Chosen);
    }

    /// <summary>
    /// Replacing playerReportData stands for the new start. The name can only come back if
    /// NoteReport also kept it outside that object.
    /// </summary>
    [Fact]
    public void Whoever_was_reported_is_known_after_a_new_start()
    {
        using var match = new StagedMatch();
        match.Match.NoteReport("p2");
        match.Match.playerReportData = new();
        match.Match.SetupReportNormalTicketData();
        Assert.Equal(["p2"], match.Match.playerReportData.lsReportedPlayerWithNormalTicket);
    }

    /// <summary>
    /// The saved match id is still there after 29 seconds and gone after 31, so the limit lies
    /// between them.
    /// </summary>
    [Fact]
    public void A_match_that_does_not_begin_is_given_up()
    {
        using var match = new StagedMatch();
        DataManager.SetString(SaveTag.MatchIdLast, "m1");
        match.Bed.Run(29);
        Assert.Equal("m1", DataManager.GetString(SaveTag.MatchIdLast));
        match.Bed.Run(2);
        Assert.Equal("", DataManager.GetString(SaveTag.MatchIdLast));
    }

    /// <summary>How often the window calls somebody who looks elsewhere: in the first night, and at the vote.</summary>
    [Theory]
    [InlineData(RoleCode.Villager, 0, 1)]
    [InlineData(RoleCode.Seer, 1, 2)]
    public void The_match_calls_the_player_when_there_is_something_to_do(RoleCode role, int atNight, int atVote)
    {
        // The expected numbers are running totals: a seer is called once at night and once more at
        // the vote, which makes 2, a villager only at the vote. The counter is put in after the
        // match has opened, so earlier calls don't count.
        using var match = new StagedMatch();
        var desktop = new Desktop();
        match.Bed.Game.Platform = desktop;
        match.Seat();
        match.Tell((PlayerPrivate.SeatIndex, 0), (PlayerPrivate.RoleNow, (int)role), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Begin(TimeSystem.Stage.Night);
        Assert.Equal(atNight, desktop.Calls);
        match.Begin(TimeSystem.Stage.Voting);
        Assert.Equal(atVote, desktop.Calls);
    }

    /// <summary>
    /// The painted pictures are forgotten and the listener is attached before the night begins;
    /// otherwise the day's village could be ready already, or arrive unnoticed. Finish then
    /// completes the pending work before the check.
    /// </summary>
    [Fact]
    public void The_village_of_the_day_is_painted_while_the_players_sleep()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        Content.Current.Art.ForgetUnseen();
        var painted = new HashSet<string>();
        Content.Current.Art.Arrived += name => painted.Add(name);
        match.Begin(TimeSystem.Stage.Night);
        Content.Current.Art.Finish();
        Assert.Contains("square-day/4-village", painted);
    }

    /// <summary>
    /// Counts the calls for the player's attention, so that a test can read them.
    /// </summary>
    private sealed class Desktop : Duskhollow.Engine.Platform
    {
        public int Calls { get; private set; }

        public override void CallPlayer() => Calls++;
    }
}
