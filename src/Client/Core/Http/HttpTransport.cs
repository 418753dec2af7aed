using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Duskhollow;

/// <summary>What came back over the wire, before anybody asks what it means.</summary>
/// <param name="Status">The HTTP status; 0 when nobody at all has answered.</param>
/// <param name="Error">What the transport has to say about a failure.</param>
/// <param name="SentTo">Where it is to be had instead.</param>
public sealed record TransportReply(ResponseResult Result, long Status, string Error, byte[] Body, Uri? SentTo = null);

/// <summary>Sends requests and names what went wrong on the way. Works on pool threads, so that neither the network nor a large answer holds up a frame.</summary>
internal static class HttpTransport
{
    /// <summary>What the transport says about a failure that it has no name for.</summary>
    public const string UnknownError = "Unknown Error";

    /// <summary>The status with which a web server says that the service behind it doesn't answer.</summary>
    public const int NobodyBehind = 502;

    private const int LargestAnswer = 64 << 20;
    private const int MostHops = 5;

    /// <summary>Whether nobody has answered the last call.</summary>
    public static bool IsLost { get; private set; }

    // the headers hold the device id, which is all that a guest logs in with: they go to the host that was asked and to no other
    private static HttpMessageInvoker connections = new(NewHandler());

    /// <summary>
    /// Lets go of the connections that only wait for the next request. When a line has died without a word they are dead, too, and
    /// each would cost a request all of its time. What is still under way on the others arrives.
    /// </summary>
    public static void StartAfresh() => Interlocked.Exchange(ref connections, new(NewHandler())).Dispose();

    /// <summary>Calls the service.</summary>
    public static async Task<TransportReply> Call(HttpRequestMessage message, TimeSpan timeout)
    {
        var reply = await Send(message, timeout).ConfigureAwait(false);
        IsLost = reply.Result == ResponseResult.ConnectionError;
        return reply;
    }

    /// <summary>Whether a host can be reached at all, whatever it answers.</summary>
    public static async Task<bool> Reaches(string host, TimeSpan timeout)
    {
        using var knock = new HttpRequestMessage(HttpMethod.Head, "https://" + host + "/");
        return (await Send(knock, timeout).ConfigureAwait(false)).Result != ResponseResult.ConnectionError;
    }

    /// <param name="largest">Bytes that the answer may have.</param>
    public static async Task<TransportReply> Send(HttpRequestMessage message, TimeSpan timeout, int largest = LargestAnswer)
    {
        message.RequestUri = HostTable.Resolve(message.RequestUri!);
        using var late = new CancellationTokenSource(timeout);
        var used = connections;
        try
        {
            using var reply = await used.SendAsync(message, late.Token).ConfigureAwait(false);
            await reply.Content.LoadIntoBufferAsync(largest, late.Token).ConfigureAwait(false);
            var body = await reply.Content.ReadAsByteArrayAsync(late.Token).ConfigureAwait(false);
            return new TransportReply(
                (int)reply.StatusCode switch { < 400 => ResponseResult.Success, NobodyBehind => ResponseResult.ConnectionError, _ => ResponseResult.ProtocolError },
                (int)reply.StatusCode,
                "",
                body,
                (int)reply.StatusCode is >= 301 and <= 308 ? reply.Headers.Location : null);
        }
        catch (OperationCanceledException)
        {
            if (used == connections)
                StartAfresh();
            return Failure(ResponseResult.ConnectionError, "Request timeout");
        }
        catch (HttpRequestException error) when (error.HttpRequestError == HttpRequestError.ConfigurationLimitExceeded)
        {
            return Failure(ResponseResult.DataProcessingError, "Answer too large");
        }
        catch (HttpRequestException error)
        {
            // the player only reads that there is no connection
            if (error.HttpRequestError == HttpRequestError.SecureConnectionError)
                EngineLog.Warning($"{message.RequestUri!.Host} isn't trusted: {error.InnerException?.Message}");
            var named = error.HttpRequestError != HttpRequestError.Unknown || error.InnerException is IOException;
            return Failure(ResponseResult.ConnectionError, named ? "Connection failed" : UnknownError);
        }
        catch (Exception error) when (error is SocketException or IOException or ObjectDisposedException)
        {
            // a connection that ends in the moment in which it opens, or is let go of then, comes without a name
            return Failure(ResponseResult.ConnectionError, "Connection failed");
        }
    }

    /// <summary>Fetches a file of the web that anybody may have. Unlike a call, which carries what a player logs in with, it may be sent on to another address.</summary>
    public static async Task<TransportReply> Fetch(Uri address, TimeSpan timeout, int largest)
    {
        for (var hops = 0; hops < MostHops; hops++)
        {
            var reply = await Send(new HttpRequestMessage(HttpMethod.Get, address), timeout, largest).ConfigureAwait(false);
            if (reply.SentTo is not { } next)
                return reply;
            next = new Uri(address, next);
            // nobody leads from a safe place to an open one
            if (next.Scheme != "https" && next.Scheme != address.Scheme)
                return Failure(ResponseResult.ProtocolError, "Unsafe redirect");
            address = next;
        }

        return Failure(ResponseResult.ProtocolError, "Too many redirects");
    }

    private static SocketsHttpHandler NewHandler()
    {
        var handler = Wire.NewHandler();
        handler.AutomaticDecompression = DecompressionMethods.All;
        handler.RequestHeaderEncodingSelector = static (_, _) => Encoding.UTF8;
        return handler;
    }

    private static TransportReply Failure(ResponseResult result, string error) => new(result, 0, error, []);
}
