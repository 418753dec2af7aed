/*
 * Shows the packs of a small event and follows their purchase. The menu lists the popup's sorted
 * packs and hands every row two callbacks: one for a finished purchase, one for fresh shop data.
 * The row works out a pack's contents and passes the offer to its base, EventPackRow, whose hooks
 * Refresh and Credit lead back through these callbacks. The packs themselves stay with
 * SmallEventPopup, so the menu keeps no copy.
 */
namespace Duskhollow;

/// <summary>The shop of a small event.</summary>
public sealed class SmallEventShopMenu : SmallEventMenu
{
    [FromTemplate] private List _scroller = null!;

    protected override string Ground => "shop_popup_bg";

    public override void SetData(SmallEventPopup popup)
    {
        base.SetData(popup);
        LoadData();
    }

    /// <summary>How rich a pack is, as a part of its pictures' names.</summary>
    public static string GetItemRarity(SmallEventShopItemData pack) => pack.customData.currencyEvent switch
    {
        >= 1000 => "excellent",
        >= 100 => "good",
        _ => "normal",
    };

    private void LoadData() => _scroller.Show<SmallEventShopItemCell, SmallEventShopItemData>(MainPopup.ShopData.listIAP, (row, pack) =>
        row.SetData(EventId, pack, GetItemRarity(pack), OnBuyItemSuccess, RefreshShopData));

    /// <summary>
    /// SetShopData sorts the new packs before CheckNotify looks for free ones; the rows follow at
    /// the next LoadData.
    /// </summary>
    private void RefreshShopData(SmallEventShopData data)
    {
        MainPopup.SetShopData(data);
        MainPopup.CheckNotify();
    }

    private void OnBuyItemSuccess(SmallEventShopItemData pack)
    {
        EventScreens.Notice("BUY_SUCCESS", 1.5f);
        // The menu may be gone by the time a purchase ends: the notice still shows, but there is
        // no list left to fill.
        if (this.Exists())
            LoadData();
    }
}

/// <summary>One pack.</summary>
public sealed class SmallEventShopItemCell : EventPackRow
{
    [FromTemplate] private SmallEventRewardItem[] _lsItemCells = null!;
    [FromTemplate] private Image _imgCellBg = null!;
    [FromTemplate] private Image _imgTagSale = null!;

    private string _eventId = "";
    private SmallEventShopItemData _itemData = new();
    private Action<SmallEventShopItemData>? _cbBuySuccess;
    private Action<SmallEventShopData>? _cbRefreshShopData;

    protected override string RewardPopup => Constant.PATH_SMALL_EVENT_REWARD_POPUP;

    public void SetData(string eventId, SmallEventShopItemData data, string rarity, Action<SmallEventShopItemData> cbBuySuccess, Action<SmallEventShopData> cbRefreshShopData)
    {
        (_eventId, _itemData, _cbBuySuccess, _cbRefreshShopData) = (eventId, data, cbBuySuccess, cbRefreshShopData);
        // The rarity is a part of the picture's name: a pack with 100 event money is "good" and
        // takes shop_cell_good, one with 99 takes shop_cell_normal.
        _imgCellBg.Sprite = SmallEventUtils.Own(eventId, "shop_cell_" + rarity);
        _imgTagSale.Sprite = SmallEventUtils.Own(eventId, "tag_sale");
        // The discount is a fraction: 0.3 becomes 30 before it is written as a percentage. At zero
        // or below the text stays empty.
        Offer(data.itemId, data.limit, data.customData.discount > 0 ? "+" + ShopPrices.Percent(MathF.Round(data.customData.discount * 100)) : "");
        // Empty parts are dropped before the cells are filled, so that no gap or zero shows
        // between the things a pack really holds.
        Rewards = [.. Contents().Where(static part => part.quantity > 0)];
        for (var i = 0; i < _lsItemCells.Length; i++)
        {
            _lsItemCells[i].Object.SetActive(i < Rewards.Count);
            if (i < Rewards.Count)
                _lsItemCells[i].SetData(SmallEventUtils.Own(eventId, "item_" + rarity), Rewards[i].itemId, Rewards[i].quantity);
        }
    }

    protected override async Task Refresh()
    {
        var response = await EventScreens.Api.GetEventSmallShop(_eventId);
        // On an error or without data the callback isn't run, and the popup keeps the packs it
        // has.
        if (!response.HasError && response.result?.data is { } shop)
            _cbRefreshShopData?.Invoke(shop);
    }

    protected override void Credit() => _cbBuySuccess?.Invoke(_itemData);

    /// <summary>
    /// Yields parts with a quantity of zero too; SetData filters them out. Bundle currencies come
    /// first, which decides the order of the cells.
    /// </summary>
    private IEnumerable<EventProgressRewardData> Contents()
    {
        foreach (var (id, amount) in _itemData.bundleCurrency)
            yield return new() { itemId = SmallEventUtils.GetItemSprite(_eventId, id), quantity = amount };
        var own = _itemData.customData;
        yield return new() { itemId = "fragepic", quantity = own.fragEpic };
        yield return new() { itemId = "fragrare", quantity = own.fragRare };
        yield return new() { itemId = SmallEventUtils.GetItemSprite(_eventId, Constant.SMALL_EVENT_TICKET), quantity = own.ticketSpin };
        yield return new() { itemId = SmallEventUtils.GetItemSprite(_eventId, Constant.SMALL_EVENT_CURRENCY), quantity = own.currencyEvent };
    }
}
