namespace Duskhollow.Engine;

/// <summary>A row of a list. Once out of sight, it is recycled for other data.</summary>
public class CellView : Component
{
    /// <summary>Number of the data that it shows; -1 before it shows any.</summary>
    public int DataIndex { get; internal set; } = -1;

    /// <summary>Whether it stands in its list at the moment, rather than waiting to be used again.</summary>
    public bool InList { get; internal set; }

    internal TemplateNode? Pattern { get; set; }

    /// <summary>By what its owner knows the data; null: by their number.</summary>
    internal object? Key { get; set; }

    /// <summary>The data are the same, but have changed.</summary>
    public virtual void RefreshCellView()
    {
    }
}
