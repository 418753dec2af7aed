/*
 * Fills one row from a single call of SetData: -1 as the number turns on the empty sign and ends
 * there, while other numbers fill the content, with either the season image or the medal's numeral
 * showing.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A row that tells a rank: its medal and its number.</summary>
public sealed class RankItem : Component
{
    private static readonly string[] ranges = ["I", "II", "III", "IV"];

    [FromTemplate] private SceneObject _goEmpty = null!;
    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private Image _imgSeason = null!;
    [FromTemplate] private Text _txtTitle = null!;
    [FromTemplate] private Image _imgMedal = null!;
    [FromTemplate] private Text _txtMedalRange = null!;
    [FromTemplate] private Text _txtRankNumber = null!;
    [FromTemplate] private Text _txtRank = null!;

    /// <param name="medalRange">1 to 4; anything else is the fifth.</param>
    /// <param name="rankNumber">-1 shows the row as empty.</param>
    public void SetData(string title, string sprite, int medalRange, int rankNumber, bool isSeasonRank, string rankText)
    {
        _goEmpty.SetActive(rankNumber == -1);
        if (rankNumber == -1)
            return;
        _imgSeason.Object.SetActive(isSeasonRank);
        _txtMedalRange.Object.SetActive(!isSeasonRank);
        _goContent.SetActive(true);
        _txtTitle.Value = title;
        _imgMedal.Sprite = sprite;
        // Ranges count from 1 and the array from 0, so 1 gives "I" and 4 gives "IV"; 0 or 5 falls
        // outside, where ElementAtOrDefault returns null instead of throwing, and "V" takes over.
        _txtMedalRange.Value = ranges.ElementAtOrDefault(medalRange - 1) ?? "V";
        _txtRank.Value = rankText;
        _txtRankNumber.Value = string.Create(CultureInfo.InvariantCulture, $"# {rankNumber}");
    }
}
