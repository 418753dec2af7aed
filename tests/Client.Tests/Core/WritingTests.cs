/*
 * Checks that numbers and dates come out in an agreed form, whatever culture the machine has and
 * whichever language the game uses. One theory hands a machine's culture to Writing.On, then
 * formats and parses with what comes back. The other calls Writing.Follow and reads the effect
 * from the default culture for threads, which is shared by the whole process, so it is noted first
 * and put back afterwards.
 */
using System.Globalization;

namespace Duskhollow.Client.Tests.Core;

public sealed class WritingTests
{
    /// <summary>Machines with other calendars, digits and signs write what the village and the other players can read.</summary>
    [Theory]
    [InlineData("en-US", "-5 2026-12-22 12/22/2026 12,345")]
    [InlineData("vi-VN", "-5 2026-12-22 22/12/2026 12.345")]
    [InlineData("th-TH", "-5 2026-12-22 22/12/2026 12,345")]
    [InlineData("ar-SA", "-5 2026-12-22 22/12/2026 12,345")]
    [InlineData("fa-IR", "-5 2026-12-22 22/12/2026 12,345")]
    [InlineData("sv-SE", "-5 2026-12-22 22/12/2026 12,345")]
    public void Numbers_and_dates_are_the_same_for_all(string machine, string written)
    {
        var writing = Writing.On(CultureInfo.GetCultureInfo(machine));
        var day = new DateTime(2026, 12, 22);
        // The fixed pattern must give the year 2026 even for th-TH, whose own Buddhist calendar
        // would write 2569.
        Assert.Equal(written, string.Create(writing, $"{-5} {day:yyyy-MM-dd} {day:d} {12345:N0}"));
        Assert.Equal(-5, int.Parse("-5", writing));
    }

    [Theory]
    [InlineData("vi", "22/12/2026 12.345")]
    [InlineData("th", "22/12/2026 12,345")]
    [InlineData("en", "12/22/2026 12,345")]
    public void Numbers_and_dates_follow_the_language_of_the_game(string language, string written)
    {
        var before = CultureInfo.DefaultThreadCurrentCulture;
        Writing.Follow(language);
        Assert.Equal(written, string.Create(CultureInfo.DefaultThreadCurrentCulture, $"{new DateTime(2026, 12, 22):d} {12345:N0}"));
        CultureInfo.DefaultThreadCurrentCulture = before;
    }
}
