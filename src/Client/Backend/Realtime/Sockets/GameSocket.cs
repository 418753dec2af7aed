using System.Net.WebSockets;
using SocketIOClient.Protocol.WebSocket;

namespace Duskhollow;

/// <summary>Lets the socket library connect the way all of the game does, see <see cref="Wire"/>.</summary>
internal sealed class GameSocket : IWebSocketClient, IDisposable
{
    private readonly ClientWebSocket socket = new();

    public WebSocketState State => socket.State;

    public void SetDefaultHeader(string name, string value) => socket.Options.SetRequestHeader(name, value);

    public Task ConnectAsync(Uri uri, CancellationToken cancellationToken) => socket.Connect(uri, cancellationToken);

    public Task SendAsync(ArraySegment<byte> buffer, System.Net.WebSockets.WebSocketMessageType messageType, bool endOfMessage, CancellationToken cancellationToken) =>
        socket.SendAsync(buffer, messageType, endOfMessage, cancellationToken);

    public Task<WebSocketReceiveResult> ReceiveAsync(ArraySegment<byte> buffer, CancellationToken cancellationToken) => socket.ReceiveAsync(buffer, cancellationToken);

    public Task CloseAsync(WebSocketCloseStatus closeStatus, string desc, CancellationToken cancellationToken) => socket.CloseAsync(closeStatus, desc, cancellationToken);

    public void Dispose() => socket.Dispose();
}
