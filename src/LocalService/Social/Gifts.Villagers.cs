namespace Duskhollow.LocalService;

// Villagers were loved long before the first player came: what the board says of them stands on their shelves.
internal sealed partial class Gifts
{
    /// <summary>No single gift makes up more than so many percent of what is left.</summary>
    private const int LargestShare = 40;

    private GiftShelf ShelfOf(Player player)
    {
        var kept = store.Of<GiftShelf>(player.Id);
        if (!player.IsVillager)
            return kept;
        var (shelf, people, today) = (new GiftShelf(), villagers.Ids.Where(id => id != player.Id).ToList(), new DateTimeOffset(calendar.Now.UtcDateTime.Date, TimeSpan.Zero));
        var points = boards.Total(player, "Attractive") - kept.Points;
        foreach (var (gift, price) in data.Catalogue.Items
            .Where(item => item.Class == "AttractiveGift")
            .Select(item => (item, Price: item.Price("GM") ?? 0))
            .Where(sold => sold.Price > 0)
            .OrderByDescending(sold => sold.Price))
        {
            var quantity = price == 1 ? points : points * (Villagers.Number(player.Id, price) % LargestShare) / 100 / price;
            if (quantity > 0)
            {
                points -= quantity * price;
                shelf.Put(new GiftNote(people[Villagers.Number(player.Id, -price) % people.Count], gift.Id, quantity, today.AddHours(-price)), quantity * price);
            }
        }

        foreach (var (gift, givers) in kept.Gifts)
        {
            foreach (var (giver, quantity) in givers)
                shelf.Put(new GiftNote(giver, gift, quantity, today), 0);
        }

        shelf.Points += kept.Points;
        shelf.Latest = [.. kept.Latest.Concat(shelf.Latest.Where(note => villagers.Knows(note.Giver))).Take(GiftShelf.LatestShown)];
        return shelf;
    }
}
