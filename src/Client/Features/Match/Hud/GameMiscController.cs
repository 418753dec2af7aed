/*
 * Runs the parts of the match screen around the seats: the stage clock and its bars, the own role,
 * the settings menu and the buttons that lead out of it. OnCreate fetches the shared match data
 * and hangs two static hooks on Popups, OnFirstFrame wires the buttons for a voice or text match,
 * and OnDestroyed takes the hooks away again. Tick then does the work of each frame: CountdownTime
 * lowers the remaining time in the shared match data, and WatchClock reads that same value to tell
 * when a stage has overrun. The menu opens and closes through one toggle, OnSettingClicked,
 * guarded by two flags because its slide spans several frames.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What surrounds the seats: stage, time, notices and the small buttons.</summary>
public sealed partial class GameMiscController : Component
{
    private const string TAG = nameof(GameMiscController);
    private const float BelowClock = 154;

    /// <summary>With the clock beside the seats, notices leave room for what is said over them.</summary>
    private const float AboveSeats = 16;

    /// <summary>From the window's middle to that of the seats, beside which the chat stands.</summary>
    private const float AmongSeats = -540;
    private const float NoticeSeconds = 2;
    private const float BannerFadeSeconds = 0.2f;
    private const float BannerSeconds = 1.5f;
    private const int LastSeconds = 5;

    [FromTemplate] private Button _btnQuitGame = null!;
    [FromTemplate] private Button _btnAllRole = null!;
    [FromTemplate] private Button _btnCheckOnline = null!;
    [FromTemplate] private Button _btnReconnectViVox = null!;
    [FromTemplate] private Button _btnShowPlayerInfo = null!;
    [FromTemplate] private Button _btnSetting = null!;
    [FromTemplate] private Button _btnRoleHelper = null!;
    [FromTemplate] private Bar _imgRemainTime = null!;
    [FromTemplate] private Bar barStage = null!;
    [FromTemplate] private Text _txtRemainTime = null!;
    [FromTemplate] private SceneObject _goClock = null!;
    [FromTemplate] private Text _txtStageInfo = null!;
    [FromTemplate] private Box rowLane = null!;
    [FromTemplate] private Box rowNotice = null!;
    [FromTemplate] private Image imgNotice = null!;
    [FromTemplate] private Text txtStage = null!;
    [FromTemplate] private Image imgStage = null!;
    [FromTemplate] private Text _txtMatchType = null!;
    [FromTemplate] private Image imgOwnRole = null!;
    [FromTemplate] private Text txtOwnRole = null!;
    [FromTemplate] private Text txtOwnGang = null!;
    [FromTemplate] private Box _tfSettingPanel = null!;
    [FromTemplate] private SceneObject coverTable = null!;
    [FromTemplate] private float _posSettingHide;
    [FromTemplate] private float _posSettingShow;
    [FromTemplate] private float _timeAnimation = 0.3f;
    [FromTemplate] private Image _imgBgFx = null!;
    [FromTemplate] private SfxGradient sfxGradientBgTop = null!;
    [FromTemplate] private SfxGradient sfxGradientBgBot = null!;
    [FromTemplate] private SceneObject placeDay = null!;
    [FromTemplate] private Box _goNightTimeNoti = null!;
    [FromTemplate] private Box _goDayTimeNoti = null!;
    [FromTemplate] private SceneObject[] chanelsMic = null!;
    [FromTemplate] private Button[] chanelsNoMic = null!;
    [FromTemplate] private Text _txtDesNoMicChanel = null!;
    [FromTemplate] private SingleMicroViewController _newSingleMicroViewController = null!;
    [FromTemplate] private SceneObject _goFirst3Noti = null!;

    private InGameDataAdmin _ingame = null!;
    private InGameEventManager _events = null!;
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private TrackingNewUser _tracking = null!;

    private Routine? bannerShown;
    /// <summary>
    /// True from the start of a slide until its end. OnSettingClicked ignores calls meanwhile, so
    /// two slides can't pull the panel in opposite directions.
    /// </summary>
    private bool _isAnimationSetting;
    /// <summary>
    /// Remembers a choice made during a slide. OnSettingClicked reads it once the panel has opened,
    /// and clears it after every slide.
    /// </summary>
    private bool _hasChosen;
    private bool _isHasThemeActive;
    /// <summary>
    /// The whole second handled last, or -1 while the clock is unknown. It keeps the label from
    /// being written, and the last seconds from pulsing, in each frame.
    /// </summary>
    private int currentTimeTemp;
    private int alive;
    private bool wasDead;
    /// <summary>
    /// The last answer of WatchClock, kept so that the loading signal goes out on a change and not
    /// in each frame.
    /// </summary>
    private bool isStageLate;
    /// <summary>
    /// Divisor of both time bars. It starts at 1 and SetStageDuration lets nothing below 1 in, so a
    /// stage of 0 seconds can't cause a division by zero.
    /// </summary>
    private float _currentStageDurationTime = 1;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    private static GameWorld World => GameWorld.Instance;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    private PlayerController? Mine => _ingame.playerControllerMine;

    /// <summary>
    /// Stages with a running clock. In the others CountdownTime leaves the time alone and
    /// WatchClock never calls them late, so a new timed stage has to be listed here for both.
    /// </summary>
    private static bool IsCounted(TimeSystem.Stage stage) =>
        stage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight or TimeSystem.Stage.Day or TimeSystem.Stage.Voting or TimeSystem.Stage.EndVoting;

    /// <summary>Seconds that the stage takes in all.</summary>
    public void SetStageDuration(float seconds) => _currentStageDurationTime = Math.Max(1, seconds);

    public void ShowNotice(string message) => Popups.ShowNotice(UtilityUI.canvasOverlayTf, message, NoticeSeconds);

    protected override void OnCreate()
    {
        _ingame = World.inGameDataAdmin;
        _events = InGameEventManager.Instance;
        // Evaluated at each request, so a window that turns wide is respected: it gives (16, -540)
        // when wide and (154, 0) otherwise.
        Popups.NoticePlace = static () => Game.Current.Root.Box!.Has("wide") ? (AboveSeats, AmongSeats) : (BelowClock, 0);
        Popups.Words = static () => World.Object.FindAll<IngameBubbleChat>().Select(static bubble => bubble.OnScreen());
        this.RegisterListener<SendEmojiSignal>(OnSendEmojiSignal);
        rowNotice.Object.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        _btnSetting.Clicked += OnSettingClicked;
        _btnQuitGame.Clicked += () =>
        {
            LeaveMenu();
            World.matchExit.QuitGameClicked();
        };
        _btnAllRole.Clicked += OnAllRoleInGameClicked;
        _btnRoleHelper.Clicked += ShowRoleHelper;
        _btnShowPlayerInfo.Clicked += BtnShowPlayerInfo_OnClicked;
        _btnCheckOnline.Clicked += CheckOnlineClicked;
        if (IsText)
        {
            // Only fills an empty wording; one that is set already stays. OnDestroyed resets it to
            // null in either case.
            Content.Current.Texts.Wording ??= "written";
            foreach (var channel in chanelsMic)
                channel.SetActive(false);
            _btnReconnectViVox.Object.SetActive(false);
        }
        else
        {
            _btnReconnectViVox.Clicked += OnReconnectVivoxClicked;
            foreach (var channel in chanelsNoMic)
                channel.Clicked += static () => Notices.Show(MicroViewController.WhySilent);
        }

        SetupEmoji();
        // Needs both level 1 and at most 3 matches: level 1 with 3 matches shows it, level 2 with
        // 1 match doesn't. Missing player data hides it as well.
        _goFirst3Noti.SetActive(Admin.playerData is { levelData.level: 1, TotalMatch: <= 3 });
    }

    protected override void OnDestroyed()
    {
        // These hooks are static and outlive this component. Left in place, they would go on
        // searching the world of a match that is over.
        Popups.NoticePlace = null;
        Popups.Words = null;
        Content.Current.Texts.Wording = null;
    }

    protected override void Tick()
    {
        // Has to run before WatchClock, which judges the time lowered here.
        CountdownTime();
        WatchClock();
        ShowOwnRole();
        ShowAlive();
        FollowOwnFate();
        ClearLane();
        // Compares the advice by reference: a new object counts as a change even with equal
        // content, while one altered in place goes unnoticed.
        if (!ReferenceEquals(advice, World.gameAbilityController.Advice) || isDone != World.gameAbilityController.IsDone)
            WriteLane();
        // OnSettingClicked toggles, so without the check for an open panel a tap elsewhere would
        // open the menu instead of closing it.
        if (_tfSettingPanel.Object.ActiveSelf && !_isAnimationSetting)
            Utilities.CheckClickedOutSide(_tfSettingPanel, OnSettingClicked, null);
    }

    internal void OnApplyThemeUI()
    {
        _isHasThemeActive = true;
        sfxGradientBgTop.Object.SetActive(false);
        sfxGradientBgBot.Object.SetActive(false);
    }

    private void CountdownTime()
    {
        // Returns before the countdown, so the remaining time stands still once the match has
        // ended.
        if (_ingame.gameStage == TimeSystem.Stage.End)
        {
            imgStage.Sprite = "item/trophy";
            txtStage.Value = Utilities.GetLocalize("NotifyGameOver");
            _goClock.SetActive(false);
            _imgRemainTime.Object.SetActive(false);
            return;
        }

        if (!IsCounted(_ingame.gameStage))
            return;
        _ingame.gameStageRemainTime -= Game.Current.Clock.Delta;
        // The time keeps falling below zero, and WatchClock depends on that. Only label and bars
        // stop here, at what they showed last.
        if (_ingame.gameStageRemainTime < 0)
            return;
        // Rounds to the nearest second, so 4.6 shows as 5. An unknown clock gives -1, which
        // empties the label while the bars still move.
        var seconds = InGameEventManager.Instance.IsClockUnknown ? -1 : (int)MathF.Round(_ingame.gameStageRemainTime);
        if (seconds != currentTimeTemp)
        {
            _txtRemainTime.Value = seconds < 0 ? "" : seconds.ToString(CultureInfo.InvariantCulture);
            // Pulses once for each new value from 5 down to 0.
            if (seconds is >= 0 and <= LastSeconds)
                Utilities.FxButtonPress(Sounds, _txtRemainTime);
        }

        currentTimeTemp = seconds;
        _imgRemainTime.Amount = barStage.Amount = _ingame.gameStageRemainTime / _currentStageDurationTime;
    }

    // when a stage is over and no next one begins, the line has fallen silent; it takes some seconds more until that is known for certain
    private void WatchClock()
    {
        // With a delay of 4 seconds, a stage is late once its time is below -4. A new stage that
        // sets the time again ends the lateness.
        var isLate = _ingame.gameStageRemainTime < -Setting.technicalSetting.gameplay.delayBeforeShowReconnectPanelInSecond && !_events.IsClockUnknown
            && IsCounted(_ingame.gameStage);
        if (isLate == isStageLate)
            return;
        isStageLate = isLate;
        // Lateness is always announced, but its end is held back during a reconnect, so that the
        // loading display isn't ended from here while the line is still down.
        if (isLate || _ingame.realtimeConnectionState != InGameDataAdmin.RealtimeConnectionState.Reconnecting)
            this.PostEvent(new ShowLoadingSignal(isLate));
    }

    private void ShowOwnRole()
    {
        // Waits until the own player has a known role. The side is compared along with the role
        // because it can change while the role stays the same.
        if (Mine?.playerData is not { roleCode: not RoleCode.Unknown and var role } own || ownRoleShown == (role, own.SideNow()))
            return;
        ownRoleShown = (role, own.SideNow());
        imgOwnRole.Sprite = Assets.GetIcon(role.Key());
        txtOwnRole.Value = Utilities.GetLocalize(role.Key());
        txtOwnGang.Value = Utilities.GetLocalize(own.SideNow().SideKey());
    }

    /// <summary>
    /// False means there was nothing to close. During a slide it returns true although
    /// OnSettingClicked then does nothing.
    /// </summary>
    private bool CloseMenu()
    {
        if (!_tfSettingPanel.Object.ActiveSelf)
            return false;
        OnSettingClicked();
        return true;
    }

    private async void OnSettingClicked()
    {
        if (_isAnimationSetting)
            return;
        _isAnimationSetting = true;
        // Both buttons are judged when the menu is toggled, not while it stays open. Checking who
        // is online is barred during the night numbered 0.
        _btnCheckOnline.Interactable = _ingame is not { numberNight: 0, gameStage: TimeSystem.Stage.Night };
        _btnReconnectViVox.Interactable = _ingame.gameStage != TimeSystem.Stage.End && !_ingame.isReconnectingVivox;
        var open = !_tfSettingPanel.Object.ActiveSelf;
        if (open)
        {
            // it lies over whatever else listens for the key
            Game.Current.Keyboard.Listen(Key.Escape, this, CloseMenu);
            _tfSettingPanel.Object.SetActive(true);
            coverTable.SetActive(true);
            // Sets the starting point of the slide, invisible and at the hidden position, before
            // the animations below begin.
            _tfSettingPanel.Alpha = 0;
            _tfSettingPanel.Shift = new(0, _posSettingHide);
        }

        _tfSettingPanel.FadeTo(open ? 1 : 0, _timeAnimation);
        // Only the slide is awaited; the fade takes equally long. A closing panel must stay active
        // until then, or it would vanish at once.
        await _tfSettingPanel.ShiftTo(new(0, open ? _posSettingShow : _posSettingHide), _timeAnimation).Done;
        _tfSettingPanel.Object.SetActive(open);
        coverTable.SetActive(open);
        // Must be cleared before the call below, which would otherwise return at once and leave
        // the menu open.
        _isAnimationSetting = false;
        if (open && _hasChosen)
            OnSettingClicked();
        // The call above has only started the closing slide when this runs, so the choice is used
        // up and can't close a later menu.
        _hasChosen = false;
    }

    // a quick hand chooses while the menu still opens
    private void LeaveMenu()
    {
        if (_isAnimationSetting)
            _hasChosen = true;
        else
            CloseMenu();
    }

    private void OnReconnectVivoxClicked()
    {
        // Closes the menu before the question appears. The reconnect itself waits in the callback
        // handed to the popup.
        LeaveMenu();
        Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(true, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("DesReconnectVoice"), () =>
        {
            _events.ReconnectVivox();
            TrackingService.LogEvent(Constant.error_voice_reconnect_button_clicked);
        });
    }
}
