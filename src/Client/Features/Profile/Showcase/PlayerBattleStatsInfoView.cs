/*
 * Writes the count of wins, losses and draws, each with its share of all matches in whole percent.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>How a player's matches have ended.</summary>
public sealed class PlayerBattleStatsInfoView : Component
{
    [FromTemplate] private Text _txtTotalWin = null!;
    [FromTemplate] private Text _txtWinPercent = null!;
    [FromTemplate] private Text _txtTotalLose = null!;
    [FromTemplate] private Text _txtLosePercent = null!;
    [FromTemplate] private Text _txtTotalDraw = null!;
    [FromTemplate] private Text _txtDrawPercent = null!;

    public void SetData(PlayfabPlayerBattleStatData stats)
    {
        var total = stats.Winner + stats.Loser + stats.Draw;
        foreach (var (number, share, count) in new[] { (_txtTotalWin, _txtWinPercent, stats.Winner), (_txtTotalLose, _txtLosePercent, stats.Loser), (_txtTotalDraw, _txtDrawPercent, stats.Draw) })
        {
            number.Value = count.ToString("N0", CultureInfo.CurrentCulture);
            // Without matches the share would be 0 / 0 and read NaN%, so the template's text
            // stays. Each share is rounded by itself: one win, one loss and one draw show 33%
            // three times, not 100% together.
            if (total > 0)
                share.Value = string.Create(CultureInfo.InvariantCulture, $"{MathF.Round((float)count / total * 100)}%");
        }
    }
}
