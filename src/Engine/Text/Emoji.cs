using System.Globalization;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Emoji that the game has a picture of its own for: those that are called by the number of the character, such as "u+1f602".</summary>
public static class Emoji
{
    private const char Joiner = '\u200D';
    private const char Pictured = '\uFE0F';

    /// <summary>Puts the digit before it on a key.</summary>
    internal const char Key = '\u20E3';

    /// <summary>Whether a character shows as a picture: one of the game, or one of the machine's emoji font.</summary>
    public static bool Has(int character) => SpriteOf(character) is not null || Fonts.Instance.HasEmoji(character);

    /// <summary>Whether a character can at least be written with some font of letters.</summary>
    public static bool IsWritten(int character) =>
        Fonts.Instance.MatchCharacter("", (int)SKFontStyleWeight.Normal, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright, null, character) is not null;

    /// <summary>The game's own picture for a character, or null.</summary>
    public static string? SpriteOf(int character) =>
        character < 0x203C ? null : Content.Current.Sprites.EmojiOf(character);

    /// <summary>Whether the digit at a place in a text stands on a key that this machine can draw.</summary>
    internal static bool IsKey(string text, int at) =>
        text[at] is >= '0' and <= '9' or '#' or '*' && string.CompareOrdinal(text, at + 1, $"{Pictured}{Key}", 0, 2) == 0 && Fonts.Instance.HasEmoji(Key);

    /// <summary>Whether a mark says that the character before it is a picture, which is clear between joined ones; there it would keep fonts from joining them.</summary>
    internal static bool IsNeedless(string text, int at) => text[at] == Pictured && at + 1 < text.Length && text[at + 1] == Joiner;

    /// <summary>The picture for the character before a place in a text, which then moves behind everything that belongs to it.</summary>
    internal static string? Sprite(string text, int character, ref int next)
    {
        var start = next - (character > char.MaxValue ? 2 : 1);
        if (SpriteOf(character) is not { } sprite || (start > 0 && text[start - 1] == Joiner))
            return null;
        var end = next;
        if (end < text.Length && text[end] == Pictured)
            end++;
        // joined ones mean something else together, which only a font knows
        if (end < text.Length && text[end] == Joiner)
            return null;
        if (end + 1 < text.Length && CharUnicodeInfo.GetUnicodeCategory(text, end) == UnicodeCategory.ModifierSymbol && char.IsSurrogatePair(text, end))
            end += 2;
        next = end;
        return sprite;
    }
}
