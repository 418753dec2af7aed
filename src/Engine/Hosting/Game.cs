namespace Duskhollow.Engine;

/// <summary>The game loop: clocks, the tree of objects, and what happens in a frame. It doesn't know whether a window shows it.</summary>
public sealed partial class Game : IDisposable
{
    private static Game? current;

    private readonly List<Component> components = [];
    private readonly List<Component> newcomers = [];
    private readonly List<(SceneObject Thing, double Due)> doomed = [];
    private readonly Action<Exception> report;
    private SynchronizationContext? before;

    /// <summary>Makes the game the current one; there is one at a time.</summary>
    /// <param name="report">Gets every exception that a callback of the game lets through.</param>
    public Game(Action<Exception>? report = null)
    {
        if (current is not null)
            throw new InvalidOperationException("a game is running already");
        this.report = report ?? EngineLog.Exception;
        current = this;
        before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(Main);
        Root = new SceneObject("Root");
        Open();
    }

    public static Game Current => current ?? throw new InvalidOperationException("no game is running");

    /// <summary>Whether a game is running.</summary>
    public static bool Exists => current is not null;

    public GameClock Clock { get; } = new();

    public RealClock Real { get; } = new();

    public MainThread Main { get; } = new();

    /// <summary>Holds everything that can be seen.</summary>
    public SceneObject Root { get; }

    /// <summary>Gives a component what it works with, just before its <c>OnCreate</c>.</summary>
    public Action<Component>? Equip { get; set; }

    /// <summary>Told of exceptions that nobody caught, after they were reported.</summary>
    public event Action<Exception>? Failed;

    internal Waits Waits { get; } = new();

    internal DelayedCalls Calls { get; } = new();

    /// <summary>Lives through one frame, up to the moment when it can be drawn.</summary>
    public void Frame(double seconds)
    {
        Real.Advance(seconds);
        // after a long stop the game goes on where it was, instead of leaping
        Clock.Advance((float)Math.Min(seconds, 0.25));
        RunInput();
        Main.Run();
        while (Clock.TakeStep())
        {
            Each(static component => component.RunFixedTick(), Component.Phases.FixedTick);
            Waits.Fixed.Run();
        }

        for (var i = 0; i < newcomers.Count; i++)
            newcomers[i].RunFirstFrame();
        newcomers.Clear();
        Each(static component => component.RunTick(), Component.Phases.Tick);
        Calls.Run();
        Waits.Frame.Run();
        RunMotion();
        Each(static component => component.RunLateTick(), Component.Phases.LateTick);
        BuryDoomed();
        RunLayout();
        Waits.End.Run();
        RunLayout();
        Resized = false;
    }

    /// <summary>Tells everybody that the window was minimised or came back.</summary>
    public void Pause(bool paused)
    {
        foreach (var component in Everybody())
            component.TellPause(paused);
    }

    /// <summary>Tells everybody that the game went out of sight or came back into it.</summary>
    public void Focus(bool focused)
    {
        foreach (var component in Everybody())
            component.TellFocus(focused);
    }

    /// <summary>Tells everybody that the program ends.</summary>
    public void Quit()
    {
        foreach (var component in Everybody())
            component.TellQuit();
    }

    /// <summary>The first component of a type in the whole scene.</summary>
    public T? Find<T>(bool inactive = false)
        where T : class => Root.Find<T>(inactive);

    /// <summary>Ends the game and everything in it.</summary>
    public void Dispose()
    {
        if (current != this)
            return;
        Root.DestroyNow();
        Close();
        SynchronizationContext.SetSynchronizationContext(before);
        before = null;
        current = null;
    }

    internal void Report(Exception error)
    {
        if (error is RoutineStopped)
            return;
        report(error);
        Failed?.Invoke(error);
    }

    internal void Doom(SceneObject thing, float after) => doomed.Add((thing, Clock.Time + after));

    internal void Enlist(Component component, Component.Phases phases, bool first)
    {
        if (first)
            newcomers.Add(component);
        if (phases == Component.Phases.None)
            return;
        component.Wanted = phases;
        components.Add(component);
    }

    internal void Dismiss(Component component)
    {
        if (component.Wanted == Component.Phases.None)
            return;
        // lists are walked by number while callbacks run, so a gap stays until the next walk is over
        var at = components.IndexOf(component);
        if (at >= 0)
            components[at] = Gap.Instance;
        component.Wanted = Component.Phases.None;
        gaps = true;
    }

    private bool gaps;

    private void Each(Action<Component> call, Component.Phases phase)
    {
        // whoever joins during the walk begins in the next one
        for (int i = 0, count = components.Count; i < count; i++)
            if ((components[i].Wanted & phase) != 0)
                call(components[i]);
        if (!gaps)
            return;
        components.RemoveAll(static component => component is Gap);
        gaps = false;
    }

    private void BuryDoomed()
    {
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i].Due > Clock.Time)
                continue;
            var thing = doomed[i].Thing;
            doomed.RemoveAt(i--);
            thing.DestroyNow();
        }
    }

    private List<Component> Everybody() => Root.FindAll<Component>(inactive: true);

    // the rooms of the engine hook in here, each in its own file
    partial void Open();

    partial void Close();

    partial void RunInput();

    partial void RunMotion();

    partial void RunLayout();

    private sealed class Gap : Component
    {
        public static readonly Gap Instance = new();
    }
}
