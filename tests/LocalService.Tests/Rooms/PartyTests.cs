/*
 * Drives a whole local service over HTTP and sockets, the way players' clients would, and checks
 * who is counted as a member of a party, a search, a match or a room. The usual path is
 * create-room for a host_token, which opens the host's room line; an invitation, whose join_token
 * arrives as a push notification and opens the guest's line; then a posted search, whose jwt opens
 * the lobby line that reports the waiting players and the match found. The helpers at the end do
 * these steps. Each test starts its own service and shares nothing but constants with the others.
 * Waiting for a matching message is also how the tests keep their order: it shows that the service
 * has taken in one step before the next is sent.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Who belongs to a party, and so into its match.</summary>
public sealed class PartyTests
{
    private const string Rooms = "/events/play_with_friend";
    private const string News = "/events/push_notification";
    /// <summary>
    /// An HTTP path, where the two above are sockets. Posting to it starts a search and returns the
    /// ticket; a DELETE on it takes the player out again, even out of a match that was already
    /// found.
    /// </summary>
    private const string Search = "v1/api/mmk";

    /// <summary>
    /// The first three take just the guest out, so the host's search goes on without her. The last
    /// two end it for both. The sums in the test rest on this split, so a new value has to be put
    /// on one side or the other.
    /// </summary>
    public enum Farewell
    {
        GuestLeaves,
        GuestIsRemoved,
        GuestSearchesAlone,
        HostLeaves,
        HostStops,
    }

    /// <summary>A ranked match is paid with the ticket. Who doesn't come along gets his gold back, and no seat.</summary>
    [Theory]
    [InlineData(Farewell.GuestLeaves)]
    [InlineData(Farewell.GuestIsRemoved)]
    [InlineData(Farewell.GuestSearchesAlone)]
    [InlineData(Farewell.HostLeaves)]
    [InlineData(Farewell.HostStops)]
    public async Task Who_leaves_a_search_gets_his_gold_back_and_no_seat(Farewell farewell)
    {
        // Everything up to the farewell has to happen while the search still runs, since the gold
        // comes back for a seat in a match that hasn't begun.
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        service.MakeRich(mira);
        using var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);

        // she is new and would have to stay behind, so nobody goes
        Assert.Equal("ROOM_MEMBER_CANNOT_PLAY", await mira.Refused(Search, new { mode = "RankMatch", friends = new[] { nora.Id } }));
        service.MakeRich(nora);
        // The base for the sums below: read when both are rich and before the ticket is paid.
        var gold = (await Gold(mira), await Gold(nora));

        // Tells the room about the search before the ticket is bought. HostStops needs this, as it
        // later waits for the room's search to be null again.
        await host.Ask("host_start_find_match", new { host_id = mira.Id });
        var ticket = await mira.Post(Search, new { mode = "RankMatch", friends = new[] { nora.Id } });
        // The host posts the ticket, but each pays for himself: with 500 and 400 before, 485 and
        // 385 remain.
        Assert.Equal((gold.Item1 - 15, gold.Item2 - 15), (await Gold(mira), await Gold(nora)));
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(ticket));
        // Nora has her seat although she never opened a lobby line; her id in the ticket's friends
        // is enough.
        Assert.Contains(nora.Id, Waiting(await lobby.Expect("MatchUpdateMessage")));

        // The arms give different kinds of task, and their results are dropped. In
        // GuestSearchesAlone it is Nora's own new ticket that takes her out of Mira's. The last
        // arm is HostStops: the host closes his lobby line and doesn't come back.
        await (farewell switch
        {
            Farewell.GuestLeaves => guest.Tell("leave", new { }),
            Farewell.GuestIsRemoved => host.Tell("kick", new { host_id = mira.Id, target_id = nora.Id }),
            Farewell.GuestSearchesAlone => nora.Post(Search, new { mode = "TextMatch" }),
            Farewell.HostLeaves => host.Tell("leave", new { }),
            _ => lobby.Close(),
        });
        // True when nobody is left searching. It decides whether the lobby still has something to
        // report and whether the host, too, gets his gold back.
        var isOver = farewell is Farewell.HostLeaves or Farewell.HostStops;
        // The search goes on, so the lobby has to report a table without Nora. When it is over,
        // there is no such update to wait for.
        if (!isOver)
            await lobby.Expect("MatchUpdateMessage", update => !Waiting(update).Contains(nora.Id));
        // Polled, because a farewell that is merely told brings no answer to wait for. From 500
        // and 400 the end is 500 and 400 if the search is over, or 485 and 400 if Mira searches
        // on. Nora's own TextMatch ticket must not cost her anything, or her sum would be too low.
        await Village.Until(async () => (await Gold(mira), await Gold(nora)) == (gold.Item1 - (isOver ? 0 : 15), gold.Item2));
        // Nobody sent host_cancel_match here. Closing the lobby line alone has to bring this
        // update to the guest, whose party is still there but no longer searches.
        if (farewell == Farewell.HostStops)
            await guest.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "host_cancel_match" && update["new_room_data"]!["search"] is null);
    }

    /// <summary>The service ends while somebody searches: the gold is there again at the next start.</summary>
    [Fact]
    public async Task Gold_for_a_match_that_never_came_survives_the_service()
    {
        // Both services get the same folder, as the second one has to read what the first has left
        // there.
        var folder = Directory.CreateTempSubdirectory().FullName;
        int gold;
        // The end of this block disposes the service while the ticket is still open: nobody
        // cancels the search, and no match has come of it.
        await using (var service = await Village.Start(folder, pace: MatchPace.Relaxed))
        {
            var mira = await service.Player("Mira");
            service.MakeRich(mira);
            gold = await Gold(mira);
            await mira.Post(Search, new { mode = "RankMatch" });
            // Shows that the ticket was really paid. Without this, the last check would also pass
            // if no gold had ever been taken.
            Assert.Equal(gold - 15, await Gold(mira));
        }

        await using (var next = await Village.Start(folder))
        {
            // The same name has to lead back to the stored account, so this visitor is created as
            // a guest and logs in by himself.
            var again = next.Guest("Mira");
            await again.Login();
            Assert.Equal(gold, await Gold(again));
        }

        // Comes after the second service is disposed, so that nothing uses the folder any more. If
        // a check above fails, the folder stays behind.
        Directory.Delete(folder, true);
    }

    [Fact]
    public async Task Who_loses_his_line_while_he_waits_keeps_his_place()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var ticket = await (await service.Player("Mira")).Post(Search, new { mode = "TextMatch" });
        var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(ticket));
        // Waits for at least one other player beside Mira, so that there is an order of places to
        // compare later.
        var before = await lobby.Expect("MatchUpdateMessage", static update => Waiting(update).Count() > 1);
        // The line is dropped without the Close by which a host gives up his search in the first
        // test.
        lobby.Dispose();
        // Time enough for the service to notice the loss and, if it were wrong, to give the place
        // away.
        await Task.Delay(1500);
        // The same ticket is used again. A new search would bring a new ticket and prove nothing
        // about the old place.
        lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(ticket));
        var after = await lobby.Expect("MatchUpdateMessage");
        Assert.Equal((string?)before["MatchId"], (string?)after["MatchId"]);
        // The table may have grown meanwhile, so just its beginning is compared. With Mira and A
        // before, and Mira, A and B after, the first two are taken and match. It fails if somebody
        // is gone or has changed places.
        Assert.Equal(Waiting(before), Waiting(after).Take(Waiting(before).Count()));
        lobby.Dispose();
    }

    [Fact]
    public async Task Who_is_called_by_name_while_all_wait_answers_himself()
    {
        var options = new ServiceOptions();
        var words = new Phrasebook(options.DataFolder, "en");
        // Gathers the answers to this question over many regulars, because it isn't known
        // beforehand who will sit at the table. The fixed seed makes the choice the same in each
        // run.
        string[] fitting = [.. new Regulars(options).Invite(99, new Random(1)).SelectMany(regular => words.For("AnswersHealth", regular))];
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player("Mira");
        service.MakeRich(mira);

        // a large table takes longer to fill
        var ticket = await mira.Post(Search, new { mode = "RankMatch" });
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(ticket));
        // The last in the list is the one who came last. Waiting for more than one makes sure that
        // somebody sits there besides Mira.
        var guest = (await lobby.Expect("MatchUpdateMessage", static update => Waiting(update).Count() > 1))["data"]!.AsArray()[^1]!["DisplayName"]!.GetValue<string>();
        // The name is called in the form that Conversation.Plain gives it, while the sender below
        // is compared with the full DisplayName.
        await lobby.Tell("chat", new { msg = $"{Conversation.Plain(guest)}, how are you?" });
        // The filter looks at the words and not at the speaker. So the first fitting answer has to
        // come from the one who was called; if a neighbour answers before him, the check fails.
        Assert.Equal(guest, (await lobby.Expect("message", line => fitting.Contains(line["data"]!["msg"]!.GetValue<string>())))["sender"]!["DisplayName"]!.GetValue<string>());
    }

    [Fact]
    public async Task No_two_who_wait_say_the_same()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player("Mira");
        service.MakeRich(mira);

        // a large table takes longer to fill
        var ticket = await mira.Post(Search, new { mode = "RankMatch" });
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(ticket));
        // More than two means that at least two villagers sit with Mira. With one alone, nobody
        // could repeat another's words.
        await lobby.Expect("MatchUpdateMessage", static update => Waiting(update).Count() > 2);
        var options = new ServiceOptions();
        // The answers that don't depend on who speaks, unlike those in the test above, which are
        // looked up for each regular. Lines outside this pool are passed over when the answers are
        // gathered.
        string[] fitting = [.. new Phrasebook(options.DataFolder, "en").ForAnybody("AnswersHealth")];
        // The same question eight times, to draw eight answers from one pool. The pool needs at
        // least eight different lines, or a repetition couldn't be avoided.
        for (var line = 0; line < 8; line++)
            await lobby.Tell("chat", new { msg = "Hello! How is everybody tonight?" });
        var said = new List<string>();
        while (said.Count < 8)
            said.Add((await lobby.Expect("message", line => fitting.Contains(line["data"]!["msg"]!.GetValue<string>())))["data"]!["msg"]!.GetValue<string>());
        // Distinct keeps the first of each and their order, so both lists are equal just when
        // nothing was said twice: a, b, a would become a, b.
        Assert.Equal(said.Distinct(), said);
    }

    /// <summary>What happens while a friend's line is down, he reads when it's back.</summary>
    [Fact]
    public async Task Who_was_away_for_a_moment_finds_the_party_as_it_is()
    {
        // How long the service waits for somebody whose line is down. The two breaks at the end
        // are measured against these ten seconds.
        await using var service = await Village.Start(patience: TimeSpan.FromSeconds(10));
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        var guest = await Invite(service, host, mira, nora);
        // Kept because each return below opens a new line with this same key. No second invitation
        // is needed.
        var key = guest.Room!;

        // she changes her clothes, and the others see it
        Dictionary<string, int>[] men = [new(), new(), new()], women = [new() { ["f_outfit_000"] = 1 }, new(), new()];
        // Both sets are sent each time, and sex decides which of them counts. With 0 it is the
        // women's first set, which has the outfit; with 1 it is the men's, which is empty, so the
        // outfit has to be missing from what the others see.
        foreach (var (sex, outfit) in new[] { (0, "f_outfit_000"), (1, null) })
        {
            await nora.Post("v1/api/pf/inventory/equip-skin", new { Equip = new { lsMaleSet = men, lsFemaleSet = women, maleSetIndex = 0, femaleSetIndex = 0, sex } });
            // Nora posts over HTTP, but the change has to reach the host's room line. Updates
            // without her skin are passed over, and a missing outfit reads as null, which is what
            // the second round expects.
            await host.Expect("room_update", update => update["new_room_data"]?["members"]?[nora.Id]?["profile"]!["skin"] is JsonObject skin && skin["outfit"]?.GetValue<string>() == outfit);
        }

        // and another picture
        await nora.Post("v1/api/pf/player/update-avatar", new { avatar_id = "avatar_7", path = "" });
        await host.Expect("room_update", update => update["new_room_data"]?["members"]?[nora.Id]?["profile"]!["avatar"]!["current_avatar"]!.GetValue<string>() == "avatar_7");

        // the search begins and ends without her
        guest.Dispose();
        // She is still a member, but offline. Waiting for this makes sure the service knows of the
        // lost line before the search begins; otherwise it could still count her as present.
        await host.Expect("room_update", update => !IsOnline(update, nora.Id));
        await host.Ask("host_start_find_match", new { host_id = mira.Id, spectators = false });
        guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        // The first update after her return has to carry the search that began while she was away.
        // She gets the state as it is, not a list of what she missed.
        Assert.NotNull((await guest.Expect("room_update"))["new_room_data"]!["search"]);
        guest.Dispose();
        await host.Expect("room_update", update => !IsOnline(update, nora.Id));
        await host.Tell("host_cancel_match", new { });
        // Cancelling is told without an answer, so the host's own update is the sign that the
        // search is gone before Nora comes back.
        await host.Expect("room_update", static update => update["new_room_data"]!["search"] is null);
        guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        Assert.Null((await guest.Expect("room_update"))["new_room_data"]!["search"]);

        // so does the match: she comes along all the same, and isn't asked whether she wants to go back into it
        guest.Dispose();
        await host.Expect("room_update", update => !IsOnline(update, nora.Id));
        // Nora's line is down when the ticket is posted with her id. She gets her seat all the
        // same, since she is still a member of the party.
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(await mira.Post(Search, new { mode = "TextMatch", friends = new[] { nora.Id } })));
        var found = await lobby.Expect("MatchFoundMessage");
        guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        // The match is announced on her room line as soon as she returns, though she has no lobby
        // line. The id must be the one the host was given in the lobby.
        var own = (await guest.Expect("MatchFoundMessage"))["data"]!;
        Assert.Equal(found["data"]!["id"]!.GetValue<string>(), own["id"]!.GetValue<string>());
        // She hasn't sat in this match yet, so it is a first entry for her, although her room line
        // was interrupted.
        Assert.False(own["isReconnect"]!.GetValue<bool>());

        // two short breaks are no long one
        guest.Dispose();
        // Two breaks of six seconds with half a second between them. Either one is shorter than
        // the patience of ten, but together they make twelve, so the count has to begin anew when
        // she returns.
        await Task.Delay(6000);
        guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        await Task.Delay(500);
        guest.Dispose();
        await Task.Delay(6000);
        guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        Assert.NotNull((await guest.Expect("room_update"))["new_room_data"]!["members"]![nora.Id]);
        guest.Dispose();
    }

    /// <summary>The goodbye to a party, or only its answer, may get lost: it is said again when the guest already sits in the next one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_late_goodbye_is_for_the_old_party_alone(bool wasHeard)
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        var guest = await Invite(service, host, mira, nora);
        // True is the case in which the old party took the goodbye and just the answer was lost.
        // False is the one in which it heard nothing before the line broke.
        if (wasHeard)
            await guest.Ask("leave", new { });
        guest.Dispose();
        using var next = await OpenParty(service, nora);
        await next.Expect("room_update");
        // Opened with the old party's key while Nora's line to her own party is open, as by a
        // client that catches up on what it couldn't send.
        using var late = await SocketLine.Open(service.Address, Rooms, nora.Token, guest.Room);
        // Both have to be answered, even when she is no longer a member of the old party. A client
        // without an answer would go on repeating them.
        await late.Ask("chat", new { message = "Good night!" });
        await late.Ask("leave", new { });
        await next.Tell("chat", new { message = "A party of my own" });
        // Takes whichever comes first, a chat line or the end of the room. If the late words had
        // gone to the new party, "Good night!" would be read here; if the late goodbye had, the
        // room would be destroyed. Either way the next check fails.
        var heard = await next.Expect("room_update", static update => update["content-type"]!.GetValue<string>() is "chat" or "host_destroy_room");
        Assert.Equal("A party of my own", (string?)heard["content"]!["message"]);
    }

    [Fact]
    public async Task Who_comes_too_late_reads_that_the_party_is_full()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        using var host = await OpenParty(service, mira);
        var guests = new List<SocketLine>();
        // Mira and these four fill the party.
        foreach (var name in (string[])["Guest One", "Guest Two", "Guest Three", "Guest Four"])
            guests.Add(await Invite(service, host, mira, await service.Player(name)));
        var (late, later) = (await service.Player("Guest Five"), await service.Player("Guest Six"));
        await guests[^1].Tell("leave", new { });
        // The place has to be free again before the next two are invited, as an invitation to a
        // full party is refused.
        await host.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "remove_player");
        // Both keys are fetched before either is used, so two friends hold an invitation to one
        // free place. An invitation reserves nothing; whoever comes first gets it.
        var (one, two) = (await Key(late), await Key(later));
        guests.Add(await SocketLine.Open(service.Address, Rooms, late.Token, one));
        // Makes sure that the first one is seated before the second knocks. Without it, either
        // could be the one who is too late.
        await guests[^1].Expect("room_update");
        guests.Add(await SocketLine.Open(service.Address, Rooms, later.Token, two));
        // The line itself still opens for her. The refusal comes over it, in the form of a room
        // that ends with a reason.
        var farewell = await guests[^1].Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "host_destroy_room");
        Assert.Equal("ROOM_FULL", farewell["content"]!["reason"]!.GetValue<string>());

        // by now the host is told, and nobody is invited in vain
        Assert.Equal("ROOM_FULL", (await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = later.Id, friend_name = "" }))["msg"]!.GetValue<string>());
        guests.ForEach(static guest => guest.Dispose());

        // Hides the class's Key for a ticket within this test. It makes the friendship and fetches
        // the join_token, but doesn't go in yet.
        async Task<string> Key(Visitor guest)
        {
            await Befriend(mira, guest);
            return await Ask(service, host, mira, guest);
        }
    }

    [Fact]
    public async Task When_a_room_gets_smaller_strangers_go_before_invited_friends()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, Rooms, mira.Token, key);
        // Makes ten seats before the villagers are called, so that they can fill the room to the
        // last one.
        await Resize(10);
        await host.Tell("invite_villagers", new { });
        var full = await host.Expect("room_update", static update => update["new_room_data"]?["members"]!.AsObject().Count == 10);

        // a stranger makes room for the friend, who is the last to come then
        var friend = Enumerable.Range(0, 10).Select(service.Villager).First(villager => !full["new_room_data"]!["members"]!.AsObject().ContainsKey(villager));
        // At most nine villagers sit beside Mira, so of ten different ones at least one is still
        // outside. That one becomes her friend.
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = friend });
        await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = friend, friend_name = "" });
        await host.Expect("room_update", update => update["new_room_data"]?["members"]?[friend] is not null);
        // Two of ten have to go. The friend came last, so a rule that sent away the latest would
        // hit him; he stays because he was invited.
        await Resize(8);
        var left = await host.Expect("room_update", static update => update["new_room_data"]?["members"]!.AsObject().Count == 8);
        Assert.True(left["new_room_data"]!["members"]!.AsObject().ContainsKey(friend));

        // The roles have to add up to the seats: 2 and 1 are fixed, and the villagers take the
        // rest. Ten seats make 2 + 1 + 7, eight make 2 + 1 + 5.
        Task Resize(int seats) => mira.Post("v1/api/play-with-friend/update-custom-mode-data", new
        {
            host_id = mira.Id,
            custom_mode_data = new { room_name = "Mira's", room_password = "", room_localization = "EN", setting_max_player = seats, dict_role = new Dictionary<string, int> { ["Zazovuda"] = 2, ["Seer"] = 1, ["Villager"] = seats - 3 } },
        });
    }

    [Fact]
    public async Task An_invitation_waits_for_a_friend_as_long_as_the_room_is_open()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        await Befriend(mira, nora);
        await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = nora.Id, friend_name = "" });
        // The invitation is in the room before Nora opens her news line. Ask does it the other way
        // round, so it can't be used here.
        await host.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "invite_friend");
        using var news = await SocketLine.Open(service.Address, News, nora.Token);
        // The notice has to have been kept for her, or KeyFrom would wait in vain.
        using var guest = await SocketLine.Open(service.Address, Rooms, nora.Token, await KeyFrom(news));
        await guest.Expect("room_update", update => update["new_room_data"]?["members"]?[nora.Id] is not null);
    }

    [Fact]
    public async Task Whoever_was_invited_needs_no_password_that_came_later()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        var own = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, Rooms, mira.Token, own);
        await Befriend(mira, nora);
        // The key is fetched before the room gets its password. That order is what the test is
        // about.
        var key = await Ask(service, host, mira, nora);
        await mira.Post("v1/api/play-with-friend/update-custom-mode-data", new { host_id = mira.Id, custom_mode_data = new { room_name = "Mira's", room_password = "owl", room_localization = "EN" } });
        // She comes in with the key alone and is asked for nothing else, though the room now has
        // "owl" as its password.
        using var guest = await SocketLine.Open(service.Address, Rooms, nora.Token, key);
        await guest.Expect("room_update", update => update["new_room_data"]?["members"]?[nora.Id] is not null);
    }

    /// <summary>Whoever hasn't answered yet hears that it is too late.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task An_invitation_ends_with_the_room_and_when_the_match_begins(bool plays)
    {
        await using var service = await Village.Start();
        var (mira, nora, late) = (await service.Player("Mira"), await service.Player("Nora"), await service.Player("Olive"));
        using var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);
        await Befriend(mira, late);
        // Stays open to the end, because both the invitation and the word that it is over have to
        // arrive on it.
        using var news = await SocketLine.Open(service.Address, News, late.Token);
        await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = late.Id, friend_name = "" });
        // The room's id is kept to compare it with the later notice, so that the end of another
        // invitation couldn't pass for this one.
        var room = (await news.Expect("push_notification", static notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"))["room_id"]!.GetValue<string>();
        // Olive isn't named in the match, so her invitation is still unanswered when it begins. In
        // the other case the host leaves, which ends the room.
        if (plays)
            await FindMatch(service, mira, nora);
        else
            await host.Tell("leave", new { });
        await news.Expect("push_notification", notice => notice["Code"]!.GetValue<string>() == "invitation_over" && notice["room_id"]!.GetValue<string>() == room);
    }

    /// <summary>Whoever watches has a seat of his own at most.</summary>
    [Fact]
    public async Task Nobody_plays_in_a_match_and_watches_it()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);
        await FindMatch(service, mira, nora);
        var matches = service.Parts.GetRequiredService<MatchService>();
        // Shows that there is a match to watch at all. Otherwise the null below could simply mean
        // that Nora doesn't play.
        Assert.NotNull(matches.Running(nora.Id));
        // Mira has a seat in the very match that Nora plays in, so she gets no second one as a
        // watcher.
        Assert.Null(matches.Watch(mira.Id, nora.Id));
    }

    /// <summary>A match that pays somebody notices that his frame has run out, while the room waits for that match.</summary>
    [Fact]
    public async Task A_frame_that_runs_out_in_a_match_stops_nobody()
    {
        // a service that stands still can't be closed, either
        var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);
        await FindMatch(service, mira, nora);
        var (matches, store) = (service.Parts.GetRequiredService<MatchService>(), service.Parts.GetRequiredService<Store>());
        var running = matches.Running(nora.Id)!;
        // The way to the running match: its id and access token, as a player holds them, lead to
        // the runner whose Do works inside the match.
        var runner = matches.Admit((string)running["matchInstance"]!["Id"]!, (string?)running["accessToken"])!.Value.Runner;
        // Builds the standstill on purpose. While the match is busy with this work, the host
        // removes Nora, so the rooms have to wait for the match. After 300 ms for them to get
        // there, her frame is changed in the store. If that change waited for the rooms in turn,
        // each would wait for the other for ever.
        var paid = Task.Run(() => runner.Do(_ =>
        {
            host.Tell("kick", new { host_id = mira.Id, target_id = nora.Id }).Wait();
            Thread.Sleep(300);
            store.Run(() => store.Find<Player>(nora.Id)!.Frame = "frame_that_has_run_out");
        }));
        // The work runs on another thread, so a standstill ends here as a timeout and doesn't hang
        // the whole run.
        await paid.WaitAsync(TimeSpan.FromSeconds(10));

        // the rooms go on as soon as Nora is out of the match
        await Task.Run(() => service.Parts.GetRequiredService<PartyRooms>().ShowLook(mira.Id)).WaitAsync(TimeSpan.FromSeconds(10));
        // Reached when both waits have ended in time. With "await using" the service would be
        // closed after a failure, too.
        await service.DisposeAsync();
    }

    /// <summary>Only when the match is over does anybody wait for them in the room.</summary>
    [Fact]
    public async Task A_host_who_is_away_in_a_match_keeps_his_party_until_it_is_over()
    {
        // Short, so that an absence of 2.5 seconds would cost the host his party if no match were
        // running.
        await using var service = await Village.Start(patience: TimeSpan.FromSeconds(1));
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);
        await FindMatch(service, mira, nora);
        var key = host.Room!;
        host.Dispose();
        // The absence counts from when the service has noticed it, so the pause begins after this
        // update.
        await guest.Expect("room_update", update => !IsOnline(update, mira.Id));
        await Task.Delay(2500);
        host = await SocketLine.Open(service.Address, Rooms, mira.Token, key);
        // The old key still opens the room and Nora is still in it, although the patience ran out
        // long ago.
        Assert.NotNull((await host.Expect("room_update"))["new_room_data"]?["members"]?[nora.Id]);
        host.Dispose();

        // the rest of the match passes in a moment
        var matches = service.Parts.GetRequiredService<MatchService>();
        var running = matches.Running(mira.Id)!;
        // Runs the match's agenda one hour ahead, inside the match itself, so that it is over
        // without real waiting.
        matches.Admit((string)running["matchInstance"]!["Id"]!, (string?)running["accessToken"])!.Value.Runner.Do(static match => match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromHours(1)));
        // Now the patience applies again: the host is still away, and his guest hears that the
        // room ends.
        await guest.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "host_destroy_room");
    }

    /// <summary>The host sees for whom he waits: somebody still reads the result.</summary>
    [Fact]
    public async Task Whoever_has_left_a_match_is_on_the_way_until_he_sees_the_room()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        using var host = await OpenParty(service, mira);
        using var guest = await Invite(service, host, mira, nora);
        await FindMatch(service, mira, nora);
        await host.Expect("room_update", update => Is(update, "is_in_match"));
        // From in the match to on the way: she has left her seat, but her client hasn't shown the
        // room yet. Her member_is_back ends that state.
        await guest.Tell("member_leave_match", new { host_id = mira.Id });
        await host.Expect("room_update", update => Is(update, "is_on_the_way"));
        await guest.Tell("member_is_back", new { });
        await host.Expect("room_update", update => !Is(update, "is_on_the_way") && !Is(update, "is_in_match"));

        // A missing member or state counts as not set, so updates without members don't disturb
        // the search for a state that is set.
        bool Is(JsonNode update, string state) => update["new_room_data"]?["members"]?[nora.Id]?[state]?.GetValue<bool>() == true;
    }

    /// <summary>The waiting room invites regulars, and many of a player's friends are some of them.</summary>
    [Fact]
    public async Task Villagers_who_watch_their_friend_arent_invited_to_his_table()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        using var host = await OpenParty(service, mira);
        // Villagers, so one post per friendship is enough, and they follow the invitation without
        // a line of their own.
        string[] friends = [.. Enumerable.Range(0, 4).Select(service.Villager)];
        foreach (var friend in friends)
        {
            await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = friend });
            await host.Ask("invite_friend", new { host_id = mira.Id, friend_id = friend, friend_name = "" });
        }

        // Mira and her four friends. They have to be in the room before the search, or they
        // couldn't be its watchers.
        await host.Expect("room_update", static update => update["new_room_data"]?["members"] is JsonObject { Count: 5 });
        // Three rounds, since one table might miss the friends by chance.
        for (var match = 0; match < 3; match++)
        {
            // With spectators the friends come along to watch, which is why the ticket below names
            // no friends.
            await host.Ask("host_start_find_match", new { host_id = mira.Id, spectators = true });
            using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(await mira.Post(Search, new { mode = "QuickMatch" })));
            // With the status "Start" the table is complete. An earlier update could still lack
            // the one who shouldn't be there.
            string[] table = [.. Waiting(await lobby.Expect("MatchUpdateMessage", static update => update["status"]!.GetValue<string>() == "Start"))];
            Assert.Empty(friends.Intersect(table));
            var found = (await lobby.Expect("MatchFoundMessage"))["data"]!;
            // The match has to seat exactly those who waited. Both sides are sorted, as the order
            // doesn't matter here.
            Assert.Equal(table.Order(), found["matchInstance"]!["dictPlayer"]!.AsObject().Select(static player => player.Key).Order());
            await host.Expect("room_update", update => Watch(update, true));
            await mira.Send(HttpMethod.Delete, Search);
            // The friends have to be free again before the next round. Otherwise its wait for
            // watchers could be met by what is left of this one.
            await host.Expect("room_update", update => Watch(update, false));
        }

        // All four friends must have both states alike, so a round that is half begun or half
        // ended doesn't count. An update without members doesn't count either.
        bool Watch(JsonNode update, bool isSo) => update["new_room_data"]?["members"] is JsonObject members
            && friends.All(friend => new[] { "is_watching", "is_in_match" }.All(state => members[friend]![state]!.GetValue<bool>() == isSo));
    }

    /// <summary>Two friends play on their own, and tell each other whom they have met.</summary>
    [Fact]
    public async Task No_villager_waits_for_two_matches_at_once()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        // Both searches run at the same time, each with its own player and line, so that the two
        // tables draw on the same villagers while both are open.
        var tables = await Task.WhenAll(new[] { ("Mira", "TextMatch"), ("Nora", "QuickMatch") }.Select(async one =>
        {
            var player = await service.Player(one.Item1);
            using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(await player.Post(Search, new { mode = one.Item2 })));
            return Waiting(await lobby.Expect("MatchUpdateMessage", static update => update["status"]!.GetValue<string>() == "Start"));
        }));
        // Tables of 8 and 12 need 20 different ids. One villager who sat at both would leave 19.
        Assert.Equal(tables.Sum(static table => table.Count()), tables.SelectMany(static table => table).Distinct().Count());
    }

    /// <summary>A villager's seat is taken until the match is over, whoever has left it.</summary>
    [Fact]
    public async Task Nobody_begins_a_match_with_villagers_who_still_play_the_last_one()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player("Mira");
        var room = new { custom_mode_data = new { room_name = "Mira's", room_password = "", room_localization = "EN" } };
        using var host = await SocketLine.Open(service.Address, Rooms, mira.Token, (await mira.Post("v1/api/play-with-friend/create-room", room))["host_token"]!.GetValue<string>());
        // The room fills with villagers by itself. It can be started when all eight are there.
        await host.Expect("room_update", static update => update["new_room_data"]?["members"] is JsonObject { Count: 8 });
        Assert.Equal("", await Start(host));
        var match = (await host.Expect("MatchFoundMessage"))["data"]!["matchInstance"]!;
        // Mira goes out of the match, but the villagers still sit in it.
        await mira.Send(HttpMethod.Delete, Search);
        // Waits until the room shows that she is out, so that the refusal below is due to the
        // villagers and not to her.
        await host.Expect("room_update", update => Playing(update) is { } playing && !playing.Contains(mira.Id));
        Assert.Equal("pwf_player_not_ready", await Start(host));

        // a new room doesn't bring them back sooner
        var friend = match["dictPlayer"]!.AsObject().Select(static player => player.Key).First(id => id != mira.Id);
        // One of those who still play becomes her friend, so that he can be asked into another
        // room.
        await mira.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = friend });
        using var next = await OpenParty(service, mira);
        await next.Ask("invite_friend", new { host_id = mira.Id, friend_id = friend, friend_name = "" });
        // He comes into the new party, but is shown as playing from the first update with him in
        // it. Mira isn't in the list, as she has left the match.
        Assert.Equal([friend], Playing(await next.Expect("room_update", update => update["new_room_data"]?["members"]?[friend] is not null))!);
        service.Parts.GetRequiredService<MatchService>().PlayOut();
        // The match is played out, and the party learns of it without asking. The empty pattern
        // doesn't match null, so an update without members isn't taken for one where nobody plays.
        await next.Expect("room_update", static update => Playing(update) is []);

        // Gives the reason for a refusal. An answer without "msg" means that the match has begun.
        static async Task<string> Start(SocketLine host) => (await host.Ask("host_start_custom_mode", new { }))["msg"]?.GetValue<string>() ?? "";
        // Null when the update says nothing about members, and an empty array when they are there
        // and nobody plays. The callers rely on this difference.
        static string[]? Playing(JsonNode update) => update["new_room_data"]?["members"] is JsonObject members
            ? [.. members.Where(static member => member.Value!["is_in_match"]!.GetValue<bool>()).Select(static member => member.Key)] : null;
    }

    /// <summary>Whoever has left a match while the villagers still play it finds rooms that can begin.</summary>
    [Fact]
    public async Task No_open_room_waits_for_villagers_who_play()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var mira = await service.Player("Mira");
        var number = (await Open())[0]!["custom_mode_data"]!["room_number"]!.GetValue<string>();
        var key = (await mira.Post("v1/api/play-with-friend/join-with-room-number", new { target_room_number = number, target_room_password = "" }))["join_token"]!.GetValue<string>();
        using (var guest = await SocketLine.Open(service.Address, Rooms, mira.Token, key))
        {
            await guest.Tell("ready", new { });
            await guest.Expect("MatchFoundMessage");
            // She leaves as soon as the match is found, so its villagers are still playing when
            // the list is asked for again.
            await mira.Send(HttpMethod.Delete, Search);
        }

        // Looks at the members of all the rooms listed, and not just at the room she came from,
        // since the same villagers could turn up in another.
        Assert.DoesNotContain((await Open()).SelectMany(static room => room!["members"]!.AsObject()), static member => member.Value!["is_in_match"]!.GetValue<bool>());

        async Task<JsonArray> Open() => (await mira.Get("v1/api/play-with-friend/room-list?last_page_cursor=0&page_size=50"))["ls_room_data"]!.AsArray();
    }

    /// <summary>The party beside the match has a voice of its own.</summary>
    [Fact]
    public async Task Whoever_is_watched_hears_the_party_again_after_a_restart()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { }))["host_token"]!.GetValue<string>();
        // The end of this block closes the lobby, the guest's line and the host's, as when a
        // client is shut down in the middle of a match.
        using (var host = await SocketLine.Open(service.Address, Rooms, mira.Token, key))
        {
            using var guest = await Invite(service, host, mira, await service.Player("Nora"));
            // With spectators Nora watches and doesn't play, so there is a party beside the match
            // that needs a voice channel.
            await host.Ask("host_start_find_match", new { host_id = mira.Id, spectators = true });
            using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(await mira.Post(Search, new { mode = "TextMatch" })));
            await lobby.Expect("MatchFoundMessage");
        }

        // The same room key on a new line has to bring the announcement of the match again,
        // together with the token for the party's voice.
        using var again = await SocketLine.Open(service.Address, Rooms, mira.Token, key);
        Assert.NotNull((await again.Expect("MatchFoundMessage"))["data"]!["friendVivoxToken"]);
    }

    /// <summary>New accounts cost nothing, so the room itself counts the wrong passwords, too.</summary>
    [Fact]
    public async Task A_room_password_isnt_found_by_many_accounts()
    {
        await using var service = await Village.Start();
        var mira = await service.Player("Mira");
        var key = (await mira.Post("v1/api/play-with-friend/create-room", new { custom_mode_data = new { room_name = "Mira's", room_password = "4711", room_localization = "EN" } }))["host_token"]!.GetValue<string>();
        using var host = await SocketLine.Open(service.Address, Rooms, mira.Token, key);
        // Strangers come in by number, so this is what they have to know besides the password.
        var number = (await host.Expect("room_update"))["new_room_data"]!["custom_mode_data"]!["room_number"]!.GetValue<string>();
        var answers = new List<string>();
        // Five accounts with five guesses each, from "00" to "44", make 25 wrong passwords for one
        // room. Each account alone makes few, so the limit at the end has to come from the room's
        // count. More accounts would need more letters in "ABCDE".
        for (var account = 0; account < 5; account++)
        {
            var stranger = await service.Player("Stranger " + "ABCDE"[account]);
            for (var guess = 0; guess < 5; guess++)
                answers.Add(await stranger.Refused("v1/api/play-with-friend/join-with-room-number", new { target_room_number = number, target_room_password = $"{account}{guess}" }));
        }

        Assert.Equal(("ROOM_PASSWORD_WRONG", "rate_limit_reached"), (answers[0], answers[^1]));
    }

    /// <summary>The rooms in the list change with time, but not under the hands of somebody who goes into one.</summary>
    [Fact]
    public async Task Villagers_come_and_go_and_play_in_rooms_of_their_own()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        var first = await Look();
        Assert.Equal(first, await Look());
        // The service goes by this clock, so the test moves the time on and doesn't wait.
        service.Clock.Now += TimeSpan.FromMinutes(1);
        var next = await Look();
        Assert.Equal(3, next.Count);
        // A room counts as the same if both its number and its people are. After a minute none of
        // them is.
        Assert.Empty(first.Intersect(next));

        service.Clock.Now += TimeSpan.FromSeconds(15);
        // She asks for the way in but opens no line. That alone has to hold the room as it is.
        await mira.Post("v1/api/play-with-friend/join-with-room-number", new { target_room_number = next[0].Number, target_room_password = "" });
        service.Clock.Now += TimeSpan.FromSeconds(15);
        // Thirty seconds after the second look, the room she asked for is unchanged, while the
        // other two are not.
        Assert.Equal([next[0]], next.Intersect(await Look()));
        // Holding a room has its limit, too: after an hour its number is gone from the list like
        // the rest.
        service.Clock.Now += TimeSpan.FromHours(1);
        Assert.Empty(next.Select(static room => room.Number).Intersect((await Look()).Select(static room => room.Number)));

        // Makes each room a pair of its number and its members' ids in one string. Such pairs are
        // compared by value, which Equal and Intersect need.
        async Task<List<(string Number, string People)>> Look() =>
            [.. (await mira.Get("v1/api/play-with-friend/room-list?last_page_cursor=0&page_size=9"))["ls_room_data"]!.AsArray()
                .Select(static room => (room!["custom_mode_data"]!["room_number"]!.GetValue<string>(), string.Join(' ', room["members"]!.AsObject().Select(static member => member.Key))))];
    }

    /// <summary>A villager begins when his guest is ready, speaks the guest's language, and lets go whoever has had enough.</summary>
    [Fact]
    public async Task A_villagers_room_waits_for_its_guest_and_lets_him_go()
    {
        await using var service = await Village.Start();
        var mira = await service.Player();
        // Set before the room is looked up and joined, as the villagers there choose their
        // language by the guest.
        await mira.Post("p/ex/Client/UpdateUserCountryCode", new { new_country_code = "TH" });
        var room = (await mira.Get("v1/api/play-with-friend/room-list?last_page_cursor=0&page_size=1"))["ls_room_data"]![0]!;
        var key = (await mira.Post("v1/api/play-with-friend/join-with-room-number", new { target_room_number = room["custom_mode_data"]!["room_number"]!.GetValue<string>(), target_room_password = "" }))["join_token"]!.GetValue<string>();
        using var guest = await SocketLine.Open(service.Address, Rooms, mira.Token, key);
        Assert.True((await guest.Expect("room_update"))["new_room_data"]!["waits_for_ready"]!.GetValue<bool>());

        // nobody drops in who looks like somebody there
        var villagers = new Regulars(new ServiceOptions());
        // Waits for a fuller room, since with one or two villagers there would be hardly any
        // clothes to compare.
        var five = (await guest.Expect("room_update", static update => update["new_room_data"]?["members"] is JsonObject { Count: >= 5 }))["new_room_data"]!["members"]!.AsObject();
        // Mira is no regular, so Find has no card for her and OfType leaves her out. For the
        // others each piece of clothing is listed, and no piece may appear twice.
        var clothes = five.Select(member => villagers.Find(member.Key)).OfType<PlayerCard>().SelectMany(Regulars.ClothesOf).ToArray();
        Assert.Equal(clothes.Distinct(), clothes);

        // whoever says something isn't left standing there
        await guest.Tell("chat", new { message = "555" });
        // Her own words come back as chat as well, so answers are told apart by the sender.
        var answer = await guest.Expect("room_update", update => update["content-type"]!.GetValue<string>() == "chat" && update["content"]!["player_id"]!.GetValue<string>() != mira.Id);
        // The range holds the Thai letters. One of them is enough, as an answer may contain other
        // signs, too.
        Assert.Contains(answer["content"]!["message"]!.GetValue<string>(), static letter => letter is >= '\u0E01' and <= '\u0E5B');

        // whoever is called answers
        var called = villagers.Find(five.Select(static member => member.Key).Last(id => id != mira.Id && id != room["host_id"]!.GetValue<string>()))!;
        // The last one who is neither Mira nor the host. So an answer by the host, who might speak
        // anyway, doesn't pass for that of the one who was called.
        await guest.Tell("chat", new { message = $"{Conversation.Plain(called.DisplayName)}, how are you?" });
        await guest.Expect("room_update", update => update["content-type"]!.GetValue<string>() == "chat" && update["content"]!["player_id"]!.GetValue<string>() == called.PlayerId);
        await guest.Tell("ready", new { });
        // nobody is in the room while he sits in its match
        await guest.Expect("room_update", static update => update["new_room_data"]?["members"] is JsonObject members && members.All(static member => member.Value!["is_in_match"]!.GetValue<bool>()));
        var found = (await guest.Expect("MatchFoundMessage"))["data"]!.AsObject();
        // Takes the seat with the announcement she was given, so that the villagers' talk in the
        // match can be heard as well.
        await using (var seat = await TestPlayer.Enter(found))
        {
            await seat.Send("InfoReady", 0);
            // A few lines are gathered first, because the check below would pass on an empty list.
            await seat.Until(() => seat.Count("ActionSendMessage") > 2);
            Assert.All(seat.On("ActionSendMessage"), static line => Assert.Contains((string)line["message"]!, static letter => letter is >= '\u0E01' and <= '\u0E5B'));
            // Told in the room while her seat in the match is still open. The villager's room then
            // ends for her and doesn't wait until she is back.
            await guest.Tell("member_leave_match", new { host_id = room["host_id"]!.GetValue<string>() });
            var farewell = await guest.Expect("room_update", static update => update["content-type"]!.GetValue<string>() == "host_destroy_room");
            Assert.Equal("", farewell["content"]!["reason"]!.GetValue<string>());
        }
    }

    /// <summary>
    /// An empty body gives a party without the settings of a custom room. The first room_update
    /// isn't read here, so the caller still finds it on the line.
    /// </summary>
    private static async Task<SocketLine> OpenParty(Village service, Visitor host) =>
        await SocketLine.Open(service.Address, Rooms, host.Token, (await host.Post("v1/api/play-with-friend/create-room", new { }))["host_token"]!.GetValue<string>());

    /// <summary>Makes somebody the host's friend, and brings him into the party.</summary>
    private static async Task<SocketLine> Invite(Village service, SocketLine party, Visitor host, Visitor guest)
    {
        // Returns when the guest has read her own name among the members, so a test can count on
        // her seat. The line belongs to the caller, who has to dispose it.
        var line = await Knock(service, party, host, guest);
        await line.Expect("room_update", update => update["new_room_data"]?["members"]?[guest.Id] is not null);
        return line;
    }

    /// <summary>The host and his guest are in a match.</summary>
    private static async Task FindMatch(Village service, Visitor host, Visitor guest)
    {
        // Waits until the match is found and then closes the lobby line, which doesn't end the
        // match. The guest needs no lobby of her own.
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", Key(await host.Post(Search, new { mode = "TextMatch", friends = new[] { guest.Id } })));
        await lobby.Expect("MatchFoundMessage");
    }

    /// <summary>Makes somebody the host's friend, who then follows an invitation.</summary>
    private static async Task<SocketLine> Knock(Village service, SocketLine party, Visitor host, Visitor guest)
    {
        // The friendship is made first, as the invitation is for a friend. The line is returned as
        // soon as it is open, without waiting to be let in.
        await Befriend(host, guest);
        return await SocketLine.Open(service.Address, Rooms, guest.Token, await Ask(service, party, host, guest));
    }

    /// <summary>
    /// Both sides have to post: the host with type "1" and the guest's id, then the guest with type
    /// "2" and the host's.
    /// </summary>
    private static async Task Befriend(Visitor host, Visitor guest)
    {
        await host.Post("v1/api/pf/friend", new { type = "1", friend_playfab_id = guest.Id });
        await guest.Post("v1/api/pf/friend", new { type = "2", friend_playfab_id = host.Id });
    }

    /// <summary>Invites a friend who is there, and returns his key.</summary>
    private static async Task<string> Ask(Village service, SocketLine party, Visitor host, Visitor guest)
    {
        // Opened before the invitation goes out, so that the notice finds the guest there. It is
        // closed again once the key is read.
        using var news = await SocketLine.Open(service.Address, News, guest.Token);
        await party.Ask("invite_friend", new { host_id = host.Id, friend_id = guest.Id, friend_name = "" });
        return await KeyFrom(news);
    }

    /// <summary>
    /// Passes over other notices and waits for the invitation. Its join_token is the key that opens
    /// the guest's room line.
    /// </summary>
    private static async Task<string> KeyFrom(SocketLine news) =>
        (await news.Expect("push_notification", static notice => notice["Code"]!.GetValue<string>() == "INVITE_PLAY_WITH_FRIEND"))["join_token"]!.GetValue<string>();

    /// <summary>
    /// Asks for the bag anew at each call and keeps nothing, so it can be polled while a refund is
    /// on its way.
    /// </summary>
    private static async Task<int> Gold(Visitor player) => (await player.Bag())["GL"];

    private static string Key(JsonNode ticket) => ticket["socket"]!["jwt"]!.GetValue<string>();

    /// <summary>
    /// The ids in the order of the update, which the test of the lost line relies on. The first is
    /// the one who has waited longest there.
    /// </summary>
    private static IEnumerable<string> Waiting(JsonNode update) => update["data"]!.AsArray().Select(static player => player!["PlayfabId"]!.GetValue<string>());

    /// <summary>
    /// Just an explicit false counts as offline. If the update has no members, or not this one, the
    /// answer is true, so waiting for somebody to go offline isn't ended by an unrelated update.
    /// </summary>
    private static bool IsOnline(JsonNode update, string id) => update["new_room_data"]?["members"]?[id]?["is_online"]?.GetValue<bool>() != false;
}
