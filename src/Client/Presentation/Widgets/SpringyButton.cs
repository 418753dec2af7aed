namespace Duskhollow;

/// <summary>A button that swells and sinks, so that nobody misses it.</summary>
public sealed class SpringyButton : Component
{
    [FromTemplate(Optional = true)] public float duration = 0.5f;
    [FromTemplate(Optional = true)] public Ease easing = Ease.InOutCubic;

    protected override void OnFirstFrame() => Utilities.SpringyButton(Box, easing, duration);
}
