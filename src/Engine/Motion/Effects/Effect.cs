using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Plays an effect of the content while it shows: from its start each time it appears.</summary>
public partial class Effect : Box
{
    /// <summary>How much of the drawing's width the figure takes.</summary>
    private const float FigureShare = 0.7f;

    private string? codeKey;
    private EffectTimeline? timeline;

    public override string Element => "Effect";

    /// <summary>Name of the effect; by default that of the element. A new one plays from its start.</summary>
    public string Key
    {
        get => codeKey ?? Written("effect") ?? Object.Name;
        set
        {
            codeKey = value;
            if (IsPlaying || PlaysByItself)
                Play();
            else
                Find();
        }
    }

    /// <summary>How much larger than drawn it is; by default an effect round a figure grows with its place.</summary>
    public float? Growth { get; set; }

    /// <summary>Colour that everything in it is multiplied with.</summary>
    public SKColor Tint { get; set; } = SKColors.White;

    /// <summary>A point that the effect names, on the screen from the lower left; null when it names none like that.</summary>
    public SKPoint? PlaceOf(string name)
    {
        if (timeline?.Places.TryGetValue(name, out var place) != true)
            return null;
        var at = this.ToScreen(Drawing().MapPoint(place));
        return new SKPoint(at.X, Game.Current.Canvas.Height - at.Y);
    }

    protected override SKSize? NativeSize => timeline is { Size: { Width: > 0, Height: > 0 } size } ? size : null;

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        Find();
    }

    private void Find()
    {
        var found = Content.Current.Effects.Find(state ?? Key);
        found?.Preload(Game.Current.Density);
        if (found == timeline)
            return;
        timeline = found;
        InvalidateLayout();
    }

    /// <summary>From the points of the effect's drawing to those of the element.</summary>
    private SKMatrix Drawing()
    {
        var size = timeline!.Size;
        if (size.Width <= 0)
            return SKMatrix.CreateScaleTranslation(Growth ?? 1, Growth ?? 1, Frame.Width / 2, Frame.Height / 2);
        if (timeline.Foot is not { } foot)
        {
            var place = Painter.Fitted(SKRect.Create(Frame.Size), size, Fit);
            return SKMatrix.CreateScaleTranslation(place.Width / size.Width, place.Height / size.Height, place.Left, place.Top);
        }

        // the foot stays where it is above the lower edge, however large the place is; in a narrow one the figure grows no further, either
        var scale = Growth ?? Math.Min(Frame.Height / size.Height, Frame.Width / (size.Width * FigureShare));
        return SKMatrix.CreateScaleTranslation(scale, scale, Frame.Width / 2 - foot.X * scale, Frame.Height - size.Height + foot.Y - foot.Y * scale);
    }
}
