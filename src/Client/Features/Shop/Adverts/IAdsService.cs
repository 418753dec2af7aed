namespace Duskhollow;

public enum AdType
{
    BANNER = 0,
    REWARD_VIDEO = 1,
    INTERSTITIAL = 2,
}

/// <summary>Where a banner stands.</summary>
public enum AdPlacement
{
    NONE = 0,
    TOP = 1,
    BOTTOM = 2,
    FULLSCREEN = 3,
}

/// <summary>Why an advert doesn't show; listeners get it as the message of an exception.</summary>
public static class AdError
{
    public const string NOT_AVAILABLE = "not_available";
    public const string UNKNOWN = "unknown";
    public const string NOT_SUPPORTED = "unsupported";
    public const string LOADED_FAILED = "loaded_failed";
}

/// <summary>Shows adverts, and tells what became of them.</summary>
public interface IAdsService
{
    Action<AdType, Exception>? OnShowAdsError { get; set; }

    Action? OnBannerAdsLoaded { get; set; }

    Action? OnVideoAdsShow { get; set; }

    Action? OnVideoAdsHide { get; set; }

    Action? OnVideoAdsStarted { get; set; }

    /// <summary>The player has earned the reward of a placement, and the video is closed.</summary>
    Action<string>? OnVideoAdsEnded { get; set; }

    Action? OnInterstitialAdsShow { get; set; }

    Action? OnInterstitialAdsHide { get; set; }

    void Initialize(AdSetting setting);

    bool IsAdsAvailable(AdType type);

    void ShowBannerAds(AdPlacement placement);

    void HideBannerAds();

    /// <summary>Shows a video that pays its viewer.</summary>
    /// <exception cref="InvalidOperationException">There is none.</exception>
    void ShowVideoAds(string placementName, IReadOnlyDictionary<string, string>? parameters);

    /// <summary>Shows an advert between two screens.</summary>
    /// <exception cref="InvalidOperationException">There is none.</exception>
    void ShowInterstitialAds();

    void UpdateApplicationStatus(bool isPaused);
}
