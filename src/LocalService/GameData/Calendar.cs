using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>When a set of data began for this service. Each new beginning counts as another edition.</summary>
internal sealed class Period : Entity, IPassing
{
    public DateTimeOffset Start { get; set; }

    public int Edition { get; set; }

    /// <summary>When it ends, if its days come every year.</summary>
    public DateTimeOffset? End { get; set; }

    /// <summary>How far from its days of the year it runs, because somebody has wished for it.</summary>
    public TimeSpan Moved { get; set; }

    /// <summary>Which of several dresses it has worn since its beginning.</summary>
    public int Dress { get; set; }
}

/// <summary>
/// Puts real times and addresses in the place of the data files' markers. Days of the year are the same for everybody.
/// What "today" is gets settled once for each set of data, so that its days advance; when its last day has passed, it
/// begins anew.
/// </summary>
internal sealed class Calendar(Store store, ServiceOptions options)
{
    private readonly ConditionalWeakTable<JsonNode, Markers> markers = [];

    public DateTimeOffset Now => options.Clock.GetUtcNow();

    /// <summary>Days since 1970, by which everything daily is told apart.</summary>
    public int Today => DayOf(Now);

    public static int DayOf(DateTimeOffset time) => (int)(time.ToUnixTimeSeconds() / 86400);

    public static DateTimeOffset StartOf(int day) => DateTimeOffset.FromUnixTimeSeconds(day * 86400L);

    /// <summary>Which of so many groups has its turn this week. The next one follows on Monday.</summary>
    public static int WeekTurn(DateTimeOffset now, int groups) => Boards.Period("week", DayOf(now)) % groups;

    /// <summary>Whether an event with these times runs now.</summary>
    public bool IsWithin(JsonNode times)
    {
        var now = Now.ToUnixTimeSeconds();
        return times["start_date"]!.GetValue<long>() <= now && now < times["end_date"]!.GetValue<long>();
    }

    /// <summary>The running period of a set of data; of something with days in the year also the coming one.</summary>
    public Period PeriodOf(string name, JsonNode source)
    {
        var period = store.Look<Period>(name);
        if (source is JsonObject && MarkersOf(source).Days.Count > 0)
            return InYear(name, source, period);
        var length = MarkersOf(source).LastDay;
        if (period.Edition > 0 && (length == 0 || Midnight(period).AddDays(length) > Now))
            return period;
        period = store.Of<Period>(name);
        period.Start = Now;
        period.Edition++;
        period.Dress = source is JsonArray list && list.All(dress => dress!["turn"] is not null) ? list.IndexOf(TurnOf(list)) : 0;
        return period;
    }

    /// <summary>Lets something with days in the year begin today, whenever its turn would be.</summary>
    public void Begin(string name, JsonObject source)
    {
        var (start, end) = RunOf(source);
        var period = store.Of<Period>(name);
        period.Moved = StartOf(Today) - start;
        (period.Start, period.End) = (start + period.Moved, end + period.Moved);
        period.Edition++;
    }

    /// <summary>Of things that take turns in the year the one that counts: it ends next.</summary>
    public JsonObject TurnOf(JsonArray list) => list.OfType<JsonObject>().MinBy(item => RunOf(item).End)!;

    /// <summary>What a set that changes its dress with the year wears. It keeps what it began in.</summary>
    public JsonObject DressOf(string name, JsonArray dresses) => (JsonObject)dresses[Math.Min(PeriodOf(name, dresses).Dress, dresses.Count - 1)]!;

    /// <summary>A copy of the data with real times and addresses.</summary>
    /// <param name="set">What the data are a part of, if that has a period in common.</param>
    public JsonNode Fill(string name, JsonNode source, JsonNode? set = null)
    {
        var period = PeriodOf(name, set ?? source);
        return Copy(name, source, period, period.End, period.Moved);
    }

    /// <summary>Copies of those on a list that run now, or always.</summary>
    public JsonArray Running(string name, JsonArray list)
    {
        var period = PeriodOf(name, list);
        return new JsonArray([.. list.OfType<JsonObject>().Where(item => MarkersOf(item).Days.Count == 0 || RunOf(item).Start <= Now)
            .Select(item => Copy(name, item, period, MarkersOf(item).Days.Count == 0 ? null : RunOf(item).End, default))]);
    }

    /// <summary>A copy of something with days in the year that has no state of its own.</summary>
    public JsonNode FillInYear(string name, JsonObject source) => Copy(name, source, new Period(), RunOf(source).End, default);

    private JsonNode Copy(string name, JsonNode source, Period period, DateTimeOffset? end, TimeSpan moved)
    {
        return Of(source, "", "");

        JsonNode Of(JsonNode node, string parent, string key)
        {
            switch (node)
            {
                case JsonObject marker when Year.IsDay(marker):
                    return Write(Year.Last(marker, (end ?? Now) - moved) + moved, name, parent, key);
                case JsonObject marker when marker["$day"] is { } day:
                    return Write(Midnight(period).AddDays(day.GetValue<double>()), name, parent, key);
                case JsonObject marker when marker["$hour"] is { } hour:
                    return Write(period.Start.AddHours(hour.GetValue<double>()), name, parent, key);
                case JsonObject marker when marker["$picture"] is { } asset:
                    return $"https://{options.HostName}/pictures/{asset.GetValue<string>()}.svg";
                case JsonObject data:
                    var copy = new JsonObject();
                    foreach (var (member, value) in data)
                        copy[member] = value is null ? null : Of(value, key, member);
                    return copy;
                case JsonArray list:
                    return new JsonArray([.. list.Select(item => item is null ? null : Of(item, parent, key))]);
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

    private Period InYear(string name, JsonNode source, Period period)
    {
        var isNew = period.Edition == 0 || period.End <= Now;
        if (!isNew && period.Moved != default)
            return period;
        var run = RunOf(source);
        if (!isNew && (period.Start, period.End) == run)
            return period;
        period = store.Of<Period>(name);
        (period.Start, period.End) = run;
        period.Moved = default;
        period.Edition += isNew ? 1 : 0;
        return period;
    }

    /// <summary>The running or the next run of something with days in the year: its last one is the end, the others lie before it.</summary>
    private (DateTimeOffset Start, DateTimeOffset? End) RunOf(JsonNode source)
    {
        var (markers, now) = (MarkersOf(source), Now);
        if (markers.Asked <= now && now < markers.Run.End)
            return markers.Run;
        var end = Year.Next(markers.Days[^1], now);
        (markers.Asked, markers.Run) = (now, (markers.Days.Min(day => Year.Last(day, end)), end));
        return markers.Run;
    }

    private Markers MarkersOf(JsonNode source) => markers.GetValue(source, static source => new Markers([.. Year.DaysIn(source)], LastDay(source)));

    private static double LastDay(JsonNode? node) => node switch
    {
        JsonObject data when data["$day"] is { } day => day.GetValue<double>(),
        JsonObject data when data["$hour"] is { } hour => hour.GetValue<double>() / 24,
        JsonObject data => data.Select(pair => LastDay(pair.Value)).DefaultIfEmpty().Max(),
        JsonArray list => list.Select(LastDay).DefaultIfEmpty().Max(),
        _ => 0,
    };

    /// <summary>What a set of data says about time, looked up once: it never changes.</summary>
    private sealed record Markers(IReadOnlyList<JsonObject> Days, double LastDay)
    {
        /// <summary>The run that was found last, and when.</summary>
        public (DateTimeOffset Start, DateTimeOffset? End) Run { get; set; }

        public DateTimeOffset Asked { get; set; }
    }
}
