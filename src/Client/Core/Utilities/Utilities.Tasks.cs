namespace Duskhollow;

public static partial class Utilities
{
    /// <summary>Milliseconds to wait before a retry, the first one being number 1.</summary>
    public static int CalculateDelayTimeBeforeRetry(int firstRetryIntervalInMilliseconds, float backoffCoefficient, int retryCount) =>
        firstRetryIntervalInMilliseconds * (int)MathF.Ceiling(MathF.Pow(backoffCoefficient, retryCount - 1));

    /// <summary>A routine that calls back once the condition holds.</summary>
    public static async Task WaitingComplete(Routine routine, Func<bool> condition, Action callback)
    {
        await routine.Until(condition);
        callback();
    }
}
