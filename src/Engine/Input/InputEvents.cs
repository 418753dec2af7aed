using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What the pointer did. There is one pointer: mouse and touch are the same.</summary>
public enum PointerPhase
{
    Down,
    Move,
    Up,

    /// <summary>The system took the pointer away: nothing was pressed.</summary>
    Cancel,
}

/// <summary>Keys that the game listens to; written text comes as text.</summary>
public enum Key
{
    None,
    Return,
    Escape,
    Backspace,
    Delete,
    Tab,
    Space,

    /// <summary>The key beside the 1.</summary>
    Backquote,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    A,
    C,
    V,
    X,
    Y,
    Z,
    F1,
    F5,
    F12,
}

/// <summary>What was held down with a key.</summary>
[Flags]
public enum Modifiers
{
    None = 0,
    Shift = 1,

    /// <summary>Control, or Command on a Mac.</summary>
    Control = 2,
    Alt = 4,
}

/// <summary>Something that the player did, in the order in which he did it. Points are units of the screen, from the upper left.</summary>
public abstract record InputEvent
{
    /// <param name="Time">Of the last frame before it, on the real clock: nobody means what a long frame has brought about since. Null is now.</param>
    public sealed record Pointer(PointerPhase Phase, SKPoint At, double? Time = null) : InputEvent;

    /// <summary>Notches of the wheel; positive ones go up and to the right.</summary>
    public sealed record Wheel(SKPoint At, float Across, float Down) : InputEvent;

    public sealed record KeyPress(Key Key, Modifiers With, bool Repeated = false) : InputEvent;

    public sealed record Typed(string Text) : InputEvent;

    /// <summary>An input method is still composing this text; an empty one ends it.</summary>
    public sealed record Composing(string Text, int Caret) : InputEvent;
}
