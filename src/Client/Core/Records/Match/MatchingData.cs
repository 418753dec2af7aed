namespace Duskhollow;

/// <summary>How the search for a match stands.</summary>
public enum MatchingStatus
{
    NotMaching = 0,
    Matching = 1,
    MatchFound = 2,
    MatchFailed = 3,
}

/// <summary>What the match needs to know of how it was found.</summary>
public sealed class MatchingData
{
    public List<PlayerData> lsParticipants { get; set; } = [];
    public string matchId { get; set; } = "";

    /// <summary>Lets this player into the match's server. Never log it.</summary>
    public string rtAccessToken { get; set; } = "";

    public string rtHost { get; set; } = "";
    public VivoxConnectInfo? vivoxConnectInfo { get; set; }
    public MatchMakingCode matchShortCode { get; set; }

    /// <summary>Who gets the event reward of the first day.</summary>
    public string eventRewardId { get; set; } = "";

    /// <summary>A <see cref="MatchMakingCode"/> by name, or a custom mode.</summary>
    public string mode { get; set; } = "";

    /// <summary>The voice channel of the player's party, if it has one.</summary>
    public VivoxConnectInfo? friendVivoxToken { get; set; }

    public bool isReconnect { get; set; }
}
