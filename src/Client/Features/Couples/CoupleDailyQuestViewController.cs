/*
 * Lists today's quests of the couple and lets the player take the points of finished ones. SetData
 * joins the states held by CoupleController with the quest settings and hands each cell its pair
 * and a callback. A cell claims through CoupleController; when that succeeds, the callback builds
 * the list anew and then tells the owner through OnClaimed.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the two of a couple can do together today.</summary>
public sealed class CoupleDailyQuestViewController : Component
{
    /// <summary>What can be taken comes first, what was taken last.</summary>
    private static readonly string[] order = ["Completed", "Doing", "Claimed"];

    [FromTemplate] private CoupleSkinViewController coupleSkinViewController = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<CoupleDailyQuestCellViewController> questCell = null!;

    /// <summary>Called when something was taken.</summary>
    public Action? OnClaimed { get; set; }

    public void SetData()
    {
        var controller = GameInstaller.Instance.GetManager<CoupleController>();
        if (controller.coupleProfileData is { } couple)
            coupleSkinViewController.SetData(couple);
        var quests = GlobalData.Get<CoupleSetting>()?.lsCoupleDailyQuestSetting ?? [];
        // Sorted by place in order: Completed is 0, Doing 1 and Claimed 2. An unknown status is
        // not found (-1) and gets order.Length, 3, so it goes last. Equal places keep the order
        // they came in. A quest without a setting is dropped, which is why data.Quest! holds
        // below.
        var rows = (controller.playerCoupleDailyData?.lsCoupleDailyQuest ?? [])
            .OrderBy(static status => Array.IndexOf(order, status.status) is >= 0 and var place ? place : order.Length)
            .Select(status => (Quest: quests.Find(quest => quest.questId == status.questId), Status: status))
            .Where(static row => row.Quest is not null).ToList();
        scroller.Show(rows, (row, data) => row.SetData(data.Quest!, data.Status, ShowClaimed), questCell, static data => data.Quest!.questId);
    }

    private void ShowClaimed()
    {
        // The list is renewed first, so a quest just claimed has its new place and look before the
        // owner reacts.
        SetData();
        OnClaimed?.Invoke();
    }
}

/// <summary>One task for two.</summary>
public sealed class CoupleDailyQuestCellViewController : Component
{
    [FromTemplate] private Image imgNormalBackground = null!;
    [FromTemplate] private Image imgClaimedBackground = null!;
    [FromTemplate] private SceneObject goClaimable = null!;
    [FromTemplate] private Text txtDescription = null!;
    [FromTemplate] private RewardCell rewardCell = null!;
    [FromTemplate] private Text txtProgress = null!;
    [FromTemplate] private Button btnCannotClaim = null!;
    [FromTemplate] private Button btnClaim = null!;
    [FromTemplate] private SceneObject goClaimed = null!;

    private CoupleDailyQuestSetting _questData = new();
    private Action? onClaimed;

    /// <param name="onClaimed">Called when its points have been taken.</param>
    public void SetData(CoupleDailyQuestSetting questData, QuestStatus questStatus, Action onClaimed)
    {
        (_questData, this.onClaimed) = (questData, onClaimed);
        txtDescription.Value = Utilities.GetLocalize(questData.questId);
        txtProgress.Value = string.Create(CultureInfo.CurrentCulture, $"({questStatus.progress}/{questData.quantity})");
        rewardCell.SetData(new RewardData { icon = "love_point", quantity = questData.lovePoint }, Assets, isShowPlusIconInText: true);
        // Three looks come from two flags: ready shows the claim button, taken shows the claimed
        // background, and any other status shows the button that answers with a notice.
        var (ready, taken) = (questStatus.status == "Completed", questStatus.status == "Claimed");
        goClaimable.SetActive(ready);
        btnClaim.Object.SetActive(ready);
        btnCannotClaim.Object.SetActive(!ready && !taken);
        goClaimed.SetActive(taken);
        imgNormalBackground.Object.SetActive(!taken);
        imgClaimedBackground.Object.SetActive(taken);
    }

    protected override void OnCreate()
    {
        btnClaim.Clicked += BtnClaim_OnClicked;
        btnCannotClaim.Clicked += static () => Notices.Show("Quest_Not_Complete_Yet");
    }

    private async void BtnClaim_OnClicked()
    {
        // Disabled during the call so that a second click can't send the same claim again. The
        // finally block enables it once more, also when the claim is refused or throws.
        btnClaim.Interactable = false;
        try
        {
            // The cell may be gone by the time the answer comes, so it has to exist still before
            // the list is told.
            if (await Waiting.For(GameInstaller.Instance.GetManager<CoupleController>().ClaimQuest(_questData)) && this.Exists())
                onClaimed?.Invoke();
        }
        finally
        {
            btnClaim.Interactable = true;
        }
    }
}
