/*
 * Fills a foldable row with one tappable badge for each distinct id, ordered by a priority table
 * from the client settings. SetData copies the pattern once per badge, and the base class then
 * decides how many are seen.
 */
namespace Duskhollow;

/// <summary>The badges of a player, the most important first.</summary>
public sealed class PlayerBadgeShowcaseView : FoldedShowcase
{
    private const int UsualPriority = 8;

    [FromTemplate] private Pattern<BadgeItem> _badgeItem = null!;
    [FromTemplate] private Box _rtContent = null!;

    /// <param name="chosen">Called when one of them is tapped.</param>
    public void SetData(IEnumerable<string> badges, double giftPoint, Action chosen)
    {
        var order = Admin.clientSettingSystemData.setting.sortItemSetting.dictBadgeSort;
        // Lower-casing comes before Distinct, so "Star" and "star" give one badge. An id without
        // an entry counts as 8: it follows one with 3, and equal priorities keep their incoming
        // order.
        foreach (var id in badges.Select(static id => id.ToLowerInvariant()).Distinct().OrderBy(id => order.GetValueOrDefault(id, UsualPriority)))
        {
            var item = _badgeItem.Copy(_rtContent);
            item.SetBadge(id, giftPoint);
            item.Object.Get<Button>()!.Clicked += chosen;
            Add(item);
        }

        // Folding counts the items, so it has to follow the last Add.
        Fold();
    }
}

/// <summary>One badge.</summary>
public sealed class BadgeItem : Component
{
    [FromTemplate] private Image _imgBorderBadge = null!;
    [FromTemplate] private Image _imgTypeBadge = null!;

    public void SetBadge(string badgeId, double giftPoint) =>
        Utilities.SetBadgeTask(CancellationToken.None, badgeId, Assets, _imgTypeBadge, _imgBorderBadge, giftPoint, true, nameof(BadgeItem));
}
