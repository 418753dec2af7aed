namespace Duskhollow;

// What the player can do with a microphone that somebody holds.
public sealed partial class MicController
{
    private const float FadeSeconds = 2;

    /// <summary>Lets go of the own microphone; silences somebody else's voice, or hears it again.</summary>
    public void MutePlayer()
    {
        var setting = Admin.clientSettingSystemData.setting;
        if (!setting.isAllowMuteOtherPlayer || IsMine || _playerId == "")
        {
            LeaveMicWhenJoinedIfNeeded();
            return;
        }

        var (id, muted) = (_playerId, !_muteObj.ActiveSelf);
        if (muted)
            World.muteMicController.ShowPopupMute(id, _txtSeatIndex.Value, () => ShowMuteIcon(id, true), null);
        else
            World.muteMicController.ShowPopupUnMute(id, _txtSeatIndex.Value, () => ShowMuteIcon(id, false), null);
    }

    /// <summary>Marks a player as silenced, on the seat and here.</summary>
    public void ShowMuteIcon(string id, bool isMute)
    {
        Ingame.GetPlayerControllerByPlayerId(id)?.Presence.ShowMuteIcon(isMute);
        _muteObj.SetActive(isMute);
    }

    /// <summary>Lets the own voice fade out before the microphone closes.</summary>
    public void ActiveDecreaseVolume()
    {
        fading?.Stop();
        fading = Start(async routine =>
        {
            var before = _voiceServiceManager.GetInputDeviceVolume();
            try
            {
                for (var time = 0f; time <= FadeSeconds; time += Game.Current.Clock.Delta)
                {
                    _voiceServiceManager.SetInputDeviceVolume(Math.Max(VoiceVolume.MIN_VOLUME + 1, (int)(time * VoiceVolume.MIN_VOLUME / FadeSeconds)));
                    await routine.EndOfFrame();
                }

                World.gameVoiceController.DisableMic();
            }
            finally
            {
                _voiceServiceManager.SetInputDeviceVolume(before);
            }
        });
    }

    /// <summary>Takes the microphone with a key, or does what a tap on its holder does.</summary>
    public void InputKeyBoardMic() => (_goPlayer.Object.ActiveSelf ? _btnMicAction : _btnJoin).Click();

    private void LeaveMicWhenJoinedIfNeeded()
    {
        if (!IsMine || _timeJoinMic <= _timeDelayLeaveMic)
            return;
        _events.SendClientLeaveMicRequest(micIndex);
        Utilities.FxButtonPress(Sounds, _btnMicAction);
    }
}
