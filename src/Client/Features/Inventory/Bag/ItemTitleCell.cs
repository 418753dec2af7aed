namespace Duskhollow;

/// <summary>The title over a part of a list of things.</summary>
public sealed class ItemTitleCell : Component
{
    [FromTemplate] private Text txtTitle = null!;

    public void SetData(string title) => txtTitle.Value = title;
}
