/*
 * Looks up the shop's three lottery boxes in the global data; GetDataBox must run before they are
 * read, and a box that can't be found there is null.
 */
namespace Duskhollow;

/// <summary>What the shop sells beside its packs.</summary>
public sealed class CurrencyModel
{
    public List<ItemCurrency> allCurrencyItems { get; } = [];

    public ShopInGamePack? smallBox { get; private set; }

    public ShopInGamePack? bigBox { get; private set; }

    public ShopInGamePack? hugeBox { get; private set; }

    public void GetDataBox()
    {
        smallBox = Box(TypeLotteryBox.SmallBox);
        bigBox = Box(TypeLotteryBox.BigBox);
        hugeBox = Box(TypeLotteryBox.HugeBox);

        static ShopInGamePack? Box(TypeLotteryBox kind) => GlobalData.Get<LotteryBox>()?.lsShopInGamePack?.Find(box => box.uid == kind);
    }
}
