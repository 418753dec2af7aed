/*
 * Shows the clan quests of the day, the points bar with its rewards and the offer, and lets the
 * player claim them. SetData draws from the data already held, waits for GetMyClanDailyQuest,
 * draws again and starts a countdown that ticks each second. UpdateUI takes everything from Today
 * and hands each cell its setting and state. A quest cell claims through the API and then calls
 * back, so that the view reads the day anew; a reward cell marks its own state and redraws only
 * itself.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the player can do for the clan today, what that brings, and the offer of the day.</summary>
public sealed partial class ClanDailyQuestViewController : Component
{
    private const string TAG = "ClanDailyQuestViewController";

    /// <summary>The bar of the day ends here, whatever the last present asks for.</summary>
    private const float PointsOfBar = 100;

    [FromTemplate] private ClanHeaderCellViewController _clanHeaderCellViewController = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtActivePoint = null!;
    [FromTemplate] private Text _txtRemainTime = null!;
    [FromTemplate] private Bar _imgProgressBar = null!;
    [FromTemplate] private ClanDailyQuestProgressRewardCellViewController[] _lsProgressReward = [];
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<ClanDailyQuestCellViewController> _cellView = null!;

    /// <summary>
    /// Made in OnCreate and disposed in OnDestroyed. SetData uses it, so it must not be called
    /// before OnCreate has run.
    /// </summary>
    private AvatarView picture = null!;
    private ClanQuestV2Setting clanQuestV2Setting = new();
    private Clan clan = new();

    /// <summary>
    /// Looked up on each use, so a day read anew is picked up at once. With nothing stored it gives
    /// a fresh empty day, and changes written to that one are not kept.
    /// </summary>
    private static PlayerClanDailyData Today => GlobalData.Get<PlayerClanDailyData>() ?? new();

    /// <summary>Reads the player's day and shows it.</summary>
    public async void SetData(ClanQuestV2Setting clanQuestV2Setting, Clan clanData)
    {
        (this.clanQuestV2Setting, clan) = (clanQuestV2Setting, clanData);
        var player = Admin.playerData;
        picture.Show(player.playerId, player.avatar.currentAvatar);
        UpdateUI();
        await this.Still(ClanScreens.Wait(ClanScreens.World.GetMyClanDailyQuest));
        UpdateUI();
        // Stops the countdown of an earlier call first, so that calling SetData again does not
        // leave two running.
        Cancel(CountDownRemainingTime);
        Repeat(CountDownRemainingTime, 1, 1);
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(_imgAvatar);
        _btnBuy.Clicked += BtnBuyOfferPack_OnClicked;
    }

    protected override void OnDestroyed() => picture.Dispose();

    private void UpdateUI()
    {
        var today = Today;
        _clanHeaderCellViewController.SetData(clan, isMyClan: true, isShowBackground: true);
        var points = today.progressRewardData.earnedActivePointByQuest;
        _txtActivePoint.Value = Utilities.GetLocalize("CLAN_DAILY_QUEST_PROGRESS_ACTIVE_POINT").Replace("{active_point}", Utilities.FormatNumberWithCommas(points));
        // The divisor is a float, so 45 points fill 0.45 of the bar; 130 points would give 1.3 and
        // are held at 1.
        _imgProgressBar.Amount = Math.Min(1, points / PointsOfBar);
        CountDownRemainingTime();

        // Rewards and the player's states are matched by position, not by id, so both lists must
        // keep the same order. A cell without an entry in both is hidden: with five rewards but
        // four states, the fifth cell is off.
        var (boxes, states) = (clanQuestV2Setting.lsClanDailyQuestProgressReward, today.progressRewardData.lsClanQuestProgressStatus);
        for (var i = 0; i < _lsProgressReward.Length; i++)
        {
            var isThere = i < boxes.Count && i < states.Count;
            _lsProgressReward[i].Object.SetActive(isThere);
            if (isThere)
                _lsProgressReward[i].SetData(boxes[i], states[i]);
        }

        ShowOffer(today.offerPackData);
        // Puts what can be claimed on top, then what is under way, then what is claimed, then any
        // other status. The sort is stable, so quests of equal status keep their order, and the
        // sorted list replaces the one in the day's data.
        today.lsClanQuestStatus = [.. today.lsClanQuestStatus.OrderBy(static quest => quest.status switch
        {
            ClanDailyQuestStatus.COMPLETED => 0,
            ClanDailyQuestStatus.IN_PROGRESS => 1,
            ClanDailyQuestStatus.CLAIMED => 2,
            _ => 3,
        })];
        // States whose quest is not in the setting are left out here, which is why the row may use
        // the result of Find without a null check.
        _scroller.Show(
            today.lsClanQuestStatus.FindAll(state => Find(state.questId) is not null), (row, state) => row.SetData(clan, Find(state.questId)!, state, OnClaimedQuestSuccess), _cellView, static state => state.questId);
    }

    private ClanDailyQuestV2Data? Find(string questId) => clanQuestV2Setting.lsClanDailyQuest.Find(quest => quest.questId == questId);

    /// <summary>
    /// The new totals come from reading the day again, not from adding the points passed in, so the
    /// bar, its rewards and the quests stay in step.
    /// </summary>
    private void OnClaimedQuestSuccess(string questId, int activePointReward) => ClanScreens.Wait(async () =>
    {
        await ClanScreens.World.GetMyClanDailyQuest();
        if (this.Exists())
            UpdateUI();
    }).Forget();

    // the day ends at midnight of the service's clock
    private void CountDownRemainingTime()
    {
        // Date drops the time of day, so one day more is the coming midnight: at 22:30 this leaves
        // an hour and a half. Right at midnight it starts over with 24 hours.
        var now = Utilities.GetServerEstimatedDateTime();
        var left = Utilities.GetShortTimeaFormat(now.Date.AddDays(1) - now);
        _txtRemainTime.Value = left;
        _txtPackRemainTime.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("End_After_Short_Time"), left);
    }
}

/// <summary>A quest of the clan's day.</summary>
public sealed class ClanDailyQuestCellViewController : CellView
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Bar _imgProgress = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Button _btnClaim = null!;
    [FromTemplate] private Button _btnRewardInfo = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    /// <summary>
    /// Only its alpha is used: the default 128 of 255 draws the button at about half strength.
    /// </summary>
    [FromTemplate(Optional = true)] private SkiaSharp.SKColor colorBtnClaimWhenNotCompleted = new(255, 255, 255, 128);

    private Clan clan = new();
    private ClanDailyQuestV2Data quest = new();
    private ClanDailyQuestV2Status state = new();
    private Action<string, int>? onClaimed;

    /// <param name="onClaimed">Gets the quest's id and its points when they were taken.</param>
    public void SetData(Clan clanData, ClanDailyQuestV2Data questData, ClanDailyQuestV2Status questStatus, Action<string, int> onClaimed)
    {
        (clan, quest, state, this.onClaimed) = (clanData, questData, questStatus, onClaimed);
        var progress = string.Create(CultureInfo.InvariantCulture, $"{state.progress}/{quest.quantity}");
        _txtTitle.Value = $"{Utilities.GetLocalize(quest.questName)} ({progress})";
        _txtProgress.Value = progress;
        _quantityTxt.Value = string.Create(CultureInfo.InvariantCulture, $"+{quest.activePointReward}");
        // The cast keeps the fraction: 3 of 5 gives 0.6, where whole numbers would give 0. A quest
        // that asks for nothing shows a full bar instead of dividing by zero.
        _imgProgress.Amount = quest.quantity > 0 ? state.progress / (float)quest.quantity : 1;
        var isClaimed = state.status == ClanDailyQuestStatus.CLAIMED;
        _btnClaim.Object.SetActive(!isClaimed);
        // An unfinished quest only fades the button and leaves it in place, so a click can still
        // be answered with the notice in BtnClaim_OnClicked.
        _btnClaim.Alpha = state.status == ClanDailyQuestStatus.COMPLETED ? 1 : colorBtnClaimWhenNotCompleted.Alpha / 255f;
        _goClaimed.SetActive(isClaimed);
    }

    protected override void OnCreate()
    {
        _btnClaim.Clicked += BtnClaim_OnClicked;
        _btnRewardInfo.Clicked += static () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("clan_active_point_desc"));
    }

    private async void BtnClaim_OnClicked()
    {
        if (state.status != ClanDailyQuestStatus.COMPLETED)
        {
            Notices.Show("Quest_Not_Complete_Yet");
            return;
        }

        // SetData may give this row another quest while the claim is under way, so the id and
        // points of the clicked one are kept here.
        var (id, points) = (quest.questId, quest.activePointReward);
        // Hidden before the request goes out, so that a second click cannot send the same claim
        // again.
        _btnClaim.Object.SetActive(false);
        var done = false;
        await ClanScreens.Wait(async () => done = !(await ClanScreens.Api.ClaimClanQuestV2(clan.clanId, id)).HasError);
        // The callback runs even if this cell is gone, since the list has to be read anew either
        // way. After a failure the button returns only if the row still shows the same quest;
        // otherwise it would override what SetData chose for the new one.
        if (done)
            onClaimed?.Invoke(id, points);
        else if (this.Exists() && quest.questId == id)
            _btnClaim.Object.SetActive(true);
    }
}

/// <summary>A present on the bar of the day.</summary>
public sealed class ClanDailyQuestProgressRewardCellViewController : Component
{
    [FromTemplate] private Text _txtActivePointRequired = null!;
    [FromTemplate] private SceneObject _imgBackground = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private Button _btn = null!;

    private ClanDailyQuestProgressRewardData box = new();
    private ClanDailyQuestProgressRewardStatus state = new();

    /// <summary>What is in it.</summary>
    private List<RewardData> lsRewardData => [new() { icon = Currency.CLAN_ACTIVE_POINT, quantity = box.actionPointReward }, new() { icon = "cg", quantity = box.gemClanReward }];

    public void SetData(ClanDailyQuestProgressRewardData progressRewardData, ClanDailyQuestProgressRewardStatus progressRewardStatus)
    {
        (box, state) = (progressRewardData, progressRewardStatus);
        UpdateUI();
    }

    /// <summary>
    /// Only a completed reward is claimed; one not yet reached opens the preview. A claimed one
    /// gets no clicks, because UpdateUI turns the button off.
    /// </summary>
    protected override void OnCreate() => _btn.Clicked += () =>
    {
        if (state.status == ClanDailyQuestStatus.COMPLETED)
            ClanScreens.Wait(Claim).Forget();
        else
            ShowPreviewView();
    };

    private void UpdateUI()
    {
        _txtActivePointRequired.Value = box.activePointRequired.ToString(CultureInfo.InvariantCulture);
        _imgBackground.SetActive(state.status == ClanDailyQuestStatus.COMPLETED);
        _goClaimed.SetActive(state.status == ClanDailyQuestStatus.CLAIMED);
        _btn.Interactable = state.status != ClanDailyQuestStatus.CLAIMED;
    }

    private void ShowPreviewView()
    {
        var preview = Assets.LoadSceneObject(Constant.PATH_PREVIEW_POPUP_VIEW, UtilityUI.LowPopupContainerTf!);
        preview.Get<PreviewViewController>()?.SetData(lsRewardData, Utilities.GetLocalize("CLAN_DAILY_QUEST_PROGRESS_REWARD_DESC"));
    }

    private async Task Claim()
    {
        // On an error the state is left alone, so the reward can still be claimed with another
        // click.
        if ((await ClanScreens.Api.ClaimDailyQuestProgressReward(box.rewardId)).HasError)
            return;
        // Marked here without reading the day again; UpdateUI then shows the claimed mark and
        // turns the button off.
        state.status = ClanDailyQuestStatus.CLAIMED;

        // The amounts shown come from the reward's setting, the same list the preview uses, not
        // from the answer to the claim.
        Popups.ShowGrantedReward(new GrantedItemsResult
        {
            lsGrantedCurrency = [.. lsRewardData.Select(static reward => new GrantedCurrency { currencyId = reward.icon, quantity = reward.quantity })],
        });
        if (this.Exists())
            UpdateUI();
        ClanScreens.World.NotifyInfoChange();
    }
}
