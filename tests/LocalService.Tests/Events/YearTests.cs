/*
 * Checks the calendar on chosen days, then lets three people live through a whole year and
 * compares what they were shown with what their letters brought. On each pass of that year the
 * Inhabitants who are there come first: they close what has ended, open their letters, play, and
 * note what is still owed to them. WinnersList then reads the boards and adds a promise for each
 * period that has ended since its last look, and only then does the clock move on by a day.
 * Promises and gifts are written as the same kind of short text, so both lists can be compared
 * word for word.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>The year in the village, and what it owes to those who live there.</summary>
public sealed class YearTests
{
    private const string Card = "iap_monthly_regular";

    [Theory]
    [InlineData("2026-12-24", "theme_winter", 1, "winter_market", "Noel2020", "lantern_road", "starlight_night")]
    [InlineData("2027-01-29", "theme_winter", 1, "snowball_days", "", "lantern_road", "starlight_night")]
    [InlineData("2027-02-06", "theme_spring", 1, "spring_fair", "", "lantern_road", "firefly_night")] // the lunar new year
    [InlineData("2027-03-01", "theme_spring", 2, "masked_ball", "", "lantern_road", "firefly_night")]
    [InlineData("2027-04-14", "theme_spring", 2, "water_days", "", "lantern_road", "firefly_night")]
    [InlineData("2027-07-01", "theme_summer", 3, "midsummer_fair", "Summer2021", "lantern_road", "firefly_night")]
    [InlineData("2027-09-15", "theme_autumn", 4, "lantern_fair", "", "harvest_road", "starlight_night")] // the moon feast
    [InlineData("2027-10-31", "theme_autumn", 4, "pumpkin_night", "", "harvest_road", "starlight_night")]
    [InlineData("2027-12-01", "theme_winter", 1, "winter_market", "", "lantern_road", "starlight_night")]
    [InlineData("2028-01-25", "theme_spring", 1, "spring_fair", "", "lantern_road", "firefly_night")] // the moon's months move
    public async Task Each_day_has_its_season(string day, string theme, int pass, string listed, string season, string dice, string small)
    {
        await using var service = await Village.Start(clock: new TestClock { Now = DateTimeOffset.Parse(day + "T00:00Z", CultureInfo.InvariantCulture) });
        var player = await service.Player();
        Assert.Equal(theme, Assert.Single((await player.Get("v1/api/events/get-all-theme-ui")).AsArray())!["theme_ui_id"]!.GetValue<string>());
        Assert.Equal(pass, (await player.Get("v1/api/battle_pass/season"))[0]!["season"]!.GetValue<int>());
        // The setting arrives as text that is itself JSON, so it has to be parsed a second time.
        var outfits = JsonNode.Parse((await player.Post("p/ex/Client/GetTitleData", new { Keys = new[] { "skin_set_setting" } }))["skin_set_setting"]!.GetValue<string>())!.AsArray();
        var ending = Assert.Single(outfits, static outfit => outfit!["tsExpiredNewStatus"]!.GetValue<long>() != 0)!;
        // The pass number picks the outfit's name: on 15 September 2027 it is pass 4, so index 3,
        // deepwood. That set must be the only one with an expiry, and it has to expire in the very
        // second the pass ends.
        Assert.Equal(
            (new[] { "moonrise", "blossom", "tide", "deepwood" }[pass - 1], (await player.Post("v1/api/battle_pass", new { season = pass }))["end"]!.GetValue<DateTimeOffset>().ToUnixTimeSeconds()),
            (ending["id"]!.GetValue<string>()["skin_set_".Length..], ending["tsExpiredNewStatus"]!.GetValue<long>()));
        Assert.Equal(listed, Assert.Single((await player.Get("v1/api/events")).AsArray())!["eventId"]!.GetValue<string>());
        Assert.Equal(season, (await player.Post("v1/api/pf/auth/daily-login"))["dailyData"]!["seasonAttendance"]?["season"]?.GetValue<string>() ?? "");
        Assert.Equal(dice, (await player.Get("v1/api/event-big/get-event-config"))["event_name"]!.GetValue<string>());
        Assert.Equal(small, (await player.Get("v1/api/event-small/get-event"))["event_id"]!.GetValue<string>());
        var news = (await player.Post("p/ex/Client/GetTitleNewsAll"))["News"]!.AsArray().Select(static item => item!["Timestamp"]!.GetValue<DateTimeOffset>()).ToList();
        Assert.All(news, time => Assert.True(time <= service.Clock.Now));
        // The check above is also content with an empty list, so this one is needed as well.
        Assert.NotEmpty(news);
    }

    [Theory]
    [InlineData("2028-02-28T12:00Z", "2027-02-28", "2028-02-29")]
    [InlineData("2028-03-01T12:00Z", "2028-02-29", "2029-02-28")]
    public void A_leap_day_comes_every_year(string now, string last, string next)
    {
        // In a year without a 29 February the day falls on the 28th. In a leap year it doesn't: on
        // 28 February 2028 the next one is still a day away, and the last was on 28 February 2027.
        var (day, time) = (new JsonObject { ["$date"] = "02-29" }, DateTimeOffset.Parse(now, CultureInfo.InvariantCulture));
        Assert.Equal((last, next), ($"{Year.Last(day, time):yyyy-MM-dd}", $"{Year.Next(day, time):yyyy-MM-dd}"));
    }

    [Fact]
    public async Task Each_monday_other_roles_have_their_week()
    {
        // A Sunday, one hour before midnight UTC. Two hours later it is Monday, and six days after
        // that it is Sunday again but still the same week.
        await using var service = await Village.Start(clock: new TestClock { Now = new DateTimeOffset(2026, 12, 6, 23, 0, 0, TimeSpan.Zero) });
        var player = await service.Player();
        var sunday = await Group();
        service.Clock.Now += TimeSpan.FromHours(2);
        var monday = await Group();
        service.Clock.Now += TimeSpan.FromDays(6);
        // Two checks in one: the group on the second Sunday is still Monday's, and Monday's
        // follows the first Sunday's. There are four groups, so 3 is followed by 0.
        Assert.Equal((monday, (sunday + 1) % 4), (await Group(), monday));

        async Task<int> Group() => JsonNode.Parse((await player.Post("p/ex/Client/GetTitleData", new { Keys = new[] { "RoleGroupWeekly" } }))["RoleGroupWeekly"]!.GetValue<string>())!["normal"]!["currentRoleGroupIndex"]!.GetValue<int>();
    }

    /// <summary>
    /// One comes every day, one twice a month, one is away for two months. What the game shows on its boards and pages is
    /// noted as a promise, and in the end everybody has got exactly that.
    /// </summary>
    [Fact]
    public async Task A_year_gives_everybody_what_it_has_promised()
    {
        await using var service = await Village.Start(clock: new TestClock { Now = new DateTimeOffset(2026, 12, 1, 20, 0, 0, TimeSpan.Zero) });
        // All three are there on day 30, when the card is bought. Nora's days are 0, 15, 30 and so
        // on; Emil misses days 75 to 134, which are sixty.
        Inhabitant[] people =
        [
            new(service.InAHurry(await service.Player("Mira")), static _ => true),
            new(service.InAHurry(await service.Player("Nora")), static day => day % 15 == 0),
            new(service.InAHurry(await service.Player("Emil")), static day => day is < 75 or >= 135),
        ];
        var boards = new WinnersList(service, people);
        // Day 365 is a pass of its own on which everybody comes, to fetch what ended while they
        // were away.
        for (var day = 0; day <= 365; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            foreach (var one in people.Where(one => one.IsThere(day) || day == 365))
                await one.Spend(service, day);
            // Must follow the visits, so that the boards include the matches of this evening. It
            // is needed on the last day too: boards that ended overnight have already sent their
            // letters, and only this reading adds the promises for them.
            await boards.Read(people[0].Game);
        }

        foreach (var one in people)
        {
            // a short list says more than two long ones
            var (missing, unexpected) = (one.Promised.ToList(), one.Received.ToList());
            one.Received.ForEach(prize => missing.Remove(prize));
            one.Promised.ForEach(prize => unexpected.Remove(prize));
            Assert.Equal(("", ""), (string.Join(", ", missing), string.Join(", ", unexpected)));
            // 1800 for everybody. Nora asks for her share on only 23 evenings from day 30 to day
            // 360, so a claim has to make up for the days between.
            Assert.Equal(300 + (30 * 50), one.CardGems);
            var bag = await one.Game.Bag();
            var mastery = (await one.Game.Login())["InfoResultPayload"]!["PlayerStatistics"]!.AsArray().Single(static number => number!["StatisticName"]!.GetValue<string>() == "PlayRanked_point")!["Value"]!.GetValue<int>();
            // A badge needs more points than its rung names; with exactly that number it must not
            // be there yet.
            foreach (var rung in service.Parts.GetRequiredService<GameData>().Setting("BadgeRank").AsArray().OfType<JsonObject>())
                Assert.Equal(mastery > rung.Number("requiredMasteryPoint"), bag.ContainsKey("badge_playranked_" + rung.Text("badgeRank")));
        }

        // none of it is empty talk
        Assert.All(new[] { "board", "rank", "pass", "event" }, kind => Assert.All(people, one => Assert.Contains(one.Received, promise => promise.StartsWith(kind, StringComparison.Ordinal))));
        Assert.Contains(people[0].Received, static promise => promise.StartsWith("rank 12000", StringComparison.Ordinal));
    }

    /// <summary>Somebody who plays, looks at everything and takes only what comes by letter.</summary>
    private sealed class Inhabitant(Visitor game, Func<int, bool> isThere)
    {
        /// <summary>
        /// What would be owed if an event or pass ended now, by event id or "pass" and its number.
        /// It moves to Promised once the key is no longer current.
        /// </summary>
        private readonly Dictionary<string, List<string>> open = [];

        public Visitor Game => game;

        public List<string> Promised { get; } = [];

        public List<string> Received { get; } = [];

        public int CardGems { get; private set; }

        public bool IsThere(int day) => isThere(day);

        /// <summary>
        /// The order matters: what has ended is closed first, then the letters are opened, and only
        /// after that is anything new begun.
        /// </summary>
        public async Task Spend(Village service, int day)
        {
            await game.Login();
            await game.Post("v1/api/pf/auth/daily-login");
            var pass = (await game.Get("v1/api/battle_pass/season"))[0]!["season"]!.GetValue<int>();
            var events = (await game.Get("v1/api/events")).AsArray().ToDictionary(static item => item!["eventId"]!.GetValue<string>());
            // The keys are copied because the loop takes entries out of the dictionary.
            foreach (var over in open.Keys.Where(key => key != $"pass {pass}" && !events.ContainsKey(key)).ToList())
            {
                Promised.AddRange(open[over]);
                open.Remove(over);
            }

            foreach (var letter in await game.Letters())
                await Take(letter!);
            // The last evening is only for collecting. Anything begun now would be a promise with
            // no later visit to receive it.
            if (day == 365)
                return;
            if (day == 30)
                await Buy(Card);
            // Asked on each visit from the day of purchase on. When there is no reward in the
            // answer, nothing is added.
            if (day >= 30 && (await game.Send(HttpMethod.Post, "v1/api/monthly_card/claim", new { ItemId = Card })).Envelope!["data"]?["reward"] is { } gems)
                CardGems += gems["quantity"]!.GetValue<int>();
            if ((await game.Get("v1/api/rank/active-season?language_server=VI"))["season_data"]!["active"]!.GetValue<bool>())
                Play(service, "RankMatch", matches: 2);
            Play(service, "TextMatch", matches: 1);
            // Seven quests are tried on each visit of the first three weeks. Send is used because
            // a refusal doesn't matter here.
            for (var quest = 0; quest < 7 && day < 21; quest++)
                await game.Send(HttpMethod.Post, "v1/api/event-new-comer/claim-quest-reward", new { event_id = "newcomer_event", quest_index = quest });

            // fifty turns at the first wheel of each event, whose prizes stay there
            foreach (var (id, item) in events.Where(item => !open.ContainsKey(item.Key)))
            {
                var wheel = item!["childEvents"]!.AsArray().Prepend(item).First(static part => part!["roiSpinnerSetting"] is not null)!;
                service.Give(game, "GM", 1500);
                for (var i = 0; i < 5; i++)
                    await game.Post("v1/api/pf/roi_spinner/spin", new { quantity = 10, currency_id = "GM", spinner_id = wheel["eventId"]!.GetValue<string>() });
                // Five times ten turns reach the milestones 20 and 50. They aren't claimed, so
                // their prizes must come by letter when the event is over.
                open[id] = [.. wheel["progressReward"]!.AsObject().Where(static milestone => milestone.Key is "20" or "50").SelectMany(static milestone => milestone.Value!.AsArray()).Select(static prize => $"event {prize!["item_id"]} {prize["quantity"]}")];
            }

            var levels = (await game.Post("v1/api/battle_pass", new { season = pass }))["battle_pass"]!.AsArray().SelectMany(static level => level!["rewards"]!.AsObject()).Select(static reward => reward.Value!);
            // Replaced on each visit, after the matches, because the claimable rewards may have
            // changed. Amounts are added up by currency, as in the letter: 10 and 20 GM become
            // "pass GM 30".
            open[$"pass {pass}"] = [.. levels.Where(static reward => reward["can_claim"]!.GetValue<bool>()).GroupBy(static reward => reward["currency"]!.GetValue<string>(), static reward => reward["quantity"]!.GetValue<int>())
                .Select(static rewards => $"pass {rewards.Key} {rewards.Sum()}")];
        }

        private async Task Take(JsonNode letter)
        {
            var (title, gifts) = (letter["title"]!.GetValue<string>(), letter["gift"]!.AsArray());
            // The texts must match those of the promises to the letter. A frame's time comes in
            // milliseconds and is turned into days, as the reward tables count them. Quest letters
            // are opened but not compared. Any other title is read as a rank letter, and fails if
            // it holds no Currency or Badge.
            Received.AddRange(title switch
            {
                "leaderboard_reward" => [$"board {gifts[0]!["PlayerRank"]} {gifts[0]!["Frame"]![0]!["id"]} {gifts[0]!["Frame"]![0]!["amount"]!.GetValue<long>() / 86_400_000}"],
                "BATTLE_PASS_END_TITLE" => gifts.Select(static gift => $"pass {gift!["itemID"]} {gift["quantity"]}"),
                "UNTAKEN_QUESTS_TITLE" => [],
                "UNTAKEN_REWARDS_TITLE" => gifts.Select(static gift => $"event {gift!["itemID"]} {gift["quantity"]}"),
                _ => [$"rank {gifts[0]!["Currency"]![0]!["quantity"]} {gifts[0]!["Badge"]![0]!["item_id"]}"],
            });
            await game.Post("v1/api/pf/inventory/claim-gift", new { MailId = letter["id"]!.GetValue<string>() });
        }

        private async Task Buy(string product)
        {
            var receipt = (await game.Post("v1/api/test-store/pay", new { product_id = product }))["receipt"]!.GetValue<string>();
            // What the card brings at once is added to the same sum as its daily gems.
            CardGems += Visitor.Contents(await game.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt })).GetValueOrDefault("GM");
        }

        private void Play(Village service, string mode, int matches)
        {
            // The outcome goes straight to the service's players instead of through a request.
            // Each match is won, has a new id and bears the time of the test clock.
            for (var i = 0; i < matches; i++)
                service.Parts.GetRequiredService<IPlayers>().Pay(game.Id, new MatchOutcome(Guid.NewGuid().ToString("N"), mode, Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, service.Clock.Now));
        }
    }

    /// <summary>Reads all boards each night, as players see them. How they stood when a period ended is what the game has promised.</summary>
    private sealed class WinnersList(Village service, Inhabitant[] people)
    {
        /// <summary>
        /// The ending of a board's name, and the key of its prizes in the reward table. The final
        /// one stands last so that the ranked boards, which have none here, can leave it off.
        /// </summary>
        private static readonly (string Length, string Table)[] Lengths = [("day", "Daily"), ("week", "Weekly"), ("month", "Monthly"), ("final", "Season")];

        /// <summary>
        /// The latest reading of each board. When its period changes, this is how the old one
        /// ended.
        /// </summary>
        private readonly Dictionary<string, (int Period, JsonArray Rows)> seen = [];
        private readonly GameData data = service.Parts.GetRequiredService<GameData>();

        public async Task Read(Visitor reader)
        {
            foreach (var (length, table) in Lengths[..3])
                await Read(reader, $"VI_PlayRanked_{length}", (place, _) => PrizeOf(data.Title("meta.LeaderboardReward")["PlayRanked"]![table]!, place));
            // The boards of a season are read all year long, by day, by week and for the whole
            // season, but not by month.
            foreach (var (season, length, table) in from season in new[] { "Noel2020", "Summer2021" } from length in Lengths where length.Length != "month" select (season, length.Length, length.Table))
                await Read(reader, $"{season}_{length}", (place, _) => PrizeOf(data.Title(season)["LeaderboardReward"]!["Candy"]![table]!, place));
            await Read(reader, "VI_RankPoint_RankSeason", (place, points) =>
            {
                // The last tier whose points are reached wins, so the tiers must stand in rising
                // order. The highest also asks for a place among the first 20: number 21 with
                // enough points gets the tier before it.
                var (tier, reward) = data.Title("rank_setting")["season_reward"]!.AsObject().Last(tier => tier.Value!["min_rank_point"]!.GetValue<int>() <= points && (tier.Key != "eternal_legend" || place <= 20));
                // The badge bears the number of the season that has ended. That works because this
                // runs before the new reading replaces the old one.
                return $"rank {reward!["gold"]} badge_rank_{tier}_{Ranks.BadgeSeason(seen["VI_RankPoint_RankSeason"].Period)}";
            });
        }

        /// <summary>
        /// Both ends of a row's range belong to it, and the first fitting row counts. A place
        /// outside all rows gives null, and so no promise.
        /// </summary>
        private static string? PrizeOf(JsonNode table, int place) => table.AsArray().OfType<JsonObject>()
            .Where(row => row.Number("minRank") <= place && place <= row.Number("maxRank")).Select(row => $"board {place} {row.Text("frameReward")} {row.Number("frameDayDuration")}").FirstOrDefault();

        private async Task Read(Visitor reader, string name, Func<int, int, string?> prize)
        {
            var board = await reader.Post("p/ex/Client/GetLeaderboard", new { StatisticName = name, StartPosition = 0, MaxResultsCount = 100, Version = 0 });
            var period = board["Version"]!.GetValue<int>();
            // The first reading has nothing to compare with. Later a changed Version means that
            // the period is over, and the rows of the evening before are its result, since these
            // people play only just before a reading. Positions start at 0, so one is added to get
            // the place.
            if (seen.TryGetValue(name, out var last) && last.Period != period)
            {
                foreach (var one in people)
                    if (last.Rows.FirstOrDefault(row => row!["PlayFabId"]!.GetValue<string>() == one.Game.Id) is { } row && prize(row["Position"]!.GetValue<int>() + 1, row["StatValue"]!.GetValue<int>()) is { } promise)
                        one.Promised.Add(promise);
            }

            seen[name] = (period, board["Leaderboard"]!.AsArray());
        }
    }
}
