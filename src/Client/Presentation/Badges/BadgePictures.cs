namespace Duskhollow;

/// <summary>How a badge looks.</summary>
public static class BadgePictures
{
    extension(Utilities)
    {
        /// <summary>Shows a badge: its border, and on it the sign of its kind. Whatever goes wrong is logged, never thrown.</summary>
        /// <param name="isOwned">Whether a badge of a ranked season also tells which.</param>
        public static void SetBadgeTask(
            CancellationToken cancellation,
            string badgeId,
            AssetsManager? assetsManager,
            Image? typeImage,
            Image? borderImage,
            double giftPoint,
            bool isOwned,
            string logTag)
        {
            if (assetsManager is null || !typeImage.Exists() || !borderImage.Exists())
            {
                Log.Error(logTag, "SetBadgeTask invalid input");
                return;
            }

            try
            {
                borderImage.Object.SetActive(true);

                // of an earlier badge nothing stays; the sign of the kind stands within the border in some places, beside it in others
                foreach (var made in borderImage.Object.Children.Where(child => child != typeImage.Object).ToArray())
                    made.DestroyNow();
                if (GlobalData.Get<AllBagItem>()?.allBadges.Find(badge => badge.itemId == badgeId) is not { } data)
                {
                    Log.Error(logTag, $"SetBadgeTask: Can not find badge data with id={badgeId}");
                    borderImage.Object.SetActive(false);
                    return;
                }

                // a badge with a look of its own stands in the place of the pictures
                typeImage.Drawn = borderImage.Drawn = false;
                if (data.isHasAnimPrefab)
                {
                    assetsManager.LoadSkinPrefab(badgeId, borderImage.Object);
                }
                else if (assetsManager.LsBattlePassBadgeId.Contains(badgeId))
                {
                    var made = assetsManager.LoadSkinPrefab(Constant.battle_pass_badge_path, borderImage.Object);
                    var badge = made?.Get<BattlePassBadge>()
                        ?? throw new InvalidOperationException($"Can not load badge battle pass with path {Constant.battle_pass_badge_path} and id: {badgeId}");
                    if (cancellation.IsCancellationRequested)
                        throw new OperationCanceledException(Constant.TASK_CANCELED);
                    badge.SetData(badgeId, giftPoint, assetsManager);
                    badge.Box.Size = new(Constant.BADGE_SIZE_DEFAULT, Constant.BADGE_SIZE_DEFAULT);
                }
                else if (badgeId.Contains("badge_rank"))
                {
                    RankBadge.SetupRankBadge(badgeId, assetsManager, borderImage, Constant.BADGE_SIZE_DEFAULT, isOwned);
                }
                else
                {
                    typeImage.Drawn = borderImage.Drawn = true;
                    if (badgeId.Contains("badge_bp") || badgeId.Contains("badge_event") || badgeId.Contains("badge_zodiac"))
                        SetBadgeWithoutType(badgeId, assetsManager, typeImage, borderImage);
                    else
                        SetBadgeByParts(badgeId, assetsManager, typeImage, borderImage);
                }
            }
            catch (OperationCanceledException)
            {
                // another badge shows by now
            }
            catch (Exception error)
            {
                Log.Error(logTag, $"SetBadgeTask error with msg:{error.Message}");
            }
        }

        /// <summary>Shows a badge that is one picture.</summary>
        public static void SetBadgeWithoutType(string badgeId, AssetsManager assetsManager, Image typeImage, Image borderImage)
        {
            borderImage.Sprite = assetsManager.GetIcon(badgeId);
            typeImage.Object.SetActive(false);
        }
    }

    // "badge", the kind, and the metal of the border; "f" is a kind without a metal
    private static void SetBadgeByParts(string badgeId, AssetsManager assetsManager, Image typeImage, Image borderImage)
    {
        var parts = badgeId.Split('_');
        if (parts.Length > 3)
        {
            SetBadgeWithoutType(badgeId, assetsManager, typeImage, borderImage);
            return;
        }

        if (parts.Length < 2)
            throw new FormatException($"badge wrong format {badgeId}");
        var kind = parts[1].ToLowerInvariant();
        var metal = parts.Length == 3 ? parts[2].ToLowerInvariant() : "f";
        typeImage.Sprite = assetsManager.GetIcon($"badge_{kind}_icon");
        typeImage.Object.SetActive(metal != "f" || badgeId == "badge_noel");
        borderImage.Sprite = assetsManager.GetIcon($"badge_{(metal == "f" ? kind : metal)}");
        if (kind is "halloween2022" or "winter2022")
            SetBadgeWithoutType(badgeId.ToLowerInvariant(), assetsManager, typeImage, borderImage);
    }
}
