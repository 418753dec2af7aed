/*
 * Shows one monthly card and lets the player buy it, claim its gems or read about it. SetData
 * fills the cell from a pack and a card record, which must describe the same card, and picks the
 * buy or the claim button by whether the card is bought. Buying goes through the pack dialog and
 * claiming through the service; both end in the caller's callback, which is where fresh data has
 * to come from, as the cell doesn't change its own record. Discount events redraw only the price.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A card that pays gems at once, and then every day for a month.</summary>
public sealed class MonthlyCardCell : Component
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtStatus = null!;
    [FromTemplate] private Text _txtPurchaseGem = null!;
    [FromTemplate] private Text _txtVipPoint = null!;
    [FromTemplate] private Text _txtDailyGem = null!;
    [FromTemplate] private Text _txtTotalGem = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Text _txtClaim = null!;
    [FromTemplate] private SceneObject _goClaimNotice = null!;
    [FromTemplate] private SceneObject _goSale = null!;
    [FromTemplate] private Text _txtSale = null!;
    [FromTemplate] private Text _txtRegularPrice = null!;
    [FromTemplate] private SKColor _colorActive;
    [FromTemplate] private SKColor _colorInactive;

    /// <summary>
    /// Empty records stand here until SetData, because a discount event can reach the cell as soon
    /// as it is created, and SetPrice reads the card.
    /// </summary>
    private ItemShop item = new();
    private MonthlyCardData card = new();
    private Action? cbBuySuccess;
    /// <summary>
    /// Result of the latest SetPrice, handed to the pack dialog so that the purchase uses the same
    /// discount as the price on display.
    /// </summary>
    private string discountProductId = "";

    /// <summary>
    /// True when no day is waiting or today's claim is done; 3 waiting days with IsClaim set still
    /// count as nothing.
    /// </summary>
    private bool HasNothingToClaim => card.Days_Not_Claim < 1 || card.IsClaim;

    public void SetData(ItemShop item, MonthlyCardData cardData, Action? cbBuySuccess)
    {
        (this.item, card, this.cbBuySuccess) = (item, cardData, cbBuySuccess);
        _btnBuy.Object.SetActive(!card.IsPurchase);
        _btnClaim.Object.SetActive(card.IsPurchase);
        SetButtonClaim();
        if (!string.IsNullOrEmpty(item.des))
            _txtTitle.Value = Utilities.GetLocalize(item.des);
        _txtPurchaseGem.Value = Number(item.gem);
        _txtVipPoint.Value = Number(item.vipPoint);
        _txtDailyGem.Value = Number(item.dailyGemAmount);
        // The gems paid at once plus those of the whole term: 300 at once and 100 a day for 30
        // days give 3,300.
        _txtTotalGem.Value = Number(item.gem + item.dailyGemAmount * item.dailyGemDuration);
        SetCardStatus(card.IsPurchase);
    }

    public void BuyMonthlyCard()
    {
        Utilities.FxButtonPress(Sounds, _btnBuy, false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        BuyIAPPackPopup.Open(item, OnBuySuccess, discountPack: discountProductId);
    }

    public async void BtnClaim_Onclicked()
    {
        // Checked again here because the method is public and can be reached without the button,
        // which is disabled in this state.
        if (HasNothingToClaim)
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("claimed"));
            return;
        }

        // On an error the method stops before the callback, so the card stays claimable and can be
        // tried again.
        var response = await Waiting.For(Playfab.ApiService.ClaimMonthlyCard(card.ItemId));
        if (response.HasError)
            return;
        cbBuySuccess?.Invoke();
        var rewards = new Dictionary<string, int>();
        // A missing reward or a quantity of zero adds nothing, and the popup then opens with an
        // empty list.
        if (response.result?.data?.RewardData is { quantity: > 0 } reward)
            rewards[reward.itemId.Trim()] = reward.quantity;
        var popup = Assets.LoadSceneObject(Constant.PATH_REWARDS_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<RewardsPopup>()!.SetDataCurrency(rewards, "");
    }

    public void BtnInfo_OnClicked() => Popups.ShowPopupGenericInfo(Utilities.GetLocalize(card.ItemId + "_desc"));

    protected override void OnCreate()
    {
        _btnBuy.Clicked += BuyMonthlyCard;
        _btnClaim.Clicked += BtnClaim_Onclicked;
        _btnInfo.Clicked += BtnInfo_OnClicked;
        Admin.OnDiscountEventUpdate += OnDiscountEventUpdate;
    }

    protected override void OnDestroyed() => Admin.OnDiscountEventUpdate -= OnDiscountEventUpdate;

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>
    /// The flag isn't needed: the price is looked up anew whether the event starts or ends.
    /// </summary>
    private void OnDiscountEventUpdate(bool isOn) => SetPrice();

    private void SetButtonClaim()
    {
        _btnClaim.Interactable = !HasNothingToClaim;
        _goClaimNotice.SetActive(!HasNothingToClaim);
        _txtClaim.Value = HasNothingToClaim ? Utilities.GetLocalize("claimed") : Utilities.GetLocalizeParameter(Utilities.GetLocalize("claim_by_day"), Number(card.Days_Not_Claim));
    }

    private void SetCardStatus(bool isActive)
    {
        SetPrice();
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
        // A bought card whose time has run out shows as inactive. Expiry at exactly the present
        // second counts as run out too.
        isActive &= card.ExpiredTime > now;
        _txtStatus.Color = isActive ? _colorActive : _colorInactive;

        // a new day is read in its first second, when the midnight before it isn't a second ago yet
        _txtStatus.Value = isActive
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("count_down_expire_day"), Number(Utilities.GetTotalDayByTimeStamp(card.ExpiredTime - 1)))
            : Utilities.GetLocalize("inactive");
    }

    private void SetPrice()
    {
        discountProductId = ShopPrices.Show(card.ItemId, _txtPrice, _txtRegularPrice, _goSale, _txtSale);
        if (!card.IsPurchase)
            return;
        // Has to follow the price lookup, which is handed these same objects. A bought card shows
        // neither sale nor regular price, also when a discount event comes later.
        _goSale.SetActive(false);
        _txtRegularPrice.Object.SetActive(false);
    }

    private void OnBuySuccess()
    {
        Log.Info(nameof(MonthlyCardCell), "Buy success cb for " + card.ItemId);
        cbBuySuccess?.Invoke();
    }
}
