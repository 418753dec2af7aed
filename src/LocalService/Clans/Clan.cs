using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

/// <summary>A clan: its members, its fund and all that belongs to it in common.</summary>
internal sealed class Clan : Entity, IPassing
{
    public string Name { get; set; } = "";

    public string Nickname { get; set; } = "";

    public string Description { get; set; } = "";

    public string News { get; set; } = "";

    public string Badge { get; set; } = "";

    public string Image { get; set; } = "";

    public string Avatar { get; set; } = "";

    /// <summary>What stands for the clan everywhere: its badge, until it has chosen a picture.</summary>
    [JsonIgnore]
    public string Picture => Avatar.Length > 0 ? Avatar : Badge;

    /// <summary>The clan's own picture, which it has paid for; it may wear another one.</summary>
    public string OwnAvatar { get; set; } = "";

    public string Frame { get; set; } = "frame_clan_default";

    public List<string> Tags { get; set; } = [];

    /// <summary>What stands on the worn badge, by badge. When it has run out and is earned again, the clan wears it again.</summary>
    public Dictionary<string, string> Badges { get; set; } = [];

    public bool IsOpen { get; set; } = true;

    public int TrophyRequired { get; set; }

    public int Level { get; set; } = 1;

    /// <summary>The fund.</summary>
    public int Gems
    {
        get;
        set
        {
            PaidGems += Math.Max(0, field - value);
            field = value;
        }
    }

    /// <summary>What was paid since the service began.</summary>
    [JsonIgnore]
    public int PaidGems { get; private set; }

    public int ActivePoints { get; set; }

    /// <summary>Activity that counts for the next level.</summary>
    public int LevelPoints { get; set; }

    public int Week { get; set; }

    public int WeekPoints { get; set; }

    public int Day { get; set; }

    public int DayPoints { get; set; }

    public int TurnsToday { get; set; }

    /// <summary>What each member has done in the last weeks and months, by periods such as "week 2948".</summary>
    public Dictionary<string, Dictionary<string, int>> Periods { get; set; } = [];

    public Dictionary<string, ClanMember> Members { get; set; } = [];

    public List<string> Applications { get; set; } = [];

    /// <summary>Villagers who were turned away, and won't ask again.</summary>
    public List<string> Declined { get; set; } = [];

    /// <summary>Experience from what all members do together, and how far they are with that on this level.</summary>
    public int Exp { get; set; }

    public Dictionary<string, int> CommonQuests { get; set; } = [];

    public List<string> CommonTaken { get; set; } = [];

    /// <summary>Skin sets that the clan has bought.</summary>
    public List<string> Skins { get; set; } = [];

    public Dictionary<string, Stock> Items { get; set; } = [];

    /// <summary>The last movements of the fund, newest first.</summary>
    public List<FundEntry> Fund { get; set; } = [];

    Entity IPassing.Return(Entity before)
    {
        var clan = (Clan)before;
        if (clan.Name.Length == 0)
            return this;
        (Items, Badges, Tags, Frame) = (clan.Items, clan.Badges, clan.Tags, clan.Frame);
        (Periods, Week, WeekPoints) = (clan.Periods, clan.Week, clan.WeekPoints);
        return this;
    }
}

/// <summary>A member's role is "admins", "elders" or "members".</summary>
internal sealed record ClanMember(string Role)
{
    /// <summary>The day on which he came.</summary>
    public int Since { get; init; }

    /// <summary>Every clan gem that he has brought, given or won.</summary>
    public int Donated { get; init; }

    public int ActivePoints { get; init; }

    public int WeekGems { get; init; }

    public int WeekPoints { get; init; }

    public int WeekTrophies { get; init; }

    public int DayGems { get; init; }

    public int DayPoints { get; init; }

    public int DayTrophies { get; init; }

    /// <summary>Today's clan quests: how far he is, and which rewards he has taken.</summary>
    public Dictionary<string, int> Quests { get; init; } = [];

    public List<string> Taken { get; init; } = [];

    public int DayQuestPoints { get; init; }

    /// <summary>How often he has turned the clan's wheel today.</summary>
    public int TurnsToday { get; init; }

    /// <summary>Whether he has bought today's offer.</summary>
    public bool HasBoughtOffer { get; init; }

    /// <summary>Nothing of him but what he has done and taken today.</summary>
    [JsonIgnore]
    public ClanMember Today => new(Role)
    {
        DayPoints = DayPoints,
        Quests = Quests,
        Taken = Taken,
        DayQuestPoints = DayQuestPoints,
        TurnsToday = TurnsToday,
        HasBoughtOffer = HasBoughtOffer,
    };
}

/// <summary>What moved the fund. <paramref name="From"/> is the client's name for it, such as "DONATION".</summary>
internal sealed record FundEntry(string PlayerId, string From, int Gems, DateTimeOffset Time);
