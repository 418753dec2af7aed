/*
 * Turns short texts into paints, borders, lips, shadows and outlines, with colours given as hex or
 * by names registered through Name. Border, Lip, Shadow and Outline take their numbers off and
 * leave the colour part to Paint or Color. Paint keeps its results by text, and Read and Stop do
 * the parsing, word by word. Texts that can't be read mostly give null; Fault tells the reason for
 * a paint.
 */
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Reads paints, borders and their kin as they stand in style sheet and templates. Each text is read once.</summary>
public sealed partial class PaintBox
{
    private readonly Dictionary<string, SKColor> colors = [];
    /// <summary>
    /// Null is kept too, so a text that can't be read is parsed only once until the colours change.
    /// </summary>
    private readonly Dictionary<string, Paint?> paints = [];
    /// <summary>
    /// What "-" shifts go towards, in place of black.
    /// </summary>
    private static readonly SKColor dark = new(0x1A, 0x10, 0x33);

    public IReadOnlyDictionary<string, SKColor> Colors => colors;

    public void Name(string name, SKColor color)
    {
        colors[name] = color;
        // Kept paints may hold the old colour, or null from when the name was unknown.
        paints.Clear();
    }

    /// <summary>"#RRGGBB" or "#RRGGBBAA".</summary>
    public static bool TryHex(ReadOnlySpan<char> text, out SKColor color)
    {
        color = default;
        if (text.Length is not (7 or 9) || text[0] != '#' || !uint.TryParse(text[1..], System.Globalization.NumberStyles.AllowHexSpecifier, null, out var bits))
            return false;
        // Without opacity the colour is made full: "#1A1033" becomes 1A1033FF, so both forms are
        // taken apart alike below.
        if (text.Length == 7)
            bits = bits << 8 | 0xFF;
        color = new SKColor((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;
    }

    /// <summary>One colour, such as "Gold+20/60"; null when there is none.</summary>
    public SKColor? Color(string? text) => Paint(text)?.Color;

    /// <summary>A paint; null for none and for what can't be read.</summary>
    public Paint? Paint(string? text)
    {
        if (string.IsNullOrEmpty(text) || text == "none")
            return null;
        if (!paints.TryGetValue(text, out var paint))
            paints[text] = paint = Read(text, out _);
        return paint;
    }

    /// <summary>What is wrong with a paint, or null.</summary>
    public string? Fault(string text)
    {
        // Reads past the kept paints, which hold no reasons. An empty text is a fault here, though
        // Paint simply gives null for it.
        Read(text, out var fault);
        return fault;
    }

    /// <summary>"3 Gold/40", "3 dash Gold": width, perhaps dashes, paint.</summary>
    public Border? Border(string? text)
    {
        if (!Cut(text, out var width, out var rest) || width <= 0)
            return null;
        var dashed = rest.StartsWith("dash ", StringComparison.Ordinal);
        // A border without a readable paint is no border; a bare width such as "3" therefore gives
        // null.
        return Paint(dashed ? rest[5..] : rest) is { } paint ? new Border(width, dashed, paint) : null;
    }

    /// <summary>"10 #1A1238": height and paint.</summary>
    public Lip? Lip(string? text) => Cut(text, out var height, out var rest) && height > 0 ? new Lip(height, Paint(rest == "" ? "Outline" : rest)) : null;

    /// <summary>"14 8 55 Shadow": way down, blur, strength in per cent, colour.</summary>
    public Shadow? Shadow(string? text)
    {
        if (string.IsNullOrEmpty(text) || text == "none")
            return null;
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length < 3 || !Length.Number(parts[0], out var drop) || !Length.Number(parts[1], out var blur) || !Length.Number(parts[2], out var strength))
            return null;
        var color = Color(parts.Length > 3 ? parts[3] : "Shadow") ?? SKColors.Black;
        // The strength replaces the colour's own opacity: 55 gives 255 * 55 / 100 = 140.25, cut to
        // 140.
        return new Shadow(drop, blur, color.WithAlpha((byte)(255 * Math.Clamp(strength, 0, 100) / 100)));
    }

    /// <summary>"8 Outline/60 3": width, colour, shift down.</summary>
    public TextOutline? Outline(string? text)
    {
        if (string.IsNullOrEmpty(text) || text == "none")
            return null;
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (parts.Length < 2 || !Length.Number(parts[0], out var width) || Color(parts[1]) is not { } color)
            return null;
        return new TextOutline(width, color, parts.Length > 2 && Length.Number(parts[2], out var shift) ? shift : 0);
    }

    /// <summary>
    /// Splits at the first blank: "3 dash Gold" gives 3 and "dash Gold", "10" gives 10 and an empty
    /// rest.
    /// </summary>
    private static bool Cut(string? text, out float number, out string rest)
    {
        number = 0;
        rest = "";
        if (string.IsNullOrEmpty(text) || text == "none")
            return false;
        var blank = text.IndexOf(' ');
        rest = blank < 0 ? "" : text[(blank + 1)..];
        return Length.Number(blank < 0 ? text : text.AsSpan(0, blank), out number);
    }

    private Paint? Read(string text, out string? fault)
    {
        fault = null;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var way = words.Length == 0 ? PaintWay.Down : words[0] switch { "right" => PaintWay.Right, "round" => PaintWay.Round, "glow" => PaintWay.Glow, _ => PaintWay.Down };
        // The word for the way is optional and isn't a colour. "right" alone leaves no colour and
        // is a fault.
        var from = words.Length > 0 && words[0] is "right" or "round" or "glow" or "down" ? 1 : 0;
        var count = words.Length - from;
        if (count <= 0)
        {
            fault = "a paint needs a colour";
            return null;
        }

        var stops = new PaintStop[count];
        for (var i = 0; i < count; i++)
        {
            if (!Stop(words[from + i], out var color, out var at))
            {
                fault = $"no colour is called '{words[from + i]}'";
                return null;
            }

            // Colours without a place are spread evenly by their position: three stand at 0, 0.5
            // and 1. A single one stands at 0, which avoids dividing by zero.
            stops[i] = new PaintStop(color, at ?? (count == 1 ? 0 : (float)i / (count - 1)));
        }

        return new Paint(way, stops);
    }

    // Gold+20/60@35: the name, lighter or darker by per cent, opacity, place
    private bool Stop(string text, out SKColor color, out float? at)
    {
        color = SKColors.Transparent;
        at = null;
        var match = ColorPattern().Match(text);
        if (!match.Success)
            return false;
        // Read before the name, because "none" returns early and may still have a place, as in
        // "none@35" at 0.35.
        if (match.Groups["at"].Success)
            at = Number("at") / 100;
        var name = match.Groups["name"].Value;
        if (name == "none")
            return true;
        if (!TryHex(name, out color) && !colors.TryGetValue(name, out color))
            return false;
        // Shifts work one after the other, each on the result of the one before: "#000000+20" goes
        // a fifth of the way to white, which is 51 in each channel.
        foreach (Capture shift in match.Groups["shift"].Captures)
        {
            Length.Number(shift.Value, out var way);
            color = Mix(color, way > 0 ? SKColors.White : dark, Math.Abs(way) / 100);
        }

        if (match.Groups["alpha"].Success)
            color = color.WithAlpha((byte)MathF.Round(color.Alpha * Math.Clamp(Number("alpha") / 100, 0, 1)));
        return true;

        float Number(string group) => Length.Number(match.Groups[group].ValueSpan, out var number) ? number : 0;
    }

    /// <summary>
    /// Moves each channel by the share from a to b and cuts off fractions. The opacity stays that
    /// of a.
    /// </summary>
    private static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share), a.Alpha);

    /// <summary>
    /// The order is fixed: name, shifts, opacity, place. "Gold@35/60" doesn't match. A name is made
    /// of word characters, so a colour registered with a hyphen can't be found through a paint.
    /// </summary>
    [GeneratedRegex(@"^(?<name>#[0-9A-Fa-f]+|\w+)(?<shift>[+-][\d.]+)*(/(?<alpha>[\d.]+))?(@(?<at>-?[\d.]+))?$")]
    private static partial Regex ColorPattern();
}
