/*
 * Sorts the service's catalogue into shop rows, skins, bag items, gifts and rings, hands them to
 * GlobalData and saves a copy for later starts. GetCatalogItems either restores those copies or
 * fetches the catalogue, clears the lists, sorts item by item and keeps the result. Sort passes
 * each item to CreateBoxItem or CreateNormalItem, which fill the shared lists. KeepCatalogue and
 * RestoreCatalogue have to agree on keys and record types, as one reads what the other has
 * written.
 */
namespace Duskhollow;

// The service's catalogue is one long list. Shop, wardrobe and profile each get their part of it.
public sealed partial class SceneLoadingManager
{
    private const string GET_CATALOG_FAILED = "GET_CATALOG_FAILED";
    private const string EVENT = "Event";

    /// <summary>Dollars for one unit of a price in real money.</summary>
    private const double DollarsPerUnit = 0.0015;

    /// <summary>Price of a thing whose price nobody has named, so that nobody gets it for nothing.</summary>
    private const uint MissingPrice = 9999999;

    /// <summary>
    /// The names are compared with an item's class exactly, including upper and lower case.
    /// </summary>
    private static readonly HashSet<string> boxClasses = [.. Enum.GetNames<CataLogBoxItemType>()];

    /// <summary>Copies without which the others are of no use.</summary>
    private static readonly string[] catalogueCopies = [SaveTag.skinData, SaveTag.shopIAP, SaveTag.lotteryBox, SaveTag.shopWeapon, SaveTag.shopEvent, SaveTag.frameBadgeData];

    private readonly List<ItemSkin> _lsSkin = [];
    private readonly List<ItemShop> _lsItemShop = [];
    private readonly List<ItemShop> _lsItemShopEvent = [];
    private readonly List<ShopInGamePack> _lsShopInGamePack = [];
    private readonly List<ItemThrow> _lsItemThrow = [];
    private readonly List<BagItemUiData> _lsFrame = [];
    private readonly List<BagItemUiData> _lsBadge = [];
    private readonly List<BagItemUiData> _lsProfileTag = [];
    private readonly List<BagItemUiData> _lsCharm = [];
    private readonly Dictionary<string, AttractiveGiftItem> _dictAttractiveGiftItem = [];
    private readonly Dictionary<string, CoupleRingItem> _dictCoupleRingItem = [];
    /// <summary>
    /// Holds only items that went through CreateNormalItem; those with a box class aren't in it.
    /// </summary>
    private readonly Dictionary<string, CatalogItem> _dictItemCatalog = [];

    private async Task GetCatalogItems()
    {
        // The gift and ring copies aren't required here, because KeepCatalogue doesn't write them
        // when they are empty.
        if (!_isUpdateGameData && catalogueCopies.All(DataManager.HasKey))
        {
            await RestoreCatalogue();
            return;
        }

        var catalogue = await Players.GetCatalogItems();
        // An empty catalogue is turned into null, so that it fails the same way as a missing one.
        // The loop below relies on Expect not returning for null.
        Expect(catalogue is { Count: > 0 } ? catalogue : null, GET_CATALOG_FAILED, "GetCatalogItems failed !!!");
        ClearCatalogue();
        foreach (var item in catalogue!)
            Sort(item);
        KeepCatalogue();
    }

    // a broken item stays out of the lists, and the others don't suffer
    private void Sort(CatalogItem item)
    {
        // Just one of the two runs for an item, and its name goes into the log on failure. Lists
        // the item had joined before the exception keep it: a box whose custom data can't be read
        // may already have its row in the shop.
        Action<CatalogItem> create = boxClasses.Contains(item.ItemClass) ? CreateBoxItem : CreateNormalItem;
        try
        {
            create(item);
        }
        catch (Exception error)
        {
            Log.Error($"{TAG} {create.Method.Name}", error.Message);
        }
    }

    private void CreateBoxItem(CatalogItem item)
    {
        // A price of 0 counts as a price here; only a missing entry gives null. The three checks
        // are independent, so one item can land in several lists.
        if (PriceOf(item, PlayFabCurrencyKey.RealMoney) is not null)
            _lsItemShop.Add(CreateItemShop(item));
        if (item.ItemClass == TypeShop.Box)
            _lsShopInGamePack.Add(ReadCustom<ShopInGamePack>(item));
        if (item.ItemClass.Contains(EVENT))
            _lsItemShopEvent.Add(CreateItemShop(item));
    }

    private void CreateNormalItem(CatalogItem item)
    {
        var kind = item.ItemClass;
        // With a duplicate id the first item stays, and no exception is thrown.
        _dictItemCatalog.TryAdd(item.ItemId, item);
        // Fragments are a TypeSkin too, but no skin to wear in this list. IsDefined accepts only
        // exact names, so the Enum.Parse in ConvertCatalogItemToSkin can't fail for what passes
        // here.
        if (kind != nameof(TypeSkin.fragment) && Enum.IsDefined(typeof(TypeSkin), kind))
            _lsSkin.Add(ConvertCatalogItemToSkin(item));
        if (kind == "throw")
            _lsItemThrow.Add(CreateItemThrow(item));
        if (kind == TypeShop.Mics)
            _lsItemShop.Add(CreateItemShop(item));
        if (kind.Contains(EVENT))
            _lsItemShopEvent.Add(CreateItemShop(item));
        // The class only has to contain the word, unlike the exact comparisons above. The return
        // for the default frame ends the whole method, but the item is in _dictItemCatalog by
        // then.
        if (kind.Contains(BagItemType.FRAME))
        {
            // everybody has that one
            if (item.ItemId == Constant.PATH_DEFAULT_FRAME)
                return;
            _lsFrame.Add(BagItem(item, BagItemType.FRAME, isHasAnimPrefab: true));
        }

        if (kind.Contains(BagItemType.BADGE))
            _lsBadge.Add(BagItem(item, BagItemType.BADGE, HasCustomData(item) && ReadCustom<BadgeCustomData>(item).isHasAnimPrefab != 0));
        if (kind.Contains(BagItemType.PROFILE_TAG))
            _lsProfileTag.Add(BagItem(item, BagItemType.PROFILE_TAG));
        if (kind.Contains(BagItemType.CHARM))
            _lsCharm.Add(BagItem(item, BagItemType.CHARM));
        // Without custom data the gift still gets an entry that carries just its id. Add throws on
        // a duplicate id; Sort logs that and the first entry stays. Rings below work alike.
        if (kind.Contains("AttractiveGift"))
            _dictAttractiveGiftItem.Add(item.ItemId, item.CustomData != "" ? ReadCustom<AttractiveGiftItem>(item) : new() { giftId = item.ItemId });
        if (kind.Contains(BagItemType.COUPLE_RING))
            _dictCoupleRingItem.Add(item.ItemId, item.CustomData != "" ? ReadCustom<CoupleRingItem>(item) : new() { ringId = item.ItemId });
    }

    /// <summary>A row of the shop. What is wrong with it also shows when the loading fails for good.</summary>
    private ItemShop CreateItemShop(CatalogItem item)
    {
        // The error is noted in Admin.erroMsg only if the item's id isn't there yet, so further
        // attempts don't repeat it. It is thrown again so that the caller adds no row and Sort
        // goes on with the next item.
        try
        {
            return ToItemShop(item);
        }
        catch (Exception error)
        {
            Log.Error($"{TAG} GetCatalogItemsAction", $"CreateItemShop: {Utilities.SerializeObject(item)}\nMessage: {error.Message}");
            if (!Admin.erroMsg.Contains(item.ItemId))
                Admin.erroMsg += $"Item: {item.ItemId}, Message: {error.Message}\n";
            throw;
        }
    }

    private ItemShop ToItemShop(CatalogItem item)
    {
        // Stays null for an item without a bundle; gold and gem then become 0 further down.
        var currencies = item.Bundle?.BundledVirtualCurrencies;
        var row = new ItemShop { uid = item.ItemId, des = item.Description, shop = item.ItemClass };
        if (item.ItemClass == BagItemType.GIFT_BOX)
        {
            row.shop = TypeShop.Zodiac;
            // A box with contents lists one gift box for each bundled item; one without stands for
            // itself.
            row.lsGiftBox = item.Bundle?.BundledItems is { Count: > 0 } inside ? [.. inside.Select(GetGiftBoxId)] : [GetGiftBoxId(item.ItemId)];
        }

        if (item.ItemClass.Contains(EVENT))
        {
            row.shop = TypeShop.Event;
            // An event row needs at least one bundled currency: with none, First throws and the
            // row is left out. Only the first pair goes into dictItem, and the price is in gems,
            // not in dollars.
            var (code, amount) = currencies!.First();
            row.dictItem[code] = (int)amount;
            row.price = PriceOrSentinel(item, PlayFabCurrencyKey.Gem, "Gem");
        }
        else
        {
            // A price of 1000 units gives 1000 * 0.0015 = 1.5 dollars. Without a price the
            // sentinel makes it about 15000.
            row.price = PriceOrSentinel(item, PlayFabCurrencyKey.RealMoney, "RealMoney") * DollarsPerUnit;
        }

        // Gift boxes can have a gem price beside the one in real money. A missing one becomes 0
        // here, without the sentinel or a log entry.
        row.priceGem = item.ItemClass == BagItemType.GIFT_BOX ? (int)(PriceOf(item, PlayFabCurrencyKey.Gem) ?? 0) : 0;
        row.gold = (int)(currencies?.GetValueOrDefault(PlayFabCurrencyKey.Gold) ?? 0);
        row.gem = (int)(currencies?.GetValueOrDefault(PlayFabCurrencyKey.Gem) ?? 0);
        if (item.CustomData != "")
            foreach (var (name, value) in ReadCustom<Dictionary<string, object?>>(item))
                SetCustom(row, name, value?.ToString() ?? "");
        return row;
    }

    private void SetCustom(ItemShop row, string name, string value)
    {
        // Names that aren't listed are ignored, so further keys in the custom data do no harm to
        // the row.
        switch (name)
        {
            case PlayFabCustomDataKey.VipPoint: row.vipPoint = Number(); break;
            case PlayFabCustomDataKey.Bonus: row.bonus = Number(); break;
            case PlayFabCustomDataKey.DailyGemAmount: row.dailyGemAmount = Number(); break;
            case PlayFabCustomDataKey.DailyGemDuration: row.dailyGemDuration = Number(); break;
            case PlayFabCustomDataKey.Duration: row.duration = Number(); break;
            case PlayFabCustomDataKey.FragCommon: row.fragCommon = Number(); break;
            case PlayFabCustomDataKey.FragEpic: row.fragEpic = Number(); break;
            case PlayFabCustomDataKey.FragRare: row.fragRare = Number(); break;
            case PlayFabCustomDataKey.Limit: row.limit = Number(); break;
            case PlayFabCustomDataKey.UnlockAdvancementQuest: row.unlockAdvancementQuest = Number(); break;
            case PlayFabCustomDataKey.RemoveAds: row.removeAds = Number(); break;
            case PlayFabCustomDataKey.OnlyAvailableInEvent: row.onlyAvailableInEvent = Number(); break;
            case PlayFabCustomDataKey.SubDes: row.subDes = value; break;
        }

        // Called only inside the case that matched, so the text of SubDes is never converted to a
        // number.
        int Number() => Utilities.ConvertStringToInt(value, new DebugConvert(Admin.playerData.playerId, name));
    }

    private static ItemSkin ConvertCatalogItemToSkin(CatalogItem item)
    {
        // A skin without custom data keeps the default values of ItemSkinCustom instead of being
        // dropped.
        var custom = item.CustomData != "" ? ReadCustom<ItemSkinCustom>(item) : new();
        return new()
        {
            item_id = item.ItemId,
            item_name = item.DisplayName,
            item_type = Enum.Parse<TypeSkin>(item.ItemClass),
            gender = custom.gender,
            price_gold = custom.priceGold,
            price_gem = custom.priceGem,
            levelRequire = custom.levelRequire,
            rarity = custom.rarity,
            shopType = custom.shopType,
            specialShop = custom.specialShop,
            skinSet = custom.skinSet,
        };
    }

    /// <summary>
    /// No sentinel here: without a price in gold the exception reaches Sort, and the item isn't
    /// offered at all.
    /// </summary>
    private static ItemThrow CreateItemThrow(CatalogItem item) => new()
    {
        item_id = item.ItemId,
        tem_name = item.DisplayName,
        type = item.ItemClass,
        price = (int)(PriceOf(item, PlayFabCurrencyKey.Gold) ?? throw new InvalidDataException("it has no price in gold")),
        currency = PlayFabCurrencyKey.Gold,
    };

    private static BagItemUiData BagItem(CatalogItem item, string type, bool isHasAnimPrefab = false) =>
        new() { itemId = item.ItemId, quantity = 1, type = type, isHasAnimPrefab = isHasAnimPrefab };

    /// <summary>
    /// Turns "iap_small" into "giftbox_small"; an id without "iap" stays as it is.
    /// </summary>
    private static string GetGiftBoxId(string itemId) => itemId.Replace("iap", "giftbox");

    private static bool HasCustomData(CatalogItem item) => item.CustomData is not ("" or Constant.EMPTY_CUSTOM_DATA);

    /// <summary>
    /// Never returns null, so callers can use the result at once. Unreadable data ends in an
    /// exception that Sort catches.
    /// </summary>
    private static T ReadCustom<T>(CatalogItem item)
        where T : class => Utilities.DeserializeObject<T>(item.CustomData) ?? throw new InvalidDataException("its custom data can't be read");

    /// <summary>
    /// Null means that there is no price table or no entry for this currency, which keeps a missing
    /// price apart from a price of 0.
    /// </summary>
    private static uint? PriceOf(CatalogItem item, string currency) => item.VirtualCurrencyPrices?.TryGetValue(currency, out var price) == true ? price : null;

    /// <summary>
    /// Logs and goes on instead of throwing, so the row stays in the shop with a price that stands
    /// out.
    /// </summary>
    private static uint PriceOrSentinel(CatalogItem item, string currency, string name)
    {
        if (PriceOf(item, currency) is { } price)
            return price;
        Log.Error($"{TAG} Error Item", $"{item.ItemId} don't have {name} value");
        return MissingPrice;
    }

    // a second attempt must not double everything
    private void ClearCatalogue()
    {
        // The lists have different element types, and the non-generic interface lets one loop
        // clear them all. Dictionaries don't implement it and follow one by one. A new list has to
        // be added here as well.
        foreach (var list in (System.Collections.IList[])[_lsSkin, _lsItemShop, _lsItemShopEvent, _lsShopInGamePack, _lsItemThrow, _lsFrame, _lsBadge, _lsProfileTag, _lsCharm])
            list.Clear();
        _dictAttractiveGiftItem.Clear();
        _dictCoupleRingItem.Clear();
        _dictItemCatalog.Clear();
    }

    private void KeepCatalogue()
    {
        Keep(SaveTag.dictItemCatalog, _dictItemCatalog);
        Keep(SaveTag.shopIAP, new ShopIAP { lsShopPack = _lsItemShop });
        // Has to come after the shop record is set, so that listeners find the new rows. The
        // records below may not be there yet when they are called.
        this.PostEvent(new ListProductIAPUpdatedSignal());
        Keep(SaveTag.shopEvent, new ShopEvent { lsShopPack = _lsItemShopEvent });
        Keep(SaveTag.lotteryBox, new LotteryBox { lsShopInGamePack = _lsShopInGamePack });
        Keep(SaveTag.skinData, _lsSkin);
        Keep(SaveTag.shopWeapon, new ShopWeapon { lsWeapon = _lsItemThrow });
        Keep(SaveTag.frameBadgeData, new AllBagItem { allFrames = _lsFrame, allBadges = _lsBadge, lsAllProfileTag = _lsProfileTag, lsAllCharm = _lsCharm });
        // Empty gifts or rings are neither published nor saved, and a copy stored under the key
        // earlier stays.
        if (_dictAttractiveGiftItem.Count > 0)
            Keep(SaveTag.AttractiveGiftItem, _dictAttractiveGiftItem);
        if (_dictCoupleRingItem.Count > 0)
            Keep(SaveTag.CoupleRingItem, _dictCoupleRingItem);

        static void Keep<T>(string key, T record)
        {
            GlobalData.Set(record);
            DataManager.SetString(key, Utilities.SerializeObject(record));
        }
    }

    /// <summary>
    /// Reading and parsing run on a pool thread and yield only actions; these store the records
    /// after the await. As all copies are parsed before the first action runs, an unreadable one
    /// leaves GlobalData untouched.
    /// </summary>
    private async Task RestoreCatalogue()
    {
        // a broken copy fails this attempt, and the next one asks the service
        foreach (var store in await Task.Run(static () => (List<Action>)
        [
            Read<List<ItemSkin>>(SaveTag.skinData), Read<ShopIAP>(SaveTag.shopIAP), Read<LotteryBox>(SaveTag.lotteryBox), Read<ShopWeapon>(SaveTag.shopWeapon),
            Read<AllBagItem>(SaveTag.frameBadgeData), Read<ShopEvent>(SaveTag.shopEvent), Read<Dictionary<string, AttractiveGiftItem>>(SaveTag.AttractiveGiftItem),
            Read<Dictionary<string, CatalogItem>>(SaveTag.dictItemCatalog), Read<Dictionary<string, CoupleRingItem>>(SaveTag.CoupleRingItem),
        ]))
            store();
        this.PostEvent(new ListProductIAPUpdatedSignal());

        static Action Read<T>(string key)
            where T : class
        {
            // A missing key gives null, which is stored as such; that can happen only to copies
            // GetCatalogItems doesn't ask for. A copy that is there but yields nothing throws.
            var record = DataManager.HasKey(key) ? Utilities.DeserializeObject<T>(DataManager.GetString(key)) ?? throw new InvalidDataException($"{key} can't be read") : null;
            return () => GlobalData.Set(record);
        }
    }
}
