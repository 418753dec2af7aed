/*
 * Runs the player's microphone button as a cycle of stages kept in _micStage. A click, or the
 * space bar by way of a click, passes the checks in BtnJoin_OnClicked and reaches JoinMic, which
 * opens the voice and starts Talk. When Talk runs out, or the player stops earlier, LeaveMic
 * closes the voice and starts Rest, which ends in the ready stage again. ChangeMicStageReady can
 * break into this cycle at any stage. Talk and Rest share the field timing, so the running one has
 * to be stopped before another starts or the stage is forced.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A tap lets the player speak for some seconds; then the microphone rests.</summary>
public sealed class MicroViewController : Component
{
    private const string TAG = nameof(MicroViewController);
    /// <summary>
    /// Seconds before the end of the talk at which the warning shows.
    /// </summary>
    private const float Warning = 2;

    [FromTemplate] private Button _btnJoin = null!;
    [FromTemplate] private Button _btnStopBeingInMic = null!;
    [FromTemplate] private SceneObject _imgReadyToJoin = null!;
    [FromTemplate] private SceneObject _goJoinedMic = null!;
    [FromTemplate] private Bar _imgJoinedRemainTime = null!;
    [FromTemplate] private Bar _imgWaitingRemainTime = null!;
    [FromTemplate] private Text _txtSeatIndex = null!;
    [FromTemplate] private ScaleFromVoiceLoudness _animationController = null!;

    private MicStage _micStage;
    /// <summary>
    /// The answer from the last stage change other than to joined; Tick reads this instead of
    /// asking for the permission each frame.
    /// </summary>
    private bool hasMicrophone;
    /// <summary>
    /// Talk or Rest, whichever was started last.
    /// </summary>
    private Routine? timing;
    private InGameEventManager _events = null!;

    private static GameWorld World => GameWorld.Instance;

    private static InGameDataAdmin Ingame => World.inGameDataAdmin;

    /// <summary>Whoever watches a friend talks to the party alone.</summary>
    private static bool OnlyWatches => GameInstaller.Instance.GetManager<PWFManager>().IsFriend();

    /// <summary>By day the living don't hear the dead.</summary>
    internal static bool OnlyListens => OnlyWatches || Ingame is { playerControllerMine.isDead: true, gameStage: TimeSystem.Stage.Day or TimeSystem.Stage.Voting };

    /// <summary>Why the player can't speak now: the text's key.</summary>
    internal static string WhySilent => OnlyWatches ? "pwf_warning_gameplay" : OnlyListens ? "JoinMicWhenDead" : "MIC_NOT_READY";

    /// <summary>Lets go of the microphone.</summary>
    /// <param name="isForced">Also when nobody speaks.</param>
    public void LeaveMic(bool isForced)
    {
        // Without force this does nothing unless the player is speaking, so a rest that is under
        // way isn't started anew.
        if (_micStage != MicStage.joined && !isForced)
            return;
        Close();
        SetMicStage(MicStage.waiting);
        // Has to follow Close, which stops whatever timing holds and would end the new rest at
        // once.
        timing = Start(Rest);
    }

    protected override void OnCreate()
    {
        _events = InGameEventManager.Instance;
        _events.ChangeMicStageReady += OnMicroStatusChanged;
        _btnJoin.Clicked += BtnJoin_OnClicked;
        _btnStopBeingInMic.Clicked += () => LeaveMic(false);
        this.RegisterListener<AudioVoiceReadSignal>(OnAudioVoiceReadEvent);
        Game.Current.Keyboard.Listen(Key.Space, this, InputKeyBoardMic);
    }

    protected override void OnFirstFrame() => SetMicStage(MicStage.ready);

    // who dies by day has had a microphone until then
    protected override void Tick() => _imgReadyToJoin.SetActive(_micStage == MicStage.ready && hasMicrophone && !OnlyListens);

    /// <summary>Whether somebody can speak there, and whether the others see who it is; null when nobody would hear them.</summary>
    internal static (bool IsNamed, bool HasMark)? PlaceIn(VoiceChannel.Type channel, RoleCode role, bool isDead) => (channel, isDead) switch
    {
        (VoiceChannel.Type.InJail, false) => (false, role == RoleCode.Jailer),
        (VoiceChannel.Type.InBed, false) => (false, role == RoleCode.MoonLady),
        (VoiceChannel.Type.Hell, _) when role == RoleCode.Medium => (false, true),
        (VoiceChannel.Type.Hell, true) => (true, false),
        (VoiceChannel.Type.Public or VoiceChannel.Type.Zazovudas or VoiceChannel.Type.pwf, false) => (true, true),
        _ => null,
    };

    /// <summary>
    /// Joining returns early: Tick hides the ready image because the stage is no longer ready, and
    /// JoinMic shows the rest. The other stages read the permission again.
    /// </summary>
    private void SetMicStage(MicStage stage)
    {
        _micStage = stage;
        if (stage == MicStage.joined)
            return;
        hasMicrophone = PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission);
        _imgReadyToJoin.SetActive(stage == MicStage.ready && hasMicrophone);
        _imgWaitingRemainTime.Object.SetActive(stage == MicStage.waiting);
    }

    private void OnMicroStatusChanged(bool isReady)
    {
        // who speaks when the channel closes stops speaking
        if (_micStage == MicStage.joined)
            Close();
        // A rest may be running, too. Left alone, it would end by setting the stage to ready
        // although the channel has just closed.
        timing?.Stop();
        SetMicStage(isReady ? MicStage.ready : MicStage.lockMic);
    }

    /// <summary>
    /// Undoes what JoinMic has switched on, but leaves _micStage as it is, so the caller must set
    /// the next stage afterwards.
    /// </summary>
    private void Close()
    {
        timing?.Stop();
        World.gameVoiceController.DisableMic();
        _events.ShowFxJoinMicMine(false);
        Ingame.playerControllerMine?.Presence.AllowToShowVoiceSpectrum(false, 1);
        _goJoinedMic.SetActive(false);
        _animationController.UpdateAnimation(0);
    }

    /// <summary>The space bar takes the microphone, and lets it go.</summary>
    private bool InputKeyBoardMic()
    {
        // while the match opens, the player still writes in the waiting room
        if (Ingame.gameStage is TimeSystem.Stage.Waiting or TimeSystem.Stage.RolePick)
            return false;
        var button = _micStage == MicStage.joined ? _btnStopBeingInMic : _btnJoin;
        // The key obeys the same limits as a finger: a hidden, unusable or inactive button isn't
        // clicked. Someone who only watches gets no reaction to the key, whereas a tap on the
        // button shows them a notice.
        if (Box.Alpha == 0 || !button.Usable || !button.Object.Active || OnlyWatches)
            return false;
        button.Click();
        return true;
    }

    private void BtnJoin_OnClicked()
    {
        Utilities.FxButtonPress(Sounds, _btnJoin, false);
        // The first reason that applies is the one the player is told, so the order matters: a
        // dead player without the permission hears about the permission, not about being dead.
        if (OnlyWatches)
        {
            Refuse("pwf_warning_gameplay");
        }
        else if (!PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission))
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("CANT_JOIN_MIC_CAUSE_NO_PERMISSION"));
        }
        else if (OnlyListens)
        {
            Refuse("JoinMicWhenDead");
        }
        else if (_micStage != MicStage.ready || Ingame.isReconnectingVivox)
        {
            Refuse("MIC_NOT_READY");
        }
        else if (GameInstaller.Instance.GetManager<VoiceServiceManager>().GetServiceStatus() == LoginStatus.LoggedOut)
        {
            // This press only asks for the connection; the player has to press again to speak.
            _events.ReconnectVivox();
            Sounds.PlaySound(AUDIOLIST.not_ready);
        }
        else
        {
            JoinMic();
            Sounds.PlaySound("btn_tap");
            TrackingService.LogEvent(TrackingEventName.BUTTON_VOICE_CLICKED_EVENT);
        }
    }

    private void Refuse(string key)
    {
        Notices.Show(key, 5);
        Sounds.PlaySound(AUDIOLIST.not_ready);
    }

    private void JoinMic()
    {
        // PlaceIn gives null where nobody would hear the player, and the pattern then fails just
        // as it does without a player, so the stage stays ready.
        if (Ingame.playerControllerMine is not { } mine || PlaceIn(Ingame.channelVoiceJoined, mine.playerData.roleCode, mine.isDead) is not var (isNamed, hasMark))
            return;
        // Being muted counts only in places where the speaker is named. A Medium in Hell gets
        // (false, true): no check for muting, "?" instead of the seat, and the voice spectrum is
        // shown.
        if (isNamed && Ingame.IsMuted)
        {
            Notices.Show("muted_chat");
            return;
        }

        SetMicStage(MicStage.joined);
        timing?.Stop();
        timing = Start(Talk);
        _events.ShowFxJoinMicMine(true);
        World.gameVoiceController.EnableVoice();
        _goJoinedMic.SetActive(true);
        _txtSeatIndex.Value = isNamed ? mine.SeatIndex.ToString(CultureInfo.InvariantCulture) : "?";
        if (hasMark)
            mine.Presence.AllowToShowVoiceSpectrum(true, 1);
        Log.Info(TAG, "OnJoinedVoiceChat: EnableVoice success");
    }

    private async Task Talk(Routine routine)
    {
        var warned = false;
        // Ends on time, or as soon as the permission is withdrawn. With a duration of 10, the bar
        // stands at 0.6 after 4 seconds, and the warning comes once, in the first frame past 8.
        for (var time = 0f; time < Constant.MIC_TALK_DURATION && PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission); time += Game.Current.Clock.Delta)
        {
            _imgJoinedRemainTime.Amount = 1 - (time / Constant.MIC_TALK_DURATION);
            if (!warned && time > Constant.MIC_TALK_DURATION - Warning)
            {
                warned = true;
                _events.ShowFxWarningJoinMicMine();
            }

            await routine.NextFrame();
        }

        // Forced, so the rest follows whatever the stage is. Close calls Stop on timing here,
        // which is this very routine in its last step.
        LeaveMic(true);
    }

    private async Task Rest(Routine routine)
    {
        // The bar empties as in Talk. A duration of zero skips the loop, so nothing is divided by
        // it, and the microphone is ready at once.
        for (var time = 0f; time < Constant.LOCK_TALK_DURATION; time += Game.Current.Clock.Delta)
        {
            _imgWaitingRemainTime.Amount = 1 - (time / Constant.LOCK_TALK_DURATION);
            await routine.NextFrame();
        }

        SetMicStage(MicStage.ready);
    }

    private void OnAudioVoiceReadEvent(AudioVoiceReadSignal signal)
    {
        // Samples that arrive after the microphone has closed must not enlarge it again, since
        // Close has set it back to 0. Average throws on an empty array, hence the check; samples
        // of 0.02 and -0.04 give 0.03.
        if (_micStage == MicStage.joined)
            _animationController.UpdateAnimation(signal.data.Length == 0 ? 0 : signal.data.Average(MathF.Abs));
    }
}
