using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>All running matches, the tickets of those who search for one, and the history of those that are over.</summary>
internal sealed class MatchService(
    ServiceOptions options,
    ServiceAddress address,
    Tokens tokens,
    IPlayers players,
    GameData data,
    Regulars regulars,
    Villagers villagers) : IDisposable
{
    private static readonly TimeSpan TokenLife = TimeSpan.FromHours(3);

    private const int MillisecondsToWait = 90_000;

    private readonly ConcurrentDictionary<string, MatchRunner> matches = new();
    private readonly ConcurrentDictionary<string, MatchRunner> byPlayer = new();

    // who still waits for the pay of a match that is over
    private readonly ConcurrentDictionary<(string Match, string Player), bool> unpaid = new();

    // until when, by villager
    private readonly ConcurrentDictionary<string, long> waiting = new();
    private readonly Lock seating = new();
    private readonly Random chance = options.Seed is { } seed ? new Random(seed) : new Random();
    private readonly Chronicle chronicle = new(options.Folder);
    private readonly OpenMatches open = new(options.Folder);
    private volatile bool isClosing;

    /// <summary>What people have heard lately; the waiting room looks there, too.</summary>
    public HeardLines Heard { get; } = new(options.Folder);

    public SharedMatches Shared { get; } = new();

    /// <summary>The villagers, as far as they talk outside of matches.</summary>
    public VillageTalk Village { get; } = new(options, regulars);

    /// <summary>Everybody who searches for a match.</summary>
    public Tickets Tickets { get; } = new(players, mode => PriceOf(data, mode));

    /// <summary>Tells that a player has entered a match (true) or is free again (false).</summary>
    public event Action<string, bool>? InMatchChanged;

    /// <summary>Tells who doesn't wait for the end of his match.</summary>
    public event Action<string>? WentHomeEarly;

    /// <summary>Tells that a player's search is over, and no match has come of it.</summary>
    public event Action<string>? SearchEnded
    {
        add => Tickets.Closed += value;
        remove => Tickets.Closed -= value;
    }

    /// <summary>
    /// Opens a search and returns the ticket that the player's socket connects with; null when he can't pay for the match.
    /// The <paramref name="friends"/> come along into the same match, on the same team. Nobody else of the
    /// <paramref name="company"/> is invited to the table.
    /// </summary>
    public JsonObject? Search(
        string playerId, string mode, bool hero, IReadOnlyList<string> friends, bool onlyExperts = false, IReadOnlyList<string>? company = null)
    {
        Leave(playerId, null);
        if (Tickets.Open(playerId, mode, hero, friends, onlyExperts, company) is null)
            return null;
        return new JsonObject
        {
            ["ticket_id"] = "t" + NewId(),
            ["mode"] = mode,
            ["banned"] = 0,
            ["socket"] = new JsonObject
            {
                ["host"] = address.Base,
                ["jwt"] = tokens.Issue(Lobbies.TokenPurpose, playerId, TokenLife, new Dictionary<string, object> { ["is_hero"] = hero }),
            },
        };
    }

    /// <summary>The running match of a player as a found-match record, or null. It is marked as a return once he has been there.</summary>
    public JsonObject? Running(string playerId) =>
        byPlayer.TryGetValue(playerId, out var runner)
            ? runner.Do(match =>
            {
                if (match.IsOver || match.SeatOf(playerId) is not { Gone: false } seat)
                    return null;
                var found = Record(match, Purpose(match.Id), playerId);
                found["isReconnect"] = match.HasArrived(seat);
                return found;
            })
            : null;

    /// <summary>Whether this is the match in which the player sits now.</summary>
    public bool IsIn(string playerId, string matchId) => byPlayer.TryGetValue(playerId, out var runner) && runner.Id == matchId;

    /// <summary>Whether a player lives in a running match in which the other one sits too.</summary>
    public bool LivesBeside(string playerId, string otherId) =>
        byPlayer.TryGetValue(playerId, out var runner) && byPlayer.GetValueOrDefault(otherId) == runner && runner.IsAlive(playerId);

    /// <summary>
    /// The found-match record with which a friend watches a player's running match, or null. It lets him see what the player
    /// sees, and do nothing.
    /// </summary>
    public JsonObject? Watch(string playerId, string friendId)
    {
        var found = playerId == friendId ? Running(playerId)
            : byPlayer.TryGetValue(playerId, out var runner)
                ? runner.Do(match =>
                    !match.IsOver && match.SeatOf(playerId) is { } seat && match.SeatOf(friendId) is null
                        ? Record(match, Purpose(match.Id, seat.Index), friendId) : null)
                : null;
        if (found is null)
            return null;
        found["friendVivoxToken"] = new JsonObject
        {
            ["apiEndPoint"] = found["vivoxToken"]!["apiEndPoint"]!.DeepClone(),
            ["domain"] = "voice",
            ["issuer"] = "duskhollow",
            ["loginToken"] = found["accessToken"]!.DeepClone(),
            ["channelTokens"] = new JsonObject { ["pwf-" + playerId] = "party" },
        };
        return found;
    }

    /// <summary>Whether somebody is alive in a match, be it a person or a computer player.</summary>
    public bool IsAlive(string playerId) => matches.Values.Any(runner => runner.IsAlive(playerId));

    /// <summary>The running match in which a villager sits, alive or as a spirit; null when there is none.</summary>
    public string? TableOf(string villagerId) => matches.Values.FirstOrDefault(runner => runner.Seats(villagerId))?.Id;

    /// <summary>A villager has asked somebody into his room, and waits for him there for a while.</summary>
    public void KeepFree(string villagerId) => waiting[villagerId] = Environment.TickCount64 + MillisecondsToWait;

    /// <summary>Whether a villager has no time for strangers just now: he plays, or waits for somebody whom he has invited.</summary>
    public bool IsBusy(string villagerId) => TableOf(villagerId) is not null || (waiting.TryGetValue(villagerId, out var until) && Environment.TickCount64 < until);

    /// <summary>Whether a villager still sits in a match.</summary>
    public bool Seats(string matchId, string villagerId) => matches.TryGetValue(matchId, out var runner) && runner.Seats(villagerId);

    /// <summary>What a player has to do with a match that goes on.</summary>
    public AtTable PlaceOf(string playerId) =>
        byPlayer.TryGetValue(playerId, out var runner)
            ? runner.Do(match => match.IsOver || match.SeatOf(playerId) is not { } seat ? AtTable.Nowhere : seat.WentHome ? AtTable.GoneHome : AtTable.Playing)
            : AtTable.Nowhere;

    /// <summary>Whether a player has begun a search that goes on.</summary>
    public bool IsSearching(string playerId) => Tickets.LedBy(playerId) is not null;

    /// <summary>The player doesn't come along: not into the match that is looked for, nor into one that has begun without him.</summary>
    public void StayHome(string playerId)
    {
        Tickets.Leave(playerId);
        if (byPlayer.TryGetValue(playerId, out var runner) && runner.Do(match => match.SeatOf(playerId) is { } seat && !match.HasArrived(seat)))
            Leave(playerId, runner.Id);
    }

    /// <summary>The player gives up his seat or his search.</summary>
    public void Leave(string playerId, string? matchId) => Leave(playerId, matchId, goesHome: true);

    private void Leave(string playerId, string? matchId, bool goesHome)
    {
        Tickets.Leave(playerId);
        if (byPlayer.TryGetValue(playerId, out var runner) && (matchId is null || matchId == runner.Id))
        {
            var isEarly = runner.Do(match =>
            {
                var goesOn = !match.IsOver;
                if (match.SeatOf(playerId) is { } seat)
                    TakeOut(match, seat);
                return goesOn;
            });
            Free(playerId, runner);
            if (isEarly && goesHome)
                WentHomeEarly?.Invoke(playerId);
        }
    }

    /// <summary>The stages of an ended match, as its history shows them; null when it isn't known.</summary>
    public JsonArray? History(string matchId) => chronicle.Read(matchId);

    /// <summary>Starts the match of a custom room at once. <see cref="Running"/> then gives each member his own record.</summary>
    public void StartRoom(RoomMatch room)
    {
        PlayerCard[] members = [.. room.Members.Select(players.Find).OfType<PlayerCard>()];
        Start(() => new Table("CustomFriendMode", Math.Clamp(room.Seats, 5, 15), [.. members.Select(member => new[] { member })])
        {
            Deck = room.Deck,
            RevealRolesOnDeath = room.RevealRolesOnDeath,
        });
    }

    /// <summary>Starts the match for which people have waited together.</summary>
    public void Start(string mode, int seats, IEnumerable<Ticket> searches, IReadOnlyList<Regular> regularsWhoWaited) =>
        Start(() => new Table(
            mode,
            seats,
            [
                .. searches
                    .Select(search => Tickets.Use(search).Select(players.Find).OfType<PlayerCard>().ToArray())
                    .Where(static party => party.Length > 0),
            ])
        {
            Regulars = regularsWhoWaited,
            Company = [.. searches.SelectMany(static search => search.Company)],
        });

    public MatchRunner Start(Table table) => Start(() => table);

    /// <summary>Deals the cards and opens the doors of a new match. Nobody can get another seat while the table is laid.</summary>
    private MatchRunner Start(Func<Table> lay)
    {
        Table table;
        MatchRunner runner;
        lock (seating)
        {
            table = lay();
            runner = Deal(table);
            foreach (var person in PeopleAt(table))
                Seat(person.PlayerId, runner);
        }

        runner.Do(match =>
        {
            open.Write(match);
            match.Open();
        });
        foreach (var person in PeopleAt(table))
            InMatchChanged?.Invoke(person.PlayerId, true);
        return runner;
    }

    private IEnumerable<PlayerCard> PeopleAt(Table table) => table.People.Where(person => regulars.Find(person.PlayerId) is null);

    private MatchRunner Deal(Table table)
    {
        Random luck;
        lock (chance)
        {
            luck = new Random(chance.Next());
        }

        var (seats, cards) = Seating.Arrange(table, options, regulars, WeeklyRoles(), luck, IsBusy);
        var plan = new MatchPlan(
            "m" + NewId(),
            table.Mode,
            seats,
            cards,
            new Tempo(options.Pace == MatchPace.Quick, table.IsText, options.QuickStage),
            Village.PhrasesFor(PeopleAt(table).FirstOrDefault()?.Server),
            Village.Ear)
        {
            Parties = [.. table.Parties.Where(static party => party.Count > 1).Select(static party => party.Select(static person => person.PlayerId).ToArray())],
            Resting = Heard.Resting(table.People.Select(person => person.PlayerId)),
            Whim = Decks.WhimOf(Seating.KindOf(table), cards.Length),
            RevealRolesOnDeath = table.RevealRolesOnDeath,
            Began = options.Clock.GetUtcNow(),
            Count = (villager, outcome) => Count(villager.Card.PlayerId, outcome),
            // a match that nobody watches runs ahead of the clock
            Pay = (person, outcome) => Pay(
                person.Card.PlayerId,
                outcome with { Ended = outcome.Ended < options.Clock.GetUtcNow() ? outcome.Ended : options.Clock.GetUtcNow() }),
            Write = (person, reward) => Tell(person.Card.PlayerId, reward),
            Throw = (person, target, item, quantity) => players.Throw(person.Card.PlayerId, target.Card.PlayerId, item, quantity),
            Complain = complaint => options.Tell(complaint),
            Explain = options.ExplainsVotes ? reason => options.Tell(reason, isAwaited: true) : null,
        };
        var runner = new MatchRunner(new Match(plan, luck), options.MatchClock, text => options.Tell(text, unknown: !options.IsOver));
        matches[runner.Id] = runner;
        runner.Ended += End;
        CallComputers(runner);
        return runner;
    }

    /// <summary>Pays for the matches that have died with the last service, as for a draw.</summary>
    public void SettleLostMatches()
    {
        players.GiveStakesBack();
        foreach (var (id, mode, people) in open.TakeStock())
        {
            foreach (var person in people)
                Pay(
                    person.PlayerId,
                    new MatchOutcome(
                        id, mode, Won: false, Drawn: true, Alive: false, Alone: false, person.Role, person.Gang, options.Clock.GetUtcNow())
                    {
                        LostUnseen = true,
                    });
            open.Lose(id);
            options.Tell($"The match {id} had died with the service. Its {people.Length} players were paid for a draw.");
        }
    }

    /// <summary>Everybody has closed his game: whoever still sat in a match has been away for too long, and reads that when he is back.</summary>
    public void SendAllHome()
    {
        foreach (var runner in matches.Values)
        {
            runner.Do(match =>
            {
                foreach (var seat in match.Seats.Where(seat => !match.Players[seat.Index].IsComputer).ToArray())
                    TakeOut(match, seat, DeathCause.Root);
            });
        }

        PlayOut();
    }

    /// <summary>The service ends: matches that all people have left are played to their end at once, and paid for.</summary>
    public void PlayOut()
    {
        foreach (var runner in matches.Values)
            runner.Do(_ => { runner.Hurries = true; });
    }

    /// <summary>What to tell somebody who comes back to a match of his that has ended meanwhile; null when there is none.</summary>
    public int? Farewell(string matchId, string? token)
    {
        if (tokens.PlayerOf(Purpose(matchId), token) is not { } playerId)
            return null;
        if (open.IsLost(matchId))
        {
            players.ToldOfLoss(playerId);
            return MatchDropped.Lost;
        }

        return chronicle.Read(matchId) is null ? null : MatchDropped.Over;
    }

    /// <summary>A match in which a hero could take a seat: one with people, or a new one that the regulars play among themselves.</summary>
    /// <param name="seats">How many a new one has.</param>
    public MatchRunner FindForHero(string mode, int seats, string playerId) =>
        matches.Values.FirstOrDefault(runner => runner.Do(match =>
            match.Mode == mode
            && match.HasRoomForHero
            && match.SeatOf(playerId) is null
            && !runner.Onlookers.Contains(playerId))) ?? Start(new Table(mode, seats, []));

    /// <summary>Gives a hero a seat in a running match; false when it has filled up meanwhile.</summary>
    public bool SeatHero(string playerId, MatchRunner runner)
    {
        var price = PriceOf(data, runner.Do(match => match.Mode) ?? "");
        if (players.Find(playerId) is not { } card || (price > 0 && !players.Stake(playerId, price)))
            return false;
        var isSeated = runner.Do(match => !runner.Onlookers.Contains(playerId) && match.TakeSeat(card) is not null);
        if (price > 0)
            players.EndStake(playerId, price, isSeated);
        if (!isSeated)
            return false;
        lock (seating)
        {
            Seat(playerId, runner);
        }

        runner.Do(open.Write);
        InMatchChanged?.Invoke(playerId, true);
        return true;
    }

    /// <summary>What goes wrong with one player's pay isn't the others' loss.</summary>
    private MatchPay Pay(string playerId, MatchOutcome outcome)
    {
        try
        {
            return players.Pay(playerId, outcome);
        }
        catch (Exception error)
        {
            var isDisk = DiskTrouble.Of(error) is not null;
            options.Tell($"{playerId} couldn't be paid for the match {outcome.MatchId}: {error}", unknown: !isDisk);
            if (isDisk)
            {
                // who has left gets nothing but his defeat, and the match may still go on
                if (!outcome.Left)
                    unpaid[(outcome.MatchId, playerId)] = true;
                MatchPay? pay = null;
                options.Follow(WhenThereIsRoom(() =>
                {
                    pay ??= players.Pay(playerId, outcome);
                    if (outcome is { Left: false, LostUnseen: false })
                        players.Tell(playerId, new LateReward(outcome.MatchId, outcome.Won, outcome.Role, outcome.Winner, pay));
                    if (unpaid.TryRemove((outcome.MatchId, playerId), out _) && IsPaid(outcome.MatchId))
                        open.Close(outcome.MatchId);
                }));
            }

            return new MatchPay(0, 0, 0, 0);
        }
    }

    private void Tell(string playerId, LateReward reward)
    {
        // whose pay waits hears of it with the pay
        if (unpaid.ContainsKey((reward.MatchId, playerId)))
            return;
        try
        {
            players.Tell(playerId, reward);
        }
        catch (Exception error) when (DiskTrouble.Of(error) is not null)
        {
            options.Follow(WhenThereIsRoom(() => players.Tell(playerId, reward)));
        }
    }

    private void Count(string villagerId, MatchOutcome outcome)
    {
        try
        {
            players.Count(villagerId, outcome);
        }
        catch (Exception error) when (DiskTrouble.Of(error) is not null)
        {
            // a number in a profile isn't worth the match's end
        }
    }

    /// <summary>A disk that is full at a match's end doesn't cost the reward: it comes when there is room again, or with the next start.</summary>
    private async Task WhenThereIsRoom(Action book)
    {
        while (!isClosing)
        {
            await Task.Delay(TimeSpan.FromSeconds(5));
            try
            {
                book();
                return;
            }
            catch (Exception error) when (isClosing || DiskTrouble.Of(error) is not null)
            {
                // the disk is still full; the next round tries again
            }
        }
    }

    private bool IsPaid(string matchId) => unpaid.Keys.All(waiting => waiting.Match != matchId);

    // who leaves alive is paid for that, and must not be paid again should the match be lost
    private void TakeOut(Match match, Seat seat, DeathCause cause = DeathCause.Suicidal)
    {
        match.Leave(seat, cause);
        if (!match.IsOver)
            open.Write(match);
    }

    /// <summary>From which level on there are matches of a mode.</summary>
    public int LevelFor(string mode) => mode == "RankMatch" ? data.Settings.MinimumLevelRequireToPlayRankGame : 0;

    private static int PriceOf(GameData data, string mode) => mode == "RankMatch" ? data.Settings.GoldCostForRankMatch : 0;

    /// <summary>Finds out whom a connection belongs to: a player, or a friend who watches one.</summary>
    public (MatchRunner Runner, int Seat, bool Watches, string PersonId)? Admit(string matchId, string? token)
    {
        if (!matches.TryGetValue(matchId, out var runner))
            return null;
        if (tokens.PlayerOf(Purpose(matchId), token) is { } playerId)
            return runner.Do(match => match.SeatOf(playerId)?.Index) is { } seat ? (runner, seat, false, playerId) : null;
        for (var seat = 0; seat < 15; seat++)
            if (tokens.PlayerOf(Purpose(matchId, seat), token) is { } friendId)
                return runner.Do(match => match.SeatOf(friendId) is null && (runner.Onlookers.Add(friendId) || true)) ? (runner, seat, true, friendId) : null;
        return null;
    }

    public void Dispose()
    {
        isClosing = true;
        foreach (var runner in matches.Values)
            runner.Dispose();
    }

    /// <summary>The roles that this week's group brings into normal matches.</summary>
    private RoleCode[] WeeklyRoles()
    {
        var groups = data.Title("RoleGroupWeekly")["normal"]!["lsWeeklyRoleGroup"]!.AsArray();
        return [.. groups[Calendar.WeekTurn(options.Clock.GetUtcNow(), groups.Count)]!["lsRole"]!.AsArray().Select(role => Enum.Parse<RoleCode>((string)role!))];
    }

    private static string NewId() => Guid.NewGuid().ToString("N")[..16];

    private static string Purpose(string matchId, int watchedSeat = -1) => watchedSeat < 0 ? "match " + matchId : $"watch {watchedSeat} {matchId}";

    private JsonObject Record(Match match, string purpose, string playerId) =>
        FoundMatch.Of(match, $"{address.Base}/game/{match.Id}", tokens.Issue(purpose, playerId, TokenLife));

    // whoever sits down here has got up everywhere else
    private void Seat(string playerId, MatchRunner runner)
    {
        // the room whose match begins now keeps him
        Leave(playerId, null, goesHome: false);
        byPlayer[playerId] = runner;
    }

    private void Free(string playerId, MatchRunner runner)
    {
        if (byPlayer.TryRemove(KeyValuePair.Create(playerId, runner)))
            InMatchChanged?.Invoke(playerId, false);
    }

    // whoever has just played is there, also for those who look for him afterwards
    private void CallComputers(MatchRunner runner) => runner.Do(match =>
    {
        foreach (var player in match.Players.Where(static player => player.IsComputer))
            villagers.Call(player.Card.PlayerId);
    });

    private void End(MatchRunner runner, bool closed)
    {
        if (closed)
        {
            matches.TryRemove(runner.Id, out _);
            runner.Dispose();
            return;
        }

        CallComputers(runner);
        var (people, story, names, wasDropped, said, seats) = runner.Do(match => (
            match.Players.Where(static player => !player.IsComputer).Select(static player => player.Card.PlayerId).ToArray(),
            match.Referee.Story, match.Seats.Select(static seat => seat.Name).ToArray(), match.WasDropped, match.Conversation.Said.ToArray(),
            match.Seats.ToArray()));
        if (!wasDropped)
            chronicle.Write(runner.Id, story, names);

        // should the service end before there is room on the disk for somebody's pay, the next one finds the match, and pays for it
        if (IsPaid(runner.Id) && wasDropped)
            open.Lose(runner.Id);
        else if (IsPaid(runner.Id))
            open.Close(runner.Id);

        foreach (var playerId in people)
        {
            Heard.EndMatch(playerId, said);
            if (!wasDropped)
                Shared.Note(playerId, runner, seats);
            Free(playerId, runner);
        }
    }
}
