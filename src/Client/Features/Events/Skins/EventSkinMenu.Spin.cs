/*
 * Sells turns of the wheel and hands the results to EventSpinController. SetSpinUI chooses the
 * currency and both prices; the two buttons pass their price to Spin, which checks the balance,
 * asks the service, spends the price locally and refreshes the progress. Only then does the
 * controller show the prizes. The currency and the two prices belong together and are set together
 * in SetSpinUI, so it has to run before a turn.
 */
using System.Globalization;

namespace Duskhollow;

// Turns cost keys as long as there is one, and gems otherwise.
public sealed partial class EventSkinMenu
{
    private const string KeyItem = "key_event_spin";

    [FromTemplate] private SceneObject _goSpin = null!;
    [FromTemplate] private Button _btnSpin1 = null!;
    [FromTemplate] private Button _btnSpin10 = null!;
    [FromTemplate] private Image _imgPrice1 = null!;
    [FromTemplate] private Image _imgPrice10 = null!;
    [FromTemplate] private Text _txtPrice1 = null!;
    [FromTemplate] private Text _txtPrice10 = null!;
    [FromTemplate] private SceneObject _goNoti1 = null!;
    [FromTemplate] private SceneObject _goNoti10 = null!;
    [FromTemplate] private EventSpinController _eventSpinController = null!;

    private string currencyType = Currency.GEM;
    private int price1;
    private int price10;

    private void SetSpinUI()
    {
        _goSpin.SetActive(true);
        // A single key switches both buttons to keys: with 3 of them they show 3/1 and 3/10, and
        // ten turns are refused rather than charged in gems.
        var keys = CurrencyManager.Instance.Quantity(KeyItem);
        (currencyType, price1, price10) = keys > 0 ? (KeyItem, 1, 10) : (Currency.GEM, data.shopBox?.Box_1 ?? 0, data.shopBox?.Box_10 ?? 0);
        _txtPrice1.Value = keys > 0 ? $"{keys}/1" : price1.ToString("N0", CultureInfo.CurrentCulture);
        _txtPrice10.Value = keys > 0 ? $"{keys}/10" : price10.ToString("N0", CultureInfo.CurrentCulture);
        _imgPrice1.Sprite = _imgPrice10.Sprite = Assets.GetIcon(currencyType.ToLowerInvariant());
        var ten = (_imgPrice10.Sprite, _txtPrice10.Value);
        // Both places for turning again show the price of ten, since Spin passes OnSpin10 as the
        // turn to repeat.
        _eventSpinController.SetPrices(ten, ten);
        _goNoti1.SetActive(false);
        _goNoti10.SetActive(false);
    }

    private void OnSpin1()
    {
        TrackingService.LogEvent(data.eventId + "_btn_spin_1");
        Spin(1, price1);
    }

    private void OnSpin10()
    {
        TrackingService.LogEvent(data.eventId + "_btn_spin_10");
        Spin(10, price10);
    }

    private async void Spin(int quantity, int price)
    {
        if (!CurrencyManager.Instance.HasEnough(currencyType, price))
        {
            Notices.Show(currencyType == KeyItem ? "NOT_ENOUGH_KEY" : "NOT_ENOUGH_GEM");
            return;
        }

        if (_eventSpinController.Object.ActiveSelf)
            _eventSpinController.CloseBtn_OnClicked();
        List<SpinResult>? won = null;
        await this.Still(EventScreens.Wait(async () =>
        {
            var response = await EventScreens.Api.SpinRoiSpinner(quantity, data.currency, data.eventId);
            if (response.HasError)
                return;
            won = response.result?.data;
            EventScreens.Manager<Possessions>().Hold(this);
            // Spent before UpdateSpinData, whose SetSpinUI counts the keys anew and may change
            // currencyType.
            CurrencyManager.Instance.Consume(currencyType, price, "");
            success?.Invoke();
            await UpdateSpinData();
        }));
        if (won is null)
            return;
        _eventSpinController.Setup(won, OnSpin10);
        // Let go only after Setup has taken the controller's own hold, so that the two overlap
        // without a gap.
        EventScreens.Manager<Possessions>().LetGo(this);
        RefeshLsSkin();
    }
}
