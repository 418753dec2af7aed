/*
 * Fills a clan's first page by handing the clan and its members to the rows of the template, and
 * sends the request to join. SetData has to come first, because the button's handler, the reply to
 * the request and clanId all read the clan it stores. A request that succeeds ends in one of two
 * ways: an open clan raises OnRequestJoinClanSuccess, while any other type is marked as applied
 * and the button stays disabled. A level-up in the milestone row is passed on as an event, but a
 * bought pack refills the page in place.
 */
namespace Duskhollow;

/// <summary>The first page of a clan: who it is, who is in it, and how far it is. Others can ask to join here.</summary>
public sealed class ClanGeneralInfoViewController : Component
{
    private const string TAG = "ClanGeneralInfoViewController";

    [FromTemplate] private ClanHeaderCellViewController _clanHeaderCellViewController = null!;
    [FromTemplate] private ClanInfoRowViewController _clanInfoRowViewController = null!;
    [FromTemplate] private ClanDistinguishedMembersRowViewController _clanDistinguishedMembersRowViewController = null!;
    [FromTemplate] private ClanWeeklyMilestoneRowViewController _clanWeeklyMilestoneRowViewController = null!;
    [FromTemplate] private Button _btnRequestJoinClan = null!;
    [FromTemplate] private Text _txtRequestJoinClan = null!;

    private List<ClanMember> lsClanMember = [];
    private Clan clan = new();

    /// <summary>The player is a member from now on.</summary>
    public event Action? OnRequestJoinClanSuccess;

    public event Action? OnClanLevelUpSuccess;

    /// <summary>Whose page it is.</summary>
    public string clanId => clan.clanId;

    private static bool IsInClan => ClanScreens.World.MyClanId != "";

    public void SetData(List<ClanMember> lsClanMember, Clan clanData, bool isMyClan)
    {
        (this.lsClanMember, clan) = (lsClanMember, clanData);
        _clanHeaderCellViewController.SetData(clan, isMyClan, isShowBackground: true);
        _clanInfoRowViewController.SetData(clan);
        _clanDistinguishedMembersRowViewController.SetData(lsClanMember, clan, isMyClan);
        _clanWeeklyMilestoneRowViewController.Object.SetActive(isMyClan);
        if (isMyClan)
            _clanWeeklyMilestoneRowViewController.SetData(ClanScreens.Setting, clan);
        // Belonging to some other clan hides the button too, so a member who looks at a second
        // clan can't ask to join it.
        _btnRequestJoinClan.Object.SetActive(!isMyClan && !IsInClan);
        ShowRequest();
    }

    protected override void OnCreate()
    {
        _btnRequestJoinClan.Clicked += BtnRequestJoinClan_OnClicked;
        _clanWeeklyMilestoneRowViewController.OnLevelUpSuccess += () => OnClanLevelUpSuccess?.Invoke();
        // ClanSupportPackPopup calls ReadAnew before this is raised, so the page is filled from
        // the world's clan; the one already shown is kept if the world has none.
        _clanWeeklyMilestoneRowViewController.OnBuySupportPackSuccess += () => SetData(ClanScreens.World.clanMembers, ClanScreens.World.clanInfo ?? clan, isMyClan: true);
    }

    private void ShowRequest()
    {
        _btnRequestJoinClan.Interactable = !clan.isApplied;
        _txtRequestJoinClan.Value = Utilities.GetLocalize(clan.isApplied ? "CLAN_REQUEST_JOIN_CLAN_SENT" : "CLAN_REQUEST_JOIN_CLAN");
    }

    private void BtnRequestJoinClan_OnClicked()
    {
        if (IsInClan)
        {
            Log.Error(TAG, "BtnRequestJoinClan_OnClicked: user is already joined clan but btn request join clan is active");
            return;
        }

        // whoever can't open the clan's screen yet would be a member without a way in or out
        if (HomeFeatureManager.TellClansLater())
            return;
        // Counts the list given to SetData, so the notice comes without asking the service: 30
        // members with a maxMember of 30 stop here.
        if (lsClanMember.Count >= clan.maxMember)
        {
            Notices.Show("CLAN_FULL_MEMBER");
            return;
        }

        TrackingService.LogEvent("btn_request_clan");
        UtilityUI.ShowLoadingWaiting(true);
        // Disabled before the call so that a second tap can't send another request while the first
        // is under way; the failure callback enables it again.
        _btnRequestJoinClan.Interactable = false;
        ClanScreens.World.JoinClan(clan.clanId, OnJoined, () =>
        {
            UtilityUI.ShowLoadingWaiting(false);
            if (this.Exists())
                _btnRequestJoinClan.Interactable = true;
        });
    }

    private void OnJoined()
    {
        UtilityUI.ShowLoadingWaiting(false);
        Notices.Show(clan.clanType == ClanType.Open ? "JoinClanSuccess" : "SendRequestJoinClan");
        // The page may have closed during the request. The loading screen and the notice are dealt
        // with above, as they matter to the player even then.
        if (!this.Exists())
            return;
        if (clan.clanType == ClanType.Open)
        {
            _btnRequestJoinClan.Object.SetActive(false);
            OnRequestJoinClanSuccess?.Invoke();
            return;
        }

        clan.isApplied = true;
        ShowRequest();
    }
}
