/*
 * Holds the event shop's offers as Newtonsoft.Json reads them: a response lists items, and each
 * item carries its own custom data. On the two inner types the snake-case strategy derives the
 * keys, so renaming a property there also changes the key it is read from.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>What the dice-board event sells.</summary>
public sealed class BigEventShopResponseData
{
    [JsonProperty("list_iap")] public List<BigEventShopItemData> shop { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class BigEventShopItemData
{
    /// <summary>The store product; one with "ads" in it is free for an advert.</summary>
    public string itemId { get; set; } = "";

    public bool isPurchase { get; set; }
    public BigEventShopCustomData customData { get; set; } = new();
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class BigEventShopCustomData
{
    public int currencyEvent { get; set; }
    public Dictionary<string, int> bundleCurrency { get; set; } = [];
    public int ticketSpin { get; set; }
    public float discount { get; set; }
    /// <summary>
    /// A name given outright is left alone by the strategy, which would otherwise look for
    /// "frag_epic".
    /// </summary>
    [JsonProperty("fragEpic")] public int fragEpic { get; set; }
    [JsonProperty("fragRare")] public int fragRare { get; set; }

    /// <summary>Purchases left.</summary>
    public int limit { get; set; }

    public float price { get; set; }
}
