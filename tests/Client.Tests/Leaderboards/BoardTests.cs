/*
 * Drives the leaderboard screens and checks what they show, how often their boards are asked for
 * and where their lists stand. The screen tests open a SessionBed, call Settle, and then let the
 * game run until a named condition holds, because answers arrive while it runs. Where a board
 * needs known content, session.Script answers the GetLeaderboard call with rows from Owls and
 * returns null for other calls. The requests recorded by session.Sent show whether a board was
 * read again or kept. The last three tests need no session and check the ladder, the ranking of
 * friends and the merging of rewards directly.
 */
using Duskhollow.Client.Tests.Events;
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Leaderboards;

public sealed class BoardTests
{
    [Fact]
    public void Boards_are_read_once_and_keep_their_period_when_the_player_goes_on()
    {
        using var session = new SessionBed();
        var bed = session.Bed;
        session.Settle();
        bed.Until(() => bed.Game.AtRest, "home is at rest");
        bed.Tap("leaderboardTrophyBtn");
        Loaded();
        Assert.True(bed.Game.Shows("_playerNameTxt"));
        Assert.True(bed.Game.Shows("_noRanking"));

        // Week is chosen before the rich board is opened, yet the clan board comes up on month,
        // and the rich board is back on week afterwards. A period that was shared by the tabs
        // would fail one of the two lbTabSub checks.
        bed.Tap("_weeklyBtn");
        Loaded();
        bed.Tap("_richBtn");
        Loaded();
        bed.Tap("_clanBtn");
        Loaded();
        Assert.Equal(LbTabSub.month, Popup().lbTabSub);
        Assert.False(bed.Game.Shows("_playerNameTxt"));
        // Counted after the clan board has loaded, so that its request is the last one. Going back
        // to the rich board must leave this number as it is.
        var asked = session.Sent("GetLeaderboard").Count();
        Assert.Contains("clan_active_month", session.Sent("GetLeaderboard").Last());

        bed.Tap("_richBtn");
        Loaded();
        Assert.Equal(LbTabSub.week, Popup().lbTabSub);
        Assert.Equal(asked, session.Sent("GetLeaderboard").Count());

        // the next day has its own, and another place for the player
        var places = session.Sent("GetLeaderboardAroundPlayer").Count();
        BeginNextDay();
        Loaded();
        Assert.Equal((asked + 1, places + 1), (session.Sent("GetLeaderboard").Count(), session.Sent("GetLeaderboardAroundPlayer").Count()));

        // an unreadable board is empty, and is asked for again
        session.Script = static request => request.Call.EndsWith("GetLeaderboard", StringComparison.Ordinal) ? Answer.Refusal("404") : null;
        // This tap has to send a request for the refusal to be met. The popup is closed before
        // Loaded is called, since Loaded waits until no ConfirmPopup shows.
        bed.Tap("_monthlyBtn");
        session.See("ConfirmPopup");
        bed.Press(Key.Escape);
        Loaded();
        Assert.False(bed.Game.Shows("_playerNameTxt"));
        session.Script = null;
        // Month is the chosen period already, so the test goes to week and back to open it anew.
        // The names can only appear if the refused board wasn't kept as an empty one.
        bed.Tap("_weeklyBtn");
        bed.Tap("_monthlyBtn");
        bed.Until(() => bed.Game.Shows("_playerNameTxt"), "the board of the month shows");
        Assert.Empty(bed.Failures);

        void Loaded()
        {
            // The short run lets the loading signs come up first. Without it the wait could end at
            // once, on the state from before the tap.
            bed.Run(0.3);
            bed.Until(() => !bed.Game.Shows("_loadingObj") && !bed.Game.Shows("_loadingMyRankObj") && !bed.Game.Shows("ConfirmPopup"), "the board is there");
        }

        LeaderboardPopup Popup() => bed.Game.Root.Find<LeaderboardPopup>()!;
    }

    /// <summary>
    /// With 0 players the scrollView shows but no name does, with 2 there are names and no
    /// scrollView, and with 5 both show.
    /// </summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(2, false)]
    [InlineData(5, true)]
    public void A_board_says_that_nobody_is_there_only_when_the_podium_is_empty_too(int players, bool hasList)
    {
        using var session = new SessionBed(running: "Noel2020");
        // Set before Settle and before a board is loaded, so that the first read already gets
        // these rows. In this kind of string only doubled braces insert a value; the single ones
        // belong to the JSON.
        session.Script = request => request.Call.EndsWith("GetLeaderboard", StringComparison.Ordinal) ? Answer.Data($$"""{"Version":4,"Leaderboard":[{{Owls(players)}}]}""") : null;
        session.Settle();
        var assets = GameInstaller.Instance.GetManager<AssetsManager>();
        foreach (var name in new[] { "LeaderboardPopup", "EventRanks" })
        {
            var board = assets.LoadSceneObject(name, UtilityUI.canvasOverlayTf!);
            // Just an object that carries a SeasonLeaderboardPopup is told its season and board;
            // for one without it the call is skipped.
            board.Get<SeasonLeaderboardPopup>()?.SetData("Noel2020", "candy");
            session.Bed.Run(0.3);
            session.Bed.Until(() => !session.Game.Shows("_loadingObj"), "the board is read");
            session.Bed.Run(0.1);
            Assert.Equal(players > 0, session.Game.Shows("_playerNameTxt"));
            Assert.Equal(hasList, session.Game.Shows("scrollView"));
            // Shows looks through the game by name, and both boards are checked by the same names.
            // One left standing could answer for the next.
            board.Destroy();
        }
    }

    [Fact]
    public void Whoever_gives_something_from_a_board_stays_where_he_is_in_it()
    {
        using var session = new SessionBed();
        session.Script = request => request.Call.EndsWith("GetLeaderboard", StringComparison.Ordinal) ? Answer.Data($$"""{"Version":4,"Leaderboard":[{{Owls(50)}}]}""") : null;
        session.Settle();
        session.Bed.Until(() => session.Game.AtRest, "home is at rest");
        session.Bed.Tap("leaderboardTrophyBtn");
        session.Bed.Until(() => session.Game.Shows("_playerNameTxt") && session.Game.AtRest, "the board shows");
        // The list is looked up once and kept, so the position checked at the end belongs to the
        // same list that was scrolled.
        var list = session.Game.Find<LeaderboardPopup>()!.Object.Named("scrollView")!.Get<Engine.List>()!;
        list.ScrollPosition = 900;
        session.Bed.Run(0.1);
        var asked = session.Sent("GetLeaderboard").Count();
        // The gems are changed directly in the data and then announced by TellChanges. The wait
        // below ends only if that leads to another GetLeaderboard request.
        SessionBed.Admin.playerData.gem -= 5;
        CurrencyManager.Instance.TellChanges();
        session.Bed.Until(() => session.Sent("GetLeaderboard").Count() > asked, "the board is read anew");
        // The count rises when the request is sent, not when its answer is shown. This run gives
        // the new rows time to arrive before the position is checked.
        session.Bed.Run(0.5);
        Assert.InRange(list.ScrollPosition, 890, 910);
        Assert.Empty(session.Bed.Failures);
    }

    [Fact]
    public void The_next_board_of_an_event_begins_at_its_top()
    {
        using var session = new SessionBed(running: "Noel2020");
        session.Script = request => request.Call.EndsWith("GetLeaderboard", StringComparison.Ordinal) ? Answer.Data($$"""{"Version":4,"Leaderboard":[{{Owls(50)}}]}""") : null;
        session.Settle();
        var board = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject("EventRanks", UtilityUI.canvasOverlayTf!);
        var list = board.Named("scrollView")!.Get<Engine.List>()!;
        Read();
        list.ScrollPosition = 900;
        session.Bed.Run(0.1);
        // Proves that the scroll was taken. Otherwise the 0 after the change of board could come
        // from a list that had never moved.
        Assert.Equal(900, list.ScrollPosition);
        session.Bed.Tap("_weeklyBtn");
        Read();
        Assert.Equal(0, list.ScrollPosition);

        void Read()
        {
            session.Bed.Run(0.3);
            session.Bed.Until(() => !session.Game.Shows("_loadingObj"), "the board is read");
            session.Bed.Run(0.1);
        }
    }

    /// <summary>
    /// Opens the history of the running season and expects three boards, each with the same single
    /// winner. The name is compared without the word joiners (U+2060) that may stand at its ends.
    /// </summary>
    [Fact]
    public void Each_past_board_of_a_season_names_its_best_and_the_own_place()
    {
        using var session = new SessionBed(running: "Noel2020");
        session.Settle();
        session.See("_noel2020EventBtn").Get<Button>()!.Click();
        session.See("eventInfoController");
        for (var i = 0; i < 3; i++)
            Tap("_btnNext");
        Tap("tabButtonLeaderboard");
        // Scripted only now, just before the history is opened, so the way to it runs on the usual
        // answers. The winner has an avatar, which lets the test tell a picture from
        // avatarDefault.
        session.Script = static request => request.Call.EndsWith("GetLeaderboard", StringComparison.Ordinal)
            ? Answer.Data("""{"Version":4,"Leaderboard":[{"PlayFabId":"P0","DisplayName":"Owl","Position":0,"StatValue":1,"Avatar":"https://pictures.duskhollow.example/avatar_13"}]}""") : null;
        Tap("_lbHistoryBtn");
        session.Bed.Until(() => session.Game.Root.Find<SeasonLeaderboardHistoryPanel>()!.Object.FindAll<LeaderboardRewardView>().Count == 3, "the winners are read");
        session.Bed.Run(0.5);
        // Comparing with a sequence of three checks the number of boards and each text at once.
        Assert.Equal(
            Enumerable.Repeat("You aren't on this board.", 3),
            session.Game.Root.Find<SeasonLeaderboardHistoryPanel>()!.Object.FindAll<LeaderboardRewardView>().Select(static board => board.Object.Named("_txtYourRank")!.Get<Text>()!.Value));

        // the final one, too, while it still runs
        Assert.Equal(Enumerable.Repeat(("Owl", true), 3), session.Game.Root.Find<SeasonLeaderboardHistoryPanel>()!.Object.FindAll<LeaderboardRewardView>()
            .Select(static board => (board.Object.Named("_txtDuration")!.Get<Text>()!.Value.Trim('\u2060'), board.Object.Named("_imgAvatar")!.Get<Image>()!.Sprite != "avatarDefault")));

        // the winners are counted back from today
        var places = session.Sent("GetLeaderboardAroundPlayer").Count();
        // Each of the three boards asks for the player's place again, so the wait is for exactly
        // three more requests.
        BeginNextDay();
        session.Bed.Until(() => session.Sent("GetLeaderboardAroundPlayer").Count() == places + 3, "today's boards are known");

        void Tap(string name)
        {
            session.Bed.Until(() => session.Game.AtRest, "the screen is at rest");
            session.Bed.Tap(name);
        }
    }

    /// <summary>
    /// The second value is a text that appears only once the list has been read, and it must match
    /// a whole text: "10" isn't found in "100".
    /// </summary>
    [Theory]
    [InlineData("btnLeaderboard", "10")]
    [InlineData("btnSeasonHistory", "No season played yet")]
    public void A_list_of_ranked_play_that_nobody_has_answered_is_read_when_the_line_is_back(string button, string text)
    {
        using var session = new SessionBed();
        session.Settle();
        var modes = Managers.Popups.ShowPopup<ChooseGameModePopup>(UtilityUI.canvasOverlayTf!);
        // Cut after the popup is open and before the click, so it is the list's own request that
        // fails.
        session.Script = static _ => Answer.Cut;
        modes.Object.Named(button)!.Get<Button>()!.Click();
        session.Bed.Until(() => session.Game.Shows("btnReadAgain"), "it says that there is no connection");
        // If the text were there already, the wait below would prove nothing.
        Assert.False(IsRead());
        // Nothing presses btnReadAgain. The list has to notice by itself that requests are
        // answered again.
        session.Script = null;
        session.Bed.Until(IsRead, "it is read");
        Assert.Empty(session.Bed.Failures);

        bool IsRead() => modes.Object.FindAll<Text>().Exists(shown => shown.Value == text);
    }

    [Fact]
    public void Ten_thousand_places_take_as_many_rows_as_twenty()
    {
        using var session = new SessionBed();
        session.Settle();
        var friends = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject("FriendLeaderboardPopup", UtilityUI.canvasOverlayTf!);
        session.Bed.Run(0.1);
        // The popup's own friends come first; if they arrived later they could take the place of
        // the list shown below.
        session.Bed.Until(() => !session.Bed.Game.Shows("_goLoading"), "the friends are there");
        var list = friends.FindAll<Engine.List>().Single();
        List<PlayerLb> places = [.. Enumerable.Range(0, 10_000).Select(static place => new PlayerLb { OriginalData = new() { Position = place, DisplayName = $"Owl {place}" } })];
        list.Show(places, static (LbCell row, PlayerLb place) => row.SetData(place, "heart", LbTab.Attractive));
        session.Bed.Run(0.1);
        // Goes from top to bottom in 21 stops, 0, 0.05, 0.1 and so on up to 1, with a run at each
        // so that the list can move its rows. The divisor is a float because whole numbers would
        // give 0 until the last stop.
        for (var twentieth = 0; twentieth <= 20; twentieth++)
        {
            list.NormalizedScrollPosition = twentieth / 20f;
            session.Bed.Run(0.02);
        }

        Assert.Equal(9_999, list.LastVisible);
        // Hidden rows are counted too, so this is the number that exists and not just the number
        // in view. One row for each place would make 10,000.
        Assert.InRange(list.Object.FindAll<LbCell>(inactive: true).Count, 5, 40);
        Assert.Empty(session.Bed.Failures);
    }

    /// <summary>
    /// The five rungs are evenly spaced, with four gaps between them. 450 is halfway from 300 to
    /// 600, in the second gap, so progress is (1 + 0.5) / 4 = 0.375. Exactly 300 already stands at
    /// 1 / 4, but the rung reached is still 100: a rung must be passed. Below the first one nothing
    /// is reached.
    /// </summary>
    [Theory]
    [InlineData(50, null, 0)]
    [InlineData(300, 100, 0.25f)]
    [InlineData(450, 300, 0.375f)]
    [InlineData(5000, 2000, 1)]
    public void Mastery_points_lead_up_a_ladder(int points, int? reached, float progress)
    {
        var ladder = new BadgeRank { setting = [.. new[] { 100, 300, 600, 1000, 2000 }.Select(static needed => new BadgeRankSetting { requiredMasteryPoint = needed })] };
        Assert.Equal(reached, ladder.Reached(points)?.requiredMasteryPoint);
        Assert.Equal(progress, Math.Max(0, ladder.Progress(points)), 3);
    }

    [Fact]
    public void Friends_are_ranked_by_what_they_have()
    {
        // B has 0 and is left out. A and "me" both have 5: they keep the order they came in and
        // still get separate positions, 1 and 2, counted from 0.
        PlayerLb[] players = [Player("A", 5), Player("B", 0), Player("C", 9), Player("me", 5)];
        var places = FriendLeaderboardPopup.Rank(players, LbTab.Rich);
        Assert.Equal([("C", 0, 9), ("A", 1, 5), ("me", 2, 5)], places.Select(static place => (place.OriginalData!.PlayFabId, place.OriginalData.Position, place.OriginalData.StatValue)));

        static PlayerLb Player(string id, int rich) => new() { OriginalData = new() { PlayFabId = id }, AdditionalData = new() { Rich = rich } };
    }

    [Fact]
    public void Clans_that_share_a_place_share_its_reward()
    {
        (int, int)[] ranges = [(1, 1), (1, 1), (2, 2), (3, 5), (4, 5)];
        // The second (1, 1) goes as a duplicate, and (4, 5) goes because (3, 5) covers it already.
        var kept = LeaderboardHistoryPanel.Reduce(ranges.Select(static range => new LbRewardData { minRank = range.Item1, maxRank = range.Item2 }));
        Assert.Equal([(1, 1), (2, 2), (3, 5)], kept.Select(static reward => (reward.minRank, reward.maxRank)));
    }

    /// <summary>
    /// Gives the rows without the brackets around them: Owls(2) is P0 and P1 at positions 0 and 1,
    /// and Owls(0) leaves the array empty.
    /// </summary>
    private static string Owls(int count) =>
        string.Join(',', Enumerable.Range(0, count).Select(static place => $$"""{"PlayFabId":"P{{place}}","DisplayName":"Owl","Position":{{place}},"StatValue":1}"""));

    /// <summary>
    /// The clock moves first, and then the same DailyData is set again, so that whatever reacts to
    /// the set finds the new day.
    /// </summary>
    private static void BeginNextDay()
    {
        EventEndTests.Skip(TimeSpan.FromDays(1));
        GlobalData.Set(GlobalData.Get<DailyData>());
    }
}
