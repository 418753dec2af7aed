using Duskhollow.LocalService;

namespace Duskhollow;

/// <summary>The game service of this machine. The first window runs it, all others join; when the first one closes, another takes over at the same address.</summary>
public sealed class Village : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(20);

    private readonly CancellationTokenSource closing = new();
    private readonly string folder;
    private readonly Action<string, string>? codeSent;
    private FileStream? office;
    private ServiceHost? host;
    private Task watch = Task.CompletedTask;

    private Village(string folder, Action<string, string>? codeSent)
    {
        this.folder = folder;
        this.codeSent = codeSent;
    }

    /// <summary>Where the service can be reached.</summary>
    public Uri Address { get; private set; } = null!;

    /// <summary>Whether this window runs the service.</summary>
    public bool IsHost => host is not null;

    private string AddressFile => Path.Combine(folder, "address");

    /// <summary>Joins the service of this machine, or starts it.</summary>
    /// <param name="folder">Where it keeps its players.</param>
    /// <param name="codeSent">Gets the codes that would go out by mail, each after its address.</param>
    public static async Task<Village> Enter(string folder, Action<string, string>? codeSent = null)
    {
        SafeFile.MakeFolder(folder);
        var village = new Village(folder, codeSent);
        for (var end = DateTime.UtcNow + patience; !await village.TakeOver() && !await village.Join();)
        {
            if (DateTime.UtcNow > end)
                throw new TimeoutException("another window has begun to start the game's service and doesn't come to an end");
            await Task.Delay(100);
        }

        village.watch = village.Watch();
        return village;
    }

    public void Dispose()
    {
        closing.Cancel();
        Task.Run(async () =>
        {
            await watch;
            if (host is not null)
                await host.DisposeAsync();
        }).Wait();
        office?.Dispose();
        closing.Dispose();
    }

    // whoever holds the file runs the service; the system lets go of it when a program ends, however that comes
    private async Task<bool> TakeOver()
    {
        try
        {
            office = new FileStream(Path.Combine(folder, "office"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return false;
        }

        // players who are still here go on looking for it at the old address
        var port = File.Exists(AddressFile) && Uri.TryCreate(await File.ReadAllTextAsync(AddressFile), UriKind.Absolute, out var last) ? last.Port : 0;
        try
        {
            host = await ServiceHost.Start(Options(port));
        }
        catch (IOException) when (port != 0)
        {
            host = await ServiceHost.Start(Options());
        }

        Address = new Uri(host.Address);
        SafeFile.Write(AddressFile, System.Text.Encoding.UTF8.GetBytes(host.Address));
        return true;
    }

    private ServiceOptions Options(int port = 0) => new() { Folder = folder, Port = port, CodeSent = codeSent };

    private async Task<bool> Join()
    {
        if (!File.Exists(AddressFile) || !Uri.TryCreate(await File.ReadAllTextAsync(AddressFile), UriKind.Absolute, out var address))
            return false;
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(2) };
        try
        {
            using var answer = await client.GetAsync(new Uri(address, "healthz"));
            Address = address;
            return answer.IsSuccessStatusCode;
        }
        catch (Exception error) when (error is HttpRequestException or OperationCanceledException)
        {
            return false;
        }
    }

    private async Task Watch()
    {
        try
        {
            while (host is null && !await TakeOver())
                await Task.Delay(1000, closing.Token);
        }
        catch (OperationCanceledException)
        {
            // this window closes before the one that runs the service
        }
    }
}
