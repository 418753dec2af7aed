/*
 * Lets a client count, list, create, change and join party rooms. PartyRooms holds the rooms and
 * decides; the handlers here only unpack the call and turn a null token or a false result into a
 * refusal.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The way into the party rooms.</summary>
internal sealed class PartyCalls(PartyRooms rooms) : ICalls
{
    private const string Path = "v1/api/play-with-friend/";

    public void Register(CallTable table)
    {
        table.Get(Path + "room-count", [], _ => new JsonObject { ["room_count"] = rooms.List().Count }, CallKind.Free);
        table.Get(Path + "room-list", ["last_page_cursor", "page_size"], List, CallKind.Free);
        // Settings that are missing or aren't a JSON object reach Create as null.
        table.Post(Path + "create-room", ["custom_mode_data"], call => rooms.Create(call.PlayerId, call.Body["custom_mode_data"] as JsonObject) is { } token
            ? new JsonObject { ["host_token"] = token } : Reply.Refuse("400"), CallKind.Free);
        table.Post(Path + "update-custom-mode-data", ["host_id", "custom_mode_data"], call => rooms.Change(call.PlayerId, call.Object("custom_mode_data"))
            ? Reply.Done : Reply.Refuse("ONLY_ROOM_OWNER_CAN_CHANGE_SETTING"), CallKind.Free);
        table.Post(Path + "join-with-room-number", ["target_room_number", "target_room_password"], call =>
            rooms.Knock(call.PlayerId, call.Text("target_room_number"), call.Text("target_room_password")), CallKind.Free);
    }

    /// <summary>One page of the open rooms. The cursor is the number of rooms before it.</summary>
    private Reply List(Call call)
    {
        var all = rooms.List();
        // With 120 rooms and a size of 50 the cursors run 0, 50, 100 and then 0, which says that
        // nothing follows. A cursor past the end is cut to the count and gives an empty page.
        var (start, size) = (Math.Clamp(call.Number("last_page_cursor"), 0, all.Count), Math.Clamp(call.Number("page_size"), 1, 50));
        return new JsonObject
        {
            ["page_cursor"] = start + size < all.Count ? start + size : 0,
            ["ls_room_data"] = new JsonArray([.. all.Skip(start).Take(size)]),
        };
    }
}
