using System.Text.Json.Nodes;

namespace Duskhollow.LocalService.Tests;

/// <summary>Whatever the service says it gives or takes is what the bag shows afterwards.</summary>
public sealed class MoneyTests
{
    [Theory]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"tomato","ItemQuantity":7,"VirtualCurrency":"GL"},{"ItemId":"f_outfit_022","ItemQuantity":1,"VirtualCurrency":"GM"}]}""")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"SmallBox","ItemQuantity":10,"VirtualCurrency":"GM"}]}""")]
    [InlineData("p/ex/Client/PurchaseItem", """{"ls_purchase_request":[{"ItemId":"HugeBox","ItemQuantity":3,"VirtualCurrency":"GM"}]}""")]
    [InlineData("v1/api/pf/inventory/fragment", """{"fragment":"fragCommon","type":"combine","number_time":4}""")]
    [InlineData("v1/api/pf/inventory/fragment", """{"fragment":"fragCommon","type":"upgrade","number_time":5}""")]
    [InlineData("v1/api/event-iap/claim-free-pack", """{"event_id":"moon_chain","pack_id":"1"}""")]
    [InlineData("v1/api/battle_pass/claim", """{"level":1,"type":"free","season":1}""")]
    [InlineData("iap_gems_5")]
    [InlineData("iap_e_b_5")]
    [InlineData("iap_bp_25")]
    public async Task Balances_add_up(string what, string? body = null)
    {
        await using var service = await Village.Start();
        var player = await service.Player();
        service.MakeRich(player);
        var before = await player.Bag();
        var spent = new Dictionary<string, int>();
        JsonNode haul;
        if (body is null)
        {
            var receipt = (await player.Post("v1/api/test-store/pay", new { product_id = what }))["receipt"]!.GetValue<string>();
            haul = await player.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = "5", receipt });
            Assert.Equal("ReceiptAlreadyUsed", await player.Refused("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = "5", receipt }));
        }
        else
        {
            haul = await player.Post(what, body);
            var wish = JsonNode.Parse(body)!;
            foreach (var line in wish["ls_purchase_request"] as JsonArray ?? [])
            {
                var currency = line!["VirtualCurrency"]!.GetValue<string>();
                spent[currency] = spent.GetValueOrDefault(currency) + (service.PriceOf(line["ItemId"]!.GetValue<string>(), currency) * line["ItemQuantity"]!.GetValue<int>());
            }

            if (wish["fragment"] is not null)
            {
                spent["fragCommon"] = wish["number_time"]!.GetValue<int>() * (wish["type"]!.GetValue<string>() == "combine" ? 60 : 6);
            }
        }

        var expected = new Dictionary<string, int>(before);
        foreach (var (id, amount) in spent)
        {
            expected[id] -= amount;
        }

        foreach (var currency in haul["ListGrantedCurrency"]!.AsArray())
        {
            var id = currency!["CurrencyId"]!.GetValue<string>();
            expected[id] = expected.GetValueOrDefault(id) + currency["Quantity"]!.GetValue<int>();
        }

        Add(haul["ListGrantedItem"]!.AsArray());
        Assert.NotEqual(before, expected);
        Assert.Equal(expected.OrderBy(item => item.Key), (await player.Bag()).OrderBy(item => item.Key));

        void Add(JsonArray items)
        {
            foreach (var item in items)
            {
                if (item!["ListContainedItem"] is JsonArray contents)
                {
                    Add(contents);
                    continue;
                }

                var id = item["ItemId"]!.GetValue<string>();
                expected[id] = expected.GetValueOrDefault(id) + item["Quantity"]!.GetValue<int>();
            }
        }
    }

    [Fact]
    public async Task The_test_store_sells_for_play_money_and_takes_back_what_has_no_use()
    {
        await using var service = await Village.Start();
        var (player, thief) = (await service.Player(), await service.Player("Rowan"));
        var before = await player.Bag();

        // this pack belongs to an offer, and none was named
        var receipt = await Pay("iap_offer1_unlock_3");
        Assert.Equal(1, await Open());
        Assert.True((await Claim(player, receipt))["refunded"]!.GetValue<bool>());
        Assert.Equal(before, await player.Bag());
        Assert.Equal((2500, 0), (await Left(), await Open()));

        // a payment stays open until its goods have arrived, and is worth nothing to others
        receipt = await Pay("iap_gems_20");
        Assert.Equal("BUY_FAILED", await thief.Refused("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt }));
        await thief.Post("v1/api/test-store/close", new { receipt });
        Assert.Equal((501, 1), (await Left(), await Open()));
        Assert.Equal("TEST_STORE_NO_MONEY", await player.Refused("v1/api/test-store/pay", new { product_id = "iap_gems_10" }));
        await Claim(player, receipt);
        Assert.Equal(before["GM"] + 2800, (await player.Bag())["GM"]);
        await player.Post("v1/api/test-store/close", new { receipt });
        Assert.Equal(0, await Open());

        service.Clock.Now += TimeSpan.FromDays(31);
        await player.Login();
        Assert.Equal(2500, await Left());

        async Task<string> Pay(string product) => (await player.Post("v1/api/test-store/pay", new { product_id = product }))["receipt"]!.GetValue<string>();

        async Task<int> Left() => (await player.Get("v1/api/test-store"))["cents_left"]!.GetValue<int>();

        async Task<int> Open() => (await player.Get("v1/api/test-store"))["open"]!.AsArray().Count;

        static Task<JsonNode> Claim(Visitor player, string receipt) => player.Post("v1/api/pf/inventory/claim-purchase", new { currency = "USD", price = 5, receipt });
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
            Assert.Equal((day, true), (gift["claimCount"]!.GetValue<int>(), gift["isNewClaim"]!.GetValue<bool>()));
            var after = await player.Bag();
            Assert.NotEqual(before, after);
            Assert.False((await player.Post("v1/api/pf/auth/daily-login"))["dailyLogin"]!["isNewClaim"]!.GetValue<bool>());
            Assert.Equal(after, await player.Bag());

            var paid = Enumerable.Range(0, 12).Sum(_ => service.Win(player).Gold);
            Assert.Equal(1000, paid);
            Assert.Equal(after["GL"] + 1000, (await player.Bag())["GL"]);
            service.Clock.Now += TimeSpan.FromDays(1);
            await player.Login();
        }
    }
}
