/*
 * Fills the older leaderboards from lists that the caller has already put together. Each
 * controller hands its rows to `TableView`, with the cell pattern to use and a small function that
 * passes an item to the cell's SetData. The trophy boards have one kind of row each, while the top
 * ranking board takes three kinds and remembers in `rankType` which one it was given last.
 */
namespace Duskhollow;

/// <summary>The older board of the players' trophies.</summary>
public sealed class LeaderboardTrophyViewController : Component
{
    [FromTemplate] private List TableView = null!;
    [FromTemplate] private Pattern<LeaderboardCell> prefab_leaderboard_cell = null!;

    public void Init(List<ItemLeaderboard> rows) => TableView.Show(rows, static (cell, item) => cell.SetData(item), prefab_leaderboard_cell);
}

/// <summary>The older board of the clans' trophies.</summary>
public sealed class LeaderboardTrophyClanViewController : Component
{
    [FromTemplate] private List TableView = null!;
    [FromTemplate] private Pattern<LeaderboardClanCell> prefab_leaderboard_cell = null!;

    public void Init(List<ItemLeaderboardClan> rows) => TableView.Show(rows, static (cell, item) => cell.SetData(item), prefab_leaderboard_cell);
}

/// <summary>The older boards of the loved, the ranked and the rich, of which one shows.</summary>
public sealed class LeaderboardTopRankingViewController : Component
{
    [FromTemplate] private List TableView = null!;
    [FromTemplate] private Pattern<LeaderboardATCell> prefab_leaderboard_cell_attracktive = null!;
    [FromTemplate] private Pattern<LeaderboardRankingCell> prefab_leaderboard_cell_ranking = null!;
    [FromTemplate] private Pattern<LeaderboardRickerCell> prefab_leaderboard_cell_ricker = null!;

    public enum RANKINGTYPE
    {
        /// <summary>
        /// The value of `rankType` until the first Init.
        /// </summary>
        NONE = 0,
        ATTRACKTIVE = 1,
        RANKING = 2,
        RICK = 3,
    }

    /// <summary>Which board shows.</summary>
    public RANKINGTYPE rankType { get; private set; }

    /// <summary>
    /// The item type of the list picks the overload, and with it the board: a list of
    /// ItemLeaderboardRicker gives RICK and the ricker cells.
    /// </summary>
    public void Init(List<ItemLeaderboardAT> rows) => Show(RANKINGTYPE.ATTRACKTIVE, rows, static (cell, item) => cell.SetData(item), prefab_leaderboard_cell_attracktive);

    public void Init(List<ItemLeaderboardRanking> rows) => Show(RANKINGTYPE.RANKING, rows, static (cell, item) => cell.SetData(item), prefab_leaderboard_cell_ranking);

    public void Init(List<ItemLeaderboardRicker> rows) => Show(RANKINGTYPE.RICK, rows, static (cell, item) => cell.SetData(item), prefab_leaderboard_cell_ricker);

    /// <summary>
    /// The three kinds share one table, so type, fill function and pattern have to belong together;
    /// a later Init replaces `rankType` as well as the rows.
    /// </summary>
    private void Show<TCell, TItem>(RANKINGTYPE type, List<TItem> rows, Action<TCell, TItem> fill, Pattern<TCell> pattern)
        where TCell : class
    {
        rankType = type;
        TableView.Show(rows, fill, pattern);
    }
}
