/*
 * Checks the clock of the service and the many ways in which moments and durations are written.
 * The clock test stores a DailyData in GlobalData and compares the estimate that Utilities makes
 * from it and the time passed since. The other tests hand over fixed values and compare texts,
 * with the words looked up in the current language where needed. Tests that switch the language go
 * back to English at the end, since the texts hang on the static Content.Current.
 */
using System.Globalization;

namespace Duskhollow.Client.Tests.Core;

public sealed class TimeTests : IDisposable
{
    private readonly TestBed bed = new();

    public void Dispose() => bed.Dispose();

    [Fact]
    public void The_services_clock_runs_on_from_the_daily_record()
    {
        var device = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        // Two seconds of room, because the second may change between the two readings.
        Assert.InRange(Utilities.GetServerEstimateDateTimeAsTimestamp() - device, 0, 2);

        // Two o'clock at +02:00 is midnight UTC, and the record was taken 90.7 seconds ago, so the
        // estimate lies at 00:01:30.7. The fraction leaves 0.3 seconds before the upper bound
        // below is passed.
        GlobalData.Set(new DailyData { serverTime = "2030-01-01T02:00:00+02:00", localTime = DateTime.UtcNow.AddSeconds(-90.7) });
        Assert.Equal(new DateTime(2030, 1, 1), Utilities.GetServerDateTime());
        Assert.InRange(Utilities.GetServerEstimatedDateTime(), new DateTime(2030, 1, 1, 0, 1, 30), new DateTime(2030, 1, 1, 0, 1, 31));

        // what remains is counted from now, not from the log-in
        Assert.StartsWith($"1 {Utilities.GetLocalize("MINUTES")} ", Utilities.GetTimeRemain(DateTimeOffset.Parse("2030-01-01T00:03:00Z", CultureInfo.InvariantCulture).ToUnixTimeMilliseconds()));
        // From 00:01:30 on the first to midnight of the 31st it is two minutes short of 30 days,
        // and whole days are counted.
        Assert.Equal(29, Utilities.GetTotalDayByTimeStamp(DateTimeOffset.Parse("2030-01-31T00:00:00Z", CultureInfo.InvariantCulture).ToUnixTimeSeconds()));
        Assert.Equal(Utilities.GetLocalize("forever"), Utilities.GetTimeRemain(DateTimeOffset.Parse("2032-01-01T00:00:00Z", CultureInfo.InvariantCulture).ToUnixTimeMilliseconds()));
    }

    /// <summary>
    /// 90061 is a day, an hour, a minute and a second. The full form drops the seconds once there
    /// are days, and the short one keeps two units at most. Zero and less give an empty text.
    /// </summary>
    [Theory]
    [InlineData(0, "", "")]
    [InlineData(-5, "", "")]
    [InlineData(59, "59 s ", "59 s ")]
    [InlineData(60, "1 m 0 s ", "1 m 0 s ")]
    [InlineData(3600, "1 h 0 m 0 s ", "1 h 0 m")]
    [InlineData(90061, "1 d 1 h 1 m ", "1 d 1 h")]
    public void Durations_show_their_largest_units(long seconds, string full, string acronym)
    {
        Assert.Equal(Words(full, "DAYS", "HOURS", "MINUTES", "SECONDS"), Utilities.GetTimesFormat(seconds));
        Assert.Equal(Words(acronym, "ACRONYM_DAY", "ACRONYM_HOUR", "ACRONYM_MINUTE", "ACRONYM_SECOND"), Utilities.GetAcronymTimeFormat(seconds));

        // Puts the translated word in place of each lone letter d, h, m or s. The length is tested
        // because an empty part, as after the last space, is found at index 0 and would become the
        // first word.
        static string Words(string text, params string[] keys) => string.Join(' ', text.Split(' ').Select(part =>
            "dhms".IndexOf(part, StringComparison.Ordinal) is var at and >= 0 && part.Length == 1 ? Utilities.GetLocalize(keys[at]) : part));
    }

    /// <summary>
    /// Days are not split off, so a full day is 24 hours, and seconds short of a minute are
    /// dropped.
    /// </summary>
    [Theory]
    [InlineData(86400, "New outfits in 24 hr 0 min")]
    [InlineData(60, "New outfits in 0 hr 1 min")]
    [InlineData(59, "New outfits in 0 hr 0 min")]
    public void What_comes_anew_is_told_in_hours_and_minutes(long seconds, string text) => Assert.Equal(text, Utilities.NewIn("Refresh_In_Hours", seconds));

    [Theory]
    [InlineData("en", "12/08/2026")]
    [InlineData("vi", "08/12/2026")]
    [InlineData("th", "12/08/2026")]
    public void Dates_begin_with_the_day_in_Vietnamese_only(string language, string text)
    {
        Content.Current.Texts.Use(language);
        Assert.Equal(text, Utilities.FormatDateTime(new DateTime(2026, 12, 8)));
        Content.Current.Texts.Use("en");
    }

    /// <summary>
    /// Thai puts the day first here, unlike in the single date above. English names the month, so
    /// that 8 December can't be read as 12 August.
    /// </summary>
    [Theory]
    [InlineData("en", "8 Dec 2026 – 6 Jan 2027")]
    [InlineData("vi", "08/12/2026 – 06/01/2027")]
    [InlineData("th", "08/12/2026 – 06/01/2027")]
    public void Nobody_takes_the_last_day_of_a_season_for_another_one(string language, string text)
    {
        Content.Current.Texts.Use(language);
        Assert.Equal(text, Utilities.DateSpan(new DateTime(2026, 12, 8), new DateTime(2027, 1, 6)));
        Content.Current.Texts.Use("en");
    }

    [Fact]
    public void Short_forms()
    {
        // Whole days are lost in the first form, so 90061 seconds show as 01:01:01, and the last
        // form loses whole hours in the same way.
        Assert.Equal(("01:02:05", "01:01:01", "02:05"), (Utilities.GetShortTimeaFormat(3725), Utilities.GetShortTimeaFormat(90061), Utilities.FormatSecondsToMmSs(3725)));
        Assert.Equal(("1h 5m", "1d1h", "1h1m"), (Utilities.LongToTime(65 * 60000), Utilities.FormatDateTimeFromTimestamp(90061), Utilities.FormatDateTimeFromTimestamp(3660)));
        Content.Current.Texts.Use("vi");
        // Vietnamese writes the day as a word with a space, but hours and minutes as single
        // letters.
        Assert.Equal(("1 ngày 1h", "1 ngày 1h2p"), (Utilities.FormatDateTimeFromTimestamp(90061), Utilities.InLetters((1, "DAY"), (1, "HOUR"), (2, "MINUTE"))));
        Content.Current.Texts.Use("en");
        // Seconds are not shown: 45 of them alone give "0 seconds". The space after the last unit
        // belongs to the result.
        Assert.Equal(("5h 3m ", "0 seconds", "1d ", "2ds "), (Readable(5, 3, 0), Readable(0, 0, 45), Readable(24, 0, 0), Readable(48, 0, 0)));
        // An hour and a half is rounded to 2, not cut to 1.
        Assert.StartsWith("2 ", Utilities.GetHours(5400));

        static string Readable(int hours, int minutes, int seconds) => Utilities.ToReadableString(new TimeSpan(hours, minutes, seconds));
    }

    /// <summary>
    /// The week of 1 January is number 1, however short. In 2023 that was a lone Sunday, so the
    /// last day of the year falls into week 53, where ISO counting gives 52. A Sunday is day 7 and
    /// the end of its own week.
    /// </summary>
    [Theory]
    [InlineData("2024-01-01", 1, 1, "2024-01-07", "2024-01-31")]
    [InlineData("2023-12-31", 7, 53, "2023-12-31", "2023-12-31")]
    [InlineData("2024-02-14", 3, 7, "2024-02-18", "2024-02-29")]
    public void Weeks_run_from_monday_to_sunday(string date, int day, int week, string sunday, string monthEnd)
    {
        var at = DateTime.Parse(date, CultureInfo.InvariantCulture);
        Assert.Equal((day, week), (Utilities.GetDayOfWeek(at), Utilities.GetWeekOfYear(at)));
        Assert.Equal((DateTime.Parse(sunday, CultureInfo.InvariantCulture), DateTime.Parse(monthEnd, CultureInfo.InvariantCulture)), (Utilities.GetLastDayOfWeek(at), Utilities.GetLastDayOfMonth(at)));
    }

    [Fact]
    public void A_moment_survives_being_stored()
    {
        var moment = new SerializableDateTime(new DateTime(2030, 5, 6, 7, 8, 9));
        var again = Tool.Clone(moment)!;
        Assert.Equal(moment.DateTime, again.DateTime);
        // As usual for comparisons in .NET, anything comes after null.
        Assert.Equal((0, 1), (moment.CompareTo(again), moment.CompareTo(null)));
    }
}
