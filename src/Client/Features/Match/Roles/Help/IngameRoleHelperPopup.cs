namespace Duskhollow;

/// <summary>The rules of every role and every team of a match.</summary>
public sealed class IngameRoleHelperPopup : BasePopup
{
    [FromTemplate] private TabButton _btnTabRole = null!;
    [FromTemplate] private TabButton _btnTabRule = null!;
    [FromTemplate] private List _roleSectionView = null!;
    [FromTemplate] private List _ruleSectionView = null!;

    /// <param name="roleCode">The role to begin with; unknown for the first one.</param>
    public void SetData(IReadOnlyList<RoleStatusItem> lsRoleStatus, RoleCode roleCode)
    {
        var roles = lsRoleStatus.Select(static item => item.roleCode).Distinct().ToList();
        _roleSectionView.Show<IngameRoleHelperInfoDetailCellView, RoleCode>(roles, static (card, role) => card.SetData(role));
        _ruleSectionView.Show<IngameRoleHelperInfoDetailCellView, GangCode>([.. roles.Select(Utilities.GetGangCode).Distinct()], static (card, gang) => card.SetData(gang));
        if (roles.IndexOf(roleCode) is >= 0 and var index)
            _roleSectionView.JumpToDataIndex(index);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnTabRole.SetData("role_section", Utilities.GetLocalize("ROLES"), false, _ => Show(roles: true));
        _btnTabRule.SetData("rule_section", Utilities.GetLocalize("RULES"), false, _ => Show(roles: false));
    }

    private void Show(bool roles)
    {
        _roleSectionView.Object.SetActive(roles);
        _ruleSectionView.Object.SetActive(!roles);
    }
}

/// <summary>A role or a team explained.</summary>
public sealed class IngameRoleHelperInfoDetailCellView : CellView
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Text _txtDetail = null!;
    [FromTemplate] private SceneObject _goWinCondition = null!;
    [FromTemplate] private Text _txtWinCondition = null!;

    public void SetData(RoleCode role) => Write(role.Key(), "_RULE_DETAIL", null);

    public void SetData(GangCode gang) => Write(gang.Key(), "_GANG_DETAIL", "_WIN_CONDITION");

    private void Write(string key, string detail, string? winCondition)
    {
        _imgIcon.Sprite = GameInstaller.Instance.GetManager<AssetsManager>().GetIcon(key);
        _txtTitle.Value = Utilities.GetLocalize(key);
        _txtDetail.Value = Utilities.GetLocalize(key + detail);
        _goWinCondition.SetActive(winCondition is not null);
        if (winCondition is not null)
            _txtWinCondition.Value = Utilities.GetLocalize(key + winCondition);
    }
}
