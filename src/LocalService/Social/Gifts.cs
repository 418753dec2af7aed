/*
 * Keeps the shelves of attractive gifts and answers the calls that send gifts and boxes or read a
 * shelf. Both sending calls check receiver and item, take the payment, and only then deliver and
 * tell friends, boards, watchers and deeds. A box travels as a letter through the post, while an
 * attractive gift is put straight onto the GiftShelf stored under the receiver's or the couple's
 * id. A player's shelf is read through ShelfOf, which composes a villager's anew at each call; a
 * couple's comes straight from the store.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>The attractive gifts that a player or a couple has received.</summary>
internal sealed class GiftShelf : Entity
{
    /// <summary>So many are told one by one.</summary>
    public const int LatestShown = 10;

    /// <summary>
    /// Worth, not number: three gifts at 20 each add 60 here but 3 to Received.
    /// </summary>
    public int Points { get; set; }

    public int Received { get; set; }

    /// <summary>Numbers by gift, and for each gift by giver.</summary>
    public Dictionary<string, Dictionary<string, int>> Gifts { get; set; } = [];

    /// <summary>
    /// Newest first, and cut to LatestShown at the end of each Put.
    /// </summary>
    public List<GiftNote> Latest { get; set; } = [];

    /// <summary>
    /// The points are the worth of the whole note, not of one piece. With 0 the gifts are counted
    /// without adding worth, which ShelfOf uses to merge kept gifts whose points it adds
    /// separately.
    /// </summary>
    public void Put(GiftNote note, int points)
    {
        Points += points;
        Received += note.Quantity;
        if (!Gifts.TryGetValue(note.Gift, out var givers))
            Gifts[note.Gift] = givers = [];
        // An empty giver is a key like the others, so secret gifts of one kind add up together: 2
        // and then 3 make 5 under "".
        givers[note.Giver] = givers.GetValueOrDefault(note.Giver) + note.Quantity;
        Latest.Insert(0, note);
        // With 11 notes this removes one from index 10; with 4 it removes none from index 4. The
        // minimum keeps the index inside a short list, where RemoveRange would otherwise throw.
        Latest.RemoveRange(Math.Min(LatestShown, Latest.Count), Math.Max(0, Latest.Count - LatestShown));
    }
}

/// <summary>One gift; without a giver it came from somebody who doesn't want to be known.</summary>
internal sealed record GiftNote(string Giver, string Gift, int Quantity, DateTimeOffset Sent);

/// <summary>Gifts from player to player: boxes by post, and the attractive gifts that everybody can see.</summary>
internal sealed partial class Gifts(
    Store store,
    EventMoney eventMoney,
    Players players,
    GameData data,
    Friends friends,
    Couples couples,
    Boards boards,
    Post post,
    Notices notices,
    Deeds deeds,
    Calendar calendar,
    Chance chance,
    FreshGifts fresh,
    MatchService matches,
    Villagers villagers,
    IEnumerable<IGiftWatcher> watchers) : ICalls, IFactSource
{
    private static readonly string[] GiftKeys = ["target_player_id", "gift_id", "quantity", "is_anonymous", "target_type", "match_id", "is_player_alive", "is_target_player_alive"];

    public void Register(CallTable table)
    {
        table.Post("v1/api/pf/inventory/send-gift", ["ItemID", "Message", "PlayFabId", "SenderName", "Type"], SendBox);
        table.Post("v1/api/pf/player/get_attractive_gift", ["player_id"], OfPlayer);
        table.Post("v1/api/pf/player/send_attractive_gift", GiftKeys, Give);
        table.Get("v1/api/pf/couple/get-couple-gift-collection", ["couple_id"], call => couples.Find(call.Text("couple_id")) is { } couple
            ? Describe(store.Of<GiftShelf>(couple.Id), couple.Id, "couple_id") : Reply.Refuse("404"));
    }

    /// <summary>
    /// Goes through ShelfOf rather than the store, so that a villager's numbers here agree with the
    /// shelf that OfPlayer shows.
    /// </summary>
    public void Tell(Facts facts)
    {
        var shelf = ShelfOf(facts.Player);
        facts.Record("attractive_gift_data", new JsonObject { ["gift_point"] = shelf.Points, ["nb_gift_received"] = shelf.Received });
    }

    /// <summary>
    /// The order of the cases matters: an unknown player is refused, and one who hides gets empty
    /// lists in the usual shape before his shelf is even looked up.
    /// </summary>
    private Reply OfPlayer(Call call) => players.Get(call.Text("player_id")) switch
    {
        null => Reply.Refuse("404"),
        { } player when player.HidesFrom(call.PlayerId, matches) => new JsonObject { ["user_id"] = player.Id, ["ls_gift"] = new JsonArray(), ["latest_gift_receive"] = new JsonArray() },
        { } player => Describe(ShelfOf(player), player.Id, "user_id"),
    };

    /// <summary>A box is bought for the friend; a star-sign box comes out of the own bag.</summary>
    private Reply SendBox(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        var purse = store.Of<Purse>(me.Id);
        // Everything that can be refused without touching the purse comes before the payment, so
        // these refusals cost nothing.
        if (players.Get(call.Text("PlayFabId")) is not { } receiver
            || receiver.Id == me.Id
            || !post.MaySend(me.Id, receiver.Id)
            || data.Catalogue.Find(call.Text("ItemID")) is not { Class: "Box" or "GiftBox" or "SeasonBox" } box)
            return Reply.Refuse("SEND_GIFT_FAILED");
        // else every new account could send its starting gems to one player
        if (players.LevelOf(me) < data.Economy.Gifts.BoxesFromLevel)
            return Reply.Refuse("LEVER_MINIMUM_SEND_GIFT");
        // Choosing the case already takes the payment; the text beside it counts only if that
        // failed. For a season box, Any stops at the first event currency that pays, so no second
        // one is charged. The last case is left with class "Box", which must have a gem price, or
        // Value throws before anything is taken.
        var (isPaid, refusal) = box.Class switch
        {
            "GiftBox" => (purse.Take(box.Id, 1), "BAG_TOO_FEW"),
            "SeasonBox" => (
                EventMoney.Codes.Any(code => box.Price(code) is { } price && eventMoney.Spend(me.Id, code, price)),
                box.Price("pearl") is null ? "NOT_ENOUGH_CANDY" : "NOT_ENOUGH_PEARL"),
            _ => (purse.Spend("GM", box.Price("GM")!.Value), "NOT_ENOUGH_GEM"),
        };
        if (!isPaid)
            return Reply.Refuse(refusal);
        // The two ids are compared before the class, so only boxes with other names fall through
        // to SeasonBox or GiftBox.
        var kind = box.Id switch { "SmallBox" => LetterKind.SmallBox, "BigBox" => LetterKind.BigBox, _ when box.Class == "SeasonBox" => LetterKind.SeasonBox, _ => LetterKind.GiftBox };
        var message = call.Text("Message");
        post.Send(
            receiver.Id,
            kind,
            "GIFT_BOX",
            message[..Math.Min(message.Length, 200)],
            [new JsonObject { ["rewardType"] = (int)kind, ["itemID"] = box.Id, ["quantity"] = 1 }],
            [new Reward(box.Id, 1)],
            me);
        fresh.Note(me.Id, new FreshGift(receiver.Id, box.Id, 1));
        notices.Send(receiver.Id, "player_recevied_gift", new JsonObject { ["From"] = me.DisplayName });
        // A box without a gem price is worth its event money divided by the season's rate, rounded
        // down: 250 at a rate of 20 gives 12.
        friends.BringCloser(me.Id, receiver.Id, WorthOf(box));
        // Only class "Box" was paid in gems just now; a box from the bag or one bought with event
        // money brings friends closer but doesn't count as "Rich".
        if (box.Class == "Box")
            boards.Gather(me, "Rich", WorthOf(box));
        foreach (var watcher in watchers)
            watcher.Given(me.Id, receiver.Id);
        deeds.Note(me, "SendGift");
        deeds.Note(receiver, "ReceivedGift");
        return Reply.Done;
    }

    /// <summary>What a box costs in gems, whatever it is paid in.</summary>
    private int WorthOf(CatalogueItem box) => box.Price("GM")
        ?? EventMoney.Codes.Sum(code => box.Price(code) ?? 0) / data.Title(box.Custom.Text("season"))["GeneralSetting"]!["GemToCandy"]!.GetValue<int>();

    private Reply Give(Call call)
    {
        var me = players.Get(call.PlayerId)!;
        var quantity = call.Number("quantity");
        var forCouple = call.Text("target_type") == "couple";
        var couple = forCouple ? couples.Find(call.Text("target_player_id")) : null;

        // whoever gives something to their own couple doesn't climb the boards by it
        var receivers = couple is not null ? new[] { couple.Adam, couple.Eva }.Where(id => id != me.Id).Select(players.Get).OfType<Player>().ToList()
            : !forCouple && players.Get(call.Text("target_player_id")) is { } one ? [one] : [];
        // The quantity must be known to be from 1 to 999 before the price is multiplied by it, or
        // zero and negative numbers would reach the purse. The sender can appear among the
        // receivers only when he named himself as a player, since a couple's list leaves him out.
        if (receivers.Count == 0
            || receivers.Any(player => player.Id == me.Id)
            || data.Catalogue.Find(call.Text("gift_id")) is not { Class: "AttractiveGift" } gift
            || quantity is < 1 or > 999)
            return Reply.Refuse(receivers.Any(player => player.Id == me.Id) ? "ATTRACTIVE_SEND_GIFT_CANNOT_SEND_TO_SELF" : "SEND_GIFT_FAILED");
        var purse = store.Of<Purse>(me.Id);
        // The price of all pieces together; shelf, boards, closeness and cashback below work with
        // this total.
        var price = gift.Custom.Number("price") * quantity;
        var eventId = gift.Custom.Text("event_id");
        var isFromEvent = eventId.Length > 0;
        // An event gift is paid in pieces of its own item, one for each gift. Its price isn't
        // charged then, but still counts as points.
        if (isFromEvent ? !purse.Take("gift_event_" + eventId, quantity) : !purse.Spend("GM", price))
            return Reply.Refuse("NOT_ENOUGH_GEM");
        var isSecret = call.Flag("is_anonymous");
        // A secret giver is stored as an empty id, so the shelf itself doesn't hold who it was. A
        // couple's gift becomes one note on the couple's shelf and none on the partners' own.
        store.Of<GiftShelf>(couple?.Id ?? receivers[0].Id).Put(new GiftNote(isSecret ? "" : me.Id, gift.Id, quantity, calendar.Now), price);
        if (couple is not null)
            couples.Gather(couple, Couples.Blessing, price);
        // The price isn't divided: when an outsider gives a couple something for 100, both
        // partners gain 100.
        foreach (var receiver in receivers)
        {
            boards.Gather(receiver, "Attractive", price);
            friends.BringCloser(me.Id, receiver.Id, price);
            notices.Leave(receiver.Id, "player_recevied_attractive_gift", Describe(isSecret ? null : me, gift.Id, quantity, price));
            // Watchers are told the giver's id, so a secret gift must pass them by.
            foreach (var watcher in isSecret ? [] : watchers)
                watcher.Given(me.Id, receiver.Id);
        }

        fresh.Note(me.Id, new FreshGift(receivers[0].Id, gift.Id, quantity));
        boards.Gather(me, "Rich", price);
        deeds.Note(me, "SendGift", quantity);
        // The rules roll one after another from the highest share down, and the first hit wins.
        // With shares of 0.5 and 0.1, the second rolls only after the first has missed; if none
        // hits, nothing comes back.
        var share = isFromEvent ? 0 : data.Economy.Gifts.Cashback.OrderByDescending(rule => rule.Share).FirstOrDefault(rule => chance.Happens(rule.Chance))?.Share ?? 0;
        // Halves go up: 5 gems at a share of 0.5 give 3, where the default rounding to even would
        // give 2.
        var back = (int)Math.Round(price * share, MidpointRounding.AwayFromZero);
        purse.Earn("GM", back);
        return new JsonObject { ["random_gem_cashback"] = back, ["total_multiplier"] = share };
    }

    /// <summary>The news of an attractive gift; nobody learns who a secret giver is.</summary>
    public static JsonObject Describe(Player? giver, string giftId, int quantity, int price) => new()
    {
        ["From"] = giver?.DisplayName ?? "anonymous",
        ["Image"] = giver?.Avatar ?? "",
        ["SenderId"] = giver?.Id ?? "",
        ["IntimatePoint"] = price.ToString(CultureInfo.InvariantCulture),
        ["AdditionalData"] = new JsonObject { ["gift_id"] = giftId, ["quantity"] = quantity }.ToJsonString(),
    };

    /// <summary>
    /// A gift's quantity sums over all givers, but its history names only the ten who gave most, so
    /// the history may add up to less.
    /// </summary>
    private JsonObject Describe(GiftShelf shelf, string ownerId, string idKey) => new()
    {
        [idKey] = ownerId,
        ["ls_gift"] = new JsonArray([.. shelf.Gifts.Select(gift => new JsonObject
        {
            ["gift_id"] = gift.Key,
            ["quantity"] = gift.Value.Values.Sum(),
            ["gifter_history"] = new JsonArray(
            [
                .. gift.Value.OrderByDescending(giver => giver.Value)
                    .Take(GiftShelf.LatestShown)
                    .Select(giver => Person(giver.Key, new JsonObject { ["nb_gift_sent"] = giver.Value })),
            ]),
        })]),
        ["latest_gift_receive"] = new JsonArray(
        [
            .. shelf.Latest.Select(note => Person(note.Giver, new JsonObject
            {
                ["gift_id"] = note.Gift,
                ["quantity"] = note.Quantity,
                ["dt_sent"] = Calendar.Iso(note.Sent),
            })),
        ]),
    };

    /// <summary>
    /// Fills in the entry it was handed and returns the same object. A giver who can't be found any
    /// more looks just like a secret one.
    /// </summary>
    private JsonObject Person(string playerId, JsonObject entry)
    {
        var player = playerId.Length == 0 ? null : players.Get(playerId);
        entry["user_id"] = player?.Id ?? "";
        entry["display_name"] = player?.DisplayName ?? "anonymous";
        entry["current_avatar"] = player?.Avatar ?? "";
        return entry;
    }
}

/// <summary>A part of the service in which somebody may say something to a gift.</summary>
internal interface IGiftWatcher
{
    /// <summary>
    /// Runs inside the sender's call, after payment and delivery, once for each receiver. An
    /// exception here would cut off what follows, such as the deeds and a gift's cashback.
    /// </summary>
    void Given(string giver, string receiver);
}
