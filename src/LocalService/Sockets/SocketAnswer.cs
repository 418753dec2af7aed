using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// What an event's sender gets back when he asked for an acknowledgement. Any status but 200 opens a dialog
/// at the player, with <paramref name="Message"/> as the key of its text.
/// </summary>
public sealed record SocketAnswer(int Status, string Message, JsonNode? Data)
{
    /// <summary>Everything went well and there is nothing to tell.</summary>
    public static SocketAnswer Done => Ok(null);

    public static SocketAnswer Ok(JsonNode? data) => new(200, "", data);

    public static SocketAnswer Refuse(string message, JsonNode? data = null) => new(400, message, data);

    internal JsonObject ToJson() => new()
    {
        ["status"] = Status,
        ["msg"] = Message,
        ["data"] = Data ?? new JsonObject(),
        ["dict_error_localize"] = new JsonObject(),
    };
}
