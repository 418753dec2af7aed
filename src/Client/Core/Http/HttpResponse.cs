using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How a request ended on the way, whatever the answer says.</summary>
public enum ResponseResult
{
    InProgress,
    Success,
    ConnectionError,
    ProtocolError,
    DataProcessingError,
}

/// <summary>The outcome of one call. A failure is told in <see cref="error"/>, never thrown.</summary>
public sealed class HttpResponse<T>
{
    public ResponseResult responseResult;

    /// <summary>The HTTP status; 0 when there was no answer.</summary>
    public long responseCode;

    /// <summary>The answer, if it could be read.</summary>
    public T? result;

    /// <summary>Empty after a success; else a status, or the key of a text for the player.</summary>
    public string error = "";

    public string requestId = "";

    /// <summary>The <see cref="PlayfabApiCode"/> in decimal.</summary>
    public string requestApi = "";

    public bool HasError => error != "";

    /// <summary>Whether the status has a dialog of its own.</summary>
    public bool HasSpecialError => responseCode is HttpSpecialCode.BANNED or HttpSpecialCode.CONFLICTED
        or HttpSpecialCode.FORCE_UPDATE or HttpSpecialCode.RATE_LIMIT_REACHED or HttpSpecialCode.MAINTAINING;
}

/// <summary>The envelope around every answer of the game service.</summary>
public sealed class ServerResponseData<T>
{
    /// <summary>Values for the placeholders of the error's text.</summary>
    [JsonProperty("dict_error_localize")] public Dictionary<string, string>? dictLocalizedError;

    /// <summary>200, or the call was refused.</summary>
    [JsonProperty("status")] public int status;

    [JsonProperty("data")] public T? data;

    /// <summary>Why it was refused, as a rule the key of a text.</summary>
    [JsonProperty("message")] public string? message;

    /// <summary>What the call has changed of the player's possessions; nothing for most calls.</summary>
    public PossessionNews? possessions;
}

/// <summary>Gets a call that failed.</summary>
public delegate void OnRequestError<T>(HttpResponse<ServerResponseData<T>> response);

/// <summary>Statuses that mean something of their own to the player.</summary>
public static class HttpSpecialCode
{
    public const int SUCCESS = 200;
    public const int UNAUTHORIZED = 401;
    public const int MAINTAINING = 503;
    public const int RATE_LIMIT_REACHED = 429;
    public const int CONFLICTED = 409;
    public const int FORCE_UPDATE = 426;
    public const int BANNED = 406;
    public const int ACCOUNT_MARKED_FOR_DELETION = 403;
    public const int NO_INTERNET = -999;
}

/// <summary>Refusals that have a dialog of their own.</summary>
public static class HttpSpecialErrorString
{
    public const string BANNED = "ACCOUNT_BANNED";
    public const string ACCOUNT_MARKED_FOR_DELETION = "ACCOUNT_MARKED_FOR_DELETION";
}
