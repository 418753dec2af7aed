namespace Duskhollow;

/// <summary>The frames that a player has for their picture, the most important first.</summary>
public sealed class PlayerFrameShowcaseView : FoldedShowcase
{
    private const int UsualPriority = 7;

    [FromTemplate] private Pattern<FrameItem> _frameItem = null!;
    [FromTemplate] private Box _rtContent = null!;

    /// <param name="chosen">Called when one of them is tapped.</param>
    public void SetData(IEnumerable<string> frames, Action chosen)
    {
        var order = Admin.clientSettingSystemData.setting.sortItemSetting.dictFrameSort;
        foreach (var id in frames.Select(static id => id.ToLowerInvariant()).Distinct().OrderBy(id => order.GetValueOrDefault(id, UsualPriority)))
        {
            var item = _frameItem.Copy(_rtContent);
            item.SetData(id);
            item.Object.Get<Button>()!.Clicked += chosen;
            Add(item);
        }

        Fold();
    }
}

/// <summary>One frame.</summary>
public sealed class FrameItem : Component
{
    [FromTemplate] private Image _rtParent = null!;

    private string frameId = "";

    public void SetData(string frameId) => this.frameId = frameId;

    // many are in the fold, and each moves
    protected override void OnFirstFrame()
    {
        if (Assets.LoadSkinPrefab(frameId, _rtParent.Object)?.Get<FrameController>() is { } frame)
            frame.IsProfile = true;
    }
}
