namespace Duskhollow.Engine;

/// <summary>Keyboard focus: brings written text and keys to the field that has it, and all other keys to whoever asked for them.</summary>
public sealed class Keyboard
{
    private readonly List<(Key Key, Component Owner, Func<bool> Take)> listeners = [];
    private readonly List<(Component Owner, Func<string, Field?> Find)> writers = [];
    private Field? holder;
    private Field? interrupted;
    private Button? picked;

    internal Keyboard()
    {
    }

    /// <summary>The field that has the keyboard.</summary>
    public Field? Field => holder.Exists() && holder.Object.Active && holder.Usable ? holder : null;

    /// <summary>The button that Tab has reached: Return and Space press it.</summary>
    public Button? Picked => picked.Exists() && picked.Object.Active && picked.Usable ? picked : null;

    /// <summary>
    /// Calls an operation when a key is pressed that no field needs. Of several screens and popups the uppermost comes first, and
    /// of one the last who asked; true keeps the key from the others. Who isn't active is left out.
    /// </summary>
    public void Listen(Key key, Component owner, Func<bool> take)
    {
        Forget(owner, key);
        listeners.Add((key, owner, take));
    }

    /// <summary>Text that no field takes goes into the one that is named here; null when it has no use for it.</summary>
    public void ListenForText(Component owner, Func<string, Field?> find)
    {
        writers.Add((owner, find));
        if (holder is null)
            EndTyping();
    }

    /// <summary>The same for one field. A blank alone doesn't begin a line.</summary>
    public void ListenForText(Component owner, Field field) => ListenForText(owner, text => field.Value == "" && string.IsNullOrWhiteSpace(text) ? null : field);

    /// <summary>Escape does what a tap on the button does, while that shows and can be used.</summary>
    public void ListenForBack(Button button) => Listen(Key.Escape, button, () =>
    {
        if (!button.Usable)
            return false;
        button.Click();
        return true;
    });

    /// <summary>Ends <see cref="Listen"/>, for one key or all.</summary>
    public void Forget(Component owner, Key key = Key.None) =>
        listeners.RemoveAll(listener => listener.Owner == owner && (key == Key.None || listener.Key == key));

    /// <summary>Whoever was writing when a popup opened goes on when it has closed.</summary>
    internal void BeginFrame()
    {
        // a closed popup would stay in memory with all that was in it
        listeners.RemoveAll(static listener => !listener.Owner.Exists());
        if (writers.RemoveAll(static writer => !writer.Owner.Exists()) > 0 && holder is null)
            EndTyping();
        if (interrupted is not null && (holder is not null || !interrupted.Exists() || !interrupted.Object.Active))
            interrupted = null;
        else if (interrupted is { Usable: true, Overlaid: false } writer)
            writer.Focus();
    }

    /// <summary>Gives the keyboard to a field, or takes it from all.</summary>
    internal void Give(Field? to)
    {
        interrupted = null;
        if (to is not null)
            Pick(null);
        if (holder == to)
            return;
        var before = holder;
        holder = to;
        if (before.Exists())
            before.LoseKeyboard();
        if (to is null)
            EndTyping();
        else
            to.GetKeyboard();
    }

    /// <summary>A press beside the field ends the writing; buttons leave it alone, so that one can send and go on.</summary>
    internal void PointerWentDown(Box? touched)
    {
        Pick(null);
        // no input method learns of the press
        Field?.EndComposing();
        if (touched?.Object.Above<Button>() is null && touched?.Object.Above<Field>() is null)
            Give(null);
    }

    internal void Take(InputEvent happened)
    {
        // a popup that has opened meanwhile gets its own keys
        if (holder is { } writer && Field?.Overlaid != false)
        {
            Give(null);
            interrupted = writer;
        }

        switch (happened)
        {
            case InputEvent.Typed typed:
                (Field ?? FieldFor(typed.Text))?.Type(typed.Text);
                break;
            case InputEvent.Composing composing:
                Field?.Compose(composing.Text, composing.Caret);
                break;
            case InputEvent.KeyPress press when Field?.TakeKey(press) != true:
                if (press.Key == Key.Tab)
                    Walk(press.With.HasFlag(Modifiers.Shift) ? -1 : 1);
                else if (press.Key is Key.Return or Key.Space && Picked is { Overlaid: false } button)
                {
                    if (!press.Repeated)
                        button.Press();
                }
                else if (!press.Repeated && Tell(press.Key))
                    break;
                else if (press.Key == Key.Escape)
                    Give(null);
                else if (ButtonFor(press.Key) is { } named)
                {
                    if (!press.Repeated)
                        named.Press();
                }
                else
                    Turn(press.Key);
                break;
        }
    }

    private void EndTyping()
    {
        if (writers.Count == 0)
            Game.Current.Platform.StopTyping();
        else
            Game.Current.Platform.StartTyping(default);
    }

    private Field? FieldFor(string text)
    {
        var field = writers.FindLast(static writer => writer.Owner.Exists() && writer.Owner.Running).Find?.Invoke(text);
        if (field is not { Usable: true, InSight: true, Overlaid: false })
            return null;
        field.Focus();
        return field;
    }

    private bool Tell(Key key)
    {
        // they may ask, forget or go meanwhile
        var asked = listeners.Where(listener => listener.Key == key && listener.Owner.Exists()).Reverse();
        foreach (var (_, owner, take) in asked.OrderByDescending(static listener => ScreenOf(listener.Owner), HitTest.ByHeight).ToArray())
        {
            if (!owner.Exists() || !owner.Running)
                continue;
            // what is out of use still covers what lies behind it
            if (owner.Object.Above<Box>()?.Usable == false || take())
                return true;
        }

        return false;
    }

    // the screen or popup to which somebody belongs
    private static Box? ScreenOf(Component owner)
    {
        Box? screen = null;
        for (var at = owner.Object.Above<Box>(); at is not null; at = at.Outer)
            screen = at.OwnsOrders ? at : screen;
        return screen;
    }

    // the uppermost button in sight whose template names the key
    private static Button? ButtonFor(Key key) =>
        key == Key.None ? null : Game.Current.Root.FindAll<Button>().FindLast(button => button.Hears(key) && button is { Usable: true, InSight: true, Overlaid: false });

    private void Walk(int way)
    {
        var stops = Game.Current.Root.FindAll<Row>().FindAll(static box => box is Field _ or Button _ && box is { Usable: true, InSight: true });
        Row? now = Field is { } writer ? writer : Picked;
        var at = now is null ? -1 : stops.IndexOf(now);
        if (at < 0 && way < 0)
            at = 0;
        for (var left = stops.Count; left > 0; left--)
        {
            at = (at + way + stops.Count) % stops.Count;
            if (stops[at].Overlaid || stops[at] is Tab { Chosen: true })
                continue;
            if (stops[at] is Field field)
                field.Focus();
            else
                Pick((Button)stops[at]);
            return;
        }
    }

    private void Pick(Button? to)
    {
        if (picked == to)
            return;
        if (picked.Exists())
            picked.SetState("focused", false);
        picked = to;
        if (to is null)
            return;
        Give(null);
        to.SetState("focused");
        to.Reveal();
    }

    // the keys that turn pages move what lies under the mouse, or else the largest thing that scrolls
    private static void Turn(Key key)
    {
        if (key is not (Key.PageUp or Key.PageDown or Key.Home or Key.End or Key.Up or Key.Down))
            return;
        var game = Game.Current;
        Scroll? scroll = null;
        for (var at = game.Platform.HasPointer ? game.Pointer.ElementAt(game.Pointer.At) : null; at is not null && scroll is null; at = at.Outer)
            scroll = at is Scroll { Across: false, IsMovable: true } ? (Scroll)at : null;
        scroll ??= game.Root.FindAll<Scroll>()
            .FindAll(static one => one is { Across: false, IsMovable: true, Usable: true, InSight: true, Overlaid: false })
            .MaxBy(static one => one.Frame.Width * one.Frame.Height);
        scroll?.TurnPage(key);
    }
}
