/*
 * Runs the button that gives gems for a video, from the tap to the claim. A tap ends in a refusal,
 * in a claim without a video for holders of the card, or in a video whose callbacks lead to
 * ComeBack and RewardAds. VideoGems does the claiming and remembers the debt; its answers and new
 * daily data bring the item up to date again.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Free gems for a video, some times a day.</summary>
public sealed class WatchAdsItem : Component
{
    private const int VideosADay = 10;

    [FromTemplate] private Button btnWatchAds = null!;
    [FromTemplate] private Text txtRemain = null!;
    [FromTemplate] private SceneObject imgNotify = null!;

    [Manager] private AdsManager _adsManager = null!;
    [Manager] private VideoGems _videoGems = null!;

    /// <summary>Shows how many are left, and takes the next tap.</summary>
    public void RefreshUIVideoAds()
    {
        // Counts the videos used, not those left: with 7 remaining it reads 3/10.
        txtRemain.Value = string.Create(CultureInfo.InvariantCulture, $"{VideosADay - VideoGems.Remaining}/{VideosADay}");
        // Locked while a watched video is unpaid, since another one would be claimed against the
        // same debt.
        btnWatchAds.Interactable = !_videoGems.IsOwed;
        imgNotify.SetActive(VideoGems.Remaining > 0);
    }

    public void BtnWatchAds_OnClicked()
    {
        // Locked first, so that a second tap can't start another round. Refuse, or a refresh once
        // nothing is owed, unlocks it.
        btnWatchAds.Interactable = false;
        Playfab.PlayerService.UpdateUserOnlineLastTime();
        if (VideoGems.Remaining < 1)
        {
            Refuse("FREE_ADS_REACHED");
            return;
        }

        // whoever has the card needn't watch
        if (Screens.IsHaveActiveMonthlyCardPremium())
        {
            RewardAds(VideoGems.Placement);
            return;
        }

        TrackingService.LogEvent("reward_ad");
        if (!_adsManager.IsAdsAvailable(AdType.REWARD_VIDEO))
        {
            TrackingService.LogEvent("reward_ad_not_available");
            Refuse("ADS_NOT_AVAILABLE");
            return;
        }

        Sounds.StopBgMusic();
        _adsManager.OnVideoAdsEnded = RewardAds;
        _adsManager.OnVideoAdsHide = ComeBack;
        // False means that no video began, so no closing will be reported. ComeBack has to be
        // called by hand to bring back the music and the button.
        if (!_adsManager.ShowVideoAds(VideoGems.Placement, null))
            ComeBack();
    }

    /// <summary>Claims the gems of a video.</summary>
    public async void RewardAds(string placementName)
    {
        btnWatchAds.Interactable = false;
        await _videoGems.Claim();
        // The item can be gone by the time the answer comes. The claim itself lives in VideoGems
        // and doesn't depend on it.
        if (this.Exists())
            RefreshUIVideoAds();
    }

    protected override void OnCreate()
    {
        btnWatchAds.Clicked += BtnWatchAds_OnClicked;
        _videoGems.Answered += RefreshUIVideoAds;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        RefreshUIVideoAds();
    }

    protected override void OnDestroyed()
    {
        // Both events belong to objects other than this item, and would go on calling a destroyed
        // one if it stayed subscribed.
        _videoGems.Answered -= RefreshUIVideoAds;
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
    }

    // a new day brings new videos
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(DailyData))
            RefreshUIVideoAds();
    }

    // also from a video that was closed early
    private void ComeBack()
    {
        // Only the hide callback is dropped. The reward may arrive after the closing, and needs
        // OnVideoAdsEnded to be still in place.
        _adsManager.OnVideoAdsHide = null;
        Sounds.PlayBgMusic();
        if (this.Exists())
            RefreshUIVideoAds();
    }

    private void Refuse(string key)
    {
        Notices.Show(key);
        btnWatchAds.Interactable = true;
    }
}
