using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Everything that can be owned or bought, in the order in which clients get it.</summary>
internal sealed class Catalogue
{
    private readonly Dictionary<string, CatalogueItem> byId;

    public Catalogue(string dataFolder)
    {
        var files = Directory.GetFiles(Path.Combine(dataFolder, "catalogue"), "*.json")
            .OrderByDescending(file => Path.GetFileName(file) == "frames.json").ThenBy(file => file, StringComparer.Ordinal);
        Items =
        [
            .. files.SelectMany(file => JsonNode.Parse(File.ReadAllText(file))!.AsArray()).SelectMany(item => OfSeasons((JsonObject)item!)).Select(item => new CatalogueItem(item)),
            .. Skins(dataFolder),
        ];
        byId = Items.ToDictionary(item => item.Id, StringComparer.OrdinalIgnoreCase);
    }

    public IReadOnlyList<CatalogueItem> Items { get; }

    /// <summary>The thing with this id. Letter case doesn't count: the settings write some ids in their own way.</summary>
    public CatalogueItem? Find(string id) => byId.GetValueOrDefault(id);

    /// <summary>The badges of all ranked seasons differ in their number alone.</summary>
    private static IEnumerable<JsonObject> OfSeasons(JsonObject item)
    {
        const string mark = "{season}";
        return !item.Text("ItemId").Contains(mark) ? [item]
            : Enumerable.Range(1, Ranks.SeasonsWithBadges).Select(season =>
                (JsonObject)JsonNode.Parse(item.ToJsonString().Replace(mark, season.ToString(CultureInfo.InvariantCulture)))!);
    }

    private static IEnumerable<CatalogueItem> Skins(string dataFolder)
    {
        var rules = GameData.Read<SkinRules>(Path.Combine(dataFolder, "service", "skins.json"), JsonNamingPolicy.CamelCase);
        var shops = rules.Special.SelectMany(shop => shop.Ids.Select(id => (id, shop))).ToDictionary(pair => pair.id, pair => pair.shop);
        foreach (var line in File.ReadLines(Path.Combine(dataFolder, "skins.tsv")).Skip(1).Where(line => line.Length > 0))
        {
            if (line.Split('\t') is not [var id, var kind, _, var rarity, var set, var name, var currency, var cost])
                throw new InvalidDataException($"skins.tsv has a line with another number of cells: {line}");
            var price = int.Parse(cost, CultureInfo.InvariantCulture);
            var rate = rules.Prices["gold_for_a_gem"]!.GetValue<int>();
            var shop = shops.GetValueOrDefault(id);
            yield return new CatalogueItem(new JsonObject
            {
                ["ItemId"] = id,
                ["ItemClass"] = kind,
                ["DisplayName"] = name,
                ["CustomData"] = new JsonObject
                {
                    ["gender"] = id.StartsWith("f_", StringComparison.Ordinal) ? 0 : id.StartsWith("m_", StringComparison.Ordinal) ? 1 : 10,
                    ["priceGold"] = currency == "gold" ? price : price * rate,
                    ["priceGem"] = currency == "gold" ? (price + rate - 1) / rate : price,
                    ["levelRequire"] = shop?.LevelRequire ?? 0,
                    ["rarity"] = (int)Enum.Parse<Rarity>(rarity),
                    ["shopType"] = shop?.ShopType ?? 0,
                    ["specialShop"] = shop?.SpecialShop ?? "",
                    ["skinSet"] = rules.SkinSet.GetValueOrDefault(set, ""),
                },
            }) { IsSkin = true };
        }
    }

    private sealed record SkinRules(JsonObject Prices, IReadOnlyDictionary<string, string> SkinSet, IReadOnlyList<SkinShop> Special);

    private sealed record SkinShop(int ShopType, string SpecialShop, int LevelRequire, IReadOnlyList<string> Ids);
}

/// <summary>The grades of skins, as numbers on the wire.</summary>
internal enum Rarity
{
    Common,
    Rare,
    Epic,
    Legendary,
    Mythical,
}

/// <summary>One thing of the catalogue. <paramref name="Data"/> is what the data files say about it.</summary>
internal sealed record CatalogueItem(JsonObject Data)
{
    private static readonly JsonObject Nothing = [];

    public string Id { get; } = Data.Text("ItemId");

    /// <summary>What kind of thing it is, such as "frame" or "Gems"; for a skin the part of the figure that it dresses.</summary>
    public string Class { get; } = Data.Text("ItemClass");

    public bool IsSkin { get; init; }

    public JsonObject Custom => Data["CustomData"] as JsonObject ?? Nothing;

    public Rarity Rarity => (Rarity)Custom.Number("rarity");

    /// <summary>Whether the wardrobe sells it; the others are won or belong to a shop of their own.</summary>
    public bool IsInWardrobe => IsSkin && Custom.Number("shopType") == 0;

    /// <summary>The money that comes with a bought pack.</summary>
    public IEnumerable<KeyValuePair<string, int>> BundledMoney =>
        (Data["Bundle"]?["BundledVirtualCurrencies"] as JsonObject ?? Nothing).Select(pair => KeyValuePair.Create(pair.Key, pair.Value!.GetValue<int>()));

    public IEnumerable<string> BundledItems => Texts(Data["Bundle"]?["BundledItems"]);

    /// <summary>The skins of an outfit that is granted as one thing.</summary>
    public IEnumerable<string> Contents => Texts(Data["Container"]?["ItemContents"]);

    /// <summary>What one costs, or null when it isn't sold for this currency.</summary>
    public int? Price(string currency) => IsSkin
        ? IsInWardrobe ? currency switch { "GL" => Custom.Number("priceGold"), "GM" => Custom.Number("priceGem"), _ => null } : null
        : Data["VirtualCurrencyPrices"]?[currency]?.GetValue<int>();

    private static IEnumerable<string> Texts(JsonNode? list) => (list as JsonArray ?? []).Select(text => text!.GetValue<string>());
}
