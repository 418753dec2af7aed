/*
 * Answers the calls that read or change a player's bag: listing it, using up items, opening sign
 * boxes, turning fragments into skins or other fragments, selling spare skins and claiming the
 * star sign reward. Register ties each address to its handler, and Tell adds owned badges and
 * frames to a profile. The handlers share no state of their own; they work on the Purse that the
 * store has for the caller. Those that trade take the price first and hand out through Rewards
 * only if that worked, so a refusal comes before anything is given.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The bag and the balances, and what is done with the things in it.</summary>
internal sealed class BagCalls(
    Store store,
    Players players,
    EventMoney eventMoney,
    GameData data,
    Rewards rewards,
    Deeds deeds,
    Calendar calendar,
    Chance chance,
    Till till) : ICalls, IFactSource
{
    private const string Inventory = "v1/api/pf/inventory/";

    /// <summary>Spare parts of the two highest grades bring epic fragments.</summary>
    private static readonly string[] FragmentOf = ["fragCommon", "fragRare", "fragEpic", "fragEpic", "fragEpic"];

    /// <summary>
    /// The list beside each address names the fields that its handler reads, so a field added to
    /// one belongs in the other too.
    /// </summary>
    public void Register(CallTable table)
    {
        table.Post("p/ex/Client/GetUserInventory", [], GetInventory);
        table.Post("p/ex/Client/ConsumeItem", ["ItemInstanceId", "ConsumeCount"], Consume);
        table.Post("p/ex/Client/UnlockContainerItem", ["ContainerItemId"], OpenGiftBox);
        table.Post(Inventory + "fragment", ["fragment", "type", "number_time"], UseFragments);
        table.Post(Inventory + "exchange-duplicate-items", [], SellSpares);
        table.Post(Inventory + "claim-zodiac-collection-reward", ["gender"], ClaimStarSigns);
    }

    /// <summary>A profile shows the frames and badges that a player has; of a villager only those he wears are known.</summary>
    public void Tell(Facts facts)
    {
        var player = facts.Player;
        var purse = store.Of<Purse>(player.Id);
        // What is worn is appended without asking the purse, and may be in there as well, hence
        // Distinct.
        var owned = purse.Items.Keys.Where(id => purse.Holds(id, calendar.Now)).Append(player.Frame).Append(player.Badge).Distinct().ToList();
        foreach (var (name, kind) in new[] { ("ListBadge", "badge"), ("ListFrame", "frame") })
            facts.More[name] = new JsonArray([.. owned.Where(id => data.Catalogue.Find(id)?.Class == kind).Select(id => till.Describe(id, new Stock(1)))]);
    }

    private Reply GetInventory(Call call)
    {
        var purse = store.Of<Purse>(call.PlayerId);
        // Tidied before anything is read, so the reply shows the purse as it is afterwards.
        purse.Tidy(calendar.Now);
        return new JsonObject
        {
            ["Inventory"] = new JsonArray([.. purse.Items.Select(item => till.Describe(item.Key, item.Value))]),
            ["VirtualCurrency"] = new JsonObject([
                .. new[] { "GL", "GM" }.Select(code => KeyValuePair.Create<string, JsonNode?>(code, purse.Balance(code))),
                .. EventMoney.Codes.Select(code => KeyValuePair.Create<string, JsonNode?>(code, eventMoney.Balance(call.PlayerId, code))),
            ]),
            ["total_purchase"] = purse.SpentCents / 100,
            ["total_purchase_count"] = purse.Purchases,
            ["at"] = till.Stamp(),
        };
    }

    /// <summary>
    /// Replies with what is left: of 5 pieces, using 2 describes a stock of 3. The catalogue is
    /// asked first, so an item it doesn't know, or a skin, is refused before Take runs.
    /// </summary>
    private Reply Consume(Call call)
    {
        var id = call.Text("ItemInstanceId");
        var purse = store.Of<Purse>(call.PlayerId);

        // clothes aren't used up
        return data.Catalogue.Find(id) is { IsSkin: false } && purse.Take(id, call.Number("ConsumeCount"))
            ? till.Describe(id, new Stock(purse.Count(id))) : Reply.Refuse("BAG_TOO_FEW");
    }

    private Reply OpenGiftBox(Call call)
    {
        var id = call.Text("ContainerItemId");
        // The order matters: an id that is no sign box is refused before anything is taken, and
        // the box is gone before its content is given.
        return !rewards.IsSignBox(id) ? Reply.Refuse("404")
            : !store.Of<Purse>(call.PlayerId).Take(id, 1) ? Reply.Refuse("BAG_TOO_FEW")
            : rewards.OpenSignBox(call.PlayerId, id);
    }

    private Reply UseFragments(Call call)
    {
        var (id, times) = (call.Text("fragment"), call.Number("number_time"));
        // The upper limit also bounds the loop in Combine and the products that serve as prices.
        if (data.Catalogue.Find(id) is not { Class: "fragment" } fragment || times is < 1 or > 1000)
            return Reply.Refuse("400");
        return call.Text("type") switch
        {
            "combine" => Combine(call.PlayerId, fragment, times),
            "upgrade" => Upgrade(call.PlayerId, fragment, times),
            _ => Reply.Refuse("400"),
        };
    }

    private Reply Combine(string playerId, CatalogueItem fragment, int times)
    {
        // The fragment's id names the grade after "frag": "fragRare" gives Rare. It is parsed
        // before Take, so an id without a matching grade costs nothing.
        if (!Enum.TryParse<Rarity>(fragment.Id["frag".Length..], ignoreCase: true, out var rarity)
            || !store.Of<Purse>(playerId).Take(fragment.Id, times * data.Economy.Fragments.ForOneSkin))
            return Reply.Refuse("NOT_ENOUGHT_FRAG");
        var (purse, haul) = (store.Of<Purse>(playerId), new Haul());
        var skins = data.Catalogue.Items.Where(item => item.IsInWardrobe && item.Rarity == rarity).ToList();
        // What is missing is worked out anew in each round, because the skin given in the round
        // before may have closed a gap. All rounds add to one haul, which becomes a single reply.
        for (var i = 0; i < times; i++)
        {
            // a spare copy comes only when nothing is missing
            var missing = skins.FindAll(skin => purse.Count(skin.Id) == 0);
            rewards.Give(playerId, chance.Pick(missing.Count > 0 ? missing : skins).Id, 1, haul);
        }

        return haul;
    }

    private Reply Upgrade(string playerId, CatalogueItem fragment, int times)
    {
        // Rules name fragments without the "frag" that ids begin with. A fragment without a rule
        // can't be forged any further and gets the same refusal as too few pieces. If a rule
        // requires 10, forging 3 times takes 30 and gives 3.
        var rule = data.Setting("ForgeFragment").AsArray().FirstOrDefault(rule => fragment.Id == "frag" + rule!["materialFrag"]!.GetValue<string>());
        if (rule is null || !store.Of<Purse>(playerId).Take(fragment.Id, times * rule["materialFragRequired"]!.GetValue<int>()))
            return Reply.Refuse("NOT_ENOUGHT_FRAG");
        var forged = rule["forgedFrag"]!.GetValue<string>();
        // The deed is noted under the rule's short name, while the reward below needs the full id.
        deeds.Note(players.Get(playerId)!, "ForgeFragment", times, forged);
        return rewards.Give(playerId, [KeyValuePair.Create("frag" + forged, times)]);
    }

    private Reply SellSpares(Call call)
    {
        var purse = store.Of<Purse>(call.PlayerId);
        var fragments = new Dictionary<string, int>();
        // Copied to a list first, since Take changes the purse during the loop.
        foreach (var (id, stock) in purse.Items.Where(item => item.Value.Quantity > 1).ToList())
        {
            // What a clan has bought isn't for sale.
            if (data.Catalogue.Find(id) is { IsSkin: true } skin && skin.Custom.Number("shopType") != 1)
            {
                purse.Take(id, stock.Quantity - 1);
                var fragment = FragmentOf[(int)skin.Rarity];
                // One copy stays: with 4 of a skin, 3 are sold, each for its grade's rate. Grades
                // that share a fragment add up in one entry.
                fragments[fragment] = fragments.GetValueOrDefault(fragment) + ((stock.Quantity - 1) * data.FragmentsForSpares[skin.Rarity.ToString()]);
            }
        }

        return fragments.Count == 0 ? Reply.Refuse("ERROR_SELL_SKIN") : rewards.Give(call.PlayerId, fragments);
    }

    /// <summary>One outfit of each of the twelve signs brings the reward for that gender, once.</summary>
    private Reply ClaimStarSigns(Call call)
    {
        var gender = call.Text("gender");
        if (gender is not ("male" or "female"))
            return Reply.Refuse("400");
        var purse = store.Of<Purse>(call.PlayerId);
        // The underscore before the gender keeps "_male" from matching ids that end with
        // "_female". The sign is the third part of the id without a trailing 2 or 3, so variants
        // such as "leo" and "leo2" count as one sign. Only the first skin of a box is looked at.
        var signs = data.GiftBoxes.Where(box => box.Uid.EndsWith("_" + gender, StringComparison.Ordinal) && purse.Count(box.LsSkinId[0]) > 0)
            .Select(static box => box.Uid.Split('_')[2].TrimEnd('2', '3')).Distinct().Count();
        var reward = data.Title("zodiac_collection_reward")[$"full_{gender}_skin_reward"]!.AsObject().ToDictionary(pair => pair.Key, pair => pair.Value!.GetValue<int>());
        // No separate mark records the claim: owning any item of the reward counts as having
        // claimed it.
        if (signs < 12 || reward.Keys.Any(id => purse.Count(id) > 0))
            return Reply.Refuse("CLAIM_FAILED");
        rewards.Give(call.PlayerId, reward);
        return new JsonObject { ["ls_reward"] = new JsonArray([.. reward.Select(pair => new JsonObject { ["ItemId"] = pair.Key, ["RemainingUses"] = pair.Value })]) };
    }
}
