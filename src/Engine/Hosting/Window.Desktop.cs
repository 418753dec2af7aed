using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

// What the program asks of the desktop around the window.
public sealed unsafe partial class Window
{
    public override bool StaysAwake
    {
        get => !SDL_ScreenSaverEnabled();
        set
        {
            if (value)
                SDL_DisableScreenSaver();
            else
                LetSleep();
        }
    }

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

    // SDL tells X to wait, and later forgets to tell it that the waiting is over
    private void LetSleep()
    {
        SDL_EnableScreenSaver();
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display != 0 && NativeLibrary.TryLoad("libXss.so.1", out _))
            XScreenSaverSuspend(display, 0);
    }

    // when a window closes, its frame may be gone before SDL has asked where it is, and X ends programs that ask for what is gone
    private static void OutliveErrors()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libX11.so.6", out _))
            XSetErrorHandler(&GoOn);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int GoOn(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [LibraryImport("libXss.so.1")]
    private static partial void XScreenSaverSuspend(nint display, int suspend);
}
