namespace Duskhollow;

/// <summary>The voices of one match.</summary>
public sealed class GameVoiceController : Component
{
    /// <summary>The voices are being connected, or not any more.</summary>
    public event Action<bool>? OnSetUIConnectingVivox;

    public event Action? OnConnectedVivox;

    public event Action? OnSwitchChannel;

    public event Action? OnFinishSwitchChannel;

    public event Action? OnSwitchVoiceChannelStart;

    public event Action? OnSwitchVoiceChannelCompleted;

    public void ConnectVivoxWithTokenData(VivoxConnectInfo? info)
    {
        OnSetUIConnectingVivox?.Invoke(true);
        OnConnectedVivox?.Invoke();
    }

    public void ConnectVivoxWithTokenDataPWF(VivoxConnectInfo? info) => ConnectVivoxWithTokenData(info);

    public Task DisconnectVivox() => Task.CompletedTask;

    public void OnReconnectVivox()
    {
    }

    /// <summary>The server has moved the player to another channel.</summary>
    public void OnReceivedSwitchChannelPacket(int channel)
    {
        OnSwitchVoiceChannelStart?.Invoke();
        OnSwitchChannel?.Invoke();
        OnFinishSwitchChannel?.Invoke();
        OnSwitchVoiceChannelCompleted?.Invoke();
    }

    public void OnRemoveAllSeatMic()
    {
    }

    /// <summary>After the match everybody hears everybody.</summary>
    public void OnActiceVoiceAllPlayer()
    {
    }

    /// <summary>Makes a player silent on this machine, or lets them be heard again.</summary>
    public void MuteParticipant(string playerId, bool isMute, Action? onSuccess, Action? onFailure) => onSuccess?.Invoke();

    public bool IsPlayerSpeakingInMyTransmittingChannel(string? playerId) => false;
}
