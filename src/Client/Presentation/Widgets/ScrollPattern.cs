using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets a pattern pass by for ever: pictures above each other, of which one more than fits.</summary>
public sealed class ScrollPattern : Component
{
    [FromTemplate] private Image[] scrollTexture = null!;

    /// <summary>Heights of the picture in a second; below 0 it rises.</summary>
    [FromTemplate(Optional = true)] private float _scrollSpeed = -0.2f;

    private float offset;

    protected override void Tick()
    {
        offset += _scrollSpeed * Game.Current.Clock.Delta;
        if (Math.Abs(offset) >= 1)
            offset = 0;
        foreach (var picture in scrollTexture)
            picture.Shift = new SKPoint(0, offset * picture.Frame.Height);
    }
}
