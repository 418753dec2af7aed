namespace Duskhollow;

/// <summary>Tells in a chat that the connection is away, and that nothing written meanwhile is lost.</summary>
public sealed class ChatOfflineNote : Component
{
    // most breaks are over before anybody notices
    private const float Delay = 1;

    [Manager] private ChatController chat = null!;
    private Tween? fading;

    protected override void OnCreate()
    {
        Box.Alpha = 0;
        chat.ConnectionChanged += Show;
        Later(() => Show(chat.IsConnectSuccess()), Delay);
    }

    protected override void OnDestroyed() => chat.ConnectionChanged -= Show;

    private void Show(bool connected)
    {
        // one that still waits would come although the connection is back
        fading?.Kill();
        fading = Box.FadeTo(connected ? 0 : 1, 0.2f).After(connected ? 0 : Delay);
    }
}
