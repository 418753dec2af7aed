using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A virtualised list: a scroll area that holds only the rows in sight, however many there are. Its owner says how long they are and fills them.</summary>
public partial class List : Scroll
{
    /// <summary>Length of a row that is as long as its content needs.</summary>
    public const float Auto = float.NaN;

    private IListOwner? owner;
    private bool loop;
    private SKSize? fold;

    public override string Element => "List";

    /// <summary>Who answers what the list shows. Without one it is a plain scroll area.</summary>
    public IListOwner? Owner
    {
        get => owner;
        set
        {
            if (owner == value)
                return;
            owner = value;
            // the owner may still be getting ready
            Reload(new Goal(), now: false);
        }
    }

    /// <summary>Number of data, as of the last reload.</summary>
    public int Count { get; private set; }

    /// <summary>Room between the rows.</summary>
    public float Spacing
    {
        get => Across ? GapAcross : GapDown;
        set => Write("gap", FormattableString.Invariant($"{value}"));
    }

    public override bool TooLong => Endlessly || base.TooLong;

    /// <summary>Number of the first row of which something can be seen; -1 without any.</summary>
    public int FirstVisible => Sight() is (var from, var to) && to >= from ? DataOf(from) : -1;

    /// <summary>Number of the last row of which something can be seen; -1 without any.</summary>
    public int LastVisible => Sight() is (var from, var to) && to >= from ? DataOf(to) : -1;

    /// <summary>Where it stands: from 0 at the start to 1 at the end, whatever its direction.</summary>
    public float NormalizedScrollPosition
    {
        get => ScrollSize > 0 ? ScrollPosition / ScrollSize : 0;
        set => Aim(new Goal(Share: value));
    }

    /// <summary>A row has come into the list, or has left it.</summary>
    public event Action<CellView>? CellVisibilityChanged;

    /// <summary>Rows have come into sight that are longer or shorter than expected, and the list with them.</summary>
    public event Action? LengthChanged;

    private protected override bool Endlessly => loop && owner is not null && Count > 1;

    /// <summary>Asks the owner anew for everything.</summary>
    /// <param name="share">Where to stand then: 0 at the start, 1 at the end; by default where the list begins.</param>
    public void ReloadData(float share = float.NaN)
    {
        cleared = false;
        Reload(new Goal(Share: share));
    }

    /// <summary>Asks the owner anew for everything, and stays where it is: with the rows in sight, when others have come or gone before them.</summary>
    public void ReloadInPlace()
    {
        cleared = false;
        if (Steps() is not 0 and var steps)
            MoveRows(steps);
        else
            Reload(null);
    }

    /// <summary>Empties the list until the next reload.</summary>
    public void ClearAll()
    {
        cleared = true;
        Reload(new Goal());
    }

    /// <summary>Lets the rows that stand in the list show what has changed in their data.</summary>
    public void RefreshActiveCellViews()
    {
        foreach (var cell in live.ToArray())
        {
            if (!cell.Exists())
                continue;
            if (owner is ItemRows rows)
                rows.Refill(cell);
            else
                cell.RefreshCellView();
        }
    }

    /// <summary>Shows one row for each item, from a pattern in the list.</summary>
    /// <param name="fill">Puts an item into a row.</param>
    /// <param name="pattern">By default the first one that stands in the list.</param>
    /// <param name="key">By what an item is known again when it has moved, such as its id.</param>
    public void Show<TRow, TItem>(IReadOnlyList<TItem> items, Action<TRow, TItem> fill, Pattern<TRow>? pattern = null, Func<TItem, object>? key = null)
        where TRow : class
    {
        pattern ??= new Pattern<TRow>(Content.Current.Templates, Node?.Children.Find(static node => node.Pattern) ?? throw new InvalidOperationException($"there is no pattern in {Object}"));
        // the same kind of rows keeps its place when its items change
        var again = owner is ItemRows<TRow, TItem> before && before.Pattern.Node == pattern.Node;
        owner = new ItemRows<TRow, TItem>(items, fill, pattern, key);
        if (again)
            ReloadInPlace();
        else
            ReloadData();
    }

    /// <summary>A row made from a pattern: one that isn't needed any more, or a new one. Only for answers to <see cref="IListOwner.GetCellView"/>.</summary>
    public T GetCellView<T>(Pattern<T> pattern)
        where T : class
    {
        var cell = TakeSpare(pattern.Node);
        if (cell is null)
        {
            var row = pattern.CopyObject(Object);
            cell = row.Get<CellView>() ?? row.Add<CellView>();
            cell.Pattern = pattern.Node;
            Number(cell);
        }

        return cell.Object.Get<T>() ?? throw new InvalidOperationException($"{cell.Object} has no {typeof(T).Name}");
    }

    /// <summary>The row that shows the data of a number, if it stands in the list.</summary>
    public CellView? CellOf(int dataIndex)
    {
        Game.Current.LayoutNow();
        foreach (var cell in live)
            if (cell.Exists() && cell.DataIndex == dataIndex)
                return cell;
        return null;
    }

    /// <summary>Brings a row into sight.</summary>
    /// <param name="listOffset">The place in the view to which it comes, from 0 at the start to 1 at the end.</param>
    /// <param name="rowOffset">The place in the row that comes there; 0.5 and 0.5 bring it to the middle.</param>
    /// <param name="seconds">0 jumps at once.</param>
    /// <param name="done">Called when it has arrived, or something else has stopped it.</param>
    public void JumpToDataIndex(int dataIndex, float listOffset = 0, float rowOffset = 0, float seconds = 0, Action? done = null, Ease ease = Ease.OutCubic)
    {
        var goal = new Goal(dataIndex, listOffset, rowOffset);
        if (seconds > 0 && Object.Active)
        {
            Game.Current.LayoutNow();
            if (Count > 0)
            {
                var to = PositionOf(goal);
                ScrollTo(to, seconds, () =>
                {
                    // rows that were new on the way may be longer than expected
                    if (Math.Abs(ScrollPosition - to) < 1)
                        Aim(goal);
                    done?.Invoke();
                }, ease);
                return;
            }
        }

        Aim(goal);
        done?.Invoke();
    }

    /// <summary>Where a row begins, in units from the start of the list.</summary>
    public float StartOf(int dataIndex) => Count == 0 ? 0 : Before + starts[Math.Clamp(dataIndex, 0, Count - 1)];

    /// <summary>Where a row ends, in units from the start of the list.</summary>
    public float EndOf(int dataIndex) => Count == 0 ? 0 : StartOf(dataIndex) + sizes[Math.Clamp(dataIndex, 0, Count - 1)];

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        loop = style.Flag("loop");
        fold = style.Pair("fold");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // whether there are none is only known after the first reload
        ShowEmpty(false);
    }

    private void ShowEmpty(bool empty)
    {
        foreach (var child in Object.Children)
            if (child.Box is Empty note)
                note.Object.SetActive(empty);
    }
}
