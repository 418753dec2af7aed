using System.Diagnostics;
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
    /// <summary>A service on this machine can always be reached.</summary>
    public bool IsReachable => Locate(Platform.Current.Deployment.Gateway.host) is { IsLoopback: true } or { Host: Wire.Village } || NetworkInterface.GetIsNetworkAvailable();

    public async Task<int> Ping(string host, TimeSpan timeout)
    {
        var address = Locate(host);
        using var patience = new CancellationTokenSource(timeout);
        var start = Stopwatch.GetTimestamp();
        try
        {
            // off the main thread, whose frames would count as well
            var line = await Task.Run(() => Wire.Connect(address.Host, address.Port, patience.Token)).ConfigureAwait(false);
            var time = Stopwatch.GetElapsedTime(start);
            await line.DisposeAsync().ConfigureAwait(false);

            // "0 ms" looks like a failure
            return (int)Math.Ceiling(time.TotalMilliseconds);
        }
        catch (Exception error) when (error is SocketException or OperationCanceledException)
        {
            return -1;
        }
    }

    private static Uri Locate(string host) => HostTable.Resolve(new Uri($"https://{host}"));
}
