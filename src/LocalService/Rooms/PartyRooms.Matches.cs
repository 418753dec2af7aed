using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>How rooms get into their matches together, and out again.</summary>
internal sealed partial class PartyRooms
{
    /// <summary>
    /// Those of the wanted players who come along with a host. Whoever is away for a moment comes, too: he finds the match
    /// when he is back.
    /// </summary>
    public IReadOnlyList<string> TeamOf(string hostId, IEnumerable<string> wanted)
    {
        lock (gate)
        {
            return RoomOf(hostId) is { Rules: null } room && room.HostId == hostId
                ? [.. room.Members.Where(member => member.Id != hostId && !member.IsInMatch && wanted.Contains(member.Id)).Select(static member => member.Id)]
                : [];
        }
    }

    /// <summary>Everybody in a host's party, and those who may still follow his invitation.</summary>
    public IReadOnlyList<string> CompanyOf(string hostId)
    {
        lock (gate)
        {
            return RoomOf(hostId) is { Rules: null } room && room.HostId == hostId ? [.. room.Members.Select(static member => member.Id).Union(room.Invited)] : [];
        }
    }

    /// <param name="forSpectators">Whether the others will only watch.</param>
    private SocketAnswer StartSearch(SocketClient client, bool forSpectators)
    {
        string[] members = [];
        var answer = DoAsHost(client, room => members = [.. room.Members.Select(static member => member.Id)]);
        if (answer.Status != 200)
            return answer;
        if (members.Length < 2)
            return SocketAnswer.Refuse("NOT_ENOUGH_PLAYER");
        var banned = store.Run(() => members.FirstOrDefault(id => store.Find<Player>(id)?.MatchBans.Values.Any(end => end > options.Clock.GetUtcNow()) == true));
        if (banned is not null)
            return SocketAnswer.Refuse("ROOM_MEMBER_IS_BANNED", new JsonObject { ["banned_member_id"] = banned });
        return DoAsHost(client, room =>
        {
            // he may have stopped a search too late, and is in the match that it has found
            if (room.Find(room.HostId)!.IsInMatch)
                return;
            (room.Search, room.Watches, room.WillWatch) = (new RoomSearch(0, 0, ""), forSpectators, forSpectators);
            Tell(room, "host_start_find_match", new JsonObject { ["spectators"] = forSpectators });
        });
    }

    /// <summary>The host tells how many wait with him. What comes late, when the match has been found, counts no more.</summary>
    private void Count(PartyRoom room, int now, int seats)
    {
        if (matches.Tickets.LedBy(room.HostId) is not { } ticket)
            return;
        room.Search = new RoomSearch(now, seats, ticket.Mode);
        Tell(room, "host_update_match", new JsonObject { ["nb_player_now"] = now, ["max_player"] = seats });
    }

    private void StopSearch(PartyRoom room)
    {
        if (room.Search is null)
            return;
        room.Search = null;
        Tell(room, "host_cancel_match", []);
    }

    private void EndSearch(string playerId)
    {
        lock (gate)
        {
            if (RoomOf(playerId) is { } room && room.HostId == playerId)
                StopSearch(room);
        }
    }

    /// <summary>The host has found a match.</summary>
    private SocketAnswer Lead(SocketClient client, bool watches)
    {
        PartyRoom? own = null;
        var answer = DoAsHost(client, room => own = room);
        if (own is not null)
            Lead(own, watches);
        return answer;
    }

    /// <summary>Brings everybody to the match that the host has found, once.</summary>
    private void Lead(PartyRoom room, bool watches)
    {
        string[] people;
        lock (gate)
        {
            people = [.. PeopleIn(room)];
            if (watches && room.Find(room.HostId) is { IsInMatch: true })
                foreach (var villager in room.Members.Where(member => IsVillager(member.Id) && !member.IsWatching))
                    Watch(room, villager);
        }

        foreach (var person in people)
        {
            if ((watches ? matches.Watch(room.HostId, person) : matches.Running(person)) is not { } found)
                continue;
            lock (gate)
            {
                var matchId = found["id"]!.GetValue<string>();
                if (room.Find(person) is not { } member || member.BroughtTo == matchId)
                    continue;
                member.BroughtTo = matchId;
                if (watches && person != room.HostId)
                    Watch(room, member);
            }

            Send(person, watches ? WatchFound : "team_match_found_message", found);
        }
    }

    private void Watch(PartyRoom room, PartyMember member)
    {
        member.IsWatching = true;
        SetInMatch(room, member, true);
    }

    private SocketAnswer StartCustom(SocketClient client)
    {
        PartyRoom? own = null;
        var answer = DoAsHost(client, room => own = room);
        if (own is null)
            return answer;
        // the line may have broken before he heard that it has begun
        return own.Find(own.HostId) is { IsInMatch: true } ? SocketAnswer.Done
            : own.Rules is null || !own.IsFull ? SocketAnswer.Refuse("NOT_ENOUGH_PLAYER")
            : Start(own) ? SocketAnswer.Done
            : SocketAnswer.Refuse("pwf_player_not_ready");
    }

    private bool Start(PartyRoom room)
    {
        string[] members, people;
        RoomRules rules;
        lock (gate)
        {
            if (!rooms.Contains(room) || room.Members.Exists(static member => !member.IsOnline || member.IsInMatch))
                return false;
            (rules, members, people) = (room.Rules!, [.. room.Members.Select(static member => member.Id)], [.. PeopleIn(room)]);
            room.Members.ForEach(static member => member.IsReady = false);
            Tell(room, "host_start_find_match", []);
        }

        matches.StartRoom(new RoomMatch(members, rules.Seats, rules.Deck, rules.RevealsRoles));
        foreach (var person in people)
            Send(person, MatchFound, new JsonObject { ["type"] = MatchFound, ["data"] = matches.Running(person) });
        return true;
    }

    private void ShowInMatch(string playerId, bool isInMatch)
    {
        PartyRoom? led = null;
        lock (gate)
        {
            if (RoomOf(playerId) is not { } room)
                return;
            if (isInMatch && room.HostId == playerId && room.Rules is null)
            {
                room.Search = null;
                led = room;
            }

            if (isInMatch && !room.Members.Exists(static member => member.IsInMatch))
                Withdraw(room);
            SetInMatch(room, room.Find(playerId)!, isInMatch);
        }

        if (led is not null)
            Lead(led, led.Watches);
    }

    private SocketAnswer ComeFromMatch(SocketClient client, string matchId)
    {
        var place = matches.PlaceOf(client.PlayerId);
        // he may leave the result of one match when the next one has begun
        if (place != AtTable.Nowhere && matchId.Length > 0 && !matches.IsIn(client.PlayerId, matchId))
            return SocketAnswer.Done;
        Do(client, (room, member) => SetInMatch(room, member, false));
        if (place != AtTable.Nowhere)
            LetGo(client.PlayerId);
        return SocketAnswer.Done;
    }

    /// <summary>Whoever doesn't wait for the end of a match has had enough of a villager's room, too.</summary>
    private void LetGo(string playerId)
    {
        lock (gate)
        {
            if (RoomOf(playerId) is { WaitsForReady: true } room)
                LetGo(room, room.Find(playerId)!, "");
        }
    }

    private void LetGo(PartyRoom room, PartyMember member, string reason)
    {
        Leave(room, member);
        Send(member.Id, Update, Farewell(reason));
    }

    private void SetInMatch(PartyRoom room, PartyMember member, bool isInMatch)
    {
        Put(member, isInMatch);
        foreach (var watcher in room.Members.Where(other => !isInMatch && other.IsWatching && (member == other || member.Id == room.HostId)))
        {
            Put(watcher, false);
            watcher.IsWatching = false;
        }

        ShowMembers(room, "player_in_match_status_changed");
    }

    private void Put(PartyMember member, bool isInMatch)
    {
        if (member.IsInMatch != isInMatch)
            member.IsOnTheWay = !isInMatch && !IsVillager(member.Id);
        member.IsInMatch = isInMatch;
    }

    /// <summary>He sees the room again.</summary>
    private void ComeBack(PartyRoom room, PartyMember member)
    {
        if (!member.IsOnTheWay)
            return;
        member.IsOnTheWay = false;
        ShowMembers(room, "player_in_match_status_changed");
    }
}
