using System.Collections.Concurrent;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading.Channels;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>
/// The game's open windows on this machine. Each holds a line to the service as long as it is open: on it come the codes
/// that it would get by mail, and when the last line has gone, the service may end.
/// </summary>
internal sealed class GameWindows
{
    /// <summary>How long a service waits for the window that has started it.</summary>
    private static readonly TimeSpan FirstPatience = TimeSpan.FromSeconds(30);

    private readonly ConcurrentDictionary<Window, bool> open = new();
    private readonly TaskCompletionSource<bool> deserted = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private readonly ConcurrentDictionary<string, bool> toldOfLoss = new();
    private readonly ServiceOptions options;
    private readonly Store store;
    private long changes;

    public GameWindows(ServiceOptions options, Store store)
    {
        (this.options, this.store) = (options, store);
        store.Lost += () =>
        {
            foreach (var window in open.Keys)
                TellLoss(window);
        };
    }

    private sealed record Window(string Device, Channel<string> News);

    /// <summary>Ends when nobody has been here for a while. True when another village has needed the room before that.</summary>
    public Task<bool> Deserted => deserted.Task;

    /// <summary>Begins to wait for the first window.</summary>
    public void Expect() => options.Follow(WaitForNext(FirstPatience));

    /// <summary>Keeps a window's line. The query says how many seconds the service stays on when this was the last one.</summary>
    public async Task Stay(HttpContext context)
    {
        var window = new Window(context.Request.Headers["x-vlm-deviceid"].ToString(), Channel.CreateBounded<string>(20));
        var linger = double.TryParse(context.Request.Query["linger"], out var seconds) && seconds is >= 0 and <= 3600 ? seconds : 0;
        open[window] = true;
        Interlocked.Increment(ref changes);
        try
        {
            window.News.Writer.TryWrite("{}");
            TellLoss(window);
            await foreach (var line in window.News.Reader.ReadAllAsync(context.RequestAborted))
            {
                await context.Response.Body.WriteAsync(Encoding.UTF8.GetBytes(line + "\n"), context.RequestAborted);
                await context.Response.Body.FlushAsync(context.RequestAborted);
            }
        }
        catch (Exception error) when (error is OperationCanceledException or IOException)
        {
            // the window has closed
        }
        finally
        {
            open.TryRemove(window, out _);
            options.Follow(WaitForNext(TimeSpan.FromSeconds(linger)));
        }
    }

    /// <summary>A new window may want another village than the one that was woken up for the last. Nobody else's is taken away for that.</summary>
    /// <returns>Whether the service ends.</returns>
    public async Task<bool> MakeRoom(string mark)
    {
        if (mark == options.Mark)
            return false;

        // a window that was closed a moment ago may not have hung up yet
        for (var tries = 0; tries < 10 && !open.IsEmpty; tries++)
            await Task.Delay(100);
        var makesRoom = open.IsEmpty;
        if (makesRoom)
            deserted.TrySetResult(true);
        return makesRoom;
    }

    /// <summary>Shows a mailed code in the windows of the device that has asked for it.</summary>
    public void BringCode(string device, string email, string code)
    {
        foreach (var window in open.Keys.Where(window => window.Device == device))
            window.News.Writer.TryWrite(new JsonObject { ["email"] = email, ["code"] = code }.ToJsonString());
    }

    /// <summary>Tells each device once that something was damaged, and of which time the copy is in its place; an empty text stands for none.</summary>
    private void TellLoss(Window window)
    {
        if (store.Loss is { } loss && toldOfLoss.TryAdd(window.Device, true))
            window.News.Writer.TryWrite(new JsonObject { ["lost"] = loss.CopyFrom is { } time ? Calendar.Iso(time) : "" }.ToJsonString());
    }

    private async Task WaitForNext(TimeSpan patience)
    {
        var before = Interlocked.Read(ref changes);
        await Task.Delay(patience);
        if (open.IsEmpty && Interlocked.Read(ref changes) == before)
            deserted.TrySetResult(false);
    }
}
