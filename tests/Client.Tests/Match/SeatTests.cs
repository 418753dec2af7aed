/*
 * Tests, as a player at seat 0, what the screen shows of the seats when the server's data changes.
 * Each test feeds a staged match through Tell (private values), Send and Row (public data and
 * other events) and Begin (stages), lets it play on with Bed.Run, and then reads the scene. Find,
 * Shows and Text look things up by seat and object name. xUnit builds a new instance for every
 * case, so the match and the collected chat lines start afresh, and Dispose ends them. Seats count
 * from 0 in the data, but from 1 in what players read.
 */
using SkiaSharp;
using static Duskhollow.GamePlayer;
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>What everybody sees on the seats.</summary>
public sealed class SeatTests : IDisposable
{
    private readonly StagedMatch match = new(8);
    /// <summary>
    /// Filled by the handler that the constructor adds, so it also holds what was logged during
    /// preparation. Tests that care about one step clear it just before that step.
    /// </summary>
    private readonly List<(InGameLogChatType Type, string Text)> lines = [];

    /// <summary>
    /// Runs before each case: the players are seated first, then the own role arrives, and a plain
    /// Villager is the starting point. Tests that need another role tell it again on top of this
    /// one.
    /// </summary>
    public SeatTests()
    {
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Villager));
        InGameEventManager.Instance.ShowLogChatInfo += (text, type) => lines.Add((type, text));
    }

    /// <summary>Eyes, wings and halos of the effects are drawn for one seat; in others they follow the figure.</summary>
    [Theory]
    [InlineData(15, BattleType.Normal, 1)]
    [InlineData(8, BattleType.Text, 1.09)]
    public void What_an_effect_puts_on_a_figure_stands_where_the_figure_does(int players, BattleType battleType, double growth)
    {
        // Hides the field of the same name, because these cases need their own number of players
        // and battle type. It therefore has to be seated and told its role here as well.
        using var match = new StagedMatch(players, battleType);
        match.Bed.Game.Resize(1366, 768);
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        var seat = match.Match.GetSeat(1)!;
        // The mark is taken directly instead of through a public update. One step of time then
        // lets the effect come into being, without which the lookup below would find nothing.
        seat.Marks.Take(SeatMarks.Source.Public, [Ability.Code.JailerJail]);
        match.Bed.Run(1);
        var effect = seat.Object.Named("_goImprisoned")!.Get<Effect>()!;
        var moved = effect.FollowFigure();
        // The tolerance is absolute: 1.09 accepts scales from 1.08 to 1.10.
        Assert.Equal(growth, moved.ScaleX, 0.01);
        // An effect that isn't enlarged must hardly be shifted either, the two offsets together by
        // no more than 1. With growth the offsets aren't checked, since scaling about any point
        // but the origin moves them too.
        if (growth == 1)
            Assert.InRange(Math.Abs(moved.TransX) + Math.Abs(moved.TransY), 0, 1);

        // also while it fades because somebody has ended it
        effect.FadeTo(0, 0.5f);
        // 0.2 into a fade of 0.5 the effect is still there, so its place is measured halfway
        // through the fade and not after its end.
        match.Bed.Run(0.2);
        Assert.Equal(growth, effect.FollowFigure().ScaleX, 0.01);

        // things that are thrown fit the face, too
        match.World.matchEffects.OnShowItemThrow(0, 1, "tomato", 1);
        var skin = seat.Object.Named("_goSkin")!.Box!;
        // Two points one unit apart in the skin are mapped to the screen, and their distance is
        // the scale at which the skin is drawn. A skin drawn at 0.76 gives a face of 1, and the
        // thrown item must then have a scale between about 0.91 and 1.11.
        var face = SkiaSharp.SKPoint.Distance(skin.ToScreen(default), skin.ToScreen(new(1, 0))) / 0.76;
        Assert.Equal(1, face / match.Bed.Game.Root.FindAll<ThrowItemPrefab>().Single().Box.Scale.X, 0.1);
    }

    [Fact]
    public void Votes_show_who_is_in_danger_and_nothing_in_the_mist()
    {
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { votingData = new VotingData { minVotesToHang = 2 } });
        // Seat 1 votes for seat index 2, which players read as number 3. The server sends the
        // count of votes separately, so the second row gives seat 2 its one vote, still short of
        // the two needed.
        Row(1, (PlayerPublic.VillagerVotingIndex, 2));
        Row(2, (PlayerPublic.VillagerVotedCount, 1));
        Assert.Equal(("3", "1", false), (Text(1, "_txtSeatIndexVoting"), Text(2, "_txtAmountVoting"), Shows(2, "_goMarkVoteMost")));
        Row(2, (PlayerPublic.VillagerVotedCount, 2));
        Assert.Equal(("3", true), (Text(1, "_txtSeatIndexVoting"), Shows(2, "_goMarkVoteMost")));

        // a death in the middle of the vote makes fewer votes enough
        match.Begin(TimeSystem.Stage.Voting);
        // The votes on seat 2 stay at 2 while only the threshold moves: 3 takes the mark away and
        // 2 brings it back. The mark must thus be worked out again when the threshold changes, not
        // only when a vote comes in.
        foreach (var (needed, inDanger) in new[] { (3, false), (2, true) })
        {
            match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { votingData = new VotingData { minVotesToHang = needed } });
            Assert.Equal(($"Votes needed: {needed}", inDanger), (match.World.Object.Named("_txtStageInfo")!.Get<Text>()!.Value, Shows(2, "_goMarkVoteMost")));
        }

        // From here on real values still arrive, a vote for index 4 and a count of 3, but both
        // must read as a question mark.
        match.Match.SetZazovudaMistCastStatus();
        Row(1, (PlayerPublic.VillagerVotingIndex, 4));
        Row(2, (PlayerPublic.VillagerVotedCount, 3));
        Assert.Equal(("?", "?"), (Text(1, "_txtSeatIndexVoting"), Text(2, "_txtAmountVoting")));
        // An index of -1 means that seat 1 votes for nobody. Even in the mist, no vote and a count
        // of 0 hide the texts instead of showing a question mark, and Text gives null for a hidden
        // object.
        Row(1, (PlayerPublic.VillagerVotingIndex, -1));
        Row(2, (PlayerPublic.VillagerVotedCount, 0));
        Assert.Equal((null, null, false), (Text(1, "_txtSeatIndexVoting"), Text(2, "_txtAmountVoting"), Shows(2, "_goMarkVoteMost")));
    }

    [Theory]
    [InlineData(1080, 1920, false)]
    [InlineData(1920, 1080, true)]
    public void What_a_notice_would_half_cover_waits_until_it_has_gone(int width, int height, bool hasRoom)
    {
        match.Bed.Game.Resize(width, height);
        match.Begin(TimeSystem.Stage.Voting);
        match.Bed.Run(1);
        // The notice must be up in both windows, or the test would prove nothing about waiting.
        // Only the wide window has room for the stage's text beside it.
        Assert.Equal((true, hasRoom), (match.Bed.Game.Shows("NoticePopup"), match.Bed.Game.Shows("_txtStageInfo")));
        // Waits for the condition instead of a fixed time, so the test doesn't depend on how long
        // a notice stays. The half second after it gives the text time to come back.
        match.Bed.Until(() => !match.Bed.Game.Shows("NoticePopup"), "the notice has gone");
        match.Bed.Run(0.5);
        Assert.True(match.Bed.Game.Shows("_txtStageInfo"));
    }

    [Fact]
    public void Long_words_over_the_first_row_stay_below_all_notices()
    {
        match.Begin(TimeSystem.Stage.Day);
        match.Match.Seats().First(static seat => seat.playerData.seatIdx == 1).Gestures.ShowChatMessagePopup("It wasn't me. Last night I was at home, the door was locked, and that's all there is to it.");
        match.World.gameMiscController.ShowNotice("The microphone isn't ready yet");
        match.Bed.Run(1);
        // The lane is the box around the row of notices, and it is checked along with the notice
        // itself, so the bubble keeps clear of the whole lane and not just of the one notice in
        // it.
        var (bubble, lane) = (match.Bed.Game.Root.FindAll<IngameBubbleChat>().Single().Box, match.World.Object.Named("rowNotice")!.Box!.Outer!);
        // Y grows downwards, so the point at a notice's full height is its lower edge, and the
        // bubble's top must not lie above it. The limit of 400 keeps a bubble that has slipped far
        // down the screen from passing.
        Assert.All([lane, match.Bed.Game.Root.FindAll<NoticePopup>().Single().Box], notice => Assert.InRange(bubble.ToScreen(default).Y, notice.ToScreen(new(0, notice.Height)).Y, 400));

        // and they take no more room than they need
        Assert.InRange(bubble.Width - bubble.Object.Named("_txtMessage")!.Get<Text>()!.Layout.Width, 40, 60);
    }

    [Theory]
    [InlineData(1080, 1920)]
    [InlineData(683, 768)]
    [InlineData(800, 600)]
    public void The_longest_of_usual_lines_are_whole_over_every_seat(int width, int height)
    {
        // Has to come before the first bubble is shown, so that the bubbles are built with the
        // settings read from the file.
        UseRealBubbles();
        match.Bed.Game.Resize(width, height);
        match.Begin(TimeSystem.Stage.Day);
        for (var seat = 0; seat < 3; seat++)
        {
            match.Match.GetSeat(seat)!.Gestures.ShowChatMessagePopup("My finger has been pointing at Judge Theo for a while. It's getting tired. I've got nothing in my hand, by the way.");
            match.Bed.Run(0.3);
            // Takes the last bubble found, because those of the seats before may still be on the
            // screen.
            Assert.False(match.Bed.Game.Root.FindAll<IngameBubbleChat>()[^1].Object.Named("_txtMessage")!.Get<Text>()!.Layout.Cut);
        }
    }

    [Theory]
    [InlineData(1080, 1920, 0)]
    [InlineData(1080, 1920, 6)]
    [InlineData(1920, 1080, 0)]
    public void Two_lines_of_one_player_can_be_read_at_once_and_leave_the_eyes_free(int width, int height, int seat)
    {
        // where they begin in the frame in which all faces are drawn
        const float eyes = 131;
        UseRealBubbles();
        match.Bed.Game.Resize(width, height);
        match.Begin(TimeSystem.Stage.Day);
        // Four lines follow each other faster than they go away, so that the limit of two has to
        // push out older ones.
        foreach (var line in new[] { "It wasn't me.", "Last night I was at home, and the door was locked.", "Ask 4!", "And you?" })
        {
            match.Match.GetSeat(seat)!.Gestures.ShowChatMessagePopup(line);
            match.Bed.Run(0.3);
        }

        var places = match.Bed.Game.Root.FindAll<IngameBubbleChat>().ConvertAll(static bubble => bubble.OnScreen());
        // Only two of the four lines may be left, whatever the window or the seat.
        Assert.Equal(2, places.Count);
        // The height of the eyes is mapped through the figure's own box, so the limit grows and
        // shrinks with the window. The lower bubble must end above it and still be on the screen.
        Assert.InRange(places[1].Bottom, 0, match.Match.GetSeat(seat)!.Figure!.Box.ToScreen(new(0, eyes)).Y);
        // The second bubble stands below the first, without overlap and with a gap of at most 10.
        Assert.InRange(places[1].Top - places[0].Bottom, 0, 10);

        // in a smaller window their letters would outgrow them
        match.Bed.Game.Resize(width / 2, height / 2);
        match.Bed.Run(0.1);
        Assert.Empty(match.Bed.Game.Root.FindAll<IngameBubbleChat>());
    }

    [Theory]
    [InlineData(1080, 1920, true)]
    [InlineData(1080, 1920, false)]
    [InlineData(1920, 1080, false)]
    public void Two_notices_leave_long_words_over_the_first_row_in_sight(int width, int height, bool talksFirst)
    {
        match.Bed.Game.Resize(width, height);
        match.Begin(TimeSystem.Stage.Day);
        // The words come either before or after both notices, since whichever is placed later has
        // to make room for what is already there.
        if (talksFirst)
            Talk();
        foreach (var notice in new[] { "The microphone isn't ready yet", "You can write by day" })
            match.World.gameMiscController.ShowNotice(notice);
        if (!talksFirst)
            Talk();
        match.Bed.Run(1);
        // One bubble and two notices, all as rectangles on the screen. The count below makes sure
        // that none of them has gone or been replaced, which would make the check for overlaps too
        // easy.
        SKRect[] places = [.. match.Bed.Game.Root.FindAll<IngameBubbleChat>().Select(static bubble => bubble.OnScreen()), .. match.Bed.Game.Root.FindAll<NoticePopup>().Select(static notice => notice.Box.Frame)];
        Assert.Equal(3, places.Length);
        // A rectangle with an area intersects itself, so exactly one hit among the three means
        // that it touches neither of the others. An empty rectangle would have no hit and fail as
        // well.
        Assert.All(places, place => Assert.Single(places, place.IntersectsWith));

        void Talk() => match.Match.Seats().First(static seat => seat.playerData.seatIdx == 1).Gestures.ShowChatMessagePopup("It wasn't me. Last night I was at home, the door was locked, and that's all there is to it.");
    }

    [Theory]
    [InlineData(RoleCode.HeadHunter, GangCode.HeadHunter, "THIRD_GANG", "HEADHUNTER_ABILITY", "HEADHUNTER_TARGET")]
    [InlineData(RoleCode.HeadHunter, GangCode.Villager, "VILLAGER_GANG", "HEADHUNTER_GOAL_GONE", "VILLAGER_TARGET")]
    [InlineData(RoleCode.Fool, GangCode.Cupid, "THIRD_GANG", "HEADHUNTER_GOAL_GONE", "LOVER_TARGET")]
    [InlineData(RoleCode.Seer, GangCode.Cupid, "THIRD_GANG", "SEER_ABILITY", "LOVER_TARGET")]
    [InlineData(RoleCode.Seer, GangCode.Vampire, "THIRD_GANG", "SEER_ABILITY", "VAMPIRE_TARGET")]
    public void The_own_card_tells_with_whom_one_wins_now(RoleCode role, GangCode gang, string side, string ability, string goal)
    {
        // Role and gang are told separately because they can differ. A Seer in Cupid's gang keeps
        // the text of the Seer's ability but gets the lovers' goal, while a HeadHunter or Fool who
        // has changed sides also reads that the old goal is gone.
        match.Tell((PlayerPrivate.RoleNow, (int)role), (PlayerPrivate.GangNow, (int)gang));
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Tap("_btnRoleHelper");
        match.Bed.Run(1);
        // Both sides go through the same localisation, so the test checks which key is chosen and
        // not how it is worded.
        Assert.Equal([Utilities.GetLocalize(side), Utilities.GetLocalize(ability), Utilities.GetLocalize(goal)], new[] { "txtOwnGang", "txtOwnAbility", "txtOwnTarget" }.Select(match.Bed.TextOf));
    }

    /// <summary>The Jailer's shot is a deed and a cause of death, and both have one name.</summary>
    [Theory]
    [InlineData("HISTORY_ABILITY_TARGET", "</b> shot <b>5</b>")]
    [InlineData("HISTORY_DEATH", "Shot by the Jailer")]
    public void A_deed_reads_unlike_the_death_that_it_brings(string key, string told)
    {
        // One record serves both keys, so only the key decides whether the deed or the death is
        // told. The target index 4 is read as 5, which is the number expected in the first case.
        StageRecord night = new() { stage = TimeSystem.Stage.Night, lsStageEvent = [new() { localizeKey = key, dictLocalizeKeyValue = new() { ["sourceRoleCode"] = 9, ["sourceSeatIndex"] = 5, ["sourceAbilityCode"] = (int)Ability.Code.JailerShoot, ["targetRoleCode"] = 2, ["targetSeatIndex"] = 4, ["targetDeathCause"] = (int)DeathCause.JailerShoot } }] };
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<HistoryInGamePopup>(UtilityUI.canvasOverlayTf!).SetData([night]);
        match.Bed.Run(1);
        // Looks through all cards, since the popup adds one for the end of the match besides that
        // of the night.
        Assert.Contains(match.Bed.Game.Root.FindAll<HistoryInGameItem>(), item => item.Object.Named("_contentTxt")!.Get<Engine.Text>()!.Value.Contains(told, StringComparison.Ordinal));
    }

    [Fact]
    public void The_history_has_a_card_for_each_stage_with_its_lines_by_seat()
    {
        // Without a seat the event has no target entry and its key is "line " with nothing after
        // it. These keys have no translation and come out as they are, which makes the order easy
        // to read.
        StageEvent Sign(int? seat) => new() { localizeKey = $"line {seat}", dictLocalizeKeyValue = seat is null ? [] : new() { ["targetSeatIndex"] = seat } };
        StageRecord Stage(TimeSystem.Stage stage, int number, params List<StageEvent> events) => new() { stage = stage, iteration = number, lsStageEvent = events };
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<HistoryInGamePopup>(UtilityUI.canvasOverlayTf!).SetData(
            [Stage(TimeSystem.Stage.Night, 1, Sign(2), Sign(null), Sign(0)), Stage(TimeSystem.Stage.Voting, 1), Stage(TimeSystem.Stage.EndVoting, 1, Sign(4))]);
        match.Bed.Run(1);
        // The night's events go in as 2, none, 0 and come out as 0, 2, none: sorted by seat, with
        // those without a seat last. A stage without events still gets a card, and a closing card
        // is added that no record asked for. Titles are stripped of a leading object replacement
        // character, which stands for something drawn within the text.
        Assert.Equal(
            [("Night 1", "line 0\nline 2\nline "), ("Vote", ""), ("Evening", "line 4"), ("The match is over", "")],
            match.Bed.Game.Root.FindAll<HistoryInGameItem>().Select(static item =>
                (item.Object.Named("_titleTxt")!.Get<Engine.Text>()!.Layout.Text.TrimStart('\uFFFC', ' '), item.Object.Named("_contentTxt")!.Get<Engine.Text>()!.Value)));
    }

    /// <summary>
    /// Rows are turned into text to compare them: a count above 0 is a role, no count with an
    /// unknown gang is a gap, and anything else is a heading. Fool and Cupid each get a heading
    /// although both read THIRD_GANG, because headings go by gang and not by the text of the side.
    /// </summary>
    [Fact]
    public void The_roles_of_a_match_have_a_heading_for_each_gang() => Assert.Equal(
        ["VILLAGER_GANG", "2 Villager", "", "1 Seer", "WOLF_GANG", "2 Zazovuda", "THIRD_GANG", "1 Fool", "THIRD_GANG", "1 Cupid"],
        IngameRoleHelperContextMenu.RowsOf([RoleCode.Villager, RoleCode.Villager, RoleCode.Seer, RoleCode.Zazovuda, RoleCode.Zazovuda, RoleCode.Fool, RoleCode.Cupid])
            .Select(static row => row.Count > 0 ? $"{row.Count} {row.Role}" : row.Gang == GangCode.Unknown ? "" : row.Gang.SideKey()));

    [Theory]
    [InlineData(GangCode.Villager, "Village won: ")]
    [InlineData(GangCode.Zazovuda, "Zazovudas won: ")]
    [InlineData(GangCode.Fool, "Fool won: ")]
    public void The_history_names_the_whole_side_that_has_won(GangCode side, string told) =>
        Assert.Contains(told, new StageEvent { localizeKey = "HISTORY_WIN", dictLocalizeKeyValue = new() { ["sourceGangCode"] = (int)side, ["winReason"] = 4 } }.GetLocalizeMessage());

    [Fact]
    public void In_each_night_the_others_sleep()
    {
        match.Begin(TimeSystem.Stage.Night);
        match.Begin(TimeSystem.Stage.EndNight);
        // The end of the first night must leave nobody with the sign of sleep.
        Assert.DoesNotContain(Enumerable.Range(0, 8), seat => Shows(seat, "_goNap"));
        match.Begin(TimeSystem.Stage.Night, night: 2);
        // Seats 1 to 7 sleep, but not seat 0, which is the player's own.
        Assert.Equal(Enumerable.Range(1, 7), Enumerable.Range(0, 8).Where(seat => Shows(seat, "_goNap")));

        // somebody leaves
        Row(3, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.VillagersHang));
        // Checked while it is still night, so the sign goes because of the death and not because
        // of the morning.
        Assert.False(Shows(3, "_goNap"));
        match.Begin(TimeSystem.Stage.EndNight, night: 2);
        Assert.DoesNotContain(Enumerable.Range(0, 8), seat => Shows(seat, "_goNap"));
    }

    [Fact]
    public void Every_death_ends_at_a_tombstone_and_tells_its_cause()
    {
        // A single Seer, not dead yet. His flag must follow the deaths and returns of seat 3,
        // whose public role is Seer.
        match.Match.listRoleInMatchStatus = [new(RoleCode.Seer, false, 0)];
        foreach (var cause in Enum.GetValues<DeathCause>())
        {
            // Without this the line of an earlier cause could satisfy the check for this one.
            lines.Clear();
            Row(3, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)cause), (PlayerPublic.RolePublic, (int)RoleCode.Seer));
            // Seat index 3 reads as "4. Player 3", and the cause must stand in the same line as
            // the name.
            Assert.Contains(lines, line => line.Type == InGameLogChatType.announceDeath && line.Text.Contains("4. Player 3") && line.Text.Contains(Utilities.GetLocalize(cause.ToString())));

            // a shot at the armour man doesn't tell at once whom it has hit
            Assert.Equal(cause != DeathCause.GunnerShootArmorMan, Shows(3, "_goMaskRoleRevealed"));
            // Long enough for the death to play to its end. After it the role is revealed for
            // every cause, also for the one that held it back at first.
            match.Bed.Run(3.5);
            Assert.Equal((true, false, true, true), (Shows(3, "_goDead"), Shows(3, "_goSkin"), Shows(3, "_goMaskRoleRevealed"), match.Match.listRoleInMatchStatus[0].isDead));
            Find(3, "_btnDeadInfo")!.Get<Engine.Button>()!.Click();
            match.Bed.Run(0.1);
            // The name must appear in exactly one of the two texts, so opening the details may
            // move it but not double it. A hidden text gives null and doesn't count.
            Assert.Single(new[] { Text(3, "_txtName"), Text(3, "_txtCulprit") }, static line => line?.Contains("Player 3") == true);
            Assert.Contains(">Day ", Text(3, "_txtCulprit"));

            // Brings the seat back to life, which is checked here and is also what the next round
            // needs: it must start from a living player for the next cause to be a new death.
            Row(3, (PlayerPublic.IsAlive, 1));
            Assert.Contains(lines, static line => line.Text == "Player 3 (4) is back among the living!");
            Assert.Equal((false, true, false), (Shows(3, "_goDead"), Shows(3, "_goSkin"), match.Match.listRoleInMatchStatus[0].isDead));
        }
    }

    [Fact]
    public void A_medium_is_offered_only_those_who_can_be_called_back()
    {
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Medium), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        // Seats 2 and 3 die in the same way and differ only in their role, so the Fool's lack of a
        // ring is due to the role.
        foreach (var (seat, role) in new[] { (2, RoleCode.Fool), (3, RoleCode.Seer) })
            Row(seat, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.VillagersHang), (PlayerPublic.RolePublic, (int)role));
        // The same role as seat 3, but dead by another cause and marked as a winner, which must
        // keep him from being offered.
        Row(4, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.Suicidal), (PlayerPublic.RolePublic, (int)RoleCode.Seer), (PlayerPublic.IsWinner, (int)WinningStatus.Suicidal));
        match.Begin(TimeSystem.Stage.Night, night: 2);
        InGameEventManager.Instance.OnShowTargetAbility();
        Assert.Equal((false, true, false), (Shows(2, "imgHintRing"), Shows(3, "imgHintRing"), Shows(4, "imgHintRing")));
    }

    [Theory]
    [InlineData(RoleCode.Fool, "")]
    [InlineData(RoleCode.Seer, "Call one back: tap to choose")]
    public void A_medium_is_asked_to_choose_only_when_somebody_can_be_called_back(RoleCode dead, string advice)
    {
        // The ability for the night is given in both cases, so the advice can depend only on who
        // is dead.
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Medium), (PlayerPrivate.GangNow, (int)GangCode.Villager), (PlayerPrivate.AbilityNight, (int)Ability.Code.MediumRevival));
        Row(2, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.VillagersHang), (PlayerPublic.RolePublic, (int)dead));
        match.Begin(TimeSystem.Stage.Night, night: 2);
        match.Bed.Run(0.5);
        Assert.Equal(advice, match.World.gameAbilityController.Advice);
    }

    [Fact]
    public void What_a_comparison_has_shown_stays_with_the_number_of_the_other()
    {
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Detective));
        // Seat 2 is compared twice, first with seat 1 on the same side and then with seat 4 on the
        // other.
        foreach (var (night, one, two) in new[] { (1, 1, 2), (2, 2, 4) })
        {
            match.Begin(TimeSystem.Stage.Night, night: night);
            InGameEventManager.Instance.OnDetectiveResponse(one, two, isSameSide: night == 1);
            match.Begin(TimeSystem.Stage.Day, night: night);
        }

        // Each seat shows the number of its latest partner. Seat 2 first had seat 1, but now reads
        // 5 for index 4, while seat 1 keeps its 3 from the first night.
        Assert.Equal(["EQUA 3", "NOTEQUA 5", "NOTEQUA 3"], new[] { 1, 2, 4 }.Select(seat => $"{Find(seat, "_imgRoleRevealed")!.Get<Image>()!.Sprite} {Find(seat, "txtComparedWith")!.Get<Text>()!.Value}"));
        // Once the role is public, the comparison has nothing more to tell and gives way to it.
        Row(4, (PlayerPublic.RolePublic, (int)RoleCode.Seer));
        Assert.False(Shows(4, "txtComparedWith"));
    }

    [Fact]
    public void Whoever_has_become_somebody_else_still_reads_whom_he_votes_for()
    {
        // The second role replaces the first, which makes the sign of the former role appear on
        // the own seat.
        foreach (var role in new[] { RoleCode.Cursed, RoleCode.Zazovuda })
            match.Tell((PlayerPrivate.RoleNow, (int)role));
        Row(0, (PlayerPublic.VillagerVotingIndex, 2));
        match.Bed.Run(0.5);
        Assert.True(Shows(0, "_goRoleOriginal"));
        // Both signs sit on the same seat, so being active isn't enough: their frames must not
        // overlap, or the number voted for would be covered.
        Assert.False(Find(0, "_goRoleOriginal")!.Box!.Frame.IntersectsWith(Find(0, "_goSeatIndexVoting")!.Box!.Frame));
    }

    [Fact]
    public void Lovers_get_a_heart_each_and_hear_of_it_once()
    {
        match.Begin(TimeSystem.Stage.Night);
        // Seats 0 and 2 carry the love charm. Seat 4 is listed only as Cupid, without the charm,
        // and so must get no heart.
        match.Send(EventName.UPDATE_CUPID_DATA, new CupidData { lsPlayerData = [Lover(0, RoleCode.Villager), Lover(2, RoleCode.Seer), new() { [PlayerCupid.SeatIndex] = 4, [PlayerCupid.RoleNow] = (int)RoleCode.Cupid }] });
        Assert.Single(match.Bed.Game.Root.FindAll<NoticePopup>(), static notice => notice.Object.FindAll<Text>().Exists(static text => text.Value == Utilities.GetLocalize("CUPID_COUPLE_NOTI")));
        // Public updates about a lover redraw parts of the seat and must not take the heart away.
        for (var i = 0; i < 3; i++)
            Row(2, (PlayerPublic.VillagerVotedCount, i));
        Assert.Equal(["CUPID_ADAM", "CUPID_EVA"], new[] { 0, 2 }.Select(seat => Find(seat, "lovingObj")!.Get<Image>()!.Sprite));
        Assert.False(Shows(4, "lovingObj"));

        // The update names only seat 2 and clears its charm. Seat 0 isn't mentioned, so it keeps
        // its heart.
        match.Send(EventName.UPDATE_CUPID_DATA, new CupidData { lsPlayerData = [new() { [PlayerCupid.SeatIndex] = 2, [PlayerCupid.InfectedAbility] = (int)Ability.Code.None }] });
        Assert.Equal((true, false), (Shows(0, "lovingObj"), Shows(2, "lovingObj")));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void A_Cupid_in_love_has_a_heart_as_well(int cupid)
    {
        // The player is either Cupid himself or the one whom Cupid loves.
        match.Tell((PlayerPrivate.RoleNow, (int)(cupid == 0 ? RoleCode.Cupid : RoleCode.Seer)));
        match.Begin(TimeSystem.Stage.Night);
        // 2 - cupid is the other of the two seats: 0 gives 2, and 2 gives 0.
        match.Send(EventName.UPDATE_CUPID_DATA, new CupidData { lsPlayerData = [Lover(cupid, RoleCode.Cupid), Lover(2 - cupid, RoleCode.Seer)] });
        Assert.Single(match.Bed.Game.Root.FindAll<NoticePopup>(), static notice => notice.Object.FindAll<Text>().Exists(static text => text.Value == Utilities.GetLocalize("CUPID_COUPLE_NOTI")));
        Row(cupid, (PlayerPublic.VillagerVotedCount, 1));
        Assert.Equal((true, true), (Shows(0, "lovingObj"), Shows(2, "lovingObj")));
    }

    /// <summary>
    /// The charm in InfectedAbility is what makes somebody a lover here. A Cupid who isn't in love
    /// is sent without that entry.
    /// </summary>
    private static Dictionary<PlayerCupid, int> Lover(int seat, RoleCode role) =>
        new() { [PlayerCupid.SeatIndex] = seat, [PlayerCupid.RoleNow] = (int)role, [PlayerCupid.InfectedAbility] = (int)Ability.Code.CupidLoveCharm };

    /// <summary>Also after a break, when night and morning are told at once.</summary>
    [Fact]
    public void What_an_aura_could_mean_doesnt_open_after_the_night()
    {
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.AuraSeer));
        match.Begin(TimeSystem.Stage.Night);
        // No time passes between this result and the morning, so whatever opens the popup is still
        // pending when the day begins and has to be dropped.
        match.Send(EventName.SEER_TRUE_SENSE_RESULT, new SeerTrueSenseData { seatIndex = 2, targetSense = SenseCode.Good });
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Run(1);
        Assert.False(Shows(2, "_auraSeerPopup"));
    }

    [Fact]
    public void Who_misses_the_end_of_the_first_night_sees_everybody_by_day()
    {
        match.Begin(TimeSystem.Stage.Night);
        // Hides the figure as in the first night. The test then skips the stage EndNight, so the
        // day itself has to bring the figure back.
        match.Match.lsPlayerController[2]!.ShowCurtainFirstNight();
        match.Bed.Run(1);
        // Makes sure that the curtain has really hidden the figure, or the check by day would pass
        // without it.
        Assert.Equal(0, Find(2, "_goSkin")!.Box!.Alpha);
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Run(1);
        Assert.Equal(1, Find(2, "_goSkin")!.Box!.Alpha);
    }

    [Fact]
    public void Whoever_is_silenced_cannot_vote_until_the_night()
    {
        match.Match.dictRoleInMatch = new() { [RoleCode.Silencer] = 1, [RoleCode.ZazovudaAnesthetic] = 1 };
        // The seats are keys in text form here. Seat 0 and seat 4 are silenced and seat 2 is
        // numbed.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["0"] = [Ability.Code.SilencerCurse], ["2"] = [Ability.Code.ZazovudaAnestheticInject], ["4"] = [Ability.Code.SilencerCurse] } });
        // Seat 4 dies before the day begins, so neither a sign nor a line may tell of its silence.
        Row(4, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.ZazovudasBite));
        lines.Clear();
        match.Begin(TimeSystem.Stage.Day);
        Assert.Equal((true, false), (Shows(0, "_goMute"), Shows(4, "_goMute")));
        // The comparison is of the whole list, so it also proves that nothing is written about
        // seat 4. The own seat is addressed directly, while the other is named with its number.
        Assert.Equal(["You are silenced. You can't talk, write or vote today.", "Player 2 (3) is numb from an injection and can't talk, write or vote today."], lines.Where(static line => line.Type == InGameLogChatType.info).Select(static line => line.Text));
        match.Begin(TimeSystem.Stage.Voting);
        // The button on seat 3 is the own player's means to vote for it. It is missing because
        // seat 0 is silenced, not because of anything about seat 3.
        Assert.Equal((true, true, false), (Shows(0, "_goMute"), Shows(2, "_goAnesthetic"), Shows(3, "_btnVoting")));
        match.Begin(TimeSystem.Stage.Night, night: 2);
        // Empty lists lift the effects for the seats that they name.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["0"] = [], ["2"] = [] } });
        match.Begin(TimeSystem.Stage.Voting, night: 2);
        Assert.Equal((false, false, true), (Shows(0, "_goMute"), Shows(2, "_goAnesthetic"), Shows(3, "_btnVoting")));
    }

    [Fact]
    public void The_vote_brings_nobody_back()
    {
        match.Begin(TimeSystem.Stage.Voting);
        Row(1, (PlayerPublic.VillagerVotingIndex, 2));
        Row(1, (PlayerPublic.IsOnline, 0));
        // Seat 1 is already offline when its vote is withdrawn. This update about the seat must
        // not be taken as a sign that the player has returned.
        Row(1, (PlayerPublic.VillagerVotingIndex, -1));
        Assert.False(match.Match.lsPlayerController[1]!.Presence.isOnline);
        Assert.True(Shows(3, "_btnVoting"));
        // The dead can't be voted for, so the button goes while the vote is still on.
        Row(3, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.VillagersHang));
        Assert.False(Shows(3, "_btnVoting"));
    }

    [Fact]
    public void Whoever_is_back_when_he_comes_back_to_life_isnt_grey()
    {
        match.Begin(TimeSystem.Stage.Day);
        // Taken before anything happens, as the measure for the end of the test.
        var own = Colours();
        Row(3, (PlayerPublic.IsOnline, 0));
        match.Bed.Run(1);
        // Proves that being offline does change the colours, without which the last comparison
        // would mean nothing.
        Assert.NotEqual(own, Colours());
        Row(3, (PlayerPublic.IsAlive, 0), (PlayerPublic.DeadCause, (int)DeathCause.VillagersHang));
        // He comes back online while dead, when the living figure isn't shown. The colours must
        // still be right once he lives again.
        Row(3, (PlayerPublic.IsOnline, 1));
        Row(3, (PlayerPublic.IsAlive, 1));
        match.Bed.Run(1);
        Assert.Equal(own, Colours());

        // Takes in hidden images as well, so a part that stays grey out of sight is noticed too.
        SkiaSharp.SKColor?[] Colours() => [.. match.Match.lsPlayerController[3]!.Figure!.Object.FindAll<Image>(inactive: true).Select(static image => image.Tint)];
    }

    [Fact]
    public void A_bomb_that_is_passed_on_in_flight_lies_with_its_last_holder_only()
    {
        // No time passes between the three, so each new holder comes while the bomb is still on
        // its way to the one before.
        Bomb(1);
        Bomb(0);
        Bomb(2);
        match.Bed.Run(3);
        // The player's own seat held the bomb for a moment in between and must no longer offer to
        // pass it on.
        Assert.Equal((false, false, true, false), (Shows(0, "_goBombHolder"), Shows(1, "_goBombHolder"), Shows(2, "_goBombHolder"), match.Match.lsPlayerController[0]!.Bombs.OffersBomb));
        Bomb(0);
        // An index of -1 means that nobody holds the bomb, and it must also stop the flight to
        // seat 0 that has just begun.
        Bomb(-1);
        match.Bed.Run(3);
        Assert.DoesNotContain(Enumerable.Range(0, 8), seat => Shows(seat, "_goBombHolder"));

        void Bomb(int seat) => match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { blasterBombData = new BlasterBombData { blasterBombHolderSeatIndex = seat } });
    }

    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    public void What_an_aura_means_stands_in_sight_beside_its_pointer(int seat)
    {
        match.Begin(TimeSystem.Stage.Night, night: 2);
        match.Send(EventName.SEER_TRUE_SENSE_RESULT, new SeerTrueSenseData { seatIndex = seat, targetSense = SenseCode.Good });
        match.Bed.Run(4);
        var bubble = Find(seat, "_auraSeerDesContainer")!.Box!;
        Assert.True(bubble.Object.Active);
        Assert.True(bubble.ToScreen(default).Y > 0);
        // For seat 7 the bubble begins above the seat's button. For seat 0 it must not, which is
        // how it stays within the screen there.
        Assert.Equal(seat > 0, bubble.ToScreen(default).Y < Find(seat, "btnPlayer")!.Box!.ToScreen(default).Y);
    }

    [Fact]
    public void No_name_is_louder_than_the_others()
    {
        // Markup in a name would enlarge the text of any notice that takes it in unchanged.
        match.Match.lsPlayerController[2]!.playerData.displayName = "<size=300%>Loud";
        match.Match.dictRoleInMatch = new() { [RoleCode.Silencer] = 1 };
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { dictPublicInfected = new() { ["2"] = [Ability.Code.SilencerCurse] } });
        match.Begin(TimeSystem.Stage.Day);
        var notices = match.Bed.Game.Root.FindAll<NoticePopup>().SelectMany(static notice => notice.Object.FindAll<Text>()).Select(static text => text.Value).Where(static text => text.Contains("Loud", StringComparison.Ordinal)).ToArray();
        // The check below would also pass on an empty list, so at least one notice must really
        // mention the player.
        Assert.NotEmpty(notices);
        Assert.DoesNotContain(notices, static text => text.Contains("<size=300%>", StringComparison.Ordinal));
    }

    [Fact]
    public void The_menu_of_a_seat_offers_what_is_possible_and_is_in_nobodys_way()
    {
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Run(1);
        // Found although it is hidden, since it has to be at hand before the first click opens it.
        var menu = match.Bed.Game.Root.Find<PlayerHelper>(inactive: true)!.Object;
        // The second click comes while the menu is still open for seat 0. It must stay open and
        // change over to seat 3, whom one can add as a friend, unlike oneself.
        foreach (var (seat, offered) in new[] { (0, false), (3, true) })
        {
            Find(seat, "btnPlayer")!.Get<Button>()!.Click();
            Assert.Equal((true, offered), (menu.Active, menu.Named("_btnAddFriend")!.Active));
        }

        // who goes on writing needs no second tap
        match.Bed.Tap("_inputFieldChat");
        match.Bed.Run(0.2);
        // One tap has to do both: close the menu and put the keyboard into the field.
        Assert.Equal((false, "_inputFieldChat"), (menu.Active, match.Bed.Game.Keyboard.Field?.Object.Name));
        Find(3, "btnPlayer")!.Get<Button>()!.Click();
        match.Bed.Press(Key.Escape);
        Assert.False(menu.Active);

        // the second click of two lies beside it, but isn't meant to close it
        match.Bed.Run(1);
        match.Bed.DoubleClick(Find(3, "btnPlayer")!.Box!);
        match.Bed.Run(0.2);
        Assert.True(menu.Active);

        // in another window it goes along with its seat
        match.Bed.Game.Resize(2560, 1080);
        match.Bed.Run(0.3);
        var (card, tapped) = (menu.Named("_rtPopup")!.Box!, Find(3, "btnPlayer")!.Box!);
        // Only the horizontal place is compared, to within 1, since the card stands in line with
        // its seat.
        Assert.Equal(tapped.WorldPosition.X, card.WorldPosition.X, 1f);
    }

    public void Dispose() => match.Dispose();

    /// <summary>
    /// Sends a public update about a single seat with just the values given, and adds the seat's
    /// index itself. Row(1, (VillagerVotedCount, 2)) sends one entry with that count and SeatIndex
    /// 1. A key given twice, or SeatIndex among the values, throws when the dictionary is built.
    /// </summary>
    private void Row(int seat, params (PlayerPublic Key, int Value)[] values) => match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
    {
        lsPlayerData = [values.Append((Key: PlayerPublic.SeatIndex, Value: seat)).ToDictionary(static entry => entry.Key, static entry => entry.Value)],
    });

    // as large as in the game
    private static void UseRealBubbles()
    {
        // Read from the test's output folder, so the file has to be copied there by the build. A
        // missing file or section makes the test fail here.
        var settings = Newtonsoft.Json.Linq.JObject.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "service-data", "title", "meta.ClientSetting.json")));
        // Replaces only the bubble settings, and the rest of the client settings stay as the
        // staged match has set them.
        GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.technicalSetting.bubbleChatSetting = settings["technicalSetting"]!["bubbleChatSetting"]!.ToObject<IngameBubbleChatSetting>()!;
    }

    /// <summary>
    /// Searches only within the seat's own object, so equal names on other seats don't matter.
    /// Gives null if the seat has nothing of that name.
    /// </summary>
    private SceneObject? Find(int seat, string name) => match.Match.lsPlayerController[seat]!.Object.Named(name);

    /// <summary>
    /// Throws if the seat has no such object, so a mistyped name fails the test instead of passing
    /// as hidden.
    /// </summary>
    private bool Shows(int seat, string name) => Find(seat, name)!.Active;

    /// <summary>
    /// Gives null both for a hidden text and for one that doesn't exist, which lets a test compare
    /// "nothing to read" with null.
    /// </summary>
    private string? Text(int seat, string name) => Find(seat, name) is { Active: true } text ? text.Get<Text>()!.Value : null;
}
