/*
 * Builds a chain of packs in which only the first cell is unlocked. SetData takes the unlockable
 * offer from the manager, orders its packs with SortPacks and makes a cell for each one not
 * purchased yet. When a cell reports that it was taken, UnlockOffer removes it and OpenFirst
 * unlocks the next. Events of the offer and the manager drive the remaining time and the expiry
 * until OnDestroyed detaches from them.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A chain of packs, some of them free: each opens the next.</summary>
public sealed class MultipleOffersPopup : BasePopup
{
    /// <summary>After so many free packs comes one that costs something.</summary>
    private const int FreePerPaid = 2;

    private const int MostPaid = 5;

    [FromTemplate] private Column _content = null!;
    [FromTemplate] private Pattern<OfferCellView> _offerCell = null!;
    [FromTemplate] private SceneObject _goCompleted = null!;
    [FromTemplate] private Text _txtRemainTime = null!;

    /// <summary>
    /// The cells still to be taken, in the order of the chain.
    /// </summary>
    private readonly List<OfferCellView> cells = [];
    private SpecialOfferManager? manager;
    private SpecialOfferModel? offer;

    public void SetData(SpecialOfferManager specialOfferManager)
    {
        manager = specialOfferManager;
        offer = manager.GetOffer(SpecialOfferType.UNLOCKABLE_OFFER);
        if (offer is null)
            return;
        offer.onUpdateTime += ShowTime;
        manager.onOfferExpired += OnOfferExpired;
        var daily = GlobalData.Get<DailyData>();
        // A pack with an entry in dictPurchaseCount is left out, whatever its count, so a reopened
        // chain goes on where it stopped. Without DailyData, all packs are shown.
        foreach (var pack in SortPacks(offer.LsDetail).Where(pack => daily?.dictPurchaseCount.ContainsKey(pack.uid ?? "") != true))
        {
            var cell = _offerCell.Copy(_content);
            cell.onUnlockOffer += UnlockOffer;
            cell.SetData(pack);
            cells.Add(cell);
        }

        OpenFirst();
        ShowTime(offer.RemainTime);
    }

    /// <summary>Two free packs, one for money, and so on; each kind by its numbers.</summary>
    internal static List<ItemShop> SortPacks(IEnumerable<ItemShop> packs)
    {
        var kinds = packs.OrderBy(static pack => Number(pack)).ToLookup(static pack => pack.uid!.Contains("free"));
        var chain = kinds[true].ToList();
        // Paid packs go to places 2, 5, 8 and so on, counted from 0. Four free and two paid ones
        // give free, free, paid, free, free, paid. Inserting in rising order keeps the later
        // places right, Min puts a paid pack at the end when free ones run out, and paid packs
        // after the fifth are dropped.
        foreach (var (paid, place) in kinds[false].Take(MostPaid).Select(static (pack, index) => (pack, index * (FreePerPaid + 1) + FreePerPaid)))
            chain.Insert(Math.Min(place, chain.Count), paid);
        return chain;

        // The number is the fourth part of the uid: "iap_offer1_free_3" gives 3. A uid without
        // plain digits there sorts last.
        static int Number(ItemShop pack) => int.TryParse(pack.uid!.Split('_').ElementAtOrDefault(3), NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : int.MaxValue;
    }

    protected override void OnDestroyed()
    {
        // Null if SetData never ran or found no offer. Removing a handler that was never added
        // does nothing, so the manager needs no further check.
        if (offer is not null)
            offer.onUpdateTime -= ShowTime;
        if (manager is not null)
            manager.onOfferExpired -= OnOfferExpired;
    }

    private void UnlockOffer(OfferCellView cell)
    {
        // Leaves the list before the animation, so that OpenFirst finds the next cell at once
        // while this one is still shrinking.
        cells.Remove(cell);
        cell.Box.ScaleTo(0, 0.5f).Then(() => cell.Object.Destroy());
        OpenFirst();
    }

    private void OpenFirst()
    {
        // Also true right at the opening, when every pack had been taken before.
        _goCompleted.SetActive(cells.Count == 0);
        if (cells.Count > 0)
            cells[0].HideLock();
    }

    private void ShowTime(long milliseconds) => _txtRemainTime.Value = SpecialOfferManager.TimeText(milliseconds);

    private void OnOfferExpired(string kind) =>
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize("offers_expired"), () => Hide());
}
