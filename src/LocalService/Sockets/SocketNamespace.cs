using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// One namespace of the service's Socket.IO server, such as "/events/chat".
/// <para>
/// Derive a class, name the path, and say in the constructor which events it takes, each with the keys that
/// its payload may hold. Whatever isn't named is refused and logged as unknown:
/// </para>
/// <code>
/// public sealed class ChatNamespace : SocketNamespace
/// {
///     public ChatNamespace(IPlayers players) : base("/events/chat")
///     {
///         On("get_ccu", [], (client, data) => SocketAnswer.Ok(CountPlayers()));
///         On("leave", ["room_type", "receiver"], (client, data) => Leave(client.PlayerId, data.Text("receiver")));
///     }
///
///     protected internal override string? Admit(SocketClient client) => players.FromAccessToken(client.Token);
/// }
/// </code>
/// <para>
/// Register it with <c>services.AddSingleton&lt;SocketNamespace, ChatNamespace&gt;()</c>. Events of one
/// connection come one after the other, those of different connections at the same time. An acknowledgement
/// goes out whenever the client asked for one; the handler only returns what it says.
/// Send with <see cref="Send"/> or on the client itself.
/// </para>
/// </summary>
public abstract class SocketNamespace(string path)
{
    private readonly Dictionary<string, Handler> handlers = [];
    private readonly ConcurrentDictionary<SocketClient, bool> clients = new();

    /// <summary>What talk costs of a player's budget: others have to read it.</summary>
    protected const int Talk = 10;

    private sealed record Handler(string[] Keys, Func<SocketClient, JsonObject, SocketAnswer> Run, int Price);

    /// <summary>The path that clients connect to, with its leading slash.</summary>
    public string Path { get; } = path;

    /// <summary>Everybody who is connected now.</summary>
    public IEnumerable<SocketClient> Clients => clients.Keys;

    /// <summary>Finds out who connects; null turns him away.</summary>
    protected internal abstract string? Admit(SocketClient client);

    /// <summary>A player has come in; what is sent from here reaches him first.</summary>
    protected internal virtual void Joined(SocketClient client)
    {
    }

    /// <summary>A player's connection has ended, for whatever reason.</summary>
    protected internal virtual void Left(SocketClient client)
    {
    }

    /// <summary>Whether this connection still stands.</summary>
    protected bool IsHere(SocketClient client) => clients.ContainsKey(client);

    /// <summary>Whether the player has a connection here.</summary>
    public bool IsOnline(string playerId) => clients.Keys.Any(client => client.PlayerId == playerId);

    /// <summary>Sends an event to every connection of one player.</summary>
    public void Send(string playerId, string name, JsonNode? data)
    {
        foreach (var client in clients.Keys.Where(client => client.PlayerId == playerId))
            client.Send(name, data);
    }

    /// <summary>Takes an event. Its payload is an object with some of the <paramref name="keys"/>; without keys it may also be empty text.</summary>
    protected void On(string name, string[] keys, Func<SocketClient, JsonObject, SocketAnswer> run, int price = 1) => handlers.Add(name, new Handler(keys, run, price));

    internal int PriceOf(string name) => handlers.GetValueOrDefault(name)?.Price ?? 1;

    internal void Enter(SocketClient client)
    {
        clients[client] = true;
        Joined(client);
    }

    internal void Leave(SocketClient client)
    {
        if (clients.TryRemove(client, out _))
            Left(client);
    }

    /// <summary>Runs an event's handler; null when the namespace doesn't know the event or a part of it.</summary>
    internal SocketAnswer? Handle(SocketClient client, string name, JsonNode? payload)
    {
        if (!handlers.TryGetValue(name, out var handler))
            return null;
        var data = payload as JsonObject;
        if (data is null)
        {
            var isEmpty = payload is null || (payload is JsonValue value && value.TryGetValue<string>(out var text) && text.Length == 0);
            return isEmpty ? handler.Run(client, []) : null;
        }

        return data.All(pair => handler.Keys.Contains(pair.Key)) ? handler.Run(client, data) : null;
    }
}
