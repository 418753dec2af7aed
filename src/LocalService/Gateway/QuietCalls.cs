using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Calls behind which nothing happens here. They get the smallest answer with which clients go on.</summary>
internal sealed class QuietCalls(GameData data, Calendar calendar) : ICalls
{
    public void Register(CallTable table)
    {
        table.Get("v1/api/monthly_card/get_list", [], _ => data.Call("monthly-cards").DeepClone());
        table.Get("v1/api/spin_endgame/get_setting", [], _ => data.Call("lucky-turn").DeepClone());
        table.Get("v1/api/spin_endgame/player-spin-progress-data", [], _ => new JsonObject { ["count"] = 0, ["milestone"] = new JsonObject() });
        table.Get("v1/api/question/get_setting", [], _ => data.Call("voice-quiz")["setting"]!.DeepClone());
        table.Post("p/ex/Client/GetFriendsListPaging", ["page_index", "page_size"], _ => new JsonObject { ["Friends"] = new JsonArray() });
        table.Get("v1/api/battle_pass/season", [], _ => new JsonArray(new JsonObject { ["season"] = 1, ["unlock"] = true, ["process_star"] = new JsonObject() }));
        table.Post("v1/api/battle_pass", ["season"], _ => new JsonObject { ["season"] = 1, ["active"] = true, ["battle_pass"] = new JsonArray(), ["process_star"] = new JsonObject { ["current"] = 0, ["target"] = 10, ["level"] = 1, ["target_old"] = 0 }, ["process_gift_point"] = new JsonObject { ["gift_point"] = 0, ["reward"] = new JsonArray() } });
        table.Get("v1/api/pf/player/list-mail", ["page_index", "page_size"], _ => new JsonArray());
        table.Get("v1/api/denounce/mail", ["language_server", "page_index", "page_size"], _ => new JsonArray());
        table.Get("v1/api/event-big/get-event-config", [], _ => new JsonObject { ["event_name"] = "" });
        table.Get("v1/api/event-small/get-event", [], _ => new JsonObject { ["event_id"] = "" });
        table.Get("v1/api/event-iap/get-ongoing-events", [], _ => new JsonArray());
        table.Get("v1/api/events", [], _ => new JsonArray());
        table.Get("v1/api/pf/roi_spinner/get-setting", ["spinner_id"], _ => calendar.Fill("dragon-wheel", data.Call("dragon-wheel")));
        table.Get("v1/api/pf/roi_spinner/player-spin-data", ["spinner_id"], _ => new JsonObject { ["spin_stats"] = new JsonObject(), ["progress_data"] = new JsonObject(), ["daily_data"] = new JsonObject() });
        table.Get("v1/api/pf/clan/Group/LevelSettings", [], _ => data.Call("clan-levels").DeepClone());
        table.Get("v1/api/event-new-comer/get-ongoing-player-event-data", [], _ => new JsonObject());
        table.Get("v1/api/play-with-friend/room-count", [], _ => new JsonObject { ["room_count"] = 0 });
    }
}
