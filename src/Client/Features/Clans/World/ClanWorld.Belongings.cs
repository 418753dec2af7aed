namespace Duskhollow;

// What belongs to the clan as a whole, and its way to the next level.
public sealed partial class ClanWorld
{
    private const string SkinPrefix = "clan_skin_";

    private ClanInventory? _clanInventory;

    /// <summary>The clan's things; none when they can't be had.</summary>
    public async Task<ClanInventory?> GetClanInventory()
    {
        if (_clanInventory is { IsDirty: false } known)
            return known;
        var response = await Api.GetClanInventory(MyClanId);
        if (response.HasError || response.result?.data is not { } read)
            return null;
        read.IsDirty = false;
        return _clanInventory = read;
    }

    /// <summary>The next question goes to the service.</summary>
    public void MarkClanInventoryDirty()
    {
        if (_clanInventory is not null)
            _clanInventory.IsDirty = true;
    }

    /// <summary>Sends every member a box of the clan. When that fails, the caller tells the player.</summary>
    public async Task<bool> SendGiftToMembers(string giftId, string message)
    {
        if ((await Api.Quietly.SendClanGiftToMember(giftId, message)).HasError)
            return false;
        if (_clanInventory is { } inventory)
        {
            if (inventory.inventory.Find(item => item.ItemId == giftId) is { RemainingUses: { } uses } gift)
            {
                gift.RemainingUses = uses - 1;
                if (uses <= 1)
                    inventory.inventory.Remove(gift);
            }

            inventory.IsDirty = true;
        }

        NotifyInfoChange();
        return true;
    }

    /// <summary>Puts a badge, a frame or a tag on the clan, or takes it off. When that fails, the caller tells the player.</summary>
    public async Task<bool> ChangeClanAccessory(string itemId, bool isRemove = false) =>
        !(await (isRemove ? Api.Quietly.TakeOffClanAccessory(itemId, MyClanId) : Api.Quietly.ChangeClanAccessory(itemId, MyClanId))).HasError;

    /// <summary>Writes another word on a badge that the clan wears.</summary>
    public async Task<bool> ChangeClanBadgeDescription(string badgeId, string description)
    {
        if ((await Api.ChangeBadgeDescription(badgeId, description)).HasError)
            return false;
        if (clanInfo?.lsClanBadge.Find(badge => badge.badgeId == badgeId) is { } worn)
            worn.badgeDescription = description;
        NotifyInfoChange();
        return true;
    }

    /// <summary>Reads the outfits that the clan can buy.</summary>
    public async Task GetClanShop()
    {
        var response = await Api.GetShopClan();
        if (response.HasError || response.result?.data is not { } shop)
            return;
        lsClanSkin = shop.lsClanSkin;
        ClanShopUpdated?.Invoke();
    }

    /// <summary>Whether the clan has everything that its next level asks for.</summary>
    public bool IsClanCanLevelUp() =>
        clanInfo is { } clan && GetLevel(clan.level + 1) is not null && GetLevel(clan.level) is { } level
        && clan.gemFund >= level.upgradePrice && clan.levelProgressActivePoint >= level.activePointRequired
        && (level.skinRequired < 1 || IsClanBoughtAllSkin(level.skinRequired));

    /// <summary>Whether the clan owns all outfits of a level.</summary>
    public bool IsClanBoughtAllSkin(int skinLevel)
    {
        if (clanInfo is not { } clan || lsClanSkin is not { Count: > 0 })
            return false;
        var skins = lsClanSkin.FindAll(skin => IsOfLevel(skin.ItemId, skinLevel));
        return skins.Count > 0 && skins.TrueForAll(skin => clan.dictBuySkinClan.ContainsKey(skin.ItemId));
    }

    // an outfit of level 12 is none of level 1
    private static bool IsOfLevel(string skinId, int level)
    {
        var word = SkinPrefix + level.ToString(System.Globalization.CultureInfo.InvariantCulture);
        var at = skinId.IndexOf(word, StringComparison.Ordinal);
        return at >= 0 && (at + word.Length == skinId.Length || !char.IsAsciiDigit(skinId[at + word.Length]));
    }
}
