namespace Duskhollow;

/// <summary>The codes of everything that is counted like money. They are item ids at the same time.</summary>
public static class Currency
{
    public const string GEM = "GM";
    public const string GOLD = "GL";

    /// <summary>Of an event, like the last four.</summary>
    public const string FROST_BALL = "FB";

    /// <summary>Report tickets.</summary>
    public const string NORMAL_TICKET = "DailyTicket";

    public const string VIP_TICKET = "VipTicket";

    /// <summary>Clan gems.</summary>
    public const string GEM_TOPAZ = "CG";

    public const string CLAN_ACTIVE_POINT = "active_point";
    public const string FRAG_COMMON = "fragCommon";
    public const string FRAG_RARE = "fragRare";
    public const string FRAG_EPIC = "fragEpic";
    public const string FRAG_LEGENDARY = "fragleGendary";
    public const string FRAG_MYTHICAL = "fragMythical";
    public const string KEY_RENAME = "key_rename";
    public const string KEY_CHANGE_AVATAR = "key_change_avatar";
    public const string KEY_EVENT_SPIN = "key_event_spin";
    public const string KEY_DRAGON_SPIN = "key_dragon_spin";
    public const string GHOST_ORB = "ghostOrb";
    public const string PUMPKIN = "PK";
    public const string CANDY = "candy";
    public const string PEARL = "pearl";

    private static readonly string[] signs =
        ["aries", "taurus", "gemini", "cancer", "leo", "virgo", "libra", "scorpion", "sagittarius", "capricorn", "aquarius", "pisces"];

    /// <summary>The gift boxes of the star signs: three series of each sign for each gender.</summary>
    public static IReadOnlyList<string> ZodiacBoxes { get; } =
    [
        .. from sign in signs
           from series in (string[])["", "2", "3"]
           from gender in (string[])["female", "male"]
           select $"giftbox_zodiac_{sign}{series}_{gender}",
    ];
}
