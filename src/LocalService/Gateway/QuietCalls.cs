using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Calls behind which nothing happens here. They get the smallest answer with which clients go on.</summary>
internal sealed class QuietCalls(GameData data) : ICalls
{
    public void Register(CallTable table)
    {
        table.Get("v1/api/question/get_setting", [], _ => data.Call("voice-quiz")["setting"]!.DeepClone());
        table.Get("v1/api/event-iap/get-ongoing-events", [], _ => new JsonArray());
        table.Get("v1/api/event-new-comer/get-ongoing-player-event-data", [], _ => new JsonObject());
        table.Get("v1/api/play-with-friend/room-count", [], _ => new JsonObject { ["room_count"] = 0 });
    }
}
