/*
 * Runs the built service as a separate process whose standard output a shell sends to a log file,
 * floods it with oversized requests and looks at what the log has become.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Duskhollow.LocalService.Tests;

/// <summary>What the service tells goes to somebody's disk, and strangers can cause as much of it as they like.</summary>
public sealed class LogTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("log-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    [Theory]
    [InlineData("log")]
    [InlineData("/dev/full")]
    public async Task Strangers_fill_no_disk_with_it_and_one_that_is_full_ends_nothing(string log)
    {
        // Path.Combine drops the folder when its second argument is rooted, so "log" lands in the
        // temporary folder while "/dev/full" stays the device that refuses each write.
        log = Path.Combine(folder, log);
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        var port = ((IPEndPoint)door.LocalEndpoint).Port;
        door.Stop();
        // With exec the service replaces the shell and keeps its process id, so HasExited and Kill
        // below concern the service itself.
        using var service = Process.Start("sh",
        [
            "-c", "exec \"$0\" \"$@\" > " + log, Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet", typeof(ServiceHost).Assembly.Location,
            "--folder", Path.Combine(folder, "players"), "--port", $"{port}",
        ]);
        try
        {
            using var http = new HttpClient { BaseAddress = new Uri($"http://127.0.0.1:{port}") };
            await Village.Until(async () =>
            {
                try
                {
                    return (await http.GetAsync("healthz")).IsSuccessStatusCode;
                }
                catch (HttpRequestException)
                {
                    return false;
                }
            });

            // 1.2 million letters of his own
            var stranger = new Visitor($"http://127.0.0.1:{port}", "device");
            for (var i = 0; i < 300; i++)
                await stranger.Send(HttpMethod.Post, "v1/api/pf/auth/send-otp", new Dictionary<string, string> { [new string('a', 4000)] = "" });
            await stranger.Post("v1/api/pf/auth/send-otp", new { email = "mira@example.com" });
            Assert.False(service.HasExited);
            if (log == "/dev/full")
                return;
            // The flood alone exceeds the upper bound, so an unlimited log fails here. The lower
            // bound and the address sent last rule out a log that went silent early.
            Assert.InRange(new FileInfo(log).Length, 900_000, 1_100_000);
            Assert.Contains("mira@example.com", await File.ReadAllTextAsync(log));
        }
        finally
        {
            // The process must be gone before Dispose deletes the folder it writes to.
            service.Kill();
            await service.WaitForExitAsync();
        }
    }
}
