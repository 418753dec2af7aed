/*
 * Turns the filter's wishes into allItemsSkin, which LoadScroll later copies into the rows. The
 * wishes are loaded from the save by ListenToFilter, edited in InventoryFilterSettingPopup and
 * saved again when its callback runs. TabClicked sends each part but the sets through ApplyFilter,
 * while the sort toggle only reorders the list at hand.
 */
using System.Globalization;

namespace Duskhollow;

// Which skins of a part are listed, and in which order.
public sealed partial class InventoryViewController
{
    [FromTemplate] private Button filterBtn = null!;
    [FromTemplate] private SceneObject filterCountObj = null!;
    [FromTemplate] private Text filterCountTxt = null!;
    [FromTemplate] private SceneObject filterHintTxt = null!;
    [FromTemplate] private Toggle sortToggle = null!;

    private InventoryFilterSetting _inventoryFilterSetting = new();

    /// <summary>Lists the open part by these wishes.</summary>
    public void ApplyFilter(InventoryFilterSetting setting)
    {
        _inventoryFilterSetting = setting;
        if (!setting.IsDirty() || tab_current_ == TypeSkin.skinSet)
            return;
        var skins = _inventoryManager.lsItemSkins.Where(skin => skin.item_type == tab_current_ && Fits(skin) && Wanted(skin, setting));
        // OrderBy is stable, so sorting by ownership second keeps the price order within both
        // groups. Cheapest first, owned 300, unowned 100 and owned 200 become 200, 300, 100.
        allItemsSkin = [.. ByPrice(skins, setting.SortByPriceDescending).OrderBy(static skin => !skin.is_owned)];
        sortToggle.Choose(setting.SortByPriceDescending);
        var count = setting.GetFilterCount();
        filterCountObj.SetActive(count > 0);
        filterHintTxt.SetActive(!setting.IncludeNormalSkin || !setting.IncludeOwnedSkin || !setting.IncludeNotOwnedSkin);
        filterCountTxt.Value = count.ToString(CultureInfo.CurrentCulture);
        // Dropping the pending load first leaves a single one, however quickly calls follow each
        // other.
        Cancel(LoadScroll);
        Later(LoadScroll, ListDelay);
    }

    private static IEnumerable<ItemSkin> ByPrice(IEnumerable<ItemSkin> skins, bool dearestFirst) => skins.OrderBy(skin => dearestFirst ? -skin.price_gem : skin.price_gem);

    /// <summary>
    /// All conditions must hold together. Battle pass and zodiac skins answer to their own wish and
    /// skip the event one, even if their shopType is Reward; IncludeEvent decides only about the
    /// other Reward skins.
    /// </summary>
    private static bool Wanted(ItemSkin skin, InventoryFilterSetting setting) =>
        (skin.is_owned ? setting.IncludeOwnedSkin : setting.IncludeNotOwnedSkin)
        && (setting.IncludeNormalSkin || skin.shopType != ShopType.Normal)
        && (setting.IncludeClan || skin.shopType != ShopType.Clan)
        && skin.specialShop switch
        {
            SpecialShopName.BattlePass => setting.IncludeBattlePass,
            SpecialShopName.Zodiac => setting.IncludeZodiac,
            _ => setting.IncludeEvent || skin.shopType != ShopType.Reward,
        };

    // whole outfits are all listed, the newest first
    private void OfferFilter()
    {
        // The filter button also depends on _isTopUIVisible, so this runs after a change of tab
        // and after SwitchTopUI.
        sortToggle.Object.SetActive(tab_current_ != TypeSkin.skinSet);
        filterBtn.Object.SetActive(tab_current_ != TypeSkin.skinSet && _isTopUIVisible);
    }

    private void ListenToFilter()
    {
        LoadInventoryFilterSetting();
        filterBtn.Clicked += BtnFilter_OnClicked;
        sortToggle.Changed += SortToggleChanged;
    }

    private void LoadInventoryFilterSetting() =>
        _inventoryFilterSetting = Utilities.DeserializeObject<InventoryFilterSetting>(DataManager.GetString(SaveTag.InventoryFilterSetting)) ?? new();

    private void BtnFilter_OnClicked()
    {
        var popup = Popups.ShowPopup<InventoryFilterSettingPopup>(UtilityUI.canvasOverlayTf!);
        // The popup gets this very object, not a copy; only the callback writes it to the save.
        popup.SetData(_inventoryFilterSetting, setting =>
        {
            ApplyFilter(setting);
            DataManager.SetString(SaveTag.InventoryFilterSetting, Utilities.SerializeObject(setting));
        });
    }

    // for this list alone; the next one follows the filter's wish
    private void SortToggleChanged(bool isOn)
    {
        allItemsSkin = [.. ByPrice(allItemsSkin, isOn)];
        LoadScroll();
    }
}
