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

    /// <summary>What the own ability is aimed at.</summary>
    public Choices Choices { get; } = new();

    // the own ability has nothing to do with the village's vote
    private readonly Choices ballots = new();
    private int votes;
    private int seatOnItsWay = -1;

    // the last choices that the server has taken, one for each thing to do, and the last one that the own ability has made
    private readonly Dictionary<Ability.Code, Choice> counted = [];
    private Choice latest;
    private int chosen;

    private PlayerController? Mine => _ingameDataAdmin.playerControllerMine;

    private (TimeSystem.Stage, int) Now => (_ingameDataAdmin.gameStage, _ingameDataAdmin.numberNight);

    // a vote is for no ability
    private Choice ChoiceOf(int seat, int second = -1, Ability.Code ability = Ability.Code.None) => new(ability, seat, second, Now, ++chosen);

    private static bool IsText => GameManager.battleType == BattleType.Text;

    /// <summary>An older form of <see cref="CastAbilityRequest"/>.</summary>
    public void OnCastAbilityRequest(Ability.Code abilityCode, int seat1, int seat2, int targetGangCode, int targetRoleCode)
    {
        var choice = ChoiceOf(seat1, seat2, abilityCode);
        Ask(() => Choices.Follow(_realTimeManagerPortal.CastAbilityRequest(abilityCode, seat1, seat2, targetGangCode, targetRoleCode), () => TakeBackAbility(choice)));
    }

    // of several votes over a slow line only the last one counts
    public void VillagerVoteRequest(int seat)
    {
        var (vote, choice) = (++votes, ChoiceOf(seat));
        ShowVoteOnItsWay(-1);
        Ask(() => ballots.Follow(_realTimeManagerPortal.SendVillagerVoteRequest(seat), () => TakeBackVote(choice), ShowLate, _ =>
        {
            Count(choice);
            world.gameTutorialController.OnVoted();
        }));

        void ShowLate(bool isLate)
        {
            if (vote == votes)
                ShowVoteOnItsWay(isLate ? seat : -1);
        }
    }

    private void ShowVoteOnItsWay(int seat)
    {
        if (seat == seatOnItsWay)
            return;
        _ingameDataAdmin.GetSeat(seatOnItsWay)?.Votes.ShowOnItsWay(false);
        seatOnItsWay = seat;
        var target = _ingameDataAdmin.GetSeat(seat);
        target?.Votes.ShowOnItsWay(true);
        world.gameMiscController.ShowVoteOnItsWay(target);
        world.gameTutorialController.OnVoteOnItsWay(target is not null);
    }

    public void BlasterBombHolderPassBombRequest(int seat)
    {
        var choice = ChoiceOf(seat, ability: Ability.Code.BlasterPlantBomb);
        Ask(() => Choices.Follow(_realTimeManagerPortal.SendPassBlasterBombRequest(seat), () => TellRefusal(choice)));
    }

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
        ZazovudaVoteRequest += seat =>
        {
            var choice = latest = ChoiceOf(seat);
            Ask(() => Choices.Follow(_realTimeManagerPortal.SendZazovudaVoteRequest(seat), () => TakeBackVote(choice), taken: isLate =>
            {
                Count(choice);
                TellArrival(choice, isLate && seat >= 0);
            }));
        };
        CastAbilityRequest += data =>
        {
            var choice = latest = ChoiceOf(data.targetIndex1, data.targetIndex2, (Ability.Code)data.ability);
            Ask(() => Choices.Follow(_realTimeManagerPortal.CastAbilityRequest(data), () => TakeBackAbility(choice), taken: isLate =>
            {
                Count(choice);
                if (choice == latest)
                    OnCast(data, isLate);
                TellArrival(choice, isLate);
            }));
        };
        ShowLogChatInfo += (text, type) => world.inGameChatLogController.OnShowLogChatInfo(text, type, 0);
        world.inGameChatLogController.OnSendChatMessageClicked += world.gameMiscController.OnSendChatMessageClicked;
        world.inGameChatLogController.OnSendChatMessageClicked += _ => world.gameTutorialController.OnTalked();
    }

    private void CheckServerPortal() => _isServerPortal = Admin.clientSettingSystemData.setting.isConnectRealTimeServerPortal;

    private void TakeBackVote(Choice choice)
    {
        // whoever has come back to his first choice has it, though the last tap came too late
        if (IsCounted(choice))
            return;
        if (_ingameDataAdmin.nbSeatVoteChoose == choice.Seat)
            _ingameDataAdmin.nbSeatVoteChoose = -1;
        TellRefusal(choice);
    }

    // the player begins anew, with what can be done now
    private void TakeBackAbility(Choice choice)
    {
        if (IsCounted(choice))
            return;
        HideAllTargetResponse();
        world.gameAbilityController.SetUIButtonAbility(_ingameDataAdmin.gameStage);
        TellRefusal(choice);
    }

    private void OnCast(CastAbilityData data, bool isLate)
    {
        world.gameAbilityController.OnCast((Ability.Code)data.ability);

        // after a break the vote may be over already, and its news come only now
        if (!isLate && (Ability.Code)data.ability is Ability.Code.WitchKill or Ability.Code.AngelKill && _ingameDataAdmin.GetSeat(data.targetIndex1) is { isDead: false } struck)
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("STRIKE_AFTER_VOTE"), struck.Mention), 5);

        // a break has wiped the mark away, and the night may be over by now
        if (isLate && _ingameDataAdmin.gameStage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight && Mine is { playerData.isAbilityUsed: false } && TargetMark.Of(OwnRole) is not null && _ingameDataAdmin.GetSeat(data.targetIndex1) is { isDead: false } target)
            target.Answers.AbilityTargetFx(OwnRole, true);
    }

    private bool IsCounted(Choice choice) => counted.GetValueOrDefault(choice.For) with { Number = choice.Number } == choice;

    // answers that come together come in any order
    private void Count(Choice choice)
    {
        if (choice.Number > counted.GetValueOrDefault(choice.For).Number)
            counted[choice.For] = choice;
    }

    // what has come of it is told after it; whoever has thought better of it meanwhile needn't hear of it
    private void TellArrival(Choice choice, bool isLate)
    {
        if (isLate && choice == latest && _ingameDataAdmin.gameStage != TimeSystem.Stage.End)
            ShowLogChatInfo?.Invoke(OfChoice(choice.Seats, "CHOICE_ARRIVED_FOR", "CHOICE_ARRIVED"), InGameLogChatType.system);
    }

    // after a break the answer to a choice that came too late belongs behind what was missed meanwhile
    private void TellAfterwards(string text) => WhenCaughtUp(() =>
    {
        if (_ingameDataAdmin.gameStage == TimeSystem.Stage.End)
            return;
        Notices.Show(text);
        ShowLogChatInfo?.Invoke(text, InGameLogChatType.system);
    });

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

    // whoever changes his mind over a slow line has two choices under way, and only one of them counts
    private string OfChoice(IEnumerable<int> seats, string ofSomebody, string ofNobody) => NamesOf(seats) is { Length: > 0 } names
        ? Utilities.GetLocalizeParameter(Utilities.GetLocalize(ofSomebody), names) : Utilities.GetLocalize(ofNobody);

    // whoever has chosen nobody but himself needs no name
    private string NamesOf(IEnumerable<int> seats)
    {
        PlayerController[] targets = [.. seats.Select(_ingameDataAdmin.GetSeat).OfType<PlayerController>()];
        return targets.All(static target => target.isMine) ? "" : Utilities.InWords([.. targets.Select(static target => target.Mention)]);
    }

    // after a break so much is told at once that a passing notice alone is easily missed
    private void TellRefusal(Choice choice)
    {
        // of two targets one may stay the same
        var before = counted.GetValueOrDefault(choice.For) is var last && last.At == choice.At ? last.Seats : [];
        var text = OfChoice(choice.Seats.Except(before), choice.At == Now && !_realTimeManagerPortal.IsBehind ? "CHOICE_IMPOSSIBLE" : "CHOICE_TOO_LATE", "Your choice came too late, or can't be made.");
        if (NamesOf(before.Except(choice.Seats)) is { Length: > 0 } instead)
            text += " " + Utilities.GetLocalizeParameter(Utilities.GetLocalize("CHOICE_BEFORE_COUNTS"), instead);
        TellAfterwards(text);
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

    /// <summary>Whom the player has chosen and for what, in which stage, and after how many others.</summary>
    private readonly record struct Choice(Ability.Code For, int Seat, int Second, (TimeSystem.Stage, int) At, int Number)
    {
        public int[] Seats => [Seat, Second];
    }
}
