using System.Globalization;

namespace Duskhollow;

/// <summary>Takes a player from the choice of a mode to the screen of a match, and back to the menu.</summary>
public sealed partial class VlmMatchmaking : Component
{
    private const string TAG = "VlmMatchmakingService";
    private const string SERVICE_NAME = "mmk";
    private const string SOCKET_NAME = "events/mmk";

    /// <summary>After so many seconds without a connection the place in the queue is gone.</summary>
    private const int LostPatience = 20;

    // a shorter break is over before anybody has read of it
    private const int SilentPatience = 2;

    // as long as the line is away, the player is told of it every so many seconds
    private const int NoticeSeconds = 8;

    // the hosts have been tried for some seconds already
    private const int LostAmongHosts = 10;

    private string _proxyHostUrl = "";
    private int _currentProxyIndex = -1;
    private string _ticketId = "";
    private string _matchId = "";
    private string _vlmJwt = "";
    private SocketIOService? _socketService;

    // lines that nobody may have heard yet
    private readonly Outbox unsaid = new();
    private readonly HashSet<string> read = [];

    // for another ticket of the search that is under way
    private Func<Task<HttpResponse<ServerResponseData<MatchmakingTicketResponse>>>>? askAgain;
    private Routine? _coWaitForHome;
    private ConfirmPopup? _returnOffer;
    private bool _isReconnect;

    // a match is there; its socket may close before anybody has seen it open
    private bool isFound;

    // begins anew with every search: what an earlier one still waits for has nothing to say any more
    private readonly Latest attempt = new();

    // what a hero has answered counts for the call that he has read
    private readonly Latest call = new();

    [Manager] private SceneLoaderAsync _sceneLoader = null!;
    [Manager] private HubManager _hubManager = null!;
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private VibrationManager _vibrationManager = null!;
    [Manager] private RemoteConfigManager _remoteConfigManager = null!;

    /// <summary>A line of those who wait: text and name.</summary>
    public event Action<string, string>? OnChatReceived;

    public event Action<MatchingChatData>? OnMatchingChatReceived;

    /// <summary>The service has given up.</summary>
    public event Action? OnMatchNotFoundMessageAction;

    /// <summary>The search is over, and the player stays on the screen.</summary>
    public event Action? OnDisableMatching;

    /// <summary>The player doesn't want to go back into the match that still runs.</summary>
    public event Action? OnCancelReconnect;

    /// <summary>The player waits among others now.</summary>
    public event Action<bool>? EventFindMatchFinished;

    public event Action<MatchLoadingData>? EventMatchingUpdate;

    /// <summary>The notices of waiting stop: true when there is a match.</summary>
    public event Action<bool>? StopTimeoutCountdown;

    /// <summary>A match would take a hero; with its mode.</summary>
    public event Action<string>? OnSuitableMatchForHeroFound;

    public MatchingStatus matchingStatus { get; set; }

    public string MatchId => _matchId;

    /// <summary>Whether the player goes back into a match that was running.</summary>
    public bool IsReconnect => _isReconnect;

    /// <summary>The last match that was entered.</summary>
    public MatchingData? MatchingData { get; private set; }

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    /// <summary>Looks for a match of a kind. True when the player has a place in the queue.</summary>
    /// <param name="lsFriends">The ids of those who come along.</param>
    public async Task<bool> FindMatchByBattleType(BattleType battleType, IReadOnlyList<string>? lsFriends, bool seniorMode)
    {
        await ResetMatching();
        var code = battleType switch
        {
            BattleType.Rank => MatchMakingCode.RankMatch,
            BattleType.Normal or BattleType.Friend => MatchMakingCode.QuickMatch,
            BattleType.Text => MatchMakingCode.TextMatch,
            _ => MatchMakingCode.None,
        };
        var body = Request(code.ToString(), seniorMode);
        if (lsFriends is { Count: > 0 })
            body["friends"] = lsFriends;
        return await Search(Playfab.ApiService.GetMatchmakingTicket, body, code);
    }

    /// <summary>Looks for a match that needs a hero.</summary>
    /// <param name="gameMode">The roles that the hero would play.</param>
    public async Task<bool> FindMatchForHero(string gameMode)
    {
        await ResetMatching();
        return await Search(Playfab.ApiService.GetMatchmakingHeroTicket, Request(gameMode, false), MatchMakingCode.QuickMatch);
    }

    /// <summary>Stops looking.</summary>
    public async Task CancelMatchmakingTicket(Action? cbSuccess)
    {
        cbSuccess?.Invoke();
        await ResetMatching();
    }

    /// <summary>Says something to those who wait for the same match. Without a connection it is said as soon as there is one, also when the search is only about to begin.</summary>
    /// <param name="requestId">With it the line comes back, and however often it is sent, it is said once.</param>
    public void SendChat(string message, string requestId) =>
        unsaid.Add("chat", new() { ["msg"] = BadWordFilterManager.FilterBadWords(message), ["req_id"] = requestId });

    /// <summary>The chat of those who wait has closed: what they haven't heard isn't for the next ones.</summary>
    public void ForgetChat() => unsaid.Clear();

    /// <summary>A hero takes the match, and waits until he is in it or is called anew. Over a broken line nobody hears him: then the match is gone.</summary>
    public async void SendHeroAcceptMatchOffer()
    {
        var mine = call.Next();
        _socketService?.Emit("hero_accept_match", "");
        if (!await Waiting.For(Tool.Holds(() => mine.IsOver || isFound || matchingStatus != MatchingStatus.Matching, LostPatience * 1000, 100)))
            OnMatchNotFoundMessageAction?.Invoke();
    }

    public async Task DisconnectSocket()
    {
        var socket = _socketService;
        _socketService = null;
        if (socket is not null)
            await socket.Disconnect();
    }

    protected override void Tick() => unsaid.Send(_socketService);

    protected override async void OnDestroyed()
    {
        attempt.Next();
        _coWaitForHome?.Stop();
        await DisconnectSocket();
    }

    private Dictionary<string, object?> Request(string mode, bool seniorMode) => new()
    {
        ["mode"] = mode,
        ["level"] = Admin.playerData.levelData.level,
        ["trophy"] = Admin.playerData.trophy,
        ["vip"] = Admin.playerData.vipData.vipLevel,
        ["localization"] = DataManager.GetString(SaveTag.SERVER_CODE_MATCHING),
        ["mode_level_senior"] = seniorMode,
        ["is_enable_feature_unlock_voice_question"] = _remoteConfigManager.GetValue<bool>(RemoteConfigName.ENABLE_UNLOCK_VOICE_QUIZ),
    };

    private async Task<bool> Search(
        Func<string, Dictionary<string, object?>, Task<HttpResponse<ServerResponseData<MatchmakingTicketResponse>>>> ask, Dictionary<string, object?> body, MatchMakingCode code)
    {
        matchingStatus = MatchingStatus.Matching;
        isFound = false;
        var mine = attempt.Current;
        try
        {
            var response = await ask(_vlmJwt, body);
            if (mine.IsOver)
                return false;
            if (!response.HasError && response.result?.data is { socket: not null } ticket)
            {
                _ticketId = ticket.ticketId;
                Log.Info(TAG, $"FindMatch: ticketId={_ticketId}");
                askAgain = () => ask(_vlmJwt, body);
                ConnectVlmSocket(ticket).Forget();
                await EnsureConnected(ticket, false);
                return true;
            }

            ShowErrorWhenGetMatchingFailed(response, code).Forget();
        }
        catch (Exception error)
        {
            Log.Error(TAG, "FindMatch Get Matchmaking Ticket Failed " + error.Message);
            OnShowPopupErrorFindMatch(null);
        }

        matchingStatus = MatchingStatus.MatchFailed;
        return false;
    }

    private bool IsConnectSuccess() => _socketService?.GetState() == SocketState.Open;

    /// <summary>Waits for the socket that was just made; if it doesn't open, tries the next host.</summary>
    private async Task EnsureConnected(MatchmakingTicketResponse ticket, bool isTrySwitchToProxy)
    {
        var mine = attempt.Current;
        try
        {
            await TaskTool.WaitUntil(() => mine.IsOver || isFound || IsConnectSuccess(), Setting.timeoutWaitConnectRTMatchMakingPortal * 1000);
            if (mine.IsOver || isFound || Screens.IsSceneGame())
                return;
            if (IsConnectSuccess())
            {
                if (isTrySwitchToProxy && _proxyHostUrl != "")
                {
                    TrackBackupHost(TrackingEventName.CHANGE_PROXY_SUCCESS);
                    this.PostEvent(new SwitchToProxySignal(_currentProxyIndex));
                }

                EventFindMatchFinished?.Invoke(true);
                WatchSocket(mine).Forget();
                return;
            }

            Log.Warning(TAG, $"ConnectToRealtime: Failed to connect to Realtime with host={ticket.socket!.host} isTrySwitchToProxy={isTrySwitchToProxy}");
            if (isTrySwitchToProxy)
                TrackBackupHost(TrackingEventName.CHANGE_PROXY_FAILED);
        }
        catch (Exception error)
        {
            Log.Error(TAG, "ConnectToRealtime: " + error.Message);
        }

        if (!mine.IsOver)
            RetryConnectWithProxyHost(ticket, mine).Forget();
    }

    // nobody waits in a queue that has lost them
    private async Task WatchSocket(Latest.Turn mine, int lost = 0)
    {
        for (var isIn = lost == 0; lost < LostPatience; lost = IsConnectSuccess() ? 0 : lost + 1)
        {
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(1));
            if (mine.IsOver || matchingStatus != MatchingStatus.Matching)
                return;
            if (!isIn && IsConnectSuccess())
            {
                isIn = true;
                EventFindMatchFinished?.Invoke(true);
            }

            if (lost % NoticeSeconds == SilentPatience)
                Notices.Show("RECONNECTING_LONG", seconds: 4);
            if (_socketService?.IsTurnedAway == true)
                await Renew(mine);
        }

        matchingStatus = MatchingStatus.MatchFailed;
        await DisconnectSocket();
        if (!mine.IsOver)
            OnShowPopupErrorFindMatch(null, isLost: true);
    }

    // a server that has started anew knows nothing of the search
    private async Task Renew(Latest.Turn mine)
    {
        if (askAgain is null || await askAgain() is not { HasError: false, result.data: { socket: not null } ticket } || mine.IsOver)
            return;
        _ticketId = ticket.ticketId;
        await ConnectVlmSocket(ticket);
    }

    private async Task ConnectVlmSocket(MatchmakingTicketResponse ticket)
    {
        await DisconnectSocket();
        var host = ticket.socket!.host;
        var headers = new Dictionary<string, string>();
        if (_proxyHostUrl != "")
        {
            // the backup host passes everything on to the real one
            headers[Constant.SERVER_TARGET_HEADER] = Utilities.GetHostFromUrl(host);
            host = "https://" + _proxyHostUrl;
        }

        var socket = _socketService = new SocketIOService(host, ticket.socket.jwt, SOCKET_NAME);
        socket.SubscribeEvent<ChatRoomMessage>("message", OnMessageReceived);
        socket.SubscribeEvent<MatchLoadingData>("MatchUpdateMessage", update => EventMatchingUpdate?.Invoke(update));
        socket.SubscribeEvent<MatchFoundData>("MatchFoundMessage", OnMatchFoundMessage);
        socket.SubscribeEvent<object>("MatchNotFoundMessage", _ => OnMatchNotFoundMessageAction?.Invoke());
        if (IsHero(ticket.socket.jwt))
        {
            socket.SubscribeEvent<FoundSuitableMatchForHeroData>("SuitableMatchFoundMessage", offer =>
            {
                call.Next();
                OnSuitableMatchForHeroFound?.Invoke(offer.gameMode);
            });
        }

        socket.Connect(null, headers);
    }

    private static bool IsHero(string jwt) =>
        JwtParser.GetPayloadAsDictionary(jwt)?.GetValueOrDefault("is_hero") is { } hero && bool.TryParse(Convert.ToString(hero, CultureInfo.InvariantCulture), out var yes) && yes;

    private async Task RetryConnectWithProxyHost(MatchmakingTicketResponse ticket, Latest.Turn mine)
    {
        if (IsConnectSuccess())
        {
            EventFindMatchFinished?.Invoke(true);
            return;
        }

        await DisconnectSocket();
        if (mine.IsOver)
            return;
        var hosts = Setting.proxyHostSetting.GetListProxyHost();
        if (hosts.Count == 0)
            Log.Warning(TAG, "VerifyRealtimeConnection: No Backup Host for MMK");
        if (hosts.Count == 0 || ++_currentProxyIndex >= hosts.Count)
        {
            // when no host answers, mostly the player's own line is broken
            ResetProxy();
            ConnectVlmSocket(ticket).Forget();
            await WatchSocket(mine, LostAmongHosts);
            return;
        }

        Notices.Show("RECONNECTING_LONG", seconds: 4);
        _proxyHostUrl = hosts[_currentProxyIndex];
        ConnectVlmSocket(ticket).Forget();
        await EnsureConnected(ticket, true);
    }

    private void OnMessageReceived(ChatRoomMessage line)
    {
        if (line is not { type: ChatRoomMessage.Type, data.msg: { } message, sender: { Avatar: { } avatar, DisplayName: { } name, PlayfabId: { } sender }, req_id: { } request })
            return;

        // after a break, all that was said comes again
        if (line.id is { } id && !read.Add(id))
            return;
        var time = long.TryParse(line.iat, CultureInfo.InvariantCulture, out var seconds)
            ? DateTime.UnixEpoch.AddSeconds(seconds).ToString("u", CultureInfo.InvariantCulture)
            : Utilities.GetServerEstimatedDateTime().ToString("u", CultureInfo.InvariantCulture);
        OnChatReceived?.Invoke(message, name);
        OnMatchingChatReceived?.Invoke(new(line.id ?? Guid.NewGuid().ToString(), request, sender, time, name, avatar.currentAvatar, message));
        StopTimeoutCountdown?.Invoke(false);
    }

    private void TrackBackupHost(string name) => TrackingService.LogEvent(name, [new("d_service", SERVICE_NAME), new("d_backup_proxy", _proxyHostUrl)]);
}
