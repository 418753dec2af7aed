/*
 * Turns a mean loudness into a size between _minScale and _maxScale and moves the box there within
 * a tenth of a second.
 */
namespace Duskhollow;

/// <summary>Grows with the voice.</summary>
public sealed class ScaleFromVoiceLoudness : Component
{
    private const float Sensibility = 40;
    private const float Threshold = 0.1f;
    private const float Seconds = 0.1f;

    [FromTemplate] private SkiaSharp.SKPoint _minScale = new(1, 1);
    [FromTemplate] private SkiaSharp.SKPoint _maxScale = new(1.2f, 1.2f);

    /// <param name="loudness">Mean of the samples, without their signs.</param>
    public void UpdateAnimation(float loudness)
    {
        // With the default scales, 0.002 gives 0.08, below the threshold, so 0; 0.01 gives 0.4 and
        // a scale of 1.08; from 0.025 on it stays at 1.2.
        var share = Sensibility * loudness;
        share = share < Threshold ? 0 : Math.Min(1, share);
        var box = Object.Above<MicroViewController>()?.Object.Box ?? Object.Box!;
        box.ScaleTo(new SkiaSharp.SKPoint(_minScale.X + ((_maxScale.X - _minScale.X) * share), _minScale.Y + ((_maxScale.Y - _minScale.Y) * share)), Seconds);
    }
}
