namespace Duskhollow;

/// <summary>Tells a newcomer for how long everything in the shop may be worn.</summary>
public sealed class FreeShopNewUserPopup : BasePopup
{
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Button _btnGoToShop = null!;

    public void Setup(long seconds) => _txtMessage.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("GIFT_RENT_SHOP"), Utilities.GetHours(seconds));

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnGoToShop.Clicked += () =>
        {
            Hide();
            Popups.ShowPopupShopMenu(IAPShopType.SpecialOffer);
        };
    }
}
