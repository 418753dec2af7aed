using System.Collections.Concurrent;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// The socket on which players wait for a match. They gather one after the other, chat meanwhile, and when the table
/// is full everybody hears where the match takes place.
/// </summary>
internal sealed class Lobbies : SocketNamespace
{
    public const string TokenPurpose = "lobby";

    private readonly Lock gate = new();
    private readonly List<Lobby> lobbies = [];
    private readonly Dictionary<string, MatchRunner> offers = [];
    private readonly ConcurrentDictionary<string, bool> seeking = new();
    private readonly MatchService matches;
    private readonly IPlayers players;
    private readonly ITokens tokens;
    private readonly Regulars regulars;
    private readonly ServiceOptions options;

    public Lobbies(MatchService matches, IPlayers players, ITokens tokens, Regulars regulars, ServiceOptions options)
        : base("/events/mmk")
    {
        (this.matches, this.players, this.tokens, this.regulars, this.options) = (matches, players, tokens, regulars, options);
        On("chat", ["msg"], (client, data) => Chat(client, data.Text("msg")), price: Talk);
        On("hero_accept_match", [], (client, _) => AcceptOffer(client));
    }

    /// <summary>People and computer players who wait for one match.</summary>
    private sealed class Lobby(string id, string mode, string server, int seats)
    {
        public string Id { get; } = id;

        public string Mode { get; } = mode;

        public string Server { get; } = server;

        public int Seats { get; } = seats;

        public List<(SocketClient Client, PlayerCard[] Party)> Parties { get; } = [];

        public List<Regular> Regulars { get; } = [];

        /// <summary>Whoever is here, in the order of arrival.</summary>
        public List<PlayerCard> Arrivals { get; } = [];

        public int Free => Seats - Arrivals.Count;

        public bool Started { get; set; }
    }

    protected internal override string? Admit(SocketClient client) =>
        tokens.PlayerOf(TokenPurpose, client.Token) is { } playerId && (matches.TicketOf(playerId) is not null || matches.Running(playerId) is not null) ? playerId : null;

    protected internal override void Joined(SocketClient client)
    {
        // the match may have begun while his connection was down
        if (matches.TicketOf(client.PlayerId) is null && matches.Running(client.PlayerId) is not null)
        {
            TellFound(client);
            return;
        }

        if (matches.TicketOf(client.PlayerId) is not { } ticket || players.Find(client.PlayerId) is not { } card)
        {
            client.Disconnect();
            return;
        }

        if (ticket.Hero)
        {
            options.Follow(OfferSeat(client, ticket.Mode.Split('-')));
            return;
        }

        PlayerCard[] party = [card, .. ticket.Friends.Select(players.Find).OfType<PlayerCard>().Where(friend => friend.PlayerId != card.PlayerId)];
        lock (gate)
        {
            if (!IsHere(client) || TakeOwnPlace(client))
                return;
            var lobby = lobbies.FirstOrDefault(lobby => !lobby.Started && lobby.Mode == ticket.Mode && lobby.Server == card.Server && lobby.Free >= party.Length);
            if (lobby is null)
            {
                lobby = new Lobby("l" + Guid.NewGuid().ToString("N")[..8], ticket.Mode, card.Server, SeatsFor(ticket.Mode, card.Server));
                lobbies.Add(lobby);
                options.Follow(Gather(lobby));
            }

            lobby.Parties.Add((client, party));
            lobby.Arrivals.AddRange(party);
            ShowArrivals(lobby);
        }
    }

    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            if (!IsOnline(client.PlayerId))
                offers.Remove(client.PlayerId);
            foreach (var lobby in lobbies.Where(lobby => !lobby.Started).ToArray())
            {
                if (lobby.Parties.Find(party => party.Client == client) is { Party: { } party } place)
                {
                    lobby.Parties.Remove(place);
                    lobby.Arrivals.RemoveAll(party.Contains);
                    ShowArrivals(lobby);
                }
            }

            lobbies.RemoveAll(lobby => lobby.Parties.Count == 0);
        }
    }

    /// <summary>Whoever comes again moves to his new connection; nobody waits twice.</summary>
    private bool TakeOwnPlace(SocketClient client)
    {
        foreach (var lobby in lobbies)
        {
            var place = lobby.Parties.FindIndex(party => party.Client.PlayerId == client.PlayerId);
            if (place < 0)
                continue;
            var (older, party) = lobby.Parties[place];
            lobby.Parties[place] = (client, party);
            older.Disconnect();
            ShowArrivals(lobby);
            return true;
        }

        return false;
    }

    /// <summary>Lets computer players drop in until the table is full, and starts the match.</summary>
    private async Task Gather(Lobby lobby)
    {
        await options.Pause(0.6, 1.5);
        while (true)
        {
            lock (gate)
            {
                if (lobby.Parties.Count == 0)
                    return;
                if (lobby.Free <= 0)
                {
                    lobby.Started = true;
                    break;
                }

                var regular = regulars.Invite(lobby.Arrivals.Count + 1, Random.Shared, lobby.Parties.SelectMany(party => party.Party)).First(regular => lobby.Arrivals.TrueForAll(card => card.PlayerId != regular.Card.PlayerId));
                lobby.Regulars.Add(regular);
                lobby.Arrivals.Add(regular.Card);
                ShowArrivals(lobby);
                if (lobby.Regulars.Count == 3 && lobby.Parties.Any(party => party.Party.Any(card => card.Matches == 0)))
                    options.Follow(Reply(lobby, regular, Occasion.CheersNewcomer));
                else if (Random.Shared.Next(4) == 0)
                    options.Follow(Reply(lobby, regular, Occasion.Waits));
            }

            await options.Pause(0.3, 1.6);
        }

        await options.Pause(0.8, 1.2);
        Start(lobby);
    }

    private void Start(Lobby lobby)
    {
        (SocketClient Client, PlayerCard[] Party)[] parties;
        lock (gate)
        {
            lobbies.Remove(lobby);
            parties = [.. lobby.Parties];
        }

        if (parties.Length > 0)
        {
            matches.Start(new Table(lobby.Mode, lobby.Seats, [.. parties.Select(party => party.Party)]) { Regulars = lobby.Regulars });
            foreach (var (client, _) in parties)
                TellFound(client);
        }
    }

    private void TellFound(SocketClient client) =>
        client.Send("MatchFoundMessage", new JsonObject { ["type"] = "MatchFoundMessage", ["data"] = matches.Running(client.PlayerId) });

    /// <summary>The sizes that the client's settings tell the players who wait.</summary>
    private static int SeatsFor(string mode, string server) => mode == "TextMatch" ? 8 : server == "TH" ? 12 : 15;

    private static void ShowArrivals(Lobby lobby)
    {
        var update = new JsonObject
        {
            ["type"] = "update",
            ["MatchId"] = lobby.Id,
            ["status"] = lobby.Free > 0 ? "Starting" : "Start",
            ["data"] = new JsonArray([.. lobby.Arrivals.Select((card, index) => FoundMatch.Waiting(card, index + 1))]),
        };
        foreach (var (client, _) in lobby.Parties)
            client.Send("MatchUpdateMessage", update);
    }

    private SocketAnswer Chat(SocketClient client, string text)
    {
        text = text.Trim();
        lock (gate)
        {
            if (text.Length is > 0 and <= 300 && lobbies.FirstOrDefault(lobby => lobby.Parties.Any(party => party.Client == client)) is { } lobby)
            {
                Tell(lobby, lobby.Arrivals.First(card => card.PlayerId == client.PlayerId), text);
                if (lobby.Regulars.Count > 0)
                {
                    var heard = ComputerPlayer.PoliteAnswer(matches.Ear.Understand(text, [], -1));
                    options.Follow(Reply(lobby, lobby.Regulars[Random.Shared.Next(lobby.Regulars.Count)], heard, text));
                }
            }
        }

        return SocketAnswer.Done;
    }

    /// <summary>A computer player answers after a moment, unless the lobby has closed by then.</summary>
    private async Task Reply(Lobby lobby, Regular regular, Occasion occasion, string to = "")
    {
        await options.Pause(1.5, 4);
        var words = matches.PhrasesFor(lobby.Server, to);
        lock (gate)
        {
            string[] people = [.. lobby.Parties.Select(party => party.Client.PlayerId)];
            var resting = matches.Heard.Resting(people);
            string[] lines = [.. words.For(occasion, regular)];
            string[] fresh = [.. lines.Where(line => !resting.Contains(line))];
            if (lobbies.Contains(lobby) && lines.Length > 0)
            {
                var line = Any(fresh.Length > 0 ? fresh : lines);
                Array.ForEach(people, person => matches.Heard.Hear(person, line));
                Tell(lobby, regular.Card, line);
            }
        }

        static string Any(string[] of) => of[Random.Shared.Next(of.Length)];
    }

    private void Tell(Lobby lobby, PlayerCard sender, string text)
    {
        var line = new JsonObject
        {
            ["type"] = "MMK_CHAT_ROOM",
            ["data"] = new JsonObject { ["msg"] = text },
            ["sender"] = new JsonObject { ["DisplayName"] = sender.DisplayName, ["PlayfabId"] = sender.PlayerId, ["Avatar"] = JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(sender)) },
            ["req_id"] = Guid.NewGuid().ToString("N"),
            ["_id"] = Guid.NewGuid().ToString("N"),
            ["iat"] = options.Clock.GetUtcNow().ToUnixTimeSeconds(),
        };
        foreach (var (client, _) in lobby.Parties)
            client.Send("message", line);
    }

    /// <summary>Looks for a match that a hero could join, and asks him.</summary>
    private async Task OfferSeat(SocketClient client, string[] modes)
    {
        // however often somebody comes in, one match at a time is looked for
        if (!seeking.TryAdd(client.PlayerId, true))
            return;
        await options.Pause(2, 6);
        seeking.TryRemove(client.PlayerId, out _);
        var mode = modes[Random.Shared.Next(modes.Length)];
        if (matches.TicketOf(client.PlayerId) is null)
            return;
        lock (gate)
        {
            offers[client.PlayerId] = matches.FindForHero(mode, client.PlayerId);
        }

        Send(client.PlayerId, "SuitableMatchFoundMessage", new JsonObject { ["type"] = "SuitableMatchFoundMessage", ["gameMode"] = mode });
    }

    private SocketAnswer AcceptOffer(SocketClient client)
    {
        MatchRunner? runner;
        lock (gate)
        {
            offers.Remove(client.PlayerId, out runner);
        }

        if (runner is not null && matches.SeatHero(client.PlayerId, runner))
            TellFound(client);
        else
            client.Send("MatchNotFoundMessage", new JsonObject());
        return SocketAnswer.Done;
    }
}
