using SkiaSharp;

namespace Duskhollow.Engine;

public sealed partial class Game
{
    private SKSize canvas = new(1080, 1920);
    private bool layingOut;

    /// <summary>Something shows differently than in the last picture.</summary>
    public bool NeedsDrawing { get; set; } = true;

    /// <summary>Size of the screen in units: 1920 high, unless the window is narrower than one to two.</summary>
    public SKSize Canvas
    {
        get => canvas;
        private set
        {
            if (canvas == value)
                return;
            canvas = value;
            Root.Box!.InvalidateLayout();
        }
    }

    /// <summary>Tells the size of the window in points.</summary>
    public void Resize(float wide, float high)
    {
        if (wide <= 0 || high <= 0)
            return;
        Canvas = wide / high > 0.5f ? new SKSize(Math.Max(960, 1920 * wide / high), 1920) : new SKSize(1080, 1080 * high / wide);
    }

    /// <summary>Draws the screen so that it is so many pixels high.</summary>
    public void Draw(SKCanvas canvas, int high)
    {
        canvas.Clear(SKColors.Black);
        canvas.Save();
        canvas.Scale(high / this.canvas.Height);
        Painter.Draw(canvas, Root.Box!);
        canvas.Restore();
    }

    /// <summary>Brings all places up to date, for code that has to know them before the frame ends.</summary>
    public void LayoutNow()
    {
        // reading a size while the places are being worked out gets what is known so far
        if (layingOut)
            return;
        layingOut = true;
        try
        {
            var root = Root.Box!;
            root.ApplyStyles();
            root.Measure(canvas.Width, canvas.Height);
            root.Arrange(SKRect.Create(canvas));
        }
        finally
        {
            layingOut = false;
        }
    }

    partial void Open() => Root.Add<Box>();

    partial void RunLayout() => LayoutNow();
}
