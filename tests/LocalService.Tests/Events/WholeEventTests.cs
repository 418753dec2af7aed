/*
 * Plays events against a running service by moving its test clock from day to day, and checks what
 * they hand out, how often, and what remains once they are over. Each test starts its own Village
 * with its own player, reads from the service or its GameData what should come, claims it, and
 * then compares the player's bag, balance or board. After a jump of the clock the player logs in
 * before asking for anything else. Where a refusal is expected, Refused gives the error code,
 * while small local functions around Send turn the reply's envelope into a plain yes or no.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Somebody takes part in an event on every day of it, and asks for everything twice.</summary>
public sealed class WholeEventTests
{
    private const string Small = "v1/api/event-small/";
    private const string Big = "v1/api/event-big/";
    private const string Wheel = "v1/api/pf/roi_spinner/";

    [Theory]
    [InlineData("winter_market")]
    [InlineData("snowball_days")]
    [InlineData("spring_fair")]
    [InlineData("masked_ball")]
    [InlineData("water_days")]
    [InlineData("garden_days")]
    [InlineData("midsummer_fair")]
    [InlineData("falling_stars")]
    [InlineData("lantern_fair")]
    [InlineData("night_of_claws")]
    [InlineData("pumpkin_night")]
    [InlineData("river_lights")]
    public async Task A_listed_event_gives_all_it_promises_once(string id)
    {
        await using var service = await Village.Start(running: id);
        var player = await service.Player();
        service.MakeRich(player);
        var running = await player.Get("v1/api/events/" + id);
        // The end is held as text in Unix seconds. It is exclusive: one minute before it prizes
        // can still be claimed, and at that very second the event counts as over.
        var end = DateTimeOffset.FromUnixTimeSeconds(long.Parse(running["timeEnd"]!.GetValue<string>(), CultureInfo.InvariantCulture));
        // The event comes before its children, so wheels[0] is its own wheel if it has one. Parts
        // without a roiSpinnerSetting can't be spun and are left out.
        List<JsonObject> wheels = [.. running["childEvents"]!.AsArray().Prepend(running).OfType<JsonObject>().Where(part => part["roiSpinnerSetting"] is not null)];
        // Only first visits that bring something are counted. An event may last longer than its
        // list of check-in days; the surplus visits then bring nothing and leave the count equal
        // to the list.
        var (days, taken) = (running["checkInStreak"]!.AsArray(), 0);
        for (var day = 0; service.Clock.Now < end; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            await player.Login();
            taken += await Visit() ? 1 : 0;
            Assert.False(await Visit());
            // Ten turns a day over ten days make 100 turns for each wheel. That has to be enough
            // for its highest milestone, because all of them are claimed below.
            foreach (var wheel in day < 10 ? wheels : [])
                await player.Post(Wheel + "spin", new { quantity = 10, currency_id = "GM", spinner_id = wheel["eventId"]!.GetValue<string>() });
        }

        Assert.Equal(days.Count, taken);
        // The loop stops with the clock at or past the end, without having asked for anything
        // there. Setting it to the last minute lets the milestones be claimed while the event
        // still runs.
        service.Clock.Now = end.AddMinutes(-1);
        await player.Login();
        foreach (var (wheel, milestone) in wheels.SelectMany(wheel => wheel["progressReward"]!.AsObject().Select(prize => (wheel, prize.Key))))
        {
            // Milestones are the keys of progressReward, so the number of turns has to be parsed
            // from text before it is sent.
            var wish = new { milestone = int.Parse(milestone, CultureInfo.InvariantCulture), spinner_id = wheel["eventId"]!.GetValue<string>() };
            await player.Post(Wheel + "claim-spin-progress-reward", wish);
            Assert.Equal("CLAIM_FAILED", await player.Refused(Wheel + "claim-spin-progress-reward", wish));
        }

        var bag = await player.Bag();
        // Three sources are joined: the milestones of all wheels, the event's checkInReward if it
        // has one, and the rewards of the single days, where the item's id is the key and not a
        // field.
        var promised = wheels.SelectMany(wheel => wheel["progressReward"]!.AsObject().SelectMany(prize => prize.Value!.AsArray())).Concat(running["checkInReward"] as JsonArray ?? [])
            .Select(prize => prize!["item_id"]!.GetValue<string>()).Concat(days.SelectMany(day => day!["reward"]!.AsObject().Select(prize => prize.Key)));
        // Ids without an underscore, such as GM, are passed over. For the others only their
        // presence in the bag is checked, not the amount.
        Assert.All(promised.Where(thing => thing.Contains('_')), thing => Assert.Contains(thing, bag.Keys));

        // over: it isn't there any more, unless its own days have come, which begin with nothing
        var money = running["currency"]!.GetValue<string>();
        // Without these five the balance might be zero anyway, and the check after the end would
        // prove nothing.
        service.Give(player, money, 5);
        service.Clock.Now = end;
        await player.Login();
        // An event that is paid in GM has no money of its own to lose, so there is nothing to
        // check for it.
        if (money != "GM")
            Assert.Equal(0, (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]![money]!.GetValue<int>());
        // The same id may be listed again at the moment the old days end. Then its turns must
        // count from zero; otherwise a spin at its first wheel must be refused.
        if ((await player.Get("v1/api/events")).AsArray().FirstOrDefault(other => other!["eventId"]!.GetValue<string>() == id) is { } next)
            Assert.Equal(0, next["eventPlayerData"]!["progressStatus"]!["spinCount"]!.GetValue<int>());
        else
            Assert.Equal("LUCKY_SPIN_FAILED", await player.Refused(Wheel + "spin", new { quantity = 1, currency_id = "GM", spinner_id = wheels[0]["eventId"]!.GetValue<string>() }));
        async Task<bool> Visit() => (await player.Send(HttpMethod.Get, $"v1/api/events/{id}/claim-checkin")).Envelope?["data"] is JsonObject;
    }

    [Theory]
    [InlineData("Noel2020", "candy")]
    [InlineData("Summer2021", "pearl")]
    public async Task A_season_has_a_gift_for_each_visit(string season, string money)
    {
        await using var service = await Village.Start(running: season);
        var player = await service.Player();
        var gifts = service.Parts.GetRequiredService<GameData>().Title(season)["AttendanceReward"]!.AsArray();
        var balance = await Balance();
        // Each day brings one gift until the list is used up, after which even the first visit
        // brings none. The list can't be longer than these 30 days, since the sum below takes in
        // all its gifts.
        for (var day = 0; day < 30; day++, service.Clock.Now += TimeSpan.FromDays(1))
        {
            await player.Login();
            Assert.Equal(day < gifts.Count, await Visit());
            Assert.False(await Visit());
        }

        // The loop's last login was on day 29, and its last step left the clock at day 30. Going
        // back 721 minutes gives 29 days, 11 hours and 59 minutes: the last minute of the season,
        // as the single minute added further down ends it.
        service.Clock.Now -= TimeSpan.FromMinutes(721);
        await player.Login();
        var gathered = gifts.Sum(gift => gift!["Candy"]!.GetValue<int>());
        Assert.Equal(balance + gathered, await Balance());
        // The final board counts what was gathered in the season, so the balance from before the
        // first visit is not part of it.
        var place = (await player.Post("p/ex/Client/GetLeaderboardAroundPlayer", new { StatisticName = season + "_final", MaxResultsCount = 1 }))["Leaderboard"]![0]!;
        Assert.Equal((player.Id, gathered), (place["PlayFabId"]!.GetValue<string>(), place["StatValue"]!.GetValue<int>()));
        var bag = await player.Bag();
        // Exactly one of each: a skin given twice would fail here too.
        Assert.All(gifts.Select(gift => gift!["skinId"]!.GetValue<string>()).Where(skin => skin != ""), skin => Assert.Equal(1, bag[skin]));
        service.Clock.Now += TimeSpan.FromMinutes(1);
        await player.Login();
        Assert.Equal(0, await Balance());
        Assert.False(await Visit());

        async Task<bool> Visit() => (await player.Send(HttpMethod.Post, "v1/api/event-season/claim-attendance", new { season })).Envelope?["data"] is JsonObject;
        async Task<int> Balance() => (await player.Post("p/ex/Client/GetUserInventory"))["VirtualCurrency"]![money]!.GetValue<int>();
    }

    [Fact]
    public async Task Whoever_has_all_outfits_of_the_summer_wears_its_badge()
    {
        await using var service = await Village.Start(running: "Summer2021");
        var player = await service.Player();
        // The badge is looked for before each outfit is given, so it must still be absent when
        // only the last one is lacking.
        foreach (var skin in service.Parts.GetRequiredService<GameData>().Title("Summer2021")["SkinRate"]!.AsArray().OfType<JsonObject>())
        {
            Assert.Equal(0, (await player.Bag()).GetValueOrDefault("badge_summer2021"));
            service.Give(player, skin.Text("skinId"), 1);
        }

        Assert.Equal(1, (await player.Bag())["badge_summer2021"]);
    }

    [Fact]
    public async Task The_dice_board_can_be_walked_to_its_end()
    {
        const string Road = "lantern_road";
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        await player.Post(Big + "purchase-dice", new { event_id = Road, amount = 1000 });
        // Each gender has a road of its own, so the second walk starts afresh although the first
        // has reached its end.
        foreach (var gender in new[] { "male", "female" })
        {
            var rolls = 0;
            // The count includes the roll that ends the road. With one to six cells a roll, 200
            // cells need at most 200 rolls; the lower bound is 200 / 6, cut to 33.
            for (var isOver = false; !isOver; rolls++)
                isOver = (await player.Post(Big + "roll-dice", new { event_id = Road, gender }))["is_end"]!.GetValue<bool>();
            // ten rounds of twenty cells
            Assert.InRange(rolls, 200 / 6, 200);
            Assert.Equal("REACH_MAX_ROUND_EVENT_BIG", await player.Refused(Big + "roll-dice", new { event_id = Road, gender }));
            var road = (await player.Post(Big + "get-event", new { event_id = Road }))[gender]!;

            // else the game would sell dice for it
            Assert.Equal(0, road["round_price"]!.GetValue<int>());
            foreach (var prize in road["skin"]!.AsArray())
            {
                var wish = new { event_id = Road, gender, round = prize!["round"]!.GetValue<int>() };
                await player.Post(Big + "claim-progress", wish);
                Assert.Equal("CLAIM_FAILED", await player.Refused(Big + "claim-progress", wish));
            }
        }

        var left = await player.Post(Big + "get-event", new { event_id = Road });
        // More than 100 must be left over, or the 5 found after the end wouldn't show that the old
        // balance is gone.
        Assert.True(left["currency_event"]!.GetValue<int>() > 100);
        // The end belongs to the next run: the same id now answers with a new board, with the
        // figure back on the first cell of the first round.
        service.Clock.Now = DateTimeOffset.FromUnixTimeSeconds(left["end_date"]!.GetValue<long>());
        await player.Login();
        var next = await player.Post(Big + "get-event", new { event_id = Road });
        Assert.Equal((5, 1, 1), (next["currency_event"]!.GetValue<int>(), next["male"]!["position"]!.GetValue<int>(), next["male"]!["round"]!.GetValue<int>()));
        Assert.All(next["male"]!["skin"]!.AsArray(), prize => Assert.False(prize!["is_claim"]!.GetValue<bool>()));
    }

    /// <summary>Packs bring what they show, as often as they say, and a payment for one more is given back.</summary>
    [Theory]
    [InlineData(Small, "firefly_night", "iap_event_5", 3)]
    [InlineData(Small, "firefly_night", "event_small_ads_1", 2)]
    [InlineData(Big, "lantern_road", "iap_e_b_5", 3)]
    [InlineData(Big, "lantern_road", "event_big_ads_1", 2)]
    public async Task A_pack_of_an_event_can_be_had_as_often_as_it_says(string path, string running, string pack, int times)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // Read once before anything is taken, as the measure for every round of the loop.
        var inside = (JsonObject)(await Shop())["custom_data"]!;
        for (var i = 0; i < times; i++)
        {
            Assert.Equal(times - i, await Left());
            var (coins, gems) = (await Coins(), (await player.Bag()).GetValueOrDefault("GM"));
            Assert.True(await Take());
            Assert.Equal(coins + inside.Number("currency_event"), await Coins());
            // An offer may carry its bundle itself or inside custom_data; its own one goes first.
            var bundle = ((await Shop())["bundle_currency"] ?? inside["bundle_currency"])!.AsObject();
            Assert.Equal(gems + bundle.Number("GM"), (await player.Bag()).GetValueOrDefault("GM"));
        }

        Assert.Equal(0, await Left());
        // Noted when the pack is used up. One more try must leave the bag as it is and, where
        // money was paid, bring the cents back.
        var (bag, money) = (await player.Bag(), await Money());
        Assert.False(await Take());
        Assert.Equal(bag, await player.Bag());
        Assert.Equal(money, await Money());

        async Task<JsonNode> Shop() => (await player.Post(path + "shop", new { event_id = running }))["list_iap"]!.AsArray().Single(offer => offer!["item_id"]!.GetValue<string>() == pack)!;
        // An offer without remaining_limit still has its whole limit, which stands in custom_data.
        async Task<int> Left() => await Shop() is var offer && offer["remaining_limit"] is { } left ? left.GetValue<int>() : offer["custom_data"]!["limit"]!.GetValue<int>();
        async Task<int> Coins() => (path == Small ? await player.Get(Small + "get-event") : await player.Post(Big + "get-event", new { event_id = running }))["currency_event"]!.GetValue<int>();
        async Task<int> Money() => (await player.Get("v1/api/test-store"))["cents_left"]!.GetValue<int>();

        async Task<bool> Take()
        {
            // The request for the reward has an empty body, so the pack is named only by the
            // placement asked for just before. If that one is refused, no reward is asked for.
            if (pack.Contains("ads", StringComparison.Ordinal))
            {
                var place = await player.Send(HttpMethod.Post, "p/ex/Client/GetAdPlacements", new { Identifier = new { Name = pack } });
                return place.Envelope?["data"] is not null && (await player.Send(HttpMethod.Post, "p/ex/Client/RewardAdActivity", new { })).Envelope?["data"] is not null;
            }

            var receipt = (await player.Post("v1/api/test-store/pay", new { product_id = pack }))["receipt"]!.GetValue<string>();
            // A receipt for one pack too many is still answered with an object, but one that
            // contains "refunded". That counts as not taken.
            return (await player.Send(HttpMethod.Post, "v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = "5", receipt })).Envelope?["data"] is JsonObject goods && !goods.ContainsKey("refunded");
        }
    }
}
