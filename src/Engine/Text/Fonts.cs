using SkiaSharp;
using Topten.RichTextKit;

namespace Duskhollow.Engine;

/// <summary>Finds the typefaces of the game. What they don't have, such as Thai, Arabic, Chinese and emoji, comes from the fonts of the machine.</summary>
internal sealed class Fonts : FontMapper, ICharacterMatcher
{
    /// <summary>The family whose letters are coloured pictures.</summary>
    public const string Pictures = "Emoji";

    private static readonly string[] emojiFamilies = ["Noto Color Emoji", "Apple Color Emoji", "Segoe UI Emoji"];
    private static readonly string[] thaiFamilies = ["Noto Sans Thai", "Leelawadee UI", "Thonburi"];

    private readonly Dictionary<(int Weight, bool Italic), SKTypeface> faces = [];
    private readonly Dictionary<(int Weight, int Script), SKTypeface> fallbacks = [];
    private readonly HashSet<int> missing = [];
    private readonly Dictionary<nint, SKFont> probes = [];
    private readonly SKTypeface? emoji;

    private Fonts()
    {
        FontFallback.CharacterMatcher = this;
        emoji = First(emojiFamilies, SKFontStyle.Normal);
    }

    public static Fonts Instance { get; } = new();

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "fonts");

    /// <summary>Whether it is a font of coloured pictures, which take no colour.</summary>
    public bool IsEmoji(SKTypeface face) => face == emoji;

    /// <summary>Whether the machine has a coloured picture for a character.</summary>
    public bool HasEmoji(int character) => emoji is not null && Has(emoji, character);

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants)
    {
        if (style.FontFamily == Pictures && emoji is not null)
            return emoji;
        var key = (style.FontWeight, style.FontItalic);
        if (faces.TryGetValue(key, out var face))
            return face;
        var weight = style.FontWeight switch { >= 850 => "Black", >= 750 => "ExtraBold", >= 650 => "Bold", >= 550 => "SemiBold", >= 450 => "Medium", >= 350 => "Regular", _ => "Light" };
        var name = (weight, style.FontItalic) switch { ("Regular", true) => "Italic", (_, true) => weight + "Italic", _ => weight };
        return faces[key] = SKTypeface.FromFile(Path.Combine(Folder, $"Roboto-{name}.ttf")) ?? SKTypeface.Default;
    }

    public SKTypeface? MatchCharacter(string familyName, int weight, int width, SKFontStyleSlant slant, string[]? bcp47, int character)
    {
        if (IsPictured(character) && HasEmoji(character))
            return emoji;
        // neighbours nearly always stand in the same font
        var key = (weight, character >> 7);
        if (fallbacks.TryGetValue(key, out var face) && Has(face, character))
            return face;
        if (missing.Contains(character))
            return null;
        // what the system proposes for Thai may have serifs on one machine and none on the next
        var thai = Thai.Is(character) ? First(thaiFamilies, new SKFontStyle(weight, width, slant)) ?? OwnThai(weight) : null;
        if ((thai ?? SKFontManager.Default.MatchCharacter(null, weight, width, slant, null, character)) is { } found)
            return fallbacks[key] = found;
        missing.Add(character);
        return null;
    }

    // many a Linux has none, and the game speaks Thai
    private static SKTypeface? OwnThai(int weight) => SKTypeface.FromFile(Path.Combine(Folder, $"NotoSansThai-{(weight >= 550 ? "Bold" : "Regular")}.ttf"));

    private static SKTypeface? First(string[] families, SKFontStyle style)
    {
        foreach (var family in families)
            if (SKFontManager.Default.MatchFamily(family, style) is { } face && face.FamilyName == family)
                return face;
        return null;
    }

    private static bool IsPictured(int character) => character is >= 0x1F000 or (>= 0x2190 and <= 0x2BFF) or 0x3030 or 0x303D or 0x3297 or 0x3299;

    private bool Has(SKTypeface face, int character)
    {
        if (!probes.TryGetValue(face.Handle, out var probe))
            probes[face.Handle] = probe = new SKFont(face);
        return probe.ContainsGlyph(character);
    }
}
