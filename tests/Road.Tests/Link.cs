using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Duskhollow.Road.Tests;

/// <summary>The network between the game and its service, as bad as a test wants it.</summary>
internal sealed class Link : IDisposable
{
    private readonly TcpListener listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource end = new();

    // whether each is a socket
    private readonly ConcurrentDictionary<TcpClient, bool> open = [];

    public Link()
    {
        listener.Start();
        Address = new Uri($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}");
        _ = Listen();
    }

    /// <summary>Where the game finds the service.</summary>
    public Uri Address { get; }

    /// <summary>Where the service really is; null turns everybody away.</summary>
    public Uri? Target { get; set; }

    /// <summary>Nothing comes through any more, and nobody is told.</summary>
    public bool Dead { get; set; }

    /// <summary>The service hears everything, but nothing that it says comes through.</summary>
    public bool Deaf { get; set; }

    /// <summary>The service hears nothing, though all that it says comes through.</summary>
    public bool Mute { get; set; }

    /// <summary>Keeps back all that is sent, until it lets it go.</summary>
    public bool Held { get; set; }

    /// <summary>What the game has asked for while the line was held; what sockets say isn't told.</summary>
    public ConcurrentQueue<string> Asked { get; } = [];

    /// <summary>The longest time by which a piece is late. Each connection has a pace of its own, so that answers overtake one another.</summary>
    public int Delay { get; set; }

    /// <summary>How many of a hundred messages of a match come twice.</summary>
    public int Doubled { get; set; }

    /// <summary>Sockets that stand at the moment; plain requests don't count.</summary>
    public int Sockets => open.Count(static connection => connection.Value);

    /// <summary>Breaks all connections.</summary>
    public void Cut()
    {
        foreach (var client in open.Keys)
            Break(client);
    }

    /// <summary>All connections are lost for good and neither side is told, as when a router has started anew. New ones come through.</summary>
    public void Forget() => open.Clear();

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
        Cut();
        end.Dispose();
    }

    private async Task Listen()
    {
        try
        {
            while (true)
                _ = Serve(await listener.AcceptTcpClientAsync(end.Token));
        }
        catch (Exception error) when (error is OperationCanceledException or ObjectDisposedException or SocketException)
        {
            // the test is over
        }
    }

    private async Task Serve(TcpClient game)
    {
        using var service = new TcpClient();
        open[game] = open[service] = false;
        try
        {
            if (Target is not { } target)
                return;
            game.NoDelay = service.NoDelay = true;
            await service.ConnectAsync(target.Host, target.Port, end.Token);
            var (there, back) = (game.GetStream(), service.GetStream());
            var pace = (1 + Random.Shared.NextDouble()) / 2;
            var answers = new Frames(() => open.TryUpdate(game, true, false));
            Task[] ways = [Pass(game, there, back, pace, null), Pass(game, back, there, pace, answers)];
            await Task.WhenAny(ways);

            // whoever gives up a forgotten connection can't tell the other side
            if (!open.ContainsKey(game))
                await Task.WhenAll(ways);
        }
        catch (Exception error) when (error is IOException or SocketException or OperationCanceledException or ObjectDisposedException or InvalidOperationException)
        {
            // one side has gone, so the other one has to go as well
        }
        finally
        {
            open.TryRemove(game, out _);
            open.TryRemove(service, out _);
            Break(game);
        }
    }

    private async Task Pass(TcpClient game, NetworkStream from, NetworkStream to, double pace, Frames? frames)
    {
        var buffer = new byte[1 << 16];
        var hasLost = false;
        while (await from.ReadAsync(buffer, end.Token) is > 0 and var count)
        {
            if (Delay > 0)
                await Task.Delay((int)(Delay * pace), end.Token);
            if (Held && frames is null && System.Text.Encoding.ASCII.GetString(buffer, 0, Math.Min(count, 300)).Split(" HTTP/") is [var call, _, ..])
                Asked.Enqueue(call.Split('?')[0]);
            while (Held)
                await Task.Delay(20, end.Token);

            // nothing comes through a connection after what it has lost
            if (hasLost |= Dead || !open.ContainsKey(game) || (frames is null ? Mute : Deaf))
                continue;
            var bytes = buffer.AsMemory(0, count);
            await to.WriteAsync(frames?.Read(bytes, Doubled) ?? bytes, end.Token);
        }
    }

    // a reset, not a polite end
    private static void Break(TcpClient client)
    {
        try
        {
            client.Client.LingerState = new LingerOption(true, 0);
            client.Close();
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException or NullReferenceException)
        {
            // it was closed already
        }
    }

    /// <summary>Finds the messages of a match in what comes from the service. The first one belongs to the greeting.</summary>
    private sealed class Frames(Action isSocket)
    {
        private bool greeted;

        /// <summary>Tells when the connection becomes a socket, and returns what the game gets if that isn't the same.</summary>
        public ReadOnlyMemory<byte>? Read(ReadOnlyMemory<byte> bytes, int share)
        {
            const byte Binary = 0x82;
            if (bytes.Span.StartsWith("HTTP/1.1 101"u8))
                isSocket();
            if (share == 0 || bytes.Span[0] != Binary)
                return null;
            var result = new MemoryStream();
            for (var at = 0; at < bytes.Length;)
            {
                if (LengthOf(bytes.Span[at..]) is not { } length || at + length > bytes.Length)
                {
                    result.Write(bytes.Span[at..]);
                    break;
                }

                var frame = bytes.Span.Slice(at, length);
                result.Write(frame);
                if (greeted && frame[0] == Binary && Random.Shared.Next(100) < share)
                    result.Write(frame);
                greeted = true;
                at += length;
            }

            return result.ToArray();
        }

        // messages of a service aren't masked
        private static int? LengthOf(ReadOnlySpan<byte> frame) => frame switch
        {
            [_, < 126 and var small, ..] => 2 + small,
            [_, 126, var high, var low, ..] => 4 + (high << 8) + low,
            _ => null,
        };
    }
}
