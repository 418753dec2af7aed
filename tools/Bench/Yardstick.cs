using System.Diagnostics;
using SkiaSharp;

namespace Duskhollow.Bench;

/// <summary>A calibration loop, always the same work: so figures from a busy minute can be compared with those from a quiet one.</summary>
internal static class Yardstick
{
    private const int Rounds = 9;

    /// <summary>Milliseconds that it takes at the moment.</summary>
    public static double Measure()
    {
        using var surface = SKSurface.Create(new SKImageInfo(800, 800));
        using var paint = new SKPaint { IsAntialias = true, Shader = SKShader.CreateRadialGradient(new SKPoint(400, 400), 400, [SKColors.Navy, SKColors.Orange], SKShaderTileMode.Clamp) };
        var times = new double[Rounds];
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < 20; i++)
                surface.Canvas.DrawCircle(400, 400, 400 - i, paint);
            times[round] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        Array.Sort(times);
        return times[Rounds / 2];
    }
}
