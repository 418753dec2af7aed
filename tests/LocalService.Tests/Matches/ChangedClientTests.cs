/*
 * Puts a match and a service through what an honest client would not do: junk packets, a dozen
 * sockets on one ticket, a return to a match already left, and throws of things nobody owns. The
 * first two tests speak to a running TestService over sockets. The third builds a Match by hand
 * and drives its clock through the Agenda, and the last calls the service's own parts beside its
 * web requests. The tests share nothing but the two role numbers.
 */
using System.Text.Json.Nodes;
using SocketIOClient;

namespace Duskhollow.LocalService.Tests;

/// <summary>Players whose program sends what the game never would. They harm nobody else and learn nothing.</summary>
public sealed class ChangedClientTests
{
    private const int Villager = 16;
    private const int Zazovuda = 2;

    [Fact]
    public async Task No_packet_ends_the_match_of_the_others()
    {
        await using var service = await TestService.Start(new ServiceOptions { Seed = 3, Deck = [(int)RoleCode.Seer, Zazovuda, Villager, Villager, Villager, Villager, Villager, Villager] });
        var found = await service.FindMatch("P1", "TextMatch", friends: "P2");
        await using var rogue = await TestPlayer.Enter(found);
        // FindMatch answers for P1 only, so the second player's way in is asked of Running.
        await using var other = await TestPlayer.Enter(service.Matches.Running("P2")!);
        foreach (var player in (TestPlayer[])[rogue, other])
        {
            await player.Fetch(0, 20);
            await player.Send("InfoReady", 0);
        }

        await rogue.Until(() => rogue.Stages.Contains(3));
        // Where an honest vote is a bare number, this one is a map with an empty key and a value
        // too large for any signed type.
        await rogue.Send("ActionVillagerVote", new Dictionary<string, object> { [""] = ulong.MaxValue });
        await rogue.Send("ActionCastAbility", new Dictionary<string, object> { ["ability"] = (int)AbilityCode.SeerTrueSign, ["targetIndex1"] = -1, ["targetIndex2"] = 3 });
        // No number here names an ability or a seat, long.MinValue doesn't even fit an int, and
        // the second target is text.
        await rogue.Send("ActionCastAbility", new Dictionary<string, object> { ["ability"] = int.MinValue, ["targetIndex1"] = long.MinValue, ["targetIndex2"] = "x" });

        // The other player's stages prove that the match has moved on past stage 3 after the junk;
        // a quiet log alone wouldn't show that.
        await other.Until(() => other.Stages.Contains(5) || other.Stages.Contains(8));
        Assert.DoesNotContain(service.Log, line => line.Text.Contains("failed"));
    }

    [Fact]
    public async Task Nobody_waits_twice_for_the_same_match()
    {
        await using var service = await TestService.Start();
        service.Register("P1");
        var ticket = service.Matches.Search("P1", "TextMatch", false, []);
        var sockets = Enumerable.Range(0, 12).Select(_ => new SocketIO(new Uri((string)ticket!["socket"]!["host"]! + "/events/mmk"), new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            Reconnection = false,
            ExtraHeaders = new Dictionary<string, string> { ["Authorization"] = (string)ticket["socket"]!["jwt"]! },
        })).ToArray();
        // Several sockets may hear of the match, so the handlers use TrySetResult: the first
        // answer counts, where SetResult would throw at the second.
        var found = new TaskCompletionSource<JsonNode>();
        foreach (var socket in sockets)
        {
            socket.On("MatchFoundMessage", message =>
            {
                // A Socket.IO event arrives as an array with its name at 0 and its payload at 1.
                found.TrySetResult(JsonNode.Parse(message.RawText)![1]!["data"]!);
                return Task.CompletedTask;
            });
            try
            {
                await socket.ConnectAsync();
            }
            catch (SocketIOClient.Exceptions.ConnectionException)
            {
                // the match has begun already, and the ticket opens nothing any more
                break;
            }
        }

        var players = (await found.Task.WaitAsync(TimeSpan.FromSeconds(20)))["matchInstance"]!["dictPlayer"]!.AsObject();
        // The players are keyed by their id, so a P1 who held two of the eight seats would leave
        // fewer than 8 entries.
        Assert.Equal(8, players.Count);
        Array.ForEach(sockets, socket => socket.Dispose());
    }

    [Fact]
    public void Who_has_left_a_match_gets_no_second_seat_in_it()
    {
        var options = new ServiceOptions();
        var regulars = new Regulars(options).Invite(7, new Random(1)).ToArray();
        PlayerCard Card(string id) => new(id, id, 1, 0, 0, "EN", "", "", "", "Male");
        Participant[] people = [new(Card("P0")), .. regulars.Select(regular => new Participant(regular.Card, regular))];
        RoleCode[] cards = [.. Enumerable.Repeat(RoleCode.Villager, 6), RoleCode.Zazovuda, RoleCode.Zazovuda];
        var match = new Match(new MatchPlan("m", "TextMatch", people, cards, new Tempo(Quick: true, Text: true), new Phrasebook(options.DataFolder, "en"), Ear.Of(options.DataFolder)), new Random(1));
        match.Open();
        match.Ready(match.Seats[0]);
        // No real time passes: each turn runs the agenda up to its next appointment. An empty
        // agenda would throw here instead of looping for ever.
        while (match.Referee.Stage != Stage.Night)
            match.Agenda.RunUntil(match.Agenda.Next!.Value);
        match.Leave(match.Seats[0]);
        Assert.True(match.HasRoomForHero);
        // The free seat is refused to P0 because he had it before; P1 gets it right after, so the
        // room itself was not the reason.
        Assert.Null(match.TakeSeat(Card("P0")));
        Assert.NotNull(match.TakeSeat(Card("P1")));
    }

    [Fact]
    public async Task Only_what_somebody_has_flies_and_only_once()
    {
        await using var service = await Village.Start();
        var (mira, nora) = (await service.Player("Mira"), await service.Player("Nora"));
        var desk = (IPlayers)service.Parts.GetService(typeof(IPlayers))!;
        var tomatoes = (await mira.Bag()).GetValueOrDefault("tomato");
        service.Give(mira, "tomato", 1);
        service.Give(mira, "GM", 1000);
        Assert.False(desk.Throw(mira.Id, nora.Id, "the jailer is seat 7", 1));
        Assert.False(desk.Throw(mira.Id, nora.Id, "tomato", 9999));
        // With 3 tomatoes in the bag and 1 given, this throws 4 times and the next throw fails. It
        // also shows that the refused throw of 9999 took nothing away.
        for (var left = tomatoes + 1; left > 0; left--)
            Assert.True(desk.Throw(mira.Id, nora.Id, "tomato", 1));
        Assert.False(desk.Throw(mira.Id, nora.Id, "tomato", 1));
        var store = (Store)service.Parts.GetService(typeof(Store))!;
        var deeds = store.Run(() => store.Find<Player>(mira.Id)!.Deeds);
        // Both counters stand at the number of throws that succeeded; the refused ones are not
        // counted.
        Assert.Equal((tomatoes + 1, tomatoes + 1), (deeds["ThrowWeapon"], deeds["ThrowTomato"]));
        Assert.False(desk.Throw(mira.Id, nora.Id, "SmallBox", 1));
        var box = new { ItemID = "SmallBox", Message = "", PlayFabId = nora.Id, SenderName = "", Type = "SMALL_BOX" };
        Assert.Equal("LEVER_MINIMUM_SEND_GIFT", await mira.Refused("v1/api/pf/inventory/send-gift", box));
        service.LetGrow(mira);
        await mira.Post("v1/api/pf/inventory/send-gift", box);
        // One gift sent allows one throw of the box, so the second attempt fails.
        Assert.True(desk.Throw(mira.Id, nora.Id, "SmallBox", 1));
        Assert.False(desk.Throw(mira.Id, nora.Id, "SmallBox", 1));
    }
}
