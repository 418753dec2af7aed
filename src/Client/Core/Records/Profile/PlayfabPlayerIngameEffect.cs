using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The effects that a player brings into a match, by item id.</summary>
public sealed class PlayfabPlayerIngameEffect
{
    [JsonProperty("ingame_bubble_chat")] public string bubbleChatEffect { get; set; } = "";
    [JsonProperty("join_room_effect")] public string joinRoomEffect { get; set; } = "";
}
