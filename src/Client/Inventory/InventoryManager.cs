namespace Duskhollow;

/// <summary>Knows what the player owns and wears.</summary>
public sealed class InventoryManager : Component
{
    /// <summary>The player owns this from now on.</summary>
    public void UnlockSkinById(string id)
    {
    }
}
