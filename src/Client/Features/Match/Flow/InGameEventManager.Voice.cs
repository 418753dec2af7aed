namespace Duskhollow;

// Who hears whom, and the microphones.
public sealed partial class InGameEventManager
{
    private bool _isSwitchingVoiceChannel;
    private Action? _cbSwitchChannelCompleted;

    public void SendClientJoinMicRequest(int mic) => Ask(() => _realTimeManagerPortal.SendClientJoinMicRequest(mic));

    public void SendClientLeaveMicRequest(int mic) => Ask(() => _realTimeManagerPortal.SendClientLeaveMicRequest(mic));

    public void ReconnectVivox() => world.gameVoiceController.OnReconnectVivox();

    /// <summary>The player is on the way into another channel.</summary>
    internal void OnSwitchChannel() => world.matchEffects.SetUISwitchChannel(false);

    internal void OnFinishSwitchChannel()
    {
        world.matchEffects.SetUISwitchChannel(true);
        OnSwitchVoiceChannelCompleted();
    }

    /// <summary>The server has sent the player into another channel.</summary>
    internal void OnSwitchVoiceChannelStart() => _isSwitchingVoiceChannel = true;

    internal void OnReceivedSwitchChannelPacket(VoiceChannel.Type channel)
    {
        world.inGameChatLogController.SwitchChannelOnServerRequest(channel);
        if (!IsText)
            world.gameVoiceController.OnReceivedSwitchChannelPacket((int)channel);
    }

    /// <summary>Takes the seat at each microphone.</summary>
    internal void OnMicSlotUpdated(int[] lsMicJoined)
    {
        EverySeat(seat => seat.Presence.PresentAsOnlineIfNeeded(lsMicJoined));
        world.singleMicroViewController.UpdateMicUI();
        _ingameDataAdmin.lsMicSeat = lsMicJoined;
    }

    // the howl of the night would be cut off while the voices change
    private void PlayStageSound(Action play)
    {
        if (_isSwitchingVoiceChannel)
            _cbSwitchChannelCompleted = play;
        else
            play();
    }

    internal void OnSwitchVoiceChannelCompleted()
    {
        _isSwitchingVoiceChannel = false;
        var play = _cbSwitchChannelCompleted;
        _cbSwitchChannelCompleted = null;
        play?.Invoke();
    }

    private void LeaveMics()
    {
        if (!IsText)
            world.gameVoiceController.OnRemoveAllSeatMic();
    }
}
