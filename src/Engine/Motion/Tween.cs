namespace Duskhollow.Engine;

/// <summary>Moves a value to another one in some time. It runs on while its object is inactive, and ends when that is destroyed.</summary>
public sealed class Tween
{
    private readonly Component? owner;
    private readonly Action? begin;
    private readonly Action<float> step;
    private readonly float length;
    private float delay;
    private float passed;
    private int rounds = 1;
    private bool back;
    private bool real;
    private bool begun;
    private Ease ease = Engine.Ease.OutQuad;
    private Curve? curve;
    private Action? then;
    private TaskCompletionSource? done;

    /// <param name="owner">The tween ends with it.</param>
    /// <param name="begin">Called when the delay is over, to note where things stand.</param>
    /// <param name="step">Called in each frame with the eased share of the way.</param>
    internal Tween(Component? owner, float length, Action? begin, Action<float> step)
    {
        this.owner = owner;
        this.length = length;
        this.begin = begin;
        this.step = step;
        Running = true;
    }

    /// <summary>Whether it is under way or waits for its beginning.</summary>
    public bool Running { get; private set; }

    /// <summary>Whether it goes on for ever.</summary>
    public bool Endless => rounds <= 0;

    /// <summary>Ends when the tween is over, however that came.</summary>
    public Task Done => Running ? (done ??= new TaskCompletionSource()).Task : Task.CompletedTask;

    /// <summary>Seconds with delay and all rounds.</summary>
    internal float Whole => delay + length * Math.Max(1, rounds);

    /// <summary>Begins some seconds later.</summary>
    public Tween After(float seconds)
    {
        delay = seconds;
        return this;
    }

    public Tween Ease(Ease kind)
    {
        ease = kind;
        curve = null;
        return this;
    }

    /// <summary>Follows a curve over 0 to 1.</summary>
    public Tween Ease(Curve line)
    {
        curve = line;
        return this;
    }

    /// <summary>Repeats it; 0 rounds go on for ever.</summary>
    /// <param name="andBack">Every second round runs backwards.</param>
    public Tween Loop(int times = 0, bool andBack = false)
    {
        rounds = times;
        back = andBack;
        return this;
    }

    /// <summary>Follows the real clock, whatever the game's does.</summary>
    public Tween RealTime()
    {
        real = true;
        return this;
    }

    /// <summary>Called at its end, but not when it is killed.</summary>
    public Tween Then(Action call)
    {
        then += call;
        return this;
    }

    /// <summary>Stops it where it is.</summary>
    public void Kill()
    {
        if (!Running)
            return;
        Running = false;
        done?.TrySetResult();
    }

    /// <summary>Jumps to its end.</summary>
    public void Complete()
    {
        if (!Running)
            return;
        Begin();
        step(Eased(back && rounds % 2 == 0 ? 0 : 1));
        End();
    }

    internal void Advance(float game, float wall) => Put(passed + (real ? wall : game));

    /// <summary>Brings it to a moment of its time.</summary>
    internal void Put(float time)
    {
        if (!Running)
            return;
        if (owner is not null && !owner.Exists())
        {
            Kill();
            return;
        }

        passed = time;
        var at = time - delay;
        if (at < 0)
            return;
        Begin();
        var round = length <= 0 ? int.MaxValue : (int)(at / length);
        if (rounds > 0 && round >= rounds)
        {
            step(Eased(back && rounds % 2 == 0 ? 0 : 1));
            End();
            return;
        }

        var share = length <= 0 ? 1 : at / length - round;
        step(Eased(back && round % 2 == 1 ? 1 - share : share));
    }

    private void Begin()
    {
        if (begun)
            return;
        begun = true;
        begin?.Invoke();
    }

    private float Eased(float share) => curve?.At(share) ?? ease.At(share);

    private void End()
    {
        Running = false;
        then?.Invoke();
        done?.TrySetResult();
    }
}
