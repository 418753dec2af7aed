using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The big events and when they run.</summary>
internal sealed class EventCalendar(GameData data, Calendar calendar, ServiceOptions options)
{
    private readonly List<JsonObject> sources = [.. data.Call("events").AsArray().OfType<JsonObject>()];
    private readonly HashSet<string> wishes = [.. (options.Event ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>The events that run now. There is one season at a time: when somebody has wished for another one, that.</summary>
    public IReadOnlyList<RunningEvent> All
    {
        get
        {
            foreach (var wish in sources.Where(source => wishes.Remove(source.Text("eventId"))))
                calendar.Begin(NameOf(wish), wish);
            var running = sources
                .Select(source => (Source: source, Period: calendar.PeriodOf(NameOf(source), source)))
                .Where(item => item.Period.Start <= calendar.Now)
                .ToList();
            var season = running.Where(item => IsSeason(item.Source)).OrderBy(item => item.Period.Start).LastOrDefault().Source;
            return
            [
                .. running
                    .Where(item => !IsSeason(item.Source) || item.Source == season)
                    .Select(item => new RunningEvent((JsonObject)calendar.Fill(NameOf(item.Source), item.Source), item.Period.Edition)),
            ];
        }
    }

    /// <summary>The seasons as the data tell them, without their times, each in its last run.</summary>
    public IEnumerable<RunningEvent> Seasons => sources.Where(IsSeason).Select(source => new RunningEvent(source, calendar.PeriodOf(NameOf(source), source).Edition));

    /// <summary>All runs of all events that are over, as the data tell them.</summary>
    public IEnumerable<RunningEvent> Past =>
        from source in sources
        from edition in Enumerable.Range(1, calendar.PeriodOf(NameOf(source), source).Edition - 1)
        select new RunningEvent(source, edition);

    /// <summary>The running event that this is, or is a part of.</summary>
    public RunningEvent? Whole(string eventId) => All.FirstOrDefault(item => item.Parts.Prepend(item).Any(part => part.Id == eventId));

    /// <summary>The running season with a popup of its own.</summary>
    public RunningEvent? Season => All.FirstOrDefault(item => item.IsSeason);

    /// <summary>The running event with a money of its own.</summary>
    public RunningEvent? Paying(string currency) => All.FirstOrDefault(item => item.Data.Text("currency") == currency);

    /// <summary>Another one for each season that has goods of its own; 0 without one.</summary>
    public int SeasonNumber => Season is { } season ? sources.FindIndex(source => source.Text("eventId") == season.Id) + 1 : 0;

    /// <summary>What the running season sells and gives; null without one.</summary>
    public JsonObject? SeasonGoods => Season is { } season ? (JsonObject)data.Title(season.Id) : null;

    /// <summary>A running event or one of its parts.</summary>
    public RunningEvent? Find(string eventId) => All.SelectMany(item => item.Parts.Prepend(item)).FirstOrDefault(item => item.Id == eventId);

    private static string NameOf(JsonObject source) => "events/" + source.Text("eventId");

    private static bool IsSeason(JsonObject source) => source.Number("type") == 0;
}

/// <summary>An event; <paramref name="Edition"/> tells one run of it from the next.</summary>
internal sealed record RunningEvent(JsonObject Data, int Edition)
{
    public string Id => Data.Text("eventId");

    /// <summary>Whether it isn't one of the list, but changes home itself.</summary>
    public bool IsSeason => Data.Number("type") == 0;

    public IEnumerable<RunningEvent> Parts => Data["childEvents"]!.AsArray().OfType<JsonObject>().Select(part => new RunningEvent(part, Edition));

    public int FirstDay => DayOf("timeStart");

    /// <summary>The day after its last.</summary>
    public int EndDay => DayOf("timeEnd");

    /// <summary>The id under which a player's state in this run is kept.</summary>
    public string RecordOf(string playerId) => $"{playerId}/{Id}/{Edition}";

    /// <summary>The id under which his points for the boards are kept.</summary>
    public string ScoreOf(string playerId) => RecordOf(playerId) + "/score";

    private int DayOf(string time) => Calendar.DayOf(DateTimeOffset.FromUnixTimeSeconds(long.Parse(Data.Text(time))));
}
