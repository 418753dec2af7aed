using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

internal sealed record FreshGift(string Receiver, string Item, int Quantity);

/// <summary>The gift that each player has sent last, so that it can be seen flying in a match, once.</summary>
internal sealed class FreshGifts
{
    private readonly ConcurrentDictionary<string, FreshGift> latest = new();

    public void Note(string giver, FreshGift gift) => latest[giver] = gift;

    public bool Take(string giver, FreshGift gift) => latest.TryRemove(KeyValuePair.Create(giver, gift));
}
