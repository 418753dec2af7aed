namespace Duskhollow.Engine;

/// <summary>Ways to wait for a task, and not to.</summary>
public static class Tasks
{
    /// <summary>Waits for a task on behalf of a component. When that is gone by then, the method ends here, with its finally blocks, like a routine.</summary>
    public static async Task Still(this Component component, Task task)
    {
        await task;
        if (!component.Exists())
            throw new RoutineStopped();
    }

    /// <inheritdoc cref="Still(Component, Task)"/>
    public static async Task<T> Still<T>(this Component component, Task<T> task)
    {
        await component.Still((Task)task);
        return task.Result;
    }

    /// <summary>Lets a task run on by itself (fire and forget). What it throws is reported as if a callback of the game had thrown it.</summary>
    public static async void Forget(this Task task)
    {
        try
        {
            await task;
        }
        catch (Exception error)
        {
            // it may have ended on a pool thread, or before there is a game
            if (Game.Exists)
                Game.Current.Main.Post(() => Game.Current.Report(error));
            else
                EngineLog.Exception(error);
        }
    }
}
