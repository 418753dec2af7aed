/*
 * Offers two packs side by side and buys the one whose button is pressed through IAPManager. Setup
 * keeps both packs and has Show fill their texts. The click handlers from OnCreate read the kept
 * packs only when pressed, so they use whatever the last Setup brought.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lends everything in the shop for some days: two lengths to choose from.</summary>
public sealed class BuyAllShopPopup : BasePopup
{
    [FromTemplate] private Button buySetSkin1Btn = null!;
    [FromTemplate] private Button buySetSkin2Btn = null!;
    [FromTemplate] private Text nameUnlockShop1Txt = null!;
    [FromTemplate] private Text nameUnlockShop2Txt = null!;
    [FromTemplate] private Text priceUnlockShop1Txt = null!;
    [FromTemplate] private Text priceUnlockShop2Txt = null!;
    [FromTemplate] private SceneObject discountUnlockShop1Obj = null!;
    [FromTemplate] private SceneObject discountUnlockShop2Obj = null!;
    [FromTemplate] private Text discountPercentUnlockShop1Txt = null!;
    [FromTemplate] private Text discountPercentUnlockShop2Txt = null!;
    [FromTemplate] private Text priceOldUnlockShop1Txt = null!;
    [FromTemplate] private Text priceOldUnlockShop2Txt = null!;
    [FromTemplate] private Text priceNewUnlockShop1Txt = null!;
    [FromTemplate] private Text priceNewUnlockShop2Txt = null!;

    /// <summary>
    /// Starts as an empty pack, so the handlers never meet null before Setup.
    /// </summary>
    private PackUnlockShop packUnlockShop1 = new();
    private PackUnlockShop packUnlockShop2 = new();

    public void Setup(PackUnlockShop packUnlockShop1, PackUnlockShop packUnlockShop2)
    {
        (this.packUnlockShop1, this.packUnlockShop2) = (packUnlockShop1, packUnlockShop2);
        Show(packUnlockShop1, nameUnlockShop1Txt, priceUnlockShop1Txt, discountUnlockShop1Obj, discountPercentUnlockShop1Txt, priceOldUnlockShop1Txt, priceNewUnlockShop1Txt);
        Show(packUnlockShop2, nameUnlockShop2Txt, priceUnlockShop2Txt, discountUnlockShop2Obj, discountPercentUnlockShop2Txt, priceOldUnlockShop2Txt, priceNewUnlockShop2Txt);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        buySetSkin1Btn.Clicked += () => Buy(buySetSkin1Btn, packUnlockShop1);
        buySetSkin2Btn.Clicked += () => Buy(buySetSkin2Btn, packUnlockShop2);
    }

    /// <summary>
    /// Fills one side. The name is rewritten only for other lengths than those in the template: "3"
    /// puts 3 into the localized text, while "", "7" and "30" leave the name alone.
    /// </summary>
    private static void Show(PackUnlockShop pack, Text name, Text price, SceneObject discount, Text percent, Text oldPrice, Text newPrice)
    {
        // the template names a week and a month
        if (pack.nbDay is not ("" or "7" or "30"))
            name.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("unlock_shop_days"), pack.nbDay);
        var isCheaper = pack.discount_text > 0;
        // Just one of the two price layouts is visible: the discount block with old and new price,
        // or the plain price.
        discount.SetActive(isCheaper);
        price.Object.SetActive(!isCheaper);
        // The price of pack_id goes into the text that is visible now. With a discount_text of 50
        // that is newPrice, percent reads "-50%" and oldPrice gets the price of old_id_package.
        Utilities.SetPriceLocalize(pack.pack_id, isCheaper ? newPrice : price);
        if (!isCheaper)
            return;
        percent.Value = string.Create(CultureInfo.InvariantCulture, $"-{pack.discount_text}%");
        Utilities.SetPriceLocalize(pack.old_id_package, oldPrice);
    }

    private async void Buy(Button button, PackUnlockShop pack)
    {
        Utilities.FxButtonPress(Sounds, button);
        var isBought = await IAPManager.Instance.Buy(pack.pack_id);
        if (isBought)
            Notices.Show("BUY_SUCCESS");
        // The popup may have been destroyed while the purchase was awaited. It closes after a
        // purchase that failed too, only without the notice.
        if (this.Exists())
            Hide();
    }
}
