using SkiaSharp;

namespace Duskhollow.Engine;

// Each event goes to the nearest element, from the touched one outwards, that cares for it.
public partial class Box
{
    /// <summary>The pointer went down on it.</summary>
    public event Action<PointerEvent>? Pressed;

    /// <summary>The pointer that went down on it was let go, or has begun to drag something else.</summary>
    public event Action<PointerEvent>? Released;

    /// <summary>The pointer went down and up on it.</summary>
    public event Action<PointerEvent>? Tapped;

    public event Action<PointerEvent>? DragBegan;

    public event Action<PointerEvent>? Dragged;

    public event Action<PointerEvent>? DragEnded;

    /// <summary>The wheel was turned over it.</summary>
    public event Action<PointerEvent>? Wheeled;

    /// <summary>False lets the pointer through this element and everything in it.</summary>
    public bool BlocksPointer { get; set; } = true;

    /// <summary>Until then, on the real clock, presses on it and on all in it do nothing; it looks as always.</summary>
    public double DeafUntil { get; set; }

    /// <summary>Whether the pointer stops at it at the moment.</summary>
    internal virtual bool Catches => Touch;

    /// <summary>Whether it wants to know of presses.</summary>
    protected internal virtual bool TakesPresses => Pressed is not null || Released is not null || Tapped is not null;

    /// <summary>What the mouse looks like over it.</summary>
    protected internal virtual PointerShape ShapeAt(SKPoint at) => PointerShape.Arrow;

    /// <summary>Whether it can be dragged.</summary>
    protected internal virtual bool TakesDrags => DragBegan is not null || Dragged is not null || DragEnded is not null;

    /// <summary>Whether a drag that begins in this direction is meant for it, if something around it can be dragged, too.</summary>
    protected internal virtual bool SuitsDrag(SKPoint way) => true;

    /// <summary>Whether turning the wheel does something here.</summary>
    protected internal virtual bool TakesWheel(SKPoint notches) => Wheeled is not null;

    // The engine calls these. Code may, too, to pass an event on to another element.

    public virtual void OnPointerDown(PointerEvent press) => Pressed?.Invoke(press);

    public virtual void OnPointerUp(PointerEvent press) => Released?.Invoke(press);

    public virtual void OnPointerClick(PointerEvent press) => Tapped?.Invoke(press);

    public virtual void OnBeginDrag(PointerEvent drag) => DragBegan?.Invoke(drag);

    public virtual void OnDrag(PointerEvent drag) => Dragged?.Invoke(drag);

    public virtual void OnEndDrag(PointerEvent drag) => DragEnded?.Invoke(drag);

    public virtual void OnScroll(PointerEvent wheel) => Wheeled?.Invoke(wheel);
}
