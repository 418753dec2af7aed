/*
 * Shows a banner for the monthly cards whose button logs the click, opens that part of the shop
 * and hides the popup. Banner also serves the piggy's popup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Leads to the monthly cards.</summary>
public sealed class MonthlyCardPromoPopup : PromoPopup
{
    [FromTemplate] private Image _imgBanner = null!;
    [FromTemplate] private Button _btnGoTo = null!;

    /// <summary>A banner of the player's server, or the one for everybody.</summary>
    internal static string Banner(AssetsManager assets, string prefix)
    {
        var banner = assets.GetIcon(prefix + DataManager.GetString(SaveTag.SERVER_CODE_MATCHING).ToLower(CultureInfo.InvariantCulture));
        // Getting the default picture means that there is none for this server, so "banner_piggy_"
        // becomes "banner_piggy_en".
        return banner == assets.DefaultSpr ? prefix + "en" : banner;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _imgBanner.Sprite = Banner(Assets, "banner_monthly_card_");
        _btnGoTo.Clicked += BtnGoTo_OnClicked;
    }

    private void BtnGoTo_OnClicked()
    {
        TrackingService.LogEvent(Constant.monthly_card_go_btn_clicked);
        Popups.ShowPopupShopMenu(IAPShopType.MonthlyCard);
        Hide();
    }
}
