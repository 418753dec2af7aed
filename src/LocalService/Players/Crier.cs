using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// Tells players at once which of their records have changed, whoever has changed them: they, somebody else or the clock.
/// No call has to think of it. A game reads anew what it shows of them.
/// </summary>
internal sealed class Crier(Store store, Notices notices, Calendar calendar, PartyRooms rooms, ServiceOptions options)
{
    public const string Code = "records_changed";

    /// <summary>Stands for everything that a day or an event ends.</summary>
    private const string NewDay = "Day";

    private static readonly TimeSpan Glance = TimeSpan.FromSeconds(1);

    /// <summary>What no game shows.</summary>
    private static readonly string[] quiet = [nameof(Player.Notes), nameof(Player.Session), nameof(Player.Device)];

    /// <summary>What friends, the partner, the clan and a room see of a player.</summary>
    private static readonly string[] seen =
    [
        nameof(Player.DisplayName), nameof(Player.Nickname), nameof(Player.Avatar), nameof(Player.Frame),
        nameof(Player.Badge), nameof(Player.Trophy), nameof(Player.CoupleId), nameof(Player.Wardrobe),
    ];

    /// <summary>Begins to listen, and to look at the clock.</summary>
    public void Begin()
    {
        store.Changed += Tell;
        options.Follow(WatchDays());
    }

    private void Tell(IReadOnlyList<Change> changes)
    {
        var news = new Dictionary<string, SortedSet<string>>();
        foreach (var (value, before) in changes)
            switch (value)
            {
                case Player player:
                    TellOf(player, before, Note);
                    break;
                case Clan clan:
                    foreach (var member in clan.Members.Keys)
                        Note(member, nameof(Clan));
                    break;
                case Couple couple:
                    Note(couple.Adam, nameof(Couple));
                    Note(couple.Eva, nameof(Couple));
                    break;
                case Proposal proposal:
                    Note(proposal.Sender, nameof(Proposal));
                    Note(proposal.Receiver, nameof(Proposal));
                    break;
                default:
                    // records of events have the player's id and then their own
                    Note(value.Id.Split('/')[0], value.GetType().Name);
                    break;
            }

        foreach (var (playerId, kinds) in news)
            Send(playerId, string.Join(',', kinds));

        void Note(string playerId, string kind)
        {
            if (!notices.Reaches(playerId))
                return;
            if (!news.TryGetValue(playerId, out var kinds))
                news[playerId] = kinds = [];
            kinds.Add(kind);
        }
    }

    private void TellOf(Player player, string before, Action<string, string> note)
    {
        if (player.IsVillager && before.Length == 0)
            return;
        var (old, now) = (before.Length == 0 ? [] : JsonNode.Parse(before)!.AsObject(), JsonSerializer.SerializeToNode(player)!.AsObject());
        var changed = now.Where(part => !JsonNode.DeepEquals(part.Value, old[part.Key])).Select(part => part.Key).Except(quiet).ToList();
        if (changed.Contains(nameof(Player.Wardrobe)))
            note(player.Id, nameof(Wardrobe));
        if (changed.Exists(static part => part != nameof(Player.Wardrobe)))
            note(player.Id, nameof(Player));
        if (!changed.Exists(seen.Contains))
            return;

        // on a thread of its own: this one may belong to a match for which the rooms wait
        store.Afterwards(() => options.Follow(Task.Run(() => rooms.ShowLook(player.Id))));
        foreach (var (friend, _) in store.Look<FriendBook>(player.Id).Ties)
            note(friend, nameof(FriendBook));
        if (player.CoupleId.Length > 0 && store.Look<Couple>(player.CoupleId) is var couple)
        {
            note(couple.Adam, nameof(Couple));
            note(couple.Eva, nameof(Couple));
        }

        if (player.ClanId.Length > 0)
            foreach (var mate in store.Look<Clan>(player.ClanId).Members.Keys.Where(mate => mate != player.Id))
                note(mate, nameof(Clan));
    }

    private void Send(string playerId, string kinds) => notices.Send(playerId, Code, new JsonObject { ["kinds"] = kinds });

    private async Task WatchDays()
    {
        try
        {
            for (var day = calendar.Today; !store.IsClosed; await Task.Delay(Glance))
                if (calendar.Today != day)
                {
                    day = calendar.Today;
                    store.Run(() => notices.Listeners.ToList().ForEach(id => Send(id, NewDay)));
                }
        }
        catch (ObjectDisposedException)
        {
            // the day has changed while the service closes
        }
    }
}
