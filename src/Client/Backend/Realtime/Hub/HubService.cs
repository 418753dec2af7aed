using System.Net.WebSockets;
using Microsoft.AspNetCore.Http.Connections;
using Microsoft.AspNetCore.SignalR.Client;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow;

/// <summary>
/// The connection to the server of a match. It comes back by itself after a drop, and tries the backup hosts when the first one
/// can't be reached. Everything it tells arrives on the game's thread.
/// </summary>
public sealed class HubService(
    string hostUrl,
    IJwtProvider jwtProvider,
    ProxyHostSetting proxyHostSetting,
    HubTechnicalSetting hubTechnicalSetting,
    Action<int> onSwitchToProxy)
{
    private const string TAG = nameof(HubService);
    private const int CheckInterval = 1000;

    /// <summary>The first connection is tried for so many times as long as one host may take.</summary>
    private const int Rounds = 3;

    /// <summary>So many times a lost connection is tried before the pauses get longer.</summary>
    private const int TriesInARow = 4;

    private static readonly TimeSpan Farewell = TimeSpan.FromSeconds(0.5);

    private readonly MainThread main = Game.Current.Main;
    private readonly HubDeeds deeds = new();
    private readonly Dictionary<string, (Type Type, Action<object?> Callback)> _dictSubEvent = [];
    private HubConnection? _hub;
    private string _proxyUrl = "";
    private int _proxyIndex = -1;
    private bool wanted;
    private double giveUpAt;
    private int rounds;

    public event Action? OnRTConnected;

    public event Action? OnRTReconnecting;

    public event Action? OnRTReconnect;

    public event Action? OnRTClosed;

    /// <summary>No host could be reached, or the connection was lost for good.</summary>
    public event Action<string>? OnRTError;

    /// <summary>The host, without anything that is secret.</summary>
    public string Host => _proxyUrl != "" ? _proxyUrl : Uri.TryCreate(hostUrl, UriKind.Absolute, out var uri) ? uri.Host : "?";

    /// <summary>Whether the connection was lost because nothing had come over it for some seconds.</summary>
    public bool HasFallenSilent { get; private set; }

    public bool IsConnected() => _hub?.State == HubConnectionState.Connected;

    /// <summary>Connects, if need be through the backup hosts. What comes of it is told by the events.</summary>
    public Task Connect(bool isTrySwitchToProxy)
    {
        wanted = true;
        giveUpAt = Game.Current.Real.Time + Rounds * hubTechnicalSetting.connectTimeoutInMs / 1000.0;
        return TryHost(isTrySwitchToProxy);
    }

    /// <summary>Closes the connection, and gives up all that is still being tried.</summary>
    public Task Disconnect()
    {
        wanted = false;
        return CloseHub();
    }

    /// <summary>Calls back with each message of a name, also after reconnections and on other hosts.</summary>
    public void SubscribeEvent<T>(string methodName, Action<T> handler)
    {
        if (!_dictSubEvent.TryAdd(methodName, (typeof(T), value => handler((T)value!))))
        {
            Log.Error(TAG, "Already Subcribe Event " + methodName);
            return;
        }

        if (_hub is not null)
            Bind(_hub, methodName);
    }

    /// <summary>Asks something of the match. What the player does isn't lost when the line breaks; it arrives a little later.</summary>
    /// <returns>Why the server has refused it, or null, as soon as it has taken it.</returns>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, Dictionary<string, object?> data) => Send("OnPacketDict", clientOpCode, data);

    /// <inheritdoc cref="SendRealTimeRequest(ClientOpCode, Dictionary{string, object?})"/>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, int data) => Send("OnPacketInt", clientOpCode, data);

    /// <inheritdoc cref="SendRealTimeRequest(ClientOpCode, Dictionary{string, object?})"/>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, string data) => Send("OnPacketString", clientOpCode, data);

    private async Task TryHost(bool isTrySwitchToProxy)
    {
        var attempt = ConnectInternal();
        try
        {
            await TaskTool.WaitUntil(() => IsConnected() || attempt.IsCompleted, hubTechnicalSetting.connectTimeoutInMs, CheckInterval);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }

        if (!wanted)
            return;
        if (IsConnected())
        {
            if (_proxyUrl == "")
                return;
            Track(TrackingEventName.CHANGE_PROXY_SUCCESS);
            onSwitchToProxy(_proxyIndex);
            return;
        }

        if (isTrySwitchToProxy)
            Track(TrackingEventName.CHANGE_PROXY_FAILED);
        RetryConnectWithProxyHost().Forget();
    }

    private void Track(string name) => TrackingService.LogEvent(name, [new("d_service", "gameplay"), new("d_backup_proxy", _proxyUrl)]);

    private async Task CloseHub()
    {
        if (_hub is not { } hub)
            return;
        _hub = null;
        await hub.DisposeAsync();
        Log.Info(TAG, $"Disconnect host={Host}");
    }

    private async Task<string?> Send(string method, ClientOpCode clientOpCode, object data)
    {
        if (clientOpCode is not (ClientOpCode.InfoPing or ClientOpCode.FetchPacketSentToMe))
            return await deeds.Add(method, clientOpCode, data);

        // an old question isn't worth an answer
        if (_hub is not { State: HubConnectionState.Connected } hub)
            return null;
        try
        {
            await hub.SendAsync(method, clientOpCode, data);
        }
        catch (Exception error) when (error is InvalidOperationException or IOException or WebSocketException or OperationCanceledException)
        {
            // the line broke on the way; over the next one it is asked anew
        }

        return null;
    }

    private async Task ConnectInternal()
    {
        if (await jwtProvider.GetJwtToken() is not { } token)
        {
            Fail("Failed to obtain accessToken from provider");
            return;
        }

        if (!wanted)
            return;
        var hub = Build(token);
        Listen(hub);
        _hub = hub;
        try
        {
            await hub.StartAsync();
            deeds.SendAll(hub);
            if (_hub == hub)
                await Tell(hub, "OnConnected", () => OnRTConnected?.Invoke());
        }
        catch (Exception error)
        {
            if (_hub == hub)
                main.Post(() => Fail(error.GetType().Name));
        }
    }

    private HubConnection Build(string token)
    {
        // a backup host finds the match by the same path
        var path = Uri.TryCreate(hostUrl, UriKind.Absolute, out var match) ? match.AbsolutePath.TrimEnd('/') : "";
        var address = (_proxyUrl == "" ? hostUrl : "https://" + _proxyUrl + path) + "?accessToken=" + Uri.EscapeDataString(token);
        var patience = TimeSpan.FromMilliseconds(hubTechnicalSetting.connectTimeoutInMs);
        var hub = new HubConnectionBuilder()
            .WithUrl(HostTable.Resolve(new Uri(address)), http =>
            {
                http.Transports = HttpTransportType.WebSockets;
                http.HttpMessageHandlerFactory = _ => new Impatient(Wire.NewHandler(), patience);

                // a line that has fallen silent doesn't answer a goodbye either
                http.CloseTimeout = Farewell;
                http.WebSocketFactory = async (context, token) =>
                {
                    var socket = new ClientWebSocket();
                    socket.Options.SetRequestHeader("x-vlm-deeds", deeds.Greet());
                    foreach (var (name, value) in context.Options.Headers)
                        socket.Options.SetRequestHeader(name, value);
                    using var limit = CancellationTokenSource.CreateLinkedTokenSource(token);
                    limit.CancelAfter(patience);
                    await socket.Connect(context.Uri, limit.Token);
                    return socket;
                };
                if (match is not null)
                    http.Headers[Constant.SERVER_TARGET_HEADER] = match.Host;
            })
            .AddMessagePackProtocol(static protocol => protocol.SerializerOptions = PacketSerializer.Options)
            .WithAutomaticReconnect(new CustomRetryPolicy(hubTechnicalSetting))
            .Build();
        hub.KeepAliveInterval = TimeSpan.FromMilliseconds(hubTechnicalSetting.pingIntervalInMs);
        hub.ServerTimeout = TimeSpan.FromMilliseconds(hubTechnicalSetting.pingTimeoutIntervalInMs);
        hub.HandshakeTimeout = patience;
        return hub;
    }

    private void Listen(HubConnection hub)
    {
        hub.Reconnecting += error => Tell(hub, "OnReconnecting", () =>
        {
            HasFallenSilent = error is TimeoutException;
            HttpTransport.StartAfresh();
            OnRTReconnecting?.Invoke();
        });
        hub.Reconnected += _ =>
        {
            deeds.SendAll(hub);
            return Tell(hub, "OnReconnected", () => OnRTReconnect?.Invoke());
        };
        hub.Closed += error => Tell(hub, "OnClosed", () =>
        {
            // with an error it has tried to come back, and has given up
            if (error is null)
                OnRTClosed?.Invoke();
            else
                OnRTError?.Invoke(VillageTrouble.TellLost("GAMEPLAY_RETRY_CONNECT_FAILED"));
        });
        foreach (var method in _dictSubEvent.Keys)
            Bind(hub, method);
    }

    private Task Tell(HubConnection from, string what, Action raise)
    {
        main.Post(() =>
        {
            // a connection that was given up has nothing more to say
            if (_hub != from)
                return;
            Log.Info(TAG, $"{what} host={Host}");
            raise();
        });
        return Task.CompletedTask;
    }

    private void Bind(HubConnection hub, string methodName)
    {
        var (type, callback) = _dictSubEvent[methodName];
        hub.On(methodName, [type], arguments =>
        {
            main.Post(() =>
            {
                if (_hub == hub)
                    callback(arguments[0]);
            });
            return Task.CompletedTask;
        });
    }

    // a failure only means that the next host is tried: the last one tells it
    private static void Fail(string error) => Log.Info(TAG, "OnError: " + error);

    private async Task RetryConnectWithProxyHost()
    {
        if (IsConnected())
            return;
        HttpTransport.StartAfresh();
        await CloseHub();
        if (!wanted)
            return;
        var hosts = proxyHostSetting.GetListProxyHost();
        var next = _proxyUrl == "" ? 0 : hosts.IndexOf(_proxyUrl) + 1;
        if (next >= hosts.Count)
        {
            if (hosts.Count == 0)
                Log.Warning(TAG, "RetryConnectWithProxyHost: No Backup Host for Gameplay");
            await KnockAgain();
            return;
        }

        _proxyUrl = hosts[next];
        _proxyIndex = next;
        await TryHost(true);
    }

    // the player's own line may be down for a moment, and then no host can be reached
    private async Task KnockAgain()
    {
        if (Game.Current.Real.Time >= giveUpAt)
        {
            OnRTError?.Invoke(VillageTrouble.TellLost("GAMEPLAY_RETRY_CONNECT_FAILED"));
            return;
        }

        if (rounds == 0)
            OnRTReconnecting?.Invoke();
        (_proxyUrl, _proxyIndex) = ("", -1);
        await main.Delay(Pause(rounds++, hubTechnicalSetting));
        if (wanted)
            await TryHost(false);
    }

    // a match doesn't wait for anybody, so the pauses grow slowly, and not beyond this
    private static TimeSpan Pause(long tries, HubTechnicalSetting setting)
    {
        var longest = TimeSpan.FromMilliseconds(setting.reconnectRetryDelayInMs);
        return WayBack.Pause(tries / TriesInARow) is var pause && pause < longest ? pause : longest;
    }

    /// <summary>A line may die between a question and its answer. The hub client itself would wait for minutes, and not try again meanwhile.</summary>
    private sealed class Impatient(HttpMessageHandler inner, TimeSpan patience) : DelegatingHandler(inner)
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
            limit.CancelAfter(patience);
            return await base.SendAsync(request, limit.Token);
        }
    }

    private sealed class CustomRetryPolicy(HubTechnicalSetting setting) : IRetryPolicy
    {
        public TimeSpan? NextRetryDelay(RetryContext retryContext) => Pause(retryContext.PreviousRetryCount, setting);
    }
}
