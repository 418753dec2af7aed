/*
 * Turns a press and release of the pointer into at most one call for up, down, left or right,
 * which derived views override. Tick notes where the press began and, on release, where it ended;
 * Classify then compares the two points. A swipe must run further along one axis than along the
 * other.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Tells in which direction the player swipes. A view that cares derives from it.</summary>
public class SwipeDirection : Component
{
    private const float SWIPE_THRESHOLD = 70;

    /// <summary>Sideways swipes count only so far above and below the middle of the screen.</summary>
    private const int limitSwipe = 650;

    private SKPoint fingerDown;
    private SKPoint fingerUp;
    private bool isFingerDownDetected;

    /// <summary>Whether swipes are looked for.</summary>
    public bool isSwipe { get; set; } = true;

    protected virtual void OnSwipeUp()
    {
    }

    protected virtual void OnSwipeDown()
    {
    }

    protected virtual void OnSwipeLeft() => Log.Info(nameof(SwipeDirection), "Swipe Left");

    protected virtual void OnSwipeRight() => Log.Info(nameof(SwipeDirection), "Swipe Right");

    protected override void Tick()
    {
        if (!isSwipe)
            return;
        var pointer = Game.Current.Pointer;
        // The second half picks up a press already under way, for example when isSwipe is turned
        // on in the middle of it; the swipe then starts from there.
        if (pointer.WentDown || (pointer.Down && !isFingerDownDetected))
        {
            isFingerDownDetected = true;
            fingerDown = pointer.At;
        }

        if (!pointer.WentUp || !isFingerDownDetected)
            return;
        isFingerDownDetected = false;
        fingerUp = pointer.At;
        Classify();
    }

    private float verticalMove() => Math.Abs(fingerUp.Y - fingerDown.Y);

    private float horizontalValMove() => Math.Abs(fingerUp.X - fingerDown.X);

    private void Classify()
    {
        if (UtilityUI.canvasOverlayTf is not { } canvasOverlay)
            return;
        // Both tests are strict: 100 up and 40 across is a swipe up, while 100 by 100, or exactly
        // 70, calls nothing.
        if (verticalMove() > SWIPE_THRESHOLD && verticalMove() > horizontalValMove())
        {
            if (fingerUp.Y < fingerDown.Y)
                OnSwipeUp();
            else
                OnSwipeDown();
        }
        else if (horizontalValMove() > SWIPE_THRESHOLD && horizontalValMove() > verticalMove())
        {
            // Measures the height of the release, not that of the start.
            if (Math.Abs(fingerUp.Y - canvasOverlay.Frame.MidY) > limitSwipe)
                return;
            if (fingerUp.X > fingerDown.X)
                OnSwipeRight();
            else
                OnSwipeLeft();
        }
    }
}
