/*
 * Lists the weekly badge rewards, one copied row for each, and marks the highest one the clan has
 * reached. SetData picks that reward, and the row's view only displays what it is given.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Which badge a clan earns for how much activity in a week.</summary>
public sealed class ClanBadgeRewardInfoPopup : BasePopup
{
    [FromTemplate] private Box tfClanChestReward = null!;
    [FromTemplate] private Pattern<ClanBadgeRewardInfoView> _rewardView = null!;

    public void SetData(IReadOnlyList<ClanBadgeWeeklyRewardSetting> rewards, int currentWeeklyActivePoint)
    {
        // Takes the last reward within reach, so the list must run from low to high: with 100, 500
        // and 1000 required, 600 points mark 500. Below the first requirement the result is null
        // and no row is marked.
        var highest = rewards.LastOrDefault(reward => reward.actionPointRequired <= currentWeeklyActivePoint);
        foreach (var reward in rewards)
            _rewardView.Copy(tfClanChestReward).SetData(reward.clanBadgeId, reward.actionPointRequired, reward == highest);
    }
}

public sealed class ClanBadgeRewardInfoView : Component
{
    [FromTemplate] private Image imgRewardIcon = null!;
    [FromTemplate] private Text txtActivePointRequired = null!;
    [FromTemplate] private SceneObject goCurrentHighestAchieved = null!;

    public void SetData(string rewardId, int activePointRequired, bool isCurrentHighestAchieved)
    {
        imgRewardIcon.Sprite = Assets.GetIcon(rewardId.ToLowerInvariant());
        txtActivePointRequired.Value = activePointRequired.ToString("N0", CultureInfo.CurrentCulture);
        goCurrentHighestAchieved.SetActive(isCurrentHighestAchieved);
    }
}
