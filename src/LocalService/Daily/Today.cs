namespace Duskhollow.LocalService;

/// <summary>What a player has done and used up today.</summary>
internal sealed class DayRecord : Entity
{
    public int Day { get; set; }

    public int GoldFromMatches { get; set; }

    public int ReportTicketsUsed { get; set; }

    public int VipTicketsUsed { get; set; }

    public HashSet<string> ReportedBy { get; set; } = [];

    public List<string> SkinOffers { get; set; } = [];

    /// <summary>Whether the offers were drawn before a new player had chosen the figure.</summary>
    public bool AreOffersEarly { get; set; }

    /// <summary>How often he has used something with a limit for each day, by its name.</summary>
    public Dictionary<string, int> Uses { get; set; } = [];

    /// <summary>Uses something once more, unless the day's limit is reached.</summary>
    public bool Use(string name, int limit)
    {
        var used = Uses.GetValueOrDefault(name);
        Uses[name] = Math.Min(limit, used + 1);
        return used < limit;
    }
}

/// <summary>Opens each player's record of the day; a new day begins a fresh one.</summary>
internal sealed class Today(Store store, GameData data, Calendar calendar, Chance chance)
{
    public DayRecord Of(string playerId)
    {
        var record = store.Of<DayRecord>(playerId);
        if (record.Day != calendar.Today)
        {
            store.Remove<DayRecord>(playerId);
            record = store.Add(playerId, new DayRecord { Day = calendar.Today });
            DrawOffers(record, playerId);
        }
        else if (record.AreOffersEarly && store.Find<Player>(playerId) is { IsComplete: true })
        {
            DrawOffers(record, playerId);
        }

        return record;
    }

    /// <summary>Chooses skins that the player's figure can wear and doesn't own.</summary>
    private void DrawOffers(DayRecord record, string playerId)
    {
        var (purse, player) = (store.Of<Purse>(playerId), store.Find<Player>(playerId));
        var gender = player?.Wardrobe.Gender == 0 ? 0 : 1;
        record.AreOffersEarly = player is { IsComplete: false };
        record.SkinOffers.Clear();
        foreach (var (rarity, count) in data.Economy.Daily.DailySkinOffers)
        {
            var choices = data.Catalogue.Items.Where(item =>
                item.IsInWardrobe && item.Rarity.ToString() == rarity && item.Price("GL") > 0 && (item.Custom.Number("gender") is 10 || item.Custom.Number("gender") == gender) && purse.Count(item.Id) == 0);
            record.SkinOffers.AddRange(chance.Draw(choices, count).Select(item => item.Id));
        }
    }
}
