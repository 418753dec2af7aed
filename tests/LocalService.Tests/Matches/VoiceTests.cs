/*
 * Tests voice routing in a match from two sides. Four tests start a real service and connect plain
 * WebSockets to it: Enter opens the line with the token from a match reply, Join waits until a
 * channel is confirmed, and Speak and Hear send and read binary voice messages. The talking limit
 * is tested on a Match alone, whose agenda is moved by hand, so no real time passes. Silence is
 * mostly proved by order: forbidden words go out first, and the listener's first voice message
 * must be the permitted one.
 */
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService.Tests;

/// <summary>Who hears whom in a match with voices.</summary>
public sealed class VoiceTests
{
    private const int Villager = 16;
    private const int Zazovuda = 2;

    [Fact]
    public async Task A_voice_reaches_only_those_whom_the_match_lets_hear_it()
    {
        await using var service = await TestService.Start(new ServiceOptions { Seed = 7, QuickStage = 3, Deck = [Villager, Zazovuda, Villager, Villager, Villager, Villager, Villager, Villager] });
        var found = await service.FindMatch("P1", "QuickMatch", friends: "P2");
        await using var first = await TestPlayer.Enter(found);
        await using var second = await TestPlayer.Enter(service.Matches.Running("P2")!);
        using var speaker = await Enter(found);
        using var hearer = await Enter(service.Matches.Running("P2")!);
        var village = "Public-" + (string)found["matchInstance"]!["Id"]!;
        await Join(speaker, village);
        await Join(hearer, village);

        foreach (var player in (TestPlayer[])[first, second])
        {
            await player.Fetch(0, 20);
            await player.Send("InfoReady", 0);
        }

        // at night a villager is alone, whatever channel the program has joined
        await first.Until(() => first.Stages.Contains(3));
        // Nothing is awaited for these words. Hear below returns the first voice message that
        // arrives, so had the night words been passed on they would come out ahead of "by day" and
        // the comparison would fail.
        await Speak(speaker, village, "at night");
        await first.Until(() => first.Stages.Contains(5));
        await Speak(speaker, village, "by day");
        Assert.Equal((village, "P1", "by day"), await Hear(hearer));
    }

    /// <summary>The microphone of the game closes after seven seconds. One that stays open is heard no longer than that, whatever it sends.</summary>
    [Fact]
    public void Nobody_talks_on_and_on_before_the_match_is_over()
    {
        var options = new ServiceOptions();
        Participant[] people = [.. "ABCDE".Select(letter => new Participant(new PlayerCard($"{letter}", $"{letter}", 1, 0, 0, "EN", "", "", "", "Male")))];
        RoleCode[] cards = [RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Villager, RoleCode.Zazovuda];
        var match = new Match(new MatchPlan("m", "QuickMatch", people, cards, new Tempo(Quick: false, Text: false), new Phrasebook(options.DataFolder, "en"), Ear.Of(options.DataFolder)), new Random(1));
        match.Open();
        Until(Stage.Day);
        var seat = match.Seats[0];

        // The tuple runs left to right without a pause between. Of the 1000 tries in twenty
        // seconds 375 are heard, and 375 / 50 = 7.5; the further second of unbroken sending is not
        // heard at all.
        Assert.Equal((7.5, 0), (Talk(20), Talk(1)));
        Wait(3);
        // Three silent seconds give him the microphone back, so all 100 tries of the next two
        // seconds are heard.
        Assert.Equal(2, Talk(2));
        // Counts turns at the microphone, not messages: more than a thousand tries so far make two
        // uses.
        Assert.Equal(2, seat.Deeds["UseMic"]);
        match.Leave(match.Seats[4]);
        Until(Stage.End);
        // Once the match has ended the limit is gone, and twenty unbroken seconds are heard in
        // full.
        Assert.Equal(20, Talk(20));

        // for how many of the seconds he is heard
        double Talk(int seconds) => Enumerable.Range(0, seconds * 50).Count(_ =>
        {
            // Time has to move before each try, or all the tries would fall on one moment and the
            // limit could not run out. Fifty steps of 0.02 make one second of the agenda.
            Wait(0.02);
            return match.Speak(seat, VoiceChannel.Public).Count > 0;
        }) / 50.0;

        void Wait(double seconds) => match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromSeconds(seconds));

        // Jumps from one agenda entry to the next until the stage is reached. If the agenda runs
        // empty first, reading the value of Next throws, so a stuck match fails the test instead
        // of looping forever.
        void Until(Stage stage)
        {
            while (match.Referee.Stage != stage)
                match.Agenda.RunUntil(match.Agenda.Next!.Value);
        }
    }

    [Fact]
    public async Task A_party_talks_among_itself_while_it_watches()
    {
        await using var service = await TestService.Start();
        var found = await service.FindMatch("P1", "TextMatch", friends: "P2");
        service.Register("F1", "F2");
        using var host = await Enter(service.Matches.Watch("P1", "P1")!);
        using var friend = await Enter(service.Matches.Watch("P1", "F1")!);
        using var another = await Enter(service.Matches.Watch("P1", "F2")!);
        using var rival = await Enter(service.Matches.Running("P2")!);
        const string party = "pwf-P1";
        foreach (var member in (ClientWebSocket[])[host, friend, another])
            await Join(member, party);

        // a player of the same match finds no way into it; his own party's room answers at once
        await rival.SendAsync(Encoding.UTF8.GetBytes($$"""{"join":"{{party}}"}"""), WebSocketMessageType.Text, true, default);
        await Join(rival, "pwf-P2");
        await Speak(rival, party, "let me in");
        await Speak(friend, "Public-" + (string)found["matchInstance"]!["Id"]!, "a friend has no voice in the match");
        await Speak(friend, party, "look left");
        Assert.Equal((party, "F1", "look left"), await Hear(host));
        Assert.Equal((party, "F1", "look left"), await Hear(another));
        await Speak(host, party, "thanks");
        // The friend's first voice message is the host's, which also shows that his own "look
        // left" was not sent back to him.
        Assert.Equal((party, "P1", "thanks"), await Hear(friend));
    }

    /// <summary>His old line is dead, and the service hasn't noticed.</summary>
    [Fact]
    public async Task Whoever_comes_again_is_there_once_and_stays()
    {
        await using var service = await TestService.Start();
        var found = await service.FindMatch("P1", "QuickMatch", friends: "P2");
        var village = "Public-" + (string)found["matchInstance"]!["Id"]!;
        using var other = await Enter(service.Matches.Running("P2")!);
        await Join(other, village);
        using (var old = await Enter(found))
        {
            await Join(old, village);
            using var next = await Enter(found);
            await Join(next, village);
            old.Abort();
            // Read only now, since the messages wait in the other player's socket. "left" has to
            // stand between the two "entered", or P1 would be in the channel twice.
            string[] seen = [await News(), await News(), await News()];
            Assert.Equal(["entered", "left", "entered"], seen);
        }

        // Gives the first property name of the next message about P1, skipping those about other
        // members and those that carry "talks".
        async Task<string> News()
        {
            var buffer = new byte[1000];
            using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(30));
            while (true)
                if (JsonNode.Parse(Encoding.UTF8.GetString(buffer, 0, (await other.ReceiveAsync(buffer, patience.Token)).Count)) is JsonObject news && (string?)news["member"] == "P1" && news["talks"] is null)
                    return news.First().Key;
        }
    }

    [Fact]
    public async Task Nobody_listens_without_a_seat()
    {
        await using var service = await TestService.Start();
        var found = await service.FindMatch("P1", "QuickMatch");
        // Only the token is changed and the address stays valid, so the failed connection comes
        // from the token being refused.
        found["vivoxToken"]!["loginToken"] = "guessed";
        await Assert.ThrowsAsync<WebSocketException>(() => Enter(found));
    }

    private static async Task<ClientWebSocket> Enter(JsonObject found)
    {
        var token = found["vivoxToken"]!;
        var socket = new ClientWebSocket();
        // Replacing "http" with "ws" serves both schemes, as "https" becomes "wss". The caller
        // owns the returned socket and disposes it.
        await socket.ConnectAsync(new Uri(((string)token["apiEndPoint"]!).Replace("http", "ws") + "?accessToken=" + (string)token["loginToken"]!), default);
        return socket;
    }

    /// <summary>
    /// Returns only after the service confirms this channel, so words spoken afterwards can't
    /// overtake the joining. Whatever else arrives meanwhile is read and dropped, voices included.
    /// Without a confirmation in thirty seconds the receive is cancelled and throws.
    /// </summary>
    private static async Task Join(ClientWebSocket socket, string channel)
    {
        await socket.SendAsync(Encoding.UTF8.GetBytes($$"""{"join":"{{channel}}"}"""), WebSocketMessageType.Text, true, default);
        var buffer = new byte[1000];
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        while (!Encoding.UTF8.GetString(buffer, 0, (await socket.ReceiveAsync(buffer, patience.Token)).Count).Contains($"\"joined\":\"{channel}\""))
        {
            // others come and go
        }
    }

    /// <summary>
    /// One length byte, the channel, then the words: "pwf-P1" is sent as 6, its six letters and the
    /// text. The length counts characters, so the channel must be ASCII and at most 255 long. The
    /// speaker isn't named here; the message that Hear reads does name him.
    /// </summary>
    private static Task Speak(ClientWebSocket socket, string channel, string words) =>
        socket.SendAsync((byte[])[(byte)channel.Length, .. Encoding.UTF8.GetBytes(channel + words)], WebSocketMessageType.Binary, true, default);

    private static async Task<(string Channel, string Speaker, string Words)> Hear(ClientWebSocket socket)
    {
        var buffer = new byte[1000];
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(30));
        while (true)
        {
            var got = await socket.ReceiveAsync(buffer, patience.Token);
            if (got.MessageType != WebSocketMessageType.Binary)
                continue;
            // Two length-prefixed names come before the words. For "pwf-P1", "F1" and "look left",
            // the first byte is 6, so name is 7; the byte there is 2, so id is 10, where the words
            // begin, and 19 - 10 leaves their nine bytes.
            var name = 1 + buffer[0];
            var id = name + 1 + buffer[name];
            return (Encoding.UTF8.GetString(buffer, 1, buffer[0]), Encoding.UTF8.GetString(buffer, name + 1, buffer[name]), Encoding.UTF8.GetString(buffer, id, got.Count - id));
        }
    }
}
