/*
 * Gathers what is known about a player into a Facts object and turns it into the JSON that clients
 * read. Of fills it in a fixed order: first Tell here, then the sources, and at the end the cut
 * for viewers from whom the player hides during a match. Payload builds the full answer from that
 * result, while Account and Records make single parts that ProfileCalls also uses by themselves.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What clients read about players, in the forms in which they ask for it.</summary>
internal sealed class Profiles(IEnumerable<IFactSource> sources, Calendar calendar, MatchService matches)
{
    /// <summary>What everybody at the table sees anyway.</summary>
    private static readonly HashSet<string> seenInMatch = ["LevelPoint", "trophy", "displayName", "nickname", "avatar", "frame", "equip", "Equipment", "is_enable_private_data_in_match"];

    /// <param name="viewerId">Who wants to know. During a match, players may keep the most from the others in it.</param>
    public Facts Of(Player player, string viewerId)
    {
        // The second argument says whether he looks at himself; Tell uses it to keep his own
        // pictures from others.
        var facts = new Facts(player, player.Id == viewerId);
        Tell(facts);
        foreach (var source in sources)
            source.Tell(facts);
        // This has to stay last: facts that a source adds after the cut would reach the viewer. A
        // new fact stays hidden during a match unless its key is put into seenInMatch.
        if (player.HidesFrom(viewerId, matches))
            facts.KeepOnly(seenInMatch);
        return facts;
    }

    /// <summary>Everything about a player, as a log-in or a profile needs it.</summary>
    public JsonObject Payload(Player player, string viewerId)
    {
        var facts = Of(player, viewerId);
        var payload = new JsonObject
        {
            ["AccountInfo"] = Account(player),
            ["UserReadOnlyData"] = Records(facts.Records),
            ["PlayerStatistics"] = new JsonArray([.. facts.Statistics.Select(pair => new JsonObject { ["StatisticName"] = pair.Key, ["Value"] = pair.Value, ["Version"] = 0 })]),
            ["IsHasShowRatingPopup"] = player.HasRated,
        };
        // These entries land at the top level of the payload and replace one of the same name.
        // They are cloned because a JsonNode can have one parent only, and adding a node that
        // already has one throws.
        foreach (var (key, value) in facts.More)
            payload[key] = value?.DeepClone();
        return payload;
    }

    public static JsonObject Account(Player player) => new()
    {
        ["PlayFabId"] = player.Id,
        ["Created"] = Calendar.Iso(player.Created),
        ["TitleInfo"] = new JsonObject { ["DisplayName"] = player.DisplayName, ["Created"] = Calendar.Iso(player.Created) },
    };

    /// <summary>Texts in the form of the player service: each with the time of its last change.</summary>
    public JsonObject Records(IEnumerable<KeyValuePair<string, string>> texts) =>
        new(texts.Select(pair => KeyValuePair.Create<string, JsonNode?>(pair.Key, new JsonObject { ["Value"] = pair.Value, ["LastUpdated"] = Calendar.Iso(calendar.Now) })));

    private static void Tell(Facts facts)
    {
        var player = facts.Player;
        var records = facts.Records;
        records["LevelPoint"] = Text(player.LevelPoints);
        records["trophy"] = Text(player.Trophy);
        records["displayName"] = player.DisplayName;
        records["nickname"] = player.Nickname;
        records["profile_tag"] = player.Tag;
        records["charm"] = player.Charm;
        records["is_enable_private_data_in_match"] = player.HidesInMatch ? "true" : "false";
        // The wardrobe goes out twice, as the record "equip" and as the node "Equipment", which
        // Payload puts at the top level; a change to its form shows in both.
        facts.Record("equip", player.Wardrobe);
        facts.More["Equipment"] = JsonSerializer.SerializeToNode(player.Wardrobe);
        facts.Record("battleStats", player.Matches);
        facts.Record("playByServer", new JsonObject
        {
            ["stats"] = new JsonObject(player.Matches.ByServer.Select(pair => KeyValuePair.Create<string, JsonNode?>(pair.Key, pair.Value))),
            ["main"] = new JsonObject { ["server"] = player.Server, ["count"] = player.Matches.ByServer.GetValueOrDefault(player.Server) },
        });
        // Ids become names with the value 1: the default frame without a badge gives
        // {"frame_default":1}.
        facts.Record("frame", player.FrameAndBadge());
        // The same form as "frame"; with neither effect chosen the object is empty.
        facts.Record("dict_ingame_effect", new JsonObject(new[] { player.ChatBubble, player.JoinEffect }.Where(id => id.Length > 0).Select(id => KeyValuePair.Create<string, JsonNode?>(id, 1))));
        facts.Record("avatar", new JsonObject
        {
            ["current_avatar"] = player.Avatar,
            ["profile"] = new JsonArray(
            [
                .. (facts.IsOwn ? player.Pictures : []).Select(picture =>
                    new JsonObject { ["avatar_id"] = picture.Place, ["path"] = picture.Path, ["status"] = picture.Status }),
            ]),
        });

        facts.Statistics["VipPoint"] = player.VipPoints;
        // Trophies stand here as a number and among the records as text, so both places must be
        // kept alike.
        facts.Statistics["trophy"] = player.Trophy;
    }

    /// <summary>
    /// The invariant culture keeps the host's regional settings out of texts that clients parse.
    /// </summary>
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
