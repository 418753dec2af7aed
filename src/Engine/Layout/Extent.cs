using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>How large an element wants to be, and at which edges of the one around it stands: what its style says, and the size that code has given it over that.</summary>
internal sealed class Extent
{
    private Length? width;
    private Length? height;
    private Length? minWidth;
    private Length? minHeight;
    private Length? maxWidth;
    private Length? maxHeight;
    private bool namesWidth;
    private bool namesHeight;
    private float? codeWidth;
    private float? codeHeight;

    public Length? Left { get; private set; }

    public Length? Right { get; private set; }

    public Length? Top { get; private set; }

    public Length? Bottom { get; private set; }

    /// <summary>How far it is moved from its place, to the right.</summary>
    public Length? X { get; private set; }

    /// <summary>How far it is moved from its place, down.</summary>
    public Length? Y { get; private set; }

    /// <summary>Whether the width was said of this very element: then it isn't stretched from edge to edge.</summary>
    public bool OwnWidth { get; private set; }

    public bool OwnHeight { get; private set; }

    /// <summary>Whether it names a width: then it isn't stretched or pressed together.</summary>
    public bool HasWidth => namesWidth || codeWidth is not null;

    public bool HasHeight => namesHeight || codeHeight is not null;

    public bool HasMinHeight => minHeight is not null;

    /// <summary>Whether it names a place of its own, instead of standing in line with its neighbours.</summary>
    public bool HasPlace => Left is not null || Right is not null || Top is not null || Bottom is not null || X is not null || Y is not null;

    public float? WidthOf(float room) => codeWidth ?? width?.Of(room);

    public float? HeightOf(float room) => codeHeight ?? height?.Of(room);

    public float MaxWidthOf(float room) => maxWidth?.Of(room) ?? Box.Endless;

    public float MaxHeightOf(float room) => maxHeight?.Of(room) ?? Box.Endless;

    /// <summary>A size within the limits; a fixed width may be wider than the room.</summary>
    public SKSize Limit(float wide, float high, float? fixedWidth, float roomAcross, float roomDown)
    {
        var least = minWidth?.Of(roomAcross) ?? 0;
        var low = minHeight?.Of(roomDown) ?? 0;
        var widest = fixedWidth ?? Math.Min(roomAcross, MaxWidthOf(roomAcross));
        return new SKSize(Math.Clamp(wide, least, Math.Max(least, widest)), Math.Clamp(high, low, Math.Max(low, MaxHeightOf(roomDown))));
    }

    /// <summary>Code gives it a size; what is null stays as it is. False when it has that size already.</summary>
    public bool Fix(float? wide, float? high)
    {
        if ((wide is null || codeWidth == wide) && (high is null || codeHeight == high))
            return false;
        codeWidth = wide ?? codeWidth;
        codeHeight = high ?? codeHeight;
        OwnWidth |= wide is not null;
        OwnHeight |= high is not null;
        return true;
    }

    /// <summary>Forgets the size that code has given it.</summary>
    public void Free() => codeWidth = codeHeight = null;

    public void Read(StyleValues style)
    {
        var size = style.Length("size");
        width = style.Length("width") ?? size;
        height = style.Length("height") ?? size;
        // "auto" names one, too: that of its own content
        namesWidth = (style.Text("width") ?? style.Text("size")) is not null;
        namesHeight = (style.Text("height") ?? style.Text("size")) is not null;
        OwnWidth = codeWidth is not null || style.Own("width") || style.Own("size");
        OwnHeight = codeHeight is not null || style.Own("height") || style.Own("size");
        minWidth = style.Length("minWidth");
        minHeight = style.Length("minHeight");
        maxWidth = style.Length("maxWidth");
        maxHeight = style.Length("maxHeight");
        var inset = StyleValues.ReadEdges(style.Text("inset"));
        Left = style.Length("left") ?? inset.Left;
        Right = style.Length("right") ?? inset.Right;
        Top = style.Length("top") ?? inset.Top;
        Bottom = style.Length("bottom") ?? inset.Bottom;
        X = style.Length("x");
        Y = style.Length("y");
    }
}
