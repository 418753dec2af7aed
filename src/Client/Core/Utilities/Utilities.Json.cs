using System.Globalization;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The small tools that every part of the game uses.</summary>
public static partial class Utilities
{
    /// <summary>How everything is read: nulls and missing keys leave what the record's constructor made, a sent list or object replaces it whole, and a faulty member is logged and skipped.</summary>
    public static readonly JsonSerializerSettings ApiSerializerSetting = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        MissingMemberHandling = MissingMemberHandling.Ignore,
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        DateParseHandling = DateParseHandling.None,
        Converters = { new CustomIntConverter() },
        Error = static (_, args) =>
        {
            Log.Error("ApiSerializerSetting", args.ErrorContext.Error.Message);
            args.ErrorContext.Handled = true;
        },
    };

    /// <summary>Reads a record. What can't be read at all gives null.</summary>
    public static T? DeserializeObject<T>(string? text) => text is null ? default : JsonConvert.DeserializeObject<T>(text, ApiSerializerSetting);

    public static string SerializeObject(object? record) => JsonConvert.SerializeObject(record);

    /// <summary>A record as text for a log line, or nothing as long as such lines aren't printed.</summary>
    public static string LogJson(object? record) => Log.level >= LogLevel.Info ? SerializeObject(record) : "";

    /// <summary>Reads whole numbers from whatever the service sent: numbers, texts, yes and no.</summary>
    private sealed class CustomIntConverter : JsonConverter<int>
    {
        public override int ReadJson(JsonReader reader, Type objectType, int existingValue, bool hasExistingValue, JsonSerializer serializer) =>
            Convert.ToInt32(reader.Value, CultureInfo.InvariantCulture);

        public override void WriteJson(JsonWriter writer, int value, JsonSerializer serializer) =>
            writer.WriteValue(value.ToString(CultureInfo.InvariantCulture));
    }
}
