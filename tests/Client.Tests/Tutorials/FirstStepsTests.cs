/*
 * Follows a newcomer through the hints of his first matches, the popup that offers a lesson, the
 * lesson itself and the slides. Tests of single hints use a StagedMatch: players are seated, the
 * player's private values are told, and Begin then moves the match from stage to stage. The longer
 * walks use MatchBed, SessionBed or TestBed and tap elements by name, which waits until each can
 * be pressed. Checks that something stays away first let some time pass or follow a step that
 * would have brought it up.
 */
using Duskhollow.Client.Tests.Match;
using Duskhollow.Client.Tests.Session;
using SkiaSharp;

namespace Duskhollow.Client.Tests.Tutorials;

/// <summary>The way of somebody who has never seen the game.</summary>
public sealed class FirstStepsTests
{
    /// <summary>
    /// The middle of a screen of 1080 by 1920, 40 above its lower edge. A test that resizes the
    /// window has to return to that size before it taps here.
    /// </summary>
    private static readonly SKPoint Anywhere = new(540, 1880);

    /// <summary>
    /// Looked up at each use and not kept, so it follows whatever SessionBed.Admin holds at that
    /// moment.
    /// </summary>
    private static ClientSetting Setting => SessionBed.Admin.clientSettingSystemData.setting;

    [Fact]
    public void A_newcomer_is_led_from_home_into_the_first_match_and_through_its_first_night_and_day()
    {
        using var newcomer = new MatchBed(RoleCode.Villager, isNewcomer: true, stage: 5);
        var bed = newcomer.Bed;
        // so that the first match is one with voices, which has more to explain
        Setting.technicalSetting.matchmakingTutorialSetting.dictTutorialGameModeByCountry["EN"] = MatchMakingCode.QuickMatch;

        bed.Tap("btnKeepLanguage");
        bed.Tap("quickPlayBtn");
        bed.Tap("_btnTutorialVoiceMode");
        bed.Until(() => bed.Game.Shows("Game"), "the match begins");
        Assert.Equal(BattleType.Normal, GameManager.battleType);

        newcomer.UntilStage(TimeSystem.Stage.Night);
        bed.Run(1);
        Assert.Equal("YOU ARE: VILLAGER", bed.TextOf("_nightRoleLeftTxt"));
        // This tap has to close the night's panel and yet leave the hint about the role, which
        // stays until the day begins.
        bed.Tap(Anywhere);
        Assert.False(bed.Game.Shows("_tutorialPanelNight"));
        Assert.True(bed.Game.Shows("obj_explain_role_in_game_"));

        newcomer.UntilStage(TimeSystem.Stage.Day);
        Assert.False(bed.Game.Shows("obj_explain_role_in_game_"));
        bed.Tap("_tutorialDayBtn");
        Assert.False(bed.Game.Shows("_tutorialPanelDay"));
        Assert.Equal(Utilities.GetLocalize("TUTORIAL_MIC_DAY"), bed.TextOf("txt_explain_mic_"));

        newcomer.UntilStage(TimeSystem.Stage.Voting);
        Assert.Equal(Utilities.GetLocalize("TUTORIAL_VOTING"), bed.TextOf("txt_explain_ability_day_"));
        Assert.Empty(bed.Failures);

        // who has voted over a broken line isn't told to vote
        newcomer.BreakService();
        // The vote goes to the first living seat that isn't the player's own. As the service is
        // broken by now, the new text can't wait for its answer.
        InGameEventManager.Instance.VillagerVoteRequest(newcomer.Match.Seats().First(static seat => !seat.isMine && !seat.isDead).playerData.seatIdx);
        bed.Until(() => bed.TextOf("txt_explain_ability_day_") == Utilities.GetLocalize("TUTORIAL_VOTE_ON_ITS_WAY"), "the guide knows of the vote");
    }

    [Fact]
    public void A_panel_of_the_first_night_goes_by_itself_also_when_its_hints_are_taken_back()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.SeatIndex, 0), (PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Begin(TimeSystem.Stage.Night);
        Assert.True(match.Bed.Game.Shows("_tutorialPanelNight"));
        // Takes the hints back while the panel is still open. No tap follows, so the panel has to
        // be gone after 20 seconds without help.
        match.World.gameTutorialController.TutorialReset();
        match.Bed.Run(20);
        Assert.False(match.Bed.Game.Shows("_tutorialPanelNight"));

        // the guide answers during a vote, too
        match.Begin(TimeSystem.Stage.Voting);
        // Click presses the button from code and not at a point of the screen, so whatever lies
        // over it plays no part.
        match.Bed.Game.Shown("_resetTutorialBtn")!.Get<Button>()!.Click();
        Assert.True(match.Bed.Game.Shows("_tutorialPanelDay"));

        // and doesn't ask the dead to vote
        match.Bed.Run(20);
        // The 20 seconds before this let the panel from the first click go. What is checked after
        // the second click is then that click's work alone.
        match.Match.playerControllerMine!.isDead = true;
        match.Bed.Game.Shown("_resetTutorialBtn")!.Get<Button>()!.Click();
        match.Bed.Run(0.5);
        Assert.False(match.Bed.Game.Shows("_tutorialPanelDay"));
        Assert.StartsWith("You are dead", match.Bed.TextOf("txt_explain_mic_"));
        match.Begin(TimeSystem.Stage.End);
        Assert.False(match.Bed.Game.Shows("_resetTutorialBtn"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Only_the_living_are_asked_to_talk_and_vote_on_their_first_day(bool isDead)
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.SeatIndex, 0), (PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Begin(TimeSystem.Stage.Night);
        // Set between the stages, so that the night begins alike in both cases and only the day
        // meets a dead player.
        match.Match.playerControllerMine!.isDead = isDead;
        match.Begin(TimeSystem.Stage.Day);
        Assert.Equal(!isDead, match.Bed.Game.Shows("_tutorialPanelDay"));
        // Nobody has tapped the panel of the living, so here the end of the match has to take it
        // away.
        match.Begin(TimeSystem.Stage.End);
        Assert.False(match.Bed.Game.Shows("_tutorialPanelDay"));
    }

    [Fact]
    public void Return_answers_a_notice_before_the_guide_behind_it()
    {
        using var match = new StagedMatch(battleType: BattleType.Normal);
        match.Seat();
        match.Tell((PlayerPrivate.SeatIndex, 0), (PlayerPrivate.RoleNow, (int)RoleCode.Villager), (PlayerPrivate.GangNow, (int)GangCode.Villager));
        match.Bed.Game.Shown("_goLoadingConnect")!.SetActive(false);
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupGenericInfo("The game hears no microphone.");
        match.Begin(TimeSystem.Stage.Day);
        // another one tells that a match without a server has no voices
        for (var notices = 2; notices > 0 && match.Bed.Game.Shows("okBtn"); notices--)
        {
            // One Return is meant for one notice, with a second for it to close. The bound of two
            // ends the loop even if a notice stays, and the check below then fails.
            match.Bed.Press(Key.Return);
            match.Bed.Run(1);
        }

        // Compared as a pair, because a Return that went past the notices would have closed the
        // guide's panel as well.
        Assert.Equal((false, true), (match.Bed.Game.Shows("okBtn"), match.Bed.Game.Shows("_tutorialPanelDay")));

        // the list of players lies before him, too
        match.World.gameMiscController.CheckOnlineClicked();
        match.Bed.Run(1);
        Assert.True(match.Bed.Game.Shown("_tutorialPanelDay")!.Box!.Overlaid);
        // Escape is for the list and Return for the guide. If the list still held the keys, the
        // panel would stay open.
        match.Bed.Press(Key.Escape);
        match.Bed.Press(Key.Return);
        match.Bed.Run(0.5);
        Assert.False(match.Bed.Game.Shows("_tutorialPanelDay"));
    }

    [Fact]
    public void A_day_that_comes_without_the_end_of_the_night_has_one_hint()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Night);
        match.Bed.Run(2);
        match.Begin(TimeSystem.Stage.Day);
        match.Bed.Run(1);
        // Hints are the active children whose names begin with "obj", such as
        // obj_explain_role_in_game_. Single fails both when the night's hint is left beside the
        // day's and when there is none.
        Assert.Single(match.World.gameTutorialController.Object.Children, static part => part is { ActiveSelf: true, Name: ['o', 'b', 'j', ..] });
    }

    [Fact]
    public void Nobody_is_told_to_vote_while_the_next_tap_shoots()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Gunner), (PlayerPrivate.AbilityDay, (int)Ability.Code.GunnerShoot));
        match.Begin(TimeSystem.Stage.Voting);
        Assert.True(IsToldToVote());
        // Taking aim hides the request to vote, and cancelling brings it back. The order matters,
        // as the cancel button answers the aim begun here.
        Assert.False(IsToldAfter("_btnActiveTargetAbilityNoVoice"));
        Assert.True(IsToldAfter("_btnCancelTargetAbilityNoVoice"));

        // whoever has voted needn't be told again
        match.Match.nbSeatVoteChoose = 2;
        // The same two taps again, now with a seat chosen: cancelling, which gave true before,
        // must give false.
        Assert.False(IsToldAfter("_btnActiveTargetAbilityNoVoice"));
        Assert.False(IsToldAfter("_btnCancelTargetAbilityNoVoice"));

        bool IsToldAfter(string button)
        {
            match.Bed.Tap(button);
            match.Bed.Run(0.5);
            return IsToldToVote();
        }

        // Both parts are needed: the same text element also carries other hints, such as the one
        // that a vote is on its way.
        bool IsToldToVote() => match.Bed.Game.Shows("obj_explain_ability_day_") && match.Bed.TextOf("txt_explain_ability_day_") == Utilities.GetLocalize("TUTORIAL_VOTING");
    }

    [Fact]
    public void Who_wants_to_look_around_is_left_alone_for_good()
    {
        using var session = new SessionBed();
        session.Begin().Bed.Tap("btnLoginGuest");
        session.See("ipUserName");
        session.Bed.Tap("btnCompleted");
        session.See("TutorialFirstGamePopup");
        // Escape mustn't dismiss the offer, however often it is pressed; the second after each
        // press gives a late closing time to show.
        for (var i = 0; i < 5; i++)
        {
            session.Bed.Press(Key.Escape);
            session.Bed.Run(1);
        }

        Assert.True(session.Game.Shows("TutorialFirstGamePopup"));
        session.Bed.Tap("closeBtn");
        session.Bed.Until(() => !session.Game.Shows("TutorialFirstGamePopup"), "the guide goes");
        // The choice must have reached the service before the session begins anew, or the second
        // start couldn't know of it.
        session.Bed.Until(() => session.Sent("UpdateUserPublisherData").Any(static sent => sent.Contains("tutorial_choose", StringComparison.Ordinal)), "the service knows");

        session.Begin();
        session.See("Menu");
        // Gives the popup three seconds in which it could come. Asked at once, the check would
        // pass before the popup had its chance.
        session.Bed.Run(3);
        Assert.False(session.Game.Shows("TutorialFirstGamePopup"));
        Assert.Empty(session.Bed.Failures);
    }

    [Fact]
    public void The_match_with_a_guide_can_be_played_to_its_end_or_left_at_any_time()
    {
        using var newcomer = new MatchBed(isNewcomer: true);
        var bed = newcomer.Bed;
        bed.Tap("btnKeepLanguage");
        bed.Tap("btnPractice");
        bed.Tap("_btnTapAnywhereToContinue");
        // A newcomer isn't offered this button here; the replays further down do tap it.
        Assert.False(bed.Game.Shows("_btnNotPlayed"));

        // the key for the way back asks, and is taken back by itself
        foreach (var asks in new[] { true, false, true })
        {
            // Each press turns the question on or off. The third leaves it open, which the tap on
            // _btnYes below relies on.
            bed.Press(Key.Escape);
            bed.Run(0.5);
            Assert.Equal(asks, bed.Game.Shows("_btnYes"));
        }

        bed.Tap("_btnYes");
        bed.Until(() => bed.Game.Shows("quickPlayBtn"), "the way into a real match is open");
        bed.Tap("closeBtn");
        bed.Until(() => !bed.Game.Shows("TutorialFirstGamePopup"), "the guide goes");

        // whoever wants the lesson once more has it at once, and gets out again
        Replay();
        // Skips straight away, without answering _btnNotPlayed first, so leaving has to work from
        // the very start of the lesson.
        bed.Tap("_btnSkip");
        bed.Tap("_btnYes");
        bed.Until(() => !bed.Game.Shows("TutorialFirstGamePopup"), "the lesson ends");

        // whoever only presses the key for the way back gets home, too, and has its music there
        Replay();
        bed.Tap("_btnNotPlayed");
        bed.Until(() =>
        {
            // The condition does the work as well: each time it is asked, it taps what the guide
            // waits for, if anything, and then looks whether the picture has come.
            if (NextThing() is { } next)
                bed.Tap(next);
            return bed.Game.Shows("imageTutorialPanel");
        }, "the lesson is quiet");
        bed.Until(() =>
        {
            bed.Press(Key.Escape);
            bed.Run(0.7);
            return !bed.Game.Shows("TutorialFirstGamePopup");
        }, "the lesson lets go");
        // a minute later every other sound is over
        var second = new float[2 * Mixer.Rate];
        // The buffer holds two samples for each step of the mixer's rate, a second of sound in two
        // channels. Sixty mixes therefore move the sound on by a minute without running a frame of
        // the game.
        for (var i = 0; i < 60; i++)
            bed.Game.Mixer.Mix(second);
        Assert.Contains(second, static sample => sample != 0);
        // Set before the lesson is opened again, so that the player's seat can carry the name; it
        // is looked for among the seats at the end.
        SessionBed.Admin.playerData.displayName = "Mira";
        // with voices, as where people speak Thai
        var firstGames = Setting.technicalSetting.matchmakingTutorialSetting.dictTutorialGameModeByCountry;
        firstGames["EN"] = MatchMakingCode.QuickMatch;
        Replay();
        bed.Tap("_btnNotPlayed");
        // These two flags keep the detours to a single time: the stray tap on the roles is tried
        // only at their first opening, and the microphones are tried only until one is heard.
        // Later passes just follow the guide.
        var isRead = false;
        var isHeard = false;
        bed.Until(() =>
        {
            // does what the guide asks for
            if (!isHeard && bed.Game.Shows("_focusLastTwoMicros"))
            {
                // neither the frame that draws the eye to the free microphones nor the tap "anywhere" is an obstacle
                bed.Until(() => bed.Game.Shows("_btnTapAnywhereToContinue"), "a tap goes on");

                // a key doesn't lead on what lies behind the roles
                var said = bed.TextOf("_txtDialog");
                // Opens the roles from code while the guide waits for a tap. Return and Space must
                // then leave the dialog behind them as it was, and Escape must close only the
                // roles.
                bed.Game.Shown("btnShowRole")!.Find<Engine.Button>()!.Click();
                bed.Run(0.5);
                bed.Press(Key.Return);
                bed.Press(Key.Space);
                Assert.Equal((said, true), (bed.TextOf("_txtDialog"), bed.Game.Shows("_btnTapAnywhereToContinue")));
                bed.Press(Key.Escape);
                Assert.False(bed.Game.Shows("_tutorialRolePopup"));
                // Index 1 is the second microphone found; its box also serves as the measure for
                // where the hand may point.
                var free = bed.Game.Root.FindAll<MicTutorialController>().ElementAt(1).Box;

                // the hand stays with them when the window grows
                bed.Game.Resize(2560, 1080);
                bed.Run(0.1);
                // The hand may stand from the left edge of this microphone to three of its widths
                // further right: with an edge at 400 and a width of 100 on the screen, from 400 to
                // 700.
                Assert.InRange(bed.Game.Shown("_handTutorialViewer")!.Box!.ToScreen(default).X, free.ToScreen(default).X, free.ToScreen(new(3 * free.Width, 0)).X);
                // Back to the usual size before the next tap, since Anywhere is a fixed point of
                // that screen.
                bed.Game.Resize(1080, 1920);
                bed.Run(0.1);
                bed.Tap(free.ToScreen(new(free.Size.Width / 2, free.Size.Height / 2)));
                isHeard = bed.Game.Shows("_goAnimMic");
                Assert.True(isHeard);
            }
            else if (bed.Game.Shows("_tutorialRolePopup"))
            {
                // a stray tap mustn't take the roles away unread
                if (!isRead)
                    bed.Tap(Anywhere);
                // Tapping a role also proves that the list is still open: had the stray tap closed
                // it, this would wait in vain and time out.
                bed.Tap("_seerRole");
                isRead = true;
                bed.Tap("_btnClose");
            }
            else if (NextThing() is { } next)
                bed.Tap(next);
            // Lets the screen move on after each step; without it, the next pass could judge the
            // state from before the tap.
            bed.Run(0.2);
            return bed.Game.Shows("_btnPlayNow");
        }, "the lesson ends");
        Assert.Equal(4, bed.Game.Root.FindAll<PlayerTutorialController>().Count(static seat => !seat.isDead));
        Assert.Single(bed.Game.Root.FindAll<PlayerTutorialController>(), static seat => seat.playerData.displayName == "Mira");
        bed.Run(1);
        Assert.Equal("That was great! Are you ready for a real match?", bed.TextOf("_txtDialog"));
        // A second after the lesson ended, the text must have come to rest at its own place, with
        // no shift left over.
        Assert.Equal(default, bed.Game.Shown("_txtDialog")!.Box!.Shift);
        bed.Tap("_btnPlayNow");
        bed.Until(() => bed.Game.Shows("MatchFinding") && !bed.Game.Shows("TutorialFirstGamePopup"), "a match is looked for");
        Assert.Equal(BattleType.Normal, GameManager.battleType);
        Assert.Empty(bed.Failures);

        // Opens the lesson directly, without a way through the menus, and marks it as a repeat
        // before another frame is run.
        static void Replay() =>
            GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(Constant.PATH_TUTORIAL_FIRST_GAME_POPUP, UtilityUI.LowPopupContainerTf!).Get<TutorialFirstGame>()!.IsReplay = true;

        // Names what the guide waits for, or null while it only talks or moves. A tap anywhere
        // goes first, then the vote; the role button counts only while the hand shows and the
        // button can be pressed.
        string? NextThing() =>
            bed.Game.Shows("_btnTapAnywhereToContinue") ? "_btnTapAnywhereToContinue"
            : bed.Game.Shows("_btnVoting") ? "_btnVoting"
            : bed.Game.Shows("_handTutorialViewer") && bed.Game.Shown("btnShowRole")?.Box?.Interactable == true ? "btnShowRole"
            : null;
    }

    [Fact]
    public void The_slides_go_on_when_the_player_has_bitten_and_voted()
    {
        using var bed = new TestBed();
        bed.StartGame();
        GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject("TutorialPopup", UtilityUI.canvasOverlayTf!);
        bed.Run(0.5);
        bed.Tap("next1Btn");
        // The way on opens only once somebody is bitten, which the next tap does.
        Assert.False(bed.Game.Shows("next2Btn"));
        bed.Tap("villager2Btn");
        bed.Tap("next2Btn");

        // the dead can't be voted for
        bed.Tap("villager2Btn");
        // The villager bitten on the slide before is dead, so choosing him again must not open the
        // way; only the vote for the wolf does.
        Assert.False(bed.Game.Shows("next3Btn"));
        bed.Tap("wolfBtn");
        foreach (var next in (string[])["next3Btn", "next4Btn", "next5Btn"])
            bed.Tap(next);
        bed.Until(() => !bed.Game.Shows("TutorialPopup"), "the slides close");
        Assert.Empty(bed.Failures);
    }
}
