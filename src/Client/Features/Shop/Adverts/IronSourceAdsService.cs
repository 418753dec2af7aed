/*
 * Stands between the game's advert callbacks and the machine's adverts, whose four events it turns
 * into one callback for each kind of advert. Initialize hooks the events up, and until it has done
 * so nothing is available and showing throws. A video passes through two fields: ShowVideoAds
 * writes its placement into asked, and OnOpened moves that into video. OnRewarded and OnClosed
 * then each set one flag there, and EndVideo reports the placement once both are set. A failed
 * video clears both fields.
 */
namespace Duskhollow;

/// <summary>Tells the adverts of the machine apart by their kind, and pays for a video once, when it is both seen and closed.</summary>
public sealed class IronSourceAdsService : IAdsService
{
    private const string TAG = nameof(IronSourceAdsService);
    private const string DefaultPlacement = "Default";

    private IAdverts? adverts;
    private VideoAdsStatus? video;

    /// <summary>What the next video is for; nothing when somebody else shows it.</summary>
    private string asked = "";

    public Action<AdType, Exception>? OnShowAdsError { get; set; }

    public Action? OnBannerAdsLoaded { get; set; }

    public Action? OnVideoAdsShow { get; set; }

    public Action? OnVideoAdsHide { get; set; }

    public Action? OnVideoAdsStarted { get; set; }

    public Action<string>? OnVideoAdsEnded { get; set; }

    public Action? OnInterstitialAdsShow { get; set; }

    public Action? OnInterstitialAdsHide { get; set; }

    public void Initialize(AdSetting setting)
    {
        // An empty id leaves adverts null, so IsAdsAvailable stays false and the show methods
        // throw. A later call with an id can still set things up.
        if (setting.ISAndroidId == "")
        {
            Log.Error(TAG, "App Key null !!!!");
            return;
        }

        // every log-in comes by here
        if (adverts is not null)
            return;
        adverts = Platform.Current.Adverts;
        adverts.Opened += OnOpened;
        adverts.Rewarded += OnRewarded;
        adverts.Closed += OnClosed;
        adverts.Failed += OnFailed;
        Log.Info(TAG, "Init Ads Completed");
    }

    /// <summary>
    /// The cast goes by number, so both enums must number their kinds alike. A value outside AdType
    /// is turned down before it gets that far, and a null adverts counts as unavailable.
    /// </summary>
    public bool IsAdsAvailable(AdType type) => Enum.IsDefined(type) && adverts?.IsAvailable((AdvertKind)type) == true;

    public void ShowBannerAds(AdPlacement placement) => Show(AdType.BANNER);

    public void HideBannerAds() => adverts?.Hide(AdvertKind.Banner);

    public void ShowVideoAds(string placementName, IReadOnlyDictionary<string, string>? parameters)
    {
        // An empty name must not be stored, because OnOpened reads an empty asked as a video that
        // was started elsewhere, which would then never be reported.
        asked = placementName == "" ? DefaultPlacement : placementName;
        Show(AdType.REWARD_VIDEO);
    }

    public void ShowInterstitialAds() => Show(AdType.INTERSTITIAL);

    // adverts here need no rest
    public void UpdateApplicationStatus(bool isPaused) => Log.Info(TAG, $"paused: {isPaused}");

    /// <summary>Lets go of the adverts.</summary>
    public void Close()
    {
        // Nothing was hooked up if Initialize never got through. Clearing the field at the end
        // makes a second Close harmless and lets Initialize subscribe anew.
        if (adverts is null)
            return;
        adverts.Opened -= OnOpened;
        adverts.Rewarded -= OnRewarded;
        adverts.Closed -= OnClosed;
        adverts.Failed -= OnFailed;
        adverts = null;
    }

    private void Show(AdType type)
    {
        if (!IsAdsAvailable(type))
            throw new InvalidOperationException(AdError.NOT_AVAILABLE);
        adverts!.Show((AdvertKind)type);
    }

    private void OnOpened(AdvertKind kind)
    {
        Log.Info(TAG, $"{kind} opened");
        switch (kind)
        {
            case AdvertKind.Banner:
                OnBannerAdsLoaded?.Invoke();
                break;
            case AdvertKind.RewardedVideo:
                // ShowRewardedVideoScript shows videos on the same adverts without setting asked.
                // Such a video leaves video null, so its reward and closing pass by here
                // unreported. Emptying asked afterwards keeps this placement from sticking to the
                // next video.
                video = asked == "" ? null : new VideoAdsStatus { placementName = asked };
                asked = "";
                if (video is not null)
                    OnVideoAdsShow?.Invoke();
                break;
            case AdvertKind.Interstitial:
                OnInterstitialAdsShow?.Invoke();
                break;
        }
    }

    private void OnRewarded(AdvertKind kind)
    {
        if (video is null)
            return;
        video.isEarned = true;
        EndVideo();
    }

    private void OnClosed(AdvertKind kind)
    {
        if (kind == AdvertKind.Interstitial)
            OnInterstitialAdsHide?.Invoke();
        if (kind != AdvertKind.RewardedVideo || video is null)
            return;
        video.isClose = true;
        // Hide is told before Ended, even when the reward came first. WatchAdsItem needs that
        // order: its hide handler may free the button, which its reward handler then locks for the
        // claim.
        OnVideoAdsHide?.Invoke();
        EndVideo();
    }

    // the two may come in either order
    private void EndVideo()
    {
        if (video is not { ShouldTriggerEndedEvent: true } seen)
            return;
        // Cleared before the callback runs, so a repeated event finds no video and can't pay
        // twice, and a video started by the listener isn't wiped out.
        video = null;
        OnVideoAdsEnded?.Invoke(seen.placementName);
    }

    private void OnFailed(AdvertKind kind, string reason)
    {
        Log.Info(TAG, $"{kind} Ads Error {reason}");
        if (kind == AdvertKind.RewardedVideo)
            (video, asked) = (null, "");
        // Listeners get the fixed text as the message; the reason that the machine gave travels in
        // Data under "code".
        OnShowAdsError?.Invoke((AdType)kind, new InvalidOperationException(AdError.LOADED_FAILED) { Data = { ["code"] = reason } });
    }

    /// <summary>The video on the screen.</summary>
    private sealed class VideoAdsStatus
    {
        public bool isClose { get; set; }

        public bool isEarned { get; set; }

        public string placementName { get; init; } = "";

        public bool ShouldTriggerEndedEvent => isClose && isEarned;
    }
}
