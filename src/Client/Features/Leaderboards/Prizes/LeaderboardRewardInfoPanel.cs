/*
 * Fills the reward panel for one kind of board. SetData2 sets the texts, builds the rows of
 * rewards by period and, except for clans, lets ShowMastery turn the player's mastery points into
 * a badge, a bar and a series of MasteringRewardCell. The points are read from Admin.playerData
 * during the call, so later gains show only after another SetData2. Closing merely deactivates the
 * object.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What a kind of board brings, and how far the player has come with it.</summary>
public sealed class LeaderboardRewardInfoPanel : Component
{
    [FromTemplate] private SceneObject _goClanLeaderboardInfo = null!;
    [FromTemplate] private Text _txtClanLeaderboardInfo = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<LeaderboardRewardView> _newRewardRow = null!;
    [FromTemplate] private Button _tapOutBtn = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _infoTxt = null!;
    [FromTemplate] private SceneObject _rtMasteringPoint = null!;
    [FromTemplate] private Image _imgCurrentBadge = null!;
    [FromTemplate] private Image _imgCurrentBadgeRank = null!;
    [FromTemplate] private Image _imgMPointIcon = null!;
    [FromTemplate] private Text _txtNotYet = null!;
    [FromTemplate] private Text _txtCurrentMPoint = null!;
    [FromTemplate] private Text _txtMPointInfo = null!;
    [FromTemplate] private Text _txtMReward = null!;
    [FromTemplate] private Bar _progressBar = null!;
    [FromTemplate] private List<MasteringRewardCell> _lsMRewardCell = [];

    /// <summary>The sign of a kind of board.</summary>
    public static string IconOf(LbTab lbTab) => $"{lbTab.ToString().ToLowerInvariant()}_icon{(LeaderboardReward.IsNewArt ? "_new" : "")}";

    public void SetData2(LbTab lbTab, LeaderboardRewardConfig lbRewardConfig, BadgeRank badgeRank)
    {
        _titleTxt.Value = Utilities.GetLocalize($"{lbTab}_Reward_Desc");
        _infoTxt.Value = Utilities.GetLocalize($"Leaderboard_Info_{lbTab}");
        var ofClans = lbTab == LbTab.Clan;
        _goClanLeaderboardInfo.SetActive(ofClans);
        _txtClanLeaderboardInfo.Value = Utilities.GetLocalize("CLAN_LEADERBOARD_INFO_DESC");
        _rtMasteringPoint.SetActive(!ofClans);
        // The switch in ShowMastery has no arm for clans, so badgeRank goes unread for them and
        // the mastery area is simply switched off.
        if (!ofClans)
            ShowMastery(lbTab, badgeRank);

        var rewards = lbRewardConfig.Of(lbTab);
        // Each row's lambda holds its own period, because foreach gives every pass a fresh
        // variable, so it stays right even if it runs later. A period without rewards is left out
        // for clans only; on other boards it still gets its titled row.
        var rows = new MixedRows();
        foreach (var period in Enum.GetValues<RewardCategory>())
            if (!ofClans || rewards.Of(period).Count > 0)
                rows.Add(_newRewardRow, row => row.SetData(rewards.Of(period), period));
        _scroller.Owner = rows;
    }

    protected override void OnCreate()
    {
        _tapOutBtn.Clicked += CloseBtn_OnClicked;
        _closeBtn.Clicked += CloseBtn_OnClicked;
        Game.Current.Keyboard.ListenForBack(_closeBtn);
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
    }

    private void CloseBtn_OnClicked() => Object.SetActive(false);

    private bool GoBack()
    {
        CloseBtn_OnClicked();
        return true;
    }

    private void ShowMastery(LbTab lbTab, BadgeRank badgeRank)
    {
        var mastery = Admin.playerData.masteryPoint;
        // Without a mastery record the arms yield null, which the last ?? turns into 0 points, the
        // same as for a board without an arm.
        var points = lbTab switch
        {
            LbTab.PlayRanked => mastery?.PlayRanked,
            LbTab.Rich => mastery?.Rich,
            LbTab.Attractive => mastery?.Attractive,
            _ => 0,
        } ?? 0;
        // Null means that no badge is reached yet: the badge's parent is hidden and _txtNotYet
        // shows instead. The former sprite can then stay as it is.
        var reached = badgeRank.Reached(points);
        _imgCurrentBadgeRank.Object.Parent!.SetActive(reached is not null);
        _txtNotYet.Object.SetActive(reached is null);
        if (reached is not null)
            _imgCurrentBadgeRank.Sprite = Assets.GetIcon($"badge_{reached.badgeRank}");
        // For LbTab.Rich both images get rich_icon_new while the newer art is on, and rich_icon
        // before that.
        _imgCurrentBadge.Sprite = _imgMPointIcon.Sprite = Assets.GetIcon(IconOf(lbTab));
        _txtCurrentMPoint.Value = points.ToString("N0", CultureInfo.CurrentCulture);
        _txtMPointInfo.Value = Utilities.GetLocalize($"Mastery_{lbTab}_Point_Desc");
        _txtMReward.Value = Utilities.GetLocalize("Mastery_Reward_Desc");
        _progressBar.Amount = Math.Clamp(badgeRank.Progress(points), 0, 1);
        // The template fixes the number of cells. With 5 cells and 3 settings, cells 0 to 2 are
        // filled and cells 3 and 4 hidden; settings beyond the last cell are not shown.
        for (var i = 0; i < _lsMRewardCell.Count; i++)
        {
            _lsMRewardCell[i].Object.SetActive(i < badgeRank.setting.Count);
            if (i < badgeRank.setting.Count)
                _lsMRewardCell[i].SetData(lbTab, badgeRank.setting[i]);
        }
    }
}

/// <summary>One badge on the way up.</summary>
public sealed class MasteringRewardCell : Component
{
    [FromTemplate] private Image _imgBadgeRank = null!;
    [FromTemplate] private Image _imgMastery = null!;
    [FromTemplate] private Text _txtRequiredMPoint = null!;

    public void SetData(LbTab lbTab, BadgeRankSetting setting)
    {
        _imgMastery.Sprite = Assets.GetIcon(LeaderboardRewardInfoPanel.IconOf(lbTab));
        _txtRequiredMPoint.Value = setting.requiredMasteryPoint.ToString("N0", CultureInfo.CurrentCulture);
        // For LbTab.Rich the name starts with badge_rich_3_ in the newer art and badge_rich_2_ in
        // the older, and ends with the badge's rank.
        _imgBadgeRank.Sprite = Assets.GetIcon($"badge_{lbTab.ToString().ToLowerInvariant()}_{(LeaderboardReward.IsNewArt ? 3 : 2)}_{setting.badgeRank}");
    }
}
