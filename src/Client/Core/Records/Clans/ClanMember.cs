using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A member of the player's clan or of another one.</summary>
public sealed class ClanMember
{
    public string playerId { get; set; } = "";
    [JsonProperty("PlayFabId")] public string masterId { get; set; } = "";
    [JsonProperty("DisplayName")] public string playerName { get; set; } = "";
    public ClanRole role { get; set; }

    public bool IsOnline
    {
        get;
        set
        {
            field = value;
            PlayerOnlineStatusUpdateEvent?.Invoke();
        }
    }

    /// <summary>Set by the row that shows the member.</summary>
    [JsonIgnore] public Action? PlayerOnlineStatusUpdateEvent { get; set; }

    public int levelVip { get; set; }
    public int trophy { get; set; }

    /// <summary>Gems that the member has given to the fund.</summary>
    [JsonProperty("GM")] public int gemDonated { get; set; }

    public int activePoint { get; set; }
    public int starContributed { get; set; }
    public PlayerClanContribution clanContribution { get; set; } = new();
    public PlayfabPlayerAvatar avatar { get; set; } = new();

    /// <summary>Lets the rows of members show who is there.</summary>
    public static void ShowOnline(IEnumerable<ClanMember> members, IReadOnlyDictionary<string, bool> isOnline)
    {
        foreach (var member in members)
            if (isOnline.TryGetValue(member.playerId, out var isThere))
                member.IsOnline = isThere;
    }
}

/// <summary>By what members are compared.</summary>
public enum ClanMemberContributionType
{
    ClanGem = 0,
    Trophy = 1,
    ActivePoint = 2,
}

/// <summary>How full a clan is.</summary>
public sealed class QuantityOnlineClanRow
{
    public int memberCurrent { get; set; }
    public int memberMaximum { get; set; }
}
