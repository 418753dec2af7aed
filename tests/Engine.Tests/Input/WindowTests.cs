using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine.Tests;

public sealed unsafe class WindowTests
{
    [Fact]
    public void Whoever_goes_elsewhere_with_the_button_held_lets_go()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        using var screen = new SmallScreen("""<Button name="talk" inset="0" />""");
        using var window = new Window("test", software: true, (540, 960));
        var held = new List<bool>();
        var clicks = 0;
        screen.Get<Button>("talk").Clicked += () => clicks++;
        window.Framed += () =>
        {
            held.Add(screen.Play.Game.Pointer.Down);
            switch (held.Count)
            {
                case 1:
                    Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);
                    break;
                case 2:
                    Push(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST);
                    break;
                default:
                    window.Close();
                    break;
            }
        };
        window.Run(screen.Play.Game);
        Assert.Equal([false, true, false], held);
        Assert.Equal(0, clicks);

        static void Push(SDL_EventType type)
        {
            var happened = new SDL_Event { type = (uint)type };
            if (type == SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN)
                happened.button = new SDL_MouseButtonEvent { type = type, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = 100, y = 100 };
            SDL_PushEvent(&happened);
        }
    }
}
