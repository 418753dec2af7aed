namespace Duskhollow;

/// <summary>One thing out of an event's box.</summary>
public sealed class RewardItemInBox
{
    /// <summary>A skin, or a currency; only ids of skins have a "_".</summary>
    public string ItemName { get; set; } = "";

    /// <summary>The skin's rarity, or how much of the currency.</summary>
    public string ItemObject { get; set; } = "";
}
