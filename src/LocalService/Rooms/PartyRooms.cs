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
    private const string MatchFound = "MatchFoundMessage";

    private static readonly TimeSpan TokenLife = TimeSpan.FromDays(1);
    private static readonly TimeSpan Patience = TimeSpan.FromMinutes(1);

    /// <summary>How often each player may still try a room's password.</summary>
    private readonly ConcurrentDictionary<string, Budget> guesses = new();

    private readonly Lock gate = new();
    private readonly List<PartyRoom> rooms = [];
    private readonly IPlayers players;
    private readonly Tokens tokens;
    private readonly Regulars villagers;
    private readonly IMatchmaking matches;
    private readonly ServiceOptions options;
    private readonly Store store;
    private readonly Friends friends;
    private readonly Notices notices;

    public PartyRooms(IPlayers players, Tokens tokens, Regulars villagers, IMatchmaking matches, ServiceOptions options, Store store, Friends friends, Notices notices)
        : base("/events/play_with_friend")
    {
        (this.players, this.tokens, this.villagers, this.matches) = (players, tokens, villagers, matches);
        (this.options, this.store, this.friends, this.notices) = (options, store, friends, notices);
        matches.InMatchChanged += ShowInMatch;
        matches.InMatchChanged += (playerId, isInMatch) => options.Follow(isInMatch ? Task.CompletedTask : AskToComeAlong(playerId));

        On("chat", ["message"], (client, data) => Chat(client.PlayerId, data.Text("message")), price: Talk);
        On("leave", [], (client, _) => Do(client, Leave));
        On("member_leave_match", ["host_id"], (client, _) => Do(client, (room, member) => SetInMatch(room, member, false)));
        On("invite_friend", ["host_id", "friend_id", "friend_name"], (client, data) => Invite(client.PlayerId, data.Text("friend_id")), price: Talk);

        On("kick", ["host_id", "target_id"], (client, data) => DoAsHost(client, room => SendAway(room, data.Text("target_id"))));
        On("invite_villagers", [], (client, _) => DoAsHost(client, static room => room.IsOpenToVillagers = true));
        On("host_start_find_match", ["host_id", "spectators"], (client, data) => StartSearch(client, data.Flag("spectators")));
        On("host_cancel_match", [], (client, _) => DoAsHost(client, room => Tell(room, "host_cancel_match")));
        On("host_update_match", ["nb_player_now", "max_player"], (client, data) => DoAsHost(client, room =>
            Tell(room, "host_update_match", "content", new JsonObject { ["nb_player_now"] = data.Number("nb_player_now"), ["max_player"] = data.Number("max_player") })));
        On("host_found_team_match", ["match_id"], (client, _) => Lead(client, "team_match_found_message", matches.Running));
        On("host_found_match", ["host_id", "match_found_message"], (client, _) => Lead(client, "host_found_match", member => Watch(client.PlayerId, member)));
        On("host_start_custom_mode", ["host_id"], (client, _) => StartCustom(client));
    }

    /// <summary>The open rooms. The villagers see to it that there always are some.</summary>
    public IReadOnlyList<JsonObject> List()
    {
        lock (gate)
        {
            while (rooms.Count(room => room.Rules is not null && IsVillager(room.HostId)) < 3 && Newcomer() is { } host)
                OpenRoomOf(host);
            return [.. rooms.Where(room => room.Rules is not null && room.Members[0].IsOnline).Select(room => room.Advertise())];
        }
    }

    /// <summary>Opens a room and returns the token with which its host enters; null when the wishes can't be met.</summary>
    public string? Create(string hostId, JsonObject? wish)
    {
        var host = players.Find(hostId)!;
        lock (gate)
        {
            var rules = wish is null ? null : RoomRules.New(NewNumber(), Random.Shared, RoomRules.LeastSeats).With(wish);
            if (wish is not null && rules is null)
                return null;
            LeaveOthers(hostId, null);
            var room = Add(new PartyRoom(NewId(), host, rules));
            options.Follow(Expire(room, room.Members[0]));
            return TokenFor(room, hostId);
        }
    }

    /// <summary>Gives the token for an open room, or tells why not.</summary>
    public Reply Knock(string playerId, string number, string password)
    {
        lock (gate)
        {
            return rooms.Find(room => room.Rules?.Number == number) switch
            {
                null => Reply.Refuse("EXIT_ROOM_FRIEND"),
                { Rules.Password.Length: > 0 } when guesses.GetOrAdd(playerId, static _ => new Budget(perSecond: 5 / 60.0, reserve: 5)).Take(patience: 0) is null => Reply.Refuse("rate_limit_reached"),
                { Rules: { } rules } when rules.Password != password => Reply.Refuse("ROOM_PASSWORD_WRONG"),
                { } room when room.SentAway.Contains(playerId) => Reply.Refuse("YOU_HAS_BEEN_KICKED"),
                { } room when !HasPlaceFor(room, playerId) => Reply.Refuse("ROOM_FULL"),
                { } room => new JsonObject { ["join_token"] = TokenFor(room, playerId) },
            };
        }
    }

    /// <summary>Tells a room that somebody who was invited doesn't come.</summary>
    public void Decline(string playerId, string token)
    {
        if (tokens.Read(TokenPurpose, token) is not { } key || key.Text("sub") != playerId)
            return;
        lock (gate)
        {
            if (rooms.Find(room => room.Id == key.Text("room")) is { } room && room.Find(playerId) is null)
                Tell(room, "decline_invitation", "content", new JsonObject { ["player_name"] = players.Find(playerId)!.DisplayName });
        }
    }

    /// <summary>Changes the settings of the player's own room; false when it isn't his or can't be.</summary>
    public bool Change(string hostId, JsonObject wish)
    {
        lock (gate)
        {
            if (RoomOf(hostId) is not { Rules: { } rules } room || room.HostId != hostId || rules.With(wish) is not { } changed || changed.Seats < room.Members.Count(member => !IsVillager(member.Id)))
                return false;
            if (changed.Password != rules.Password)
                room.Lock++;
            room.IsOpenToVillagers |= changed.Password.Length == 0;
            room.Rules = changed;
            foreach (var surplus in room.Members.Where(member => IsVillager(member.Id)).Reverse().Take(room.Members.Count - changed.Seats).ToArray())
                Remove(room, surplus);
            Send(room, "update_custom_mode_data", changed.Describe());
            return true;
        }
    }

    /// <summary>Those of the wanted players who sit in the host's room, and so may search together with him.</summary>
    public IReadOnlyList<string> TeamOf(string hostId, IEnumerable<string> wanted)
    {
        lock (gate)
        {
            return RoomOf(hostId) is { Rules: null } room && room.HostId == hostId
                ? [.. room.Members.Where(member => member.Id != hostId && member is { IsOnline: true, IsInMatch: false } && wanted.Contains(member.Id)).Select(member => member.Id)]
                : [];
        }
    }

    protected internal override string? Admit(SocketClient client) =>
        players.FromAccessToken(client.Token) is { } playerId && tokens.PlayerOf(TokenPurpose, client.Header("PWF-Authorization")) == playerId ? playerId : null;

    protected internal override void Joined(SocketClient client)
    {
        var card = players.Find(client.PlayerId)!;
        var key = tokens.Read(TokenPurpose, client.Header("PWF-Authorization"))!;
        var isGuestOfVillager = false;
        lock (gate)
        {
            var room = rooms.Find(room => room.Id == key.Text("room"));
            var fits = room?.Find(card.PlayerId) is not null || room?.Lock == key.Number("lock");
            if (room is null || !fits || room.SentAway.Contains(card.PlayerId) || !HasPlaceFor(room, card.PlayerId))
            {
                client.Send(Update, new JsonObject { ["content-type"] = "host_destroy_room" });
                return;
            }

            LeaveOthers(card.PlayerId, room);
            if (room.Find(card.PlayerId) is { } member)
            {
                member.IsOnline = true;
                ShowMembers(room, "player_on_off");
            }
            else
            {
                Enter(room, card);
            }

            if (!room.IsAlive)
            {
                room.IsAlive = true;
                options.Follow(Live(room));
            }

            isGuestOfVillager = IsVillager(room.HostId);
        }

        if (isGuestOfVillager)
            store.Run(() => store.Of<FriendBook>(card.PlayerId).PartiesMissed = 0);
        // whoever was thrown out of his match is asked back in by the room
        if (matches.Running(client.PlayerId) is { } running)
        {
            running["isReconnect"] = true;
            client.Send(MatchFound, new JsonObject { ["type"] = MatchFound, ["data"] = running });
        }
    }

    protected internal override void Left(SocketClient client)
    {
        lock (gate)
        {
            if (!IsOnline(client.PlayerId) && RoomOf(client.PlayerId) is { } room)
            {
                var member = room.Find(client.PlayerId)!;
                member.IsOnline = false;
                ShowMembers(room, "player_on_off");
                options.Follow(Expire(room, member));
            }
        }
    }

    private static string NewId() => Guid.NewGuid().ToString("N")[..12];

    private string NewNumber()
    {
        while (true)
        {
            var number = Random.Shared.Next(10000, 100000).ToString(System.Globalization.CultureInfo.InvariantCulture);
            if (!rooms.Exists(room => room.Rules?.Number == number))
                return number;
        }
    }

    private bool IsVillager(string playerId) => villagers.Find(playerId) is not null;

    private PartyRoom? RoomOf(string playerId) => rooms.Find(room => room.Find(playerId) is not null);

    private string TokenFor(PartyRoom room, string playerId) => tokens.Issue(TokenPurpose, playerId, TokenLife, new Dictionary<string, object> { ["room"] = room.Id, ["lock"] = room.Lock });

    /// <summary>A villager who isn't in any room.</summary>
    private PlayerCard? Newcomer(PartyRoom? room = null) =>
        villagers.Cards.Where(card => RoomOf(card.PlayerId) is null && room?.SentAway.Contains(card.PlayerId) != true).OrderBy(_ => Random.Shared.Next()).FirstOrDefault();

    private PartyRoom Add(PartyRoom room)
    {
        room.Members[0].IsOnline = IsVillager(room.HostId);
        rooms.Add(room);
        return room;
    }

    /// <summary>People go before villagers, who leave when their place is needed.</summary>
    private bool HasPlaceFor(PartyRoom room, string playerId) => !room.IsFull || room.Find(playerId) is not null || room.Members.Skip(1).Any(member => IsVillager(member.Id));

    private void Enter(PartyRoom room, PlayerCard card)
    {
        if (room.IsFull)
            room.Members.Remove(room.Members.Last(member => IsVillager(member.Id)));
        room.Members.Add(new PartyMember(card) { IsOnline = true });
        ShowMembers(room, "add_player");
    }

    private void Leave(PartyRoom room, PartyMember member)
    {
        if (member.Id == room.HostId)
        {
            rooms.Remove(room);
            room.Members.Remove(member);
            Tell(room, "host_destroy_room");
        }
        else
        {
            room.Members.Remove(member);
            ShowMembers(room, "remove_player");
        }
    }

    private void LeaveOthers(string playerId, PartyRoom? keep)
    {
        while (rooms.Find(room => room != keep && room.Find(playerId) is not null) is { } other)
            Leave(other, other.Find(playerId)!);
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
        room.Members.Remove(member);
        ShowMembers(room, "remove_player");
        Send(member.Id, Update, new JsonObject { ["content-type"] = "remove_player", ["new_room_data"] = room.Describe() });
    }

    /// <summary>Whoever stays away loses his place, and a host his room.</summary>
    private async Task Expire(PartyRoom room, PartyMember member)
    {
        await Task.Delay(Patience);
        lock (gate)
        {
            if (!member.IsOnline && rooms.Contains(room) && room.Members.Contains(member))
                Leave(room, member);
        }
    }

    /// <summary>As long as people are in a room, villagers drop in, and start the match if the room is theirs.</summary>
    private async Task Live(PartyRoom room)
    {
        for (var quiet = 0; ; quiet++)
        {
            await options.Pause(0.8, 2.5);
            lock (gate)
            {
                room.IsAlive = rooms.Contains(room) && room.Members.Any(member => member.IsOnline && !IsVillager(member.Id));
                if (!room.IsAlive)
                    return;
                if (room.Members.Any(member => member.IsInMatch))
                {
                    quiet = 0;
                }
                else if (room is { Rules: not null, IsOpenToVillagers: true, IsFull: false } && Newcomer(room) is { } guest)
                {
                    Enter(room, guest);
                    quiet = 0;
                }
            }

            if (quiet >= 4 && IsVillager(room.HostId))
                Start(room);
        }
    }

    private SocketAnswer Do(SocketClient client, Action<PartyRoom, PartyMember> action)
    {
        lock (gate)
        {
            if (RoomOf(client.PlayerId) is { } room)
                action(room, room.Find(client.PlayerId)!);
        }

        return SocketAnswer.Done;
    }

    /// <summary>Does what only a host may do in his room.</summary>
    private SocketAnswer DoAsHost(SocketClient client, Action<PartyRoom> action)
    {
        lock (gate)
        {
            if (RoomOf(client.PlayerId) is not { } room || room.HostId != client.PlayerId)
                return SocketAnswer.Refuse("ONLY_ROOM_OWNER_CAN_START_GAME");
            action(room);
            return SocketAnswer.Done;
        }
    }

    private SocketAnswer Chat(string playerId, string text)
    {
        text = text.Trim();
        lock (gate)
        {
            if (text.Length is > 0 and <= 300 && RoomOf(playerId) is { } room)
                Tell(room, "chat", "content", new JsonObject { ["message"] = text, ["player_id"] = playerId });
        }

        return SocketAnswer.Done;
    }

    private SocketAnswer Invite(string playerId, string friendId)
    {
        if (players.Find(friendId) is not { } friend || !store.Run(() => friends.AreFriends(playerId, friendId) || friends.AreInOneClan(playerId, friendId)))
            return SocketAnswer.Refuse("404");
        PartyRoom? room;
        string token;
        lock (gate)
        {
            room = RoomOf(playerId);
            if (room is null || room.Find(friendId) is not null)
                return SocketAnswer.Done;
            if (room.SentAway.Contains(friendId) && room.HostId != playerId)
                return SocketAnswer.Refuse("ONLY_ROOM_OWNER_CAN_INVITE_BACK");
            room.SentAway.Remove(friendId);
            token = TokenFor(room, friendId);
            Tell(room, "invite_friend", "content", new JsonObject { ["inviter_name"] = room.Find(playerId)!.Name, ["friend_name"] = friend.DisplayName });
        }

        if (IsVillager(friendId))
            options.Follow(Follow(room, friend));
        else
            store.Run(() => notices.Send(friendId, Invited, Invitation(playerId, token, isParty: room.Rules is null)));
        return SocketAnswer.Done;
    }

    /// <summary>A villager follows an invitation.</summary>
    private async Task Follow(PartyRoom room, PlayerCard friend)
    {
        await options.Pause(1.5, 5);
        lock (gate)
        {
            if (rooms.Contains(room) && room.Find(friend.PlayerId) is null && HasPlaceFor(room, friend.PlayerId))
            {
                LeaveOthers(friend.PlayerId, room);
                Enter(room, friend);
            }
        }
    }

    /// <param name="forSpectators">Whether the others will only watch.</param>
    private SocketAnswer StartSearch(SocketClient client, bool forSpectators)
    {
        string[] members = [];
        var answer = DoAsHost(client, room => members = [.. room.Members.Select(member => member.Id)]);
        if (answer.Status != 200)
            return answer;
        var banned = store.Run(() => members.FirstOrDefault(id => store.Find<Player>(id)?.MatchBans.Values.Any(end => end > options.Clock.GetUtcNow()) == true));
        return banned is null
            ? DoAsHost(client, room => Tell(room, "host_start_find_match", "content", new JsonObject { ["spectators"] = forSpectators }))
            : SocketAnswer.Refuse("ROOM_MEMBER_IS_BANNED", new JsonObject { ["banned_member_id"] = banned });
    }

    /// <summary>Brings the others of a party to the match that its host has found.</summary>
    private SocketAnswer Lead(SocketClient client, string name, Func<string, JsonObject?> find)
    {
        string[] people = [];
        var answer = DoAsHost(client, room => people = [.. PeopleIn(room)]);
        foreach (var person in people)
        {
            // whoever has no place in the match, for want of gold or rank, doesn't wait for it either
            if (find(person) is { } found)
                Send(person, name, found);
            else
                Send(person, Update, new JsonObject { ["content-type"] = "host_cancel_match" });
        }

        return answer;
    }

    private JsonObject? Watch(string hostId, string playerId)
    {
        var found = matches.Watch(hostId, playerId);
        lock (gate)
        {
            if (found is not null && playerId != hostId && RoomOf(playerId) is { } room)
            {
                var member = room.Find(playerId)!;
                member.IsWatching = true;
                SetInMatch(room, member, true);
            }
        }

        return found;
    }

    private SocketAnswer StartCustom(SocketClient client)
    {
        PartyRoom? own = null;
        var answer = DoAsHost(client, room => own = room);
        if (own is null)
            return answer;
        return own.Rules is null || !own.IsFull ? SocketAnswer.Refuse("NOT_ENOUGH_PLAYER")
            : Start(own) ? SocketAnswer.Done
            : SocketAnswer.Refuse("pwf_player_not_ready");
    }

    private bool Start(PartyRoom room)
    {
        string[] members, people;
        RoomRules rules;
        lock (gate)
        {
            if (!rooms.Contains(room) || room.Members.Any(member => !member.IsOnline || member.IsInMatch))
                return false;
            (rules, members, people) = (room.Rules!, [.. room.Members.Select(member => member.Id)], [.. PeopleIn(room)]);
            Tell(room, "host_start_find_match");
        }

        matches.StartRoom(new RoomMatch(members, rules.Seats, rules.Deck, rules.RevealsRoles));
        foreach (var person in people)
            Send(person, MatchFound, new JsonObject { ["type"] = MatchFound, ["data"] = matches.Running(person) });
        return true;
    }

    private IEnumerable<string> PeopleIn(PartyRoom room) => room.Members.Where(member => !IsVillager(member.Id)).Select(member => member.Id);

    private void ShowInMatch(string playerId, bool isInMatch)
    {
        lock (gate)
        {
            if (RoomOf(playerId) is { } room)
                SetInMatch(room, room.Find(playerId)!, isInMatch);
        }
    }

    private void SetInMatch(PartyRoom room, PartyMember member, bool isInMatch)
    {
        member.IsInMatch = isInMatch;
        foreach (var watcher in room.Members.Where(other => !isInMatch && other.IsWatching && (member == other || member.Id == room.HostId)))
            watcher.IsInMatch = watcher.IsWatching = false;
        ShowMembers(room, "player_in_match_status_changed");
    }

    private void ShowMembers(PartyRoom room, string what) => Tell(room, what, "new_room_data", room.Describe());

    private void Tell(PartyRoom room, string what, string key = "content", JsonObject? content = null) =>
        Send(room, Update, new JsonObject { ["content-type"] = what, [key] = content ?? [] });

    private void Send(PartyRoom room, string name, JsonObject content)
    {
        foreach (var person in PeopleIn(room))
            Send(person, name, content);
    }
}
