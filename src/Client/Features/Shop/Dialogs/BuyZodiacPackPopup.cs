/*
 * Sells one or two zodiac gift boxes and previews each on a figure. SetData picks the cells to
 * show from the pack's id and sets both prices. Real money goes through IAPManager and then
 * BuyIAPPackPopup, while gems go through PurchaseItem; both end in OnBuySuccess. That starts
 * MoveBoxToBag, which flies copies of the boxes into the bag and closes the dialog.
 * ZodiacPackPreviewCell dresses the figure and supplies the copy.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Sells the boxes of a star sign, for money or for gems. They fly into the bag.</summary>
public sealed class BuyZodiacPackPopup : BasePopup
{
    private const string TAG = nameof(BuyZodiacPackPopup);
    private const float FlySeconds = 1;
    private const float BagScale = 1.3f;

    [FromTemplate] private Button _confirmBtn = null!;
    [FromTemplate] private Text _priceTxt = null!;
    [FromTemplate] private Button _btnGems = null!;
    [FromTemplate] private Text _txtGems = null!;
    [FromTemplate] private ZodiacPackPreviewCell _femalePreviewCell = null!;
    [FromTemplate] private ZodiacPackPreviewCell _malePreviewCell = null!;
    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private SceneObject _blackBg = null!;
    [FromTemplate] private Image _bannerImg = null!;
    [FromTemplate] private Image _imgScene = null!;
    [FromTemplate] private Box _tfSpawnGiftClone = null!;
    [FromTemplate] private Box _rtBag = null!;

    private ItemShop _packData = new();
    /// <summary>
    /// The pack's own id, kept apart because _packData.uid may become the discount product. The
    /// choice of cells and the gem purchase need this one.
    /// </summary>
    private string catalogueId = "";

    /// <param name="zodiacName">The sign, with a digit from its second design on.</param>
    /// <param name="discountPack">The product to sell in place of the pack's own, or nothing.</param>
    /// <param name="lsSkinGiftData">The boxes in the pack: hers first.</param>
    public void SetData(string zodiacName, string discountPack, ItemShop packData, IReadOnlyList<SkinGiftBoxData> lsSkinGiftData)
    {
        _packData = packData.Clone();
        catalogueId = packData.uid ?? "";
        if (discountPack != "")
            _packData.uid = discountPack;
        // An id with "_both" shows both cells, hers from box 0 and his from box 1. With "_female"
        // only hers shows; with neither, only his, and then his box is number 0.
        var (isBoth, isHers) = (catalogueId.Contains("_both"), catalogueId.Contains("_female"));
        Show(_femalePreviewCell, isHers || isBoth, 0, nameof(GenderSkin.female));
        Show(_malePreviewCell, !isHers || isBoth, isBoth ? 1 : 0, nameof(GenderSkin.male));
        Utilities.SetPriceLocalize(_packData.uid ?? "", _priceTxt);
        _btnGems.Object.SetActive(packData.priceGem > 0);
        _txtGems.Value = packData.priceGem.ToString("N0", CultureInfo.CurrentCulture);
        _bannerImg.Sprite = Assets.GetIcon(ZodiacGiftBoxController.GetZodiacFromVariantName(zodiacName) + "_banner");
        _imgScene.Sprite = Assets.GetIcon(lsSkinGiftData.SelectMany(static box => box.lsSkinId ?? []).FirstOrDefault(ZodiacPackPreviewCell.IsScene) ?? "");

        void Show(ZodiacPackPreviewCell cell, bool isShown, int box, string gender)
        {
            cell.Object.SetActive(isShown);
            // If the list has no box at that index, the cell is left unfilled and no exception is
            // thrown.
            if (isShown && lsSkinGiftData.ElementAtOrDefault(box) is { } gift)
                cell.SetData(gift, zodiacName, gender);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _confirmBtn.Clicked += ConfirmBtn_OnClicked;
        _btnGems.Clicked += BuyForGems;
    }

    private async void ConfirmBtn_OnClicked()
    {
        var product = _packData.uid ?? "";
        ShowBusy(true);
        var isBought = await IAPManager.Instance.Buy(product);
        if (!isBought)
        {
            Log.Warning(TAG, "ConfirmBuyPack FAILED " + product);
            // A failed payment closes the dialog, unlike a failed gem purchase, which leaves it
            // open for another try.
            if (this.Exists())
                Hide();
            return;
        }

        var dialog = Assets.LoadSceneObject(Constant.PATH_BUY_IAP_PACK_POPUP, UtilityUI.canvasOverlayTf!);
        // OnBuySuccess is passed as the callback, so the boxes fly only after the player has
        // closed the dialog with the VIP progress, or at once if the pack brings no VIP points.
        dialog.Get<BuyIAPPackPopup>()!.SetDataWhenSuccess(_packData, OnBuySuccess, false);
    }

    private async void BuyForGems()
    {
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, _packData.priceGem))
        {
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
            return;
        }

        ShowBusy(true);
        // Uses the catalogue id, not the discount product, which is for real money only. A null
        // result means that the purchase failed.
        var granted = await Playfab.PlayerService.PurchaseItem(catalogueId, 1, _packData.priceGem, Currency.GEM);
        if (granted is not null)
            OnBuySuccess();
        else
            Notices.Show("BUY_FAILED", 1.5f);
        // Only a failure unlocks the buttons. After a success they stay locked until MoveBoxToBag
        // hides the dialog.
        if (granted is null && this.Exists())
            ShowBusy(false);
    }

    private void ShowBusy(bool isBusy)
    {
        _loadingObj.SetActive(isBusy);
        _blackBg.SetActive(isBusy);
        _confirmBtn.Interactable = _btnGems.Interactable = !isBusy;
    }

    private void OnBuySuccess()
    {
        Log.Info(TAG, "ConfirmBuyPack SUCCESS " + _packData.uid);
        Sounds.PlaySound("get_gold");
        // The animation needs the dialog, but the signal below is sent even when the dialog has
        // gone.
        if (this.Exists())
            Start(MoveBoxToBag);
        Playfab.InvokeEvent(new BuyZodiacSuccessSignal());
    }

    /// <summary>
    /// Takes about 1.8 seconds: one for the flight, then 0.8, in which the bag swells and shrinks
    /// for 0.2 seconds each and rests a moment before the dialog closes.
    /// </summary>
    private async Task MoveBoxToBag(Routine routine)
    {
        _loadingObj.SetActive(false);
        _rtBag.Object.SetActive(true);
        // A cell that isn't shown gives null and is skipped, so a pack for one gender sends a
        // single box.
        foreach (var box in new[] { _femalePreviewCell, _malePreviewCell }.Select(cell => cell.GetGiftTranform(_tfSpawnGiftClone)))
        {
            if (box is null)
                continue;
            box.ScaleTo(0.4f, FlySeconds);
            box.WorldTo(Utilities.GetWorldCenter(_rtBag), FlySeconds).Then(() =>
            {
                Sounds.PlaySound("count_down");
                box.Object.SetActive(false);
            });
        }

        await routine.Seconds(FlySeconds);
        // Picks the bag's fourth child by position, so the order of children in the template
        // matters.
        _rtBag.Object.Children[3].SetActive(true);
        _rtBag.ScaleTo(BagScale, 0.2f).Then(() => _rtBag.ScaleTo(1, 0.2f));
        await routine.Seconds(0.8f);
        Hide();
    }
}

/// <summary>A box, and what somebody looks like who wears what is in it.</summary>
public sealed class ZodiacPackPreviewCell : Component
{
    [FromTemplate] private Box _tfFigure = null!;
    [FromTemplate] private Box _rtGift = null!;
    [FromTemplate] private ZodiacGiftBoxController _zodiacGiftBoxController = null!;

    private string variant = "";

    public void SetData(SkinGiftBoxData skinGiftData, string zodiacVariantName, string gender)
    {
        variant = zodiacVariantName;
        _zodiacGiftBoxController.SetData(zodiacVariantName, gender);
        // Scene pictures are left out, as the dialog shows them in _imgScene. A female figure also
        // gets a fixed body part.
        List<string> skins = [.. (skinGiftData.lsSkinId ?? []).Where(static skin => !IsScene(skin)), .. gender == nameof(GenderSkin.female) ? new[] { "f_body_003" } : []];
        // Clears the figure of an earlier call, so that two never stand in one cell.
        _tfFigure.Object.DestroyChildren();
        var figure = Assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, _tfFigure);
        figure.Get<CharacterPrefab>()!.SetData(Utilities.ConvertListToSkinCharacter(skins));
    }

    /// <summary>Whether a part is the picture behind a figure. The dialog fills its window with it.</summary>
    public static bool IsScene(string skin) => skin.StartsWith("background_", StringComparison.Ordinal);

    /// <summary>A copy of the box at the same place, for it to fly away; null when the cell doesn't show.</summary>
    public Box? GetGiftTranform(Box tfParent)
    {
        if (!Object.Active)
            return null;
        var copy = new SceneObject("Gift", tfParent.Object).Add<Image>();
        copy.Sprite = Assets.GetIcon(ZodiacGiftBoxController.GetZodiacFromVariantName(variant) + "_box");
        copy.Touch = false;
        copy.Size = new SKSize(_rtGift.Width, _rtGift.Height);
        // Set in world coordinates, because the copy hangs under another parent than the box it
        // covers.
        copy.WorldPosition = Utilities.GetWorldCenter(_rtGift);
        return copy;
    }
}
