using SkiaSharp;

namespace Duskhollow.Engine;

// How the rows in sight come and go. Cells count on beyond the data in a list without an end.
public partial class List
{
    // share of the view by which rows may leave it before others get them
    private const float Margin = 0.5f;
    private const float Guess = 100;

    // the rows in and near the view, from firstCell on; null where the owner gave none
    private readonly List<CellView?> live = [];
    private int firstCell;

    // rows that have left the view, to be filled with other data
    private readonly List<CellView> spare = [];

    // by the number of the data: how long its row is, where it begins, and whether its content decides the length
    private float[] sizes = [];
    private float[] starts = [];
    private bool[] open = [];
    private float total;

    // the spacing with which the starts were added up
    private float gap;

    // how many rows stand side by side
    private int beside = 1;
    private Goal? goal;

    // the owner has to be asked anew how many rows there are, and how long they are
    private bool stale;

    // how often he was asked: by this, MakeRows sees that filling a row has reloaded the list
    private int reads;

    // ClearAll: the next reading finds no rows, whatever the owner would say
    private bool cleared;

    // the game is going to call Fill
    private bool waits;

    // a row has turned out longer or shorter than expected, so the list has to be laid out once more
    private bool resized;

    // rows have been given up, and the next Fill puts those to sleep that aren't taken again
    private bool released;

    // new rows are being made
    private bool filling;

    // the first cell that was there before them: from it on, everything stays in its place
    private int? steady;

    // the cell for which the owner is just asked for a row
    private int askedCell;

    /// <summary>Where the player or code wants to be, until all rows there are known.</summary>
    /// <param name="Row">Number of the data; -1 takes the share of the whole way.</param>
    /// <param name="Share">NaN is where the list begins: at its end if that's how it grows.</param>
    private sealed record Goal(int Row = -1, float List = 0, float Inside = 0, float Share = float.NaN);

    private protected override bool KeepsSize => owner is not null && !stale && Frame.Width > 0 && (!Across || Extent.HasHeight || Pinned);

    private float Before => Across ? Padding.Left : Padding.Top;

    /// <summary>Makes the rows that have come into sight. False when all was there.</summary>
    internal bool Fill()
    {
        waits = false;
        if (owner is null || stale)
            return false;
        if (resized)
        {
            resized = false;
            InvalidateLayout();
            LengthChanged?.Invoke();
            return true;
        }

        var (from, to) = Sight();
        DropFarRows(from, to);
        var made = to >= from && MakeRows(from, to);
        Park();
        return made;
    }

    // rows near the view stay, so that swinging to and fro costs nothing
    private void DropFarRows(int from, int to)
    {
        if (to >= from)
        {
            var margin = View * Margin;
            Release(0, Math.Clamp(FirstBeside(CellAt(ScrollPosition - margin)) - firstCell, 0, live.Count));
            Release(Math.Clamp(CellAt(ScrollPosition + View + margin) + 1 - firstCell, 0, live.Count), live.Count);
        }

        if (to >= from && live.Count > 0 && from < firstCell + live.Count && to >= firstCell)
            return;
        Release(0, live.Count);
        firstCell = from;
    }

    private bool MakeRows(int from, int to)
    {
        var (made, asked) = (false, reads);
        filling = true;
        // new rows may turn out longer or shorter than expected: what was there before stays
        steady = live.Count > 0 ? Math.Max(from, firstCell) : null;
        while (asked == reads && (firstCell > from || firstCell + live.Count <= to))
        {
            var above = firstCell > from;
            var row = Take(above ? firstCell - 1 : firstCell + live.Count, above);
            made = true;
            if (asked != reads)
            {
                // filling it has reloaded the list, so everything begins anew
                if (row is not null)
                    spare.Add(row);
            }
            else if (above)
            {
                live.Insert(0, row);
                firstCell--;
            }
            else
            {
                live.Add(row);
            }
        }

        filling = false;
        return made;
    }

    protected override SKSize MeasureContent(float roomAcross, float roomDown)
    {
        if (owner is null)
            return fold is { } widths && !Across ? Folds.Measure(this, Line, roomAcross, widths) : base.MeasureContent(roomAcross, roomDown);
        if (roomAcross < Endless)
            Refold(roomAcross);
        if (stale)
            ReadSizes();
        if (!Across && roomAcross < Endless)
            return new SKSize(roomAcross, total);
        var thick = 0f;
        foreach (var cell in live)
            if (cell.Exists())
                thick = Math.Max(thick, Across ? cell.Box.Measure(Endless, roomDown).Height : cell.Box.Measure(roomAcross, Endless).Width);
        return Across ? new SKSize(total, thick) : new SKSize(thick, total);
    }

    private protected override float ArrangeContent(SKRect inner)
    {
        if (owner is null && fold is { } widths && !Across)
        {
            Folds.Arrange(this, Line, inner, widths);
            return Folds.Measure(this, Line, inner.Width, widths).Height + Padding.Down;
        }

        if (owner is null)
            return base.ArrangeContent(inner);
        Refold(inner.Width);
        if (stale)
            ReadSizes();
        else if (gap != Spacing)
            AddUp();
        MeasureOpenRows(inner);
        var slack = Endlessly ? 0 : (Across ? inner.Width : inner.Height) - total;
        // rows that don't fill the view stand where the list begins
        var shift = slack <= 0 || Across ? 0 : AlignDown switch { Align.Bottom => slack, Align.Middle => slack / 2, _ => 0 };
        for (var i = 0; i < live.Count; i++)
            if (live[i] is { } cell && cell.Exists())
                ArrangeRow(cell.Box, Part(inner, firstCell + i), shift + StartOfCell(firstCell + i), sizes[DataOf(firstCell + i)]);
        WantRows();
        return total + (Across ? Padding.Across : Padding.Down);
    }

    protected override void OnArranged(SKRect inner)
    {
        base.OnArranged(inner);
        if (goal is not null && owner is not null)
            Place(PositionOf(goal));
        WantRows();
        // with every row there known, the place is final
        if (!waits)
            goal = null;
    }

    private protected override void OnPlaced() => WantRows();

    private void Reload(Goal? to, bool now = true)
    {
        if (to is not null)
            Stop();
        goal = to ?? goal;
        stale = true;
        InvalidateLayout();
        if (now && Object.Active)
            Game.Current.LayoutNow();
    }

    private void Aim(Goal to)
    {
        Stop();
        goal = to;
        ChildrenChanged();
        if (Object.Active)
            Game.Current.LayoutNow();
    }

    private float PositionOf(Goal goal)
    {
        if (goal.Row < 0 || Count == 0)
            return (float.IsNaN(goal.Share) ? AlignDown == Align.Bottom && !Across ? 1 : 0 : goal.Share) * ScrollSize;
        var row = Math.Clamp(goal.Row, 0, Count - 1);
        // the faded edge counts as no part of the view
        float view = View - (Across ? Padding.Across : Padding.Down), to = starts[row] + goal.Inside * sizes[row] - goal.List * view;
        if (Endlessly)
            to += MathF.Round((ScrollPosition - to) / Circle) * Circle;
        return Within(to);
    }

    private void ReadSizes()
    {
        stale = false;
        reads++;
        try
        {
            AskSizes();
        }
        catch (Exception error)
        {
            // the rest of the screen goes on
            Count = 0;
            Game.Current.Report(error);
        }

        AddUp();
        Release(0, live.Count);
        ShowEmpty(Count == 0);
        WantRows();
    }

    // by how many numbers most rows in sight have moved, as others have come or gone before them; 0 when the whole order is a new one.
    // Where a list begins, it shows whoever comes.
    private int Steps()
    {
        if (owner is null || stale || !Object.Active || (ScrollPosition <= 0 && AlignDown != Align.Bottom))
            return 0;
        var (top, end) = (FirstVisible, LastVisible);
        int[] steps =
        [
            .. Enumerable.Range(0, owner.GetNumberOfCells(this))
                .Join(live.Where(row => row.Exists() && row.DataIndex >= top && row.DataIndex <= end), owner.GetKey, static row => row!.Key, static (now, row) => now - row!.DataIndex),
        ];
        return steps.GroupBy(static count => count).FirstOrDefault(same => 2 * same.Count() > steps.Length)?.Key ?? 0;
    }

    // rows have come in before the others: each keeps the length that is known of it under its new number
    private void MoveRows(int count)
    {
        var (before, known, guess) = (Count, sizes[..Count], total / Count);
        var top = Math.Clamp(FirstVisible, 0, before - 1);
        var from = starts[top];
        if (sizes.Length < before + count)
        {
            Array.Resize(ref sizes, before + Math.Max(before, count));
            Array.Resize(ref open, sizes.Length);
            Array.Resize(ref starts, sizes.Length);
        }

        for (var i = 0; i < before + count; i++)
            sizes[i] = i - count is >= 0 and var old && old < before ? known[old] : guess;
        ReadSizes();
        MakeWay((Count > 0 ? starts[Math.Clamp(top + count, 0, Count - 1)] : 0) - from);
        InvalidateLayout();
        // until its length is known, the new place could count as beyond the end, from where it springs back
        Game.Current.LayoutNow();
    }

    private void AskSizes()
    {
        Count = cleared ? 0 : owner!.GetNumberOfCells(this);
        cleared = false;
        if (sizes.Length < Count)
        {
            Array.Resize(ref sizes, Math.Max(Count, 2 * sizes.Length));
            Array.Resize(ref open, sizes.Length);
            starts = new float[sizes.Length];
        }

        float known = 0, sum = 0;
        for (var i = 0; i < Count; i++)
        {
            var size = owner!.GetCellViewSize(this, i);
            // what its content decides stays as it was until the row is seen again
            open[i] = float.IsNaN(size);
            if (!open[i])
                sizes[i] = Math.Max(0, size);
            if (sizes[i] <= 0)
                continue;
            sum += sizes[i];
            known++;
        }

        // a row that was never seen is taken for as long as the others
        for (var i = 0; i < Count; i++)
            if (open[i] && sizes[i] <= 0)
                sizes[i] = known > 0 ? sum / known : Guess;
    }

    private void AddUp()
    {
        var at = 0f;
        gap = Spacing;
        var longest = 0f;
        for (var i = 0; i < Count; i++)
        {
            starts[i] = at;
            longest = i % beside == 0 ? sizes[i] : Math.Max(longest, sizes[i]);
            // a row without a length leaves no gap
            if (longest > 0 && (i % beside == beside - 1 || i == Count - 1))
                at += longest + gap;
        }

        total = Math.Max(0, at - gap);
    }

    // in a wide place the rows stand side by side
    private void Refold(float room)
    {
        var count = fold is { } widths && !Across && !loop ? Folds.Columns(this, room, widths).Count : 1;
        if (count == beside)
            return;
        // the window has changed: what the player was looking at stays in sight
        if (!stale && Count > 0 && FirstBeside(CellAt(ScrollPosition + Before)) is var top)
            goal ??= new Goal(top, Inside: (ScrollPosition - starts[top]) / Math.Max(1, sizes[top]));
        beside = count;
        if (!stale)
            AddUp();
    }

    private SKRect Part(SKRect inner, int cell)
    {
        if (fold is not { } widths || Across)
            return inner;
        var (count, wide) = Folds.Columns(this, inner.Width, widths);
        var left = inner.MidX - (count * wide + Rows.Gaps(count, GapAcross)) / 2 + cell % beside * (wide + GapAcross);
        return new SKRect(left, inner.Top, left + wide, inner.Bottom);
    }

    private void MeasureOpenRows(SKRect inner)
    {
        var moved = 0f;
        var part = Part(inner, 0);
        for (var i = 0; i < live.Count; i++)
        {
            if (live[i] is not { } cell || !cell.Exists() || !open[cell.DataIndex])
                continue;
            var size = Across ? cell.Box.Measure(Endless, inner.Height).Width : cell.Box.Measure(WidthOf(cell.Box, part.Width), Endless).Height;
            var change = size - sizes[cell.DataIndex];
            if (Math.Abs(change) < 0.01f)
                continue;
            // what grows above leaves everything in sight where it is
            if (beside == 1 && (firstCell + i < steady || StartOfCell(firstCell + i) + Before < ScrollPosition))
                moved += change;
            sizes[cell.DataIndex] = size;
            resized = true;
        }

        if (!filling)
            steady = null;
        if (!resized)
            return;
        AddUp();
        if (moved != 0)
            MakeWay(moved);
    }

    private void ArrangeRow(Box row, SKRect inner, float start, float size)
    {
        if (Across)
        {
            var high = row.Extent.HasHeight ? row.Measure(size, inner.Height).Height : inner.Height;
            row.Arrange(SKRect.Create(inner.Left + start, inner.MidY - high / 2, size, high));
            return;
        }

        var wide = WidthOf(row, inner.Width);
        var left = AlignAcross switch { Align.Left => inner.Left, Align.Right => inner.Right - wide, _ => inner.MidX - wide / 2 };
        row.Arrange(SKRect.Create(left, inner.Top + start, wide, size));
    }

    private static float WidthOf(Box row, float room) => row.Extent.HasWidth ? row.Measure(room, Endless).Width : Math.Min(room, row.Extent.MaxWidthOf(room));

    private void WantRows()
    {
        // a row's new length counts even when all rows are there: the list itself may grow with it
        if (waits || owner is null || stale || (!resized && Covered))
            return;
        waits = true;
        Game.Current.FillLater(this);
    }

    /// <summary>Whether all rows in sight are there.</summary>
    private bool Covered
    {
        get
        {
            var (from, to) = Sight();
            return !released && (to < from || (from >= firstCell && to < firstCell + live.Count));
        }
    }

    /// <summary>Length after which a list without an end begins anew.</summary>
    private float Circle => Math.Max(1, total + Spacing);

    private int DataOf(int cell) => Endlessly ? ((cell % Count) + Count) % Count : cell;

    private float StartOfCell(int cell) => Endlessly ? MathF.Floor((float)cell / Count) * Circle + starts[DataOf(cell)] : starts[cell];

    /// <summary>The first and the last cell of which something can be seen.</summary>
    private (int From, int To) Sight()
    {
        if (Count == 0 || View <= 0 || total <= 0)
            return (0, -1);
        var from = CellAt(ScrollPosition);
        var first = FirstBeside(from);
        var longest = 0f;
        for (var i = first; i <= from; i++)
            longest = Math.Max(longest, sizes[DataOf(i)]);
        from = StartOfCell(from) + longest <= ScrollPosition - Before && (Endlessly || from < Count - 1) ? from + 1 : first;
        return (from, Math.Max(from, CellAt(ScrollPosition + View - 0.01f)));
    }

    private int FirstBeside(int cell) => beside == 1 ? cell : cell - cell % beside;

    /// <summary>The last cell that begins before a position.</summary>
    private int CellAt(float position)
    {
        position -= Before;
        var round = 0;
        if (Endlessly)
        {
            round = (int)MathF.Floor(position / Circle);
            position -= round * Circle;
        }

        int low = 0, high = Count - 1;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (starts[middle] <= position)
                low = middle;
            else
                high = middle - 1;
        }

        return round * Count + low;
    }

    private CellView? Take(int cell, bool atStart)
    {
        askedCell = cell;
        CellView? row = null;
        try
        {
            row = owner!.GetCellView(this, DataOf(cell), cell)?.Object.Get<CellView>();
        }
        catch (Exception error)
        {
            // one broken row must not take the others along
            Game.Current.Report(error);
        }

        if (row is null)
            return null;
        row.Object.SetActive(true);
        // later rows lie on earlier ones, as in any column
        var place = atStart ? 0 : Object.Children.Count - 1;
        if (Object.Children[place] != row.Object)
            row.Object.SiblingIndex = place;
        row.InList = true;
        CellVisibilityChanged?.Invoke(row);
        return row;
    }

    private void Number(CellView row) => (row.DataIndex, row.Key) = (DataOf(askedCell), owner!.GetKey(DataOf(askedCell)));

    private CellView? TakeSpare(TemplateNode pattern)
    {
        var (number, key) = (DataOf(askedCell), owner!.GetKey(DataOf(askedCell)));
        // best is the one that showed the same data: it is ready as it is
        var best = spare.FindLastIndex(row => row.Pattern == pattern && IsSame(row));
        if (best < 0)
            best = spare.FindLastIndex(row => row.Pattern == pattern);
        if (best < 0)
            return null;
        var row = spare[best];
        spare.RemoveAt(best);
        if (!row.Exists())
            return TakeSpare(pattern);
        // whatever it was doing for other data ends, and whoever is pressing it doesn't mean these
        if (!IsSame(row))
        {
            Game.Current.Pointer.Forget(row.Object);
            row.Object.SetActive(false);
        }

        Number(row);
        row.Object.SetActive(true);
        return row;

        bool IsSame(CellView row) => key?.Equals(row.Key) ?? row.DataIndex == number;
    }

    // rows from one place in the line of live ones up to another can be used again
    private void Release(int from, int to)
    {
        released |= to > from;
        for (var i = from; i < to; i++)
            if (live[i] is { } row && row.Exists())
                spare.Add(row);
        live.RemoveRange(from, to - from);
        if (from == 0)
            firstCell += to;
    }

    // rows that nobody has taken again go to sleep
    private void Park()
    {
        released = false;
        for (var i = 0; i < spare.Count; i++)
        {
            var row = spare[i];
            if (!row.InList)
                continue;
            row.InList = false;
            if (!row.Exists())
                continue;
            row.Object.SetActive(false);
            CellVisibilityChanged?.Invoke(row);
        }
    }
}
