namespace Duskhollow.Engine;

public sealed partial class Game
{
    private readonly Queue<InputEvent> input = [];

    /// <summary>The system around the game.</summary>
    public Platform Platform { get; set; } = new();

    /// <summary>Something that the player did; it counts from the next frame on.</summary>
    public void Push(InputEvent happened) => input.Enqueue(happened);

    partial void RunInput() => input.Clear();
}
