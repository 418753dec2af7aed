using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>When a set of data began for this service. Each new beginning counts as another edition.</summary>
internal sealed class Period : Entity, IPassing
{
    public DateTimeOffset Start { get; set; }

    public int Edition { get; set; }
}

/// <summary>
/// Puts real times and addresses in the place of the data files' markers. What "today" is gets settled once for
/// each set of data, so that its days advance; when its last day has passed, it begins anew.
/// </summary>
internal sealed class Calendar(Store store, ServiceOptions options)
{
    public DateTimeOffset Now => options.Clock.GetUtcNow();

    /// <summary>Days since 1970, by which everything daily is told apart.</summary>
    public int Today => DayOf(Now);

    public static int DayOf(DateTimeOffset time) => (int)(time.ToUnixTimeSeconds() / 86400);

    public static DateTimeOffset StartOf(int day) => DateTimeOffset.FromUnixTimeSeconds(day * 86400L);

    /// <summary>Whether an event with these times runs now.</summary>
    public bool IsWithin(JsonNode times)
    {
        var now = Now.ToUnixTimeSeconds();
        return times["start_date"]!.GetValue<long>() <= now && now < times["end_date"]!.GetValue<long>();
    }

    /// <summary>The running period of a set of data.</summary>
    public Period PeriodOf(string name, JsonNode source)
    {
        var period = store.Of<Period>(name);
        var length = LastDay(source);
        if (period.Edition == 0 || (length > 0 && Midnight(period).AddDays(length) <= Now))
        {
            period.Start = Now;
            period.Edition++;
        }

        return period;
    }

    /// <summary>Lets a set of data begin anew, so that its day of this number is today.</summary>
    public void Begin(string name, double day)
    {
        var period = store.Of<Period>(name);
        period.Start = Now.AddDays(-day);
        period.Edition++;
    }

    /// <summary>A copy of the data with real times and addresses.</summary>
    public JsonNode Fill(string name, JsonNode source)
    {
        var period = PeriodOf(name, source);
        return Copy(source, "", "");

        JsonNode Copy(JsonNode node, string parent, string key)
        {
            switch (node)
            {
                case JsonObject marker when marker["$day"] is { } day:
                    return Write(Midnight(period).AddDays(day.GetValue<double>()), name, parent, key);
                case JsonObject marker when marker["$hour"] is { } hour:
                    return Write(period.Start.AddHours(hour.GetValue<double>()), name, parent, key);
                case JsonObject marker when marker["$picture"] is { } asset:
                    return $"https://{options.HostName}/pictures/{asset.GetValue<string>()}.svg";
                case JsonObject data:
                    var copy = new JsonObject();
                    foreach (var (member, value) in data)
                        copy[member] = value is null ? null : Copy(value, key, member);
                    return copy;
                case JsonArray list:
                    return new JsonArray([.. list.Select(item => item is null ? null : Copy(item, parent, key))]);
                default:
                    return node.DeepClone();
            }
        }
    }

    /// <summary>The form in which the client expects a time, which differs from one record to the next.</summary>
    private static JsonNode Write(DateTimeOffset time, string name, string parent, string key) => key switch
    {
        "timeStart" or "timeEnd" => time.ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture),
        "ts_start" or "ts_end" or "tsExpiredNewStatus" => time.ToUnixTimeSeconds(),
        "start_date" or "end_date" when name is "dice-board" or "small-event" => time.ToUnixTimeSeconds(),
        "startTime" or "endTime" when parent == "ongoingEvent" => time.ToUnixTimeMilliseconds(),
        _ => Iso(time),
    };

    public static string Iso(DateTimeOffset time) => time.UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss'Z'", CultureInfo.InvariantCulture);

    private static DateTimeOffset Midnight(Period period) => StartOf(DayOf(period.Start));

    private static double LastDay(JsonNode? node) => node switch
    {
        JsonObject data when data["$day"] is { } day => day.GetValue<double>(),
        JsonObject data when data["$hour"] is { } hour => hour.GetValue<double>() / 24,
        JsonObject data => data.Select(pair => LastDay(pair.Value)).DefaultIfEmpty().Max(),
        JsonArray list => list.Select(LastDay).DefaultIfEmpty().Max(),
        _ => 0,
    };
}
