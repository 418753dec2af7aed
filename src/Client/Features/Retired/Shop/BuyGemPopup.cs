/*
 * Shows a pack of gold with a picture, price and amount, and reports the answer through two
 * callbacks; it takes no payment itself. Call InitData once for each popup, since every call adds
 * another click handler.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Asks whether the player wants a heap of gold.</summary>
public sealed class BuyGemPopup : BasePopup
{
    [FromTemplate] private Text priceTxt = null!;
    [FromTemplate] private Text valueTxt = null!;
    [FromTemplate] private SceneObject gold1 = null!;
    [FromTemplate] private SceneObject gold2 = null!;
    [FromTemplate] private SceneObject gold3 = null!;
    [FromTemplate] private Button buyBtn = null!;

    public void InitData(ItemCurrency item_currency, Action? callback_success, Action? callback_failed)
    {
        // The picture goes by the id, not by the value; an id that isn't listed gets the third
        // one.
        var size = item_currency.id switch
        {
            "pack_currency_1000_gold" => 1,
            "pack_currency_10000_gold" => 2,
            _ => 3,
        };
        gold1.SetActive(size == 1);
        gold2.SetActive(size == 2);
        gold3.SetActive(size == 3);
        priceTxt.Value = Utilities.FormatNumberWithCommas((long)item_currency.price);
        valueTxt.Value = item_currency.value.ToString("N0", CultureInfo.CurrentCulture);
        CallbackClosePopup = callback_failed;
        buyBtn.Clicked += () =>
        {
            // Cleared before Hide, so that closing after a yes can't report a failure as well.
            CallbackClosePopup = null;
            callback_success?.Invoke();
            Hide();
        };
    }
}
