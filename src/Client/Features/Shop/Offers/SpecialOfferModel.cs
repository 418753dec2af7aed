namespace Duskhollow;

/// <summary>The two kinds of offers that are made to one player only.</summary>
public static class SpecialOfferType
{
    public const string SINGLE_OFFER = "single_offer";
    public const string UNLOCKABLE_OFFER = "unlockable_offer";
}

/// <summary>An offer that is open now.</summary>
public sealed class SpecialOfferModel(OfferData offer, long remainTime, List<ItemShop> packs)
{
    private long remainTime = remainTime;

    /// <summary>Tells the rest of the time in milliseconds, each second.</summary>
    public event Action<long>? onUpdateTime;

    public string OfferId => offer.offerId ?? "";

    public long ExpiredTime => offer.expiredTime;

    /// <summary>Milliseconds.</summary>
    public long RemainTime
    {
        get => remainTime;
        internal set
        {
            remainTime = value;
            onUpdateTime?.Invoke(value);
        }
    }

    public IReadOnlyList<ItemShop> LsDetail => packs;
}
