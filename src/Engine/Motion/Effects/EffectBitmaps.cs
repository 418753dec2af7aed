using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The sprites of effects as bitmaps, in few sizes, so that growing and shrinking costs nothing.</summary>
internal static class EffectBitmaps
{
    private static readonly Dictionary<(string Name, int Step), SKImage> images = [];

    public static SKImage? Get(string name, SKSize size, float scale)
    {
        var step = (int)MathF.Ceiling(MathF.Log2(Math.Clamp(scale, 0.1f, 4)) * 2);
        if (images.TryGetValue((name, step), out var known))
            return known;
        scale = MathF.Pow(2, step / 2f);
        using var surface = SKSurface.Create(new SKImageInfo(Math.Max(1, (int)(size.Width * scale)), Math.Max(1, (int)(size.Height * scale))));
        Content.Current.Art.Draw(surface.Canvas, name, surface.Canvas.DeviceClipBounds);
        return images[(name, step)] = surface.Snapshot();
    }
}
