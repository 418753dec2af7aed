/*
 * Tests how people come to a seat: with friends, by level, as a hero taking over a running game,
 * or in a room with its own deck. Most tests start their own TestService, ask it for a match and
 * enter with a TestPlayer built from the JSON they get back. They then wait with Until for
 * packets, as the service plays on its own time. One test builds a Match directly and drives its
 * agenda by hand, which lets it compare packets exactly.
 */
namespace Duskhollow.LocalService.Tests;

/// <summary>Who sits at which table.</summary>
public sealed class TableTests
{
    [Fact]
    public async Task Friends_come_into_one_match_on_one_team()
    {
        await using var service = await TestService.Start();
        var found = await service.FindMatch("P1", "RankMatch", friends: ["P2", "P3"]);
        // Three people asked, so the other twelve of the fifteen seats are filled by the service.
        Assert.Equal(15, found["matchInstance"]!["dictPlayer"]!.AsObject().Count);

        TestPlayer[] players = [await TestPlayer.Enter(found), await TestPlayer.Enter(service.Matches.Running("P2")!), await TestPlayer.Enter(service.Matches.Running("P3")!)];
        await Task.WhenAll(players.Select(player => player.Send("InfoReady", 0)));
        var gangs = new List<int>();
        foreach (var player in players)
        {
            // on a busy machine the match has begun before all were there
            await player.Fetch(0, 200);
            // Private gives 0 until the value has come, so reading it without this wait could note
            // 0 as the team.
            await player.Until(() => player.Private(14) > 0);
            gangs.Add(player.Private(14));
            await player.DisposeAsync();
        }

        // Three equal values leave one after Distinct; a friend on another team would leave two.
        Assert.Single(gangs.Distinct());
        // Order sorts by player, so it doesn't matter in which order the stakes were entered.
        Assert.Equal([("P1", 15), ("P2", 15), ("P3", 15)], service.Staked.Order());
        Assert.Equal([("P1", true), ("P2", true), ("P3", true)], service.Settled.Order());
    }

    [Theory]
    [InlineData(false, 10)]
    [InlineData(true, 30)]
    public async Task Nobody_plays_ranked_below_its_level_and_experts_play_among_themselves(bool onlyExperts, int least)
    {
        await using var service = await TestService.Start();
        var found = await service.FindMatch("P1", "RankMatch", onlyExperts: onlyExperts);
        var others = found["matchInstance"]!["dictPlayer"]!.AsObject().Where(static player => player.Key != "P1").Select(static player => (int)player.Value!["profile"]!["level"]!).ToArray();
        // The count is compared along with the levels because All is also true for an empty list.
        // Fourteen are the fifteen seats without P1.
        Assert.Equal((14, true), (others.Length, others.All(level => level >= least)));
    }

    /// <summary>Else a ranked match could be had for nothing, or an old one for the gold of the next.</summary>
    [Fact]
    public async Task An_offer_to_a_hero_ends_with_his_search()
    {
        await using var service = await TestService.Start();
        service.Register("H1");
        using var line = await SocketLine.Open(service.Address, "/events/mmk", (string)service.Matches.Search("H1", "TextMatch", hero: true, [])!["socket"]!["jwt"]!);
        await line.Expect("SuitableMatchFoundMessage");
        // The second search comes between the offer and its acceptance, so the acceptance on the
        // next line meets an offer that has already ended.
        service.Matches.Search("H1", "RankMatch", hero: false, []);
        await line.Tell("hero_accept_match", "");
        await line.Expect("MatchNotFoundMessage");
        // Nothing may be settled by the late acceptance, and the ranked search must still be
        // running.
        Assert.Empty(service.Settled);
        Assert.True(service.Matches.IsSearching("H1"));
    }

    [Fact]
    public async Task A_hero_takes_over_a_seat()
    {
        await using var service = await TestService.Start();
        // The offer comes while FindMatch is still waiting, so the acceptance is hooked to the
        // socket beforehand instead of being sent afterwards.
        var found = await service.FindMatch("H1", "TextMatch-RankMatch", hero: true, whileWaiting: socket =>
            socket.On("SuitableMatchFoundMessage", _ => socket.EmitAsync("hero_accept_match", [""])));
        Assert.Contains("H1", found["matchInstance"]!["dictPlayer"]!.AsObject().Select(player => player.Key));

        await using var hero = await TestPlayer.Enter(found);
        await hero.Fetch(0, 50);
        // A third stage shows that the match goes on with the hero in it.
        await hero.Until(() => hero.Stages.Length > 2);
        Assert.DoesNotContain(service.Log, line => line.Unknown);
    }

    [Fact]
    public void A_hero_finds_all_that_the_seat_was_told()
    {
        var options = new ServiceOptions();
        Participant[] regulars = [.. new Regulars(options).Invite(8, new Random(1)).Select(static regular => new Participant(regular.Card, regular))];
        RoleCode[] cards = [RoleCode.Cupid, RoleCode.Seer, RoleCode.Bomber, RoleCode.Zazovuda, RoleCode.Zazovuda, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager];
        var match = new Match(new MatchPlan("m", "TextMatch", regulars, cards, new Tempo(Quick: true, Text: true), new Phrasebook(options.DataFolder, "en"), Ear.Of(options.DataFolder)), new Random(1));
        var told = match.Seats.Select(static _ => new List<object>()).ToArray();
        // The listeners are attached before Open, else the first packets would be missing from the
        // comparison at the end.
        foreach (var seat in match.Seats)
            match.StreamOf(seat).Sent += packet => told[seat.Index].Add(packet.Packet);
        match.Open();
        // Each turn runs the agenda up to its next entry, so the match reaches its day without
        // waiting in real time.
        while (match.Referee.Stage != Stage.Day)
            match.Agenda.RunUntil(match.Agenda.Next!.Value);

        var taken = match.TakeSeat(regulars[0].Card with { PlayerId = "H1" })!;
        Assert.IsType<HeroJoiningData>(told[taken.Index][^1]);
        // What the hero can fetch from the start must be the same packets in the same order as the
        // seat was told, the news of his joining included.
        Assert.Equal(told[taken.Index], ((IEnumerable<PacketSentToPlayer>)match.StreamOf(taken).PageAfter(0, 1000).Packet).Select(static packet => packet.Packet));
    }

    [Fact]
    public async Task A_room_plays_its_own_deck_and_may_keep_the_roles_of_the_dead_secret()
    {
        await using var service = await TestService.Start();
        service.Register("P1", "P2");
        // The counts come to five for eight seats. The expected deck has the codes 2 and 3 once
        // each and 16 six times, so "Nonsense" gets no code of its own and 16 fills the deck up to
        // eight.
        service.Matches.StartRoom(new RoomMatch(["P1", "P2"], 8, new Dictionary<string, int> { ["Killer"] = 1, ["Zazovuda"] = 1, ["Nonsense"] = 3 }, RevealRolesOnDeath: false));

        await using var host = await TestPlayer.Enter(service.Matches.Running("P1")!);
        await using var guest = await TestPlayer.Enter(service.Matches.Running("P2")!);
        await host.Send("InfoReady", 0);
        await guest.Send("InfoReady", 0);
        await host.Until(() => Deaths().Any());

        var deck = (Dictionary<object, object?>)host.On("UpdatePublicData").First(packet => packet.ContainsKey("gameDeckData"))["gameDeckData"]!;
        Assert.Equal([2, 3, 16, 16, 16, 16, 16, 16], ((object[])deck["lsRole"]!).Select(role => Convert.ToInt32(role, null)).Order());
        // With the roles kept secret, a row that tells of a death must come without key 8.
        Assert.All(Deaths(), row => Assert.DoesNotContain((byte)8, row.Keys));

        // A row counts as a death when it has key 7. The keys are boxed, and a boxed int 7 doesn't
        // equal a boxed byte 7, hence the casts.
        IEnumerable<Dictionary<object, object?>> Deaths() => host.On("UpdatePublicData").Select(packet => packet.GetValueOrDefault("lsPlayerData")).OfType<object[]>()
            .SelectMany(rows => rows).Cast<Dictionary<object, object?>>().Where(row => row.ContainsKey((byte)7));
    }
}
