/*
 * Runs the socket server in a real web host on a local port and talks to it from outside. A small
 * echo namespace stands in for the game's events: it admits one token as player P1, repeats what
 * is said and records who left. Most checks go through the SocketIO client, while raw web sockets
 * are used for what that client wouldn't do, such as never reading or sending broken frames. The
 * log queue collects the service's lines, so tests can also tell whether something was recorded as
 * unknown. Connection limits are checked on OpenLines alone, without the network.
 */
using System.Collections.Concurrent;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;
using SocketIOClient;

namespace Duskhollow.LocalService.Tests;

/// <summary>The game's own socket package against the service's socket server.</summary>
public sealed class SocketServerTests : IAsyncLifetime
{
    private readonly ConcurrentQueue<ServiceLine> log = new();
    private readonly EchoNamespace echo = new();
    private WebApplication app = null!;
    private string address = "";

    private sealed class EchoNamespace() : SocketNamespace("/events/echo")
    {
        /// <summary>
        /// Completes with the player's id at the first departure; TrySetResult below ignores later
        /// ones.
        /// </summary>
        public TaskCompletionSource<string> LeftBy { get; } = new();

        /// <summary>
        /// The list names the fields the event accepts, and a request with any other is not
        /// answered with 200. The said event is sent before the acknowledgement is returned, also
        /// when the wish is to be refused.
        /// </summary>
        public void Register() => On("say", ["text", "wish"], (client, data) =>
        {
            client.Send("said", new JsonObject { ["text"] = data.Text("text"), ["who"] = client.PlayerId, ["room"] = client.Query("room") });
            return data.Text("wish") == "refuse" ? SocketAnswer.Refuse("NO") : SocketAnswer.Ok(new JsonObject { ["length"] = data.Text("text").Length });
        });

        /// <summary>
        /// The returned id becomes the client's PlayerId; null turns the connection away.
        /// </summary>
        protected internal override string? Admit(SocketClient client) => client.Token == "secret" ? "P1" : null;

        protected internal override void Left(SocketClient client) => LeftBy.TrySetResult(client.PlayerId);
    }

    public async ValueTask InitializeAsync()
    {
        echo.Register();
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        // Port 0 lets the system pick a free one. The real address is therefore known only after
        // the start, when it is read from Urls.
        builder.WebHost.UseUrls("http://127.0.0.1:0");
        builder.Services.AddSingleton(new ServiceOptions { Log = log.Enqueue });
        builder.Services.AddSingleton<SocketNamespace>(echo);
        // A short interval lets a test see several pings in well under a second.
        builder.Services.AddSingleton(services => new SocketServer(services.GetServices<SocketNamespace>(), services.GetRequiredService<ServiceOptions>())
        {
            PingInterval = TimeSpan.FromMilliseconds(100),
        });
        app = builder.Build();
        app.UseWebSockets();
        app.MapSockets();
        await app.StartAsync();
        address = app.Urls.Single();
    }

    public async ValueTask DisposeAsync() => await app.DisposeAsync();

    [Fact]
    public async Task Events_and_acknowledgements_go_both_ways_past_several_pings()
    {
        using var client = Client("secret");
        var said = new BlockingCollection<string>();
        // Runs on the client's side whenever the event arrives. The blocking collection lets the
        // test wait for it with Take.
        client.On("said", message => { said.Add(message.RawText); return Task.CompletedTask; });
        var pings = 0;
        var pinged = new TaskCompletionSource();
        client.OnPing += (_, _) =>
        {
            // Compares with exactly 3, because SetResult would throw if a later ping called it
            // again.
            if (++pings == 3)
                pinged.SetResult();
        };
        await client.ConnectAsync();

        var answer = await Ask(client, "say", new { text = "Chào, ก็ \"x\" 🌙" });
        Assert.Equal(200, answer["status"]!.GetValue<int>());
        // Length counts UTF-16 units: the moon takes two and the Thai letter with its mark another
        // two, which makes 15 in all. A text damaged on the way would give another number.
        Assert.Equal(15, answer["data"]!["length"]!.GetValue<int>());
        // P1 comes from Admit and 7 from the query that Client sends along, so both have reached
        // the handler.
        Assert.Contains("\"who\":\"P1\",\"room\":\"7\"", said.Take());
        Assert.Equal("NO", (await Ask(client, "say", new { wish = "refuse" }))["msg"]!.GetValue<string>());

        await pinged.Task.WaitAsync(TimeSpan.FromSeconds(10));
        Assert.True(client.Connected);
        Assert.Empty(log);

        await client.DisconnectAsync();
        Assert.Equal("P1", await echo.LeftBy.Task);
    }

    [Fact]
    public async Task Strangers_and_unknown_events_are_refused()
    {
        using var stranger = Client("guess");
        var refused = new TaskCompletionSource<string>();
        stranger.OnError += (_, message) => refused.TrySetResult(message);
        // The refusal is reported through OnError, so that is awaited and not the connect task.
        _ = stranger.ConnectAsync();
        Assert.Contains("Unauthorized", await refused.Task);

        using var client = Client("secret");
        await client.ConnectAsync();
        Assert.NotEqual(200, (await Ask(client, "shout", new { }))["status"]!.GetValue<int>());
        // The event is known but the field who is not, so a client can't slip in another player's
        // id. Together with the unknown event this makes two unknown lines in the log.
        Assert.NotEqual(200, (await Ask(client, "say", new { text = "x", who = "P2" }))["status"]!.GetValue<int>());
        Assert.Equal(2, log.Count(line => line.Unknown));
    }

    /// <summary>What waits for somebody who doesn't read would fill the service's memory.</summary>
    [Fact]
    public async Task Whoever_doesnt_read_loses_his_connection()
    {
        // A raw socket, because the SocketIO client would read by itself. This test never calls
        // ReceiveAsync.
        using var socket = new ClientWebSocket();
        socket.Options.SetRequestHeader("Authorization", "secret");
        await socket.ConnectAsync(new Uri(address.Replace("http", "ws") + "/socket.io/?EIO=4&transport=websocket"), TestContext.Current.CancellationToken);
        await socket.SendAsync(Encoding.UTF8.GetBytes("40/events/echo,"), WebSocketMessageType.Text, true, TestContext.Current.CancellationToken);
        // Sending returns before the server has handled the join, and messages sent to P1 before
        // that would not reach this connection.
        await Village.Until(() => Task.FromResult(echo.IsOnline("P1")));
        // 3000 packets of 10,000 characters are about 30 MB, meant to be more than the server will
        // hold for one connection.
        for (var packet = 0; packet < 3000; packet++)
            echo.Send("P1", "said", new string('x', 10_000));
        await echo.LeftBy.Task.WaitAsync(TimeSpan.FromSeconds(10), TestContext.Current.CancellationToken);
    }

    [Fact]
    public void Of_too_many_connections_of_one_player_the_oldest_ends()
    {
        var (lines, closed) = (new OpenLines(), new HashSet<int>());
        for (var line = 0; line < 50; line++)
        {
            // A for loop's variable is shared by all its closures. Without this copy every
            // callback would report the final value, 50.
            var number = line;
            lines.Add(line == 0 ? "P2" : "P1", () => closed.Add(number));
        }

        Assert.Equal(Enumerable.Range(1, closed.Count), closed.Order());
        // P1 opens 49 lines, so between 9 and 39 of them remain. The exact limit is left open.
        Assert.InRange(closed.Count, 10, 40);
    }

    /// <summary>
    /// Among the frames are a message without a packet, broken or wrongly shaped JSON, a binary
    /// event whose attachment never follows, an acknowledgement nobody asked for and an id too
    /// large for 64 bits. Each must leave the connection usable and one unknown line in the log.
    /// </summary>
    [Theory]
    [InlineData("4")]
    [InlineData("42/events/echo,[\"say\",{\"text\":\"\\ud800\"}]")]
    [InlineData("42/events/echo,[")]
    [InlineData("42/events/echo,{\"a\":1}")]
    [InlineData("42/events/echo,[[[[1]]]]")]
    [InlineData("451-/events/echo,[\"say\",{\"_placeholder\":true,\"num\":0}]")]
    [InlineData("43/events/echo,99[1]")]
    [InlineData("42/events/echo,99999999999999999999999[\"say\"]")]
    [InlineData("rubbish")]
    public async Task Malformed_frames_change_nothing(string frame)
    {
        using var socket = new ClientWebSocket();
        socket.Options.SetRequestHeader("Authorization", "secret");
        await socket.ConnectAsync(new Uri(address.Replace("http", "ws") + "/socket.io/?EIO=4&transport=websocket"), TestContext.Current.CancellationToken);
        await Send("40/events/echo,");
        await Send(frame);
        // A proper request with the id 5 follows on the same connection. Its answer shows that the
        // bad frame before it did no harm.
        await Send("42/events/echo,5[\"say\",{\"text\":\"ok\"}]");

        var buffer = new byte[4096];
        string text;
        // Other packets, such as the handshake and the said event, arrive first and are skipped
        // until the acknowledgement with id 5 comes.
        do
        {
            var part = await socket.ReceiveAsync(buffer, TestContext.Current.CancellationToken);
            text = Encoding.UTF8.GetString(buffer, 0, part.Count);
        }
        while (!text.StartsWith("43/events/echo,5"));
        Assert.Contains("\"status\":200", text);
        Assert.Single(log, line => line.Unknown);

        Task Send(string message) => socket.SendAsync(Encoding.UTF8.GetBytes(message), WebSocketMessageType.Text, true, TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// Reconnection is off, so a lost or refused connection stays lost and can't hide a failure.
    /// </summary>
    private SocketIO Client(string token) => new(new Uri(address + "/events/echo"), new SocketIOOptions
    {
        EIO = SocketIOClient.Common.EngineIO.V4,
        Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
        Reconnection = false,
        ExtraHeaders = new Dictionary<string, string> { ["Authorization"] = token },
        Query = new() { ["room"] = "7" },
    });

    /// <summary>
    /// The acknowledgement arrives as a JSON array whose first element is the answer, with its
    /// status and either data or msg. If none comes, the wait ends with a timeout after ten
    /// seconds.
    /// </summary>
    private static async Task<JsonObject> Ask(SocketIO client, string name, object data)
    {
        var answer = new TaskCompletionSource<JsonObject>();
        await client.EmitAsync(name, [data], message =>
        {
            answer.SetResult(JsonNode.Parse(message.RawText)![0]!.AsObject());
            return Task.CompletedTask;
        });
        return await answer.Task.WaitAsync(TimeSpan.FromSeconds(10));
    }
}
