using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A player of a match, as far as this client knows.</summary>
public sealed class PlayerData
{
    /// <summary>The number to show; -1 for one more than <see cref="seatIdx"/>.</summary>
    public int displaySeatIndex { get; set; } = -1;

    /// <summary>The player's number on the server.</summary>
    [JsonProperty("peerId")] public int peerId { get; set; }

    /// <summary>From 0; set when the seats are built.</summary>
    public int seatIdx { get; set; }

    [JsonProperty("PlayfabId")] public string? id { get; set; }
    [JsonProperty("DisplayName")] public string? displayName { get; set; }
    [JsonProperty("FacebookId")] public string? facebookId { get; set; }
    public RoleCode roleCode { get; set; } = RoleCode.Unknown;
    public GangCode gangNow { get; set; } = GangCode.Unknown;

    /// <summary>The role that was dealt at the start, once it is known.</summary>
    public RoleCode roleCodeOriginal { get; set; } = RoleCode.Unknown;

    public WinningStatus winningStatus { get; set; } = WinningStatus.Unknown;
    public string? countryCode { get; set; }

    /// <summary>Jailed this night.</summary>
    public bool isImprisoned { get; set; }

    /// <summary>Spends this night with the moon lady.</summary>
    public bool isMoonLadyInvite { get; set; }

    /// <summary>Can't use the ability in this stage.</summary>
    public bool isLockedAbility { get; set; }

    /// <summary>Has lost the role to an identity robber.</summary>
    public bool isRobbed { get; set; }

    /// <summary>Has used the ability in this stage.</summary>
    public bool isAbilityUsed { get; set; }

    /// <summary>How often a gunner can still shoot; null for not known.</summary>
    public int? bulletsLeft { get; set; }

    public bool isSilencerMuted { get; set; }

    /// <summary>Carries the bomber's bomb.</summary>
    public bool isPlacedBomb { get; set; }

    public bool isAnestheticInjected { get; set; }

    /// <summary>Holds the blaster's bomb.</summary>
    public bool isBlasterBombHolder { get; set; }

    public GenderSkin gender { get; set; } = GenderSkin.female;
    [JsonProperty("levelVip")] public int levelVip { get; set; }
    [JsonProperty("Vip")] public int vipPoint { get; set; }
    public int level { get; set; } = 1;
    public int rickRank { get; set; } = 999;
    public SkinCharacter? skin_character { get; set; }

    /// <summary>Linked accounts.</summary>
    [JsonProperty("ExternalIds")] public Dictionary<string, string>? externalIds { get; set; }

    [JsonProperty("Avatar")] public PlayerAvatar? avatar { get; set; }
    [JsonProperty("IngameEffect")] public PlayfabPlayerIngameEffect dictIngameEffect { get; set; } = new();

    /// <summary>This player has reported them already.</summary>
    public bool isReported { get; set; }

    public bool isHasLuckyCharm { get; set; }
    public bool isHero { get; set; }
    public bool isHasAttractiveCrown { get; set; }

    /// <summary>Another name under which the VIP level arrives.</summary>
    [JsonProperty("vipLevel")] public int vipLevelAlias { set => levelVip = value; }

    public bool IsInitialized() => !string.IsNullOrEmpty(id);
}
