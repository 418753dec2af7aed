/*
 * Holds one banner of the home carousel and sends the player on when its button is pressed.
 * BannerManager calls Init with the banner's data and later sets the icon when its picture
 * arrives. GoToPopup then chooses a view, popup or outside link by the banner's type, with Content
 * refining the choice for some types.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One picture of the carousel at home, and the way to which it leads.</summary>
public sealed class BannerItem : Component
{
    private const string TAG = nameof(BannerItem);

    [FromTemplate] private Text txtName = null!;
    [FromTemplate] private Button btnGoto = null!;

    [FromTemplate] public Image icon { get; private set; } = null!;

    /// <summary>
    /// Null until Init has run; a press before that only logs an error.
    /// </summary>
    public BannerEvent? bannerEvent { get; private set; }

    public void Init(BannerEvent banner)
    {
        bannerEvent = banner;
        txtName.Value = banner.Name ?? "";
    }

    /// <summary>Does what the banner is for.</summary>
    public void GoToPopup()
    {
        if (bannerEvent is null)
        {
            Log.Error(TAG, "BannerEventDataNull");
            return;
        }

        var content = bannerEvent.Content ?? "";
        // Cases are tried from the top, so a guarded one has to stand before the general one of
        // its type. When a guard fails and no later case fits, as for Event while the old event is
        // closed, the default just logs it.
        switch (bannerEvent.TypeEvent)
        {
            case BannerTypeEvent.Vip:
                GoTo.View(PopupHomeType.Vip);
                TrackingService.LogEvent("xViewVIPInfo");
                break;
            case BannerTypeEvent.Iap:
                // Content that doesn't parse as a shop type, empty text included, opens the
                // monthly cards.
                var type = Enum.TryParse<IAPShopType>(content, out var shop) ? shop : IAPShopType.MonthlyCard;
                Popups.ShowPopupShopMenu(type);
                break;
            case BannerTypeEvent.Link:
                OutsideLink.Open(content);
                break;
            // Empty content leads to the zodiac shop; with any text the next case opens the zodiac
            // popup.
            case BannerTypeEvent.Zodiac when content == "":
                Popups.ShowPopup<BasePopup>(Constant.PATH_ZODIAC_SHOP_PREFAB, UtilityUI.LowPopupContainerTf!);
                break;
            case BannerTypeEvent.Zodiac:
                Popups.ShowZodiacPopup();
                break;
            case BannerTypeEvent.Game:
                OutsideLink.Open(content);
                TrackingService.LogEvent("xOpenOtherGame");
                break;
            case BannerTypeEvent.Facebook:
                GoToFaceBook(bannerEvent.Data ?? []);
                break;
            case BannerTypeEvent.Event when Utilities.IsOpenOldEvent():
                Popups.ShowZodiacPopup();
                break;
            case BannerTypeEvent.News:
                GoTo.View(PopupHomeType.News);
                break;
            // Has to come before the other BannerEvent case, which would send these banners to the
            // resale view while the old event is open. Content "2" opens page 2, and text that is
            // no number opens the calendar as page 0.
            case BannerTypeEvent.BannerEvent when bannerEvent.Name?.Contains("Winter2022") == true:
                EventMenuNoel2022Controller.Open(int.TryParse(content, CultureInfo.InvariantCulture, out var page) ? page : 0);
                break;
            case BannerTypeEvent.BannerEvent when Utilities.IsOpenOldEvent():
                GoTo.View(PopupHomeType.EventResale);
                break;
            default:
                Log.Info(TAG, $"nothing to do for {bannerEvent.TypeEvent}");
                break;
        }
    }

    protected override void OnFirstFrame() => btnGoto.Clicked += GoToPopup;

    private static void GoToFaceBook(Dictionary<string, string> pages)
    {
        // The page for the current server code comes first, and the "GB" one stands in when there
        // is none.
        OutsideLink.Open(pages.GetValueOrDefault(DataAdmin.ServerCode) ?? pages.GetValueOrDefault("GB"));
        TrackingService.LogEvent("xJoinGroupFbClicked");
    }
}
