using System.Runtime.CompilerServices;

namespace Duskhollow.Engine;

/// <summary>A coroutine: work that waits for frames, seconds or conditions and belongs to a component. When it is stopped, the wait throws, so finally blocks run.</summary>
public sealed class Routine
{
    private readonly Component owner;
    private Wait? waiting;
    private bool stopped;
    private TaskCompletionSource? done;

    internal Routine(Component owner) => this.owner = owner;

    /// <summary>Whether it still has something to do.</summary>
    public bool Running { get; private set; }

    /// <summary>Ends when the routine has ended, however that came.</summary>
    public Task Done => Running ? (done ??= new()).Task : Task.CompletedTask;

    /// <summary>Ends the routine at its present wait.</summary>
    public void Stop()
    {
        if (stopped)
            return;
        stopped = true;
        var wait = waiting;
        waiting = null;
        wait?.Resume();
    }

    public Wait NextFrame() => Until(Game.Current.Waits.Frame, null);

    /// <summary>After the layout of this frame, before it is drawn.</summary>
    public Wait EndOfFrame() => Until(Game.Current.Waits.End, null);

    public Wait FixedStep() => Until(Game.Current.Waits.Fixed, null);

    /// <summary>Waits in game time.</summary>
    public Wait Seconds(float seconds)
    {
        var end = Game.Current.Clock.Time + seconds;
        return Until(Game.Current.Waits.Frame, () => Game.Current.Clock.Time >= end);
    }

    /// <summary>Waits in real time.</summary>
    public Wait RealSeconds(float seconds)
    {
        var end = Game.Current.Real.Time + seconds;
        return Until(Game.Current.Waits.Frame, () => Game.Current.Real.Time >= end);
    }

    /// <summary>Tests the condition once a frame, for the first time in a later turn.</summary>
    public Wait Until(Func<bool> condition) => Until(Game.Current.Waits.Frame, condition);

    public Wait For(Routine other) => Until(Game.Current.Waits.Frame, () => !other.Running);

    public Wait For(Tween tween) => Until(Game.Current.Waits.Frame, () => !tween.Running);

    /// <summary>Waits for a task, and throws what it threw.</summary>
    public async Task For(Task task)
    {
        await Until(Game.Current.Waits.Frame, () => task.IsCompleted);
        await task;
    }

    /// <inheritdoc cref="For(Task)"/>
    public async Task<T> For<T>(Task<T> task)
    {
        await Until(Game.Current.Waits.Frame, () => task.IsCompleted);
        return await task;
    }

    internal async void Begin(Func<Routine, Task> body)
    {
        Running = true;
        try
        {
            await body(this);
        }
        catch (Exception error)
        {
            Game.Current.Report(error);
        }
        finally
        {
            Running = false;
            owner.Forget(this);
            done?.TrySetResult();
        }
    }

    private Wait Until(WaitLine line, Func<bool>? condition)
    {
        if (stopped)
            throw new RoutineStopped();
        var wait = new Wait(this, condition);
        waiting = wait;
        line.Add(wait);
        return wait;
    }

    /// <summary>One wait of a routine; await it at once.</summary>
    public sealed class Wait : INotifyCompletion
    {
        private readonly Routine routine;
        private readonly Func<bool>? condition;
        private Action? next;
        private bool over;

        internal Wait(Routine routine, Func<bool>? condition)
        {
            this.routine = routine;
            this.condition = condition;
        }

        public bool IsCompleted => false;

        public Wait GetAwaiter() => this;

        public void OnCompleted(Action continuation) => next = continuation;

        public void GetResult()
        {
            if (routine.stopped)
                throw new RoutineStopped();
        }

        /// <summary>Whether the wait is over, so that its line can forget it.</summary>
        internal bool Turn()
        {
            if (over)
                return true;
            if (condition is not null && !condition())
                return false;
            routine.waiting = null;
            Resume();
            return true;
        }

        internal void Resume()
        {
            if (over)
                return;
            over = true;
            next?.Invoke();
        }
    }
}

/// <summary>Thrown by a wait that nobody needs any more: its routine was stopped, or its component is gone. It is never reported.</summary>
public sealed class RoutineStopped : OperationCanceledException;

/// <summary>The lines in which waits stand until their moment of the frame.</summary>
internal sealed class Waits
{
    public WaitLine Frame { get; } = new();

    public WaitLine End { get; } = new();

    public WaitLine Fixed { get; } = new();
}

/// <summary>Waits that are looked at in the same moment of each frame.</summary>
internal sealed class WaitLine
{
    private List<Routine.Wait> line = [];
    private List<Routine.Wait> spare = [];

    public void Add(Routine.Wait wait) => line.Add(wait);

    /// <summary>Gives each one its turn. Who waits anew meanwhile stands in the next line.</summary>
    public void Run()
    {
        if (line.Count == 0)
            return;
        var now = line;
        (line, spare) = (spare, now);
        foreach (var wait in now)
        {
            var over = true;
            try
            {
                over = wait.Turn();
            }
            catch (Exception error)
            {
                Game.Current.Report(error);
            }

            if (!over)
                line.Add(wait);
        }

        now.Clear();
    }
}
