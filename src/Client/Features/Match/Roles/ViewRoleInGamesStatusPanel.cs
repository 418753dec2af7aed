using System.Globalization;

namespace Duskhollow;

/// <summary>The roles of a deck in one line, each with its number.</summary>
public sealed class ViewRoleInGamesStatusPanel : Component
{
    [FromTemplate] private Pattern<ViewRoleStatusViewItem> statusViewItem = null!;
    [FromTemplate] private Box _container = null!;

    private readonly List<ViewRoleStatusViewItem> _lsRoleStatus = [];
    private Action<RoleCode>? _detailRole;

    /// <summary>Shows a deck, one entry a role.</summary>
    public void InitData(IReadOnlyList<RoleStatusItem> listRoleInMatchStatus)
    {
        for (var i = 0; i < Math.Max(listRoleInMatchStatus.Count, _lsRoleStatus.Count); i++)
        {
            if (i == _lsRoleStatus.Count)
                _lsRoleStatus.Add(statusViewItem.Copy(_container));
            _lsRoleStatus[i].Object.SetActive(i < listRoleInMatchStatus.Count);
            _lsRoleStatus[i].DetailRoleActionClicked = _detailRole;
            if (i < listRoleInMatchStatus.Count)
                _lsRoleStatus[i].SetData(listRoleInMatchStatus[i]);
        }
    }

    /// <summary>The same with who has died, and a tap that asks for the rules of a role.</summary>
    public void InitData(IReadOnlyList<RoleStatusItem> listRoleInMatchStatus, Action<RoleCode> detailRole)
    {
        _detailRole = detailRole;
        InitData(listRoleInMatchStatus);
    }
}

/// <summary>A role in the line of a deck.</summary>
public sealed class ViewRoleStatusViewItem : Component
{
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private SceneObject _goDead = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Text _txtQuantity = null!;

    /// <summary>The player wants to know what a role does.</summary>
    public Action<RoleCode>? DetailRoleActionClicked { private get; set; }

    public RoleCode roleCode { get; private set; }

    public void SetData(RoleStatusItem role)
    {
        roleCode = role.roleCode;
        _imgRole.Sprite = Assets.GetIcon(roleCode.Key());
        _goDead.SetActive(role.isDead);
        _txtQuantity.Value = role.nbQuantity > 1 ? role.nbQuantity.ToString(CultureInfo.InvariantCulture) : "";
        _txtQuantity.Object.SetActive(role.nbQuantity > 1);
    }

    protected override void OnCreate() => _btnInfo.Clicked += () => DetailRoleActionClicked?.Invoke(roleCode);
}
