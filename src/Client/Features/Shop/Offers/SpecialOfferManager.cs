/*
 * Picks the open personal offers from the daily data when it is created, at most one of each kind,
 * and ties them to their packs. A repeating CountDown then shortens the time left, and each offer
 * tells its own listeners. Running out and a purchase through BuySingleOffer both go through End,
 * which removes the offer and raises onOfferExpired. Times are in milliseconds, except for the
 * server time, which is in seconds.
 */
namespace Duskhollow;

/// <summary>Keeps the offers that the service makes to this player alone, and counts them down.</summary>
public sealed class SpecialOfferManager : Component
{
    private const long MillisecondsPerHour = 3_600_000;

    /// <summary>The open offers by their kind.</summary>
    public Dictionary<string, SpecialOfferModel> DictOffer { get; } = [];

    /// <summary>An offer has ended, or was bought; with its kind.</summary>
    public event Action<string>? onOfferExpired;

    public SpecialOfferModel? GetOffer(string kind) => DictOffer.GetValueOrDefault(kind);

    /// <summary>Milliseconds until an offer ends; -1 when there is none.</summary>
    public long GetRemainTime(string kind) => GetOffer(kind)?.RemainTime ?? -1;

    public void RegisterUpdateTimeEvent(string kind, Action<long> callback)
    {
        // Without an open offer of this kind nothing is registered, and a later offer won't pick
        // the callback up.
        if (GetOffer(kind) is { } offer)
            offer.onUpdateTime += callback;
    }

    public void UnregisterUpdateTimeEvent(string kind, Action<long> callback)
    {
        if (GetOffer(kind) is { } offer)
            offer.onUpdateTime -= callback;
    }

    public void BuySingleOffer(ItemShop item, Action? cbOnSuccess)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        BuyIAPPackPopup.Open(item, () =>
        {
            // Runs before End, so the callback can still look the offer up.
            cbOnSuccess?.Invoke();
            End(SpecialOfferType.SINGLE_OFFER);
        });
    }

    /// <summary>The things in a pack, in the order in which offers list them.</summary>
    internal static List<RewardData> RewardsOf(ItemShop pack) =>
    [
        .. new[]
        {
            (Currency.GEM, pack.gem), (Currency.GOLD, pack.gold), (Currency.FRAG_EPIC, pack.fragEpic), (Currency.FRAG_RARE, pack.fragRare), (Currency.FRAG_COMMON, pack.fragCommon),
        }.Where(static part => part.Item2 > 0).Select(static part => new RewardData { icon = part.Item1, quantity = part.Item2 }),
    ];

    /// <summary>Notes that a pack was bought, until the service says so itself.</summary>
    internal static void NotePurchase(ItemShop pack)
    {
        if (GlobalData.Get<DailyData>() is { } daily)
            daily.dictPurchaseCount[pack.uid ?? ""] = daily.estimatedServerTime * 1000;
    }

    /// <summary>
    /// Cuts to whole seconds: 59,999 becomes 59.
    /// </summary>
    internal static string TimeText(long milliseconds) => Utilities.EndsIn(milliseconds / 1000);

    protected override void OnCreate()
    {
        // Without offers the countdown isn't started at all.
        if (GlobalData.Get<DailyData>() is not { offerData: { } offers } daily)
            return;
        var packs = GlobalData.Get<ShopIAP>()?.lsShopPack ?? [];
        var duration = GlobalData.Get<SpeicalOfferSetting>()?.singleOfferSetting?.durationTime ?? 0;
        foreach (var offer in offers.Values)
        {
            // An offer that ends at 5,000,000 with the server at 4,990 has 10,000 left, which is
            // ten seconds.
            var remain = offer.expiredTime - daily.estimatedServerTime * 1000;
            if (remain < 1 || offer.offerId is not { } id)
                continue;
            if (id.Contains("unlock"))
            {
                // The second part of the id names the chain: "unlock_a_1" gives "a". An id without
                // "_" is used whole.
                var chain = id.Split('_').ElementAtOrDefault(1) ?? id;
                DictOffer[SpecialOfferType.UNLOCKABLE_OFFER] = new(offer, remain, packs.FindAll(pack => pack.uid!.Contains(chain)));
            }
            else if (packs.FindLast(pack => pack.uid == id) is { } pack
                && !(daily.dictPurchaseCount.TryGetValue(id, out var bought) && offer.expiredTime - bought <= duration * MillisecondsPerHour))
            {
                // Reached unless the pack was bought within the offer's own hours. With a duration
                // of 24, a purchase 10 hours before the end closes the offer, while one 30 hours
                // before belongs to an earlier round and doesn't count.
                DictOffer[SpecialOfferType.SINGLE_OFFER] = new(offer, remain, [pack]);
            }
        }

        Repeat(CountDown, 0, 1);
    }

    protected override void OnDestroyed()
    {
        onOfferExpired = null;
        DictOffer.Clear();
    }

    private void CountDown()
    {
        // Goes through a copy, because End takes entries out of the dictionary on the way.
        foreach (var (kind, offer) in DictOffer.ToArray())
        {
            // Setting it also calls the listeners, so they hear the last value, which can be below
            // zero, before the offer ends.
            offer.RemainTime -= 1000;
            if (offer.RemainTime <= 0)
                End(kind);
        }
    }

    private void End(string kind)
    {
        // Removed before the event, so a listener that asks for this kind no longer finds the
        // ended offer.
        DictOffer.Remove(kind);
        onOfferExpired?.Invoke(kind);
    }
}
