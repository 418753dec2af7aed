using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A call that has come in. Whatever it says about its sender doesn't count: who he is stands in <see cref="PlayerId"/>.</summary>
internal sealed class Call(JsonObject body, string playerId, string token, string device, string address)
{
    /// <summary>The signed-in player; empty for the calls that need none.</summary>
    public string PlayerId => playerId;

    /// <summary>The bare token that came along; only for calls that judge it themselves.</summary>
    public string Token => token;

    /// <summary>The id that the player's device calls itself. It lets a guest in, so it's never written down or told.</summary>
    public string Device => device;

    /// <summary>Where the call comes from; empty for this machine's own windows.</summary>
    public string Address => address;

    /// <summary>The keys of the body, the query and the path together.</summary>
    public JsonObject Body => body;

    public string Text(string key) => body.Text(key);

    public bool Flag(string key) => body.Flag(key);

    /// <summary>A whole number; a query has it as text.</summary>
    public int Number(string key) =>
        int.TryParse(body.Text(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : body.Number(key);

    public JsonObject Object(string key) => body[key] as JsonObject ?? [];

    public IEnumerable<string> Texts(string key) => (body[key] as JsonArray ?? []).Select(item => item is JsonValue value && value.TryGetValue<string>(out var text) ? text : "");

    public IEnumerable<JsonObject> Objects(string key) => (body[key] as JsonArray ?? []).OfType<JsonObject>();
}
