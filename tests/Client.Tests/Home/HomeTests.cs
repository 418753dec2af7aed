/*
 * Drives the client's home screen against a local service and checks what the player gets to see:
 * tabs, offers, greetings, match results, lists and ranked games. Each test has a session of its
 * own, lets it settle, mostly waits in Rest until the screen holds still, and then taps, pushes
 * popups or changes data on either side. Bed.Run lets a stated time pass and serves to show that
 * something stays away, while Bed.Until and session.See wait for something to happen. A
 * session.Script stands between game and service: it may answer a request itself, and null lets
 * the request go on.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Home;

public sealed class HomeTests : IDisposable
{
    /// <summary>A day without a season, in which home greets with nothing but its own offers.</summary>
    private readonly FastClock clock = new(TimeSpan.FromDays(1).TotalSeconds, null, new DateTimeOffset(2031, 3, 6, 12, 0, 0, TimeSpan.Zero));

    private readonly SessionBed session;

    /// <summary>
    /// The session is made here because a field initializer can't refer to another instance field,
    /// and it needs the clock.
    /// </summary>
    public HomeTests() => session = new(clock: clock);

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_player_looks_for_a_match_stops_and_is_home_again()
    {
        session.Settle();
        Rest();
        Assert.Equal(SessionBed.Admin.playerData.displayName, Bed.TextOf("_txtName"));
        Assert.Equal("500", Bed.TextOf("_txtGold"));
        // The balance is written straight into the player data, so TellChanges has to announce it
        // before the label follows: 500 and 1000 more read "1,500".
        SessionBed.Admin.playerData.gold += 1000;
        CurrencyManager.Instance.TellChanges();
        Assert.Equal("1,500", Bed.TextOf("_txtGold"));

        Bed.Tap("_btnGameMode");
        session.See("btnStart");
        Bed.Tap("btnStart");
        session.See("btnStopMatching");
        Bed.Tap("btnStopMatching");
        // Stopping a search brings up a question, and the choice of modes is back only after its
        // okBtn.
        session.See("okBtn");
        Bed.Tap("okBtn");

        // the choice is open again, and behind it everything is as before
        session.See("btnStart");
        Bed.Press(Key.Escape);
        // Both have to be gone, the choice that Escape closes and the display of the search,
        // before the current screen is worth checking.
        Bed.Until(() => !Bed.Game.Shows("btnStart") && !Bed.Game.Shows("_goMatching"), "home shows again");
        Assert.True(GameInstaller.Instance.GetManager<GameManager>().IsCurrentScreen(ScreenGame.Home));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Offers_show_at_any_home_of_a_run_and_after_a_failure()
    {
        // Just the call for running events is refused, so home itself works and lacks nothing but
        // these offers.
        session.Script = static request => request.Call.EndsWith("get-ongoing-events", StringComparison.Ordinal) ? Answer.Refusal("BUSY") : null;
        session.Settle();
        Rest();
        session.Grow(6);
        Assert.False(Bed.Game.Shows("_piggyBankBtn"));
        // The piggy bank is filled to the maximum in the settings, so the test holds when that
        // number changes.
        var gems = GlobalData.Get<QuestSetting>()!.piggyBank!.max!.gem;
        GlobalData.Set(new QuestProgress { piggyBankStatus = new() { gem = gems } });
        session.See("_piggyBankBtn");
        // Without this wait the missing button could simply mean that nobody had asked yet.
        Bed.Until(() => session.Asked.Contains("get-ongoing-events"), "the game has asked for offers");
        Bed.Run(1);
        Assert.False(Bed.Game.Shows("_btnOpenEvent"));
        // Nothing restarts home here, so the button can appear only if the game asks again by
        // itself after the refusal.
        session.Script = null;
        session.See("_btnOpenEvent");
    }

    [Fact]
    public void A_window_that_grows_while_a_tab_slides_in_shows_it_whole()
    {
        session.Settle();
        Rest();
        Bed.Tap("friendTabBtn");
        // A tenth of a second leaves the slide unfinished; waiting for rest would let it end
        // before the window grows.
        Bed.Run(0.1);
        Bed.Game.Resize(1920, 1080);
        Rest();
        // The panel's own origin has to lie on the left edge of the screen, which fails if it
        // stops short or slides too far for the new width.
        Assert.Equal(0, Bed.Game.Shown("friendUIPanel")!.Box!.ToScreen(default).X);
    }

    /// <summary>A friend's room can be entered from any tab, and its members' profiles outlive it.</summary>
    [Fact]
    public void Whoever_closes_a_profile_over_the_shop_still_stands_at_home()
    {
        session.Settle();
        Rest();
        Bed.Tap("shopTabBtn");
        Rest();
        // The profile is opened from code while the shop tab is chosen, so home isn't the tab that
        // lies beneath it when Escape closes it.
        ViewInfoPlayerPopup.Open(SessionBed.Admin.playerData.playerId);
        session.See("_btnCopyPlayerId");
        Bed.Press(Key.Escape);
        Rest();
        Bed.Tap("homeTabBtn");
        Rest();
        // The place of the character must be in sight and filled; an empty one would mean that
        // closing the profile elsewhere had cost home its figure.
        Assert.NotEmpty(Bed.Game.Shown("_tfCharacterHome")!.FindAll<CharacterPrefab>());
    }

    /// <summary>
    /// The same call is made on both tabs, so the effect has to find the right counter itself:
    /// _txtGem at home and gemTxt in the shop.
    /// </summary>
    [Theory]
    [InlineData("homeTabBtn", "_txtGem")]
    [InlineData("shopTabBtn", "gemTxt")]
    public void Gems_fly_to_the_counter_in_sight(string tab, string counter)
    {
        session.Settle();
        Rest();
        Bed.Tap(tab);
        Rest();
        GameInstaller.Instance.GetManager<FxCurrency>().ShowFxGem(null, 5);
        // The counter grows for a moment only, so its scale is polled; a check after a fixed run
        // could come too late.
        Bed.Until(() => Bed.Game.Shown(counter)!.Box!.Scale.X > 1.1f, "the counter pops");
    }

    /// <summary>Couples open later; a friend who is further may ask before.</summary>
    [Fact]
    public void Whoever_is_asked_for_life_finds_the_way_to_the_answer_at_any_level()
    {
        session.Settle();
        var closed = Bed.Game.Root.Find<HomeController>()!.Object.Named("_imgCoupleLock")!;
        // The lock must be seen first, or its absence later would prove nothing.
        Assert.True(closed.ActiveSelf);
        var (store, me) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId);
        // The proposal goes into the service's store and nothing is handed to the client, which
        // has to learn of it from the service. Sent comes from the session's clock, whose day lies
        // in 2031, so a time from the machine's clock wouldn't fit. Wait makes sure that the
        // proposal is stored before the lock is watched.
        Task.Run(() => store.Run(() => store.Add("asked", new Proposal { Sender = store.All<Player>().First(static player => player.IsVillager).Id, Receiver = me, Ring = "ring_rose", Sent = clock.GetUtcNow() }))).Wait();
        Bed.Until(() => !closed.ActiveSelf, "the way is open");
    }

    [Fact]
    public void Popups_greet_the_player_one_after_the_other_and_only_at_home()
    {
        session.Settle();
        Rest();
        var home = Bed.Game.Root.Find<HomeController>()!;
        // ToList runs Push once for each name, in this order. A query left open would load and
        // queue new popups each time Showing looks at it.
        var popups = new[] { "first", "second", "lost", "last" }.Select(Push).ToList();
        Assert.Equal("first", Showing());

        popups[0].Hide();
        Assert.Equal("second", Showing());

        // a popup that went without a word is passed over, and on another tab the last one waits
        popups[2].Object.DestroyNow();
        // The button's Click is called directly, without a tap on the screen, because the second
        // popup is still showing.
        Bed.Game.Shown("shopTabBtn")!.Get<Button>()!.Click();
        popups[1].Hide();
        Bed.Run(1);
        // Hiding the second popup would bring up the next one at home, but the shop is open, so
        // "last" stays in the queue and nothing shows.
        Assert.Equal("", Showing());
        Bed.Press(Key.Escape);
        Bed.Until(() => Showing() == "last", "the last popup shows at home");
        Assert.False(Bed.Game.Shows("ignoreTabBottom"));

        popups[3].Hide();
        Bed.Run(1);
        // With the queue empty, whatever blocked the screen behind the greetings has to be gone
        // too.
        Assert.False(Bed.Game.Shows("_goBlock"));
        Assert.Empty(Bed.Failures);

        // Loads a popup, names it and queues it at home. All come from the same template, so the
        // name is what tells them apart in Showing.
        BasePopup Push(string name)
        {
            var popup = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject("NoticePlayGamePopup", UtilityUI.canvasOverlayTf!);
            popup.Name = name;
            home.PushPopupToStack(popup.Get<BasePopup>()!);
            return popup.Get<BasePopup>()!;
        }

        // Joins the names of the popups that are showing. Exists is asked first because a
        // destroyed popup has no object to look into. Two at once would give "first second", so an
        // assertion on a single name also proves that the others are hidden.
        string Showing() => string.Join(' ', popups.Where(static popup => popup.Exists() && popup.Object.Active && popup.CallbackClosePopup is not null).Select(static popup => popup.Object.Name));
    }

    [Fact]
    public void What_greets_goes_on_when_a_popup_over_home_is_closed()
    {
        session.Settle();
        Rest();
        var (home, popups) = (Bed.Game.Root.Find<HomeController>()!, GameInstaller.Instance.GetManager<PopupManager>());
        var greetings = new[] { "first", "second" }.Select(_ => popups.ShowPopup<NoticePlayGamePopup>(UtilityUI.canvasOverlayTf!)).ToList();
        greetings.ForEach(home.PushPopupToStack);
        var modes = popups.ShowPopup<ChooseGameModePopup>(UtilityUI.LowPopupContainerTf!);
        greetings[0].Hide();
        Bed.Run(1);
        // The first greeting is closed, but the choice of modes still lies over home and holds the
        // second one back.
        Assert.False(greetings[1].Object.Active);
        modes.Hide();
        // No greeting is hidden at this point, so it is the closing of the choice that has to set
        // the queue going again.
        Bed.Until(() => greetings[1].Object.Active, "the next one greets");
        greetings[1].Hide();
        Bed.Run(1);

        // what comes while somebody chooses a match waits, too
        var rooms = popups.ShowPopup<LobbyPopup>(UtilityUI.LowPopupContainerTf!);
        var late = popups.ShowPopup<NoticePlayGamePopup>(UtilityUI.canvasOverlayTf!);
        home.PushPopupToStack(late);
        Bed.Run(1);
        Assert.False(late.Object.Active);
        // The lobby is destroyed without Hide, so the queue must notice that the way is free even
        // when a popup leaves like that.
        rooms.Object.DestroyNow();
        Bed.Until(() => late.Object.Active, "the late one greets");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void What_still_greets_goes_with_home()
    {
        session.Settle();
        Rest();
        var (home, popups) = (Bed.Game.Root.Find<HomeController>()!, GameInstaller.Instance.GetManager<PopupManager>());
        // Two questions are needed to cover both cases: one that is already showing and one that
        // still waits when home goes.
        foreach (var question in new[] { "First?", "Second?" })
            home.PushPopupToStack(popups.GetPopupGenericConfirm(question, null, "NOTICE"));
        // The current screen changes before home is destroyed, so the game no longer counts as
        // being at home when the queue goes.
        GameInstaller.Instance.GetManager<GameManager>().SetCurrentScene(ScreenGame.Connecting);
        home.Object.DestroyNow();
        Bed.Run(1);
        // Neither question may be left on the screen, and the second mustn't appear because the
        // first has gone.
        Assert.Empty(session.Messages);
        Assert.Empty(Bed.Failures);
    }

    /// <summary>Also when the service can't say for a while which events there are.</summary>
    [Fact]
    public void Events_that_the_player_has_seen_stay_seen()
    {
        session.Settle();
        // The first list has to be there, as its first event serves as the one that was seen.
        Bed.Until(static () => GlobalData.Get<List<EventMenuData>>() is not null, "the first home knows the events");
        Rest();
        var seen = GlobalData.Get<List<EventMenuData>>()![0].eventId;
        // The seen event is stored as a serialized array with one id, which is what GetOldEvents
        // reads back at the end.
        DataManager.SetString(SaveTag.oldEventCache, Utilities.SerializeObject(new[] { seen }));
        session.Script = static request => request.Call.EndsWith("/events", StringComparison.Ordinal) ? Answer.Status(500) : null;
        // With the cache emptied, the list from before can't stand in for the answer, so ReadAnew
        // meets the status 500.
        GlobalData.ClearCache();
        var reading = Bed.Game.Root.Find<HomeEvents>()!.ReadAnew();
        Bed.Until(() => reading.IsCompleted, "home has asked for the events");
        // A failed request must not be taken for an empty list of events, since forgetting ids
        // that no longer run would then drop the seen one as well.
        Assert.Equal([seen], EventPopup.GetOldEvents());
    }

    [Fact]
    public void Numbers_in_sight_follow_a_new_language()
    {
        session.Settle();
        Rest();
        var home = Bed.Game.Root.Find<HomePlayerInfoController>()!;
        SessionBed.Admin.playerData.trophy = 12480;
        home.OnPlayerInfoChange(SessionBed.Admin.playerData);
        SetLanguage.Speak(home, "vi");
        Bed.Run(0.5);
        // Both results are taken while Vietnamese is on and are asserted only after the switch
        // back, so a failing assertion can't skip the return to English. A text such as "2,400"
        // would still be grouped the English way and land in the second result.
        var (trophies, english) = (Bed.TextOf("_txtTrophy"), Bed.Game.Root.FindAll<Text>().FindAll(static text => text.Object.Active && text.Value.EndsWith(",400", StringComparison.Ordinal)));
        SetLanguage.Speak(home, "en");
        // The same 12480 that English writes with a comma has a dot here.
        Assert.Equal("12.480", trophies);
        Assert.Empty(english);
    }

    /// <summary>Whoever has left a match wants to know first how it ended.</summary>
    [Fact]
    public void The_result_of_a_match_goes_before_what_else_greets()
    {
        session.Settle();
        Rest();
        var (home, popups) = (Bed.Game.Root.Find<HomeController>()!, GameInstaller.Instance.GetManager<PopupManager>());
        var greetings = new[] { "first", "second" }.Select(_ => popups.ShowPopup<NoticePlayGamePopup>(UtilityUI.canvasOverlayTf!)).ToList();
        greetings.ForEach(home.PushPopupToStack);
        var (me, desk) = (SessionBed.Admin.playerData.playerId, session.Village.GetRequiredService<IPlayers>());
        // The service pays for match m1 first, and that payment travels in the late reward under
        // the same match id, role and side.
        var pay = desk.Pay(me, new MatchOutcome("m1", "TextMatch", Won: true, Drawn: false, Alive: false, Alone: false, (int)RoleCode.Seer, (int)GangCode.Villager, DateTimeOffset.UtcNow));
        desk.Tell(me, new LateReward("m1", Won: true, (int)RoleCode.Seer, (int)GangCode.Villager, pay));
        Bed.Until(() => GameInstaller.Instance.GetManager<LateRewards>().IsTelling, "the result has arrived");
        Bed.Run(3);
        // The result has arrived, but the first greeting is still open and must not be covered;
        // the three seconds give a wrong popup time to appear.
        Assert.False(Bed.Game.Shows("LateRewardPopup"));
        greetings[0].Hide();
        session.See("LateRewardPopup");
        Assert.Equal("Victory", Bed.TextOf("txtVerdict"));
        // The second greeting was queued long before the result and is overtaken by it all the
        // same.
        Assert.False(greetings[1].Object.Active);
        Bed.Until(() => Bed.Game.Shows("claimBtn"), "everything is counted");
        Bed.Tap("claimBtn");

        // the clothes for a first match come out of their box then
        var box = session.See(nameof(OpenLotteryBoxPopup));
        Bed.Run(1);
        // Claiming doesn't end the telling: the box still belongs to the result, so the greeting
        // waits until that is hidden too.
        Assert.False(greetings[1].Object.Active);
        box.Get<OpenLotteryBoxPopup>()!.Hide();
        Bed.Until(() => greetings[1].Object.Active, "the next one greets");
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void A_result_that_waits_for_the_line_bothers_nobody()
    {
        session.Settle();
        Rest();
        // Only calls with "Client/Get" in their name are cut, so the result can't be completed
        // while the rest of the game goes on.
        session.Script = static request => request.Call.Contains("Client/Get", StringComparison.Ordinal) ? Answer.Cut : null;
        GameInstaller.Instance.GetManager<LateRewards>().Keep(new MatchResult { matchId = "m1" });
        // The wait lets several requests fail first; an empty list of messages would mean little
        // before the first failure.
        Bed.Until(() => session.Asked.Count(static call => call == "GetPlayerCombinedInfo") > 6, "the game has tried twice");
        Assert.Empty(session.Messages);
        session.Script = null;
        // Keep isn't called again, so the result must have been held and tried once more after the
        // script was gone.
        session.See("LateRewardPopup");
        Assert.Empty(Bed.Failures);
    }

    /// <summary>A party's next match takes the box away before the player has chosen what to wear.</summary>
    [Fact]
    public void Clothes_whose_box_the_next_match_has_closed_come_again_without_the_numbers()
    {
        session.Settle();
        Rest();
        var installer = GameInstaller.Instance;
        // This result has numbers, 40 exp, as well as a piece of clothing, so it could be told in
        // full. The test wants only the clothes the second time.
        MatchRewards.GiftNewbie(new() { matchId = "m1", exp = 40, lsNewbieSkin = ["m_hat_001"] });
        session.See(nameof(OpenLotteryBoxPopup));
        // All popups are removed without Hide on the box, so the player counts as not having
        // chosen yet.
        installer.GetManager<PopupManager>().RemoveAllPopup();
        Assert.False(Bed.Game.Shows(nameof(OpenLotteryBoxPopup)));
        // Either popup ends the wait, and the next step then insists that it is the box.
        Bed.Until(() => Bed.Game.Shows(nameof(OpenLotteryBoxPopup)) || Bed.Game.Shows("LateRewardPopup"), "it is told again");
        session.See(nameof(OpenLotteryBoxPopup)).Get<OpenLotteryBoxPopup>()!.Hide();
        Bed.Run(5);
        // Five seconds after the box was hidden neither the numbers nor anything else may be left
        // to tell. Compared as one pair, a failure shows both values.
        Assert.Equal((false, false), (Bed.Game.Shows("LateRewardPopup"), installer.GetManager<LateRewards>().IsTelling));
        Assert.Empty(Bed.Failures);
    }

    /// <summary>
    /// The second value names a text that exists once a row is filled. An empty one means that the
    /// disappearance of the retry button is enough.
    /// </summary>
    [Theory]
    [InlineData("LobbyPopup", "_txtRoomName")]
    [InlineData("LeaderboardPopup", "_nameTxt")]
    [InlineData("MailboxPopup", "")]
    public void A_list_that_nobody_answers_says_so_and_fills_when_somebody_does(string key, string row)
    {
        session.Settle();
        Rest();
        // The service stops before the popup is loaded, so already the first request of the list
        // goes unanswered.
        session.StopService();
        var popup = GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject(key, UtilityUI.LowPopupContainerTf!);
        session.See("btnReadAgain");
        session.StartServiceAgain();
        // Nobody taps btnReadAgain: the list has to notice by itself that the service is back.
        Bed.Until(() => !Bed.Game.Shows("btnReadAgain") && (row == "" || popup.FindAll<Text>().Exists(text => text.Object.Name == row)), "the list shows");
    }

    /// <param name="tab">Where somebody was last; ranked games aren't open to a newcomer.</param>
    [Theory]
    [InlineData(ChooseModeMenu.Normal)]
    [InlineData(ChooseModeMenu.Rank)]
    public void A_newcomer_without_the_lesson_is_offered_the_short_game_first(ChooseModeMenu tab)
    {
        session.Settle();
        Rest();
        // OpenSavedTab goes by this value, so with Rank the popup is asked for a tab that a
        // newcomer can't use.
        DataManager.SetString(SaveTag.CurrentGameMode, tab.ToString());
        var modes = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ChooseGameModePopup>(UtilityUI.LowPopupContainerTf!);
        modes.OpenSavedTab();
        Bed.Run(1);
        // The whole sequence is compared, so a second chosen card fails the test just like a wrong
        // one.
        Assert.Equal([BattleType.Text], modes.Object.FindAll<GameModeButton>().Where(static card => card.Object.Active && card.Object.Box!.Has("chosen")).Select(static card => card.BattleType));
        // For the Rank case this means that the saved tab was replaced, for the Normal case that
        // it was kept.
        Assert.Equal(nameof(ChooseModeMenu.Normal), DataManager.GetString(SaveTag.CurrentGameMode));
    }

    [Fact]
    public void Ranked_games_are_for_the_players_level_and_server()
    {
        session.Settle();
        Rest();
        session.Grow(12);
        // This server code comes back at the end, where the leaderboard has to show its icon.
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, "TH");
        // somebody else has played on this machine, too
        DataManager.SetBool(SaveTag.ModeSenior, true);
        // The season arrives from the service after home is there; a popup opened sooner would
        // have no season to show.
        Bed.Until(static () => SessionBed.Admin.playerRank.season_data.season_index > 0, "home knows the season");
        var modes = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ChooseGameModePopup>(UtilityUI.LowPopupContainerTf!);
        modes.OpenRank();
        Assert.DoesNotContain(Utilities.GetLocalize("finished"), modes.Object.Named("txtSeasonTime")!.Get<Text>()!.Value, StringComparison.Ordinal);
        Bed.Run(1);
        // The saved value is true, yet the toggle must stay off, because it was saved for somebody
        // else's rank.
        Assert.False(modes.Object.Named("toggleSenior")!.Get<Toggle>()!.Chosen);

        // home hears only now what the last match has changed
        SessionBed.Admin.playerRank = new() { season_data = SessionBed.Admin.playerRank.season_data, player_rank = new() { total_match = 4, win_match = 3 } };
        // Three of four matches won make 75%. The popup is already open, so its card has to follow
        // the new rank without being opened again.
        Bed.Until(() => modes.Object.Named("_rateTxt")!.Get<Text>()!.Value == "75%", "the player's card shows it");
        modes.Object.Named("btnLeaderboard")!.Get<Button>()!.Click();
        var board = session.See("leaderboardRankPanel");
        Assert.Equal(GameInstaller.Instance.GetManager<AssetsManager>().GetIcon("TH"), board.Named("imgServer")!.Get<Image>()!.Sprite);
        Assert.Empty(Bed.Failures);
    }

    /// <summary>Also whoever doesn't want to read the price any more.</summary>
    [Fact]
    public void Who_cant_pay_for_a_ranked_match_reads_that_and_no_search_begins()
    {
        session.Settle();
        Rest();
        session.Grow(12);
        DataManager.SetBool(SaveTag.NoticePlayRanked, true);
        var store = session.Village.GetRequiredService<LocalService.Store>();
        // The purse is emptied in the service alone; the client goes on with its old amount until
        // it has read the inventory again below.
        store.Run(() => store.Of<LocalService.Purse>(SessionBed.Admin.playerData.playerId).Money["GL"] = 0);
        var told = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        Bed.Until(() => told.IsCompleted, "the game knows that the purse is empty");
        var modes = GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ChooseGameModePopup>(UtilityUI.LowPopupContainerTf!);
        modes.OpenRank();
        Bed.Run(1);
        modes.Object.Named("btnStart")!.Get<Button>()!.Click();
        Bed.Until(() => Bed.Game.Root.FindAll<NoticePopup>().Exists(static notice => notice.Says("You don't have enough gold.")), "the player is told");
        // The refusal has to come before any search, not as the end of one.
        Assert.False(Bed.Game.Shows("goMatching"));

        // nor is a hero told of a broken server
        _ = GameInstaller.Instance.GetManager<VlmMatchmaking>().FindMatchForHero("TextMatch-RankMatch");
        Bed.Until(() => Bed.Game.Root.FindAll<Text>().Exists(static text => text.Value == "Ranked match: You don't have enough gold."), "the hero is told");
    }

    [Fact]
    public void News_and_offers_greet_at_each_start_until_the_player_has_seen_enough_of_them()
    {
        // These names are both the expected result and the filter by which Greet recognises a
        // greeting.
        string[] greetings = ["NewsPopup", .. SessionBed.Offers];
        session.Settle();
        // Choices saved earlier would keep some greetings away, so the test starts without them.
        DataManager.DeleteKey(SaveTag.DontShowAgain);
        var service = session.Village.GetRequiredService<LocalService.Store>();
        // Level and finished tutorial are set in the service, not in the client, because Greet
        // starts the game anew and it reads them from there.
        service.Run(() => service.Of<LocalService.Player>(SessionBed.Admin.playerData.playerId).LevelPoints = 10000);
        var told = GameInstaller.Instance.GetManager<PlayfabManager>().PlayerService.UpdateUserPublishData(new() { [PlayFabEquipmentKey.TutorialChoose] = "True" }, UserDataPermission.Public);
        Bed.Until(() => told.IsCompleted, "the service knows that the player knows the way");
        // Both sides are sorted, so the order in which the greetings come doesn't matter, but a
        // missing or repeated one does.
        Assert.Equal(greetings.Order(), Greet(4));

        // who comes back from a match has read them all
        var before = Bed.Game.Root.Find<HomeController>();
        GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_MENU);
        // The old home may still be found for a while, so the wait asks for a different one.
        Bed.Until(() => Bed.Game.Root.Find<HomeController>() is { } home && home != before, "home is made anew");
        Bed.Run(3);
        Assert.DoesNotContain(greetings, Bed.Game.Shows);
        Utilities.SaveDontShowAgainOption("MonthlyCardPromoPopup", true);
        // One greeting was put away for good, so three are awaited instead of four.
        Assert.Equal(greetings.Where(static greeting => greeting != "MonthlyCardPromoPopup").Order(), Greet(3));
        Assert.Empty(Bed.Failures);

        // Starts the game anew and closes one popup after the other, a round for each simulated
        // second. It ends when at least eight rounds are over, count greetings were met and an
        // offer with packs has shown, and it returns the sorted names.
        IEnumerable<string> Greet(int count)
        {
            var (met, packs, seconds) = (new List<string>(), new HashSet<EventPacksPopup>(), 0);
            session.Begin().See("Menu");

            // the game's seconds fly by, but the service takes real ones to say what is on offer
            Bed.Until(() =>
            {
                Rest();
                if (Bed.Game.Root.Find<HomeController>() is not null && Bed.Game.Shows("closeBtn"))
                {
                    // No two greetings may show together. None is allowed too, as the closeBtn in
                    // sight can belong to a popup outside the list.
                    Assert.InRange(greetings.Count(Bed.Game.Shows), 0, 1);
                    met.AddRange(greetings.Where(Bed.Game.Shows));
                    // A set is used because the same popup object can be met in more than one
                    // round.
                    packs.UnionWith(Bed.Game.Root.FindAll<EventPacksPopup>());
                    Bed.Tap("closeBtn");
                }

                Bed.Run(1);
                // The increment stands first so that it counts each round whatever the other
                // conditions say. The minimum of eight lets a surplus greeting turn up even when
                // the expected ones came early.
                return ++seconds >= 8 && met.Count >= count && packs.Count > 0;
            }, "all have greeted");
            var offers = GameInstaller.Instance.GetManager<EventIAPController>();
            // One popup is due for each offer that has neither ended nor been claimed completely.
            Assert.Equal(offers.GetListEventIAP().Count(offer => !offers.IsEventEnded(offer.eventName) && !offers.IsPlayerClaimedAllPacks(offer.eventName)), packs.Count);
            return met.Order();
        }
    }

    [Fact]
    public void What_the_last_home_still_asks_for_shows_at_the_next_one()
    {
        // Holds back the answer about the battle pass until the second home is there. Once set it
        // stays open, so later requests for the pass go through at once.
        using var answered = new ManualResetEventSlim();
        session.Script = request =>
        {
            if (request.Call.EndsWith("/battle_pass", StringComparison.Ordinal))
                answered.Wait();
            return null;
        };
        session.Settle();
        var first = Bed.Game.Root.Find<HomeController>();
        // The first home leaves while its request is still held, which is the situation under
        // test.
        GameInstaller.Instance.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_MENU);
        Bed.Until(() => Bed.Game.Root.Find<HomeController>() is { } home && home != first, "home is made anew");
        answered.Set();

        // a newcomer has no pass, but sees what others wear
        var assets = GameInstaller.Instance.GetManager<AssetsManager>();
        Bed.Until(() => assets.LsBattlePassBadgeId.Count > 0, "the pass is known");
        Assert.False(Bed.Game.Shows("_btnBattlePass"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void Who_may_play_ranked_before_others_finds_the_way_to_it()
    {
        session.Settle();
        // The file is written before Begin, so the new start already finds the setting.
        File.WriteAllText(Platform.Current.Data.Under("remote-values.json"), """{ "config_minimal_ui": true }""");
        session.Begin().See("Menu");
        SessionBed.SkipFirstSteps();
        session.See("rolesBtn");
        Assert.False(Bed.Game.Shows("_rankMenu"));

        SessionBed.Admin.playerData.vipData.vipLevel = 3;
        // Changing the level tells nobody; the event hands the player data to those who listen.
        GameInstaller.Instance.PostEvent(SessionBed.Admin.playerData);
        session.See("_rankMenu");
        // The two buttons have changed places: before the event rolesBtn was there without
        // _rankMenu, now it is the other way round.
        Assert.False(Bed.Game.Shows("rolesBtn"));
        Assert.Empty(Bed.Failures);
    }

    // what still fades can't be tapped
    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
