/*
 * Answers the calls that fill or spend a clan's shared gem fund, and those about its level, skins,
 * items, pictures, daily quests and wheel. Register ties each route to a handler, and most go
 * through InClan, which finds the caller's clan and can demand a role above plain member. Handlers
 * check first, then take payment through clans.Book, where a negative amount is a cost and false
 * means refused, and only then change the clan. Beside the routes, the class delivers the clan's
 * shop offer, pays for a watched advert, and supplies the clan leaderboards with their rows and
 * rewards.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>The clan's gems and what they and the members' activity bring: levels, skins, turns of the wheel, quests and gifts.</summary>
internal sealed partial class ClanFundCalls(
    Store store,
    Players players,
    Clans clans,
    GameData data,
    Deeds deeds,
    Boards boards,
    Pictures pictures,
    Calendar calendar,
    Chance chance) : ICalls, IShelf, IAdvertSponsor, IBoardMaker
{
    /// <summary>
    /// Inside this class, Path means this route prefix and not System.IO.Path.
    /// </summary>
    private const string Path = "v1/api/pf/clan/";
    /// <summary>
    /// Serves both as the placement name that Pay answers to and as the key of its rule in
    /// data.Economy.Adverts, so the two must stay equal.
    /// </summary>
    private const string Advert = "ClanFreeGem";

    /// <summary>
    /// One shared copy for prices and prizes. Whoever hands out a part of it must clone it, because
    /// a JsonNode can have only one parent and a change would reach every later call.
    /// </summary>
    private readonly JsonObject wheel = (JsonObject)data.Title("clan_spin_setting");

    public void Register(CallTable table)
    {
        // Besides filling the call table, this hands the object to the boards, so registering has
        // an effect beyond the routes.
        boards.Add(this);
        // The shop, the wheel's settings and the picture check below run without InClan, so they
        // also answer a player who is in no clan.
        table.Get(Path + "Group/Shop", [], GetShop);
        table.Get(Path + "my-clan-quest", [], call => InClan(call, clan => new JsonObject { ["clan_daily_data"] = clans.DayOf(clan, call.PlayerId) }));
        table.Get(Path + "get-clan-inventory", [], call => InClan(call, GetItems));
        table.Get(Path + "get-spin-info", [], _ => wheel.DeepClone());
        table.Post(Path + "history-fund", ["EntityToken"], call => InClan(call, clan => GetFund(clan, 0, 50)));
        table.Post(Path + "history-fund-paging", ["page_index", "page_size"], call => InClan(call, clan => GetFund(clan, call.Number("page_index"), call.Number("page_size"))));
        table.Post(Path + "donate", ["EntityToken", "gem"], call => InClan(call, clan => Donate(call, clan)));
        table.Post(Path + "level-up", ["EntityToken"], call => InClan(call, clan => LevelUp(call, clan), elder: true));
        table.Post(Path + "buy-skin-clan", ["item_id"], call => InClan(call, clan => BuySkin(call, clan), elder: true));
        table.Post(Path + "spin", ["quantity", "clan_id"], call => InClan(call, clan => Turn(call, clan)));
        // This reward is for a quest that the members fill together and goes into the fund, so a
        // plain member can't take it. The v2 call below is for a member's own daily quest and is
        // open to all roles.
        table.Post(Path + "claim-quest", ["quest_id", "clan_id"], call => InClan(
            call,
            clan => clans.TakeCommonQuest(clan, call.PlayerId, call.Text("quest_id")) ? Told(clan, call) : Reply.Refuse("Quest_Not_Complete_Yet"),
            elder: true));
        table.Post(Path + "claim-quest-v2", ["quest_id", "clan_id"], call => InClan(call, clan => TakeQuest(call, clan)));
        table.Post(Path + "claim-progress-reward-v2", ["reward_id"], call => InClan(call, clan => TakeBox(call, clan)));
        table.Post(Path + "sent-clan-gift", ["gift_id"], call => InClan(call, clan => Support(call, clan)));
        table.Post(Path + "sent-gift-to-members", ["gift_id", "message"], call => InClan(call, clan => SendToMembers(call, clan), elder: true));
        table.Post(Path + "change-item", ["item_id", "clan_id", "is_remove"], call => InClan(call, clan => Wear(call, clan), elder: true));
        table.Post(Path + "change-badge-description", ["badge_id", "description"], call => InClan(call, clan => DescribeBadge(call, clan), elder: true));
        table.Post(Path + "change-clan-avatar", ["path", "avatar_id"], call => InClan(call, clan => ChangeAvatar(call, clan), elder: true));
        table.Post(Path + "Group/ExecuteImage", ["path"], call => pictures.IsOwn(call.PlayerId, call.Text("path")) ? Reply.Done : Reply.Refuse("UPLOAD_AVATAR_FAILED"));
        table.Post(Path + "Group/ExecuteAvatarImage", ["path"], call => InClan(call, clan => BuyAvatar(call, clan), elder: true));
    }

    /// <summary>The day's offer of clan gems.</summary>
    public bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul)
    {
        // False covers three cases: the product is no clan offer, the buyer has no clan, or he has
        // already bought the offer. Nothing is booked in any of them.
        if (clans.Rows("ls_offer_pack").FirstOrDefault(offer => offer.Text("pack_id") == product.Id) is not { } offer
            || clans.Of(buyer) is not { } clan
            || clan.Members[buyer.Id].HasBoughtOffer)
            return false;
        // The base amount and the bonus go in as one entry: 100 and 20 would show as a single 120
        // in the fund's history.
        clans.Book(clan, buyer.Id, "SHOP", offer.Number("gem_clan") + offer.Number("gem_clan_plus"));
        // The mark sits on the member, not on the clan, so one member's purchase doesn't use up
        // the offer for the others.
        clans.Change(clan, buyer.Id, member => member with { HasBoughtOffer = true });
        return true;
    }

    public bool? Pay(Player player, string placement, Haul haul)
    {
        // Null says that the placement isn't handled here, while false below says that it is, but
        // brings nothing now.
        if (placement != Advert)
            return null;
        var rule = data.Economy.Adverts[Advert];
        if (clans.Of(player) is not { } clan || player.NextClanAdvert > calendar.Now)
            return false;
        // The wait is kept on the player and not on the clan, so changing clans doesn't shorten
        // it.
        player.NextClanAdvert = calendar.Now.AddMinutes(rule.WaitMinutes);
        // The haul only lists the gems for the player's reward; the fund gets them through Book on
        // the next line. Both must use the same amount.
        haul.Count("CG", rule.CG);
        return clans.Book(clan, player.Id, "WATCH_ADS", rule.CG);
    }

    public (IEnumerable<BoardRow> Rows, int Version, string Mine)? Make(string name, int version, Call call)
    {
        // The name must have exactly three parts, the first being "clan": "clan_trophy_week" gives
        // the matter "trophy" and the length "week". Other shapes get null.
        if (name.Split('_') is not ["clan", var matter, var length])
            return null;
        var period = Boards.Asked(length, version, calendar.Today);
        // Trophies are summed from what the members have now, so the period doesn't change that
        // ranking. Any other matter ranks by activity in the period. Both go through Clans.Rank,
        // which leaves out clans with 0 and orders equal values by clan id.
        var rows = matter == "trophy" ? clans.Rank(clan => clan.Members.Keys.Sum(id => players.Get(id)?.Trophy ?? 0)) : clans.Active(length, period);
        return (rows.Select(row => new BoardRow(row.Clan.Id, place => new JsonObject
        {
            ["PlayFabId"] = row.Clan.Id,
            ["DisplayName"] = "Clan_" + row.Clan.Name,
            ["Position"] = place,
            ["StatValue"] = row.Value,
            ["Avatar"] = row.Clan.Picture,
            ["Frame"] = new JsonObject { [row.Clan.Frame] = 1 },
        })), period, players.Get(call.PlayerId)!.ClanId);
    }

    /// <summary>A good place of the clan brings something to all who have done their part.</summary>
    public IEnumerable<EndedPeriod> Ended(Player player, int since) =>
        from clan in new[] { clans.Of(player) }.OfType<Clan>()
        from length in new[] { ("week", "Weekly"), ("month", "Monthly") }
        from period in Clans.PeriodsOf(clan, player.Id, length.Item1)
        where Boards.Period(length.Item1, since) <= period && period < Boards.Period(length.Item1, calendar.Today)
        select new EndedPeriod(
            $"clan {length.Item1} {period}",
            clan.Id,
            () => clans.Active(length.Item1, period).Select(row => row.Clan.Id),
            data.Title("meta.LeaderboardReward")["ClanActive"]![length.Item2]!.AsArray(),
            new BoardTime("Clan", length.Item2, Boards.DaysOf(length.Item1, period)))
        {
            Message = "MAIL_CLAN_LEADERBOARD_REWARD_MESSAGE",
        };

    /// <summary>
    /// Checks membership first, then the role, and runs the handler only when both pass. With elder
    /// set, just the plain role is turned away, so elders and leaders both get through. Handlers
    /// may therefore index clan.Members with the caller's id without looking first.
    /// </summary>
    private Reply InClan(Call call, Func<Clan, Reply> run, bool elder = false) =>
        clans.Of(players.Get(call.PlayerId)!) is not { } clan ? Reply.Refuse("PLAYER_NOT_IN_CLAN")
        : elder && clan.Members[call.PlayerId].Role == "members" ? Reply.Refuse("CLAN_LEADERS_DECIDE")
        : run(clan);

    /// <summary>Tells the others in the clan, too.</summary>
    private Reply Told(Clan clan, Call call)
    {
        // The caller is left out because he learns the result from the reply; Announce also skips
        // villagers.
        clans.Announce(clan, call.PlayerId);
        return Reply.Done;
    }

    private Reply GetShop(Call call)
    {
        // The loop below rewrites the skins, so it must work on a clone. In the shared data
        // CustomData has to stay an object, because BuySkin reads levelRequire out of it.
        var shop = (JsonObject)data.Call("clan-shop").DeepClone();
        // May be null: somebody without a clan still sees the shop, with every skin marked as not
        // bought.
        var clan = clans.Of(players.Get(call.PlayerId)!);
        foreach (var skin in shop["list_clan_skin"]!.AsArray().OfType<JsonObject>())
        {
            // The client gets CustomData as JSON text, not as a nested object.
            skin["CustomData"] = skin["CustomData"]!.ToJsonString();
            skin["IsCompleted"] = clan?.Skins.Contains(skin.Text("ItemId")) == true;
        }

        return shop;
    }

    /// <summary>
    /// Items are stacked by their id, so the same key serves as item id and instance id. An item
    /// without an end gets null as CustomData; otherwise the end is given in Unix milliseconds.
    /// </summary>
    private static Reply GetItems(Clan clan) => new JsonObject
    {
        ["clan_id"] = clan.Id,
        ["inventory"] = new JsonArray([.. clan.Items.Select(item => new JsonObject
        {
            ["ItemId"] = item.Key,
            ["ItemInstanceId"] = item.Key,
            ["ItemClass"] = ClassOf(item.Key),
            ["RemainingUses"] = item.Value.Quantity,
            ["CustomData"] = item.Value.Ends is { } ends ? new JsonObject { ["expired"] = ends.ToUnixTimeMilliseconds() } : null,
        })]),
    };

    /// <summary>
    /// The class follows from the start of the id alone, and Wear chooses its action by it. A new
    /// kind of item without a branch here would count as "ClanSupportGift", which Wear ignores.
    /// </summary>
    private static string ClassOf(string id) => id switch
    {
        _ when id.StartsWith("frame_clan", StringComparison.Ordinal) => "ClanFrame",
        _ when id.StartsWith("clan_tag", StringComparison.Ordinal) => "ClanTag",
        _ when id.StartsWith("clan_badge", StringComparison.Ordinal) => "ClanBadge",
        _ when id.StartsWith("clan_chest", StringComparison.Ordinal) => "ClanGiftBox",
        _ => "ClanSupportGift",
    };

    /// <summary>
    /// The size is held between 1 and 100, so 0 becomes 1 and 500 becomes 100. Entries outlive
    /// their members: who has left the clan is listed with the plain role, and who can't be found
    /// any more gets an empty name and avatar.
    /// </summary>
    private Reply GetFund(Clan clan, int page, int size) => new JsonObject
    {
        ["clan_free_gem_ads"] = data.Economy.Adverts[Advert].CG,
        ["history_fund"] = new JsonArray([.. clan.Fund.Page(page, Math.Clamp(size, 1, 100)).Select(entry => new JsonObject
        {
            ["role"] = clan.Members.GetValueOrDefault(entry.PlayerId)?.Role ?? "members",
            ["name"] = players.Get(entry.PlayerId)?.DisplayName ?? "",
            ["date"] = Calendar.Iso(entry.Time),
            ["time"] = entry.Time.ToUnixTimeSeconds(),
            ["CG"] = entry.Gems,
            ["playfab_id"] = entry.PlayerId,
            ["current_avatar"] = players.Get(entry.PlayerId)?.Avatar ?? "",
            ["from"] = entry.From,
        })]),
    };

    private Reply Donate(Call call, Clan clan)
    {
        var gems = call.Number("gem");
        // The order matters: amounts below 1 never reach the purse, and the fund is credited only
        // once the player has paid. At a rate of 10, a gift of 5 gems would book 50 clan gems.
        if (gems < 1 || !store.Of<Purse>(call.PlayerId).Spend("GM", gems) || !clans.Book(clan, call.PlayerId, "DONATION", gems * data.Economy.Clan.ClanGemsForAGem))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        deeds.Note(players.Get(call.PlayerId)!, "DonateToClan");
        return Told(clan, call);
    }

    private Reply LevelUp(Call call, Clan clan)
    {
        // The rule of the present level holds what it takes to leave it, so it must be read before
        // the level rises.
        var rule = clans.Rule(clan);
        // Finds the required skin among those in the shop. If the shop has no skin of that id, the
        // list is empty, All below is true for it, and no skin is demanded.
        var skins = data.Call("clan-shop")["list_clan_skin"]!.AsArray().OfType<JsonObject>().Select(skin => skin.Text("ItemId")).Where(id => id == $"clan_skin_{rule.SkinRequired}");
        // The highest level is the one without a successor in the data; there is no separate
        // maximum.
        if (data.ClanLevels.All(level => level.Level != clan.Level + 1))
            return Reply.Refuse("Clan_Level_Up_Max_Level");
        if (clan.LevelPoints < rule.ActivePointRequired)
            return Reply.Refuse("CLAN_LEVEL_UP_NOT_ENOUGH_ACTIVE_POINT");
        if (!skins.All(clan.Skins.Contains))
            return Reply.Refuse("CLAN_LEVEL_UP_NOT_ENOUGH_SKIN");
        // Comes last among the checks because it is the only one that changes something: a refusal
        // above must not cost gems.
        if (!clans.Book(clan, call.PlayerId, "UPGRADE_LEVEL", -rule.UpgradePrice))
            return Reply.Refuse("NotEnoughGemsInFund");
        // The quests that members do together, and their targets, depend on the level. Progress
        // and taken rewards of the old level are therefore cleared with the step up.
        clan.Level++;
        (clan.CommonQuests, clan.CommonTaken) = ([], []);
        return Told(clan, call);
    }

    /// <summary>An outfit that the clan buys goes to every member.</summary>
    private Reply BuySkin(Call call, Clan clan)
    {
        var skin = data.Call("clan-shop")["list_clan_skin"]!.AsArray().OfType<JsonObject>().FirstOrDefault(skin => skin.Text("ItemId") == call.Text("item_id"));
        if (skin is not null && clan.Skins.Contains(skin.Text("ItemId")))
            return Reply.Refuse("clan_already_purchase_shop_item");
        // An unknown skin and a clan below the required level get the same refusal. The skin's
        // null check must stay first, as the rest reads from it.
        if (skin is null || skin["CustomData"]!["levelRequire"]!.GetValue<int>() > clan.Level)
            return Reply.Refuse("BUY_FAILED");
        if (!clans.Book(clan, call.PlayerId, "BUY_SKIN_CLAN", -skin.Number("TotalPrice")))
            return Reply.Refuse("NotEnoughGemsInFund");
        // Must come before the loop, because Dress lends whatever is in clan.Skins.
        clan.Skins.Add(skin.Text("ItemId"));
        // Members whose player isn't found are passed over. Dress itself leaves out villagers and
        // parts that a player already has.
        foreach (var member in clan.Members.Keys.Select(players.Get).OfType<Player>())
            clans.Dress(clan, member);
        // Does by hand what Told does, because the reply here carries the parts of the skin.
        clans.Announce(clan, call.PlayerId);
        return new JsonArray([.. clans.PartsOf(skin.Text("ItemId")).Select(static part => (JsonNode)part)]);
    }

    private Reply Turn(Call call, Clan clan)
    {
        var times = call.Number("quantity");
        // Just these two numbers have a price in the wheel's settings.
        if (times is not (1 or 10) || clan.Level < data.Clans.UnlockSpinLevel)
            return Reply.Refuse("LUCKY_SPIN_FAILED");
        // the fund belongs to all: nobody turns it away alone, and who has just joined only watches
        var me = clan.Members[call.PlayerId];
        // Only the plain role has to wait for the next day. Clans.Enter sets Since anew, so
        // leaving and coming back starts the wait again.
        if (me.Role == Clans.Member && me.Since == calendar.Today)
            return Reply.Refuse("CLAN_SPIN_NOT_TODAY");
        // The request counts as a whole and is never cut down: with a limit of 10 and 1 turn used,
        // asking for 10 makes 11 and is refused, while a single turn still passes.
        if (me.TurnsToday + times > data.Economy.Clan.WheelTurnsADay)
            return Reply.Refuse("CLAN_SPIN_ENOUGH");
        // Ten turns have a price of their own in the data, which needn't be ten times the single
        // one.
        var price = wheel["spin_price"]![times == 10 ? "ten_times" : "once"]!.GetValue<int>();
        if (!clans.Book(clan, call.PlayerId, "CLAN_SPIN", -price))
            return Reply.Refuse("NotEnoughGemsInFund");
        // The clan and the member keep separate counts; the limit above looks at the member's.
        clan.TurnsToday += times;
        clans.Change(clan, call.PlayerId, member => member with { TurnsToday = member.TurnsToday + times });
        var player = players.Get(call.PlayerId)!;
        deeds.Note(player, "ClanSpin", times);
        deeds.Note(player, "LuckySpin", times);
        var prizes = wheel["spin_rate"]!.AsArray().OfType<JsonObject>().ToList();
        var results = new JsonArray();
        for (var i = 0; i < times; i++)
        {
            // Each turn draws from the full list, weighted by rate, so ten turns can bring the
            // same prize more than once.
            var prize = chance.Pick(prizes, prize => prize["rate"]!.GetValue<double>());
            clans.Receive(clan, call.PlayerId, prize.Text("reward"), prize.Number("quantity"), prize.Number("reward_day_duration"));
            // The prize still belongs to the wheel's own array, and adding a node that has a
            // parent throws, hence the clone.
            results.Add(prize.DeepClone());
        }

        return new JsonObject { ["ls_spin_result"] = results };
    }

    private Reply TakeQuest(Call call, Clan clan)
    {
        var (me, id) = (clan.Members[call.PlayerId], call.Text("quest_id"));
        // A quest that the member hasn't begun counts as 0. Unknown, unfinished and already taken
        // quests share one refusal.
        if (clans.Rows("ls_clan_daily_quest").FirstOrDefault(quest => quest.Text("quest_id") == id) is not { } quest
            || me.Taken.Contains(id) || me.Quests.GetValueOrDefault(id) < quest.Number("quantity"))
            return Reply.Refuse("Quest_Not_Complete_Yet");
        var points = quest.Number("active_point");
        // DayQuestPoints is what opens the boxes in TakeBox. Taken holds quest ids and box ids
        // together, so an id must not be used for both.
        clans.Change(clan, call.PlayerId, member => member with { Taken = [.. member.Taken, id], DayQuestPoints = member.DayQuestPoints + points });
        clans.AddActivity(clan, call.PlayerId, points);
        deeds.Note(players.Get(call.PlayerId)!, "ClanActivePoint", points);
        return Reply.Done;
    }

    private Reply TakeBox(Call call, Clan clan)
    {
        var (me, id) = (clan.Members[call.PlayerId], call.Text("reward_id"));
        // Points are compared, not spent: two quests of 20 open a box that requires 40, and the 40
        // still count towards the next box.
        if (clans.Rows("ls_clan_daily_quest_progress_reward").FirstOrDefault(box => box.Text("box_id") == id) is not { } box
            || me.Taken.Contains(id) || me.DayQuestPoints < box.Number("active_point_required"))
            return Reply.Refuse("CLAIM_FAILED");
        clans.Change(clan, call.PlayerId, member => member with { Taken = [.. member.Taken, id] });
        // The box adds to the clan's activity but not to DayQuestPoints, so opening one brings no
        // other box nearer.
        clans.AddActivity(clan, call.PlayerId, box.Number("active_point"));
        clans.Book(clan, call.PlayerId, "QUEST_PROGRESS", box.Number("gem_clan"));
        return Reply.Done;
    }

    /// <summary>A support pack costs gems and brings the clan activity, up to a limit for each member and day.</summary>
    private Reply Support(Call call, Clan clan)
    {
        // Both the pack and the day's limit are checked before the purse is touched, so a refusal
        // here costs nothing.
        if (clans.SupportPack(call.Text("gift_id")) is not { } gift || !clans.TakesSupport(clan, call.PlayerId))
            return Reply.Refuse("CLAN_DAILY_ACTIVE_POINT_MAX_REACHED");
        if (!store.Of<Purse>(call.PlayerId).Spend("GM", gift.Price))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        clans.AddActivity(clan, call.PlayerId, gift.ActivePoint);
        return Reply.Done;
    }

    private Reply SendToMembers(Call call, Clan clan)
    {
        var id = call.Text("gift_id");
        // Only ids listed as chests can be sent, though the clan may hold other items too. The
        // entry isn't removed when the last one goes, so the quantity has to be checked as well.
        if (!data.Economy.Clan.Chests.ContainsKey(id) || clan.Items.GetValueOrDefault(id) is not { Quantity: > 0 } stock)
            return Reply.Refuse("BAG_TOO_FEW");
        clan.Items[id] = stock with { Quantity = stock.Quantity - 1 };
        // A member's own words are cut to 200 characters and sent with him as the sender. Without
        // words, a message key goes out and no sender is named.
        if (call.Text("message") is { Length: > 0 } words)
            clans.SendChest(clan, id, 1, words[..Math.Min(words.Length, 200)], players.Get(call.PlayerId));
        else
            clans.SendChest(clan, id, 1, "CLAN_CHEST_MESSAGE");
        return Reply.Done;
    }

    /// <summary>Puts a frame, a tag or a badge on the clan, or takes it off. Whoever asks twice gets the same.</summary>
    private Reply Wear(Call call, Clan clan)
    {
        var (id, isRemove) = (call.Text("item_id"), call.Flag("is_remove"));
        // The default frame can be asked for without being among the clan's items; everything else
        // must be there.
        if (id != Clans.DefaultFrame && !clan.Items.ContainsKey(id))
            return Reply.Refuse("404");
        switch (ClassOf(id))
        {
            case "ClanFrame":
                clan.Frame = isRemove ? Clans.DefaultFrame : id;
                break;
            case "ClanTag":
                // Taking the tag out first avoids a duplicate and moves a tag that is worn again
                // to the end, as the newest.
                clan.Tags.Remove(id);
                if (!isRemove)
                    clan.Tags.Add(id);
                // Drops the oldest tags from the front when there are too many. With room for 3,
                // adding D to A, B, C leaves B, C, D.
                clan.Tags.RemoveRange(0, Math.Max(0, clan.Tags.Count - data.Clans.MaxClanTagEquip));
                break;
            case "ClanBadge" when isRemove:
                // The description is the value stored under the badge, so it goes with it.
                clan.Badges.Remove(id);
                break;
            case "ClanBadge":
                // the word stays when the badge changes
                clan.Badges = new Dictionary<string, string> { [id] = clan.Badges.Values.FirstOrDefault() ?? "" };
                break;
        }

        return Told(clan, call);
    }

    private Reply DescribeBadge(Call call, Clan clan)
    {
        var (id, text) = (call.Text("badge_id"), call.Text("description").Trim());
        // The badge must be worn, not just owned. The length is measured after trimming, and both
        // limits are allowed lengths.
        if (!clan.Badges.ContainsKey(id) || text.Length < data.Clans.MinBadgeDescriptionLength || text.Length > data.Clans.MaxBadgeDescriptionLength)
            return Reply.Refuse("400");
        clan.Badges[id] = text;
        return Told(clan, call);
    }

    /// <summary>Makes a sent picture the clan's own, for gems of the fund. It takes the place of an earlier one.</summary>
    private Reply BuyAvatar(Call call, Clan clan)
    {
        if (clan.Level < data.Clans.UnlockChangeAvatarLevel)
            return Reply.Refuse("CLAN_CHANGE_AVATAR_LEVEL_NOT_ENOUGH", details: new JsonObject { ["0"] = $"{data.Clans.UnlockChangeAvatarLevel}" });
        var path = call.Text("path");
        // The picture that is already the clan's own is refused before anything is used or paid.
        if (path == clan.OwnAvatar || !pictures.Use(call.PlayerId, path))
            return Reply.Refuse("UPLOAD_AVATAR_FAILED");
        // When the new path holds the same picture as the old one, the check stops there and no
        // gems are booked.
        if (!pictures.AreSame(path, clan.OwnAvatar) && !clans.Book(clan, call.PlayerId, "CHANGE_CLAN_AVATAR", -data.Clans.ChangeAvatarPrice))
            return Reply.Refuse("NotEnoughGemsInFund");
        pictures.Drop(clan.OwnAvatar);
        // Must run before OwnAvatar is replaced. If the clan is showing its own picture, the new
        // one appears at once; if it shows a built-in one, that stays until ChangeAvatar is
        // called.
        clan.Avatar = clan.Avatar == clan.OwnAvatar ? path : clan.Avatar;
        clan.OwnAvatar = path;
        return Reply.Done;
    }

    /// <summary>Shows the clan's own picture or a built-in one.</summary>
    private Reply ChangeAvatar(Call call, Clan clan)
    {
        if (clan.Level < data.Clans.UnlockChangeAvatarLevel)
            return Reply.Refuse("CLAN_CHANGE_AVATAR_LEVEL_NOT_ENOUGH", details: new JsonObject { ["0"] = $"{data.Clans.UnlockChangeAvatarLevel}" });
        var (path, name) = (call.Text("path"), call.Text("avatar_id"));
        // A path takes precedence and must be the clan's own picture. Only with an empty path does
        // the name count: "avatar_clan_3" passes, "avatar_clan_9" doesn't.
        if (path.Length > 0 ? path != clan.OwnAvatar : !BuiltInAvatar().IsMatch(name))
            return Reply.Refuse("NO_AVATAR_UPLOADED");
        clan.Avatar = path.Length > 0 ? path : name;
        return Told(clan, call);
    }

    /// <summary>
    /// Has to be widened when a built-in picture with a higher number is added, or ChangeAvatar
    /// will refuse it.
    /// </summary>
    [GeneratedRegex("^avatar_clan_[1-8]$")]
    private static partial Regex BuiltInAvatar();
}
