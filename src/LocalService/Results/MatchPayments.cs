using System.Globalization;

namespace Duskhollow.LocalService;

/// <summary>A player's finished matches, newest first.</summary>
internal sealed class MatchLog : Entity
{
    public List<MatchEntry> Matches { get; set; } = [];

    /// <summary>Whether a video has doubled something of the last match that the player has seen end.</summary>
    public bool IsDoubled { get; set; }

    /// <summary>Whether another video has paid the lucky turn after that match.</summary>
    public bool IsTurned { get; set; }
}

internal sealed record MatchEntry(string Id, string Mode, int Role, int Status, DateTimeOffset Ended, MatchPay Pay)
{
    /// <summary>The status of a match that the player has left.</summary>
    public const int HasLeft = 4;

    public bool WentHome { get; init; }
}

/// <summary>Pays players for their matches, with the bonuses of their VIP level and the limits of the day.</summary>
internal sealed class MatchPayments(
    Store store,
    Players players,
    GameData data,
    Ranks ranks,
    Today today,
    Deeds deeds,
    Calendar calendar,
    Chance chance,
    IEnumerable<IMatchBonus> bonuses,
    IEnumerable<IMatchWatcher> watchers,
    IEnumerable<IEventPayer> events)
{
    private const int MostEntries = 50;

    public int MostGoldToday(Player player) =>
        (int)(data.Economy.Match.Gold["most_a_day"] * (1 + players.VipRule(player).IncDailyGoldLimitByPercent)) + bonuses.Sum(bonus => bonus.MoreGoldADay(player));

    /// <summary>Whether a player was paid for a match.</summary>
    public bool Knows(string playerId, string matchId) => store.Of<MatchLog>(playerId).Matches.Exists(entry => entry.Id == matchId);

    /// <summary>Books a match. Telling of the same one again pays nothing more.</summary>
    public MatchPay Pay(Player player, MatchOutcome outcome)
    {
        if (outcome.IsUnopposed)
            return new MatchPay(0, 0, 0, 0);
        var log = store.Of<MatchLog>(player.Id);
        if (log.Matches.FirstOrDefault(entry => entry.Id == outcome.MatchId) is { } known)
            return known.Pay;
        var result = ResultOf(outcome);
        var pay = new MatchPay(
            (int)(data.Economy.Match.Exp[result] * (1 + players.VipRule(player).IncGameRewardExpByPercent + bonuses.Sum(bonus => bonus.MoreExperience(player)))),
            Gold(player, outcome, result),
            Trophy(outcome),
            outcome.Mode == "RankMatch" ? ranks.Book(player, result) : 0);

        player.LevelPoints += pay.Experience;
        player.Trophy += pay.Trophy;
        store.Of<Purse>(player.Id).Earn("GL", pay.Gold);
        today.Of(player.Id).GoldFromMatches += pay.Gold;
        Note(player, outcome);
        if (!outcome.Left)
            deeds.Note(player, "ReceiveExp", pay.Experience);
        pay = pay with
        {
            Clothes = GiveClothes(player, outcome),
            EventMoney = outcome.Left ? new() : events.SelectMany(running => running.Pay(player, outcome)).Where(money => money.Value > 0).ToDictionary(),
        };

        log.Matches.Insert(0, new MatchEntry(
            outcome.MatchId,
            outcome.Mode,
            outcome.Role,
            result switch { "Winner" => 3, "Draw" => 6, "Suicidal" => MatchEntry.HasLeft, _ => 2 },
            outcome.Ended,
            pay)
        {
            WentHome = outcome.WentHome,
        });
        log.Matches.RemoveRange(Math.Min(log.Matches.Count, MostEntries), Math.Max(0, log.Matches.Count - MostEntries));
        if (!outcome.WentHome)
            (log.IsDoubled, log.IsTurned) = (false, outcome.Left);
        return pay;
    }

    /// <summary>A villager's profile counts the match. More than fame they don't ask for.</summary>
    public void Count(Player villager, MatchOutcome outcome)
    {
        villager.Trophy = Math.Max(0, villager.Trophy + Trophy(outcome));
        Record(villager, outcome);
    }

    /// <summary>Pays a match's experience or gold once more, for a video: that of the last one whose end the player has seen.</summary>
    public bool Double(Player player, string what)
    {
        var log = store.Of<MatchLog>(player.Id);
        if (log.IsDoubled || log.Matches.Find(static entry => !entry.WentHome) is not { } last || what is not ("ad_exp" or "ad_gold"))
            return false;
        // gold for a video is gold from matches, too
        var day = today.Of(player.Id);
        var gold = what == "ad_gold" ? Math.Clamp(MostGoldToday(player) - day.GoldFromMatches, 0, last.Pay.Gold) : 0;
        if (what == "ad_gold" && gold == 0)
            return false;
        log.IsDoubled = true;
        if (what == "ad_exp")
        {
            player.LevelPoints += last.Pay.Experience;
            deeds.Note(player, "ReceiveExp", last.Pay.Experience);
        }

        store.Of<Purse>(player.Id).Earn("GL", gold);
        day.GoldFromMatches += gold;
        return true;
    }

    /// <summary>The first matches fill a newcomer's wardrobe a little.</summary>
    private List<string> GiveClothes(Player player, MatchOutcome outcome)
    {
        var (record, purse) = (player.Matches, store.Of<Purse>(player.Id));
        var played = record.Winner + record.Draw + record.Loser;
        var clothes = outcome.Left ? [] : (data.Economy.Start.ClothesAfterMatches.GetValueOrDefault(played.ToString(CultureInfo.InvariantCulture)) ?? [])
            .Select(part => data.Catalogue.Items
                .Where(item =>
                    item.IsInWardrobe
                    && item.Class == part
                    && item.Rarity == Rarity.Common
                    && purse.Count(item.Id) == 0
                    && (item.Custom.Number("gender") == player.Wardrobe.Gender || item.Custom.Number("gender") == 10))
                .ToList())
            .Where(choices => choices.Count > 0)
            .Select(choices => chance.Pick(choices).Id)
            .ToList();
        foreach (var id in clothes)
            purse.Add(id, 1, calendar.Now);
        return clothes;
    }

    private static string ResultOf(MatchOutcome outcome) => outcome.Left ? "Suicidal" : outcome.Won ? "Winner" : outcome.Drawn ? "Draw" : "Loser";

    private int Trophy(MatchOutcome outcome) => data.Economy.Match.TrophyOf(outcome.Mode, ResultOf(outcome));

    private int Gold(Player player, MatchOutcome outcome, string result)
    {
        var table = data.Economy.Match.Gold;
        var gold = table[result];
        if (gold > 0)
        {
            gold += (outcome.Alive ? table["alive_at_the_end"] : 0) + (outcome is { Won: true, Alone: true } ? table["won_alone"] : 0);
            gold = Math.Min(gold, table["most"]);
            gold = (int)(gold * (1 + players.VipRule(player).IncRewardGoldByPercent + bonuses.Sum(bonus => bonus.MoreGold(player, (RoleCode)outcome.Role))));
        }

        return Math.Clamp(MostGoldToday(player) - today.Of(player.Id).GoldFromMatches, 0, gold);
    }

    private static void Record(Player player, MatchOutcome outcome)
    {
        var record = player.Matches;
        record.ByServer[player.Server] = record.ByServer.GetValueOrDefault(player.Server) + 1;
        switch (ResultOf(outcome))
        {
            case "Winner":
                var role = ((RoleCode)outcome.Role).ToString();
                record.Winner++;
                record.WinnerAs[role] = record.WinnerAs.GetValueOrDefault(role) + 1;
                break;
            case "Draw":
                record.Draw++;
                break;
            default:
                record.Loser++;
                break;
        }
    }

    private void Note(Player player, MatchOutcome outcome)
    {
        if (outcome.Left)
        {
            // whoever runs from a defeat hasn't won the match
            player.Deeds.Remove("WinStreak");
            return;
        }

        Record(player, outcome);
        var role = ((RoleCode)outcome.Role).ToString();
        deeds.Note(player, "PlayMatch");
        deeds.Note(player, "PlayRole", 1, role);
        deeds.Note(player, outcome.Mode == "RankMatch" ? "PlayRankMatch" : "PlayQuickMatch");
        if (outcome.Won)
            deeds.Note(player, "WinAny", 1, role);
        foreach (var (deed, times) in outcome.Deeds)
            deeds.Note(player, deed, times);
        foreach (var watcher in watchers)
            watcher.Played(player, outcome);
    }
}

/// <summary>A feature that raises what matches pay, such as a clan.</summary>
internal interface IMatchBonus
{
    /// <summary>A share of the gold on top, such as 0.05.</summary>
    double MoreGold(Player player, RoleCode role);

    double MoreExperience(Player player) => 0;

    int MoreGoldADay(Player player);
}

/// <summary>An event whose own money can be earned in matches.</summary>
internal interface IEventPayer
{
    /// <summary>Books what a match brings, and tells it by the code of the money.</summary>
    IEnumerable<KeyValuePair<string, int>> Pay(Player player, MatchOutcome outcome);
}

/// <summary>A feature that cares with whom somebody has played to the end.</summary>
internal interface IMatchWatcher
{
    void Played(Player player, MatchOutcome outcome);
}
