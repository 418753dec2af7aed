using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Tells players at once what others have done to them. Whoever isn't there finds it at the next log-in.</summary>
internal sealed class PushNamespace(IPlayers players) : SocketNamespace("/events/push_notification")
{
    protected internal override string? Admit(SocketClient client) => players.FromAccessToken(client.Token);
}

/// <summary>Sends notices once the piece of work that causes them is kept.</summary>
internal sealed class Notices(Store store, IServiceProvider parts)
{
    private PushNamespace Sockets => (PushNamespace)parts.GetService(typeof(PushNamespace))!;

    /// <summary>Whether somebody is there to hear a notice now.</summary>
    public bool Reaches(string playerId) => Sockets.IsOnline(playerId);

    /// <summary>The notice's keys differ by its code.</summary>
    public void Send(string playerId, string code, JsonObject content)
    {
        content["message_id"] = Guid.NewGuid().ToString("N");
        content["Code"] = code;
        store.Afterwards(() => Sockets.Send(playerId, "push_notification", content));
    }
}
