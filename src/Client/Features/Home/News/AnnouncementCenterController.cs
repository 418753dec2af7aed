namespace Duskhollow;

/// <summary>Keeps the lines that run over the home screen.</summary>
public sealed class AnnouncementCenterController : Component
{
    /// <summary>Reads the announcements anew.</summary>
    public Task GetAnnounments() => Task.CompletedTask;
}
