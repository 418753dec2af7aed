/*
 * Wraps each address the pattern finds in link and colour tags, its own text as the target, even
 * without a scheme; a search beyond 100 milliseconds returns the text as it came.
 */
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Makes the addresses in the makers' texts into links.</summary>
internal static partial class NewsText
{
    public static string WithLinks(string text, string colour = "#2F79C4")
    {
        try
        {
            return Address().Replace(text, found => $"<link=\"{found.Value}\"><color={colour}>{found.Value}</color></link>");
        }
        catch (RegexMatchTimeoutException)
        {
            return text;
        }
    }

    [GeneratedRegex(@"((https?|ftp)://)?([wW]{3}\.)?(\w+\.)+[a-zA-Z]{2,}(/\S*)?", RegexOptions.None, matchTimeoutMilliseconds: 100)]
    private static partial Regex Address();
}
