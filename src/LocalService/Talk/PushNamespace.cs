using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Tells players at once what others have done to them. Whoever isn't there finds it at the next log-in.</summary>
internal sealed class PushNamespace(IPlayers players, Store store) : SocketNamespace("/events/push_notification")
{
    protected internal override string? Admit(SocketClient client) => players.FromAccessToken(client.Token);

    protected internal override void Joined(SocketClient client)
    {
        foreach (var notice in store.Run(() => store.Of<WaitingNotices>(client.PlayerId).TakeAll()))
        {
            client.Send("push_notification", JsonNode.Parse(notice));
        }
    }
}

/// <summary>Notices that a player has to get, however late.</summary>
internal sealed class WaitingNotices : Entity
{
    public const int Most = 20;

    public List<string> Texts { get; set; } = [];

    public IReadOnlyList<string> TakeAll()
    {
        var all = Texts;
        Texts = [];
        return all;
    }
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

    /// <summary>Sends a notice that waits for a player who isn't there.</summary>
    public void Leave(string playerId, string code, JsonObject content)
    {
        Send(playerId, code, content);
        if (Reaches(playerId))
        {
            return;
        }

        var waiting = store.Of<WaitingNotices>(playerId);
        waiting.Texts.Add(content.ToJsonString());
        if (waiting.Texts.Count > WaitingNotices.Most)
        {
            waiting.Texts.RemoveAt(0);
        }
    }
}
