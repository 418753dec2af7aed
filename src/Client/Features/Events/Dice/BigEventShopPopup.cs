/*
 * Lists the packs of the dice shop and follows each purchase. The popup sorts the packs from
 * GlobalData and gives every row its pack and a callback; a row prepares the offer and its
 * contents for its base class, EventPackRow, and supplies the Refresh and Credit steps. Credit
 * leads back to OnBuyItemSuccess, which draws the list again and tells whoever opened the shop.
 * The list is redrawn from GlobalData, so a changed limit shows only once Refresh has stored the
 * new shop.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The shop of the dice board.</summary>
public sealed class BigEventShopPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;

    private Action? _cbBuySuccess;

    /// <param name="cbBuySuccess">Runs after everything that was bought or taken.</param>
    public void SetData(Action cbBuySuccess)
    {
        _cbBuySuccess = cbBuySuccess;
        LoadData();
    }

    private void LoadData()
    {
        var eventId = GlobalData.Get<BigEventData>()?.eventId ?? "";
        // Free packs come first, because false sorts before true, and the rest go by price: paid
        // 300, free, paid 100 becomes free, 100, 300. No shop data gives an empty list.
        List<BigEventShopItemData> packs =
        [
            .. (GlobalData.Get<List<BigEventShopItemData>>() ?? [])
                .OrderBy(static pack => !EventPackRow.IsFree(pack.itemId))
                .ThenBy(static pack => pack.customData.price),
        ];
        _scroller.Show<EventShopItemCell, BigEventShopItemData>(packs, (row, pack) => row.SetData(eventId, pack, OnBuyItemSuccess));
    }

    private void OnBuyItemSuccess(BigEventShopItemData pack)
    {
        EventScreens.Notice("BUY_SUCCESS", 1.5f);
        TrackingService.LogEvent($"eb_{GlobalData.Get<BigEventData>()?.eventId}_{pack.itemId}_success");
        // The popup may be closed by now; the callback still has to run, so that the menu's mark
        // follows.
        if (this.Exists())
            LoadData();
        _cbBuySuccess?.Invoke();
    }
}

/// <summary>One pack.</summary>
public sealed class EventShopItemCell : EventPackRow
{
    [FromTemplate] private EventRewardItem[] _lsItemCells = null!;

    private string _eventId = "";
    private BigEventShopItemData _itemData = new();
    private Action<BigEventShopItemData>? _cbBuySuccess;

    protected override string RewardPopup => Constant.PATH_EVENT_REWARD_POPUP;

    public void SetData(string eventId, BigEventShopItemData data, Action<BigEventShopItemData> cbBuySuccess)
    {
        (_eventId, _itemData, _cbBuySuccess) = (eventId, data, cbBuySuccess);
        // The discount is a fraction: 0.25 becomes 25 percent. Zero or less gives an empty label.
        Offer(data.itemId, data.customData.limit, data.customData.discount > 0 ? ShopPrices.Percent(MathF.Round(data.customData.discount * 100)) : "");
        // Contents also yields parts with nothing in them, and these are dropped here so that they
        // take up no cell.
        Rewards = [.. Contents().Where(static part => part.quantity > 0)];
        for (var i = 0; i < _lsItemCells.Length; i++)
        {
            _lsItemCells[i].Object.SetActive(i < Rewards.Count);
            if (i < Rewards.Count)
                _lsItemCells[i].SetData(Rewards[i].itemId, Rewards[i].quantity);
        }
    }

    /// <summary>
    /// After an error the stored shop stays as it is.
    /// </summary>
    protected override async Task Refresh()
    {
        var response = await EventScreens.Api.GetEventBigShop(_eventId);
        if (!response.HasError && response.result?.data is { } shop)
            GlobalData.Set(shop.shop);
    }

    protected override void Credit() => _cbBuySuccess?.Invoke(_itemData);

    /// <summary>
    /// The bundle's currencies come first, then the two kinds of fragments and the dice; the cells
    /// are filled in this order.
    /// </summary>
    private IEnumerable<EventProgressRewardData> Contents()
    {
        var inside = _itemData.customData;
        foreach (var (id, amount) in inside.bundleCurrency)
            yield return new() { itemId = id, quantity = amount };
        yield return new() { itemId = "fragepic", quantity = inside.fragEpic };
        yield return new() { itemId = "fragrare", quantity = inside.fragRare };
        yield return new() { itemId = "event_big_currency", quantity = inside.currencyEvent };
    }
}

/// <summary>Something in a pack.</summary>
public sealed class EventRewardItem : Component
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtQuantity = null!;

    /// <summary>
    /// Made when the first skin is shown, then used again for later ones; it stays null for a cell
    /// that has shown only icons.
    /// </summary>
    private SkinPicture? picture;

    public void SetData(string icon, int quantity)
    {
        // Skins are drawn through SkinPicture, other items by a plain icon; both look up the id in
        // lower case.
        if (Utilities.IsSkinReward(icon))
            (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(icon.ToLowerInvariant()));
        else
            _imgIcon.Sprite = Assets.GetIcon(icon.ToLowerInvariant());
        _txtQuantity.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
