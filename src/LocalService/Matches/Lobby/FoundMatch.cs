/*
 * Builds the JSON that clients get about players and matches, and keeps no state of its own.
 * Lobbies lists arrivals with Waiting and puts AvatarOf into chat lines, while MatchService calls
 * Of inside the runner's Do, with the address and the token for one person. The avatar is written
 * the same way in all these places, so a change to its keys reaches the lobby, the chat and the
 * match alike.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Writes players and matches as lobbies and the found-match record show them.</summary>
internal static class FoundMatch
{
    /// <summary>A waiting player, as the search screen lists him.</summary>
    public static JsonObject Waiting(PlayerCard card, int peerId) => new()
    {
        ["PlayfabId"] = card.PlayerId,
        ["DisplayName"] = card.DisplayName,
        ["peerId"] = peerId,
        ["level"] = card.Level,
        ["vipLevel"] = card.Vip,
        ["Avatar"] = JsonSerializer.SerializeToNode(AvatarOf(card)),
    };

    /// <summary>The record with which a client enters a match.</summary>
    public static JsonObject Of(Match match, string hostUrl, string accessToken)
    {
        var players = new JsonObject();
        foreach (var seat in match.Seats)
        {
            // The seat's index leads to its player, so Players must keep the order of those
            // indexes.
            var card = match.Players[seat.Index].Card;
            players[card.PlayerId] = new JsonObject
            {
                ["playerId"] = card.PlayerId,
                ["peerId"] = seat.PeerId,
                ["profile"] = new JsonObject
                {
                    ["playerId"] = card.PlayerId,
                    ["displayName"] = card.DisplayName,
                    ["level"] = card.Level,
                    ["vip"] = card.Vip,
                    ["avatar"] = JsonSerializer.SerializeToNode(AvatarOf(card)),
                    ["skin"] = JsonSerializer.SerializeToNode(SkinOf(card)),
                    ["is_has_attractive_crown"] = card.HasCrown,
                },
            };
        }

        // Each channel name ends in the match id, as in "Public-m12ab", which keeps matches apart;
        // the one access token opens them all.
        var channels = new JsonObject();
        foreach (var channel in new[] { "Public", "Zazovudas", "InJail", "InBed", "Hell" })
            channels[$"{channel}-{match.Id}"] = accessToken;
        // The voice address is derived from the game address: ".../game/m12ab" becomes
        // ".../voice/m12ab", so a host URL without "/game/" would be passed on unchanged.
        return new JsonObject
        {
            ["id"] = "found-" + match.Id,
            ["hostUrl"] = hostUrl,
            ["accessToken"] = accessToken,
            ["vivoxToken"] = new JsonObject
            {
                ["apiEndPoint"] = hostUrl.Replace("/game/", "/voice/", StringComparison.Ordinal),
                ["domain"] = "voice",
                ["issuer"] = "duskhollow",
                ["loginToken"] = accessToken,
                ["channelTokens"] = channels,
            },
            ["matchInstance"] = new JsonObject
            {
                ["Id"] = match.Id,
                ["playerCount"] = match.Seats.Count,
                ["matchStatus"] = 1,
                ["mode"] = match.Mode,
                ["eventReward"] = "",
                ["dictPlayer"] = players,
            },
        };
    }

    public static Dictionary<string, object> AvatarOf(PlayerCard card) => new()
    {
        ["frame"] = card.Frame,
        ["badge"] = card.Badge,
        ["current_avatar"] = card.Avatar,
        ["gift_point"] = 0,
        ["crown"] = "",
    };

    /// <summary>The parts that a player wears, out of his wardrobe record.</summary>
    public static Dictionary<string, int> SkinOf(PlayerCard card)
    {
        // An empty wardrobe, or JSON that isn't an object, means no parts; text that isn't JSON
        // throws.
        if (card.Equip.Length == 0 || JsonNode.Parse(card.Equip) is not JsonObject equip)
            return [];
        var (sets, index) = equip.Number("sex") == 0 ? (equip["lsFemaleSet"], equip.Number("femaleSetIndex")) : (equip["lsMaleSet"], equip.Number("maleSetIndex"));
        // A missing set list or an index outside it gives no parts. Otherwise only the part names
        // count: with index 1, the second set {"a": 7, "b": 3} becomes a = 1 and b = 1.
        return sets is JsonArray list && index >= 0 && index < list.Count && list[index] is JsonObject worn ? worn.ToDictionary(part => part.Key, _ => 1) : [];
    }
}
