namespace Duskhollow.Engine;

public sealed partial class Game
{
    private const float IdlePictures = 30;
    private const int IdleForSlow = 3;
    private float untilIdle;
    private int idlePictures;

    /// <summary>Nothing moves by itself: for pictures, which show how everything looks once it has come to rest.</summary>
    public bool Still { get; set; }

    public Parallax Parallax { get; } = new();

    /// <summary>An effect plays a sound, by its name.</summary>
    public event Action<string>? EffectSounds;

    /// <summary>Whether what never rests is drawn anew in this frame. For clouds and fireflies half of the frames will do, and the machine keeps cool.</summary>
    internal bool DrawsIdle { get; private set; }

    /// <summary>The same for what hardly moves. All of it moves in the same frames.</summary>
    internal bool DrawsSlow => DrawsIdle && idlePictures % IdleForSlow == 0;

    /// <summary>The same for clouds and lamps, which cover much of the screen: where the CPU draws, they rest.</summary>
    internal bool DrawsScenery => DrawsSlow && Platform.HasCard;

    internal void TellSound(string name) => EffectSounds?.Invoke(name);

    partial void RunMotion()
    {
        Tweens.Run(Clock.Delta, Real.Delta);
        if (!Still && Platform.HasCard)
            Parallax.Run(Real.Delta, Real.Time, Platform.HasPointer ? (Pointer.At.X - Canvas.Width / 2) * Math.Min(1, 1080 / Canvas.Width) : null);
        // for the next frame, so that ticks and tweens agree
        untilIdle -= Real.Delta;
        DrawsIdle = untilIdle <= 0.25f / IdlePictures;
        if (!DrawsIdle)
            return;
        untilIdle = Math.Max(untilIdle, 0) + 1 / IdlePictures;
        idlePictures++;
    }

    partial void Close() => Tweens.Clear();
}
