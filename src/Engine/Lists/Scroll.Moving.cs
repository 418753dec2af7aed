using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Scroll
{
    // slower than this it stands
    private const float Still = 4;

    private float position;
    private float told;
    private float before;
    private float speed;
    private float wheel;
    private float room;
    private bool dragging;

    // where it stood when the drag began, and where the pointer was: in the view, or on the thumb of the bar
    private float dragStart;
    private float dragPoint;

    private Tween? glide;
    private Action? arrived;
    private float slip;

    /// <summary>It has moved, by hand or by code.</summary>
    public event Action? Scrolled;

    /// <summary>How far it is scrolled, in units from its start. Beyond its ends while it is pulled.</summary>
    public float ScrollPosition
    {
        get => position;
        set
        {
            Stop();
            if (!Object.Active)
            {
                // how long it is will only be known when it shows
                Place(value);
                return;
            }

            Game.Current.LayoutNow();
            Place(Within(value));
        }
    }

    /// <summary>Where it stands as shares: across from 0 at the left to 1, down from 1 at the top to 0. Beyond that while it is pulled.</summary>
    public SKPoint NormalizedPosition
    {
        get => Across ? new SKPoint(Share, 0) : new SKPoint(0, 1 - Share);
        set
        {
            Game.Current.LayoutNow();
            ScrollPosition = (Across ? value.X : 1 - value.Y) * ScrollSize;
        }
    }

    /// <summary>Whether it is dragged or on its way.</summary>
    public bool IsScrolling => dragging || speed != 0 || wheel != 0 || glide is not null;

    private float Share => ScrollSize > 0 ? position / ScrollSize : position < 0 ? position / Math.Max(1, View) : 0;

    /// <summary>Ends every movement where it is.</summary>
    public void Stop()
    {
        speed = wheel = 0;
        glide?.Kill();
        glide = null;
        // whoever waits for the end of a way must not wait for ever
        var waiting = arrived;
        arrived = null;
        waiting?.Invoke();
    }

    /// <summary>The pointer went down in it.</summary>
    internal void Hold() => speed = wheel = 0;

    /// <summary>Scrolls to a position within some seconds.</summary>
    /// <param name="done">Called when it has arrived, or something else has stopped it.</param>
    public void ScrollTo(float to, float seconds, Action? done = null, Ease ease = Ease.OutCubic)
    {
        if (seconds <= 0)
        {
            ScrollPosition = to;
            done?.Invoke();
            return;
        }

        Stop();
        arrived = done;
        slip = 0;
        glide = Tweens.Value(this, position, Within(to), seconds, at => Place(at + slip)).RealTime().Ease(ease).Then(Stop);
    }

    /// <summary>Brings something in it into sight, with a little room around it.</summary>
    public virtual void Reveal(Box inside)
    {
        const float Margin = 24;
        Game.Current.LayoutNow();
        float from = Along(this.FromScreen(inside.ToScreen(default))), to = from + (Across ? inside.Frame.Width : inside.Frame.Height);
        if (from - Margin < 0)
            ScrollTo(position + from - Margin, 0.2f);
        else if (to + Margin > View)
            ScrollTo(position + Math.Min(to + Margin - View, from - Margin), 0.2f);
    }

    protected internal override bool TakesDrags => ((canDrag || onBar) && TooLong) || base.TakesDrags;

    protected internal override bool SuitsDrag(SKPoint way) => onBar || Across == Math.Abs(way.X) > Math.Abs(way.Y);

    protected internal override bool TakesWheel(SKPoint notches) => (IsMovable && Along(notches) != 0) || base.TakesWheel(notches);

    public override void OnBeginDrag(PointerEvent drag)
    {
        base.OnBeginDrag(drag);
        if (!canDrag && !onBar)
            return;
        dragging = true;
        if (onBar)
            return;
        Stop();
        dragStart = position;
        dragPoint = Along(this.FromScreen(drag.At));
    }

    public override void OnDrag(PointerEvent drag)
    {
        base.OnDrag(drag);
        if (!dragging)
            return;
        if (onBar)
        {
            DragThumb(Along(this.FromScreen(drag.At)) - dragPoint);
            return;
        }

        var to = dragStart - (Along(this.FromScreen(drag.At)) - dragPoint) * DragFactor;
        var over = to - Within(to);
        Place(to - over + Stretch(over));
    }

    public override void OnEndDrag(PointerEvent drag)
    {
        base.OnEndDrag(drag);
        dragging = false;
        if (onBar)
            speed = 0;
        else
            LetGo(speed);
    }

    public override void OnScroll(PointerEvent wheel)
    {
        base.OnScroll(wheel);
        if (glide is not null)
            Stop();
        speed = 0;
        // up goes to the start, right to the end
        this.wheel += (Across ? wheel.Wheel.X : -wheel.Wheel.Y) * wheelStep;
    }

    /// <summary>What a key does to it that turns pages.</summary>
    internal void TurnPage(Key key)
    {
        if (glide is not null)
            Stop();
        speed = 0;
        // a little of the old page stays in sight
        wheel = Within(position + wheel + key switch
        {
            Key.Home => -ScrollSize,
            Key.End => ScrollSize,
            Key.PageUp => -View * 0.9f,
            Key.PageDown => View * 0.9f,
            Key.Up => -wheelStep,
            _ => wheelStep,
        }) - position;
    }

    protected override void LateTick()
    {
        var seconds = Game.Current.Real.Delta;
        if (seconds > 0 && Length > 0)
            Move(seconds);
        if (told == position)
            return;
        told = position;
        Scrolled?.Invoke();
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        dragging = false;
        Stop();
        Place(Within(position));
    }

    /// <summary>It was let go at this speed, in units a second.</summary>
    private protected virtual void LetGo(float speed)
    {
    }

    private protected void Place(float to)
    {
        if (position == to)
            return;
        position = to;
        if (hasBar)
            Redraw();
        else
            Moved();
        OnPlaced();
    }

    /// <summary>Something before the view is longer now. Whatever is in sight stays there, and every movement goes on.</summary>
    private protected void MakeWay(float longer)
    {
        dragStart += longer;
        before += longer;
        slip += longer;
        room += longer;
        Place(position + longer);
    }

    /// <summary>It shows another part of what is in it.</summary>
    private protected virtual void OnPlaced()
    {
    }

    /// <summary>The nearest position between the ends.</summary>
    private protected float Within(float position) => Endlessly ? position : Math.Clamp(position, 0, ScrollSize);

    private float Along(SKPoint point) => Across ? point.X : point.Y;

    private void Move(float seconds)
    {
        if (dragging)
        {
            // the last moments count most
            speed += ((position - before) / seconds - speed) * Math.Min(1, 30 * seconds);
            before = position;
            return;
        }

        before = position;
        if (glide is not null)
            return;

        var end = Within(position);
        if (wheel != 0)
        {
            var step = Math.Abs(wheel) < 1 ? wheel : wheel * (1 - MathF.Exp(-20 * seconds));
            wheel -= step;
            // against the end it only pulls a little
            var to = position + step;
            Place(to == Within(to) ? to : elastic > 0 ? position + step * 0.3f : Within(to));
        }
        else if (position != end)
        {
            SpringTo(end, seconds);
        }
        else if (speed != 0)
        {
            speed *= MathF.Pow(slow, seconds);
            Place(elastic > 0 ? position + speed * seconds : Within(position + speed * seconds));
            if (Math.Abs(speed) < Still || position == before)
                speed = 0;
        }
    }

    // a spring that comes to rest without swinging
    private void SpringTo(float end, float seconds)
    {
        if (elastic <= 0)
        {
            speed = 0;
            Place(end);
            return;
        }

        float pull = 2 / elastic, way = position - end, drive = speed + pull * way, left = MathF.Exp(-pull * seconds);
        var to = end + (way + drive * seconds) * left;
        speed = (speed - pull * drive * seconds) * left;
        if (Math.Abs(to - end) < 0.5f && Math.Abs(speed) < Still * 10)
            (to, speed) = (end, 0);
        Place(to);
    }

    // what is pulled beyond the end follows less and less
    private float Stretch(float over)
    {
        if (over == 0 || elastic <= 0)
            return 0;
        var view = Math.Max(1, View);
        return Math.Sign(over) * view * (1 - 1 / (Math.Abs(over) * 0.55f / view + 1));
    }

    // its length or its own size is another one now
    private void Settle()
    {
        // a chat that shows its end goes on showing it
        if (AlignDown == Align.Bottom && !Across && position >= room - 1)
            Place(ScrollSize);
        else if (!dragging && speed == 0 && !Endlessly && position > ScrollSize)
            Place(ScrollSize);
        room = ScrollSize;
    }
}
