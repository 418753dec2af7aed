using System.Globalization;

namespace Duskhollow;

/// <summary>The piggy breaks, and its gems are the player's.</summary>
public sealed class PigSaveBreakPopup : BasePopup
{
    private const float LookSeconds = 4;

    [FromTemplate] private Text _txtGem = null!;

    /// <summary>Shows the saved gems, and books them.</summary>
    public void SetData(int gemSave)
    {
        _txtGem.Value = "+" + gemSave.ToString("N0", CultureInfo.CurrentCulture);
        CurrencyManager.Instance.Earn(Currency.GEM, gemSave);
    }

    protected override void OnFirstFrame() => Later(() => closeBtn!.Object.SetActive(true), LookSeconds);
}
