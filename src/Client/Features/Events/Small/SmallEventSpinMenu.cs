/*
 * Runs the wheel from the press of the button to the service's answer. PressButton calls Spin with
 * 1 or 10; Spin checks the event and the tickets, asks the service, puts the answer into _lsReward
 * and starts PlayResults, which shows and books it. If tickets are short, a popup sells them for
 * gems instead. isBusy guards the way from the request until BeIdle, and GoBlock covers the screen
 * meanwhile. The result is fixed once the service has answered, so leaving or skipping changes
 * only what is seen.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The wheel of a small event, for tickets: a tap turns it once, holding the button ten times.</summary>
public sealed partial class SmallEventSpinMenu : SmallEventMenu
{
    private const int TicketsWhenHeld = 10;

    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private SmallEventRewardItem _itemTicket = null!;
    [FromTemplate] private Box _rtSpinner = null!;
    [FromTemplate] private PressButton _btnSpin = null!;
    [FromTemplate] private Button _btnSkip = null!;
    [FromTemplate] private Image _imgSpin = null!;
    [FromTemplate] private Box _tfTopPos = null!;
    [FromTemplate] private Box _tfBotPos = null!;
    [FromTemplate] private Text _txtTimeleft = null!;
    [FromTemplate] private SceneObject _goTimeLeft = null!;
    [FromTemplate] private SceneObject _goTicketSpin = null!;
    [FromTemplate] private Image _imgTicket = null!;
    [FromTemplate] private WheelRewardCell[] _lsItemSpin = null!;
    [FromTemplate] private SpinLight[] _lights = null!;

    private WheelLights lights = null!;
    /// <summary>
    /// True from the request until BeIdle; a press in between is dropped by Spin.
    /// </summary>
    private bool isBusy;

    public override void SetData(SmallEventPopup popup)
    {
        base.SetData(popup);
        _txtDes.Value = Utilities.GetLocalize("event_small_spin_des");
        _imgTicket.Sprite = SmallEventUtils.GetItemSprite(EventId, Constant.SMALL_EVENT_TICKET);
        // Cell and slot share their position, and PlayResults relies on it: it looks up the slot's
        // index and uses it for the cell. A skin is passed by its id, anything else as a picture
        // with a quantity.
        foreach (var (cell, slot) in _lsItemSpin.Zip(popup.SpinData.rewardData))
            cell.SetData(
                slot.isSkin ? new() { skinId = slot.reward } : new() { reward = SmallEventUtils.GetItemSprite(EventId, slot.reward), quantity = slot.quantity },
                slot is { isSkin: true, isLimit: true },
                static id => EventScreens.Preview(Constant.PATH_SMALL_EVENT_REWARD_POPUP, [new() { itemId = id, quantity = 1 }]));
        ShowChances();
    }

    public override void UpdateCurrency(int currency, int ticket) => ShowBalance(_itemTicket, 1, Constant.SMALL_EVENT_TICKET_BIG, ticket);

    protected override void OnCreate()
    {
        lights = WheelLights.Of(this, _lights, 0.07f);
        _btnSkip.Clicked += SkipSpin;
        Game.Current.Keyboard.ListenForBack(_btnSkip);
        // The button goes down at the touch, before it is known whether it is a tap or a hold.
        // PressButton then runs just one of the other two actions for a press, so one press can't
        // spin twice.
        _btnSpin.TouchAction = () => MoveButtonToPos(true);
        _btnSpin.ClickAction = () => Spin(1);
        _btnSpin.PressAction = () => Spin(TicketsWhenHeld);
    }

    protected override void OnActivated()
    {
        lights.Wait();
        BeIdle();
    }

    // whoever leaves while it turns has won all the same
    protected override void OnDeactivated() => UpdateAfterSpin();

    // a skin that the player has is out of the draw
    private void ShowChances() => WheelRewardCell.ShowChances(_lsItemSpin, [.. MainPopup.SpinData.rewardData.Select(static slot => slot is { isSkin: true, isLimit: true } ? 0 : slot.rate)]);

    private void BeIdle()
    {
        isBusy = false;
        MoveButtonToPos(false);
        _btnSkip.Object.SetActive(false);
        _goTimeLeft.SetActive(false);
        _goTicketSpin.SetActive(true);
        // OnActivated can come before SetData, when there is no popup yet.
        MainPopup?.GoBlock.SetActive(false);
    }

    private async void Spin(int times)
    {
        if (isBusy)
            return;
        if (!IsOn())
        {
            MoveButtonToPos(false);
            return;
        }

        // The button stays down here; it comes up when the buying popup closes.
        if (MainPopup.TicketNumber < times)
        {
            ShowBuyTicketPopup();
            return;
        }

        // Set before the wait, or a second press during the request would send another one.
        isBusy = true;
        MainPopup.GoBlock.SetActive(true);
        HttpResponse<ServerResponseData<SmallSpinRewardResponse>>? response = null;
        try
        {
            response = await Waiting.For(EventScreens.Api.SpinEventSmall(EventId, times));
        }
        catch (Exception error)
        {
            Log.Exception(nameof(SmallEventSpinMenu), error);
        }

        // The menu may have been destroyed during the wait, and its parts mustn't be touched then.
        if (!this.Exists())
            return;
        // Covers an exception (response is still null), an error and an empty list alike. No
        // ticket has been taken yet, so going idle is enough.
        if (response is not { HasError: false, result.data.LsSpinResult: { Count: > 0 } results })
        {
            BeIdle();
            return;
        }

        _lsReward = [.. results];
        // Paired with LetGo in UpdateAfterSpin, which every path from here has to reach.
        EventScreens.Manager<Possessions>().Hold(this);
        // Tickets are taken only now that results are there: 1 for a tap, 10 for a hold.
        MainPopup.ConsumeTicket(times);
        // If the menu was switched off during the request, OnDeactivated ran while the list was
        // still empty, so the results are booked here without the show. BeIdle clears isBusy at
        // the next OnActivated.
        if (!Running)
        {
            UpdateAfterSpin();
            return;
        }

        _btnSkip.Object.SetActive(true);
        _btnSkip.Interactable = true;
        _coSpin = Start(PlayResults);
    }

    private void MoveButtonToPos(bool isDown)
    {
        // The way down is the distance between two markers: with tops at 40 and 64 the picture
        // moves by 24. Going up means a shift of 0, back to its own place.
        var shift = new SkiaSharp.SKPoint(0, isDown ? _tfBotPos.Frame.Top - _tfTopPos.Frame.Top : 0);
        _imgSpin.ShiftTo(shift, 0.1f);
    }

    private void ShowBuyTicketPopup()
    {
        var popup = Popups.ShowPopup<BuyCurrencyPopup>(UtilityUI.canvasOverlayTf!);
        var own = "event_bg_" + EventId;
        // The event's own background is used if GetIcon gives back that very name; otherwise null
        // is passed.
        popup.SetData(MainPopup.TicketPrice, Constant.SMALL_EVENT_TICKET, OnBuyTicket, Assets.GetIcon(own) == own ? own : null,
            SmallEventUtils.GetItemSprite(EventId, Constant.SMALL_EVENT_TICKET_BIG), MainPopup.Ends);
        popup.CallbackClosePopup += () =>
        {
            if (this.Exists())
                MoveButtonToPos(false);
        };
    }

    private async void OnBuyTicket(int buyQuantity, Action cbSuccess)
    {
        if (!IsOn())
            return;
        // Stays false unless the service confirms, so gems and tickets change only after a
        // purchase that went through.
        var isBought = false;
        await EventScreens.Wait(async () => isBought = !(await EventScreens.Api.PurchaseEventSmallTicket(EventId, buyQuantity)).HasError);
        if (!isBought)
            return;
        cbSuccess();
        // The whole price: 3 tickets at 50 gems each take 150.
        CurrencyManager.Instance.Consume(Currency.GEM, buyQuantity * MainPopup.TicketPrice, "");
        MainPopup.AddTicket(buyQuantity);
        EventScreens.Notice("BUY_SUCCESS");
    }

    private void ShowTimeLeft(int left)
    {
        // On the last turn, with nothing left, the ticket display takes the counter's place.
        _goTimeLeft.SetActive(left > 0);
        _goTicketSpin.SetActive(left == 0);
        _txtTimeleft.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("spin_time_left"), left.ToString(CultureInfo.CurrentCulture));
    }
}
