using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>How a gradient runs: linear down or to the right, or radial.</summary>
public enum PaintWay
{
    Down,
    Right,
    Round,
    Glow,
}

/// <summary>A gradient stop: one colour of a paint and its place in it, from 0 to 1.</summary>
public readonly record struct PaintStop(SKColor Color, float At);

/// <summary>A colour, or a gradient of several.</summary>
public sealed class Paint(PaintWay way, PaintStop[] stops)
{
    public PaintWay Way => way;

    /// <summary>The first colour.</summary>
    public SKColor Color => stops[0].Color;

    internal SKColor[] Colors { get; } = Array.ConvertAll(stops, static stop => stop.Color);

    internal float[] Places { get; } = Array.ConvertAll(stops, static stop => stop.At);

    /// <summary>Whether nothing can be seen through it.</summary>
    public bool Solid { get; } = way != PaintWay.Glow && Array.TrueForAll(stops, static stop => stop.Color.Alpha == 255);

    /// <summary>Whether it is one colour all over.</summary>
    public bool Plain => stops.Length == 1 && way != PaintWay.Glow;

    /// <summary>The colours from top to bottom, one pixel wide.</summary>
    internal SKImage Column(int height)
    {
        if (column?.Height == height)
            return column;
        using var bitmap = new SKBitmap(new SKImageInfo(1, height, SKImageInfo.PlatformColorType, Solid ? SKAlphaType.Opaque : SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var shader = SKShader.CreateLinearGradient(default, new SKPoint(0, height), Colors, Places, SKShaderTileMode.Clamp);
        using var brush = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Src };
        canvas.DrawPaint(brush);
        canvas.Flush();
        bitmap.SetImmutable();
        return column = SKImage.FromBitmap(bitmap);
    }

    private SKImage? column;
}

/// <summary>A line inside the edge.</summary>
public sealed record Border(float Width, bool Dashed, Paint Paint);

/// <summary>The edge that can be seen below a face.</summary>
public sealed record Lip(float Height, Paint? Paint);

/// <summary>A drop shadow: way down, blur and colour with its strength.</summary>
public sealed record Shadow(float Drop, float Blur, SKColor Color);

/// <summary>A line behind the letters; <paramref name="Shift"/> repeats it further down.</summary>
public sealed record TextOutline(float Width, SKColor Color, float Shift);

/// <summary>Size, weight and slant of letters.</summary>
public readonly record struct Font(float Size, int Weight = 400, bool Italic = false);

/// <summary>Rounded corners: from the top left, clockwise. Round ones are half of the shorter side.</summary>
public readonly record struct Corners(float TopLeft, float TopRight, float BottomRight, float BottomLeft, bool Round = false)
{
    public Corners(float all)
        : this(all, all, all, all)
    {
    }

    public bool Even => TopLeft == TopRight && TopRight == BottomRight && BottomRight == BottomLeft;
}

/// <summary>At which moment a shape of the style is drawn.</summary>
public enum ShapeLayer
{
    Behind,
    Ground,
    Over,
    Top,
}

/// <summary>Something more that a style draws, with its values worked out for one element.</summary>
public sealed class ShapeLook
{
    public Length? Left { get; init; }

    public Length? Right { get; init; }

    public Length? Top { get; init; }

    public Length? Bottom { get; init; }

    public Length X { get; init; }

    public Length Y { get; init; }

    public Length? Width { get; init; }

    public Length? Height { get; init; }

    /// <summary>Null follows the corners of the element.</summary>
    public Corners? Radius { get; init; }

    public Paint? Fill { get; init; }

    public Border? Border { get; init; }

    public float Blur { get; init; }

    public float Alpha { get; init; } = 1;

    /// <summary>An outline of its own, as in an SVG.</summary>
    public string? Path { get; init; }

    public string? Sprite { get; init; }

    public SKColor? Tint { get; init; }

    public float Turn { get; init; }

    /// <summary>Cut to the face of the element.</summary>
    public bool Clip { get; init; }

    public ShapeLayer Layer { get; init; } = ShapeLayer.Ground;
}

/// <summary>The ground that an element stands on.</summary>
public sealed class Ground
{
    public Paint? Fill { get; set; }

    public Border? Border { get; set; }

    public Corners Radius { get; set; }

    public Lip? Lip { get; set; }

    /// <summary>How far the face has gone down into its lip.</summary>
    public float Sink { get; set; }

    public Shadow? Shadow { get; set; }

    public IReadOnlyList<ShapeLook> Shapes { get; set; } = [];

    /// <summary>Whether there is nothing to draw.</summary>
    public bool Empty => Fill is null && Border is null && Lip is null && Shadow is null && Shapes.Count == 0;

    /// <summary>Whether there is nothing to touch: light lies on other things without being in their way.</summary>
    public bool IsLight => Fill?.Way == PaintWay.Glow && Border is null && Lip is null && Shapes.Count == 0;

    internal void Read(StyleValues style)
    {
        Fill = style.Paint("fill");
        Border = style.Border("border");
        Radius = style.Corners("radius");
        Lip = style.Lip("lip");
        Sink = style.Number("sink");
        Shadow = style.Shadow("shadow");
        Shapes = style.Shapes();
    }
}

/// <summary>How the texts in an element look, as worked out from it and all around it.</summary>
public sealed record TextLook(Font Font, SKColor Color, SKColor? Shade, TextOutline? Outline, TextAlign Align);

public enum TextAlign
{
    Left,
    Center,
    Right,
}
