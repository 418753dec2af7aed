/*
 * Drives a Window through SDL's dummy video driver, so that the way from SDL's event queue into
 * the game can be tested without a display. Each test opens a SmallScreen and a Window, hangs a
 * script on Framed and hands the game to Run, which goes on until the script calls Close; the
 * assertions come after that. The scripts count frames, because an event pushed in one frame takes
 * effect only in a later one. Push and Press put hand-made events into SDL's queue.
 */
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine.Tests;

public sealed unsafe class WindowTests
{
    [Fact]
    public void Whoever_goes_elsewhere_with_the_button_held_lets_go()
    {
        // The hint has to come before the window, because SDL chooses its driver when video is
        // initialised.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        using var screen = new SmallScreen("""<Button name="talk" inset="0" />""");
        using var window = new Window("test", software: true, (540, 960));
        var held = new List<bool>();
        var clicks = 0;
        screen.Get<Button>("talk").Clicked += () => clicks++;
        window.Framed += () =>
        {
            // The state is noted before this frame's event is pushed, so the entries mean: nothing
            // pressed yet, the button down, and let go after the focus went. No button-up event is
            // sent at all.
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
        // A press that ends with the loss of the focus isn't a click.
        Assert.Equal(0, clicks);
    }

    /// <summary>Under X, a press that comes during a long frame has the time at which it is read.</summary>
    [Fact]
    public void The_rest_of_a_double_click_after_a_long_frame_meets_nothing_new()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        using var screen = new SmallScreen("""<Button name="it" inset="0" /><Button name="over" inset="0" active="false" />""");
        using var window = new Window("test", software: true, (540, 960));
        var (frame, clicks) = (0, new List<string>());
        screen.Get<Button>("over").Clicked += () => clicks.Add("over");
        screen.Get<Button>("it").Clicked += () =>
        {
            clicks.Add("it");
            // From here on "over" covers the same area as "it". The second click is pushed only
            // after the half second, so its time alone would make it look like a new one, yet
            // neither button may take it.
            screen.Get<Button>("over").Object.SetActive(true);
            Thread.Sleep(500);
            Click();
        };
        // The first click goes out in frame 3. Closing only in frame 8 leaves frames in which the
        // second click, pushed by the handler above, could still reach a button.
        window.Framed += () =>
        {
            // the first pictures take their time
            if (++frame == 3)
                Click();
            else if (frame == 8)
                window.Close();
        };
        window.Run(screen.Play.Game);
        Assert.Equal(["it"], clicks);

        static void Click()
        {
            Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);
            Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);
        }
    }

    [Fact]
    public void A_click_waits_for_the_word_that_an_input_method_still_holds()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        using var screen = new SmallScreen("""<Button name="send" inset="0" /><Field name="chat" width="400" height="100" />""");
        using var window = new Window("test", software: true, (540, 960));
        var (frame, asked, sent) = (0, 0, "");
        // Answers yes each time it is asked and counts the questions; the count becomes part of
        // what is sent.
        window.InputMethod = () => ++asked > 0;
        screen.Get<Button>("send").Clicked += () => sent = screen.Get<Field>("chat").Value + asked;
        window.Framed += () =>
        {
            switch (++frame)
            {
                case 1:
                    screen.Get<Field>("chat").Focus();
                    Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN);
                    Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);
                    break;
                // This key marks the end of a word, but the word itself isn't there yet, so the
                // click has to go on waiting. The text and the second such key in the next frame
                // let it through.
                case 2:
                    // as ibus does it: the word comes late
                    Push(SDL_EventType.SDL_EVENT_KEY_DOWN);
                    break;
                case 3:
                    Push(SDL_EventType.SDL_EVENT_TEXT_INPUT);
                    Push(SDL_EventType.SDL_EVENT_KEY_DOWN);
                    break;
                case 5:
                    window.Close();
                    break;
            }
        };
        window.Run(screen.Play.Game);
        // "Anh" arrived after frame 3, and 2 is how often the input method had been asked when the
        // click came through. A click handled at once would have found an empty field.
        Assert.Equal("Anh2", sent);
    }

    [Fact]
    public void What_is_written_while_Return_waits_for_the_word_belongs_to_the_next_line()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "dummy"u8);
        using var screen = new SmallScreen("""<Field name="chat" width="400" height="100" />""");
        using var window = new Window("test", software: true, (540, 960)) { InputMethod = static () => true };
        var field = screen.Get<Field>("chat");
        var (frame, sent) = (0, new List<string>());
        field.Submitted += line =>
        {
            sent.Add(line);
            // Emptied here, so that what the field holds at the end can only have been written
            // after the line was sent.
            field.Value = "";
        };
        window.Framed += () =>
        {
            switch (++frame)
            {
                case 1:
                    field.Focus();
                    // Everything lies in the queue at once: Return, a word, the key A, a second
                    // word and two ends of words. The first word still belongs to the line that
                    // Return sends, the second to the line after it.
                    Press(SDL_Keycode.SDLK_RETURN);
                    Push(SDL_EventType.SDL_EVENT_TEXT_INPUT);
                    Press(SDL_Keycode.SDLK_A);
                    Push(SDL_EventType.SDL_EVENT_TEXT_INPUT);
                    Push(SDL_EventType.SDL_EVENT_KEY_DOWN);
                    Push(SDL_EventType.SDL_EVENT_KEY_DOWN);
                    break;
                case 3:
                    window.Close();
                    break;
            }
        };
        window.Run(screen.Play.Game);
        Assert.Equal(["Anh"], sent);
        Assert.Equal("Anh", field.Value);
    }

    /// <summary>
    /// Pushes a key by its key code and leaves raw unset, unlike Push, whose key is marked with
    /// Window.EndOfWord.
    /// </summary>
    private static void Press(SDL_Keycode key)
    {
        var happened = new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = key } };
        // SDL copies the event into its queue, so the address of a local is enough.
        SDL_PushEvent(&happened);
    }

    private static void Push(SDL_EventType type)
    {
        var happened = new SDL_Event { type = (uint)type };
        fixed (byte* word = "Anh\0"u8)
        {
            // SDL_Event is a union: writing button, key or text overwrites the type set above, so
            // each of them carries the type again. Other types, such as the loss of the focus,
            // need nothing but the type.
            switch (type)
            {
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                    // This point lies on the buttons, which fill the window, and outside the
                    // field, which stands in the middle.
                    happened.button = new SDL_MouseButtonEvent { type = type, button = (byte)SDLButton.SDL_BUTTON_LEFT, x = 100, y = 100 };
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN:
                    happened.key = new SDL_KeyboardEvent { type = type, raw = Window.EndOfWord };
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                    // a constant stays where it is
                    happened.text = new SDL_TextInputEvent { type = type, text = word };
                    break;
            }

            SDL_PushEvent(&happened);
        }
    }
}
