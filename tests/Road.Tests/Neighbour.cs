/*
 * Plays another person through plain HTTP calls and one chat socket, and blocks until an answer is
 * in, so that a test reads as a straight sequence. The constructor has to log in first, because
 * the token from there authorizes the next call, whose own token then serves the later requests
 * and the socket. HTTP calls go through Read, which fails the test on a refusal and hands back the
 * data alone; chat calls go through Emit, which turns an acknowledgement into a return value.
 */
using System.Text;
using System.Text.Json.Nodes;
using SocketIOClient;

namespace Duskhollow.Road.Tests;

/// <summary>Another player, without a window: speaks to the service directly, and nothing breaks their line.</summary>
internal sealed class Neighbour : IDisposable
{
    private readonly HttpClient http = new();
    private readonly SocketIO chats;

    /// <param name="service">Where the service really is.</param>
    public Neighbour(Uri service, string name)
    {
        http.BaseAddress = service;
        http.DefaultRequestHeaders.Add("x-vlm-deviceid", name);
        var login = Post("p/ex/Client/LoginWithCustomID", new JsonObject { ["CustomId"] = name, ["CreateAccount"] = true, ["InfoRequestParameters"] = new JsonObject() });
        Id = login["PlayFabId"]!.GetValue<string>();
        Authorize(login["VlmToken"]!.GetValue<string>());
        // The renewed token replaces that of the login before the socket opens, and stays readable
        // for tests that open further sockets.
        var token = Token = Post("p/ex/Client/UpdateNewPlayerInfo", new JsonObject { ["DisplayName"] = name, ["Gender"] = "Female" })["new_access_token"]!.GetValue<string>();
        Authorize(token);
        chats = new SocketIO(new Uri(service, "/events/chat"), new SocketIOOptions
        {
            EIO = SocketIOClient.Common.EngineIO.V4,
            Transport = SocketIOClient.Common.TransportProtocol.WebSocket,
            ExtraHeaders = new Dictionary<string, string> { ["Authorization"] = token },
        });
        chats.ConnectAsync().Wait();
    }

    public string Id { get; }

    /// <summary>With which the service knows them.</summary>
    public string Token { get; }

    /// <summary>Makes friends with somebody who agrees.</summary>
    public void Ask(string playerId) => Post("v1/api/pf/friend", new JsonObject { ["type"] = "1", ["friend_playfab_id"] = playerId });

    public void Write(string friend, string text, string room = "friend") => Emit("message", new JsonObject
    {
        ["room_type"] = room, ["receiver"] = friend, ["data"] = new JsonObject { ["msg"] = text }, ["req_id"] = Guid.NewGuid().ToString(),
    });

    /// <summary>All that was written with a friend, as the service has kept it, the oldest first.</summary>
    public List<string> History(string friend)
    {
        var all = new List<string>();
        // The number of pages isn't known beforehand, so an empty page ends the loop: two filled
        // pages take three requests.
        for (var page = 0; ; page++)
        {
            var lines = Emit("fetch_chat_message", new JsonObject { ["room_type"] = "friend", ["receiver"] = friend, ["page_index"] = page })["data"]!.AsArray();
            if (lines.Count == 0)
                return all;
            // A later page holds older lines and goes in front: page 0 with c, d and page 1 with
            // a, b give a, b, c, d. A line is JSON within a JSON string, hence the second parse.
            all.InsertRange(0, lines.Select(static line => JsonNode.Parse(line!.GetValue<string>())!["data"]!["msg"]!.GetValue<string>()));
        }
    }

    public void Dispose()
    {
        chats.Dispose();
        http.Dispose();
    }

    private void Authorize(string token)
    {
        // Without the removal the new token would be added beside the old one.
        http.DefaultRequestHeaders.Remove("Authorization");
        http.DefaultRequestHeaders.TryAddWithoutValidation("Authorization", token);
    }

    public JsonNode Get(string path) => Read(http.GetAsync(path));

    public JsonNode Post(string path, JsonObject body)
    {
        using var content = new StringContent(body.ToJsonString(), Encoding.UTF8, "application/json");
        return Read(http.PostAsync(path, content));
    }

    private static JsonNode Read(Task<HttpResponseMessage> call)
    {
        var answer = JsonNode.Parse(call.Result.Content.ReadAsStringAsync().Result)!;
        // Status and message are compared as one text, so that a failed assertion shows what the
        // service said.
        Assert.Equal("200 ", $"{answer["status"]} {answer["message"]}");
        return answer["data"] ?? new JsonObject();
    }

    private JsonNode Emit(string name, JsonObject data)
    {
        var answer = new TaskCompletionSource<JsonNode>();
        chats.EmitAsync(name, [data], message =>
        {
            answer.TrySetResult(JsonNode.Parse(message.RawText)![0]!);
            return Task.CompletedTask;
        }).Wait();
        // Without an acknowledgement within 15 seconds this throws, and the test doesn't hang.
        return answer.Task.WaitAsync(TimeSpan.FromSeconds(15)).Result;
    }
}
