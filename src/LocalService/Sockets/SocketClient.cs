using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Duskhollow.LocalService;

/// <summary>A player's connection to one namespace. It lives until the connection breaks; a reconnect is a new one.</summary>
public sealed class SocketClient
{
    private readonly SocketConnection connection;
    private readonly string path;

    internal SocketClient(SocketConnection connection, string path)
    {
        this.connection = connection;
        this.path = path;
    }

    /// <summary>Who is at the other end, as the namespace's <see cref="SocketNamespace.Admit"/> found out. Never taken from a message.</summary>
    public string PlayerId { get; internal set; } = "";

    /// <summary>Whether the other side has ended the connection on purpose. One that breaks says nothing.</summary>
    public bool HasSaidGoodbye { get; internal set; }

    /// <summary>
    /// What was sent until then has arrived, in the machine's own milliseconds. What was sent after that may be lost, even if the
    /// client went on talking.
    /// </summary>
    public long ReachedUntil => connection.ReachedUntil;

    /// <summary>The request that began the connection.</summary>
    internal HttpContext Context => connection.Request.HttpContext;

    /// <summary>The bare token of the "Authorization" header.</summary>
    public string Token => Header("Authorization");

    /// <summary>A header of the connection's request; empty when it wasn't sent.</summary>
    public string Header(string name) => connection.Request.Headers[name].ToString();

    /// <summary>A query parameter of the connection's request; empty when it wasn't sent.</summary>
    public string Query(string name) => connection.Request.Query[name].ToString();

    /// <summary>Sends an event. Never waits: a client that doesn't read loses its connection.</summary>
    public void Send(string name, JsonNode? data) =>
        connection.Send(new SocketPacket(SocketPacket.Kinds.Event, path, null, new JsonArray(name, data?.DeepClone())));

    /// <summary>Ends this player's stay in the namespace.</summary>
    public void Disconnect() => connection.Leave(path, tell: true);
}
