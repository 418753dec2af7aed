using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How the sockets answer.</summary>
public sealed class SocketAckResponse<T>
{
    public const int Success = 200;

    /// <summary>Values for the gaps of the error's text.</summary>
    [JsonProperty("dict_error_localize")] public Dictionary<string, string>? dictErrorLocalize { get; set; }

    public int status { get; set; }

    /// <summary>Key of the error's text.</summary>
    public string msg { get; set; } = "";

    public T? data { get; set; }
}

/// <summary>Asks something over a socket, and tells the player when it is refused.</summary>
public sealed class SocketEmitAckManager : Component
{
    private const string TAG = "SocketEmitAckManagerTag";

    // refusals that say all there is to say
    private static readonly string[] plain =
    [
        "BANNED_FROM_GLOBAL_CHAT", "ONLY_FRIENDS_CHAT", "PLAYER_NOT_IN_CLAN", "CHARACTER_LIMIT",
        "NOT_ENOUGH_PLAYER", "pwf_player_not_ready", "ROOM_FULL", "ONLY_ROOM_OWNER_CAN_INVITE_BACK", "rate_limit_reached",
    ];

    /// <param name="ownWords">The refusal of which the caller tells the player itself.</param>
    public async Task<SocketAckResponse<T>> EmitAckWithSocketResponse<T>(SocketIOService socket, string eventName, Dictionary<string, object?> data, string ownWords = "")
    {
        var reply = await socket.EmitAck<SocketAckResponse<T>>(eventName, data) ?? new SocketAckResponse<T> { msg = "UNKNOWN_ERROR" };
        if (ownWords == "" || reply.msg != ownWords)
            TellRefusal(reply);
        return reply;
    }

    /// <summary>Tells the player why something was refused, if it was.</summary>
    public static void TellRefusal<T>(SocketAckResponse<T> reply)
    {
        if (reply.status == SocketAckResponse<T>.Success)
            return;
        var message = Utilities.GetLocalize(reply.msg);
        if (reply.dictErrorLocalize is { Count: > 0 } values)
            message = Utilities.GetLocalizeWithParam(message, values);
        if (!plain.Contains(reply.msg))
            message = Utilities.GetLocalize("UNKNOWN_ERROR") + "\n" + message;
        Log.Error(TAG, message);
        Popups.ShowPopupGenericError(message);
    }
}
