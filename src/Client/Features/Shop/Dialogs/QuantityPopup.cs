/*
 * Lets the player choose a quantity by slider or buttons, shows its price in gems and hands the
 * choice to Buy in the derived class. A derived class calls Sell first, which sets the price, the
 * limit and the end time. Slider and buttons all go through Choose, which keeps the quantity in
 * range and refreshes the view. BtnBuy_OnClicked checks the gems, and asks for confirmation near
 * the end of the event, before it calls Buy.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Sells a money of an event for gems: the player chooses how much.</summary>
public abstract class QuantityPopup : BasePopup
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private Button _btnDecrease = null!;
    [FromTemplate] private Button _btnIncrease = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Bar _slider = null!;
    [FromTemplate] private Image _imgCurrency = null!;
    [FromTemplate] private Text _txtBuyQuantity = null!;
    [FromTemplate] private Text _txtPrice = null!;

    /// <summary>
    /// In seconds, on the same scale as the server time it is compared with.
    /// </summary>
    private long _ends;
    private int _convertAmount;
    /// <summary>
    /// How many the gems pay for, as counted in Sell; 0 when they don't pay for one.
    /// </summary>
    private int _maxAmount;
    private int _currentBuyQuantity = 1;

    /// <summary>What the chosen quantity costs.</summary>
    protected int Price => _currentBuyQuantity * _convertAmount;

    /// <param name="convertAmount">Gems for one.</param>
    /// <param name="currencyName">Key of its name.</param>
    /// <param name="ends">When the event is over, and the money with it.</param>
    protected void Sell(int convertAmount, string currencyName, string currencyImg, long ends)
    {
        _ends = ends;
        _imgCurrency.Sprite = currencyImg;
        var name = Utilities.GetLocalize(currencyName);
        _txtTitle.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("USE"), name);
        _txtDes.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("event_use_gem_to_buy"), name);
        _convertAmount = convertAmount;
        // Whole units only: 250 gems at 60 each give 4. A price of 0 gives 0, which avoids a
        // division by zero.
        _maxAmount = convertAmount == 0 ? 0 : CurrencyManager.Instance.Quantity(Currency.GEM) / convertAmount;
        _currentBuyQuantity = 1;
        _slider.Interactable = _maxAmount > 0;
        UpdateUI();
    }

    /// <summary>The player wants so many, and can pay for them.</summary>
    protected abstract void Buy(int quantity);

    protected void Notice(string key) => Popups.ShowEventNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(key), NoticeSeconds);

    protected override void OnCreate()
    {
        base.OnCreate();
        _slider.Changed += OnValueChanged;
        _btnIncrease.Clicked += () => Choose(_currentBuyQuantity + 1);
        _btnDecrease.Clicked += () => Choose(_currentBuyQuantity - 1);
        _btnBuy.Clicked += BtnBuy_OnClicked;
    }

    /// <summary>
    /// Rounds up, so with a limit of 10 a share of 0.25 gives 3. The small offset absorbs float
    /// error: a share of 0.3 that comes out just above 3 stays 3 and doesn't become 4.
    /// </summary>
    private void OnValueChanged(float share) => Choose((int)MathF.Ceiling(_maxAmount * share - 0.0001f));

    private void Choose(int quantity)
    {
        // The upper bound is at least 1, because Math.Clamp throws when the maximum is below the
        // minimum. With a limit of 0 the quantity stays 1, and the price of one is shown.
        _currentBuyQuantity = Math.Clamp(quantity, 1, Math.Max(1, _maxAmount));
        UpdateUI();
    }

    private void UpdateUI()
    {
        _slider.Amount = _maxAmount == 0 ? 0 : (float)_currentBuyQuantity / _maxAmount;
        _txtBuyQuantity.Value = _currentBuyQuantity.ToString(CultureInfo.InvariantCulture);
        _txtPrice.Value = Price.ToString("N0", CultureInfo.CurrentCulture);
        _btnDecrease.Interactable = _currentBuyQuantity > 1;
        // With a limit of 0 or 1 both buttons are off.
        _btnIncrease.Interactable = _currentBuyQuantity < _maxAmount;
    }

    private void BtnBuy_OnClicked()
    {
        // Needed although Choose keeps to the limit: the quantity is 1 even when the gems don't
        // pay for one, and the balance may have changed since Sell. With less than 24 hours left,
        // Buy runs only after the player confirms.
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, Price))
            Notice("NOT_ENOUGH_GEM");
        else if (_ends - Utilities.GetServerEstimateDateTimeAsTimestamp() < TimeSpan.FromDays(1).TotalSeconds)
            Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("event_use_gem_last_day"), () => Buy(_currentBuyQuantity), "NOTICE");
        else
            Buy(_currentBuyQuantity);
    }
}
