using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>One Socket.IO packet as it stands on the wire: a kind, a namespace, the number of the answer it asks for or gives, and JSON.</summary>
internal readonly record struct SocketPacket(SocketPacket.Kinds Kind, string Namespace, long? AnswerId, JsonNode? Body)
{
    internal enum Kinds
    {
        Connect,
        Disconnect,
        Event,
        Answer,
        Refused,
    }

    private static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>Reads "0/events/chat,12[...]"; null when the text is no packet, or one with binary attachments.</summary>
    public static SocketPacket? Read(ReadOnlySpan<char> text)
    {
        if (text.IsEmpty || text[0] is < '0' or > '4')
            return null;
        var kind = (Kinds)(text[0] - '0');
        text = text[1..];

        var name = "/";
        if (text.StartsWith("/"))
        {
            var end = text.IndexOf(',');
            name = (end < 0 ? text : text[..end]).ToString();
            text = end < 0 ? [] : text[(end + 1)..];
        }

        var digits = text.IndexOfAnyExceptInRange('0', '9');
        var number = digits < 0 ? text : text[..digits];
        long? answerId = null;
        if (!number.IsEmpty)
        {
            if (!long.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var id))
                return null;
            answerId = id;
            text = text[number.Length..];
        }

        try
        {
            return new SocketPacket(kind, name, answerId, text.IsEmpty ? null : JsonNode.Parse(text.ToString()));
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)Kind}{(Namespace == "/" ? "" : Namespace + ",")}{AnswerId}{Body?.ToJsonString(Plain)}");
}
