namespace Duskhollow;

/// <summary>Waits for conditions and for tasks that may take too long.</summary>
public static class TaskTool
{
    /// <summary>Ends when the condition holds, or when the time is up: test it again afterwards.</summary>
    public static async Task WaitUntil(Func<bool> condition, int timeoutInMilliseconds, int checkInterval = 1000)
    {
        if (!await Tool.Holds(condition, timeoutInMilliseconds, checkInterval))
            Log.ErrorWithDetail("TaskTool", $"TaskTool.WaitUntil TimeOut: {timeoutInMilliseconds}", $"trace={Environment.StackTrace}");
    }

    /// <summary>Ends with nothing after some time.</summary>
    public static async Task<T?> DelayedDummyResultTask<T>(TimeSpan delay)
    {
        await Game.Current.Main.Delay(delay);
        return default;
    }

    /// <summary>Ends with the task, or without it when it takes too long. The task itself runs on.</summary>
    public static async Task<(bool InTime, Task<T?> First)> TaskWithTimeout<T>(Task<T?> task, TimeSpan timeout)
    {
        var first = await Task.WhenAny(task, DelayedDummyResultTask<T>(timeout));
        return (first == task, first);
    }
}
