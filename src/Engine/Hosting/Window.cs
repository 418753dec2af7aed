using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>The game's window: shows the picture, and tells the game what the player and the system do. It draws on the GPU, or on the CPU where there is none.</summary>
public sealed unsafe partial class Window : Platform, IDisposable
{
    private const double SecondsToFrame = 2;

    private readonly SDL_Window* window;
    private readonly SDL_GLContextState* gl;
    private readonly GRContext? gpu;
    private readonly Dictionary<PointerShape, nint> cursors = [];
    private readonly Stopwatch watch = Stopwatch.StartNew();
    private static Window? held;
    private Game? running;
    private double lastFrame;
    private bool minimised;
    private bool maximised;
    private bool hasFrame;
    private bool missesRelease;

    /// <summary>Opens a window as large as the desktop comfortably allows.</summary>
    /// <param name="software">Draws on the CPU even if there is a GPU.</param>
    /// <param name="wanted">Size in points; by default it follows the desktop.</param>
    /// <param name="last">Where it was when it was open last, from <see cref="Bounds"/>. What no display shows any more comes back into sight.</param>
    /// <param name="fills">How it filled the screen then, from <see cref="Fills"/>.</param>
    /// <param name="pretended">Takes a GPU that is only played by the CPU, to see how that does.</param>
    public Window(string title, bool software = false, (int Width, int Height)? wanted = null, bool pretended = false, SKRectI? last = null, ScreenFill fills = ScreenFill.No)
    {
        // with XInput2, this SDL reports each click twice under openbox, xfwm4 and icewm
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2"u8, "0"u8);
        // only a match keeps the screen from going dark
        SDL_SetHint("SDL_VIDEO_ALLOW_SCREENSAVER"u8, "1"u8);

        // the click that brings the window to the front also does what it is aimed at
        SDL_SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH"u8, "1"u8);
        // task bars call the window so
        SDL_SetAppMetadata(title, null, title.ToLowerInvariant());
        OutliveErrors();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new InvalidOperationException($"There is no display for the game's window: {SDL_GetError()}.");
        last = wanted is null && last is { } place ? InSight(place) : null;
        var size = wanted is { } given ? new SKSizeI(given.Width, given.Height) : last?.Size ?? StartSize();
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (!software && (pretended || MayHaveGpu()))
        {
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);
            window = SDL_CreateWindow(title, size.Width, size.Height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            gl = window is null ? null : SDL_GL_CreateContext(window);
            gpu = gl is null ? null : Gpu(pretended);
        }

        if (gpu is null)
        {
            if (gl is not null)
                SDL_GL_DestroyContext(gl);
            if (window is not null)
                SDL_DestroyWindow(window);
            gl = null;
            // pixels that were drawn here needn't go through a renderer
            SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"u8);
            window = SDL_CreateWindow(title, size.Width, size.Height, flags);
        }

        if (window is null)
            throw new InvalidOperationException($"The game's window can't be opened: {SDL_GetError()}.");
        HasCard = gpu is not null;
        SDL_SetWindowMinimumSize(window, 270, 480);
        if (last is { } known)
            SDL_SetWindowPosition(window, known.Left, known.Top);
        NoteBounds();
        if (wanted is not null)
            return;
        if (fills == ScreenFill.Maximised)
            SDL_MaximizeWindow(window);
        FullScreen = fills == ScreenFill.Full;
    }

    /// <summary>Where the window stands on the desktop when it doesn't fill the screen.</summary>
    public SKRectI Bounds { get; private set; }

    /// <summary>How it fills the screen.</summary>
    public ScreenFill Fills => FullScreen ? ScreenFill.Full : maximised ? ScreenFill.Maximised : ScreenFill.No;

    /// <summary>Whether the game fills the screen. F11 and Alt+Return switch it.</summary>
    public override bool FullScreen
    {
        get => Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN);
        set
        {
            if (value == FullScreen)
                return;
            SDL_SetWindowFullscreen(window, value);
            if (value || maximised)
                return;
            // not every desktop remembers how large a window was that opened over the whole screen
            SDL_SyncWindow(window);
            SDL_SetWindowSize(window, Bounds.Width, Bounds.Height);
            SDL_SetWindowPosition(window, Bounds.Left, Bounds.Top);
        }
    }

    /// <summary>Gives the window a picture of its own, for title bar and task list.</summary>
    public void SetIcon(SKImage picture)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        picture.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, 0, 0);
        var surface = SDL_CreateSurfaceFrom(bitmap.Width, bitmap.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, bitmap.GetPixels(), bitmap.RowBytes);
        if (surface is null)
            return;
        SDL_SetWindowIcon(window, surface);
        SDL_DestroySurface(surface);
    }

    /// <summary>What draws the picture.</summary>
    public string Renderer => gpu is null ? "CPU" : "GPU";

    /// <summary>Whether the game pauses while the window is minimised. A window behind others plays on in any case.</summary>
    public bool PausesWhenMinimised { get; set; } = true;

    /// <summary>Seconds that the last frame took, with its drawing.</summary>
    public double Worked { get; private set; }

    /// <summary>Called after each frame.</summary>
    public event Action? Framed;

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override void StartTyping(SKRect at)
    {
        var points = Points();
        var game = Game.Current.Canvas;
        var scale = points.Height / game.Height;
        var area = new SDL_Rect { x = (int)(at.Left * scale), y = (int)(at.Top * scale), w = (int)(at.Width * scale), h = (int)(at.Height * scale) };
        SDL_SetTextInputArea(window, &area, 0);
        SDL_StartTextInput(window);
    }

    public override void StopTyping() => SDL_StopTextInput(window);

    public override void CallPlayer()
    {
        if (!Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS))
            SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);
    }

    /// <summary>Runs the game until the window is closed.</summary>
    public void Run(Game game)
    {
        game.Platform = this;
        (running, held) = (game, this);
        SDL_AddEventWatch(&WhileHeld, 0);
        while (!Closing)
        {
            Listen(game);
            Live(game);
            if (FrameRate > 0 && 1.0 / FrameRate - (watch.Elapsed.TotalSeconds - lastFrame) is > 0 and var rest)
                SDL_DelayPrecise((ulong)(rest * 1e9));
        }

        SDL_RemoveEventWatch(&WhileHeld, 0);
        held = null;
        game.Quit();
    }

    public void Dispose()
    {
        photograph?.Dispose();
        kept?.Dispose();
        screen?.Dispose();
        gpu?.Dispose();
        if (gl is not null)
            SDL_GL_DestroyContext(gl);
        foreach (var cursor in cursors.Values)
            SDL_DestroyCursor((SDL_Cursor*)cursor);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    protected override bool Open(Uri link) => SDL_OpenURL(link.AbsoluteUri);

    protected override void OnPointerShape(PointerShape shape)
    {
        if (!cursors.TryGetValue(shape, out var cursor))
            cursors[shape] = cursor = (nint)SDL_CreateSystemCursor(shape switch
            {
                PointerShape.Hand => SDL_SystemCursor.SDL_SYSTEM_CURSOR_POINTER,
                PointerShape.Text => SDL_SystemCursor.SDL_SYSTEM_CURSOR_TEXT,
                _ => SDL_SystemCursor.SDL_SYSTEM_CURSOR_DEFAULT,
            });
        if (cursor != 0)
            SDL_SetCursor((SDL_Cursor*)cursor);
    }

    // to find out by drawing would load a whole compiler where there is none
    private static bool MayHaveGpu() =>
        !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl") || File.Exists("/dev/dxg");

    // Windows keeps the program to itself as long as somebody holds the title bar or an edge, and only asks for pictures
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool WhileHeld(nint nothing, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == 1)
            held?.Live(held.running!);
        return true;
    }

    private void Live(Game game)
    {
        var points = Points();
        // where points are as large as pixels, the system says how much larger it shows everything
        game.Resize(points.Width, points.Height, SDL_GetWindowDisplayScale(window) / Math.Max(0.1f, SDL_GetWindowPixelDensity(window)));
        var now = watch.Elapsed.TotalSeconds;
        game.Frame(now - lastFrame);
        lastFrame = now;
        if (!hasFrame && now > SecondsToFrame)
            KeepFrameInSight();
        if (game.NeedsDrawing && !Hidden)
        {
            game.NeedsDrawing = false;
            Draw(game);
        }

        Worked = watch.Elapsed.TotalSeconds - now;
        Framed?.Invoke();
    }

    private static SKSizeI StartSize()
    {
        SDL_Rect room;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room))
            return new SKSizeI(1280, 720);
        var high = Math.Max(480, (int)(room.h * 0.9));
        return new SKSizeI(room.w > room.h ? Math.Min(high * 16 / 9, (int)(room.w * 0.9)) : high * 9 / 16, high);
    }

    // on the display that shows most of it, and no larger than that; null when none does
    private static SKRectI? InSight(SKRectI place)
    {
        using var displays = SDL_GetDisplays();
        SKRectI? room = null;
        var most = 80 * 40;
        for (var i = 0; i < displays?.Count; i++)
        {
            SDL_Rect found;
            if (!SDL_GetDisplayUsableBounds(displays[i], &found))
                continue;
            var display = SKRectI.Create(found.x, found.y, found.w, found.h);
            var seen = SKRectI.Intersect(display, place);
            if (seen.Width * seen.Height > most)
                (room, most) = (display, seen.Width * seen.Height);
        }

        return room is { } on && place is { Width: >= 270, Height: >= 480 } ? Within(on, place) : null;
    }

    private static SKRectI Within(SKRectI on, SKRectI place)
    {
        int wide = Math.Min(place.Width, on.Width), high = Math.Min(place.Height, on.Height);
        return SKRectI.Create(Math.Clamp(place.Left, on.Left, on.Right - wide), Math.Clamp(place.Top, on.Top, on.Bottom - high), wide, high);
    }

    // the desktop puts its frame around a window that shows, and the title bar has to stay in reach
    private void KeepFrameInSight()
    {
        hasFrame = true;
        int top, left, bottom, right;
        SDL_Rect room;
        if (Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) || !SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right)
            || !SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &room))
            return;
        NoteBounds();
        var place = Within(new SKRectI(room.x + left, room.y + top, room.x + room.w - right, room.y + room.h - bottom), Bounds);
        if (place == Bounds)
            return;
        SDL_SetWindowSize(window, place.Width, place.Height);
        // openbox leaves a window in the corner that is asked to move by no more than its frame
        SDL_SetWindowPosition(window, place.Left, place.Top + 1);
        SDL_SetWindowPosition(window, place.Left, place.Top);
    }

    private bool Is(SDL_WindowFlags flag) => (SDL_GetWindowFlags(window) & flag) != 0;

    private void NoteBounds()
    {
        if (Is(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            return;
        int x, y, wide, high;
        SDL_GetWindowPosition(window, &x, &y);
        SDL_GetWindowSize(window, &wide, &high);
        Bounds = SKRectI.Create(x, y, wide, high);
    }

    private SKSize Points()
    {
        int wide, high;
        SDL_GetWindowSize(window, &wide, &high);
        return new SKSize(wide, high);
    }

    private void Listen(Game game)
    {
        SDL_Event happened;
        while (SDL_PollEvent(&happened) || WaitForWord(&happened))
            switch ((SDL_EventType)happened.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Close();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER or SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                    HasPointer = happened.type == (uint)SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    // where the button comes up now, the window isn't told
                    missesRelease = game.Pointer.Down;
                    Hear(new InputEvent.Pointer(PointerPhase.Cancel, game.Pointer.At), game);
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when missesRelease && happened.button.Button == SDLButton.SDL_BUTTON_LEFT:
                    missesRelease = false;
                    // under X, SDL still counts the button as down, and so leaves out the next press
                    if (SDL_GetCurrentVideoDriver() == "x11" && Is(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS))
                        Hear(new InputEvent.Pointer(PointerPhase.Down, At(game, happened.button.x, happened.button.y)), game);
                    goto default;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                    Minimise(true, game);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                    maximised = Is(SDL_WindowFlags.SDL_WINDOW_MAXIMIZED);
                    Minimise(false, game);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MOVED or SDL_EventType.SDL_EVENT_WINDOW_RESIZED:
                    NoteBounds();
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN
                    when happened.key.key == SDL_Keycode.SDLK_F11
                        || (happened.key.key == SDL_Keycode.SDLK_RETURN && (happened.key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0):
                    if (!happened.key.repeat)
                        FullScreen = !FullScreen;
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when asked > 0 && happened.key.raw == EndOfWord:
                    GetWord(game);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED or SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                    uncovered = game.NeedsDrawing = true;
                    break;
                default:
                    // a key with a sign of its own
                    writesOn |= asked > 0 && happened.Type == SDL_EventType.SDL_EVENT_KEY_DOWN && (uint)happened.key.key is >= ' ' and <= 0x10FFFF;
                    if (InputOf(happened, game) is { } input)
                        Hear(input, game);
                    break;
            }

        if (asked > 0 && watch.Elapsed.TotalSeconds > askedAt + Patience)
            GoOn(game);
    }

    private void Minimise(bool on, Game game)
    {
        if (minimised == on)
            return;
        minimised = on;
        uncovered = game.NeedsDrawing = true;
        if (!PausesWhenMinimised)
            return;
        if (on)
            game.Focus(false);
        game.Pause(on);
        if (!on)
            game.Focus(true);
    }

    // what the player has done with mouse and keyboard; null for anything else
    private InputEvent? InputOf(in SDL_Event happened, Game game) => (SDL_EventType)happened.type switch
    {
        SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when happened.button.Button == SDLButton.SDL_BUTTON_LEFT =>
            new InputEvent.Pointer(PointerPhase.Down, At(game, happened.button.x, happened.button.y), game.Real.Time),
        SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when happened.button.Button == SDLButton.SDL_BUTTON_LEFT =>
            new InputEvent.Pointer(PointerPhase.Up, At(game, happened.button.x, happened.button.y)),
        SDL_EventType.SDL_EVENT_MOUSE_MOTION => new InputEvent.Pointer(PointerPhase.Move, At(game, happened.motion.x, happened.motion.y)),
        SDL_EventType.SDL_EVENT_MOUSE_WHEEL =>
            new InputEvent.Wheel(At(game, happened.wheel.mouse_x, happened.wheel.mouse_y), happened.wheel.x, happened.wheel.y),
        SDL_EventType.SDL_EVENT_KEY_DOWN when KeyOf(happened.key.key) is var key and not Key.None =>
            new InputEvent.KeyPress(key, ModifiersOf(happened.key.mod), happened.key.repeat),
        SDL_EventType.SDL_EVENT_TEXT_INPUT => new InputEvent.Typed(Marshal.PtrToStringUTF8((nint)happened.text.text) ?? ""),
        SDL_EventType.SDL_EVENT_TEXT_EDITING => new InputEvent.Composing(Marshal.PtrToStringUTF8((nint)happened.edit.text) ?? "", happened.edit.start),
        _ => null,
    };

    private SKPoint At(Game game, float x, float y)
    {
        var scale = game.Canvas.Height / Points().Height;
        return new SKPoint(x * scale, y * scale);
    }

    private static Modifiers ModifiersOf(SDL_Keymod mod)
    {
        var with = Modifiers.None;
        if ((mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0)
            with |= Modifiers.Shift;
        if ((mod & (OperatingSystem.IsMacOS() ? SDL_Keymod.SDL_KMOD_GUI : SDL_Keymod.SDL_KMOD_CTRL)) != 0)
            with |= Modifiers.Control;
        if ((mod & SDL_Keymod.SDL_KMOD_ALT) != 0)
            with |= Modifiers.Alt;
        return with;
    }

    private static Key KeyOf(SDL_Keycode key) => key switch
    {
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Return,
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_GRAVE => Key.Backquote,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_A => Key.A,
        SDL_Keycode.SDLK_C => Key.C,
        SDL_Keycode.SDLK_V => Key.V,
        SDL_Keycode.SDLK_X => Key.X,
        SDL_Keycode.SDLK_Y => Key.Y,
        SDL_Keycode.SDLK_Z => Key.Z,
        SDL_Keycode.SDLK_F1 => Key.F1,
        SDL_Keycode.SDLK_F5 => Key.F5,
        SDL_Keycode.SDLK_F12 => Key.F12,
        _ => Key.None,
    };
}
