using System.Globalization;

namespace Duskhollow;

public enum AchievementType
{
    bronze = 1,
    silver = 2,
    gold = 3,
    diamond = 4,
}

/// <summary>Wins in one role. Ninety lead to the next medal, thirty to the next star.</summary>
public sealed record AchievementDetail(string roleName, int numberWinners)
{
    private const int WinsForMedal = 90;
    private const int WinsForStar = 30;

    public AchievementType Medal => (AchievementType)Math.Clamp(numberWinners / WinsForMedal + 1, 1, (int)AchievementType.diamond);

    public int Stars => Math.Clamp((numberWinners - ((int)Medal - 1) * WinsForMedal) / WinsForStar + 1, 1, 3);

    /// <summary>The wins that the next star takes; a full medal of the last kind has none left.</summary>
    public int NextStar => ((int)Medal - 1) * WinsForMedal + WinsForStar * (this is { Medal: AchievementType.diamond, Stars: 3 } ? 2 : Stars);

    /// <summary>All roles with wins, the best first.</summary>
    public static List<AchievementDetail> Of(PlayfabPlayerBattleStatData? stats) =>
    [
        .. (stats?.WinnerAs ?? []).Where(static wins => wins.Key != "undefined" && wins.Value > 0)
            .OrderByDescending(static wins => wins.Value).Select(static wins => new AchievementDetail(wins.Key, wins.Value)),
    ];

    /// <summary>Shows the medal, its stars and the role on it.</summary>
    public void Draw(Image role, Image medal, SceneObject second, SceneObject third)
    {
        role.Sprite = Assets.GetIcon(roleName.ToUpperInvariant());
        medal.Sprite = Assets.GetIcon($"achievement_{Medal}");
        second.SetActive(Stars > 1);
        third.SetActive(Stars > 2);
    }
}

/// <summary>The medals for wins in the roles.</summary>
public sealed class PlayerAchievementInfoView : FoldedShowcase
{
    [FromTemplate] private Pattern<AchievementItem> _achievementItem = null!;
    [FromTemplate] private Box _rtAllAchievementPanel = null!;

    private IReadOnlyList<AchievementDetail>? shown;

    /// <summary>The player wants to see the wins one by one.</summary>
    public event Action? Asked;

    public void SetData(IReadOnlyList<AchievementDetail> wins)
    {
        // the same ones stay unfolded
        if (shown?.SequenceEqual(wins) == true)
            return;
        shown = wins;
        Clear();
        foreach (var role in wins)
        {
            var item = _achievementItem.Copy(_rtAllAchievementPanel);
            item.SetData(role, () => Asked?.Invoke());
            Add(item);
        }

        Fold();
    }
}

/// <summary>One medal.</summary>
public sealed class AchievementItem : Component
{
    [FromTemplate] private Image roleImg = null!;
    [FromTemplate] private Image achievementImg = null!;
    [FromTemplate] private SceneObject star_2 = null!;
    [FromTemplate] private SceneObject star_3 = null!;

    public void SetData(AchievementDetail wins, Action asked)
    {
        wins.Draw(roleImg, achievementImg, star_2, star_3);
        Object.Get<Button>()!.Clicked += asked;
    }
}

/// <summary>The wins role by role.</summary>
public sealed class AchievementDetailViewController : Component
{
    [FromTemplate] private List TableView = null!;

    public List<AchievementDetail> achievements { get; set; } = [];

    public void LoadScroll() => TableView.Show<AchievementDetailCell, AchievementDetail>(achievements, static (row, wins) => row.SetData(wins));
}

/// <summary>Wins in one role, and the way to the next star.</summary>
public sealed class AchievementDetailCell : Component
{
    [FromTemplate] private Text roleNameTxt = null!;
    [FromTemplate] private Text winsTxt = null!;
    [FromTemplate] private Text currentWinsTxt = null!;
    [FromTemplate] private Text levelUpWinsTxt = null!;
    [FromTemplate] private SceneObject star_2 = null!;
    [FromTemplate] private SceneObject star_3 = null!;
    [FromTemplate] private Image roleImg = null!;
    [FromTemplate] private Image achievementImg = null!;
    [FromTemplate] private Bar slider = null!;

    public void SetData(AchievementDetail item)
    {
        item.Draw(roleImg, achievementImg, star_2, star_3);
        var role = Utilities.GetLocalize(item.roleName.ToUpperInvariant());
        roleNameTxt.Value = role;
        winsTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("wins_as"), role);
        currentWinsTxt.Value = item.numberWinners.ToString("N0", CultureInfo.CurrentCulture);
        levelUpWinsTxt.Value = item.NextStar.ToString("N0", CultureInfo.CurrentCulture);
        slider.Amount = Math.Min(1, (float)item.numberWinners / item.NextStar);
    }
}
