namespace Duskhollow;

// What the player owns, buys and opens.
public sealed partial class PlayfabPlayerService
{
    private const string CATALOG_VERSION = "1.0";

    /// <summary>The words by which an id tells its part of the figure; the first one counts.</summary>
    private static readonly TypeSkin[] skinWords =
    [
        TypeSkin.wing, TypeSkin.tombstone, TypeSkin.tattoo, TypeSkin.pet, TypeSkin.outfit, TypeSkin.necklet, TypeSkin.mouthacc, TypeSkin.hat,
        TypeSkin.glasses, TypeSkin.face, TypeSkin.earrings, TypeSkin.body, TypeSkin.beard, TypeSkin.background, TypeSkin.hand,
    ];

    /// <summary>How new the possessions are that the game knows: see <see cref="PossessionNews.at"/>.</summary>
    public long PossessionsAt { get; set; }

    /// <summary>Reads possessions and balances anew. "ok", or the error: as a rule nobody waits for it, so whoever does tells the player.</summary>
    public Task<string> GetInventoryData() => ReadPossessions(0);

    /// <param name="doubted">What the game knew when an older answer came: if it has heard nothing since, the service's word counts, whatever its clock says.</param>
    private async Task<string> ReadPossessions(long doubted)
    {
        var response = await Api.Quietly.GetUserInventory();
        if (response.HasError)
            return response.error;
        var answer = response.result?.data ?? new();
        CurrencyManager.Instance.IsTold = answer.at > 0;

        // a call has changed something meanwhile
        if (answer.at > 0 && answer.at < PossessionsAt && PossessionsAt != doubted)
            return await ReadPossessions(PossessionsAt);

        PossessionsAt = answer.at;
        var playerData = _dataAdmin.playerData;
        ParseInventoryData(answer.Inventory);
        ParseCurrencyData(answer.VirtualCurrency, playerData);
        playerData.totalPurchase = answer.total_purchase;
        playerData.totalPurchaseCount = answer.total_purchase_count;
        _playfabManager.InvokeEvent(playerData);
        CurrencyManager.Instance.TellChanges();
        return "ok";
    }

    /// <summary>Sorts what the player owns into a new bag and new counts. An empty list keeps the old ones.</summary>
    public void ParseInventoryData(List<ItemInstance>? lsItem)
    {
        if (lsItem is not { Count: > 0 })
        {
            if (GlobalData.Get<BagData>() is null)
                GlobalData.Set(new BagData().WithSections());
            return;
        }

        var counts = new InventoryData();
        var bag = new BagData();
        var catalogue = GlobalData.Get<Dictionary<string, CatalogItem>>() ?? [];
        foreach (var item in lsItem)
        {
            if (!FindClass(item, catalogue))
            {
                Log.Error(TAG + " Bag", "Item Has No Class: " + item.ItemId);
                continue;
            }

            if (!BagData.IsBagItem(item.ItemClass))
            {
                ParseNonBagItem(item, counts);
                continue;
            }

            bag.AddItem(item);
        }

        KeepBag(bag.WithSections());
        GlobalData.Set(counts);
    }

    /// <summary>Stores the bag, and what is shown apart from it.</summary>
    public static void KeepBag(BagData bag)
    {
        GlobalData.Set(bag);
        GlobalData.Set(new TickedBattlePassData { Quantity = bag.GetValueOrDefault(BagItemType.BATTLE_PASS)?.Values.Sum(static ticket => ticket.quantity) ?? 0 });
    }

    public void ParseNonBagItem(ItemInstance item, InventoryData inventoryData)
    {
        if (item.ItemId == Constant.pack_iap_remove_ads)
            _dataAdmin.clientSettingSystemData.DisableAllowShowAds();
        if (item.RemainingUses is { } count)
            inventoryData[item.ItemId] = count;
        else
            Log.Error(TAG, "Wrong data : " + item.ItemId);
    }

    /// <summary>Books the balances that the service has sent; the others stay.</summary>
    public void ParseCurrencyData(Dictionary<string, int>? dictCurrency, PlayfabPlayerData playerData)
    {
        if (dictCurrency is null)
            return;
        if (dictCurrency.Remove(PlayFabCurrencyKey.Gem, out var gem))
            playerData.gem = gem;
        if (dictCurrency.Remove(PlayFabCurrencyKey.Gold, out var gold))
            playerData.gold = gold;
        foreach (var (code, amount) in dictCurrency)
            playerData.currencyEvent[code] = amount;
    }

    /// <summary>Reads the six saved outfits. Fails when there are fewer.</summary>
    public async Task GetSkinCollection()
    {
        var equipment = await GetEquipment() ?? throw new FormatException("the outfits can't be read");
        GlobalData.Set(SkinCollection.Of(equipment));
        GlobalData.Set(equipment);
    }

    /// <summary>What the service has saved of the outfits; null when that can't be had.</summary>
    public async Task<PlayerEquipment?> GetEquipment() =>
        Utilities.DeserializeObject<PlayerEquipment>((await GetUserReadOnlyData([PlayFabEquipmentKey.EquipKey], "")).GetValueOrDefault(PlayFabEquipmentKey.EquipKey));

    public async Task<List<CatalogItem>?> GetCatalogItems()
    {
        var response = await Api.GetCatalogItems(CATALOG_VERSION);
        if (!response.HasError)
            return response.result?.data?.Catalog;
        Log.Error("GetCatalogItems", "Failed with error " + response.error);
        return null;
    }

    public Task<GrantedItemsResult?> PurchaseItem(string itemId, int purchaseQuantity, int price, string priceCurrency) =>
        PurchaseListItem([new ItemPurchaseRequest(itemId, purchaseQuantity, price, priceCurrency)]);

    /// <summary>Buys things for gems, gold or another currency. Null when it failed; the caller books the rest.</summary>
    public async Task<GrantedItemsResult?> PurchaseListItem(List<ItemPurchaseRequest> lsPurchaseRequest)
    {
        var response = await Api.PurchaseListItem(lsPurchaseRequest);
        return response.HasError ? null : response.result?.data;
    }

    public async Task<ItemInstance?> ConsumeItem(string itemInstanceId, int consumeQuantity)
    {
        var response = await Api.ConsumeItem(itemInstanceId, consumeQuantity);
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>Opens a box: the ids of what was in it, or null; then the caller tells the player.</summary>
    public async Task<List<string>?> UnlockContainerItem(string id)
    {
        var response = await Api.Quietly.UnlockContainerItem(id);
        if (!response.HasError)
            return response.result?.data?.lsGrantedItem.ConvertAll(static item => item.itemId);
        Log.Error("UnlockContainerItem", "fail");
        return null;
    }

    /// <summary>What a skin's id tells about it.</summary>
    public ItemSkin ConvertItemIdToSkin(string itemId) => new()
    {
        item_id = itemId,
        gender = itemId.Contains("f_") ? GenderSkin.female : itemId.Contains("m_") ? GenderSkin.male : GenderSkin.both,
        item_type = Array.Find(skinWords, word => itemId.Contains(word.ToString())),
    };

    /// <summary>Puts a skin on a character, or takes it off where nothing may be.</summary>
    public void SetDataEquip(SkinCharacter character, ItemSkin itemSkin, bool is_remove_skin)
    {
        var part = itemSkin.item_type;
        var canBeBare = part is not (TypeSkin.face or TypeSkin.body or TypeSkin.outfit or TypeSkin.hand or TypeSkin.tombstone);
        if ((int)part < SkinCharacter.PartCount)
            character[part] = is_remove_skin && canBeBare ? "" : itemSkin.item_id;
    }

    /// <summary>Old items don't say what they are; the catalogue knows, sometimes only by the id in small letters.</summary>
    private static bool FindClass(ItemInstance item, Dictionary<string, CatalogItem> catalogue)
    {
        if (item.ItemClass != "")
            return true;
        if (!catalogue.TryGetValue(item.ItemId, out var entry))
        {
            item.ItemId = item.ItemId.ToLowerInvariant();
            if (!catalogue.TryGetValue(item.ItemId, out entry))
                return false;
        }

        item.ItemClass = entry.ItemClass;
        return true;
    }
}
