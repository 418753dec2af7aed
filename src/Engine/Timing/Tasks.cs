namespace Duskhollow.Engine;

/// <summary>Tasks that nobody awaits.</summary>
public static class Tasks
{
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
