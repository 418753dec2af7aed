/*
 * Runs a service host inside the test process and serves as its IPlayers, so that a test can find
 * a match over a socket and then read what the service did with its players. Start builds the
 * instance, registers it with the host and fills the host field; Address, Matches and Villagers go
 * through that field and need Start first. The host calls Pay, Stake, Tell and the others, which
 * write to concurrent queues, because those calls may come from other threads than the test's.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;
using SocketIOClient;

namespace Duskhollow.LocalService.Tests;

/// <summary>A service with a players' book of its own, and players who find their way into a match with nothing but the two client packages.</summary>
internal sealed class TestService : IPlayers, IAsyncDisposable
{
    private readonly ConcurrentDictionary<string, PlayerCard> cards = new();
    private ServiceHost host = null!;

    public ConcurrentQueue<ServiceLine> Log { get; } = new();

    public ConcurrentQueue<(string PlayerId, MatchOutcome Outcome)> Paid { get; } = new();

    public ConcurrentQueue<string> Told { get; } = new();

    public ConcurrentQueue<(string PlayerId, LateReward Reward)> Late { get; } = new();

    /// <summary>Gold that was put aside for matches, and what became of it.</summary>
    public ConcurrentQueue<(string PlayerId, int Gold)> Staked { get; } = new();

    public ConcurrentQueue<(string PlayerId, bool IsPaid)> Settled { get; } = new();

    /// <summary>Nothing can be written down.</summary>
    public bool IsDiskFull { get; set; }

    public string Address => host.Address;

    public MatchService Matches => host.Services.GetRequiredService<MatchService>();

    public Villagers Villagers => host.Services.GetRequiredService<Villagers>();

    public static async Task<TestService> Start(ServiceOptions? options = null)
    {
        // The instance has to exist before the host, since both the log and the IPlayers
        // registration point to it. Its host field stays null until startup has finished.
        var service = new TestService();
        // Pace and Log are replaced even when the caller brings options of his own; the seed of 7
        // counts only when he brings none.
        service.host = await ServiceHost.Start((options ?? new ServiceOptions { Seed = 7 }) with { Pace = MatchPace.Quick, Log = service.Log.Enqueue }, parts =>
        {
            parts.AddSingleton<IPlayers>(service);
            // Lobbies is added only when no registration has it as its implementation, so the
            // namespace isn't registered twice.
            if (parts.All(part => part.ImplementationType != typeof(Lobbies)))
                parts.AddSingleton<SocketNamespace, Lobbies>();
        });
        return service;
    }

    /// <summary>Searches for a match and returns the record of the one that was found.</summary>
    public async Task<JsonObject> FindMatch(string playerId, string mode = "TextMatch", Action<SocketIO>? whileWaiting = null, bool hero = false, bool onlyExperts = false, params string[] friends)
    {
        Register([playerId, .. friends]);
        var ticket = Matches.Search(playerId, mode, hero, friends, onlyExperts);
        using var socket = new SocketIO(new Uri((string)ticket!["socket"]!["host"]! + "/events/mmk"), new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            Reconnection = false,
            ExtraHeaders = new Dictionary<string, string> { ["Authorization"] = (string)ticket["socket"]!["jwt"]! },
        });
        var found = new TaskCompletionSource<JsonObject>();
        // The handler is attached before connecting, so a match that is found at once can't be
        // missed. The message is an array, and the data is in its second element.
        socket.On("MatchFoundMessage", message =>
        {
            found.TrySetResult(JsonNode.Parse(message.RawText)![1]!["data"]!.AsObject());
            return Task.CompletedTask;
        });
        whileWaiting?.Invoke(socket);
        await socket.ConnectAsync();
        return await found.Task.WaitAsync(TimeSpan.FromSeconds(20));
    }

    /// <summary>Makes players known who have been here for a while.</summary>
    public void Register(params string[] playerIds)
    {
        // TryAdd keeps a card that is already known, so registering the same id again changes
        // nothing.
        foreach (var id in playerIds)
            cards.TryAdd(id, new PlayerCard(id, "Player " + id, 8, 0, 0, "EN", "avatar_1", "frame_default", "", "Male") { Matches = 50 });
    }

    public PlayerCard? Find(string playerId) => cards.GetValueOrDefault(playerId);

    public string? FromAccessToken(string? token) => null;

    public MatchPay Pay(string playerId, MatchOutcome outcome)
    {
        // The check stands before the queue, so a payment that throws leaves no entry in Paid.
        NeedRoom();
        Paid.Enqueue((playerId, outcome));
        return new MatchPay(outcome.Won ? 60 : 40, 100, 5, 2);
    }

    public void ToldOfLoss(string playerId) => Told.Enqueue(playerId);

    public void Tell(string playerId, LateReward reward)
    {
        NeedRoom();
        Late.Enqueue((playerId, reward));
    }

    public bool Stake(string playerId, int gold)
    {
        Staked.Enqueue((playerId, gold));
        return true;
    }

    public void EndStake(string playerId, int gold, bool matchCame) => Settled.Enqueue((playerId, matchCame));

    public void GiveStakesBack()
    {
    }

    public bool Throw(string playerId, string targetId, string itemId, int quantity) => itemId == "egg";

    public async ValueTask DisposeAsync() => await host.DisposeAsync();

    private void NeedRoom()
    {
        if (IsDiskFull)
            throw new IOException("No space left on device");
    }
}
