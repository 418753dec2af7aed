using System.Collections;
using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>The small tools that every part of the game uses.</summary>
public static partial class Utilities
{
    /// <summary>
    /// How everything is read: nulls and missing keys leave what the record's constructor made, a sent list or object replaces it
    /// whole, lists have no empty places, and a faulty member is logged and skipped.
    /// </summary>
    public static readonly JsonSerializerSettings ApiSerializerSetting = new()
    {
        NullValueHandling = NullValueHandling.Ignore,
        MissingMemberHandling = MissingMemberHandling.Ignore,
        ObjectCreationHandling = ObjectCreationHandling.Replace,
        DateParseHandling = DateParseHandling.None,
        ContractResolver = new WithoutGaps(),
        Converters = { new CustomIntConverter() },
        Error = static (_, args) =>
        {
            // the rest of the message quotes what was read, which may be a token
            Log.Error("ApiSerializerSetting", $"{args.ErrorContext.Error.GetType().Name} at '{args.ErrorContext.Path}'");
            args.ErrorContext.Handled = true;
        },
    };

    private static readonly JsonSerializer apiSerializer = JsonSerializer.Create(ApiSerializerSetting);

    /// <summary>Reads a record. A text that is no JSON, or something else than a <typeparamref name="T"/>, gives null.</summary>
    public static T? DeserializeObject<T>(string? text)
    {
        if (text is null)
            return default;
        using var reader = new SteadyReader(text);
        var record = apiSerializer.Deserialize<T>(reader);

        // with its errors skipped, a text that breaks off would look like a short record
        return reader.IsAtEnd() ? record : default;
    }

    public static string SerializeObject(object? record) => JsonConvert.SerializeObject(record);

    /// <summary>A record as text for a log line, or nothing as long as such lines aren't printed.</summary>
    public static string LogJson(object? record) => Log.level >= LogLevel.Info ? SerializeObject(record) : "";

    private sealed class WithoutGaps : DefaultContractResolver
    {
        protected override JsonArrayContract CreateArrayContract(Type objectType)
        {
            var contract = base.CreateArrayContract(objectType);
            contract.OnDeserializedCallbacks.Add(static (items, _) =>
            {
                for (var place = (items as IList)?.Count - 1; place >= 0; place--)
                    if (((IList)items)[place.Value] is null)
                        ((IList)items).RemoveAt(place.Value);
            });
            return contract;
        }
    }

    /// <summary>Reads whole numbers from whatever the service sent: numbers, texts, yes and no.</summary>
    private sealed class CustomIntConverter : JsonConverter<int>
    {
        public override int ReadJson(JsonReader reader, Type objectType, int existingValue, bool hasExistingValue, JsonSerializer serializer) => reader.Value switch
        {
            long number => checked((int)number),
            null => throw new JsonSerializationException($"Unexpected {reader.TokenType} in place of a number. Path '{reader.Path}'."),
            var other => Convert.ToInt32(other, CultureInfo.InvariantCulture),
        };

        public override void WriteJson(JsonWriter writer, int value, JsonSerializer serializer) =>
            writer.WriteValue(value.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>Reads a whole token before it looks whether that is what was expected. The usual reader stops in the middle of an object where a text should be, and loses all that follows.</summary>
    private sealed class SteadyReader(string text) : JsonReader
    {
        private readonly JsonTextReader inner = new(new StringReader(text)) { DateParseHandling = DateParseHandling.None };

        public override bool Read()
        {
            if (!inner.Read())
            {
                SetToken(JsonToken.None);
                return false;
            }

            SetToken(inner.TokenType, inner.Value);
            return true;
        }

        /// <summary>Whether everything was closed and nothing follows.</summary>
        public bool IsAtEnd()
        {
            try
            {
                return inner.Depth == 0 && !inner.Read();
            }
            catch (JsonReaderException)
            {
                return false;
            }
        }
    }
}
