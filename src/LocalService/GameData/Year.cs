using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Days that come back every year: {"$date": "12-24"}, and {"$moon": "1-1"} in the moon's year, by which feasts are counted.</summary>
internal static class Year
{
    // Vietnam's own count differs from it by a day in one month of some years
    private static readonly ChineseLunisolarCalendar Moon = new();

    /// <summary>All such days in a piece of data, in its own order.</summary>
    public static IEnumerable<JsonObject> DaysIn(JsonNode? node) => node switch
    {
        JsonObject day when IsDay(day) => [day],
        JsonObject data => data.SelectMany(pair => DaysIn(pair.Value)),
        JsonArray list => list.SelectMany(DaysIn),
        _ => [],
    };

    public static bool IsDay(JsonObject node) => node.ContainsKey("$date") || node.ContainsKey("$moon");

    /// <summary>When the day comes next.</summary>
    public static DateTimeOffset Next(JsonObject day, DateTimeOffset now) => Around(day, now).First(time => time > now);

    /// <summary>When the day was last.</summary>
    public static DateTimeOffset Last(JsonObject day, DateTimeOffset now) => Around(day, now).Last(time => time <= now);

    private static IEnumerable<DateTimeOffset> Around(JsonObject day, DateTimeOffset now) => Enumerable.Range(now.Year - 2, 4).Select(year => On(day, year));

    private static DateTimeOffset On(JsonObject day, int year)
    {
        var isMoon = day.ContainsKey("$moon");
        var parts = day.Text(isMoon ? "$moon" : "$date").Split('-');
        var (month, date) = (int.Parse(parts[0], CultureInfo.InvariantCulture), int.Parse(parts[1], CultureInfo.InvariantCulture));
        // in most years the 29th of February is the 28th
        if (!isMoon)
            return new DateTimeOffset(year, month, Math.Min(date, DateTime.DaysInMonth(year, month)), 0, 0, 0, TimeSpan.Zero);

        // some years have a month twice, and the calendar counts them through
        var leap = Moon.GetLeapMonth(year);
        return new DateTimeOffset(Moon.ToDateTime(year, leap > 0 && month >= leap ? month + 1 : month, date, 0, 0, 0, 0), TimeSpan.Zero);
    }
}
