namespace Duskhollow;

/// <summary>The support button, and the log behind it.</summary>
public sealed class UserSupportController : Component;
