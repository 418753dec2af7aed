/*
 * Feeds pointer events to a SwipeDirection and checks which direction it reports. Down, move and
 * up go through the game with frames run in between, and a small subclass writes down the calls it
 * gets.
 */
using SkiaSharp;

namespace Duskhollow.Client.Tests.Presentation;

public sealed class SwipeTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// Y grows downwards. From 900, a move to 829 covers 71 and counts, one to 830 covers 70 and
    /// doesn't. 100 both ways has no clear direction, and a start at 1660 gives nothing even for
    /// 300 sideways.
    /// </summary>
    [Theory]
    [InlineData(500, 900, 510, 829, "up")]
    [InlineData(500, 900, 510, 971, "down")]
    [InlineData(500, 900, 429, 910, "left")]
    [InlineData(500, 900, 571, 910, "right")]
    [InlineData(500, 900, 500, 830, "")]
    [InlineData(500, 900, 600, 1000, "")]
    [InlineData(500, 1660, 800, 1660, "")]
    public void Swipes_are_told_from_taps_and_from_what_happens_at_the_edges(float fromX, float fromY, float toX, float toY, string expected)
    {
        UtilityUI.canvasOverlayTf = bed.Game.Root.Box;
        var swipes = bed.Thing.Add<Swipes>();
        bed.Run(0.1);
        foreach (var (phase, at) in new[] { (PointerPhase.Down, new SKPoint(fromX, fromY)), (PointerPhase.Move, new SKPoint(toX, toY)), (PointerPhase.Up, new SKPoint(toX, toY)) })
        {
            bed.Game.Push(new InputEvent.Pointer(phase, at));
            bed.Run(0.05);
        }

        Assert.Equal(expected, swipes.Seen);
    }

    private sealed class Swipes : SwipeDirection
    {
        public string Seen { get; private set; } = "";

        /// <summary>
        /// Calls are appended, so a swipe that is told twice would read "upup" and fail.
        /// </summary>
        protected override void OnSwipeUp() => Seen += "up";

        protected override void OnSwipeDown() => Seen += "down";

        protected override void OnSwipeLeft() => Seen += "left";

        protected override void OnSwipeRight() => Seen += "right";
    }
}
