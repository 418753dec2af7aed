using System.Globalization;

namespace Duskhollow;

/// <summary>Free gems for a video, some times a day.</summary>
public sealed class WatchAdsItem : Component
{
    private const int VideosADay = 10;
    private const string Placement = "HomeFreeGem";

    [FromTemplate] private Button btnWatchAds = null!;
    [FromTemplate] private Text txtRemain = null!;
    [FromTemplate] private SceneObject imgNotify = null!;

    [Manager] private PlayfabManager _playfabManager = null!;
    [Manager] private AdsManager _adsManager = null!;
    [Manager] private SoundManager _soundManager = null!;

    private static int Remaining => GlobalData.Get<DailyData>()?.gemRewardAdsRemain ?? 0;

    /// <summary>From which level on there are such videos; 0 for now.</summary>
    public int OpensAt
    {
        get;
        set
        {
            field = value;
            RefreshUIVideoAds();
        }
    }

    /// <summary>Shows how many are left, and takes the next tap.</summary>
    public void RefreshUIVideoAds()
    {
        if (OpensAt > 0)
        {
            txtRemain.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("MODE_FROM_LEVEL"), $"{OpensAt}");
            btnWatchAds.Interactable = false;
            imgNotify.SetActive(false);
            return;
        }

        txtRemain.Value = string.Create(CultureInfo.InvariantCulture, $"{VideosADay - Remaining}/{VideosADay}");
        btnWatchAds.Interactable = true;
        imgNotify.SetActive(Remaining > 0);
    }

    public void BtnWatchAds_OnClicked()
    {
        btnWatchAds.Interactable = false;
        _playfabManager.PlayerService.UpdateUserOnlineLastTime();
        if (Remaining < 1)
        {
            Refuse("FREE_ADS_REACHED");
            return;
        }

        // whoever has the card needn't watch
        if (GameInstaller.Instance.GetManager<GameManager>().IsHaveActiveMonthlyCardPremium())
        {
            RewardAds(Placement);
            return;
        }

        TrackingService.LogEvent("reward_ad");
        if (!_adsManager.IsAdsAvailable(AdType.REWARD_VIDEO))
        {
            TrackingService.LogEvent("reward_ad_not_available");
            Refuse("ADS_NOT_AVAILABLE");
            return;
        }

        _soundManager.StopBgMusic();
        _adsManager.OnVideoAdsEnded = RewardAds;
        _adsManager.OnVideoAdsHide = ComeBack;
        if (!_adsManager.ShowVideoAds(Placement, null))
            ComeBack();
    }

    /// <summary>Claims the gems of a video.</summary>
    public async void RewardAds(string placementName)
    {
        btnWatchAds.Interactable = false;
        var reward = await _playfabManager.PlayerService.WatchAds("dkv", Placement, true);
        if (reward is not null && GlobalData.Get<DailyData>() is { } daily)
        {
            daily.gemRewardAdsRemain--;
            GlobalData.Set(daily);
            TrackingService.LogEvent("reward_ad_success");
            Notices.Show($"{Utilities.GetLocalize("gems")}: +{reward.Gem}");
        }
        else if (reward is null)
        {
            Notices.Show("VIEW_VIDEO_ADS_FAILED");
            TrackingService.LogEvent("reward_ad_failed_to_confirm");
        }

        if (this.Exists())
            RefreshUIVideoAds();
    }

    protected override void OnCreate()
    {
        btnWatchAds.Clicked += BtnWatchAds_OnClicked;
        RefreshUIVideoAds();
    }

    // also from a video that was closed early
    private void ComeBack()
    {
        _adsManager.OnVideoAdsHide = null;
        _soundManager.PlayBgMusic();
        if (this.Exists())
            RefreshUIVideoAds();
    }

    private void Refuse(string key)
    {
        Notices.Show(key);
        btnWatchAds.Interactable = true;
    }
}
