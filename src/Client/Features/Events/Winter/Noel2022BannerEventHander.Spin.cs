/*
 * Prices the wheel's two buttons and runs a spin from payment to result. A press on the page goes
 * through AskOnce to OnSpin1 or OnSpin10 and on to Spin, which picks the currency, asks the
 * server, takes the price and reads the player's progress again. Then the page is redrawn and the
 * wheel gets its prizes, along with the same two methods for another go.
 */
using System.Globalization;

namespace Duskhollow;

// Snowballs pay as long as there are enough, and gems after that.
public sealed partial class Noel2022BannerEventHander
{
    private const int EVENT_CURRENCY_SPIN_1 = 1;
    /// <summary>
    /// Ten turns at once cost 9 snowballs, one less than ten single turns.
    /// </summary>
    private const int EVENT_CURRENCY_SPIN_10 = 9;

    [FromTemplate] private Button _btnSpin1 = null!;
    [FromTemplate] private Text _txtSpin1 = null!;
    [FromTemplate] private Image _imgSpin1Icon = null!;
    [FromTemplate] private Button _btnSpin10 = null!;
    [FromTemplate] private Text _txtSpin10 = null!;
    [FromTemplate] private Image _imgSpin10Icon = null!;
    [FromTemplate] private SceneObject _objNotiSpin1 = null!;
    [FromTemplate] private SceneObject _objNotiSpin10 = null!;
    [FromTemplate] private EventSpinController eventSpinController = null!;

    private void SetSpinUI()
    {
        var snowballs = CurrencyManager.Instance.Quantity(Page.currency);
        _txtEventCurrencyQuantity.Value = snowballs.ToString("N0", CultureInfo.CurrentCulture);
        _txtGemQuantity.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);
        // Each button is judged by itself: with 5 snowballs the single spin shows 1 snowball and
        // its mark, while the spin of ten shows its gem price and no mark.
        Show(snowballs >= EVENT_CURRENCY_SPIN_1, EVENT_CURRENCY_SPIN_1, Page.shopBox?.Box_1 ?? 0, _txtSpin1, _imgSpin1Icon, _objNotiSpin1);
        Show(snowballs >= EVENT_CURRENCY_SPIN_10, EVENT_CURRENCY_SPIN_10, Page.shopBox?.Box_10 ?? 0, _txtSpin10, _imgSpin10Icon, _objNotiSpin10);
        // Takes icons and prices from the page's buttons, so it has to come after both Show calls.
        eventSpinController.SetPrices((_imgSpin1Icon.Sprite, _txtSpin1.Value), (_imgSpin10Icon.Sprite, _txtSpin10.Value));

        static void Show(bool isEnough, int balls, int gems, Text price, Image icon, SceneObject mark)
        {
            price.Value = (isEnough ? balls : gems).ToString(CultureInfo.CurrentCulture);
            icon.Sprite = isEnough ? "snowball" : "gm";
            mark.SetActive(isEnough);
        }
    }

    private void OnSpin1() => Spin(1, EVENT_CURRENCY_SPIN_1, Page.shopBox?.Box_1 ?? 0);

    private void OnSpin10() => Spin(10, EVENT_CURRENCY_SPIN_10, Page.shopBox?.Box_10 ?? 0);

    // outfits are for one of the two figures only: said until the player has had enough of it
    private static void AskOnce(Action spin)
    {
        // While the flag is true the spin isn't run here but handed to the popup as its confirm
        // action.
        if (!DataManager.GetBool(SaveTag.ShowNoticeBannerSeprateSkin, true))
        {
            spin();
            return;
        }

        Sounds.PlaySound("popup_show");
        var popup = Popups.GetPopupGenericConfirm(Utilities.GetLocalize("MALE_FEMALE_SEPARATE"), spin, "NOTICE");
        popup.DisableCancelButton();
        popup.SetIsTogglePopup(true);
        popup.SetCallbackOnDestroyWithToggleCheck(static () => DataManager.SetBool(SaveTag.ShowNoticeBannerSeprateSkin, false));
    }

    private async void Spin(int quantity, int balls, int gems)
    {
        // Page is kept in a local because the player can move to another page while the server
        // answers, and the request, the price and the new progress must concern the same wheel.
        var (page, money) = (Page, CurrencyManager.Instance);
        // The two currencies are never mixed: ten turns with 9 snowballs cost those 9, but with 8
        // the whole price is paid in gems.
        var (currency, price) = money.HasEnough(page.currency, balls) ? (page.currency, balls) : (Currency.GEM, gems);
        if (!money.HasEnough(currency, price))
        {
            Notices.Show("NOT_ENOUGH_GEM");
            return;
        }

        // Closes the wheel of the spin before; this comes after the price check, so a refused spin
        // leaves it open.
        if (eventSpinController.Object.ActiveSelf)
            eventSpinController.CloseBtn_OnClicked();
        List<SpinResult>? won = null;
        await this.Still(EventScreens.Wait(async () =>
        {
            var response = await EventScreens.Api.SpinRoiSpinner(quantity, page.currency, page.eventId);
            if (response.HasError)
                return;
            won = response.result?.data;
            EventScreens.Manager<Possessions>().Hold(this);
            money.Consume(currency, price, "");
            // Awaited inside the wait, so that SetSpinData below already draws the new turn count
            // and milestones.
            await UpdateSpinData(page);
        }));
        if (won is null)
            return;
        SetSpinData();
        // Another go from the wheel calls these directly and so skips the notice of AskOnce.
        eventSpinController.Setup(won, OnSpin1, OnSpin10);
        EventScreens.Manager<Possessions>().LetGo(this);
        // The cards were drawn before the spin, and its prizes may have changed what the player
        // owns.
        foreach (var card in _lsSkin)
            card.CheckOwnedSkin();
    }

    private static async Task UpdateSpinData(EventMenuData page)
    {
        // Details are asked for the parent event, and the page is then found among its children by
        // id. An error or a missing child leaves the old progress in place.
        var response = await EventScreens.Api.GetEventDetails(page.parentEvent);
        if (!response.HasError && response.result?.data?.childEvents?.Find(child => child.eventId == page.eventId)?.eventPlayerData is { } own)
            page.eventPlayerData = own;
    }
}
