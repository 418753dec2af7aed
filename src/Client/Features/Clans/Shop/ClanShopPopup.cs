/*
 * Lists a clan's shop outfits and lets the clan buy them. Init turns the catalogue into rows,
 * gives their levels to the filter page and shows the rows that its current choice lets through;
 * ShowItemsByFilter does the same for a later choice. Each ClanShopItem compares its row with the
 * clan's level and either explains the lock or opens the purchase page. A purchase comes back by
 * item id to OnBuyItemSuccess, which marks the shared outfit, runs Init again and then has the
 * clan's data read anew.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The outfits that a clan buys for all its members.</summary>
public sealed class ClanShopPopup : Component
{
    /// <summary>Shows what the clan doesn't own yet.</summary>
    internal const int NotOwned = -1;

    /// <summary>Shows everything.</summary>
    internal const int All = 0;

    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<ClanShopItem> cellView = null!;
    [FromTemplate] private Button btnFilterPopup = null!;
    [FromTemplate] private Text txtFilter = null!;
    [FromTemplate] private ClanShopFilterPopup filterPopup = null!;
    [FromTemplate] private SceneObject goLoading = null!;

    /// <summary>
    /// Holds the rows unfiltered, so that another choice of filter only searches them and needn't
    /// build the skins again.
    /// </summary>
    private List<ShopClanRowInfo> lsAllRowData = [];

    /// <summary>Shows a catalogue, its last outfit first. While the page is open, the player's choice stays.</summary>
    public void Init(IReadOnlyList<ClanShopItemData> lsClanShopItemData)
    {
        lsAllRowData = RowsOf(lsClanShopItemData);
        filterPopup.Init([.. lsAllRowData.Select(static row => row.Level).Distinct()], ShowItemsByFilter);
        ShowItemsByFilter(filterPopup.CurrentLevel);
    }

    /// <param name="level">A level of the clan, or one of the two words for others.</param>
    public void ShowItemsByFilter(int level)
    {
        // NotOwned (-1) and All (0) share one number with the levels, so the switch tests them
        // first. Level 3 shows the rows of exactly level 3, bought or not.
        txtFilter.Value = FilterName(level);
        scroller.Show(
            lsAllRowData.FindAll(row => level switch { NotOwned => !row.IsPurchased, All => true, _ => row.Level == level }),
            (row, info) => row.SetData(info, () => OnPurchaseShopItem(info)), cellView);
    }

    internal static string FilterName(int level) => level switch
    {
        NotOwned => Utilities.GetLocalize("not_owned"),
        All => Utilities.GetLocalize("all"),
        _ => string.Create(CultureInfo.InvariantCulture, $"Lv. {level}"),
    };

    /// <summary>
    /// Reverse is the one from LINQ here: it yields the items backwards and leaves the catalogue's
    /// own order alone. An outfit without custom data counts as level 1, and one without a
    /// container gets two skins with nothing added.
    /// </summary>
    internal static List<ShopClanRowInfo> RowsOf(IReadOnlyList<ClanShopItemData> catalogue) => [.. catalogue.Reverse().Select(static item =>
    {
        var service = Playfab.PlayerService;
        SkinCharacter female = new() { gender = GenderSkin.female }, male = new() { gender = GenderSkin.male };
        foreach (var skin in (item.Container?.ItemContents ?? []).Select(service.ConvertItemIdToSkin))
        {
            // The two tests exclude instead of select, so a skin of neither gender passes both and
            // is put on her and on him.
            if (skin.gender != GenderSkin.male)
                service.SetDataEquip(female, skin, false);
            if (skin.gender != GenderSkin.female)
                service.SetDataEquip(male, skin, false);
        }

        return new ShopClanRowInfo(item, Utilities.DeserializeObject<ShopClanCustomData>(item.CustomData)?.levelRequire ?? 1, female, male);
    })];

    protected override void OnCreate() => btnFilterPopup.Clicked += () => filterPopup.Object.SetActive(true);

    /// <summary>
    /// The choice lasts only while the page is open; the next Init then begins with what the clan
    /// doesn't own.
    /// </summary>
    protected override void OnDeactivated() => filterPopup.CurrentLevel = NotOwned;

    private void OnPurchaseShopItem(ShopClanRowInfo info) =>
        Popups.ShowPopup<BuyClanShopItemPopup>(UtilityUI.canvasOverlayTf!).SetData(info.FemaleSkin, info.MaleSkin, info.Item, OnBuyItemSuccess);

    /// <summary>The clan has bought an outfit, and with it the player has it, too.</summary>
    private async void OnBuyItemSuccess(string itemId)
    {
        var world = ClanScreens.World;
        if (world.lsClanSkin?.Find(skin => skin.ItemId == itemId) is not { } bought)
            return;
        // IsPurchased reads this flag from the item, so it must be set before Init filters the
        // rows; otherwise the outfit would still be listed as not owned.
        bought.IsCompleted = true;
        // Read before Init fills the list again, and put back afterwards.
        var place = scroller.ScrollPosition;
        filterPopup.CurrentLevel = NotOwned;
        Init(world.lsClanSkin);
        scroller.ScrollPosition = place;
        goLoading.SetActive(true);
        // The page may be closed during this wait. Then only the loading sign is left alone; the
        // world still tells of the change.
        await Task.WhenAll(ClanScreens.ReadAnew(), world.ReadOutfits());
        if (this.Exists())
            goLoading.SetActive(false);
        world.NotifyInfoChange();
    }
}

/// <summary>What the service adds to an outfit of the clan's shop.</summary>
public sealed class ShopClanCustomData
{
    public string uid { get; set; } = "";

    /// <summary>The clan's level from which it can be bought.</summary>
    public int levelRequire { get; set; }
}

/// <summary>An outfit of the clan's shop, as it looks on her and on him.</summary>
public sealed record ShopClanRowInfo(ClanShopItemData Item, int Level, SkinCharacter FemaleSkin, SkinCharacter MaleSkin)
{
    public bool IsPurchased => Item.IsCompleted;
}

/// <summary>An outfit in the clan's shop.</summary>
public sealed class ClanShopItem : CellView
{
    [FromTemplate] private CharacterPrefab femaleCharacter = null!;
    [FromTemplate] private CharacterPrefab maleCharacter = null!;
    [FromTemplate] private Text txtLevel = null!;
    [FromTemplate] private Text txtGem = null!;
    [FromTemplate] private Button btnBuy = null!;
    [FromTemplate] private SceneObject goPurchased = null!;
    [FromTemplate] private SceneObject goPurchasedBg = null!;
    [FromTemplate] private SceneObject goLockBg = null!;

    private Action? cbBuy;
    private bool isLocked;

    public void SetData(ShopClanRowInfo row, Action cbBuy)
    {
        this.cbBuy = cbBuy;
        // A clan of level 4 finds an outfit of level 5 locked. Without clan data the level counts
        // as 0, which locks what needs level 1 or more. The result holds until the next SetData.
        isLocked = (ClanScreens.World.clanInfo?.level ?? 0) < row.Level;
        femaleCharacter.SetData(row.FemaleSkin);
        maleCharacter.SetData(row.MaleSkin);
        txtLevel.Value = ClanShopPopup.FilterName(row.Level);
        txtGem.Value = row.Item.Price.ToString("N0", CultureInfo.CurrentCulture);
        goPurchased.SetActive(row.IsPurchased);
        goPurchasedBg.SetActive(row.IsPurchased);
        goLockBg.SetActive(isLocked);
        // A locked outfit keeps its button, because the click is what tells the player to raise
        // the clan's level.
        btnBuy.Object.SetActive(!row.IsPurchased);
    }

    protected override void OnCreate() => btnBuy.Clicked += () =>
    {
        if (isLocked)
            Notices.Show("level_up_clan_unlock_shop");
        else
            cbBuy?.Invoke();
    };
}
