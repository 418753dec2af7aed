namespace Duskhollow;

/// <summary>Classes of the catalogue that hold packs and boxes; everything else is a thing by itself.</summary>
public enum CataLogBoxItemType
{
    ShopEventSmall = 0,
    santa_claus_giftbox = 1,
    ShopEventBig = 2,
    GiftBox = 3,
    BattlePass = 4,
    Box = 5,
    Gems = 6,
    DailyOffer = 7,
    WeeklyOffer = 8,
    MonthlyOffer = 9,
    LimitedOffer = 10,
    SpecialOffer = 11,
    ClanOffer = 12,
}
