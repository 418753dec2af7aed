/*
 * Shows a list of roles in pairs, and the details of the chosen one. SetData stores the roles and
 * counts, then calls DetailRole, which fills the details and shows the rows again. DetailRole is
 * also passed down through DoubleShowRoleCell to each ShowRoleCell as the click handler, so a
 * click comes back to the same method and moves the mark.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A list of roles, two in a row, and what the chosen one can do.</summary>
public sealed class ShowRoleViewController : Component
{
    [FromTemplate] private SceneObject _goDetail = null!;
    [FromTemplate] private Image _imgDetail = null!;
    [FromTemplate] private Image roleIconImg = null!;
    [FromTemplate] private Text roleTxt = null!;
    [FromTemplate] private Text abilityTxt = null!;
    [FromTemplate] private Scroll _scroller = null!;
    [FromTemplate] private SceneObject obj_tutorial_youtube_ = null!;
    [FromTemplate] private List _scrollRoles = null!;

    private IReadOnlyList<RoleCode> roles = [];
    private IReadOnlyDictionary<RoleCode, int> counts = new Dictionary<RoleCode, int>();

    public RoleCode Chosen { get; private set; }

    /// <param name="counts">How many of a role are in the match; empty outside one.</param>
    /// <param name="chosen">Unknown opens none.</param>
    public void SetData(IReadOnlyList<RoleCode> roles, IReadOnlyDictionary<RoleCode, int> counts, RoleCode chosen)
    {
        this.roles = roles;
        this.counts = counts;
        DetailRole(chosen);
    }

    /// <summary>Explains a role.</summary>
    public void DetailRole(RoleCode role)
    {
        // Set first, because the rows shown at the end take their mark from it.
        Chosen = role;
        // Neither Unknown nor the enum value 0 is a role to explain; for both, the details give
        // way to the other object.
        var known = role is not RoleCode.Unknown and not 0;
        obj_tutorial_youtube_.SetActive(!known);
        _goDetail.SetActive(known);
        if (known)
        {
            var key = role.Key();
            _imgDetail.Write("tint", Utilities.GetGangCode(role).SideColour());
            roleTxt.Value = Utilities.GetLocalize(key);
            roleIconImg.Sprite = Assets.GetIcon(key);
            abilityTxt.Value = $"{Utilities.GetLocalize(key + "_ABILITY")}\n\n<color=#FFE9A8>{Utilities.GetLocalize(key + "_TARGET")}</color>\n\n{Utilities.GetLocalize(key + "_RULE_DETAIL")}";
            // Without this, the text of a new role could open where the reader had scrolled to in
            // the last one.
            _scroller.ScrollPosition = 0;
            // Counts are empty outside a match, which tells the two events apart. SetData with a
            // known role logs one too, not just a click.
            TrackingService.LogEvent(counts.Count > 0 ? "zGameBtnHelpCheckRole" : "zHomeBtnHelpCheckRole");
        }

        // Five roles make chunks of 2, 2 and 1. The rows are all shown anew at each choice, so
        // that the old mark goes when the new one comes.
        _scrollRoles.Show<DoubleShowRoleCell, RoleCode[]>([.. roles.Chunk(2)], (row, pair) => row.SetData(pair, counts, Chosen, DetailRole));
    }
}

/// <summary>Two roles side by side.</summary>
public sealed class DoubleShowRoleCell : Component
{
    /// <summary>
    /// Needs two cells for a full pair, as the loop fills no more roles than there are cells.
    /// </summary>
    [FromTemplate] private ShowRoleCell[] _lsRoleCell = null!;

    public void SetData(IReadOnlyList<RoleCode> roles, IReadOnlyDictionary<RoleCode, int> counts, RoleCode chosen, Action<RoleCode> choose)
    {
        for (var i = 0; i < _lsRoleCell.Length; i++)
        {
            // The last chunk may hold one role; the spare cell is then hidden and not filled.
            _lsRoleCell[i].Object.SetActive(i < roles.Count);
            if (i < roles.Count)
                _lsRoleCell[i].SetData(roles[i], roles[i] == chosen, counts.GetValueOrDefault(roles[i]), choose);
        }
    }
}

/// <summary>A role in a list.</summary>
public sealed class ShowRoleCell : Component
{
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private Text _txtRole = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate] private SceneObject _imgNormal = null!;
    [FromTemplate] private SceneObject _imgSelected = null!;
    [FromTemplate] private string _imgNormalColor = "";
    [FromTemplate] private string _imgSelectedColor = "";

    private Action<RoleCode>? choose;

    public RoleCode RoleId { get; private set; }

    /// <param name="quantity">0 for a role that isn't in the match.</param>
    public void SetData(RoleCode role, bool isSelected, int quantity, Action<RoleCode> choose)
    {
        this.choose = choose;
        RoleId = role;
        _txtRole.Value = Utilities.GetLocalize(role.Key());
        _imgRole.Sprite = Assets.GetIcon(role.Key());
        // A role missing from the counts arrives here as 0 and shows no number; two of a role read
        // "2X".
        _txtQuantity.Object.SetActive(quantity > 0);
        _txtQuantity.Value = quantity.ToString(CultureInfo.InvariantCulture) + "X";
        _imgNormal.SetActive(!isSelected);
        _imgSelected.SetActive(isSelected);
        foreach (var text in (Text[])[_txtRole, _txtQuantity])
            text.Write("color", isSelected ? _imgSelectedColor : _imgNormalColor);
    }

    /// <summary>
    /// Takes the role and handler of the latest SetData, so a cell can be filled again without
    /// wiring its button twice.
    /// </summary>
    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () => choose?.Invoke(RoleId);
}
