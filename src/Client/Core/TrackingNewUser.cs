namespace Duskhollow;

/// <summary>Tells how far newcomers come.</summary>
public sealed class TrackingNewUser : Component;
