namespace Duskhollow;

/// <summary>The way to adverts. A screen that shows one sets the callbacks that it needs, and clears them afterwards.</summary>
public sealed class AdsManager : Component
{
    private const string TAG = "AdsManagerTag";

    private IronSourceAdsService? service;

    public Action<AdType, Exception>? OnShowAdsError { get; set; }

    public Action? OnBannerAdsLoaded { get; set; }

    public Action? OnVideoAdsShow { get; set; }

    public Action? OnVideoAdsHide { get; set; }

    public Action? OnVideoAdsStarted { get; set; }

    /// <summary>A video was seen to its end; with its placement.</summary>
    public Action<string>? OnVideoAdsEnded { get; set; }

    public Action? OnInterstitialAdsShow { get; set; }

    public Action? OnInterstitialAdsHide { get; set; }

    /// <summary>Tells the adverts' service who plays.</summary>
    public void Initialized(string userId, AdSetting setting)
    {
        setting.userId = userId;
        if (service is null)
        {
            service = new IronSourceAdsService
            {
                OnShowAdsError = (type, error) => OnShowAdsError?.Invoke(type, error),
                OnBannerAdsLoaded = () => OnBannerAdsLoaded?.Invoke(),
                OnVideoAdsShow = () => OnVideoAdsShow?.Invoke(),
                OnVideoAdsHide = () => OnVideoAdsHide?.Invoke(),
                OnVideoAdsStarted = () => OnVideoAdsStarted?.Invoke(),
                OnVideoAdsEnded = placement => OnVideoAdsEnded?.Invoke(placement),
                OnInterstitialAdsShow = () => OnInterstitialAdsShow?.Invoke(),
                OnInterstitialAdsHide = () => OnInterstitialAdsHide?.Invoke(),
            };
        }

        service.Initialize(setting);
    }

    public bool IsAdsAvailable(AdType type) => service?.IsAdsAvailable(type) == true;

    /// <summary>Shows a video that pays its viewer. Without one the player is told so.</summary>
    public bool ShowVideoAds(string placementName, IReadOnlyDictionary<string, string>? parameters)
    {
        if (service is null)
            return false;
        try
        {
            service.ShowVideoAds(placementName, parameters);
            return true;
        }
        catch (InvalidOperationException)
        {
            Notices.Show("ads_not_available");
            return false;
        }
    }

    /// <summary>Shows an advert between two screens. <see cref="OnInterstitialAdsHide"/> or <see cref="OnShowAdsError"/> tells when to go on.</summary>
    public void ShowInterstitialAds() => Try(AdType.INTERSTITIAL, static service => service.ShowInterstitialAds());

    public void ShowBannerAds(AdPlacement placement)
    {
        if (Admin.clientSettingSystemData.setting.isAllowShowBannerAds)
            Try(AdType.BANNER, service => service.ShowBannerAds(placement));
    }

    public void HideBannerAds() => service?.HideBannerAds();

    /// <summary>For developers: what comes after an advert, without one.</summary>
    public void TestInterstitialAds(bool isError)
    {
        if (service is not null)
            Later(() =>
            {
                if (isError)
                    OnShowAdsError?.Invoke(AdType.INTERSTITIAL, new InvalidOperationException("Editor test"));
                else
                    OnInterstitialAdsHide?.Invoke();
            }, 3);
    }

    protected override void OnCreate() => TestAdvert.Install(Platform.Current.Adverts);

    protected override void OnAppPause(bool isPaused) => service?.UpdateApplicationStatus(isPaused);

    protected override void OnDestroyed() => service?.Close();

    private void Try(AdType type, Action<IAdsService> show)
    {
        if (service is null)
            return;
        try
        {
            show(service);
        }
        catch (InvalidOperationException error)
        {
            Log.Info(TAG, $"Show {type} failed\n{error.Message}");
            OnShowAdsError?.Invoke(type, error);
        }
    }
}
