namespace Duskhollow;

// Trying on: the skins that the player taps go on a copy of the outfit, and those that he doesn't own can be bought together.
public sealed partial class InventoryViewController : Component
{
    /// <summary>Tells every cell which skin carries the mark; an empty id is none.</summary>
    public delegate void ItemSkinSelect(string id);

    /// <inheritdoc cref="ItemSkinSelect"/>
    public static event ItemSkinSelect? ItemSkinSelected;

    /// <summary>Whether skins are only tried on, in all wardrobes.</summary>
    public static bool isViewSkin { get; set; }

    private static void Select(string id) => ItemSkinSelected?.Invoke(id);
}
