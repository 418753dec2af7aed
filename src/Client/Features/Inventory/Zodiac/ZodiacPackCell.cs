/*
 * Presents one pack with banner, price, VIP points and, where the first box holds some, a live
 * copy of its wings. SetData resolves the pack's boxes and draws all of it; a change of the
 * discount event later redraws the price part alone. A tap on buy hands the pack, its boxes and
 * the discount id to BuyZodiacPackPopup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A pack of a star sign: one box for him, one for her, or both.</summary>
public sealed class ZodiacPackCell : Component
{
    private const string WING_PATH = "female/";
    private const float WingSeconds = 0.1f;

    [FromTemplate] private Button buyBtn = null!;
    [FromTemplate] private Image bannerImg = null!;
    [FromTemplate] private Box wingRt = null!;
    [FromTemplate] private Text priceTxt = null!;
    [FromTemplate] private Text vipTxt = null!;
    [FromTemplate] private SceneObject saleObj = null!;
    [FromTemplate] private Text saleTxt = null!;
    [FromTemplate] private Text originPriceTxt = null!;

    private ItemShop _packData = new();
    private List<SkinGiftBoxData> _lsSkinGiftData = [];
    private string _zodiacName = "";
    /// <summary>
    /// Empty while the pack has no discount; ShowPriceUI sets it and the buy dialog receives it.
    /// </summary>
    private string _discounPackId = "";
    [Manager] private SkinCachingController _skinCachingController = null!;

    public void SetData(string zodiacName, ItemShop packData, IReadOnlyDictionary<string, SkinGiftBoxData> dictSkinGiftBox)
    {
        (_zodiacName, _packData) = (zodiacName, packData);
        // Box ids missing from the dictionary drop out. False sorts before true, so a box without
        // "_male" in its id leads, and the wings below come from that one.
        _lsSkinGiftData = [.. (packData.lsGiftBox ?? []).Select(dictSkinGiftBox.GetValueOrDefault).OfType<SkinGiftBoxData>().OrderBy(static box => box.uid?.Contains("_male") == true)];
        ShowPriceUI();
        vipTxt.Value = string.Format(CultureInfo.CurrentCulture, "VIP: +{0}", packData.vipPoint);
        // Cuts the prefix by length: "iap_zodiac_leo2_both" gives the icon "zodiac_leo2_both". An
        // id shorter than the prefix would throw.
        bannerImg.Sprite = Assets.GetIcon(packData.uid!["iap_".Length..]);

        // Must stand before the early return, or a reused cell would keep the wings of its
        // previous pack.
        wingRt.Object.DestroyChildren();
        if (_lsSkinGiftData is not [var first, ..] || first.lsSkinId?.Find(static id => id.Contains("wing")) is not { } wing)
            return;
        if (_skinCachingController.LoadSkinPrefab(wing, WING_PATH + wing, wingRt.Object)?.skinInstance is { } wings)
            wings.Box!.ScaleTo(0.9f, WingSeconds);
    }

    /// <summary>Opens the dialog that sells it.</summary>
    public void BuyBtn_OnClicked()
    {
        // Logs the id without its prefix, such as "leo2_both".
        TrackingService.LogEvent(_packData.uid!["iap_zodiac_".Length..]);
        var popup = Popups.ShowPopup<BuyZodiacPackPopup>(UtilityUI.LowPopupContainerTf!);
        popup.SetData(_zodiacName, _discounPackId, _packData, _lsSkinGiftData);
    }

    protected override void OnCreate()
    {
        buyBtn.Clicked += BuyBtn_OnClicked;
        Admin.OnDiscountEventUpdate += OnUpdateDiscount;
    }

    /// <summary>
    /// Without this, Admin would keep the cell alive and call it after its end.
    /// </summary>
    protected override void OnDestroyed() => Admin.OnDiscountEventUpdate -= OnUpdateDiscount;

    private void OnUpdateDiscount(bool isDiscount)
    {
        // The event can fire before SetData has given the cell a pack, and then there is no id to
        // price.
        if (_packData.uid is not null)
            ShowPriceUI();
    }

    private void ShowPriceUI()
    {
        // A discount needs both a running event and an entry for this very pack; otherwise the
        // normal price stands alone.
        var discount = Admin.IsDiscountEvent ? GlobalData.Get<DiscountEventData>()?.products.GetValueOrDefault(_packData.uid!) : null;
        _discounPackId = discount?.discountProductId ?? "";
        saleObj.SetActive(discount is not null);
        originPriceTxt.Object.SetActive(discount is not null);
        if (discount is not null)
        {
            saleTxt.Value = discount.discountPercent.ToString("0.##", CultureInfo.CurrentCulture) + "%";
            Utilities.SetPriceLocalize(_packData.uid!, originPriceTxt);
        }

        // On sale the main price is that of the discount product, while the pack's own price moves
        // to originPriceTxt.
        Utilities.SetPriceLocalize(discount is null ? _packData.uid! : _discounPackId, priceTxt);
    }
}
