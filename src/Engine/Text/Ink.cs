using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The glyph runs of a text: its letters in their places, ready to be drawn in any colour.</summary>
internal sealed class Ink
{
    private const float ShadeDrop = 1 / 14f;

    private static readonly SKPaint fill = new() { IsAntialias = true };
    private static readonly SKPaint edge = new() { IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeJoin = SKStrokeJoin.Round };

    private readonly List<Letters> letters = [];
    private readonly List<Stroke> strokes = [];
    private readonly List<Inlay> inlays = [];
    private readonly List<(string Id, SKRect Place)> links = [];

    /// <summary>Where the links stand when the text is flush left.</summary>
    public IReadOnlyList<(string Id, SKRect Place)> Links => links;

    public void Add(Letters one) => letters.Add(one);

    public void Add(Stroke one) => strokes.Add(one);

    public void Add(Inlay one) => inlays.Add(one);

    public void Add(string link, SKRect place) => links.Add((link, place));

    public void Draw(SKCanvas canvas, TextLayout layout, SKPoint at, TextLook look, float width, Func<string, SKColor?>? named)
    {
        if (look.Outline is { } outline)
        {
            edge.StrokeWidth = outline.Width;
            edge.Color = outline.Color;
            All(edge, 0, false);
            if (outline.Shift > 0)
                All(edge, outline.Shift, false);
        }

        if (look.Shade is { } shade)
        {
            fill.Color = shade;
            All(fill, look.Font.Size * ShadeDrop, false);
        }

        All(fill, 0, true);
        foreach (var inlay in inlays)
        {
            var place = inlay.Place;
            place.Offset(at.X + layout.Indent(inlay.Line, look.Align, width), at.Y);
            Content.Current.Art.Draw(canvas, inlay.Sprite, place, Image.IsGlyph(inlay.Sprite) ? ColorOf(inlay.Tone) : null);
        }

        // pictures among the letters have no edge and no shade
        void All(SKPaint paint, float drop, bool own)
        {
            foreach (var one in letters)
            {
                if (one.Colored && !own)
                    continue;
                if (own)
                    paint.Color = ColorOf(one.Tone);
                canvas.DrawText(one.Blob, at.X + layout.Indent(one.Line, look.Align, width), at.Y + one.Baseline + drop, paint);
            }

            foreach (var one in strokes)
            {
                if (own)
                    paint.Color = ColorOf(one.Tone);
                var place = one.Place;
                place.Offset(at.X + layout.Indent(one.Line, look.Align, width), at.Y + drop);
                canvas.DrawRect(place, paint);
            }
        }

        SKColor ColorOf(Tone? tone) => tone is null ? look.Color : tone.Value.Color ?? named?.Invoke(tone.Value.Name!) ?? look.Color;
    }

    /// <summary>Letters of one colour on one line.</summary>
    /// <param name="Colored">Pictures of a font, which bring their own colours.</param>
    internal sealed record Letters(int Line, float Baseline, SKTextBlob Blob, Tone? Tone, bool Colored);

    /// <summary>A line below or through letters.</summary>
    internal sealed record Stroke(int Line, SKRect Place, Tone? Tone);

    /// <summary>A picture of the content among the letters.</summary>
    internal sealed record Inlay(int Line, SKRect Place, string Sprite, Tone? Tone);
}
