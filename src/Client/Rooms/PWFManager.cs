namespace Duskhollow;

/// <summary>Holds the room in which friends meet before a match.</summary>
public sealed class PWFManager : Component;
