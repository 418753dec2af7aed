using System.Globalization;

namespace Duskhollow;

/// <summary>How the game writes numbers and dates.</summary>
public static class Writing
{
    private static readonly string[] languages = ["en", "vi", "th"];

    private static readonly CultureInfo machine = CultureInfo.DefaultThreadCurrentCulture ?? CultureInfo.CurrentCulture;

    /// <summary>Writes as the language does that the game speaks now.</summary>
    public static void Follow(string language) =>
        CultureInfo.DefaultThreadCurrentCulture = On(machine.TwoLetterISOLanguageName == language ? machine : CultureInfo.GetCultureInfo(language == "en" ? "en-GB" : language));

    /// <summary>
    /// As on the machine, if the game speaks its language, and else as in English. Days and signs are always those that the village
    /// knows, too: a machine may count the years of Buddha, or have a minus of its own.
    /// </summary>
    public static CultureInfo On(CultureInfo machine)
    {
        var culture = (CultureInfo)(languages.Contains(machine.TwoLetterISOLanguageName) ? machine : CultureInfo.GetCultureInfo("en-GB")).Clone();
        culture.DateTimeFormat.Calendar = new GregorianCalendar();
        culture.NumberFormat.NegativeSign = "-";
        return culture;
    }
}
