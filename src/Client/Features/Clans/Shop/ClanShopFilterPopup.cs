/*
 * Offers the shop's filters in rows and reports the choice. Init sets the rows and the callback,
 * and activation draws them. A click passes from the cell through the callback its row handed it
 * to Select, which stores the level, redraws the mark and tells the owner. Choosing leaves the
 * popup open; the close button or Escape hides it.
 */
namespace Duskhollow;

/// <summary>Chooses which outfits of the clan's shop show.</summary>
public sealed class ClanShopFilterPopup : Component
{
    /// <summary>
    /// Must not exceed the cells in a row's template, since ClanShopFilterRow leaves out values
    /// that have no cell.
    /// </summary>
    private const int NUM_OF_COL = 2;

    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<ClanShopFilterRow> cellView = null!;
    [FromTemplate] private Button btnClose = null!;

    private List<int[]> dataSources = [];
    private Action<int>? cbSelect;

    /// <summary>What the player has chosen.</summary>
    public int CurrentLevel { get; set; } = ClanShopPopup.NotOwned;

    /// <param name="lsFilters">The levels of which there are outfits.</param>
    /// <param name="cbSelect">Gets what was chosen.</param>
    public void Init(IReadOnlyList<int> lsFilters, Action<int> cbSelect)
    {
        this.cbSelect = cbSelect;
        // The two fixed choices fill the first row and the levels follow in pairs: 1, 2, 3 become
        // [1, 2] and [3].
        dataSources = [[ClanShopPopup.NotOwned, ClanShopPopup.All], .. lsFilters.Chunk(NUM_OF_COL)];
        // A hidden popup needs no drawing here, because OnActivated draws when it opens.
        if (Object.Active)
            Show();
    }

    public void Hide() => Object.SetActive(false);

    protected override void OnCreate() => btnClose.Clicked += Hide;

    protected override void OnActivated()
    {
        Show();
        // Escape is listened for only while the popup is active; OnDeactivated ends it.
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            Hide();
            return true;
        });
    }

    protected override void OnDeactivated() => Game.Current.Keyboard.Forget(this);

    private void Show() => scroller.Show(dataSources, (row, levels) => row.SetData(levels, CurrentLevel, Select), cellView);

    private void Select(int level)
    {
        CurrentLevel = level;
        Show();
        cbSelect?.Invoke(level);
    }
}

/// <summary>Some of the choices, side by side.</summary>
public sealed class ClanShopFilterRow : CellView
{
    [FromTemplate] private ClanShopFilterCell[] lsCells = [];

    public void SetData(int[] values, int currentLevel, Action<int> cbSelect)
    {
        // The last row can have fewer values than cells, and rows may be reused, so each cell is
        // switched on or off every time.
        for (var i = 0; i < lsCells.Length; i++)
        {
            lsCells[i].Object.SetActive(i < values.Length);
            if (i < values.Length)
                lsCells[i].SetData(values[i], currentLevel, cbSelect);
        }
    }
}

/// <summary>One choice.</summary>
public sealed class ClanShopFilterCell : Component
{
    [FromTemplate] private Text txtLevel = null!;
    [FromTemplate] private SceneObject goSelected = null!;

    private Action<int>? cbSelect;
    private int level;

    private Button Btn => Object.Get<Button>()!;

    public void SetData(int level, int currentLevel, Action<int> cbSelect)
    {
        (this.level, this.cbSelect) = (level, cbSelect);
        txtLevel.Value = ClanShopPopup.FilterName(level);
        goSelected.SetActive(level == currentLevel);
        Btn.BlocksPointer = level != currentLevel;
    }

    /// <summary>
    /// Attached once, and the fields are read at the click, so a cell that was given another level
    /// reports the current one.
    /// </summary>
    protected override void OnCreate() => Btn.Clicked += () => cbSelect?.Invoke(level);
}
