namespace Duskhollow;

/// <summary>The rules of every role and every team of a match.</summary>
public sealed class IngameRoleHelperPopup : BasePopup
{
    [FromTemplate] private TabButton _btnTabRole = null!;
    [FromTemplate] private TabButton _btnTabRule = null!;
    [FromTemplate] private IngameRoleHelperRoleSectionView _roleSectionView = null!;
    [FromTemplate] private IngameRoleHelperRuleSectionView _ruleSectionView = null!;

    /// <param name="roleCode">The role to begin with; unknown for the first one.</param>
    public void SetData(IReadOnlyList<RoleStatusItem> lsRoleStatus, RoleCode roleCode)
    {
        _roleSectionView.SetData(lsRoleStatus, roleCode);
        _ruleSectionView.SetData(lsRoleStatus);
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

/// <summary>A card for each role of the match.</summary>
public sealed class IngameRoleHelperRoleSectionView : Component
{
    [FromTemplate] private List list = null!;

    /// <param name="jumpToRoleCode">The role to begin with; unknown for the first one.</param>
    public void SetData(IReadOnlyList<RoleStatusItem> lsRoleStatusItem, RoleCode jumpToRoleCode)
    {
        var roles = lsRoleStatusItem.Select(static item => item.roleCode).Distinct().ToList();
        list.Show<IngameRoleHelperInfoDetailCellView, RoleCode>(roles, static (card, role) => card.SetData(role));
        if (roles.IndexOf(jumpToRoleCode) is >= 0 and var index)
            list.JumpToDataIndex(index);
    }
}

/// <summary>A card for each team of the match.</summary>
public sealed class IngameRoleHelperRuleSectionView : Component
{
    [FromTemplate] private List list = null!;

    public void SetData(IReadOnlyList<RoleStatusItem> lsRoleStatusItem)
    {
        var gangs = lsRoleStatusItem.Select(static item => Utilities.GetGangCode(item.roleCode)).Distinct().ToList();
        list.Show<IngameRoleHelperInfoDetailCellView, GangCode>(gangs, (card, gang) => card.SetData(gang, gangs.Contains(GangCode.Cupid)));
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

    /// <summary>What the role does, and what else is good to know.</summary>
    public void SetData(RoleCode role) => Write(role.Key(), null, "_ABILITY", "_RULE_DETAIL");

    /// <param name="hasLovers">Whether the village must fear lovers, too.</param>
    public void SetData(GangCode gang, bool hasLovers)
    {
        Write(gang.Key(), "_WIN_CONDITION", "_GANG_DETAIL");
        _txtTitle.Value = Utilities.GetLocalize(gang.WinnerKey());
        if (gang == GangCode.Villager && hasLovers)
            _txtWinCondition.Value += " " + Utilities.GetLocalize("LOVERS_WIN_INSTEAD");
    }

    private void Write(string key, string? winCondition, params string[] details)
    {
        _imgIcon.Sprite = Assets.GetIcon(key);
        _txtTitle.Value = Utilities.GetLocalize(key);
        _txtDetail.Value = string.Join('\n', details.Select(detail => Utilities.GetLocalize(key + detail)));
        _goWinCondition.SetActive(winCondition is not null);
        if (winCondition is not null)
            _txtWinCondition.Value = Utilities.GetLocalize(key + winCondition);
    }
}
