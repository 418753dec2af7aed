/*
 * Shows an outfit on a female and a male figure with its price, and pays for it from the clan's
 * gem fund. SetData fills the dialog and keeps the item and the callback for the click handler
 * that OnCreate attaches. The handler checks the role and then the fund, and only then sends the
 * request. A reply without error runs the callback and closes the dialog.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Buys an outfit for everybody in the clan, with the clan's own gems.</summary>
public sealed class BuyClanShopItemPopup : BasePopup
{
    [FromTemplate] private CharacterPrefab _malePref = null!;
    [FromTemplate] private CharacterPrefab _femalPref = null!;
    [FromTemplate] private Text _txtBasePrice = null!;
    [FromTemplate] private Button _btnBuyItem = null!;
    [FromTemplate] private Text _txtBtnPrice = null!;

    private ClanShopItemData _itemData = new();
    private Action<string>? _cbBuySuccess;
    [Manager] private ClanWorld clanWorld = null!;

    /// <param name="cbBuySuccess">Gets the id of what was bought.</param>
    public void SetData(SkinCharacter femaleSkin, SkinCharacter maleSkin, ClanShopItemData shopItemData, Action<string>? cbBuySuccess)
    {
        (_itemData, _cbBuySuccess) = (shopItemData, cbBuySuccess);
        _txtBasePrice.Value = $"{Utilities.GetLocalize("clan_shop_base_price")}: {shopItemData.Price.ToString("N0", CultureInfo.CurrentCulture)}";
        _txtBtnPrice.Value = shopItemData.Price.ToString("N0", CultureInfo.CurrentCulture);
        _femalPref.SetData(femaleSkin);
        _malePref.SetData(maleSkin);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnBuyItem.Clicked += BtnBuy_OnClicked;
    }

    private async void BtnBuy_OnClicked()
    {
        if (clanWorld.roleInClan is not (ClanRole.Leader or ClanRole.Elder))
        {
            Notices.Show("CANNOT_BUY_CLAN_SHOP");
            return;
        }

        // A fund equal to the price is enough. Without clanInfo the comparison with null is false,
        // so the request goes out and the service's reply decides.
        if (clanWorld.clanInfo?.gemFund < _itemData.Price)
        {
            Notices.Show("NOT_ENOUGH_GEM");
            return;
        }

        // Disabled before the await, so a second press can't send a second request.
        _btnBuyItem.Interactable = false;
        var response = await Playfab.ApiService.BuyClanShopItem(_itemData.ItemId);
        if (!response.HasError)
        {
            Notices.Show("BUY_SUCCESS");
            _cbBuySuccess?.Invoke(_itemData.ItemId);
        }

        // The dialog may be gone after the await, so its controls are touched only while it
        // exists. The callback above doesn't depend on that.
        if (!this.Exists())
            return;
        if (response.HasError)
            _btnBuyItem.Interactable = true;
        else
            Hide();
    }
}
