namespace Duskhollow;

/// <summary>Receives what happens outside the open screen.</summary>
public sealed class PushNotificationManager : Component
{
    /// <summary>Connects to the server that sends it.</summary>
    public Task Connect() => Task.CompletedTask;
}
