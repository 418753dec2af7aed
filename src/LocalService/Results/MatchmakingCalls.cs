using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The way into a match and back into a running one.</summary>
internal sealed class MatchmakingCalls(Store store, Players players, Ranks ranks, GameData data, Calendar calendar, MatchService matches, PartyRooms rooms) : ICalls
{
    private const string Search = "v1/api/mmk";

    private static readonly string[] TicketKeys = ["mode", "level", "trophy", "vip", "localization", "mode_level_senior", "is_enable_feature_unlock_voice_question", "friends"];

    /// <summary>What can be searched for; "None" stands for all that has no queue of its own.</summary>
    private static readonly string[] Queues = ["QuickMatch", "TextMatch", "RankMatch", "None"];

    public void Register(CallTable table)
    {
        table.Get(Search, [], call => new JsonObject { ["match"] = matches.Running(call.PlayerId) ?? [] }, CallKind.Free);
        table.Post(Search, TicketKeys, call => FindMatch(call, call.Text("mode"), isHero: false), CallKind.Free);
        table.Post(Search + "/create_ticket_hero", TicketKeys, call => FindMatch(call, call.Text("mode"), isHero: true), CallKind.Free);
        table.Delete(Search, ["match_id"], Leave, CallKind.Free);
        table.Get("v1/api/match_history/get_match_list_stage_record", ["match_id"], call => matches.History(call.Text("match_id")) ?? [], CallKind.Free);
        table.Post("v1/api/pardon", ["matchType", "gem"], BuyPardon);
    }

    private Reply FindMatch(Call call, string mode, bool isHero)
    {
        // a hero names all queues in which he would help out
        var queues = isHero ? mode.Split('-') : [mode];
        if (queues.Length > Queues.Length || queues.Except(Queues).Any())
            return Reply.Refuse("400");

        // between two seasons a hero still helps out elsewhere
        if (queues.Except(["RankMatch"]).ToArray() is { Length: > 0 } others && !store.Run(() => ranks.IsOpen))
            (queues, mode) = (others, string.Join('-', others));
        var refusal = store.Run(() => queues.Select(queue => WhyNot(players.Get(call.PlayerId)!, queue)).FirstOrDefault(why => why is not null));
        if (refusal is not null)
            return refusal;
        // a party plays together or not at all; the host hears whom it would leave behind
        var team = rooms.TeamOf(call.PlayerId, call.Texts("friends"));
        var kept = store.Run(() => team.Select(players.Get).FirstOrDefault(friend => WhyNot(friend!, mode) is not null)?.DisplayName);
        return kept is not null ? Reply.Refuse("ROOM_MEMBER_CANNOT_PLAY", new JsonObject { ["player_name"] = kept })
            : matches.Search(call.PlayerId, mode, isHero, team, IsExpert(call), rooms.CompanyOf(call.PlayerId)) is { } ticket ? ticket
            : Reply.Refuse("NOT_ENOUGH_GOLD");
    }

    private bool IsExpert(Call call) => call.Flag("mode_level_senior") && store.Run(() => players.LevelOf(players.Get(call.PlayerId)!)) >= Lobbies.ExpertLevel;

    private Reply? WhyNot(Player player, string queue)
    {
        if (player.MatchBans.GetValueOrDefault(queue) is var end && end > calendar.Now)
            return Reply.Refuse("BANNED_PLAY_GAME", new JsonObject { ["mode"] = queue, ["banned"] = (int)Math.Ceiling((end - calendar.Now).TotalSeconds) });
        if (queue != "RankMatch")
            return null;
        return !ranks.IsOpenTo(player) ? Reply.Refuse("NOT_ENOUGH_LEVEL")
            : !ranks.IsOpen ? Reply.Refuse("finished")
            : store.Of<Purse>(player.Id).Balance("GL") < data.Settings.GoldCostForRankMatch ? Reply.Refuse("NOT_ENOUGH_GOLD")
            : null;
    }

    private Reply Leave(Call call)
    {
        matches.Leave(call.PlayerId, call.Text("match_id") is { Length: > 0 } id ? id : null);
        return Reply.Done;
    }

    /// <summary>Buys minutes off a ban. The settings say what a minute costs.</summary>
    private Reply BuyPardon(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var (mode, gems) = (call.Text("matchType"), call.Number("gem"));
        var price = data.Setting("GeneralSetting")["ReportPurifyTicket"]!["price"]!.GetValue<int>();
        var end = player.MatchBans.GetValueOrDefault(mode);

        // one that has ended while the player looked at it costs nothing
        if (end > calendar.Now)
        {
            if (gems < price || !store.Of<Purse>(player.Id).Spend("GM", gems))
                return Reply.Refuse("NOT_ENOUGH_GEM");
            player.MatchBans[mode] = end = end.AddMinutes(-gems / price);
        }

        return new JsonObject { ["dict_time_remain"] = new JsonObject { [mode] = (int)Math.Max(0, (end - calendar.Now).TotalSeconds) } };
    }
}
