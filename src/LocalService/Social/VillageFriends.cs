namespace Duskhollow.LocalService;

/// <summary>
/// Villagers who like somebody after a match: now and then one asks for friendship, and friends bring a flower or would
/// like to go on playing. They are polite: who has said no is never asked by the same one again, and who keeps saying no
/// isn't asked at all.
/// </summary>
internal sealed class VillageFriends(
    Store store,
    Friends friends,
    Players players,
    Villagers villagers,
    GameData data,
    Boards boards,
    Notices notices,
    Calendar calendar,
    Chance chance) : IMatchWatcher
{
    private const double ChanceToAsk = 0.25;
    private const double ChanceOfAGift = 0.15;
    private const double ChanceOfAParty = 0.1;

    /// <summary>So many requests may wait for an answer at a time.</summary>
    private const int MostWaiting = 2;

    /// <summary>After so many refusals in a row, no villager asks any more.</summary>
    private const int MostRefusals = 3;

    public void Played(Player player, MatchOutcome outcome)
    {
        if (player.IsVillager || outcome.Left || !(outcome.Won || outcome.Alive))
            return;
        var book = store.Of<FriendBook>(player.Id);
        var met = outcome.Others.Where(villagers.Knows).ToList();
        var strangers = met.Where(id => !book.Ties.ContainsKey(id) && !book.Declined.Contains(id)).ToList();
        if (strangers.Count > 0
            && book.Refusals < MostRefusals
            && book.Ties.Values.Count(tie => tie.Kind == "invitation") < MostWaiting
            && chance.Happens(ChanceToAsk))
            friends.Ask(players.Get(chance.Pick(strangers))!, player);
        book.WantedBy = "";
        var close = met.Where(id => friends.AreFriends(player.Id, id)).ToList();
        if (close.Count > 0 && chance.Happens(ChanceOfAGift))
            Bring(players.Get(chance.Pick(close))!, player);
        else if (close.Count > 0 && book.PartiesMissed < MostRefusals && chance.Happens(ChanceOfAParty))
            book.WantedBy = chance.Pick(close);
    }

    /// <summary>A small gift, which everybody can see on the receiver's shelf.</summary>
    private void Bring(Player giver, Player receiver)
    {
        var gift = data.Catalogue.Items.Where(item => item.Class == "AttractiveGift" && item.Price("GM") > 0).MinBy(item => item.Price("GM"))!;
        var price = gift.Price("GM")!.Value;
        store.Of<GiftShelf>(receiver.Id).Put(new GiftNote(giver.Id, gift.Id, 1, calendar.Now), price);
        boards.Gather(receiver, "Attractive", price);
        friends.BringCloser(giver.Id, receiver.Id, price);
        notices.Leave(receiver.Id, "player_recevied_attractive_gift", Gifts.Describe(giver, gift.Id, 1, price));
    }
}
