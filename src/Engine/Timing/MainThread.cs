using System.Collections.Concurrent;

namespace Duskhollow.Engine;

/// <summary>The synchronisation context of the game: brings everything that arrives from elsewhere (awaits, sockets, pool threads) to the one thread on which the game runs.</summary>
public sealed class MainThread : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = [];
    private readonly List<(double Due, TaskCompletionSource Source)> delays = [];
    private readonly int thread = Environment.CurrentManagedThreadId;

    /// <summary>Whether the caller is on the game's thread.</summary>
    public bool IsHere => Environment.CurrentManagedThreadId == thread;

    /// <summary>Runs something on the game's thread in the next frame. Can be called from anywhere.</summary>
    public void Post(Action call) => queue.Enqueue((static state => ((Action)state!)(), call));

    public override void Post(SendOrPostCallback d, object? state) => queue.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (IsHere)
        {
            d(state);
            return;
        }

        using var done = new ManualResetEventSlim();
        queue.Enqueue((_ =>
        {
            try
            {
                d(state);
            }
            finally
            {
                done.Set();
            }
        }, null));
        done.Wait();
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>A task that ends after so much real time, on the clock that tests move by hand. Call it on the game's thread.</summary>
    public Task Delay(TimeSpan time)
    {
        var source = new TaskCompletionSource();
        delays.Add((Game.Current.Real.Time + time.TotalSeconds, source));
        return source.Task;
    }

    internal void Run()
    {
        for (var i = delays.Count - 1; i >= 0; i--)
            if (delays[i].Due <= Game.Current.Real.Time)
            {
                // whoever waits goes on in this frame, also behind a Task.WhenAny: the game's time doesn't depend on the thread pool
                Post(delays[i].Source.SetResult);
                delays.RemoveAt(i);
            }

        // what comes in meanwhile has its turn in the next frame
        for (var left = queue.Count; left > 0 && queue.TryDequeue(out var next); left--)
            try
            {
                next.Call(next.State);
            }
            catch (Exception error)
            {
                Game.Current.Report(error);
            }
    }
}
