/*
 * Lets the player pick one value from a row, moving by arrows. The choice is kept in id as a place
 * in datasource; SetId and Step change it and then make the scroller jump there. The scroller asks
 * back through the IListOwner methods for the count, the width and the cells. OnCreate loads the
 * template's values, so those can be chosen and read only after it has run.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Shows one value of several. Its arrows step through them, round and round.</summary>
public sealed class HorizontalJumpToScroll : Component, IListOwner
{
    [FromTemplate] private List hScroller = null!;
    [FromTemplate] private Pattern<HorizontalRowCell> horizontalRowCell = null!;
    [FromTemplate] private Button BtnLeft = null!;
    [FromTemplate] private Button BtnRight = null!;
    /// <summary>
    /// 0, 1 and 2 each choose a list of ConstantClan; another number, such as the default -1, adds
    /// no values.
    /// </summary>
    [FromTemplate(Optional = true)] private int CellKind = -1;
    [FromTemplate(Optional = true)] private float hScrollerTweenTime = 0.1f;

    /// <summary>Whether the value can't be changed.</summary>
    [FromTemplate(Optional = true)] private bool IsLock;

    private readonly List<HorizontalRowData> datasource = [];
    private int id;
    private float width;

    /// <summary>Adds values, and before them those that the template asks for.</summary>
    public void SetData(IEnumerable<string> contents)
    {
        string[] values =
        [
            .. CellKind switch
            {
                0 => ConstantClan.ListTypeClan,
                1 => ConstantClan.ListRequireTrophy,
                2 => ConstantClan.ListClanPermision,
                _ => [],
            },
            .. contents,
        ];
        // Appends without clearing, so a second call puts its values behind the present ones and
        // adds the template's list again.
        datasource.AddRange(values.Select((value, index) => new HorizontalRowData(datasource.Count + index, value)));
        hScroller.Owner = this;
    }

    public int GetId() => id;

    public void SetId(int id)
    {
        this.id = id;
        JumpToId();
    }

    /// <summary>
    /// Needs an id within datasource; an empty picker has no content to give and the access throws.
    /// </summary>
    public string GetContent() => datasource[id].Content;

    /// <summary>The place of a value; -1 when it isn't there.</summary>
    public int IndexOf(string content) => datasource.FindIndex(row => row.Content == content);

    public void JumpToId() => hScroller.JumpToDataIndex(id);

    public void ActivateEditOptions() => ShowArrows(true);

    public void DeactivateEditOptions() => ShowArrows(false);

    public int GetNumberOfCells(List list) => datasource.Count;

    public float GetCellViewSize(List list, int dataIndex) => width;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var cell = list.GetCellView(horizontalRowCell);
        cell.SetHorizontalRowData(datasource[dataIndex]);
        cell.InitUI();
        return cell;
    }

    protected override void OnCreate()
    {
        SetData([]);
        // Cells look up their text in InitUI, which runs when the list fetches them, so a new
        // language needs a reload.
        this.RegisterListener<OnChangeLanguageSignal>(_ => Reload());
        BtnLeft.Clicked += () => Step(-1);
        BtnRight.Clicked += () => Step(1);
    }

    protected override void OnFirstFrame()
    {
        if (IsLock)
            DeactivateEditOptions();
    }

    // each value is as wide as the picker, which is only known now
    protected override void LateTick()
    {
        if (width == hScroller.View)
            return;
        width = hScroller.View;
        Reload();
    }

    private void Reload()
    {
        hScroller.ReloadData();
        JumpToId();
    }

    private void Step(int by)
    {
        // Adding the count keeps the remainder from going negative. With 4 values, a step left
        // from 0 gives (0 - 1 + 4) % 4 = 3, and a step right from 3 gives 0. Both are round steps,
        // which jump at once with the arrows left enabled; an ordinary step slides, and the arrows
        // stay disabled until ReEnableButton. Needs at least one value.
        var isRound = id + by < 0 || id + by >= datasource.Count;
        id = (id + by + datasource.Count) % datasource.Count;
        BtnLeft.Interactable = BtnRight.Interactable = isRound;
        hScroller.JumpToDataIndex(id, seconds: isRound ? 0 : hScrollerTweenTime, done: ReEnableButton);
    }

    private void ReEnableButton() => BtnLeft.Interactable = BtnRight.Interactable = true;

    private void ShowArrows(bool show)
    {
        BtnLeft.Object.SetActive(show);
        BtnRight.Object.SetActive(show);
    }
}

public sealed record HorizontalRowData(int Id, string Content);

/// <summary>A value of a picker.</summary>
public sealed class HorizontalRowCell : CellView
{
    [FromTemplate] private Text TxtContent = null!;

    private HorizontalRowData? data;

    public void SetHorizontalRowData(HorizontalRowData data) => this.data = data;

    /// <summary>
    /// NumberStyles.None takes plain digits only: "1000" is formatted as a number, while "-5" or a
    /// word is looked up as a text to translate.
    /// </summary>
    public void InitUI() => TxtContent.Value = long.TryParse(data?.Content, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
        ? Utilities.FormatNumberWithCommas(number)
        : Utilities.GetLocalize(data?.Content ?? "");
}
