using System.Globalization;

namespace Duskhollow;

/// <summary>What a product costs today, the same on every screen.</summary>
public static class ShopPrices
{
    /// <summary>The cheaper product that is sold in a product's place while there is a sale, or null.</summary>
    public static DiscountEventItem? SaleOf(string productId) =>
        Admin.IsDiscountEvent ? GlobalData.Get<DiscountEventData>()?.products.GetValueOrDefault(productId) : null;

    /// <summary>12.5 as "12.5%".</summary>
    public static string Percent(float percent) => string.Create(CultureInfo.InvariantCulture, $"{percent}%");

    /// <summary>Writes a price and, during a sale, the usual price and how much the player saves.</summary>
    /// <param name="sale">Shows only during a sale, as do the two texts.</param>
    /// <returns>The product to buy in place of the usual one, or nothing.</returns>
    public static string Show(string productId, Text price, Text regular, SceneObject sale, Text percent)
    {
        var item = SaleOf(productId);
        sale.SetActive(item is not null);
        percent.Object.SetActive(item is not null);
        regular.Object.SetActive(item is not null);
        Utilities.SetPriceLocalize(item?.discountProductId ?? productId, price);
        if (item is null)
            return "";
        percent.Value = Percent(item.discountPercent);
        Utilities.SetPriceLocalize(productId, regular);
        return item.discountProductId ?? "";
    }
}
