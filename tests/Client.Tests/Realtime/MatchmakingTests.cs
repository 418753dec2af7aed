/*
 * Tests the search for a match from the first tap to the match, a refusal or a lost connection.
 * The constructor brings a guest named Robin to the menu, and each test goes on from there with
 * VlmMatchmaking or a view made from a template. Most searches run against the session's own
 * service, which some tests stop and start again. Where a certain answer is needed, SearchWith
 * sends the game to a scripted server, or the session gets a script. Searches are started without
 * awaiting them, because Until has to run the game meanwhile.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Realtime;

public sealed class MatchmakingTests : IDisposable
{
    private readonly SessionBed session = new();
    private readonly ScriptedServer server = new();
    private readonly TestBed bed;

    public MatchmakingTests()
    {
        bed = session.Begin().Bed;
        bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "Robin";
        bed.Tap("btnCompleted");
        session.See("Menu");
        // The menu can show before the login has its token; the tests start searches at once and
        // so wait for it here.
        bed.Until(() => Get<DataAdmin>().playerAccessToken is not null, "the player is known");
    }

    public void Dispose()
    {
        session.Dispose();
        server.Dispose();
    }

    [Fact]
    public void A_search_ends_in_a_match_with_everybody_who_waited()
    {
        var search = Get<VlmMatchmaking>();
        var waiting = 0;
        // This keeps the number from the latest update, so the match is compared with those who
        // were waiting at the very end.
        search.EventMatchingUpdate += update => waiting = update.lsParticipants.Count;
        search.RegisterRefreshTokenAction();
        var looking = search.FindMatchByBattleType(BattleType.Normal, null, false);
        bed.Until(() => search.MatchingData is not null, "a match is found");

        Assert.True(looking.Result);
        var match = search.MatchingData!;
        Assert.Equal(waiting, match.lsParticipants.Count);
        Assert.Contains(match.lsParticipants, player => player.id == Get<DataAdmin>().playerData.playerId && player.displayName == "Robin");
        Assert.Equal(match.matchId, DataManager.GetString(SaveTag.MatchIdLast));
        // The player takes part in his own match, but must not be listed among the people he has
        // met.
        Assert.DoesNotContain(HistoryService.GetRecentlyMeetPlayers(), player => player.displayName == "Robin");
        session.See("Game");
        Assert.Empty(bed.Failures);
    }

    /// <summary>Whoever stands in the record of an older room waits along, for one search.</summary>
    [Fact]
    public void A_friend_of_an_older_room_shows_in_the_next_search()
    {
        // This is the list itself and not a copy: the name added here must show in the panel, and
        // closing the panel must empty it.
        var friends = Get<DataAdmin>().customGameRoomData.playersInRoom;
        Assert.Empty(friends);
        friends.Add(new("mira", "Mira", CustomGameRoomSystem.RoomRole.Guest, []));
        var panel = bed.Game.Root.Find<MatchingController>(inactive: true)!.Object;
        panel.SetActive(true);
        bed.Run(0.3);
        Assert.Contains(panel.FindAll<Text>(), static text => text.Value.Contains("Mira", StringComparison.Ordinal));
        panel.SetActive(false);
        Assert.Empty(friends);
    }

    [Fact]
    public void Whoever_waits_again_shows_the_picture_that_he_has_now()
    {
        // One seat is filled twice for the same id, so a seat that skips a player it already knows
        // would keep the first picture.
        var seat = Content.Current.Templates.Make("MatchSlot", UtilityUI.canvasOverlayTf!.Object)!;
        foreach (var picture in new[] { "avatar_1", "avatar_2" })
        {
            seat.Get<FindMatchPlayerSlot>()!.SetData(new() { id = "mira", displayName = "Mira", avatar = new() { current_avatar = picture } });
            Assert.Equal(picture, seat.Named("imgAvatar")!.Get<Image>()!.Sprite);
        }
    }

    [Fact]
    public void What_others_cannot_read_yet_shows_as_being_on_its_way()
    {
        // The status is set by hand, so the chat can be tried without a real search whose match
        // would end it.
        Get<VlmMatchmaking>().matchingStatus = MatchingStatus.Matching;
        var chat = Content.Current.Templates.Make("MatchChat", UtilityUI.canvasOverlayTf!.Object)!;
        bed.Until(() => !bed.Game.Shows("Cover"), "home has opened");

        // nobody has to look for the field first
        bed.Type("anybody there?");
        bed.Press(Key.Return);
        var lines = chat.Find<ChatDataSource>()!;
        // The dummy mark stands for a line that the others can't read yet; it has to show before
        // any answer.
        bed.Until(() => lines.GetNumberOfChatMessage() > 0 && lines.GetChatMessageData(0) is { content: "anybody there?", cellViewPropeties.isDummy: true }, "the line shows");

        // the next search begins without it
        chat.SetActive(false);
        // The same chat is switched off and on, as between two searches, and must come back empty.
        chat.SetActive(true);
        bed.Run(0.3);
        Assert.Equal(0, lines.GetNumberOfChatMessage());
    }

    /// <summary>The player changes his mind at once, or when the others are waiting already.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_cancels_stays_at_home(bool hasPlace)
    {
        var search = Get<VlmMatchmaking>();
        var updates = 0;
        search.EventMatchingUpdate += _ => updates++;
        search.RegisterRefreshTokenAction();
        _ = search.FindMatchByBattleType(BattleType.Text, null, false);
        if (hasPlace)
            bed.Until(() => updates > 0, "others are waiting");
        _ = search.CancelMatchmakingTicket(null);
        // The count is taken after cancelling: one update may have come before, but none may
        // follow.
        var seen = updates;

        // longer than it takes to find a match
        var patience = DateTime.UtcNow.AddSeconds(6);
        // A match that is found in spite of the cancelling ends the wait early, and the next check
        // then fails without sitting out the time.
        bed.Until(() => DateTime.UtcNow > patience || search.MatchingData is not null, "time passes");
        Assert.Null(search.MatchingData);
        Assert.Equal((MatchingStatus.NotMaching, seen), (search.matchingStatus, updates));
        Assert.True(bed.Game.Shows("Menu"));
    }

    [Fact]
    public void Whoever_changes_his_mind_twice_is_looking_again()
    {
        var search = Get<VlmMatchmaking>();
        var updates = 0;
        search.EventMatchingUpdate += _ => updates++;
        search.RegisterRefreshTokenAction();
        _ = search.FindMatchByBattleType(BattleType.Text, null, false);
        bed.Until(() => updates > 0, "others are waiting");
        var cancelled = search.CancelMatchmakingTicket(null);
        // The new search starts while the cancelling is still under way. When that ends, it must
        // not set the status back over the newer search.
        _ = search.FindMatchByBattleType(BattleType.Text, null, false);
        bed.Until(() => cancelled.IsCompleted, "the first search is over");
        Assert.Equal(MatchingStatus.Matching, search.matchingStatus);
    }

    [Fact]
    public void A_hero_whose_match_is_gone_hears_it_and_can_look_for_another()
    {
        var hero = Content.Current.Templates.Make("MatchHero", UtilityUI.canvasOverlayTf!.Object);
        Get<VlmMatchmaking>().RegisterRefreshTokenAction();

        // the guide of a newcomer lies over it
        session.See("btnOk").Get<Button>()!.Click();
        session.See("heroFindingMatch");
        bed.Until(() => Get<VlmMatchmaking>().matchingStatus == MatchingStatus.Matching, "the hero waits");

        // nothing is on offer, as when somebody else was faster
        bed.Until(() =>
        {
            // The call is repeated at each look until the dialog shows, so it doesn't matter at
            // which moment the search can first take it.
            Get<VlmMatchmaking>().SendHeroAcceptMatchOffer();
            return bed.Game.Shows("ConfirmPopup");
        }, "the hero is told");
        session.See("heroChooseMatchType");
        Assert.Null(Get<VlmMatchmaking>().MatchingData);
        // The dialog has to be closed before the next step, which waits for one of the same name
        // and would otherwise be content with this one.
        Read();

        // a call that nobody answers isn't lost without a word
        var offer = hero!.Named("heroReceiveMatchOffer")!.Get<HeroReceiveMatchOfferController>()!;
        offer.Object.SetActive(true);
        // With one second to answer and nobody tapping, the offer runs out by itself, which must
        // close it and open a dialog.
        offer.SetData("TextMatch", new() { timeBeforeRejectMatchOffer = 1 });
        session.See("ConfirmPopup");
        Assert.False(bed.Game.Shows("heroReceiveMatchOffer"));
        Read();

        // who goes waits no longer
        session.See("btnOk").Get<Button>()!.Click();
        session.See("heroFindingMatch");
        bed.Press(Key.Escape);
        // Escape must do both: end the search itself and hide the view that shows it.
        bed.Until(() => Get<VlmMatchmaking>().matchingStatus == MatchingStatus.NotMaching && !bed.Game.Shows("heroFindingMatch"), "the search is over");

        void Read()
        {
            session.See("okBtn").Get<Button>()!.Click();
            bed.Until(() => !bed.Game.Shows("ConfirmPopup"), "the hero has read it");
        }
    }

    /// <summary>He is called anew when the line is soon back; else he is told.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_hero_whom_nobody_hears_can_go_on(bool comesBack)
    {
        Content.Current.Templates.Make("MatchHero", UtilityUI.canvasOverlayTf!.Object);
        Get<VlmMatchmaking>().RegisterRefreshTokenAction();
        session.See("btnOk").Get<Button>()!.Click();
        var accept = session.See("btnAccept").Get<Button>()!;
        // The button is fetched while the service still runs, then the service stops, so the
        // acceptance goes out to nobody.
        session.StopService();
        accept.Click();
        bed.Run(3);
        // After three seconds the hero is still kept waiting. Giving up this early would leave no
        // time for the line to come back.
        Assert.True(UtilityUI.IsWaiting);
        if (comesBack)
        {
            session.StartServiceAgain();
            bed.Until(
                () =>
                {
                    // the village takes some seconds to find him a match
                    Thread.Sleep(15);
                    return !UtilityUI.IsWaiting;
                },
                "he is called anew");
            // The earlier acceptance was lost with the line, so the new call has to be accepted
            // again before the match opens.
            bed.Tap("btnAccept");
            session.See("Game");
        }
        else
        {
            session.See("ConfirmPopup");
            bed.Tap("okBtn");
            session.StartServiceAgain();
        }
    }

    [Theory]
    [InlineData("CustomFriendMode", BattleType.Custom)]
    [InlineData("RankMatch", BattleType.Rank)]
    public void A_match_says_what_kind_it_is(string mode, BattleType expected)
    {
        // The field is static and may hold a value from another test; Text is neither of the
        // expected kinds, so the call itself must have changed it.
        GameManager.battleType = BattleType.Text;
        VlmMatchmaking.ChangeDataMatchFoundMessageToMatchingData(new() { matchInstance = new() { mode = mode } });
        Assert.Equal(expected, GameManager.battleType);
    }

    [Fact]
    public void A_search_that_has_lost_its_queue_says_so()
    {
        var search = Get<VlmMatchmaking>();
        var isIn = false;
        // In spite of its name, the event is used here as the sign that the player stands in the
        // queue, not that a match was found.
        search.EventFindMatchFinished += _ => isIn = true;
        search.RegisterRefreshTokenAction();
        _ = search.FindMatchByBattleType(BattleType.Normal, null, false);
        bed.Until(() => isIn, "the player has a place in the queue");
        // The service stops once the place is taken; earlier, it would be the start of the search
        // that fails and not the queue that is lost.
        session.StopService();
        bed.Until(() => search.matchingStatus == MatchingStatus.MatchFailed, "the loss is noticed");
        session.See("ConfirmPopup");
        session.StartServiceAgain();
    }

    [Fact]
    public void Every_host_is_tried_once_before_the_search_gives_up()
    {
        // The ticket is granted, but its socket leads to a local port that refuses, so the search
        // gets as far as the realtime connection and fails there.
        var search = SearchWith(Answer.Data("""{"ticket_id":"t1","socket":{"host":"http://127.0.0.1:1","jwt":""}}"""));
        session.See("ConfirmPopup");
        Assert.Equal(MatchingStatus.MatchFailed, search.matchingStatus);
        // The tries are counted by their lines in the log. Three failed ones must still end in a
        // single dialog.
        Assert.Equal(3, bed.Lines.Count(line => line.Contains("Failed to connect to Realtime")));
        Assert.Single(bed.Game.Root.FindAll<ConfirmPopup>());
    }

    [Theory]
    [InlineData("""{"banned":1800}""", "BannedPopup")]
    [InlineData("null", "ConfirmPopup")]
    public void A_refusal_tells_the_player_why(string data, string popup)
    {
        // The request itself succeeds with 200 and the refusal stands in the body as status 400.
        // The data decides on the popup: a ban has its own, while null leads to the general one.
        var search = SearchWith(Answer.Status(200, "{\"status\":400,\"message\":\"NO_MATCH\",\"data\":" + data + "}"));
        session.See(popup);
        Assert.Equal(MatchingStatus.MatchFailed, search.matchingStatus);
    }

    /// <summary>A server that can't be reached, and an account that was opened elsewhere.</summary>
    [Theory]
    [InlineData(0, "CHECK_YOUR_CONNECTION")]
    [InlineData(409, "multiple_login")]
    public void A_search_that_cannot_begin_says_why_in_one_dialog(int status, string reason)
    {
        SessionBed.SkipFirstSteps();
        bed.Run(3);
        // The script below answers whatever is asked. Requests of the home screen that were still
        // open would fail too and could bring dialogs of their own.
        bed.Until(() => !Get<PlayfabManager>().ApiService.IsBusy, "home has asked for all that it shows");
        session.Script = _ => status == 0 ? Answer.Cut : Answer.Status(status);
        var search = Get<VlmMatchmaking>();
        // The search is begun by the signal instead of a direct call, so whatever answers the
        // signal is tested along with it.
        search.PostEvent(new SearchMatchSignal(BattleType.Text, false));
        bed.Until(() => search.matchingStatus == MatchingStatus.MatchFailed, "the search has failed");
        // Three more seconds give a second dialog the time to appear; the comparison of the whole
        // list would then fail.
        bed.Run(3);
        Assert.Equal([Utilities.GetLocalize(reason)], bed.Game.Root.FindAll<ConfirmPopup>().Select(static popup => popup.Description));
    }

    // the player is in, and from now on another server answers
    private VlmMatchmaking SearchWith(Answer answer)
    {
        server.Script = _ => answer;
        // The gateway's host is mapped after the login, which the constructor has already done
        // with the real session. The scripted server gives the same answer to whatever is asked.
        HostTable.Map(Platform.Current.Deployment.Gateway.host, server.Address);
        var search = Get<VlmMatchmaking>();
        var looking = search.FindMatchByBattleType(BattleType.Text, ["P2"], false);
        // Completed covers both outcomes, so the callers check for themselves how the search
        // ended.
        bed.Until(() => looking.IsCompleted, "the search has begun or failed");
        // Making sure that the request arrived, with the mode for BattleType.Text and the friend
        // P2, shows that the outcome comes from the scripted answer.
        Assert.Contains(server.Received, request => request.Call.EndsWith("/mmk") && request.Text.Contains("\"mode\":\"TextMatch\"") && request.Text.Contains("\"friends\":[\"P2\"]"));
        return search;
    }

    private static T Get<T>()
        where T : Component => GameInstaller.Instance.GetManager<T>();
}
