using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Rooms of villagers, and how they ask a friend to come along.</summary>
internal sealed partial class PartyRooms
{
    /// <summary>So often a villager looks around before he begins without those who sleep; that makes a minute.</summary>
    private const int RoundsOfPatience = 36;

    /// <summary>So often somebody comes to a villager's room, or leaves it. Whoever has chosen it from the list finds it as it was.</summary>
    private static readonly TimeSpan betweenVisits = TimeSpan.FromSeconds(20);

    /// <summary>Lets happen what has happened in a villager's room without people since somebody has looked: when it is full, they go and play.</summary>
    private void CatchUp(PartyRoom room)
    {
        SeeWhoPlays(room);
        if (PeopleIn(room).Any())
            return;

        // whoever plays elsewhere just now would keep a guest waiting
        if (room.Members[0].IsInMatch)
        {
            Leave(room, room.Members[0]);
            return;
        }

        room.Members.RemoveAll(static member => member.IsInMatch);
        for (var visits = (options.WallClock.GetUtcNow() - room.Changed) / betweenVisits; visits >= 1; visits--)
        {
            if (room.IsFull)
            {
                Leave(room, room.Members[0]);
                return;
            }

            if (room.Members.Count > 2 && Random.Shared.Next(4) == 0)
                Leave(room, room.Members[Random.Shared.Next(1, room.Members.Count)]);
            else if (Newcomer(room) is { } guest)
                Enter(room, guest);
        }
    }

    private PartyRoom OpenRoomOf(PlayerCard host)
    {
        var rules = RoomRules.New(NewNumber(), Random.Shared, Random.Shared.Next(RoomRules.LeastSeats, RoomRules.MostSeats + 1)) with { Name = host.DisplayName };
        var room = Add(new PartyRoom(NewId(), host, rules) { WaitsForReady = true });
        for (var i = Random.Shared.Next(2, rules.Seats - 2); i > 0 && Newcomer(room) is { } guest; i--)
        {
            room.Members.Add(new PartyMember(guest) { GivesWay = true });
            room.Members[^1].Come();
        }

        return room;
    }

    /// <summary>A villager who would like to go on playing with a friend asks him into a room, once he is home.</summary>
    internal async Task AskToComeAlong(string playerId)
    {
        await options.Pause(40, 70);
        var hostId = store.Run(() => store.Of<FriendBook>(playerId).WantedBy);
        if (hostId.Length == 0 || matches.IsSearching(playerId) || matches.Running(playerId) is not null || !notices.Reaches(playerId))
            return;
        JsonObject invitation;
        lock (gate)
        {
            if (RoomOf(playerId) is not null)
                return;
            var room = RoomOf(hostId) ?? OpenRoomOf(villagers.Find(hostId)!);
            if (!IsVillager(room.HostId) || room.SentAway.Contains(playerId) || !HasPlaceFor(room, playerId))
                return;
            invitation = Invitation(hostId, room, TokenFor(room, playerId, isInvited: true));
        }

        matches.KeepFree(hostId);
        store.Run(() =>
        {
            var book = store.Of<FriendBook>(playerId);
            book.WantedBy = "";
            book.PartiesMissed++;
            notices.Send(playerId, Invited, invitation);
        });
    }

    private JsonObject Invitation(string from, PartyRoom room, string token) => new()
    {
        ["inviter_id"] = from,
        ["inviter_name"] = players.Find(from)!.DisplayName,
        ["room_id"] = room.Id,
        ["join_token"] = token,
        ["mode"] = room.Rules is null ? "FiveFriendMode" : "CustomFriendMode",
    };

    /// <summary>The room has closed, or its match has begun: whoever still thinks about an invitation needn't any more.</summary>
    private void Withdraw(PartyRoom room)
    {
        foreach (var guest in room.Invited.Where(guest => room.Find(guest) is null && !IsVillager(guest)))
            store.Run(() => notices.Send(guest, TooLate, new JsonObject { ["room_id"] = room.Id }));
    }

    /// <summary>As long as people are in a room, villagers drop in. In their own rooms they begin when all guests are ready.</summary>
    private async Task Live(PartyRoom room)
    {
        for (var waited = 0; ;)
        {
            var begins = false;
            await options.Pause(0.8, 2.5);
            lock (gate)
            {
                room.IsAlive = rooms.Contains(room) && room.Members.Any(member => member.IsOnline && !IsVillager(member.Id));
                if (!room.IsAlive)
                    return;
                foreach (var member in room.Members.Where(member => IsVillager(member.Id)))
                    neighbours.Call(member.Id);
                if (SeeWhoPlays(room))
                    ShowMembers(room, "player_in_match_status_changed");
                if (room.Members.Exists(static member => member.IsInMatch))
                    continue;
                if (room.Search is null)
                    InviteThoseWhoHaveCome(room);
                if (room is { Rules: not null, IsOpenToVillagers: true, IsFull: false } && Newcomer(room) is { } guest)
                {
                    Enter(room, guest);
                    continue;
                }

                PartyMember[] sleepers = [.. room.Members.Where(member => !member.IsReady && !IsVillager(member.Id))];
                begins = room.WaitsForReady && sleepers.Length == 0;
                waited = room.Members.Exists(static member => member.IsReady) ? waited + 1 : 0;
                if (waited >= RoundsOfPatience)
                    Array.ForEach(sleepers, sleeper => LetGo(room, sleeper, "ROOM_WENT_ON"));
            }

            if (begins)
            {
                Start(room);
                waited = 0;
            }
        }
    }

    private void InviteThoseWhoHaveCome(PartyRoom room)
    {
        foreach (var friend in room.Unheard.Keys.Where(friend => notices.Reaches(friend) && HasPlaceFor(room, friend)).ToArray())
            if (room.Unheard.Remove(friend, out var invitation))
                store.Run(() => notices.Send(friend, Invited, invitation));
    }

    /// <summary>
    /// Notes which villagers of a room are in a match. Each of them is until it is over, also when the people of the room have
    /// left it; a spirit goes home with the last person. Returns whether that has changed.
    /// </summary>
    private bool SeeWhoPlays(PartyRoom room)
    {
        var goesOn = room.Members.Exists(member => member.IsInMatch && !IsVillager(member.Id));
        var hasChanged = false;
        foreach (var villager in room.Members.Where(member => IsVillager(member.Id) && !member.IsWatching))
        {
            // whoever helps out at a strangers' table meanwhile doesn't keep the room waiting
            if (villager.PlaysIn is null || (goesOn && !villager.IsInMatch))
                villager.PlaysIn = matches.TableOf(villager.Id) ?? "";
            var plays = matches.Seats(villager.PlaysIn, villager.Id);
            hasChanged |= plays != villager.IsInMatch;
            villager.IsInMatch = plays;
        }

        return hasChanged;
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
                Enter(room, friend, isInvited: true);
            }
        }
    }

    private void Say(PartyRoom room, string playerId, string text) => Note(room, "chat", new JsonObject { ["message"] = text, ["player_id"] = playerId });

    /// <summary>Tells what belongs into the room's chat, also to those who are away for a moment.</summary>
    private void Note(PartyRoom room, string type, JsonObject content) => Tell(room, type, room.Note(type, content));

    /// <summary>The villager who answers: whoever is spoken to, else one of those who are there.</summary>
    private string? Listener(PartyRoom room, string text)
    {
        string[] there = [.. room.Members.Where(member => IsVillager(member.Id) && !member.IsInMatch).Select(static member => member.Id)];
        return there.Length > 0 ? villagers.Called(text, there) ?? there[Random.Shared.Next(there.Length)] : null;
    }

    private async Task Answer(PartyRoom room, string villager, string speaker, string to)
    {
        await options.Pause(1.5, 4);
        var line = matches.Village.Say(villager, players.Find(speaker)?.Server, "Gathers", [.. room.Talk.Select(static earlier => earlier.Text)], to);
        lock (gate)
        {
            if (line is not null && rooms.Contains(room) && room.Find(villager) is { IsInMatch: false })
                Say(room, villager, line);
        }
    }

    private void SetReady(PartyRoom room, PartyMember member)
    {
        member.IsReady = room.WaitsForReady;
        ShowMembers(room, "player_ready");
    }
}
