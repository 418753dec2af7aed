/*
 * Turns the JSON of effects into engine values through one shared set of serializer options. Each
 * short form has a small function that picks its parts from a parsed element by place, and one
 * generic converter wraps these functions for the serializer. Wrong input ends as a JsonException.
 * Nothing is ever written back.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>How the values of effects are written: mostly short lists of numbers.</summary>
internal static class EffectWords
{
    /// <summary>
    /// Names that no property matches are refused, so a misspelt word fails instead of being passed
    /// over. A lone string also counts as a list of one.
    /// </summary>
    public static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters =
        {
            new Written<SKPoint>(static value => new SKPoint(value[0].GetSingle(), value[1].GetSingle())),
            new Written<SKSize>(static value => new SKSize(value[0].GetSingle(), value[1].GetSingle())),
            new Written<SKRect>(static value => SKRect.Create(value[0].GetSingle(), value[1].GetSingle(), value[2].GetSingle(), value[3].GetSingle())),
            new Written<EffectRange>(static value => new EffectRange(value[0].GetSingle(), value[1].GetSingle())),
            new Written<EffectEvent>(static value => new EffectEvent(value[0].GetSingle(), value[1].GetString()!)),
            new Written<EffectTrack>(Track),
            new Written<SKColor>(static value => PaintBox.TryHex(value.GetString(), out var color) ? color : throw new JsonException($"'{value}' is no colour")),
            new Written<string[]>(static value => value.ValueKind == JsonValueKind.Array ? [.. value.EnumerateArray().Select(static one => one.GetString()!)] : [value.GetString()!]),
            new JsonStringEnumConverter(),
        },
    };

    /// <summary>
    /// Splits [[0, 0], [0.5, 1, "linear"]] into times 0 and 0.5, values 0 and 1, eases null and
    /// Linear. Keys keep their written order, which must be rising, as EffectTrack.At walks forward
    /// through the times.
    /// </summary>
    private static EffectTrack Track(JsonElement value)
    {
        var count = value.GetArrayLength();
        var (times, values, eases) = (new float[count], new float[count], new Ease?[count]);
        for (var i = 0; i < count; i++)
        {
            var key = value[i];
            (times[i], values[i]) = (key[0].GetSingle(), key[1].GetSingle());
            // The ease belongs to the way that leads to this key; without one, null lets At take
            // the usual ease.
            if (key.GetArrayLength() > 2)
                eases[i] = Enum.TryParse<Ease>(key[2].GetString(), true, out var ease) ? ease : throw new JsonException($"no ease is called '{key[2]}'");
        }

        return new EffectTrack(times, values, eases);
    }

    private sealed class Written<T>(Func<JsonElement, T> read) : JsonConverter<T>
    {
        public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            // The document lives only until Read returns, so a read function must hand back
            // finished values, not elements.
            using var value = JsonDocument.ParseValue(ref reader);
            try
            {
                return read(value.RootElement);
            }
            catch (Exception error) when (error is InvalidOperationException or FormatException or IndexOutOfRangeException)
            {
                // A wrong kind, an unfit number or too short a list ends here; a JsonException
                // from the read function passes unchanged.
                throw new JsonException($"'{value.RootElement}' can't be read", error);
            }
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options) => throw new NotSupportedException("effects are only read");
    }
}
