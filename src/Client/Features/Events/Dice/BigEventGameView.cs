/*
 * Shows the road of one gender and keeps the event, the dice balance and the price that the roll
 * works with. SetData has to run before anything else is of use, as it picks the road and sets up
 * the board. Fresh event data arrives in two ways, through GetBigEvent after a claim and through
 * OnGlobalDataUpdated, and both redraw only the balance. Round, price and prizes are redrawn by
 * UpdateRoundData, which runs in SetData and once a move is finished.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One road of the dice board: the player rolls, walks, and keeps what the field holds.</summary>
public sealed partial class BigEventGameView : Component
{
    [FromTemplate] private Box _canvasGroup = null!;
    [FromTemplate] private DiceGameView _dictGame = null!;
    [FromTemplate] private Button _btnRoll = null!;
    [FromTemplate] private Text _txtTotalCurrency = null!;
    [FromTemplate] private Text _txtRound = null!;
    [FromTemplate] private Text _txtRollPrice = null!;
    [FromTemplate] private DiceGameRollPopup _rollPopup = null!;
    [FromTemplate] private Button _btnBack = null!;
    [FromTemplate] private BigEventProgressView _progressView = null!;
    [FromTemplate] private SceneObject _goBlock = null!;

    private GenderSkin gender;
    private BigEventData _eventData = new();
    private int _totalCurrency;
    /// <summary>
    /// Price of one roll in the current round; 0 until UpdateRoundData has run.
    /// </summary>
    private int _price;
    private Func<string, Task> _cbGetBigEvent = static _ => Task.CompletedTask;

    /// <summary>Leads back to the choice of a road.</summary>
    public Action? OnClose { get; set; }

    /// <summary>
    /// Looked up at each read, so it follows when _eventData is replaced by a newer event.
    /// </summary>
    private BigEventGameData _gameData => gender == GenderSkin.male ? _eventData.maleData : _eventData.femaleData;

    public void SetData(GenderSkin gender, Func<string, Task> cbGetBigEvent)
    {
        this.gender = gender;
        _eventData = GlobalData.Get<BigEventData>() ?? new();
        _cbGetBigEvent = cbGetBigEvent;
        ShowBalance(_eventData.eventCurrency);
        UpdateRoundData();
        // Block, popup and button are put back to rest, as an unfinished roll may have left them
        // otherwise.
        _goBlock.SetActive(false);
        _rollPopup.Object.SetActive(false);
        _btnRoll.Interactable = true;
        _dictGame.SetupBoard(_eventData.eventId, _gameData.position, _gameData.round, _eventData.board, gender.ToString());
    }

    /// <summary>Goes back, unless the figure is still on its way.</summary>
    public void BtnBack_OnClicked()
    {
        if (_goBlock.ActiveSelf || _rollPopup.Object.ActiveSelf)
            return;
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        OnClose?.Invoke();
    }

    protected override void OnCreate()
    {
        _btnRoll.Clicked += BtnRoll_OnClicked;
        _btnBack.Clicked += BtnBack_OnClicked;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    /// <summary>
    /// The event belongs to GlobalData, which would go on calling a destroyed view.
    /// </summary>
    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    protected override void OnActivated()
    {
        _canvasGroup.Scale = new(0.8f, 0.8f);
        _canvasGroup.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    private void UpdateRoundData()
    {
        // The price depends on the round, so both have to be renewed together.
        _price = _eventData.FindPrice(_gameData.round);
        _txtRound.Value = $"{Utilities.GetLocalize("event_round")}: {_gameData.round.ToString(CultureInfo.CurrentCulture)}";
        _txtRollPrice.Value = _price.ToString(CultureInfo.CurrentCulture);
        _progressView.SetData(_eventData.eventId, gender, _gameData, GetBigEvent, null);
    }

    // the prizes that are taken by now come with the fresh event; dice and place stay as they are here
    private async Task GetBigEvent(string eventId)
    {
        await _cbGetBigEvent(eventId);
        // Read again after the wait, since the callback may have stored a new event; if none is
        // there, the old one stays.
        _eventData = GlobalData.Get<BigEventData>() ?? _eventData;
        if (this.Exists())
            ShowBalance(_eventData.eventCurrency);
    }

    private void OnGlobalDataUpdated(Type type)
    {
        // Another event's data is ignored, so the board never changes its event under the player.
        if (type != typeof(BigEventData) || GlobalData.Get<BigEventData>() is not { } now || now.eventId != _eventData.eventId)
            return;
        _eventData = now;
        // Round and price stay as drawn, so they do not run ahead of a figure that is still
        // walking.
        ShowBalance(now.eventCurrency);
    }

    private void ShowBalance(int dice)
    {
        // The roll compares this number with the price, so it is set together with the text.
        _totalCurrency = dice;
        _txtTotalCurrency.Value = dice.ToString("N0", CultureInfo.CurrentCulture);
    }

    private void ShowBuyCurrencyPopup()
    {
        TrackingService.LogEvent($"eb_{_eventData.eventId}_popup_show_buy_dice");
        var popup = Popups.ShowPopup<BuyCurrencyEventPopup>($"{_eventData.eventId}/{Constant.PATH_EVENT_CURRENCY_POPUP}", UtilityUI.canvasOverlayTf!);
        // The callback leaves the balance alone; that changes when new event data reaches
        // OnGlobalDataUpdated.
        popup.SetData(_eventData.eventId, _eventData.exchangePrice, _eventData.tsEndDate, _ =>
        {
            TrackingService.LogEvent($"eb_{_eventData.eventId}_buy_dice_success");
            Sounds.PlaySound(AUDIOLIST.buy_item_success);
        });
    }
}
