namespace Duskhollow;

/// <summary>Sells tickets and the like for gems. Whoever opened it does the buying, and then closes it.</summary>
public sealed class BuyCurrencyPopup : QuantityPopup
{
    [FromTemplate] private Image _imgBg = null!;

    private Action<int, Action>? _cbBuy;

    /// <param name="convertAmount">Gems for one.</param>
    /// <param name="currencyName">Key of its name.</param>
    /// <param name="onBuy">Gets how many, and what closes the dialog.</param>
    /// <param name="bgImg">The event's own picture, or null.</param>
    /// <param name="ends">When the event is over.</param>
    public void SetData(int convertAmount, string currencyName, Action<int, Action> onBuy, string? bgImg, string currencyImg, long ends)
    {
        _cbBuy = onBuy;
        if (bgImg is not null)
            _imgBg.Sprite = bgImg;
        Sell(convertAmount, currencyName, currencyImg, ends);
    }

    protected override void Buy(int quantity) => _cbBuy?.Invoke(quantity, () => Hide());
}
