using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>Holds the one connection to the chats, and passes on what arrives there. It keeps no messages.</summary>
public sealed partial class ChatController : Component
{
    private const string TAG = nameof(ChatController);
    private const string SERVICE_NAME = "chat";
    private const string SOCKET_NAME = "events/chat";

    private SocketIOService? _socketService;
    private string _currentProxyBackupHost = "";
    private int _currentProxyIndex = -1;
    private double _startPauseTime;
    // the lines of friends and the clan that have arrived, by id
    private readonly HashSet<string> heard = [];

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    public bool IsConnectSuccess() => _socketService?.GetState() == SocketState.Open;

    /// <summary>Connects to the chats' server, or to one of its backups. From then on the connection is made anew whenever it breaks, until the player logs out.</summary>
    public async Task Connect()
    {
        var mine = visit.Next();
        LoadWaiting();
        await ConnectToChatServer(false);
        if (mine.IsOver)
            return;
        keeps = true;
        triedAt = Game.Current.Real.Time;
    }

    public async Task Disconnect()
    {
        polling?.Stop();
        if (_socketService is { } socket)
            await socket.Disconnect();
    }

    /// <summary>Makes a new connection, with what the service now knows about the player.</summary>
    public void Reconnect() => ForceReConnect().Forget();

    public async Task ForceReConnect()
    {
        // whoever else asks for it meanwhile makes the new connection, or each message would come twice
        var mine = reconnection.Next();
        await Disconnect();
        if (!mine.IsOver)
            ConnectAsync();
    }

    protected override void OnCreate()
    {
        this.RegisterListener<UpdateInternetSignal>(ReConnectSocket);
        this.RegisterListener<AppPauseSignal>(OnAppPaused);
        this.RegisterListener<AppUnpauseSignal>(OnAppUnpaused);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void OnDestroyed()
    {
        SaveWaiting();
        _socketService?.Disconnect().Forget();
    }

    private void ConnectAsync()
    {
        var host = Playfab.GetSocket(Constant.CHAT_SOCKET_KEY);
        var headers = new Dictionary<string, string>();
        if (_currentProxyBackupHost != "")
        {
            headers[Constant.SERVER_TARGET_HEADER] = new Uri(host).Host;
            host = "https://" + _currentProxyBackupHost;
        }

        var socket = new SocketIOService(host, Admin.playerAccessToken?.Get() ?? "", SOCKET_NAME) { FreshToken = () => Admin.playerAccessToken?.Get() };
        _socketService = socket;
        Watch();
        socket.CameBack += () =>
        {
            // perhaps nobody has looked while it was away
            open = false;
            Watch();
        };
        Listen(socket, "new_clan_chat", RoomType.Clan);
        Listen(socket, "new_friend_chat", RoomType.Friend);
        Listen(socket, "new_global_chat", RoomType.Global);
        socket.SubscribeEvent<PlayerOnlineStatus>("update_player_on_off", status =>
        {
            comeOrGone.Add(status.playerId);
            this.PostEvent(status);
        });
        socket.Connect(dictHeader: headers);
        StartPolling();
    }

    private async Task ConnectToChatServer(bool isTrySwitchToProxy)
    {
        var mine = visit.Current;
        ConnectAsync();
        await TaskTool.WaitUntil(() => mine.IsOver || IsConnectSuccess(), Setting.timeoutWaitConnectRTChat * 1000);
        if (mine.IsOver || !this.Exists())
            return;
        var connected = IsConnectSuccess();
        if (isTrySwitchToProxy)
            TrackingService.LogEvent(
                connected ? TrackingEventName.CHANGE_PROXY_SUCCESS : TrackingEventName.CHANGE_PROXY_FAILED,
                [new("d_service", SERVICE_NAME), new("d_backup_proxy", _currentProxyBackupHost)]);
        if (!connected)
            await RetryConnectWithProxyHost();
        else if (isTrySwitchToProxy)
            this.PostEvent(new SwitchToProxySignal(_currentProxyIndex));
    }

    // one host after the other; when none answers, the chats' own host is tried for ever
    private async Task RetryConnectWithProxyHost()
    {
        var mine = visit.Current;
        await Disconnect();
        if (mine.IsOver)
            return;
        var hosts = Setting.proxyHostSetting.GetListProxyHost();
        if (hosts.Count == 0)
            Log.Warning(TAG, "RetryConnectWithProxyHost: No Backup Host for Chat");
        if (++_currentProxyIndex >= hosts.Count)
        {
            (_currentProxyIndex, _currentProxyBackupHost) = (-1, "");
            ConnectAsync();
            return;
        }

        _currentProxyBackupHost = hosts[_currentProxyIndex];
        await ConnectToChatServer(true);
    }

    private void Listen(SocketIOService socket, string name, RoomType room) => socket.SubscribeEvent<JToken>(name, json =>
    {
        // the first message of a new connection comes after the news of it
        Watch();
        if (json is null or { Type: JTokenType.Null })
        {
            Log.Info(TAG, "OnNewMessage Json Null");
            return;
        }

        if (json is JObject && Utilities.DeserializeObject<MessageEventData>(json.ToString()) is { } message)
        {
            // a new connection tells again what friends and the clan have written last
            if (room != RoomType.Global && message.id != "" && !heard.Add(message.id))
                return;
            this.PostEvent(new ChatMessageSignal(message, room));
            return;
        }

        Popups.ShowPopupGenericError(Utilities.GetLocalize("CHAT_MESSAGE_UNRECOGNIZE"), isAlignCenter: true);
        Log.Error(TAG, $"OnNewMessage: a message for {room} can't be read");
    });

    // as long as a socket isn't closed, it reconnects by itself
    private async void ReConnectSocket(UpdateInternetSignal signal)
    {
        if (signal.IsConnected && _socketService?.GetState() == SocketState.Closed)
            await ForceReConnect();
    }

    private void OnAppPaused(AppPauseSignal signal) => _startPauseTime = Game.Current.Real.Time;

    private async void OnAppUnpaused(AppUnpauseSignal signal)
    {
        if (_socketService is not null && Game.Current.Real.Time - _startPauseTime >= Setting.pausedTimeForConsiderForceReconnectSocketChat)
            await ForceReConnect();
    }

    private void OnLogout(LogoutSignal signal)
    {
        heard.Clear();
        visit.Next();
        reconnection.Next();
        keeps = false;
        SaveWaiting();
        waiting.Clear();
        Drafts.Clear();
        Disconnect().Forget();
        _socketService = null;
    }
}
