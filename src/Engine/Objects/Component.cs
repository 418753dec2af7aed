using System.Collections.Concurrent;
using System.Reflection;

namespace Duskhollow.Engine;

/// <summary>What a thing is or does. Derive from it and override the callbacks that you need.</summary>
public abstract class Component
{
    private static readonly ConcurrentDictionary<Type, Phases> overridden = [];

    private bool enabled = true;
    private bool created;
    private bool started;
    private List<Routine>? routines;

    [Flags]
    internal enum Phases
    {
        None = 0,
        Tick = 1,
        FixedTick = 2,
        LateTick = 4,
    }

    /// <summary>The object that this component belongs to.</summary>
    public SceneObject Object { get; private set; } = null!;

    /// <summary>The object's place on the screen.</summary>
    public Box Box => Object.Box ?? throw new InvalidOperationException($"{Object} has no place on the screen");

    /// <summary>Switches this component alone on or off.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (Destroyed || !Object.Active)
                return;
            if (value)
                Wake();
            else
                Rest();
        }
    }

    /// <summary>Whether the component takes part in the frames: switched on, on an active object.</summary>
    public bool Running { get; private set; }

    /// <summary>Raised when it is destroyed, after <c>OnDestroyed</c>, also when it was never created.</summary>
    public event Action? Gone;

    internal bool Destroyed { get; private set; }

    /// <summary>The callbacks of every frame that it takes part in at the moment.</summary>
    internal Phases Wanted { get; set; }

    /// <summary>Once, when the object is active for the first time.</summary>
    protected virtual void OnCreate()
    {
    }

    /// <summary>Each time the object becomes active, also through something around it.</summary>
    protected virtual void OnActivated()
    {
    }

    /// <summary>Once, before the first frame in which the object is active.</summary>
    protected virtual void OnFirstFrame()
    {
    }

    /// <summary>Every frame.</summary>
    protected virtual void Tick()
    {
    }

    /// <summary>Every fixed step of the game clock.</summary>
    protected virtual void FixedTick()
    {
    }

    /// <summary>Every frame, after all ticks, routines and tweens.</summary>
    protected virtual void LateTick()
    {
    }

    /// <summary>Each time the object stops being active, also before it is destroyed.</summary>
    protected virtual void OnDeactivated()
    {
    }

    /// <summary>Once, at the end, if there was an <see cref="OnCreate"/>.</summary>
    protected virtual void OnDestroyed()
    {
    }

    /// <summary>The window was minimised (true) or brought back.</summary>
    protected virtual void OnAppPause(bool paused)
    {
    }

    /// <summary>The game came back into sight (true) or went out of it. A window that only lost the keyboard is still in sight.</summary>
    protected virtual void OnAppFocus(bool focused)
    {
    }

    /// <summary>The program is about to end.</summary>
    protected virtual void OnAppQuit()
    {
    }

    /// <summary>Runs a routine that ends, with its finally blocks, when the object is deactivated or destroyed. It runs at once up to its first wait.</summary>
    protected internal Routine Start(Func<Routine, Task> body)
    {
        var routine = new Routine(this);
        if (Destroyed || !Object.Active)
        {
            Game.Current.Report(new InvalidOperationException($"{GetType().Name} on {Object} is not active, so it can't start a routine"));
            routine.Stop();
            return routine;
        }

        (routines ??= []).Add(routine);
        routine.Begin(body);
        return routine;
    }

    /// <summary>Stops all routines of this component.</summary>
    protected internal void StopRoutines()
    {
        if (routines is null)
            return;
        foreach (var routine in routines.ToArray())
            routine.Stop();
    }

    /// <summary>Calls an operation after some seconds of game time, also when the object is inactive by then.</summary>
    protected internal void Later(Action call, float seconds) => Game.Current.Calls.Add(this, call, seconds, 0);

    /// <summary>Calls an operation again and again in game time, until it is cancelled or the component is destroyed.</summary>
    protected internal void Repeat(Action call, float first, float every) => Game.Current.Calls.Add(this, call, first, every);

    /// <summary>Forgets the delayed and repeating calls of an operation, or all of this component.</summary>
    protected internal void Cancel(Action? call = null) => Game.Current.Calls.Remove(this, call);

    /// <summary>Whether such calls are still to come.</summary>
    protected internal bool IsWaiting(Action call) => Game.Current.Calls.Has(this, call);

    internal void Join(SceneObject owner) => Object = owner;

    internal void Forget(Routine routine) => routines?.Remove(routine);

    internal void Wake()
    {
        if (Destroyed)
            return;
        if (!created)
        {
            created = true;
            Guard(Create);
        }

        if (Running || !enabled || Destroyed || !Object.Active)
            return;
        Running = true;
        Guard(OnActivated);
        if (Running)
            Game.Current.Enlist(this, Overridden(GetType()), !started);
    }

    private void Create()
    {
        Game.Current.Equip?.Invoke(this);
        OnCreate();
    }

    internal void Sleep()
    {
        StopRoutines();
        Rest();
        LetGo();
    }

    /// <summary>It is out of sight for longer, or for good: what takes memory and can be made again goes.</summary>
    internal virtual void LetGo()
    {
    }

    internal void Bury()
    {
        if (Destroyed)
            return;
        Destroyed = true;
        StopRoutines();
        LetGo();
        Game.Current.Calls.Remove(this, null);
        if (created)
            Guard(OnDestroyed);
        if (Gone is { } gone)
            Guard(gone);
    }

    internal void RunFirstFrame()
    {
        if (started || !Running)
            return;
        started = true;
        Guard(OnFirstFrame);
    }

    internal void RunTick() => Guard(Phases.Tick);

    internal void RunFixedTick() => Guard(Phases.FixedTick);

    internal void RunLateTick() => Guard(Phases.LateTick);

    internal void TellPause(bool paused)
    {
        try
        {
            OnAppPause(paused);
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }

    internal void TellFocus(bool focused)
    {
        try
        {
            OnAppFocus(focused);
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }

    internal void TellQuit() => Guard(OnAppQuit);

    private static Phases Overridden(Type type) => overridden.GetOrAdd(type, static type =>
    {
        var phases = Phases.None;
        foreach (var phase in new[] { Phases.Tick, Phases.FixedTick, Phases.LateTick })
            if (type.GetMethod(phase.ToString(), BindingFlags.Instance | BindingFlags.NonPublic, [])!.DeclaringType != typeof(Component))
                phases |= phase;
        return phases;
    });

    private static void Guard(Action callback)
    {
        try
        {
            callback();
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }

    // the callbacks of every frame, without making a delegate for each
    private void Guard(Phases phase)
    {
        if (!Running)
            return;
        try
        {
            if (phase == Phases.Tick)
                Tick();
            else if (phase == Phases.FixedTick)
                FixedTick();
            else
                LateTick();
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
    }

    private void Rest()
    {
        if (!Running)
            return;
        Running = false;
        Game.Current.Dismiss(this);
        Guard(OnDeactivated);
    }
}
