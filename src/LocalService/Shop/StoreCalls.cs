using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What the test store has sold, so that each receipt counts once.</summary>
internal sealed class ReceiptBook : Entity
{
    public HashSet<string> Used { get; set; } = [];
}

/// <summary>A feature whose goods are sold in the store.</summary>
internal interface IShelf
{
    /// <summary>Hands out a paid product; false when it isn't on this shelf. <paramref name="extra"/> says which offer it was bought from.</summary>
    bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul);
}

/// <summary>
/// Purchases with real money, which isn't real here: the test store gives a signed receipt for the asking, and a
/// receipt gives its goods once.
/// </summary>
internal sealed class StoreCalls(Store store, Players players, GameData data, Rewards rewards, Quests quests, BattlePass pass, Post post, Tokens tokens, Calendar calendar, IEnumerable<IShelf> shelves) : ICalls, IFactSource
{
    private const string Receipt = "receipt";

    public void Register(CallTable table)
    {
        table.Post("v1/api/test-store/pay", ["product_id"], Pay);
        table.Post("v1/api/pf/inventory/claim-purchase", ["currency", "price", "receipt", "event_id", "pack_id", "friend_id", "message"], Claim);
    }

    public void Tell(Facts facts)
    {
        if (facts.IsOwn)
        {
            facts.Records["x2_first_time_iap"] = HasBoughtGems(facts.Player.Id) ? "true" : "false";
        }
    }

    private bool HasBoughtGems(string playerId) => store.Of<Purse>(playerId).LatestPurchases.Keys.Any(id => data.Catalogue.Find(id)?.Class == "Gems");

    private Reply Pay(Call call)
    {
        var product = data.Catalogue.Find(call.Text("product_id"));
        return product?.Price("RM") is null
            ? Reply.Refuse("BUY_FAILED")
            : new JsonObject { ["receipt"] = tokens.Issue(Receipt, call.PlayerId, TimeSpan.FromDays(30), new Dictionary<string, object> { ["product"] = product.Id, ["id"] = Guid.NewGuid() }) };
    }

    private Reply Claim(Call call)
    {
        var receipt = tokens.Read(Receipt, call.Text("receipt"));
        if (receipt?.Text("sub") != call.PlayerId || data.Catalogue.Find(receipt.Text("product")) is not { } product)
        {
            return Reply.Refuse("BUY_FAILED");
        }

        if (!store.Of<ReceiptBook>(call.PlayerId).Used.Add(receipt.Text("id")))
        {
            return Reply.Refuse("ReceiptAlreadyUsed");
        }

        var player = players.Get(call.PlayerId)!;
        var haul = new Haul();
        if (!shelves.Any(shelf => shelf.Deliver(player, product, call, haul)))
        {
            Deliver(player, product, call, haul);
        }

        var purse = store.Of<Purse>(player.Id);
        purse.SpentCents += product.Price("RM") ?? 0;
        purse.Purchases++;
        purse.LatestPurchases[product.Id] = calendar.Now.ToUnixTimeMilliseconds();
        AddVipPoints(player, product.Custom.Number("vipPoint"));
        return haul;
    }

    private void Deliver(Player player, CatalogueItem product, Call call, Haul haul)
    {
        if (product.Id == "iap_piggy_bank")
        {
            quests.BreakPiggy(player, haul);
        }
        else if (product.Id == BattlePass.Ticket && players.Get(call.Text("friend_id")) is { } friend && friend.Id != player.Id)
        {
            post.Send(friend.Id, LetterKind.BattlePass, "BATTLE_PASS_GIFT_TITLE", "BATTLE_PASS_GIFT_MESSAGE", [new JsonObject { ["rewardType"] = (int)LetterKind.BattlePass, ["itemID"] = product.Id, ["quantity"] = 1 }], [new Reward(product.Id, 1)], player);
            pass.NoteGift(player.Id);
        }
        else if (product.BundledMoney.Any())
        {
            // The first gems that somebody buys are doubled.
            var times = product.Class == "Gems" && !HasBoughtGems(player.Id) ? 2 : 1;
            foreach (var (currency, amount) in product.BundledMoney)
            {
                rewards.Give(player.Id, currency, amount * times, haul);
            }
        }
        else
        {
            foreach (var id in product.BundledItems.DefaultIfEmpty(product.Id))
            {
                rewards.Give(player.Id, id, 1, haul);
            }
        }
    }

    /// <summary>Each new VIP level brings its frame and fragments.</summary>
    private void AddVipPoints(Player player, int points)
    {
        var before = players.VipOf(player);
        player.VipPoints += points;
        foreach (var level in data.Title("Vip").AsArray().OfType<JsonObject>().Where(level => level.Number("level") > before && level.Number("level") <= players.VipOf(player)))
        {
            rewards.Give(player.Id,
            [
                .. new[] { "fragCommon", "fragRare", "fragEpic" }.Select(id => KeyValuePair.Create(id, level.Number(id))),
                .. level.Text("frame") is { Length: > 0 } frame ? [KeyValuePair.Create(frame, 1)] : Array.Empty<KeyValuePair<string, int>>(),
            ]);
        }
    }
}
