/*
 * Runs two betting tables over a socket, with a `Table` in memory for each currency and a single
 * `gate` lock around changes to both. The first visitor starts `Run`, which takes round after
 * round through waiting, betting, closing and `Finish`, and ends after a round when nobody is
 * connected to the table. A player's bet is kept twice: by target in `Round.Stakes`, from which
 * the payout is worked out, and as a sum in the stored `Stake`, from which it can be returned
 * after a restart. Villagers' bets and pockets live in memory only. Changes end in `Show`, which
 * gathers them into one message for the table.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What a player has staked at a table, in a round that isn't over. He gets it back if the round never ends.</summary>
internal sealed class Stake : Entity
{
    /// <summary>
    /// The `Id` of the round in which the player last bet at this table. `GiveBack` compares it
    /// with the current round to tell a live stake from an abandoned one.
    /// </summary>
    public string Round { get; set; } = "";

    /// <summary>
    /// The sum over all targets: 100 on Seer and 50 on Fool make 150. It is 0 once the stake has
    /// been paid out or returned, so returning it again adds nothing.
    /// </summary>
    public int Amount { get; set; }
}

/// <summary>The two tables, one for gold and one for gems, at which people bet on what three dice will show.</summary>
internal sealed class BetTable : SocketNamespace
{
    private const int Dice = 3;
    /// <summary>
    /// Both how many villagers are kept at a table and how many villager bets are tried in a round;
    /// `Run` splits the betting time into as many parts.
    /// </summary>
    private const int Regulars = 4;

    /// <summary>
    /// Each die picks one of these with equal chance, and `Bet` refuses any other name.
    /// </summary>
    private static readonly string[] Targets = ["Seer", "Zazovuda", "Killer", "Fool", "Bodyguard", "Villager"];

    private readonly Lock gate = new();
    private readonly Dictionary<string, Table> tables = new[] { "GL", "GM" }.ToDictionary(currency => currency, currency => new Table(currency));
    private readonly Store store;
    private readonly IPlayers players;
    private readonly Regulars villagers;
    private readonly ServiceOptions options;
    private readonly JsonNode rules;

    public BetTable(Store store, IPlayers players, Regulars villagers, GameData data, ServiceOptions options)
        : base("/events/qbt")
    {
        (this.store, this.players, this.villagers, this.options) = (store, players, villagers, options);
        rules = data.Setting("QbtSetting");
        On("bet", ["room_id", "target", "amount"], (client, bet) => Change(client, table => Bet(table, client.PlayerId, bet.Text("target"), bet.Number("amount"))));
        On("withdraw", ["room_id"], (client, _) => Change(client, table => Withdraw(table, client.PlayerId)));
        On("fetch_player_info", ["room_id"], (client, _) => ShowTo(client));
        On("chat", ["room_id", "msg"], Chat, price: Talk);
    }

    /// <summary>
    /// What happens at one table. Its state is changed only while `gate` is held.
    /// </summary>
    private sealed class Table(string currency)
    {
        public string Currency => currency;

        public bool IsRunning { get; set; }

        /// <summary>Something has changed that the others are about to see.</summary>
        public bool HasNews { get; set; }

        /// <summary>
        /// The first value takes no bets but has an `Id` of its own, so `GiveBack` can already
        /// compare with it before any round was opened.
        /// </summary>
        public Round Now { get; set; } = new(0, 0, 0);

        public Round? Last { get; set; }

        /// <summary>The villagers at the table, and what they have in their pockets.</summary>
        public Dictionary<PlayerCard, int> Villagers { get; } = [];
    }

    /// <summary>
    /// One round, with its times in Unix seconds. Each round gets a new object instead of a reset
    /// one, so that `Last` can go on showing the stakes and result of the one before.
    /// </summary>
    private sealed record Round(long Start, long Stop, long Open)
    {
        public string Id { get; } = Guid.NewGuid().ToString("N");

        public bool TakesBets { get; set; }

        public Dictionary<string, Dictionary<string, int>> Stakes { get; } = [];

        public IReadOnlyDictionary<string, int> Result { get; set; } = new Dictionary<string, int>();

        /// <summary>
        /// Builds new nodes on each call, because a `JsonNode` can have only one parent. The bets
        /// are nested by player and then by target.
        /// </summary>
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
    /// Only a currency that has a table gets past this check; `TableOf` relies on it and looks the
    /// table up without another one.
    /// </summary>
    protected internal override string? Admit(SocketClient client) => tables.ContainsKey(client.Query("currency")) ? players.FromAccessToken(client.Token) : null;

    protected internal override void Joined(SocketClient client)
    {
        lock (gate)
        {
            var table = TableOf(client);
            GiveBack(table, client.PlayerId);
            // A loop that ended has left an opened round behind, but its times may have passed
            // since, so the first visitor gets a new one.
            if (!table.IsRunning)
            {
                table.IsRunning = true;
                Open(table, Rule("delayBeforeOpen"));
                options.Follow(Run(table));
            }

            Show(table);
        }
    }

    /// <summary>
    /// Stakes stay on the table when a player leaves: the round is played to its end, and `Finish`
    /// pays him even if he is away.
    /// </summary>
    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            Show(TableOf(client));
        }
    }

    private Table TableOf(SocketClient client) => tables[client.Query("currency")];

    private int Rule(string name) => rules["server"]![name]!.GetValue<int>();

    /// <summary>
    /// Quick pace shortens only the waiting, 20 seconds to 1. The times written in a `Round` aren't
    /// scaled.
    /// </summary>
    private Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(options.Pace == MatchPace.Quick ? seconds / 20 : seconds));

    /// <summary>Round follows round as long as people are at the table.</summary>
    private async Task Run(Table table)
    {
        while (true)
        {
            await Wait(table.Now.Start - options.WallClock.GetUtcNow().ToUnixTimeSeconds());
            lock (gate)
            {
                table.Now.TakesBets = true;
            }

            for (var i = 0; i < Regulars; i++)
            {
                // With a `betDuration` of 20, villagers get their turns after 5, 10, 15 and 20
                // seconds, the last one just before betting closes. The waits stay outside the
                // lock, so players can bet meanwhile.
                await Wait((double)Rule("betDuration") / Regulars);
                LetVillagerBet(table);
            }

            lock (gate)
            {
                table.Now.TakesBets = false;
            }

            await Wait(Rule("delayBeforeOpen"));
            lock (gate)
            {
                Finish(table);
                // Decided under the same lock in which `Joined` reads it: a newcomer either finds
                // this loop still going on or starts the next, and a table never has two.
                table.IsRunning = Clients.Any(client => TableOf(client) == table);
                if (!table.IsRunning)
                {
                    return;
                }
            }
        }
    }

    private void Open(Table table, int delay)
    {
        // With a `betDuration` of 20 and a `delayBeforeOpen` of 5, a start at 1000 gives a stop at
        // 1020 and the dice at 1025.
        var start = options.WallClock.GetUtcNow().ToUnixTimeSeconds() + delay;
        var stop = start + Rule("betDuration");
        table.Now = new Round(start, stop, stop + Rule("delayBeforeOpen"));
        while (table.Villagers.Count < Regulars)
        {
            // `TryAdd` passes over a villager who already sits here, so the loop goes on until
            // four different ones do; the village must have that many. The upper bounds are
            // exclusive: pockets hold 2000 to 8900 in steps of 100 for GL, otherwise 20 to 199.
            // Those who stay keep what they have.
            table.Villagers.TryAdd(villagers.Invite(1, Random.Shared)[0].Card, table.Currency == "GL" ? Random.Shared.Next(20, 90) * 100 : Random.Shared.Next(20, 200));
        }
    }

    /// <summary>Throws the dice and pays. Each die that shows a target pays its stake once more.</summary>
    private void Finish(Table table)
    {
        var round = table.Now;
        // The same target can come up more than once: Seer, Seer, Fool becomes Seer 2 and Fool 1.
        // Targets that no die shows are missing from the result.
        round.Result = Random.Shared.GetItems(Targets, Dice).CountBy(target => target).ToDictionary();
        store.Run(() =>
        {
            foreach (var (playerId, bets) in round.Stakes)
            {
                // The stake was taken when the bet was made, so the 1 gives it back. With Seer 2
                // and Fool 1, 100 on Seer pays 300, 100 on Fool pays 200 and 100 on Killer
                // nothing. Counting in `long` keeps large stakes from overflowing.
                var won = bets.Where(bet => round.Result.ContainsKey(bet.Key)).Sum(bet => (long)bet.Value * (1 + round.Result[bet.Key]));
                if (villagers.Find(playerId) is { } villager)
                {
                    // Needs the villager to be at the table still, which is why the poor ones are
                    // sent away only after the payout.
                    table.Villagers[villager] += (int)won;
                }
                else
                {
                    store.Of<Purse>(playerId).Return(table.Currency, (int)Math.Min(won, int.MaxValue));
                    // Cleared together with the payment, or `GiveBack` would return a stake that
                    // has already been settled.
                    StakeOf(table, playerId).Amount = 0;
                }
            }
        });
        // Must come before `Open`, which fills the empty seats for the next round.
        foreach (var (poor, _) in table.Villagers.Where(villager => villager.Value < 10).ToArray())
        {
            table.Villagers.Remove(poor);
        }

        table.Last = round;
        Open(table, Rule("delayAfterOpen"));
        Show(table);
    }

    /// <summary>
    /// Makes a change and shows the table, both under the lock. The answer is the same when a bet
    /// was turned down; the player learns the outcome from the table's next message.
    /// </summary>
    private SocketAnswer Change(SocketClient client, Action<Table> change)
    {
        lock (gate)
        {
            change(TableOf(client));
            Show(TableOf(client));
        }

        return SocketAnswer.Done;
    }

    private void Bet(Table table, string playerId, string target, int amount)
    {
        if (!table.Now.TakesBets || !Targets.Contains(target) || amount < 1)
        {
            return;
        }

        // The purse pays and the stake is noted in one `store.Run`; only when that has succeeded
        // does the bet count in the round.
        var isPaid = store.Run(() =>
        {
            if (!store.Of<Purse>(playerId).Spend(table.Currency, amount))
            {
                return false;
            }

            // Adding to the old amount is right because `Finish`, `Withdraw` and `GiveBack` leave
            // 0 behind, so whatever is there belongs to this round.
            var stake = StakeOf(table, playerId);
            (stake.Round, stake.Amount) = (table.Now.Id, stake.Amount + amount);
            return true;
        });
        if (isPaid)
        {
            AddStake(table.Now, playerId, target, amount);
        }
    }

    private static void AddStake(Round round, string playerId, string target, int amount)
    {
        var bets = round.Stakes.TryGetValue(playerId, out var known) ? known : round.Stakes[playerId] = [];
        bets[target] = bets.GetValueOrDefault(target) + amount;
    }

    private void Withdraw(Table table, string playerId)
    {
        // Takes back the bets on all targets at once. Removing them first makes a second request
        // find nothing to return.
        if (table.Now.TakesBets && table.Now.Stakes.Remove(playerId))
        {
            Return(table, playerId);
        }
    }

    private Stake StakeOf(Table table, string playerId) => store.Of<Stake>($"{playerId}/{table.Currency}");

    /// <summary>Gives back the stake of a round that nobody finishes any more, because the service was stopped.</summary>
    private void GiveBack(Table table, string playerId)
    {
        // After a restart the stored `Id` matches no round, and the stake goes back. Whoever
        // merely reconnects during his round has the matching one, and his bets stand.
        if (store.Run(() => StakeOf(table, playerId).Round) != table.Now.Id)
        {
            Return(table, playerId);
        }
    }

    private void Return(Table table, string playerId) => store.Run(() =>
    {
        var stake = StakeOf(table, playerId);
        store.Of<Purse>(playerId).Return(table.Currency, stake.Amount);
        stake.Amount = 0;
    });

    private void LetVillagerBet(Table table)
    {
        lock (gate)
        {
            var (villager, budget) = table.Villagers.ElementAt(Random.Shared.Next(table.Villagers.Count));
            var options = rules["client"]!["betSetting"]![table.Currency == "GL" ? "lsGoldBet" : "lsGemBet"]!.AsArray();
            var amount = options[Random.Shared.Next(options.Count)]!.GetValue<int>();
            // A villager who draws more than he has left lets his turn pass.
            if (amount <= budget)
            {
                table.Villagers[villager] -= amount;
                AddStake(table.Now, villager.PlayerId, Targets[Random.Shared.Next(Targets.Length)], amount);
                Show(table);
            }
        }
    }

    /// <summary>
    /// Blank or overlong messages are dropped, though the answer is the same.
    /// </summary>
    private SocketAnswer Chat(SocketClient client, JsonObject data)
    {
        var text = data.Text("msg").Trim();
        if (text.Length is > 0 and <= 300)
        {
            Tell(TableOf(client), new JsonObject { ["type"] = "QBT_CHAT_ROOM", ["data"] = new JsonObject { ["msg"] = text }, ["sender"] = new JsonObject { ["uid"] = client.PlayerId } });
        }

        return SocketAnswer.Done;
    }

    /// <summary>Shows the table to everybody, however much happens at it only a few times a second.</summary>
    private void Show(Table table)
    {
        // The first change starts a timer of 100 milliseconds, and those that follow within it are
        // covered by the same message, since the table is described only when it is sent. Callers
        // hold `gate`.
        if (!table.HasNews)
        {
            table.HasNews = true;
            options.Follow(ShowSoon(table));
        }
    }

    private async Task ShowSoon(Table table)
    {
        await Task.Delay(100);
        lock (gate)
        {
            // Cleared before the message is built: if that failed with the flag still set, `Show`
            // would never send again.
            table.HasNews = false;
            Tell(table, Describe(table));
        }
    }

    private SocketAnswer ShowTo(SocketClient client)
    {
        lock (gate)
        {
            client.Send("message", Describe(TableOf(client)));
        }

        return SocketAnswer.Done;
    }

    private JsonObject Describe(Table table)
    {
        // A player with several connections is listed once. Players' budgets come from their
        // purses, villagers' from their pockets at the table, and both count as people here.
        var people = Clients.Where(client => TableOf(client) == table).Select(client => client.PlayerId).Distinct()
            .Select(id => (Card: players.Find(id)!, Budget: store.Run(() => store.Of<Purse>(id).Balance(table.Currency))))
            .Concat(table.Villagers.Select(villager => (Card: villager.Key, Budget: villager.Value))).ToList();
        return new JsonObject
        {
            ["type"] = "QBT_UPDATE_ROOM_BET",
            ["room"] = new JsonObject
            {
                ["id"] = "table_" + table.Currency,
                ["playCurrency"] = table.Currency,
                ["playerCount"] = people.Count,
                ["dictPlayer"] = new JsonObject(people.Select(person => KeyValuePair.Create<string, JsonNode?>(person.Card.PlayerId, new JsonObject
                {
                    ["playerId"] = person.Card.PlayerId,
                    ["displayName"] = person.Card.DisplayName,
                    ["avatar"] = JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(person.Card)),
                    ["budget"] = person.Budget,
                }))),
                ["currentPlayTable"] = table.Now.Describe(),
                ["lastPlayTable"] = table.Last?.Describe(),
                ["tsNow"] = options.WallClock.GetUtcNow().ToUnixTimeSeconds(),
            },
        };
    }

    private void Tell(Table table, JsonObject message)
    {
        foreach (var client in Clients.Where(client => TableOf(client) == table))
        {
            client.Send("message", message);
        }
    }
}
