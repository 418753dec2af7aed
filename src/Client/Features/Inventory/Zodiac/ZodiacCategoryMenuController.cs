/*
 * Puts the star signs and both collection rewards on view, leaving the drawing to a ZodiacSigns
 * built in OnCreate. A tap on a sign opens its packs in a popup of their own. Signals about bought
 * packs and used gift boxes refresh what they may have changed.
 */
namespace Duskhollow;

/// <summary>The star signs in the shop.</summary>
public sealed class ZodiacCategoryMenuController : Component
{
    private const string TAG = nameof(ZodiacCategoryMenuController);

    [FromTemplate] private ZodiacCategoryButton[] _lsCategoryBtn = null!;
    [FromTemplate] private ZodiacRewardCell _rewardFemale = null!;
    [FromTemplate] private ZodiacRewardCell _rewardMale = null!;
    [FromTemplate(Optional = true)] private Button? _btnRewardInfo;

    /// <summary>
    /// Null until OnCreate, which is why ShowSigns and the signal handlers do nothing before it.
    /// </summary>
    private ZodiacSigns? signs;

    /// <summary>Shows anew which signs the player has, and which are cheaper.</summary>
    public void ShowSigns() => signs?.SetCategoryButton();

    /// <summary>Opens the packs of a sign.</summary>
    public void OnCategoryButtonClicked(string zodiacName)
    {
        var popup = Popups.ShowPopup<ZodiacPacksMenuController>(Constant.PATH_ZODIAC_PACKS_SHOP_PREFAB, UtilityUI.LowPopupContainerTf!);
        popup.SetData(zodiacName);
    }

    protected override void OnCreate()
    {
        signs = new(TAG, _lsCategoryBtn, _rewardFemale, _rewardMale, OnCategoryButtonClicked);
        signs.SetCategoryButton();
        signs.SetRewardData();
        // The info button is optional in the template, so a layout may go without it.
        if (_btnRewardInfo is not null)
            _btnRewardInfo.Clicked += BtnRewardInfo_OnClicked;
        this.RegisterListener<BuyZodiacSuccessSignal>(OnBuyZodiacSuccessSignal);
        this.RegisterListener<UseZodiacGiftBoxSignal>(OnUseZodiacGiftBoxSignal);
    }

    /// <summary>
    /// OnDestroyed may come without OnCreate having built the signs, hence the null check.
    /// </summary>
    protected override void OnDestroyed() => signs?.Stop();

    private static void BtnRewardInfo_OnClicked() => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("ZODIAC_COLLECTION_REWARD_DESC"));

    private void OnBuyZodiacSuccessSignal(BuyZodiacSuccessSignal signal) => signs?.SetRewardData();

    /// <summary>
    /// Refreshes the sign buttons as well as the rewards, whereas a purchase refreshes the rewards
    /// alone.
    /// </summary>
    private void OnUseZodiacGiftBoxSignal(UseZodiacGiftBoxSignal signal)
    {
        signs?.SetRewardData();
        ShowSigns();
    }
}
