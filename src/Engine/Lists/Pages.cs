/*
 * Lays its children one step apart along a row and scrolls in whole steps. ArrangeContent works
 * out the step that every turn and rounding relies on, so GoTo brings the layout up to date first.
 * Turns by code, wheel, timer or flick run through GoTo, which sets the page before the movement
 * starts. Under a held pointer, OnPlaced takes the page from the scroll position instead.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A carousel: children side by side, of which one is in sight. It always comes to rest on a page.</summary>
public partial class Pages : Scroll
{
    private const float TurnTime = 0.3f;
    private const float DotRoom = 44;
    private const float DotSize = 16;
    private const float DotGap = 12;

    private bool loop;
    private bool dots;
    private float every;
    private float rest;
    /// <summary>
    /// Used as a divisor, so it is 1 until the first layout and is kept at 1 or more after it.
    /// </summary>
    private float step = 1;
    private int page;

    public override string Element => "Pages";

    /// <summary>Number of the page in sight, or on its way there. Setting it goes there at once.</summary>
    public int Page
    {
        get => page;
        set => GoTo(value, 0);
    }

    public int Count => Line.Count;

    /// <summary>Another page comes into sight.</summary>
    public event Action<int>? PageChanged;

    public override bool TooLong => Count > 1;

    private protected override bool Endlessly => loop && Count > 1;

    protected override Flow DefaultFlow => Flow.Row;

    /// <summary>Turns to a page.</summary>
    public void GoTo(int to, float seconds = TurnTime)
    {
        Game.Current.LayoutNow();
        if (Count == 0)
        {
            // Without children the wish is only remembered; OnArranged clamps it once there are
            // some. PageChanged isn't raised for it.
            page = Math.Max(0, to);
            return;
        }

        Show(loop ? Wrap(to) : Math.Clamp(to, 0, Count - 1));
        // without an end, the way over it may be the shorter one
        var target = page * step;
        // With 5 pages and a step of 100, going from 400 to page 0 rounds 400 / 500 to 1 and aims
        // at 500: one page on instead of four back.
        if (Endlessly)
            target += MathF.Round((ScrollPosition - target) / (Count * step)) * Count * step;
        ScrollTo(target, seconds);
    }

    /// <summary>Turns to the next page; after the last one comes the first.</summary>
    public void Next() => GoTo(loop ? page + 1 : (page + 1) % Math.Max(1, Count));

    /// <summary>Turns to the page on which something stands.</summary>
    public override void Reveal(Box inside)
    {
        for (var i = 0; i < Count; i++)
            if (inside.Object.IsIn(Line[i].Object))
                GoTo(i);
    }

    /// <summary>
    /// The base isn't called, as it would add a free wheel distance that could end between two
    /// pages. Notches during a turn are dropped.
    /// </summary>
    public override void OnScroll(PointerEvent wheel)
    {
        // one notch, one page
        if (!IsScrolling && wheel.Wheel.X != 0)
            GoTo(page + Math.Sign(wheel.Wheel.X));
    }

    protected override void OnStyle(StyleValues style)
    {
        base.OnStyle(style);
        Across = true;
        loop = style.Flag("loop");
        dots = style.Flag("dots");
        every = style.Number("every");
    }

    protected override void LateTick()
    {
        base.LateTick();
        if (every <= 0 || Count < 2 || Game.Current.Pointer.Down || IsScrolling)
        {
            rest = 0;
            return;
        }

        rest += Game.Current.Real.Delta;
        // Next starts a glide, so the following tick finds it scrolling and sets the rest back to
        // 0.
        if (rest >= every)
            Next();
    }

    protected override SKSize MeasureContent(float roomAcross, float roomDown)
    {
        float wide = 0, high = 0;
        foreach (var child in Line)
        {
            var size = child.Measure(roomAcross, roomDown);
            wide = Math.Max(wide, size.Width);
            high = Math.Max(high, size.Height);
        }

        return new SKSize(wide, high + (dots ? DotRoom : 0));
    }

    private protected override float ArrangeContent(SKRect inner)
    {
        if (dots)
            inner.Bottom -= DotRoom;
        step = Math.Max(1, inner.Width + GapAcross);
        for (var i = 0; i < Line.Count; i++)
        {
            var child = Line[i];
            var wide = child.Extent.HasWidth ? child.Measure(inner.Width, inner.Height).Width : Math.Min(inner.Width, child.Extent.MaxWidthOf(inner.Width));
            var high = child.Extent.HasHeight ? child.Measure(wide, inner.Height).Height : inner.Height;
            child.Arrange(SKRect.Create(inner.Left + PlaceOf(i) + (inner.Width - wide) / 2, inner.MidY - high / 2, wide, high));
        }

        // The last page has no gap after it: 3 pages of 300 with gaps of 20 give 3 * 320 - 20 =
        // 940, plus padding.
        return Line.Count * step - GapAcross + Padding.Across;
    }

    protected override void OnArranged(SKRect inner)
    {
        base.OnArranged(inner);
        if (Count == 0 || IsScrolling)
            return;
        page = Math.Clamp(page, 0, Count - 1);
        // A new size changes the step, so the position is aligned again. Without an end it may be
        // rounds away from page * step, hence the nearest step.
        Place(Endlessly ? MathF.Round(ScrollPosition / step) * step : page * step);
    }

    protected internal override void DrawOver(SKCanvas canvas)
    {
        base.DrawOver(canvas);
        if (!dots || Count < 2)
            return;
        var look = TextLook.Color;
        using var brush = new SKPaint { IsAntialias = true };
        var left = Face.MidX - (Count * (DotSize + DotGap) - DotGap) / 2;
        for (var i = 0; i < Count; i++)
        {
            brush.Color = i == page ? Content.Current.Styles.Paints.Color("PrimaryTop") ?? look : look.WithAlpha(100);
            canvas.DrawCircle(left + i * (DotSize + DotGap) + DotSize / 2, Inner.Bottom - DotSize, DotSize / 2, brush);
        }
    }

    private protected override void OnPlaced()
    {
        // in a row without an end, pages go round to where they are needed
        if (Endlessly)
            ChildrenChanged();
        // Only a held pointer chooses the page here. During a glide the page is already the
        // target, and those passed on the way must not be reported.
        if (Count > 0 && Game.Current.Pointer.Down)
            Show(Endlessly ? Wrap((int)MathF.Round(ScrollPosition / step)) : Math.Clamp((int)MathF.Round(ScrollPosition / step), 0, Count - 1));
    }

    private protected override void LetGo(float speed)
    {
        // a flick turns the page, however short it was
        var at = ScrollPosition / step;
        // From 1.2 a fast flick forward goes to 2 and one back to 1; a slow release rounds to 1.
        // GoTo wraps or clamps what lies beyond the ends.
        var to = Math.Abs(speed) > step / 2 ? speed > 0 ? MathF.Floor(at) + 1 : MathF.Ceiling(at) - 1 : MathF.Round(at);
        GoTo((int)to);
    }

    private float PlaceOf(int number)
    {
        if (!Endlessly)
            return number * step;
        var circle = Count * step;
        // Moves the page by whole rounds to the place nearest the view: with 4 pages, a step of
        // 100 and position 390, page 0 stands at 400.
        return number * step + MathF.Round((ScrollPosition - number * step) / circle) * circle;
    }

    /// <summary>
    /// The remainder of a negative number is negative in C#, so Count is added: -1 of 4 becomes 3.
    /// </summary>
    private int Wrap(int number) => Count == 0 ? 0 : (number % Count + Count) % Count;

    private void Show(int number)
    {
        if (page == number)
            return;
        page = number;
        Redraw();
        PageChanged?.Invoke(number);
    }
}
