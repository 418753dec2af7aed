namespace Duskhollow;

/// <summary>Shows videos that pay their viewer.</summary>
public sealed class ShowRewardedVideoScript : Component
{
    private Action? reward;

    public void Init()
    {
        Platform.Current.Adverts.Rewarded += OnRewarded;
        Platform.Current.Adverts.Failed += (_, _) => reward = null;
    }

    /// <summary>Shows a video, and pays whoever has watched it to its end. Without a video nothing happens.</summary>
    public void ShowRewardedVideoButtonClicked(Action reward)
    {
        if (!Platform.Current.Adverts.IsAvailable(AdvertKind.RewardedVideo))
            return;
        this.reward = reward;
        Platform.Current.Adverts.Show(AdvertKind.RewardedVideo);
    }

    private void OnRewarded(AdvertKind kind)
    {
        var pay = reward;
        reward = null;
        pay?.Invoke();
    }
}
