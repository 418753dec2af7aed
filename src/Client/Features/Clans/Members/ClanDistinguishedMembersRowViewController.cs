/*
 * Fills a list of small member cells in one of two ways, chosen by isMyClan. For the player's own
 * clan the members are ranked by this week's active points and show those points; for another clan
 * they keep the order given and show their roles and the member count. SetData on the row
 * controller picks title, order and mode, and each cell then switches its own parts to match. A
 * tap on a cell opens that member's profile.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The best members of the player's clan this week, or everybody in another clan.</summary>
public sealed class ClanDistinguishedMembersRowViewController : Component
{
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtMemberCount = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<ClanMemberSmallCellViewController> _cellView = null!;

    public void SetData(List<ClanMember> lsClanMember, Clan clan, bool isMyClan)
    {
        // Written in both modes, for instance as "12 / 30", but hidden for the player's own clan.
        _txtMemberCount.Value = string.Create(CultureInfo.InvariantCulture, $"{lsClanMember.Count} / {clan.maxMember}");
        _txtMemberCount.Object.SetActive(!isMyClan);
        _txtTitle.Value = Utilities.GetLocalize(isMyClan ? "TOP_CLAN_CONTRIBUTED_MEMBERS_TITLE" : "CLAN_MEMBER_JOINED_TITLE");
        // Both branches make a new list, so the caller's order isn't disturbed. The ranking is
        // stable and leaves nobody out: points of 5, 9 and 5 become 9, 5, 5, with the two fives in
        // the order they came.
        List<ClanMember> shown = isMyClan ? [.. lsClanMember.OrderByDescending(static member => member.clanContribution.thisWeekActivePoint)] : [.. lsClanMember];
        _scroller.Show(shown, (cell, member) => cell.SetData(member, isShowRole: !isMyClan), _cellView);
    }
}

/// <summary>A member among others, with their points or their role.</summary>
public sealed class ClanMemberSmallCellViewController : CellView
{
    [FromTemplate] private Button _btnViewMemberInfo = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Box _rtAvatar = null!;
    [FromTemplate] private Text _txtMemberName = null!;
    [FromTemplate] private Text _txtMemberRole = null!;
    [FromTemplate] private SceneObject _goClanRoleLeader = null!;
    [FromTemplate] private SceneObject _goClanRoleElder = null!;
    [FromTemplate] private SceneObject _goClanRoleMember = null!;
    [FromTemplate] private SceneObject _goClanActivePoint = null!;
    [FromTemplate] private Text _txtMemberActivePoint = null!;

    private AvatarView picture = null!;
    /// <summary>
    /// Replaced by every SetData. The click handler reads it at the moment of the tap, so a cell
    /// filled again opens the member it shows now.
    /// </summary>
    private ClanMember _clanMember = new();

    public void SetData(ClanMember clanMember, bool isShowRole)
    {
        _clanMember = clanMember;
        _txtMemberName.Value = PlayerText.AsWritten(clanMember.playerName);
        _txtMemberRole.Value = Utilities.GetLocalize(clanMember.role.ToString());
        _txtMemberRole.Object.SetActive(isShowRole);
        // At most one of the three marks is on. All are off when roles aren't shown, or when the
        // member has some other role.
        _goClanRoleLeader.SetActive(isShowRole && clanMember.role == ClanRole.Leader);
        _goClanRoleElder.SetActive(isShowRole && clanMember.role == ClanRole.Elder);
        _goClanRoleMember.SetActive(isShowRole && clanMember.role == ClanRole.Member);
        _goClanActivePoint.SetActive(!isShowRole);
        _txtMemberActivePoint.Value = Utilities.FormatNumberWithCommas(clanMember.clanContribution.thisWeekActivePoint);
        picture.Show(clanMember.playerId, clanMember.avatar.currentAvatar);
        SetFrameAndBadge();
    }

    protected override void OnCreate()
    {
        // Has to exist before SetData uses it; the cell owns it and disposes of it in OnDestroyed.
        picture = new AvatarView(_imgAvatar);

        // whoever comes from the clan's page is at the clan already
        _btnViewMemberInfo.Clicked += () => ViewInfoPlayerPopup.Open(_clanMember.playerId, isEnableOpenClanBtn: false);
    }

    protected override void OnDestroyed() => picture.Dispose();

    private void SetFrameAndBadge()
    {
        var frame = _clanMember.avatar.frame;
        // A cell can be filled more than once, and without this the new frame would be added to
        // the old one.
        _rtAvatar.Object.DestroyChildren();
        var made = Assets.LoadSkinPrefab((frame == "" ? Constant.PATH_DEFAULT_FRAME : frame).ToLowerInvariant(), _rtAvatar.Object);
        // If no frame could be made, or it has no controller, the cell simply goes without this
        // setting.
        if (made?.Get<FrameController>() is { } controller)
            controller.IsProfile = true;
    }
}
