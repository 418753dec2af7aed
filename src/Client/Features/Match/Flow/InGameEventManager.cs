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
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private VibrationManager _vibrationManager = null!;

    /// <summary>The player casts an ability.</summary>
    public Action<CastAbilityData>? CastAbilityRequest { get; set; }

    /// <summary>The player votes with the pack.</summary>
    public Action<int>? ZazovudaVoteRequest { get; set; }

    /// <summary>Writes a line into the chat of the match.</summary>
    public Action<string, InGameLogChatType>? ShowLogChatInfo { get; set; }

    /// <summary>Whether somebody can take a microphone.</summary>
    public Action<bool>? ChangeMicStageReady { get; set; }

    /// <summary>The player has left a microphone, and all of them rest.</summary>
    public Action? WaitingJoinVoiceChat { get; set; }

    /// <summary>Another stage has begun, and everybody has taken notice.</summary>
    public event Action<TimeSystem.Stage>? OnStageBegun;

    private PlayerController? Mine => _ingameDataAdmin.playerControllerMine;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    /// <summary>An older form of <see cref="CastAbilityRequest"/>.</summary>
    public void OnCastAbilityRequest(Ability.Code abilityCode, int seat1, int seat2, int targetGangCode, int targetRoleCode) =>
        Ask(() => world.matchChoices.Cast(abilityCode, seat1, seat2, targetGangCode, targetRoleCode));

    public void VillagerVoteRequest(int seat) => Ask(() => world.matchChoices.Vote(seat));

    public void BlasterBombHolderPassBombRequest(int seat) => Ask(() => world.matchChoices.PassBomb(seat));

    public void EventPlayerWantToThrowItem(int from, int to, string item, int quantity) => Ask(() => _realTimeManagerPortal.SendThrowItem(from, to, item, quantity));

    /// <param name="isDead">1 for yes.</param>
    public void ShowEmoticon(int sender, string emoji, int isDead) => AtSeat(sender, seat => seat.Gestures.ShowEmoticon(emoji, isDead));

    public void ShowFxJoinMicMine(bool isShow) => world.matchEffects.OnShowFxJoinMicMine(isShow);

    public void ShowFxWarningJoinMicMine() => world.matchEffects.OnShowFxWarningJoinMicMine();

    public void ShowFxMeDead() => world.matchEffects.OnShowFxMeDead();

    internal void OnReceivedGameDeckPacket(Dictionary<RoleCode, int> deck) => world.roleSetupController.SetupGameDeckData(deck);

    internal void OnReceivedThrowItemPacket(int from, int to, string item, int quantity) => world.matchEffects.OnShowItemThrow(from, to, item, quantity);

    internal void OnReceiveInfoPongToSync(PongInfo pong)
    {
        Mine?.Presence.OnInfoPong();

        // while the past is told, the present has to wait
        if (!_realTimeManagerPortal.IsCatchingUp)
            SynchronizeTimeAndStage(pong);
    }

    protected override void OnCreate()
    {
        world = GameWorld.Instance;
        _ingameDataAdmin = world.inGameDataAdmin;
        _realTimeManagerPortal = world.realTimeManagerPortal;
    }

    protected override void OnActivated()
    {
        CheckServerPortal();
        if (wired)
            return;

        // the portal and the chat are parts of this screen and go with it
        wired = true;
        _realTimeManagerPortal.OnReceivedChatMessagePacket += OnReceivedChatMessagePacket;
        _realTimeManagerPortal.OnUserGotBanned += world.matchExit.HandleUserGotBanned;
        _realTimeManagerPortal.OnUpdatePlayerChannelPublic += row => AtBoundSeat(row, static (seat, row) => seat.OnUpdatePlayerChannelPublic(row));
        _realTimeManagerPortal.OnSeerResponse += OnSeerResponse;

        // time that was given meanwhile is no news any more
        _realTimeManagerPortal.OnCaughtUp += () => (endedAt, endsAt, isAskedAgain) = (endsAt, double.NaN, false);
        _realTimeManagerPortal.OnCheckAbilityWitchRevivalSuccess += () => AtSeat(_ingameDataAdmin.seatWitchRevival, static seat => seat.ShowFxWitchRevival());
        ZazovudaVoteRequest += seat => Ask(() => world.matchChoices.VoteWithPack(seat));
        CastAbilityRequest += data => Ask(() => world.matchChoices.Cast(data));
        ShowLogChatInfo += (text, type) => world.inGameChatLogController.OnShowLogChatInfo(text, type, 0);
        world.inGameChatLogController.OnSendChatMessageClicked += world.gameMiscController.OnSendChatMessageClicked;
        world.inGameChatLogController.OnSendChatMessageClicked += _ => world.gameTutorialController.OnTalked();
    }

    private void CheckServerPortal() => _isServerPortal = Admin.clientSettingSystemData.setting.isConnectRealTimeServerPortal;

    /// <summary>Calls back at once, or after a break as soon as all that was missed has been told: a notice would be lost before.</summary>
    internal void WhenCaughtUp(Action tell) => Start(async routine =>
    {
        if (_realTimeManagerPortal.IsBehind)
            await routine.Until(() => !_realTimeManagerPortal.IsBehind);
        if (!_ingameDataAdmin.isQuitting)
            tell();
    });

    /// <summary>Calls back as soon as it is clear that the match goes on: what ends a night or a vote may end it, too.</summary>
    internal void WhenItGoesOn(Action tell) => Start(async routine =>
    {
        await routine.Until(() => !_realTimeManagerPortal.IsBehind && _ingameDataAdmin.gameStage is not (TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting));
        if (!_ingameDataAdmin.isQuitting && _ingameDataAdmin.gameStage != TimeSystem.Stage.End)
            tell();
    });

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

    internal void OnServerSendMessage(StageEvent stageEvent)
    {
        if (stageEvent.localizeKey is "VOTE_ENDS_SOON" or "VOTE_PROLONGED")
        {
            OnVoteEndMoved(isLater: stageEvent.localizeKey == "VOTE_PROLONGED");
            return;
        }

        var text = stageEvent.GetLocalizeMessage(_ingameDataAdmin.NameOfSeat);
        ShowLogChatInfo?.Invoke(text, InGameLogChatType.system);
        switch (stageEvent.localizeKey)
        {
            case "SERVER_MESSAGE_WHITE_REAPER_DEATH" or "SERVER_MESSAGE_BLACK_REAPER_DEATH":
                world.gameMiscController.ShowNotice(text);
                break;
            case "SERVER_MESSAGE_CURSED_BITTEN" or "SERVER_MESSAGE_GUEST_JAILED":
                Notices.Show(text, 5);
                break;
            case "SERVER_MESSAGE_IDLE" when !_realTimeManagerPortal.IsCatchingUp && !_pWFManager.IsFriend():
                // whoever looks away has to find it later
                Popups.ShowPopupGenericInfo(text);
                Sounds.PlaySound(AUDIOLIST.not_ready);
                Game.Current.Platform.CallPlayer();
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
