namespace Duskhollow.Engine;

/// <summary>Several tweens as one: after each other, together, or at a moment of their own. It starts by itself, and can itself be a part.</summary>
public sealed class Sequence : Tween
{
    private readonly List<(Tween Tween, float At)> parts = [];
    private float last;
    private float end;
    private float now;

    /// <param name="owner">The sequence ends with it.</param>
    public Sequence(Component? owner)
        : base(owner, 0, null, null)
    {
        Ease(Engine.Ease.Linear);
        Tweens.Start(this);
    }

    internal override float Length => end;

    /// <summary>After all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(end, tween);

    /// <summary>Together with the last one.</summary>
    public Sequence Join(Tween tween) => Insert(last, tween);

    /// <summary>At a moment of the sequence.</summary>
    public Sequence Insert(float at, Tween tween)
    {
        tween.Parent = this;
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
    public Sequence Call(Action call) => Insert(end, new Tween(null, 0, null, null).Then(call));

    /// <summary>Stops everything in it where it is.</summary>
    public override void Kill()
    {
        base.Kill();
        foreach (var (tween, _) in parts)
            tween.Kill();
    }

    internal override void Yield(Tween other)
    {
        foreach (var (tween, _) in parts)
            tween.Yield(other);
    }

    // whatever the frames left out of the last round still has to happen
    protected override void OnRound(bool backwards) => Show(backwards ? 0 : 1);

    protected override void Show(float share)
    {
        var to = share * end;
        // what came last is taken back first
        if (to >= now)
            for (var i = 0; i < parts.Count; i++)
                parts[i].Tween.Seek(to - parts[i].At);
        else
            for (var i = parts.Count - 1; i >= 0; i--)
                parts[i].Tween.Seek(to - parts[i].At);
        now = to;
    }
}
