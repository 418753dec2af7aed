using System.Diagnostics;
using System.Net.Sockets;
using System.Net.WebSockets;

namespace Duskhollow;

/// <summary>
/// Opens the game's connections. The village of this machine isn't reached through the network but through a socket in
/// its folder, which is closed to everybody else; while the village wakes up, connections to it wait.
/// </summary>
public static class Wire
{
    /// <summary>The host that stands for the village of this machine.</summary>
    public const string Village = "village.invalid";

    private static readonly TimeSpan betweenTries = TimeSpan.FromMilliseconds(50);

    /// <summary>How long a village that is in trouble may take to wake up after all.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(2);

    private static readonly HttpMessageInvoker sockets = new(NewHandler());

    /// <summary>What keeps the village from waking up; null as long as nothing does.</summary>
    public static VillageTrouble? Trouble { get; set; }

    /// <summary>Finds the village's socket; null while there is none.</summary>
    public static Func<string?> Door { get; set; } = static () => null;

    /// <summary>A handler for HTTP connections. It keeps no cookies, follows nobody elsewhere and knows the way to the village.</summary>
    /// <param name="door">One certain socket, whether the village is at home there or not.</param>
    public static SocketsHttpHandler NewHandler(string? door = null) => new()
    {
        AllowAutoRedirect = false,
        ConnectCallback = async (context, token) => door is null ? await Connect(context.DnsEndPoint.Host, context.DnsEndPoint.Port, token) : await Knock(door, token),
        PooledConnectionLifetime = TimeSpan.FromMinutes(5),
        UseCookies = false,
    };

    /// <summary>Connects a web socket. An address of one of the game's hosts is looked up in the <see cref="HostTable"/>.</summary>
    public static Task Connect(this ClientWebSocket socket, Uri address, CancellationToken token) => socket.ConnectAsync(HostTable.Resolve(address), sockets, token);

    /// <summary>Opens a line to a host and says nothing yet.</summary>
    public static async Task<Stream> Connect(string host, int port, CancellationToken token)
    {
        if (host != Village)
        {
            var line = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            await Open(line, () => line.ConnectAsync(host, port, token));
            return new NetworkStream(line, ownsSocket: true);
        }

        for (var start = Stopwatch.GetTimestamp(); Trouble is null || Stopwatch.GetElapsedTime(start) < patience;)
        {
            if (Door() is { } door)
            {
                try
                {
                    return await Knock(door, token);
                }
                catch (SocketException)
                {
                    // it isn't awake yet
                }
            }

            await Task.Delay(betweenTries, token);
        }

        throw new IOException("The village can't wake up.");
    }

    private static async Task<Stream> Knock(string door, CancellationToken token)
    {
        var line = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        await Open(line, () => line.ConnectAsync(new UnixDomainSocketEndPoint(door), token));
        return new NetworkStream(line, ownsSocket: true);
    }

    private static async Task Open(Socket line, Func<ValueTask> connect)
    {
        try
        {
            await connect();
        }
        catch
        {
            line.Dispose();
            throw;
        }
    }
}

/// <summary>Why the village of this machine doesn't wake up: the key of the text that tells it, and the place to look at.</summary>
public sealed record VillageTrouble(string Key, string Place)
{
    private static readonly VillageTrouble silence = new("VILLAGE_SILENT", "");

    /// <summary>Why a connection of the game is lost just now; null when it goes through a network, which is to blame then.</summary>
    public static VillageTrouble? Now =>
        HostTable.Resolve(new Uri("https://" + Platform.Current.Deployment.Gateway.host)).Host == Wire.Village ? Wire.Trouble ?? silence : null;

    /// <summary>What the player is told about a lost connection.</summary>
    /// <param name="networkKey">The text for one through a network.</param>
    public static string TellLost(string networkKey) => Now?.ToString() ?? Utilities.GetLocalize(networkKey);

    public override string ToString() => Utilities.GetLocalizeParameter(Utilities.GetLocalize(Key), Place);
}
