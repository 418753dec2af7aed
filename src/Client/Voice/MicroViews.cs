namespace Duskhollow;

/// <summary>The one microphone of the player.</summary>
public sealed class SingleMicroViewController : Component
{
    public void LeaveMic()
    {
    }

    public void UpdateMicUI(int[] lsJoinedMic)
    {
    }

    public void SetUIMic(bool isActiveMicChanel, string desMic)
    {
    }

    public void ResetMicChannelText()
    {
    }
}

/// <summary>The three microphones that all players share.</summary>
public sealed class IngameThreeMicroViewController : Component;
