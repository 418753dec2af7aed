namespace Duskhollow;

/// <summary>Knows which skins there are, what the player owns, and what they wear.</summary>
public sealed partial class InventoryManager : Component
{
    private const string TAG = "ManagerInventory";
    private const int UnknownPrice = 500;
    private const int UnknownSetOrder = 999;

    private static readonly Dictionary<SkinSetType, int> setOrder = new()
    {
        [SkinSetType.Zodiac] = 1, [SkinSetType.BattlePass] = 2, [SkinSetType.Event] = 3, [SkinSetType.None] = 4,
    };

    private readonly HashSet<string> counted = [];
    private string _shopType = "";

    /// <summary>The catalogue of the open shop is there.</summary>
    public event Action? LoadDataInventoryEvent;

    /// <summary>Something was gained or lost.</summary>
    public event Action? ReloadDataInventoryEvent;

    /// <summary>The figures should show again what they wear.</summary>
    public event Action? ReloadEquippedSkinEvent;

    /// <summary>A skin was put on, or taken off.</summary>
    public event Action<ItemSkin, bool>? EquipInventoryEvent;

    /// <summary>The skins of the open shop; everybody shares the records.</summary>
    public List<ItemSkin> lsItemSkins { get; private set; } = [];

    public List<SkinSetCellViewData> lsMaleSkinSetViewData { get; } = [];

    public List<SkinSetCellViewData> lsFemaleSkinSetViewData { get; } = [];

    /// <summary>How many the player owns, by id.</summary>
    public static InventoryData? dictInventory => GlobalData.Get<InventoryData>();

    public void SetShopType(string shop) => _shopType = shop;

    public void LoadDataInventory() => GetAllItemShopSkin(() => LoadDataInventoryEvent?.Invoke(), _shopType);

    public void ReloadDataInventory() => GetAllItemShopSkin(() => ReloadDataInventoryEvent?.Invoke(), _shopType);

    public void ReloadEquippedSkin() => ReloadEquippedSkinEvent?.Invoke();

    public static bool IsInventoryLoaded() => dictInventory is { Count: > 0 };

    /// <summary>Brings the skins of a shop together, with what the player has of them.</summary>
    /// <param name="shop">Empty for the wardrobe.</param>
    public void GetAllItemShopSkin(Action? cbSuccess, string shop)
    {
        var all = GlobalData.Get<List<ItemSkin>>() ?? [];
        lsItemSkins = shop == "" ? all : all.FindAll(skin =>
            skin.specialShop == shop
            || (shop is "noel" or "summer" && GlobalData.Get<Noel2020.Data>()?.lsSkinData.Exists(own => own.skinId == skin.item_id) == true));
        MarkOwned(lsItemSkins);
        if (GlobalData.Get<List<SkinSetData>>() is { } sets)
            ShowSets(sets);
        else
            Log.Info(TAG, "GetAllItemShopSkin: No Skin Set Data !!!"); // a known player's tables are still being read; the wardrobe asks again
        cbSuccess?.Invoke();
    }

    public bool IsSkinOwned(string id) => dictInventory?.GetValueOrDefault(id) > 0;

    public bool IsOwner(string id) => Find(id)?.is_owned == true;

    public int GetPrice(string id, bool isGem) => Find(id) is { } skin ? isGem ? skin.price_gem : skin.price_gold : UnknownPrice;

    public int GetNbOfOwnedSkinSet(GenderSkin gender) =>
        (gender == GenderSkin.female ? lsFemaleSkinSetViewData : lsMaleSkinSetViewData).Count(static set => set.IsSkinSetOwned());

    /// <summary>The player owns this from now on, also when no shop or wardrobe has been open yet. As a rule the service's answer has said so already.</summary>
    public void UnlockSkinById(string id)
    {
        if (IsSkinOwned(id))
            return;
        var skins = GlobalData.Get<List<ItemSkin>>()?.FindAll(skin => skin.item_id == id) ?? [];
        foreach (var skin in skins)
            (skin.is_owned, skin.quantity) = (true, 1);
        var counts = dictInventory ?? [];
        if (skins.Count > 0)
            counts.TryAdd(id, 1);
        else
            Log.Info(TAG, $"null UnlockSkinById skin {id}");
        GlobalData.Set(counts);
    }

    /// <summary>The player owns so many of this from now on.</summary>
    public void UpdateSkinById(string id, int quantity)
    {
        var counts = dictInventory ?? [];
        counts[id] = quantity;
        GlobalData.Set(counts);
        if (GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == id) is { } skin)
            skin.quantity = quantity;
        else
            Log.Error(TAG, $"null UpdateSkinById skin: {id}");
    }

    /// <summary>Whether the skin in a sign's box is the player's.</summary>
    public bool IsZodiacSkinOwned(string zodiacName, bool isMale, IReadOnlyDictionary<string, SkinGiftBoxData> giftBoxes)
    {
        var key = zodiacName.ToLowerInvariant() + (isMale ? "_male" : "_female");
        foreach (var (name, box) in giftBoxes)
        {
            if (!name.Contains(key, StringComparison.Ordinal))
                continue;
            if (box.lsSkinId is not { Count: > 0 })
                return false;
            if (IsSkinOwned(box.lsSkinId[0]))
                return true;
        }

        return false;
    }

    protected override void OnCreate()
    {
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        this.RegisterListener<LogoutSignal>(_ => KeepUnsaved());
        Repeat(SaveSoon, SaveSeconds, SaveSeconds);
    }

    protected override void OnAppQuit() => KeepUnsaved();

    // after a long pause the game begins anew
    protected override void OnAppPause(bool paused) => KeepUnsaved();

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(InventoryData) && MarkOwned(GlobalData.Get<List<ItemSkin>>() ?? []))
            ReloadDataInventory();
    }

    /// <summary>Writes what the player owns to the records that all screens share; false when they knew it.</summary>
    private bool MarkOwned(List<ItemSkin> skins)
    {
        var isNew = false;
        foreach (var skin in skins)
        {
            var count = dictInventory?.GetValueOrDefault(skin.item_id) ?? 0;
            // what a clan has bought goes again, whoever else sells it
            if (count > 0)
                counted.Add(skin.item_id);
            else if (!counted.Remove(skin.item_id) && skin.shopType != ShopType.Clan)
                continue;
            isNew |= skin.is_owned != count > 0 || skin.quantity != count;
            (skin.is_owned, skin.quantity) = (count > 0, count);
        }

        return isNew;
    }

    private ItemSkin? Find(string id) => lsItemSkins.Find(skin => skin.item_id == id);

    private void ShowSets(List<SkinSetData> sets)
    {
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
        foreach (var set in sets.Where(set => set.tsExpiredNewStatus >= 1 && set.tsExpiredNewStatus < now))
            set.tsExpiredNewStatus = 0;
        lsFemaleSkinSetViewData.Clear();
        lsMaleSkinSetViewData.Clear();
        foreach (var set in sets.OrderByDescending(static set => set.tsExpiredNewStatus).ThenBy(static set => setOrder.GetValueOrDefault(set.type, UnknownSetOrder)))
        {
            var skins = lsItemSkins.FindAll(skin => skin.skinSet == set.id);
            lsFemaleSkinSetViewData.Add(new(set, skins.FindAll(static skin => skin.gender != GenderSkin.male)));
            lsMaleSkinSetViewData.Add(new(set, skins.FindAll(static skin => skin.gender != GenderSkin.female)));
        }
    }
}
