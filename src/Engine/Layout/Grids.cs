/*
 * Puts children into cells of one width, in rows that may differ in height. Cells works out the
 * column count, the cell width and the row heights for both Measure and Arrange. Arrange then
 * finds row and column from a child's index, so the order of the list is the order on the screen.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Children in cells, row by row.</summary>
internal static class Grids
{
    public static SKSize Measure(Box box, IReadOnlyList<Box> line, float room)
    {
        var (columns, cell, heights) = Cells(box, line, room);
        return new SKSize(columns * cell + Rows.Gaps(columns, box.GapAcross), heights.Sum() + Rows.Gaps(heights.Length, box.GapDown));
    }

    public static void Arrange(Box box, IReadOnlyList<Box> line, SKRect inner)
    {
        var (columns, cell, heights) = Cells(box, line, inner.Width);
        var step = cell + box.GapAcross;
        // Only Middle moves the rows down; with other alignments they start at the top.
        var y = box.AlignDown == Align.Middle ? inner.MidY - (heights.Sum() + Rows.Gaps(heights.Length, box.GapDown)) / 2 : inner.Top;
        for (var i = 0; i < line.Count; i++)
        {
            var row = i / columns;
            // a last row that isn't full stands in the middle when the grid is centred
            var inRow = box.AlignAcross == Align.Center ? Math.Min(columns, line.Count - row * columns) : columns;
            var used = inRow * cell + Rows.Gaps(inRow, box.GapAcross);
            var x = box.AlignAcross switch { Align.Center => inner.MidX - used / 2, Align.Right => inner.Right - used, _ => inner.Left };
            // A child with a size of its own keeps it and stands in the middle of its cell; shares
            // count from the cell, not from the grid.
            var wide = line[i].Extent.WidthOf(cell) ?? cell;
            var high = line[i].Extent.HeightOf(heights[row]) ?? heights[row];
            line[i].Arrange(SKRect.Create(x + i % columns * step + (cell - wide) / 2, y + (heights[row] - high) / 2, wide, high));
            // All children of a row need the same y, so it moves on only after the last column.
            if (i % columns == columns - 1)
                y += heights[row] + box.GapDown;
        }
    }

    private static (int Columns, float Cell, float[] Heights) Cells(Box box, IReadOnlyList<Box> line, float room)
    {
        var grid = box as Grid;
        var cell = grid?.Cell;
        // A named count wins over the one that fits the cell width; with neither there is one
        // column.
        var columns = grid?.Columns is > 0 and var named ? named
            : cell is { } size ? Math.Max(1, (int)((room + box.GapAcross) / (size.Width + box.GapAcross)))
            : 1;
        var wide = cell?.Width ?? (room - Rows.Gaps(columns, box.GapAcross)) / columns;
        // Rounds up: 7 children in 3 columns make 3 rows.
        var heights = new float[(line.Count + columns - 1) / columns];
        for (var i = 0; i < line.Count; i++)
            heights[i / columns] = Math.Max(heights[i / columns], cell is { Height: > 0 } fixedSize ? fixedSize.Height : line[i].Measure(wide, Box.Endless).Height);
        return (columns, wide, heights);
    }
}
