namespace Duskhollow;

/// <summary>The parts of the shop's page.</summary>
public enum ShopSectionType
{
    Vip = 0,
    Box = 1,
    Daily = 2,
    Zodiac = 3,
    IAP = 4,
    MonthlyCard = 5,
    PiggyBank = 6,
    CoupleRing = 7,
}

/// <summary>What other screens ask the shop for.</summary>
public enum IAPShopType
{
    MonthlyCard = 0,
    SpecialOffer = 1,
    LimitedOffer = 2,
    Gacha = 3,
}
