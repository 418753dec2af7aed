using SkiaSharp;

namespace Duskhollow;

/// <summary>A picture that a player or a clan can take: one of the game's own, or a place for one of theirs.</summary>
/// <param name="avatarId">The name of the picture, or of the place, such as "custom_1".</param>
/// <param name="customAvatarPath">Where the service keeps an own picture; empty for a place that is free.</param>
public sealed class AvatarInfo(string avatarId, string customAvatarPath, bool isCustom)
{
    public string avatarId { get; } = avatarId;

    public string customAvatarPath { get; set; } = customAvatarPath;

    /// <summary>The own picture, once it is here.</summary>
    public SKImage? customAvatar { get; set; }

    public bool isCustom { get; } = isCustom;

    /// <summary>Whether the player has chosen it.</summary>
    public bool isSelect { get; set; }

    /// <summary>What stands in a record of somebody who wears it.</summary>
    public string Worn => isCustom ? customAvatarPath : avatarId;
}
