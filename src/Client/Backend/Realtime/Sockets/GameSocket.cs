using System.Net.WebSockets;
using SocketIOClient.Protocol.WebSocket;

namespace Duskhollow;

/// <summary>Lets the socket library connect the way all of the game does, see <see cref="Wire"/>.</summary>
/// <param name="broken">Called when nothing can go or come any more. The library itself tells it only after the server's greeting.</param>
internal sealed class GameSocket(Action broken) : IWebSocketClient, IDisposable
{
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
        return await received.ConfigureAwait(false);
    }

    public Task CloseAsync(WebSocketCloseStatus closeStatus, string desc, CancellationToken cancellationToken) => socket.CloseAsync(closeStatus, desc, cancellationToken);

    public void Dispose() => socket.Dispose();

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
