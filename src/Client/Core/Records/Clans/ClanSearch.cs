namespace Duskhollow;

/// <summary>A clan in the list of those that were found.</summary>
public sealed class ClanSearch
{
    public string id { get; set; } = "";
    public string name { get; set; } = "";
    public string badgeId { get; set; } = "";
    public int level { get; set; }
    public int memberCurrent { get; set; }
    public int memberMaximum { get; set; }
    public int trophy { get; set; }
    public Clan? clanInfo { get; set; }

    /// <summary>The id under which the service has found it.</summary>
    public string repId { get; set; } = "";
}

/// <summary>A clan as the search answers it.</summary>
public sealed class SearchClanResponse
{
    public PlayfabPlayerAvatar Avatar { get; set; } = new();
    public string Badge { get; set; } = "";
    public string Description { get; set; } = "";
    public int ClanExp { get; set; }
    public string ClanId { get; set; } = "";
    public int ClanLevel { get; set; }
    public string ClanName { get; set; } = "";
    public int ClanTrophy { get; set; }
    public Dictionary<string, int>? CurrentQuestPoint { get; set; }
    public int MaxMember { get; set; }
    public int NumMember { get; set; }
    public int TrophyRequire { get; set; }
    public string uid { get; set; } = "";
    public Dictionary<string, int>? CurrentQuestStatus { get; set; }
}
