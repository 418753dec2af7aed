/*
 * Breaks, repeats and forges connections to a running service, and checks what the players see,
 * what they are paid and what they are told later. A test usually starts a TestService, lets
 * FindMatch or Watch hand out an answer with an access token, and enters with it as a TestPlayer.
 * From then on it waits with Until for stages or packets, because the match runs on its own beside
 * the test. Results are read from the service's lists: Paid for rewards booked, Late for those
 * told afterwards, Log for refusals. The last test needs no service and only checks that a clock
 * keeps its time in a folder.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService.Tests;

/// <summary>Broken connections, false claims and uninvited guests.</summary>
public sealed class ConnectionTests
{
    private const int Villager = 16;
    private const int Zazovuda = 2;

    [Fact]
    public async Task A_connection_cut_in_the_middle_misses_nothing_and_gets_nothing_twice()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 3 });
        await using var player = await TestPlayer.Enter(await service.FindMatch("P1"));
        await using var friend = await TestPlayer.Enter(service.Matches.Watch("P1", "P2")!);

        // an answer tells that the friend is in; else the first stage may begin without him
        await friend.Fetch(0, 20);
        await player.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(3));
        await player.Cut();
        // The highest number received before the break is where the later fetch has to go on.
        var last = player.Packets.Max(packet => packet.Id);
        // The friend's stages show that the match has gone on during the break, so there is
        // something for the player to miss.
        await friend.Until(() => friend.Stages.Length >= 4);

        await player.Connect();
        var missed = await player.Fetch(last, 3);
        // Packets must arrive by themselves again after the fetch, or an overlap between the two
        // ways could not show.
        await player.Until(() => player.Stages.Length > 3);
        var all = await player.Fetch(0, 500);
        // Answers to fetches and pongs are left out, as they are no part of the history that the
        // two lists are compared with.
        var live = player.Packets.Where(packet => packet.Channel is not ("FetchPacketSentToMeResponse" or "Pong")).Select(packet => packet.Id).ToArray();

        Assert.NotEmpty(missed);
        Assert.Equal(live.Length, live.Distinct().Count());
        // What came live and what was fetched must together give the whole history. Packets may
        // still arrive after the last fetch was answered: if that ends at 40 and 41 has come live,
        // 41 is cut off before comparing.
        Assert.Equal(all, live.Concat(missed).Distinct().Order().TakeWhile(id => id <= all[^1]));
    }

    [Fact]
    public async Task A_friend_who_watches_is_told_the_time_while_the_player_is_away()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 60 });
        await using var player = await TestPlayer.Enter(await service.FindMatch("P1"));
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(3));
        await player.Cut();
        // The friend comes in only after the cut, so he is the only one left listening to this
        // match.
        await using var friend = await TestPlayer.Enter(service.Matches.Watch("P1", "P2")!);

        // the match tells the time by itself only when it changes
        for (var i = 0; i < 5; i++)
            await friend.Send("InfoPing", 0);
        // At least 5, not exactly 5, because the match may add a pong of its own when the time
        // changes.
        await friend.Until(() => friend.Packets.Count(static packet => packet.Channel == "Pong") >= 5);
    }

    /// <summary>Whoever has lost the answer sends again, and can't know what has arrived.</summary>
    [Fact]
    public async Task What_is_sent_again_after_a_break_counts_once()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 60 });
        await using var player = await TestPlayer.Enter(await service.FindMatch("P1"));
        await player.Cut();
        // The text names the running game and says how many packets it had sent before the next
        // one. Counting from 0, the fetch is the 1st, InfoReady the 2nd, "one" the 3rd and "two"
        // the 4th.
        await player.Connect("mine 0");
        await player.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(5));
        await Say("one");
        await Say("two");
        await player.Until(() => Heard().Length == 2);
        await player.Cut();

        // The game claims 2 packets sent, so the ping counts as the 3rd and "two" as the 4th; the
        // service has had both numbers and drops them. The two "three" are the 5th and 6th and
        // both count, since the number decides and not the text. That makes 4 lines heard.
        await player.Connect("mine 2");
        await player.Send("InfoPing", 0);
        await Say("two");
        await Say("three");
        await Say("three");
        await player.Until(() => Heard().Length == 4);
        await player.Cut();

        // the game was started anew and counts from the beginning
        await player.Connect("another 0");
        await Say("four");
        await player.Until(() => Heard().Length == 5);
        Assert.Equal(["one", "two", "three", "three", "four"], Heard());

        Task Say(string line) => player.Send("ActionSendMessage", new Dictionary<string, object> { ["message"] = line });
        // Only lines from seat 0, the player's own, are kept, since the others at the table talk
        // too. Numbers may be unpacked as small types such as byte, which a direct cast to int
        // would not take, hence Convert.
        string[] Heard() => [.. player.On("ActionSendMessage").Where(line => Convert.ToInt32(line["seatIdx"], null) == 0).Select(line => (string)line["message"]!)];
    }

    [Fact]
    public async Task A_player_is_who_the_connection_says_and_may_do_what_the_role_allows()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 60 });
        await using var player = await TestPlayer.Enter(await service.FindMatch("P1"));
        await player.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(3));

        await player.Send("ActionZazovudaVote", 2);
        await player.Send("ActionVillagerVote", 2);
        await player.Send("ActionCastAbility", new Dictionary<string, object> { ["ability"] = 2, ["targetIndex1"] = 2, ["targetIndex2"] = -1, ["targetGangCode"] = -1, ["targetRoleCode"] = -1, ["targetDayCount"] = -1 });
        // The packet names seat 3, while this connection sits at seat 0.
        await player.Send("ActionSelfSuicidal", 3);
        await player.Until(() => player.Stages.Contains(5) || player.Stages.Contains(8));
        await player.Send("ActionSendMessage", new Dictionary<string, object> { ["message"] = "Only the pack may read this", ["chanel"] = 3 });
        // The sender fills in by himself what the service should know better: another's seat,
        // death, a hidden seat, a stage and a time.
        await player.Send("ActionSendMessage", new Dictionary<string, object>
        {
            ["message"] = "It was seat 4!", ["seatIdx"] = 3, ["isDead"] = 1, ["isHideSeat"] = 1, ["stage"] = 3, ["chanel"] = 2, ["timestamp"] = 0L, ["snitchingStatus"] = 1,
        });
        bool IsMine(Dictionary<object, object?> line) => (string?)line["message"] == "It was seat 4!";
        await player.Until(() => player.On("ActionSendMessage").Any(IsMine));

        var line = player.On("ActionSendMessage").Single(IsMine);
        // The line is delivered, but with the seat of the connection, 0 instead of 3, and with -1
        // where the sender had put 1.
        Assert.Equal([0, -1], new[] { "seatIdx", "snitchingStatus" }.Select(key => Convert.ToInt32(line[key], null)));
        Assert.DoesNotContain(player.On("ActionSendMessage"), said => (string?)said["message"] == "Only the pack may read this");
        // The five are the pack's vote, the village's vote, the ability, the suicide for seat 3
        // and the message to channel 3. The log counts seats from 1, so seat index 0 is "Seat 1"
        // there. The forged line is corrected, not refused.
        Assert.Equal(5, service.Log.Count(entry => entry.Text.Contains("Seat 1") && entry.Text.Contains("was refused")));
        Assert.DoesNotContain(service.Log, entry => entry.Unknown);

        await player.Send("ActionTestRole", 5);
        await player.Send("ActionShowEmoji", new Dictionary<string, object> { ["emoji"] = "x" });
        await player.Send("InfoPing", 0);
        // Two channels the service doesn't know give two entries marked Unknown; up to here there
        // was none.
        await player.Until(() => service.Log.Count(entry => entry.Unknown) == 2);
    }

    [Fact]
    public async Task A_friend_watches_and_a_stranger_stays_outside()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Zazovuda, Villager, Villager));
        var found = await service.FindMatch("P1");
        await using var player = await TestPlayer.Enter(found);
        await using var friend = await TestPlayer.Enter(service.Matches.Watch("P1", "P2")!);
        await player.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await friend.Until(() => friend.Stages.Contains(3));
        // A watcher tries to take seat 0 out of the match; that P1's outcome is not Left shows
        // below that it had no effect.
        await friend.Send("ActionSelfSuicidal", 0);
        await player.Until(() => player.Count("MatchRewardMessage") == 1);
        await friend.Until(() => friend.Count("MatchRewardMessage") == 1);
        Assert.False(service.Paid.Single().Outcome.Left);

        // The token keeps its length and its beginning, and only the last three characters are
        // changed, so a check of the length or the start alone would let it through.
        found["accessToken"] = ((string)found["accessToken"]!)[..^3] + "abc";
        await using var stranger = await TestPlayer.Enter(found);
        await stranger.Closed.WaitAsync(TimeSpan.FromSeconds(10));
        // The line must be closed without one packet sent before; a match that spoke first and
        // checked later would fail here.
        Assert.Empty(stranger.Packets);
    }

    /// <summary>He has seen what his friend is.</summary>
    [Fact]
    public async Task Who_has_watched_a_match_takes_no_seat_in_it()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 10 });
        var found = await service.FindMatch("P1");
        await using var player = await TestPlayer.Enter(found);
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(3));
        service.Register("F1", "F2");
        var matches = service.Matches;
        var match = matches.FindForHero("TextMatch", 8, "F1");
        Assert.Equal((string)found["matchInstance"]!["Id"]!, match.Id);
        // What counts is coming in, not asking to watch. As soon as F1 has entered, the match is
        // no longer offered to him, and he is still refused after his connection has ended.
        await using (await TestPlayer.Enter(service.Matches.Watch("P1", "F1")!))
            await Village.Until(() => Task.FromResult(matches.FindForHero("TextMatch", 8, "F1") != match));
        Assert.False(matches.SeatHero("F1", match));

        // nor does a seat leave him a second pair of eyes
        var eyes = service.Matches.Watch("P1", "F2")!;
        Assert.True(matches.SeatHero("F2", match));
        Assert.Null(matches.Admit(match.Id, (string)eyes["accessToken"]!));
    }

    [Fact]
    public async Task Whose_window_is_closed_is_told_later_what_the_match_has_brought_though_a_friend_watches()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Zazovuda, Villager, Villager) with { QuickStage = 60 });
        var found = await service.FindMatch("P1");
        // The runner gives access to the match itself, which the test needs to ask who is heard
        // and to move the clock.
        var runner = service.Matches.Admit((string)found["matchInstance"]!["Id"]!, (string?)found["accessToken"])!.Value.Runner;
        // Not declared with await using, because the test closes this connection itself in the
        // middle.
        var player = await TestPlayer.Enter(found);
        await using var friend = await TestPlayer.Enter(service.Matches.Watch("P1", "P2")!);

        // an answer tells that the friend is in; else the first stage may begin without him
        await friend.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await friend.Until(() => friend.Stages.Contains(2));
        await player.DisposeAsync();

        // the match goes on as soon as the service has noticed, however long that takes
        await Village.Until(() => Task.FromResult(!runner.Do(static match => match.StreamOf(match.SeatOf("P1")!).IsHeard)));
        // Runs the match's own clock an hour ahead, so that nobody has to sit through stages of 60
        // seconds.
        runner.Do(static match => match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromHours(1)));
        await friend.Until(() => friend.Count("MatchRewardMessage") == 1);
        // Only P1 is told later. The friend got the reward message over his open line, and that
        // must not pass for P1 having heard it.
        Assert.Equal("P1", Assert.Single(service.Late).PlayerId);
    }

    /// <summary>The first of them has lost his line, and hears of it later.</summary>
    [Fact]
    public async Task Who_plays_until_the_disk_is_full_is_paid_when_there_is_room()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Zazovuda, Villager, Villager));
        var first = await TestPlayer.Enter(await service.FindMatch("P1", friends: ["P2", "P3"]));
        await using var second = await TestPlayer.Enter(service.Matches.Running("P2")!);
        await using var third = await TestPlayer.Enter(service.Matches.Running("P3")!);
        foreach (var player in new[] { first, second, third })
            await player.Send("InfoReady", 0);
        await third.Until(() => third.Stages.Contains(3));
        // The disk is full before the match ends, so the rewards can't be booked at the moment
        // they are announced.
        service.IsDiskFull = true;
        await first.DisposeAsync();
        await Task.WhenAll(new[] { second, third }.Select(static player => player.Until(() => player.Count("MatchRewardMessage") == 1)));
        // The two who are still connected have seen their reward, yet nothing is booked so far.
        Assert.Empty(service.Paid);

        service.IsDiskFull = false;
        // All three are told later, also the two who saw the message, since their payment came
        // after it. The sorted lists below would show anybody who was paid or told twice.
        await Village.Until(() => Task.FromResult(service.Late.Count == 3));
        Assert.Equal(["P1", "P2", "P3"], service.Paid.Select(static paid => paid.PlayerId).Order());
        Assert.Equal(["P1", "P2", "P3"], service.Late.Select(static late => late.PlayerId).Order());
    }

    [Fact]
    public async Task Who_closes_the_game_in_the_middle_of_a_match_is_told_later_what_has_become_of_it()
    {
        await using var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 60 });
        await using var player = await TestPlayer.Enter(await service.FindMatch("P1"));
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Stages.Contains(2));
        // SendAllHome must have finished paying and noting when it returns, for the checks follow
        // without waiting.
        service.Matches.SendAllHome();
        Assert.Equal(("P1", 0), service.Late.Select(static late => (late.PlayerId, late.Reward.Pay.Experience)).Single());
        Assert.True(service.Paid.Single().Outcome.Left);
    }

    [Fact]
    public async Task A_match_that_its_last_player_leaves_as_a_spirit_takes_its_time_but_does_not_outlast_the_service()
    {
        // Declared outside the block that disposes it, because Paid and Late are read after the
        // service has stopped.
        var service = await TestService.Start(Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { QuickStage = 60 });
        await using (service)
        {
            var found = await service.FindMatch("P1");
            var matchId = (string)found["matchInstance"]!["Id"]!;
            // The player is killed by hand, so that he leaves as a spirit without the test having
            // to play up to a death.
            service.Matches.Admit(matchId, (string?)found["accessToken"])!.Value.Runner.Do(static match =>
            {
                (match.Seats[0].Alive, match.Seats[0].Cause) = (false, DeathCause.ZazovudasBite);
            });
            service.Matches.Leave("P1", matchId);
            // No history and no late news yet: the match still runs although its only human player
            // has gone.
            Assert.Null(service.Matches.History(matchId));
            Assert.Empty(service.Late);
        }

        // Stopping the service ends the match and pays once. Leaving when dead counts neither as
        // running away nor as a match lost unseen.
        Assert.False(service.Paid.Single().Outcome is { Left: true } or { LostUnseen: true });
        Assert.Equal("P1", service.Late.Single().PlayerId);
    }

    [Fact]
    public async Task A_match_that_dies_with_the_service_counts_as_a_draw_once()
    {
        // Both later starts use the same folder, as what survives the first service can only come
        // from there.
        var options = Deck(Villager, Zazovuda, Villager, Villager, Villager, Villager) with { Folder = Directory.CreateTempSubdirectory().FullName };
        JsonObject found;
        await using (var service = await TestService.Start(options))
        {
            found = await service.FindMatch("P1", friends: "P2");
            // P2 leaves before the service stops, so only P1 is still in the match that is cut
            // off.
            service.Matches.Leave("P2", null);
        }

        for (var start = 1; start <= 2; start++)
        {
            await using var service = await TestService.Start(options);
            // The first start pays P1 for a draw; the second must find nothing left to pay, or
            // each restart would pay again.
            Assert.Equal(start == 1 ? ["P1"] : [], service.Paid.Where(paid => paid.Outcome is { Drawn: true, Left: false, LostUnseen: true }).Select(paid => paid.PlayerId));
            // The old answer still points to the port of the stopped service, so only the port is
            // replaced and the rest of the address stays.
            var address = new UriBuilder((string)found["hostUrl"]!) { Port = new Uri(service.Address).Port };
            found["hostUrl"] = address.Uri.ToString();
            await using var player = await TestPlayer.Enter(found);
            Assert.Equal(2, await player.SentHome.WaitAsync(TimeSpan.FromSeconds(10)));
            // P1 is told at both starts, whether or not this start has paid him.
            Assert.Equal(["P1"], service.Told);
        }
        Directory.Delete(options.Folder, true);
    }

    [Fact]
    public void A_fast_clock_goes_on_where_it_stood()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        var start = DateTimeOffset.UtcNow;
        var clock = new FastClock(secondsADay: 0.1, folder);
        // At 0.1 seconds a day, 30 days take about 3 seconds.
        SpinWait.SpinUntil(() => clock.GetUtcNow() > start.AddDays(30));
        var last = clock.GetUtcNow();
        // The second clock runs at the normal pace of 86400 seconds a day and can't have come this
        // far by itself, so the time must come from the folder. It may lie up to half of the 30
        // days back, and at most one day ahead of the last reading.
        Assert.InRange(new FastClock(86400, folder).GetUtcNow(), start.AddDays(15), last.AddDays(1));
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The fixed seed keeps the random choices the same from run to run. Callers add a stage length
    /// or a folder with a with expression.
    /// </summary>
    private static ServiceOptions Deck(params int[] roles) => new() { Seed = 3, Deck = roles };
}
