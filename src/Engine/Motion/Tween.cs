namespace Duskhollow.Engine;

/// <summary>Moves a value to another one in some time. It runs on while its object is inactive, and ends when that is destroyed.</summary>
public class Tween
{
    private readonly Component? owner;
    private readonly Action? begin;
    private readonly Action<float>? step;
    private readonly float length;
    private float delay;
    private float passed;
    private int rounds = 1;
    private int round;
    private bool back;
    private bool real;
    private bool begun;
    private Phase phase;
    private Ease ease = Engine.Ease.OutQuad;
    private Action? then;
    private TaskCompletionSource? done;
    private bool overruled;

    private enum Phase
    {
        Before,
        During,
        After,
    }

    /// <param name="owner">The tween ends with it.</param>
    /// <param name="begin">Called when the delay is over, to note where things stand.</param>
    /// <param name="step">Called in each frame with the eased share of the way.</param>
    internal Tween(Component? owner, float length, Action? begin, Action<float>? step)
    {
        this.owner = owner;
        this.length = length;
        this.begin = begin;
        this.step = step;
    }

    /// <summary>Whether it is under way or waits for its beginning.</summary>
    public bool Running { get; private set; } = true;

    /// <summary>Whether it goes on for ever.</summary>
    public bool Endless => rounds <= 0;

    /// <summary>Ends when the tween is over, however that came.</summary>
    public Task Done => Running ? (done ??= new TaskCompletionSource()).Task : Task.CompletedTask;

    /// <summary>Seconds of one round.</summary>
    internal virtual float Length => length;

    /// <summary>Seconds with delay and all rounds.</summary>
    internal float Whole => delay + Length * Math.Max(1, rounds);

    /// <summary>The sequence that moves it, instead of the frames.</summary>
    internal Sequence? Parent { get; set; }

    internal bool Adopted => Parent is not null;

    /// <summary>The property of its owner that it moves, when others could move the same.</summary>
    internal string? Moves { get; init; }

    /// <summary>Begins some seconds later.</summary>
    public Tween After(float seconds)
    {
        delay = seconds;
        return this;
    }

    public Tween Ease(Ease kind)
    {
        ease = kind;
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
    public virtual void Kill()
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
        if (Endless)
            rounds = round + 1;
        Seek(Whole);
        Kill();
    }

    internal bool BelongsTo(Component component) => owner == component;

    /// <summary>Another one has begun to move the same. It goes on and calls back, but moves nothing any more.</summary>
    internal virtual void Yield(Tween other)
    {
        if (phase == Phase.During && owner == other.owner && Moves == other.Moves)
            overruled = true;
    }

    internal void Advance(float game, float wall)
    {
        if (!Running || Adopted)
            return;
        passed += real ? wall : game;
        try
        {
            Seek(passed);
        }
        finally
        {
            if (phase == Phase.After)
                Kill();
        }
    }

    /// <summary>Brings it to a moment of its time, which may also lie before the last one.</summary>
    internal void Seek(float time)
    {
        if (owner is not null && !owner.Exists())
            Kill();
        if (!Running)
            return;
        var at = time - delay;
        if (at < 0)
        {
            if (phase != Phase.Before)
                Show(0, 0);
            phase = Phase.Before;
            return;
        }

        if (!begun)
        {
            begun = true;
            begin?.Invoke();
            if (Moves is not null)
                Tweens.Overrule(this);
        }

        var whole = Length;
        if (rounds > 0 && at >= whole * rounds)
        {
            if (phase == Phase.After)
                return;
            phase = Phase.After;
            Show(rounds - 1, 1);
            then?.Invoke();
            return;
        }

        phase = Phase.During;
        var now = whole > 0 ? (int)(at / whole) : 0;
        Show(now, whole > 0 ? at / whole - now : 1);
    }

    /// <summary>A new round begins after another one.</summary>
    protected virtual void OnRound(bool backwards)
    {
    }

    /// <summary>Shows a share of the way.</summary>
    protected virtual void Show(float share)
    {
        if (!overruled)
            step?.Invoke(share);
    }

    private void Show(int now, float share)
    {
        for (; round < now; round++)
            OnRound(back && round % 2 == 1);
        round = now;
        if (back && now % 2 == 1)
            share = 1 - share;
        Show(ease.At(share));
    }
}
