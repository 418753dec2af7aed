namespace Duskhollow;

/// <summary>A keyboard on the screen, which covers a part of the game.</summary>
public interface ITouchKeyboard
{
    /// <summary>It came (true) or went; its height and that of the screen, in pixels.</summary>
    event Action<bool, int, int>? Changed;
}

/// <summary>Players at a desktop have real keys.</summary>
public sealed class NoTouchKeyboard : ITouchKeyboard
{
    public event Action<bool, int, int>? Changed
    {
        add { }
        remove { }
    }
}
