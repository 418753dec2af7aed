using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A feature whose goods are sold in the store.</summary>
internal interface IShelf
{
    /// <summary>Hands out a paid product; false when it isn't on this shelf. <paramref name="extra"/> says which offer it was bought from.</summary>
    bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul);
}

/// <summary>Turns the store's receipts into goods, each of them once. Some packs are free.</summary>
internal sealed class StoreCalls(
    Store store,
    Players players,
    GameData data,
    Rewards rewards,
    Clans clans,
    Quests quests,
    BattlePass pass,
    Friends friends,
    Post post,
    Notices notices,
    TestStore till,
    Calendar calendar,
    IEnumerable<IShelf> shelves) : ICalls, IFactSource
{
    private const string Newcomers = "LimitedOffer";

    public void Register(CallTable table) =>
        table.Post("v1/api/pf/inventory/claim-purchase", ["currency", "price", "receipt", "product_id", "event_id", "pack_id", "clan_id", "friend_id", "message"], Claim);

    public void Tell(Facts facts)
    {
        if (facts.IsOwn)
            facts.Records["x2_first_time_iap"] = store.Of<Purse>(facts.Player.Id).HasBoughtGems ? "true" : "false";
    }

    private Reply Claim(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        if (call.Text("receipt") == "")
            return ClaimFree(player, call);
        if (till.Read(call.Text("receipt"), player.Id) is not { } paid || data.Catalogue.Find(paid.ProductId) is not { } product)
            return Reply.Refuse("BUY_FAILED");
        if (!till.Use(player.Id, paid.Id))
            return Reply.Refuse("ReceiptAlreadyUsed");
        var haul = new Haul();
        var vipPoints = product.Custom.Number("vipPoint");
        if (IsOver(player, product) || (!shelves.Any(shelf => shelf.Deliver(player, product, call, haul)) && !Deliver(player, product, call, haul, ref vipPoints)))
        {
            // what can't be handed out any more, such as a pack of an offer that has ended or was bought in another window meanwhile
            till.Refund(player.Id, paid, product);
            return new JsonObject { ["refunded"] = true };
        }

        var purse = Note(player, product);
        purse.SpentCents += product.Price("RM") ?? 0;
        purse.Purchases++;
        AddVipPoints(player, vipPoints);
        return haul;
    }

    private Reply ClaimFree(Player player, Call call)
    {
        if (data.Catalogue.Find(call.Text("product_id")) is not { } pack || pack.Price("RM") != 0)
            return Reply.Refuse("BUY_FAILED");
        if (IsOver(player, pack))
            return Reply.Refuse("ALREADY_BEEN_PURCHASED");
        var haul = new Haul();
        var vipPoints = 0;
        Deliver(player, pack, call, haul, ref vipPoints);
        Note(player, pack);
        return haul;
    }

    private Purse Note(Player player, CatalogueItem product)
    {
        var purse = store.Of<Purse>(player.Id);
        purse.LatestPurchases[product.Id] = calendar.Now.ToUnixTimeMilliseconds();
        return purse;
    }

    /// <summary>Whether an offer was taken in the period for which it can be taken once, or a newcomer's first days are over.</summary>
    private bool IsOver(Player player, CatalogueItem pack)
    {
        var isOffer = pack.Class is "DailyOffer" or "WeeklyOffer" or "MonthlyOffer" or Newcomers || pack.Price("RM") == 0;
        return isOffer
            && ((store.Of<Purse>(player.Id).LatestPurchases.TryGetValue(pack.Id, out var latest) && IsSamePeriod(pack.Class, DateTimeOffset.FromUnixTimeMilliseconds(latest)))
                || (pack.Class == Newcomers && calendar.Now >= player.Created.AddDays(pack.Custom.Number("duration") - 1)));
    }

    private bool IsSamePeriod(string shop, DateTimeOffset taken) => shop switch
    {
        "DailyOffer" => taken.UtcDateTime.Date == calendar.Now.UtcDateTime.Date,
        "WeeklyOffer" => Monday(taken) == Monday(calendar.Now),
        "MonthlyOffer" => (taken.Year, taken.Month) == (calendar.Now.Year, calendar.Now.Month),
        _ => true,
    };

    private static DateTime Monday(DateTimeOffset time) => time.UtcDateTime.Date.AddDays(-(((int)time.UtcDateTime.DayOfWeek + 6) % 7));

    /// <summary>Hands out what stands on no shelf; false when there is nothing to hand out.</summary>
    private bool Deliver(Player player, CatalogueItem product, Call call, Haul haul, ref int vipPoints)
    {
        if (product.Id == "iap_piggy_bank")
        {
            var isFull = quests.BreakPiggy(player, haul, out var saved);
            vipPoints = saved;
            return isFull;
        }

        if (product.Id == BattlePass.Ticket && call.Text("friend_id") is { Length: > 0 } friendId && friendId != player.Id)
            return GivePass(player, friendId, product);
        if (product.BundledMoney.Any())
        {
            if (product.BundledMoney.Any(money => money.Key == "CG") && clans.Of(player) is null)
                return false;
            var times = store.Of<Purse>(player.Id).TimesOf(product.Id);
            foreach (var (currency, amount) in product.BundledMoney)
                rewards.Give(player.Id, currency, amount * times, haul);
        }
        else if (!product.BundledItems.Any() && product.Class is "SpecialOffer" or "ClanOffer")
        {
            // these are only worth something while their event runs, or in a clan
            return false;
        }
        else
        {
            foreach (var id in product.BundledItems.DefaultIfEmpty(product.Id))
                rewards.Give(player.Id, id, 1, haul);
        }

        foreach (var fragment in new[] { "fragCommon", "fragRare", "fragEpic" })
            rewards.Give(player.Id, fragment, product.Custom.Number(fragment), haul);
        return true;
    }

    private bool GivePass(Player player, string friendId, CatalogueItem ticket)
    {
        if (players.Get(friendId) is not { } friend || !friends.AreFriends(player.Id, friend.Id) || !post.MaySend(player.Id, friend.Id))
            return false;
        // the letter only tells of it: opening it leads to the pass and takes nothing out
        rewards.Give(friend.Id, [KeyValuePair.Create(ticket.Id, 1)]);
        post.Send(
            friend.Id,
            LetterKind.BattlePass,
            "BATTLE_PASS_GIFT_TITLE",
            "BATTLE_PASS_GIFT_MESSAGE",
            [new JsonObject { ["rewardType"] = (int)LetterKind.BattlePass, ["itemID"] = ticket.Id, ["quantity"] = 1 }],
            [],
            player);
        pass.NoteGift(player.Id);
        notices.Send(friend.Id, "player_recevied_battle_pass", new JsonObject { ["From"] = player.DisplayName, ["Image"] = player.Avatar });
        return true;
    }

    /// <summary>Each new VIP level brings its frame and fragments.</summary>
    private void AddVipPoints(Player player, int points)
    {
        var before = players.VipOf(player);
        player.VipPoints += points;
        foreach (var level in data.Vip.Where(level => level.Level > before && level.Level <= players.VipOf(player)))
        {
            rewards.Give(player.Id,
            [
                KeyValuePair.Create("fragCommon", level.FragCommon),
                KeyValuePair.Create("fragRare", level.FragRare),
                KeyValuePair.Create("fragEpic", level.FragEpic),
                .. level.Frame.Length > 0 ? [KeyValuePair.Create(level.Frame, 1)] : Array.Empty<KeyValuePair<string, int>>(),
            ]);
        }
    }
}
