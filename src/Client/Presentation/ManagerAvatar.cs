namespace Duskhollow;

/// <summary>Fetches the pictures of players.</summary>
public sealed class ManagerAvatar : Component;
