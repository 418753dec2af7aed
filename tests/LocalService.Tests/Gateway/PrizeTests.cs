/*
 * Checks what players win or earn as time passes: prizes by letter, the crown, leaderboards, daily
 * claims, lucky turns, purchases and doubles. Each test starts a village of its own and makes its
 * players there, then acts through requests. Where days or seasons matter, service.Clock is moved
 * by hand, so the order of clock steps, logins and claims is part of what is tested. Helpers such
 * as MakeRich, Win and Give set up what would otherwise take long play, and local functions repeat
 * a read whose result is compared before and after a step.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>What is won comes, once and for as long as it was promised.</summary>
public sealed class PrizeTests
{
    private const string Turn = "v1/api/spin_endgame/";

    [Fact]
    public async Task Gifts_that_come_while_somebody_is_away_bring_the_prize_of_their_day()
    {
        await using var service = await Village.Start();
        var (mira, theo) = (await service.Player(), await service.Player("Theo"));
        await mira.Post("v1/api/pf/auth/daily-login");
        // The gift falls on the day after mira's last visit, so its boards begin, end and are
        // settled without her.
        service.Clock.Now += TimeSpan.FromDays(1);
        service.MakeRich(theo);
        await theo.Post("v1/api/pf/player/send_attractive_gift", new { gift_id = "gift_5", quantity = 99, target_player_id = mira.Id, target_type = "player" });

        // what is worth a day can be worn for a day, and nobody sees it after that
        service.Clock.Now += TimeSpan.FromDays(40);
        // The points must reach her statistics on login, although she was away when the gift was
        // sent.
        var points = (await mira.Login())["InfoResultPayload"]!["PlayerStatistics"]!.AsArray().Single(static number => number!["StatisticName"]!.GetValue<string>() == "Attractive_point");
        Assert.InRange(points!["Value"]!.GetValue<int>(), 1, int.MaxValue);
        await mira.Post("v1/api/pf/auth/daily-login");
        var letters = (await mira.Letters()).Where(static letter => letter!["title"]!.GetValue<string>() == "leaderboard_reward").ToList();
        // The amount is a time in milliseconds, and 86,400,000 of them make a day. One gift
        // therefore wins three frames, worn for 1, 7 and 30 days.
        Assert.Equal([1, 7, 30], letters.Select(static letter => letter!["gift"]![0]!["Frame"]![0]!["amount"]!.GetValue<long>() / 86_400_000).Order());

        // each names its board, and the days in which that place was won
        Assert.Equal(["Attractive Daily 1", "Attractive Weekly 7", "Attractive Monthly 31"], letters.Select(static letter => letter!["gift"]![0]!["Board"]!).OrderBy(Days).Select(static board => $"{board["name"]} {board["period"]} {Days(board)}"));
        var forADay = letters.Single(static letter => letter!["gift"]![0]!["Frame"]![0]!["amount"]!.GetValue<long>() == 86_400_000)!;
        // The board's day ended weeks ago, yet the frame can still be worn for a whole day after
        // this claim. Waiting unclaimed must not use up its time.
        await mira.Post("v1/api/pf/inventory/claim-gift", new { MailId = forADay["id"]!.GetValue<string>() });
        var frame = forADay["gift"]![0]!["Frame"]![0]!["id"]!.GetValue<string>();
        await mira.Post("v1/api/pf/inventory/equip-frame", new { item_id = frame, is_remove = false });
        Assert.Contains(frame, await Seen(), StringComparison.Ordinal);
        service.Clock.Now += TimeSpan.FromDays(1);
        Assert.DoesNotContain(frame, await Seen(), StringComparison.Ordinal);

        // Both the first and the last day count, hence the one added: a daily board has the same
        // first and last day and gives 0 + 1 = 1, a weekly one gives 6 + 1 = 7. The monthly board
        // gives 31 here, while its prize still lasts 30 days.
        static long Days(JsonNode board) => ((board["lastDay"]!.GetValue<long>() - board["firstDay"]!.GetValue<long>()) / 86_400_000) + 1;

        // Returns theo's whole view of mira as text, so the frame's id is found wherever in the
        // profile it stands.
        async Task<string> Seen()
        {
            await theo.Login();
            return (await theo.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = mira.Id })).ToJsonString();
        }
    }

    [Fact]
    public async Task Every_midnight_brings_other_outfits_to_the_wheel()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // The -1 is no index in the offer, so the first day has nothing to collide with. The clock
        // moves on in the loop's step, after the day's offer has been compared.
        for (var (day, before) = (0, -1); day < 20; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            await player.Login();
            var offer = (await player.Get("v1/api/pf/roi_spinner/player-spin-data?spinner_id=dragon_spin"))["daily_data"]!["skin_reward_index"]!.GetValue<int>();
            // Only neighbouring days are compared; an outfit may come back once another has been
            // on offer in between.
            Assert.NotEqual(before, offer);
            before = offer;
        }
    }

    [Fact]
    public async Task Whoever_was_loved_most_yesterday_wears_the_crown_and_gets_more_out_of_matches()
    {
        await using var service = await Village.Start();
        var (mira, theo) = (await service.Player(), await service.Player("Theo"));
        service.MakeRich(theo);
        await theo.Post("v1/api/pf/player/send_attractive_gift", new { gift_id = "gift_5", quantity = 99, target_player_id = mira.Id, target_type = "player" });
        // Measured on the day of the gift, before any crown is worn, as the yardstick for the
        // three days that follow.
        var usual = service.Win(mira).Experience;
        // The days in turn: on the day of the gift nobody is crowned yet, on the next mira wears
        // the crown for yesterday's gift, and on the third it is gone because yesterday brought
        // her none.
        foreach (var wears in new[] { false, true, false })
        {
            await theo.Login();
            var profile = await theo.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = mira.Id });
            Assert.Equal(wears, profile["InfoResultPayload"]!["IsHasAttractiveCrown"]!.GetValue<bool>());
            // A tenth more, in whole numbers: multiplying comes first and the rest is dropped, so
            // 55 would become 605 / 10 = 60.
            Assert.Equal(wears ? usual * 11 / 10 : usual, service.Win(mira).Experience);
            service.Clock.Now += TimeSpan.FromDays(1);
        }
    }

    [Fact]
    public async Task The_best_villagers_rise_with_the_season_on_their_profiles_as_on_the_board_and_then_all_rest()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // The bounds are for the top three rows: 1 to 2 points when the village starts, 45 to 60
        // thirty days later.
        foreach (var (least, most) in new[] { (1, 2), (45, 60) })
        {
            var board = (await player.Post("p/ex/Client/GetLeaderboard", new { StatisticName = "VI_RankPoint_RankSeason", StartPosition = 0, MaxResultsCount = 3 }))["Leaderboard"]!.AsArray();
            foreach (var row in board)
            {
                var profile = await player.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = row!["PlayFabId"]!.GetValue<string>() });
                Assert.InRange(row["StatValue"]!.GetValue<int>(), least, most);
                // Board and profile are read by separate requests and must tell the same number
                // for the same villager.
                Assert.Equal(row["StatValue"]!.GetValue<int>(), profile["InfoResultPayload"]!["PlayerRank"]!["rank_point"]!.GetValue<int>());
            }

            service.Clock.Now += TimeSpan.FromDays(30);
            await player.Login();
        }

        service.MakeRich(player);
        // The loop has moved the clock 60 days in all, past the end of the season. Asking for a
        // ranked match alone is refused, while a ticket that names both modes falls back to the
        // text match.
        Assert.Equal("finished", await player.Refused("v1/api/mmk", new { mode = "RankMatch" }));
        Assert.Equal("TextMatch", (await player.Post("v1/api/mmk/create_ticket_hero", new { mode = "TextMatch-RankMatch" }))["mode"]!.GetValue<string>());
    }

    /// <summary>
    /// The last part of each name sets how long its board runs. The clock starts three minutes
    /// after a midnight that begins a day, a week and a month at once, so the same loop can follow
    /// any of these boards from its start.
    /// </summary>
    [Theory]
    [InlineData("VI_Attractive_day")]
    [InlineData("VI_Rich_week")]
    [InlineData("VI_PlayRanked_month")]
    [InlineData("Noel2020_day")]
    [InlineData("winter_market_day")]
    public async Task Villagers_fill_a_board_from_its_first_midnight_to_its_last_evening(string name)
    {
        // a Monday that begins a month
        await using var service = await Village.Start(running: "Noel2020,winter_market", clock: new TestClock { Now = new(2030, 4, 1, 0, 3, 0, TimeSpan.Zero) });
        var player = service.InAHurry(await service.Player());
        // "VI_Rich_week" ends in "week" and gives 7. The last case serves the month, and the April
        // of this clock has 30 days.
        var days = name.Split('_')[^1] switch { "day" => 1, "week" => 7, _ => 30 };
        var (first, before) = (await Read(0), new Dictionary<string, int>());
        // Eight reads a day, from 00:03 to 21:03. The end is worked out once, before the clock
        // moves, so the loop leaves the clock three minutes into the next period and the last
        // evening's rows in before.
        for (var end = service.Clock.Now.AddDays(days); service.Clock.Now < end; service.Clock.Now += TimeSpan.FromHours(3))
        {
            var now = await Read(0);
            // Nobody may lose points or drop off a running board: a missing row counts as 0 and so
            // falls below any points it had before.
            Assert.All(before, row => Assert.InRange(now.GetValueOrDefault(row.Key), row.Value, int.MaxValue));
            before = now;
        }

        // Three minutes after midnight the board may hold at most a twentieth of an average day.
        // With 6000 points after 30 days that is 6000 / 30 / 20 = 10.
        Assert.InRange(first.Values.Sum(), 0, before.Values.Sum() / days / 20);
        // By now a new board is running, so the one just finished has the version before it. A
        // single row is enough to learn the version.
        var over = (await player.Post("p/ex/Client/GetLeaderboard", new { StatisticName = name, StartPosition = 0, MaxResultsCount = 1 }))["Version"]!.GetValue<int>() - 1;
        // The finished board must equal the read at 21:03, so nothing may be added to it later,
        // neither that evening nor when it closes.
        Assert.Equal(before, await Read(over));

        // Collects a whole board by player id; version 0 reads the one that is running. The next
        // page starts at the number of rows held so far, and a page of fewer than 100 ends the
        // loop: 250 rows come as 100, 100 and 50. Add throws on a known id, so a player listed
        // twice fails the test.
        async Task<Dictionary<string, int>> Read(int version)
        {
            var rows = new Dictionary<string, int>();
            for (var page = 100; page == 100;)
            {
                var read = (await player.Post("p/ex/Client/GetLeaderboard", new { StatisticName = name, StartPosition = rows.Count, MaxResultsCount = 100, Version = version }))["Leaderboard"]!.AsArray();
                foreach (var row in read)
                    rows.Add(row!["PlayFabId"]!.GetValue<string>(), row["StatValue"]!.GetValue<int>());
                page = read.Count;
            }

            return rows;
        }
    }

    [Theory]
    [InlineData("Noel2020_final", "winter_market_final")]
    [InlineData("VI_PlayRanked_month", "VI_Attractive_month")]
    public async Task Boards_of_the_same_days_have_different_favourites(string one, string other)
    {
        await using var service = await Village.Start(running: "Noel2020,winter_market");
        var player = await service.Player();
        var (best, loved) = (await Best(one), await Best(other));
        Assert.True(best.Count == 12 && loved.Count == 12);
        // Half of the twelve may be shared; more would mean that the two boards are filled by much
        // the same favourites.
        Assert.InRange(best.Intersect(loved).Count(), 0, 6);

        async Task<List<string>> Best(string name) =>
            [.. (await player.Post("p/ex/Client/GetLeaderboard", new { StatisticName = name, StartPosition = 0, MaxResultsCount = 12 }))["Leaderboard"]!.AsArray().Select(static row => row!["PlayFabId"]!.GetValue<string>())];
    }

    [Fact]
    public async Task Villagers_who_may_not_play_for_a_rank_have_none()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var ranked = new HashSet<string>();
        foreach (var name in new[] { "VI_RankPoint_RankSeason", "VI_PlayRanked_day", "VI_PlayRanked_month" })
            for (var (start, page) = (0, 100); page == 100; start += page)
            {
                var rows = (await player.Post("p/ex/Client/GetLeaderboard", new { StatisticName = name, StartPosition = start, MaxResultsCount = 100 }))["Leaderboard"]!.AsArray();
                ranked.UnionWith(rows.Select(static row => row!["PlayFabId"]!.GetValue<string>()));
                // The loop's step adds this count to start before it is tested: a full page moves
                // on by 100, a shorter one ends the reading of this board.
                page = rows.Count;
            }

        var beginners = service.Parts.GetRequiredService<Regulars>().Cards.Where(static card => card.Level < 10).ToList();
        // Without enough beginners and ranked players the checks below would pass on empty sets
        // and prove nothing.
        Assert.True(beginners.Count > 3 && ranked.Count > 50);
        Assert.DoesNotContain(beginners, card => ranked.Contains(card.PlayerId));
        foreach (var card in beginners)
        {
            var profile = (await player.Post("p/ex/Client/GetPlayerCombinedInfo", new { PlayFabId = card.PlayerId }))["InfoResultPayload"]!;
            // Being absent from the boards is not enough: both places in the profile that count
            // ranked matches must say none.
            Assert.Equal((0, 0), (profile["PlayerRankBattleInfo"]!["total_match"]!.GetValue<int>(), profile["PlayerRank"]!["total_match"]!.GetValue<int>()));
        }
    }

    [Fact]
    public async Task Matches_by_text_have_a_history_too()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Win(player);
        var row = Assert.Single((await player.Get("v1/api/match_history/get_list_match_history?match_mode=QuickMatch")).AsArray())!;
        Assert.Equal("QuickMatch", row["match_mode"]!.GetValue<string>());
        // The same history asked for another mode must be empty, which shows that match_mode
        // really filters.
        Assert.Empty((await player.Get("v1/api/match_history/get_list_match_history?match_mode=RankMatch")).AsArray());
    }

    [Fact]
    public async Task Whoever_plays_past_midnight_has_visited_the_village_on_the_new_day()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        await player.Post("v1/api/pf/auth/daily-login");
        service.Clock.Now += TimeSpan.FromDays(1);
        // There is no login after midnight. Reading the records on the new day must be enough to
        // count as a visit.
        var records = await player.Post("p/ex/Client/GetUserReadOnlyData", new { Keys = new[] { "dailyQuest" } });
        var quests = JsonNode.Parse(records["Data"]!["dailyQuest"]!["Value"]!.GetValue<string>())!["lsQuestRecord"]!.AsArray();
        Assert.Equal("Completed", quests.Single(static quest => quest!["quest_id"]!.GetValue<string>().EndsWith("LoginDaily", StringComparison.Ordinal))!["status"]!.GetValue<string>());
    }

    [Fact]
    public async Task A_calendar_that_is_done_has_nothing_more_to_claim()
    {
        await using var service = await Village.Start(running: "winter_market");
        var player = await service.Player();
        for (var day = 1; day <= 8; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            await player.Login();
            // Before the day's claim the flag is false on days 1 to 7. On day 8 it is true from
            // the start, since the seven days of the calendar are used up.
            Assert.Equal(day > 7, (await Status())["claim"]!.GetValue<bool>());
            // The answer is left unread, because on the eighth day there is nothing to give; what
            // counts is the status afterwards.
            await player.Send(HttpMethod.Get, "v1/api/events/winter_market/claim-checkin");
            // The day stops at 7, so the eighth round gives Math.Min(8, 7) = 7.
            Assert.Equal((true, Math.Min(day, 7)), ((await Status())["claim"]!.GetValue<bool>(), (await Status())["day"]!.GetValue<int>()));
        }

        async Task<JsonNode> Status() => (await player.Get("v1/api/events/winter_market"))["eventPlayerData"]!["checkinStatus"]!;
    }

    [Fact]
    public async Task A_match_has_one_lucky_turn_whose_prize_is_drawn_once()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var untaken = service.Parts.GetRequiredService<GameData>().Call("lucky-turn")["progressReward"]!["lsReward"]!.AsArray().Select(static reward => reward!["reward"]!.GetValue<string>());
        // No match has been played yet, so there is no turn to take.
        Assert.False(await Watch());
        for (var match = 1; match <= 31; match++)
        {
            service.Win(player);
            var prize = await Ask();
            // Asking again must not draw again, or a player could ask until a better prize came
            // up.
            Assert.Equal(Enumerable.Repeat(prize, 5), [await Ask(), await Ask(), await Ask(), await Ask(), await Ask()]);
            Assert.True(await Watch());
            // Asking once more after the turn is taken must not open a second one, so the next
            // Watch has to fail.
            await Ask();
            Assert.False(await Watch());
            // Thirty turns fill the count: after match 30 it reads 30, after match 31 it reads 1.
            Assert.Equal(match > 30 ? 1 : match, (await player.Get(Turn + "player-spin-progress-data"))["count"]!.GetValue<int>());
        }

        // the count has begun anew, and nobody has taken the gifts of the first thirty turns
        var letter = Assert.Single(await player.Letters())!;
        // The letter holds each reward id once, even if several steps of the progress give the
        // same one.
        Assert.Equal(untaken.Distinct().Order(), letter["gift"]!.AsArray().Select(static gift => gift!["itemID"]!.GetValue<string>()).Order());

        async Task<string> Ask() => (await player.Post("p/ex/Client/GetAdPlacements", new { Identifier = new { Name = "SpinAds" } }))["AdPlacements"]![0]!["RewardId"]!.GetValue<string>();
        // Sends "0" whatever Ask returned, and tells by the envelope's status whether the turn was
        // granted. Send is used because a refusal is an expected answer here.
        async Task<bool> Watch() => (await player.Send(HttpMethod.Post, "p/ex/Client/RewardAdActivity", new { PlacementId = "SpinAds", RewardId = "0" })).Envelope!["status"]!.GetValue<int>() == 200;
    }

    [Fact]
    public async Task A_piggy_that_lifts_somebody_to_a_new_vip_level_brings_the_levels_reward()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // The points are put straight into the player's record, inside Run of the store, so that
        // only the purchase is left to lift the level.
        service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Store>().Of<QuestRecord>(player.Id).PiggyVipPoints = 20);
        // Paying only yields a receipt; the goods and the points come when that receipt is claimed
        // in the next request.
        var receipt = (await player.Post("v1/api/test-store/pay", new { product_id = "iap_piggy_bank" }))["receipt"]!.GetValue<string>();
        await player.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 2, receipt });
        var first = service.Parts.GetRequiredService<GameData>().Vip.Single(static level => level.Level == 1);
        Assert.Contains(first.Frame, (await player.Bag()).Keys);
    }

    [Fact]
    public async Task What_can_be_worn_only_once_turns_into_fragments_the_second_time()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        foreach (var id in new[] { "frame_023", "charm_blossom", "tag_blossom" })
        {
            service.Give(player, id, 1);
            // Read after the first copy, so that only the second one is measured. The bag may have
            // no fragments yet, which counts as 0.
            var before = (await player.Bag()).GetValueOrDefault("fragEpic");
            service.Give(player, id, 1);
            var bag = await player.Bag();
            // The second copy leaves the count at 1 and turns into 12 fragments.
            Assert.Equal((1, before + 12), (bag[id], bag["fragEpic"]));
        }
    }
}
