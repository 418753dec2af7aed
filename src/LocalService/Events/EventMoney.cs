using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Money that belongs to one run of an event, such as snowballs and sweets. When the event ends, it is gone.</summary>
internal sealed class EventMoney(Store store, EventCalendar events, Calendar calendar) : IEventPayer, ICounted
{
    /// <summary>The codes of such money.</summary>
    public static readonly string[] Codes = ["FB", "candy", "pearl"];

    /// <summary>Whether an event with this money runs.</summary>
    public bool IsOn(string code) => events.Paying(code) is not null;

    public int Balance(string playerId, string code) => Of(playerId, code)?.Coins ?? 0;

    public void Earn(string playerId, string code, int amount)
    {
        if (Of(playerId, code) is { } purse)
            purse.Coins += amount;
    }

    /// <summary>Takes some, unless there isn't enough.</summary>
    public bool Spend(string playerId, string code, int amount)
    {
        if (amount < 0 || Of(playerId, code) is not { } purse || purse.Coins < amount)
            return false;
        purse.Coins -= amount;
        return true;
    }

    /// <summary>How much a player may earn in matches a day, and has earned today; null for an event that pays none.</summary>
    public JsonObject? Today(string playerId, RunningEvent running) => running.Data["rules"] is not { } rules || Of(playerId, running.Data.Text("currency")) is not { } purse
        ? null
        : new JsonObject { ["max"] = rules["most_a_day"]!.DeepClone(), ["received"] = purse.EarnedDay == calendar.Today ? purse.Earned : 0 };

    public IEnumerable<KeyValuePair<string, int>> Pay(Player player, MatchOutcome outcome)
    {
        foreach (var code in Codes)
        {
            if (events.Paying(code) is not { } running || running.Data["rules"] is not JsonObject rules)
                continue;
            var amount = Of(player.Id, code)!.Earn(
                calendar.Today,
                rules["for_a_match"]![outcome.Won ? "Winner" : outcome.Drawn ? "Draw" : "Loser"]!.GetValue<int>(),
                rules.Number("most_a_day"));
            if (running.IsSeason)
            {
                // the boards of a season tell who has gathered most
                store.Of<EventScore>(running.ScoreOf(player.Id)).Add(running, calendar.Today, amount);
            }

            yield return KeyValuePair.Create(code, amount);
        }
    }

    public IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId) =>
        from code in Codes
        let purse = events.Paying(code) is { } running ? store.Look<EventPurse>(IdFor(running, playerId)) : null
        where purse is not null
        select (code, purse.Coins, purse.PaidCoins);

    private static string IdFor(RunningEvent running, string playerId) => running.RecordOf(playerId) + "/money";

    private EventPurse? Of(string playerId, string code)
    {
        if (!Codes.Contains(code) || events.Paying(code) is not { } running)
            return null;
        var purse = store.Of<EventPurse>(IdFor(running, playerId));
        if (purse.LastDay == 0)
        {
            purse.LastDay = calendar.Today;
            purse.Coins += (running.Data["rules"] as JsonObject)?.Number("at_start") ?? 0;
        }

        return purse;
    }
}
