namespace Duskhollow;

/// <summary>One of the views of the small event.</summary>
public abstract class SmallEventMenu : Component
{
    [FromTemplate(Optional = true)] private Image? _imgBg;
    [FromTemplate(Optional = true)] private Image? _imgDesBg;

    protected SmallEventPopup MainPopup { get; private set; } = null!;

    protected string EventId => MainPopup.EventId;

    /// <summary>The name of the ground behind the view.</summary>
    protected virtual string Ground => "popup_bg";

    /// <summary>Fills the view with what the popup has.</summary>
    public virtual void SetData(SmallEventPopup popup)
    {
        MainPopup = popup;
        if (_imgBg is not null)
            _imgBg.Sprite = SmallEventUtils.Own(EventId, Ground);
        if (_imgDesBg is not null)
            _imgDesBg.Sprite = SmallEventUtils.Own(EventId, "des_bg");
    }

    /// <summary>The player's money or tickets have changed.</summary>
    public virtual void UpdateCurrency(int currency, int ticket)
    {
    }

    /// <summary>Shows a balance.</summary>
    /// <param name="place">The number of its ground, 1 or 2.</param>
    protected void ShowBalance(SmallEventRewardItem balance, int place, string itemId, int quantity) =>
        balance.SetData(SmallEventUtils.Own(EventId, $"des_cell_{place}"), SmallEventUtils.GetItemSprite(EventId, itemId), quantity);

    /// <summary>Whether the event is still on; if not, the player hears of it.</summary>
    protected bool IsOn()
    {
        if (MainPopup.IsExpired)
            EventScreens.Notice("event_expired");
        return !MainPopup.IsExpired;
    }
}
