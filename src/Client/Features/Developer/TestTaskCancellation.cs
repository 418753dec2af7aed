/*
 * Runs a slow loop that logs the time at each step and can be called off through a shared token
 * source. Open starts it and shows a popup whose OK leads to OnStopTasks. The field holds the
 * source of the latest start, so a stop reaches that run and not an earlier one.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets developers see in the log how a long task is called off.</summary>
internal static class TestTaskCancellation
{
    private const int Steps = 9;

    private static CancellationTokenSource? _cancellationTokenSource;

    [DeveloperDoor("Tasks: a long one to call off")]
    private static void Open()
    {
        // Returns at the first wait inside, so the popup opens while the task is still running.
        OnStartTasks();
        Popups.GetPopupGenericConfirm("The log tells how far the task is. OK calls it off.", OnStopTasks, "NOTICE").DisableCancelButton();
    }

    internal static async void OnStartTasks()
    {
        EngineLog.Info(nameof(OnStartTasks));
        _cancellationTokenSource = new CancellationTokenSource();
        try
        {
            // The cancellation surfaces here as an exception and must be caught in this method:
            // nobody can await an async void, so nobody else could catch it.
            await RunTasks(_cancellationTokenSource.Token);
        }
        catch (OperationCanceledException error)
        {
            EngineLog.Info(error.Message);
        }
    }

    internal static void OnStopTasks()
    {
        EngineLog.Info(nameof(OnStopTasks));
        _cancellationTokenSource?.Cancel();
    }

    private static async Task RunTasks(CancellationToken cancellation)
    {
        cancellation.ThrowIfCancellationRequested();
        await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(300));
        for (var step = 0; step < Steps; step++)
        {
            EngineLog.Info(Game.Current.Real.Time.ToString("0.00", CultureInfo.InvariantCulture));
            // The waits are not given the token, so a stop is noticed only here, once the current
            // wait is over: up to three seconds late in the first step, up to one in the later
            // ones. Left alone, the run takes about 0.3 + 3 + 8 × 1 = 11.3 seconds.
            cancellation.ThrowIfCancellationRequested();
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(step == 0 ? 3 : 1));
        }
    }
}
