using SkiaSharp;

namespace Duskhollow;

/// <summary>Calls back when the player wipes over its object in one direction.</summary>
public sealed class SwipeToTrigger : Component
{
    /// <summary>Where a drag went.</summary>
    public enum DraggedDirection
    {
        None = 0,
        Up = 1,
        Down = 2,
        Right = 3,
        Left = 4,
    }

    private Action? _swipeAction;
    private DraggedDirection _dragType;

    public void SetData(Action swipeAction, DraggedDirection dragType) => (_swipeAction, _dragType) = (swipeAction, dragType);

    /// <summary>The direction in which most of a drag went; the screen counts downwards.</summary>
    public static DraggedDirection GetDragDirection(SKPoint dragVector) =>
        MathF.Abs(dragVector.X) > MathF.Abs(dragVector.Y) ? dragVector.X > 0 ? DraggedDirection.Right : DraggedDirection.Left
        : dragVector.Y < 0 ? DraggedDirection.Up : DraggedDirection.Down;

    protected override void OnCreate() => Box.DragEnded += OnEndDrag;

    private void OnEndDrag(PointerEvent drag)
    {
        Log.Info(nameof(SwipeToTrigger), Object.Name);
        if (_dragType != DraggedDirection.None && GetDragDirection(drag.At - drag.PressedAt) == _dragType)
            _swipeAction?.Invoke();
    }
}
