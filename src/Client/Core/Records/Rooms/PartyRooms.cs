using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>One room as the service tells it: a party of friends, or a custom room when the settings have a number.</summary>
public sealed class NewRoomData
{
    public string host_id { get; set; } = "";

    /// <summary>By player id, in the order in which they are shown.</summary>
    public Dictionary<string, NewRoomDataMember> members { get; set; } = [];

    public PWFCustomModeFullData? custom_mode_data { get; set; }

    /// <summary>The host's search; null while he doesn't look for a match.</summary>
    public RoomSearchData? search { get; set; }

    /// <summary>Whether the match begins when the guests say that they are ready.</summary>
    public bool waits_for_ready { get; set; }

    /// <summary>Whether the others only watch the host's next match.</summary>
    public bool will_watch { get; set; }
}

/// <summary>How far a host's search is. Nobody waits yet while he chooses what to play.</summary>
public sealed class RoomSearchData
{
    public int nb_player_now { get; set; }
    public int max_player { get; set; }

    /// <summary>What the host has chosen to play; empty while he chooses.</summary>
    public string mode { get; set; } = "";

    /// <summary>Whether the others will only watch.</summary>
    public bool spectators { get; set; }
}

public sealed class NewRoomDataMember
{
    public string player_id { get; set; } = "";
    public string socket_id { get; set; } = "";
    public PWFMemberFullData? profile { get; set; }
    public bool is_online { get; set; }
    public bool is_host { get; set; }
    public bool is_in_match { get; set; }
    public bool is_watching { get; set; }
    public bool is_on_the_way { get; set; }
    public bool is_ready { get; set; }

    /// <summary>The number of the last line that was said before they came.</summary>
    public int came_after { get; set; }

    /// <summary>Whether they leave when their place is needed, or the room gets smaller.</summary>
    public bool gives_way { get; set; }
}

public sealed class PWFMemberFullData
{
    public string playerId { get; set; } = "";
    public string displayName { get; set; } = "";
    public int level { get; set; }
    public int vip { get; set; }
    public Dictionary<string, string>? skin { get; set; }
    public Dictionary<string, string>? externalIds { get; set; }
    public PlayerAvatar? avatar { get; set; }
    public string clanId { get; set; } = "";
    public int goldDailyLimit { get; set; }
    public int goldDailyRecieved { get; set; }
}

/// <summary>The settings of a custom room.</summary>
public sealed class PWFCustomModeFullData
{
    public string room_name { get; set; } = "";

    /// <summary>Empty for an open room.</summary>
    public string room_password { get; set; } = "";

    public string room_number { get; set; } = "";

    /// <summary>The server of the host.</summary>
    public string room_localization { get; set; } = "";

    public int setting_max_player { get; set; }

    /// <summary>How often each role is in the deck, by the role's name.</summary>
    public Dictionary<string, int>? dict_role { get; set; }

    public bool should_reveal_role_on_death { get; set; }
}

/// <summary>The settings that a host can change.</summary>
public sealed class PWFCustomModeFullDataRequest
{
    public string room_name { get; set; } = "";
    public string room_password { get; set; } = "";
    public string room_localization { get; set; } = "";
    public int setting_max_player { get; set; }
    public Dictionary<string, int>? dict_role { get; set; }
    public bool should_reveal_role_on_death { get; set; }
}

/// <summary>A page of open rooms.</summary>
public sealed class PWFListRoomData
{
    /// <summary>Where the next page begins; 0 on the last one.</summary>
    public int page_cursor { get; set; }

    public List<PWFRoomPublicData> ls_room_data { get; set; } = [];
}

public sealed class PWFRoomPublicData
{
    public string host_id { get; set; } = "";
    public Dictionary<string, NewRoomDataMember> members { get; set; } = [];
    public PWFCustomModePublicData custom_mode_data { get; set; } = new();
}

public sealed class PWFCustomModePublicData
{
    public string room_number { get; set; } = "";
    public string room_name { get; set; } = "";
    public int setting_max_player { get; set; }
    public bool should_reveal_role_on_death { get; set; }
    public bool require_password { get; set; }
}

public sealed class PWFRoomCountData
{
    [JsonProperty("room_count")] public int roomCount { get; set; }
}

/// <summary>The key to a room that was asked for by its number.</summary>
public sealed class PWFJoinRoomResponseData
{
    public string join_token { get; set; } = "";
}

/// <summary>The key to a room of one's own.</summary>
public sealed class HostPWFData
{
    public string host_token { get; set; } = "";
}

/// <summary>The kinds of rooms in which friends meet.</summary>
public enum TypePWF
{
    /// <summary>The host alone is matched, and the others watch with him.</summary>
    Spectator = 0,

    SameGang = 1,
    Custom = 2,
}

/// <summary>The party as it is kept over a match and a restart.</summary>
public sealed class PWFSaveData
{
    public NewRoomData? RoomDetail { get; set; } = new();

    /// <summary>The key to the room.</summary>
    public Dictionary<string, string>? DictHead { get; set; } = [];

    /// <summary>The party has gone into a match and isn't back yet.</summary>
    public bool IsPlaying { get; set; }

    public TypePWF Type { get; set; } = TypePWF.SameGang;

    public PWFCustomModeFullData? CustomData { get; set; }
}
