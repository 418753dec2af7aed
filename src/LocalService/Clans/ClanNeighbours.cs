namespace Duskhollow.LocalService;

/// <summary>What villagers do about clans: some want to join those of players, and theirs answer whoever applies.</summary>
internal sealed class ClanNeighbours(Store store, Players players, Clans clans, Villagers villagers, Chance chance, ServiceOptions options) : IMatchWatcher
{
    /// <summary>How often a match together makes a villager ask, and how many may wait at a time.</summary>
    private const double ChanceToAsk = 0.25;
    private const int MostWaiting = 2;

    /// <summary>After so many refusals in a row, no villager asks any more.</summary>
    private const int MostRefusals = 5;

    /// <summary>After a match, one of the villagers in it may like to be in the player's clan.</summary>
    public void Played(Player player, MatchOutcome outcome)
    {
        if (player.IsVillager || outcome.Left || clans.Of(player) is not { } clan || clans.IsOfVillagers(clan)
            || clan.Members.Count >= clans.Places(clan) || clan.Applications.Count >= MostWaiting || clan.Declined.Count >= MostRefusals)
            return;
        // nobody stays alone for long, unless the clan wants more trophies than they have
        var willing = outcome.Others
            .Where(id =>
                villagers.Knows(id)
                && players.Get(id)!.Trophy >= clan.TrophyRequired
                && !clan.Members.ContainsKey(id)
                && !clan.Applications.Contains(id)
                && !clan.Declined.Contains(id)
                && IsFree(id))
            .ToList();
        if (willing.Count == 0 || (clan.Members.Count > 1 && !chance.Happens(ChanceToAsk)))
            return;
        var id = chance.Pick(willing);
        if (clan.IsOpen)
            clans.Enter(clan, players.Get(id)!);
        else
            clan.Applications.Add(id);
        clans.Announce(clan);
    }

    /// <summary>The villagers of a clan think about somebody who wants to join, and let him in.</summary>
    public void Answer(string clanId, string playerId) => store.Afterwards(() => options.Follow(AnswerSoon(clanId, playerId)));

    private async Task AnswerSoon(string clanId, string playerId)
    {
        await options.Pause(6, 20);
        if (store.IsClosed)
            return;
        store.Run(() =>
        {
            if (clans.Find(clanId) is { } clan
                && clan.Applications.Contains(playerId)
                && clan.Members.Count < clans.Places(clan)
                && players.Get(playerId) is { ClanId: "" } player)
            {
                clans.Enter(clan, player);
                clans.Announce(clan);
            }
        });
    }

    // those who lead a clan of their own stay there
    private bool IsFree(string id) => clans.Of(players.Get(id)!) is not { } clan || clan.Members[id].Role == Clans.Member;
}
