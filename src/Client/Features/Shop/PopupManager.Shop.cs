namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Leads to a part of the shop.</summary>
    public void ShowPopupShopMenu(IAPShopType shopType) => GoTo.View(shopType == IAPShopType.MonthlyCard ? PopupHomeType.MonthlyCard : PopupHomeType.IapShop);
}
