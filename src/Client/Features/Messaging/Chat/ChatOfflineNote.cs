namespace Duskhollow;

/// <summary>Tells in a chat that the connection is away, and that nothing written meanwhile is lost.</summary>
public sealed class ChatOfflineNote : Component
{
    // most breaks are over before anybody notices
    private const float Delay = 1;

    [Manager] private ChatController chat = null!;
    private Tween? fading;
    private bool isAway;

    protected override void Tick()
    {
        if (isAway != chat.Answers)
            return;
        isAway = !isAway;

        // one that still waits would come although the connection is back
        fading?.Kill();
        fading = Box.FadeTo(isAway ? 1 : 0, 0.2f).After(isAway ? Delay : 0);
    }
}
