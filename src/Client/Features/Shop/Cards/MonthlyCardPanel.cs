namespace Duskhollow;

/// <summary>The monthly cards, one below the other.</summary>
public sealed class MonthlyCardPanel : Component
{
    [FromTemplate] private List<MonthlyCardCell> _cells = [];

    /// <param name="lsMonthlyCard">The cards as packs, in the order of their records.</param>
    /// <param name="cbBuySuccess">Called when a card was bought or has paid, for the caller to read them anew.</param>
    public void SetData(IReadOnlyList<ItemShop> lsMonthlyCard, IReadOnlyList<MonthlyCardData> cardData, Action? cbBuySuccess)
    {
        for (var i = 0; i < _cells.Count; i++)
        {
            _cells[i].Object.SetActive(i < cardData.Count);
            if (i < cardData.Count)
                _cells[i].SetData(lsMonthlyCard[i], cardData[i], cbBuySuccess);
        }
    }

    /// <summary>Cards as the packs that the pack dialog sells.</summary>
    public static List<ItemShop> ConvertShopMonthlyCard(IEnumerable<MonthlyCardData> cards) =>
    [
        .. cards.Select(static card => new ItemShop
        {
            uid = card.ItemId,
            des = card.DisplayName,
            shop = card.Shop,
            price = card.ItemPrice.FirstOrDefault()?.RM ?? 0,
            vipPoint = card.CustomData.VipPoint,
            gem = card.CustomData.bundle_currency.GM,
            dailyGemAmount = card.CustomData.reward_daily.GM,
            dailyGemDuration = card.CustomData.Day,
            duration = card.CustomData.Day,
        }),
    ];
}
