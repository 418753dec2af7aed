using System.Globalization;

namespace Duskhollow;

/// <summary>The rewards of one period of a board: what there is to win, or who has won it.</summary>
public sealed class LeaderboardRewardView : Component
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate(Optional = true)] private Text? _txtYourRank;
    [FromTemplate(Optional = true)] private SceneObject? _txtNoData;
    [FromTemplate(Optional = true)] private List<LeaderboardReward> _lsReward = [];
    [FromTemplate(Optional = true)] private Box? _rtNewRewardsUI;
    [FromTemplate(Optional = true)] private Pattern<LeaderboardReward>? _rewardPrefab;

    /// <inheritdoc cref="LeaderboardReward.lbRewardClicked"/>
    public LeaderboardReward.LBRewardClick? WinnerClicked { private get; set; }

    /// <summary>Shows everything that a period brings.</summary>
    public void SetData(IReadOnlyList<LbRewardData> lsRewardData, RewardCategory rewardCategory)
    {
        Utilities.ClearChild(_rtNewRewardsUI!.Object);
        foreach (var reward in lsRewardData)
            _rewardPrefab!.Copy(_rtNewRewardsUI).SetData(reward, null, true);
        _txtTitle.Value = Utilities.GetLocalize($"{rewardCategory}_Reward_Desc");
        _txtYourRank?.Object.SetActive(false);
    }

    /// <summary>Shows the winners of a past period with their rewards.</summary>
    /// <param name="lastDay">On which the period has ended.</param>
    /// <param name="myRankData">The player's own place; none without one.</param>
    public void SetData(IReadOnlyList<LbRewardData> lsRewardData, IReadOnlyList<PlayerLb?> lsPlayer, RewardCategory rewardCategory, DateTime lastDay, PlayerLb? myRankData)
    {
        Fill(lsRewardData, lsPlayer);
        _txtTitle.Value = rewardCategory switch
        {
            RewardCategory.Daily => Dated("Daily_Reward_Time_Desc", lastDay),
            RewardCategory.Weekly => Dated("Weekly_Reward_Time_Desc", lastDay.AddDays(-6), lastDay),
            _ => Dated("Monthly_Reward_Time_Desc", new DateTime(lastDay.Year, lastDay.Month, 1), lastDay),
        };
        ShowOwnPlace(myRankData);
    }

    /// <summary>Shows what a period of an event's board brings, or who stands on top of it.</summary>
    /// <param name="title">The period in words.</param>
    public void SetData(IReadOnlyList<LbRewardData> lsRewardData, IReadOnlyList<PlayerLb?>? lsPlayer, string title, PlayerLb? myRankData)
    {
        Fill(lsRewardData, lsPlayer);
        _txtTitle.Value = title;
        _txtYourRank?.Object.SetActive(lsPlayer is not null);
        if (lsPlayer is not null)
            ShowOwnPlace(myRankData);
    }

    /// <summary>A text of the table with dates in it.</summary>
    public static string Dated(string key, DateTime first, DateTime? last = null) =>
        last is { } end && end > first ? Utilities.DateSpan(first, end, key) : Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), Utilities.PlainDate(first));

    private void Fill(IReadOnlyList<LbRewardData> rewards, IReadOnlyList<PlayerLb?>? players)
    {
        var filled = 0;
        for (var i = 0; i < _lsReward.Count; i++)
        {
            var player = players?.ElementAtOrDefault(i);
            var shows = i < rewards.Count && (players is null || player is not null);
            _lsReward[i].Object.SetActive(shows);
            if (!shows)
                continue;
            _lsReward[i].lbRewardClicked = WinnerClicked;
            _lsReward[i].SetData(rewards[i], player, isShowRewardDurationDescription: player is null);
            filled++;
        }

        _txtNoData?.SetActive(filled == 0);
    }

    private void ShowOwnPlace(PlayerLb? own)
    {
        if (_txtYourRank is not null)
            _txtYourRank.Value = own?.OriginalData is { } entry
                ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("Your_Rank_Txt"), (entry.Position + 1).ToString(CultureInfo.InvariantCulture))
                : Utilities.GetLocalize("you_not_ranking");
    }
}
