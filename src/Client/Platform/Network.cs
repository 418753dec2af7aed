using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Duskhollow;

/// <summary>The way out of this machine.</summary>
public interface INetwork
{
    bool IsReachable { get; }

    /// <summary>Milliseconds to a host and back, or -1 when it doesn't answer.</summary>
    Task<int> Ping(string host, TimeSpan timeout);
}

/// <summary>The network of this machine. A host answers when it takes a connection.</summary>
public sealed class Network : INetwork
{
    /// <summary>Where a host really is: the address to connect to. Hosts of the local service stand on this machine.</summary>
    public Func<string, (string Host, int Port)> Locate { get; set; } = host => (host, 443);

    public bool IsReachable => Locate("").Host is "127.0.0.1" or "localhost" || NetworkInterface.GetIsNetworkAvailable();

    public async Task<int> Ping(string host, TimeSpan timeout)
    {
        var (at, port) = Locate(host);
        using var patience = new CancellationTokenSource(timeout);
        using var client = new TcpClient();
        var start = Environment.TickCount64;
        try
        {
            await client.ConnectAsync(at, port, patience.Token);
            return (int)(Environment.TickCount64 - start);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException)
        {
            return -1;
        }
    }
}
