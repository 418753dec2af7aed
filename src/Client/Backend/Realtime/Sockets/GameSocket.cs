using System.Net.WebSockets;
using System.Text.Json;
using SocketIOClient.Protocol.WebSocket;

namespace Duskhollow;

/// <summary>Lets the socket library connect the way all of the game does, see <see cref="Wire"/>.</summary>
/// <param name="broken">Called when nothing can go or come any more. The library itself tells it only after the server's greeting.</param>
/// <param name="greeted">Called with the pause after which the server asks again and again whether somebody is there.</param>
internal sealed class GameSocket(Action broken, Action<TimeSpan> greeted) : IWebSocketClient, IDisposable
{
    /// <summary>With this the server's greeting begins, and nothing else does.</summary>
    private const byte Greeting = (byte)'0';

    private readonly ClientWebSocket socket = new();

    public WebSocketState State => socket.State;

    public void SetDefaultHeader(string name, string value) => socket.Options.SetRequestHeader(name, value);

    public Task ConnectAsync(Uri uri, CancellationToken cancellationToken) => socket.Connect(uri, cancellationToken);

    public Task SendAsync(ArraySegment<byte> buffer, System.Net.WebSockets.WebSocketMessageType messageType, bool endOfMessage, CancellationToken cancellationToken) =>
        Watch(socket.SendAsync(buffer, messageType, endOfMessage, cancellationToken));

    public async Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken cancellationToken)
    {
        var received = socket.ReceiveAsync(buffer, cancellationToken);
        await Watch(received).ConfigureAwait(false);
        var message = await received.ConfigureAwait(false);
        if (message is { Count: > 1, EndOfMessage: true } && buffer[0] == Greeting)
            Read(buffer.AsMemory(1, message.Count - 1));
        return message;
    }

    public Task CloseAsync(WebSocketCloseStatus closeStatus, string desc, CancellationToken cancellationToken) => socket.CloseAsync(closeStatus, desc, cancellationToken);

    public void Dispose() => socket.Dispose();

    private void Read(ReadOnlyMemory<byte> greeting)
    {
        try
        {
            using var words = JsonDocument.Parse(greeting);
            greeted(TimeSpan.FromMilliseconds(words.RootElement.GetProperty("pingInterval").GetInt32()));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or KeyNotFoundException or FormatException)
        {
            // the library finds out what is wrong with it
        }
    }

    private async Task Watch(Task work)
    {
        try
        {
            await work.ConfigureAwait(false);
        }
        catch
        {
            broken();
            throw;
        }
    }
}
