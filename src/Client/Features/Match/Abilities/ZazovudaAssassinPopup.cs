/*
 * Lets the player pick one role from a list and confirm it. Setup builds one item per role and
 * stores the callback; a click on an item comes back through SelectAction, which keeps the choice
 * in _selectRole and repaints the items. CastAbility then hands the role to the callback and
 * closes the popup. The items hold no selection of their own.
 */
namespace Duskhollow;

/// <summary>The wolves' assassin names the role of a player: right, and the player dies; wrong, and the assassin does.</summary>
public sealed class ZazovudaAssassinPopup : BasePopup
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private Box _roleContainer = null!;
    [FromTemplate] private Pattern<ZazovudaAssassinPopupItem> _roleItem = null!;
    [FromTemplate] private Button _confirmBtn = null!;
    [FromTemplate] private Text _seatIndexTxt = null!;
    [FromTemplate] private string _selectSpr = "";
    [FromTemplate] private string _unselectSpr = "";

    private readonly List<ZazovudaAssassinPopupItem> _lsItem = [];
    private RoleCode _selectRole = RoleCode.Unknown;
    private Action<RoleCode>? _action;

    /// <param name="action">Gets the role that the player confirms.</param>
    /// <param name="seatIndex">The number that the seat shows.</param>
    public void Setup(IReadOnlyList<RoleCode> lsRole, Action<RoleCode>? action, int seatIndex)
    {
        SetUpLsRole(lsRole);
        _action = action;
        _seatIndexTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("ZazovudaAssassin_seat"), seatIndex.ToString(System.Globalization.CultureInfo.InvariantCulture));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _confirmBtn.Clicked += CastAbility;
    }

    private void SetUpLsRole(IReadOnlyList<RoleCode> lsRole)
    {
        // Items of an earlier Setup go first, or their roles would stand beside the new ones.
        foreach (var old in _lsItem)
            old.Object.DestroyNow();
        _lsItem.Clear();
        foreach (var role in lsRole)
        {
            var item = _roleItem.Copy(_roleContainer);
            item.SetData(role, SelectAction, _selectSpr, _unselectSpr, Assets);
            _lsItem.Add(item);
        }
    }

    private void SelectAction(RoleCode roleCode)
    {
        _selectRole = roleCode;
        // All items are repainted, so the one chosen before loses its mark. The comparison is by
        // role, so a role listed twice would be marked twice.
        foreach (var item in _lsItem)
            item.SetSelect(item.Role == roleCode);
    }

    private void CastAbility()
    {
        // Without a callback or a chosen role the player gets a notice and the popup stays open. A
        // missing callback is reported first, even if no role is chosen either.
        if (_action is null || _selectRole == RoleCode.Unknown)
        {
            var text = Utilities.GetLocalize(_action is null ? "UNKNOWN_ERROR" : "ZazovudaAssassin_select_role_require");
            Popups.ShowNotice(UtilityUI.canvasOverlayTf, text, NoticeSeconds);
            return;
        }

        _action(_selectRole);
        Hide();
    }
}

/// <summary>One role to guess.</summary>
public sealed class ZazovudaAssassinPopupItem : Component
{
    [FromTemplate] private Image _img = null!;
    [FromTemplate] private Text _roleTxt = null!;
    [FromTemplate] private Image _bgBtn = null!;

    private string _selectSpr = "";
    private string _unselectSpr = "";

    public RoleCode Role { get; private set; }

    private Button _btn => Object.Get<Button>()!;

    public void SetData(RoleCode role, Action<RoleCode> action, string selectSpr, string unselectSpr, AssetsManager assetsManager)
    {
        Role = role;
        (_selectSpr, _unselectSpr) = (selectSpr, unselectSpr);
        _img.Sprite = assetsManager.GetIcon(role.Key());
        _roleTxt.Value = Utilities.GetLocalize(role.Key());
        // Handlers from an earlier SetData are dropped, or one click would report the role several
        // times.
        _btn.ClearClicked();
        _btn.Clicked += () => action(Role);
    }

    /// <summary>
    /// Needs the two sprite names that SetData has stored.
    /// </summary>
    public void SetSelect(bool isSelect) => _bgBtn.Sprite = isSelect ? _selectSpr : _unselectSpr;
}
