/*
 * Fills a cell for things that are worn, in one of three ways: a badge gets its rank and icon
 * images, effects and clan badges get a sprite, and the rest get a prefab as a child of the icon.
 * It relies on CellViewItemBag having reset the cell beforehand.
 */
namespace Duskhollow;

/// <summary>Frames, badges, tags and effects, with the time that they still last. A tap chooses them.</summary>
public sealed class EquipableInBag : IBaseItemBag
{
    private const float TagScale = 1.4f;

    public BagItemUiData? Item { get; set; }

    public void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        Item = item;
        var assets = requireManagerData.assetsManager;
        cell.ZodiacBox.Object.SetActive(false);
        cell.Gender.Object.SetActive(false);
        // A thing without an end time gets no text, which makes the cell drop its foot.
        cell.Quantity.Value = item.remainingTime > 0 ? Utilities.GetTimeRemain(item.remainingTime) : "";
        if (item.type == BagItemType.BADGE)
        {
            cell.Icon.Object.SetActive(false);
            cell.Ground.Drawn = false;
            cell.BadgeRank.Object.Parent!.SetActive(true);
            Utilities.SetBadgeTask(
                default,
                item.itemId,
                assets,
                cell.BadgeIcon,
                cell.BadgeRank,
                GlobalData.Get<BattlePassResponse>()?.processGiftPoint.gift_point ?? 0,
                isOwned,
                nameof(CellViewItemBag));
            return;
        }

        // Stops the drawing but leaves the object active, because the prefab made below hangs on
        // it.
        cell.Icon.Drawn = item.type is BagItemType.JOIN_ROOM_EFFECT or BagItemType.INGAME_BUBBLE_CHAT or BagItemType.CLAN_BADGE;
        if (cell.Icon.Drawn)
        {
            var icon = assets.GetIcon(item.itemId.ToLowerInvariant());
            // DefaultSpr counts as having no icon of that name; a clan badge then gets the lantern
            // too.
            cell.Icon.Sprite = icon != assets.DefaultSpr ? icon : item.type == BagItemType.INGAME_BUBBLE_CHAT ? "chat" : "lantern";
            return;
        }

        // frames and tags have a look of their own
        var made = assets.LoadSkinPrefab(item.itemId.ToLowerInvariant(), cell.Icon.Object);
        if (made is null)
            return;
        // A tag is enlarged whoever owns it; dimming is for a spine frame that isn't owned.
        if (item.type == BagItemType.CLAN_TAG)
            made.Box!.Scale = new(TagScale, TagScale);
        else if (!isOwned && made.Get<FrameController>() is { IsSpine: true } frame)
            frame.SetColorSpine(0.5f, 0.5f, 0.5f, 1);
    }

    public void OnItemClicked(Action<ItemBagActionCbParam> callback) => callback(new() { action = ItemBagAction.SelectEquipable });
}
