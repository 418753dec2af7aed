using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Rooms of villagers, and how they ask a friend to come along.</summary>
internal sealed partial class PartyRooms
{
    private PartyRoom OpenRoomOf(PlayerCard host)
    {
        var rules = RoomRules.New(NewNumber(), Random.Shared, Random.Shared.Next(RoomRules.LeastSeats, RoomRules.MostSeats + 1)) with { Name = host.DisplayName };
        var room = Add(new PartyRoom(NewId(), host, rules));
        for (var i = Random.Shared.Next(2, rules.Seats - 2); i > 0 && Newcomer() is { } guest; i--)
            room.Members.Add(new PartyMember(guest) { IsOnline = true });
        return room;
    }

    /// <summary>A villager who would like to go on playing with a friend asks him into a room, once he is home.</summary>
    internal async Task AskToComeAlong(string playerId)
    {
        await options.Pause(40, 70);
        var hostId = store.Run(() => store.Of<FriendBook>(playerId).WantedBy);
        if (hostId.Length == 0 || matches.Running(playerId) is not null || !notices.Reaches(playerId))
            return;
        string token;
        lock (gate)
        {
            if (RoomOf(playerId) is not null)
                return;
            var room = RoomOf(hostId) ?? OpenRoomOf(villagers.Find(hostId)!);
            if (!IsVillager(room.HostId) || room.SentAway.Contains(playerId) || !HasPlaceFor(room, playerId))
                return;
            token = TokenFor(room, playerId);
        }

        store.Run(() =>
        {
            var book = store.Of<FriendBook>(playerId);
            book.WantedBy = "";
            book.PartiesMissed++;
            notices.Send(playerId, Invited, Invitation(hostId, token, isParty: false));
        });
    }

    private JsonObject Invitation(string from, string token, bool isParty) => new()
    {
        ["inviter_name"] = players.Find(from)!.DisplayName,
        ["join_token"] = token,
        ["mode"] = isParty ? "FiveFriendMode" : "CustomFriendMode",
    };
}
