/*
 * Lists the roles of a match under the headings of their teams, with the player's own role
 * explained on a card. SetData turns the deck into flat rows with RowsOf, and the list then asks
 * this class, as its owner, for the number, size and view of the rows. One Row record stands for
 * three kinds of row, told apart by which of its codes are Unknown. A click on a role runs through
 * its cell to OnRoleInfoClicked, which opens the detailed popup and hides the menu.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The roles of a match by their teams. Each leads to its rules.</summary>
public sealed class IngameRoleHelperContextMenu : ContextMenu, IListOwner
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<IngameRoleHelperGangCellView> _gangCellViewPrefab = null!;
    [FromTemplate] private Pattern<IngameRoleHelperLineCellView> _lineCellViewPrefab = null!;
    [FromTemplate] private Pattern<IngameRoleHelperRoleInfoCellView> _roleInfoCellViewPrefab = null!;

    [FromTemplate] private SceneObject cardOwnRole = null!;
    [FromTemplate] private Image imgOwnRole = null!;
    [FromTemplate] private Text txtOwnRole = null!;
    [FromTemplate] private Text txtOwnAbility = null!;
    [FromTemplate] private Text txtOwnTarget = null!;

    private readonly List<Row> _lsDataSource = [];
    /// <summary>
    /// Kept for OnRoleInfoClicked, which hands the popup the whole list along with the clicked
    /// role.
    /// </summary>
    private IReadOnlyList<RoleStatusItem> _lsRoleInMatch = [];

    /// <param name="lsRoleInMatch">One for each card of the deck, those of a team together.</param>
    /// <param name="own">Explained above all others; null for none.</param>
    public void SetData(IReadOnlyList<RoleStatusItem> lsRoleInMatch, PlayerData? own = null)
    {
        ShowOwn(own);
        _lsRoleInMatch = lsRoleInMatch;
        _lsDataSource.Clear();
        _lsDataSource.AddRange(RowsOf(lsRoleInMatch.Select(static item => item.roleCode)));
        // The list gets its rows through the owner, so both must be ready before ReloadData. The
        // layout comes next, because the heights below are read from it.
        _scroller.Owner = this;
        _scroller.ReloadData();
        Game.Current.LayoutNow();
        // What the menu needs besides the list. With a menu of 500, a view of 400 and rows of 250
        // in all, this is 100 and the menu shrinks to 350; rows of 900 leave it at 500.
        var around = _rtContextMenu.Height - _scroller.View;
        _rtContextMenu.Write("height", FormattableString.Invariant($"{Math.Min(_rtContextMenu.Height, _scroller.Length + around)}"));
    }

    public int GetNumberOfCells(List list) => _lsDataSource.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        // The order of the cases matters: a line also fits the pattern for headings, so it has to
        // be tested first.
        switch (_lsDataSource[dataIndex])
        {
            case { Role: RoleCode.Unknown, Gang: GangCode.Unknown }:
                return list.GetCellView(_lineCellViewPrefab);
            case { Role: RoleCode.Unknown } header:
                var team = list.GetCellView(_gangCellViewPrefab);
                team.SetData(header.Gang);
                return team;
            case var entry:
                var role = list.GetCellView(_roleInfoCellViewPrefab);
                role.SetData(entry.Role, entry.Count, OnRoleInfoClicked);
                return role;
        }
    }

    /// <summary>A heading for each gang, each role once with its number, and lines between roles of one gang.</summary>
    internal static IEnumerable<Row> RowsOf(IEnumerable<RoleCode> deck)
    {
        // Unknown at first, so that the first role of a known gang gets a heading and not a line.
        var before = GangCode.Unknown;
        // GroupBy keeps the order in which roles first appear. A, A, B of the village and C of the
        // wolves give a village heading, A with 2, a line, B with 1, a wolf heading and C with 1.
        // A team that weren't together in the deck would get its heading again.
        foreach (var role in deck.GroupBy(static role => role))
        {
            var gang = Utilities.GetGangCode(role.Key);
            yield return new Row(gang == before ? GangCode.Unknown : gang, RoleCode.Unknown, 0);
            yield return new Row(gang, role.Key, role.Count());
            before = gang;
        }
    }

    private void ShowOwn(PlayerData? own)
    {
        cardOwnRole.SetActive(own is { roleCode: not RoleCode.Unknown });
        if (own is not { roleCode: not RoleCode.Unknown and var role })
            return;
        imgOwnRole.Sprite = Assets.GetIcon(role.Key());
        txtOwnRole.Value = Utilities.GetLocalize(role.Key());
        // Both keys follow the player's present state: a gunner with one bullet left who hasn't
        // been robbed reads GUNNER_ABILITY.last, not the usual text.
        txtOwnAbility.Value = Utilities.GetLocalize(own.AbilityKey());
        txtOwnTarget.Value = Utilities.GetLocalize(own.TargetKey());
    }

    private void OnRoleInfoClicked(RoleCode role)
    {
        Popups.ShowPopup<IngameRoleHelperPopup>(UtilityUI.canvasOverlayTf!).SetData(_lsRoleInMatch, role);
        Hide();
    }

    /// <summary>A role with its number; without a role the heading of a team; without a team a line.</summary>
    internal sealed record Row(GangCode Gang, RoleCode Role, int Count);
}

/// <summary>The heading of a team.</summary>
public sealed class IngameRoleHelperGangCellView : CellView
{
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Text _txtGang = null!;
    [FromTemplate] private string _clWolfGang = "";
    [FromTemplate] private string _clVillageGang = "";
    [FromTemplate] private string _clThirdPartyGang = "";

    public void SetData(GangCode gang)
    {
        _txtGang.Value = Utilities.GetLocalize(gang.SideKey());
        // Any gang but wolves and village takes the third colour, the same split that SideKey
        // makes for the text.
        _imgBg.Write("tint", gang switch
        {
            GangCode.Zazovuda => _clWolfGang,
            GangCode.Villager => _clVillageGang,
            _ => _clThirdPartyGang,
        });
    }
}

/// <summary>A line between two roles.</summary>
public sealed class IngameRoleHelperLineCellView : CellView;

/// <summary>A role, and how often it is in the match.</summary>
public sealed class IngameRoleHelperRoleInfoCellView : CellView
{
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private Text _txtRole = null!;
    [FromTemplate] private Button _btnDetail = null!;

    private Action? open;

    public void SetData(RoleCode role, int count, Action<RoleCode> open)
    {
        this.open = () => open(role);
        _imgRole.Sprite = Assets.GetIcon(role.Key());
        _txtRole.Value = $"{count.ToString(CultureInfo.InvariantCulture)} {Utilities.GetLocalize(role.Key())}";
    }

    /// <summary>
    /// Attached once, and reads the field at the click, so SetData can run again without adding a
    /// second handler.
    /// </summary>
    protected override void OnCreate() => _btnDetail.Clicked += () => open?.Invoke();
}
