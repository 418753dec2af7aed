/*
 * Sells a reset of the wheel's outfits while today's resets last, and otherwise counts down to the
 * next day. SetData picks one of the two states, and the reset button then either pays or only
 * closes the popup. The popup keeps the wheel's own ResetSpinData object, so what the wheel writes
 * into it shows here at the next reading. After a paid reset the player's record is counted up
 * before the callback runs, so the wheel finds the reset already entered.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Puts other outfits on the dragon's wheel, a few times a day.</summary>
public sealed class ResetLuckySpinPopup : BasePopup
{
    [FromTemplate] private Text _txtDes = null!;
    [FromTemplate] private Text _txtNotice = null!;
    [FromTemplate] private Text _txtTime = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtOk = null!;
    [FromTemplate] private Button _btnReset = null!;

    private ResetSpinData _data = new();
    private Action? _cbSuccess;
    private string _currencyId = "";

    /// <summary>
    /// Without DailyData tsRefresh stands in for the time, which gives 0; a time past the refresh
    /// gives 0 too.
    /// </summary>
    private long Remaining => Math.Max(0, _data.tsRefresh - (GlobalData.Get<DailyData>()?.estimatedServerTime ?? _data.tsRefresh));

    private bool IsAvailable => _data.resetTimes >= 1;

    /// <param name="data">The wheel's own record, which goes on counting here.</param>
    /// <param name="cbSuccess">Reads the new outfits.</param>
    public void SetData(ResetSpinData data, Action? cbSuccess, string currencyId)
    {
        (_data, _cbSuccess, _currencyId) = (data, cbSuccess, currencyId);
        _txtOk.Object.SetActive(!IsAvailable);
        _txtPrice.Object.SetActive(IsAvailable);
        if (IsAvailable)
        {
            _txtDes.Value = Utilities.GetLocalize("lucky_spin_reset_des");
            _txtNotice.Value = Utilities.GetLocalize("lucky_spin_reset_limit");
            _txtTime.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("lucky_spin_reset_amount"), Number(data.resetTimes), Number(data.maxResetTimes));
            _txtPrice.Value = Number(data.price.quantity);
            return;
        }

        _txtDes.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("lucky_spin_reset_invalid"), Number(data.maxResetTimes));
        _txtNotice.Value = "";
        Start(CountDownTime);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnReset.Clicked += BtnReset_OnClicked;
    }

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    private async Task CountDownTime(Routine routine)
    {
        // at midnight the wheel may hear first of the new day
        do
        {
            // Written before the first test, so even a wait of 0 shows for one pass. When the
            // wheel moves tsRefresh on by a day, Remaining jumps up again, and only the test of
            // IsAvailable ends the loop.
            _txtTime.Value = Utilities.NewIn("lucky_spin_wait_time", Remaining);
            await routine.Seconds(1);
        }
        while (!IsAvailable && Remaining >= 1);
        _data.resetTimes = _data.maxResetTimes;
        SetData(_data, _cbSuccess, _currencyId);
    }

    private async void BtnReset_OnClicked()
    {
        if (!IsAvailable)
        {
            Hide();
            return;
        }

        if (!CurrencyManager.Instance.HasEnough(_data.price.itemId, _data.price.quantity))
        {
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
            return;
        }

        // Stays off during the request, so a second click cannot send another; only a failed
        // answer turns it on again, as success hides the popup.
        _btnReset.Interactable = false;
        var response = await Playfab.ApiService.ResetRoiSpinner(WheelMenuController.DragonSpin, _currencyId);
        if (response.HasError)
        {
            if (this.Exists())
                _btnReset.Interactable = true;
            return;
        }

        CurrencyManager.Instance.Consume(_data.price.itemId, _data.price.quantity, "");
        Notices.Show("RESET_SPIN_SUCCESS", 1.5f);
        if (GlobalData.Get<PlayerSpinData>() is { } player)
        {
            player.playerSpinDailyData.lastResetTime = Utilities.GetTimeStampFromDateTime(GameTime.UtcNow);
            // The wheel reckons the resets left as maxResetTimes less this number: of 3, with 1
            // used, 2 are left before this line and 1 after it.
            player.playerSpinDailyData.numberResetSpinToday++;
            GlobalData.Set(player);
        }

        // Runs even when the popup has gone during the request, since the reset is paid by then.
        _cbSuccess?.Invoke();
        if (this.Exists())
            Hide();
    }
}
