using System.Globalization;

namespace Duskhollow;

/// <summary>The player's bag: what can be counted or runs out, and is no skin. By item class, then by item id.</summary>
public sealed class BagData : Dictionary<string, Dictionary<string, BagItem>>
{
    private const string TAG = "BagDataTag";

    /// <summary>The end of what never ends: 2122, in Unix milliseconds.</summary>
    private const long _foreverTime = 4813980600000;

    private static readonly HashSet<string> _lsBagItemClass =
    [
        BagItemType.FRAGMENT, BagItemType.FRAME, BagItemType.BADGE, BagItemType.GIFT_BOX, BagItemType.PROFILE_TAG, BagItemType.KEY_ITEM,
        BagItemType.BATTLE_PASS, BagItemType.JOIN_ROOM_EFFECT, BagItemType.INGAME_BUBBLE_CHAT, BagItemType.ATTRACTIVE_GIFT_BOX,
        BagItemType.COUPLE_RING, BagItemType.CHARM,
    ];

    /// <summary>The parts that a player always has, even if nothing is in them.</summary>
    private static readonly string[] bagSections =
    [
        BagItemType.FRAME, BagItemType.FRAGMENT, BagItemType.GIFT_BOX, BagItemType.BADGE, BagItemType.PROFILE_TAG,
        BagItemType.INGAME_BUBBLE_CHAT, BagItemType.JOIN_ROOM_EFFECT, BagItemType.ATTRACTIVE_GIFT_BOX, BagItemType.COUPLE_RING,
    ];

    /// <summary>Whether things of this class go into the bag.</summary>
    public static bool IsBagItem(string itemClass) => _lsBagItemClass.Contains(itemClass);

    /// <summary>The same bag, with all the parts that a player always has.</summary>
    public BagData WithSections()
    {
        foreach (var section in bagSections)
            TryAdd(section, []);
        return this;
    }

    /// <summary>Puts an item in, in place of an earlier one with its id. A bought gift box gets the id under which it is opened.</summary>
    public void AddItem(ItemInstance item)
    {
        if (!IsBagItem(item.ItemClass))
        {
            Log.Error(TAG, "Try to add a non-bag item " + item.ItemId);
            return;
        }

        if (item.ItemClass == BagItemType.GIFT_BOX)
            item.ItemId = item.ItemId.Replace("iap", "giftbox");
        if (!TryGetValue(item.ItemClass, out var section))
            Add(item.ItemClass, section = []);
        section[item.ItemId] = new BagItem
        {
            itemId = item.ItemId,
            quantity = item.RemainingUses ?? 1,
            expiredTime = End(item),
            isStackable = item.IsStackable,
        };
    }

    /// <summary>Sets how many there are of something that doesn't run out.</summary>
    public void AddItem(string itemId, int quantity, string type) =>
        AddItem(new ItemInstance { ItemClass = type, ItemId = itemId, RemainingUses = quantity });

    /// <summary>Takes some out, if there are that many.</summary>
    public void ConsumeItem(string itemId, int quantity, string type)
    {
        if (!TryGetValue(type, out var section) || !section.TryGetValue(itemId, out var item))
            return;
        if (item.quantity < quantity)
        {
            Log.Error(TAG, $"ConsumeItem: Not enough quantity to consume itemId={itemId}, consumeQuantity={quantity}, availableQuantity={item.quantity}");
            return;
        }

        item.quantity -= quantity;
        if (item.quantity < 1)
            section.Remove(itemId);
    }

    public int GetItemQuantity(string itemId, string type) => this.GetValueOrDefault(type)?.GetValueOrDefault(itemId)?.quantity ?? 0;

    private static long End(ItemInstance item)
    {
        if (item.CustomData?.GetValueOrDefault("expired") is not { } text
            || !long.TryParse(Convert.ToString(text, CultureInfo.InvariantCulture), CultureInfo.InvariantCulture, out var end))
            return _foreverTime;
        // seconds against milliseconds: in effect every end is kept, and the lists drop what is over
        return end > Utilities.GetServerEstimateDateTimeAsTimestamp() ? end : 0;
    }
}

public sealed class BagItem
{
    public string itemId { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>Unix milliseconds.</summary>
    public long expiredTime { get; set; }

    public bool isStackable { get; set; }
}

/// <summary>The classes of what lies in a bag. The clan's ones are only in a clan's inventory.</summary>
public static class BagItemType
{
    public const string FRAGMENT = "fragment";
    public const string FRAME = "frame";
    public const string CLAN_FRAME = "ClanFrame";
    public const string BADGE = "badge";
    public const string CLAN_BADGE = "ClanBadge";
    public const string GIFT_BOX = "GiftBox";
    public const string PROFILE_TAG = "ProfileTag";
    public const string CLAN_TAG = "ClanTag";
    public const string KEY_ITEM = "KeyItem";
    public const string BATTLE_PASS = "BattlePass";
    public const string CLAN_GIFT_BOX = "ClanGiftBox";
    public const string CLAN_SUPPORT_GIFT = "ClanSupportGift";
    public const string INGAME_BUBBLE_CHAT = "ingame_bubble_chat";
    public const string JOIN_ROOM_EFFECT = "join_room_effect";
    public const string ATTRACTIVE_GIFT_BOX = "attractive_gift_box";
    public const string COUPLE_RING = "CoupleRing";
    public const string CHARM = "Charm";
}
