namespace Duskhollow.Engine;

public sealed partial class Game
{
    /// <summary>Frames a second that the window aims at.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>Share of the window's resolution at which the picture is drawn: less is faster.</summary>
    public float DrawScale { get; set; } = 1;

    /// <summary>Whether the program was asked to end; the window closes after this frame.</summary>
    public bool Ending { get; private set; }

    public void Exit() => Ending = true;
}
