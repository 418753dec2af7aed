namespace Duskhollow;

/// <summary>The offers that come back with each day, week and month.</summary>
internal static class OfferPeriod
{
    private static readonly string[] shops = [TypeShop.DailyOffer, TypeShop.WeeklyOffer];

    /// <summary>The last day of a shop's running period, which stands for all of it.</summary>
    public static DateTime DayOf(string shop)
    {
        var today = Utilities.GetServerEstimatedDateTime();
        return shop switch
        {
            TypeShop.WeeklyOffer => Utilities.GetLastDayOfWeek(today).Date,
            TypeShop.MonthlyOffer => Utilities.GetLastDayOfMonth(today).Date,
            _ => today.Date,
        };
    }

    /// <summary>Whether a free pack waits for the player in one of the shops that are open.</summary>
    public static bool HasGift() => shops.Any(HasGift);

    /// <summary>Whether a free pack of a shop waits for the player.</summary>
    public static bool HasGift(string shop) =>
        GlobalData.Get<DailyData>() is { } daily
        && GlobalData.Get<ShopIAP>()?.lsShopPack?.Exists(pack =>
            pack.shop == shop && pack.uid!.Contains("_free") && PacksCellView.CheckPackLimit(pack, daily, DayOf(shop)) == PackStatus.Actived) == true;
}
