namespace Duskhollow;

/// <summary>The kinds of boxes that players open.</summary>
public enum TypeLotteryBox
{
    AttractiveGift = -2,
    MonthlyCardGem = -1,
    SmallBox = 1,
    BigBox = 2,
    HugeBox = 3,
    redpacket = 4,
    gempack = 5,
    GiftBox = 6,
    BoxNoel2020 = 7,
    SantaClausBox = 8,
    AdminBox = 9,
    ClanChest = 10,
}

/// <summary>A box of surprises that is sold for gold or gems.</summary>
public sealed class ShopInGamePack
{
    public TypeLotteryBox uid { get; set; }
    public string? des { get; set; }
    public string? Shop { get; set; }
    public int price { get; set; }
    public string? currency { get; set; }

    /// <summary>How many prizes are drawn.</summary>
    public int nbLuckyReward { get; set; }
    public double rateCommon { get; set; }
    public double rateRare { get; set; }
    public double rateEpic { get; set; }
    public double rateGold { get; set; }

    /// <summary>How many of each rarity are in it in any case.</summary>
    public int guarCommon { get; set; }
    public int guarRare { get; set; }
    public int guarEpic { get; set; }
    public int guarGold { get; set; }

    /// <summary>Gold for a prize that the player has already.</summary>
    public int returnGoldCommon { get; set; }
    public int returnGoldRare { get; set; }
    public int returnGoldEpic { get; set; }
}
