namespace Duskhollow;

/// <summary>A place on one of the older boards, which are handed their rows ready-made.</summary>
public class ItemLeaderboardPlayer
{
    /// <summary>Counted from 1.</summary>
    public int rank { get; set; }

    public string display_name { get; set; } = "";

    /// <summary>The player's id.</summary>
    public string use_id { get; set; } = "";

    public string url_avatar { get; set; } = "";
    public string country { get; set; } = "";
}

/// <summary>A player on the older board of trophies.</summary>
public sealed class ItemLeaderboard : ItemLeaderboardPlayer
{
    public long trophy { get; set; }
}

/// <summary>A player on the older board of the loved.</summary>
public sealed class ItemLeaderboardAT : ItemLeaderboardPlayer
{
    public long score { get; set; }

    /// <summary>The picture of the medal.</summary>
    public string sprite_rank { get; set; } = "";
}

/// <summary>A player on the older board of the rich.</summary>
public sealed class ItemLeaderboardRicker : ItemLeaderboardPlayer
{
    public long score { get; set; }

    /// <summary>The picture of the medal.</summary>
    public string sprite_rank { get; set; } = "";
}

/// <summary>A player on the older board of ranks.</summary>
public sealed class ItemLeaderboardRanking : ItemLeaderboardPlayer
{
    public long score { get; set; }
    public int classRank { get; set; }
    public int rankMedal { get; set; }

    /// <summary>The picture of the class.</summary>
    public string sprite_medal { get; set; } = "";

    /// <summary>Whether the player has no class yet.</summary>
    public bool isNoRank { get; set; }
}

/// <summary>A clan on the older board of trophies.</summary>
public sealed class ItemLeaderboardClan
{
    /// <summary>Counted from 1.</summary>
    public int rank { get; set; }

    public string name { get; set; } = "";
    public string id { get; set; } = "";
    public string badge { get; set; } = "";
    public string country { get; set; } = "";
    public int trophy { get; set; }
}
