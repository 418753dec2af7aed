using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The packs of the store.</summary>
public sealed class ShopIAP
{
    public List<ItemShop>? lsShopPack { get; set; }
}

/// <summary>The packs of the events.</summary>
public sealed class ShopEvent
{
    public List<ItemShop>? lsShopPack { get; set; }
}

public sealed class LotteryBox
{
    public List<ShopInGamePack>? lsShopInGamePack { get; set; }
}

/// <summary>What can be thrown.</summary>
public sealed class ShopWeapon
{
    public List<ItemThrow>? lsWeapon { get; set; }
}

/// <summary>All skins there are.</summary>
public sealed class SkinData
{
    public List<ItemSkin>? Skin { get; set; }
}

public sealed class ShopPack
{
    /// <summary>The first one describes VIP level 1.</summary>
    public List<VipModel>? lsVipModel { get; set; }

    /// <summary>What the winter event sells.</summary>
    [JsonIgnore] public Noel2020.Data? noel2020 => GlobalData.Get<Noel2020.Data>();
}

/// <summary>What a VIP level gives.</summary>
public sealed class VipModel
{
    public string? uid { get; set; }
    public int level { get; set; }
    public int reqVipPoint { get; set; }
    public double incDailyGoldLimitByPercent { get; set; }
    public double incGameRewardExpByPercent { get; set; }
    public double incRewardGoldByPercent { get; set; }
    public int removeAds { get; set; }
    public int reportTicket { get; set; }
    public int fragCommon { get; set; }
    public int fragRare { get; set; }
    public int fragEpic { get; set; }
    public string? frame { get; set; }
    public int unlockRankedMatch { get; set; }
}

/// <summary>A mission that pays gems for wins with a role.</summary>
public sealed class SettingQuest
{
    public string? uid { get; set; }
    public int gem { get; set; }
    public int reqWin { get; set; }
    public string? role { get; set; }
}
