/*
 * Passes the spare copies on to the selling popup: SetData stores the manager, the list and the
 * callback, a tap on the button opens SellAllSkinPopup with them, and this popup hides. SetData
 * must come before the tap, which relies on the stored manager.
 */
namespace Duskhollow;

/// <summary>Tells what spare copies are good for.</summary>
public sealed class InfoInventorySkinPopup : BasePopup
{
    [FromTemplate] private Button _btnSellNow = null!;

    private InventoryManager? _inventoryManager;
    private Action? cbSellSuccess;

    /// <summary>The spare copies.</summary>
    public IReadOnlyList<ItemSkin> ItemSkins { get; private set; } = [];

    public void SetData(InventoryManager inventoryManager, IReadOnlyList<ItemSkin> spares, Action? cbSellSuccess) =>
        (_inventoryManager, ItemSkins, this.cbSellSuccess) = (inventoryManager, spares, cbSellSuccess);

    public void SellSkinSuccess() => cbSellSuccess?.Invoke();

    protected override void OnFirstFrame() => _btnSellNow.Clicked += BtnCellOnClick;

    private void BtnCellOnClick()
    {
        var popup = Popups.ShowPopup<SellAllSkinPopup>(Constant.PATH_SELL_ALL_SKIN_POPUP, UtilityUI.canvasOverlayTf!);
        // Success comes back through SellSkinSuccess, so the caller's callback still runs though
        // this popup is hidden by then.
        popup.SetData(_inventoryManager!, ItemSkins, GlobalData.Get<SkinDetachFragmentSetting>() ?? new(), SellSkinSuccess);
        Hide();
    }
}
