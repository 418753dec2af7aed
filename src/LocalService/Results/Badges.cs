/*
 * Keeps each player's counts of deeds and turns them into items. Deeds arrive through Note,
 * finished matches through Played; both update the counts first and then call Check, which
 * compares them with the badge rules and puts what is newly earned into the purse.
 */
namespace Duskhollow.LocalService;

/// <summary>Gives the badges, tags and charms that are earned by doing something often enough.</summary>
internal sealed class Badges(Store store, GameData data, Couples couples, Calendar calendar) : IDeedWatcher, IMatchWatcher
{
    public void Note(Player player, string deed, int times, string detail)
    {
        if (player.IsVillager)
            return;
        player.Deeds[deed] = player.Deeds.GetValueOrDefault(deed) + times;
        if (deed == "LoginDaily")
        {
            // These two are set, not added up, so CoupleDays falls back to 0 when there is no
            // couple.
            player.Deeds["LoginDays"] = player.ActiveDays;
            player.Deeds["CoupleDays"] = couples.Find(player.CoupleId) is { } couple ? couples.Days(couple) : 0;
        }

        Check(player);
    }

    public void Played(Player player, MatchOutcome outcome)
    {
        var deeds = player.Deeds;
        // A draw ends the streak as a defeat does. Matches that were left don't come here;
        // MatchPayments clears their streak.
        deeds["WinStreak"] = outcome.Won ? deeds.GetValueOrDefault("WinStreak") + 1 : 0;
        if (outcome.Won)
        {
            Count("WinAs" + (GangCode)outcome.Gang);
            Count(outcome.Mode == "RankMatch" ? "WinRanked" : "WinUnranked");
        }

        // The end of the match decides, in the machine's local time: from 22:00 until 5:59.
        if (outcome.Ended.ToLocalTime().Hour is >= 22 or < 6)
            Count("PlayAtNight");
        Check(player);

        void Count(string deed) => deeds[deed] = deeds.GetValueOrDefault(deed) + 1;
    }

    private void Check(Player player)
    {
        var purse = store.Of<Purse>(player.Id);
        player.Deeds["EarnGold"] = purse.EarnedGold;
        player.Deeds["OwnSkin"] = purse.Items.Keys.Count(id => data.Catalogue.Find(id) is { IsSkin: true });
        // An owned badge is skipped, so checking after every deed grants it once. The filter runs
        // lazily, between the additions.
        foreach (var badge in data.Economy.Badges.Where(badge => player.Deeds.GetValueOrDefault(badge.Deed) >= badge.Quantity && purse.Count(badge.ItemId) == 0))
            purse.Add(badge.ItemId, 1, calendar.Now);
    }
}
