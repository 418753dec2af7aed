namespace Duskhollow;

/// <summary>A set of skins as the list of one gender shows it.</summary>
public sealed class SkinSetCellViewData(SkinSetData data, List<ItemSkin> lsItemSkin)
{
    private const int nbOfSkinCellPerRow = 4;
    private const float skinCellHeight = 360;
    private const float skinCellSpacing = 10;
    private const float skinCellPaddingBottom = 50;
    private const float titleHeight = 120;

    public SkinSetData data { get; } = data;

    public List<ItemSkin> lsItemSkin { get; } = lsItemSkin;

    public float Height => (lsItemSkin.Count + nbOfSkinCellPerRow - 1) / nbOfSkinCellPerRow * (skinCellHeight + skinCellSpacing) + titleHeight + skinCellPaddingBottom;

    /// <summary>Whether the player has all of it.</summary>
    public bool IsSkinSetOwned() => lsItemSkin.Count > 0 && lsItemSkin.TrueForAll(static skin => skin.is_owned);
}
