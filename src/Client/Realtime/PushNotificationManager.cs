namespace Duskhollow;

/// <summary>Receives what happens outside the open screen.</summary>
public sealed class PushNotificationManager : Component;
