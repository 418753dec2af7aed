using SkiaSharp;
using Topten.RichTextKit;

namespace Duskhollow.Engine;

/// <summary>Finds the typefaces of the game; other scripts fall back to those of the system.</summary>
internal sealed class Fonts : FontMapper
{
    private readonly Dictionary<(int, bool), SKTypeface> faces = [];

    public static Fonts Instance { get; } = new();

    private static string Folder => Path.Combine(AppContext.BaseDirectory, "fonts");

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants)
    {
        var key = (style.FontWeight, style.FontItalic);
        if (faces.TryGetValue(key, out var face))
            return face;
        var weight = style.FontWeight switch { >= 850 => "Black", >= 750 => "ExtraBold", >= 650 => "Bold", >= 550 => "SemiBold", >= 450 => "Medium", >= 350 => "Regular", _ => "Light" };
        var name = (weight, style.FontItalic) switch { ("Regular", true) => "Italic", (_, true) => weight + "Italic", _ => weight };
        return faces[key] = SKTypeface.FromFile(Path.Combine(Folder, $"Roboto-{name}.ttf")) ?? SKTypeface.Default;
    }
}
