namespace Duskhollow.LocalService;

/// <summary>What a player has done and used up today.</summary>
internal sealed class DayRecord : Entity, IPassing
{
    public int Day { get; set; }

    public int GoldFromMatches { get; set; }

    public int ReportTicketsUsed { get; set; }

    public int VipTicketsUsed { get; set; }

    public HashSet<string> ReportedBy { get; set; } = [];

    /// <summary>The reason that was given last.</summary>
    public string ReportedFor { get; set; } = "";

    public List<string> SkinOffers { get; set; } = [];

    /// <summary>What he was in the clan that he has left today: in the next one his day goes on.</summary>
    public ClanMember? LeftClan { get; set; }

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
internal sealed class Today(Store store, Players players, GameData data, Calendar calendar, Chance chance)
{
    private const int ForBoth = 10;

    public DayRecord Of(string playerId)
    {
        var record = store.Of<DayRecord>(playerId);
        if (record.Day == calendar.Today)
            return record;
        store.Remove<DayRecord>(playerId);
        record = store.Add(playerId, new DayRecord { Day = calendar.Today });
        DrawSkins(playerId, record);
        return record;
    }

    /// <summary>Offers other skins: the player has just chosen a figure.</summary>
    public void DrawSkinsAgain(string playerId) => DrawSkins(playerId, Of(playerId));

    private void DrawSkins(string playerId, DayRecord record)
    {
        record.SkinOffers.Clear();
        var purse = store.Of<Purse>(playerId);
        var figure = players.Get(playerId)?.Wardrobe.Gender ?? ForBoth;
        foreach (var (rarity, count) in data.Economy.Daily.DailySkinOffers)
        {
            var choices = data.Catalogue.Items.Where(item => item.IsInWardrobe && item.Rarity.ToString() == rarity && item.Price("GL") > 0 && purse.Count(item.Id) == 0
                && (figure == ForBoth || item.Custom.Number("gender") is var gender && (gender == figure || gender == ForBoth)));
            record.SkinOffers.AddRange(chance.Draw(choices, count).Select(item => item.Id));
        }
    }
}
