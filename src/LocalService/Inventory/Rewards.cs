namespace Duskhollow.LocalService;

/// <summary>Hands out whatever the game can give: money, things, whole outfits and boxes, which open at once.</summary>
internal sealed class Rewards(Store store, Players players, EventMoney eventMoney, Clans clans, GameData data, Calendar calendar, Chance chance)
{
    private readonly Dictionary<string, SeasonBoxes> seasons = data.Catalogue.Items
        .Where(static item => item.Class == "SeasonBox")
        .Select(static box => box.Custom.Text("season"))
        .Distinct()
        .ToDictionary(static season => season, season => data.Title<SeasonBoxes>(season));

    private readonly SignPrizes signs = data.Title<SignPrizes>("zodiac_tag_reward_setting", isSnake: true);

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
                Give(playerId, "fragEpic", quantity * data.FragmentsForSpares[nameof(Rarity.Epic)], haul);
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
        var outfit = Give(playerId, BoxOfSign(id)!.LsSkinId.Select(static skin => KeyValuePair.Create(skin, 1)));
        GiveSignPrizes(playerId, id.Split('_')[2].TrimEnd('2', '3'));
        return outfit;
    }

    private GiftBox? BoxOfSign(string id) => data.GiftBoxes.FirstOrDefault(box => box.Uid == id.Replace("iap_", "giftbox_", StringComparison.Ordinal));

    /// <summary>
    /// Gives the tag and the charm of a star sign to a player who owns the wanted designs of it, once. They lie in the bag; the
    /// answer tells only what was in the box.
    /// </summary>
    private void GiveSignPrizes(string playerId, string sign)
    {
        var purse = store.Of<Purse>(playerId);
        var wanted = signs.OwnedPackCondition;
        foreach (var (prizes, numbers) in new[] { (signs.DictTagReward, wanted.LsRequiredVariantForTag), (signs.DictCharmReward, wanted.LsRequiredVariantForCharm) })
        {
            if (!numbers.Select(number => sign + (number == "1" ? "" : number)).All(design => Owns(design, "_female") || Owns(design, "_male")))
                continue;
            foreach (var prize in prizes.GetValueOrDefault(sign, []).Where(prize => purse.Count(prize) == 0))
                purse.Add(prize, 1, calendar.Now);
        }

        bool Owns(string design, string gender) =>
            data.GiftBoxes.FirstOrDefault(box => box.Uid == "giftbox_zodiac_" + design + gender) is { } box && purse.Count(box.LsSkinId[0]) > 0;
    }

    /// <summary>What so many turns of a season's box give, by the chances that it tells.</summary>
    internal IEnumerable<BoxPrize> Draw(CatalogueItem box, int times)
    {
        // a box that is opened late holds none of the money that is gone by then
        var prizes = seasons[box.Custom.Text("season")].BoxRate.Where(prize => !EventMoney.Codes.Contains(prize.Reward) || eventMoney.IsOn(prize.Reward)).ToList();
        return Enumerable.Range(0, times).Select(_ => chance.Pick(prizes, static prize => prize.Rate));
    }

    /// <summary>Draws from the season's own list. A part that is owned already turns into gold.</summary>
    private void OpenSeasonBox(string playerId, CatalogueItem box, int quantity, Haul haul)
    {
        var season = seasons[box.Custom.Text("season")];
        var contents = new Haul();
        foreach (var prize in Draw(box, quantity * box.Custom.Number("turns")))
        {
            var skin = data.Catalogue.Find(prize.Reward) is { IsSkin: true } found ? found : null;
            if (skin is not null && store.Of<Purse>(playerId).Count(skin.Id) > 0)
                Give(playerId, "GL", season.OwnPartTurnsIntoGold[skin.Rarity.ToString()], contents);
            else
                Give(playerId, prize.Reward, prize.Quantity, contents);
        }

        haul.Add(box.Id, quantity, contents);
    }

    /// <summary>The last outfit of a season brings its badge, wherever it comes from.</summary>
    private void HonourCollector(Purse purse)
    {
        foreach (var season in seasons.Values.Where(season =>
            season.BadgeForAll.Length > 0
            && purse.Count(season.BadgeForAll) == 0
            && season.SkinRate.All(skin => purse.Count(skin.SkinId) > 0)))
            purse.Add(season.BadgeForAll, 1, calendar.Now);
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
