namespace Duskhollow;

/// <summary>Decides how skins are paid for: in which currency, at what price, and what is said when there isn't enough.</summary>
public interface IBuyStrategy
{
    /// <summary>The managers that a purchase needs, handed in by the screen that sells.</summary>
    public sealed record RequireManagerData(ClanWorld clanWorld, DataAdmin dataAdmin, CurrencyManager currencyManager, PopupManager popupManager, InventoryManager inventoryManager)
    {
        /// <summary>Those of the running game.</summary>
        public static RequireManagerData Current => new(
            GameInstaller.Instance.GetManager<ClanWorld>(), GameInstaller.Instance.GetManager<DataAdmin>(), CurrencyManager.Instance,
            GameInstaller.Instance.GetManager<PopupManager>(), GameInstaller.Instance.GetManager<InventoryManager>());
    }

    string BuyCurrency { get; }

    /// <summary>Buys skins. Neither callback runs when the player can't pay.</summary>
    void BuySkin(List<ItemSkin> skins, Action<List<ItemSkin>>? successCb, Action<List<ItemSkin>>? failedCb, RequireManagerData managers);
}
