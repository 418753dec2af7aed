/*
 * Takes one roll from the button press to the prizes. The click handler checks dice and expiry,
 * asks the service for the result, writes the new place and round into the event and opens the
 * roll popup. Closing that popup starts Walk, which goes on to the wheel, the reward popup or
 * straight to Finish. The hold on Possessions is taken before the request and let go after a
 * failed roll or in Finish, so a new way out of this chain has to let go as well.
 */
namespace Duskhollow;

// The service rolls; the figure walks there, and the game's own numbers follow.
public sealed partial class BigEventGameView
{
    private async void BtnRoll_OnClicked()
    {
        if (_totalCurrency < _price)
        {
            ShowBuyCurrencyPopup();
            return;
        }

        if (NewBigEventMenuController.IsExpired)
        {
            EventScreens.Notice("event_expired");
            return;
        }

        TrackingService.LogEvent($"eb_{_eventData.eventId}_btn_roll");
        _btnRoll.Interactable = false;
        EventScreens.Manager<Possessions>().Hold(this);
        // While the block is active, BtnBack_OnClicked does nothing, so the player cannot leave
        // during the request.
        _goBlock.SetActive(true);
        var roll = await this.Still(RollEventBig());
        _goBlock.SetActive(false);
        _btnRoll.Interactable = true;
        if (roll is null)
        {
            EventScreens.Manager<Possessions>().LetGo(this);
            return;
        }

        // the figure stands there, whatever becomes of the screen
        (_gameData.position, _gameData.round) = (roll.newPosition, roll.round);
        // The tuple above writes into the road inside _eventData, so the event stored here already
        // carries the new place.
        GlobalData.Set(_eventData);
        _rollPopup.Object.SetActive(true);
        _rollPopup.SetData(roll.step, () => Start(routine => Walk(routine, roll)));
    }

    /// <summary>
    /// Null means the roll failed and the player has been told, so the caller only has to tidy up.
    /// </summary>
    private async Task<BigEventRollResult?> RollEventBig()
    {
        HttpResponse<ServerResponseData<BigEventRollResult>>? response = null;
        try
        {
            response = await EventScreens.Api.RollEventBig(_eventData.eventId, gender);
        }
        catch (Exception error)
        {
            Log.Exception(nameof(BigEventGameView), error);
        }

        if (response is { HasError: false, result.data: { } roll })
            return roll;
        // A thrown call leaves response null and ends in the generic popup with an empty code; a
        // response without a result goes to the request error handler.
        var code = response?.result?.message ?? "";
        if (code == "REACH_MAX_ROUND_EVENT_BIG")
            EventScreens.Notice(code);
        else if (response is { result: null })
            EventScreens.Api.OnRequestErrorHandler(response);
        else
            Popups.ShowPopupGenericError($"{Utilities.GetLocalize("roll_failed")}\n{Utilities.GetLocalize(code)}");
        return null;
    }

    private static IEnumerable<(string Id, int Quantity)> PrizesOf(BigEventRollResult roll) => roll.reward.itemId switch
    {
        null or "" => [],
        "spin" => roll.reward.spinReward.Select(static turn => (turn.reward, turn.quantity)),
        var id => [(id, roll.reward.quantity)],
    };

    private async Task Walk(Routine routine, BigEventRollResult roll)
    {
        _goBlock.SetActive(true);
        await _dictGame.MoveCharacter(routine, roll.step);
        _goBlock.SetActive(false);
        if (roll.reward is { itemId: "spin", spinReward.Count: > 0 })
        {
            ShowSpin(roll);
            return;
        }

        // A spin without turns gives no prizes, so OnMoveFinished goes straight to Finish.
        if (roll.reward.itemId == "spin")
            Notices.Show("LUCKY_SPIN_FAILED");
        OnMoveFinished(roll);
    }

    private void OnMoveFinished(BigEventRollResult roll)
    {
        // The service's name for the dice is replaced before summing, so the popup gets the id the
        // client uses.
        var prizes = EventScreens.Sum(PrizesOf(roll).Select(static prize => (prize.Id == Constant.SMALL_EVENT_CURRENCY_SERVER ? "event_big_currency" : prize.Id, prize.Quantity)));
        if (prizes.Count > 0)
            EventScreens.Received(Constant.PATH_EVENT_REWARD_POPUP, prizes, Finish);
        else
            Finish();

        void Finish()
        {
            // The reward popup may close after this view is gone.
            if (!this.Exists())
                return;
            EventScreens.Manager<Possessions>().LetGo(this);
            _dictGame.RefreshData(_gameData.round);
            UpdateRoundData();
        }
    }

    private void ShowSpin(BigEventRollResult roll)
    {
        var wheel = Popups.ShowPopup<SpinBigEventPopup>($"{_eventData.eventId}/{nameof(SpinBigEventPopup)}", UtilityUI.canvasOverlayTf!);
        wheel.SetData(_eventData.spin, roll.reward.spinReward);
        // The prizes wait until the wheel has closed, whether it was played out or skipped.
        wheel.CallbackClosePopup += () =>
        {
            if (this.Exists())
                OnMoveFinished(roll);
        };
    }
}
