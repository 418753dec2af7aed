using System.Globalization;

namespace Duskhollow;

/// <summary>The gems for a watched video. They are owed until the service has answered, also when the line or the window closes before.</summary>
public sealed class VideoGems : Component
{
    public const string Placement = "HomeFreeGem";

    private const float SecondsBetween = 3;

    private bool isClaiming;

    /// <summary>Told when there was an answer.</summary>
    public event Action? Answered;

    /// <summary>How many videos are left today.</summary>
    public static int Remaining => GlobalData.Get<DailyData>()?.gemRewardAdsRemain ?? 0;

    /// <summary>Whether a video was watched that isn't paid yet.</summary>
    public bool IsOwed => DataManager.GetString(SaveTag.OwedVideo) == Debt;

    // who has watched, and how many were left: once the service counts one less, it has paid
    private string Debt => string.Create(CultureInfo.InvariantCulture, $"{Admin.playerData.playerId} {Remaining}");

    /// <summary>Claims the gems of a video that was seen to its end.</summary>
    public async Task Claim()
    {
        DataManager.SetString(SaveTag.OwedVideo, Debt);
        if (!await Ask())
            Notices.Show("VIDEO_PAID_LATER", 4);
    }

    protected override void OnCreate() => Repeat(Remind, SecondsBetween, SecondsBetween);

    private async void Remind()
    {
        if (isClaiming || DataManager.GetString(SaveTag.OwedVideo) == "" || GlobalData.Get<DailyData>() is null || !Screens.IsInMenu())
            return;
        if (IsOwed)
            await Ask();
        else
            DataManager.SetString(SaveTag.OwedVideo, "");
    }

    // false without an answer
    private async Task<bool> Ask()
    {
        if (isClaiming)
            return false;
        isClaiming = true;
        var isSilent = false;
        var reward = await Playfab.PlayerService.WatchAds("dkv", Placement, true, () => isSilent = true);
        isClaiming = false;
        if (isSilent)
            return false;
        DataManager.SetString(SaveTag.OwedVideo, "");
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

        Answered?.Invoke();
        return true;
    }
}
