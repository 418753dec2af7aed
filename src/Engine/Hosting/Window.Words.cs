using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

// Under X, an input method keeps a word to itself until a key ends it. A click ends none, and ibus tells of Return before the word.
public sealed unsafe partial class Window
{
    // a key without a name or a sign: the input method lets go of its word, and hands the key back
    internal const ushort EndOfWord = 248;

    // some keep the key
    private const double Patience = 0.2;

    private readonly Queue<InputEvent> waiting = [];
    private int asked;
    private double askedAt;

    // whoever writes fast has begun the next line meanwhile
    private bool writesOn;

    /// <summary>Stands in for an input method, in tests: whether it takes the key that ends a word.</summary>
    internal Func<bool>? InputMethod { get; set; }

    // what the player does counts after all that he has written before
    private void Hear(InputEvent done, Game game)
    {
        if (asked == 0 && done is InputEvent.Pointer { Phase: PointerPhase.Down } or InputEvent.KeyPress { Key: Key.Return or Key.Tab or Key.Escape })
            AskForWord();
        if (asked == 0 || (!writesOn && done is InputEvent.Typed or InputEvent.Composing))
            game.Push(done);
        else
            waiting.Enqueue(done);
    }

    private bool AskForWord()
    {
        if (!SDL_TextInputActive(window) || !(InputMethod?.Invoke() ?? Hand()))
            return false;
        asked++;
        askedAt = watch.Elapsed.TotalSeconds;
        return true;
    }

    // most input methods answer at once, and a click shouldn't wait for the next pictures
    private bool WaitForWord(SDL_Event* happened) =>
        asked > 0 && watch.Elapsed.TotalSeconds < askedAt + 0.01 && SDL_WaitEventTimeout(happened, 10);

    private void GetWord(Game game)
    {
        // the word may come behind the first key, but not behind the second
        if (asked == 2 || !AskForWord())
            GoOn(game);
    }

    private void GoOn(Game game)
    {
        (asked, writesOn) = (0, false);
        while (waiting.TryDequeue(out var done))
            game.Push(done);
    }

    // false when there is no input method
    private bool Hand()
    {
        var about = SDL_GetWindowProperties(window);
        var press = new XKeyEvent
        {
            Type = 2,
            Display = SDL_GetPointerProperty(about, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0),
            Window = (nint)SDL_GetNumberProperty(about, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0),
            Key = EndOfWord,
        };
        return press.Display != 0 && XFilterEvent(&press, 0) != 0;
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XFilterEvent(XKeyEvent* happened, nint window);

    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct XKeyEvent
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(24)]
        public nint Display;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(84)]
        public uint Key;
    }
}
