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

    /// <summary>Buys skins. True when they are the player's; if not, he has been told why.</summary>
    Task<bool> BuySkin(IReadOnlyList<ItemSkin> skins);
}
