namespace Duskhollow.Engine;

public sealed partial class Game
{
    private readonly Queue<InputEvent> input = [];
    private Pointer? pointer;
    private double lastInput;

    /// <summary>The system around the game.</summary>
    public Platform Platform { get; set; } = new();

    public Pointer Pointer => pointer ??= new Pointer(Root.Box!);

    public Keyboard Keyboard { get; } = new();

    /// <summary>For so many seconds the player hasn't touched anything.</summary>
    public double Idle => Real.Time - lastInput;

    /// <summary>Something that the player did; it counts from the next frame on.</summary>
    public void Push(InputEvent happened) => input.Enqueue(happened);

    /// <summary>The player has pressed a button whose listeners are told next: the place for what all buttons do, such as a sound or a motion.</summary>
    public event Action<Button>? ButtonClicked;

    internal void TellClicked(Button button) => ButtonClicked?.Invoke(button);

    partial void RunInput()
    {
        Pointer.BeginFrame();
        Keyboard.BeginFrame();
        if (input.Count > 0)
            lastInput = Real.Time;
        // a press ends in the next frame at the earliest: by then, what the click before it has opened lies over the button
        for (var pressed = false; !pressed && input.TryDequeue(out var happened);)
            try
            {
                pressed = happened is InputEvent.Pointer { Phase: PointerPhase.Down };
                if (happened is InputEvent.Pointer moved)
                    Pointer.Take(moved);
                else if (happened is InputEvent.Wheel turned)
                    Pointer.Take(turned);
                else
                    Keyboard.Take(happened);
            }
            catch (Exception error)
            {
                Report(error);
            }

        Pointer.EndInput();
    }
}
