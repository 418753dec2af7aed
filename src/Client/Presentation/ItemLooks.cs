namespace Duskhollow;

/// <summary>Shows the looks of items: frames, tags, charms and badges, each by its id.</summary>
public static class ItemLooks
{
    /// <summary>Puts the look of an item into a place, instead of what was there. An empty id leaves the place empty.</summary>
    public static SceneObject? ShowLook(this Box place, string? id)
    {
        Utilities.ClearChild(place.Object);
        return string.IsNullOrEmpty(id) ? null : Assets.LoadSkinPrefab(id, place.Object);
    }

    /// <summary>Puts a player's frame round their picture, with badge and VIP level.</summary>
    /// <param name="isBare">Only the frame, as for players who hide the rest.</param>
    /// <param name="isBadgeOwned">Whether the badge shines.</param>
    public static void ShowFrame(this Box place, PlayfabPlayerAvatar? avatar, int vipLevel, bool isBare = false, bool isBadgeOwned = true)
    {
        var id = avatar?.frame is { Length: > 0 } own ? own.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME;
        if (place.ShowLook(id)?.Get<FrameController>() is not { } frame)
            return;
        frame.IsProfile = true;
        frame.SetVip(isBare ? 0 : vipLevel);
        if (!isBare && avatar?.badge is { Length: > 0 } badge)
            frame.SetBadge(badge, (int)avatar.gift_point, isBadgeOwned);
    }
}
