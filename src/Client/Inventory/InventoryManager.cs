namespace Duskhollow;

/// <summary>Knows what the player owns and wears.</summary>
public sealed class InventoryManager : Component;
