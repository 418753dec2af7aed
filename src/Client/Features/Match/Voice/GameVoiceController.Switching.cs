namespace Duskhollow;

// The server decides whom the player hears. Its word always counts, and of several words the last one.
public sealed partial class GameVoiceController
{
    private const float BeforeAllTalk = 2;
    private const float BeforeMicrophone = 1;

    /// <summary>The match is over, and the player's microphone is open.</summary>
    public event Action? OnEverybodyTalks;

    /// <summary>The server sends the player into another channel. Until they are there, they say nothing that anybody hears.</summary>
    public void OnReceivedSwitchChannelPacket(int channel)
    {
        _latestSwitchVoiceChannelCommand = channel;
        if (channel != (int)_transmittingChannel)
            DisableMic();
    }

    /// <summary>Nobody holds a microphone any more.</summary>
    public void OnRemoveAllSeatMic()
    {
        GameWorld.Instance.singleMicroViewController.LeaveMic();
        _events.ChangeMicStageReady?.Invoke(false);
    }

    /// <summary>After the match everybody hears everybody, and needs no button for it.</summary>
    public void OnActiceVoiceAllPlayer() => Start(async routine =>
    {
        await routine.Seconds(BeforeAllTalk);
        SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
        foreach (var seat in _ingame.Seats())
            seat.Presence.JoinFreeTalk();
        await routine.Seconds(BeforeMicrophone);
        if (_voice.GetServiceStatus() != LoginStatus.LoggedIn || _pwfManager.IsFriend() || !PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission))
            return;
        EnableVoice();
        OnEverybodyTalks?.Invoke();
    });

    private async Task LoopSwitchToLatestVoiceChannel(Routine routine)
    {
        while (true)
        {
            await routine.Until(() => _latestSwitchVoiceChannelCommand >= 0
                && !GameWorld.Instance.realTimeManagerPortal.IsCatchingUp
                && _voice.GetServiceStatus() == LoginStatus.LoggedIn);
            var target = (VoiceChannel.Type)_latestSwitchVoiceChannelCommand;
            _latestSwitchVoiceChannelCommand = NoCommand;
            if (target != VoiceChannel.Type.None)
            {
                if (!_dictChannel.TryGetValue(target, out var channel))
                {
                    Log.Error(TAG, $"SwitchChannelOnServerRequest: {target} not exist in dictChannel");
                    await routine.FixedStep();
                    continue;
                }

                // a newer word ends the waiting
                if (_voice.GetChannelStatus(channel) != ConnectionStatus.Connected)
                {
                    _events.OnSwitchChannel();
                    await routine.Until(() => _voice.GetChannelStatus(channel) == ConnectionStatus.Connected || _latestSwitchVoiceChannelCommand >= 0);
                    _events.OnFinishSwitchChannel();
                }

                if (_latestSwitchVoiceChannelCommand >= 0)
                    continue;
            }

            _events.OnSwitchVoiceChannelStart();
            SwitchChannelOnServerRequest(target);
            _events.OnSwitchVoiceChannelCompleted();
        }
    }

    private void SwitchChannelOnServerRequest(VoiceChannel.Type type)
    {
        if (type != _transmittingChannel)
        {
            DisableMic();

            // after a new log-in it may not be open yet, and opens silent by itself
            if (_dictChannel.TryGetValue(_transmittingChannel, out var left) && _voice.GetChannelStatus(left) == ConnectionStatus.Connected)
            {
                _voice.SetChannelVolume(left, VoiceVolume.MIN_VOLUME);
                Debug?.UpdateDebugUIChannelVolume(left.channelName, false);
            }

            _transmittingChannel = _ingame.channelVoiceJoined = type;
        }

        // also in the same channel: a player who has missed a whole night is in the right one, but his microphone is still closed
        if (type == VoiceChannel.Type.None)
            _events.ChangeMicStageReady?.Invoke(false);
        else if (_dictChannel.TryGetValue(type, out var channel) && _voice.GetChannelStatus(channel) == ConnectionStatus.Connected)
            SwitchToChannel(channel);
    }

    private void SwitchToChannel(VoiceChannel channel)
    {
        _events.OnSwitchChannel();
        _voice.SetChannelVolume(channel, VoiceVolume.DEFAULT_VOLUME);
        Debug?.UpdateDebugUIChannelVolume(channel.channelName, true);

        // whoever dies at dawn comes to the spirits while all microphones are closed
        _events.ChangeMicStageReady?.Invoke(_ingame.gameStage is not (TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting));
        _events.OnFinishSwitchChannel();
    }
}
