namespace Duskhollow;

/// <summary>Somebody in a voice channel begins to speak, or stops.</summary>
public sealed record SpeechDetectedUpdatedSignal(string playerId, string channelName, bool isSpeechDetected);

/// <summary>How loud somebody in a voice channel is, from 0 to 1.</summary>
public sealed record AudioEnergyUpdatedSignal(string playerId, string channelName, float audioEnergy);

// Who speaks, and whom the player silences.
public sealed partial class GameVoiceController
{
    /// <summary>The microphone is open to the party, whatever becomes of the match's channels.</summary>
    private bool _speaksToParty;

    /// <summary>Whether the player hears somebody speak and may see it.</summary>
    public bool IsPlayerSpeakingInMyTransmittingChannel(string? playerId) =>
        playerId is not null && _dictChannel.TryGetValue(_transmittingChannel, out var channel) && _dictUserSpeechDetection.GetValueOrDefault((channel.channelName, playerId));

    /// <summary>Opens the microphone into the channel in which the player is.</summary>
    public void EnableVoice()
    {
        if (!_dictChannel.TryGetValue(_transmittingChannel, out var channel))
            Log.Warning(TAG, $"EnableVoice when _transmittingChannel = {_transmittingChannel} not in dictChannel");
        else if (_voice.GetChannelStatus(channel) != ConnectionStatus.Connected)
            Log.Warning(TAG, $"EnableVoice: Stop because _transmittingChannel={_transmittingChannel} is disconnected");
        else
        {
            _speaksToParty = false;
            _voice.SetTransmissionMode(AudioTransmissionMode.Single, channel);
            Debug?.UpdateDebugUIChannelTransmissionMode(channel.channelName, true);
            _vibrationManager.VibrateWithKey(Constant.enableChatVibrate);
        }
    }

    /// <summary>Closes the microphone to the match. Who talks to the party goes on.</summary>
    public void DisableMic()
    {
        if (_speaksToParty || _voice.GetServiceStatus() != LoginStatus.LoggedIn)
            return;
        _voice.SetTransmissionMode(AudioTransmissionMode.None, null);
        Debug?.UpdateDebugUIChannelTransmissionMode(nameof(AudioTransmissionMode.None), false);
    }

    /// <summary>Opens the microphone to the party alone.</summary>
    public bool EnableVoicePWF()
    {
        if (!_dictChannel.TryGetValue(VoiceChannel.Type.pwf, out var channel) || _voice.GetChannelStatus(channel) != ConnectionStatus.Connected)
            return false;
        _speaksToParty = true;
        _voice.SetTransmissionMode(AudioTransmissionMode.Single, channel);
        _vibrationManager.VibrateWithKey(Constant.enableChatVibrate);
        return true;
    }

    public void DisableVoicePWF()
    {
        _speaksToParty = false;
        DisableMic();
    }

    /// <summary>Makes a player silent on this machine, or lets them be heard again.</summary>
    public void MuteParticipant(string playerId, bool isMute, Action? onSuccess, Action? onFailure)
    {
        if (_voice.SetMuteMemberInChannel(playerId, isMute))
            onSuccess?.Invoke();
        else
            onFailure?.Invoke();
    }

    private void OnChannelMemberPropertyUpdated(ChannelMemberPropertyEventData data)
    {
        if (data.type == ChannelMemberPropertyType.AudioEnergy)
        {
            this.PostEvent(new AudioEnergyUpdatedSignal(data.memberId, data.channelName, (float)data.value));
        }
        else if (data.type == ChannelMemberPropertyType.SpeechDetected)
        {
            this.PostEvent(new SpeechDetectedUpdatedSignal(data.memberId, data.channelName, data.value > 0));

            // nobody may learn from a mark who speaks in the dark
            _dictUserSpeechDetection[(data.channelName, data.memberId)] = data.value > 0 && _ingame.IsAllowShowUserSpeechDetection(data.memberId, data.channelName);
            if (GameWorld.Instance.muteMicController.IsMute(data.memberId))
                _voice.SetMuteMemberInChannel(data.memberId, true);
        }
    }
}
