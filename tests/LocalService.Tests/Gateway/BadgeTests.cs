/*
 * Starts a whole service with Village.Start and asks what earns a badge and who sees it. One test
 * sets the quantities in the game's data against the numbers that NumberIn reads out of the
 * English texts, so neither can change alone. Two others win matches or send gifts, and look into
 * the bag on both sides of the threshold. The last puts a badge on and reads it from the lobby's
 * socket.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>What badges, tags and charms ask for.</summary>
public sealed partial class BadgeTests
{
    /// <summary>
    /// A word that is missing here counts as 0 in NumberIn, and Max leaves the number word: "win
    /// five matches" gives 0, 5 and 0, hence 5. Capitals matter in the look-up.
    /// </summary>
    private static readonly Dictionary<string, int> numerals = new() { ["first"] = 1, ["an"] = 1, ["five"] = 5, ["ten"] = 10 };

    [Fact]
    public async Task A_badge_tells_how_often_something_has_to_be_done()
    {
        await using var service = await Village.Start();
        // Only the first tab splits, so a text may hold more of them. A line without a tab, or a
        // key that comes twice, throws here.
        var told = File.ReadLines(Path.Combine(AppContext.BaseDirectory, "service-data", "texts", "en.tsv")).Select(static line => line.Split('\t', 2)).ToDictionary(static text => text[0], static text => text[1]);
        var badges = service.Parts.GetRequiredService<GameData>().Economy.Badges;
        Assert.True(badges.Count > 20);
        Assert.Equal(badges.Select(static badge => (badge.ItemId, badge.Quantity)), badges.Select(badge => (badge.ItemId, NumberIn(told[badge.ItemId + "_info"]))));
    }

    [Fact]
    public async Task Five_wins_in_a_row_are_five_without_a_match_that_was_left()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // If a match that was left were passed over, the second four wins would make eight in a
        // row and bring the badge too early. The last round ends with such a match too, so the
        // five wins below start from nothing.
        foreach (var (won, left) in new[] { (4, true), (4, false), (4, true) })
        {
            for (var match = 0; match < won; match++)
                service.Win(player);
            Assert.False((await player.Bag()).ContainsKey("badge_onfire"));
            service.Parts.GetRequiredService<IPlayers>().Pay(player.Id, new MatchOutcome(Guid.NewGuid().ToString("N"), "TextMatch", Won: false, Drawn: false, Alive: false, Alone: false, Role: 16, Gang: 3, service.Clock.Now) { Left = left });
        }

        for (var match = 0; match < 5; match++)
            service.Win(player);
        Assert.True((await player.Bag()).ContainsKey("badge_onfire"));
    }

    [Fact]
    public async Task Every_gift_counts_also_when_many_are_sent_at_once()
    {
        await using var service = await Village.Start();
        var (mira, theo) = (await service.Player(), await service.Player("Theo"));
        service.MakeRich(theo);
        // 24 and 1 make 25 in two calls, so gifts have to be counted and not calls.
        foreach (var (quantity, isEnough) in new[] { (24, false), (1, true) })
        {
            await theo.Post("v1/api/pf/player/send_attractive_gift", new { gift_id = "gift_2", quantity, target_player_id = mira.Id, target_type = "player" });
            Assert.Equal(isEnough, (await theo.Bag()).ContainsKey("badge_generous"));
        }
    }

    [Fact]
    public async Task Those_who_wait_for_a_match_see_what_badge_somebody_wears()
    {
        await using var service = await Village.Start(pace: MatchPace.Relaxed);
        var player = await service.Player();
        service.Win(player);
        await player.Post("v1/api/pf/inventory/equip-frame", new { item_id = "badge_firstwin", is_remove = false });
        using var lobby = await SocketLine.Open(service.Address, "/events/mmk", (string)(await player.Post("v1/api/mmk", new { mode = "TextMatch" }))!["socket"]!["jwt"]!);
        Assert.Equal("badge_firstwin", (string?)(await lobby.Expect("MatchUpdateMessage"))["data"]![0]!["Avatar"]!["badge"]);
    }

    // "100", "5,000", or a word
    private static int NumberIn(string text) => Number().Match(text) is { Success: true } digits
        ? int.Parse(digits.Value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture)
        : text.Split(' ', '.').Select(static word => numerals.GetValueOrDefault(word)).Max();

    /// <summary>
    /// It has to begin with a digit, so "5,000" is one match and a lone comma is none.
    /// </summary>
    [GeneratedRegex("[0-9][0-9,]*")]
    private static partial Regex Number();
}
