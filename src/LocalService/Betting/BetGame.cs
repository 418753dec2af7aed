using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What a player has staked at a table, in a round that isn't over. He gets it back if the round never ends.</summary>
internal sealed class Stake : Entity
{
    public int Amount { get; set; }
}

/// <summary>One round of bets.</summary>
internal sealed record BetRound(long Start, long Stop, long Open)
{
    public bool TakesBets { get; set; }

    /// <summary>By player, then by target.</summary>
    public Dictionary<string, Dictionary<string, int>> Stakes { get; } = [];

    /// <summary>How many dice show each target.</summary>
    public IReadOnlyDictionary<string, int> Result { get; set; } = new Dictionary<string, int>();

    public JsonObject Describe() => new()
    {
        ["tsStartReceiveBet"] = Start,
        ["tsStopReceiveBet"] = Stop,
        ["tsOpen"] = Open,
        ["result"] = JsonSerializer.SerializeToNode(Result),
        ["dictPlayerBet"] = new JsonObject(Stakes.Select(player => KeyValuePair.Create<string, JsonNode?>(player.Key, new JsonObject(player.Value.Select(bet =>
            KeyValuePair.Create<string, JsonNode?>(bet.Key, new JsonObject { ["playerId"] = player.Key, ["amount"] = bet.Value, ["betTarget"] = bet.Key })))))),
    };
}

/// <summary>
/// The money of one table. Three dice are thrown; each that shows a target pays its stake once, and the stake comes back
/// with it. A stake leaves the purse in the same piece of work that notes it, so it is always in one of the two.
/// </summary>
internal sealed class BetGame(string currency, Store store, Random chance)
{
    private const int Dice = 3;

    public static IReadOnlyList<string> Targets { get; } = ["Seer", "Zazovuda", "Killer", "Fool", "Bodyguard", "Villager"];

    public string Currency => currency;

    public BetRound Now { get; private set; } = new(0, 0, 0);

    public BetRound? Last { get; private set; }

    /// <summary>The villagers at the table, and what they have in their pockets.</summary>
    public Dictionary<PlayerCard, int> Villagers { get; } = [];

    /// <summary>Gives back what was staked in rounds that a stop of the service has broken off.</summary>
    public static void GiveBackAll(Store store) => store.Run(() =>
    {
        foreach (var id in store.All<Stake>().Where(stake => stake.Amount > 0).Select(stake => stake.Id).ToArray())
        {
            var (playerId, currency) = (id[..id.LastIndexOf('/')], id[(id.LastIndexOf('/') + 1)..]);
            Return(store, playerId, currency);
        }
    });

    /// <summary>Begins the next round.</summary>
    public void Begin(long start, int betSeconds, int dicePause) => Now = new BetRound(start, start + betSeconds, start + betSeconds + dicePause);

    public void Bet(string playerId, string target, int amount)
    {
        if (!Now.TakesBets || !Targets.Contains(target) || amount < 1)
            return;
        var isPaid = store.Run(() =>
        {
            if (!store.Of<Purse>(playerId).Spend(currency, amount))
                return false;
            StakeOf(store, playerId, currency).Amount += amount;
            return true;
        });
        if (isPaid)
            Note(playerId, target, amount);
    }

    public void Bet(PlayerCard villager, string target, int amount)
    {
        if (Now.TakesBets && Villagers[villager] >= amount)
        {
            Villagers[villager] -= amount;
            Note(villager.PlayerId, target, amount);
        }
    }

    /// <summary>Gives a player back what he has staked, as long as bets are taken.</summary>
    public void Withdraw(string playerId)
    {
        if (Now.TakesBets && Now.Stakes.Remove(playerId))
            store.Run(() => Return(store, playerId, currency));
    }

    /// <summary>Throws the dice and pays everybody at once.</summary>
    public void Finish()
    {
        var result = chance.GetItems(Targets.ToArray(), Dice).CountBy(target => target).ToDictionary();
        store.Run(() =>
        {
            foreach (var (playerId, bets) in People())
            {
                store.Of<Purse>(playerId).Return(currency, (int)Math.Min(Prize(bets, result), int.MaxValue));
                StakeOf(store, playerId, currency).Amount = 0;
            }
        });
        foreach (var villager in Villagers.Keys.Where(villager => Now.Stakes.ContainsKey(villager.PlayerId)).ToArray())
            Villagers[villager] += (int)Prize(Now.Stakes[villager.PlayerId], result);
        Now.Result = result;
        Last = Now;
    }

    /// <summary>Ends a round that can't go on: everybody gets back what he has staked.</summary>
    public void BreakOff()
    {
        Now.TakesBets = false;
        store.Run(() =>
        {
            foreach (var (playerId, _) in People())
                Return(store, playerId, currency);
        });
        Now.Stakes.Clear();
    }

    private IEnumerable<KeyValuePair<string, Dictionary<string, int>>> People() => Now.Stakes.Where(player => !Villagers.Keys.Any(villager => villager.PlayerId == player.Key));

    private static long Prize(Dictionary<string, int> bets, Dictionary<string, int> result) =>
        bets.Where(bet => result.ContainsKey(bet.Key)).Sum(bet => (long)bet.Value * (1 + result[bet.Key]));

    private static Stake StakeOf(Store store, string playerId, string currency) => store.Of<Stake>($"{playerId}/{currency}");

    private static void Return(Store store, string playerId, string currency)
    {
        var stake = StakeOf(store, playerId, currency);
        store.Of<Purse>(playerId).Return(currency, stake.Amount);
        stake.Amount = 0;
    }

    private void Note(string playerId, string target, int amount)
    {
        var bets = Now.Stakes.TryGetValue(playerId, out var known) ? known : Now.Stakes[playerId] = [];
        bets[target] = bets.GetValueOrDefault(target) + amount;
    }
}
