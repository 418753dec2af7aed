using System.Globalization;

namespace Duskhollow;

/// <summary>A row of a list with somebody's rank: emblem, name and stars, at rest.</summary>
public abstract class RankRow : CellView
{
    [FromTemplate] private Image _rankIcon = null!;
    [FromTemplate] private Text _rankTxt = null!;
    [FromTemplate] private List<SceneObject> _lsStar4 = null!;
    [FromTemplate] private SceneObject _groupNormalStar4 = null!;
    [FromTemplate] private List<SceneObject> _lsStar = null!;
    [FromTemplate] private SceneObject _groupNormalStar = null!;
    [FromTemplate] private Text _starTxt = null!;
    [FromTemplate] private SceneObject _groupMasterStar = null!;

    private readonly Latest fill = new();

    /// <summary>Shows the rank that a number of points means. A row that shows somebody else by then keeps that.</summary>
    /// <param name="playerId">Empty for the signed-in player.</param>
    /// <param name="needReload">Whether the board is read anew.</param>
    protected async Task ShowRank(int points, string playerId, bool needReload)
    {
        var mine = fill.Next();
        _groupNormalStar4.SetActive(false);
        _groupNormalStar.SetActive(false);
        _groupMasterStar.SetActive(false);
        var rank = await this.Still(LeaderboardUtil.GetRankData(Playfab, Admin, points, playerId, needReload));
        if (mine.IsOver)
            return;
        var name = Utilities.GetLocalize(rank.rank.ToString());
        _rankIcon.Sprite = Assets.GetIcon(rank.rank.ToString());
        if (rank.rank > RankType.veteran)
        {
            _starTxt.Value = rank.sub_rank_point.ToString(CultureInfo.InvariantCulture);
            _groupMasterStar.SetActive(true);
            _rankTxt.Value = name;
            return;
        }

        var (stars, group) = rank.rank <= RankType.silver ? (_lsStar4, _groupNormalStar4) : (_lsStar, _groupNormalStar);
        for (var i = 0; i < stars.Count; i++)
            stars[i].SetActive(rank.sub_rank_point > i);
        group.SetActive(true);
        _rankTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{name} {rank.sub_rank}");
    }
}
