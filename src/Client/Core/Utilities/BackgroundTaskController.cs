namespace Duskhollow;

/// <summary>Runs named fetches in the background, each name one at a time.</summary>
public sealed class BackgroundTaskController : Component
{
    private readonly HashSet<string> running = [];

    public bool IsTaskRunning(string id) => running.Contains(id);

    /// <summary>Starts the work, unless work of this name is still running; then nothing happens, and nobody is called.</summary>
    public void RunTask(string id, Func<Task> taskFunction, Action? cbSuccess = null, Action? cbFailed = null)
    {
        if (running.Add(id))
            RunTaskInternal(id, taskFunction, cbSuccess, cbFailed).Forget();
    }

    private async Task RunTaskInternal(string id, Func<Task> taskFunction, Action? cbSuccess, Action? cbFailed)
    {
        try
        {
            await taskFunction();
        }
        catch (Exception error)
        {
            Log.Error(nameof(BackgroundTaskController), $"RunTaskInternal: id={id} failed with ex={error.Message}\ntrace={error.StackTrace}");
            running.Remove(id);
            cbFailed?.Invoke();
            return;
        }

        running.Remove(id);
        cbSuccess?.Invoke();
    }
}
