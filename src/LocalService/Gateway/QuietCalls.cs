using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Calls behind which nothing happens here. They get the smallest answer with which clients go on.</summary>
internal sealed class QuietCalls : ICalls
{
    public void Register(CallTable table)
    {
        table.Get("v1/api/play-with-friend/room-count", [], _ => new JsonObject { ["room_count"] = 0 });
    }
}
