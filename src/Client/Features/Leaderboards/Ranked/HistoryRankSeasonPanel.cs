/*
 * Shows the player's ranked seasons as rows. SetData filters into a new list, so the caller's list
 * stays unchanged, and each HistoryRankSeasonItem fills itself from one season: its rank through
 * RankRow, its match counts through Count and its share of wins through RankProfilePlayer.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The ranked seasons that the player has taken part in.</summary>
public sealed class HistoryRankSeasonPanel : Component
{
    [FromTemplate] private Pattern<HistoryRankSeasonItem> _item = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Button _btnClose = null!;

    /// <summary>Shows seasons. Those that ended without a rank are left out.</summary>
    public void SetData(List<Rank.HistorySeasonData> seasons) =>
        _scroller.Show(seasons.FindAll(static season => !string.IsNullOrEmpty(season.rank_name)), static (row, season) => row.SetData(season), _item);

    protected override void OnCreate()
    {
        _btnClose.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(_btnClose);
    }
}

/// <summary>One of the player's seasons.</summary>
public sealed class HistoryRankSeasonItem : RankRow
{
    [FromTemplate] private Text _seasonTxt = null!;
    [FromTemplate] private Text _matchTxt = null!;
    [FromTemplate] private Text _winTxt = null!;
    [FromTemplate] private Text _rateTxt = null!;
    [FromTemplate] private SKColor _colorYellow;
    [FromTemplate] private SKColor _colorBlue;

    public void SetData(Rank.HistorySeasonData season)
    {
        // Not awaited: the texts below are set without waiting for the rank to finish.
        ShowRank((int)season.rank_point, "", true).Forget();
        _seasonTxt.Value = string.Create(
            CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("season")} {season.season_index} ({Utilities.GetYear(season.star_time)} - {Utilities.GetYear(season.end_time)})");
        _matchTxt.Value = Count("already_fought", _colorBlue, (int)season.total_match);
        _winTxt.Value = Count("win", _colorYellow, (int)season.win_match);
        // The word for victory is lowered by the rules of the player's culture, as it follows the
        // rate within one line.
        _rateTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("WinRate"), Utilities.Coloured(_colorYellow, RankProfilePlayer.Rate(season.win_match, season.total_match)))
            + " " + Utilities.GetLocalize("VICTORY").ToLower(CultureInfo.CurrentCulture);
    }

    /// <summary>
    /// Only exactly 1 takes the singular key match.one; 0 and 5 both take match. The figure alone
    /// is coloured, not the words round it.
    /// </summary>
    private static string Count(string key, SKColor colour, int matches) =>
        $"{Utilities.GetLocalize(key)}: {Utilities.Coloured(colour, $"{matches}")} {Utilities.GetLocalize(matches == 1 ? "match.one" : "match")}";
}
