namespace Duskhollow.LocalService.Tests;

/// <summary>A whole match over real connections.</summary>
public sealed class MatchTests
{
    [Fact]
    public async Task A_text_match_goes_from_the_search_to_the_reward()
    {
        await using var service = await TestService.Start();
        var gathered = new List<int>();
        var found = await service.FindMatch("P1", whileWaiting: socket => socket.On("MatchUpdateMessage", message =>
        {
            gathered.Add(System.Text.Json.Nodes.JsonNode.Parse(message.RawText)![1]!["data"]!.AsArray().Count);
            return Task.CompletedTask;
        }));

        // one after the other; on a busy machine the first ones are there before the line is, and who comes just then is told twice
        int[] steps = [.. gathered.Distinct()];
        Assert.Equal(Enumerable.Range(9 - steps.Length, steps.Length), steps);
        Assert.InRange(steps.Length, 5, 8);

        // whoever sits there can be found as being there
        var others = found["matchInstance"]!["dictPlayer"]!.AsObject().Select(static player => player.Key).Where(static id => id != "P1");
        Assert.All(others, id => Assert.InRange(DateTimeOffset.UtcNow - service.Villagers.LastSeen(id), TimeSpan.FromSeconds(-1), TimeSpan.FromMinutes(3)));

        await using var player = await TestPlayer.Enter(found);
        await player.Fetch(0, 20);
        await player.Send("InfoReady", 0);
        await player.Until(() => player.Count("MatchRewardMessage") == 1, seconds: 60);

        Assert.Equal([2, 3, 4, 5, 6, 7], player.Stages.Take(6));
        Assert.Equal(8, player.Stages[^1]);
        var reward = player.On("MatchRewardMessage").Single();
        Assert.Equal(((byte)5, (byte)2), (reward["rank_point"], reward["trophy"]));
        Assert.Equal((string?)found["matchInstance"]!["Id"], reward["matchId"]);
        Assert.Single(service.Paid);
        Assert.Null(service.Matches.Running("P1"));

        // it is written when everybody has heard of his reward
        await player.Until(() => service.Matches.History((string)found["matchInstance"]!["Id"]!) is { Count: > 0 }, seconds: 10);
        Assert.DoesNotContain(service.Log, line => line.Unknown);
    }
}
