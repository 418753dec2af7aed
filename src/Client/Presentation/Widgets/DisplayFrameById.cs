namespace Duskhollow;

/// <summary>Shows a fixed frame, where a screen wants one that belongs to nobody.</summary>
public sealed class DisplayFrameById : Component
{
    [FromTemplate(Optional = true)] private string _idFrame = "";

    protected override void OnActivated() => SetFrameAndBadge(_idFrame);

    private void SetFrameAndBadge(string idFrame) => Box.ShowLook(idFrame);
}
