using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A column, or a row, that scrolls when it is too long.</summary>
public partial class Scroll : Box
{
    private const float BarRoom = 36;

    private bool touchable;
    private bool hasBar;
    private bool barShows;

    // whether the player can drag it; code can scroll it either way
    private bool canDrag = true;

    // seconds in which it springs back when it was pulled beyond its end; 0 stops at the end
    private float elastic;

    // share of its speed that is left one second after it was let go
    private float slow;

    // way of one notch of the wheel
    private float wheelStep;

    public override string Element => "Scroll";

    /// <summary>Whether it scrolls sideways.</summary>
    public bool Across { get; private protected set; }

    /// <summary>How much further than the pointer a drag goes.</summary>
    public float DragFactor { get; set; } = 1;

    /// <summary>How long everything in it is, with padding.</summary>
    public float Length { get; private set; }

    /// <summary>How much of that can be seen at once.</summary>
    public float View => Across ? Face.Width : Face.Height;

    /// <summary>How far it can scroll.</summary>
    public float ScrollSize => Math.Max(0, Length - View);

    /// <summary>Whether there is more than can be seen.</summary>
    public virtual bool TooLong => ScrollSize > 2;

    /// <summary>Whether wheel and keys can move it. What no hand can drag, they leave alone, too.</summary>
    internal bool IsMovable => canDrag && TooLong;

    /// <summary>Whether the end is followed by the beginning.</summary>
    private protected virtual bool Endlessly => false;

    internal override SKPoint ContentOffset => Across ? new SKPoint(-position, 0) : new SKPoint(0, -position);

    internal override bool Catches => base.Catches || (touchable && !LetsThrough && TooLong);

    internal override Sides SoftNow
    {
        get
        {
            // an edge fades only while something lies behind it; it comes and goes with the first bit of the way
            float before = Endlessly ? float.MaxValue : 4 * Math.Max(0, position), after = Endlessly ? float.MaxValue : 4 * Math.Max(0, ScrollSize - position);
            return Across
                ? new Sides(0, Math.Min(Soft.Right, after), 0, Math.Min(Soft.Left, before))
                : new Sides(Math.Min(Soft.Top, before), 0, Math.Min(Soft.Bottom, after), 0);
        }
    }

    protected override Flow DefaultFlow => Across ? Flow.Row : Flow.Column;

    protected override bool Free => true;

    protected override void OnStyle(StyleValues style)
    {
        Across = style.Text("direction") == "across";
        base.OnStyle(style);
        // only a template may let it show more, at one pair of sides or all around
        if (style.Text("clip") is null)
            ClipX = ClipY = true;
        touchable = style.Text("touch") != "false";
        hasBar = style.Flag("scrollbar");
        canDrag = style.Flag("drag", null, true);
        elastic = style.Number("elastic", null, style.Text("elastic") == "none" ? 0 : 0.1f);
        slow = style.Number("slow", null, 0.135f);
        wheelStep = style.Number("wheel", null, 200);
    }

    protected override void ArrangeLine(SKRect inner)
    {
        // the bar takes its room only while it is needed; mostly that's as it was
        for (var tries = 0; tries < 2; tries++)
        {
            var rest = inner;
            if (barShows && Across)
                rest.Bottom -= BarRoom;
            else if (barShows)
                rest.Right -= BarRoom;
            Length = ArrangeContent(rest);
            if (barShows == (hasBar && TooLong))
                return;
            barShows = !barShows;
        }
    }

    protected override void OnArranged(SKRect inner)
    {
        base.OnArranged(inner);
        Settle();
    }

    /// <summary>Gives everything that scrolls its place, and returns how long it is with padding.</summary>
    private protected virtual float ArrangeContent(SKRect inner)
    {
        base.ArrangeLine(inner);
        if (Line.Count == 0)
            return 0;
        Box first = Line[0], last = Line[^1];
        return Across
            ? last.Frame.Right - last.Shift.X - first.Frame.Left + first.Shift.X + Padding.Across
            : last.Frame.Bottom - last.Shift.Y - first.Frame.Top + first.Shift.Y + Padding.Down;
    }
}
