namespace Duskhollow.Engine;

public sealed partial class Game
{
    partial void RunMotion() => Tweens.Run(Clock.Delta, Real.Delta);

    partial void Close() => Tweens.Clear();
}
