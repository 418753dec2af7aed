using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Everything that the service tells about one player at once.</summary>
public sealed class GetPlayerCombinedInfoResult
{
    public GetPlayerCombinedInfoResultPayload? InfoResultPayload { get; set; }
    public string PlayFabId { get; set; } = "";
}

/// <inheritdoc cref="GetPlayerCombinedInfoResult"/>
public sealed class GetPlayerCombinedInfoResultPayload
{
    public UserAccountInfo? AccountInfo { get; set; }
    public Dictionary<string, string>? TitleData { get; set; }
    public Dictionary<string, UserDataRecord>? UserData { get; set; }
    public List<StatisticValue>? PlayerStatistics { get; set; }
    public uint UserDataVersion { get; set; }
    public List<ItemInstance>? UserInventory { get; set; }

    /// <summary>What only the service writes about the player, by key; mostly JSON as text.</summary>
    public Dictionary<string, UserDataRecord>? UserReadOnlyData { get; set; }

    public List<ItemInstance>? ListBadge { get; set; }
    public List<ItemInstance>? ListFrame { get; set; }
    public PlayerRankInfo? PlayerRank { get; set; }
    public PlayerRankBattle? PlayerRankBattleInfo { get; set; }
    public PlayerEquipment? Equipment { get; set; }

    /// <summary>Absent for a player without a clan.</summary>
    public PlayerClanInfo? ClanInfo { get; set; }

    public bool IsHasAttractiveCrown { get; set; }
    public bool IsHasShowRatingPopup { get; set; }

    /// <summary>Absent for a player without a partner.</summary>
    public PlayerCoupleData? CoupleData { get; set; }
}

public sealed class UserAccountInfo
{
    public DateTime Created { get; set; }
    public string PlayFabId { get; set; } = "";
    public UserTitleInfo? TitleInfo { get; set; }
}

public sealed class UserTitleInfo
{
    public string AvatarUrl { get; set; } = "";
    public DateTime Created { get; set; }
    public string DisplayName { get; set; } = "";
    public DateTime? FirstLogin { get; set; }
    public bool? isBanned { get; set; }
    public DateTime? LastLogin { get; set; }
}

/// <summary>One count that boards are made of.</summary>
public sealed class StatisticValue
{
    public string StatisticName { get; set; } = "";
    public int Value { get; set; }
    public uint Version { get; set; }
}

/// <summary>The outfits of a player: three sets of skin ids for each gender.</summary>
public sealed class PlayerEquipment
{
    public List<Dictionary<string, int>> lsMaleSet { get; set; } = [];
    public List<Dictionary<string, int>> lsFemaleSet { get; set; } = [];
    public int maleSetIndex { get; set; }
    public int femaleSetIndex { get; set; }

    /// <summary>0 is female, everything else male.</summary>
    public int sex { get; set; }
}

public sealed class PlayerRankInfo
{
    public BestSeason? best_season_data { get; set; }
    public double last_rank_point { get; set; }
    public double rank_point { get; set; }
    public string rank_name { get; set; } = "";
    public double season_index { get; set; }
    public double total_match { get; set; }
    public double win_match { get; set; }

    public sealed class BestSeason
    {
        public double rank_point { get; set; }
        public string rank_name { get; set; } = "";
        public double season_index { get; set; }
    }
}

public sealed class PlayerRankBattle
{
    public double minimum_rank_battle_before_show_rank { get; set; } = 5;
    public double total_match { get; set; }
}

/// <summary>The clan that a player belongs to, in short.</summary>
public sealed class PlayerClanInfo
{
    public string ClanId { get; set; } = "";
    public string ClanName { get; set; } = "";
    public List<ClanBadge> LsBadge { get; set; } = [];
    public List<string> LsTag { get; set; } = [];
    public string Frame { get; set; } = "";
    public string CurrentAvatar { get; set; } = "";
    public int ClanLevel { get; set; }

    /// <summary>"admins", "elders" or "members".</summary>
    public string Role { get; set; } = "";

    public int Rank { get; set; }
}

public sealed class PlayerAttractiveGiftInfo
{
    [JsonProperty("gift_point")] public int giftPoint { get; set; }
    [JsonProperty("nb_gift_received")] public int nbGiftReceived { get; set; }
}
