/*
 * Shows one couple with its look on top and one of three tabs below. SetData stores the couple and
 * its gifts and opens the current tab again; a click on a tab calls Open as well. Open switches
 * the views and fills the chosen one from the stored data.
 */
namespace Duskhollow;

/// <summary>A couple: how the two look, and three tabs with their story, their rings and their gifts.</summary>
public sealed class CoupleInfoViewController : Component
{
    [FromTemplate] private CoupleSkinViewController coupleSkinViewController = null!;
    [FromTemplate] private TabButton btnDetail = null!;
    [FromTemplate] private TabButton btnItemCollection = null!;
    [FromTemplate] private TabButton btnGifterHistory = null!;
    [FromTemplate] private CoupleDetailInfoViewController coupleDetailInfoViewController = null!;
    [FromTemplate] private CoupleItemCollectionViewController coupleItemCollectionViewController = null!;
    [FromTemplate] private CoupleGifterHistoryViewController coupleGifterHistoryViewController = null!;

    /// <summary>
    /// Kept between calls of SetData, so that a reload does not throw the player back to the first
    /// tab.
    /// </summary>
    private CoupleInfoTab currentTab = CoupleInfoTab.Detail;
    private CoupleProfileData couple = new();
    private CoupleGiftCollectionData gifts = new();

    private enum CoupleInfoTab
    {
        Detail = 0,
        ItemCollection = 1,
        GifterHistory = 2,
    }

    /// <summary>Shows a couple; the tab that was chosen last stays.</summary>
    public void SetData(CoupleProfileData coupleProfileData, CoupleGiftCollectionData? coupleGiftCollectionData)
    {
        (couple, gifts) = (coupleProfileData, coupleGiftCollectionData ?? new());
        coupleSkinViewController.SetData(couple);
        Open(currentTab);
    }

    protected override void OnCreate()
    {
        // The callbacks leave their argument aside and name their tab themselves, so each button
        // has to be paired with the right one here.
        btnDetail.SetData(nameof(CoupleInfoTab.Detail), Utilities.GetLocalize("DETAIL"), false, _ => Open(CoupleInfoTab.Detail));
        btnItemCollection.SetData(nameof(CoupleInfoTab.ItemCollection), Utilities.GetLocalize("ITEM_COLLECTION"), false, _ => Open(CoupleInfoTab.ItemCollection));
        btnGifterHistory.SetData(nameof(CoupleInfoTab.GifterHistory), Utilities.GetLocalize("GIFTER_HISTORY"), false, _ => Open(CoupleInfoTab.GifterHistory));
    }

    private void Open(CoupleInfoTab tab)
    {
        // The chosen view alone is filled; the others get their data when they are opened. That is
        // why couple and gifts are kept in fields, and why a tab opened later shows what the last
        // SetData brought.
        currentTab = tab;
        coupleDetailInfoViewController.Object.SetActive(tab == CoupleInfoTab.Detail);
        coupleItemCollectionViewController.Object.SetActive(tab == CoupleInfoTab.ItemCollection);
        coupleGifterHistoryViewController.Object.SetActive(tab == CoupleInfoTab.GifterHistory);
        switch (tab)
        {
            case CoupleInfoTab.Detail: coupleDetailInfoViewController.SetData(couple); break;
            case CoupleInfoTab.ItemCollection: coupleItemCollectionViewController.SetData(couple); break;
            default: coupleGifterHistoryViewController.SetData(couple, gifts); break;
        }
    }
}
