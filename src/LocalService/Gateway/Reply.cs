using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>
/// What a call is answered with. A refusal's <paramref name="Message"/> is the key of the text that the player sees,
/// with <paramref name="Details"/> for its gaps. A status other than 200 travels alone, without a body.
/// </summary>
internal sealed record Reply(JsonNode? Data, string Message = "", JsonObject? Details = null, int HttpStatus = StatusCodes.Status200OK)
{
    /// <summary>It worked, and there is nothing to tell.</summary>
    public static Reply Done { get; } = new((JsonNode?)null);

    /// <summary>Whether what the call changed is to be kept.</summary>
    public bool IsGood => Message.Length == 0 && HttpStatus == StatusCodes.Status200OK;

    public static Reply Refuse(string message, JsonNode? data = null, JsonObject? details = null) => new(data, message, details);

    /// <summary>One of the statuses with a meaning of their own, such as 409 for an account in use elsewhere.</summary>
    public static Reply Status(int status) => new(null, HttpStatus: status);

    public static implicit operator Reply(JsonNode data) => new(data);
}
