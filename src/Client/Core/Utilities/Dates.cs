using System.Globalization;

namespace Duskhollow;

/// <summary>Moments and lengths of time: in seconds, unless a name or a summary says milliseconds.</summary>
public static class Dates
{
    /// <summary>A remaining time above this is shown as "forever".</summary>
    public const long ONE_YEAR_TIMESTAMP = 366 * Constant.ONE_DAY_DURATION_IN_SECONDS;

    private static readonly Calendar calendar = CultureInfo.InvariantCulture.Calendar;

    extension(Utilities)
    {
        /// <summary>The service's time when it last told of the player's day; it stands still. See <see cref="GetServerEstimatedDateTime"/>.</summary>
        public static DateTime GetServerDateTime() => GlobalData.Get<DailyData>()?.serverTime is { } text ? ParseISO8601String(text) : GameTime.UtcNow;

        /// <summary>What time it is for the service now, in Unix seconds.</summary>
        public static long GetServerEstimateDateTimeAsTimestamp() =>
            GlobalData.Get<DailyData>()?.estimatedServerTime ?? GetTimeStampFromDateTime(GameTime.UtcNow);

        /// <summary>What time it is for the service now, UTC.</summary>
        public static DateTime GetServerEstimatedDateTime() =>
            GlobalData.Get<DailyData>() is { } daily ? GetDateTimeFromTimeStampForSecond(daily.estimatedServerTime) : GameTime.UtcNow;

        public static DateTime ParseISO8601String(string text) =>
            DateTimeOffset.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal).UtcDateTime;

        /// <summary>From Unix milliseconds to UTC.</summary>
        public static DateTime GetDateTimeFromTimeStamp(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

        public static DateTime GetDateTimeFromTimeStampForSecond(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

        /// <summary>The same without saying that it is UTC.</summary>
        public static DateTime GetDateTimeFromUnixTimeStamp(long seconds) =>
            DateTime.SpecifyKind(GetDateTimeFromTimeStampForSecond(seconds), DateTimeKind.Unspecified);

        public static DateTime TimeStampToDateTime(long seconds) => GetDateTimeFromTimeStampForSecond(seconds).ToLocalTime();

        public static DateTime UnixTimeStampToDateTime(double seconds) => DateTime.UnixEpoch.AddSeconds(seconds).ToLocalTime();

        /// <summary>From Unix milliseconds to what the clock on the wall would show without daylight saving.</summary>
        public static DateTime GetDateTimeLocal(double milliseconds) =>
            GetDateTimeFromTimeStamp((long)(milliseconds + TimeZoneInfo.Local.BaseUtcOffset.TotalMilliseconds));

        /// <summary>Seconds since 1970 on the value's own clock, whatever zone that is.</summary>
        public static long GetTimeStampFromDateTime(DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;

        public static long MillSecondToSecond(long milliseconds) => milliseconds / 1000;

        public static long ConvertDayToSeconds(int days) => days * Constant.ONE_DAY_DURATION_IN_SECONDS;

        /// <summary>Whole days between the service's now and then, on either side.</summary>
        public static int GetTotalDayByTimeStamp(long seconds) => (int)(Math.Abs(seconds - GetServerEstimateDateTimeAsTimestamp()) / Constant.ONE_DAY_DURATION_IN_SECONDS);

        /// <summary>A date as the number that its digits make: 20301224.</summary>
        public static int ConvertDateToInt(DateTime date) => date.Year * 10000 + date.Month * 100 + date.Day;

        /// <summary>1 for Monday to 7 for Sunday.</summary>
        public static int GetDayOfWeek(DateTime date) => date.DayOfWeek == DayOfWeek.Sunday ? 7 : (int)date.DayOfWeek;

        public static int GetDayOfMonth(DateTime date) => date.Day;

        public static int GetYear(DateTime date) => date.Year;

        public static int GetDaysOfMonth(DateTime date) => DateTime.DaysInMonth(date.Year, date.Month);

        public static DateTime GetLastDayOfMonth(DateTime date) => new(date.Year, date.Month, GetDaysOfMonth(date));

        /// <summary>The Sunday at the end of the week.</summary>
        public static DateTime GetLastDayOfWeek(DateTime date) => date.Date.AddDays(7 - GetDayOfWeek(date));

        public static int GetWeekOfYear(DateTime date) =>
            calendar.GetWeekOfYear(GetDayOfWeek(date) <= 3 ? date.AddDays(3) : date, CalendarWeekRule.FirstDay, DayOfWeek.Monday);

        /// <summary>"1 day 2 hours 3 minutes ": up to three units, each followed by a blank. Nothing when the time is up.</summary>
        public static string GetTimesFormat(long seconds)
        {
            var time = TimeSpan.FromSeconds(Math.Max(0, seconds));
            string days = Part(time.Days, "DAYS"), hours = Part(time.Hours, "HOURS"), minutes = Part(time.Minutes, "MINUTES"), rest = Part(time.Seconds, "SECONDS");
            return seconds switch
            {
                <= 0 => "",
                < 60 => rest,
                < 3600 => minutes + rest,
                < Constant.ONE_DAY_DURATION_IN_SECONDS => hours + minutes + rest,
                _ => days + hours + minutes,
            };

            static string Part(int count, string unit) => $"{count} {Utilities.GetLocalize(unit)} ";
        }

        /// <summary>The two largest units in short words.</summary>
        public static string GetAcronymTimeFormat(long seconds)
        {
            var time = TimeSpan.FromSeconds(Math.Max(0, seconds));
            return seconds switch
            {
                <= 0 => "",
                < 60 => $"{Part(time.Seconds, "SECOND")} ",
                < 3600 => $"{Part(time.Minutes, "MINUTE")} {Part(time.Seconds, "SECOND")} ",
                < Constant.ONE_DAY_DURATION_IN_SECONDS => $"{Part(time.Hours, "HOUR")} {Part(time.Minutes, "MINUTE")}",
                _ => $"{Part(time.Days, "DAY")} {Part(time.Hours, "HOUR")}",
            };

            static string Part(int count, string unit) => $"{count} {Utilities.GetLocalize("ACRONYM_" + unit)}";
        }

        /// <summary>When there will be something new: a text with gaps for hours and minutes.</summary>
        public static string NewIn(string key, long seconds)
        {
            var time = TimeSpan.FromSeconds(seconds);
            return Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), ((int)time.TotalHours).ToString(CultureInfo.InvariantCulture), time.Minutes.ToString(CultureInfo.InvariantCulture));
        }

        /// <summary>"01:02:05" for hours, minutes and seconds; from one day on, days, hours and minutes.</summary>
        public static string GetShortTimeaFormat(TimeSpan time) =>
            time.Days < 1 ? $"{time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}" : $"{time.Days:00}:{time.Hours:00}:{time.Minutes:00}";

        public static string GetShortTimeaFormat(long seconds) => GetShortTimeaFormat(TimeSpan.FromSeconds(seconds));

        /// <summary>How long something still lasts: from one day on in words, because two days and three hours would look like two hours and three minutes.</summary>
        public static string EndsIn(long seconds) => Utilities.GetLocalizeParameter(
            Utilities.GetLocalize("End_After_Short_Time"), seconds < Constant.ONE_DAY_DURATION_IN_SECONDS ? GetShortTimeaFormat(seconds) : GetTimesFormat(seconds).TrimEnd());

        /// <summary>Minutes and seconds; hours are dropped.</summary>
        public static string FormatSecondsToMmSs(int seconds) => $"{seconds / 60 % 60:00}:{seconds % 60:00}";

        public static string GetHours(long seconds) =>
            $"{Math.Round(seconds / 3600.0, MidpointRounding.AwayFromZero).ToString(CultureInfo.InvariantCulture)} {Utilities.GetLocalize("HOURS")}";

        /// <summary>Hours and minutes of so many milliseconds; days are dropped.</summary>
        public static string LongToTime(long milliseconds)
        {
            var time = TimeSpan.FromMilliseconds(milliseconds);
            return $"{time.Hours}h {time.Minutes}m";
        }

        public static string FormatDateTimeFromTimestamp(long seconds)
        {
            var time = TimeSpan.FromSeconds(seconds);
            return time.Days >= 1 ? InLetters((time.Days, "DAY"), (time.Hours, "HOUR")) : InLetters((time.Hours, "HOUR"), (time.Minutes, "MINUTE"));
        }

        /// <summary>"3d4h20m"; some languages have words for it, not letters.</summary>
        public static string InLetters(params IEnumerable<(int Count, string Unit)> parts) => string.Concat(parts.Select(static part =>
            Utilities.GetLocalize("ACRONYM_" + part.Unit) is { Length: 1 } letter ? $"{part.Count}{letter}"
            : $"{part.Count} {Utilities.GetLocalize("ACRONYM_" + part.Unit)} ")).TrimEnd();

        public static string ToReadableString(TimeSpan time)
        {
            var length = time.Duration();
            var text = (length.Days > 0 ? $"{time.Days}d{(time.Days == 1 ? "" : "s")} " : "")
                + (length.Hours > 0 ? $"{time.Hours}h " : "")
                + (length.Minutes > 0 ? $"{time.Minutes}m " : "");
            return text.Length > 0 ? text : "0 seconds";
        }

        /// <summary>How long it is until a moment given in Unix milliseconds.</summary>
        public static string GetTimeRemain(long endInMilliseconds)
        {
            var left = MillSecondToSecond(endInMilliseconds) - GetServerEstimateDateTimeAsTimestamp();
            return left > ONE_YEAR_TIMESTAMP ? Utilities.GetLocalize("forever") : GetTimesFormat(left);
        }

        /// <summary>The day first in Vietnamese, else the month.</summary>
        public static string FormatDateTime(DateTime date) => date.ToString(Utilities.Language == "vi" ? "dd/MM/yyyy" : "MM/dd/yyyy", CultureInfo.InvariantCulture);

        /// <summary>A date that nobody can misread. English names the month: whether 12/08 is in August depends on the reader.</summary>
        public static string PlainDate(DateTime date) => date.ToString(Utilities.Language == "en" ? "d MMM yyyy" : "dd/MM/yyyy", CultureInfo.InvariantCulture);

        /// <summary>From one day to another.</summary>
        /// <param name="key">A text with gaps for both.</param>
        public static string DateSpan(DateTime first, DateTime last, string key = "time_span_txt") =>
            Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), Utilities.PlainDate(first), Utilities.PlainDate(last));
    }
}
