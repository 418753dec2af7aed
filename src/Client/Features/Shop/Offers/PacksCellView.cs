namespace Duskhollow;

/// <summary>A row of packs.</summary>
public sealed class PacksCellView : Component
{
    [FromTemplate] private List<PackCell> _packCells = [];

    /// <param name="startingIndex">Number of the row's first pack.</param>
    /// <param name="endTime">The day that stands for the period of the offers.</param>
    public void SetData(DailyData? dailyData, IReadOnlyList<ItemShop> sources, int startingIndex, DateTime endTime, bool showFreePackNotify, bool isShowDeal, Action? buySuccessCB)
    {
        for (var i = 0; i < _packCells.Count; i++)
        {
            var pack = sources[startingIndex + i];
            _packCells[i].SetData(dailyData, pack, CheckPackLimit(pack, dailyData, endTime), showFreePackNotify, isShowDeal, buySuccessCB);
        }
    }

    /// <summary>Whether a pack was bought in its period, or can't be had any more.</summary>
    public static PackStatus CheckPackLimit(ItemShop pack, DailyData? dailyData, DateTime endTime)
    {
        if (dailyData is null || pack.shop == TypeShop.Gems)
            return PackStatus.Actived;
        if (dailyData.dictPurchaseCount.TryGetValue(pack.uid ?? "", out var milliseconds))
        {
            var bought = Utilities.GetDateTimeFromTimeStamp(milliseconds);
            var isSold = pack.shop switch
            {
                TypeShop.LimitedOffer => true,
                TypeShop.MonthlyOffer => (bought.Year, bought.Month) == (endTime.Year, endTime.Month),
                TypeShop.WeeklyOffer => Utilities.GetLastDayOfWeek(bought) == Utilities.GetLastDayOfWeek(endTime),
                TypeShop.DailyOffer => bought.Date == endTime.Date,
                _ => false,
            };
            return isSold ? PackStatus.Purchased : PackStatus.Actived;
        }

        if (pack.shop != TypeShop.LimitedOffer)
            return PackStatus.Actived;

        // to the second, as the countdown above it says
        var end = Utilities.GetDateTimeFromTimeStamp(dailyData.creationDate).AddDays(pack.duration - 1);
        return Utilities.GetDateTimeFromTimeStampForSecond(dailyData.estimatedServerTime) >= end ? PackStatus.Expired : PackStatus.Actived;
    }
}
