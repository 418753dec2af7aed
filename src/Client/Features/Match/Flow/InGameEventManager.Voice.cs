namespace Duskhollow;

// Who hears whom, and the microphones.
public sealed partial class InGameEventManager
{
    private bool _isSwitchingVoiceChannel;
    private Action? _cbSwitchChannelCompleted;

    private void ListenToVoice()
    {
        var voice = world.gameVoiceController;
        voice.OnSwitchVoiceChannelStart += () => _isSwitchingVoiceChannel = true;
        voice.OnSwitchVoiceChannelCompleted += OnSwitchVoiceChannelCompleted;
        _realTimeManagerPortal.OnMicSlotUpdated += OnMicStatusChanged;
        ReconnectVivox += voice.OnReconnectVivox;
        voice.OnSetUIConnectingVivox += world.gameMiscController.OnSetUIConnectingVivox;
        voice.OnConnectedVivox += OnConnectedVivox;
        voice.OnSwitchChannel += () => world.gameMiscController.SetUISwitchChannel(false);
        voice.OnFinishSwitchChannel += () =>
        {
            world.gameMiscController.SetUISwitchChannel(true);
            OnSwitchVoiceChannelCompleted();
        };
    }

    private void OnReceivedSwitchChannelPacket(VoiceChannel.Type channel)
    {
        world.inGameChatLogController.SwitchChannelOnServerRequest(channel);
        if (!IsText)
            world.gameVoiceController.OnReceivedSwitchChannelPacket((int)channel);
    }

    private void OnMicStatusChanged(int[] lsMicJoined)
    {
        EverySeat(seat => seat.PresentAsOnlineIfNeeded(lsMicJoined));
        world.singleMicroViewController.UpdateMicUI(lsMicJoined);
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

    private void OnSwitchVoiceChannelCompleted()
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
