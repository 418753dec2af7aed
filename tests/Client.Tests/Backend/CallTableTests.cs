/*
 * Checks the client's API against a tab-separated table embedded in the test assembly. Each row
 * becomes a Call, which finds the API method by its name, converts the row's JSON arguments and
 * invokes it by reflection. A scripted server on this machine records what arrives, and the tests
 * compare that with the row's request, body, token and host, or compare the table with the static
 * fields of Endpoints. The picture upload is a form and has a test of its own. The tests share
 * only the parsed rows, while each makes its own server and backend.
 */
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Duskhollow.Client.Tests;

/// <summary>Sends every call of the table and compares what arrives with <c>calls.tsv</c>.</summary>
public sealed class CallTableTests
{
    /// <summary>
    /// Read while the type is initialised, so one row that can't be parsed fails every test here.
    /// </summary>
    internal static readonly List<Call> calls = Read();

    [Fact]
    public void Every_call_leaves_as_the_service_expects_it()
    {
        using var server = new ScriptedServer();
        using var backend = new TestBackend(server.Address);
        backend.Manager.SetSocketHost(new HostSetting { PWF = server.Address.ToString().TrimEnd('/') });
        // The same word that Call.Token expects of operations that bring no token of their own.
        backend.Admin.playerAccessToken = new PlayfabAccessToken("TOKEN", backend.Manager);
        backend.Begin();
        // With room for no call in a batch, only the rows marked "at once" may leave.
        backend.Technical.maxApiCallPerBatch = 0;

        var answers = calls.ConvertAll(call => call.Send(backend.Api));
        var atOnce = calls.FindAll(call => call.Is("at once"));
        backend.Until(() => server.Received.Count >= atOnce.Count);
        // Gives a call that should have been held back the time to show up; without these frames
        // the comparison could pass too early.
        for (var i = 0; i < 50; i++)
            backend.Frame();
        // Sorted on both sides, as the order of arrival doesn't matter, but a request sent twice
        // would still show.
        Assert.Equal(atOnce.Select(call => call.Request).Order(), server.Received.Select(request => request.Call).Order());

        // Makes room for the calls held back so far, so that all answers can come.
        backend.Technical.maxApiCallPerBatch = 1000;
        backend.Until(() => answers.TrueForAll(answer => answer.IsCompleted));
        // Rows may share a request and differ in their body, so both form the key. A missing key
        // gives an empty group, not an exception.
        var arrived = server.Received.ToLookup(request => (request.Call, request.Text));
        Assert.All(calls, call =>
        {
            var request = arrived[(call.Request, call.Body)].FirstOrDefault();
            Assert.True(request is not null, "didn't arrive: " + string.Join('\n', server.Received.Where(other => other.Call == call.Request).Select(other => other.Text)));
            // Rows marked "key" carry a function key in place of the player's token, never both.
            Assert.Equal(call.Is("key") ? null : call.Token, request["Authorization"]);
            Assert.Equal(call.Is("key"), request["x-functions-key"] is not null);
            Assert.Equal(call.Body == "" ? null : "application/json", request["Content-Type"]);
            Assert.Equal(call.Host == "rooms" ? null : TestBackend.Gateway, request["x-vlm-server-target"]);
            Assert.Equal(Platform.Current.Device.Id, request["x-vlm-deviceid"]);
            Assert.Equal("android", request["x-vlm-platform"]);
            Assert.Equal(DeviceInfo.DeviceName, request["x-vlm-model"]);
            Assert.Equal(DeviceInfo.Version, request["x-vlm-version"]);
            Assert.Equal(DeviceInfo.BundleId, request["x-vlm-app"]);
        });
        // Every row was found above, so equal counts rule out surplus requests, and the next line
        // rules out a call id used twice.
        Assert.Equal(calls.Count, server.Received.Count);
        Assert.Equal(calls.Count, server.Received.Select(request => request["x-vlm-call-id"]).Distinct().Count());
        Assert.Empty(backend.Popups.Shown);
    }

    [Fact]
    public void Every_row_of_the_table_has_its_line_in_the_file()
    {
        var rows = typeof(Endpoints).GetFields(BindingFlags.Public | BindingFlags.Static).ToDictionary(field => field.Name, field => (Endpoint)field.GetValue(null)!);
        // A new endpoint needs this number raised and a line in the table.
        Assert.Equal(180, rows.Count);
        // An operation may have several lines with different arguments, hence Distinct. The upload
        // is added by hand because its test stands below.
        Assert.Equal(rows.Keys.Order(), calls.Select(call => call.Operation).Append(nameof(Endpoints.UploadCustomAvatar)).Distinct().Order());
        Assert.All(calls, call => Assert.Equal(call.Code, rows[call.Operation].Code));
    }

    [Fact]
    public void Only_the_calls_that_may_follow_the_gateways_scheme_do_so()
    {
        // Nobody maps this name, so what insists on https arrives as the beginning of a TLS connection. An address in numbers may
        // be that of an earlier test's service.
        using var server = new ScriptedServer { Script = static _ => Answer.Status(404) };
        using var backend = new TestBackend(server.Address);
        backend.Manager.apiGatewaySetting.host = $"localhost:{server.Port}";
        backend.Manager.apiGatewaySetting.prefix = "http";
        backend.Technical.maxRetryWhenApiFailed = 1;
        backend.Technical.maxApiCallPerBatch = 1000;
        backend.Technical.proxyHostSetting.dictProxyHostByEnv2 = [];
        backend.Begin();

        var toGateway = calls.FindAll(call => call.Host != "rooms");
        var answers = toGateway.ConvertAll(call => call.Send(backend.Api));
        backend.Until(() => answers.TrueForAll(answer => answer.IsCompleted));
        // A row whose host is neither "rooms" nor "gateway" is sent too, but must not arrive as
        // plain HTTP: its attempt shows up as a TLS line and is filtered out.
        Assert.Equal(toGateway.Where(call => call.Host == "gateway").Select(call => call.Request).Order(),
            server.Received.Where(request => request.Line != ReceivedRequest.Tls).Select(request => request.Call).Order());

        // and each refusal was told to the player, unless the caller does that
        foreach (var call in toGateway)
            Assert.Equal(call.Is("quiet"), !backend.Popups.Shown.Exists(text => text.Contains($"[{call.Code}]")));
    }

    [Fact]
    public void A_picture_goes_to_its_own_host_as_a_form()
    {
        using var server = new ScriptedServer();
        using var backend = new TestBackend(server.Address).Begin();
        backend.Run(backend.Api.UploadCustomAvatar([1, 2, 255], "custom_1.jpg", "image/jpg", "ABC"));

        var request = Assert.Single(server.Received);
        Assert.Equal("POST /v1/api/file-upload", request.Call);
        Assert.Equal(backend.Setting.uploadAvatarHost, request["x-vlm-server-target"]);
        var boundary = request["Content-Type"]!["multipart/form-data; boundary=".Length..];
        var parts = System.Text.Encoding.Latin1.GetString(request.Body).Split("--" + boundary);
        Assert.Equal(4, parts.Length);
        Assert.Contains("name=\"file\"", parts[1]);
        Assert.Contains("filename=\"custom_1.jpg\"", parts[1]);
        Assert.Contains("Content-Type: image/jpg", parts[1]);
        Assert.EndsWith("\r\n\r\n\u0001\u0002\u00ff\r\n", parts[1]);
        Assert.Contains("name=\"checksum\"", parts[2]);
        Assert.EndsWith("\r\n\r\nABC\r\n", parts[2]);
        Assert.Equal("--", parts[3].TrimEnd());
    }

    private static List<Call> Read()
    {
        using var file = new StreamReader(typeof(CallTableTests).Assembly.GetManifestResourceStream("calls.tsv")!);
        // The first line holds the headings. Lines end at \n alone, so a carriage return would
        // stay in the last cell and become part of the expected body.
        return [.. file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1).Select(static line =>
        {
            var cells = line.Split('\t');
            return new Call(cells[0], cells[1], int.Parse(cells[2]), cells[3], cells[4], cells[5], cells[6]);
        })];
    }

    /// <summary>One line of the file: an operation with its arguments, and the request that it has to become.</summary>
    internal sealed record Call(string Operation, string Arguments, int Code, string Host, string Traits, string Request, string Body)
    {
        /// <summary>The search brings its own token.</summary>
        public string Token => Operation switch
        {
            "GetMatchmakingTicket" or "GetMatchmakingHeroTicket" => "token",
            "GetMatchmaking" or "CancelReconnectMatch" => "token &/",
            _ => "TOKEN",
        };

        /// <summary>
        /// Looks for a piece of text, not a whole word, so no trait's name may be contained in
        /// another's.
        /// </summary>
        public bool Is(string trait) => Traits.Contains(trait);

        public Task Send(PlayfabApiService api)
        {
            // Finds public methods by name alone: an overload would make the search ambiguous and
            // throw.
            var operation = typeof(PlayfabApiService).GetMethod(Operation)!;
            var values = JsonConvert.DeserializeObject<JArray>(Arguments)!;
            // Optional parameters need a value in the table as well. Zip would silently drop
            // whatever is left over on either side.
            Assert.Equal(operation.GetParameters().Length, values.Count);
            return (Task)operation.Invoke(api, [.. operation.GetParameters().Zip(values, static (parameter, value) => value.ToObject(parameter.ParameterType))])!;
        }

        /// <summary>
        /// Names the row when an assertion over all the calls fails.
        /// </summary>
        public override string ToString() => Operation + Arguments;
    }
}
