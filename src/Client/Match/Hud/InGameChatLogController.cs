namespace Duskhollow;

/// <summary>The chat of a match.</summary>
public sealed class InGameChatLogController : Component
{
    /// <summary>The player has written something.</summary>
    public Action<string>? OnSendChatMessageClicked { get; set; }

    public void OnReceivedChatMessage(MessageLogInGame line)
    {
    }

    public void SwitchChannelOnServerRequest(VoiceChannel.Type channel)
    {
    }

    /// <summary>Opens the chat when the match is over.</summary>
    public void ShowAtEnd() => SetChatLogVisible(true);

    public void SetChatLogVisible(bool visible)
    {
    }

    public void OnChangeStage(TimeSystem.Stage stage)
    {
    }

    public void OnShowLogChatInfo(string text, InGameLogChatType type, int delayMs)
    {
    }

    public void OnShowLogChatInfo(MessageLogInGame line, int delayMs)
    {
    }
}
