namespace Duskhollow;

/// <summary>The rules of the star signs: which packs there are, which outfits count, and what is on sale.</summary>
public static class ZodiacCollection
{
    /// <summary>So many signs are the whole collection.</summary>
    public const int Total = 12;

    private const int VariantWord = 2;
    private const int GenderWord = 3;

    /// <summary>All packs of the store.</summary>
    public static IReadOnlyList<ItemShop> Packs => GlobalData.Get<ShopIAP>()?.lsShopPack ?? [];

    /// <summary>What lies in the boxes, by the id of the box.</summary>
    public static Dictionary<string, SkinGiftBoxData> Boxes => GlobalData.Get<Dictionary<string, SkinGiftBoxData>>() ?? [];

    /// <summary>The design of a pack or a box: "leo2" of "iap_zodiac_leo2_both".</summary>
    public static string GetZodiacNameFromPackId(string itemShopId, string tag)
    {
        var words = itemShopId.Split('_');
        if (words.Length > GenderWord)
            return words[VariantWord];
        Log.Error(tag, $"GetZodiacNameFromPackId: itemShopId={itemShopId} wrong format");
        return "";
    }

    /// <summary>The sign of a design.</summary>
    public static ZodiacShopType GetZodiacType(string zodiacVariantName) =>
        Enum.TryParse<ZodiacShopType>(ZodiacGiftBoxController.GetZodiacFromVariantName(zodiacVariantName), ignoreCase: true, out var sign) ? sign : ZodiacShopType.None;

    /// <summary>The designs of a sign, the first one first.</summary>
    public static List<string> VariantsOf(string zodiacName, string tag)
    {
        var sign = zodiacName.ToLowerInvariant();
        return
        [
            .. Packs.Select(static pack => pack.uid ?? "")
                .Where(id => id.Contains(sign) && id.Contains("_both") && !id.Contains("_discount"))
                .Select(id => GetZodiacNameFromPackId(id, tag))
                .Order(StringComparer.Ordinal),
        ];
    }

    /// <summary>The packs of a design: for him, for her and for both, then those on sale.</summary>
    public static List<ItemShop> PacksOf(string zodiacVariantName) =>
        [.. Packs.Where(pack => pack.uid?.Contains($"_{zodiacVariantName.ToLowerInvariant()}_") == true).OrderByDescending(GetZodiacGender)];

    /// <summary>Whether the player has the outfit of a sign.</summary>
    public static bool CheckSkinOwned(string zodiacName, bool isMale, InventoryManager inventory)
    {
        var sign = zodiacName.ToLowerInvariant();
        foreach (var (key, box) in Boxes)
        {
            if (!key.Contains(sign) || !key.Contains(isMale ? "_male" : "_female"))
                continue;
            if (box.lsSkinId is not [var first, ..])
                return false;
            if (inventory.IsSkinOwned(first))
                return true;
        }

        return false;
    }

    /// <summary>By how much packs of a sign are cheaper at the most; 0 for none.</summary>
    public static float CheckZodiacPackCell(string zodiacName, DataAdmin dataAdmin)
    {
        if (!dataAdmin.IsDiscountEvent || GlobalData.Get<DiscountEventData>()?.products is not { } products)
            return 0;
        var sign = zodiacName.ToLowerInvariant();
        return Packs.Where(pack => pack.uid?.Contains(sign) == true && products.ContainsKey(pack.uid)).Select(pack => products[pack.uid!].discountPercent).DefaultIfEmpty().Max();
    }

    /// <summary>Of how many signs the player has an outfit for him, or for her.</summary>
    public static int Count(bool isMale, InventoryManager inventory, string tag) =>
        Boxes.Where(box => box.Key.Contains("female") != isMale && box.Value.lsSkinId is [var first, ..] && inventory.IsSkinOwned(first))
            .Select(box => GetZodiacType(GetZodiacNameFromPackId(box.Value.uid ?? box.Key, tag))).Distinct().Count();

    // the letters stand in the right order by themselves; a sale comes after all of them
    private static int GetZodiacGender(ItemShop item) => item.uid!.Split('_') is { Length: > GenderWord } words ? words.Length < 5 ? words[GenderWord][0] : words[GenderWord][0] - 'a' : 0;
}
