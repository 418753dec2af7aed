/*
 * Decides which characters a name may hold and whether two names look alike. IsSound walks through
 * a name once and stops at the first character that it doesn't allow. AreSame brings both names to
 * a plain Latin form and compares these without regard to case.
 */
using System.Globalization;
using System.Text;

namespace Duskhollow.LocalService;

/// <summary>What the names of players and clans can be made of: what one can see, in the order in which one sees it.</summary>
internal static class NameRule
{
    private const int Joiner = 0x200D;
    /// <summary>
    /// Accents in a row on one character; more would pile up over the neighbouring lines.
    /// </summary>
    private const int MostMarks = 2;

    /// <summary>Cyrillic and Greek letters that look like Latin ones.</summary>
    private const string Doubles = "аеорсухіјѕһԁԛԝӏԍАВЕЅІЈКМНОРСТУХαονρικυΑΒΕΖΗΙΚΜΝΟΡΤΥΧı";
    /// <summary>
    /// Runs parallel to Doubles: the letter at each place replaces the one at the same place there,
    /// so both must keep the same length and order.
    /// </summary>
    private const string Originals = "aeopcyxijshdqwlgABESIJKMHOPCTYXaovpikuABEZHIKMNOPTYXi";

    /// <summary>
    /// An empty name passes, so its length is for the caller to check.
    /// </summary>
    public static bool IsSound(string name)
    {
        var (marks, afterSymbol) = (0, false);
        foreach (var rune in name.EnumerateRunes())
        {
            var kind = Rune.GetUnicodeCategory(rune);
            switch (kind)
            {
                // The guard counts as it tests: a third mark in a row fails it and falls to the
                // default. Marks leave afterSymbol alone, so an emoji with a variation selector
                // can still be joined.
                case UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark or UnicodeCategory.EnclosingMark when ++marks <= MostMarks:
                    continue;
                // joins several emoji to one
                case UnicodeCategory.Format when rune.Value == Joiner && afterSymbol:
                    marks = 0;
                    continue;
                // Any visible character starts the count of marks anew. Skin tones are modifier
                // symbols, so a joiner may follow them too.
                case UnicodeCategory.SpaceSeparator when rune.Value == ' ':
                case UnicodeCategory.UppercaseLetter or UnicodeCategory.LowercaseLetter or UnicodeCategory.TitlecaseLetter
                    or UnicodeCategory.ModifierLetter or UnicodeCategory.OtherLetter:
                case UnicodeCategory.DecimalDigitNumber or UnicodeCategory.LetterNumber or UnicodeCategory.OtherNumber:
                case UnicodeCategory.ConnectorPunctuation or UnicodeCategory.DashPunctuation or UnicodeCategory.OpenPunctuation or UnicodeCategory.ClosePunctuation
                    or UnicodeCategory.InitialQuotePunctuation or UnicodeCategory.FinalQuotePunctuation or UnicodeCategory.OtherPunctuation:
                case UnicodeCategory.MathSymbol or UnicodeCategory.CurrencySymbol or UnicodeCategory.ModifierSymbol or UnicodeCategory.OtherSymbol:
                    (marks, afterSymbol) = (0, kind is UnicodeCategory.OtherSymbol or UnicodeCategory.ModifierSymbol);
                    continue;
                // Control characters, line breaks, other kinds of space and invisible direction
                // signs end here.
                default:
                    return false;
            }
        }

        return true;
    }

    /// <summary>Whether two names look the same to most readers.</summary>
    public static bool AreSame(string one, string other) => Plain(one).Equals(Plain(other), StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Normalizing comes first, since it turns wide letters and wide spaces into ordinary ones,
    /// which the later steps then handle. Spaces at the ends go, and several in a row become one.
    /// </summary>
    private static string Plain(string name) => string.Join(' ', name.Normalize(NormalizationForm.FormKC)
        .Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select(static word => string.Concat(word.Select(Latin))));

    private static char Latin(char letter)
    {
        // Cyrillic "с" stands at 4 in Doubles, and Originals has "c" there. Letters not listed
        // stay as they are.
        var at = Doubles.IndexOf(letter);
        return at < 0 ? letter : Originals[at];
    }
}
