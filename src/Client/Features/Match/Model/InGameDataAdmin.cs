namespace Duskhollow;

/// <summary>What this client knows of the running match. It begins anew with every match screen.</summary>
public sealed partial class InGameDataAdmin : SingletonMono<InGameDataAdmin>
{
    private const string TAG = nameof(InGameDataAdmin);

    private bool _isZazovudaMistCastAbility;
    private RealtimeConnectionState _realtimeConnectionState = RealtimeConnectionState.InitSetup;
    [Manager] private TrackingNewUser _trackingNewUser = null!;

    /// <summary>How the link to the match's server stands.</summary>
    public enum RealtimeConnectionState
    {
        InitSetup = 0,
        ConnectIntentBegin = 1,
        ConnectIntentCompleted = 2,
        Reconnecting = 3,
        Reconnected = 4,
        DisconnectIntentBegin = 5,
        DisconnectIntentCompleted = 6,
        ConnectionError = 7,
    }

    /// <summary>The match that was found.</summary>
    public MatchingData matchingData { get; set; } = new();

    /// <summary>The deck: how often each role was dealt.</summary>
    public Dictionary<RoleCode, int> dictRoleInMatch { get; set; } = [];

    /// <summary>Roles of the deck with a good aura.</summary>
    public List<RoleCode> LsGoodRole { get; } = [];

    /// <summary>Roles of the deck whose aura says nothing.</summary>
    public List<RoleCode> LsUnknowRole { get; } = [];

    /// <summary>One entry a card: the village first, then the wolves, then all others.</summary>
    public List<RoleStatusItem> listRoleInMatchStatus { get; set; } = [];

    public List<RoleCode> lsRoleShuffle { get; set; } = [];

    /// <summary>The own seat; for those who watch a friend's match, the friend's.</summary>
    public PlayerController? playerControllerMine { get; set; }

    /// <summary>All seats, by their index.</summary>
    public PlayerController?[] lsPlayerController { get; set; } = new PlayerController?[1];

    /// <summary>Nights that have passed: 0 in the first one.</summary>
    public int numberNight { get; set; } = 1;

    public int numberDay { get; set; }

    /// <summary>So many votes hang a player.</summary>
    public int minimumMarkVoteDie { get; set; } = 1;

    public GangCode gangCodeWin { get; set; } = GangCode.Unknown;
    public TimeSystem.Stage gameStage { get; set; } = TimeSystem.Stage.Waiting;

    /// <summary>Seconds.</summary>
    public float gameStageRemainTime { get; set; } = Constant.NightDuration;

    /// <summary>Seats of whom the player knows that they are wolves.</summary>
    public List<int> lsZazovudaSeat { get; } = [];

    public Ability.Code abilityDay { get; set; } = Ability.Code.None;

    /// <summary>Whether the day began with something to use; what is gone by then is gone for good.</summary>
    public bool hadAbilityThisMorning { get; set; }

    public Ability.Code abilityNight { get; set; } = Ability.Code.None;
    public Ability.Code abilityNightSecond { get; set; } = Ability.Code.None;

    /// <summary>What the player has cast this night.</summary>
    public Ability.Code castedAbility { get; set; } = Ability.Code.None;

    /// <summary>The seat at which the ability stays aimed from night to night.</summary>
    public int persistentTargetSeat { get; set; } = -1;

    /// <summary>The seat for which the player votes.</summary>
    public int nbSeatVoteChoose { get; set; } = -1;

    public int nbSeatChoose1 { get; set; } = -1;
    public int nbSeatChoose2 { get; set; } = -1;

    /// <summary>Pictures of lovers drawn so far; every other one is the second of a pair.</summary>
    public int genderLover { get; set; }

    /// <summary>In the order of their deaths.</summary>
    public List<int> lsSeatDead { get; } = [];

    /// <summary>Whom the witch wants to bring back.</summary>
    public int seatWitchRevival { get; set; } = -1;

    /// <summary>The seat at each microphone; -1 for a free one.</summary>
    public int[] lsMicSeat { get; set; } = [-1, -1, -1];

    public int lastNightPrimaryAbilityTarget { get; set; } = -1;
    public bool isHasLittleGirlInDeck { get; set; }
    public int lawyerRemainChance { get; set; } = 1;
    public List<int> LsBomberPlaceBombTarget { get; } = [];
    public int permanentTargetDayCount { get; set; } = -1;

    /// <summary>Turns until the blaster's bomb goes off; below 1 there is none.</summary>
    public int blasterBombRemainingTurn { get; set; } = -1;

    public int blasterBombHolderIndex { get; set; } = -1;
    public int previousBlasterBombHolderIndex { get; set; } = -1;

    /// <summary>Where the player speaks.</summary>
    public VoiceChannel.Type channelVoiceJoined { get; set; } = VoiceChannel.Type.None;

    /// <summary>Where the player writes.</summary>
    public VoiceChannel.Type channelChatJoined { get; set; } = VoiceChannel.Type.None;

    public List<int> lsSeatDeadInPhase { get; } = [];

    /// <summary>What the player is about to throw.</summary>
    public ItemThrow? itemThrow { get; set; }

    public bool isReconnectingVivox { get; set; }
    public int seatImprisoned { get; set; } = -1;

    /// <summary>The wolves' seer has looked this night.</summary>
    public bool isZazovudaSeerFinish { get; set; }

    public bool isSelectZazovudaAnestheticAbility { get; set; }
    public LocalReportData playerReportData { get; set; } = new();
    public bool isWin { get; set; }
    public bool isQuitting { get; set; }

    /// <summary>What has happened so far; null until the service tells it.</summary>
    public List<StageRecord>? LsHistory { get; set; }

    /// <summary>Gifts that came to the own seat.</summary>
    public List<DeadSentGiftData> LsDeadSentGiftData { get; } = [];

    /// <summary>Roles at which the wolves' assassin may guess.</summary>
    public List<RoleCode> LsZazovudaAssassinChoose { get; } = [];

    public List<int> LsZazovudaLeaderTarget { get; } = [];

    /// <summary>Whom the augur has chosen last.</summary>
    public int augurTargetSeatId { get; set; } = -1;

    /// <summary>Every write is told, also one that changes nothing. Whoever hears of it still reads the old state here.</summary>
    public RealtimeConnectionState realtimeConnectionState
    {
        get => _realtimeConnectionState;
        set
        {
            Log.Info(TAG, $"RealtimeConnectionState: previousStage={_realtimeConnectionState} -> currentStage={value}");
            this.PostEvent(new SignalHubConnectionStateChanged(_realtimeConnectionState, value));
            _realtimeConnectionState = value;
        }
    }

    public bool IsRealtimeConnectionEstablished() =>
        _realtimeConnectionState is RealtimeConnectionState.ConnectIntentCompleted or RealtimeConnectionState.Reconnected;

    /// <summary>The mist hides all votes this day.</summary>
    public void SetZazovudaMistCastStatus() => _isZazovudaMistCastAbility = true;

    public void ResetZazovudaMistCastStatus() => _isZazovudaMistCastAbility = false;

    public bool IsZazovudaMistCastAbility() => _isZazovudaMistCastAbility;

    /// <summary>Remembers whom the player has reported in this match, also after a new start of the game.</summary>
    public void SetupReportNormalTicketData()
    {
        var stored = DataManager.GetString(SaveTag.PlayerReportInMatchData);
        if (stored.Length > 0)
            playerReportData = Utilities.DeserializeObject<LocalReportData>(stored) ?? new();
        if (playerReportData.matchId == matchingData.matchId)
            return;
        playerReportData.matchId = matchingData.matchId;
        playerReportData.lsReportedPlayerWithNormalTicket.Clear();
    }

    /// <summary>The player has used a daily ticket to report somebody.</summary>
    public void NoteReport(string playerId)
    {
        playerReportData.lsReportedPlayerWithNormalTicket.Add(playerId);
        DataManager.SetString(SaveTag.PlayerReportInMatchData, Utilities.SerializeObject(playerReportData));
    }

    protected override void OnCreate() => this.RegisterListener<AppPauseSignal>(TrackPause);

    // the game may never come back: tells how far a newcomer got
    private void TrackPause(AppPauseSignal signal)
    {
        if (playerControllerMine is not { } mine || !_trackingNewUser.IsShouldTrack)
            return;
        var match = Admin.playerData.TotalMatch + 1;
        Track(TrackingEventName.Z_FORCE_MATCH_WITH_FACTION.Replace("{FACTION}", TrackingEventName.GetGangAsString(mine.playerData.gangNow)));
        if (numberDay > 1)
            Track(TrackingEventName.Z_FORCE_MATCH);
        if (numberNight != 0)
            return;
        if (mine.isDead)
        {
            if (numberDay == 1)
                Track(TrackingEventName.Z_FORCE_DIE_DAY_1);
        }
        else if (numberDay is 0 or 1)
        {
            Track(numberDay == 0 ? TrackingEventName.Z_FORCE_ALIVE_NIGHT_1 : TrackingEventName.Z_FORCE_ALIVE_DAY_1);
        }

        void Track(string name) => _trackingNewUser.TrackNewUserRepeatEvent(name, match);
    }
}

/// <summary>The link to the match's server has changed.</summary>
public sealed record SignalHubConnectionStateChanged(InGameDataAdmin.RealtimeConnectionState previousStage, InGameDataAdmin.RealtimeConnectionState currentStage);
