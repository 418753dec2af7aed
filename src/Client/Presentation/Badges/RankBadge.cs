using System.Globalization;

namespace Duskhollow;

/// <summary>A badge of a ranked season, with the season's number.</summary>
public sealed class RankBadge : Component
{
    [FromTemplate] private Image _badgeImg = null!;
    [FromTemplate] private Text _pointTxt = null!;

    /// <summary>Makes a badge of a size within a parent.</summary>
    public static RankBadge SetupRankBadge(string idBadge, AssetsManager assetsManager, Box parent, float badgeSize, bool isShowSeason)
    {
        var badge = assetsManager.LoadSkinPrefab(Constant.RANK_BADGE_PATH, parent.Object)?.Get<RankBadge>()
            ?? throw new InvalidOperationException($"Can not load {Constant.RANK_BADGE_PATH}");
        badge.Box.Size = new(badgeSize, badgeSize);
        badge.SetData(idBadge, assetsManager, isShowSeason);
        return badge;
    }

    /// <summary>The last piece of the id is the season.</summary>
    public void SetData(string badgeId, AssetsManager assetsManager, bool isShowSeason)
    {
        var piece = badgeId.Split('_')[^1];
        var known = int.TryParse(piece, CultureInfo.InvariantCulture, out var season);
        _badgeImg.Sprite = assetsManager.GetIcon(known ? badgeId.Replace("_" + piece, "") : badgeId);
        _pointTxt.Value = (known ? season : 1).ToString(CultureInfo.InvariantCulture);
        _pointTxt.Object.SetActive(isShowSeason);
    }
}
