/*
 * Lists the exchanges a small event offers and carries one out when the player presses its button.
 * The menu gives each row the offer, the player's money and OnTrade as a callback; the row hands
 * its offer back through that callback on a click. OnTrade checks the stock and the money, asks
 * the server, and only then lowers the offer's remaining count, takes the price and has the rows
 * drawn again.
 */
namespace Duskhollow;

/// <summary>The money of a small event against things that stay.</summary>
public sealed class SmallEventTradeMenu : SmallEventMenu
{
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private SmallEventRewardItem _itemCurrency = null!;
    [FromTemplate] private List _scroller = null!;

    public override void SetData(SmallEventPopup popup)
    {
        base.SetData(popup);
        _txtDes.Value = Utilities.GetLocalize("event_small_exchange_des");
        // The lambda reads CurrencyNumber each time it runs, so a row bound later gets the money
        // of that moment and not that of the opening.
        _scroller.Show<SmallEventTradeCell, SmallEventExchangeReward>(popup.TradeData, (row, offer) => row.SetData(EventId, offer, MainPopup.CurrencyNumber, OnTrade));
    }

    public override void UpdateCurrency(int currency, int ticket)
    {
        ShowBalance(_itemCurrency, 1, Constant.SMALL_EVENT_CURRENCY, currency);
        _scroller.RefreshActiveCellViews();
    }

    private async void OnTrade(SmallEventExchangeReward offer)
    {
        if (offer.remain < 1 || !IsOn())
            return;
        // The row stays pressable when money is short, because its Interactable depends on the
        // stock alone, so the shortage has to be caught here before the server is asked.
        if (MainPopup.CurrencyNumber < offer.price.quantity)
        {
            EventScreens.Notice("NOT_ENOUGH_MONEY");
            return;
        }

        // Stays null on an error as well as on an answer without a reward, so one check below
        // stops both before anything is taken.
        GrantedItemsResult? given = null;
        await this.Still(EventScreens.Wait(async () =>
        {
            var response = await EventScreens.Api.ExchangeEventSmall(EventId, offer.exchangeId, 1);
            if (!response.HasError)
                given = response.result?.data?.reward;
        }));
        if (given is null)
            return;
        // Stock and money have to change before the refresh, since the rows show both: an offer at
        // 3/5 is drawn as 2/5.
        offer.remain--;
        MainPopup.ConsumeCurrency(offer.price.quantity);
        _scroller.RefreshActiveCellViews();
        Popups.ShowGrantedReward(given);
    }
}

/// <summary>One exchange.</summary>
public sealed class SmallEventTradeCell : CellView
{
    [FromTemplate] private Text _txtRemaining = null!;
    [FromTemplate] private SmallEventRewardItem _cellEventCurrency = null!;
    [FromTemplate] private SmallEventRewardItem _cellReward = null!;
    [FromTemplate] private Button _btnExchange = null!;
    [FromTemplate] private Image _imgCellBg = null!;

    private SmallEventExchangeReward _data = new();
    private Action<SmallEventExchangeReward>? _trade;

    /// <param name="money">What the player has; too little mutes the button.</param>
    public void SetData(string eventId, SmallEventExchangeReward data, int money, Action<SmallEventExchangeReward> trade)
    {
        (_data, _trade) = (data, trade);
        // Stock and money act apart: 0 left disables the button, while 2 left with 50 in hand
        // against a price of 80 keeps it enabled but in the "silent" state.
        _btnExchange.Interactable = data.remain > 0;
        _btnExchange.SetState("silent", money < data.price.quantity);
        _txtRemaining.Value = $"{data.remain}/{data.maxQuantity}";
        _imgCellBg.Sprite = SmallEventUtils.GetCellBgSprite(eventId);
        var cell = SmallEventUtils.GetCellNormalSprite(eventId);
        _cellEventCurrency.SetData(cell, SmallEventUtils.GetItemSprite(eventId, data.price.itemId), data.price.quantity);

        var reward = data.reward;
        // The first matching part of the id decides, so an outfit is never treated as a frame or
        // badge. An id with "_female" doesn't contain "_male", as an "e" stands before "male", and
        // so gets the female figure.
        if (reward.itemId.Contains("e_s_outfit"))
            _cellReward.SetData(cell, EventScreens.Icon($"{reward.itemId}_{eventId}", reward.itemId, "event_small_outfit_default"), reward.quantity,
                () => Preview(reward.lsItems, ""), reward.itemId.Contains("_male") ? GenderSkin.male : GenderSkin.female);
        else if (reward.itemId.Contains("frame_") || reward.itemId.Contains("badge_") || reward.itemId.Contains("wing_"))
            _cellReward.SetData(cell, reward.itemId, reward.quantity, () => Preview([reward.itemId], ""));
        else if (reward.itemId.Contains("gift_event_"))
            _cellReward.SetData(cell, reward.itemId, reward.quantity, () => Preview([reward.itemId], Utilities.GetLocalize("GIFT_EVENT_LONG_DESC")));
        else
            _cellReward.SetData(cell, SmallEventUtils.GetItemSprite(eventId, reward.itemId), reward.quantity);
    }

    /// <summary>
    /// Attached once and reading the fields at the click, so a row filled again trades the offer it
    /// now holds.
    /// </summary>
    protected override void OnCreate() => _btnExchange.Clicked += () => _trade?.Invoke(_data);

    private static void Preview(IEnumerable<string> ids, string description) =>
        EventScreens.Preview(Constant.PATH_SMALL_EVENT_REWARD_POPUP, [.. ids.Select(static id => new EventProgressRewardData { itemId = id, quantity = 1 })], description);
}
