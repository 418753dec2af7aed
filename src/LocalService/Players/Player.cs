using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

/// <summary>A player: who he is, how he looks and how far he has come. What he owns stands in his <see cref="Purse"/>.</summary>
internal sealed class Player : Entity
{
    public const string DefaultFrame = "frame_default";

    public string DisplayName { get; set; } = "";

    public string Nickname { get; set; } = "";

    /// <summary>The server on which he plays, such as "VI".</summary>
    public string Server { get; set; } = "VI";

    /// <summary>Whether the computer plays him.</summary>
    public bool IsVillager { get; set; }

    /// <summary>Whether he has chosen a name and a figure.</summary>
    public bool IsComplete { get; set; }

    public DateTimeOffset Created { get; set; }

    /// <summary>The day of his last log-in, and on how many days there was one.</summary>
    public int LastActiveDay { get; set; }

    public int ActiveDays { get; set; }

    /// <summary>How far he is in the calendar of gifts, and the day of the last one.</summary>
    public int GiftDays { get; set; }

    public int LastGiftDay { get; set; }

    /// <summary>Fingerprint of the device id that lets him in as a guest.</summary>
    public string GuestKey { get; set; } = "";

    /// <summary>Fingerprint of the device that he used last.</summary>
    public string Device { get; set; } = "";

    public string Email { get; set; } = "";

    /// <summary>Counts the log-ins from another device; tokens of earlier ones have ended.</summary>
    public int Session { get; set; }

    /// <summary>When the account goes for good, if he asked for that.</summary>
    public DateTimeOffset? Deletion { get; set; }

    /// <summary>The first day on which that time had come; 0 before it.</summary>
    public int DeletionDay { get; set; }

    /// <summary>Why and how long he may not play.</summary>
    public AccountBan? Ban { get; set; }

    /// <summary>Until when he can't search in a queue.</summary>
    public Dictionary<string, DateTimeOffset> MatchBans { get; set; } = [];

    public int LevelPoints { get; set; }

    public int VipPoints { get; set; }

    public int Trophy { get; set; }

    public MatchRecord Matches { get; set; } = new();

    public Wardrobe Wardrobe { get; set; } = new();

    /// <summary>A built-in picture's name or the address of an own one.</summary>
    public string Avatar { get; set; } = "avatar_1";

    /// <summary>His own pictures by the name of their place.</summary>
    public List<OwnPicture> Pictures { get; set; } = [];

    public string Frame { get; set; } = DefaultFrame;

    public string Badge { get; set; } = "";

    public string Tag { get; set; } = "";

    public string Charm { get; set; } = "";

    public string ChatBubble { get; set; } = "";

    public string JoinEffect { get; set; } = "";

    /// <summary>What the client keeps about him, by key; the public part can be read by others.</summary>
    public Dictionary<string, Note> Notes { get; set; } = [];

    public bool HidesInMatch { get; set; }

    public bool HasRated { get; set; }

    /// <summary>Whether he has passed the quiz that opens voice matches.</summary>
    public bool HasVoice { get; set; }

    /// <summary>Whether he has chosen his server in the Thai edition.</summary>
    public bool HasChosenServer { get; set; }

    public string ClanId { get; set; } = "";

    public string CoupleId { get; set; } = "";

    /// <summary>When an advert brings his clan gems again.</summary>
    public DateTimeOffset NextClanAdvert { get; set; }

    /// <summary>How often he has done what badges are given for.</summary>
    public Dictionary<string, int> Deeds { get; set; } = [];

    /// <summary>Whether the player keeps the profile from somebody, because they are at one table just now.</summary>
    public bool HidesFrom(string viewerId, MatchService matches) => HidesInMatch && viewerId != Id && matches.LivesBeside(Id, viewerId);

    /// <summary>What he wears around and beside his picture, in the form in which lists show it.</summary>
    public JsonObject FrameAndBadge() => new(new[] { Frame, Badge }.Where(id => id.Length > 0).Select(id => KeyValuePair.Create<string, JsonNode?>(id, 1)));
}

/// <summary>Finished matches by their result, and wins by role name.</summary>
internal sealed class MatchRecord
{
    public int Winner { get; set; }

    public int Loser { get; set; }

    public int Draw { get; set; }

    public Dictionary<string, int> WinnerAs { get; set; } = [];

    public Dictionary<string, int> ByServer { get; set; } = [];

    [JsonIgnore]
    public int Total => Winner + Loser + Draw;
}

/// <summary>The six outfits, three for each gender, in the form in which clients save them.</summary>
internal sealed class Wardrobe
{
    [JsonPropertyName("lsMaleSet")]
    public List<Dictionary<string, int>> Male { get; set; } = [[], [], []];

    [JsonPropertyName("lsFemaleSet")]
    public List<Dictionary<string, int>> Female { get; set; } = [[], [], []];

    [JsonPropertyName("maleSetIndex")]
    public int MaleChoice { get; set; }

    [JsonPropertyName("femaleSetIndex")]
    public int FemaleChoice { get; set; }

    /// <summary>0 for her, 1 for him, 10 for both.</summary>
    [JsonPropertyName("sex")]
    public int Gender { get; set; } = 1;

    /// <summary>What the figure wears now.</summary>
    [JsonIgnore]
    public Dictionary<string, int> Worn => Gender == 0 ? Female[FemaleChoice] : Male[MaleChoice];
}

/// <summary>An own picture: its place, its address, and "pending", "accepted" or "declined".</summary>
internal sealed record OwnPicture(string Place, string Path, string Status);

internal sealed record Note(string Value, DateTimeOffset Changed, bool IsPublic);

/// <summary>An account that is shut for a while. <paramref name="Reason"/> is the key of a text.</summary>
internal sealed record AccountBan(DateTimeOffset Ends, string Reason);
