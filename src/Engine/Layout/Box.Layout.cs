using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>How the children of an element stand to each other.</summary>
public enum Flow
{
    /// <summary>On each other.</summary>
    Box,
    Row,
    Column,
    Grid,
}

/// <summary>Where things stand across and down; what an element doesn't know falls back to its default.</summary>
public enum Align
{
    None,
    Left,
    Center,
    Right,
    Top,
    Middle,
    Bottom,
    Spread,
    Fill,
}

/// <summary>How a picture, or an element of fixed size, is brought to the size of its place.</summary>
public enum Fit
{
    Contain,
    Cover,
    Fill,
    None,

    /// <summary>Pictures only: the empty room around what they show doesn't count.</summary>
    Trim,
}

public partial class Box
{
    private readonly List<Box> line = [];
    private readonly List<(float X, float Y, SKSize Size)> measured = [];
    private bool layoutDirty = true;
    private Length? width;
    private Length? height;
    private Length? minWidth;
    private Length? minHeight;
    private Length? maxWidth;
    private Length? maxHeight;
    private Length? left;
    private Length? right;
    private Length? top;
    private Length? bottom;
    private Length? x;
    private Length? y;
    private bool namesWidth;
    private bool namesHeight;
    private bool ownWidth;
    private bool ownHeight;
    private float? codeWidth;
    private float? codeHeight;
    private bool hasFit;

    /// <summary>Place and size within the element around, from its upper left corner.</summary>
    public SKRect Frame { get; private set; }

    /// <summary>Share of the room that its neighbours leave.</summary>
    public float Grow { get; private set; }

    public Sides Padding { get; private set; }

    /// <summary>Room between children that stand beside each other.</summary>
    public float GapAcross { get; private set; }

    /// <summary>Room between children that stand below each other.</summary>
    public float GapDown { get; private set; }

    public Align AlignAcross { get; private set; }

    public Align AlignDown { get; private set; }

    /// <summary>Size of the pictures in it, where they don't name one.</summary>
    public float? IconSize { get; private set; }

    public Fit Fit { get; private set; }

    /// <summary>How its children stand.</summary>
    public Flow Flow { get; private set; }

    /// <summary>Whether it left the line of its neighbours and stands at an edge, or at a place that code gave it.</summary>
    public bool Pinned { get; private set; }

    /// <summary>The part that content stands on, without the lip, within <see cref="Frame"/>.</summary>
    public SKRect Face => new(0, Ground.Sink, Frame.Width, Frame.Height - (Ground.Lip?.Height ?? 0) + Ground.Sink);

    /// <summary>Scale that brings an element of fixed size to its place.</summary>
    internal float Zoom { get; private set; } = 1;

    /// <summary>How far the children in line are moved, as in a scroll area.</summary>
    internal virtual SKPoint ContentOffset => default;

    /// <summary>How the children stand when the template doesn't say it.</summary>
    protected virtual Flow DefaultFlow => Flow.Box;

    /// <summary>Whether the children in line may be longer than the element.</summary>
    protected virtual bool Free => false;

    /// <summary>The children that take part in the line.</summary>
    protected IReadOnlyList<Box> Line => line;

    /// <summary>The size of the picture that an element shows, if it has one of its own.</summary>
    protected virtual SKSize? NativeSize => null;

    /// <summary>Size or place may have changed, here and around.</summary>
    public void InvalidateLayout()
    {
        for (var at = this; at is not null; at = at.Outer)
        {
            if (at != this && at.KeepsSize)
            {
                at.InvalidateInside();
                return;
            }

            at.layoutDirty = true;
            at.measured.Clear();
        }
    }

    /// <summary>Whether whatever changes inside leaves its own size alone: then nothing around has to be laid out again.</summary>
    private protected virtual bool KeepsSize => false;

    /// <summary>Only what stands inside gets new places.</summary>
    private protected void InvalidateInside()
    {
        if (layoutDirty)
            return;
        layoutDirty = true;
        Game.Current.ArrangeLater(this);
    }

    /// <summary>Gives everything inside its place again, if something has changed.</summary>
    internal void ArrangeInside()
    {
        if (!layoutDirty)
            return;
        var frame = Frame;
        frame.Offset(-codeShift.X, -codeShift.Y);
        Arrange(frame);
    }

    /// <summary>The size that it takes when there is so much room.</summary>
    public SKSize Measure(float roomAcross, float roomDown)
    {
        foreach (var known in measured)
            if (known.X == roomAcross && known.Y == roomDown)
                return known.Size;
        if (layoutDirty)
            GatherLine();
        var size = Fitting(roomAcross, roomDown);
        measured.Add((roomAcross, roomDown, size));
        return size;
    }

    /// <summary>Gives the element its place within the one around it.</summary>
    internal void Arrange(SKRect frame)
    {
        frame.Offset(codeShift.X, codeShift.Y);
        var resized = frame.Width != Frame.Width || frame.Height != Frame.Height;
        if (frame != Frame)
            Moved();
        Frame = frame;
        if (!resized && !layoutDirty)
            return;
        if (layoutDirty)
            GatherLine();
        layoutDirty = false;
        if (resized)
            Redraw();
        var face = Face;
        var inner = new SKRect(face.Left + Padding.Left, face.Top + Padding.Top, face.Right - Padding.Right, face.Bottom - Padding.Bottom);
        foreach (var child in Object.Children)
            if (child.Box is { TakesPlace: true } box && (box.Pinned || Flow == Flow.Box))
                Pin(box, face, inner);
        if (Flow != Flow.Box)
            ArrangeLine(inner);
        OnArranged(inner);
    }

    /// <summary>The size of what stands inside, without padding.</summary>
    protected virtual SKSize MeasureContent(float roomAcross, float roomDown) => Flow switch
    {
        Flow.Row => Rows.Measure(this, line, roomAcross, roomDown),
        Flow.Column => Columns.Measure(this, line, roomAcross),
        Flow.Grid => Grids.Measure(this, line, roomAcross),
        _ => MeasureLayers(roomAcross, roomDown),
    };

    /// <summary>Gives the children in line their places.</summary>
    protected virtual void ArrangeLine(SKRect inner)
    {
        if (Flow == Flow.Row)
            Rows.Arrange(this, line, inner, Free);
        else if (Flow == Flow.Column)
            Columns.Arrange(this, line, inner, Free);
        else
            Grids.Arrange(this, line, inner);
    }

    /// <summary>All children have their places.</summary>
    protected virtual void OnArranged(SKRect inner)
    {
    }

    /// <summary>Whether it names a width: then it isn't stretched or pressed together.</summary>
    internal bool HasWidth => namesWidth || codeWidth is not null;

    internal bool HasHeight => namesHeight || codeHeight is not null;

    internal float MaxWidthOf(float room) => maxWidth?.Of(room) ?? Endless;

    internal float? WidthOf(float room) => codeWidth ?? width?.Of(room);

    internal float? HeightOf(float room) => codeHeight ?? height?.Of(room);

    /// <summary>Whether nothing in a row, column or grid can be seen, so that it leaves no gap.</summary>
    internal bool Hollow =>
        this is Row or Column or Grid && this is not Button && !HasHeight && minHeight is null && Padding == default && Grow == 0 &&
        Object.Children.All(static child => child.Box is not { TakesPlace: true } box || box.Hollow);

    private void ReadLayout(StyleValues style)
    {
        var size = style.Length("size");
        width = style.Length("width") ?? size;
        height = style.Length("height") ?? size;
        // "auto" names one, too: that of its own content
        namesWidth = (style.Text("width") ?? style.Text("size")) is not null;
        namesHeight = (style.Text("height") ?? style.Text("size")) is not null;
        ownWidth = codeWidth is not null || style.Own("width") || style.Own("size");
        ownHeight = codeHeight is not null || style.Own("height") || style.Own("size");
        minWidth = style.Length("minWidth");
        minHeight = style.Length("minHeight");
        maxWidth = style.Length("maxWidth");
        maxHeight = style.Length("maxHeight");
        var inset = StyleValues.ReadEdges(style.Text("inset"));
        left = style.Length("left") ?? inset.Left;
        right = style.Length("right") ?? inset.Right;
        top = style.Length("top") ?? inset.Top;
        bottom = style.Length("bottom") ?? inset.Bottom;
        x = style.Length("x");
        y = style.Length("y");
        Pinned = placed is not null || AlwaysPinned || left is not null || right is not null || top is not null || bottom is not null || x is not null || y is not null;
        Grow = style.Number("grow");
        Padding = style.Sides("padding");
        var gap = (style.Text("gap") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        GapDown = gap.Length > 0 && Length.Number(gap[0], out var down) ? down : 0;
        GapAcross = gap.Length > 1 && Length.Number(gap[1], out var across) ? across : GapDown;
        AlignAcross = style.Choice("align", Align.None);
        AlignDown = style.Choice("valign", Align.None);
        IconSize = style.Length("iconSize")?.Units;
        hasFit = style.Text("fit") is not null;
        Fit = style.Choice("fit", Fit.Contain);
        Flow = style.Choice("flow", DefaultFlow);
    }

    /// <summary>Whether it never stands in a line.</summary>
    private protected virtual bool AlwaysPinned => false;

    private void GatherLine()
    {
        line.Clear();
        foreach (var child in Object.Children)
            if (child.Box is { TakesPlace: true, Pinned: false } box && !box.Hollow)
                line.Add(box);
    }

    private SKSize Fitting(float roomAcross, float roomDown)
    {
        float? fixedWidth = WidthOf(roomAcross), fixedHeight = HeightOf(roomDown);
        var lip = Ground.Lip?.Height ?? 0;
        var widest = Math.Min(roomAcross, MaxWidthOf(roomAcross));
        var highest = maxHeight?.Of(roomDown) ?? Endless;
        float w, h;
        if (NativeSize is { Width: > 0, Height: > 0 } native)
        {
            if (fixedWidth is null && fixedHeight is null && PictureSize() is { } icon)
                fixedWidth = fixedHeight = icon;
            w = fixedWidth ?? (fixedHeight is { } high ? high * native.Width / native.Height : native.Width);
            h = fixedHeight ?? w * native.Height / native.Width;
        }
        else
        {
            var content = MeasureContent(
                Math.Max(0, (fixedWidth ?? widest) - Padding.Across),
                Math.Max(0, (fixedHeight ?? Math.Min(roomDown, highest)) - Padding.Down - lip));
            w = fixedWidth ?? content.Width + Padding.Across;
            h = fixedHeight ?? content.Height + Padding.Down + lip;
        }

        var least = minWidth?.Of(roomAcross) ?? 0;
        var low = minHeight?.Of(roomDown) ?? 0;
        return new SKSize(Math.Clamp(w, least, Math.Max(least, fixedWidth ?? widest)), Math.Clamp(h, low, Math.Max(low, highest)));
    }

    /// <summary>The size that something around gives to pictures without one.</summary>
    private protected virtual float? PictureSize() => null;

    private SKSize MeasureLayers(float roomAcross, float roomDown)
    {
        float w = 0, h = 0;
        foreach (var child in Object.Children)
        {
            if (child.Box is not { TakesPlace: true } box)
                continue;
            var size = box.Measure(roomAcross, roomDown);
            if (box.left is null || box.right is null)
                w = Math.Max(w, size.Width + Math.Max(0, Beyond(box.left, Padding.Left) + Beyond(box.right, Padding.Right)));
            if (box.top is null || box.bottom is null)
                h = Math.Max(h, size.Height + Math.Max(0, Beyond(box.top, Padding.Top) + Beyond(box.bottom, Padding.Bottom)));
        }

        return new SKSize(w, h);

        static float Beyond(Length? edge, float padding) => edge is { } length ? length.Of(0) - padding : 0;
    }

    // a child that names an edge, or stands in a box
    private void Pin(Box child, SKRect face, SKRect inner)
    {
        if (child.placed is { } place)
        {
            child.Zoom = 1;
            child.Arrange(place.In(face));
            return;
        }

        float across = face.Width, down = face.Height;
        float? l = child.left?.Of(across), r = child.right?.Of(across), t = child.top?.Of(down), b = child.bottom?.Of(down);
        var loose = !child.Pinned;
        var room = loose ? inner.Width : across - (l ?? 0) - (r ?? 0);
        var size = child.Measure(Math.Max(1, room), down - (t ?? 0) - (b ?? 0));
        float w = child.WidthOf(across) ?? size.Width, h = child.HeightOf(down) ?? size.Height, at, under;
        if (l is { } from && r is { } to && !child.ownWidth)
        {
            w = across - from - to;
            at = face.Left + from;
            var most = child.MaxWidthOf(across);
            if (w > most)
            {
                at += (w - most) / 2;
                w = most;
            }

            h = child.HeightOf(down) ?? child.Measure(w, down).Height;
        }
        else
        {
            at = l is { } first ? face.Left + first
                : r is { } last ? face.Right - last - w
                : !loose ? face.MidX - w / 2
                : AlignAcross switch { Align.Left => inner.Left, Align.Right => inner.Right - w, _ => inner.MidX - w / 2 };
        }

        h = Math.Min(h, child.maxHeight?.Of(down) ?? Endless);
        if (t is { } high && b is { } low && !child.ownHeight)
        {
            h = down - high - low;
            under = face.Top + high;
        }
        else
        {
            under = t is { } first ? face.Top + first
                : b is { } last ? face.Bottom - last - h
                : !loose ? face.MidY - h / 2
                : AlignDown switch { Align.Top => inner.Top, Align.Bottom => inner.Bottom - h, _ => inner.MidY - h / 2 };
        }

        at += child.x?.Of(across) ?? 0;
        under += child.y?.Of(down) ?? 0;
        child.Zoom = child.hasFit && child is not Image && w > 0 && h > 0
            ? child.Fit == Fit.Cover ? Math.Max(across / w, down / h) : Math.Min(across / w, down / h)
            : 1;
        child.Arrange(SKRect.Create(at, under, w, h));
    }
}
