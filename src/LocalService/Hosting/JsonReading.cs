using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Reads what clients send: a missing member, or one of another kind, counts as empty.</summary>
public static class JsonReading
{
    public static string Text(this JsonObject data, string key) =>
        data[key] is JsonValue value && value.TryGetValue<string>(out var text) ? text : "";

    public static int Number(this JsonObject data, string key) =>
        data[key] is JsonValue value && value.TryGetValue<int>(out var number) ? number : 0;

    /// <summary>Whether all texts and keys in it can be read, and have so many letters at most. Half a letter is none.</summary>
    public static bool IsReadable(this JsonNode? data, int letters)
    {
        try
        {
            return data switch
            {
                JsonObject members => members.All(member => member.Key.Length <= letters && member.Value.IsReadable(letters)),
                JsonArray items => items.All(item => item.IsReadable(letters)),
                JsonValue value => !value.TryGetValue<string>(out var text) || text.Length <= letters,
                _ => true,
            };
        }
        catch (InvalidOperationException)
        {
            return false;
        }
    }

    public static bool Flag(this JsonObject data, string key) =>
        data[key] is JsonValue value && value.TryGetValue<bool>(out var flag) && flag;

    /// <summary>One page of a list, the first with number 0. Clients name the number, so it may be anything.</summary>
    public static IEnumerable<T> Page<T>(this IEnumerable<T> all, int number, int size) =>
        all.Skip((int)Math.Min(int.MaxValue, Math.Max(0L, number) * size)).Take(size);
}
