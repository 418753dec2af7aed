using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

// the village's own couples, and villagers who are asked or ask
internal sealed partial class Couples
{
    private const int VillageCouples = 12;

    /// <summary>Of a hundred villagers who like a player enough to be asked, so many say yes.</summary>
    private const int Yes = 80;

    private static readonly TimeSpan thinking = TimeSpan.FromSeconds(12);

    /// <summary>Those of the village and those of players, without the ones that have parted.</summary>
    public IEnumerable<Couple> All
    {
        get
        {
            if (store.Of<VillageWeddings>("village") is { Done: false } weddings)
            {
                weddings.Done = true;
                MarryVillagers();
            }

            var couples = store.All<Couple>().Where(couple => Find(couple.Id) is not null).ToList();
            foreach (var couple in couples.Where(couple =>
                couple.LivedUntil < calendar.Today
                && players.Get(couple.Adam) is { IsVillager: true }
                && players.Get(couple.Eva) is { IsVillager: true }))
                LiveOn(couple);
            return couples;
        }
    }

    // those who have no friends among the players: nobody loses somebody he has his eye on
    private void MarryVillagers()
    {
        var single = villagers.Ids.OrderBy(id => Villagers.Number(id, 7)).Select(id => players.Get(id)!)
            .Where(villager => villager.CoupleId.Length == 0 && store.Of<FriendBook>(villager.Id).Ties.Count == 0).Take(VillageCouples * 2).ToList();
        var rings = data.Catalogue.Items.Where(item => item.Class == "CoupleRing").ToList();
        foreach (var pair in single.Chunk(2).Where(pair => pair.Length == 2))
        {
            var days = Villagers.Number(pair[0].Id, 11) % 300;
            var couple = store.Add(Guid.NewGuid().ToString("N"), new Couple
            {
                Adam = pair[0].Id,
                Eva = pair[1].Id,
                Ring = rings[days % rings.Count].Id,
                Name = $"{pair[0].DisplayName} & {pair[1].DisplayName}",
                Since = calendar.Now.AddDays(-days),
                LivedUntil = calendar.Today - days - 1,
            });
            (pair[0].CoupleId, pair[1].CoupleId) = (couple.Id, couple.Id);
        }
    }

    // each day brings a couple of villagers a little love, and their neighbours give them something, the dearest first
    private void LiveOn(Couple couple)
    {
        // they were there before anybody counted days
        var days = couple.LivedUntil == 0 ? 1 : calendar.Today - couple.LivedUntil;
        couple.LivedUntil = calendar.Today;
        for (var day = calendar.Today - days + 1; day <= calendar.Today; day++)
            Gather(couple, Love, 3 + (Villagers.Number(couple.Adam, day) % 12), day);
        var worth = days * (5 + (Villagers.Number(couple.Adam, 13) % 9));
        var left = worth;
        string[] givers = [.. villagers.Ids.Where(id => id != couple.Adam && id != couple.Eva)];
        foreach (var (gift, price) in data.Catalogue.Items.Where(static item => item.Class == "AttractiveGift" && item.Custom.Text("event_id").Length == 0)
            .Select(static item => (item, item.Custom.Number("price"))).Where(static gift => gift.Item2 > 0).OrderByDescending(static gift => gift.Item2))
        {
            var quantity = left / price;
            if (quantity == 0)
                continue;
            var giver = givers[Villagers.Number(couple.Adam, price) % givers.Length];
            var sent = calendar.Now.AddDays(-(days - 1) * (double)left / worth);
            store.Of<GiftShelf>(couple.Id).Put(new GiftNote(giver, gift.Id, quantity, sent), quantity * price);
            Gather(couple, Blessing, quantity * price, Calendar.DayOf(sent));
            left -= quantity * price;
        }
    }

    private JsonArray Proposals(string playerId)
    {
        // an answer that a stop of the service has swallowed
        foreach (var late in store.All<Proposal>()
            .Where(proposal => proposal.Sender == playerId && calendar.Now - proposal.Sent > options.InLife(thinking * 2))
            .ToList())
            Answer(late.Id);
        return new JsonArray([.. store.All<Proposal>().Where(proposal => proposal.Receiver == playerId || proposal.Sender == playerId).Select(Describe)]);
    }

    private void LetAnswer(string proposalId) => store.Afterwards(() =>
        _ = Task.Delay(thinking, options.Clock).ContinueWith(
            _ => store.Run(() => Answer(proposalId)),
            TaskScheduler.Default));

    /// <summary>A villager doesn't give up at once.</summary>
    private void LetAskForMediation(string coupleId) => store.Afterwards(() =>
        _ = Task.Delay(thinking, options.Clock).ContinueWith(
            _ => store.Run(() =>
            {
                if (Find(coupleId) is { PartingBy.Length: > 0, IsMediationAsked: false } couple)
                    AskMediation(couple);
            }),
            TaskScheduler.Default));

    private void Answer(string proposalId)
    {
        // a yes to another one ends it
        if (store.Find<Proposal>(proposalId) is not { } proposal || players.Get(proposal.Receiver) is not { IsVillager: true } villager)
            return;
        // whoever was refused may try again another day, and a very good friend isn't
        var closeness = store.Of<FriendBook>(proposal.Sender).Ties.GetValueOrDefault(villager.Id)?.Closeness ?? 0;
        if (closeness >= Closeness * 2 || Villagers.Number(villager.Id + proposal.Sender, Calendar.DayOf(proposal.Sent)) % 100 < Yes)
        {
            Marry(proposal);
            return;
        }

        End(proposal, villager);
    }

    /// <summary>Now and then, a villager who is very close to a player takes heart after a good match.</summary>
    private void MaybeAsk(Player player)
    {
        if (player.IsVillager || player.CoupleId.Length > 0 || players.LevelOf(player) < settings.Number("min_level_to_unlock_couple")
            || Villagers.Number(player.Id, calendar.Today) % 10 != 0 || store.All<Proposal>().Any(proposal => proposal.Receiver == player.Id))
            return;
        var closest = store.Of<FriendBook>(player.Id).Ties.Where(tie => tie.Value.Kind == "friend" && tie.Value.Closeness >= Closeness)
            .Select(tie => (Friend: players.Get(tie.Key), tie.Value.Closeness))
            .Where(pair => pair.Friend is { IsVillager: true, CoupleId: "" })
            .OrderByDescending(pair => pair.Closeness)
            .FirstOrDefault();
        if (closest.Friend is { } villager)
            Send(villager, player, "ring_meadow");
    }
}

/// <summary>Whether the village has its couples.</summary>
internal sealed class VillageWeddings : Entity
{
    public bool Done { get; set; }
}
