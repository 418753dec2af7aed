/*
 * Shows a couple's blessing points and passes its gifts on to the general gift history view.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The blessings of a couple, and who has given them.</summary>
public sealed class CoupleGifterHistoryViewController : Component
{
    [FromTemplate] private Text txtBlessingPoint = null!;
    [FromTemplate] private GifterHistoryViewController gifterHistoryViewController = null!;

    public void SetData(CoupleProfileData couple, CoupleGiftCollectionData gifts)
    {
        txtBlessingPoint.Value = couple.blessingPoint.ToString("N0", CultureInfo.CurrentCulture);
        // That view takes a player's collection, so the couple's id stands in the place of the
        // player's.
        gifterHistoryViewController.SetData(
            new PlayerAttractiveGiftCollection { playerId = couple.coupleId, lsGift = gifts.lsGift, lsLatestGifter = gifts.lsLatestGifter });
    }
}
