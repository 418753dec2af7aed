/*
 * Stages a match and leads it to one of its ends: quitting, a lost link, a finished match, or the
 * rewards page and what follows it. What a service would tell is fed in by hand, as a MatchResult
 * posted under the current match id or as public data sent to the match. The managers, the overlay
 * canvas and GlobalData are reached statically, so each test first builds its own StagedMatch and
 * sets the state before it opens a page. Popups and pages are then read from the bed, mostly after
 * it has run a while.
 */
using static Duskhollow.RealtimeServerPortal;

namespace Duskhollow.Client.Tests.Match;

/// <summary>The ways out of a match.</summary>
public sealed class LeavingTests
{
    /// <summary>
    /// Attribute arguments can't be delegates, so the theory passes a key and looks the way out up
    /// here. The test of failures on the way home uses "link lost" too.
    /// </summary>
    private static readonly Dictionary<string, Action<GameWorld>> ways = new()
    {
        ["given up"] = static world => world.matchExit.HandleAgreeQuitGameClicked(false, BackToMenuSceneReason.OnPlayerQuitGame),
        ["link lost"] = static world => world.matchExit.WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason.OnGameFinished),
        ["match over"] = static world => world.matchExit.End(true),
    };

    [Theory]
    [InlineData("given up")]
    [InlineData("link lost")]
    [InlineData("match over")]
    public void Nothing_of_a_match_outlives_it(string way)
    {
        using var match = new StagedMatch();
        GlobalData.Set(new ScreenRecordConfig { isFeatureEnable = true });
        var installer = GameInstaller.Instance;
        var recorder = installer.GetManager<ScreenRecordManager>();
        // A recording and a popup are started first, so that there is something which could
        // outlive the match. The check before leaving proves the recording really ran; without it
        // the later one could pass for nothing.
        recorder.StartRecord(null, null);
        installer.GetManager<PopupManager>().ShowPopupGenericInfo("The village waits for you.");
        match.Bed.Run(1);
        Assert.True(recorder.IsRecording);
        ways[way](match.World);
        match.Bed.Run(2);
        Assert.False(recorder.IsRecording);
        Assert.Empty(UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_who_stays_to_the_end_is_offered_the_wheel(bool stays)
    {
        using var match = new StagedMatch();
        match.Seat();
        // The status has to be set before the popup opens, since the wheel's group is read
        // straight after with no run of the bed between. Seat comes earlier because
        // playerControllerMine is used here without a null check.
        match.World.inGameDataAdmin.playerControllerMine!.playerData.winningStatus = stays ? default : WinningStatus.Suicidal;
        var reward = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
        Assert.Equal(stays, reward.Object.Named("cg_rewardAds")!.ActiveSelf);
    }

    [Fact]
    public void Only_a_video_that_will_come_is_asked_for()
    {
        using var match = new StagedMatch();
        match.Seat();
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId!, gold = 70 });
        // The expiry is the largest long, so the card can't run out during the test. Replacing the
        // list with an empty one further down takes the card away again.
        GlobalData.Set<List<MonthlyCardData>>([new() { ItemId = Constant.pack_monthly_card_premium, ExpiredTime = long.MaxValue }]);
        var reward = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
        SeeRewards(match);
        // The three values are costs, waits and icon. With the card the button shows the waiting
        // text and no video icon; without it, the cost and "video"; once isHasWatchSpinAds is set,
        // the waiting text again, though there is still no card.
        Assert.Equal((false, true, null), Asks());
        GlobalData.Set<List<MonthlyCardData>>([]);
        LookAtWheel();
        Assert.Equal((true, false, "video"), Asks());
        reward.Spin.isHasWatchSpinAds = true;
        LookAtWheel();
        Assert.Equal((false, true, null), Asks());

        // Each change is followed by opening and closing the wheel before the button is read
        // again. Waiting until the popup has gone matters, as Asks needs viewVideoSpinBtn to be
        // shown and fails on null otherwise.
        void LookAtWheel()
        {
            match.Bed.Tap("viewVideoSpinBtn");
            match.Bed.Until(() => match.Bed.Game.Shows("SpinPopup"), "the wheel is there");
            match.Bed.Run(1);
            match.Bed.Press(Key.Escape);
            match.Bed.Until(() => !match.Bed.Game.Shows("SpinPopup"), "the wheel has gone");
        }

        (bool Costs, bool Waits, string? Icon) Asks() => (match.Bed.Game.Shows("txtSpinCosts"), match.Bed.Game.Shows("txtSpinWaits"), match.Bed.Game.Shown("viewVideoSpinBtn")!.Find<Image>()?.Sprite);
    }

    [Fact]
    public void Whoever_was_sent_away_reads_what_that_costs()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Tell((PlayerPrivate.RoleNow, (int)RoleCode.Seer));
        match.Begin(TimeSystem.Stage.Day);
        // Seat 0 is reported dead with Root both as cause and as winning status. The quit question
        // and, later, the text on the rank page are both checked against this one message.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData
        {
            lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.Root, [PlayerPublic.IsWinner] = (int)WinningStatus.Root }],
        });
        match.World.matchExit.QuitGameClicked();
        Assert.Contains(match.Bed.Game.Root.FindAll<ConfirmPopup>(), static popup => popup.Description == Utilities.GetLocalize("QUIT_GAME_SENT_AWAY"));

        // the question lies over the news that he was sent away
        for (var dialogs = 0; dialogs < 2; dialogs++)
        {
            // Each Escape is meant for one dialog, first the question and then the news below it,
            // with a run before each press.
            match.Bed.Run(1);
            match.Bed.Press(Key.Escape);
        }

        // also where the match was for rank points
        match.Begin(TimeSystem.Stage.End);
        var data = GameInstaller.Instance.GetManager<DataAdmin>();
        // The -2 given here is the number expected in the rank text at the end. The season's end
        // is put a day ahead, so it is still running when the page opens.
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = data.currentMatchId!, rank_point = -2 });
        (GameManager.battleType, data.playerRank.season_data.end_time) = (BattleType.Rank, DateTime.UtcNow.AddDays(1));
        // Beginning the End stage starts an announcement; the result page is called up only once
        // that is over.
        match.Bed.Until(() => !match.World.gameOverController.IsAnnouncing, "the winners' card has gone");
        match.World.gameOverController.InvokeViewGameOver();
        match.Bed.Tap("_btnContinue");
        match.Bed.Until(() => match.Bed.Game.Shows("_rankGroup"), "the rank shows");
        Assert.Equal(("Defeat", "You were out before the end. Rank points: -2"), (match.Bed.TextOf("_titleTxt"), match.Bed.TextOf("_desTxt")));
    }

    /// <summary>
    /// The daily maximum is 1000. With 0 received, 130 gold needs no reason; 980 and 20 come to
    /// exactly 1000, so the limit is named; at 1000 nothing is added and it is named as well. With
    /// status Root the same 1000 and 0 give NO_REWARD_LEFT instead, so the status goes before the
    /// limit.
    /// </summary>
    [Theory]
    [InlineData(0, 130, WinningStatus.Winner, null)]
    [InlineData(980, 20, WinningStatus.Winner, "EXPIRED_GOLD_DAY")]
    [InlineData(1000, 0, WinningStatus.Winner, "EXPIRED_GOLD_DAY")]
    [InlineData(1000, 0, WinningStatus.Root, "NO_REWARD_LEFT")]
    public void Less_gold_than_usual_has_a_reason(int today, int gold, WinningStatus status, string? reason)
    {
        using var match = new StagedMatch();
        match.Seat();
        match.Match.playerControllerMine!.playerData.winningStatus = status;
        var data = GameInstaller.Instance.GetManager<DataAdmin>();
        data.playerData.goldBattleToday = new() { received = today, max = 1000 };
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = data.currentMatchId!, gold = gold });
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
        // A fixed run rather than a wait, because in the first case no note appears that could be
        // waited for. A hidden note counts as null, so its text is read only where it shows.
        match.Bed.Run(3);
        Assert.Equal(reason is null ? null : Utilities.GetLocalize(reason), match.Bed.Game.Shows("txt_noti_max_gold_per_day_") ? match.Bed.TextOf("txt_noti_max_gold_per_day_") : null);
    }

    [Fact]
    public void A_newcomer_opens_the_gift_before_rewards_can_be_doubled()
    {
        using var match = new StagedMatch();
        match.Seat();
        // The one skin in lsNewbieSkin is the gift, while exp and gold give the video something to
        // double.
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId!, exp = 40, gold = 70, lsNewbieSkin = ["m_hat_001"] });
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
        var wasOffered = false;
        match.Bed.Until(() =>
        {
            // The flag gathers over every check, so a button that shows only briefly before the
            // gift is caught too. It is updated before the return, which includes the check that
            // ends the wait.
            wasOffered |= match.Bed.Game.Shows("btn_exp_x2");
            return match.Bed.Game.Shows("btnSkip");
        }, "the gift is there");
        Assert.False(wasOffered);

        // the party's next match may close it, and then it comes again
        var late = GameInstaller.Instance.GetManager<LateRewards>();
        Assert.True(late.IsTelling);
        match.Bed.Tap("btnSkip");
        match.Bed.Tap("btnOk");
        match.Bed.Until(() => match.Bed.Game.Shows("btn_exp_x2"), "a video can double something");
        // IsTelling held while the gift was open and must have dropped once it was skipped and
        // confirmed, or the gift would count as still to be told.
        Assert.False(late.IsTelling);
    }

    /// <summary>The party goes on while the service still hasn't answered who presses Continue.</summary>
    [Fact]
    public void A_late_way_home_leads_nobody_out_of_the_next_match()
    {
        using var match = new StagedMatch();
        match.Seat();
        var data = GameInstaller.Instance.GetManager<DataAdmin>();
        GameInstaller.Instance.PostEvent(new MatchResult { matchId = data.currentMatchId!, gold = 70 });
        var reward = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
        SeeRewards(match);
        match.Bed.Tap("btn_claim_reward");
        // Destroying the page and changing the match id while the claim is still pending plays the
        // part of the next match beginning.
        reward.Object.Destroy();
        data.currentMatchId = "m2";
        match.Bed.Until(IsGivenUp, "the service is given up");
        // The run after the request is given up leaves time for whatever follows it to act. Only
        // then do the unchanged id "m2" and the game still on screen prove that the late way home
        // did nothing.
        match.Bed.Run(1);
        Assert.Equal(("m2", true), (data.currentMatchId, match.Bed.Game.Shows("Game")));

        bool IsGivenUp()
        {
            // The search holds the list's lock, so a writer that takes the same lock can't change
            // it midway.
            lock (match.Bed.Lines)
                return match.Bed.Lines.Exists(static line => line.Contains("LoadDataAdmin", StringComparison.Ordinal));
        }
    }

    [Fact]
    public void Whatever_fails_on_the_way_the_player_gets_home()
    {
        using var match = new StagedMatch();
        var installer = GameInstaller.Instance;
        var setting = installer.GetManager<DataAdmin>().clientSettingSystemData.setting;
        var technical = setting.technicalSetting;
        // The null makes any read through this setting throw. It is put back straight after the
        // call, so only what runs within the call meets it, and the way to the menu has its
        // settings again.
        setting.technicalSetting = null!;
        ways["link lost"](match.World);
        setting.technicalSetting = technical;
        match.Bed.Until(() => !installer.GetManager<GameManager>().IsSceneGame(), "the menu shows");
        // Reaching the menu isn't enough: a waiting state left behind by the failure would still
        // count as one.
        Assert.False(UtilityUI.IsWaiting);
    }

    [Fact]
    public void The_question_goes_when_what_it_says_is_no_longer_so()
    {
        using var match = new StagedMatch();
        match.Seat();
        match.World.matchExit.QuitGameClicked();
        match.Bed.Run(1);
        Assert.True(match.Bed.Game.Shows("ConfirmPopup"));
        // The question was opened while the player lived. His death arrives as data only and no
        // key is pressed, so the popup has to close by itself.
        match.Send(EventName.UPDATE_PUBLIC_DATA, new PublicData { lsPlayerData = [new() { [PlayerPublic.SeatIndex] = 0, [PlayerPublic.IsAlive] = 0, [PlayerPublic.DeadCause] = (int)GamePlayer.DeathCause.VillagersHang }] });
        match.Bed.Run(1);
        Assert.False(match.Bed.Game.Shows("ConfirmPopup"));
    }

    // there is no service here; the player is told so, and that would lie over the page
    private static void SeeRewards(StagedMatch match)
    {
        // Messages are cleared only once the claim button shows, so those that came up until then
        // are caught. DestroyNow removes them before the caller's next tap or reading.
        match.Bed.Until(() => match.Bed.Game.Shows("btn_claim_reward"), "the rewards are there");
        foreach (var message in UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>())
            message.Object.DestroyNow();
    }
}
