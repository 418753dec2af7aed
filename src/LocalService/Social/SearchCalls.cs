/*
 * Answers the search call: "search_on" chooses between players, matched here, and clans, which
 * ClanCalls looks up; other values are refused. Each player found also carries a last sign of
 * life, which LastSeen takes from the villagers, an open connection or the player's notes.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Finding players by name, nickname or id, and clans by name.</summary>
internal sealed class SearchCalls(Players players, Villagers villagers, ClanCalls clans, Notices notices, Calendar calendar) : ICalls
{
    private const int MostFound = 30;

    public void Register(CallTable table) => table.Post("p/ex/search", ["search_str", "search_on"], call => call.Text("search_on") switch
    {
        "player" => FindPlayers(call.Text("search_str").Trim(), call.PlayerId),
        "clan" => clans.Search(call.Text("search_str").Trim()),
        _ => Reply.Refuse("400"),
    });

    /// <summary>
    /// An empty text must be caught first, because Contains would match it with everybody. Id and
    /// nickname have to match as a whole, the display name only in part, so "ann" finds "Joanna".
    /// Villagers are appended after the players and are therefore the first to drop out when more
    /// than MostFound match.
    /// </summary>
    private Reply FindPlayers(string text, string ownId) => new JsonArray(
    [
        .. (text.Length == 0 ? [] : players.People.Where(player => player.IsComplete).Concat(villagers.Ids.Select(id => players.Look(id)!)))
            .Where(player => player.Id != ownId
                && (player.Id.Equals(text, StringComparison.OrdinalIgnoreCase)
                    || player.DisplayName.Contains(text, StringComparison.OrdinalIgnoreCase)
                    || player.Nickname.Equals(text, StringComparison.OrdinalIgnoreCase)))
            .Take(MostFound)
            .Select(player => new JsonObject
            {
                ["playerId"] = player.Id,
                ["displayName"] = player.DisplayName,
                ["userName"] = player.DisplayName,
                ["nickname"] = player.Nickname,
                ["LevelPoint"] = player.LevelPoints,
                ["VipPoint"] = player.VipPoints,
                ["country_code"] = player.Server,
                ["clan_id"] = player.ClanId,
                ["avatar"] = new JsonObject { ["current_avatar"] = player.Avatar },
                ["equip"] = System.Text.Json.JsonSerializer.SerializeToNode(player.Wardrobe),
                ["lastPingOnline"] = LastSeen(player),
            }),
    ]);

    // the game notes a sign of life only now and then; an open connection is a better one
    private string LastSeen(Player player) =>
        player.IsVillager ? Time(villagers.LastSeen(player.Id))
        : notices.Reaches(player.Id) ? Time(calendar.Now.AddMinutes(-1))
        : player.Notes.GetValueOrDefault("last-time")?.Value ?? "";

    /// <summary>
    /// Milliseconds as text, not as a number: one minute after the Unix epoch becomes "60000".
    /// </summary>
    private static string Time(DateTimeOffset time) => time.ToUnixTimeMilliseconds().ToString(CultureInfo.InvariantCulture);
}
