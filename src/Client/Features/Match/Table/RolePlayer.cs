namespace Duskhollow;

/// <summary>Stands on seats of older templates; it does nothing.</summary>
public sealed class RolePlayer : Component;
