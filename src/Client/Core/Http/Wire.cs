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

    private static readonly HttpMessageInvoker sockets = new(NewHandler());

    /// <summary>Finds the village's socket; null while there is none.</summary>
    public static Func<string?> Door { get; set; } = static () => null;

    /// <summary>A handler for HTTP connections. It keeps no cookies, follows nobody elsewhere and knows the way to the village.</summary>
    public static SocketsHttpHandler NewHandler() => new()
    {
        AllowAutoRedirect = false,
        ConnectCallback = static async (context, token) => await Connect(context.DnsEndPoint.Host, context.DnsEndPoint.Port, token),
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

        while (true)
        {
            if (Door() is { } door)
            {
                var line = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
                try
                {
                    await Open(line, () => line.ConnectAsync(new UnixDomainSocketEndPoint(door), token));
                    return new NetworkStream(line, ownsSocket: true);
                }
                catch (SocketException)
                {
                    // it isn't awake yet
                }
            }

            await Task.Delay(betweenTries, token);
        }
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
