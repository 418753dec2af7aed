/*
 * Shows the clan's progress to its next level and to the week's goals, and opens the popups that
 * go with them. SetData stores the clan and the settings, draws the bar through ProgressOf and
 * fills one cell for each goal; the button handlers later pass the stored data on. A cell opens
 * the preview of its goal's chests, and a chest there opens the list of what it holds. Successful
 * level-ups and purchases travel back as callbacks, which the row raises as events for the page
 * around it.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>How far the clan is: on the way to its next level, and to the goals of the week.</summary>
public sealed class ClanWeeklyMilestoneRowViewController : Component
{
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Bar _imgLevelProgress = null!;
    [FromTemplate] private Text _txtLevelProgress = null!;
    [FromTemplate] private Button _btnOpenLevelUpPopup = null!;
    [FromTemplate] private SceneObject _goCanLevelUp = null!;
    [FromTemplate] private Text _txtThisWeekActivePoint = null!;
    [FromTemplate] private Button _btnThisWeekActivePointInfo = null!;
    [FromTemplate] private Button _btnOpenSendGiftPopup = null!;
    [FromTemplate] private ClanWeeklyMilestoneRewardCellViewController[] lsClanGiftBoxCellView = [];

    private ClanWorld _clanWorld = null!;
    private ClanV2Setting clanV2Setting = new();
    private Clan clan = new();

    public event Action? OnLevelUpSuccess;

    public event Action? OnBuySupportPackSuccess;

    public void SetData(ClanV2Setting clanV2Setting, Clan clanData)
    {
        (this.clanV2Setting, clan) = (clanV2Setting, clanData);
        var (shown, span) = ProgressOf(clan);
        _txtLevelProgress.Value = $"{Utilities.FormatNumberWithCommas(shown)}/{Utilities.FormatNumberWithCommas(span)}";
        // The cast keeps the division from cutting off to 0, so 800 of 2000 gives 0.4. Points
        // beyond the span fill the bar but don't overflow it, and a span of zero or less, as when
        // the level has no setting, counts as full.
        _imgLevelProgress.Amount = span > 0 ? Math.Min(1, shown / (float)span) : 1;
        // The present level must be known as well. If only the next one were tested, a clan whose
        // settings haven't arrived would pass for one at the highest level.
        if (ClanWorld.GetLevel(clan.level) is not null && ClanWorld.GetLevel(clan.level + 1) is null)
        {
            (_txtLevel.Value, _txtLevelProgress.Value, _imgLevelProgress.Amount) = (Utilities.GetLocalize("ATTRACTIVE_GIFT_LEVEL_MAX"), "", 1);
            _btnOpenLevelUpPopup.Object.SetActive(false);
        }

        var thisWeek = clan.clanWeeklyData.activePoint;
        _txtThisWeekActivePoint.Value = Utilities.FormatNumberWithCommas(thisWeek);
        var milestones = clanV2Setting.lsWeeklyMilestoneReward;
        for (var i = 0; i < lsClanGiftBoxCellView.Length; i++)
        {
            lsClanGiftBoxCellView[i].Object.SetActive(i < milestones.Count);
            // Meeting a goal exactly counts as reaching it: 500 points tick a goal of 500.
            if (i < milestones.Count)
                lsClanGiftBoxCellView[i].SetData(clanV2Setting, milestones[i], thisWeek >= milestones[i].activePointRequired);
        }

        // The mark must fit the new data right away and not only at the shop's next update. This
        // reads _clanWorld, so OnCreate has to run before SetData.
        OnClanShopUpdated();
    }

    protected override void OnCreate()
    {
        _clanWorld = ClanScreens.World;
        _clanWorld.ClanShopUpdated += OnClanShopUpdated;
        _btnOpenLevelUpPopup.Clicked += BtnOpenLevelUpPopup_OnClicked;
        _btnOpenSendGiftPopup.Clicked += BtnOpenSendGiftPopup_OnClicked;
        _btnThisWeekActivePointInfo.Clicked += BtnThisWeekActivePointInfo_OnClicked;
    }

    protected override void OnDestroyed()
    {
        // The world may be destroyed before this row, and then there is nothing left to detach
        // from.
        if (_clanWorld.Exists())
            _clanWorld.ClanShopUpdated -= OnClanShopUpdated;
    }

    /// <summary>What counts for the present level, and how much it takes. The clan's points go on from level to level.</summary>
    internal static (int Shown, int Span) ProgressOf(Clan clan)
    {
        // Requirements are totals over all levels, so the previous level's is taken off both
        // numbers. If level 1 needs 1000 and level 2 needs 3000, a level 2 clan with 1800 points
        // shows 800 of 2000. Level 1 has nothing before it and starts from 0.
        var before = clan.level > 1 ? ClanWorld.GetLevel(clan.level - 1)?.activePointRequired ?? 0 : 0;
        var needed = ClanWorld.GetLevel(clan.level)?.activePointRequired ?? 0;
        // Points below the previous level's requirement are shown as 0, never as a negative
        // number.
        return (Math.Max(0, clan.levelProgressActivePoint - before), needed - before);
    }

    private void OnClanShopUpdated() => _goCanLevelUp.SetActive(_clanWorld.IsClanCanLevelUp());

    private void BtnOpenLevelUpPopup_OnClicked() =>
        Popups.ShowPopup<ClanLevelUpPopup>(UtilityUI.canvasOverlayTf!).SetData(clan, OnLevelUpSuccessEvent);

    private void BtnOpenSendGiftPopup_OnClicked() => Popups.ShowPopup<ClanSupportPackPopup>(UtilityUI.canvasOverlayTf!).SetData(() => OnBuySupportPackSuccess?.Invoke());

    private void BtnThisWeekActivePointInfo_OnClicked() =>
        Popups.ShowPopup<ClanBadgeRewardInfoPopup>(UtilityUI.canvasOverlayTf!).SetData(clanV2Setting.lsClanBadgeWeeklyReward, clan.clanWeeklyData.activePoint);

    private void OnLevelUpSuccessEvent()
    {
        // The row may be gone by the time the level-up is done, but the event still has to reach
        // the page. The mark goes out at once, and the next SetData works it out again.
        if (this.Exists())
            _goCanLevelUp.SetActive(false);
        OnLevelUpSuccess?.Invoke();
    }
}

/// <summary>A goal of the week.</summary>
public sealed class ClanWeeklyMilestoneRewardCellViewController : Component
{
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Text _txtActivePointRequired = null!;
    [FromTemplate] private SceneObject _goCheck = null!;

    private ClanV2Setting clanV2Setting = new();
    private ClanWeeklyMilestoneRewardSetting milestone = new();

    public void SetData(ClanV2Setting clanV2Setting, ClanWeeklyMilestoneRewardSetting milestone, bool isReached)
    {
        (this.clanV2Setting, this.milestone) = (clanV2Setting, milestone);
        _txtActivePointRequired.Value = Utilities.FormatNumberWithSuffix(milestone.activePointRequired);
        _goCheck.SetActive(isReached);
        // Only goals still ahead can be tapped for a preview of their chests; a reached one shows
        // its check mark instead.
        _btnInfo.Interactable = !isReached;
    }

    protected override void OnCreate() => _btnInfo.Clicked += BtnInfo_OnClicked;

    private void BtnInfo_OnClicked() => Popups.ShowPopup<ClanPreviewMilestoneRewardPopup>(UtilityUI.canvasOverlayTf!).SetData(milestone, clanV2Setting);
}

/// <summary>The chests that a goal of the week brings.</summary>
public sealed class ClanPreviewMilestoneRewardPopup : BasePopup
{
    [FromTemplate] private Text _txtCondition = null!;
    [FromTemplate] private Button _btnChestNormal = null!;
    [FromTemplate] private Text _txtChestNormal = null!;
    [FromTemplate] private Button _btnChestPremium = null!;
    [FromTemplate] private Text _txtChestPremium = null!;

    private ClanV2Setting clanV2Setting = new();

    public void SetData(ClanWeeklyMilestoneRewardSetting milestone, ClanV2Setting clanV2Setting)
    {
        this.clanV2Setting = clanV2Setting;
        _txtCondition.Value = Utilities.GetLocalizeParameter(
            Utilities.GetLocalize("CLAN_WEEKLY_MILESTONE_CONDITION_DESC"), milestone.activePointRequired.ToString("N0", CultureInfo.CurrentCulture));
        Show(ClanChestName.CHEST_BASIC, _btnChestNormal, _txtChestNormal);
        Show(ClanChestName.CHEST_PREMIUM, _btnChestPremium, _txtChestPremium);

        void Show(string chest, Button button, Text number)
        {
            // Finds the goal's reward by the chest's id. A goal without that chest hides the
            // button and clears the number, so a goal may bring either chest, both or neither.
            var reward = milestone.lsReward.Find(reward => reward.rewardId == chest);
            button.Object.SetActive(reward is not null);
            number.Value = reward?.quantity.ToString("N0", CultureInfo.CurrentCulture) ?? "";
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The handlers look up the chest when tapped, not now, because clanV2Setting is filled
        // only later by SetData.
        _btnChestNormal.Clicked += () => Open(ClanChestName.CHEST_BASIC);
        _btnChestPremium.Clicked += () => Open(ClanChestName.CHEST_PREMIUM);
    }

    private void Open(string chest)
    {
        // A chest that the settings don't list opens nothing.
        if (clanV2Setting.lsClanChest.Find(entry => entry.chestId == chest) is { } content)
            Popups.ShowPopup<ClanChestInfoPopup>(UtilityUI.canvasOverlayTf!).SetData(content);
    }
}

/// <summary>What a clan chest holds.</summary>
public sealed class ClanChestInfoPopup : BasePopup
{
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Box _tfRewards = null!;
    [FromTemplate] private Pattern<ClanChestRewardCellViewController> _rewardCell = null!;

    public void SetData(ClanChestSetting clanChestSetting)
    {
        titleTxt.Value = Utilities.GetLocalize(clanChestSetting.chestId);
        // Copies are added and none are removed, so SetData is to be called once for each popup,
        // or the rewards would be listed twice.
        foreach (var reward in clanChestSetting.lsReward)
            _rewardCell.Copy(_tfRewards).SetData(reward.rewardId, reward.rewardDuration);
    }
}

/// <summary>A thing that a clan chest may hold.</summary>
public sealed class ClanChestRewardCellViewController : Component
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtName = null!;
    [FromTemplate] private Text _txtDuration = null!;

    /// <param name="rewardDuration">Days for which it lasts; below 1 it stays.</param>
    public void SetData(string rewardId, int rewardDuration)
    {
        // The same lower-case id serves as the icon's name and as the key of the localised text.
        var id = rewardId.ToLowerInvariant();
        _imgIcon.Sprite = Assets.GetIcon(id);
        _txtName.Value = Utilities.FirstLetterToUpperCase(Utilities.GetLocalize(id))!;
        // For 7 days the number goes into the expires_in text and the word for days is added
        // behind it. 0 leaves the field empty.
        _txtDuration.Value = rewardDuration < 1 ? ""
            : $"{Utilities.GetLocalizeParameter(Utilities.GetLocalize("expires_in"), rewardDuration.ToString(CultureInfo.InvariantCulture))} {Utilities.GetLocalize("DAYS")}";
    }
}
