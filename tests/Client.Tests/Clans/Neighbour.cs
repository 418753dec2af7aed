/*
 * Plays a second player against an HTTP service. The constructor logs in under the given name,
 * then swaps the login token for the one the profile update returns, so the order of its two calls
 * matters. Ask posts a JSON body with the current token and hands back the data of the answer, and
 * Clan goes through it. Calls block the caller until the answer has been read.
 */
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.Client.Tests.Clans;

/// <summary>Another player of the same village, whose game is elsewhere.</summary>
internal sealed class Neighbour
{
    private static readonly HttpClient Http = new();

    private readonly string address;
    private readonly string device;
    private string token = "";

    public Neighbour(string address, string name)
    {
        (this.address, device) = (address, name);
        var login = Ask("p/ex/Client/LoginWithCustomID", new { CustomId = name, CreateAccount = true });
        (token, Id) = (login["VlmToken"]!.GetValue<string>(), login["PlayFabId"]!.GetValue<string>());
        token = Ask("p/ex/Client/UpdateNewPlayerInfo", new { DisplayName = name, Gender = "Female" })["new_access_token"]!.GetValue<string>();
    }

    public string Id { get; }

    /// <summary>A call that must succeed.</summary>
    public JsonNode Ask(string path, object body) => Task.Run(async () =>
    {
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{address}/{path}") { Content = new StringContent(JsonSerializer.Serialize(body), Encoding.UTF8, "application/json") };
        request.Headers.TryAddWithoutValidation("Authorization", token);
        request.Headers.Add("x-vlm-deviceid", device);
        using var response = await Http.SendAsync(request);
        var answer = JsonNode.Parse(await response.Content.ReadAsStringAsync())!;
        // The status is read from the JSON body, not from the HTTP code. A failure reaches the
        // caller inside an AggregateException, because the task is awaited through Result.
        Assert.True(answer["status"]!.GetValue<int>() == 200, $"{path}: {answer["message"]}");
        // An answer without data becomes an empty object, so callers can look up members without a
        // null check first.
        return answer["data"] ?? new JsonObject();
    }).Result;

    /// <summary>Does something in a clan.</summary>
    public JsonNode Clan(string call, object body) => Ask("v1/api/pf/clan/" + call, body);
}
