namespace Duskhollow;

/// <summary>A panel that a button fades away.</summary>
public sealed class FadePanelWithButtonClicked : Component
{
    private const float FadeSeconds = 0.2f;

    [FromTemplate] private Button btn_fade_panel = null!;

    protected override void OnFirstFrame() => btn_fade_panel.Clicked += () => Utilities.FadeOutPanel(Object, FadeSeconds);
}
