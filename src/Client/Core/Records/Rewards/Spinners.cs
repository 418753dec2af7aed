/*
 * Models the settings of several prize wheels as plain data for JSON. AppSetting takes an entry
 * with an untyped setting; NormalSpinner, DragonSpinner, HalloweenEventSetting, HalloweenSpinner
 * and GhostOrbSpinner repeat its uid and setting with a concrete type, so an entry can be read
 * again as the one its id calls for. Properties without a JsonProperty use their own names as JSON
 * keys, so renaming them changes the format.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>One of the settings that come as a mixed list; what it holds depends on its id.</summary>
public sealed class AppSetting
{
    public string? uid { get; set; }

    /// <summary>Any JSON value, to be read again as what the id says.</summary>
    public object? setting { get; set; }
    /// <summary>
    /// Null when the entry has no list at this level; NormalSpinner looks for its prizes one level
    /// down, inside setting.
    /// </summary>
    public List<RewardSpin>? lsReward { get; set; }
}

/// <summary>A prize of a wheel.</summary>
public sealed class RewardSpin
{
    public string? type { get; set; }
    public float rate { get; set; }
    public int quantity { get; set; }
}

public sealed class NormalSpinner
{
    public string? uid { get; set; }
    public LsRewawdSpin? setting { get; set; }
}

public sealed class LsRewawdSpin
{
    public List<RewardSpin>? lsReward { get; set; }
}

public sealed class DragonSpinner
{
    public string? uid { get; set; }
    public DragonSpinnerSetting? setting { get; set; }
}

public sealed class DragonSpinnerSetting
{
    /// <summary>The places on the wheel.</summary>
    [JsonProperty("spinRate")] public List<SpinDragonReward>? lsSpinRate { get; set; }
    public List<List<SpinDragonReward>>? lsSkinReward { get; set; }

    [JsonProperty("spinProgressReward")] public List<SpinProgressReward>? lsSpinProgressReward { get; set; }

    [JsonProperty("spinLuck")] public List<SpinLuck>? lsSpinLuck { get; set; }
    public int spinPrice { get; set; }
    /// <summary>
    /// A price of its own, like the one for ten turns: neither is worked out from spinPrice, so
    /// changing one leaves the others.
    /// </summary>
    public int spinPriceFirst { get; set; }
    public int spinPrice10Times { get; set; }
    public FragmentEstValue? fragEstValue { get; set; }
}

/// <summary>
/// RoiSpinnerSetting uses this type as well, so a renamed property changes the keys of both wheels.
/// A missing index or slotIndex reads as 0, the same as a real 0.
/// </summary>
public sealed class SpinDragonReward
{
    public int index { get; set; }
    public string? reward { get; set; }
    public string? skinId { get; set; }
    public int quantity { get; set; }
    public float rate { get; set; }
    public float value { get; set; }
    public int slotIndex { get; set; }
}

/// <summary>Fragments for having spun so often.</summary>
public sealed class SpinProgressReward
{
    /// <summary>
    /// Written as "Count", while the fragments keep their property names; SpinProgressRewardData
    /// shares this type.
    /// </summary>
    [JsonProperty("Count")] public int spinCount { get; set; }
    public int fragCommon { get; set; }
    public int fragRare { get; set; }
    public int fragEpic { get; set; }
}

public sealed class SpinLuck
{
    public float roi { get; set; }
    public int minIdx { get; set; }
    public int maxIdx { get; set; }
}

/// <summary>What a fragment is worth.</summary>
public sealed class FragmentEstValue
{
    public float fragCommon { get; set; }
    public float fragRare { get; set; }
    public float fragEpic { get; set; }
}

public sealed class HalloweenEventSetting
{
    public string? uid { get; set; }
    public HalloweenSetting? setting { get; set; }
}

public sealed class HalloweenSetting
{
    public float GemToPumpkin { get; set; }
    public int FreePumpkinLimitPerDay { get; set; }
}

public sealed class HalloweenSpinner
{
    public string? uid { get; set; }
    public HalloweenSpinnerSetting? setting { get; set; }
}

public sealed class HalloweenSpinnerSetting
{
    public int priceGem { get; set; }
    public List<RewardSpin>? lsReward { get; set; }
}

public sealed class GhostOrbSpinner
{
    public string? uid { get; set; }
    public GhostOrbSpinnerSetting? setting { get; set; }
}

public sealed class GhostOrbSpinnerSetting
{
    public int priceGhostOrb { get; set; }
    public List<GhostOrbReward>? lsReward { get; set; }
}

/// <summary>
/// Like RewardSpin with a skinId added, which stays null for an entry that names no skin.
/// </summary>
public sealed class GhostOrbReward
{
    public string? type { get; set; }
    public float rate { get; set; }
    public int quantity { get; set; }
    public string? skinId { get; set; }
}
