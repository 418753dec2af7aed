using System.Collections.Specialized;
using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;
using SocketIOClient;
using SocketIOClient.Exceptions;
using SocketIOClient.Protocol.WebSocket;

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

/// <summary>
/// The connection to one namespace of a Socket.IO server. A lost connection comes back by itself, however long that takes.
/// Once closed it stays closed: another connection is another one of these. Everything it tells arrives on the game's thread.
/// </summary>
public sealed class SocketIOService
{
    private const string TAG = nameof(SocketIOService);

    private static readonly TimeSpan ConnectPatience = TimeSpan.FromSeconds(10);

    /// <summary>How long an acknowledgement is waited for.</summary>
    private static readonly TimeSpan AckPatience = TimeSpan.FromSeconds(15);

    private static readonly TimeSpan PauseBeforeSayingAgain = TimeSpan.FromSeconds(0.2);

    /// <summary>Over a weak line the server's question whether somebody is there may come so late.</summary>
    private static readonly TimeSpan Lateness = TimeSpan.FromSeconds(5);

    private readonly Uri _hostUrl;
    private readonly string _accessToken;
    private readonly string _socketName;
    private readonly Dictionary<string, Action<string>> _dictSubEvent = [];
    private readonly CancellationTokenSource closed = new();
    private readonly MainThread main = Game.Current.Main;
    private Line? line;
    private Line? greeted;
    private SocketState state;
    private bool wasDown;

    /// <param name="hostUrl">With its scheme.</param>
    /// <param name="accessToken">Goes into the header as it is.</param>
    /// <param name="socketName">The namespace without the slash in front.</param>
    public SocketIOService(string hostUrl, string accessToken, string socketName)
    {
        _hostUrl = new Uri(hostUrl, UriKind.Absolute);
        _accessToken = accessToken;
        _socketName = socketName;
    }

    /// <summary>One try to be connected, and what becomes of it.</summary>
    private sealed record Line(SocketIO Socket, CancellationTokenSource Lost)
    {
        /// <summary>After so long without the server's question, nobody is there.</summary>
        public TimeSpan LongestSilence { get; set; } = TimeSpan.FromSeconds(50);
    }

    /// <summary>The token of today, for each time that the connection comes back; without it the first one is used again.</summary>
    public Func<string?>? FreshToken { get; init; }

    /// <summary>Whether the server didn't know the token any more when it was tried last. It goes on trying, with fresh ones if it can.</summary>
    public bool IsTurnedAway { get; private set; }

    /// <summary>A lost connection is there again, or the first one after tries in vain. What was sent meanwhile hasn't arrived.</summary>
    public event Action? CameBack;

    public SocketState GetState() => state;

    /// <summary>Begins to connect, and doesn't wait for the server.</summary>
    /// <param name="dictParam">Goes into the query.</param>
    /// <param name="dictHeader">Goes with every request of the connection.</param>
    public void Connect(IReadOnlyDictionary<string, string>? dictParam = null, IReadOnlyDictionary<string, string>? dictHeader = null)
    {
        if (state != SocketState.Initial)
        {
            Log.Error(TAG, "Try GetSocket When Manager Null");
            return;
        }

        state = SocketState.Opening;
        StayConnected(() => OptionsWith(dictParam, dictHeader)).Forget();
    }

    public async Task Disconnect()
    {
        var last = line;
        line = null;
        state = SocketState.Closed;
        await closed.CancelAsync();
        if (last is not null)
            await Close(last);
    }

    /// <summary>Sends something and doesn't wait for an answer.</summary>
    public async void Emit(string eventName, object? data)
    {
        if (line is not { Socket: var socket })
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
        var (socket, lost) = line ?? throw new InvalidOperationException($"Try to EmitAck {eventName} when Socket null");
        var answer = new TaskCompletionSource<string>(TaskCreationOptions.RunContinuationsAsynchronously);
        await socket.EmitAsync(eventName, [Json(data)!], message =>
        {
            answer.TrySetResult(message.GetValue<JsonElement>(0).GetRawText());
            return Task.CompletedTask;
        });
        return Utilities.DeserializeObject<TRes>(await answer.Task.WaitAsync(AckPatience, lost.Token));
    }

    /// <summary>Sends what waits, one after the other, as long as the connection stands. What isn't answered stays: only the answer tells that it was heard.</summary>
    /// <param name="answered">Gets the answer to each.</param>
    public async Task EmitAll(Queue<(string EventName, Dictionary<string, object?> Data)> words, Action<string, SocketAckResponse<object>>? answered = null)
    {
        while (state == SocketState.Open && words.TryPeek(out var next))
        {
            SocketAckResponse<object>? answer;
            try
            {
                answer = await EmitAck<SocketAckResponse<object>>(next.EventName, next.Data);
            }
            catch (Exception error)
            {
                Log.Info(TAG, $"{next.EventName} comes again: {error.GetType().Name}");

                // a line that has just broken counts as open until the game's thread comes to it
                await main.Delay(PauseBeforeSayingAgain);
                return;
            }

            if (!words.TryPeek(out var first) || first.Data != next.Data)
                continue;
            words.Dequeue();
            if (answer is not null)
                answered?.Invoke(next.EventName, answer);
        }
    }

    /// <summary>Calls back with each event of a name; one listener for each name.</summary>
    public void SubscribeEvent<T>(string eventName, Action<T> callback)
    {
        if (!_dictSubEvent.TryAdd(eventName, json => callback(Utilities.DeserializeObject<T>(json)!)))
            Log.Error(TAG, "Already Subcribe Event " + eventName);
        else if (line is not null)
            Bind(line, eventName);
    }

    private async Task StayConnected(Func<SocketIOOptions> options)
    {
        for (var tries = 0; !closed.IsCancellationRequested; tries++)
        {
            var current = line = NewLine(options());
            if (await Open(current))
            {
                if (line != current)
                    return;
                Greet(current);
                // also where the server has never asked yet
                current.Lost.CancelAfter(current.LongestSilence);
                var began = Stopwatch.GetTimestamp();
                await Task.Delay(Timeout.Infinite, current.Lost.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
                if (line == current)
                    HttpTransport.StartAfresh();
                if (Stopwatch.GetElapsedTime(began) > WayBack.GoodLife)
                    tries = 0;
            }

            if (line != current)
                return;
            wasDown = true;
            state = greeted is not null ? SocketState.Reconnecting : SocketState.Opening;
            Log.Info(TAG, $"Disconnect socketName={_socketName}");
            // without a goodbye, or the server would think that all it said last was heard
            current.Socket.Dispose();
            await WayBack.Wait(tries, closed.Token);
        }
    }

    // the first event of a line may be here before the news that it stands
    private void Greet(Line current)
    {
        if (greeted == current)
            return;
        greeted = current;
        state = SocketState.Open;
        Log.Info(TAG, $"Connected socketName={_socketName}");
        if (!wasDown)
            return;
        WayBack.Open();
        CameBack?.Invoke();
    }

    private Line NewLine(SocketIOOptions options)
    {
        var lost = CancellationTokenSource.CreateLinkedTokenSource(closed.Token);
        Line made = null!;
        made = new Line(
            new SocketIO(
                new Uri(_hostUrl, "/" + _socketName),
                options,
                parts => parts.AddScoped<IWebSocketClient>(_ => new GameSocket(lost.Cancel, pause => made.LongestSilence = pause + Lateness))),
            lost);
        made.Socket.OnDisconnected += (_, _) => made.Lost.Cancel();
        made.Socket.OnError += (_, message) => main.Post(() => Log.Error(TAG, $"OnServerError socketName={_socketName} error.message = {message}"));
        made.Socket.OnPing += (_, _) => made.Lost.CancelAfter(made.LongestSilence);
        foreach (var name in _dictSubEvent.Keys)
            Bind(made, name);
        return made;
    }

    private async Task<bool> Open(Line current)
    {
        try
        {
            await current.Socket.ConnectAsync(current.Lost.Token);
            IsTurnedAway = false;
            return true;
        }
        catch (Exception error)
        {
            IsTurnedAway = error is ConnectionException { Message: "Unauthorized" };
            if (!closed.IsCancellationRequested)
                Log.Info(TAG, $"Connect: hostUrl={_hostUrl.Host} failed with ex.Message={error.GetType().Name}");
            return false;
        }
    }

    private static async Task Close(Line old)
    {
        await old.Lost.CancelAsync();
        try
        {
            await old.Socket.DisconnectAsync();
        }
        catch (Exception error)
        {
            // it is gone either way
            Log.Info(TAG, $"Disconnect: {error.GetType().Name}");
        }

        old.Socket.Dispose();
    }

    private SocketIOOptions OptionsWith(IReadOnlyDictionary<string, string>? dictParam, IReadOnlyDictionary<string, string>? dictHeader)
    {
        var headers = new Dictionary<string, string>(dictHeader ?? new Dictionary<string, string>());
        if ((FreshToken?.Invoke() ?? _accessToken) is { Length: > 0 } token)
            headers["Authorization"] = token;
        var query = new NameValueCollection();
        foreach (var (name, value) in dictParam ?? new Dictionary<string, string>())
            query.Add(name, value);
        return new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            ConnectionTimeout = ConnectPatience,
            Reconnection = false,
            ExtraHeaders = headers,
            Query = query,
        };
    }

    // the client's own records know their names, the library's writer doesn't
    private static JsonNode? Json(object? data) => JsonNode.Parse(Utilities.SerializeObject(data));

    private void Bind(Line on, string eventName) => on.Socket.On(eventName, context =>
    {
        var json = context.GetValue<JsonElement>(0).GetRawText();
        main.Post(() =>
        {
            if (line != on)
                return;
            Greet(on);
            _dictSubEvent[eventName](json);
        });
        return Task.CompletedTask;
    });
}
