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

    /// <summary>From this level on somebody can search among experts alone.</summary>
    public const int ExpertLevel = 30;

    /// <summary>So long a search outlives its connection.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(30);

    /// <summary>So many times, about a second each, a full table looks whether somebody comes back whose line broke.</summary>
    private const int LongestWait = 10;

    private readonly Lock gate = new();
    private readonly List<Lobby> lobbies = [];

    /// <summary>The match in which a hero could take a seat, for as long as he searches.</summary>
    private readonly Dictionary<string, (Ticket Ticket, MatchRunner Match)> offers = [];
    private readonly ConcurrentDictionary<string, bool> seeking = new();
    private readonly MatchService matches;
    private readonly IPlayers players;
    private readonly Tokens tokens;
    private readonly Regulars regulars;
    private readonly ServiceOptions options;

    public Lobbies(MatchService matches, IPlayers players, Tokens tokens, Regulars regulars, ServiceOptions options)
        : base("/events/mmk")
    {
        (this.matches, this.players, this.tokens, this.regulars, this.options) = (matches, players, tokens, regulars, options);
        On("chat", ["msg", "req_id"], (client, data) => Chat(client, data.Text("msg"), data.Text("req_id")), price: Talk);
        On("hero_accept_match", [], (client, _) => AcceptOffer(client));
        matches.Tickets.Opened += ticket => options.Follow(Expire(ticket));
        matches.Tickets.Changed += DropLeavers;
    }

    /// <summary>Those who came with one search, and the connection on which they are told.</summary>
    private sealed record Party(SocketClient Client, Ticket Ticket, PlayerCard[] People)
    {
        /// <summary>What was said since they came.</summary>
        public List<JsonObject> Lines { get; } = [];
    }

    /// <summary>People and computer players who wait for one match.</summary>
    private sealed class Lobby(string id, string mode, string server, int seats, bool onlyExperts)
    {
        public string Id { get; } = id;

        public string Mode { get; } = mode;

        public string Server { get; } = server;

        public int Seats { get; } = seats;

        public bool OnlyExperts { get; } = onlyExperts;

        public List<Party> Parties { get; } = [];

        public List<Regular> Regulars { get; } = [];

        /// <summary>Whoever is here, in the order of arrival.</summary>
        public List<PlayerCard> Arrivals { get; } = [];

        public int Free => Seats - Arrivals.Count;

        /// <summary>What somebody said while there was nobody to answer.</summary>
        public string? Unanswered { get; set; }

        /// <summary>What computer players have said here, as it stands in the book.</summary>
        public HashSet<string> Said { get; } = [];

        public bool Started { get; set; }
    }

    protected internal override string? Admit(SocketClient client) =>
        tokens.PlayerOf(TokenPurpose, client.Token) is { } playerId && (matches.IsSearching(playerId) || matches.Running(playerId) is not null) ? playerId : null;

    protected internal override void Joined(SocketClient client)
    {
        if (matches.Tickets.LedBy(client.PlayerId) is not { } ticket)
        {
            // the match may have begun while his connection was down
            if (matches.Running(client.PlayerId) is not null)
                TellFound(client);
            else
                client.Disconnect();
            return;
        }

        if (ticket.IsHero)
        {
            options.Follow(OfferSeat(client, ticket.Mode.Split('-')));
            return;
        }

        PlayerCard[] people = [.. ticket.Members.Select(players.Find).OfType<PlayerCard>()];
        lock (gate)
        {
            if (!IsHere(client) || TakeOwnPlace(client, ticket))
                return;
            var server = people[0].Server;
            var lobby = lobbies.FirstOrDefault(lobby =>
                !lobby.Started
                && lobby.Mode == ticket.Mode
                && lobby.Server == server
                && lobby.OnlyExperts == ticket.OnlyExperts
                && lobby.Free >= people.Length
                && !lobby.Regulars.Exists(regular => ticket.Company.Contains(regular.Card.PlayerId)));
            if (lobby is null)
            {
                lobby = new Lobby("l" + Guid.NewGuid().ToString("N")[..8], ticket.Mode, server, SeatsFor(ticket.Mode, server), ticket.OnlyExperts);
                lobbies.Add(lobby);
                options.Follow(Gather(lobby));
            }

            lobby.Parties.Add(new Party(client, ticket, people));
            lobby.Arrivals.AddRange(people);
        }

        // somebody may have left in this very moment
        DropLeavers(ticket);
    }

    protected internal override void Left(SocketClient client)
    {
        Ticket? ticket = null;
        lock (gate)
        {
            if (!IsOnline(client.PlayerId))
                offers.Remove(client.PlayerId);
            foreach (var lobby in lobbies.Where(static lobby => !lobby.Started).ToArray())
            {
                if (lobby.Parties.Find(party => party.Client == client) is not { } party)
                    continue;
                ticket = party.Ticket;

                // who has only lost his line keeps his place for a while
                if (!client.HasSaidGoodbye)
                    continue;
                lobby.Parties.Remove(party);
                lobby.Arrivals.RemoveAll(party.People.Contains);
                ShowArrivals(lobby);
            }

            lobbies.RemoveAll(static lobby => lobby.Parties.Count == 0);
        }

        ticket ??= matches.Tickets.LedBy(client.PlayerId);
        if (ticket is null || IsOnline(client.PlayerId))
            return;
        if (client.HasSaidGoodbye)
            End(ticket);
        else
            options.Follow(Expire(ticket));
    }

    /// <summary>Whoever comes again moves to his new connection; nobody waits twice.</summary>
    private bool TakeOwnPlace(SocketClient client, Ticket ticket)
    {
        foreach (var lobby in lobbies)
        {
            var place = lobby.Parties.FindIndex(party => party.Ticket == ticket);
            if (place < 0)
                continue;
            var older = lobby.Parties[place];
            lobby.Parties[place] = older with { Client = client };
            older.Client.Disconnect();
            ShowArrivals(lobby);

            // what was said while his line was down; he knows by its number what he has read already
            foreach (var line in older.Lines)
                client.Send("message", line);
            return true;
        }

        return false;
    }

    /// <summary>Somebody has left his party, or searches for something else: his place at the table is free.</summary>
    private void DropLeavers(Ticket ticket)
    {
        lock (gate)
        {
            if (lobbies.Find(lobby => lobby.Parties.Exists(party => party.Ticket == ticket)) is not { } lobby)
                return;
            var place = lobby.Parties.FindIndex(party => party.Ticket == ticket);
            var (party, members) = (lobby.Parties[place], ticket.Members);
            PlayerCard[] staying = [.. party.People.Where(card => members.Contains(card.PlayerId))];
            lobby.Arrivals.RemoveAll(card => party.People.Contains(card) && !staying.Contains(card));
            if (staying.Length > 0)
                lobby.Parties[place] = party with { People = staying };
            else
                lobby.Parties.RemoveAt(place);
            ShowArrivals(lobby);
            lobbies.RemoveAll(static lobby => lobby.Parties.Count == 0);
        }
    }

    /// <summary>A search that nobody follows any more is over.</summary>
    private async Task Expire(Ticket ticket)
    {
        await Task.Delay(Patience);
        if (!IsOnline(ticket.LeaderId))
            End(ticket);
    }

    private void End(Ticket ticket)
    {
        if (matches.Tickets.LedBy(ticket.LeaderId) == ticket)
            matches.Tickets.Leave(ticket.LeaderId);
    }

    /// <summary>Lets computer players drop in until the table is full, and starts the match.</summary>
    private async Task Gather(Lobby lobby)
    {
        await options.Pause(0.6, 1.5);
        var waits = 0;
        while (true)
        {
            lock (gate)
            {
                if (lobby.Parties.Count == 0)
                    return;
                if (lobby.Free > 0)
                {
                    Invite(lobby);
                }
                else if (lobby.Parties.TrueForAll(party => IsHere(party.Client)) || (++waits > LongestWait && lobby.Parties.Exists(party => IsHere(party.Client))))
                {
                    lobby.Started = true;
                    break;
                }
            }

            await options.Pause(0.3, 1.6);
        }

        await options.Pause(0.8, 1.2);
        Start(lobby);
    }

    /// <summary>A computer player comes in, and may have something to say.</summary>
    private void Invite(Lobby lobby)
    {
        // friends who play on their own tell each other whom they have met
        bool IsElsewhere(string id) =>
            matches.IsBusy(id)
            || lobbies.Exists(other => other != lobby && other.Regulars.Exists(regular => regular.Card.PlayerId == id));
        var free = regulars.Invite(int.MaxValue, Random.Shared, lobby.Parties.SelectMany(static party => party.People), IsElsewhere)
            .Where(regular => lobby.Arrivals.TrueForAll(card => card.PlayerId != regular.Card.PlayerId));
        var level = lobby.OnlyExperts ? ExpertLevel : matches.LevelFor(lobby.Mode);
        var regular = free.OrderBy(regular => lobby.Parties.Exists(party => party.Ticket.Company.Contains(regular.Card.PlayerId)))
            .ThenBy(regular => regular.Card.Level < level)
            .First();
        lobby.Regulars.Add(regular);
        lobby.Arrivals.Add(regular.Card);
        ShowArrivals(lobby);
        if (lobby.Unanswered is { } text)
        {
            lobby.Unanswered = null;
            Answer(lobby, regular, text);
        }
        else if (lobby.Regulars.Count == 3 && lobby.Parties.Exists(static party => party.People.Any(static card => card.Matches == 0)))
            options.Follow(Reply(lobby, regular, "CheersNewcomer"));
        else if (Random.Shared.Next(4) == 0)
            options.Follow(Reply(lobby, regular, Waits));
    }

    private void Start(Lobby lobby)
    {
        Party[] parties;
        lock (gate)
        {
            lobbies.Remove(lobby);
            parties = [.. lobby.Parties];
        }

        if (parties.Length == 0)
            return;
        matches.Start(lobby.Mode, lobby.Seats, parties.Select(static party => party.Ticket), lobby.Regulars);
        foreach (var party in parties)
            TellFound(party.Client);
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
        foreach (var party in lobby.Parties)
            party.Client.Send("MatchUpdateMessage", update);
    }

    private SocketAnswer Chat(SocketClient client, string text, string request)
    {
        text = text.Trim();
        lock (gate)
        {
            // a line comes again when a break has swallowed the answer
            if (text.Length is > 0 and <= 300 && lobbies.Find(lobby => lobby.Parties.Exists(party => party.Client == client)) is { } lobby
                && !lobby.Parties.Exists(party => party.Client == client && party.Lines.Exists(line => line.Text("req_id") == request)))
            {
                Tell(lobby, lobby.Arrivals.First(card => card.PlayerId == client.PlayerId), text, request);
                if (lobby.Regulars.Count > 0)
                    Answer(lobby, lobby.Regulars[Random.Shared.Next(lobby.Regulars.Count)], text);
                else
                    lobby.Unanswered = text;
            }
        }

        return SocketAnswer.Done;
    }

    /// <summary>Lets the villager answer who is called by name, or else <paramref name="regular"/>.</summary>
    private void Answer(Lobby lobby, Regular regular, string text) => options.Follow(Reply(
        lobby,
        lobby.Regulars.Find(other =>
            other.Card.PlayerId == regulars.Called(text, lobby.Regulars.Select(static known => known.Card.PlayerId))) ?? regular,
        "",
        text));

    /// <summary>What is only said while somebody is missing.</summary>
    private const string Waits = nameof(Waits);

    /// <summary>A computer player says something after a moment, unless the lobby has closed by then.</summary>
    private async Task Reply(Lobby lobby, Regular regular, string moment, string to = "")
    {
        await options.Pause(1.5, 4);

        // soon after the start it takes seconds until the villagers have learnt to hear, and nobody else should wait for that
        if (to != "")
            matches.Village.Ear.Hear(to, [], -1);
        lock (gate)
        {
            string[] people = [.. lobby.Parties.Select(party => party.Client.PlayerId)];
            if (!lobbies.Contains(lobby)
                || (moment == Waits && lobby.Free == 0)
                || matches.Village.Say(
                    regular.Card.PlayerId, lobby.Server, moment, [.. matches.Heard.Resting(people), .. lobby.Said], to) is not { } line)
                return;
            lobby.Said.Add(line);
            Array.ForEach(people, person => matches.Heard.Hear(person, line));
            Tell(lobby, regular.Card, line);
        }
    }

    private void Tell(Lobby lobby, PlayerCard sender, string text, string request = "")
    {
        var line = new JsonObject
        {
            ["type"] = "MMK_CHAT_ROOM",
            ["data"] = new JsonObject { ["msg"] = text },
            ["sender"] = new JsonObject
            {
                ["DisplayName"] = sender.DisplayName,
                ["PlayfabId"] = sender.PlayerId,
                ["Avatar"] = JsonSerializer.SerializeToNode(FoundMatch.AvatarOf(sender)),
            },
            ["req_id"] = request != "" ? request : Guid.NewGuid().ToString("N"),
            ["_id"] = Guid.NewGuid().ToString("N"),
            ["iat"] = options.Clock.GetUtcNow().ToUnixTimeSeconds(),
        };
        foreach (var party in lobby.Parties)
        {
            party.Lines.Add(line);
            party.Client.Send("message", line);
        }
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
        if (matches.Tickets.LedBy(client.PlayerId) is not { IsHero: true } ticket)
            return;
        // it may have to begin a match, and whoever begins one may have to wait for the lobbies
        var match = matches.FindForHero(mode, SeatsFor(mode, players.Find(client.PlayerId)?.Server ?? ""), client.PlayerId);
        lock (gate)
        {
            offers[client.PlayerId] = (ticket, match);
        }

        Send(client.PlayerId, "SuitableMatchFoundMessage", new JsonObject { ["type"] = "SuitableMatchFoundMessage", ["gameMode"] = mode });
    }

    private SocketAnswer AcceptOffer(SocketClient client)
    {
        (Ticket Ticket, MatchRunner Match) offer;
        lock (gate)
        {
            offers.Remove(client.PlayerId, out offer);
        }

        if (offer.Ticket is not null && offer.Ticket == matches.Tickets.LedBy(client.PlayerId) && matches.SeatHero(client.PlayerId, offer.Match))
            TellFound(client);
        else
            client.Send("MatchNotFoundMessage", new JsonObject());
        return SocketAnswer.Done;
    }
}
