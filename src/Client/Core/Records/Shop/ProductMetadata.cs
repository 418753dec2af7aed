namespace Duskhollow;

/// <summary>A product as the store describes it to this player.</summary>
/// <param name="localizedPriceString">The price with its currency, ready to show.</param>
public sealed record ProductMetadata(string localizedPriceString, string localizedTitle, string localizedDescription, string isoCurrencyCode, decimal localizedPrice);
