namespace Duskhollow.Engine;

public sealed partial class Game
{
    /// <summary>Nothing moves by itself: for pictures, which show how everything looks once it has come to rest.</summary>
    public bool Still { get; set; }

    public Parallax Parallax { get; } = new();

    /// <summary>An effect plays a sound, by its name.</summary>
    public event Action<string>? EffectSounds;

    internal void TellSound(string name) => EffectSounds?.Invoke(name);

    partial void RunMotion()
    {
        Tweens.Run(Clock.Delta, Real.Delta);
        if (!Still)
            Parallax.Run(Real.Delta, Real.Time, Platform.HasPointer ? Pointer.At.X - Canvas.Width / 2 : null);
    }

    partial void Close() => Tweens.Clear();
}
