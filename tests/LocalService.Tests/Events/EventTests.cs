/*
 * Plays through the service as a client would: each test starts its own Village, creates players,
 * posts to the endpoints and compares balances, bags and letters before and after. Time passes
 * where a test moves the service clock forward, usually followed by a login before the result is
 * read. The chance tests skip the endpoints, draw many times straight from the service's own
 * classes and hold the shares against percentages parsed from the English game texts. Claims that
 * must be given once are sent twenty times at the same moment, and one success is expected.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>The events from their first day to their last: what they draw, what they give once, and what is left of them.</summary>
public sealed partial class EventTests
{
    private const string Small = "v1/api/event-small/";
    private const string Big = "v1/api/event-big/";
    /// <summary>
    /// Enough draws for the tolerances below to hold by a wide margin: a 1.5% part is expected 1500
    /// times, and the 12% allowed either way is 180 draws.
    /// </summary>
    private const int Turns = 100_000;

    [Fact]
    public async Task The_figures_of_a_wheel_wear_the_best_that_it_gives()
    {
        await using var service = await Village.Start();
        var data = service.Parts.GetRequiredService<GameData>();
        var events = data.Call("events").AsArray().OfType<JsonObject>().ToList();
        // Wheels sit on events and on their child events alike, so both levels are searched;
        // OfType drops the ones that have no wheel.
        foreach (var wheel in events.Concat(events.SelectMany(static item => item["childEvents"]!.AsArray().OfType<JsonObject>())).Select(static item => item["roiSpinnerSetting"]).OfType<JsonObject>())
        {
            // what comes later covers what came before
            foreach (var part in wheel["spin_skin_reward"]!.AsArray().SelectMany(static group => group!.AsArray()).Select(static prize => prize!["skinId"]!.GetValue<string>()).GroupBy(static id => id[..id.LastIndexOf('_')]))
                Assert.Equal(part.Max(id => data.Catalogue.Find(id)!.Rarity), data.Catalogue.Find(part.Last())!.Rarity);
        }
    }

    /// <summary>
    /// The second argument names the event to run when the wheel is part of an event with another
    /// name; without it the wheel's own name is used. Two wheels may share one event, as the two of
    /// winter_market do.
    /// </summary>
    [Theory]
    [InlineData("winter_frost", "winter_market")]
    [InlineData("winter_hearth", "winter_market")]
    [InlineData("snowball_frost", "snowball_days")]
    [InlineData("snowball_hearth", "snowball_days")]
    [InlineData("spring_dragons", "spring_fair")]
    [InlineData("masked_ball")]
    [InlineData("water_splash", "water_days")]
    [InlineData("garden_days")]
    [InlineData("midsummer_fair")]
    [InlineData("falling_stars")]
    [InlineData("lantern_fair")]
    [InlineData("night_of_claws")]
    [InlineData("pumpkin_patch", "pumpkin_night")]
    [InlineData("river_candles", "river_lights")]
    public async Task A_wheel_draws_with_the_chances_that_the_game_tells(string wheel, string? running = null)
    {
        await using var service = await Village.Start(running: running ?? wheel);
        var player = await service.Player();
        // The draws are counted by skin id, so each part of an outfit gets its own count.
        var won = service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Wheels>().Draw(wheel, player.Id, Turns)).CountBy(prize => prize.Text("skinId")).ToDictionary();

        // "The chance of each part: 1.5% (8 parts), 8% (11 parts)"
        var told = Told($"EVENT_INFO_{wheel.ToUpperInvariant()}_SKIN");
        // A text that names no fragments gives 0, which makes the range below 0 to 0: then no draw
        // at all may come without a part.
        var fragments = Fragments().Match(told) is { Success: true } other ? Percent(other) : 0;
        Assert.InRange(won.GetValueOrDefault("") / (double)Turns, fragments * 0.95, fragments * 1.05);
        won.Remove("");
        // Each group is spread into one entry per part: "1.5% (8 parts), 8% (11 parts)" becomes
        // eight times 0.015 and eleven times 0.08, nineteen entries that add up to 0.12 + 0.88 =
        // 1.
        var chances = Chance().Matches(told).SelectMany(part => Enumerable.Repeat(Percent(part), int.Parse(part.Groups[2].Value, CultureInfo.InvariantCulture))).Order().ToList();
        Assert.Equal(1, chances.Sum() + fragments, 6);
        Assert.Equal(chances.Count, won.Count);
        // The text tells chances without naming the parts, so both sides are sorted and compared
        // by rank: the rarest told against the least drawn. A part told at 8% may come between
        // 7.04% and 8.96% of the time.
        Assert.All(chances.Zip(won.Values.Order()), pair => Assert.InRange(pair.Second / (double)Turns, pair.First * 0.88, pair.First * 1.12));
    }

    /// <summary>"Each holds gold (47%), fragments (22%), sweets (17%), gems (4%) or a part of an outfit (10%)".</summary>
    [Theory]
    [InlineData("Noel2020", "box_noel_x1", "PRODUCT_BOX_INFO_box__x1")]
    [InlineData("Summer2021", "box_summer_x1", "PRODUCT_BOX_INFO_box_summer_x1")]
    public async Task A_box_of_a_season_holds_what_it_says(string season, string box, string text)
    {
        await using var service = await Village.Start(running: season);
        // The numbers 0 to 4 follow the order in which the text lists its kinds, because they are
        // used below as positions in the list of told shares. A change of order in the text needs
        // the same change here.
        var drawn = service.Parts.GetRequiredService<Store>().Run(() => service.Parts.GetRequiredService<Rewards>().Draw(service.Parts.GetRequiredService<GameData>().Catalogue.Find(box)!, Turns).ToList())
            .CountBy(static prize => prize.Reward switch { "GL" => 0, ['f', 'r', 'a', 'g', ..] => 1, "candy" or "pearl" => 2, "GM" => 3, _ => 4 }).ToDictionary();
        var told = Share().Matches(Told(text)).Select(Percent).ToList();
        Assert.Equal(1, told.Sum(), 6);
        // The margin is absolute, not relative: a kind told at 4% passes from 3.4% to 4.6%. A kind
        // that was never drawn has no entry and fails the lookup.
        Assert.All(told.Index(), kind => Assert.InRange(drawn[kind.Index] / (double)Turns, kind.Item - 0.006, kind.Item + 0.006));
    }

    [Fact]
    public async Task Whoever_asks_twenty_times_at_once_is_given_once()
    {
        await using var service = await Village.Start(running: "night_of_claws,winter_market");
        var player = await service.Player();
        service.Give(player, "GM", 5000);
        // Five times ten turns reach the milestone of 50 that is claimed below, and they are 50 of
        // the 51 turns counted at the end.
        for (var i = 0; i < 5; i++)
            await player.Post("v1/api/pf/roi_spinner/spin", new { quantity = 10, currency_id = "GM", spinner_id = "night_of_claws" });
        // A null body marks a claim that is made with GET; the others are posted.
        foreach (var (path, body) in new (string, object?)[]
        {
            (Small + "claim-checkin", new { event_id = "firefly_night", checkin_id = "firefly_day_1" }),
            (Big + "claim-progress", new { event_id = "lantern_road", gender = "female", round = 1 }),
            ("v1/api/pf/roi_spinner/claim-spin-progress-reward", new { milestone = 50, spinner_id = "night_of_claws" }),
            ("v1/api/events/winter_market/claim-checkin", null),
        })
        {
            var before = await player.Bag();
            var answers = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => player.Send(body is null ? HttpMethod.Get : HttpMethod.Post, path, body)));
            // One of the twenty answers must be something other than CLAIM_FAILED; two successes
            // fail the test as surely as none.
            Assert.Single(answers, answer => answer.Envelope?["message"]?.GetValue<string>() != "CLAIM_FAILED");
            var after = await player.Bag();
            // The answers alone could hide a double gift, so the bag is compared too: no thing in
            // it may have shrunk or grown by more than 5.
            Assert.All(after, thing => Assert.InRange(thing.Value - before.GetValueOrDefault(thing.Key), 0, 5));
        }

        // Read before the turns below, because the single ticket seen here is the one that the
        // twenty requests then compete for.
        var state = await player.Get(Small + "get-event");
        Assert.Equal((40, 1), (state["currency_event"]!.GetValue<int>(), state["spin"]!["ticket"]!.GetValue<int>()));

        // nor does a ticket turn the wheel twice
        var turns = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => player.Send(HttpMethod.Post, Small + "spin", new { event_id = "firefly_night", quantity = 1 })));
        Assert.Single(turns, answer => answer.Envelope?["data"]?["ls_spin_result"] is JsonArray);

        // "Spin a wheel" means any of them
        var store = service.Parts.GetRequiredService<Store>();
        // 50 turns of the one wheel and 1 of the small event's wheel land in the same count; the
        // nineteen turns that were turned down add nothing.
        Assert.Equal(51, store.Run(() => store.Find<Player>(player.Id)!.Deeds["LuckySpin"]));
    }

    [Fact]
    public async Task The_small_event_gives_a_gift_a_day_and_takes_its_money_along_when_it_ends()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var first = await player.Get(Small + "get-event");
        var (id, end) = (first["event_id"]!.GetValue<string>(), DateTimeOffset.FromUnixTimeSeconds(first["end_date"]!.GetValue<long>()));
        var taken = 0;
        // The clock is moved a day at a time and the loop ends at the first moment that is at or
        // past the end, so the code after it runs when the event is over.
        for (; service.Clock.Now < end; service.Clock.Now += TimeSpan.FromDays(1))
        {
            await player.Login();
            // The state is fetched anew each day and whatever can be claimed is taken, so the test
            // does not assume which gift belongs to which day.
            foreach (var day in (await player.Get(Small + "get-event"))["checkin"]!["checkin_progress"]!.AsArray().Where(day => day!["can_claim"]!.GetValue<bool>()).ToList())
            {
                await player.Post(Small + "claim-checkin", new { event_id = id, checkin_id = day!["id"]!.GetValue<string>() });
                taken++;
            }
        }

        // Someone who comes every day must be able to take each gift on the list, with none left
        // over and none offered again.
        Assert.Equal(first["checkin"]!["checkin_progress"]!.AsArray().Count, taken);

        // somebody still has it open: nothing can be spent any more, and what comes next begins with nothing
        await player.Login();
        // The id is the one of the event that has ended, as a client that was left open would send
        // it.
        Assert.NotEqual("", await player.Refused(Small + "spin", new { event_id = id, quantity = 1 }));
        var next = await player.Get(Small + "get-event");
        Assert.Equal((0, 0), (next["currency_event"]!.GetValue<int>(), next["spin"]!["ticket"]!.GetValue<int>()));
        Assert.True(next["end_date"]!.GetValue<long>() > service.Clock.Now.ToUnixTimeSeconds());
    }

    [Theory]
    [InlineData("Noel2020", "candy", "noel", "winter_season_pack", "frame_010")]
    [InlineData("Summer2021", "pearl", "summer", "summer_season_pack", "frame_006")]
    public async Task The_money_of_a_season_buys_boxes_and_frames_while_it_runs_and_nothing_after_it(string season, string money, string boxes, string packs, string frame)
    {
        await using var service = await Village.Start(running: season);
        var player = await service.Player();
        // Price is sent as 0 in each purchase, yet the balances below must fall by the real cost:
        // what the client says about the price must not count.
        object Buy(string id, string currency) => new { ls_purchase_request = new[] { new { ItemId = id, ItemQuantity = 1, Price = 0, VirtualCurrency = currency } } };
        async Task<int> Balance() => (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]![money]!.GetValue<int>();
        // The balance at the start need not be zero, so the later amounts are told relative to it.
        var start = await Balance();
        Assert.Equal($"NOT_ENOUGH_{money.ToUpperInvariant()}", await player.Refused("p/ex/Client/PurchaseItem", Buy($"box_{boxes}_x9", money)));

        service.Give(player, "GM", 600);
        await player.Post("p/ex/Client/PurchaseItem", Buy($"{packs}_{money}_3300", "GM"));
        await player.Post("p/ex/Client/PurchaseItem", Buy($"{packs}_{frame}", money));
        Assert.Equal("ALREADY_BEEN_PURCHASED", await player.Refused("p/ex/Client/PurchaseItem", Buy($"{packs}_{frame}", money)));
        // Read after the second, refused purchase of the frame, so it also shows that the refusal
        // cost nothing: the pack less one frame leaves 1800.
        Assert.Equal(start + 1800, await Balance());
        Assert.Equal(1, (await player.Bag())[frame]);
        var box = await player.Post("p/ex/Client/PurchaseItem", Buy($"box_{boxes}_x9", money));
        Assert.NotEmpty(box["ListGrantedItem"]!.AsArray());
        // The box costs 1800 - 950 = 850. It can itself hold money of the season, so up to 120 for
        // each of its nine draws may have come back.
        Assert.InRange(await Balance(), start + 950, start + 950 + (9 * 120));

        var claims = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => player.Send(HttpMethod.Post, "v1/api/event-season/claim-attendance", new { season })));
        Assert.Single(claims, claim => claim.Envelope?["data"]?["season_attendance"] is JsonObject);

        // Far enough to be past the end of the season; the login comes before the balance is read.
        service.Clock.Now += TimeSpan.FromDays(31);
        await player.Login();
        Assert.Equal(0, await Balance());
        // The balance is 0 by now, yet the answer is BUY_FAILED and not NOT_ENOUGH: the season
        // being over decides before the money does. The next line checks the other direction, gems
        // for money of the season.
        Assert.Equal("BUY_FAILED", await player.Refused("p/ex/Client/PurchaseItem", Buy($"box_{boxes}_x1", money)));
        Assert.Equal("BUY_FAILED", await player.Refused("p/ex/Client/PurchaseItem", Buy($"{packs}_{money}_100", "GM")));
    }

    [Fact]
    public async Task A_winter_box_is_paid_in_sweets_and_opens_at_the_friends()
    {
        await using var service = await Village.Start(running: "Noel2020");
        var (sender, friend) = (await service.Player(), await service.Player("Theo"));
        service.LetGrow(sender);
        var gift = new { ItemID = "box_noel_x9", Message = "", PlayFabId = friend.Id, SenderName = "Mira", Type = "LEADERBOARD_REWARD" };
        Assert.Equal("NOT_ENOUGH_CANDY", await sender.Refused("v1/api/pf/inventory/send-gift", gift));
        // Together with what the sender had, this is exactly the price: the last line expects 0 to
        // be left.
        service.Give(sender, "candy", 750);
        await sender.Post("v1/api/pf/inventory/send-gift", gift);
        var letter = (await friend.Letters()).Single(letter => letter!["code"]!.GetValue<int>() == 9)!;
        var before = (await friend.Bag()).Values.Sum();
        await friend.Post("v1/api/pf/inventory/claim-gift", new { MailId = letter["id"]!.GetValue<string>() });
        // What a box holds is drawn by chance, so only the total number of things is compared.
        Assert.True((await friend.Bag()).Values.Sum() > before);
        Assert.Equal(0, (await sender.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]!["candy"]!.GetValue<int>());
    }

    [Fact]
    public async Task Matches_tell_what_they_pay_in_the_money_of_events_up_to_a_limit_each_day()
    {
        await using var service = await Village.Start(running: "Noel2020,snowball_days");
        var player = await service.Player();
        var before = await Balances();
        // The spread plays all eight matches here, in order, so the first and last entries are the
        // first and the eighth win of the same day.
        List<Dictionary<string, int>> paid = [.. Enumerable.Range(0, 8).Select(_ => service.Win(player).EventMoney)];
        Assert.Equal(new() { ["candy"] = 12, ["FB"] = 2, ["currency_event"] = 10, ["dice"] = 1 }, paid[0]);
        // By the eighth win the daily limits of the other three are used up, while dice are still
        // paid.
        Assert.Equal(["dice"], paid[^1].Keys);
        var place = (await player.Post("p/ex/Client/GetLeaderboardAroundPlayer", new { StatisticName = "Noel2020_final", MaxResultsCount = 1 }))["Leaderboard"]![0]!;
        // 60 is five times the 12 sweets of the first match; eight wins at that rate would have
        // made 96, so the board stops at the limit too.
        Assert.Equal((player.Id, 60), (place["PlayFabId"]!.GetValue<string>(), place["StatValue"]!.GetValue<int>()));
        var after = await Balances();
        // What the matches told must be what arrived. A kind that a match did not pay is missing
        // from its dictionary and counts as 0.
        Assert.All(before, money => Assert.Equal(after[money.Key], money.Value + paid.Sum(match => match.GetValueOrDefault(money.Key))));

        // The four kinds are spread over three endpoints; they are gathered under the keys that
        // the matches use, so that both can be compared.
        async Task<Dictionary<string, int>> Balances()
        {
            var money = (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]!;
            return new()
            {
                ["candy"] = money["candy"]!.GetValue<int>(),
                ["FB"] = money["FB"]!.GetValue<int>(),
                ["currency_event"] = (await player.Get(Small + "get-event"))["currency_event"]!.GetValue<int>(),
                ["dice"] = (await player.Post(Big + "get-event", new { event_id = "lantern_road" }))["currency_event"]!.GetValue<int>(),
            };
        }
    }

    [Fact]
    public async Task Snowballs_pay_for_turns_before_gems_do()
    {
        await using var service = await Village.Start(running: "snowball_days");
        var player = await service.Player();
        var wheel = new { quantity = 10, currency_id = "FB", spinner_id = "snowball_frost" };
        service.Give(player, "GM", 300);
        service.Give(player, "FB", 10);
        await player.Post("v1/api/pf/roi_spinner/spin", wheel);
        var money = (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]!;
        // Ten turns took 9 of the 10 snowballs.
        Assert.Equal(1, money["FB"]!.GetValue<int>());
        var gems = money["GM"]!.GetValue<int>();
        await player.Post("v1/api/pf/roi_spinner/spin", wheel);
        money = (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]!;
        // The request still names FB, but one snowball does not pay for ten turns: it stays where
        // it is and the whole price of 270 is taken in gems.
        Assert.Equal((1, gems - 270), (money["FB"]!.GetValue<int>(), money["GM"]!.GetValue<int>()));
        var state = (await player.Get("v1/api/events/snowball_days"))["childEvents"]![0]!["eventPlayerData"]!["progressStatus"]!;
        // Turns count towards the progress however they were paid.
        Assert.Equal(20, state["spinCount"]!.GetValue<int>());
        Assert.True(state["Boundary"]![0]!["unlock"]!.GetValue<bool>());
    }

    [Fact]
    public async Task The_boards_of_a_season_pay_the_places_of_each_day_week_and_the_whole_once()
    {
        await using var service = await Village.Start(running: "Noel2020");
        var player = await service.Player();
        await player.Post("v1/api/pf/auth/daily-login");
        for (var day = 1; day <= 7; day++)
        {
            for (var match = 0; match < 5; match++)
                service.Win(player);
            // Each entry reads place, frame and days. Every day played brings the day's frame for
            // 5 days, and the seventh closes the week as well, which adds one for 21 days.
            Assert.Equal(day < 7 ? ["1 frame_010 5"] : ["1 frame_010 5", "1 frame_010 21"], await PrizesAfter(1));
        }

        // A day without a match has no prize to give, and the earlier ones must not come again.
        Assert.Equal([], await PrizesAfter(1));

        // away until the season after this one
        Assert.EndsWith(" frame_008 75", Assert.Single(await PrizesAfter(90)), StringComparison.Ordinal);
        Assert.Equal([], await PrizesAfter(1));

        // Moves the clock, logs in, then claims every board letter and tells what was in it. The
        // letters are reversed so that the day's prize stands before the week's, as the expected
        // lists have it.
        async Task<List<string>> PrizesAfter(int days)
        {
            service.Clock.Now += TimeSpan.FromDays(days);
            await player.Login();
            await player.Post("v1/api/pf/auth/daily-login");
            var prizes = new List<string>();
            foreach (var letter in (await player.Letters()).Reverse().Where(static letter => letter!["code"]!.GetValue<int>() == (int)LetterKind.BoardReward))
            {
                var (gift, haul) = (letter!["gift"]![0]!, await player.Post("v1/api/pf/inventory/claim-gift", new { MailId = letter["id"]!.GetValue<string>() }));
                // The amount is a time in milliseconds, and 86,400,000 of them make a day:
                // 432,000,000 gives 5. The name of the frame comes from what the claim really
                // handed out, which must be a single thing.
                prizes.Add($"{gift["PlayerRank"]} {Assert.Single(Visitor.Contents(haul)).Key} {gift["Frame"]![0]!["amount"]!.GetValue<long>() / 86_400_000}");
            }

            return prizes;
        }
    }

    /// <summary>
    /// Climbs from the folder of the built tests until a parent holds content/texts, so the tests
    /// read the texts from the source tree. If no parent has it, the climb ends in a null
    /// reference.
    /// </summary>
    private static string ContentFolder()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder!.FullName, "content", "texts")))
            folder = folder.Parent;
        return Path.Combine(folder.FullName, "content");
    }

    /// <summary>
    /// Returns the whole line, key included. The tab after the key keeps longer keys with the same
    /// beginning out, and Single fails on a key that is missing or given twice.
    /// </summary>
    private static string Told(string text) => File.ReadLines(Path.Combine(ContentFolder(), "texts", "en.tsv")).Single(line => line.StartsWith(text + "\t", StringComparison.Ordinal));

    /// <summary>
    /// Group 1 holds the number in all three patterns below. "1.5" becomes 0.015, whatever the
    /// culture of the machine.
    /// </summary>
    private static double Percent(System.Text.RegularExpressions.Match number) => double.Parse(number.Groups[1].Value, CultureInfo.InvariantCulture) / 100;

    /// <summary>
    /// Group 2 is the number of parts that have this chance each, not together.
    /// </summary>
    [GeneratedRegex(@"([\d.]+)% \((\d+) parts?\)")]
    private static partial Regex Chance();

    /// <summary>
    /// Takes whole percentages in brackets only, such as "(47%)".
    /// </summary>
    [GeneratedRegex(@"\((\d+)%\)")]
    private static partial Regex Share();

    [GeneratedRegex(@"Fragments: (\d+)%")]
    private static partial Regex Fragments();
}
