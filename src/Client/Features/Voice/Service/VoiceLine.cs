using System.Net;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>The connection to the service that carries voices: wishes and news as JSON, voices as packets that begin with the name of their channel.</summary>
internal sealed class VoiceLine : IAsyncDisposable
{
    private const int LongestPacket = 8192;

    // in a silent village nothing else would tell that the line is dead
    private readonly ClientWebSocket socket = new() { Options = { CollectHttpResponseDetails = true, KeepAliveInterval = TimeSpan.FromSeconds(5), KeepAliveTimeout = TimeSpan.FromSeconds(6) } };
    private readonly CancellationTokenSource closing = new();
    private readonly Channel<(byte[] Bytes, bool IsText)> waiting =
        Channel.CreateBounded<(byte[], bool)>(new BoundedChannelOptions(100) { FullMode = BoundedChannelFullMode.DropOldest });

    /// <summary>Whether the service has turned the player away; trying again won't help.</summary>
    public bool IsRefused => socket.HttpStatusCode == HttpStatusCode.Forbidden;

    /// <summary>Told on a thread of its own.</summary>
    public Action<JObject>? News { get; init; }

    /// <summary>Channel, speaker and packet; told on a thread of its own.</summary>
    public Action<string, string, ReadOnlyMemory<byte>>? Voice { get; init; }

    /// <summary>The connection is gone, and nobody has closed it.</summary>
    public Action? Lost { get; init; }

    /// <param name="patience">A host that hasn't answered by then never will.</param>
    public async Task Open(string address, string token, TimeSpan patience)
    {
        var uri = new UriBuilder(address) { Query = "accessToken=" + Uri.EscapeDataString(token) };
        uri.Scheme = uri.Scheme == Uri.UriSchemeHttps ? Uri.UriSchemeWss : Uri.UriSchemeWs;
        using (var limit = CancellationTokenSource.CreateLinkedTokenSource(closing.Token))
        {
            limit.CancelAfter(patience);
            await socket.Connect(uri.Uri, limit.Token);
        }

        Send().Forget();
        Receive().Forget();
    }

    public void Wish(string what, string channel) =>
        waiting.Writer.TryWrite((Encoding.UTF8.GetBytes(new JObject { [what] = channel }.ToString(Newtonsoft.Json.Formatting.None)), true));

    public void Speak(string channel, ReadOnlySpan<byte> packet)
    {
        var name = Encoding.UTF8.GetBytes(channel);
        waiting.Writer.TryWrite(([(byte)name.Length, .. name, .. packet], false));
    }

    public async ValueTask DisposeAsync()
    {
        await closing.CancelAsync();
        waiting.Writer.TryComplete();
        socket.Dispose();
    }

    // null when the packet is shorter than it says
    private static string? Name(ReadOnlySpan<byte> packet, ref int at)
    {
        if (at >= packet.Length || at + 1 + packet[at] > packet.Length)
            return null;
        var name = Encoding.UTF8.GetString(packet.Slice(at + 1, packet[at]));
        at += 1 + packet[at];
        return name;
    }

    private async Task Send()
    {
        try
        {
            await foreach (var (bytes, isText) in waiting.Reader.ReadAllAsync(closing.Token))
                await socket.SendAsync(bytes, isText ? WebSocketMessageType.Text : WebSocketMessageType.Binary, true, closing.Token);
        }
        catch (Exception error) when (error is OperationCanceledException or WebSocketException or ObjectDisposedException)
        {
            // the receiving side tells it
        }
    }

    private async Task Receive()
    {
        var buffer = new byte[LongestPacket];
        try
        {
            while (true)
            {
                var length = 0;
                ValueWebSocketReceiveResult part;
                do
                {
                    part = await socket.ReceiveAsync(buffer.AsMemory(length), closing.Token);
                    length += part.Count;
                }
                while (!part.EndOfMessage && length < buffer.Length);

                if (part.MessageType == WebSocketMessageType.Close || length == buffer.Length)
                    break;
                if (part.MessageType == WebSocketMessageType.Text)
                {
                    News?.Invoke(JObject.Parse(Encoding.UTF8.GetString(buffer, 0, length)));
                }
                else
                {
                    var at = 0;
                    if (Name(buffer.AsSpan(0, length), ref at) is { } channel && Name(buffer.AsSpan(0, length), ref at) is { } speaker)
                        Voice?.Invoke(channel, speaker, buffer.AsMemory(at, length - at));
                }
            }
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            if (!closing.IsCancellationRequested)
                Log.Info(nameof(VoiceLine), error.GetType().Name);
        }

        if (!closing.IsCancellationRequested)
            Lost?.Invoke();
    }
}
