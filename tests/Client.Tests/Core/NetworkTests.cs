/*
 * Tests how the game notices a lost network and how long it waits for a ping. Cable stands in for
 * the network and answers at once, so the delays seen here come from the game's own code and pass
 * as the bed runs. The last test leaves Cable aside and pings a real listener on this machine.
 */
using System.Net;
using System.Net.Sockets;

namespace Duskhollow.Client.Tests.Core;

public sealed class NetworkTests : IDisposable
{
    private readonly Cable cable = new();
    private readonly TestBed bed;

    public NetworkTests() => bed = new TestBed(data => new Platform(data) { Network = cable });

    public void Dispose() => bed.Dispose();

    private sealed class Cable : INetwork
    {
        public bool IsReachable { get; set; } = true;

        /// <summary>
        /// -1 means that no answer came.
        /// </summary>
        public Task<int> Ping(string host, TimeSpan timeout) => Task.FromResult(IsReachable ? 40 : -1);
    }

    [Fact]
    public void Losing_and_regaining_the_network_is_told_once_each()
    {
        var told = new List<bool>();
        var manager = bed.Thing.Add<AppManager>();
        manager.RegisterListener<UpdateInternetSignal>(signal => told.Add(signal.IsConnected));
        // The network is there from the start, so these six seconds must bring no signal; the
        // first one told is the loss.
        bed.Run(6);
        cable.IsReachable = false;
        bed.Run(11);
        cable.IsReachable = true;
        bed.Run(11);
        manager.RemoveListener<UpdateInternetSignal>(_ => { });
        Assert.Equal([false, true], told);
    }

    /// <summary>
    /// With an answer the 40 comes through at once. Without one the helper turns -1 into 999, and
    /// not before the 12 seconds are over.
    /// </summary>
    [Theory]
    [InlineData(true, 40, 0)]
    [InlineData(false, 999, 12)]
    public void A_host_that_never_answers_counts_as_late(bool reachable, int time, double seconds)
    {
        cable.IsReachable = reachable;
        var ping = NetworkConnectionHelper.SendPing("host", 12);
        int? routine = null;
        bed.Start(own => NetworkConnectionHelper.SendPing(own, answer => routine = answer, "host", 12));
        // Stops 0.2 seconds before the limit: 12 gives 11.8, and 0 stays 0 instead of turning
        // negative. The half second after the check then crosses the limit.
        bed.Run(Math.Max(0, seconds - 0.2));
        Assert.Equal(reachable, ping.IsCompleted);
        bed.Run(0.5);
        Assert.Equal((time, time), (ping.Result, routine));
        Assert.Equal(time, NetworkConnectionHelper.SendPingDotNet("host", 12).Result);
    }

    [Fact]
    public void The_way_to_the_nearest_host_takes_a_moment_too()
    {
        const string host = "near.example";
        // Port 0 lets the system choose a free port, which the mapping below then reads from the
        // listener.
        using var near = new TcpListener(IPAddress.Loopback, 0);
        near.Start();
        HostTable.Map(host, new Uri($"http://{near.LocalEndpoint}"));
        int[] times = [.. Enumerable.Range(0, 5).Select(static _ => Task.Run(static () => new Network().Ping(host, TimeSpan.FromSeconds(5))).Result)];
        // Taken out before the check, so that a time out of range doesn't leave the mapping to
        // other tests.
        HostTable.Forget(host);
        // The lower bound matters: even a connection that takes less than a millisecond must not
        // be reported as 0.
        Assert.All(times, static time => Assert.InRange(time, 1, 1000));
    }
}
