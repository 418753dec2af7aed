namespace Duskhollow.Engine;

public sealed partial class Game
{
    /// <summary>Everything that can be heard.</summary>
    public Mixer Mixer { get; } = new();
}
