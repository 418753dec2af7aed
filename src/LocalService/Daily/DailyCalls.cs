/*
 * Answers the daily login call and reports the day's limits when facts or counts are asked for.
 * Visit settles what has ended, mails what was left untaken, gives the calendar's gift at most
 * once a day and then builds the answer, which each IDailyPart may extend. Tell sends the same Day
 * object outside the login. Day, Tickets and SkinOffer read the record that Today opens, so
 * whichever runs first on a new day starts its counts from zero.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The first call of the day: it brings the calendar's gift, the day's offers and what is left of the day's limits.</summary>
internal sealed class DailyCalls(
    Store store,
    Players players,
    GameData data,
    Rewards rewards,
    Deeds deeds,
    Today today,
    MatchPayments matches,
    SeasonCalls seasons,
    Boards boards,
    Post post,
    Calendar calendar,
    IEnumerable<IDailyPart> parts,
    IEnumerable<IEnding> endings) : ICalls, IFactSource, ICounted
{
    public void Register(CallTable table)
    {
        table.Post("v1/api/pf/auth/daily-login", [], Visit);
        table.Get("v1/api/denounce/ticket-data", [], call => Tickets(players.Get(call.PlayerId)!));
    }

    public void Tell(Facts facts)
    {
        // The limits go only into a player's own facts, so looking at somebody else does not open
        // that player's day.
        if (facts.IsOwn)
        {
            var day = Day(facts.Player);
            day["lsSkinOffer"] = SkinOffer(facts.Player);
            facts.Record("dailyData", day);
        }
    }

    /// <summary>
    /// Gives nothing for an unknown player or a record of another day. The check has to come before
    /// Tickets, which goes through Today.Of and would replace an old record.
    /// </summary>
    public IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId)
    {
        // a new day's record begins only when somebody asks for it
        if (store.Look<DayRecord>(playerId).Day != calendar.Today || players.Get(playerId) is not { } player)
            return [];
        var tickets = Tickets(player);
        return [("DailyTicket", tickets.Number("remainDailyTicket"), 0), ("VipTicket", tickets.Number("remainVipTicket"), 0)];
    }

    private Reply Visit(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        players.NoteVisit(player);
        boards.Settle();
        post.SendLeft(player.Id, "UNTAKEN_REWARDS", endings.SelectMany(ending => ending.TakeLeft(player)).ToList());
        // Takes the day of the previous gift, so it must run before LastGiftDay is set to today
        // below.
        post.Arrive(player.Id, player.LastGiftDay);
        var calendarDays = data.Title("meta.DailyLoginReward").AsArray();
        var isNew = player.LastGiftDay != calendar.Today;
        Haul? gift = null;
        if (isNew)
        {
            player.LastGiftDay = calendar.Today;
            // Runs from 1 to the length of the calendar and starts over: with 7 entries, 0 becomes
            // 1, 6 becomes 7 and 7 becomes 1. Only visits move it, so a missed day skips no gift.
            player.GiftDays = (player.GiftDays % calendarDays.Count) + 1;
            // GiftDays counts from 1 and the array from 0. Apart from "Day", each key of the entry
            // is an item's id and its value a whole amount.
            gift = rewards.Give(player.Id, calendarDays[player.GiftDays - 1]!.AsObject()
                .Where(part => part.Key != "Day")
                .Select(part => KeyValuePair.Create(part.Key, part.Value!.GetValue<int>())));
            deeds.Note(player, "LoginDaily");
        }

        var answer = new JsonObject
        {
            ["lsSkinOffer"] = SkinOffer(player),
            ["dictLatestPurchases"] = new JsonObject(store.Of<Purse>(player.Id).LatestPurchases.Select(pair => KeyValuePair.Create<string, JsonNode?>(pair.Key, pair.Value))),
            ["dailyLogin"] = new JsonObject { ["claimCount"] = player.GiftDays, ["isNewClaim"] = isNew, ["reward"] = gift?.ToJson() },
            ["dailyData"] = Day(player),
        };
        // The parts come last, so they find the gift already given and the answer filled, and a
        // part that sets an existing key replaces it.
        foreach (var part in parts)
            part.AddTo(answer, player);
        return answer;
    }

    private JsonArray SkinOffer(Player player) => new([.. today.Of(player.Id).SkinOffers.Select(id => (JsonNode)id)]);

    private JsonObject Day(Player player)
    {
        var day = today.Of(player.Id);
        return new JsonObject
        {
            ["serverTime"] = Calendar.Iso(calendar.Now),
            ["goldBattleToday"] = new JsonObject { ["received"] = day.GoldFromMatches, ["max"] = matches.MostGoldToday(player) },
            ["dailyReportTicket"] = Tickets(player),
            ["gemRewardAdsRemain"] = data.Economy.Adverts["HomeFreeGem"].ADay - day.Uses.GetValueOrDefault("HomeFreeGem"),
            ["creationDate"] = player.Created.ToUnixTimeMilliseconds(),
            ["seasonAttendance"] = seasons.Attendance(player.Id),
            ["isHasAttractiveCrown"] = boards.HasCrown(player),
        };
    }

    private JsonObject Tickets(Player player)
    {
        var day = today.Of(player.Id);
        return new JsonObject
        {
            ["remainDailyTicket"] = data.Economy.Daily.DailyReportTickets - day.ReportTicketsUsed,
            ["remainVipTicket"] = players.VipRule(player).ReportTicket - day.VipTicketsUsed,
        };
    }
}

/// <summary>A feature in which things end while somebody is away.</summary>
internal interface IEnding
{
    /// <summary>What a player has earned in something that is over by now, and not taken; after that it counts as taken.</summary>
    IEnumerable<Reward> TakeLeft(Player player);
}

/// <summary>A feature that adds something of its own to the first answer of the day.</summary>
internal interface IDailyPart
{
    void AddTo(JsonObject answer, Player player);
}
