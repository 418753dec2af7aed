/*
 * Handles the calls that change how a player looks, either all sets of clothes at once or a single
 * item such as a frame or a charm. Register ties the routes to two handlers: SaveOutfits replaces
 * the whole wardrobe, while Wear fills or empties one slot. Both look items up in the catalogue
 * and ask the player's Purse what he owns. They write to the Player only after their checks, so a
 * refused call leaves what he wore unchanged.
 */
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>Putting on and taking off. A player can wear only what he owns.</summary>
internal sealed class WardrobeCalls(Store store, Players players, GameData data, Calendar calendar) : ICalls
{
    private const string Inventory = "v1/api/pf/inventory/";

    public void Register(CallTable table)
    {
        table.Post(Inventory + "equip-skin", ["Equip"], SaveOutfits);
        // The class names at the end limit what a route takes: a charm sent here is refused with
        // 404.
        table.Post(Inventory + "equip-frame", ["item_id", "is_remove"], call => Wear(call, call.Text("item_id"), call.Flag("is_remove"), "frame", "badge"));
        table.Post(Inventory + "equip-ingame-effect", ["item_id", "is_remove"], call => Wear(call, call.Text("item_id"), call.Flag("is_remove"), "ingame_bubble_chat", "join_room_effect"));
        table.Post(Inventory + "equip-profile-tag", ["profile_tag_id"], call => Wear(call, call.Text("profile_tag_id"), isRemove: false, "ProfileTag"));
        table.Post(Inventory + "unequip-profile-tag", ["profile_tag_id"], call => Wear(call, call.Text("profile_tag_id"), isRemove: true, "ProfileTag"));
        table.Post(Inventory + "equip-charm", ["charm_id"], call => Wear(call, call.Text("charm_id"), isRemove: false, "Charm"));
        table.Post(Inventory + "unequip-charm", ["charm_id"], call => Wear(call, call.Text("charm_id"), isRemove: true, "Charm"));
    }

    private Reply SaveOutfits(Call call)
    {
        var player = players.Get(call.PlayerId)!;
        var purse = store.Of<Purse>(call.PlayerId);
        var equip = call.Object("Equip");
        // Odd numbers are mended, not refused: a set index of 7 becomes 2, and a sex other than 0,
        // 1 or 10 keeps the stored gender.
        var wardrobe = new Wardrobe
        {
            Male = Outfits("lsMaleSet"),
            Female = Outfits("lsFemaleSet"),
            MaleChoice = Math.Clamp(equip.Number("maleSetIndex"), 0, 2),
            FemaleChoice = Math.Clamp(equip.Number("femaleSetIndex"), 0, 2),
            Gender = equip.Number("sex") is 0 or 1 or 10 ? equip.Number("sex") : player.Wardrobe.Gender,
        };
        if (wardrobe.Male.Count != 3 || wardrobe.Female.Count != 3)
            return Reply.Refuse("400");
        // Has to run before the next check, whose Find(id)! relies on each id being in the
        // catalogue.
        if (wardrobe.Male.Concat(wardrobe.Female)
            .SelectMany(outfit => outfit.Keys)
            .Any(id => purse.Count(id) == 0 || data.Catalogue.Find(id) is not { IsSkin: true }))
            return Reply.Refuse("NOTICE_SKIN_NOT_OWNER");
        // a figure has one place for each kind of part
        if (wardrobe.Male.Concat(wardrobe.Female).Any(outfit => outfit.Keys.CountBy(id => data.Catalogue.Find(id)!.Class).Any(kind => kind.Value > 1)))
            return Reply.Refuse("400");
        player.Wardrobe = wardrobe;
        return Reply.Done;

        // The keys of each object are the ids of the parts; their values are dropped and stored as
        // 1. A missing list comes out empty and then fails the count of three.
        List<Dictionary<string, int>> Outfits(string key) =>
            [.. (equip[key] as JsonArray ?? []).OfType<JsonObject>().Select(outfit => outfit.ToDictionary(part => part.Key, _ => 1))];
    }

    private Reply Wear(Call call, string id, bool isRemove, params string[] classes)
    {
        if (data.Catalogue.Find(id) is not { } item || !classes.Contains(item.Class))
            return Reply.Refuse("404");
        var purse = store.Of<Purse>(call.PlayerId);
        // Comes before the count, so that ownership is judged by the purse as it stands now.
        purse.Tidy(calendar.Now);
        if (!isRemove && purse.Count(item.Id) == 0)
            return Reply.Refuse("NOTICE_SKIN_NOT_OWNER");
        var player = players.Get(call.PlayerId)!;
        // Taking off needs no ownership and empties the slot of the item's class.
        var worn = isRemove ? "" : item.Id;
        switch (item.Class)
        {
            case "frame":
                player.Frame = worn;
                break;
            case "badge":
                player.Badge = worn;
                break;
            case "ProfileTag":
                player.Tag = worn;
                break;
            case "Charm":
                player.Charm = worn;
                break;
            case "ingame_bubble_chat":
                player.ChatBubble = worn;
                break;
            // Only join_room_effect gets here with the classes that Register passes; a new class
            // needs its own case, or it would land in this slot.
            default:
                player.JoinEffect = worn;
                break;
        }

        return Reply.Done;
    }
}
