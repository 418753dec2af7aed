/*
 * Turns the raw BagData into the flat list for the current tab. LoadDataItem picks the classes; In
 * drops things without a quantity, Lasting also those whose time is over, and Rings also those
 * that the ring table doesn't know. The entries are new objects, so a cell that lowers a quantity
 * doesn't touch the BagData record.
 */
namespace Duskhollow;

// What lies in the bag, in the order in which it is listed.
public sealed partial class BagPopup
{
    // those that run out
    private static readonly string[] timed = [BagItemType.JOIN_ROOM_EFFECT, BagItemType.INGAME_BUBBLE_CHAT, BagItemType.ATTRACTIVE_GIFT_BOX];

    private List<BagItemUiData> LoadDataItem(BagData? bagData)
    {
        if (bagData is null)
            return [];
        // Any tab but Frame and Badge gets the mixed list. There a gift box of quantity 3 becomes
        // three entries of quantity 1.
        return _currentTab switch
        {
            BagTab.Frame => [.. Lasting(bagData, BagItemType.FRAME)],
            BagTab.Badge => [.. Lasting(bagData, BagItemType.BADGE)],
            _ =>
            [
                .. In(bagData, BagItemType.FRAGMENT).Select(static item => Show(item, BagItemType.FRAGMENT, RarityOf(item.itemId["frag".Length..]))),
                .. In(bagData, BagItemType.KEY_ITEM).Select(static item => Show(item, BagItemType.KEY_ITEM)),
                .. In(bagData, BagItemType.BATTLE_PASS).Select(static item => Show(item, BagItemType.BATTLE_PASS)),

                // each box is opened for itself
                .. In(bagData, BagItemType.GIFT_BOX).SelectMany(static item => Enumerable.Range(0, item.quantity)
                    .Select(_ => new BagItemUiData { itemId = item.itemId, quantity = 1, type = BagItemType.GIFT_BOX })),
                .. timed.SelectMany(type => Lasting(bagData, type)),
                .. Rings(bagData),
            ],
        };
    }

    private static IEnumerable<BagItem> In(BagData bag, string type) => bag.GetValueOrDefault(type)?.Values.Where(static item => item.quantity > 0) ?? [];

    private static IEnumerable<BagItemUiData> Lasting(BagData bag, string type)
    {
        // Multiplied by 1000 to match the scale of expiredTime. With now at 5000, a thing ending
        // at 5000 stays, one ending at 4999 goes, and one at 0 or below has no end.
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp() * 1000;
        foreach (var item in In(bag, type).Where(item => item.expiredTime <= 0 || item.expiredTime >= now))
        {
            var shown = Show(item, type);
            shown.remainingTime = item.expiredTime;
            yield return shown;
        }
    }

    private static IEnumerable<BagItemUiData> Rings(BagData bag)
    {
        // A missing ring table counts as empty: the rings are then logged and left out.
        var rings = GlobalData.Get<Dictionary<string, CoupleRingItem>>() ?? [];
        foreach (var item in Lasting(bag, BagItemType.COUPLE_RING))
        {
            if (rings.TryGetValue(item.itemId.ToLowerInvariant(), out var ring))
            {
                item.rare = (int)ring.rarity;
                yield return item;
            }
            else
            {
                Log.Error(TAG, $"LoadDataItem: couple_ring_id={item.itemId} not found in server data");
            }
        }
    }

    private static BagItemUiData Show(BagItem item, string type, Rarity rarity = Rarity.Common) => new() { itemId = item.itemId, quantity = item.quantity, type = type, rare = (int)rarity };

    /// <summary>
    /// Gets what follows the first four characters of a fragment's id, so "fragCommon" gives
    /// Common. A word that names no rarity also ends as Common instead of failing.
    /// </summary>
    private static Rarity RarityOf(string word) => Enum.TryParse<Rarity>(word, out var rarity) ? rarity : Rarity.Common;
}
