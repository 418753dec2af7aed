namespace Duskhollow;

/// <summary>Keeps the lines that run over the home screen.</summary>
public sealed class AnnouncementCenterController : Component;
