using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The one pointer, mouse or finger: finds out what it presses, drags and scrolls.</summary>
public sealed class Pointer
{
    // two presses within this time and way are a double click
    private const double Quick = 0.4;
    private const float Near = 30;

    private const double HoverSeconds = 0.1;

    private readonly Box root;
    private PointerEvent? press;
    private Box? touched;
    private Box? pressed;
    private Box? dragged;
    // what the last press has met; weak, so that what has closed can go
    private readonly WeakReference<Box?> met = new(null);
    private double pressedTime = double.NegativeInfinity;
    private int taps;
    private Box? hovered;
    private double hoverUntil;

    internal Pointer(Box root) => this.root = root;

    /// <summary>Where it is, from the upper left of the screen.</summary>
    public SKPoint At { get; private set; }

    /// <summary>Where it went down last.</summary>
    public SKPoint PressedAt { get; private set; }

    /// <summary>Whether it is held down.</summary>
    public bool Down => press is not null;

    /// <summary>Whether it went down in this frame, other than for the rest of a double click.</summary>
    public bool WentDown { get; private set; }

    /// <summary>Whether it was let go in this frame.</summary>
    public bool WentUp { get; private set; }

    /// <summary>How far it has to move, in units of the screen, until a press becomes a drag.</summary>
    public float DragThreshold { get; set; } = 12;

    /// <summary>The uppermost element at a point that catches the pointer.</summary>
    public Box? ElementAt(SKPoint at) => HitTest.At(root, at);

    /// <summary>What a press at a point is meant for.</summary>
    public Box? TargetAt(SKPoint at) => Target(ElementAt(at), at);

    /// <summary>What the last press asked for has been done. The rest of a double click doesn't ask for it again.</summary>
    public void Answer() => met.SetTarget(null);

    /// <summary>What is pressed in there stands for something else from now on, and that isn't meant.</summary>
    internal void Forget(SceneObject place)
    {
        if (press is not null && pressed.Exists() && pressed.Object.IsIn(place))
            Release(press);
    }

    /// <summary>
    /// Whether a press at a point would count now. The second one of a double click is meant for what the first one has met, not
    /// for what that has brought about.
    /// </summary>
    /// <param name="time">When, on the real clock.</param>
    internal bool Counts(SKPoint at, double time) => !IsRepeated(at, time) || (TargetAt(at) is { } target && met.TryGetTarget(out var last) && target == last);

    internal void BeginFrame() => WentDown = WentUp = false;

    /// <summary>What a press would hit lights up, and the mouse shows what it would do.</summary>
    internal void EndInput()
    {
        var now = Game.Current.Real.Time;
        // things also come and go below a mouse that rests
        if (now < hoverUntil || (Down && hovered is null))
            return;
        hoverUntil = now + HoverSeconds;
        var over = Game.Current.Platform.HasPointer && !Down ? TargetAt(At) : null;
        if (over?.Usable == false)
            over = null;
        if (!Down)
            Game.Current.Platform.PointerShape = over?.ShapeAt(At) ?? PointerShape.Arrow;
        if (over == hovered)
            return;
        if (hovered.Exists())
            hovered.SetState("hover", false);
        hovered = over;
        over?.SetState("hover");
    }

    internal void Take(InputEvent.Pointer happened)
    {
        switch (happened.Phase)
        {
            case PointerPhase.Down:
                if (Down)
                    LetGo(click: false);
                Press(happened.At, happened.Time ?? Game.Current.Real.Time);
                break;
            case PointerPhase.Move:
                Move(happened.At);
                break;
            case PointerPhase.Up when Down:
                Move(happened.At);
                LetGo(click: true);
                break;
            case PointerPhase.Cancel when Down:
                LetGo(click: false);
                break;
        }
    }

    internal void Take(InputEvent.Wheel happened)
    {
        At = happened.At;
        var over = ElementAt(At);
        // most wheels only turn up and down, so they also move what lies across
        foreach (var notches in (ReadOnlySpan<SKPoint>)[new(happened.Across, happened.Down), new(-happened.Down, -happened.Across)])
            if (Around(over, box => box.TakesWheel(notches) && box.Usable) is { } box)
            {
                Tell(box.OnScroll, new PointerEvent(At) { Wheel = notches });
                return;
            }
    }

    /// <summary>The nearest element, from one outwards, for which something is so.</summary>
    private static Box? Around(Box? from, Predicate<Box> test)
    {
        for (var at = from; at is not null; at = at.Outer)
            if (test(at))
                return at;
        return null;
    }

    /// <summary>The nearest button around the uppermost element at a point, or one that covers a box with all that lies in it.</summary>
    private static Box? Target(Box? touched, SKPoint at)
    {
        for (var box = touched; box is not null; box = box.Outer)
        {
            if (box.TakesPresses)
                return box;

            // what says that it takes presses itself lets none through
            if (box.Written("touch") == "true")
                return null;
            if (box.Outer?.Object.Children.LastOrDefault(child => child is { Active: true, Box: Button { Covers: true, BlocksPointer: true } cover } && cover.Contains(at)) is { } below)
                return below.Box;
        }

        return null;
    }

    // whatever a listener does, the pointer has to stay in order
    private static void Tell(Action<PointerEvent> listener, PointerEvent happened)
    {
        try
        {
            listener(happened);
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }

    private bool IsRepeated(SKPoint at, double time) => time - pressedTime < Quick && SKPoint.Distance(at, PressedAt) < Near;

    private void Press(SKPoint at, double time)
    {
        var counts = WentDown = Counts(at, time);
        taps = IsRepeated(at, time) ? taps + 1 : 1;
        At = PressedAt = at;
        press = new PointerEvent(at) { Taps = taps };
        touched = ElementAt(at);
        // a finger holds what is still on its way
        for (var around = touched; around is not null; around = around.Outer)
            (around as Scroll)?.Hold();

        // a press that doesn't count leaves the time as it is: whoever goes on pressing is heard again soon
        if (!counts)
            return;
        var target = Target(touched, at);
        met.SetTarget(target);
        // one that has met nothing can't have brought anything about
        pressedTime = target is null ? double.NegativeInfinity : time;
        Game.Current.Keyboard.PointerWentDown(touched);
        if (target?.Usable != true)
            return;
        pressed = target;
        pressed.SetState("pressed");
        Tell(pressed.OnPointerDown, press);
    }

    private void Move(SKPoint at)
    {
        var step = at - At;
        At = at;
        hoverUntil = 0;
        if (press is null || step == default)
            return;
        press.At = at;
        press.Step = step;
        if (dragged is null && SKPoint.Distance(at, PressedAt) > DragThreshold)
            BeginDrag(press);
        else if (dragged.Exists())
            Tell(dragged.OnDrag, press);
        // a button comes up again while the pointer is elsewhere
        if (pressed.Exists())
            pressed.SetState("pressed", pressed.Contains(at));
    }

    private void BeginDrag(PointerEvent drag)
    {
        var way = drag.At - drag.PressedAt;
        var from = touched.Exists() ? touched : null;
        dragged = Around(from, box => box.TakesDrags && box.SuitsDrag(way) && box.Usable) ?? Around(from, static box => box.TakesDrags && box.Usable);
        if (dragged is null)
            return;
        // what only lay under the finger isn't meant any more
        if (pressed != dragged)
            Release(drag);
        Tell(dragged.OnBeginDrag, drag);
        if (dragged.Exists())
            Tell(dragged.OnDrag, drag);
    }

    private void LetGo(bool click)
    {
        var last = press!;
        press = null;
        WentUp = true;
        if (dragged.Exists())
            Tell(dragged.OnEndDrag, last);
        // whoever moves a button about doesn't press it
        var moved = dragged is not null && dragged == pressed;
        dragged = null;
        var target = pressed;
        Release(last);
        if (click && !moved && target.Exists() && target.Object.Active && target.Usable && TargetAt(last.At) == target)
            Tell(target.OnPointerClick, last);
        touched = null;
    }

    private void Release(PointerEvent last)
    {
        var target = pressed;
        pressed = null;
        if (!target.Exists())
            return;
        target.SetState("pressed", false);
        hoverUntil = 0;
        Tell(target.OnPointerUp, last);
    }
}
