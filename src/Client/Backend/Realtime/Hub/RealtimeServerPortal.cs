using System.Diagnostics;

namespace Duskhollow;

/// <summary>The link of a match: hands each packet on once, one a step, and fetches what was missed.</summary>
public sealed partial class RealtimeServerPortal : Component
{
    private const string TAG = nameof(RealtimeServerPortal);
    private const int RewardPatience = 10000;
    private const float IdleSeconds = 0.5f;
    private const float CatchUpSpeed = 2;
    private const int UsualFetchSize = 20;

    /// <summary>With more packets than these the match is behind, and catches up for as many milliseconds of each step.</summary>
    private const int Backlog = 25;

    private const int CatchUpMilliseconds = 4;

    /// <summary>After so many seconds without an answer missed packets are asked for again.</summary>
    private const float FetchPatience = 10;

    private static readonly Dictionary<string, Action<IMatchReceiver, object>> handlers = new()
    {
        [EventName.UPDATE_PUBLIC_DATA] = static (to, data) => to.ServerUpdatePublicChannelPatch((PublicData)data),
        [EventName.UPDATE_PRIVATE_DATA] = static (to, data) => to.ServerUpdatePlayerPrivatePatch((PrivateData)data),
        [EventName.UPDATE_ZAZOVUDA_DATA] = static (to, data) => to.UpdateZazovudaChannelPatch((ZazovudaData)data),
        [EventName.UPDATE_HELL_DATA] = static (to, data) => to.UpdateHellChannelPatch((HellData)data),
        [EventName.UPDATE_JAIL_DATA] = static (to, data) => to.UpdateInJailChannelPatch((InJailData)data),
        [EventName.UPDATE_BED_DATA] = static (to, data) => to.UpdateInBedChannelPatch((InBedData)data),
        [EventName.UPDATE_CUPID_DATA] = static (to, data) => to.UpdateCupidChannelPatch((CupidData)data),
        [EventName.UPDATE_VAMPIRE_DATA] = static (to, data) => to.UpdateVampireChannelPatch((VampireData)data),
        [EventName.UPDATED_LITTLE_GIRL_DATA] = static (to, data) => to.UpdateLittleGirlChannelPatch((LittleGirlData)data),
        [EventName.UPDATE_BOMBER_DATA] = static (to, data) => to.UpdateBomberChannelPatch((BomberData)data),
        [EventName.UPDATE_REAPER_DATA] = static (to, data) => to.UpdateReaperChannelPatch((ReaperData)data),
        [EventName.SEER_TRUE_SIGN_RESULT] = static (to, data) => to.ResponseAbilitySeerTrueSign((SeerTrueSignData)data),
        [EventName.SEER_TRUE_SENSE_RESULT] = static (to, data) => to.ResponseAbilityAuraSeerTrueSense((SeerTrueSenseData)data),
        [EventName.DETECTIVE_INVESTIGATION_RESULT] = static (to, data) => to.ResponseAbilityDetective((DetectiveInvestigateData)data),
        [EventName.INSPECTOR_INVESTIGATION_RESULT] = static (to, data) => to.ResponseAbilityInspector((DetectiveInvestigateData)data),
        [EventName.BEAST_TAMER_CAST_RESULT] = static (to, data) => to.ResponseAbilityBeastTamer((BeastTamerCastData)data),
        [EventName.ZAZOVUDA_SHAMAN_TARGET] = static (to, data) => to.ResponseZazovudaShaman((int)data),
        [EventName.SANTA_CLAUS_DATA] = static (to, data) => to.ResponseAbilitySantaClausSendGift((SantaClausData)data),
        [EventName.SHOW_EMOJI] = static (to, data) => to.ResponseEmoji((EmojiData)data),
        [EventName.SHOW_MESSAGE] = static (to, data) => to.ResponseChatMessage((InGameChatMessageData)data),
        [EventName.THROW_ITEM] = static (to, data) => to.ResponseThrowStuff((ThrowItemData)data),
        [EventName.MATCH_REWARD_DATA] = static (to, data) => to.OnMatchReward((PlayerMatchReward)data),
        [EventName.SERVER_SEND_MESSAGE] = static (to, data) => to.ResponseServerSendMessage((StageEvent)data),
        [EventName.PONG] = static (to, data) => to.OnInfoPong((PongInfo)data),
        [EventName.HERO_JOINING] = static (to, data) => to.OnHeroJoining((HeroJoiningData)data),
    };

    private readonly Queue<PacketSentToPlayer> _queueConsumingPacket = [];
    private readonly Queue<PacketSentToPlayer> _queuePendingPacket = [];
    private readonly HashSet<int> _dictConsumedPacket = [];
    private HubService? _hubService;
    private HubManager? _hubManager;
    private GameplayTechnicalSetting _gameplayTechSetting = new();
    private bool _hasReceivedMatchRewardData;
    private int _latestConsumedPacketId;
    private int _latestReconnectPacketId;
    private double fetchedAt;

    // new packets can come before the missed ones were asked for, and have to wait for those, too
    private bool holdsBack;

    /// <summary>Who gets the packets.</summary>
    public IMatchReceiver? Receiver { get; set; }

    /// <summary>Whether there is no connection, not even one that is down for the moment.</summary>
    public bool IsHubServiceTerminated => _hubService is null;

    /// <inheritdoc cref="HubService.HasFallenSilent"/>
    public bool HasFallenSilent => _hubService is { HasFallenSilent: true };

    /// <summary>Whether packets that were missed are still being handed on.</summary>
    public bool IsCatchingUp { get; private set; }

    /// <summary>The player leaves, and no news matter any more but the reward.</summary>
    public bool IsLeaving { get; set; }

    /// <summary>Whether missed packets are being fetched; new ones wait meanwhile.</summary>
    public bool IsProcessingReconnectPackets { get; private set; }

    /// <summary>How many packets haven't been handed on yet.</summary>
    internal int Waiting => _queueConsumingPacket.Count + _queuePendingPacket.Count;

    private int FetchSize => _gameplayTechSetting.reconnectFetchSize < 1 ? UsualFetchSize : _gameplayTechSetting.reconnectFetchSize;

    /// <summary>Opens the link of a match.</summary>
    public async Task Connect(string accessToken, string hostUrl, HubManager hubManager, TechnicalSetting technicalSetting)
    {
        _hubManager = hubManager;
        _gameplayTechSetting = technicalSetting.gameplay;
        var token = new ConstJwtProvider(accessToken);
        if (token.IsJwtExpired())
        {
            OnRTError("TOKEN_EXPIRED");
            return;
        }

        var hub = new HubService(hostUrl, token, technicalSetting.proxyHostSetting, _gameplayTechSetting.hub, index => this.PostEvent(new SwitchToProxySignal(index)));
        hub.OnRTConnected += () => Receiver?.OnRealtimeConnected();
        hub.OnRTReconnecting += OnRTReconnecting;
        hub.OnRTReconnect += () => Receiver?.OnRealtimeReconnected();
        hub.OnRTClosed += OnRTClosed;
        hub.OnRTError += OnRTError;
        _hubService = hub;
        await hubManager.AddHub(hub);
        hub.SubscribeEvent<int>("BeforeDestroy", OnServerSendBeforeDestroy);
        hub.SubscribeEvent<PacketSentToPlayer?>(EventName.FETCH_PACKETS_DATA, OnReconnectFetchMessage);
        foreach (var channel in handlers.Keys)
            hub.SubscribeEvent<PacketSentToPlayer?>(channel, EnqueueDirectPacket);
        _hasReceivedMatchRewardData = false;
        holdsBack = true;
        Receiver?.OnRealtimeBeginConnect();
        await hub.Connect(false);
    }

    /// <summary>Closes the link.</summary>
    /// <param name="isEndGame">The reward is still waited for, for some seconds.</param>
    public async Task Disconnect(bool isEndGame)
    {
        Receiver?.OnRealtimeConnectionClosing();
        if (_hubService is not { } hub)
        {
            const string missing = "Disconnect: called when _hubService == null";
            Log.Error(TAG, missing);
            Receiver?.OnRealtimeConnectionClosed(missing);
            return;
        }

        if (isEndGame)
            await TaskTool.WaitUntil(() => _hasReceivedMatchRewardData, RewardPatience);
        await hub.Disconnect();
        if (_hubService == hub)
            OnRTClosed();
    }

    /// <inheritdoc cref="HubService.SendRealTimeRequest(ClientOpCode, Dictionary{string, object?})"/>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, Dictionary<string, object?> data) => _hubService?.SendRealTimeRequest(clientOpCode, data) ?? Lost(clientOpCode);

    /// <inheritdoc cref="HubService.SendRealTimeRequest(ClientOpCode, Dictionary{string, object?})"/>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, int data) => _hubService?.SendRealTimeRequest(clientOpCode, data) ?? Lost(clientOpCode);

    /// <inheritdoc cref="HubService.SendRealTimeRequest(ClientOpCode, Dictionary{string, object?})"/>
    public Task<string?> SendRealTimeRequest(ClientOpCode clientOpCode, string data) => _hubService?.SendRealTimeRequest(clientOpCode, data) ?? Lost(clientOpCode);

    /// <summary>Asks for the whole match so far.</summary>
    public void StartRecoverPacketProcessAfterConnectionFirstEstablish() => SendFetchRecoveryPacket(0, "OnConnectionFirstEstablished");

    /// <summary>Asks for what came while the link was down.</summary>
    public void StartRecoverPacketProcessAfterReconnected() => SendFetchRecoveryPacket(_latestConsumedPacketId, "OnReconnected");

    /// <summary>The line is down; what comes with the next one waits for what was missed.</summary>
    internal void OnRTReconnecting()
    {
        holdsBack = true;

        // it may have broken in the middle of a catch-up
        Game.Current.Clock.Scale = 1;
        Receiver?.OnRealtimeReconnecting();
    }

    /// <summary>Takes a packet as it comes.</summary>
    internal void EnqueueDirectPacket(PacketSentToPlayer? packet)
    {
        if (packet is null)
            Log.Error(TAG, "EnqueueDirectPacket: trying to enqueue null packet!");

        // what time it is can't wait until all that was missed has been told
        else if (!holdsBack || packet.targetChannel != EventName.PONG)
            (holdsBack ? _queuePendingPacket : _queueConsumingPacket).Enqueue(packet);
    }

    /// <summary>Takes a page of missed packets; they go before all new ones.</summary>
    internal void OnReconnectFetchMessage(PacketSentToPlayer? envelope)
    {
        if (!IsProcessingReconnectPackets)
            return;
        var page = (envelope?.packet as List<PacketSentToPlayer>)?.Where(static packet => packet is not null).ToList() ?? [];
        // a late answer to a question that was asked again: following it up would fetch everything twice
        if (page.Count > 0 && page[0].packetId <= _latestReconnectPacketId)
            return;
        Game.Current.Clock.Scale = CatchUpSpeed;
        foreach (var packet in page)
        {
            _queueConsumingPacket.Enqueue(packet);
            _latestReconnectPacketId = packet.packetId;
        }

        if (page.Count >= FetchSize)
        {
            SendFetchRecoveryPacket(_latestReconnectPacketId, "FetchMorePage");
            return;
        }

        EndRecovery();
        EndCatchingUpIfDone();
    }

    protected override void OnCreate() => Start(async routine =>
    {
        while (true)
        {
            if (_queueConsumingPacket.Count == 0)
            {
                await routine.Seconds(IdleSeconds);
                continue;
            }

            var began = Stopwatch.GetTimestamp();
            PacketSentToPlayer packet;
            do
            {
                packet = _queueConsumingPacket.Dequeue();
                ConsumePacket(packet);
                EndCatchingUpIfDone();
            }
            while (_queueConsumingPacket.Count > Backlog && !BeginsStage(packet) && Stopwatch.GetElapsedTime(began).TotalMilliseconds < CatchUpMilliseconds);

            // a slow frame has several steps
            await (BeginsStage(packet) ? routine.NextFrame() : routine.FixedStep());
        }
    });

    protected override void Tick()
    {
        if (IsProcessingReconnectPackets && _hubService?.IsConnected() == true && Game.Current.Real.Time - fetchedAt > FetchPatience)
            SendFetchRecoveryPacket(_latestReconnectPacketId, "NoAnswer");
    }

    protected override void OnDestroyed()
    {
        // the clock is everybody's
        EndRecovery();
        if (_hubService is not { } hub)
            return;
        CleanUpHubService();
        hub.Disconnect().Forget();
    }

    private void ConsumePacket(PacketSentToPlayer packet)
    {
        if (!_dictConsumedPacket.Add(packet.packetId))
        {
            Log.Warning(TAG, $"ConsumePacket: ignoring duplicate packetId={packet.packetId} targetChannel={packet.targetChannel}");
            return;
        }

        if (packet.packetId < _latestConsumedPacketId)
            Log.Warning(TAG, $"ConsumePacket: what is happening? packet.packetId={packet.packetId} < _latestConsumedPacketId={_latestConsumedPacketId}");
        _latestConsumedPacketId = packet.packetId;
        if (!handlers.TryGetValue(packet.targetChannel, out var handle))
        {
            Log.Error(TAG, "ConsumePacket: unhandled eventName=" + packet.targetChannel);
            return;
        }

        try
        {
            if (Receiver is not null && packet.packet is { } data && !(IsLeaving && packet.targetChannel != EventName.MATCH_REWARD_DATA))
                handle(Receiver, data);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }

        _hasReceivedMatchRewardData |= packet.targetChannel == EventName.MATCH_REWARD_DATA;
    }

    private void SendFetchRecoveryPacket(int latestPacketId, string source)
    {
        Log.Info(TAG, $"SendFetchRecoveryPacket source={source} latestPacketId={latestPacketId} fetchSize={FetchSize}");
        _latestReconnectPacketId = latestPacketId;
        IsProcessingReconnectPackets = IsCatchingUp = holdsBack = true;
        SendRealTimeRequest(ClientOpCode.FetchPacketSentToMe, new Dictionary<string, object?> { ["lastReceivedPacketId"] = latestPacketId, ["fetchSize"] = FetchSize }).Forget();
        fetchedAt = Game.Current.Real.Time;
    }

    // until the own role is known, a stage waits a frame longer than what follows it would
    private static bool BeginsStage(PacketSentToPlayer packet) => packet.packet is PublicData { timeData: not null };

    private void EndCatchingUpIfDone()
    {
        if (!IsCatchingUp || IsProcessingReconnectPackets || (_queueConsumingPacket.Count > 0 && _latestConsumedPacketId < _latestReconnectPacketId))
            return;
        IsCatchingUp = false;
        Receiver?.OnRecoverPacketProcessCompleted();
    }

    private void EndRecovery()
    {
        holdsBack = false;
        while (_queuePendingPacket.TryDequeue(out var waiting))
            _queueConsumingPacket.Enqueue(waiting);
        if (!IsProcessingReconnectPackets)
            return;
        IsProcessingReconnectPackets = false;
        Game.Current.Clock.Scale = 1;
    }

    private async void OnServerSendBeforeDestroy(int reason)
    {
        const int over = 1, lost = 2;
        Receiver?.ShowPopupErrorConfirmAndCloseConnection(Utilities.GetLocalize(reason switch { over => "MATCH_END_GAME", lost => "MATCH_LOST", _ => "ERROR_FROM_SERVER" }), "", false);
        if (reason != lost)
            return;
        try
        {
            // no result screen tells what was paid for the match, so home has to know
            await Playfab.PlayerService.LoadDataAdmin();
        }
        catch (InvalidOperationException error)
        {
            Log.Warning(TAG, error.Message);
        }
    }

    private void OnRTClosed()
    {
        IsCatchingUp = false;
        CleanUpHubService();
        EndRecovery();
        Receiver?.OnRealtimeConnectionClosed(null);
    }

    private void OnRTError(string error)
    {
        IsCatchingUp = false;
        CleanUpHubService();
        EndRecovery();
        Receiver?.OnRealtimeConnectError(error);
    }

    private void CleanUpHubService()
    {
        if (_hubService is not { } hub)
            return;
        _hubService = null;
        _hubManager?.RemoveHub(hub);
    }

    private static Task<string?> Lost(ClientOpCode clientOpCode)
    {
        Log.Error(TAG, $"SendRealTimeRequest: cannot send {clientOpCode}, the connection is closed");
        return Task.FromResult<string?>("closed");
    }
}
