/*
 * Shows who holds one shared microphone and turns taps into requests to the server. A tap on the
 * join button only asks; the holder changes when UpdateUIMic receives a new seat list and calls
 * OnJoinedVoiceChat or OnLeaveMicIfNeeded. _playerController is the current holder, null while the
 * microphone is free, and _micStage decides what a tap on the join button does. The microphones
 * influence each other through the shared events ChangeMicStageReady and WaitingJoinVoiceChat,
 * which lock, free or rest all that listen when the own player takes or leaves one.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One of the shared microphones. The server says who holds it; this shows it, and asks for it.</summary>
public sealed partial class MicController : Component
{
    private const float Warning = 2;

    // whoever has just taken it can't let it go by a second tap
    private const float _timeDelayLeaveMic = 1;

    [FromTemplate] private Box _goPlayer = null!;
    [FromTemplate] private SceneObject _imgJoinReady = null!;
    [FromTemplate] private Bar _imgLockTalkDuration = null!;
    [FromTemplate] private Bar _imgTalkDuration = null!;
    [FromTemplate] private Button _btnJoin = null!;
    [FromTemplate] private Button _btnMicAction = null!;
    [FromTemplate] private Text _txtSeatIndex = null!;
    [FromTemplate] private SceneObject _muteObj = null!;
    /// <summary>
    /// Position of this microphone in the seat lists, and the number sent to the server with each
    /// request.
    /// </summary>
    [FromTemplate] private int micIndex;

    private PlayerController? _playerController;
    private MicStage _micStage;
    private Routine? talking;
    private Routine? resting;
    private Routine? fading;
    /// <summary>
    /// Keeps the last holder's id after the microphone is released. Empty means that there is
    /// nobody to mute.
    /// </summary>
    private string _playerId = "";
    /// <summary>
    /// Seconds since the holder took it, advanced by Talk. The own player can let go by a tap only
    /// once this exceeds _timeDelayLeaveMic.
    /// </summary>
    private float _timeJoinMic;
    private InGameEventManager _events = null!;
    [Manager] private VoiceServiceManager _voiceServiceManager = null!;

    private static GameWorld World => GameWorld.Instance;

    private static InGameDataAdmin Ingame => World.inGameDataAdmin;

    private bool IsMine => _playerController is { isMine: true };

    /// <summary>Takes over who holds which microphone.</summary>
    public void UpdateUIMic(int[] lsMicSeat)
    {
        // Ingame.lsMicSeat must still hold the previous list here. If it were replaced first, both
        // values would be equal and the change would go unnoticed.
        if (micIndex >= lsMicSeat.Length || lsMicSeat[micIndex] == Ingame.lsMicSeat.ElementAtOrDefault(micIndex))
            return;
        // A negative seat frees the microphone, and any other is an index into the players. If
        // Shows gives null, the display stays as it is.
        if (lsMicSeat[micIndex] < 0)
            OnLeaveMicIfNeeded();
        else if (Ingame.lsPlayerController.ElementAtOrDefault(lsMicSeat[micIndex]) is { } holder && Shows(holder) is var (isNamed, hasMark))
            OnJoinedVoiceChat(holder, isNamed, hasMark);
    }

    /// <summary>Nobody holds it any more.</summary>
    public void OnLeaveMicIfNeeded()
    {
        // Makes repeated calls harmless, for instance when the focus is lost after the microphone
        // was already released.
        if (_playerController is not { } holder)
            return;
        talking?.Stop();
        if (IsMine)
        {
            // Ready has to come before waiting: the other way round, it would overwrite the rest
            // that WaitingJoinVoiceChat begins.
            _events.ChangeMicStageReady?.Invoke(true);
            _events.WaitingJoinVoiceChat?.Invoke();
            World.gameVoiceController.DisableMic();
            _events.SendClientLeaveMicRequest(micIndex);
        }
        else if (!Ingame.IsPlayerMineInMic() && _micStage != MicStage.waiting)
        {
            // Somebody else's microphone becomes free for the player only if they hold none
            // themselves and aren't resting.
            SetStage(MicStage.ready);
        }

        holder.Presence.AllowToShowVoiceSpectrum(false, 1);
        // Cleared only now, because IsMine reads it above.
        _playerController = null;
        _events.ShowFxJoinMicMine(false);
        _goPlayer.Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        _events = InGameEventManager.Instance;
        _events.WaitingJoinVoiceChat += () =>
        {
            // Without this, two countdowns would write to the same bar, and the older would end
            // the rest too early.
            resting?.Stop();
            resting = Start(Rest);
        };
        _events.ChangeMicStageReady += ready => SetStage(ready ? MicStage.ready : MicStage.lockMic);
        _btnJoin.Clicked += JoinVoiceChatClicked;
        _btnMicAction.Clicked += MutePlayer;
    }

    protected override void OnFirstFrame() => SetStage(MicStage.ready);

    protected override void OnAppFocus(bool focused)
    {
        if (!focused)
            OnLeaveMicIfNeeded();
    }

    // who is heard in jail, bed and hell isn't always known
    private static (bool IsNamed, bool HasMark)? Shows(PlayerController holder)
    {
        var own = Ingame.playerControllerMine?.playerData.roleCode;
        var player = holder.playerData;
        // The order counts: the dead are shown in Hell, and in other channels a dead holder gives
        // null. In jail a prisoner is named to everybody, while any other holder appears as "?"
        // and has a voice mark only if the own player is the Jailer. Bed works the same way with
        // the invited player and the MoonLady.
        return Ingame.channelVoiceJoined switch
        {
            VoiceChannel.Type.Hell when holder.isDead => (true, true),
            VoiceChannel.Type.Hell => (false, holder.isMine && own == RoleCode.Medium),
            _ when holder.isDead => null,
            VoiceChannel.Type.InJail => player.isImprisoned ? (true, true) : (false, own == RoleCode.Jailer),
            VoiceChannel.Type.InBed => player.isMoonLadyInvite ? (true, true) : (false, own == RoleCode.MoonLady),
            _ => (true, true),
        };
    }

    private void SetStage(MicStage stage)
    {
        _micStage = stage;
        _imgJoinReady.SetActive(stage == MicStage.ready);
        _imgLockTalkDuration.Object.SetActive(stage == MicStage.waiting);
    }

    private void JoinVoiceChatClicked()
    {
        if (!PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission))
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("CANT_JOIN_MIC_CAUSE_NO_PERMISSION"));
            return;
        }

        // Only a request that is sent returns early. A tap that starts a reconnect, comes from a
        // dead player by day or meets a microphone that isn't ready ends with the not-ready sound.
        if (_micStage == MicStage.ready && _voiceServiceManager.GetServiceStatus() == LoginStatus.LoggedOut)
        {
            _events.ReconnectVivox();
        }
        else if (_micStage == MicStage.ready && Ingame is { playerControllerMine.isDead: true, gameStage: TimeSystem.Stage.Day or TimeSystem.Stage.Voting })
        {
            Notices.Show("JoinMicWhenDead", 5);
        }
        else if (_micStage == MicStage.ready)
        {
            _events.SendClientJoinMicRequest(micIndex);
            Sounds.PlaySound("btn_tap");
            TrackingService.LogEvent(TrackingEventName.BUTTON_VOICE_CLICKED_EVENT);
            return;
        }

        Sounds.PlaySound(AUDIOLIST.not_ready);
    }

    private void OnJoinedVoiceChat(PlayerController holder, bool isNamed, bool hasMark)
    {
        _playerController = holder;
        _playerId = holder.playerData.id ?? "";
        // Two running Talk loops would both advance _timeJoinMic, and the time would pass too
        // fast.
        talking?.Stop();
        talking = Start(Talk);
        _micStage = MicStage.joined;
        if (IsMine)
        {
            // Reaches this microphone too, so the own one ends up in lockMic and not in joined.
            _events.ChangeMicStageReady?.Invoke(false);
            _events.ShowFxJoinMicMine(true);
            if (!GameInstaller.Instance.GetManager<PWFManager>().IsFriend())
                World.gameVoiceController.EnableVoice();
        }

        _goPlayer.Object.SetActive(true);
        // Seats count from 0 but are shown from 1, so seat 0 reads "1".
        _txtSeatIndex.Value = isNamed ? (holder.playerData.seatIdx + 1).ToString(CultureInfo.InvariantCulture) : "?";
        // A mute mark belongs to a known player, so it stays off while the holder is shown as "?".
        _muteObj.SetActive(isNamed && World.muteMicController.IsMute(holder.playerData.id ?? ""));
        if (hasMark)
            holder.Presence.AllowToShowVoiceSpectrum(true, micIndex);
    }

    private async Task Talk(Routine routine)
    {
        var warned = false;
        // Ends when the time is up or the holder is gone. It doesn't release the microphone
        // itself.
        for (_timeJoinMic = 0; _timeJoinMic < Constant.MIC_TALK_DURATION && _playerController is not null; _timeJoinMic += Game.Current.Clock.Delta)
        {
            _imgTalkDuration.Amount = 1 - (_timeJoinMic / Constant.MIC_TALK_DURATION);
            // With a talk time of 20 seconds, for example, the warning comes in the first frame
            // after 18, and only once.
            if (IsMine && !warned && _timeJoinMic > Constant.MIC_TALK_DURATION - Warning)
            {
                warned = true;
                _events.ShowFxWarningJoinMicMine();
            }

            await routine.NextFrame();
        }
    }

    private async Task Rest(Routine routine)
    {
        SetStage(MicStage.waiting);
        for (var time = 0f; time < Constant.LOCK_TALK_DURATION; time += Game.Current.Clock.Delta)
        {
            // Runs from 1 down towards 0: after a quarter of the time it stands at 0.75.
            _imgLockTalkDuration.Amount = 1 - (time / Constant.LOCK_TALK_DURATION);
            await routine.NextFrame();
        }

        SetStage(MicStage.ready);
    }
}
