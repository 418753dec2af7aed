/*
 * Shows one clan member in the list: name, role, picture, crown, online state and two contribution
 * numbers. ContributionOf picks the icon and both numbers for a type, and the page sorts with it
 * too. SetData binds the row to a member and signs it up for that member's online changes; a tap
 * hands the member and the row's place on the screen to the page.
 */
namespace Duskhollow;

/// <summary>A member with what they have brought the clan: this week and in all.</summary>
public sealed class InfoClanMemberRow : CellView
{
    [FromTemplate] private Button infoMemberBtn = null!;
    [FromTemplate] private Image avatarImg = null!;
    [FromTemplate] private Image _crownImg = null!;
    [FromTemplate] private SceneObject onlineObj = null!;
    [FromTemplate] private Text nameTxt = null!;
    [FromTemplate] private Text roleTxt = null!;
    [FromTemplate] private Image imgWeeklyContribution = null!;
    [FromTemplate] private Text txtWeeklyContribution = null!;
    [FromTemplate] private Image imgTotalContribution = null!;
    [FromTemplate] private Text txtTotalContribution = null!;

    private AvatarView picture = null!;
    private ClanMember clanMember = new();

    /// <summary>A member was tapped, so far below the middle of the screen.</summary>
    public Action<ClanMember, float>? InfoMemberClicked { private get; set; }

    /// <summary>What counts of a member, this week and in all.</summary>
    public static (string Icon, int Weekly, int Total) ContributionOf(ClanMember member, ClanMemberContributionType type) => type switch
    {
        ClanMemberContributionType.ClanGem => ("cg", member.clanContribution.thisWeekGem, member.gemDonated),
        ClanMemberContributionType.Trophy => ("trophy", member.clanContribution.thisWeekTrophy, member.trophy),
        ClanMemberContributionType.ActivePoint => ("active_point", member.clanContribution.thisWeekActivePoint, member.activePoint),
        _ => ("", 0, 0),
    };

    public void SetData(ClanMember member, ClanMemberContributionType contributionType)
    {
        // Stored first, as the online state below and the click handler both read it from the
        // field.
        clanMember = member;
        nameTxt.Value = PlayerText.AsWritten(member.playerName);
        roleTxt.Value = Utilities.GetLocalize(member.role.ToString());
        // A type that ContributionOf has no case for shows 0 in both columns.
        var (icon, weekly, total) = ContributionOf(member, contributionType);
        imgWeeklyContribution.Sprite = imgTotalContribution.Sprite = icon;
        txtWeeklyContribution.Value = Utilities.FormatNumberWithCommas(weekly);
        txtTotalContribution.Value = Utilities.FormatNumberWithCommas(total);
        SetPlayerOnlineStatusUI();
        // Assigned and not added, so a member tells one row, the last that showed it. A row since
        // given to another member redraws from its own field, and a destroyed row does nothing.
        member.PlayerOnlineStatusUpdateEvent = SetPlayerOnlineStatusUI;
        picture.Show(member.playerId, member.avatar.currentAvatar);
        CrownManager.CheckShowCrown(member.playerId, _crownImg, member.avatar.crown);
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(avatarImg);
        // Member and position are both read at the tap, so scrolling or refilling the row
        // beforehand does no harm. The menu uses the height to line itself up with the row.
        infoMemberBtn.Clicked += () => InfoMemberClicked?.Invoke(clanMember, Box.ToScreen(default).Y);
    }

    protected override void OnDestroyed() => picture.Dispose();

    private void SetPlayerOnlineStatusUI()
    {
        if (this.Exists())
            onlineObj.SetActive(clanMember.IsOnline);
    }
}
