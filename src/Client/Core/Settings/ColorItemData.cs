using Newtonsoft.Json;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A colour that the service can change.</summary>
public sealed class ColorItemData
{
    private SKColor? _colorValue;

    [JsonConstructor]
    public ColorItemData()
    {
    }

    public ColorItemData(string hex, float alpha = 1)
    {
        colorHex = hex;
        colorAlpha = alpha;
    }

    public string? colorHex { get; set; }

    /// <summary>From 0 to 1; it holds whatever the text says.</summary>
    public float colorAlpha { get; set; } = 1;

    /// <summary>The colour; white when the text is none.</summary>
    [JsonIgnore]
    public SKColor colorValue
    {
        get
        {
            if (_colorValue is { } known)
                return known;
            if (!Markup.TryColor(colorHex ?? "", out var colour) && !SKColor.TryParse(colorHex, out colour))
            {
                Log.Error(nameof(ColorItemData), $"Can not convert hex={colorHex} to color");
                colour = SKColors.White;
            }

            _colorValue = colour.WithAlpha((byte)MathF.Round(Math.Clamp(colorAlpha, 0, 1) * 255));
            return _colorValue.Value;
        }
    }
}
