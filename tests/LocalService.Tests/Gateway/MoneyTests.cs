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
    [InlineData("iap_offer1_unlock_3")]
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
