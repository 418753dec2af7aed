/*
 * Plays timed betting rounds at two tables and keeps their clients informed. The first client to
 * join an idle table starts Run, which opens the bets, lets the villagers stake, closes the bets
 * and finishes the round; Finish begins another only if somebody is still connected. Messages from
 * clients go through Change to the table's BetGame, which moves the money. Socket handlers and
 * running rounds share this state, so they change it under one gate. Show bundles changes into
 * room messages, while chat goes out at once.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The two tables, one for gold and one for gems, at which people bet on what three dice will show.</summary>
internal sealed partial class BetTable : SocketNamespace
{
    /// <summary>Players' clocks run up to so many seconds ahead. Who begins early shouldn't lose his bet.</summary>
    private const int EarlySeconds = 2;

    /// <summary>
    /// The thread that holds it may enter again. Joined calls Run inside it, and Run goes on
    /// synchronously as long as its waits take no time, so Open may lock a second time.
    /// </summary>
    private readonly Lock gate = new();
    private readonly Dictionary<string, Table> tables;
    private readonly Store store;
    private readonly IPlayers players;
    private readonly Regulars villagers;
    private readonly MatchService matches;
    private readonly ServiceOptions options;
    private readonly JsonNode rules;

    public BetTable(Store store, IPlayers players, Regulars villagers, MatchService matches, GameData data, ServiceOptions options)
        : base("/events/qbt")
    {
        (this.store, this.players, this.villagers, this.matches, this.options) = (store, players, villagers, matches, options);
        rules = data.Setting("QbtSetting");
        tables = new[] { "GL", "GM" }.ToDictionary(currency => currency, currency => new Table(new BetGame(currency, store, Random.Shared)));
        // Must come before any bet: the tables start with empty rounds, so whatever the store
        // still holds as staked belongs to none of them. Later it would also pay out stakes of a
        // running round.
        BetGame.GiveBackAll(store);
        On("bet", ["room_id", "target", "amount"], (client, bet) => Change(client, game => game.Bet(client.PlayerId, bet.Text("target"), bet.Number("amount"))));
        On("withdraw", ["room_id"], (client, _) => Change(client, game => game.Withdraw(client.PlayerId)));
        // Changes nothing; it goes through Change for the sake of Show, which sends the state to
        // the whole table.
        On("fetch_player_info", ["room_id"], (client, _) => Change(client, static _ => { }));
        On("chat", ["room_id", "msg"], Chat, price: Talk);
    }

    private sealed class Table(BetGame game)
    {
        public BetGame Game => game;

        public bool IsRunning { get; set; }

        /// <summary>Something has changed that the others are about to see.</summary>
        public bool HasNews { get; set; }
    }

    /// <summary>
    /// Only a currency that has a table gets a player id here. TableOf counts on it, as its lookup
    /// throws on an unknown key.
    /// </summary>
    protected internal override string? Admit(SocketClient client) => tables.ContainsKey(client.Query("currency")) ? players.FromAccessToken(client.Token) : null;

    protected internal override void Joined(SocketClient client)
    {
        lock (gate)
        {
            var table = TableOf(client);
            if (!table.IsRunning)
            {
                // An idle table still has its finished round as Now. Begin replaces Now, so
                // anything left in it has to be settled first; stakes that were paid out stand at
                // 0 and bring nothing more.
                table.Game.BreakOff();
                Begin(table, Rule("delayBeforeOpen"));
                options.Follow(Run(table));
            }

            Show(table);
        }
    }

    /// <summary>Who gets up while bets are still taken takes his money along. The last of his windows counts.</summary>
    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            var table = TableOf(client);
            // Once bets are closed Withdraw does nothing: the stake stays in the round, and Finish
            // pays the prize into his purse though he is gone.
            if (!PeopleAt(table).Contains(client.PlayerId))
                table.Game.Withdraw(client.PlayerId);
            Show(table);
        }
    }

    private Table TableOf(SocketClient client) => tables[client.Query("currency")];

    private IEnumerable<string> PeopleAt(Table table) => Clients.Where(client => TableOf(client) == table).Select(client => client.PlayerId).Distinct();

    private int Rule(string name) => rules["server"]![name]!.GetValue<int>();

    private long Seconds() => options.WallClock.GetUtcNow().ToUnixTimeSeconds();

    /// <summary>
    /// The quick pace makes 40 seconds 2. A start that has already passed gives a negative number,
    /// which Task.Delay would refuse, hence the 0.
    /// </summary>
    private Task Wait(double seconds) => Task.Delay(TimeSpan.FromSeconds(Math.Max(0, options.Pace == MatchPace.Quick ? seconds / 20 : seconds)));

    private void Begin(Table table, int pause)
    {
        table.IsRunning = true;
        // If the pause is 10, betDuration 20 and delayBeforeOpen 5, a call at second 100 gives
        // start 110, stop 130 and dice at 135.
        table.Game.Begin(Seconds() + pause, Rule("betDuration"), Rule("delayBeforeOpen"));
        Gather(table.Game);
    }

    /// <summary>Round follows round as long as people are at the table. One that fails gives everybody his stake back.</summary>
    private async Task Run(Table table)
    {
        try
        {
            while (table.IsRunning)
            {
                // Bets open EarlySeconds before the announced start; the second wait makes up for
                // it, so that villagers don't bet before the start.
                await Wait(table.Game.Now.Start - Seconds() - EarlySeconds);
                Open(table, true);
                await Wait(EarlySeconds);
                await LetVillagersBet(table);
                Open(table, false);
                await Wait(Rule("delayBeforeOpen"));
                Finish(table);
            }
        }
        catch (Exception) when (store.IsClosed)
        {
            // the next start gives the stakes back
        }
        catch
        {
            lock (gate)
            {
                table.IsRunning = false;
                // Comes before Begin, which would replace the round and with it the list of who is
                // owed. With nobody there IsRunning stays false, and the next to join starts the
                // table.
                table.Game.BreakOff();
                if (PeopleAt(table).Any())
                {
                    Begin(table, Rule("delayAfterOpen"));
                    options.Follow(Run(table));
                    Show(table);
                }
            }

            // The new Run is already under way; this only lets the task of the failed one end with
            // its error.
            throw;
        }
    }

    private void Open(Table table, bool isOpen)
    {
        lock (gate)
        {
            table.Game.Now.TakesBets = isOpen;
        }
    }

    private void Finish(Table table)
    {
        lock (gate)
        {
            // Pays while Now is still the round that was played, and keeps it as Last. TalkOver is
            // given Last because Now is the next round by then.
            table.Game.Finish();
            table.IsRunning = PeopleAt(table).Any();
            if (table.IsRunning)
            {
                Begin(table, Rule("delayAfterOpen"));
                Show(table);
                options.Follow(TalkOver(table, table.Game.Last!));
            }
        }
    }

    private SocketAnswer Change(SocketClient client, Action<BetGame> change)
    {
        lock (gate)
        {
            // A bet that the game turns down changes nothing, yet the answer is Done all the same;
            // the client sees the outcome in the room message.
            change(TableOf(client).Game);
            Show(TableOf(client));
        }

        return SocketAnswer.Done;
    }

    private SocketAnswer Chat(SocketClient client, JsonObject data)
    {
        var text = data.Text("msg").Trim();
        // Blank messages and those over 300 UTF-16 units are dropped without an error.
        if (text.Length is > 0 and <= 300)
            Say(TableOf(client), client.PlayerId, text);
        return SocketAnswer.Done;
    }

    private void Say(Table table, string playerId, string text) =>
        Tell(table, new JsonObject { ["type"] = "QBT_CHAT_ROOM", ["data"] = new JsonObject { ["msg"] = text }, ["sender"] = new JsonObject { ["uid"] = playerId } });

    /// <summary>Shows the table to everybody, however much happens at it only a few times a second.</summary>
    private void Show(Table table)
    {
        // Callers hold the gate. Five bets within 100 milliseconds start one ShowSoon, and its
        // single message covers them all.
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
            // Reset under the same lock that describes the table: a later change finds it false
            // and orders a message of its own.
            table.HasNews = false;
            if (!store.IsClosed)
                Tell(table, Describe(table));
        }
    }

    private JsonObject Describe(Table table)
    {
        var game = table.Game;
        // Players' budgets come from their purses, villagers' from their pockets in the game. Both
        // are already less what is staked in this round.
        var people = PeopleAt(table)
            .Select(id => (Card: players.Find(id)!, Budget: store.Run(() => store.Of<Purse>(id).Balance(game.Currency))))
            .Concat(game.Villagers.Select(villager => (Card: villager.Key, Budget: villager.Value))).ToList();
        return new JsonObject
        {
            ["type"] = "QBT_UPDATE_ROOM_BET",
            ["room"] = new JsonObject
            {
                ["id"] = "table_" + game.Currency,
                ["playCurrency"] = game.Currency,
                ["playerCount"] = people.Count,
                ["dictPlayer"] = new JsonObject(people.Select(person => KeyValuePair.Create<string, JsonNode?>(person.Card.PlayerId, new JsonObject
                {
                    ["playerId"] = person.Card.PlayerId,
                    ["displayName"] = person.Card.DisplayName,
                    ["avatar"] = JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(person.Card)),
                    ["budget"] = person.Budget,
                }))),
                ["currentPlayTable"] = game.Now.Describe(),
                ["lastPlayTable"] = game.Last?.Describe(),
                ["tsNow"] = Seconds(),
            },
        };
    }

    private void Tell(Table table, JsonObject message)
    {
        // Goes by connection, not by player: somebody with two windows at the table gets it in
        // both.
        foreach (var client in Clients.Where(client => TableOf(client) == table))
            client.Send("message", message);
    }
}
