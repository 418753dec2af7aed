/*
 * Answers what the client asks about a player's past matches and ranked seasons, and hands the
 * claim for doubled pay to MatchPayments. Register binds the routes, while Tell puts the same rank
 * block, built by Describe, among the facts about a player. Season figures come through Ranks.Of,
 * which first closes a record from an older season, so even these reads can change the record and
 * post a reward. The match lists come from the player's MatchLog instead.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What comes after matches: their history, the ranked season, and the video that doubles the pay.</summary>
internal sealed class ResultCalls(Store store, Players players, Ranks ranks, MatchPayments payments) : ICalls, IFactSource
{
    private const string Rank = "v1/api/rank/active-season";

    private const string Ranked = "RankMatch";

    /// <summary>So many ranked matches come before the rank shows.</summary>
    private const int MatchesBeforeRank = 5;

    public void Register(CallTable table)
    {
        table.Get(Rank, ["language_server"], GetRank);
        table.Get(Rank + "/player-rank-season-history", ["language_server", "page_index", "page_size"], GetSeasons);
        table.Get(Rank + "/player-rank-point-history", ["language_server"], GetChanges);
        table.Get("v1/api/match_history/get_list_match_history", ["match_mode"], GetMatches);
        table.Post("v1/api/pf/title/ad-reward-match", ["RewardType"], call => payments.Double(players.Get(call.PlayerId)!, call.Text("RewardType")) ? Reply.Done : Reply.Refuse("CLAIM_FAILED"));
    }

    public void Tell(Facts facts)
    {
        var record = ranks.Of(facts.Player);
        // Appending the running season means there is at least one entry, so MaxBy finds something
        // for a newcomer, too. On equal points the first entry wins: a past season goes before the
        // running one, and a later past season before an earlier one.
        var best = record.Past.Append(new PastSeason(record.Season, record.Points, record.Matches, record.Wins)).MaxBy(season => season.Points)!;
        var rank = Describe(record);
        rank["best_season_data"] = new JsonObject { ["rank_point"] = best.Points, ["rank_name"] = ranks.NameOf(best.Points), ["season_index"] = best.Season };
        facts.More["PlayerRank"] = rank;
        facts.More["PlayerRankBattleInfo"] = new JsonObject { ["minimum_rank_battle_before_show_rank"] = MatchesBeforeRank, ["total_match"] = record.Matches };
    }

    /// <summary>
    /// Past has the newest season first and holds only seasons with at least one match, so its
    /// first entry decides did_join_last_season. In season 5 an entry for season 4 gives true; if
    /// the newest is season 3, it gives false.
    /// </summary>
    private JsonObject Describe(RankRecord record) => new()
    {
        ["rank_name"] = ranks.NameOf(record.Points),
        ["rank_point"] = record.Points,
        ["last_rank_point"] = record.LastPoints,
        ["season_index"] = record.Season,
        ["total_match"] = record.Matches,
        ["win_match"] = record.Wins,
        ["did_join_last_season"] = record.Past.Count > 0 && record.Past[0].Season == record.Season - 1,
    };

    private Reply GetRank(Call call)
    {
        var record = ranks.Of(players.Get(call.PlayerId)!);
        return new JsonObject
        {
            ["player_rank"] = Describe(record),
            ["season_data"] = ranks.Current.ToJson(ranks.IsOpen),
            ["minimum_rank_battle_before_show_rank"] = MatchesBeforeRank,
            ["total_match"] = record.Matches,
        };
    }

    private Reply GetSeasons(Call call)
    {
        // A page size of 0 becomes 1, and 500 becomes 50.
        var (index, size) = (call.Number("page_index"), Math.Clamp(call.Number("page_size"), 1, 50));
        return new JsonObject
        {
            ["season_history"] = new JsonArray([.. ranks.Of(players.Get(call.PlayerId)!).Past.Page(index, size).Select(past =>
            {
                var season = ranks.Season(past.Season).ToJson(isOpen: false);
                // The record keeps only points, so the name is worked out anew from the tiers in
                // the present rules.
                season["rank_name"] = ranks.NameOf(past.Points);
                season["rank_point"] = past.Points;
                season["total_match"] = past.Matches;
                season["win_match"] = past.Wins;
                return season;
            })]),
        };
    }

    private Reply GetChanges(Call call) => new JsonObject
    {
        ["rank_point_change_history"] = new JsonArray([.. Matches(call.PlayerId, Ranked).Select(match => new JsonObject
        {
            ["match_id"] = match.Id,
            ["match_result"] = match.Status,
            ["match_role"] = match.Role,
            ["rank_point_change"] = match.Pay.RankPointChange,
            ["time"] = Calendar.Iso(match.Ended),
            ["other_reason"] = match.Status == MatchEntry.HasLeft ? new JsonObject { ["afk"] = "Suicidal" } : [],
        })]),
    };

    private Reply GetMatches(Call call) => new JsonArray([.. Matches(call.PlayerId, call.Text("match_mode")).Select(match => new JsonObject
    {
        ["match_id"] = match.Id,
        ["match_mode"] = ModeOf(match),
        ["role"] = match.Role,
        ["winning_status"] = match.Status,
        ["match_date"] = Calendar.Iso(match.Ended),
        ["rank_point_change"] = match.Pay.RankPointChange,
    })]);

    /// <summary>
    /// Filters by what ModeOf returns, not by the stored mode. Asking for "QuickMatch" therefore
    /// brings every match that isn't ranked, while asking for "TextMatch" brings none.
    /// </summary>
    private IEnumerable<MatchEntry> Matches(string playerId, string mode) => store.Of<MatchLog>(playerId).Matches.Where(match => ModeOf(match) == mode);

    /// <summary>The game tells ranked matches from all others.</summary>
    private static string ModeOf(MatchEntry match) => match.Mode == Ranked ? Ranked : "QuickMatch";
}
