/*
 * Drives a whole game by taps, keys and what can be read on its screen, while the other members of
 * the party act directly on the service through Neighbour and SocketLine. A test usually brings
 * the player home, creates Mira and then calls Lead, when the player is host, or Join, when she
 * is; both rest on an Invite overload. The line they return is Mira's connection to the room, by
 * which a test acts for her and hears what the room is told. Since both sides run at once, a test
 * waits with Until, See or Wait before it goes on.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Duskhollow.LocalService;
using Duskhollow.LocalService.Tests;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Road.Tests;

/// <summary>Friends who play together, and stay together.</summary>
public sealed class PartyTests(ITestOutputHelper output)
{
    /// <summary>Two matches in a row; during the first one the player's line breaks, during the second one the game is closed and started again.</summary>
    [Fact]
    public void A_party_plays_together_and_is_together_afterwards()
    {
        var album = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "party")).FullName;
        output.WriteLine($"Pictures of the stations: {album}");
        using var player = new Traveller(album: album);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        // The address ends in a slash and the paths below begin with one, so one of the two has to
        // go.
        var service = player.Link.Target!.ToString().TrimEnd('/');
        player.MakeFriends(mira);
        // Open before the invitation goes out, because Invite reads the join token from a notice
        // on this line.
        using var news = player.Wait(SocketLine.Open(service, "/events/push_notification", mira.Token));
        using var chats = player.Wait(SocketLine.Open(service, "/events/chat", mira.Token));

        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnStart");

        var invitation = Invite(player, news);
        // The token from the invitation is her key: it tells the service which room this
        // connection belongs to.
        using var party = player.Wait(SocketLine.Open(service, "/events/play_with_friend", mira.Token, invitation));
        player.Until(() => player.Reads("Mira") && player.Reads("has joined"), "Mira is in the room");
        // A figure counts once it has an outfit, so an empty one that is still loading doesn't
        // pass for a friend.
        player.Until(() => player.Game.Root.Find<PartyFire>()!.Object.FindAll<CharacterPrefab>().Count(static friend => friend.skin_character_ is { outfit.Length: > 0 }) == 2, "both stand at the fire");

        // the first time as well as later
        player.Tap("_btnSlot");
        player.See("_btnViewInfo");
        // At most one unit lies between the two positions, which means that the panel has opened
        // on the seat that was tapped.
        Assert.InRange(SkiaSharp.SKPoint.Distance(player.Game.Shown("_btnSlot")!.Box!.WorldPosition, player.Game.Shown("_tfSettingPanel")!.Box!.WorldPosition), 0, 1);
        player.Tap("_btnViewInfo");
        player.See("ViewInfoPlayerPopup");
        player.Bed.Press(Key.Escape);
        player.SeeNoMore("ViewInfoPlayerPopup");

        // Add returns false for an id that is there already, so the assertion further down fails
        // if the second round leads into the first match again.
        var matches = new HashSet<string>();
        for (var match = 0; match < 2; match++)
        {
            // A slot without data counts as ready, since null differs from true; only a member
            // known to be in a match holds up the start.
            player.Until(() => player.Game.Root.FindAll<PlayerSlotPWF>().TrueForAll(static slot => slot.RoomDetailPlayerData?.is_in_match != true), "everybody is ready");
            player.CloseGreetings();
            player.Photograph("room");

            // the button does its work, whatever the line does
            if (match == 1)
                player.BreakFor(1.5, () => player.Tap("_btnStartGame"));
            else
                player.Tap("_btnStartGame");
            player.See("btnTextMode");

            // the friends would wait here while their host sits in another room
            Assert.False(player.Game.Shows("btnCustomMode"));

            // the quick service finds a match before anybody could look at the search
            player.Link.Delay = 100;
            player.Tap("btnTextMode");
            player.See("_goMatching");

            // the room would lie over it, and over the button that stops it
            Assert.False(player.Game.Shows("_btnInviteFriend"));
            player.Photograph("search");
            // The answer isn't awaited, because the proof is the text on the player's screen, for
            // which the next step waits.
            _ = party.Tell("chat", new { message = $"Ready for match {match}!" });
            player.Until(() => player.Reads($"Ready for match {match}!"), "whoever searches hears the friends");
            // The delay ends only after the search has been seen and the message read; without it
            // the match could begin before either.
            player.Link.Delay = 0;
            var found = player.Wait(party.Expect("team_match_found_message"));
            player.See("Game");
            var matchId = GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId;
            // The message on Mira's line carries the match's id behind a prefix, so this shows
            // that she was sent into the same match in which the player sits.
            Assert.Equal(found["id"]!.GetValue<string>(), "found-" + matchId);
            Assert.True(matches.Add(matchId!));
            player.Until(() => player.Reads("Night 1"), "the match begins");
            player.Until(() => player.Reads("on one team with"), "the match tells who belongs to the party");
            player.Photograph("match");
            // In the first round only the connections are lost and the player stays in the match.
            // In the second the whole game starts anew, and the way back leads through the room's
            // question, which Return answers with yes.
            if (match == 0)
            {
                player.Link.Cut();
            }
            else
            {
                player.StartGame();
                player.Until(() => player.Reads("the end of your last match"), "the room asks the player back into the match");
                player.Photograph("return");
                player.Bed.Press(Key.Return);
                player.See("Game");
            }

            player.See("_btnViewGameOverBtnNoVoiceMode");
            player.Tap("_btnViewGameOverBtnNoVoiceMode");
            player.Tap("_btnContinue");
            player.See("btn_claim_reward");
            // Said while the player still stands before his reward, outside the room. The check
            // after his return shows that the room catches up on it.
            _ = party.Tell("chat", new { message = $"Match {match} was fun" });
            if (match == 0 && player.Game.Shows("btnSkip"))
                player.OpenClothes();
            player.Tap("btn_claim_reward");
            player.See("PlayWithFriendRoomPopup");
            player.Until(() => player.Reads("Mira"), "the party is together again");
            player.Until(() => player.Reads($"Match {match} was fun"), "what was said meanwhile isn't lost");

            // she has never been away
            string[] lines = [.. player.Game.Root.FindAll<Text>().Select(static text => text.Value).Where(static line => line.Contains("Mira", StringComparison.Ordinal))];
            // Coming back from a match, or after a new start, must not tell her arrival a second
            // time.
            Assert.Single(lines, static line => line.Contains("has joined", StringComparison.Ordinal));
        }

        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>
    /// Mira leads, and the player's line breaks whenever something happens in the room. It shows all the same, the player
    /// gets into each match, also from the result of the last one, and reads why the party is over.
    /// </summary>
    [Fact]
    public void A_guest_sees_what_is_so_and_comes_along()
    {
        using var player = new Traveller(album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "guest")).FullName);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        var me = player.Id;
        using var party = Join(player, mira);
        using var nora = new Neighbour(player.Link.Target!, "Nora");
        // Nora becomes a friend of Mira and not of the player, so that Mira can invite her and the
        // player reads about somebody else's invitation. The one side asks with type 1, the other
        // agrees with type 2.
        mira.Ask(nora.Id);
        nora.Post("v1/api/pf/friend", new() { ["type"] = "2", ["friend_playfab_id"] = mira.Id });

        // the search begins and ends; whoever waits may go
        player.Wait(party.Ask("host_start_find_match", new { host_id = mira.Id, spectators = false }));
        player.Until(() => player.Reads("Choosing a game"), "the player sees what the host does");
        player.Photograph("choosing");
        // While the host chooses, nobody can be invited, but the way out stays open.
        Assert.Equal((false, true), (player.Game.Shown("_btnInviteFriend")!.Box!.Usable, player.Game.Shown("closeBtn")!.Box!.Usable));
        // All three events happen while the player's line is broken. Mira's connection goes to the
        // service directly and isn't touched, so the service knows of them at once and the player
        // has to learn them afterwards.
        player.BreakFor(3, () =>
        {
            _ = party.Tell("host_cancel_match", new { });
            _ = party.Tell("chat", new { message = "Tea first" });
            _ = party.Ask("invite_friend", new { host_id = mira.Id, friend_id = nora.Id, friend_name = "" });
        });
        player.Until(() => player.Reads("has invited <b>Nora"), "the player reads who was asked meanwhile");
        player.Until(() => player.Reads("Tea first"), "the player reads what was said without him");
        player.Until(() => player.Game.Shown("_btnInviteFriend")!.Box!.Usable, "the room is open again");

        // Taken before the first match, whose reward screen is left unread. The comparison during
        // the second match then shows that the gain has been booked all the same.
        var before = Level();
        // The break falls between the opening of the lobby and the message that a match was found,
        // since PlayTogether runs its delegate just there.
        var first = Play(() => player.BreakFor(3));
        player.See("_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnViewGameOverBtnNoVoiceMode");

        // Mira doesn't wait until the player has read everything
        var second = Play(() => { });
        Assert.NotEqual(first, second);
        player.Until(() => player.Reads("Night 1"), "the match begins");
        player.Until(() => Level() != before, "what the first match has brought is there, though nobody has read it");

        // The removal comes while the player is still in a match, where there is no room to show
        // it, so the reason has to be kept until he is home.
        _ = party.Tell("kick", new { host_id = mira.Id, target_id = me });
        player.See("_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnViewGameOverBtnNoVoiceMode");
        player.Tap("_btnContinue");
        player.Tap("btn_claim_reward");
        player.Until(() => player.Reads("has removed you"), "home tells why there is no party");
        player.Photograph("removed");
        Assert.False(player.Game.Shows("PlayWithFriendRoomPopup"));
        player.Bed.Press(Key.Return);
        player.See("LateRewardPopup");
        player.Photograph("late");
        Assert.Empty(player.Bed.Failures);

        // Both numbers are compared, since a match can bring experience without a new level: (3,
        // 10) and (3, 60) differ. Without level data the result is (0, 0).
        static (int Level, int Exp) Level() => GameInstaller.Instance.GetManager<DataAdmin>().playerData.levelData is { } now ? (now.level, now.exp) : default;

        string Play(Action meanwhile) => PlayTogether(player, mira, meanwhile);
    }

    /// <summary>The match goes on, and would punish him for being away, also when he hasn't reached it yet.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whom_a_broken_line_keeps_out_of_the_match_is_asked_back_by_the_room(bool hasArrived)
    {
        using var player = new Traveller(stage: 15);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Join(player, mira);
        // The ticket names the player as a friend, so he is taken into Mira's match without a tap
        // of his own.
        var ticket = mira.Post("v1/api/mmk", new JsonObject { ["mode"] = "TextMatch", ["friends"] = new JsonArray(player.Id) });
        using var lobby = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/mmk", ticket["socket"]!["jwt"]!.GetValue<string>()));
        // The delay keeps the player on his way for long enough that the line can die before he
        // arrives.
        player.Link.Delay = hasArrived ? 0 : 100;
        // Two different moments: either the first night can be read already, or there is just a
        // portal whose hub hasn't been terminated, which is the case before the match shows.
        player.Until(() => hasArrived ? player.Reads("Night 1") : player.Game.Root.Find<RealtimeServerPortal>() is { IsHubServiceTerminated: false }, "the match begins");
        (player.Link.Dead, player.Link.Delay) = (true, 0);
        // The way out differs, too: a button within the match for whoever has arrived, the
        // confirmation of a message for whoever hasn't.
        player.Tap(hasArrived ? "btnLeaveLost" : "okBtn");
        player.See("PlayWithFriendRoomPopup");
        player.Link.Dead = false;
        player.Until(() => player.Reads("the end of your last match"), "the room asks the player back");

        // the party watched before, and the player was away when its host chose to play as one team
        var own = GameInstaller.Instance.GetManager<PWFManager>();
        // Puts an outdated kind of party in place by hand. The return into the match has to
        // replace it, or the player would be treated as a watcher; IsFriend shows that below.
        own.SetTypeMatch(TypePWF.Spectator);
        player.Bed.Press(Key.Return);
        player.See("Game");
        Assert.False(own.IsFriend());
        player.Until(() => !player.Game.Shows("_goLoadingConnect"), "the player is in the match");
    }

    /// <summary>The service hears too late that the host doesn't search any more; the friends are in the match by then.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_stops_the_search_too_late_plays_with_the_party(bool isCut)
    {
        using var player = new Traveller(stage: 15);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Lead(player, mira);
        player.StopSearchTooLate("_btnStartGame");
        // In this case the connections are lost right after the stop as well, so the game has to
        // find out anew where its player belongs.
        if (isCut)
            player.Link.Cut();
        player.Until(() => player.Reads("Night 1"), "the host comes along");
        // Leaves two seconds in which a belated cancellation could still take effect. Only then is
        // the service itself asked for the player's place, since the screen alone might show
        // something else.
        player.Bed.Run(2);
        Assert.Equal(AtTable.Playing, player.Village.GetRequiredService<MatchService>().PlaceOf(player.Id));

        // nobody is told that he still chooses what to play
        _ = party.Tell("chat", new { message = "Here we are" });
        // The message makes the service send the room's state afresh, and a search that is still
        // noted there would show. The condition skips updates of other kinds.
        Assert.Null(player.Wait(party.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "chat"))["new_room_data"]!["search"]);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Whoever stops the search chooses again, until he closes the choice.</summary>
    [Fact]
    public void Friends_see_whether_the_host_still_chooses_a_game()
    {
        using var player = new Traveller(pace: MatchPace.Relaxed);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Lead(player, mira);
        player.Tap("_btnStartGame");
        player.Tap("btnTextMode");
        // Four states follow one another: a number above 0 while searching, none after the stop, 0
        // while the host chooses again, and none after Escape. A missing search reads as null,
        // which is neither above nor equal to 0, so the states can't be mistaken for each other.
        player.Wait(party.Expect("room_update", static update => Searching(update) > 0 && update["new_room_data"]!["search"]!["mode"]!.GetValue<string>() == "TextMatch"));
        player.StopSearch();
        player.Wait(party.Expect("room_update", static update => Searching(update) is null));
        player.Wait(party.Expect("room_update", static update => Searching(update) == 0));
        player.Rest();
        player.Bed.Press(Key.Escape);
        player.Wait(party.Expect("room_update", static update => Searching(update) is null));
        Assert.Empty(player.Bed.Failures);

        // how many have come together; none while the host only chooses
        static int? Searching(JsonNode update) => update["new_room_data"]!["search"]?["nb_player_now"]!.GetValue<int>();
    }

    /// <summary>Whether the line swallows what is said or only the answer.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_said_into_a_broken_line_arrives_once(bool isHeard)
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Join(player, mira);
        (player.Link.Dead, player.Link.Deaf) = (!isHeard, isHeard);
        // Said before the cut, so the game can't know whether the service has it. If it was heard,
        // sending it again must not show it twice; if it was swallowed, it must be sent again or
        // it would be lost.
        Say("One team!");
        player.Bed.Run(1);
        player.Link.Cut();
        (player.Link.Dead, player.Link.Deaf) = (false, false);
        Assert.Equal("One team!", Heard());
        Say("And now?");
        // Also proves that the first line came once: a double of it would turn up here in place of
        // the second.
        Assert.Equal("And now?", Heard());
        Assert.Empty(player.Bed.Failures);

        void Say(string line)
        {
            // While the loading sign shows, the chat doesn't take a new line, and what is typed
            // then would be missing.
            player.Until(() => !player.Game.Shows("_loadingChat"), "the player may write again");
            player.Bed.Type(line);
            player.Bed.Press(Key.Return);
        }

        string Heard() => player.Wait(party.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "chat"))["content"]!["message"]!.GetValue<string>();
    }

    /// <summary>
    /// The room is seen twice, first as it grew line by line and then as rebuilt after a new start,
    /// and both must read the same.
    /// </summary>
    [Fact]
    public void A_party_that_comes_back_with_the_window_shows_the_same_lines()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        // The block closes Mira's connection before the game starts anew, so that nothing she does
        // can add a line between the two looks.
        using (var party = Lead(player, mira))
        {
            _ = party.Tell("chat", new { message = "Only for a moment" });
            player.Until(() => player.Reads("Only for a moment"), "Mira has said something");
            _ = party.Tell("leave", new { });
            player.Until(() => player.Reads("has left"), "Mira is gone");
        }

        var before = Lines();
        player.StartGame();
        player.See("PlayWithFriendRoomPopup");
        player.CloseGreetings();
        player.Rest();
        Assert.Equal(before, Lines());
        // The fixed number keeps the comparison from passing when both lists are empty or lack the
        // same line.
        Assert.Equal(5, before.Count);
        Assert.Empty(player.Bed.Failures);

        // Takes only texts that name Mira or tell what somebody has done, so that other labels in
        // the chat don't enter the comparison.
        List<string> Lines() => [.. player.Game.Root.Find<PlayWithFriendChatController>()!.Object.FindAll<Text>().Select(static text => text.Value).Where(static text => text.Contains("Mira") || text.Contains("has "))];
    }

    /// <summary>The list of rooms lies under the room, and was read before it.</summary>
    [Fact]
    public void A_room_that_has_closed_isnt_offered_any_more()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var theo = new Neighbour(player.Link.Target!, "Theodor");
        // Both rooms are open before the player reads the list. The first closes while he sits in
        // it, the second while he looks at the list.
        using var host = Open(mira, "Under the owl");
        using var other = Open(theo, "Under the moon");
        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnCustomMode2");
        player.Tap("_btnCellClickAction", "Under the owl");
        player.Until(() => player.Reads("has joined") && player.Game.AtRest, "the player is in the room");
        player.Wait(host.Ask("leave", new { }));
        player.Read("Mira's room has closed", "closed");
        // More than two rooms are still there, so the list has been read again and not merely
        // emptied.
        player.Until(() => !player.Reads("Under the owl") && player.Game.Root.FindAll<LobbyCell>().Count > 2, "the list is that of now");

        // whoever comes too late sees at once what else there is
        player.Wait(other.Ask("leave", new { }));
        // The row can still be tapped although its room is gone. The refusal must not only be
        // told, it must also take the row away.
        player.Tap("_btnCellClickAction", "Under the moon");
        player.Until(() => player.Reads("No room with this number") && !player.Reads("Under the moon"), "the room is gone");
        Assert.Empty(player.Bed.Failures);

        SocketLine Open(Neighbour owner, string name)
        {
            // The request creates the room and returns the host's key, with which the owner's
            // socket then enters it.
            var key = owner.Post("v1/api/play-with-friend/create-room", new JsonObject { ["custom_mode_data"] = new JsonObject { ["room_name"] = name, ["room_password"] = "", ["room_localization"] = "EN" } })["host_token"]!.GetValue<string>();
            return player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/play_with_friend", owner.Token, key));
        }
    }

    /// <summary>A villager's room begins when its guest is ready, and whoever leaves the match is home.</summary>
    [Fact]
    public void A_villagers_room_lets_its_guest_go()
    {
        using var player = new Traveller(album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "villager")).FullName);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnCustomMode2");
        player.See("_btnCellClickAction");
        player.Rest();
        player.Tap("_btnCellClickAction");
        player.Until(() => player.Reads("I'm ready"), "the room asks");
        player.Until(() => player.Game.AtRest, "the room is at rest");
        player.Photograph("room");

        // of all roles, the room's own are explained first
        player.Tap("_btnRolePreviewDetail");
        player.See("ViewRolePopup");
        // The X stands behind a number of cards, so the first cell belongs to a role that is in
        // this room's deck.
        Assert.EndsWith("X", First());

        // whoever reads them sees what the host changes
        player.Game.Root.Find<CreateRoomPopup>()!.HandRoomUpdateCustomMessage(new() { setting_max_player = 15, dict_role = new() { [nameof(RoleCode.Witch)] = 9 } });
        // The new settings were handed straight to the popup, as an update from the service would
        // be. They hold nine witches and no other role, so the first cell must turn to 9X while
        // the list stays open.
        player.Until(() => First() == "9X", "the list follows the room");
        player.Bed.Press(Key.Escape);
        player.Until(() => player.Game.AtRest, "the room is at rest again");
        player.Tap("_btnStartGame");
        player.See("Game");
        player.Until(() => player.Reads("Night 1"), "the match begins");

        AskToLeave(player, "Leave this match?");
        player.Bed.Press(Key.Return);
        player.See("Menu");
        player.Rest();
        // Both the popup and the manager's state have to be gone; a state left behind would make
        // the game believe that there is still a party.
        Assert.False(player.Game.Shows("CreateRoomPopup"));
        Assert.False(GameInstaller.Instance.GetManager<PWFManager>().IsPWF);
        Assert.Empty(player.Bed.Failures);

        string First() => player.Game.Root.FindAll<ShowRoleCell>()[0].Object.Named("_txtQuantity")!.Get<Engine.Text>()!.Value;
    }

    /// <summary>The player is asked into a friend's room, sees the friend's match and can do nothing in it, until the friend leaves.</summary>
    [Fact]
    public void A_friend_watches_a_match()
    {
        using var player = new Traveller(RoleCode.Seer, Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "watch")).FullName, stage: 8);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        // Invite is used here and not Join, because the invitation itself is photographed before
        // it is accepted.
        using var party = Invite(player, mira);
        player.Photograph("invitation");
        player.Tap("_btnYes");
        player.See("PlayWithFriendRoomPopup");
        player.Until(() => player.Reads("has joined"), "the player is in the room");
        player.Until(() => player.Game.AtRest, "the room is at rest");
        player.Photograph("guest");

        // Unlike the ticket in PlayTogether this one names no friends, so the match is Mira's
        // alone and leaves the player to watch.
        var ticket = mira.Post("v1/api/mmk", new JsonObject { ["mode"] = "TextMatch" });
        using var lobby = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/mmk", ticket["socket"]!["jwt"]!.GetValue<string>()));
        var found = player.Wait(lobby.Expect("MatchFoundMessage"));

        player.Bed.Type("Good luck!");
        player.Bed.Press(Key.Return);
        // Left unfinished: the rest is typed after the match has been announced. At the end the
        // field must hold the whole sentence, so neither the announcement nor the match may empty
        // it.
        player.Bed.Type("Then we");
        _ = party.Ask("host_found_match", new { host_id = mira.Id, match_found_message = new { } });
        player.See("RankMatchDelayPopup");
        player.Bed.Type(" play one");
        player.See("Game");
        // The message to the room carried no match, so the comparison is with the id that Mira's
        // own lobby received.
        Assert.Equal(found["data"]!["matchInstance"]!["Id"]!.GetValue<string>(), GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId);
        player.Until(() => player.Reads("Night 1"), "the match begins");
        player.See("PlayWithFriendInGame");
        player.Bed.Press(Key.Return);
        player.Until(() => player.Reads("Only your friend can do this"), "there is nothing to write");
        // The note has to go first, or the next check would be content with the old one and say
        // nothing about the emoji button.
        player.Until(() => !player.Reads("Only your friend can do this"), "the note goes");
        player.Tap("_btnEmoji");
        player.Until(() => player.Reads("Only your friend can do this"), "the game says why that can't be");

        // what others have said since may have moved it out of sight
        Assert.StartsWith("Your friend's role:", GameWorld.Instance.inGameChatLogController.Lines.First(static line => line.typeChatLog == InGameLogChatType.showRole).message);
        player.Photograph("watching");

        // the friend's ability and vote are the friend's, and nobody is missed who leaves
        Assert.Equal((RoleCode.Seer, ""), (GameWorld.Instance.inGameDataAdmin.playerControllerMine!.playerData.roleCode, GameWorld.Instance.gameAbilityController.Advice));
        player.Tap("_btnSetting");
        player.Tap("_btnQuitGame");
        player.Until(() => player.Reads("Stop watching?"), "the game only asks");
        // Escape declines, since the rest of the test needs the player still watching.
        player.Bed.Press(Key.Escape);
        player.Until(() => GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.Voting, "the village votes");
        // Gives the voting button half a second to appear; looked for at the very change of stage,
        // its absence would prove little.
        player.Bed.Run(0.5);
        Assert.False(player.Game.Shows("_btnVoting"));
        player.Photograph("vote");

        _ = party.Tell("member_leave_match", new { host_id = mira.Id });
        player.Until(() => player.Reads("has left the match, so it ends"), "there is nothing to watch any more");
        player.Bed.Press(Key.Return);
        player.See("PlayWithFriendRoomPopup");
        player.Until(() => player.Reads("Mira"), "the party is together again");
        // The closing tag ends the speaker's name, so this finds a line of the chat and not the
        // same words in a field.
        player.Until(() => player.Reads("</b> Good luck!"), "what was sent has been heard");
        // Both halves are there, typed before and after the announcement, and nothing was sent by
        // the Return that was pressed during the match.
        Assert.Equal("Then we play one", player.Game.Root.Find<PlayWithFriendChatController>()!.Object.Find<Field>()!.Value);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>
    /// Leaving holds for the current match only, whether the room hears of it at once or after a
    /// break of six seconds.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_stops_watching_knows_that_it_is_for_this_match(bool breaks)
    {
        using var player = new Traveller(stage: 15, album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "stopped")).FullName);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Join(player, mira);
        // Both requests are awaited in turn, so the room knows that friends will watch before the
        // match is looked for.
        player.Wait(party.Ask("host_choose_kind", new { spectators = true }));
        player.Wait(party.Ask("host_start_find_match", new { host_id = mira.Id, spectators = true }));
        var ticket = mira.Post("v1/api/mmk", new JsonObject { ["mode"] = "TextMatch" });
        using var lobby = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/mmk", ticket["socket"]!["jwt"]!.GetValue<string>()));
        player.Until(() => player.Reads("Night 1"), "the match begins");
        AskToLeave(player, "you can't come back to this match");
        player.Photograph("question");

        // the room hears late that he has left, and would bring him back
        if (breaks)
            Break(player, "cut", 6, () => player.Bed.Press(Key.Return));
        else
            player.Bed.Press(Key.Return);
        player.See("PlayWithFriendRoomPopup");
        player.Until(() => player.Reads("You watch the next match"), "the room says what is so");
        player.Rest();
        // Five more seconds in which the room could take the player back into the match. That it
        // still shows afterwards is what proves his choice to hold.
        player.Bed.Run(5);
        Assert.True(player.Game.Shows("PlayWithFriendRoomPopup"));
        player.Photograph("room");
        // With Mira's departure the match is over for the room, and what the player gave up for it
        // doesn't carry over to the next.
        _ = party.Tell("member_leave_match", new { host_id = mira.Id });
        player.Until(() => player.Reads("The host plays, and you watch"), "the next match can be watched");
    }

    /// <summary>His match ends for those who watch it, but only for them.</summary>
    [Fact]
    public void A_host_reads_for_whom_his_match_ends_before_he_leaves_it()
    {
        using var player = new Traveller(stage: 15, album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "watched")).FullName);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Lead(player, mira);
        // Tapped before the start, so that Mira will watch this match instead of playing in it.
        player.Tap("_btnCheckSpectator");
        player.Tap("_btnStartGame");
        player.Tap("btnTextMode");
        player.Until(() => player.Reads("Night 1"), "the match begins");
        // The question has two wordings. While somebody watches it speaks of the friends; once
        // Mira has stopped, the same buttons must lead to the usual one.
        AskToLeave(player, "ends for the friends who watch you");
        player.Photograph("question");
        player.Bed.Press(Key.Escape);

        // The host_id is the player's here, since he leads this room; Mira leaves as one who
        // watches.
        _ = party.Tell("member_leave_match", new { host_id = player.Id });
        // The manager's state is awaited before the question is asked again, because its wording
        // depends on whether anybody watches.
        player.Until(() => !GameInstaller.Instance.GetManager<PWFManager>().IsWatched, "Mira has stopped watching");
        player.SeeNoMore("ConfirmPopup");
        AskToLeave(player, "You are still alive");
        Assert.False(player.Reads("ends for the friends who watch you"));
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Escape asks whoever sits in a party, and closes it also while its host searches. Whoever has no room has no party.</summary>
    [Fact]
    public void Whoever_closes_the_room_leaves_the_party()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        // Something is already open at home when the invitation comes, and entering the room has
        // to clear it away.
        GoTo.View(PopupHomeType.News);
        player.See("NewsPopup");
        using var party = Invite(player, mira);
        // Opened by hand between the invitation and the answer, so that a chat with the host
        // herself is open when the player says yes.
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopupChatFriend(new() { Info = new() { FriendPlayFabId = mira.Id, TitleDisplayName = "Mira", Tags = ["friend"] } }, null, null, null, null);
        player.Tap("_btnYes");
        player.Until(() => player.Reads("has joined") && player.Game.AtRest, "the player is in the room");
        player.SeeNoMore("NewsPopup");

        // the chat with her is gone, too, so what she writes is news
        mira.Write(player.Id, "Over here!");
        player.See("NotificationBannerPopup");
        player.Until(() => player.Reads("You play as one team"), "the guest sees what they will play");
        player.Wait(party.Ask("host_choose_kind", new { spectators = true }));
        player.Until(() => player.Reads("The host plays, and you watch"), "the host has thought better of it");

        // also whoever was away just then hears what it means for him
        player.Link.Dead = true;
        player.Link.Cut();
        // Mira's connection doesn't run through the player's link, so the service takes the
        // request while he is away. He finds the search and its kind in the room's state when he
        // returns.
        player.Wait(party.Ask("host_start_find_match", new { host_id = mira.Id, spectators = true }));
        player.Link.Dead = false;
        player.Until(() => player.Reads("Choosing a game") && player.Reads("You will watch it"), "the host searches");
        player.Bed.Press(Key.Escape);
        player.Bed.Run(0.5);

        // the line breaks just then, and the game hasn't noticed it yet
        player.Link.Cut();
        // Sleeping runs no frames, so the connections are gone while the game still believes in
        // them when Return is pressed.
        Thread.Sleep(500);
        var began = Stopwatch.GetTimestamp();
        player.Bed.Press(Key.Return);
        player.SeeNoMore("PlayWithFriendRoomPopup");
        // Real seconds: leaving may need a while on a broken line, but must not keep the player
        // waiting for longer than 20.
        Assert.InRange(Stopwatch.GetElapsedTime(began).TotalSeconds, 0, 20);
        player.Rest();
        Assert.False(GameInstaller.Instance.GetManager<PWFManager>().IsPWF);
    }

    /// <summary>The line breaks just when the player says yes, and the friend only waits a little longer.</summary>
    [Theory]
    [InlineData("mute", 13)]
    [InlineData("deaf", 13)]
    [InlineData("cut", 18)]
    public void Who_says_yes_into_a_broken_line_comes_later(string line, int seconds)
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Invite(player, mira);
        // Begins to listen before the line breaks, so that a removal at any time is caught. At the
        // end it must still be waiting, which means that the room hasn't given the player up.
        var left = party.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "remove_player");
        Break(player, line, seconds, () => player.Tap("_btnYes"));
        // The line is whole again by now, and the game has 15 more seconds to get into the room
        // without another tap.
        Assert.True(player.Live(TimeSpan.FromSeconds(15), () => player.Reads("Mira</b>") && player.Reads("has joined")), "the player isn't in Mira's room");
        player.Rest();
        Assert.False(left.IsCompleted);
        // The yes was carried out in the end, so no question and no complaint may be left open.
        Assert.DoesNotContain(player.Game.Root.FindAll<ConfirmPopup>(), static popup => popup.IsOpen());
    }

    /// <summary>
    /// One answer that fails can be noticed in several places, but the player should get a single
    /// dialog for it.
    /// </summary>
    [Fact]
    public void A_room_that_doesnt_answer_is_told_once()
    {
        using var player = new Traveller();
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Invite(player, mira);
        // The highest number seen in 20 looks, 0.2 seconds apart, thus over 4 seconds of game. A
        // single count at the end would miss a second dialog that had come and gone.
        var most = 0;
        player.BreakFor(0.1, () =>
        {
            player.Tap("_btnYes");
            player.Until(() => Dialogs() > 0, "the player is told");
            for (var look = 0; look < 20; look++)
            {
                player.Bed.Run(0.2);
                most = Math.Max(most, Dialogs());
            }
        });
        Assert.Equal(1, most);

        int Dialogs() => player.Game.Root.FindAll<ConfirmPopup>().Count(static popup => popup.IsOpen());
    }

    /// <summary>Fifteen seats, a deck made by hand and a password; people from the village take the free places.</summary>
    [Fact]
    public void A_room_plays_by_its_own_rules()
    {
        using var player = new Traveller(album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "room")).FullName);
        player.ComeHome();
        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnCustomMode2");
        player.Until(() => player.Game.Root.FindAll<LobbyCell>().Count > 2, "there are rooms");
        player.Tap("_btnCreateRoom");
        player.Write("_ipRoomName", "Fog over the mill");
        player.Write("_ipPassword", "owl");
        player.Photograph("new");
        player.TapOne("_btnCreateRoom");
        player.Until(() => player.Reads("Fog over the mill") && player.Reads("1/8"), "the room is open");
        player.Until(() => player.Game.AtRest, "the room is at rest");
        player.Photograph("room");

        player.Tap("_btnRoomSetting");
        player.Until(() => player.Reads("Room settings"), "the settings show");
        // The counter runs from 8 to 14, so seven taps lead from 8 seats to 15.
        for (var seats = 8; seats < 15; seats++)
            player.Tap("_btnAddPlayer");
        player.Until(() => player.Game.AtRest, "the settings are at rest");
        player.Photograph("settings");

        // nobody would find a room without a name
        player.Game.Shown("_ifRoomName")!.Get<Engine.Field>()!.Value = "";
        player.Tap("_btnSaveNClose");
        // The refusal leaves the settings open, which the next steps need: they write the name and
        // save in the same form.
        player.Until(() => player.Reads("give your room a name"), "the host hears what is missing");
        player.Write("_ifRoomName", "Fog over the mill");
        player.Tap("_btnSaveNClose");
        player.Until(() => player.Reads("1/15"), "the room is larger");

        // as after a window that was closed during the last match
        GameInstaller.Instance.GetManager<PWFManager>().SetIsPlaying(true);
        player.Tap("_btnStartGame");
        // Only 1 of 15 places is taken, so the button first brings a question. Return agrees that
        // villagers take the rest.
        player.Until(() => player.Reads("free places"), "the host is asked");
        player.Photograph("villagers");
        player.Bed.Press(Key.Return);

        // whoever looks at the rules meanwhile is left time for it, and villagers make way when there are too many; on a busy
        // machine all of them would be there before a tap
        player.Game.Shown("_btnRoomSetting")!.Get<Engine.Button>()!.Click();
        player.Until(() => player.Reads("15/15"), "the room is full");
        // The room is full and the start already pressed, yet for two seconds the match must not
        // begin, as the host has the settings open.
        player.Bed.Run(2);
        // Reduces 15 seats to 14 while all are taken, so one villager has to go; the number of
        // participants is checked at the end.
        player.Tap("_btnSubtractPlayer");
        player.Tap("_btnSaveNClose");

        // the host has pressed the button already
        player.See("Game");
        player.Until(() => player.Reads("Night 1"), "the match begins");
        Assert.Equal(14, GameInstaller.Instance.GetManager<VlmMatchmaking>().MatchingData!.lsParticipants.Count);
        Assert.Empty(player.Bed.Failures);
    }

    /// <summary>Mira leads and everybody talks while the player's line breaks. DUSKHOLLOW_SEED tells where the luck begins.</summary>
    [Fact(Explicit = true)]
    public void After_a_storm_the_room_shows_what_a_new_start_would_show()
    {
        // The seed repeats the choices, not the timing of network and threads, so two runs with
        // one seed may still differ.
        var luck = new Random(int.Parse(Environment.GetEnvironmentVariable("DUSKHOLLOW_SEED") ?? "1", System.Globalization.CultureInfo.InvariantCulture));
        using var player = new Traveller(album: Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "party-storm")).FullName);
        player.ComeHome();
        using var mira = new Neighbour(player.Link.Target!, "Mira");
        using var party = Join(player, mira);
        using var nora = new Neighbour(player.Link.Target!, "Nora");
        mira.Ask(nora.Id);
        nora.Post("v1/api/pf/friend", new() { ["type"] = "2", ["friend_playfab_id"] = mira.Id });
        using var news = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/push_notification", nora.Token));
        // Null while Nora isn't in the room. Cases 3 and 4 test it, so that she comes only when
        // away and goes only when present; where their condition fails, the default runs and Mira
        // says something instead.
        SocketLine? guest = null;
        for (var round = 0; round < 30; round++)
        {
            // From 0 to 4, in the order of the words in the log line below: 0 leaves the line
            // whole, 1 to 3 set one fault until the end of the round, and 4 cuts once.
            var how = luck.Next(5);
            (player.Link.Deaf, player.Link.Dead, player.Link.Held) = (how == 1, how == 2, how == 3);
            if (how == 4)
                player.Link.Cut();
            var what = luck.Next(8);
            output.WriteLine($"{(new[] { "whole", "deaf", "dead", "held", "cut" })[how]} {what}");
            switch (what)
            {
                case 0:
                    _ = party.Ask("host_start_find_match", new { host_id = mira.Id, spectators = false });
                    break;
                case 1:
                    _ = party.Tell("host_cancel_match", new { });
                    break;
                case 2:
                    _ = party.Ask("host_choose_kind", new { spectators = luck.Next(2) == 0 });
                    break;
                case 3 when guest is null:
                    _ = party.Ask("invite_friend", new { host_id = mira.Id, friend_id = nora.Id, friend_name = "" });
                    // Nora's lines don't run through the player's link, so she gets her invitation
                    // even while his line is broken.
                    var token = player.Wait(news.Expect("push_notification", static notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"))["join_token"]!.GetValue<string>();
                    guest = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/play_with_friend", nora.Token, token));
                    break;
                case 4 when guest is not null:
                    _ = guest.Tell("leave", new { });
                    // The farewell isn't awaited, so it gets a moment to go out before the
                    // connection closes.
                    player.Bed.Run(0.2);
                    guest.Dispose();
                    guest = null;
                    break;
                // The player speaks through his own window, so these words can fall into the
                // broken line and still have to arrive.
                case 5 or 6:
                    player.Bed.Type($"I say {round}");
                    player.Bed.Press(Key.Return);
                    break;
                default:
                    _ = party.Tell("chat", new { message = $"Mira says {round}" });
                    break;
            }

            // Between 10 and 399 frames with a short real pause after each, so that a fault
            // sometimes ends soon and sometimes lasts.
            for (var frames = luck.Next(10, 400); frames > 0; frames--)
            {
                player.Bed.Run(TestGame.Step);
                Thread.Sleep(5);
            }

            (player.Link.Deaf, player.Link.Dead, player.Link.Held) = (false, false, false);
            // A deaf or dead line has swallowed messages, and its connections could look whole
            // without them. The cut makes the game connect again and fetch what it lacks.
            if (how is 1 or 2)
                player.Link.Cut();
        }

        // Ends a search that may still be on, so that both looks find the room in the same state.
        _ = party.Tell("host_cancel_match", new { });
        // First what the game shows after the storm, then the same after a new start, which knows
        // only what the service tells and so serves as the measure.
        var (shown, lines) = Look();
        player.StartGame();
        player.See("PlayWithFriendRoomPopup");
        player.CloseGreetings();
        var (told, again) = Look();
        // Nora's line stays open until both looks are done, since her going would change the room
        // between them.
        guest?.Dispose();
        Assert.Equal(lines, again);

        // who has come and gone is only told while it happens, and people breathe
        var differences = SightTests.Differences(shown, told).Where(static fault => !fault.Contains("/scrollRect/", StringComparison.Ordinal)).ToList();
        // The texts of the differences become the message, so that a failure names what was wrong.
        Assert.True(differences.Count == 0, string.Join('\n', differences));
        Assert.Empty(player.Bed.Failures);

        (SortedDictionary<string, string> Sight, List<string> Lines) Look()
        {
            for (var rest = 0; rest < 8; rest++)
                player.Rest();
            // A text with an ellipsis counts as still on its way, and a look before it has settled
            // would differ by chance.
            player.Until(() => !player.Game.Root.Find<RoomPopup>()!.Object.FindAll<Engine.Text>().Exists(static text => text.Value.Contains('…')), "all that was said has arrived");
            player.Photograph("room");
            var room = player.Game.Root.Find<RoomPopup>()!.Object;
            // The lines are returned apart from the sight, because the comparison of sights leaves
            // out the scrolling part, where lost or doubled ones would be. The word say matches
            // the player's lines as well as Mira's.
            return (SightTests.Sight(room), [.. room.FindAll<Engine.Text>().Select(static text => text.Value).Where(static text => text.Contains("say", StringComparison.Ordinal) || text.Contains("has invited", StringComparison.Ordinal))]);
        }
    }

    /// <summary>The player opens a party, and Mira comes.</summary>
    private static SocketLine Lead(Traveller player, Neighbour mira)
    {
        // Friendship comes first, because the invitation is made from the list of friends.
        player.MakeFriends(mira);
        var service = player.Link.Target!.ToString().TrimEnd('/');
        // Needed for the join token alone and closed on return; the party line goes to the caller,
        // who has to dispose of it.
        using var news = player.Wait(SocketLine.Open(service, "/events/push_notification", mira.Token));
        OpenRoom(player);
        // The argument is evaluated first: the player invites, the notice brings the token, and
        // only then does Mira's connection open with it.
        var party = player.Wait(SocketLine.Open(service, "/events/play_with_friend", mira.Token, Invite(player, news)));
        player.Until(() => player.Reads("has joined") && player.Game.AtRest, "Mira is in the room");
        return party;
    }

    /// <summary>The player wants to leave a match, and reads what that means. Each night closes the menu, and a quick one is short.</summary>
    private static void AskToLeave(Traveller player, string words) =>
        player.Until(() => player.Reads(words) || ((player.TapOne("_btnQuitGame") || player.TapOne("_btnSetting")) && player.Reads(words)), $"the game asks: {words}");

    /// <summary>
    /// Starts from the home screen and returns once the room shows, so that its buttons can be
    /// tapped next.
    /// </summary>
    private static void OpenRoom(Traveller player)
    {
        player.Tap("_btnGameMode");
        player.Tap("btnFriendTab");
        player.Tap("btnStart");
        player.See("PlayWithFriendRoomPopup");
    }

    /// <summary>The line is bad for some real seconds; then all its connections are gone.</summary>
    private static void Break(Traveller player, string how, int seconds, Action meanwhile)
    {
        // The address is remembered before a cut takes it away; without it the link would have no
        // way back to the service.
        var (link, village) = (player.Link, player.Link.Target);
        (link.Mute, link.Deaf, link.Dead) = (how == "mute", how == "deaf", how == "dead");
        // A cut needs two steps: without a target new connections lead nowhere, and Cut ends those
        // that stand. The other kinds leave the connections open and only swallow something.
        if (how == "cut")
        {
            link.Target = null;
            link.Cut();
        }

        // The line is bad before the delegate runs, so what it does falls into the break from the
        // start; the seconds are counted after it.
        meanwhile();
        player.Live(TimeSpan.FromSeconds(seconds));
        (link.Mute, link.Deaf, link.Dead, link.Target) = (false, false, false, village);
        // Also after a mute or deaf line, so that the game has to connect anew and can't go on
        // with a connection that has missed something.
        link.Cut();
    }

    /// <summary>Mira opens a party and asks the player into it.</summary>
    private static SocketLine Join(Traveller player, Neighbour mira)
    {
        var party = Invite(player, mira);
        player.Tap("_btnYes");
        // Waits for rest as well, since a tap into a room that is still moving could miss.
        player.Until(() => player.Reads("has joined") && player.Game.AtRest, "the player is in the room");
        return party;
    }

    /// <summary>Mira finds a match for both, while something happens to the player's line.</summary>
    private static string PlayTogether(Traveller player, Neighbour mira, Action meanwhile)
    {
        var ticket = mira.Post("v1/api/mmk", new JsonObject { ["mode"] = "TextMatch", ["friends"] = new JsonArray(player.Id) });
        using var lobby = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/mmk", ticket["socket"]!["jwt"]!.GetValue<string>()));
        // Runs after the lobby has opened and before the result is read, so whatever happens to
        // the player's line falls into the search.
        meanwhile();
        var match = player.Wait(lobby.Expect("MatchFoundMessage"))["data"]!["matchInstance"]!["Id"]!.GetValue<string>();
        // Both are needed: the id may be known before the match shows, and a match that shows
        // could still be the last one.
        player.Until(() => GameInstaller.Instance.GetManager<DataAdmin>().currentMatchId == match && player.Game.Shows("Game"), "the player comes along");
        return match;
    }

    /// <summary>The player invites the only friend into the open room.</summary>
    private static string Invite(Traveller player, SocketLine news)
    {
        player.Tap("_btnInviteFriend");
        // The row may not exist yet; then the comparison with true is false and the wait goes on,
        // where a direct access would throw.
        player.Until(() => player.Game.Root.Find<FriendRowPWF>()?.Object.FindAll<Text>().Exists(static text => text.Value == "Online") == true, "the friend is there and can be chosen");
        player.Bed.Run(0.5);
        player.Tap("_addInviteFriend");
        player.Photograph("invite");
        player.Tap("_inviteBtn");
        // Other notices can arrive on this line, so the code picks the invitation, whose
        // join_token admits the guest.
        return player.Wait(news.Expect("push_notification", static notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"))["join_token"]!.GetValue<string>();
    }

    private static SocketLine Invite(Traveller player, Neighbour mira)
    {
        player.MakeFriends(mira);
        // Creates the room by request, as Mira has no window; the key makes her connection that of
        // the host.
        var key = mira.Post("v1/api/play-with-friend/create-room", [])["host_token"]!.GetValue<string>();
        var party = player.Wait(SocketLine.Open(player.Link.Target!.ToString().TrimEnd('/'), "/events/play_with_friend", mira.Token, key));
        // A refused invitation fails here with its status, and not later in a long wait for a text
        // that can't come.
        Assert.Equal(200, player.Wait(party.Ask("invite_friend", new { host_id = mira.Id, friend_id = player.Id, friend_name = "" }))["status"]!.GetValue<int>());
        player.Until(() => player.Reads("invites you"), "the invitation shows");
        // Gives the invitation a second to settle, since callers tap its button next.
        player.Bed.Run(1);
        return party;
    }
}
