namespace Duskhollow;

/// <summary>The switchboard of a match: brings the server's news to the seats and panels in their order, and the players' wishes to the server.</summary>
public sealed partial class InGameEventManager : SingletonMono<InGameEventManager>
{
    private const string TAG = nameof(InGameEventManager);

    private bool _isServerPortal = true;
    private bool wired;
    private GameWorld world = null!;
    private InGameDataAdmin _ingameDataAdmin = null!;
    private RealTimeManagerPortal _realTimeManagerPortal = null!;
    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private SoundManager _soundManager = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private VibrationManager _vibrationManager = null!;
    [Manager] private PopupManager _popupManager = null!;

    // Whoever wants something calls one of these.

    public Action<int>? ZazovudaVoteRequest { get; set; }

    public Action<int>? VillagerVoteRequest { get; set; }

    public Action<int>? BlasterBombHolderPassBombRequest { get; set; }

    public Action<CastAbilityData>? CastAbilityRequest { get; set; }

    public Action? HideHintTargetAllPlayer { get; set; }

    public Action<bool>? ActiveAllButtonAbilityOtherPlayer { get; set; }

    public Action? HideAllTargetResponse { get; set; }

    /// <summary>The seats at which the wolves' leader aims.</summary>
    public Action<List<int>>? SetUIZazovudaLeader { get; set; }

    /// <summary>The seats at which the bomber aims.</summary>
    public Action<List<int>>? SetUIBomberAbilityTarget { get; set; }

    public Action? OnBomberTriggerBombs { get; set; }

    public Action? OnShowBlasterBombHolderPassBombTarget { get; set; }

    public Action<int>? OnSelectZazovudaAnestheticTarget { get; set; }

    /// <summary>Every seat listens: something is about to be thrown, or not any more.</summary>
    public Action<bool>? ShowHintItemThrow { get; set; }

    /// <summary>Seat, name of the emoji, and 1 when the sender is dead.</summary>
    public Action<int, string, int>? ShowEmoticon { get; set; }

    /// <summary>From seat, to seat, item, quantity.</summary>
    public Action<int, int, string, int>? EventPlayerWantToThrowItem { get; set; }

    public Action<bool>? ShowFxJoinMicMine { get; set; }

    public Action? ShowFxWarningJoinMicMine { get; set; }

    public Action? ShowFxMeDead { get; set; }

    public Action<string, InGameLogChatType>? ShowLogChatInfo { get; set; }

    public Action<int>? SendClientJoinMicRequest { get; set; }

    public Action<int>? SendClientLeaveMicRequest { get; set; }

    public Action<bool>? SetMicStateReadyJoin { get; set; }

    public Action<bool>? ChangeMicStageReady { get; set; }

    public Action? WaitingJoinVoiceChat { get; set; }

    public Action? ReconnectVivox { get; set; }

    /// <summary>The player leaves a running match.</summary>
    public Action? EventPlayerWantToQuit { get; set; }

    /// <summary>The player leaves a match that is over.</summary>
    public Action? EventPlayerEndGame { get; set; }

    /// <summary>Another stage has begun, and everybody has taken notice.</summary>
    public event Action<TimeSystem.Stage>? OnStageBegun;

    private PlayerController? Mine => _ingameDataAdmin.playerControllerMine;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    /// <summary>An older form of <see cref="CastAbilityRequest"/>.</summary>
    public void OnCastAbilityRequest(Ability.Code abilityCode, int seat1, int seat2, int targetGangCode, int targetRoleCode) =>
        Ask(() => _realTimeManagerPortal.CastAbilityRequest(abilityCode, seat1, seat2, targetGangCode, targetRoleCode));

    protected override void OnCreate()
    {
        world = GameWorld.Instance;
        _ingameDataAdmin = world.inGameDataAdmin;
        _realTimeManagerPortal = world.realTimeManagerPortal;
    }

    protected override void OnActivated()
    {
        CheckServerPortal();
        _vlmMatchmaking.OnMatchSetupFinished += OnMatchSetupFinished;
        if (wired)
            return;

        // all others are parts of this screen and go with it
        wired = true;
        ListenToStart();
        ListenToMatch();
        ListenToHud();
        ListenToSeats();
        ListenToAbilities();
        ListenToVoice();
    }

    protected override void OnDeactivated() => _vlmMatchmaking.OnMatchSetupFinished -= OnMatchSetupFinished;

    private void CheckServerPortal() => _isServerPortal = _dataAdmin.clientSettingSystemData.setting.isConnectRealTimeServerPortal;

    private void ListenToMatch()
    {
        _realTimeManagerPortal.OnReceivedGameDeckPacket += world.roleSetupController.SetupGameDeckData;
        _realTimeManagerPortal.OnServerSendMessage += OnServerSendMessage;
        _realTimeManagerPortal.OnChangeStage += OnChangeStage;
        _realTimeManagerPortal.OnReceivedChatMessagePacket += OnReceivedChatMessagePacket;
        _realTimeManagerPortal.OnReceiveInfoPongToSync += pong =>
        {
            Mine?.OnInfoPong();
            SynchronizeTimeAndStage(pong);
        };
        _realTimeManagerPortal.OnUserGotBanned += world.gameMiscController.HandleUserGotBanned;
        _realTimeManagerPortal.OnReceivedSwitchChannelPacket += OnReceivedSwitchChannelPacket;
        _realTimeManagerPortal.OnReceivedThrowItemPacket += world.gameMiscController.OnShowItemThrow;
        ZazovudaVoteRequest += seat => Ask(() => _realTimeManagerPortal.SendZazovudaVoteRequest(seat));
        VillagerVoteRequest += seat => Ask(() => _realTimeManagerPortal.SendVillagerVoteRequest(seat));
        BlasterBombHolderPassBombRequest += seat => Ask(() => _realTimeManagerPortal.SendPassBlasterBombRequest(seat));
        CastAbilityRequest += data => Ask(() => _realTimeManagerPortal.CastAbilityRequest(data));
        SendClientJoinMicRequest += mic => Ask(() => _realTimeManagerPortal.SendClientJoinMicRequest(mic));
        SendClientLeaveMicRequest += mic => Ask(() => _realTimeManagerPortal.SendClientLeaveMicRequest(mic));
        EventPlayerWantToThrowItem += (from, to, item, quantity) => Ask(() => _realTimeManagerPortal.SendThrowItem(from, to, item, quantity));
        EventPlayerWantToQuit += () => OnEventPlayerWantToQuit(false);
        EventPlayerEndGame += () => OnEventPlayerWantToQuit(true);
    }

    private void ListenToHud()
    {
        var (hud, chat) = (world.gameMiscController, world.inGameChatLogController);
        hud.OnRequestSendEmoticon += (seat, emoji, isDead) => _realTimeManagerPortal.SendEmoticon(seat, emoji, isDead ? 1 : 0);
        hud.OnRequestSendChatInGame += _realTimeManagerPortal.SendChatMessage;
        hud.OnShowChatMessageLog += message => chat.OnShowLogChatInfo(message, 0);
        hud.OnSendSuicidalRequest += OnSendSuicidalRequest;
        chat.OnSendChatMessageClicked += hud.OnSendChatMessageClicked;
        ShowLogChatInfo += (text, type) => chat.OnShowLogChatInfo(text, type, 0);
        ShowFxJoinMicMine += hud.OnShowFxJoinMicMine;
        ShowFxWarningJoinMicMine += hud.OnShowFxWarningJoinMicMine;
        ShowFxMeDead += hud.OnShowFxMeDead;
    }

    // without the match's server there is nobody to ask
    private void Ask(Action request)
    {
        if (_isServerPortal)
            request();
    }

    private void OnReceivedChatMessagePacket(MessageLogInGame message)
    {
        // whoever watches a friend reads the friend's lines as their own
        if (_pWFManager.IsFriend() && message.typeChatLog == InGameLogChatType.other && message.playerId == _pWFManager.GetOwnerId())
            message.typeChatLog = InGameLogChatType.me;
        world.inGameChatLogController.OnReceivedChatMessage(message);
    }

    private void OnServerSendMessage(StageEvent stageEvent)
    {
        var text = stageEvent.GetLocalizeMessage(_ingameDataAdmin.NameOfSeat);
        ShowLogChatInfo?.Invoke(text, InGameLogChatType.system);
        switch (stageEvent.localizeKey)
        {
            case "SERVER_MESSAGE_WHITE_REAPER_DEATH" or "SERVER_MESSAGE_BLACK_REAPER_DEATH":
                world.gameMiscController.ShowNotice(text);
                break;
            case "SERVER_MESSAGE_IDLE" when !_realTimeManagerPortal.IsCatchingUp && !_pWFManager.IsFriend():
                // whoever looks away has to find it later
                _popupManager.ShowPopupGenericInfo(text);
                _soundManager.PlaySound(AUDIOLIST.not_ready);
                break;
            case "SERVER_MESSAGE_ZAZOVUDA_ILLUSION_CAST_SKILL" when IsMist(stageEvent):
                world.gameMiscController.ShowNotice(text);
                _ingameDataAdmin.SetZazovudaMistCastStatus();
                break;
        }
    }

    private static bool IsMist(StageEvent stageEvent) =>
        stageEvent.dictLocalizeKeyValue.GetValueOrDefault("sourceRoleCode")?.ToString() is { } source && Enum.TryParse<RoleCode>(source, out var role) && role == RoleCode.ZazovudaMist;
}
