/*
 * Checks the service's bookkeeping by comparing a player's bag before and after purchases, claims,
 * gifts and matches. Each test starts its own service with Village.Start, fills purses through
 * helpers such as MakeRich and Give, and then acts through the HTTP interface as a visitor.
 * Real-money goods take two steps: the test store's pay call yields a receipt, and claim-purchase
 * turns that receipt into goods or a refund. Several tests move service.Clock, after which the
 * player logs in again before going on.
 */
using System.Text.Json.Nodes;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService.Tests;

/// <summary>Whatever the service says it gives or takes is what the bag shows afterwards.</summary>
public sealed class MoneyTests
{
    [Fact]
    public async Task Fragments_make_what_is_missing()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        // Combining costs 60 fragments a piece, so this pays for exactly the thirty pieces asked
        // for below.
        service.Give(player, "fragCommon", 60 * 30);
        var before = await player.Bag();
        var made = Visitor.Contents(await player.Post("v1/api/pf/inventory/fragment", new { fragment = "fragCommon", type = "combine", number_time = 30 }));
        // The contents are keyed by id, so thirty entries mean thirty different skins. The next
        // check adds that none of them was in the bag before.
        Assert.Equal(30, made.Count);
        Assert.All(made.Keys, skin => Assert.Equal(0, before.GetValueOrDefault(skin)));
    }

    /// <summary>
    /// A row with a body is posted to the address it names. A row without one names a product,
    /// which is paid for in the test store and then claimed with the receipt.
    /// </summary>
    [Theory]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"tomato","ItemQuantity":7,"VirtualCurrency":"GL"},{"ItemId":"f_outfit_022","ItemQuantity":1,"VirtualCurrency":"GM"}]}""")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"SmallBox","ItemQuantity":10,"VirtualCurrency":"GM"}]}""")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"HugeBox","ItemQuantity":3,"VirtualCurrency":"GM"}]}""")]
    [InlineData("v1/api/pf/inventory/fragment", """{"fragment":"fragCommon","type":"combine","number_time":4}""")]
    [InlineData("v1/api/pf/inventory/fragment", """{"fragment":"fragCommon","type":"upgrade","number_time":5}""")]
    [InlineData("v1/api/event-iap/claim-free-pack", """{"event_id":"moon_chain","pack_id":"1"}""")]
    [InlineData("v1/api/battle_pass/claim", """{"level":1,"type":"free","season":2}""")]
    [InlineData("iap_gems_5")]
    [InlineData("iap_e_b_5")]
    [InlineData("iap_bp_25")]
    [InlineData("iap_daily_offer_5")]
    [InlineData("remove_ads_offer")]
    public async Task Balances_add_up(string what, string? body = null)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        var before = await player.Bag();
        var spent = new Dictionary<string, int>();
        JsonNode haul;
        JsonArray changed;
        if (body is null)
        {
            var receipt = (await player.Post("v1/api/test-store/pay", new { product_id = what }))["receipt"]!.GetValue<string>();
            haul = await player.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = "5", receipt });
            // Changed belongs to the latest answer, so it is kept before the refused second claim
            // replaces it. That refusal must leave it null, as nothing was booked.
            changed = player.Changed!;
            Assert.Equal("ReceiptAlreadyUsed", await player.Refused("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = "5", receipt }));
            Assert.Null(player.Changed);
        }
        else
        {
            haul = await player.Post(what, body);
            changed = player.Changed!;
            var wish = JsonNode.Parse(body)!;
            // Bodies without a purchase list, such as a fragment or a claim, give an empty list
            // here and skip the loop.
            foreach (var line in wish["ls_purchase_request"] as JsonArray ?? [])
            {
                var currency = line!["VirtualCurrency"]!.GetValue<string>();
                // Lines in the same currency are summed. Seven tomatoes cost seven times their GL
                // price, while the outfit beside them is counted under GM.
                spent[currency] = spent.GetValueOrDefault(currency) + (service.PriceOf(line["ItemId"]!.GetValue<string>(), currency) * line["ItemQuantity"]!.GetValue<int>());
            }

            // Combining takes 60 fragments a time and upgrading 6, so the rows above spend 4 × 60
            // = 240 and 5 × 6 = 30.
            if (wish["fragment"] is not null)
                spent["fragCommon"] = wish["number_time"]!.GetValue<int>() * (wish["type"]!.GetValue<string>() == "combine" ? 60 : 6);
        }

        // The expected bag is built from the old one, less the price, plus what the answer says it
        // contained. Whatever is spent must have been in the bag already, as the subtraction
        // throws on an unknown id, while goods may be new and start from 0.
        var expected = new Dictionary<string, int>(before);
        foreach (var (id, amount) in spent)
            expected[id] -= amount;
        var contents = Visitor.Contents(haul);
        foreach (var (id, amount) in contents)
            expected[id] = expected.GetValueOrDefault(id) + amount;
        // Without this a call that did nothing and reported nothing would pass the comparison
        // below.
        Assert.NotEqual(before, expected);
        Assert.Equal(expected.OrderBy(item => item.Key), (await player.Bag()).OrderBy(item => item.Key));

        // the answer itself has said so, and told apart what came from what was paid
        var known = changed.OfType<JsonObject>().Where(thing => before.ContainsKey(thing.Text("ItemId")) || contents.ContainsKey(thing.Text("ItemId"))).ToList();
        // Both sides are compared as sorted lists, so a changed id that is missing, listed twice
        // or unrelated to the purchase fails.
        Assert.Equal(spent.Keys.Union(contents.Keys).Order(), known.Select(thing => thing.Text("ItemId")).Order());
        // RemainingUses has to be the balance after the booking, and "came" only what was
        // received. For something that was merely paid with, "came" may be absent and counts as 0.
        Assert.All(known, thing => Assert.Equal((expected[thing.Text("ItemId")], contents.GetValueOrDefault(thing.Text("ItemId"))), (thing.Number("RemainingUses"), thing["came"]?.GetValue<int>() ?? 0)));
    }

    /// <summary>A list is bought whole or not at all, and nobody gets spare parts for money.</summary>
    [Theory]
    [InlineData("ALREADY_BEEN_PURCHASED", "f_outfit_022 1 GM", "f_outfit_022 1 GM")]
    [InlineData("ALREADY_BEEN_PURCHASED", "tomato 1 GL", "f_outfit_022 2 GM")]
    [InlineData("NOT_ENOUGH_GEM", "f_outfit_022 1 GM", "SmallBox 1000 GM")]
    [InlineData("BUY_FAILED", "f_outfit_022 1 GM", "the moon 1 GM")]
    public async Task A_list_with_something_wrong_costs_nothing(string refusal, params string[] lines)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        var before = await player.Bag();
        // Quantity and currency are the last two words and the rest is the id, so "the moon 1 GM"
        // asks for one piece of "the moon".
        var wishes = lines.Select(static line => line.Split(' ')).Select(static words => new { ItemId = string.Join(' ', words[..^2]), ItemQuantity = int.Parse(words[^2]), VirtualCurrency = words[^1] });
        Assert.Equal(refusal, await player.Refused("p/ex/Client/PurchaseItem", new { ls_purchase_request = wishes }));
        // The first line of each list could be bought by itself. An unchanged bag shows that it
        // wasn't booked before the second one failed.
        Assert.Equal(before, await player.Bag());
    }

    /// <summary>Whoever repeats a setting hasn't heard that it is done. What can't be paid stays as it was.</summary>
    [Fact]
    public async Task Whoever_sets_what_is_so_already_pays_nothing()
    {
        const string couple = "v1/api/pf/couple/";
        const string clan = "v1/api/pf/clan/";
        // Look captures this variable and reads the couple by it, so it has to be set once the
        // proposal is accepted and before the couple's settings are compared.
        var pair = "";
        await using var service = await Village.Start();
        var (mira, finn) = (await service.Player("Mira"), await service.Player("Finn"));
        service.MakeRich(mira);
        // Two rings are given so that a repeated proposal could be paid for. If the second call
        // took another ring, Twice would see it.
        service.Give(mira, "ring_rose", 2);
        var store = service.Parts.GetRequiredService<Store>();
        // The friendship is written straight into Mira's book, since the proposal that follows is
        // made to a friend.
        store.Run(() => store.Of<FriendBook>(mira.Id).Ties[finn.Id] = new Tie("friend", 5000));
        await Twice(couple + "send-proposal", new { eva_user_id = finn.Id, ring_id = "ring_rose" });
        var proposal = (await finn.Get(couple + "get-requests?request_type=proposal"))[0]!["_id"]!.GetValue<string>();
        pair = (await finn.Post(couple + "accept-proposal", new { request_proposal_id = proposal }))["couple_id"]!.GetValue<string>();
        // Papers without an id found the clan, and the id in the answer is what later updates
        // refer to.
        var group = (await mira.Post(clan + "group-update", Papers("", "The Lanterns")))["group"]!["Id"]!.GetValue<string>();
        // The clan gets gems of its own, which is why two purses have to be emptied further down.
        await mira.Post(clan + "donate", new { gem = 1000 });
        foreach (var (path, body) in Settings("Moon"))
            await Twice(path, body);

        // Both Mira's gems and the clan's are set to 0, so neither purse can pay. The settings
        // that follow use the new name "Sun", as repeating "Moon" would count as already done and
        // cost nothing.
        store.Run(() => (store.Of<Purse>(mira.Id).Money["GM"], store.Find<Clan>(group)!.Gems) = (0, 0));
        var before = await Look();
        foreach (var (path, body) in Settings("Sun"))
            Assert.NotEqual("", await mira.Refused(path, body));
        // Comparing everything at the end shows that none of the refused settings was written down
        // despite the missing payment.
        Assert.Equal(before, await Look());

        (string Path, object Body)[] Settings(string name) =>
        [
            ("v1/api/pf/player/change-display-name", new { new_user_name = "Mira " + name }),
            (couple + "change-info", new { info_type = "couple_name", new_info = name }),
            (couple + "change-info", new { info_type = "couple_story", new_info = name }),
            (clan + "group-update", Papers(group, "The " + name)),
        ];

        // Only the id and name vary, so a difference between two updates of the clan comes from
        // its name alone.
        static object Papers(string id, string name) => new { id, name, badge = "badge_1", description = "Light!", trophy_require = 0, nickname = "lamp", image = "image_1", is_open = true };

        // Posts the same request twice. The first must change something, or the test would prove
        // nothing, and the second must leave the bag and the written records exactly as the first
        // left them.
        async Task Twice(string path, object body)
        {
            var had = await Look();
            await mira.Post(path, body);
            var left = await Look();
            Assert.NotEqual(had, left);
            await mira.Post(path, body);
            Assert.Equal(left, await Look());
        }

        // all that she has, and all that is written about her
        async Task<string> Look()
        {
            var written = new[] { clan + "my-clan-info", $"{couple}get-couple?couple_id={pair}" }.Select(path => mira.Send(HttpMethod.Get, path).Result.Envelope!.ToJsonString());
            // The bag's lines are sorted so that a different order of the same things doesn't
            // count as a change.
            return string.Join('\n', [.. (await mira.Bag()).Select(static thing => $"{thing}").Order(), await mira.Post("p/ex/Client/GetAccountInfo"), .. written]);
        }
    }

    [Fact]
    public async Task A_star_sign_can_be_had_for_gems_and_brings_its_tag_and_charm()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        await player.Post("p/ex/Client/PurchaseItem", new { ls_purchase_request = new[] { new { ItemId = "iap_zodiac_leo_male", ItemQuantity = 1, VirtualCurrency = "GM" } } });
        // Buying brings only the closed box. The tag arrives when it is unlocked in the next step.
        Assert.Equal(0, (await player.Bag()).GetValueOrDefault("tag_zodiac_leo"));
        await player.Post("p/ex/Client/UnlockContainerItem", new { ContainerItemId = "iap_zodiac_leo_male" });
        var bag = await player.Bag();
        // Opening uses the box up and leaves one tag and one charm.
        Assert.Equal((1, 1, 0), (bag["tag_zodiac_leo"], bag["charm_zodiac_leo"], bag.GetValueOrDefault("iap_zodiac_leo_male")));
    }

    [Fact]
    public async Task The_test_store_sells_for_play_money_and_takes_back_what_has_no_use()
    {
        await using var service = await Village.Start();
        var (player, thief) = (await service.Player(), await service.Player("Emil"));
        var before = await player.Bag();

        // this pack belongs to an offer, and none was named
        var receipt = await Pay("iap_offer1_unlock_3");
        // A payment counts as open from the moment it is made, before anything is claimed.
        Assert.Equal(1, await Open());
        Assert.True((await Claim(player, receipt))["refunded"]!.GetValue<bool>());
        Assert.Equal(before, await player.Bag());
        // The refund restores the whole 2500 cents and closes the payment, so no extra close call
        // is needed.
        Assert.Equal((2500, 0), (await Left(), await Open()));

        // and this one to a clan, which he has left since
        receipt = await Pay("iap_clan_chest_3");
        Assert.True((await Claim(player, receipt))["refunded"]!.GetValue<bool>());
        Assert.Equal((2500, 0), (await Left(), await Open()));

        // nobody gets his money back twice, nor fills the books by getting it back for ever
        Assert.Equal("ReceiptAlreadyUsed", await player.Refused("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt }));
        var store = service.Parts.GetRequiredService<Store>();
        // Refunded receipts leave no entry among the used ones, yet the claim above was refused.
        // The refusal therefore can't depend on this list, which would otherwise grow with each
        // refund.
        Assert.Empty(store.Run(() => store.Of<ReceiptBook>(player.Id).Used.ToArray()));

        // a payment stays open until its goods have arrived, and is worth nothing to others
        Assert.Equal("2,800 gems", await Title("iap_gems_20"));
        receipt = await Pay("iap_gems_20");
        Assert.Equal("BUY_FAILED", await thief.Refused("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt }));
        await thief.Post("v1/api/test-store/close", new { receipt });
        // The pack costs 1999 cents, which leaves 2500 − 1999 = 501. The payment is still open
        // although the other player tried to claim and to close it.
        Assert.Equal((501, 1), (await Left(), await Open()));
        // The 501 cents left don't cover this pack, and the purchase is turned down before any
        // receipt exists.
        Assert.Equal("TEST_STORE_NO_MONEY", await player.Refused("v1/api/test-store/pay", new { product_id = "iap_gems_10" }));
        await Claim(player, receipt);
        Assert.Equal(before["GM"] + 2800, (await player.Bag())["GM"]);
        // The title halves after the first purchase: 2,800 gems were promised and delivered the
        // first time, and the next one would bring 1,400.
        Assert.Equal("1,400 gems", await Title("iap_gems_20"));
        // The buyer can close the payment now that it has been claimed, which the other player
        // couldn't do for him.
        await player.Post("v1/api/test-store/close", new { receipt });
        Assert.Equal(0, await Open());

        // The play money is full again after 31 days, though 1999 cents had been spent and not
        // refunded.
        service.Clock.Now += TimeSpan.FromDays(31);
        await player.Login();
        Assert.Equal(2500, await Left());

        async Task<string> Pay(string product) => (await player.Post("v1/api/test-store/pay", new { product_id = product }))["receipt"]!.GetValue<string>();

        async Task<string> Title(string product) =>
            (await player.Get("v1/api/test-store"))["products"]!.AsArray().Single(pack => pack!["product_id"]!.GetValue<string>() == product)!["title"]!.GetValue<string>();

        async Task<int> Left() => (await player.Get("v1/api/test-store"))["cents_left"]!.GetValue<int>();

        async Task<int> Open() => (await player.Get("v1/api/test-store"))["open"]!.AsArray().Count;

        static Task<JsonNode> Claim(Visitor player, string receipt) => player.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt });
    }

    /// <summary>Several windows buy the same thing in the same moment.</summary>
    [Theory]
    [InlineData("outfit", "GM")]
    [InlineData("deal", "GL")]
    [InlineData("receipt", "GM")]
    [InlineData("gift", "GL")]
    public async Task What_many_windows_buy_at_once_is_booked_once(string what, string currency)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        // The daily login brings a gift of its own, so it has to come before the bag is recorded.
        // It also supplies the deal that one of the cases buys.
        var deal = (await player.Post("v1/api/pf/auth/daily-login"))["lsSkinOffer"]![0]!.GetValue<string>();
        const string Claim = "v1/api/pf/inventory/claim-purchase";
        // Each case yields the address, the body and the change that a single booking makes: a
        // price is negative, the free gift adds 100 GL and the paid offer 75 GM. The receipt is
        // fetched once here, so all twelve requests present the same one.
        var (path, body, change) = what switch
        {
            "outfit" => ("p/ex/Client/PurchaseItem", (object)new { ls_purchase_request = new[] { new { ItemId = "f_outfit_022", ItemQuantity = 1, VirtualCurrency = "GM" } } }, -service.PriceOf("f_outfit_022", "GM")),
            "deal" => ("v1/api/pf/inventory/shop-daily", new { item_id = deal }, -service.PriceOf(deal, "GL")),
            "gift" => (Claim, new { currency = "", price = 0, receipt = "", product_id = "iap_daily_offer_free" }, 100),
            _ => (Claim, new { currency = "USD", price = 0, receipt = (await player.Post("v1/api/test-store/pay", new { product_id = "iap_daily_offer_1" }))["receipt"]!.GetValue<string>() }, 75),
        };
        var before = await player.Bag();
        var answers = await Task.WhenAll(Enumerable.Range(0, 12).Select(_ => player.Send(HttpMethod.Post, path, body)));
        // One answer of the twelve may have status 200. The balance is checked too, because a
        // refused request could still have booked something.
        Assert.Single(answers, static answer => answer.Envelope!["status"]!.GetValue<int>() == 200);
        Assert.Equal(before[currency] + change, (await player.Bag())[currency]);
    }

    /// <summary>A day's and a newcomer's offers, each bought on these days after the account was made.</summary>
    [Theory]
    [InlineData("iap_daily_offer_1", "0 0 1", "bought refunded bought")]
    [InlineData("iap_daily_offer_free", "0 0 1", "bought refused bought")]
    [InlineData("iap_starter_offer_1", "0 1", "bought refunded")]
    [InlineData("iap_starter_offer_5", "6", "bought")]
    [InlineData("iap_starter_offer_5", "7", "refunded")]
    public async Task An_offer_can_be_had_once_in_its_time(string product, string days, string outcomes)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        var begin = service.Clock.Now;
        var seen = new List<string>();
        foreach (var day in days.Split(' ').Select(int.Parse))
        {
            // Days count from the making of the account, not from the previous attempt. "0 0 1"
            // means two tries on the first day and one on the next.
            service.Clock.Now = begin + TimeSpan.FromDays(day);
            await player.Login();
            var before = await player.Bag();
            var isFree = product.Contains("_free", StringComparison.Ordinal);
            // A free offer is claimed by its product id with no receipt, so there is no money to
            // give back when it comes too often. That is why its second try is refused where a
            // paid one is refunded.
            var receipt = isFree ? "" : (await player.Post("v1/api/test-store/pay", new { product_id = product }))["receipt"]!.GetValue<string>();
            var claim = new { currency = "USD", price = 0, receipt, product_id = product };
            // One earlier outcome means this is the second attempt, which falls on the same day in
            // the only row for a free offer.
            if (isFree && seen.Count == 1)
            {
                Assert.Equal("ALREADY_BEEN_PURCHASED", await player.Refused("v1/api/pf/inventory/claim-purchase", claim));
                seen.Add("refused");
            }
            else
            {
                seen.Add((await player.Post("v1/api/pf/inventory/claim-purchase", claim))["refunded"] is null ? "bought" : "refunded");
            }

            // The bag must differ exactly when the offer was bought. A refund or a refusal that
            // changed it fails just as a purchase without goods does.
            Assert.Equal(seen[^1] == "bought", !before.OrderBy(item => item.Key).SequenceEqual((await player.Bag()).OrderBy(item => item.Key)));
        }

        Assert.Equal(outcomes, string.Join(' ', seen));
    }

    [Theory]
    [InlineData("Female", "f_")]
    [InlineData("Male", "m_")]
    public async Task The_deals_of_the_day_suit_the_figure_and_nobody_gets_a_part_twice(string gender, string prefix)
    {
        await using var service = await Village.Start();
        var player = service.Guest();
        await player.Login();
        await player.Post("v1/api/pf/auth/daily-login");
        // Choosing a figure yields a new access token, which the visitor uses from here on. The
        // first daily login came before that choice, so the deals fetched next must suit a figure
        // chosen later the same day.
        player.Token = (await player.Post("p/ex/Client/UpdateNewPlayerInfo", new { DisplayName = "Mira", Gender = gender }))["new_access_token"]!.GetValue<string>();
        service.MakeRich(player);
        var offers = (await player.Post("v1/api/pf/auth/daily-login"))["lsSkinOffer"]!.AsArray().Select(id => id!.GetValue<string>()).ToList();
        Assert.Equal(7, offers.Count);
        // An id passes if it has the figure's own prefix or neither of the two, so parts that suit
        // both are allowed. The id is given as the message to show which one failed.
        Assert.All(offers, id => Assert.True(id.StartsWith(prefix, StringComparison.Ordinal) || !id.StartsWith(prefix == "f_" ? "m_" : "f_", StringComparison.Ordinal), id));

        var (id, copies) = (offers[0], new { ls_purchase_request = new[] { new { ItemId = offers[0], ItemQuantity = 2, VirtualCurrency = "GM" } } });
        // Two copies are refused although she owns none yet, so the quantity in a request counts
        // as well as the bag.
        Assert.Equal("ALREADY_BEEN_PURCHASED", await player.Refused("p/ex/Client/PurchaseItem", copies));
        await player.Post("v1/api/pf/inventory/shop-daily", new { item_id = id });
        // A part of the figure can't be used up like a consumable, and the bag must still hold
        // exactly one.
        Assert.Equal("BAG_TOO_FEW", await player.Refused("p/ex/Client/ConsumeItem", new { ItemInstanceId = id, ConsumeCount = 1 }));
        Assert.Equal(1, (await player.Bag())[id]);
    }

    /// <summary>A match in which he had died and which he has left may end while he reads another one's result.</summary>
    [Fact]
    public async Task A_video_doubles_the_match_after_which_it_is_offered()
    {
        const string video = "v1/api/pf/title/ad-reward-match";
        await using var service = await Village.Start();
        var player = await service.Player();
        var pay = service.Win(player);
        // This second match is booked after the win, but WentHome says that the player had left
        // it. The video must still refer to the win.
        var other = service.Parts.GetRequiredService<IPlayers>().Pay(player.Id, new MatchOutcome("m1", "TextMatch", Won: false, Drawn: false, Alive: false, Alone: false, Role: 16, Gang: 3, service.Clock.Now) { WentHome = true });
        // If both matches paid the same, the balance below couldn't tell which of them was
        // doubled.
        Assert.NotEqual(pay.Gold, other.Gold);
        var gold = (await player.Bag())["GL"];
        await player.Post(video, new { RewardType = "ad_gold" });
        Assert.Equal(gold + pay.Gold, (await player.Bag())["GL"]);
        // The same win can't be doubled by a second video.
        Assert.Equal("CLAIM_FAILED", await player.Refused(video, new { RewardType = "ad_gold" }));
    }

    [Fact]
    public async Task Every_day_has_its_gift_and_its_limit_of_gold_from_matches()
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        for (var day = 1; day <= 3; day++)
        {
            var before = await player.Bag();
            var gift = (await player.Post("v1/api/pf/auth/daily-login"))["dailyLogin"]!;
            // The count goes up by one a day, 1 to 3, and the first login of each day is the one
            // that brings something.
            Assert.Equal((day, true), (gift["claimCount"]!.GetValue<int>(), gift["isNewClaim"]!.GetValue<bool>()));
            var after = await player.Bag();
            Assert.NotEqual(before, after);
            // A second login on the same day reports no new gift, and the next check shows that
            // the bag agrees.
            Assert.False((await player.Post("v1/api/pf/auth/daily-login"))["dailyLogin"]!["isNewClaim"]!.GetValue<bool>());
            Assert.Equal(after, await player.Bag());

            // Twelve wins have to reach the limit, and their gold must add up to exactly 1000. The
            // limit applies to matches alone, as the day's gift was booked before.
            var paid = Enumerable.Range(0, 12).Sum(_ => service.Win(player).Gold);
            Assert.Equal(1000, paid);
            Assert.Equal(after["GL"] + 1000, (await player.Bag())["GL"]);
            // The next day begins here, so the following round must find both a new gift and a
            // full allowance of gold.
            service.Clock.Now += TimeSpan.FromDays(1);
            await player.Login();
        }
    }
}
