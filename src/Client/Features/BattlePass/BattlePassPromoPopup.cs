/*
 * Fills the popup with a stock banner, swaps in the picture at the pass's bannerUrl once it has
 * loaded, and leads to the pass from its button. Each way of closing that runs Hide stores the
 * state of the toggle first.
 */
namespace Duskhollow;

/// <summary>Says that there is a pass, and leads to it.</summary>
public sealed class BattlePassPromoPopup : BasePopup
{
    [FromTemplate] private Image _imgBanner = null!;
    [FromTemplate] private Button _btnGoToMonthlyCard = null!;
    [FromTemplate] private Toggle _toggleDontShowAgain = null!;

    public override void Hide(Action? onComplete = null)
    {
        Utilities.SaveDontShowAgainOption(nameof(BattlePassPromoPopup), _toggleDontShowAgain.Chosen);
        base.Hide(onComplete);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _imgBanner.Sprite = MonthlyCardPromoPopup.Banner(Assets, "Banner_BattlePass_");
        if (GlobalData.Get<BattlePassResponse>()?.bannerUrl is { Length: > 0 } season)
            _gameInstaller.GetManager<NewsManager>().DownloadNewsImage(season, season, picture =>
            {
                // The load may bring nothing or end after the popup is gone; the stock banner then
                // stays.
                if (picture is not null && this.Exists())
                    _imgBanner.Show(picture);
            });
        _btnGoToMonthlyCard.Clicked += () =>
        {
            Popups.ShowBattlePassPopup();
            Hide();
        };
    }
}
