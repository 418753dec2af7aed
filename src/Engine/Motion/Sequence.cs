namespace Duskhollow.Engine;

/// <summary>Several tweens as one: after each other, together, or at a moment of their own. It starts by itself.</summary>
public sealed class Sequence
{
    private readonly List<(Tween Tween, float At)> parts = [];
    private readonly Component owner;
    private float last;
    private float end;
    private float passed;
    private readonly Tween clock;
    private Action? then;

    /// <param name="owner">The sequence ends with it.</param>
    public Sequence(Component owner)
    {
        this.owner = owner;
        clock = Tweens.Start(new Tween(owner, 1, null, _ => Advance()).Loop());
    }

    public bool Running => clock.Running;

    /// <summary>After all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(end, tween);

    /// <summary>Together with the last one.</summary>
    public Sequence Join(Tween tween) => Insert(last, tween);

    /// <summary>At a moment of the sequence.</summary>
    public Sequence Insert(float at, Tween tween)
    {
        Tweens.Adopt(tween);
        parts.Add((tween, at));
        last = at;
        end = Math.Max(end, at + tween.Whole);
        return this;
    }

    /// <summary>Nothing happens for some seconds.</summary>
    public Sequence Wait(float seconds)
    {
        last = end;
        end += seconds;
        return this;
    }

    /// <summary>Calls something when all before it is over.</summary>
    public Sequence Call(Action call) => Insert(end, new Tween(owner, 0, null, static _ => { }).Then(call));

    /// <summary>Called at its end, but not when it is killed.</summary>
    public Sequence Then(Action call)
    {
        then += call;
        return this;
    }

    /// <summary>Stops everything in it where it is.</summary>
    public void Kill()
    {
        clock.Kill();
        foreach (var (tween, _) in parts)
            tween.Kill();
    }

    /// <summary>Jumps to its end.</summary>
    public void Complete()
    {
        if (!Running)
            return;
        foreach (var (tween, _) in parts)
            tween.Complete();
        clock.Kill();
        then?.Invoke();
    }

    private void Advance()
    {
        passed += Game.Current.Clock.Delta;
        foreach (var (tween, at) in parts)
            if (passed >= at)
                tween.Put(passed - at);
        if (passed < end || !Running)
            return;
        clock.Kill();
        then?.Invoke();
    }
}
