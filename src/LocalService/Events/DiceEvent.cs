/*
 * Runs a dice event in which a player pays dice to move round two separate rings and claims prizes
 * for the rounds reached. Dice, places and claims live in an EventPurse for each player and
 * edition, so a new edition starts empty and TakeLeft can still find the older ones. Of opens the
 * current purse and adds the day's dice on the way. Source and Board give the same dress of the
 * event, once as raw JSON for answers and once typed for the rules. Most calls pass IsMeant first,
 * which wants the event to be running and named correctly.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The dice event: a ring of cells for him and one for her. Later rounds cost more dice and pay more.</summary>
internal sealed class DiceEvent(
    Store store, Players players, GameData data, Rewards rewards, Deeds deeds, Calendar calendar, Chance chance)
    : ICalls, IEventPayer, IShelf, IAdvertSponsor, IEnding, ICounted
{
    /// <summary>
    /// Part of every purse's key, and also the name by which Calendar writes start_date and
    /// end_date as Unix seconds. IsOn reads them as numbers, so under a name that Calendar does not
    /// list they would be text and the check would throw.
    /// </summary>
    private const string Name = "dice-board";
    private const string Path = "v1/api/event-big/";

    /// <summary>
    /// These serve as the gender in calls, as keys in the answer and as keys of purse.Boards.
    /// </summary>
    private static readonly string[] Genders = ["male", "female"];

    private readonly JsonArray dresses = (JsonArray)data.Call(Name);
    /// <summary>
    /// Holds the same entries as dresses in the same order, so one index fits both.
    /// </summary>
    private readonly DiceBoard[] boards = data.Call<DiceBoard[]>(Name);

    private JsonObject Source => calendar.DressOf(Name, dresses);

    /// <summary>
    /// IndexOf compares nodes by reference, so Source must be an element of dresses itself; a copy
    /// would give -1.
    /// </summary>
    private DiceBoard Board => boards[dresses.IndexOf(Source)];

    public void Register(CallTable table)
    {
        table.Get(Path + "get-event-config", [], _ => IsOn ? Config : new JsonObject { ["event_name"] = "" });
        table.Post(Path + "get-event", ["event_id"], call => IsMeant(call) ? Describe(call.PlayerId) : Reply.Refuse("404"));
        table.Post(Path + "shop", ["event_id"], call => IsMeant(call) ? Shop(Of(call.PlayerId)) : Reply.Refuse("404"));
        table.Post(Path + "roll-dice", ["event_id", "gender"], Roll);
        table.Post(Path + "purchase-dice", ["event_id", "amount"], BuyDice);
        table.Post(Path + "claim-progress", ["event_id", "gender", "round"], Take);
    }

    /// <summary>
    /// An iterator: the dice are added only when the result is enumerated, and again with each
    /// further enumeration.
    /// </summary>
    public IEnumerable<KeyValuePair<string, int>> Pay(Player player, MatchOutcome outcome)
    {
        if (IsOn)
        {
            Of(player.Id).Coins += Board.Rules.DicePerMatch;
            yield return KeyValuePair.Create("dice", Board.Rules.DicePerMatch);
        }
    }

    public bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul) => HandOver(buyer.Id, product.Id, haul);

    /// <summary>
    /// Null means that the placement belongs to somebody else; false means that it is one of the
    /// event's but nothing was given.
    /// </summary>
    public bool? Pay(Player player, string placement, Haul haul) =>
        placement.StartsWith("event_big", StringComparison.Ordinal) ? HandOver(player.Id, placement, haul) : null;

    /// <summary>
    /// Reads the purse with Look and not with Of, so that counting does not add the day's dice.
    /// </summary>
    public IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId)
    {
        var purse = store.Look<EventPurse>(IdFor(playerId));
        return [($"{Name} coins", purse.Coins, purse.PaidCoins)];
    }

    /// <summary>
    /// The edition in the key separates the runs: in the second run a player has "id/dice-board/2",
    /// and "id/dice-board/1" stays for TakeLeft.
    /// </summary>
    private string IdFor(string playerId) => $"{playerId}/{Name}/{calendar.PeriodOf(Name, dresses).Edition}";

    private JsonNode Config => calendar.Fill(Name, Source["config"]!, dresses);

    private bool IsOn => calendar.IsWithin(Config);

    private bool HandOver(string playerId, string packId, Haul haul) => IsOn && rewards.GivePack(playerId, Of(playerId), Board.Shop, packId, haul);

    private bool IsMeant(Call call) => IsOn && call.Text("event_id") == Board.Event.EventId;

    /// <summary>The player's dice. Some come with the first visit, some every day.</summary>
    private EventPurse Of(string playerId)
    {
        var purse = store.Of<EventPurse>(IdFor(playerId));
        // Adds dice once a day, when the purse is first opened, and nothing for days without a
        // visit. LastDay is 0 only in a new purse, which gets DiceAtStart instead of DicePerDay.
        // The dress is stored because TakeLeft needs to know the board after the run has ended.
        if (purse.LastDay != calendar.Today)
        {
            purse.Coins += purse.LastDay == 0 ? Board.Rules.DiceAtStart : Board.Rules.DicePerDay;
            (purse.LastDay, purse.Dress) = (calendar.Today, calendar.PeriodOf(Name, dresses).Dress);
        }

        return purse;
    }

    /// <summary>
    /// Looks through all runs before the current one: edition 3 checks 1 and 2, edition 1 none. A
    /// ring without a stored place pays nothing, although PlaceOf would report round 1 for it.
    /// Taken.Add both tests and marks, so it stands last, after the round is known to be reached.
    /// ToList makes this happen once and at once; a lazy query would mark nothing until read and
    /// find nothing the second time. Dice among the prizes are dropped, since their run is over.
    /// </summary>
    public IEnumerable<Reward> TakeLeft(Player player) =>
        (from run in Enumerable.Range(1, calendar.PeriodOf(Name, dresses).Edition - 1)
         let purse = store.Find<EventPurse>($"{player.Id}/{Name}/{run}")
         where purse is not null
         from gender in Genders
         from reward in boards[purse.Dress].Event.PrizesOf(gender)
         where PlaceOf(purse, gender).Round >= reward.Round && purse.Boards.ContainsKey(gender) && purse.Taken.Add(reward.IdReward)
         from part in reward.RewardData
         where part.ItemId != "currency_event"
         select new Reward(part.ItemId, part.Quantity)).ToList();

    /// <summary>
    /// The starting place is not stored, so a ring appears in purse.Boards only after its first
    /// roll.
    /// </summary>
    private static BoardPlace PlaceOf(EventPurse purse, string gender) => purse.Boards.GetValueOrDefault(gender) ?? new BoardPlace(1, 1);

    private JsonObject Describe(string playerId)
    {
        var purse = Of(playerId);
        var answer = (JsonObject)calendar.Fill(Name, Source["event"]!, dresses);
        answer["currency_event"] = purse.Coins;
        foreach (var gender in Genders)
        {
            var (place, board) = (PlaceOf(purse, gender), answer[gender]!);
            board["position"] = place.Position;
            board["round"] = place.Round;
            board["round_price"] = Price(place.Round);
            foreach (var reward in board["skin"]!.AsArray().OfType<JsonObject>())
                reward["is_claim"] = purse.Taken.Contains(reward.Text("id_reward"));
        }

        return answer;
    }

    private JsonObject Shop(EventPurse purse)
    {
        // Cloned because each limit is overwritten with what this player has left: 5 allowed and 2
        // used gives 3, and at 0 the pack counts as purchased.
        var shop = (JsonObject)Source["shop"]!.DeepClone();
        foreach (var pack in shop["list_iap"]!.AsArray().OfType<JsonObject>())
        {
            var left = pack["custom_data"]!["limit"]!.GetValue<int>() - purse.Used.GetValueOrDefault(pack.Text("item_id"));
            pack["custom_data"]!["limit"] = left;
            pack["is_purchase"] = left <= 0;
        }

        return shop;
    }

    /// <summary>
    /// Both ends of a range are inclusive, and a round outside every range costs 0.
    /// </summary>
    private int Price(int round) => Board.Event.PricePerSpin.FirstOrDefault(price => price.MinRound <= round && round <= price.MaxRound)?.CurrencyEvent ?? 0;

    private Reply Roll(Call call)
    {
        var (purse, gender) = (Of(call.PlayerId), call.Text("gender"));
        if (!IsMeant(call) || !Genders.Contains(gender))
            return Reply.Refuse("404");
        var place = PlaceOf(purse, gender);
        if (place.Round > Board.Rules.MaxRound)
            return Reply.Refuse("REACH_MAX_ROUND_EVENT_BIG");
        if (purse.Coins < Price(place.Round))
            return Reply.Refuse("NOT_ENOUGH_MONEY");
        purse.Coins -= Price(place.Round);
        var (step, tiles) = (chance.Roll(6), Board.Rules.Tiles);
        // Counted from 0, so that division gives the rounds completed and the remainder the cell.
        // With 20 tiles, position 18 and step 5 make 22: position 3, one round further.
        var cell = place.Position - 1 + step;
        place = new BoardPlace((cell % tiles) + 1, place.Round + (cell / tiles));
        // Stored before Land pays, and Land multiplies by the new round, while the price above was
        // that of the round before the roll.
        purse.Boards[gender] = place;
        return new JsonObject
        {
            ["new_position"] = place.Position,
            ["round"] = place.Round,
            ["step"] = step,
            ["is_end"] = place.Round > Board.Rules.MaxRound,
            ["reward"] = Land(call.PlayerId, purse, place),
        };
    }

    /// <summary>A cell pays its prize times the round; a wheel cell gives as many turns.</summary>
    private JsonObject Land(string playerId, EventPurse purse, BoardPlace place)
    {
        if (Board.Event.Board.FirstOrDefault(cell => cell.Slot == place.Position)?.Reward is not { } prize)
            return [];
        var (id, quantity) = (prize.ItemId, prize.Quantity * place.Round);
        var turns = new JsonArray();
        if (id != "spin")
            rewards.Give(playerId, purse, id, quantity, new Haul());
        // Only a wheel cell enters the loop. A prize of 1 spin in round 3 gives 3 turns, each paid
        // separately; the spins themselves are never given as an item.
        for (var i = 0; id == "spin" && i < quantity; i++)
        {
            var slot = chance.Pick(Board.Event.Spin, static slot => slot.Rate);
            rewards.Give(playerId, purse, slot.Reward, slot.Quantity, new Haul());
            if (data.Catalogue.Find(slot.Reward) is { IsSkin: true })
                deeds.Note(players.Get(playerId)!, "WheelSkin");
            turns.Add(GameData.Write(slot));
        }

        // Noted once with the number of turns, whereas "WheelSkin" is noted for each skin won.
        if (turns.Count > 0)
            deeds.Note(players.Get(playerId)!, "LuckySpin", turns.Count);
        return new JsonObject { ["item_id"] = id, ["quantity"] = quantity, ["spin_reward"] = turns };
    }

    private Reply BuyDice(Call call)
    {
        var amount = call.Number("amount");
        // Spend takes the gems, so it comes last, after the event and the amount have been
        // checked; the lower bound also keeps a negative amount from making a negative price.
        if (!IsMeant(call) || amount is < 1 or > 100_000 || !store.Of<Purse>(call.PlayerId).Spend("GM", amount * Board.Event.ExchangePrice))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        return new JsonObject { ["currency_event"] = Of(call.PlayerId).Coins += amount };
    }

    private Reply Take(Call call)
    {
        var (purse, gender) = (Of(call.PlayerId), call.Text("gender"));
        // Taken.Add marks the prize, so it must stay the last condition: an earlier failure leaves
        // the prize open, and a second claim fails here because Add returns false.
        if (!IsMeant(call) || !Genders.Contains(gender)
            || Board.Event.PrizesOf(gender).FirstOrDefault(reward => reward.Round == call.Number("round")) is not { } reward
            || PlaceOf(purse, gender).Round < reward.Round || !purse.Taken.Add(reward.IdReward))
            return Reply.Refuse("CLAIM_FAILED");
        foreach (var part in reward.RewardData)
            rewards.Give(call.PlayerId, purse, part.ItemId, part.Quantity, new Haul());
        return new JsonObject { ["reward"] = GameData.Write(reward.RewardData) };
    }
}
