namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Asks the home screen for a part of the shop.</summary>
    public event Action<IAPShopType, string>? OnRequireShowShopMenuPopup;

    public void ShowPopupShopMenu(IAPShopType shopType, string subShopId) => OnRequireShowShopMenuPopup?.Invoke(shopType, subShopId);
}
