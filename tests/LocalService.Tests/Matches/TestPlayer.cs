/*
 * Stands in for a game client: it joins a match over SignalR with the address and token from the
 * found match and keeps every packet for the tests to look at. Enter connects, the hub's handlers
 * pass each envelope to Take, and Take stores it and wakes those waiting in Until whose condition
 * is now met. On, Private, Stages and Count search the stored packets. After Cut, Connect can be
 * called again; the packets kept so far remain, so a test can compare what came before and after.
 */
using System.Text.Json.Nodes;
using MessagePack;
using MessagePack.Resolvers;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>A plain hub client that keeps what it is told, as maps and lists, and can lose its connection.</summary>
internal sealed class TestPlayer : IAsyncDisposable
{
    /// <summary>
    /// Connect sets up a handler for each of these names, and a message by another name is not
    /// stored. Fetch needs "FetchPacketSentToMeResponse" to be among them.
    /// </summary>
    private static readonly string[] Channels =
    [
        "UpdatePublicData", "UpdatePrivateData", "UpdateZazovudaData", "UpdateHellData", "UpdateJailData", "UpdateBedData", "UpdateCupidData", "UpdateVampireData",
        "UpdateLittleGirlData", "UpdateBomberData", "UpdateReaperData", "SeerTrueSignResult", "SeerTrueSenseResult", "DetectiveInvestigateResult", "InspectorInvestigateResult",
        "BeastTamerCastResult", "VillagerInvestigateZazovudaShamanTarget", "SantaClausSendGift", "ActionShowEmoji", "ActionSendMessage", "ActionThrowStuff",
        "MatchRewardMessage", "ServerSendMessage", "Pong", "HeroJoining", "FetchPacketSentToMeResponse",
    ];

    private readonly JsonObject found;
    /// <summary>
    /// Guards the packets and the waiting list together. The same thread may enter it again, which
    /// is needed because conditions run inside it and read Packets, which takes it too.
    /// </summary>
    private readonly Lock gate = new();
    private readonly List<(int Id, string Channel, object? Packet)> packets = [];
    private readonly List<(Func<bool> Until, TaskCompletionSource Done)> waiting = [];
    private readonly TaskCompletionSource closed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    /// <summary>
    /// Like the one above, it can be completed once and isn't renewed by Connect, so the first
    /// reason stays.
    /// </summary>
    private readonly TaskCompletionSource<int> sentHome = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private HubConnection hub = null!;

    private TestPlayer(JsonObject found) => this.found = found;

    public static async Task<TestPlayer> Enter(JsonObject found)
    {
        var player = new TestPlayer(found);
        await player.Connect();
        return player;
    }

    /// <summary>Why the service sends the player home: 1 when the match is over, 2 when it was lost.</summary>
    public Task<int> SentHome => sentHome.Task;

    /// <summary>Ends when the service closes the connection.</summary>
    public Task Closed => closed.Task;

    /// <summary>All packets so far, in the order of arrival.</summary>
    public IReadOnlyList<(int Id, string Channel, object? Packet)> Packets
    {
        get
        {
            lock (gate)
            {
                // Hands out a copy, so that a test can go through it while new packets arrive.
                return [.. packets];
            }
        }
    }

    /// <param name="deeds">Which program it is, and the number of its next deed.</param>
    public async Task Connect(string? deeds = null)
    {
        // The contractless resolver lets envelopes be read as plain maps and lists, without the
        // service's own types.
        var builder = new HubConnectionBuilder()
            .WithUrl($"{found["hostUrl"]}?accessToken={found["accessToken"]}", http =>
            {
                http.Transports = Microsoft.AspNetCore.Http.Connections.HttpTransportType.WebSockets;
                if (deeds is not null)
                    http.Headers["x-vlm-deeds"] = deeds;
            })
            .AddMessagePackProtocol(protocol => protocol.SerializerOptions = MessagePackSerializerOptions.Standard.WithResolver(ContractlessStandardResolver.Instance));
        hub = builder.Build();
        // The handlers are set up before StartAsync, else packets sent right after connecting
        // could be lost.
        foreach (var channel in Channels)
            hub.On<Dictionary<object, object?>>(channel, envelope => Take(channel, envelope));
        hub.On<int>("BeforeDestroy", reason => sentHome.TrySetResult(reason));
        hub.Closed += _ =>
        {
            closed.TrySetResult();
            return Task.CompletedTask;
        };
        await hub.StartAsync();
    }

    /// <summary>Cuts the connection without a word.</summary>
    public async Task Cut() => await hub.DisposeAsync();

    public Task Send(string operation, int data) => hub.SendAsync("OnPacketInt", operation, data);

    public Task Send(string operation, Dictionary<string, object> data) => hub.SendAsync("OnPacketDict", operation, data);

    /// <summary>Asks for everything above a packet, page by page, and returns the pages' packets.</summary>
    public async Task<List<int>> Fetch(int after, int size)
    {
        var ids = new List<int>();
        while (true)
        {
            // Counts the answers before asking, so that the wait below ends with the new page and
            // not with an older one.
            var pages = Count("FetchPacketSentToMeResponse");
            await Send("FetchPacketSentToMe", new Dictionary<string, object> { ["lastReceivedPacketId"] = after, ["fetchSize"] = size });
            await Until(() => Count("FetchPacketSentToMeResponse") > pages);
            var page = (object[])Packets.Last(packet => packet.Channel == "FetchPacketSentToMeResponse").Packet!;
            ids.AddRange(page.Select(packet => Convert.ToInt32(((Dictionary<object, object?>)packet)["packetId"], null)));
            // A page that isn't full is the last. With 100 packets and a size of 50 there are
            // three requests, the third one empty. The size must be at least 1, as the next round
            // starts from the last number received.
            if (page.Length < size)
                return ids;
            after = ids[^1];
        }
    }

    public int Count(string channel) => Packets.Count(packet => packet.Channel == channel);

    /// <summary>The packets of one channel, as maps.</summary>
    public IEnumerable<Dictionary<object, object?>> On(string channel) => Packets.Where(packet => packet.Channel == channel).Select(packet => packet.Packet).OfType<Dictionary<object, object?>>();

    /// <summary>The newest of the player's own values with this number, whether it was told or fetched; 0 when none has come yet.</summary>
    public int Private(int key) => Fetched("UpdatePrivateData").Concat(On("UpdatePrivateData")).Select(packet => packet.GetValueOrDefault("playerData")).OfType<Dictionary<object, object?>>()
        .SelectMany(row => row).Where(value => Convert.ToInt32(value.Key, null) == key).Select(value => Convert.ToInt32(value.Value, null)).LastOrDefault();

    /// <summary>
    /// Takes the packets of one channel out of the fetched pages, where each is wrapped with its
    /// number and channel. Private puts these before the told ones and takes the last value, so a
    /// told value goes before a fetched one. Equals compares the text; == on an object would
    /// compare references.
    /// </summary>
    private IEnumerable<Dictionary<object, object?>> Fetched(string channel) => Packets.Where(static packet => packet.Channel == "FetchPacketSentToMeResponse").SelectMany(static packet => (object[])packet.Packet!)
        .Cast<Dictionary<object, object?>>().Where(packet => channel.Equals(packet["targetChannel"])).Select(static packet => packet["packet"]).OfType<Dictionary<object, object?>>();

    /// <summary>The stages that have begun, in their order.</summary>
    public int[] Stages => [.. On("UpdatePublicData").Select(packet => packet.GetValueOrDefault("timeData")).OfType<Dictionary<object, object?>>().Select(time => Convert.ToInt32(time["stage"], null))];

    /// <summary>Waits until what has arrived fulfils a condition.</summary>
    public Task Until(Func<bool> condition, int seconds = 60)
    {
        // The condition is checked and put on the list under one lock, so no packet can slip in
        // between and leave the wait hanging.
        lock (gate)
        {
            if (condition())
                return Task.CompletedTask;
            // Take completes this while it holds the lock. Without the option, the waiting test
            // could go on right there, inside the lock and on the hub's thread.
            var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waiting.Add((condition, done));
            // Throws a TimeoutException when the condition isn't met in time, so a test fails
            // instead of hanging.
            return done.Task.WaitAsync(TimeSpan.FromSeconds(seconds));
        }
    }

    public async ValueTask DisposeAsync() => await hub.DisposeAsync();

    private void Take(string channel, Dictionary<object, object?> envelope)
    {
        lock (gate)
        {
            Assert.Equal(["packetId", "targetChannel", "packet"], envelope.Keys);
            Assert.Equal(channel, envelope["targetChannel"]);
            packets.Add((Convert.ToInt32(envelope["packetId"], null), channel, envelope["packet"]));
            // Runs after the packet is stored, so conditions see it. ToArray is needed because the
            // loop takes entries out of the list it would otherwise be reading.
            foreach (var wait in waiting.Where(wait => wait.Until()).ToArray())
            {
                waiting.Remove(wait);
                wait.Done.TrySetResult();
            }
        }
    }
}
