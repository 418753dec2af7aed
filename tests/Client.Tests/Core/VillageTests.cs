/*
 * Starts real service processes through Village.Enter and checks when they live on, are replaced
 * or end. A village belongs to a folder, so each test has a fresh one and finds the process by
 * that folder in its command line. Keeper tells which process is there, Awake makes a call that
 * must be answered, and Until polls for what happens in other processes. Leaving a using block
 * closes a window, which is why the blocks are nested as they are. The tests read /proc and send
 * signals, so they need Linux.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.Client.Tests.Core;

/// <summary>The service as a process of its own, and the windows that share it.</summary>
public sealed class VillageTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("village-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task It_outlives_the_window_that_started_it_and_comes_back_when_it_dies()
    {
        var codes = new List<string>();
        // Without EndsWithWindow the village stays when this window closes. The second window asks
        // for the opposite, which makes the end of the test possible.
        var first = Village.Enter(folder, new VillageWishes());
        await Awake();
        using (var second = Village.Enter(folder, new VillageWishes { EndsWithWindow = true, Device = () => "second", CodeCame = (email, code) => codes.Add(email) }))
        {
            await Until(() => Directory.GetFiles(folder, "service.db").Length > 0);
            var keeper = Keeper();
            first.Dispose();
            Assert.Equal(keeper, Keeper());

            using (var dying = Process.GetProcessById(keeper))
            {
                dying.Kill();
                // The old process has to be gone first, or it might still answer the call that is
                // meant for its successor.
                await dying.WaitForExitAsync();
            }

            await Awake();
            Assert.NotEqual(keeper, Keeper());

            // the window's own line may need a moment longer than a call
            await Until(() =>
            {
                // Asked again on each round, since a code sent before the window is connected
                // again would not be heard. Until takes a plain condition, so the call is waited
                // for in place.
                Call("v1/api/pf/auth/send-otp", """{"email":"mira@example.com"}""", "second").GetAwaiter().GetResult();
                return codes.Contains("mira@example.com");
            });
        }

        // it has let go of its files, and ends
        await Until(() => Keeper() == 0);
    }

    [Fact]
    public async Task It_wakes_up_after_a_start_that_failed_and_after_a_polite_end()
    {
        // nothing can be written where a folder lies
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "service.db"));
        // The folder named service.db stands where the service needs a file, so the start fails.
        // The window must go on trying by itself, for nobody enters again once the obstacle is
        // gone.
        using var window = Village.Enter(folder, new VillageWishes { EndsWithWindow = true });
        await Until(() => Wire.Trouble is not null);
        obstacle.Delete();
        await Until(() => Wire.Trouble is null);
        await Awake();

        var keeper = Keeper();
        using (var end = Process.Start("kill", $"-TERM {keeper}"))
            await end.WaitForExitAsync();
        // Zero is the gap between two processes and has to be waited out as well.
        await Until(() => Keeper() is not 0 and var next && next != keeper);
        await Awake();
    }

    [Fact]
    public async Task It_makes_room_for_another_day_unless_somebody_still_plays()
    {
        using (Village.Enter(folder, new VillageWishes()))
        {
            await Awake();
            var first = Keeper();
            // Another date would need another village, but the first window is still open, so the
            // guest has to share the present one.
            using var guest = Village.Enter(folder, new VillageWishes { Date = "2026-10-31" });
            await Awake();
            Assert.Equal(first, Keeper());
        }

        // Both windows are closed, yet the process stays, as neither asked it to end.
        var old = Keeper();
        using (Village.Enter(folder, new VillageWishes()))
        {
            await Awake();
            Assert.Equal(old, Keeper());
        }

        // Now nobody plays, so the other date is reason enough to replace the process.
        using var window = Village.Enter(folder, new VillageWishes { Date = "2026-10-31", EndsWithWindow = true });
        await Awake();
        Assert.NotEqual(old, Keeper());
    }

    /// <summary>All windows were closed in the middle of a match, and a moment later a newer game begins, which can't go on with it.</summary>
    [Fact]
    public async Task A_match_that_another_village_interrupts_is_no_defeat()
    {
        using (Village.Enter(folder, new VillageWishes()))
        {
            await Awake();
            var player = Part(await Call("p/ex/Client/LoginWithCustomID", """{"CustomId":"mira","CreateAccount":true}""", "mira"), "VlmToken");
            // The token from the login is traded for a new one once the player has a name, and
            // that one buys the ticket for the match.
            player = Part(await Call("p/ex/Client/UpdateNewPlayerInfo", """{"DisplayName":"Mira","Gender":"Female"}""", "mira", player), "new_access_token");
            var ticket = Part(await Call("v1/api/mmk", """{"mode":"TextMatch"}""", "mira", player), "jwt");
            using var line = new ClientWebSocket();
            line.Options.SetRequestHeader("Authorization", ticket);
            // The socket must take the same way to the village as other calls, so it borrows the
            // handler from Wire.
            using var way = new HttpMessageInvoker(Wire.NewHandler());
            await line.ConnectAsync(new Uri($"ws://{Wire.Village}/socket.io/?EIO=4&transport=websocket"), way, default);
            // In Socket.IO 4 marks a message and 0 a connection to the namespace that follows.
            await line.SendAsync("40/events/mmk,"u8.ToArray(), WebSocketMessageType.Text, true, default);
            // The match has to be noted on disk before the window closes, because the next village
            // learns of it from there.
            await Until(() => Directory.Exists(Path.Combine(folder, "open-matches")) && Directory.GetFiles(Path.Combine(folder, "open-matches"), "*.open").Length > 0);
        }

        using var window = Village.Enter(folder, new VillageWishes { Date = "2026-10-31", EndsWithWindow = true });
        await Awake();
        Assert.Contains("paid for a draw", await File.ReadAllTextAsync(Path.Combine(folder, "service.log")));

        // Gives an empty text when the name is missing, so a refused call shows up at a later
        // step.
        static string Part(string answer, string name) => Regex.Match(answer, $"\"{name}\":\"([^\"]+)\"").Groups[1].Value;
    }

    /// <summary>It may be gone before it has said so, and until then it answers nobody well.</summary>
    [Fact]
    public async Task Nobody_talks_to_a_village_that_is_just_ending()
    {
        Directory.CreateDirectory(folder);
        var (door, asked) = (Path.Combine(folder, "old"), new ConcurrentQueue<string>());
        await File.WriteAllTextAsync(Path.Combine(folder, "address"), door);
        Village window;
        Task awake;
        // Holding this file without sharing plays the part of a living village: no other process
        // can take the office until the block ends.
        using (new FileStream(Path.Combine(folder, "office"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None))
        using (var old = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified))
        {
            old.Bind(new UnixDomainSocketEndPoint(door));
            old.Listen();
            // Answers each caller with an error and keeps what it asked. The loop ends with an
            // exception when the socket is closed, and nobody waits for it.
            _ = Task.Run(async () =>
            {
                for (;;)
                {
                    using var caller = await old.AcceptAsync();
                    var heard = new byte[1000];
                    asked.Enqueue(Encoding.ASCII.GetString(heard, 0, await caller.ReceiveAsync(heard)));
                    await caller.SendAsync("HTTP/1.1 500 Internal Server Error\r\nContent-Length: 0\r\nConnection: close\r\n\r\n"u8.ToArray());
                }
            });
            window = Village.Enter(folder, new VillageWishes { EndsWithWindow = true });
            // Not awaited here, since it can't succeed while the old village holds the office.
            awake = Awake();
            await Until(() => !asked.IsEmpty);
            // Time for a wrong call to arrive, if one were made.
            await Task.Delay(500);
        }

        using (window)
            await awake;
        // The health call was already under way, so it must have been held back until the new
        // village was there.
        Assert.All(asked, static call => Assert.StartsWith("GET /relief", call));
    }

    [Fact]
    public async Task Whoever_throws_its_folder_away_begins_anew()
    {
        using (Village.Enter(folder, new VillageWishes()))
            await Awake();
        var old = Keeper();
        // The old process still runs and holds files that no longer have a name, while the new
        // window starts in an empty folder.
        Directory.Delete(folder, recursive: true);
        using var window = Village.Enter(folder, new VillageWishes { EndsWithWindow = true });
        await Awake();

        // the old one has gone, and has left the new one's door alone
        await Until(() => !Directory.Exists($"/proc/{old}"));
        await Awake();
    }

    /// <summary>The system can't open a door so deep down, so it is elsewhere.</summary>
    [Fact]
    public async Task It_leaves_no_door_behind()
    {
        // A hundred letters take the path beyond the 108 bytes or so that Linux allows for a Unix
        // socket.
        var deep = Path.Combine(folder, new string('d', 100));
        string door;
        using (Village.Enter(deep, new VillageWishes { EndsWithWindow = true }))
        {
            await Awake();
            door = await File.ReadAllTextAsync(Path.Combine(deep, "address"));
            Assert.True(File.Exists(door));
            Assert.False(door.StartsWith(folder, StringComparison.Ordinal));
        }

        // The folder made for the door has to go too, not just the door.
        await Until(() => !Directory.Exists(Path.GetDirectoryName(door)));
    }

    /// <summary>The process that holds the village's office; 0 for none.</summary>
    private int Keeper() => Process.GetProcessesByName("dotnet").Concat(Process.GetProcessesByName("Duskhollow.LocalService"))
        .FirstOrDefault(process => File.Exists($"/proc/{process.Id}/cmdline") && File.ReadAllText($"/proc/{process.Id}/cmdline").Contains("--village\0" + folder))?.Id ?? 0;

    /// <summary>
    /// Fails on any other answer, including an error page, as the whole text is compared.
    /// </summary>
    private static async Task Awake() => Assert.Equal("The village is awake.", await Call("healthz", null, ""));

    /// <summary>
    /// Sends a GET without a body and a POST with one, and returns the text of the answer whatever
    /// its status. The headers are added unchecked, because the token comes without a scheme and
    /// may be empty.
    /// </summary>
    private static async Task<string> Call(string path, string? body, string device, string token = "")
    {
        using var client = new HttpClient(Wire.NewHandler()) { Timeout = TimeSpan.FromSeconds(30) };
        using var ask = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, new Uri(Village.Address, path));
        ask.Headers.TryAddWithoutValidation("x-vlm-deviceid", device);
        ask.Headers.TryAddWithoutValidation("Authorization", token);
        if (body is not null)
            ask.Content = new StringContent(body);
        using var answer = await client.SendAsync(ask);
        return await answer.Content.ReadAsStringAsync();
    }

    /// <summary>
    /// Waits up to 100 times 200 ms, about 20 seconds and the time the condition itself takes, then
    /// fails. The condition runs on each round, so it may do work but must bear repeating.
    /// </summary>
    private static async Task Until(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 100);
            await Task.Delay(200);
        }
    }
}
