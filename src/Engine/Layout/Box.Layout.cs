using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Box
{
    private readonly List<Box> line = [];
    private readonly List<(float X, float Y, SKSize Size)> measured = [];
    private bool layoutDirty = true;

    /// <summary>Place and size within the element around, from its upper left corner.</summary>
    public SKRect Frame { get; private set; }

    /// <summary>How large it wants to be, and at which edges it stands.</summary>
    internal Extent Extent { get; } = new();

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

    /// <summary>Whether it is brought to the size of its place.</summary>
    internal bool HasFit { get; private set; }

    /// <summary>How its children stand.</summary>
    public Flow Flow { get; private set; }

    /// <summary>Whether it left the line of its neighbours and stands at an edge, or at a place that code gave it.</summary>
    public bool Pinned { get; private set; }

    /// <summary>The part that content stands on, without the lip, within <see cref="Frame"/>.</summary>
    public SKRect Face => new(0, Ground.Sink, Frame.Width, Frame.Height - (Ground.Lip?.Height ?? 0) + Ground.Sink);

    /// <summary>Scale that brings an element of fixed size to its place.</summary>
    internal float Zoom { get; set; } = 1;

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

            at.ForgetSize();
        }
    }

    private void ForgetSize()
    {
        layoutDirty = true;
        measured.Clear();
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
        frame.Offset(-shift.X, -shift.Y);
        Arrange(frame);
    }

    /// <summary>The size that it takes when there is so much room.</summary>
    public SKSize Measure(float roomAcross, float roomDown)
    {
        foreach (var known in measured)
            if (known.X == roomAcross && known.Y == roomDown)
                return known.Size;
        if (layoutDirty)
            Layers.Split(this, line);
        var size = Fitting(roomAcross, roomDown);
        measured.Add((roomAcross, roomDown, size));
        return size;
    }

    /// <summary>Gives the element its place within the one around it.</summary>
    internal void Arrange(SKRect frame)
    {
        frame.Offset(shift.X, shift.Y);
        var resized = frame.Width != Frame.Width || frame.Height != Frame.Height;
        if (frame != Frame)
            Moved();
        Frame = frame;
        if (!resized && !layoutDirty)
            return;
        if (layoutDirty)
            Layers.Split(this, line);
        layoutDirty = false;
        if (resized)
            Redraw();
        SKRect face = Face, inner = Inner;
        foreach (var child in Object.Children)
            if (child.Box is { TakesPlace: true } box && (box.Pinned || Flow == Flow.Box))
                Layers.Arrange(this, box, face, inner);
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
        _ => Layers.Measure(this, roomAcross, roomDown),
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

    private void ReadLayout(StyleValues style)
    {
        Extent.Read(style);
        Pinned = Placed is not null || AlwaysPinned || Extent.HasPlace;
        Grow = style.Number("grow");
        Padding = style.Sides("padding");
        var gap = (style.Text("gap") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        GapDown = gap.Length > 0 && Length.Number(gap[0], out var down) ? down : 0;
        GapAcross = gap.Length > 1 && Length.Number(gap[1], out var across) ? across : GapDown;
        AlignAcross = style.Choice("align", Align.None);
        AlignDown = style.Choice("valign", Align.None);
        IconSize = style.Length("iconSize")?.Units;
        HasFit = style.Text("fit") is not null;
        Fit = style.Choice("fit", Fit.Contain);
        Flow = style.Choice("flow", DefaultFlow);
    }

    /// <summary>Whether it never stands in a line.</summary>
    private protected virtual bool AlwaysPinned => false;

    private SKSize Fitting(float roomAcross, float roomDown)
    {
        float? fixedWidth = Extent.WidthOf(roomAcross), fixedHeight = Extent.HeightOf(roomDown);
        var lip = Ground.Lip?.Height ?? 0;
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
                Math.Max(0, (fixedWidth ?? Math.Min(roomAcross, Extent.MaxWidthOf(roomAcross))) - Padding.Across),
                Math.Max(0, (fixedHeight ?? Math.Min(roomDown, Extent.MaxHeightOf(roomDown))) - Padding.Down - lip));
            w = fixedWidth ?? content.Width + Padding.Across;
            h = fixedHeight ?? content.Height + Padding.Down + lip;
        }

        return Extent.Limit(w, h, fixedWidth, roomAcross, roomDown);
    }

    /// <summary>The size that something around gives to pictures without one.</summary>
    private protected virtual float? PictureSize() => null;
}
