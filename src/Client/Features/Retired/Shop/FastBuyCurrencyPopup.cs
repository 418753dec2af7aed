namespace Duskhollow;

/// <summary>Something costs more gems than the player has: the way to more.</summary>
public sealed class FastBuyCurrencyPopup : BasePopup
{
    [FromTemplate] private Button _btnBuy = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnBuy.Clicked += () =>
        {
            Hide();
            Popups.ShowPopupShopMenu(IAPShopType.SpecialOffer);
        };
    }
}
