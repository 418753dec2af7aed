using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Hands out whatever the game can give: money, things, whole outfits and boxes, which open at once.</summary>
internal sealed class Rewards(Store store, Players players, EventMoney eventMoney, Clans clans, GameData data, Calendar calendar, Chance chance)
{
    /// <summary>Seasons that have a badge for whoever owns all their outfits.</summary>
    private readonly List<JsonObject> collections =
    [
        .. data.Catalogue.Items.Where(static item => item.Class == "SeasonBox").Select(static box => box.Custom.Text("season")).Distinct()
            .Select(season => (JsonObject)data.Title(season)).Where(static season => season.ContainsKey("BadgeForAll")),
    ];

    /// <summary>Gives something and notes it in the haul. Things with a number of days go again after them.</summary>
    public void Give(string playerId, string rewardId, int quantity, Haul haul, int days = 0)
    {
        if (quantity < 1)
            return;
        var purse = store.Of<Purse>(playerId);
        if (rewardId is "GL" or "GM")
        {
            purse.Earn(rewardId, quantity);
            haul.Count(rewardId, quantity);
            return;
        }

        if (EventMoney.Codes.Contains(rewardId))
        {
            eventMoney.Earn(playerId, rewardId, quantity);
            haul.Count(rewardId, quantity);
            return;
        }

        if (rewardId is "CG" or "active_point" || rewardId.StartsWith("support_gift_clan", StringComparison.Ordinal))
        {
            if (clans.Of(players.Get(playerId)!) is { } clan)
                clans.Receive(clan, playerId, rewardId, quantity);
            haul.Count(rewardId, quantity);
            return;
        }

        // A star-sign box has one name in the shop and another in the bag.
        var item = data.Catalogue.Find(rewardId.Replace("giftbox_", "iap_", StringComparison.Ordinal))
            ?? throw new InvalidDataException($"The data gives away {rewardId}, which the catalogue doesn't hold.");
        switch (item.Class)
        {
            case "Box":
                for (var i = 0; i < quantity; i++)
                    Open(playerId, item, haul);
                break;
            case "SeasonBox":
                OpenSeasonBox(playerId, item, quantity, haul);
                break;
            case "outfit_bundle" or "ClanSkin":
                var contents = new Haul();
                foreach (var part in item.Contents)
                    Give(playerId, part, quantity, contents, days);
                haul.Add(item.Id, quantity, contents);
                break;
            case "fragment" or "KeyItem" or "GiftBox":
                purse.Add(item.Id, quantity, calendar.Now, days);
                haul.Count(item.Id.Replace("iap_", "giftbox_", StringComparison.Ordinal), quantity);
                break;
            case "frame" or "badge" or "Charm" or "ProfileTag" when purse.Items.GetValueOrDefault(item.Id) is { Quantity: > 0, Ends: null }:
                // nobody can wear it twice, and unlike clothes it has no parts: it is worth as much as an epic spare one
                Give(playerId, "fragEpic", quantity * data.Title("skinDetachFragment")["data"]![nameof(Rarity.Epic)]!.GetValue<int>(), haul);
                break;
            default:
                purse.Add(item.Id, quantity, calendar.Now, days);
                haul.Add(item.Id, quantity);
                if (item.IsSkin)
                    HonourCollector(purse);
                break;
        }
    }

    /// <summary>Gives several things at once.</summary>
    public Haul Give(string playerId, IEnumerable<KeyValuePair<string, int>> rewards)
    {
        var haul = new Haul();
        foreach (var (id, quantity) in rewards)
            Give(playerId, id, quantity, haul);
        return haul;
    }

    public bool IsSignBox(string id) => BoxOfSign(id) is not null;

    /// <summary>A star-sign box holds the outfit that the settings name.</summary>
    public Haul OpenSignBox(string playerId, string id)
    {
        var outfit = Give(playerId, BoxOfSign(id)!["lsSkinId"]!.AsArray().Select(skin => KeyValuePair.Create(skin!.GetValue<string>(), 1)));
        GiveSignPrizes(playerId, id.Split('_')[2].TrimEnd('2', '3'));
        return outfit;
    }

    private JsonNode? BoxOfSign(string id) =>
        data.Title("meta.GiftBox").AsArray().FirstOrDefault(box => box!["uid"]!.GetValue<string>() == id.Replace("iap_", "giftbox_", StringComparison.Ordinal));

    /// <summary>Whoever owns the wanted designs of a star sign gets its tag and its charm, once. They lie in the bag; the answer tells only what was in the box.</summary>
    private void GiveSignPrizes(string playerId, string sign)
    {
        var (purse, setting) = (store.Of<Purse>(playerId), data.Title("zodiac_tag_reward_setting"));
        foreach (var (prizes, wanted) in new[] { ("dict_tag_reward", "ls_required_variant_for_tag"), ("dict_charm_reward", "ls_required_variant_for_charm") })
        {
            var designs = setting["owned_pack_condition"]![wanted]!.AsArray().Select(number => sign + (number!.GetValue<string>() is "1" ? "" : number.GetValue<string>()));
            if (!designs.All(design => Owns(design, "_female") || Owns(design, "_male")))
                continue;
            foreach (var prize in (setting[prizes]![sign] as JsonArray ?? []).Select(prize => prize!.GetValue<string>()).Where(prize => purse.Count(prize) == 0))
                purse.Add(prize, 1, calendar.Now);
        }

        bool Owns(string design, string gender) => data.Title("meta.GiftBox").AsArray()
            .FirstOrDefault(box => box!["uid"]!.GetValue<string>() == "giftbox_zodiac_" + design + gender)?["lsSkinId"]?[0]?.GetValue<string>() is { } first && purse.Count(first) > 0;
    }

    /// <summary>What so many turns of a season's box give, by the chances that it tells.</summary>
    internal IEnumerable<JsonObject> Draw(CatalogueItem box, int times)
    {
        // a box that is opened late holds none of the money that is gone by then
        var prizes = data.Title(box.Custom.Text("season"))["BoxRate"]!.AsArray().OfType<JsonObject>()
            .Where(prize => !EventMoney.Codes.Contains(prize.Text("reward")) || eventMoney.IsOn(prize.Text("reward"))).ToList();
        return Enumerable.Range(0, times).Select(_ => chance.Pick(prizes, prize => prize["rate"]!.GetValue<double>()));
    }

    /// <summary>Draws from the season's own list. A part that is owned already turns into gold.</summary>
    private void OpenSeasonBox(string playerId, CatalogueItem box, int quantity, Haul haul)
    {
        var season = data.Title(box.Custom.Text("season"));
        var contents = new Haul();
        foreach (var prize in Draw(box, quantity * box.Custom.Number("turns")))
        {
            var skin = data.Catalogue.Find(prize.Text("reward")) is { IsSkin: true } found ? found : null;
            if (skin is not null && store.Of<Purse>(playerId).Count(skin.Id) > 0)
                Give(playerId, "GL", season["OwnPartTurnsIntoGold"]!.AsObject().Number(skin.Rarity.ToString()!), contents);
            else
                Give(playerId, prize.Text("reward"), prize.Number("quantity"), contents);
        }

        haul.Add(box.Id, quantity, contents);
    }

    /// <summary>The last outfit of a season brings its badge, wherever it comes from.</summary>
    private void HonourCollector(Purse purse)
    {
        foreach (var season in collections.Where(season => purse.Count(season.Text("BadgeForAll")) == 0 && season["SkinRate"]!.AsArray().OfType<JsonObject>().All(skin => purse.Count(skin.Text("skinId")) > 0)))
            purse.Add(season.Text("BadgeForAll"), 1, calendar.Now);
    }

    /// <summary>Draws what lies in a box. A part that is owned already turns into gold.</summary>
    private void Open(string playerId, CatalogueItem box, Haul haul)
    {
        var purse = store.Of<Purse>(playerId);
        var rules = box.Custom;
        var drawn = Enumerable.Range(0, rules.Number("nbLuckyReward"))
            .Select(_ => chance.Pick<Rarity?>([Rarity.Common, Rarity.Rare, Rarity.Epic, null], rarity => rules["rate" + (rarity?.ToString() ?? "Gold")]!.GetValue<double>()))
            .OrderBy(rarity => rarity is null ? Rarity.Common : rarity).ToList();
        foreach (var rarity in new[] { Rarity.Epic, Rarity.Rare, Rarity.Common })
        {
            var missing = rules.Number("guar" + rarity) - drawn.Count(other => other >= rarity);
            for (var i = 0; i < missing; i++)
                drawn[i] = rarity;
        }

        var contents = new Haul();
        foreach (var rarity in drawn)
        {
            var skin = rarity is null ? null : chance.Pick(data.Catalogue.Items.Where(item => item.IsInWardrobe && item.Rarity == rarity).ToList());
            if (skin is null)
                Give(playerId, "GL", rules.Number("gold"), contents);
            else if (purse.Count(skin.Id) > 0)
                Give(playerId, "GL", rules.Number("returnGold" + rarity), contents);
            else
                Give(playerId, skin.Id, 1, contents);
        }

        haul.Add(box.Id, 1, contents);
    }
}
