namespace Duskhollow;

/// <summary>What a list shows when its rows are of several kinds: they are told once, and filled when they come into sight.</summary>
public sealed class MixedRows : IListOwner
{
    private readonly List<Func<List, Component?>> rows = [];

    public MixedRows Add<TRow>(Pattern<TRow> pattern, Action<TRow> fill)
        where TRow : class
    {
        rows.Add(list =>
        {
            var row = list.GetCellView(pattern);
            fill(row);
            return row as Component;
        });
        return this;
    }

    /// <summary>Adds a row for each few of many items.</summary>
    /// <param name="fill">Gets the items of its row.</param>
    public MixedRows AddInRows<TRow, TItem>(Pattern<TRow> pattern, IEnumerable<TItem> items, int perRow, Action<TRow, IReadOnlyList<TItem>> fill)
        where TRow : class
    {
        foreach (var some in items.Chunk(perRow))
            Add(pattern, row => fill(row, some));
        return this;
    }

    public int GetNumberOfCells(List list) => rows.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex) => rows[dataIndex](list);
}
