using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The big events and when they run.</summary>
internal sealed class EventCalendar(GameData data, Calendar calendar, ServiceOptions options)
{
    private bool isWishKnown;

    /// <summary>All events with real times; those that don't run now are switched off. A season waits until the one before it is over.</summary>
    public IEnumerable<RunningEvent> All
    {
        get
        {
            var all = data.Call("events").AsArray().OfType<JsonObject>().Select(Fill).ToList();
            foreach (var waiting in all.Where(item => item.IsOn && item.IsSeason).OrderBy(item => item.Data.Text("timeStart"), StringComparer.Ordinal).Skip(1))
                waiting.Data["status"] = false;
            return all;
        }
    }

    /// <summary>The running event that this is, or is a part of.</summary>
    public RunningEvent? Whole(string eventId) => All.FirstOrDefault(item => item.IsOn && item.Parts.Prepend(item).Any(part => part.Id == eventId));

    /// <summary>The running season with a popup of its own.</summary>
    public RunningEvent? Season => All.FirstOrDefault(item => item.IsOn && item.IsSeason);

    /// <summary>The running event with a money of its own.</summary>
    public RunningEvent? Paying(string currency) => All.FirstOrDefault(item => item.IsOn && item.Data.Text("currency") == currency);

    /// <summary>Another one for each season that has goods of its own; 0 without one.</summary>
    public int SeasonNumber => All.Select((item, index) => item.IsOn && item.IsSeason ? index + 1 : 0).Max();

    /// <summary>What the running season sells and gives; null without one.</summary>
    public JsonObject? SeasonGoods => Season is { } season ? (JsonObject)data.Title(season.Id) : null;

    /// <summary>A running event or one of its parts.</summary>
    public RunningEvent? Find(string eventId) => All.Where(item => item.IsOn)
        .SelectMany(item => item.Parts.Prepend(item)).FirstOrDefault(item => item.Id == eventId);

    private RunningEvent Fill(JsonObject source)
    {
        var name = "events/" + source.Text("eventId");
        if (!isWishKnown && source.Text("eventId") == options.Event)
        {
            isWishKnown = true;
            calendar.Begin(name, source["timeStart"]!["$day"]!.GetValue<double>());
        }

        var filled = (JsonObject)calendar.Fill(name, source);
        var now = calendar.Now.ToUnixTimeSeconds();
        filled["status"] = long.Parse(filled.Text("timeStart")) <= now && now < long.Parse(filled.Text("timeEnd"));
        return new RunningEvent(filled, calendar.PeriodOf(name, source).Edition);
    }
}

/// <summary>An event; <paramref name="Edition"/> tells one run of it from the next.</summary>
internal sealed record RunningEvent(JsonObject Data, int Edition)
{
    public string Id => Data.Text("eventId");

    public bool IsOn => Data.Flag("status");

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
