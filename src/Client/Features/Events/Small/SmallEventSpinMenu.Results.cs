/*
 * Plays the results that Spin has put into _lsReward and then books them. PlayResults turns the
 * wheel to each slot and opens boxes on the way; its end and SkipSpin both lead to FinishSpin,
 * which shows the sum. UpdateAfterSpin does the booking and empties the list, so it may be called
 * again, as when the menu is left, without counting anything twice.
 */
namespace Duskhollow;

// The service has drawn; the wheel shows it, one result after the other.
public sealed partial class SmallEventSpinMenu
{
    private const float _spinOneTime = 1;
    private const int FullTurns = 720;

    private List<SmallEventSpinRewardItem> _lsReward = [];
    private Routine? _coSpin;

    private async Task PlayResults(Routine routine)
    {
        var slots = MainPopup.SpinData.rewardData;
        for (var i = 0; i < _lsReward.Count; i++)
        {
            var result = _lsReward[i];
            var index = slots.FindIndex(slot => slot.spinId == result.spinId);
            if (index < 0)
            {
                // it is won all the same, only the wheel doesn't know it
                Notices.Show("LUCKY_SPIN_FAILED");
                break;
            }

            // Counts the turns still to come: with ten results it is 9 during the first and 0
            // during the last.
            ShowTimeLeft(_lsReward.Count - i - 1);
            lights.Chase();
            Sounds.PlaySound(AUDIOLIST.spin_new_year);
            // Drops whole turns but keeps the sign: -855 becomes -135, which looks the same. The
            // next target is at or below -720, so the wheel always makes more than one full turn
            // in the same direction.
            _rtSpinner.Turn %= 360;
            // For slot 3 of 8 the angle is 3 * 360 / 8 = 135, and the wheel turns to -(135 + 720)
            // = -855. Multiplying first keeps the whole-number division from losing more than a
            // part of a degree.
            await routine.For(_rtSpinner.TurnTo(-((index * 360 / _lsItemSpin.Length) + FullTurns), _spinOneTime).Ease(Ease.InOutCubic));
            await routine.Seconds(0.2f);
            Sounds.PlaySound(AUDIOLIST.spin_choose);
            _lsItemSpin[index].PlayAnim();
            lights.Blink();
            await routine.Seconds(0.5f);
            if (result.grant is { } contents)
                await OpenBox(routine, result, contents);
        }

        FinishSpin();
    }

    private async Task OpenBox(Routine routine, SmallEventSpinRewardItem box, GrantedItemsResult contents)
    {
        var isClosed = false;
        // it books what is inside, so that it doesn't count again at the end
        box.isOpened = true;
        Popups.ShowGrantedReward(contents, () => isClosed = true);
        await routine.Until(() => isClosed);
    }

    private void SkipSpin()
    {
        _btnSkip.Interactable = false;
        // Stopped first, or the routine would play on and finish a second time.
        _coSpin?.Stop();
        FinishSpin();
    }

    private void FinishSpin()
    {
        lights.Wait();
        BeIdle();
        // a single box has shown everything already
        if (_lsReward is [{ isOpened: true }])
            UpdateAfterSpin();
        else
            EventScreens.Received(
                Constant.PATH_SMALL_EVENT_REWARD_POPUP,
                EventScreens.Sum(_lsReward.SelectMany(Contents).Select(part => (SmallEventUtils.GetItemSprite(EventId, part.Id), part.Quantity))),
                UpdateAfterSpin);
    }

    private static IEnumerable<(string Id, int Quantity)> Contents(SmallEventSpinRewardItem result)
    {
        if (result.grant is not { } inside)
            return [(result.reward, result.quantity)];
        // An item that contains others is replaced by them, so a box inside the grant isn't
        // counted beside its contents.
        var things = inside.lsGrantedItem.SelectMany(static item => item.lsContainedItem.Count > 0 ? item.lsContainedItem : [item]);
        return [.. things.Select(static item => (item.itemId, item.quantity)), .. inside.lsGrantedCurrency.Select(static money => (money.currencyId, money.quantity))];
    }

    /// <summary>The game's own numbers follow what the service has given; once for each turn.</summary>
    private void UpdateAfterSpin()
    {
        var parts = EventScreens.Sum(_lsReward.Where(static result => !result.isOpened).SelectMany(Contents));
        // Emptied before anything is booked, so a further call finds nothing to add.
        _lsReward = [];
        // Releases the Hold that Spin took, before the earnings below are booked.
        EventScreens.Manager<Possessions>().LetGo(this);
        foreach (var part in parts)
            if (part.itemId == Constant.SMALL_EVENT_CURRENCY_SERVER)
                MainPopup.AddCurrency(part.quantity);
            else if (CurrencyManager.Instance.IsCurrency(part.itemId))
                CurrencyManager.Instance.Earn(part.itemId, part.quantity);
            else
                Win(part.itemId);
    }

    private void Win(string skin)
    {
        // Cells and slots are paired by position. The slot is marked as owned before ShowChances
        // runs, which then gives it a chance of 0.
        foreach (var (cell, slot) in _lsItemSpin.Zip(MainPopup.SpinData.rewardData))
            if (slot.isSkin && slot.reward == skin)
            {
                slot.isLimit = true;
                cell.SetSkinOwned(true);
            }

        ShowChances();
        MainPopup.AddSkinToInventory(skin);
    }
}
