/*
 * Offers the full piggy for sale in a popup. SetData stores the piggy's status and shows the
 * price, which is written again at each discount update while the popup lives. Buy leaves the
 * payment and the booking to SavingPiggyController.Open, then tells the rest of the game and
 * closes.
 */
namespace Duskhollow;

/// <summary>The piggy is full: sells the gems in it.</summary>
public sealed class PiggyBankPromoPopup : PromoPopup
{
    [FromTemplate] private Image _imgBanner = null!;
    [FromTemplate] private Button _btnOk = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtRegularPrice = null!;
    [FromTemplate] private SceneObject _goSale = null!;
    [FromTemplate] private Text _txtSale = null!;

    private PiggyBankStatus _status = new();
    private Action? _disableBtnAction;
    /// <summary>
    /// The sale product that belongs to the price shown, or "" when there is no sale; Buy then
    /// takes the usual product.
    /// </summary>
    private string _discountProductId = "";

    /// <param name="disableBtnAction">Takes the piggy away from the home screen.</param>
    public void SetData(PiggyBankStatus piggyBankStatus, Action? disableBtnAction, bool isShowToggle)
    {
        (_status, _disableBtnAction) = (piggyBankStatus, disableBtnAction);
        ShowToggle(isShowToggle);
        CheckPrice();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _imgBanner.Sprite = MonthlyCardPromoPopup.Banner(Assets, "banner_piggy_");
        _btnOk.Clicked += Buy;
        Admin.OnDiscountEventUpdate += OnDiscountEventUpdate;
    }

    /// <summary>
    /// Ends the listening begun in OnCreate, so that no update reaches a popup that is gone.
    /// </summary>
    protected override void OnDestroyed() => Admin.OnDiscountEventUpdate -= OnDiscountEventUpdate;

    private void OnDiscountEventUpdate(bool isOn) => CheckPrice();

    private void CheckPrice() => _discountProductId = ShopPrices.Show(SavingPiggyController.Product, _txtPrice, _txtRegularPrice, _goSale, _txtSale);

    private async void Buy()
    {
        TrackingService.LogEvent(Constant.piggy_bank_full_buy_from_popup);
        if (!await SavingPiggyController.Open(_discountProductId != "" ? _discountProductId : SavingPiggyController.Product, _status))
            return;
        // The signal and the callback don't wait for the check below: the piggy is sold even if
        // the popup was closed meanwhile.
        this.PostEvent(new PiggyBankBuySuccessSignal());
        _disableBtnAction?.Invoke();
        if (this.Exists())
            Hide();
    }
}
