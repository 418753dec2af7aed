namespace Duskhollow;

/// <summary>Shows invitations and messages at the top of the screen.</summary>
public sealed class NotificationBannerManager : Component;
