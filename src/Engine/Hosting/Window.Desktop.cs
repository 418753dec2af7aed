using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

// What the program asks of the desktop around the window.
public sealed unsafe partial class Window
{
    /// <summary>Brings the window before all others, or at least calls for the player where a desktop doesn't allow that.</summary>
    public void Raise()
    {
        if (Is(SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
        CallPlayer();
    }

    /// <summary>Says something when there is no window to say it in, and waits until it was read.</summary>
    public static void Tell(string title, string text)
    {
        if (!SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null))
            Console.Error.WriteLine(text);
    }
}
