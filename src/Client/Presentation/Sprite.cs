using SkiaSharp;

namespace Duskhollow;

/// <summary>A picture to show: one of the game's own by its name, or one that came from the web.</summary>
public sealed record Sprite(string Name, SKImage? Picture = null);

/// <summary>Puts sprites into images.</summary>
public static class SpriteExtension
{
    /// <summary>Shows a sprite; none empties the image.</summary>
    public static void Show(this Image image, Sprite? sprite)
    {
        image.Picture = sprite?.Picture;
        image.Sprite = sprite?.Picture is null ? sprite?.Name ?? "" : "";
    }
}
