/*
 * Plays through days and seasons by moving the service's clock, and checks that gifts, quests,
 * passes and wheels pay what is due and no more. The usual way is to note the bag or the stars,
 * play matches or turn a wheel, claim, and compare. A claim is then tried once more, or by several
 * calls at once, to show that it pays one time. What was earned and not taken is looked for in a
 * letter after its day or season has ended. The wheels are turned many times within the store to
 * compare the draws with the rates that players are shown.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>What brings players back: each gift comes when it is due, once, and chances are what they are said to be.</summary>
public sealed class GiftTests
{
    private const string Wheel = "v1/api/pf/roi_spinner/";
    private const string FirstDays = "v1/api/event-new-comer/";
    private const string Quest = "v1/api/pf/inventory/claim-daily-quest";

    [Fact]
    public async Task A_first_week_has_a_gift_and_a_quest_for_every_day_and_each_is_booked_once()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        for (var day = 1; day <= 7; day++)
        {
            // The clock was put forward a day at the end of the last round, so each round begins
            // with a log-in on the new day.
            await player.Login();
            var before = await player.Bag();
            var login = (await player.Post("v1/api/pf/auth/daily-login"))["dailyLogin"]!;
            Assert.Equal((day, true), (login["claimCount"]!.GetValue<int>(), login["isNewClaim"]!.GetValue<bool>()));
            var after = await player.Bag();
            Assert.NotEqual(before, after);
            // The second call on the same day tells the same count, but not as a new claim, and
            // the bag stays as it was.
            login = (await player.Post("v1/api/pf/auth/daily-login"))["dailyLogin"]!;
            Assert.Equal((day, false), (login["claimCount"]!.GetValue<int>(), login["isNewClaim"]!.GetValue<bool>()));
            Assert.Equal(after, await player.Bag());

            var quest = (await player.Get(FirstDays + "get-ongoing-player-event-data"))["newcomer_event"]!;
            // The quests are counted from 0, so day 1 has index 0 and day 7 has index 6.
            Assert.Equal(day - 1, quest["current_quest_index"]!.GetValue<int>());
            var wish = new { event_id = "newcomer_event", quest_index = day - 1 };
            // Nothing has been played on this day yet, so the quest that is open now can't be
            // claimed. The same wish succeeds below.
            Assert.Equal("CLAIM_FAILED", await player.Refused(FirstDays + "claim-quest-reward", wish));

            // three matches and a turn of the wheel are enough for everything that a day has
            for (var match = 0; match < 3; match++)
                service.Win(player, throws: 2);
            await player.Post(Wheel + "spin", new { quantity = 1, currency_id = "GM", spinner_id = "dragon_spin" });
            await TakeOnce(FirstDays + "claim-quest-reward", wish);
            var records = await player.Post("p/ex/Client/GetUserReadOnlyData", new { Keys = new[] { "dailyQuest" }, PlayFabId = player.Id });
            var quests = JsonNode.Parse(records["Data"]!["dailyQuest"]!["Value"]!.GetValue<string>())!;
            // The list was read before any of these claims, so each quest that was done is tried
            // once, and those not done are left out.
            foreach (var done in quests["lsQuestRecord"]!.AsArray().Where(static one => one!["status"]!.GetValue<string>() == "Completed"))
                await TakeOnce(Quest, new { QuestId = done!["quest_id"]!.GetValue<string>(), IsBigReward = false });
            await TakeOnce(Quest, new { QuestId = quests["todayBigReward"]!["rewardId"]!.GetValue<string>(), IsBigReward = true });
            // The level is the number of the day, so each day's play has to carry the pass at
            // least one level further.
            await TakeOnce("v1/api/battle_pass/claim", new { level = day, type = "free", season = 2 });
            service.Clock.Now += TimeSpan.FromDays(1);
        }

        // four windows press at once: one gets it, and the bag holds what it was told
        async Task TakeOnce(string path, object wish)
        {
            // The bag before is the base. What the one successful answer names is added to it, and
            // the real bag must then be equal, so neither a double gift nor one that was only told
            // goes unseen.
            var expected = await player.Bag();
            var answers = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => player.Send(HttpMethod.Post, path, wish)));
            var haul = Assert.Single(answers, static answer => answer.Envelope!["status"]!.GetValue<int>() == 200).Envelope!["data"]!;
            foreach (var (id, amount) in Visitor.Contents(haul))
                expected[id] = expected.GetValueOrDefault(id) + amount;
            // Sorted by key, because two bags with the same things may list them in another order.
            Assert.Equal(expected.OrderBy(static thing => thing.Key), (await player.Bag()).OrderBy(static thing => thing.Key));
        }
    }

    [Fact]
    public async Task Quests_that_were_done_and_not_taken_pay_by_post_when_their_day_is_over()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        for (var match = 0; match < 3; match++)
            service.Win(player, throws: 2);
        await player.Post(Wheel + "spin", new { quantity = 1, currency_id = "GM", spinner_id = "dragon_spin" });
        var done = await Quests();
        var taken = done.First(static quest => quest!["status"]!.GetValue<string>() == "Completed")!["quest_id"]!.GetValue<string>();
        await player.Post(Quest, new { QuestId = taken, IsBigReward = false });
        // The list is from before the claim and still shows the taken quest as completed, hence
        // one less. At least one has to be left, or the rest would prove nothing.
        var left = done.Count(static quest => quest!["status"]!.GetValue<string>() == "Completed") - 1;
        Assert.True(left > 0);
        // Noted after the claim, so that the growth below comes from the quests that were left.
        var (points, gems) = (await Points(), await Piggy());
        service.Clock.Now += TimeSpan.FromDays(1);
        await player.Login();
        // Read twice on the new day: the old day may be closed by the first reading, and the
        // second must not send another letter.
        _ = await Quests();
        _ = await Quests();
        var letter = Assert.Single(await player.Letters())!;
        Assert.Contains("UNTAKEN_QUESTS", letter.ToJsonString(), StringComparison.Ordinal);

        // the big reward, the pass and the piggy lose nothing either; no quests of a beginner bring as much gold as the big reward
        Assert.True(letter["gift"]!.AsArray().Single(static gift => gift!["itemID"]!.GetValue<string>() == "GL")!["quantity"]!.GetValue<int>() >= 300, "The big reward is lost.");
        // Each quest that was left brings at least 50 points to the pass and exactly 15 gems to
        // the piggy. With two left, that is 100 points or more and 30 gems.
        Assert.True(await Points() >= points + (left * 50), "The pass has lost points.");
        Assert.Equal(gems + (left * 15), await Piggy());

        async Task<JsonNode> Day()
        {
            var records = await player.Post("p/ex/Client/GetUserReadOnlyData", new { Keys = new[] { "dailyQuest" }, PlayFabId = player.Id });
            return JsonNode.Parse(records["Data"]!["dailyQuest"]!["Value"]!.GetValue<string>())!;
        }

        async Task<JsonArray> Quests() => (await Day())["lsQuestRecord"]!.AsArray();

        async Task<int> Piggy() => (await Day())["piggyBank"]!["gem"]!.GetValue<int>();

        async Task<int> Points() => (await player.Get("v1/api/battle_pass/season"))[0]!["process_star"]!["current"]!.GetValue<int>();
    }

    [Fact]
    public async Task A_bought_level_of_the_pass_keeps_the_stars_of_the_one_before()
    {
        const string Buy = "v1/api/battle_pass/purchase-exp-up-level";
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Give(player, "GM", 500);
        service.Win(player);
        var (level, stars) = await Pass();
        Assert.True(stars > 0);
        var season = (await player.Get("v1/api/battle_pass/season"))[0]!["season"]!.GetValue<int>();
        await player.Post(Buy, new { current_season_bp = season });
        // One level more with the same stars within it: the bought level must not swallow those
        // that had been won.
        Assert.Equal((level + 1, stars), await Pass());

        // whoever still sees the season before gets nothing in this one
        Assert.Equal("BUY_FAILED", await player.Refused(Buy, new { current_season_bp = season - 1 }));
        Assert.Equal((level + 1, stars), await Pass());

        async Task<(int Level, int Stars)> Pass()
        {
            var progress = (await player.Get("v1/api/battle_pass/season"))[0]!["process_star"]!;
            // The stars within the level are the current ones less those at which it began. With
            // 130 and a beginning at 100 it is 30, and if both rise by 100 it stays 30.
            return (progress["level"]!.GetValue<int>(), progress["current"]!.GetValue<int>() - progress["target_old"]!.GetValue<int>());
        }
    }

    [Fact]
    public async Task Stars_count_for_the_season_that_a_player_has_chosen_until_its_run_is_over()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Win(player);
        var stars = (await Seasons())[0].Stars;
        Assert.True(stars > 0);
        // The season that is played comes first and the others follow by number, so the first
        // entry also tells which one is active.
        Assert.Equal([(2, stars), (1, 0), (3, 0), (4, 0)], await Seasons());
        // Without a star, season 3 already has one free level that can be claimed, though it isn't
        // the one being played.
        Assert.Equal((false, 1), await Look(3));

        await player.Post("v1/api/battle_pass/season/active", new { season = 3 });
        Assert.Equal((true, 1), await Look(3));
        Assert.Equal((false, 1), await Look(2));
        // The first level of season 2 can still be taken after the player has moved on to season
        // 3.
        await player.Post("v1/api/battle_pass/claim", new { season = 2, level = 1, type = "free" });
        service.Win(player);
        // The new win goes to season 3, and season 2 keeps what it had. The number is the same in
        // both because each has had one win.
        Assert.Equal([(3, stars), (1, 0), (2, stars), (4, 0)], await Seasons());

        service.Clock.Now += TimeSpan.FromDays(200);
        await player.Login();
        // 200 days later season 4 is the one that is played, and the stars of the others are gone.
        Assert.Equal(4, (await Seasons())[0].Season);
        Assert.All((await Seasons())[1..], static season => Assert.Equal(0, season.Stars));

        async Task<List<(int Season, int Stars)>> Seasons() =>
            [.. (await player.Get("v1/api/battle_pass/season")).AsArray().Select(static season => (season!["season"]!.GetValue<int>(), season["process_star"]!["current"]!.GetValue<int>()))];

        async Task<(bool IsPlayed, int Open)> Look(int season)
        {
            var pass = await player.Post("v1/api/battle_pass", new { season });
            return (pass["active"]!.GetValue<bool>(), pass["battle_pass"]!.AsArray().Count(static level => level!["rewards"]!["free"]!["can_claim"]!.GetValue<bool>()));
        }
    }

    [Fact]
    public async Task What_is_left_in_a_battle_pass_comes_by_post_when_its_season_ends()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.Give(player, BattlePass.Ticket, 1);
        // The clock moves on after every round, so the forty wins fall on twenty days, and it
        // stands on the day after the last of them.
        for (var day = 0; day < 20; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            service.Win(player);
            service.Win(player);
        }

        await player.Login();
        await player.Post("v1/api/battle_pass/premium/active", new { season = 2, pack_id = BattlePass.Ticket });
        await player.Post("v1/api/battle_pass/claim", new { level = 1, type = "free", season = 2 });
        // Takes what can be claimed and wasn't, from the free and the paid rewards alike. Level 1
        // of the free ones was claimed just now and so is left out.
        var open = (await Levels()).SelectMany(level => level!["rewards"]!.AsObject().Select(static reward => reward.Value!))
            .Where(static reward => reward["can_claim"]!.GetValue<bool>() && !reward["is_claim"]!.GetValue<bool>()).ToList();
        // Makes sure that there is something to be sent, or an empty letter would do.
        Assert.InRange(open.Count, 5, 100);
        Assert.Empty(await Letters());

        service.Clock.Now += TimeSpan.FromDays(60);
        await player.Login();
        // Levels asks for the season that is now listed first, so this is the next one, which
        // starts again with a single open level.
        Assert.Equal(1, (await Levels()).Count(static level => level!["rewards"]!["free"]!["can_claim"]!.GetValue<bool>()));
        var letter = Assert.Single(await Letters())!;
        // The letter has one entry for each currency with the sum of its rewards. GroupBy keeps
        // the order in which currencies first appear, and the letter must have the same order.
        Assert.Equal(open.GroupBy(static reward => reward["currency"]!.GetValue<string>(), static reward => reward["quantity"]!.GetValue<int>()).Select(static rewards => (rewards.Key, rewards.Sum())),
            letter["gift"]!.AsArray().Select(static gift => (gift!["itemID"]!.GetValue<string>(), gift["quantity"]!.GetValue<int>())));
        var gold = (await player.Bag())["GL"];
        await player.Post("v1/api/pf/inventory/claim-gift", new { MailId = letter["id"]!.GetValue<string>() });
        Assert.True((await player.Bag())["GL"] > gold);

        // Letters about other things may have come meanwhile, so only those about the end of a
        // pass are counted.
        async Task<List<JsonNode?>> Letters() => [.. (await player.Letters()).Where(static letter => letter!.ToJsonString().Contains("BATTLE_PASS_END", StringComparison.Ordinal))];

        async Task<JsonArray> Levels() => (await player.Post("v1/api/battle_pass", new { season = (await player.Get("v1/api/battle_pass/season"))[0]!["season"]!.GetValue<int>() }))["battle_pass"]!.AsArray();
    }

    [Theory]
    [InlineData("dragon_spin")]
    [InlineData("new_year_spin")]
    public async Task A_wheel_pays_what_its_rates_say(string id)
    {
        const int Rounds = 10_000;
        await using var service = await Village.Start();
        var player = await service.Player();
        var setting = await player.Get(Wheel + "get-setting?spinner_id=" + id);
        // The wheel has several groups of skins, and this index tells which of them the player can
        // win. The rates of the other groups don't count for him.
        var group = (await player.Get(Wheel + "player-spin-data?spinner_id=" + id))["daily_data"]!["skin_reward_index"]!.GetValue<int>();

        // the key that everybody starts with would be asked for ten times
        for (var i = 0; i < 2; i++)
            await player.Post(Wheel + "spin", new { quantity = 1, currency_id = "GM", spinner_id = id });
        // The calls of the wheels are put into a table of our own, so that spin can be run
        // directly and not through ten thousand requests.
        var table = new CallTable();
        service.Parts.GetServices<ICalls>().OfType<Wheels>().Single().Register(table);
        var spin = table.Entries.Single(static entry => entry.Path.EndsWith("/spin", StringComparison.Ordinal));
        var drawn = new Dictionary<(string, int), int>();
        // All rounds are one run of the store, in which the purse can be changed and the call be
        // made side by side.
        service.Parts.GetRequiredService<Store>().Run(() =>
        {
            var purse = service.Parts.GetRequiredService<Store>().Of<Purse>(player.Id);
            for (var i = 0; i < Rounds; i++)
            {
                // Gems are added before every ten turns, so the purse has something to pay each
                // round with.
                purse.Earn("GM", 270);
                var reply = spin.Run(new Call(new JsonObject { ["quantity"] = 10, ["currency_id"] = "GM", ["spinner_id"] = id }, player.Id, "", "", ""));
                foreach (var result in reply.Data!.AsArray())
                {
                    var prize = (result!["reward"]!.GetValue<string>(), result["quantity"]!.GetValue<int>());
                    drawn[prize] = drawn.GetValueOrDefault(prize) + 1;
                }
            }
        });

        var prizes = setting["spin_rate"]!.AsArray().Concat(setting["spin_skin_reward"]![group]!.AsArray()).ToList();
        // The rates are divided by their sum, so they needn't add up to 1 or 100 to be read as
        // chances.
        var sum = prizes.Sum(static prize => prize!["rate"]!.GetValue<double>());
        // Every prize has been drawn at least once, and nothing was drawn that the setting doesn't
        // show.
        Assert.Equal(prizes.Count, drawn.Count);
        foreach (var prize in prizes)
        {
            // With 100,000 turns a rate of 0.01 has a spread of about 0.00032. Five times that is
            // 0.0016, so its share has to lie between 0.0084 and 0.0116.
            var rate = prize!["rate"]!.GetValue<double>() / sum;
            var share = drawn[((prize["reward"] ?? prize["skinId"])!.GetValue<string>(), prize["quantity"]!.GetValue<int>())] / (10.0 * Rounds);

            // five times the spread that chance itself has
            Assert.InRange(share, rate - (5 * Math.Sqrt(rate / (10 * Rounds))), rate + (5 * Math.Sqrt(rate / (10 * Rounds))));
        }
    }

    [Fact]
    public async Task A_turn_and_a_milestone_are_paid_and_given_once()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var free = new { quantity = 1, currency_id = "GM", spinner_id = "dragon_spin" };
        var gems = (await player.Bag())["GM"];
        await player.Send(HttpMethod.Post, Wheel + "spin", free, "one-call");
        var after = await player.Bag();

        // the same call again, because the answer was lost
        await player.Send(HttpMethod.Post, Wheel + "spin", free, "one-call");
        Assert.Equal(after, await player.Bag());
        // The first turn costs no gems. It may win some, so the number can be higher than before.
        Assert.True(after["GM"] >= gems);

        var gift = new { milestone = 10, spinner_id = "dragon_spin" };
        // One turn has been made, and the milestone needs ten.
        Assert.Equal("CLAIM_FAILED", await player.Refused(Wheel + "claim-spin-progress-reward", gift));
        // Ten keys for the ten turns that follow, which bring the count to 11 and so past the
        // milestone.
        service.Give(player, "key_dragon_spin", 10);
        await player.Post(Wheel + "spin", new { quantity = 10, currency_id = "GM", spinner_id = "dragon_spin" });
        // Noted after the turns, as they may bring fragments themselves. What is added from here
        // on is the milestone's gift, 20 and not 40.
        var fragments = (await player.Bag()).GetValueOrDefault("fragCommon");
        await player.Post(Wheel + "claim-spin-progress-reward", gift);
        Assert.Equal("CLAIM_FAILED", await player.Refused(Wheel + "claim-spin-progress-reward", gift));
        Assert.Equal(fragments + 20, (await player.Bag())["fragCommon"]);
    }
}
