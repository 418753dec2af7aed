namespace Duskhollow;

/// <summary>Buys skins for money that the player has.</summary>
public abstract class BuySkinForMoney : IBuyStrategy
{
    public abstract string BuyCurrency { get; }

    /// <summary>What the player reads when it isn't enough.</summary>
    public abstract string NotEnough { get; }

    public virtual async Task<bool> BuySkin(IReadOnlyList<ItemSkin> skins)
    {
        var money = CurrencyManager.Instance;
        if (!money.HasEnough(BuyCurrency, skins.Sum(PriceOf)))
        {
            Notices.Show(NotEnough);
            OnNotEnough(skins);
            return false;
        }

        if (!await GameInstaller.Instance.GetManager<InventoryManager>().BuyItemById(skins, BuyCurrency))
            return false;
        foreach (var skin in skins)
            money.Consume(BuyCurrency, PriceOf(skin), skin.item_id);
        return true;
    }

    public abstract int PriceOf(ItemSkin skin);

    protected virtual void OnNotEnough(IReadOnlyList<ItemSkin> skins)
    {
    }
}

/// <summary>The deals of the day.</summary>
public sealed class BuySkinWithGold : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GOLD;

    public override string NotEnough => "NOT_ENOUGH_GOLD";

    public override int PriceOf(ItemSkin skin) => skin.price_gold;
}

/// <summary>Everything that is always on sale.</summary>
public class BuySkinWithGem : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GEM;

    public override string NotEnough => "NOT_ENOUGH_GEM";

    public override int PriceOf(ItemSkin skin) => skin.price_gem;
}

/// <summary>What belongs to a clan is bought in the clan's own shop; elsewhere the player only learns who may.</summary>
public sealed class BuySkinClan : IBuyStrategy
{
    public string BuyCurrency => Currency.GEM_TOPAZ;

    public int PriceOf(ItemSkin skin) => skin.price_gem;

    public async Task<bool> BuySkin(IReadOnlyList<ItemSkin> skins)
    {
        var installer = GameInstaller.Instance;
        var clans = installer.GetManager<ClanWorld>();
        var isInClan = clans.MyClanId != "";
        if (isInClan && clans.roleInClan != ClanRole.Member)
            return await installer.GetManager<InventoryManager>().BuyItemById(skins, BuyCurrency);
        Popups.ShowPopupGenericError(Utilities.GetLocalize(isInClan ? "OnlyMayorOrElderBuyItemVillage" : "ONLY_CLAN_MEMBER"));
        return false;
    }
}

/// <summary>The wardrobe: gems, unless the first skin is a clan's.</summary>
public sealed class BuySkinNormal : BuySkinWithGem
{
    public override Task<bool> BuySkin(IReadOnlyList<ItemSkin> skins) => skins[0].shopType == ShopType.Clan ? new BuySkinClan().BuySkin(skins) : base.BuySkin(skins);
}
