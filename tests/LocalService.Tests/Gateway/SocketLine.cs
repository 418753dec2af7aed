using System.Text.Json.Nodes;
using System.Threading.Channels;
using SocketIOClient;

namespace Duskhollow.LocalService.Tests;

/// <summary>A visitor's connection to one of the service's sockets.</summary>
internal sealed class SocketLine : IDisposable
{
    /// <summary>On a busy machine a match needs a while to begin.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(45);

    private readonly SocketIO socket;
    private readonly Channel<(string Name, JsonNode Data)> events = Channel.CreateUnbounded<(string, JsonNode)>();

    private readonly TaskCompletionSource closed = new();

    private SocketLine(SocketIO socket)
    {
        this.socket = socket;
        socket.OnDisconnected += (_, _) => closed.TrySetResult();
    }

    /// <summary>Ends when the service has closed the line.</summary>
    public Task Closed => closed.Task.WaitAsync(Patience);

    /// <summary>The key with which a room was entered.</summary>
    public string? Room { get; private init; }

    public static async Task<SocketLine> Open(string address, string path, string token, string? room = null, string? currency = null)
    {
        var headers = new Dictionary<string, string> { ["Authorization"] = token };
        if (room is not null)
            headers["PWF-Authorization"] = room;
        var line = new SocketLine(new SocketIO(new Uri(address + path), new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            Reconnection = false,
            ExtraHeaders = headers,
            Query = currency is null ? [] : new System.Collections.Specialized.NameValueCollection { ["currency"] = currency },
        })) { Room = room };
        line.socket.OnAny((name, message) =>
        {
            line.events.Writer.TryWrite((name, JsonNode.Parse(message.RawText)![1]!));
            return Task.CompletedTask;
        });
        await line.socket.ConnectAsync();
        return line;
    }

    /// <summary>The next event that fits; those before it are dropped. That records have changed counts only for who asks for it.</summary>
    public async Task<JsonNode> Expect(string name, Func<JsonNode, bool>? fits = null)
    {
        fits ??= static data => data is not JsonObject news || (string?)news["Code"] != "records_changed";
        using var limit = new CancellationTokenSource(Patience);
        while (true)
        {
            var (seen, data) = await events.Reader.ReadAsync(limit.Token);
            if (seen == name && fits(data))
                return data;
        }
    }

    public Task Tell(string name, object data) => socket.EmitAsync(name, [data]);

    /// <summary>Sends an event and returns what its acknowledgement says.</summary>
    public async Task<JsonObject> Ask(string name, object data)
    {
        var answer = new TaskCompletionSource<JsonObject>();
        await socket.EmitAsync(name, [data], message =>
        {
            answer.TrySetResult(JsonNode.Parse(message.RawText)![0]!.AsObject());
            return Task.CompletedTask;
        });
        return await answer.Task.WaitAsync(Patience);
    }

    /// <summary>Says goodbye, where <see cref="Dispose"/> just breaks off.</summary>
    public Task Close() => socket.DisconnectAsync();

    public void Dispose() => socket.Dispose();
}
