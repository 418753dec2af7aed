/*
 * Describes a gift and looks for a running event that offers it. SetData checks the small event
 * and then the big one, and the result decides the text, the dates and which button is seen. The
 * button to the event posts a GoToSignal with the target that SetData stored, then closes the
 * popup.
 */
namespace Duskhollow;

/// <summary>Tells where a gift can be won that isn't for sale, and leads there.</summary>
public sealed class AttractiveGiftEventInfoPopup : BasePopup
{
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Text _txtGiftName = null!;
    [FromTemplate] private Text _txtGiftDesc = null!;
    [FromTemplate] private Button _btnOk = null!;
    [FromTemplate] private Button _btnGoToEvent = null!;

    private PopupHomeType _gotoPopupHomeType;

    /// <param name="isViewingOnly">Whether the player can't go to the event from here, as in a match.</param>
    public void SetData(AttractiveGiftItem giftItem, bool isViewingOnly)
    {
        _imgGiftIcon.Sprite = Assets.GetIcon(giftItem.giftId);
        _txtGiftName.Value = Utilities.GetLocalize(giftItem.giftId);
        // Empty dates mean that no running event was found; the text and both buttons below depend
        // on that.
        var (dates, name) = ("", giftItem.eventId);

        if (EventWith(giftItem) is { } small)
            (dates, name, _gotoPopupHomeType) = (Between(small.tsStartDate, small.tsEndDate), "event_small_title_" + small.eventId, PopupHomeType.EventSmall);
        // Checked last, so when both events run, the dates and the target of the big one replace
        // those of the small one.
        if (GlobalData.Get<BigEventData>() is { } big && big.eventId == giftItem.eventId && IsNow(big.tsStartDate, big.tsEndDate))
            (dates, _gotoPopupHomeType) = (Between(big.tsStartDate, big.tsEndDate), PopupHomeType.EventBig);
        _txtGiftDesc.Value = Utilities.GetLocalize(dates == "" ? "ATTRACTIVE_GIFT_ITEM_NOT_BUYABLE_EVENT_NOT_AVAILABLE" : "ATTRACTIVE_GIFT_ITEM_NOT_BUYABLE_EVENT_AVAILABLE")
            .Replace("{event_date}", dates).Replace("{event_id}", Utilities.GetLocalize(name));
        _btnGoToEvent.Object.SetActive(dates != "" && !isViewingOnly);
        // The exact opposite of the condition above, so one of the two buttons is visible and
        // never both.
        _btnOk.Object.SetActive(dates == "" || isViewingOnly);
    }

    /// <summary>The running event that has it, maybe under another name than its own.</summary>
    internal static SmallEventData? EventWith(AttractiveGiftItem gift) =>
        GlobalData.Get<SmallEventData>() is { } small && IsNow(small.tsStartDate, small.tsEndDate)
        && small.exchangeData.Exists(offer => offer.reward.itemId == SendAttractiveGiftPopup.Token(gift)) ? small : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnOk.Clicked += () => Hide();
        _btnGoToEvent.Clicked += () =>
        {
            this.PostEvent(new GoToSignal(_gotoPopupHomeType));
            Hide();
        };
    }

    /// <summary>
    /// The end is exclusive: from 100 to 200, 199 still counts and 200 doesn't. The clock is read
    /// once for both comparisons.
    /// </summary>
    private static bool IsNow(long start, long end) => Utilities.GetServerEstimateDateTimeAsTimestamp() is var now && now >= start && now < end;

    /// <summary>
    /// As the end itself is no longer part of the event, one unit is taken off: an end right at
    /// midnight gives the day before as the last date.
    /// </summary>
    private static string Between(long start, long end) => Utilities.DateSpan(Utilities.TimeStampToDateTime(start), Utilities.TimeStampToDateTime(end - 1));
}
