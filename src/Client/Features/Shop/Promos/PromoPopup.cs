namespace Duskhollow;

/// <summary>An offer that comes by itself. The player can say that it shouldn't come again.</summary>
public abstract class PromoPopup : BasePopup
{
    [FromTemplate] private Toggle _tgDontShowAgain = null!;

    /// <summary>Whether it asks if it may come again.</summary>
    protected void ShowToggle(bool isShown) => _tgDontShowAgain.Object.SetActive(isShown);

    public override void Hide(Action? onComplete = null)
    {
        if (_tgDontShowAgain.Object.ActiveSelf)
            Utilities.SaveDontShowAgainOption(GetType().Name, _tgDontShowAgain.Chosen);
        base.Hide(onComplete);
    }
}
