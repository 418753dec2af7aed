namespace Duskhollow.Engine;

/// <summary>Brings written text and keys to the field that has the keyboard, and all other keys to whoever asked for them.</summary>
public sealed class Keyboard
{
    private readonly List<(Key Key, Component Owner, Func<bool> Take)> listeners = [];
    private Field? holder;
    private Field? interrupted;

    internal Keyboard()
    {
    }

    /// <summary>The field that has the keyboard.</summary>
    public Field? Field => holder.Exists() && holder.Object.Active && holder.Usable ? holder : null;

    /// <summary>Calls an operation when a key is pressed that no field needs. The last one who asked comes first, as popups lie on each other; true keeps the key from the others. Who isn't active is left out.</summary>
    public void Listen(Key key, Component owner, Func<bool> take)
    {
        Forget(owner, key);
        listeners.Add((key, owner, take));
    }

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
        listeners.RemoveAll(listener => !listener.Owner.Exists() || (listener.Owner == owner && (key == Key.None || listener.Key == key)));

    /// <summary>Whoever was writing when a popup opened goes on when it has closed.</summary>
    internal void BeginFrame()
    {
        if (interrupted is not null && (holder is not null || !interrupted.Exists() || !interrupted.Object.Active))
            interrupted = null;
        else if (interrupted is { Usable: true, Covered: false } writer)
            writer.Focus();
    }

    /// <summary>Gives the keyboard to a field, or takes it from all.</summary>
    internal void Give(Field? to)
    {
        interrupted = null;
        if (holder == to)
            return;
        var before = holder;
        holder = to;
        if (before.Exists())
            before.LoseKeyboard();
        if (to is null)
            Game.Current.Platform.StopTyping();
        else
            to.GetKeyboard();
    }

    /// <summary>A press beside the field ends the writing; buttons leave it alone, so that one can send and go on.</summary>
    internal void PointerWentDown(Box? touched)
    {
        if (touched?.Object.Above<Button>() is null && touched?.Object.Above<Field>() is null)
            Give(null);
    }

    internal void Take(InputEvent happened)
    {
        // a popup that has opened meanwhile gets its own keys
        if (holder is { } writer && Field?.Covered != false)
        {
            Give(null);
            interrupted = writer;
        }

        switch (happened)
        {
            case InputEvent.Typed typed:
                Field?.Type(typed.Text);
                break;
            case InputEvent.Composing composing:
                Field?.Compose(composing.Text, composing.Caret);
                break;
            case InputEvent.KeyPress press when Field?.TakeKey(press) != true:
                if (press.Key == Key.Tab)
                    Walk(press.With.HasFlag(Modifiers.Shift) ? -1 : 1);
                else if (!press.Repeated && !Tell(press.Key) && press.Key == Key.Escape)
                    Give(null);
                break;
        }
    }

    private bool Tell(Key key)
    {
        // they may ask or forget meanwhile
        foreach (var (wanted, owner, take) in listeners.ToArray().Reverse())
        {
            if (wanted != key || !owner.Exists() || !owner.Running)
                continue;
            // what is out of use still covers what lies behind it
            if (owner.Object.Above<Box>()?.Usable == false || take())
                return true;
        }

        return false;
    }

    private void Walk(int way)
    {
        var fields = Game.Current.Root.FindAll<Field>().FindAll(static field => field.Usable && !field.Covered);
        if (fields.Count == 0)
            return;
        var at = Field is { } now ? fields.IndexOf(now) : -1;
        fields[at < 0 ? (way > 0 ? 0 : fields.Count - 1) : (at + way + fields.Count) % fields.Count].Focus();
    }
}
