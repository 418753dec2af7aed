using System.Globalization;

namespace Duskhollow.Engine;

/// <summary>A length in units, in a share of something larger, or both: "24", "50%", "50%+20".</summary>
public readonly record struct Length(float Units, float Share = 0)
{
    /// <summary>The length when the larger thing is so long.</summary>
    public float Of(float whole) => Share == 0 ? Units : Units + Share * (float.IsFinite(whole) && whole < Box.Endless ? whole : 0);

    /// <summary>Reads a length; false when the text isn't one.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Length length)
    {
        length = default;
        var percent = text.IndexOf('%');
        if (percent < 0)
            return Number(text, out var units) && (length = new Length(units)) is var _;
        if (!Number(text[..percent], out var share))
            return false;
        var rest = text[(percent + 1)..];
        var more = 0f;
        if (rest.Length > 0 && !Number(rest, out more))
            return false;
        length = new Length(more, share / 100);
        return true;
    }

    internal static bool Number(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
}

/// <summary>Four numbers for the four sides, written as "all", "down across" or "top right bottom left".</summary>
public readonly record struct Sides(float Top, float Right, float Bottom, float Left)
{
    public float Across => Left + Right;

    public float Down => Top + Bottom;
}
