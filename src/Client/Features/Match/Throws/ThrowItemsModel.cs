namespace Duskhollow;

/// <summary>What the player can throw and give in a match: how much of it there is, and how more of it comes.</summary>
public sealed class ThrowItemsModel : SingletonMono<ThrowItemsModel>
{
    private const string TAG = "ThrowItemsModelTag";

    /// <summary>Everything that can be thrown, with the number that the player has.</summary>
    public List<ItemThrow> listThrowItems { get; } = [];

    /// <summary>The small box, the big box, and a gift of the player's choice.</summary>
    public List<ItemThrow> listGiftItems { get; private set; } = [];

    /// <summary>Counts anew what the player has. False while the catalogue isn't there.</summary>
    public bool GetThrowItemsList()
    {
        if (GlobalData.Get<ShopWeapon>()?.lsWeapon is not { } weapons || GlobalData.Get<InventoryData>() is not { } counts)
            return false;
        listThrowItems.Clear();
        foreach (var weapon in weapons)
        {
            weapon.quantity = counts.GetValueOrDefault(weapon.item_id);
            listThrowItems.Add(weapon);
        }

        return true;
    }

    /// <summary>Buys a pack. False when nothing came of it; then nothing was paid.</summary>
    public async Task<bool> BuyWeapon(ItemThrow item)
    {
        var granted = await Playfab.PlayerService.PurchaseItem(item.item_id, item.purchaseQuantity, item.price, item.currency);
        if (granted is not { lsGrantedItem: [var first, ..] })
            return false;
        item.itemInstanceID = first.itemId;
        ChangeLocalCachedItemQuantity(item, item.purchaseQuantity);
        CurrencyManager.Instance.Consume(item.currency, item.purchaseCost, item.item_id);
        return true;
    }

    /// <summary>Gives a box to a player, for gems. False when it didn't arrive; then nothing was paid.</summary>
    public async Task<bool> BuyBoxAndSend(string idPlayer, ItemThrow box)
    {
        var mailType = box.item_id == nameof(TypeLotteryBox.SmallBox) ? SendGiftBoxHandler.SMALL_BOX : SendGiftBoxHandler.BIG_BOX;
        if (!await SendGiftBoxHandler.SendGiftToFriend(idPlayer, box.item_id, Utilities.GetLocalize("send_gift_in_game"), mailType))
            return false;

        CurrencyManager.Instance.Consume(Currency.GEM, box.price, box.item_id);
        return true;
    }

    /// <summary>Lets the player choose a gift for somebody.</summary>
    /// <param name="sent">Target, gift, quantity and price in gems of what has arrived, and who has given it.</param>
    public void SendAttractiveGift(string targetPlayerId, string targetPlayerDisplayName, Action<string, string, int, int, PlayfabPlayerData?> sent) =>
        Popups.ShowPopup<SendAttractiveGiftPopup>(UtilityUI.LowPopupContainerTf!).SetData(targetPlayerId, targetPlayerDisplayName, "", "player", isAllowAnonymous: false, sent);

    /// <summary>Counts something up or down, here and in the player's things.</summary>
    public static void ChangeLocalCachedItemQuantity(ItemThrow item, int changeAmount)
    {
        if (item.quantity + changeAmount < 0)
            Log.Error(TAG, $"ChangeLocalCachedItemQuantity: {item.item_id} {item.quantity} + {changeAmount} < 0");
        item.quantity = Math.Max(0, item.quantity + changeAmount);
        if (GlobalData.Get<InventoryData>() is { } counts)
            counts[item.item_id] = item.quantity;
    }

    protected override void OnCreate() => listGiftItems = [Gift(TypeLotteryBox.SmallBox), Gift(TypeLotteryBox.BigBox), Gift(TypeLotteryBox.AttractiveGift)];

    private static ItemThrow Gift(TypeLotteryBox kind) => new()
    {
        item_id = kind.ToString(),
        price = GlobalData.Get<LotteryBox>()?.lsShopInGamePack?.Find(pack => pack.uid == kind)?.price ?? 0,
        isGift = true,
    };
}
