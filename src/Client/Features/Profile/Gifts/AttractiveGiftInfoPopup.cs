/*
 * Lists the badge levels once, on the first frame, with a row for each level above zero. The rows
 * get their points from the full list of levels, not from the filtered one.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows to which badges received gifts lead.</summary>
public sealed class AttractiveGiftInfoPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<BadgeLevelInfoCellViewController> _badgeLevelCellPrefab = null!;

    protected override void OnFirstFrame()
    {
        // A level stores where it ends, so what it takes is the maximum of the entry before it: if
        // the first ends at 100, the second requires 100. This needs the list in ascending order.
        var levels = PlayerAttractiveGiftUtility.Levels;
        // below the first level there is no badge yet
        _scroller.Show(
            levels.FindAll(static level => level.level > 0),
            (row, level) => row.SetData(levels.IndexOf(level) is > 0 and var index ? levels[index - 1].maxGiftPoint : 0, level),
            _badgeLevelCellPrefab);
    }
}

/// <summary>A badge, and the points that it takes.</summary>
public sealed class BadgeLevelInfoCellViewController : Component
{
    [FromTemplate] private Text _txtRequiredPoint = null!;
    [FromTemplate(Optional = true)] private Image? _rtBadge;
    [FromTemplate(Optional = true)] private Image? _rtBadgeDecor;
    [FromTemplate] private Image _imgBadgeBg = null!;

    public void SetData(int requiredPoint, PlayerAttractiveLevelSetting levelSetting)
    {
        _txtRequiredPoint.Value = Utilities.FormatNumberWithCommas(requiredPoint);
        _rtBadgeDecor?.ShowLook(levelSetting.badgeDecorId);
        _rtBadge?.ShowLook(levelSetting.badgeId);
        var colors = Admin.clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting.dictBadgeLevelBackgroundColor;
        // Without a readable colour for the badge the background keeps its tint. A null id is
        // replaced because a dictionary lookup throws on null.
        if (colors.TryGetValue(levelSetting.badgeId ?? "", out var text) && SKColor.TryParse(text, out var color))
            _imgBadgeBg.Tint = color;
    }
}
