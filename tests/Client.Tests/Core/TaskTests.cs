/*
 * Drives waiting, timeouts, named background work and retry delays by the clock of TestBed, so
 * that seconds pass only through bed.Run. Each test starts its tasks, lets time run up to or past
 * a limit, and then reads the tasks' state, the callbacks or the log.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class TaskTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// The time limit takes effect at the end of an interval: 2500 ms with steps of 1000 gives
    /// three tests and an end at 3 s, and a limit of 0 still allows one test and lasts 1 s.
    /// </summary>
    [Theory]
    [InlineData(2500, 3, 3)]
    [InlineData(0, 1, 1)]
    public void A_wait_tests_once_an_interval_and_ends_when_its_time_is_up(int timeout, int tests, double seconds)
    {
        var tested = 0;
        var kind = TaskTool.WaitUntil(() => ++tested < 0, timeout, 1000);
        var strict = Tool.WaitUntil(() => false, timeout, 1000);
        bed.Run(seconds - 0.1);
        Assert.False(kind.IsCompleted);
        bed.Run(0.2);
        Assert.Equal((true, tests), (kind.IsCompletedSuccessfully, tested));
        Assert.IsType<TimeoutException>(strict.Exception!.InnerException);
        Assert.Contains(bed.Lines, line => line.StartsWith($"Error TaskTool: TaskTool.WaitUntil TimeOut: {timeout}|detail:trace="));
    }

    [Fact]
    public void A_task_that_takes_too_long_is_left_alone()
    {
        var never = new TaskCompletionSource<int>();
        var late = TaskTool.TaskWithTimeout(never.Task, TimeSpan.FromSeconds(1));
        var early = TaskTool.TaskWithTimeout(Task.FromResult(5), TimeSpan.FromSeconds(1));
        bed.Run(1.1);
        // First must be a finished task with the default 0, or reading its Result would block.
        Assert.Equal((false, 0), (late.Result.InTime, late.Result.First.Result));
        Assert.Equal((true, 5), (early.Result.InTime, early.Result.First.Result));
    }

    [Fact]
    public void Background_work_of_one_name_runs_once_at_a_time()
    {
        var controller = bed.Thing.Add<BackgroundTaskController>();
        var told = new List<string>();
        var work = new TaskCompletionSource();
        controller.RunTask("a", () => work.Task, () => told.Add("done"), () => told.Add($"failed {controller.IsTaskRunning("a")}"));
        // Refused while the first "a" is running, so "second" is never told.
        controller.RunTask("a", () => Task.CompletedTask, () => told.Add("second"));
        work.SetException(new IOException("gone"));
        bed.Run(0.1);
        controller.RunTask("a", () => Task.CompletedTask, () => told.Add($"third {controller.IsTaskRunning("a")}"));
        bed.Run(0.1);
        // The name is free before either callback runs, also after a failure.
        Assert.Equal(["failed False", "third False"], told);
    }

    [Fact]
    public void Retries_wait_longer_each_time() =>
        Assert.Equal([500, 1000, 2000, 4000], Enumerable.Range(1, 4).Select(retry => Utilities.CalculateDelayTimeBeforeRetry(500, 2, retry)));
}
