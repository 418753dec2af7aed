/*
 * Measures how quickly a local service answers one well-behaved client, first alone and then while
 * twenty others load it. Measure starts the service as a process with a folder of its own, logs
 * the client in through Enter and takes both samples with Time. Between the samples it starts the
 * Flood and Babble tasks, which share one cancellation token and return how much they sent. The
 * service is killed before its folder is deleted, also when a step in between fails.
 */
using System.Diagnostics;
using System.Net.Http.Json;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json.Nodes;
using Duskhollow.LocalService;

namespace Duskhollow.Bench;

/// <summary>How long somebody's calls take while others send the village whatever they like, and how much memory it needs then.</summary>
internal static class SiegeBench
{
    private const int Attackers = 20;
    private const int Calls = 200;

    /// <summary>
    /// Flood goes round this list again and again. The long strings are made once, so its loop
    /// spends no time on building them.
    /// </summary>
    private static readonly (string Path, string Body)[] nonsense =
    [
        ("p/ex/Client/GetLeaderboard", """{"StatisticName":"trophy","StartPosition":-5,"MaxResultsCount":2147483647}"""),
        ("p/ex/Client/GetCatalogItems", """{"CatalogVersion":"main"}"""),
        ("p/ex/Client/GetPlayerCombinedInfo", """{"PlayFabId":"' OR 1=1 --"}"""),
        ("p/ex/Client/UpdateUserPublisherData", $$"""{"Data":{"last-time":"{{new string('x', 300_000)}}"},"Permission":"Public"}"""),
        ("v1/api/pf/friend", """{"type":"1","friend_playfab_id":"nobody"}"""),
        ("v1/api/there/is/none", "[[[[[[[["),
        ("p/ex/Client/WritePlayerEvent", new string('{', 50_000)),
    ];

    /// <summary>
    /// Blocks until the measurement ends; a failure comes out wrapped in an AggregateException.
    /// </summary>
    public static void Run() => Task.Run(Measure).Wait();

    private static async Task Measure()
    {
        const int port = 27001;
        var folder = Directory.CreateTempSubdirectory("duskhollow-siege-").FullName;
        // A process of its own, so that its working set holds nothing of the clients here.
        using var service = Process.Start(new ProcessStartInfo("dotnet", [typeof(ServiceHost).Assembly.Location, "--port", $"{port}", "--folder", folder]) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        // Both pipes must be read though nobody wants the lines: a full one would block the
        // service.
        service.OutputDataReceived += static (_, _) => { };
        service.BeginOutputReadLine();
        service.ErrorDataReceived += static (_, _) => { };
        service.BeginErrorReadLine();
        try
        {
            using var player = await Enter(port, "somebody");
            Tell("in peace", await Time(player), service);
            using var end = new CancellationTokenSource();
            // Even numbers flood and odd ones babble, ten of each. ToArray starts them now; left
            // lazy, they would begin only at WhenAll, after the second sample.
            var attacks = Enumerable.Range(0, Attackers).Select(i => i % 2 == 0 ? Flood(port, i, end.Token) : Babble(port, end.Token)).ToArray();
            await Task.Delay(2000);
            Tell($"{Attackers} attackers", await Time(player), service);
            // The loops look at the token between rounds only, so calls under way are finished,
            // and WhenAll waits for them before the sum is told.
            await end.CancelAsync();
            Console.WriteLine($"  they sent {(await Task.WhenAll(attacks)).Sum()} calls and frames");
        }
        finally
        {
            service.Kill(entireProcessTree: true);
            await service.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }

    private static void Tell(string when, double[] times, Process service)
    {
        // Process keeps the values it has read, so without this the second line could repeat the
        // memory of the first.
        service.Refresh();
        // Needs sorted times: of 200, index 100 is the median, 198 stands for 99 of 100 and 199 is
        // the longest.
        Console.WriteLine($"  {when,-14} a call takes {times[times.Length / 2]:0.0} ms, 99 of 100 less than {times[times.Length * 99 / 100]:0.0} ms, the longest {times[^1]:0.0} ms; the village needs {service.WorkingSet64 >> 20} MB");
    }

    private static async Task<HttpClient> Enter(int port, string name)
    {
        var client = new HttpClient { BaseAddress = new Uri($"http://127.0.0.1:{port}"), Timeout = TimeSpan.FromSeconds(30) };
        client.DefaultRequestHeaders.Add("x-vlm-deviceid", name);
        // The service may still be starting. A failed request is tried again after 100 ms, up to
        // 100 times; once patience is 0 the filter no longer holds, and the exception of the 101st
        // try leaves the method.
        for (var patience = 100; ; patience--)
            try
            {
                using var entered = await client.PostAsync("p/ex/Client/LoginWithCustomID", Json($$"""{"CustomId":"{{name}}","CreateAccount":true}"""));
                client.DefaultRequestHeaders.TryAddWithoutValidation("Authorization", (string)(await entered.Content.ReadFromJsonAsync<JsonObject>())!["data"]!["VlmToken"]!);
                return client;
            }
            catch (HttpRequestException) when (patience > 0)
            {
                await Task.Delay(100);
            }
    }

    private static async Task<double[]> Time(HttpClient player)
    {
        var times = new double[Calls];
        for (var i = 0; i < Calls; i++)
        {
            var start = Stopwatch.GetTimestamp();
            using var answer = await player.PostAsync("p/ex/Client/GetUserInventory", Json("{}"));
            // Ends the bench if a call is refused, as a quick refusal would otherwise pass for a
            // quick answer. The time is taken before the pause, which therefore isn't in it.
            answer.EnsureSuccessStatusCode();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // as quick as a busy player: whoever asks for more waits for the village's patience
            await Task.Delay(60);
        }

        Array.Sort(times);
        return times;
    }

    // one call after the other, as fast as they are answered
    private static async Task<int> Flood(int port, int number, CancellationToken end)
    {
        using var client = await Enter(port, $"attacker {number}");
        var sent = 0;
        while (!end.IsCancellationRequested)
        {
            // Counted before it is sent, so calls that fail are in the sum as well.
            var (path, body) = nonsense[sent++ % nonsense.Length];
            try
            {
                using var answer = await client.PostAsync(path, Json(body), CancellationToken.None);
            }
            catch (HttpRequestException)
            {
                // turned away
            }
        }

        return sent;
    }

    // connects again and again, and says what nobody understands
    private static async Task<int> Babble(int port, CancellationToken end)
    {
        var sent = 0;
        while (!end.IsCancellationRequested)
        {
            try
            {
                // A new connection for each round; a frame counts only once its sending is
                // completed.
                using var socket = new ClientWebSocket();
                await socket.ConnectAsync(new Uri($"ws://127.0.0.1:{port}/socket.io/?EIO=4&transport=websocket"), CancellationToken.None);
                foreach (var text in (string[])["40/events/chat,", "42/events/chat,[\"send\",{}]", new string('4', 60_000), "\0\0\0"])
                {
                    await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, CancellationToken.None);
                    sent++;
                }
            }
            catch (WebSocketException)
            {
                // turned away
                await Task.Delay(1, CancellationToken.None);
            }
        }

        return sent;
    }

    private static StringContent Json(string text) => new(text, Encoding.UTF8, "application/json");
}
