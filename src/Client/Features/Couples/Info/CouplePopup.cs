/*
 * Hosts the boards, the couple page or the proposals, and the daily quests behind three tabs.
 * After the first frame, and again on each CoupleDataUpdateSignal, LoadCoupleData fetches what
 * belongs to the own couple and then opens the current tab. Open fills a tab and ShowTab decides
 * which view is visible, both by CoupleId and the loaded profile. A finished divorce closes the
 * popup.
 */
namespace Duskhollow;

/// <summary>Everything about couples: boards, the own couple or the way to one, and the tasks for two.</summary>
public sealed class CouplePopup : BasePopup
{
    /// <summary>The tabs, with the keys of their names.</summary>
    private static readonly string[] labels = ["LEADERBOARD", "COUPLE", "DAILY_QUEST"];

    [FromTemplate] private List<TabButton> btnTabs = null!;
    [FromTemplate] private Button btnInfo = null!;
    [FromTemplate] private CoupleLeaderboardViewController coupleLeaderboardViewController = null!;
    [FromTemplate] private CoupleInfoViewController coupleInfoViewController = null!;
    [FromTemplate] private CoupleProposalRequestViewController coupleProposalRequestViewController = null!;
    [FromTemplate] private CoupleDailyQuestViewController coupleDailyQuestViewController = null!;
    [FromTemplate] private SceneObject goLoading = null!;

    private CouplePopupTab currentTab = CouplePopupTab.Info;
    [Manager] private CoupleController _coupleController = null!;

    /// <summary>
    /// The values are indexes into btnTabs and labels, so all three have to keep the same order.
    /// </summary>
    private enum CouplePopupTab
    {
        Leaderboard = 0,
        Info = 1,
        Quest = 2,
    }

    private bool HasQuests => Admin.clientSettingSystemData.setting.technicalSetting.coupleClientSetting.isShowCoupleDailyQuest;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tab in Enum.GetValues<CouplePopupTab>())
            btnTabs[(int)tab].SetData(tab.ToString(), Utilities.GetLocalize(labels[(int)tab]), false, _ => Open(tab));
        btnInfo.Clicked += BtnInfo_OnClicked;
        coupleDailyQuestViewController.OnClaimed = MarkQuests;
        coupleProposalRequestViewController.OnGoToOtherPopup = view =>
        {
            this.PostEvent(new GoToSignal(view));
            Hide();
        };
        this.RegisterListener<CoupleDivorceFinalizedSignal>(OnCoupleDivorceFinalized);
        this.RegisterListener<CoupleDataUpdateSignal>(OnMyCoupleDataUpdated);
        // Sets the visible views before any data is there; filling them waits for LoadCoupleData.
        ShowTab(currentTab);
    }

    protected override void OnFirstFrame() => LoadCoupleData();

    private async void LoadCoupleData()
    {
        var quests = btnTabs[(int)CouplePopupTab.Quest];
        // Without a couple there are no tasks for two, so the tab is hidden and the calls below
        // are skipped.
        quests.Object.SetActive(_coupleController.CoupleId != "");
        goLoading.SetActive(true);
        if (_coupleController.CoupleId != "")
        {
            // Without a profile there is nothing to show for a player in a couple, so the popup
            // closes.
            if (await _coupleController.GetCoupleDataFromServer(_coupleController.CoupleId, false) is null)
            {
                if (this.Exists())
                    Hide();
                return;
            }

            await _coupleController.GetGiftCollectionFromServer(_coupleController.CoupleId);
            await _coupleController.GetDailyQuest();
        }

        // The player may have closed or hidden the popup during the calls, and then the views must
        // not be touched.
        if (!this.Exists() || !Object.Active)
            return;
        Open(currentTab);
        goLoading.SetActive(false);
        MarkQuests();
    }

    private void MarkQuests()
    {
        if (HasQuests)
            btnTabs[(int)CouplePopupTab.Quest].ShowNotify(_coupleController.HasClaimableQuest());
    }

    private void Open(CouplePopupTab tab)
    {
        // The clicked button is already chosen at this point, so the former tab is chosen again.
        // This works because currentTab is not changed until after this check.
        if (tab == CouplePopupTab.Quest && !HasQuests)
        {
            Notices.Show("COMING_SOON");
            btnTabs[(int)currentTab].Object.Get<Tab>()!.Choose(true);
            return;
        }

        currentTab = tab;
        ShowTab(tab);
        switch (tab)
        {
            case CouplePopupTab.Leaderboard:
                coupleLeaderboardViewController.Show();
                break;
            // A player in a couple whose profile is not loaded matches none of the Info cases.
            // ShowTab then hides both Info views, and the tab stays empty until a load has brought
            // the profile.
            case CouplePopupTab.Info when _coupleController is { CoupleId: not "", coupleProfileData: { } couple }:
                coupleInfoViewController.SetData(couple, _coupleController.coupleGiftCollectionData);
                break;
            case CouplePopupTab.Info when _coupleController.CoupleId == "":
                coupleProposalRequestViewController.Show();
                break;
            case CouplePopupTab.Quest:
                coupleDailyQuestViewController.SetData();
                break;
        }
    }

    private void ShowTab(CouplePopupTab tab)
    {
        var isCouple = _coupleController.CoupleId != "";
        coupleLeaderboardViewController.Object.SetActive(tab == CouplePopupTab.Leaderboard);
        coupleDailyQuestViewController.Object.SetActive(tab == CouplePopupTab.Quest);
        coupleInfoViewController.Object.SetActive(tab == CouplePopupTab.Info && isCouple && _coupleController.coupleProfileData is not null);
        coupleProposalRequestViewController.Object.SetActive(tab == CouplePopupTab.Info && !isCouple);
    }

    /// <summary>
    /// When the divorce request has been sent, the current tab is opened again and filled from the
    /// controller's data.
    /// </summary>
    private void BtnInfo_OnClicked() => Popups.ShowPopup<CoupleInfoPopup>(UtilityUI.LowPopupContainerTf!).SetData(() => Open(currentTab));

    private void OnCoupleDivorceFinalized(CoupleDivorceFinalizedSignal signal) => Hide();

    /// <summary>
    /// Starts the whole load anew, so a couple won or lost meanwhile also changes the quest tab and
    /// the Info view.
    /// </summary>
    private void OnMyCoupleDataUpdated(CoupleDataUpdateSignal signal) => LoadCoupleData();
}
