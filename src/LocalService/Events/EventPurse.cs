using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

/// <summary>What a player has in one run of a small or a dice event.</summary>
internal sealed class EventPurse : Entity, IPassing
{
    /// <summary>In which dress the run came.</summary>
    public int Dress { get; set; }

    /// <summary>Fireflies or dice.</summary>
    public int Coins
    {
        get;
        set
        {
            PaidCoins += Math.Max(0, field - value);
            field = value;
        }
    }

    public int Tickets
    {
        get;
        set
        {
            PaidTickets += Math.Max(0, field - value);
            field = value;
        }
    }

    /// <summary>What was paid since the service began.</summary>
    [JsonIgnore]
    public int PaidCoins { get; private set; }

    [JsonIgnore]
    public int PaidTickets { get; private set; }

    public HashSet<string> Taken { get; set; } = [];

    /// <summary>How often something with a limit was bought or exchanged.</summary>
    public Dictionary<string, int> Used { get; set; } = [];

    /// <summary>Cells and rounds of the two boards, "male" and "female".</summary>
    public Dictionary<string, BoardPlace> Boards { get; set; } = [];

    /// <summary>The day of the last daily gift, and on how many days there was one.</summary>
    public int LastDay { get; set; }

    public int Days { get; set; }

    /// <summary>What matches have brought on their last day.</summary>
    public int Earned { get; set; }

    public int EarnedDay { get; set; }

    /// <summary>Adds what a match pays, up to the most for a day, and tells how much that was.</summary>
    public int Earn(int today, int amount, int mostADay)
    {
        (EarnedDay, Earned) = (today, EarnedDay == today ? Earned : 0);
        amount = Math.Min(amount, mostADay - Earned);
        Earned += amount;
        Coins += amount;
        return amount;
    }
}

internal sealed record BoardPlace(int Position, int Round);

/// <summary>Things that belong to an event, beside those that go into the bag.</summary>
internal static class EventGoods
{
    /// <summary>Gives a reward of an event: its own currency and tickets stay in the event's purse.</summary>
    public static void Give(this Rewards rewards, string playerId, EventPurse purse, string id, int quantity, Haul haul)
    {
        switch (id)
        {
            case "currency_event":
                purse.Coins += quantity;
                break;
            case "ticket_spin":
                purse.Tickets += quantity;
                break;
            default:
                rewards.Give(playerId, id, quantity, haul);
                break;
        }
    }

    /// <summary>Gives what a pack of an event's shop holds, if the player may still have one.</summary>
    public static bool GivePack(this Rewards rewards, string playerId, EventPurse purse, PackShop shop, string packId, Haul haul)
    {
        if (shop.ListIap.FirstOrDefault(pack => pack.ItemId == packId) is not { CustomData: var contents } pack
            || purse.Used.GetValueOrDefault(packId) >= contents.Limit)
            return false;
        purse.Used[packId] = purse.Used.GetValueOrDefault(packId) + 1;
        rewards.Give(playerId, purse, "currency_event", contents.CurrencyEvent, haul);
        rewards.Give(playerId, purse, "ticket_spin", contents.TicketSpin, haul);
        rewards.Give(playerId, "fragEpic", contents.FragEpic, haul);
        rewards.Give(playerId, "fragRare", contents.FragRare, haul);
        foreach (var (currency, amount) in pack.Money)
            rewards.Give(playerId, currency, amount, haul);
        return true;
    }
}
