/*
 * Shows one wheel prize by its id and marks it when the inventory holds that id; ids that contain
 * "frag" are never marked as owned.
 */
namespace Duskhollow;

/// <summary>Something that an event's wheel may give.</summary>
public sealed class EventSkinMenuItem : Component
{
    [FromTemplate] private Image _img = null!;
    [FromTemplate] private SceneObject _goOwned = null!;

    /// <summary>
    /// Made for the first skin id, reused by later SetData calls and disposed with the item.
    /// </summary>
    private SkinPicture? picture;
    private string _itemId = "";

    public void SetData(string itemId)
    {
        _itemId = itemId;
        if (Utilities.IsSkinReward(itemId))
            (picture ??= new SkinPicture(_img)).Show(SkinPicture.IconOf(itemId));
        else
            _img.Sprite = Assets.GetIcon(itemId);
        CheckOwnedSkin();
    }

    /// <summary>Marks it when the player has it.</summary>
    public void CheckOwnedSkin() => _goOwned.SetActive(!_itemId.Contains("frag") && GlobalData.Get<InventoryData>()?.ContainsKey(_itemId) == true);

    protected override void OnDestroyed() => picture?.Dispose();
}
