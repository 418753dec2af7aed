using System.Collections.Concurrent;

namespace Duskhollow;

/// <summary>A hosts file of the game's own: where hosts really are. A mapped host is spoken to at its address here, in the clear if the address says so; every other one only over TLS.</summary>
/// <remarks>Addresses keep their https form everywhere else, so the local service needs no certificate and no part of the game knows about it.</remarks>
public static class HostTable
{
    private static readonly ConcurrentDictionary<string, Uri> places = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Sends everything meant for a host to another address, such as "http://127.0.0.1:7001".</summary>
    public static void Map(string host, Uri address) => places[host] = address;

    public static void Forget(string host) => places.TryRemove(host, out _);

    /// <summary>The address to connect to. Works for web sockets as well.</summary>
    public static Uri Resolve(Uri address)
    {
        var socket = address.Scheme is "ws" or "wss";
        if (places.TryGetValue(address.Authority, out var place) || places.TryGetValue(address.Host, out place))
        {
            var safe = place.Scheme is "https" or "wss";
            return new UriBuilder(address) { Scheme = Scheme(socket, safe), Host = place.Host, Port = place.Port }.Uri;
        }

        if (address.IsLoopback || address.Scheme is "https" or "wss")
            return address;
        return new UriBuilder(address) { Scheme = Scheme(socket, true), Port = address.IsDefaultPort ? -1 : address.Port }.Uri;
    }

    private static string Scheme(bool socket, bool safe) => (socket, safe) switch
    {
        (false, false) => "http",
        (false, true) => "https",
        (true, false) => "ws",
        (true, true) => "wss",
    };
}
