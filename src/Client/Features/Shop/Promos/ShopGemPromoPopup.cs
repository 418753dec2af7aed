namespace Duskhollow;

/// <summary>Tells that the first gems are doubled, and leads to them.</summary>
public sealed class ShopGemPromoPopup : PromoPopup
{
    [FromTemplate] private Button _btnOk = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnOk.Clicked += () =>
        {
            Popups.ShowPopupShopMenu(IAPShopType.LimitedOffer);
            Hide();
        };
    }
}
