using System.Collections.Specialized;
using System.Text.Json;
using System.Text.Json.Nodes;
using SocketIOClient;

namespace Duskhollow;

/// <summary>How a socket stands.</summary>
public enum SocketState
{
    Initial = 0,
    Opening = 1,
    Open = 2,
    Paused = 3,
    Reconnecting = 4,
    Closed = 5,
}

/// <summary>The connection to one namespace of a Socket.IO server. Once closed it stays closed: another connection is another one of these. Everything it tells arrives on the game's thread.</summary>
public sealed class SocketIOService
{
    private const string TAG = nameof(SocketIOService);
    private const int ReconnectionDelay = 5000;
    private const int ReconnectionAttempts = 3;

    /// <summary>How long an acknowledgement is waited for.</summary>
    private static readonly TimeSpan AckPatience = TimeSpan.FromSeconds(15);

    private readonly Uri _hostUrl;
    private readonly string _accessToken;
    private readonly string _socketName;
    private readonly Dictionary<string, Action<string>> _dictSubEvent = [];
    private readonly CancellationTokenSource closed = new();
    private readonly MainThread main = Game.Current.Main;
    private SocketIO? _manager;
    private SocketState state;

    /// <param name="hostUrl">With its scheme.</param>
    /// <param name="accessToken">Goes into the header as it is.</param>
    /// <param name="socketName">The namespace without the slash in front.</param>
    public SocketIOService(string hostUrl, string accessToken, string socketName)
    {
        _hostUrl = new Uri(hostUrl, UriKind.Absolute);
        _accessToken = accessToken;
        _socketName = socketName;
    }

    public SocketState GetState() => state;

    /// <summary>Begins to connect, and doesn't wait for the server.</summary>
    /// <param name="dictParam">Goes into the query.</param>
    /// <param name="dictHeader">Goes with every request of the connection.</param>
    public Task Connect(IReadOnlyDictionary<string, string>? dictParam = null, IReadOnlyDictionary<string, string>? dictHeader = null)
    {
        if (state != SocketState.Initial)
        {
            Log.Error(TAG, "Try GetSocket When Manager Null");
            return Task.CompletedTask;
        }

        var socket = new SocketIO(new Uri(_hostUrl, "/" + _socketName), OptionsWith(dictParam, dictHeader));
        socket.OnConnected += (_, _) => Tell(SocketState.Open, "Connected");
        socket.OnDisconnected += (_, _) => Tell(SocketState.Reconnecting, "Disconnect");
        socket.OnReconnectAttempt += (_, _) => Tell(SocketState.Reconnecting, "Reconnecting");
        socket.OnError += (_, _) => main.Post(() => Log.Error(TAG, $"OnServerError socketName={_socketName}"));
        foreach (var name in _dictSubEvent.Keys)
            Bind(socket, name);
        _manager = socket;
        state = SocketState.Opening;
        _ = Open(socket);
        return Task.CompletedTask;

        void Tell(SocketState now, string what) => main.Post(() =>
        {
            if (_manager != socket)
                return;
            state = now;
            Log.Info(TAG, $"{what} socketName={_socketName}");
        });
    }

    public async Task Disconnect()
    {
        state = SocketState.Closed;
        if (_manager is not { } socket)
            return;
        _manager = null;
        await closed.CancelAsync();
        try
        {
            await socket.DisconnectAsync();
        }
        catch (Exception error)
        {
            // it is gone either way
            Log.Info(TAG, $"Disconnect: {error.GetType().Name}");
        }

        socket.Dispose();
    }

    /// <summary>Sends something and doesn't wait for an answer.</summary>
    public async void Emit(string eventName, object? data)
    {
        if (_manager is not { } socket)
        {
            Log.Error(TAG, "Try GetSocket When Manager Null");
            return;
        }

        try
        {
            await socket.EmitAsync(eventName, [Json(data)!]);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"Emit: {eventName} failed: {error.GetType().Name}");
        }
    }

    /// <summary>Sends something and waits for the answer; throws when none can come any more.</summary>
    public async Task<TRes?> EmitAck<TRes>(string eventName, object? data)
    {
        var socket = _manager ?? throw new InvalidOperationException($"Try to EmitAck {eventName} when Socket null");
        var answer = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        await socket.EmitAsync(eventName, [Json(data)!], message =>
        {
            answer.TrySetResult(message.GetValue<JsonElement>(0).GetRawText());
            return Task.CompletedTask;
        });
        return Utilities.DeserializeObject<TRes>(await answer.Task.WaitAsync(AckPatience, closed.Token));
    }

    /// <summary>Calls back with each event of a name; one listener for each name.</summary>
    public void SubscribeEvent<T>(string eventName, Action<T> callback)
    {
        if (!_dictSubEvent.TryAdd(eventName, json => callback(Utilities.DeserializeObject<T>(json)!)))
            Log.Error(TAG, "Already Subcribe Event " + eventName);
        else if (_manager is not null)
            Bind(_manager, eventName);
    }

    private SocketIOOptions OptionsWith(IReadOnlyDictionary<string, string>? dictParam, IReadOnlyDictionary<string, string>? dictHeader)
    {
        var headers = new Dictionary<string, string>(dictHeader ?? new Dictionary<string, string>());
        if (_accessToken != "")
            headers["Authorization"] = _accessToken;
        var query = new NameValueCollection();
        foreach (var (name, value) in dictParam ?? new Dictionary<string, string>())
            query.Add(name, value);
        return new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            Reconnection = true,
            ReconnectionAttempts = ReconnectionAttempts,
            ReconnectionDelayMax = ReconnectionDelay,
            ExtraHeaders = headers,
            Query = query,
        };
    }

    // the client's own records know their names, the library's writer doesn't
    private static JsonNode? Json(object? data) => JsonNode.Parse(Utilities.SerializeObject(data));

    private async Task Open(SocketIO socket)
    {
        try
        {
            await socket.ConnectAsync();
        }
        catch (Exception error)
        {
            main.Post(() =>
            {
                Log.Error(TAG, $"Connect: hostUrl={_hostUrl.Host} failed with ex.Message={error.GetType().Name}");
                if (_manager == socket)
                    state = SocketState.Closed;
            });
        }
    }

    private void Bind(SocketIO socket, string eventName) => socket.On(eventName, context =>
    {
        var json = context.GetValue<JsonElement>(0).GetRawText();
        main.Post(() =>
        {
            if (_manager == socket)
                _dictSubEvent[eventName](json);
        });
        return Task.CompletedTask;
    });
}
