namespace Duskhollow;

/// <summary>Buys skins for money that the player has. The money is booked when the service has sold them.</summary>
public abstract class BuySkinForMoney : IBuyStrategy
{
    public abstract string BuyCurrency { get; }

    /// <summary>What the player reads when it isn't enough.</summary>
    protected abstract string NotEnough { get; }

    public void BuySkin(IReadOnlyList<ItemSkin> skins, Action<IReadOnlyList<ItemSkin>>? successCb, Action<IReadOnlyList<ItemSkin>>? failedCb, IBuyStrategy.RequireManagerData managers)
    {
        if (!managers.currencyManager.HasEnough(BuyCurrency, skins.Sum(PriceOf)))
        {
            Notices.Show(NotEnough);
            OnNotEnough(skins);
            return;
        }

        Buy(managers.inventoryManager, skins, Sold, () => failedCb?.Invoke(skins));

        void Sold()
        {
            successCb?.Invoke(skins);
            foreach (var skin in skins)
                managers.currencyManager.Consume(BuyCurrency, PriceOf(skin), skin.item_id);
        }
    }

    public abstract int PriceOf(ItemSkin skin);

    protected virtual void Buy(InventoryManager inventory, IReadOnlyList<ItemSkin> skins, Action sold, Action failed) => inventory.BuyItemById(skins, BuyCurrency, sold, failed);

    protected virtual void OnNotEnough(IReadOnlyList<ItemSkin> skins)
    {
    }
}

/// <summary>The deals of the day.</summary>
public sealed class BuySkinWithGold : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GOLD;

    protected override string NotEnough => "NOT_ENOUGH_GOLD";

    public override int PriceOf(ItemSkin skin) => skin.price_gold;
}

/// <summary>Everything that is always on sale.</summary>
public sealed class BuySkinWithGem : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GEM;

    protected override string NotEnough => "NOT_ENOUGH_GEM";

    public override int PriceOf(ItemSkin skin) => skin.price_gem;
}

/// <summary>What belongs to a clan is bought in the clan's own shop; elsewhere the player only learns who may.</summary>
public sealed class BuySkinClan : IBuyStrategy
{
    public string BuyCurrency => Currency.GEM_TOPAZ;

    public int PriceOf(ItemSkin skin) => skin.price_gem;

    public void BuySkin(IReadOnlyList<ItemSkin> skins, Action<IReadOnlyList<ItemSkin>>? successCb, Action<IReadOnlyList<ItemSkin>>? failedCb, IBuyStrategy.RequireManagerData managers)
    {
        if (managers.clanWorld.MyClanId == "")
            managers.popupManager.ShowPopupGenericError(Utilities.GetLocalize("ONLY_CLAN_MEMBER"));
        else
            managers.inventoryManager.BuyItemById(skins, BuyCurrency, () => successCb?.Invoke(skins), () => failedCb?.Invoke(skins));
    }
}

/// <summary>The wardrobe: gems, or the clan's money when the first skin is a clan's.</summary>
public sealed class BuySkinNormal : IBuyStrategy
{
    private IBuyStrategy inner = new BuySkinWithGem();

    public string BuyCurrency => inner.BuyCurrency;

    public int PriceOf(ItemSkin skin) => skin.price_gem;

    public string MoneyOf(ItemSkin skin) => skin.shopType == ShopType.Clan ? Currency.GEM_TOPAZ : Currency.GEM;

    public void BuySkin(IReadOnlyList<ItemSkin> skins, Action<IReadOnlyList<ItemSkin>>? successCb, Action<IReadOnlyList<ItemSkin>>? failedCb, IBuyStrategy.RequireManagerData managers)
    {
        inner = skins[0].shopType == ShopType.Clan ? new BuySkinClan() : new BuySkinWithGem();
        inner.BuySkin(skins, successCb, failedCb, managers);
    }
}
