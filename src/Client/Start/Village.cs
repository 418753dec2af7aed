using System.Diagnostics;
using System.Globalization;
using System.Net;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>
/// The game service of this machine, seen from one window. It is a process of its own: the first window starts it, all
/// others find it, and when it dies, whichever window notices first starts it again.
/// </summary>
public sealed class Village : IDisposable
{
    private static readonly TimeSpan linger = TimeSpan.FromMinutes(3);

    private static readonly TimeSpan answerTime = TimeSpan.FromSeconds(5);

    /// <summary>Whoever has made room on his disk doesn't wait long for the next try.</summary>
    private const int LongestPause = 2;

    private static readonly string Program = Path.Combine(AppContext.BaseDirectory, "Duskhollow.LocalService");

    private readonly CancellationTokenSource closing = new();
    private readonly string folder;
    private readonly VillageWishes wishes;
    private readonly Task watch;

    /// <summary>The service that this window has started last.</summary>
    private Started last = new();

    /// <summary>Nothing is said to a service that may have to make room first.</summary>
    private volatile bool isOurs;

    private Village(string folder, VillageWishes wishes)
    {
        (this.folder, this.wishes) = (folder, wishes);
        Wire.Door = () => isOurs ? Door() : null;
        watch = Task.Run(StayInTouch);
    }

    private sealed class Started
    {
        public volatile bool HasAnswered;
    }

    /// <summary>Stands for what the village has written down when some of it is lost.</summary>
    public const string Book = "village";

    /// <summary>Where the service can be reached.</summary>
    public static Uri Address { get; } = new("http://" + Wire.Village);

    private string AddressFile => Path.Combine(folder, "address");

    /// <summary>What the service is started with. One that was started otherwise, or by an older game, isn't ours.</summary>
    private string[] Terms =>
    [
        .. wishes.SecondsADay is { } day ? ["--day", day.ToString(CultureInfo.InvariantCulture)] : Array.Empty<string>(),
        .. wishes.Date is { } date ? ["--date", date] : Array.Empty<string>(),
        .. wishes.Event is { } wished ? ["--event", wished] : Array.Empty<string>(),
        .. wishes.ExplainsVotes ? ["--explain", "votes"] : Array.Empty<string>(),
    ];

    private string Mark => string.Join(' ', [File.GetLastWriteTimeUtc(Program + ".dll").Ticks.ToString(CultureInfo.InvariantCulture), .. Terms]);

    /// <summary>Finds the service of this machine or starts it. Nobody has to wait for that: connections to it do so themselves.</summary>
    /// <param name="folder">Where it keeps its players.</param>
    public static Village Enter(string folder, VillageWishes wishes) => new(folder, wishes);

    public void Dispose()
    {
        closing.Cancel();
        watch.Wait();
        closing.Dispose();
        if (wishes.EndsWithWindow && Wire.Trouble is null)
            SpinWait.SpinUntil(() => !IsAwake(), TimeSpan.FromSeconds(15));
        Wire.Trouble = null;
    }

    // the service holds this file as long as it runs
    private bool IsAwake()
    {
        try
        {
            using var office = new FileStream(Path.Combine(folder, "office"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            return false;
        }
        catch (IOException)
        {
            // on a full disk there isn't even that file
            return File.Exists(Path.Combine(folder, "office"));
        }
    }

    private string? Door() => File.Exists(AddressFile) ? File.ReadAllText(AddressFile) : null;

    /// <summary>A service that has outlived the last window ends at once when it was started by an older game, or on other terms.</summary>
    private async Task Relieve()
    {
        try
        {
            if (!IsAwake() || Door() is not { } door || !await Ends(door))
                return;
            for (var tries = 0; tries < 100 && IsAwake(); tries++)
                await Task.Delay(100, closing.Token);
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException or UnauthorizedAccessException)
        {
            // it can't be reached: whoever looks for it next finds out
        }
    }

    private async Task<bool> Ends(string door)
    {
        using var client = new HttpClient(Wire.NewHandler(door)) { Timeout = answerTime };
        try
        {
            using var answer = await client.GetAsync(new Uri(Address, "relief?mark=" + Uri.EscapeDataString(Mark)), closing.Token);

            // only one that stays answers well
            return answer.StatusCode != HttpStatusCode.OK;
        }
        catch (HttpRequestException error) when (error.HttpRequestError != HttpRequestError.ConnectionError)
        {
            // it was faster than its own answer
            return true;
        }
    }

    private async Task StayInTouch()
    {
        await Relieve();
        isOurs = true;
        using var client = new HttpClient(Wire.NewHandler()) { Timeout = Timeout.InfiniteTimeSpan };
        for (var tries = 0; !closing.IsCancellationRequested; tries++)
        {
            try
            {
                SafeFile.MakeFolder(folder);
                if (!IsAwake())
                    Wake();
                await Listen(client);
                tries = 0;
            }
            catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
            {
                // closed, or dead: the next turn finds out
            }
            catch (Exception error) when (error is UnauthorizedAccessException or System.ComponentModel.Win32Exception)
            {
                Wire.Trouble = new VillageTrouble(error is UnauthorizedAccessException ? "VILLAGE_DISK_CLOSED" : "VILLAGE_FAILED", folder);
            }

            if (tries > 0)
                await Task.Delay(WayBack.Pause(Math.Min(tries, LongestPause)), closing.Token).ContinueWith(static _ => { }, TaskScheduler.Default);
        }
    }

    /// <summary>Keeps a line to the service as long as both live. The codes that it would send by mail come on it.</summary>
    private async Task Listen(HttpClient client)
    {
        var seconds = (wishes.EndsWithWindow ? 0 : linger.TotalSeconds).ToString(CultureInfo.InvariantCulture);
        using var ask = new HttpRequestMessage(HttpMethod.Get, new Uri(Address, "window?linger=" + seconds));
        ask.Headers.TryAddWithoutValidation("x-vlm-deviceid", wishes.Device());

        // a service that is just closing answers nobody any more: then it's time to look again who is awake
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(closing.Token);
        patience.CancelAfter(answerTime);
        using var answer = await client.SendAsync(ask, HttpCompletionOption.ResponseHeadersRead, patience.Token);
        patience.CancelAfter(Timeout.InfiniteTimeSpan);
        (last.HasAnswered, Wire.Trouble) = (true, null);
        using var news = new StreamReader(await answer.EnsureSuccessStatusCode().Content.ReadAsStreamAsync(closing.Token));
        while (await news.ReadLineAsync(closing.Token) is { } line)
        {
            var letter = JObject.Parse(line);
            if (letter["email"] is { } email)
                wishes.CodeCame((string)email!, (string)letter["code"]!);
            else if (letter["lost"] is { } time)
                Platform.Current.Losses.Enqueue(new LostFile(Book, DateTime.TryParse((string?)time, CultureInfo.InvariantCulture, out var copy) ? copy : null));
        }
    }

    private void Wake()
    {
        var host = Environment.ProcessPath is { } own && Path.GetFileNameWithoutExtension(own) == "dotnet" ? own : null;

        // its own pipes: whoever reads what this window says isn't kept waiting by the village
        var start = new ProcessStartInfo(host ?? Program + (OperatingSystem.IsWindows() ? ".exe" : ""))
        {
            CreateNoWindow = true,
            RedirectStandardError = true,
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            WorkingDirectory = folder,
        };
        if (host is not null)
            start.ArgumentList.Add(Program + ".dll");
        start.ArgumentList.Add("--village");
        start.ArgumentList.Add(folder);
        foreach (var term in (string[])["--mark", Mark, .. Terms])
            start.ArgumentList.Add(term);
        last = new Started();
        Follow(Process.Start(start)!, last).Forget();
    }

    /// <summary>Learns why a service couldn't start. What it ends with is agreed with it.</summary>
    private async Task Follow(Process process, Started service)
    {
        using (process)
        {
            await process.WaitForExitAsync();

            // a window that has closed has no say any more: others look after the next one
            if (closing.IsCancellationRequested)
                return;
            Wire.Trouble = process.ExitCode switch
            {
                0 => null,
                // it was awake, and something has ended it: the next one only needs a moment
                not (21 or 22) when service.HasAnswered => null,
                21 => new VillageTrouble("VILLAGE_DISK_FULL", folder),
                22 => new VillageTrouble("VILLAGE_DISK_CLOSED", folder),
                _ => new VillageTrouble("VILLAGE_FAILED", Path.Combine(folder, "service.log")),
            };
        }
    }
}

/// <summary>What a window wants of the village.</summary>
public sealed record VillageWishes
{
    /// <summary>The id of this player's device.</summary>
    public Func<string> Device { get; init; } = static () => "";

    /// <summary>Gets the codes that this player would get by mail, each after its address.</summary>
    public Action<string, string> CodeCame { get; init; } = static (_, _) => { };

    /// <summary>The service needn't wait for the next window when this was the last one.</summary>
    public bool EndsWithWindow { get; init; }

    /// <summary>How long a day takes; null for a real one.</summary>
    public double? SecondsADay { get; init; }

    /// <summary>The day on which the village wakes up; null for today.</summary>
    public string? Date { get; init; }

    /// <summary>Events that begin when the village wakes up.</summary>
    public string? Event { get; init; }

    /// <summary>The village's log tells why computer players vote as they do.</summary>
    public bool ExplainsVotes { get; init; }
}
