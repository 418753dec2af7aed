/*
 * Answers a list from a row of items: each row is taken from the list by pattern and filled by
 * fill, and its content decides its length. The items are read at each call and not copied, so
 * count and keys follow changes in them.
 */
namespace Duskhollow.Engine;

/// <summary>The owner of a list that just shows a row for each item.</summary>
internal abstract class ItemRows
{
    public abstract void Refill(CellView cell);
}

/// <inheritdoc/>
internal sealed class ItemRows<TRow, TItem>(IReadOnlyList<TItem> items, Action<TRow, TItem> fill, Pattern<TRow> pattern, Func<TItem, object>? key) : ItemRows, IListOwner
    where TRow : class
{
    public Pattern<TRow> Pattern => pattern;

    public int GetNumberOfCells(List list) => items.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(pattern);
        fill(row, items[dataIndex]);
        return row as Component;
    }

    public object? GetKey(int dataIndex) => key?.Invoke(items[dataIndex]);

    public override void Refill(CellView cell)
    {
        // A row may still carry a number beyond the end when items have gone; it is left as it is.
        if (cell.DataIndex < items.Count && cell.Object.Get<TRow>() is { } row)
            fill(row, items[cell.DataIndex]);
    }
}
