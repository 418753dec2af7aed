namespace Duskhollow;

/// <summary>Buys skins at their plain price in gold or gems. The balance goes down once the service has sold them.</summary>
public abstract class BuySkinForMoney : IBuyStrategy
{
    private const float NoticeSeconds = 1.5f;

    public abstract string BuyCurrency { get; }

    /// <summary>Key of what is said when there isn't enough.</summary>
    protected abstract string Shortfall { get; }

    public void BuySkin(List<ItemSkin> skins, Action<List<ItemSkin>>? successCb, Action<List<ItemSkin>>? failedCb, IBuyStrategy.RequireManagerData managers)
    {
        if (!managers.currencyManager.HasEnough(BuyCurrency, skins.Sum(PriceOf)))
        {
            managers.popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(Shortfall), NoticeSeconds);
            return;
        }

        managers.inventoryManager.BuyItemById(skins, BuyCurrency, () =>
        {
            successCb?.Invoke(skins);
            foreach (var skin in skins)
                managers.currencyManager.Consume(BuyCurrency, PriceOf(skin), skin.item_id);
        }, () => failedCb?.Invoke(skins));
    }

    protected abstract int PriceOf(ItemSkin skin);
}

/// <summary>For gold, as the day's deals are.</summary>
public sealed class BuySkinWithGold : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GOLD;

    protected override string Shortfall => "NOT_ENOUGH_GOLD";

    protected override int PriceOf(ItemSkin skin) => skin.price_gold;
}

/// <summary>For gems, as in the wardrobe.</summary>
public sealed class BuySkinWithGem : BuySkinForMoney
{
    public override string BuyCurrency => Currency.GEM;

    protected override string Shortfall => "NOT_ENOUGH_GEM";

    protected override int PriceOf(ItemSkin skin) => skin.price_gem;
}
