/*
 * Shows timed offers made of packs in a row and hands the packs out. Free packs come through
 * claim-free-pack, paid ones through Deliver; both end in TryGive, which compares the pack's price
 * with the word "free" or with the product's id. Describe and TryGive go by the same PackRecord
 * and the same IsOpen, so the state that is shown follows the rules for taking.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Which packs of one run of an offer a player has got.</summary>
internal sealed class PackRecord : Entity, IPassing
{
    public HashSet<string> Taken { get; set; } = [];
}

/// <summary>Offers of several packs for a few days. Each pack opens the next; some are free.</summary>
internal sealed class PackOffers(Store store, GameData data, Rewards rewards, Calendar calendar) : ICalls, IShelf
{
    private const string Name = "event-offers";
    private const string Path = "v1/api/event-iap/";
    private const string Free = "free";

    private readonly JsonArray source = (JsonArray)data.Call(Name);

    public void Register(CallTable table)
    {
        table.Get(Path + "get-ongoing-events", [], call => new JsonArray([.. Running().Select(offer => Describe(offer, call.PlayerId))]));
        table.Get(Path + "get-player-event-data", ["event_id"], call => Find(call) is { } offer ? Describe(offer, call.PlayerId) : Reply.Refuse("404"));
        table.Post(Path + "claim-free-pack", ["event_id", "pack_id"], call =>
        {
            var haul = new Haul();
            return TryGive(call, Free, haul) ? haul : Reply.Refuse("CLAIM_FAILED");
        });
    }

    /// <summary>
    /// The call in extra names the event and the pack; the product only tells the price that the
    /// pack must have.
    /// </summary>
    public bool Deliver(Player buyer, CatalogueItem product, Call extra, Haul haul) => TryGive(extra, product.Id, haul);

    private IEnumerable<JsonObject> Running()
    {
        var now = calendar.Now.ToUnixTimeSeconds();
        // The start belongs to the offer, the end doesn't. Outside its time an offer isn't found,
        // so it can be neither shown nor taken from.
        return calendar.Fill(Name, source).AsArray().OfType<JsonObject>()
            .Where(offer => offer["event_data"]!["ts_start"]!.GetValue<long>() <= now && now < offer["event_data"]!["ts_end"]!.GetValue<long>());
    }

    private JsonObject? Find(Call call) => Running().FirstOrDefault(offer => offer.Text("event_id") == call.Text("event_id"));

    private static IReadOnlyList<JsonObject> PacksOf(JsonObject offer) => [.. offer["event_data"]!["rewards"]!.AsArray().OfType<JsonObject>()];

    /// <summary>
    /// The edition is that of the whole list, so the offers begin a new run together, with nothing
    /// taken.
    /// </summary>
    private PackRecord RecordOf(JsonObject offer, string playerId) =>
        store.Of<PackRecord>($"{playerId}/{offer.Text("event_id")}/{calendar.PeriodOf(Name, source).Edition}");

    private JsonObject Describe(JsonObject offer, string playerId)
    {
        var (taken, packs, states) = (RecordOf(offer, playerId).Taken, PacksOf(offer), new JsonObject());
        for (var i = 0; i < packs.Count; i++)
        {
            var id = packs[i].Text("pack_id");
            states[id] = new JsonObject { ["pack_id"] = id, ["is_unlocked"] = IsOpen(packs, i, taken), ["is_claimed"] = taken.Contains(id) };
        }

        // The offer still hangs in the filled array, and a JSON node can have only one parent. The
        // copy is free to go into the answer's array.
        var answer = offer.DeepClone().AsObject();
        answer["dict_pack_status"] = states;
        return answer;
    }

    /// <summary>
    /// With A, B and C in a row and only A taken, B is open and C isn't. A still counts as open;
    /// Taken tells that it is gone.
    /// </summary>
    private static bool IsOpen(IReadOnlyList<JsonObject> packs, int index, HashSet<string> taken) => index == 0 || taken.Contains(packs[index - 1].Text("pack_id"));

    /// <summary>Hands out the pack that the call names, if it has this price, is open and wasn't taken yet.</summary>
    private bool TryGive(Call call, string price, Haul haul)
    {
        if (Find(call) is not { } offer)
            return false;
        var (taken, packs) = (RecordOf(offer, call.PlayerId).Taken, PacksOf(offer));
        var index = packs.ToList().FindIndex(pack => pack.Text("pack_id") == call.Text("pack_id"));
        // Taken.Add comes last since it marks the pack: a wrong price or a closed pack must leave
        // the record as it was. For a pack taken before it is false, which ends a second claim
        // before anything is given.
        if (index < 0 || packs[index].Text("price") != price || !IsOpen(packs, index, taken) || !taken.Add(packs[index].Text("pack_id")))
            return false;
        foreach (var reward in packs[index]["lsRewards"]!.AsArray().OfType<JsonObject>())
            rewards.Give(call.PlayerId, reward.Text("currency"), reward.Number("quantity"), haul);
        return true;
    }
}
