namespace Duskhollow;

/// <summary>Measures the latency (round-trip time) to a host.</summary>
public static class NetworkConnectionHelper
{
    /// <summary>Milliseconds of a host that didn't answer in time.</summary>
    public const int Unanswered = 999;

    private static readonly TimeSpan forever = TimeSpan.FromHours(1);

    /// <summary>Milliseconds to a host. A time-out of 0 waits until it answers.</summary>
    public static async Task<int> SendPing(string address, int timeoutInSeconds)
    {
        var start = Game.Current.Real.Time;
        var ping = Ping(address, timeoutInSeconds);
        while (!Answered(ping))
        {
            await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(100));
            if (timeoutInSeconds > 0 && Game.Current.Real.Time - start >= timeoutInSeconds)
                return Unanswered;
        }

        return ping.Result;
    }

    /// <summary>The same as a routine, which tests once a frame.</summary>
    public static async Task SendPing(Routine routine, Action<int> callback, string address, int timeoutInSeconds)
    {
        var start = Game.Current.Real.Time;
        var ping = Ping(address, timeoutInSeconds);
        var late = false;
        while (!late && !Answered(ping))
        {
            await routine.NextFrame();
            late = timeoutInSeconds > 0 && Game.Current.Real.Time - start >= timeoutInSeconds;
        }

        callback(late ? Unanswered : ping.Result);
    }

    /// <summary>One try alone: a host that doesn't answer counts as late.</summary>
    public static async Task<int> SendPingDotNet(string address, int timeoutInSeconds) =>
        await Ping(address, timeoutInSeconds) is var time and >= 0 ? time : Unanswered;

    private static Task<int> Ping(string address, int timeoutInSeconds) =>
        Platform.Current.Network.Ping(address, timeoutInSeconds > 0 ? TimeSpan.FromSeconds(timeoutInSeconds) : forever);

    private static bool Answered(Task<int> ping) => ping is { IsCompletedSuccessfully: true, Result: >= 0 };
}
