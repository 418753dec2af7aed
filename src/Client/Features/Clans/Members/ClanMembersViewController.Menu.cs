/*
 * Runs the small menu that opens beside a tapped member row. The row's tap stores the member in
 * chosen and then opens either the menu or, for a player who may not decide, the profile.
 * RightsOver settles which buttons are seen, and each button hides the menu before it opens its
 * popup. When a promotion or removal succeeds, OnDone reads the clan again and refills the page
 * through SetData.
 */
namespace Duskhollow;

// What the player may do with a member who was tapped.
public sealed partial class ClanMembersViewController
{
    [FromTemplate] private Box morePopupObj = null!;
    [FromTemplate] private Button promoteLeaderBtn = null!;
    [FromTemplate] private Button promoteElderBtn = null!;
    [FromTemplate] private Button promoteMemberBtn = null!;
    [FromTemplate] private Button kickBtn = null!;
    [FromTemplate] private Button profileBtn = null!;
    [FromTemplate] private Text nameMorePopupTxt = null!;

    /// <summary>
    /// The member the menu is about. Hiding the menu leaves it in place, so the button handlers can
    /// hide first and use it afterwards.
    /// </summary>
    private ClanMember chosen = new();

    /// <summary>What one role may do with another; everybody may look at a profile.</summary>
    internal static (bool MakeLeader, bool MakeElder, bool MakeMember, bool SendAway) RightsOver(ClanRole mine, ClanRole other) => (mine, other) switch
    {
        (ClanRole.Leader, ClanRole.Elder) => (true, false, true, false),
        (ClanRole.Leader, ClanRole.Member) => (true, true, false, true),
        (ClanRole.Leader, ClanRole.None) => (true, true, true, true),
        (ClanRole.Elder, ClanRole.Member or ClanRole.None) => (false, false, false, true),
        _ => default,
    };

    protected override void Tick()
    {
        var pointer = Game.Current.Pointer;
        // Presses on the list are left out because a tapped row closes an open menu itself. If the
        // press closed it here first, the tap that follows would find it closed and open it again.
        if (morePopupObj.Object.ActiveSelf && pointer.WentDown && !morePopupObj.Contains(pointer.PressedAt) && !_scroller.Contains(pointer.PressedAt))
            HideMenu();
    }

    private void ListenToMenu()
    {
        promoteLeaderBtn.Clicked += () => Promote(ClanRole.Leader);
        promoteElderBtn.Clicked += () => Promote(ClanRole.Elder);
        promoteMemberBtn.Clicked += () => Promote(ClanRole.Member);
        kickBtn.Clicked += SendAway;
        profileBtn.Clicked += ShowProfile;
    }

    private void InfoClanMemberRow_InfoMemberClicked(ClanMember clanMember, float posY)
    {
        // While the menu is open, a tap on any row just closes it; it takes a second tap to open
        // it for another member.
        if (morePopupObj.Object.ActiveSelf)
        {
            HideMenu();
            return;
        }

        chosen = clanMember;
        if (ClanScreens.MayDecide)
            OpenMorePopup(ClanScreens.World.roleInClan, clanMember, posY);
        else
            ShowProfile();
    }

    private void OpenMorePopup(ClanRole clanRoleMine, ClanMember clanMember, float posY)
    {
        // An elder who taps another elder gets four times false, so none of these four buttons is
        // shown.
        var rights = RightsOver(clanRoleMine, clanMember.role);
        promoteLeaderBtn.Object.SetActive(rights.MakeLeader);
        promoteElderBtn.Object.SetActive(rights.MakeElder);
        promoteMemberBtn.Object.SetActive(rights.MakeMember);
        kickBtn.Object.SetActive(rights.SendAway);
        nameMorePopupTxt.Value = PlayerText.AsWritten(clanMember.playerName);
        morePopupObj.Object.SetActive(true);
        Game.Current.Keyboard.Listen(Key.Escape, morePopupObj, () =>
        {
            HideMenu();
            return true;
        });
        // The buttons switched above can change the height of the menu, which is read just below,
        // so the layout must be up to date first.
        Game.Current.LayoutNow();

        // level with the row, but whole
        var room = morePopupObj.Outer!;
        // The farthest the menu may move up or down. A room 1000 high and a menu of 400 give (1000
        // - 400) / 2 - 20 = 280, so a row 350 below the middle moves it by 280. A menu too tall
        // for the room gets 0, which also keeps the bounds of the clamp in order.
        var most = Math.Max(0, (room.Height - morePopupObj.Height) / 2 - 20);
        morePopupObj.Shift = new(0, Math.Clamp(posY - room.ToScreen(new(0, room.Height / 2)).Y, -most, most));
    }

    private void HideMenu() => morePopupObj.Object.SetActive(false);

    private void ShowProfile()
    {
        HideMenu();
        ViewInfoPlayerPopup.Open(chosen.playerId);
    }

    private void Promote(ClanRole role)
    {
        HideMenu();
        Popups.ShowPopup<PromoteMemberClanPopup>(UtilityUI.LowPopupContainerTf!).SetData(chosen, role, OnDone, null);
    }

    private void SendAway()
    {
        HideMenu();
        Popups.ShowPopup<KickMemberClanPopup>(UtilityUI.LowPopupContainerTf!).SetData(chosen, OnDone, null);
    }

    private async void OnDone()
    {
        Notices.Show("Success");
        // The page is refilled only if the read worked, the page is still there and the player
        // still has a clan.
        if (await ClanScreens.ReadAnew() && this.Exists() && ClanScreens.World.clanInfo is { } clan)
            SetData(ClanScreens.World.clanMembers, clan);
    }
}
