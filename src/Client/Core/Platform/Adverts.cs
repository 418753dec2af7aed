namespace Duskhollow;

/// <summary>The kinds of adverts.</summary>
public enum AdvertKind
{
    Banner,
    RewardedVideo,
    Interstitial,
}

/// <summary>A service that shows adverts over the game.</summary>
public interface IAdverts
{
    event Action<AdvertKind>? Opened;

    /// <summary>The player has seen enough to be paid.</summary>
    event Action<AdvertKind>? Rewarded;

    event Action<AdvertKind>? Closed;

    event Action<AdvertKind, string>? Failed;

    bool IsAvailable(AdvertKind kind);

    void Show(AdvertKind kind);

    /// <summary>Takes a banner away.</summary>
    void Hide(AdvertKind kind);
}

/// <summary>Adverts of this machine: nobody pays for them, so the game brings its own.</summary>
public sealed class LocalAdverts : IAdverts
{
    public event Action<AdvertKind>? Opened;

    public event Action<AdvertKind>? Rewarded;

    public event Action<AdvertKind>? Closed;

    public event Action<AdvertKind, string>? Failed;

    /// <summary>Shows a test advert and tells whether it was seen to its end. Without it, none is available.</summary>
    public Func<AdvertKind, Task<bool>>? Stage { get; set; }

    /// <summary>Whether the reward is told after the closing, as some services do.</summary>
    public bool RewardsLate { get; set; }

    public bool IsAvailable(AdvertKind kind) => Stage is not null && kind != AdvertKind.Banner;

    // there are no banners
    public void Hide(AdvertKind kind)
    {
    }

    public async void Show(AdvertKind kind)
    {
        if (Stage is null)
        {
            Failed?.Invoke(kind, "not_available");
            return;
        }

        Opened?.Invoke(kind);
        var seen = await Stage(kind);
        if (seen && !RewardsLate)
            Rewarded?.Invoke(kind);
        Closed?.Invoke(kind);
        if (seen && RewardsLate)
            Rewarded?.Invoke(kind);
    }
}
