namespace Duskhollow;

/// <summary>How skins are paid for: in which money, at what price, and what is said when it isn't enough.</summary>
public interface IBuyStrategy
{
    /// <summary>Code of the money.</summary>
    string BuyCurrency { get; }

    /// <summary>What a skin costs.</summary>
    int PriceOf(ItemSkin skin);

    /// <summary>In which money a skin is paid for: a clan's things always in the clan's own.</summary>
    string MoneyOf(ItemSkin skin) => skin.shopType == ShopType.Clan ? Currency.GEM_TOPAZ : BuyCurrency;

    /// <summary>Buys skins. When the player can't, he is told so, and nothing is called.</summary>
    void BuySkin(IReadOnlyList<ItemSkin> skins, Action<IReadOnlyList<ItemSkin>>? successCb, Action<IReadOnlyList<ItemSkin>>? failedCb, RequireManagerData managers);

    /// <summary>Whom a purchase needs.</summary>
    sealed record RequireManagerData(ClanWorld clanWorld, DataAdmin dataAdmin, CurrencyManager currencyManager, PopupManager popupManager, InventoryManager inventoryManager)
    {
        /// <summary>Takes them from the running game.</summary>
        public static RequireManagerData Find()
        {
            var installer = GameInstaller.Instance;
            return new(installer.GetManager<ClanWorld>(), installer.GetManager<DataAdmin>(), CurrencyManager.Instance, installer.GetManager<PopupManager>(), installer.GetManager<InventoryManager>());
        }
    }
}
