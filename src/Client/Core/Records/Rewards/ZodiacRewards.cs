/*
 * Models the rewards for star sign sets: what a full collection gives, what a claim returned, and
 * the conditions for tags and charms. Only the condition has defaults; the other collections stay
 * null when their keys are missing.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What a full collection of star signs gives.</summary>
public sealed class ZodiacCollectionReward
{
    [JsonProperty("full_male_skin_reward")] public Dictionary<string, int>? maleReward { get; set; }

    [JsonProperty("full_female_skin_reward")] public Dictionary<string, int>? femaleReward { get; set; }
}

public sealed class ClaimZodiacCollectionResult
{
    [JsonProperty("ls_reward")] public List<ItemInstance>? lsRewards { get; set; }
}

/// <summary>Tags and charms for the owners of star sign sets.</summary>
public sealed class ZodiacRewardSetting
{
    [JsonProperty("owned_pack_condition")] public ZodiacRewardCondition? rewardCondition { get; set; }

    [JsonProperty("dict_tag_reward")] public Dictionary<string, List<string>>? dictTagReward { get; set; }

    [JsonProperty("dict_charm_reward")] public Dictionary<string, List<string>>? dictCharmReward { get; set; }
}

public sealed class ZodiacRewardCondition
{
    /// <summary>
    /// Stays 1 when the key is missing; a sent value replaces it, even 0.
    /// </summary>
    [JsonProperty("min_zodiac_skin_set_has_to_owned_per_variant")] public int minZodiacSkinSetHasToOwnedPerVariant { get; set; } = 1;

    /// <summary>
    /// Starts empty, so a missing key gives no required variants rather than null.
    /// </summary>
    [JsonProperty("ls_required_variant_for_tag")] public List<string> lsRequiredVariantForTag { get; set; } = [];

    [JsonProperty("ls_required_variant_for_charm")] public List<string> lsRequiredVariantForCharm { get; set; } = [];
}
