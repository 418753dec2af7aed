namespace Duskhollow;

/// <summary>Shows videos that pay their viewer, for everybody who has something to give for one.</summary>
public sealed class ShowRewardedVideoScript : Component
{
    private Action? OnRewardAdsSuccessful;

    public void Init()
    {
        var adverts = Platform.Current.Adverts;
        adverts.Rewarded += OnRewarded;
        adverts.Closed += OnClosed;
        adverts.Failed += OnFailed;
    }

    /// <summary>Shows a video, and pays whoever has watched it to its end. Without a video nothing happens.</summary>
    public void ShowRewardedVideoButtonClicked(Action onSuccess)
    {
        if (!Platform.Current.Adverts.IsAvailable(AdvertKind.RewardedVideo))
            return;
        Sounds.StopBgMusic();
        OnRewardAdsSuccessful = onSuccess;
        Platform.Current.Adverts.Show(AdvertKind.RewardedVideo);
    }

    protected override void OnDestroyed()
    {
        var adverts = Platform.Current.Adverts;
        adverts.Rewarded -= OnRewarded;
        adverts.Closed -= OnClosed;
        adverts.Failed -= OnFailed;
    }

    private void OnRewarded(AdvertKind kind)
    {
        var pay = OnRewardAdsSuccessful;
        OnRewardAdsSuccessful = null;
        pay?.Invoke();
    }

    private void OnClosed(AdvertKind kind)
    {
        if (kind != AdvertKind.RewardedVideo)
            return;
        Sounds.PlayBgMusic();

        // the reward may be told a moment after the closing, but never for another video
        var unpaid = OnRewardAdsSuccessful;
        Game.Current.Main.Post(() =>
        {
            if (OnRewardAdsSuccessful == unpaid)
                OnRewardAdsSuccessful = null;
        });
    }

    private void OnFailed(AdvertKind kind, string reason) => OnRewardAdsSuccessful = null;
}
