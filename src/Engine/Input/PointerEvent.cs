using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What the pointer does to an element, from its press to its release. Points count from the upper left of the screen.</summary>
public sealed class PointerEvent
{
    internal PointerEvent(SKPoint at) => At = PressedAt = at;

    public SKPoint At { get; internal set; }

    /// <summary>Where it went down.</summary>
    public SKPoint PressedAt { get; }

    /// <summary>The way since the last event.</summary>
    public SKPoint Step { get; internal set; }

    /// <summary>How often it went down here in quick succession: 2 is a double click.</summary>
    public int Taps { get; internal init; } = 1;

    /// <summary>Notches of the wheel; positive ones go up and to the right.</summary>
    public SKPoint Wheel { get; internal init; }

    /// <summary>The point as code of the game counts: from the lower left.</summary>
    public SKPoint WorldPosition => Box.ToWorld(At);
}
