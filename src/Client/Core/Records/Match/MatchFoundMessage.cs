using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Where and how to join a match that was found or still runs.</summary>
public sealed class MatchFoundMessage
{
    public string id { get; set; } = "";
    public Dictionary<string, object?> scriptError { get; set; } = [];

    /// <summary>The match's own server.</summary>
    public string hostUrl { get; set; } = "";

    public int hostPort { get; set; }
    public string accessToken { get; set; } = "";
    public VivoxToken? vivoxToken { get; set; }

    /// <summary>Absent when the player isn't in a match.</summary>
    public MatchInstance? matchInstance { get; set; }

    public long created_time { get; set; }

    /// <summary>The party's own voice channel, if there is one.</summary>
    public VivoxToken? friendVivoxToken { get; set; }

    /// <summary>Set by the game when it goes back into a match.</summary>
    public bool isReconnect { get; set; }
}

/// <summary>The state of a match on the service.</summary>
public enum MatchStatus
{
    MatchFound = 0,
    Playing = 1,
    Terminated = 2,
    Finished = 3,
}

public sealed class MatchInstance
{
    public string Id { get; set; } = "";
    public int playerCount { get; set; }
    public string matchShortCode { get; set; } = "";

    /// <summary>A <see cref="MatchStatus"/>.</summary>
    public int matchStatus { get; set; }

    public Dictionary<string, string> dictRoleAssigned { get; set; } = [];

    /// <summary>By player id, in the order of the service.</summary>
    public Dictionary<string, MatchPlayer> dictPlayer { get; set; } = [];

    /// <summary>Who gets the event reward of the first day.</summary>
    public string eventReward { get; set; } = "";

    /// <summary>A <see cref="MatchMakingCode"/> by name, or a custom mode.</summary>
    public string mode { get; set; } = nameof(MatchMakingCode.QuickMatch);
}

public sealed class MatchPlayer
{
    private const string Tag = "MatchMakingServerPortal";

    public string playerId { get; set; } = "";

    /// <summary>The player's number in the match.</summary>
    public int peerId { get; set; }

    public PlayerProfile? profile { get; set; }
    public bool lifeCharm { get; set; }

    /// <summary>The player as the match knows them, before anything has happened.</summary>
    public PlayerData ToPlayerData()
    {
        var known = profile ?? new();
        var data = new PlayerData
        {
            peerId = peerId,
            dictIngameEffect = known.dictIngameEffect,
            externalIds = known.externalIds,
            avatar = known.avatar,
            level = (int)known.level,
            levelVip = known.vip,
            skin_character = Utilities.ConvertDictToSkin(known.skin),
            isHasLuckyCharm = lifeCharm,
            isHasAttractiveCrown = known.isHasAttractiveCrown,
        };
        if (string.IsNullOrEmpty(known.playerId))
            Log.Error(Tag, "playerId = null");
        else
            data.id = known.playerId;
        if (string.IsNullOrEmpty(known.displayName))
            Log.Error(Tag, "displayName = null");
        else
            data.displayName = known.displayName;
        if (data.skin_character.body is { Length: > 0 } body)
            data.gender = body[0] == 'f' ? GenderSkin.female : GenderSkin.male;
        return data;
    }
}

/// <summary>What the others in a match may know about a player.</summary>
public sealed class PlayerProfile
{
    public string playerId { get; set; } = "";
    public string displayName { get; set; } = "";
    public double level { get; set; }
    public int vip { get; set; }

    /// <summary>The ids of the skins that the player wears.</summary>
    public Dictionary<string, int> skin { get; set; } = [];

    public Dictionary<string, string>? externalIds { get; set; }
    public PlayerAvatar? avatar { get; set; }
    [JsonProperty("dict_ingame_effect")] public PlayfabPlayerIngameEffect dictIngameEffect { get; set; } = new();
    public string desiredRole { get; set; } = "";
    [JsonProperty("is_has_attractive_crown")] public bool isHasAttractiveCrown { get; set; }
}

/// <summary>The keys to the voice channels of a match. Never log them.</summary>
public sealed class VivoxToken
{
    public string apiEndPoint { get; set; } = "";
    public string domain { get; set; } = "";
    public string issuer { get; set; } = "";
    public string loginToken { get; set; } = "";

    /// <summary>By channel name, in the order of the service.</summary>
    public Dictionary<string, string> channelTokens { get; set; } = [];

    /// <summary>The same as the voices use it.</summary>
    public VivoxConnectInfo ToConnectInfo() => new()
    {
        apiEndPoint = apiEndPoint,
        domain = domain,
        issuer = issuer,
        loginToken = loginToken,

        // the party's channel is added to it, and the message is needed once more when the voices have to be mended
        dictChannelToken = new(channelTokens),
    };
}
