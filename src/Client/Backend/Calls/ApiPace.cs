using System.Globalization;

namespace Duskhollow;

/// <summary>How quickly calls may follow each other. The service says so after the log-in; the next start goes by what it said last, so that the log-in itself doesn't crawl.</summary>
internal static class ApiPace
{
    private const string Key = "API_PACE";

    // what the service says anyway; the very first log-in goes by it
    private const string Usual = "50 0.02 0.001";

    public static void Keep(TechnicalSetting setting) => DataManager.SetString(
        Key, string.Create(CultureInfo.InvariantCulture, $"{setting.maxApiCallPerBatch} {setting.delayTimeBetweenBatchInSecond} {setting.delayTimeBeforeNextAPICallInSecond}"));

    public static void Restore(TechnicalSetting setting)
    {
        if (DataManager.GetString(Key, Usual).Split(' ') is not [var most, var between, var next]
            || !int.TryParse(most, CultureInfo.InvariantCulture, out var calls)
            || !float.TryParse(between, CultureInfo.InvariantCulture, out var pause)
            || !float.TryParse(next, CultureInfo.InvariantCulture, out var gap))
            return;
        (setting.maxApiCallPerBatch, setting.delayTimeBetweenBatchInSecond, setting.delayTimeBeforeNextAPICallInSecond) = (Math.Max(1, calls), pause, gap);
    }
}
