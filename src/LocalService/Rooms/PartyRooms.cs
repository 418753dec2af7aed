/*
 * Keeps the party rooms in memory and moves players through them. Create or Knock hands out a
 * token that names a room and its current lock; the player connects with it, Admit checks whose it
 * is, and Joined gives him a seat or tells him why not. From then on his socket messages run the
 * handlers registered in the constructor, mostly through Do and DoAsHost, which find his room by
 * connection and act under the shared gate. Changes go to the people in the room as updates with
 * the whole room described. In the background Live runs a room while people are online, and Expire
 * frees the seats of those who stay away.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// All party rooms and the socket of those who sit in them. People from the village drop in where the door is open,
/// and run rooms of their own.
/// </summary>
internal sealed partial class PartyRooms : SocketNamespace
{
    private const string TokenPurpose = "party";
    private const string Update = "room_update";
    private const string Invited = "INVITE_PLAY_WITH_FRIEND";
    private const string TooLate = "invitation_over";
    private const string MatchFound = "MatchFoundMessage";
    private const string WatchFound = "host_found_match";

    /// <summary>In the key of somebody who was invited: he needs no password, also when there is a new one by the time he comes.</summary>
    private const int AnyLock = -1;

    /// <summary>
    /// A token can outlive what it was issued for: the room may close, fill up or get a new
    /// password within the day. That is why Joined asks WhyNot again and doesn't rely on the token
    /// alone.
    /// </summary>
    private static readonly TimeSpan TokenLife = TimeSpan.FromDays(1);

    /// <summary>How often each player may still try a room's password.</summary>
    private readonly Budgets guesses = new(perSecond: 5 / 60.0, reserve: 5);

    /// <summary>What each player has said last, and the answer.</summary>
    private readonly ConcurrentDictionary<string, (string Request, SocketAnswer Answer)> heard = new();

    /// <summary>
    /// Guards rooms, doors and what changes inside a room. Helpers such as Enter, Leave,
    /// ShowMembers and TokenFor touch that state without taking it, so their callers must hold it.
    /// Withdraw and InviteThoseWhoHaveCome call store.Run while it is held; taking the gate inside
    /// a store.Run callback would reverse that order.
    /// </summary>
    private readonly Lock gate = new();
    /// <summary>
    /// Being in this list is what makes a room open. Work that has waited outside the gate, as in
    /// Expire, Follow and Answer, asks rooms.Contains again, because the room may have closed
    /// meanwhile.
    /// </summary>
    private readonly List<PartyRoom> rooms = [];

    /// <summary>The room into which each connection has led.</summary>
    private readonly Dictionary<SocketClient, PartyRoom> doors = [];
    private readonly IPlayers players;
    private readonly Tokens tokens;
    private readonly Regulars villagers;
    private readonly Villagers neighbours;
    private readonly MatchService matches;
    private readonly ServiceOptions options;
    private readonly Store store;
    private readonly Friends friends;
    private readonly Notices notices;

    public PartyRooms(
        IPlayers players,
        Tokens tokens,
        Regulars villagers,
        Villagers neighbours,
        MatchService matches,
        ServiceOptions options,
        Store store,
        Friends friends,
        Notices notices)
        : base("/events/play_with_friend")
    {
        (this.players, this.tokens, this.villagers, this.neighbours, this.matches) = (players, tokens, villagers, neighbours, matches);
        (this.options, this.store, this.friends, this.notices) = (options, store, friends, notices);
        matches.InMatchChanged += ShowInMatch;
        matches.SearchEnded += EndSearch;
        matches.WentHomeEarly += LetGo;
        // Only the end of a match leads to an invitation. The task goes to options.Follow because
        // AskToComeAlong pauses for long before it looks whether the player is still free, and the
        // event must not wait for that.
        matches.InMatchChanged += (playerId, isInMatch) => options.Follow(isInMatch ? Task.CompletedTask : AskToComeAlong(playerId));

        On("chat", ["message", "request_id"], (client, data) => Once(client, data, () => Chat(client, data.Text("message"))), price: Talk);
        On("leave", [], (client, _) => Do(client, LeaveForGood));
        On("member_leave_match", ["host_id", "match_id"], (client, data) => ComeFromMatch(client, data.Text("match_id")));
        On("ready", [], (client, _) => Do(client, SetReady));
        On("member_is_back", [], (client, _) => Do(client, ComeBack));
        On("invite_friend", ["host_id", "friend_id", "friend_name", "request_id"], (client, data) => Once(client, data, () => Invite(client.PlayerId, data.Text("friend_id"))), price: Talk);

        // The host_id in a message isn't read here. DoAsHost compares the player of the connection
        // with the host of the room to which that connection leads.
        On("kick", ["host_id", "target_id"], (client, data) => DoAsHost(client, room => SendAway(room, data.Text("target_id"))));
        On("invite_villagers", [], (client, _) => DoAsHost(client, static room => room.IsOpenToVillagers = true));
        On("host_choose_kind", ["spectators"], (client, data) => DoAsHost(client, room =>
        {
            room.WillWatch = data.Flag("spectators");
            Tell(room, "host_choose_kind", []);
        }));
        On("host_start_find_match", ["host_id", "spectators"], (client, data) => StartSearch(client, data.Flag("spectators")));
        On("host_cancel_match", [], (client, _) => DoAsHost(client, StopSearch));
        On("host_update_match", ["nb_player_now", "max_player"], (client, data) => DoAsHost(client, room => Count(room, data.Number("nb_player_now"), data.Number("max_player"))));
        On("host_found_team_match", ["match_id"], (client, _) => Lead(client, watches: false));
        On("host_found_match", ["host_id", "match_found_message"], (client, _) => Lead(client, watches: true));
        On("host_start_custom_mode", ["host_id"], (client, _) => StartCustom(client));
    }

    /// <summary>The open rooms. The villagers see to it that there always are some.</summary>
    public IReadOnlyList<JsonObject> List()
    {
        lock (gate)
        {
            // FindAll makes a list of its own, so CatchUp may close rooms while this one is walked
            // through. Visits are reckoned from room.Changed: 50 seconds at one visit per 20 give
            // 2.5, which makes two rounds.
            rooms.FindAll(static room => room.WaitsForReady).ForEach(CatchUp);
            // Comes after CatchUp, so that a room closed there is replaced in the same call. Each
            // turn seats one more villager as host, who is then no longer free, so the loop ends
            // at three rooms or when Newcomer finds nobody.
            while (rooms.Count(room => room.Rules is not null && IsVillager(room.HostId)) < 3 && Newcomer() is { } host)
                OpenRoomOf(host);
            // A room from Create stays off the list until its host has connected, since he holds a
            // seat but isn't online yet.
            return [.. rooms.Where(room => room.Rules is not null && room.Members[0].IsOnline).Select(room => room.Advertise())];
        }
    }

    /// <summary>Opens a room and returns the token with which its host enters; null when the wishes can't be met.</summary>
    public string? Create(string hostId, JsonObject? wish)
    {
        var host = players.Find(hostId)!;
        lock (gate)
        {
            // Without a wish the room has no rules, hence no number: List leaves it out and Knock
            // can't find it, so guests need an invitation. A wish that can't be met returns before
            // LeaveOthers, and the player keeps the room he is in.
            var rules = wish is null ? null : RoomRules.New(NewNumber(), Random.Shared, RoomRules.LeastSeats).With(wish);
            if (wish is not null && rules is null)
                return null;
            LeaveOthers(hostId, null);
            var room = Add(new PartyRoom(NewId(), host, rules));
            // The wait starts before the host has ever connected. If he doesn't come within
            // PartyPatience, Expire closes the room.
            options.Follow(Expire(room, room.Members[0]));
            return TokenFor(room, hostId);
        }
    }

    /// <summary>Gives the token for an open room, or tells why not.</summary>
    public Reply Knock(string playerId, string number, string password)
    {
        lock (gate)
        {
            // The arms are tried from top to bottom. Where there is a password, every knock costs
            // a guess, also one with the right word, and whether somebody was sent away or the
            // room is full is told only after the password fits.
            return rooms.Find(room => room.Rules?.Number == number) switch
            {
                null => Reply.Refuse("ROOM_NOT_OPEN"),
                { Rules.Password.Length: > 0 } room when !MayGuess(room, playerId) => Reply.Refuse("rate_limit_reached"),
                { Rules: { } rules } when rules.Password != password => Reply.Refuse("ROOM_PASSWORD_WRONG"),
                { } room when room.SentAway.Contains(playerId) => Reply.Refuse("YOU_HAS_BEEN_KICKED"),
                { } room when !HasPlaceFor(room, playerId) => Reply.Refuse("ROOM_FULL"),
                { } room => new JsonObject { ["join_token"] = TokenFor(room, playerId) },
            };
        }
    }

    /// <summary>Changes the settings of the player's own room; false when it isn't his or can't be.</summary>
    public bool Change(string hostId, JsonObject wish)
    {
        lock (gate)
        {
            // Only people count against the new number of seats, for villagers can be made to go.
            // The checks come before any change, so a refused wish leaves the room as it was.
            if (RoomOf(hostId) is not { Rules: { } rules } room
                || room.HostId != hostId
                || rules.With(wish) is not { } changed
                || changed.Seats < PeopleIn(room).Count())
                return false;
            // Tokens issued for the old password carry the old lock, and WhyNot then refuses them.
            // Those who already have a seat and those with an invitation still get in.
            if (changed.Password != rules.Password)
                room.Lock++;
            // Taking the password away opens the room to villagers; setting one again doesn't
            // close it to them.
            room.IsOpenToVillagers |= changed.Password.Length == 0;
            room.Rules = changed;
            // With three people and three villagers, a change to four seats gives 6 - 4 = 2, so
            // two villagers go. The check above ensures that there are enough of them. When seats
            // are added the number is negative and Take yields nobody.
            foreach (var surplus in Yielding(room).Take(room.Members.Count - changed.Seats).ToArray())
                Remove(room, surplus);
            Send(room, "update_custom_mode_data", changed.Describe());
            Note(room, "host_change_setting", []);
            return true;
        }
    }

    /// <summary>
    /// Both tokens must name the same player, so a party token is of no use to somebody else.
    /// Whether the room still takes him is left to Joined, which can give a reason.
    /// </summary>
    protected internal override string? Admit(SocketClient client) =>
        players.FromAccessToken(client.Token) is { } playerId && tokens.PlayerOf(TokenPurpose, client.Header("PWF-Authorization")) == playerId ? playerId : null;

    protected internal override void Joined(SocketClient client)
    {
        var card = players.Find(client.PlayerId)!;
        var key = tokens.Read(TokenPurpose, client.Header("PWF-Authorization"))!;
        var isGuestOfVillager = false;
        var isInMatch = matches.PlaceOf(card.PlayerId) == AtTable.Playing;
        string? watchesHost;
        var isWatched = false;
        lock (gate)
        {
            var room = rooms.Find(room => room.Id == key.Text("room"));
            // The refusal goes over the open connection as a farewell with its reason. The
            // connection isn't entered in doors, so its later messages find no room.
            if (room is null || WhyNot(room, card.PlayerId, key.Number("lock")) is not null)
            {
                client.Send(Update, Farewell(room is null ? "EXIT_ROOM_FRIEND" : WhyNot(room, card.PlayerId, key.Number("lock"))!));
                return;
            }

            // Keeps a player to one room at a time, on which RoomOf relies. If he was host
            // elsewhere, that room closes.
            LeaveOthers(card.PlayerId, room);
            doors[client] = room;
            // This is also the way of a host on his first visit, since Create has already given
            // him a seat. Other newcomers get theirs in Enter.
            if (room.Find(card.PlayerId) is { } member)
            {
                member.Change(card);
                member.Come();
                ShowMembers(room, "player_on_off");
                // Brings back the talk he may have missed, but nothing from before he had his
                // seat: if 12 lines had been said when he entered, he gets those numbered 13 and
                // up.
                client.Send(Update, new JsonObject
                {
                    ["content-type"] = "talk",
                    ["content"] = new JsonObject { ["lines"] = new JsonArray([.. room.Talk.Where(line => line.Number > member.CameAfter).Select(static line => line.Describe())]) },
                });
            }
            else
            {
                Enter(room, card, isInMatch);
            }

            // These answers are taken while the gate is held and used after it is released, so
            // that the store and the match service are asked outside it.
            watchesHost = room.Find(card.PlayerId)!.IsWatching ? room.HostId : null;
            isWatched = room.Watches && room.HostId == card.PlayerId;
            // IsAlive keeps a second Live loop from starting for the same room. Live clears it
            // under the same gate when it ends, and the next person who joins starts it anew.
            if (!room.IsAlive)
            {
                room.IsAlive = true;
                options.Follow(Live(room));
            }

            isGuestOfVillager = IsVillager(room.HostId);
        }

        if (isGuestOfVillager)
            store.Run(() => store.Of<FriendBook>(card.PlayerId).PartiesMissed = 0);
        // whoever was away when the match began, or was thrown out of it, is brought there by the room
        if (isInMatch && (isWatched ? matches.Watch(client.PlayerId, client.PlayerId) : matches.Running(client.PlayerId)) is { } running)
            client.Send(MatchFound, new JsonObject { ["type"] = MatchFound, ["data"] = running });
        else if (watchesHost is not null && matches.Watch(watchesHost, client.PlayerId) is { } watched)
            client.Send(WatchFound, watched);
    }

    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            doors.Remove(client);
            // A player may still be online over another connection; then his seat is left alone
            // and no wait begins.
            if (!IsOnline(client.PlayerId) && RoomOf(client.PlayerId) is { } room)
            {
                var member = room.Find(client.PlayerId)!;
                member.Go();
                ShowMembers(room, "player_on_off");
                options.Follow(Expire(room, member));
            }
        }
    }

    /// <summary>Shows the others in a player's room how he looks now.</summary>
    public void ShowLook(string playerId)
    {
        lock (gate)
        {
            if (RoomOf(playerId) is not { } room || players.Find(playerId) is not { } card)
                return;
            room.Find(playerId)!.Change(card);
            ShowMembers(room, "player_on_off");
        }
    }

    /// <summary>
    /// Takes the first 12 of the 32 hex digits of a GUID. Tokens carry this id, and Joined finds
    /// the room by it.
    /// </summary>
    private static string NewId() => Guid.NewGuid().ToString("N")[..12];

    private string NewNumber()
    {
        while (true)
        {
            // The upper bound is exclusive, so numbers run from 10000 to 99999. Knock takes the
            // first room with a number, so it must be unique among the open ones; the caller has
            // to hold the gate until the room is added.
            var number = Random.Shared.Next(10000, 100000).ToString(System.Globalization.CultureInfo.InvariantCulture);
            if (!rooms.Exists(room => room.Rules?.Number == number))
                return number;
        }
    }

    private bool IsVillager(string playerId) => villagers.Find(playerId) is not null;

    private PartyRoom? RoomOf(string playerId) => rooms.Find(room => room.Find(playerId) is not null);

    /// <summary>The room to which a connection leads, while its player sits there. What comes late over an old one isn't meant for his next room.</summary>
    private PartyRoom? RoomOf(SocketClient client) => RoomOf(client.PlayerId) is { } room && doors.GetValueOrDefault(client) == room ? room : null;

    private string TokenFor(PartyRoom room, string playerId, bool isInvited = false)
    {
        // Whoever left for good is refused with his old token until a new one is issued. Issuing
        // therefore changes the room: it lets him back in, and it sets Changed, which restarts the
        // count of visits in CatchUp.
        room.Gone.Remove(playerId);
        room.Changed = options.WallClock.GetUtcNow();
        if (isInvited)
            room.Invited.Add(playerId);
        return tokens.Issue(TokenPurpose, playerId, TokenLife, new Dictionary<string, object> { ["room"] = room.Id, ["lock"] = isInvited ? AnyLock : room.Lock });
    }

    /// <summary>A villager who isn't in any room, if possible one who doesn't play and is called and looks like nobody in <paramref name="room"/>.</summary>
    private PlayerCard? Newcomer(PartyRoom? room = null)
    {
        var called = (room?.Members ?? []).SelectMany(static member => member.Names).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var worn = (room?.Members ?? []).SelectMany(static member => member.Clothes).ToHashSet();
        // Leaves out whoever sits in any room, this one included, and whoever was sent away from
        // this one. Without a room the comparison with true lets everybody pass.
        PlayerCard[] free = [.. villagers.Cards.Where(card => RoomOf(card.PlayerId) is null && room?.SentAway.Contains(card.PlayerId) != true)];
        Random.Shared.Shuffle(free);
        // False sorts before true, so the three keys are preferences in falling weight and not
        // conditions: a villager at a table is still chosen when there is nobody else. The sort is
        // stable, so equals stay in shuffled order. Null comes back only when nobody is free.
        return free.OrderBy(card => matches.TableOf(card.PlayerId) is not null)
            .ThenBy(card => Regulars.NamesOf(card).Any(called.Contains))
            .ThenBy(card => Regulars.ClothesOf(card).Any(worn.Contains))
            .FirstOrDefault();
    }

    private PartyRoom Add(PartyRoom room)
    {
        // A villager has no connection through which he could arrive, so the host of a room from
        // OpenRoomOf is marked as present here. A host from Create comes through Joined.
        if (room.WaitsForReady)
            room.Members[0].Come();
        room.Changed = options.WallClock.GetUtcNow();
        rooms.Add(room);
        return room;
    }

    /// <summary>Why somebody can't come in, as the key of a text; null when he can. Whoever has a place keeps it.</summary>
    private string? WhyNot(PartyRoom room, string playerId, int keyOf) =>
        room.Find(playerId) is not null ? null
        : room.SentAway.Contains(playerId) ? "YOU_HAS_BEEN_KICKED"
        : room.Gone.Contains(playerId) ? "EXIT_ROOM_FRIEND"
        : keyOf != AnyLock && room.Lock != keyOf ? "ROOM_PASSWORD_WRONG"
        : !HasPlaceFor(room, playerId) ? "ROOM_FULL"
        : null;

    /// <summary>
    /// The player's own budget is asked first, and when it is empty the room's isn't touched. Five
    /// guesses a minute means one back every 12 seconds, with a reserve of five.
    /// </summary>
    private bool MayGuess(PartyRoom room, string playerId) =>
        guesses.Take(playerId) && room.Guesses.Take(patience: 0) is not null;

    /// <summary>People go before villagers, who leave when their place is needed.</summary>
    private bool HasPlaceFor(PartyRoom room, string playerId) => !room.IsFull || room.Find(playerId) is not null || room.Members.Skip(1).Any(member => IsVillager(member.Id));

    /// <summary>The villagers who may have to leave: first who came last, and at the end those who were invited.</summary>
    private IEnumerable<PartyMember> Yielding(PartyRoom room) => room.Members.Skip(1).Where(member => IsVillager(member.Id)).Reverse().OrderBy(static member => member.IsInvited);

    /// <summary>
    /// Callers must have made sure of a place: in a full room without a villager to yield, First
    /// would throw. If villagers B, C and the invited D came in that order, Yielding gives C, B, D,
    /// so C goes unless another shares a name with the newcomer.
    /// </summary>
    private void Enter(PartyRoom room, PlayerCard card, bool isInMatch = false, bool isInvited = false)
    {
        var member = new PartyMember(card) { IsInMatch = isInMatch, CameAfter = room.LinesSaid, GivesWay = IsVillager(card.PlayerId), IsInvited = isInvited };

        // a namesake goes first: nobody would know which of the two is meant
        if (room.IsFull)
            room.Members.Remove(Yielding(room).OrderByDescending(other => other.Names.Intersect(member.Names, StringComparer.OrdinalIgnoreCase).Any()).First());
        member.Come();
        room.Members.Add(member);
        // Drops an invitation that was still waiting for him, or InviteThoseWhoHaveCome could send
        // it after he is already here.
        room.Unheard.Remove(card.PlayerId);
        ShowMembers(room, "add_player");
    }

    private void Leave(PartyRoom room, PartyMember member)
    {
        if (member.Id == room.HostId)
        {
            // The room is closed first, so that waiting tasks find it gone. The host is taken out
            // before the farewell, which therefore reaches the other people but not him.
            rooms.Remove(room);
            room.Members.Remove(member);
            Send(room, Update, Farewell("EXIT_ROOM_FRIEND"));
            Withdraw(room);
        }
        else
        {
            room.Members.Remove(member);
            ShowMembers(room, "remove_player");
        }

        matches.StayHome(member.Id);
    }

    private void LeaveForGood(PartyRoom room, PartyMember member)
    {
        // Makes the old token worthless until TokenFor issues another. Expire calls Leave
        // directly, so somebody who merely stayed away too long can come back with the same token
        // if there is a place.
        room.Gone.Add(member.Id);
        Leave(room, member);
    }

    private void LeaveOthers(string playerId, PartyRoom? keep)
    {
        // Searches anew each time, because leaving as host takes the room out of the list.
        while (rooms.Find(room => room != keep && room.Find(playerId) is not null) is { } other)
            LeaveForGood(other, other.Find(playerId)!);
    }

    private void SendAway(PartyRoom room, string playerId)
    {
        if (playerId != room.HostId && room.Find(playerId) is { } member)
        {
            room.SentAway.Add(playerId);
            Remove(room, member);
        }
    }

    /// <summary>Takes somebody out of the room. He sees himself missing, and so learns it.</summary>
    private void Remove(PartyRoom room, PartyMember member)
    {
        // He is taken out first, so the update for the others no longer shows him. It no longer
        // reaches him either, hence the message of his own.
        room.Members.Remove(member);
        ShowMembers(room, "remove_player");
        Send(member.Id, Update, new JsonObject { ["content-type"] = "remove_player", ["new_room_data"] = room.Describe() });
        matches.StayHome(member.Id);
    }

    /// <summary>Whoever stays away loses his place, and a host his room. As long as his match lasts, he isn't expected.</summary>
    private async Task Expire(PartyRoom room, PartyMember member)
    {
        // Marks this one absence. If he has come back and gone again meanwhile, Left has started
        // another wait for that, and this one gives up.
        var visits = member.Visits;
        var wasInMatch = true;
        while (wasInMatch)
        {
            wasInMatch = member.IsInMatch;
            await Task.Delay(options.PartyPatience);
            lock (gate)
            {
                if (member.IsOnline || member.Visits != visits || !rooms.Contains(room) || !room.Members.Contains(member))
                    return;
                // A round counts only if he was out of the match at its start and at its end. When
                // a match ends halfway through a wait, another full PartyPatience follows before
                // he loses his seat.
                wasInMatch |= member.IsInMatch;
                if (!wasInMatch)
                    Leave(room, member);
            }
        }
    }

    private SocketAnswer Do(SocketClient client, Action<PartyRoom, PartyMember> action)
    {
        lock (gate)
        {
            // A message over a connection that no longer leads to his room does nothing and is
            // still answered as done, unlike in DoAsHost, which refuses it.
            if (RoomOf(client) is { } room)
                action(room, room.Find(client.PlayerId)!);
        }

        return SocketAnswer.Done;
    }

    /// <summary>Does what only a host may do in his room.</summary>
    private SocketAnswer DoAsHost(SocketClient client, Action<PartyRoom> action)
    {
        lock (gate)
        {
            if (RoomOf(client) is not { } room || room.HostId != client.PlayerId)
                return SocketAnswer.Refuse("ONLY_ROOM_OWNER_CAN_START_GAME");
            action(room);
            return SocketAnswer.Done;
        }
    }

    /// <summary>A client says the same again when a break has swallowed the answer.</summary>
    private SocketAnswer Once(SocketClient client, JsonObject data, Func<SocketAnswer> run)
    {
        var request = data.Text("request_id");
        // Only the last request of each player is remembered, for chat and invitations together.
        // Sending "a" twice runs it once; "a", "b", "a" runs all three. An empty request_id runs
        // every time.
        return request != "" && heard.TryGetValue(client.PlayerId, out var last) && last.Request == request ? last.Answer
            : (heard[client.PlayerId] = (request, run())).Answer;
    }

    private SocketAnswer Chat(SocketClient client, string text)
    {
        text = text.Trim();
        lock (gate)
        {
            // Text that is empty after trimming or longer than 300 characters is dropped without
            // an error.
            if (text.Length is > 0 and <= 300 && RoomOf(client) is { } room)
            {
                Say(room, client.PlayerId, text);
                if (Listener(room, text) is { } listener)
                    options.Follow(Answer(room, listener, client.PlayerId, text));
            }
        }

        return SocketAnswer.Done;
    }

    private SocketAnswer Invite(string playerId, string friendId)
    {
        if (players.Find(friendId) is not { } friend || !store.Run(() => friends.AreFriends(playerId, friendId)))
            return SocketAnswer.Refuse("404");
        PartyRoom? room;
        string token;
        lock (gate)
        {
            room = RoomOf(playerId);
            // Somebody who already has a seat needs no invitation, so this counts as done.
            if (room is null || room.Find(friendId) is not null)
                return SocketAnswer.Done;
            if (room.SentAway.Contains(friendId) && room.HostId != playerId)
                return SocketAnswer.Refuse("ONLY_ROOM_OWNER_CAN_INVITE_BACK");
            if (!HasPlaceFor(room, friendId))
                return SocketAnswer.Refuse("ROOM_FULL");
            // Stands after the refusals, so a failed attempt doesn't lift the ban. Without it
            // WhyNot would turn the friend away in spite of his new token.
            room.SentAway.Remove(friendId);
            token = TokenFor(room, friendId, isInvited: true);
            Note(room, "invite_friend", new JsonObject { ["inviter_name"] = room.Find(playerId)!.Name, ["friend_name"] = friend.DisplayName });
        }

        if (IsVillager(friendId))
        {
            // A villager needs no token. Follow seats him after a pause and checks room and place
            // again, since both may have changed.
            options.Follow(Follow(room, friend));
            return SocketAnswer.Done;
        }

        var invitation = Invitation(playerId, room, token);
        if (notices.Reaches(friendId))
        {
            store.Run(() => notices.Send(friendId, Invited, invitation));
            return SocketAnswer.Done;
        }

        // The friend can't be reached now, so the invitation waits until Live finds that he can.
        // Live reads Unheard under the gate, hence it is taken again; a newer invitation to the
        // same friend replaces the older one.
        lock (gate)
            room.Unheard[friendId] = invitation;
        return SocketAnswer.Done;
    }

    /// <summary>
    /// People who are offline count too as long as they hold a seat, so their places aren't given
    /// away by Change.
    /// </summary>
    private IEnumerable<string> PeopleIn(PartyRoom room) => room.Members.Where(member => !IsVillager(member.Id)).Select(member => member.Id);

    private void ShowMembers(PartyRoom room, string what)
    {
        // Brings the match state up to date before the room is described. Its result isn't needed,
        // because the room is told in any case.
        SeeWhoPlays(room);
        room.Changed = options.WallClock.GetUtcNow();
        Tell(room, what, []);
    }

    /// <summary>Tells everybody in the room what has happened, and how it stands now.</summary>
    private void Tell(PartyRoom room, string what, JsonObject content) =>
        Send(room, Update, new JsonObject { ["content-type"] = what, ["content"] = content, ["new_room_data"] = room.Describe() });

    /// <summary>Tells somebody that he is out of the room. <paramref name="reason"/> is the key of a text, or empty when he knows it himself.</summary>
    private static JsonObject Farewell(string reason) => new() { ["content-type"] = "host_destroy_room", ["content"] = new JsonObject { ["reason"] = reason } };

    private void Send(PartyRoom room, string name, JsonObject content)
    {
        foreach (var person in PeopleIn(room))
            Send(person, name, content);
    }
}
