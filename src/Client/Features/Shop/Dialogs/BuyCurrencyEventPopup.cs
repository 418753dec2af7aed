/*
 * Exchanges gems for an event's dice, with the quantity chosen and checked by the base class,
 * which then calls Buy. After a reply without error, Buy takes the gems off the local balance and
 * reports the quantity.
 */
namespace Duskhollow;

/// <summary>Sells dice for the dice board.</summary>
public sealed class BuyCurrencyEventPopup : QuantityPopup
{
    private const string Dice = "event_big_currency";

    private string _eventId = "";
    private Action<int>? _cbBuyFinished;

    /// <param name="onBuyFinished">Gets how many dice were bought.</param>
    /// <param name="ends">When the event is over.</param>
    public void SetData(string eventId, int convertAmount, long ends, Action<int>? onBuyFinished)
    {
        (_eventId, _cbBuyFinished) = (eventId, onBuyFinished);
        Sell(convertAmount, Dice, Assets.GetIcon(Dice), ends);
    }

    protected override async void Buy(int quantity)
    {
        // Price follows the chosen quantity, so it is read before the await, when it still matches
        // the quantity requested.
        var price = Price;
        var response = await Waiting.For(Playfab.ApiService.ExchangeBigEventCurrency(_eventId, quantity));
        if (response.HasError)
            return;
        CurrencyManager.Instance.Consume(Currency.GEM, price, "");
        _cbBuyFinished?.Invoke(quantity);
        Notice("BUY_SUCCESS");
        if (this.Exists())
            Hide();
    }
}
