using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Patterns that come from settings.</summary>
public static class RegexFileManager
{
    private const string tag = "RegexFileManagerTag";

    // patterns from afar run over every chat line, so none may take long
    private static readonly TimeSpan patience = TimeSpan.FromMilliseconds(100);

    /// <summary>Reads the abbreviations of each country.</summary>
    public static void LoadLocalRegexFile()
    {
    }

    /// <summary>Reads "/pattern/options". A text of another form is the pattern itself; one that is no pattern at all never matches.</summary>
    public static Regex CreateRegexFromPattern(string text)
    {
        try
        {
            var parts = text.Split('/');
            var options = (parts[2].Contains('i') ? RegexOptions.IgnoreCase : 0) | (parts[2].Contains('m') ? RegexOptions.Multiline : 0);
            return new Regex(parts[1], options, patience);
        }
        catch (Exception error) when (error is ArgumentException or IndexOutOfRangeException)
        {
            Log.Error(tag, $"CreateRegexFromPattern error with msg={error.Message} for pattern={text}");
        }

        try
        {
            return new Regex(text, RegexOptions.None, patience);
        }
        catch (ArgumentException)
        {
            return new Regex("(?!)");
        }
    }
}
