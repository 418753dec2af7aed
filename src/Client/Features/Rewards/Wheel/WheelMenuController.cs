/*
 * Keeps the wheel's screen in step with the service: slots, prices, gifts and the time to the next
 * day. RefreshSpin asks the service, TakeRecords takes the answers from GlobalData into fields,
 * and SetData draws from those fields, so the two go together in this order. Changes of money or
 * of the player's record take the shorter way through ShowNews, which asks the service for
 * nothing. CountDownTime ends in another RefreshSpin, and that starts the next countdown. The one
 * _resetData object is filled anew in place and shared with the reset popup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The dragon's wheel: things on every other slot, outfits between them. The service draws the prizes and takes the price.</summary>
public sealed partial class WheelMenuController : Component
{
    public const string DragonSpin = Constant.DRAGON_SPIN;

    private const string TAG = "DragonWheel";
    private const float FadeSeconds = 0.2f;
    private const long Day = Constant.ONE_DAY_DURATION_IN_SECONDS;

    [FromTemplate] private Text _gemTxt = null!;
    [FromTemplate] private Text _nbSpinTimeTxt = null!;
    [FromTemplate] private Text _refreshedTimeTxt = null!;
    [FromTemplate] private Button _infoBtn = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Button _btnResetSpin = null!;
    [FromTemplate] private WheelProgressRewardCell[] _lsProgressRewardCell = null!;
    [FromTemplate] private WheelRewardCell[] _lsRewardCell = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private readonly ResetSpinData _resetData = new();
    private readonly Dictionary<string, SpinDragonReward> _dictSkin = [];
    private RoiSpinnerSetting _setting = new();
    private PlayerSpinData _player = new();
    private GameInstaller _gameInstaller = null!;
    [Manager] private InventoryManager _inventoryManager = null!;
    [Manager] private Possessions _possessions = null!;
    private Routine? countDown;

    private RoiSpinnerPriceData Price => _setting.LsRoiSpinnerPriceData.FirstOrDefault() ?? new();

    private List<SpinProgressReward> Milestones => _setting.spinProgressRewardData.LsSpinProgressReward;

    private int Turns => (int)_player.playerSpinStates.spinProgress;

    /// <summary>The outfits on the wheel.</summary>
    private List<SpinDragonReward> Offer
    {
        get
        {
            // The player's index picks the group; one out of range, such as 5 among 3 groups,
            // falls back to the first, and no groups at all to an empty list.
            var groups = _setting.LsGroupSkinReward;
            var chosen = (int)_player.playerSpinDailyData.skinRewardIndex;
            return groups.ElementAtOrDefault(chosen) ?? groups.FirstOrDefault() ?? [];
        }
    }

    /// <summary>Shows prices, counters, gifts and prizes as the last answers tell them.</summary>
    public void SetData()
    {
        SetSpinPrice();
        _gemTxt.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);
        ShowTurns();
        for (var i = 0; i < _lsProgressRewardCell.Length; i++)
        {
            _lsProgressRewardCell[i].Object.SetActive(i < Milestones.Count);
            if (i < Milestones.Count)
                _lsProgressRewardCell[i].SetData(Milestones[i], _player);
        }

        ShowPrizes();
    }

    protected override void OnCreate()
    {
        _gameInstaller = GameInstaller.Instance;
        _infoBtn.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("InfoLuckyWheel"));
        _closeBtn.Clicked += Close;
        _btnResetSpin.Clicked += OfferOtherSkins;
        _refreshedTimeTxt.Object.SetActive(false);
        ListenToSpinButtons();
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        // Minus 15 degrees, where a turn to slot 0 comes to rest as well.
        _rtSpinner.Turn = -SlotAngle / 2;
        TakeRecords();
        SetData();
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, OnMoneyUpdate);
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.KEY_DRAGON_SPIN, OnMoneyUpdate);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        // Matches what OnCreate registered. The GlobalData event belongs to no single wheel, and
        // without this it would go on calling one that is gone.
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, OnMoneyUpdate);
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.KEY_DRAGON_SPIN, OnMoneyUpdate);
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
    }

    // the day may have changed since the last visit
    protected override void OnFirstFrame() => RefreshSpin();

    private bool GoBack()
    {
        if (_goResultPopup.Active)
            _closeResultBtn.Click();
        else if (turning is not null)
            Skip();
        else
            Close();
        return true;
    }

    private void Close()
    {
        Assets.UnloadSceneObject(Object);
        _inventoryManager.ReloadDataInventory();
    }

    // a turn whose answer was lost with the line shows as soon as the line is back
    private void OnMoneyUpdate(int balance) => ShowNews();

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(PlayerSpinData))
            ShowNews();
    }

    private void ShowNews()
    {
        // News that comes now is dropped, not queued. A redraw would replace the prizes under a
        // turning wheel; the records stay in GlobalData for the next TakeRecords.
        if (IsBusy || _goResultPopup.Active)
            return;
        TakeRecords();
        SetData();
    }

    private void TakeRecords()
    {
        _setting = GlobalData.Get<RoiSpinnerSetting>() ?? new();
        _player = GlobalData.Get<PlayerSpinData>() ?? new();
        var now = GlobalData.Get<DailyData>()?.estimatedServerTime ?? Utilities.GetTimeStampFromDateTime(GameTime.UtcNow);
        // Written into the object that an open reset popup reads too; a new ResetSpinData here
        // would leave that popup with old numbers.
        _resetData.price = new() { itemId = Price.currencyId, quantity = (int)Price.resetPrice };
        _resetData.maxResetTimes = (int)Price.maxReset;
        // Whole division finds the start of the day, and one Day more its end. With a Day of
        // 86400, a time of 200000 gives 172800 and then 259200; a time exactly on a boundary gets
        // the whole day that begins there.
        _resetData.tsRefresh = (now / Day * Day) + Day;
        _resetData.resetTimes = _resetData.maxResetTimes - (int)_player.playerSpinDailyData.numberResetSpinToday;
    }

    private void ShowTurns() => _nbSpinTimeTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("CountSpinWheel"), Turns.ToString("N0", CultureInfo.CurrentCulture));

    private void ShowPrizes()
    {
        _dictSkin.Clear();
        var (skins, items) = (Offer, _setting.LsItemReward);
        for (var slot = 0; slot < _lsRewardCell.Length; slot++)
        {
            // Even slots take things and odd ones outfits, each list read at half the slot number:
            // slot 5 shows outfit 2, slot 6 thing 3. ShowDrawn goes back the same way with 2 *
            // index.
            var isSkin = slot % 2 == 1;
            var prize = (isSkin ? skins : items).ElementAtOrDefault(slot / 2);
            _lsRewardCell[slot].Object.SetActive(prize is not null);
            if (prize is null)
                continue;
            _lsRewardCell[slot].SetData(prize, isSkin && _inventoryManager.IsSkinOwned(prize.skinId ?? ""), isSkin ? ShowRewardPreviewPopup : null);
            if (!isSkin)
                continue;
            prize.slotIndex = slot;
            if (!_dictSkin.TryAdd(prize.skinId ?? "", prize))
                Log.Error(TAG, "Already have skin in spin");
            // An outfit offered twice keeps both cells, but the later slot wins here, so the wheel
            // turns to that one and ShowOwned renews only its mark.
            _dictSkin[prize.skinId ?? ""] = prize;
        }
    }

    private void ShowOwned()
    {
        foreach (var (skin, prize) in _dictSkin)
            _lsRewardCell[prize.slotIndex].SetSkinOwned(_inventoryManager.IsSkinOwned(skin));
    }

    private void ShowRewardPreviewPopup(string skinId)
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_SMALL_EVENT_REWARD_POPUP, UtilityUI.LowPopupContainerTf!);
        popup.Get<EventRewardPopup>()!.SetData([new() { itemId = skinId, quantity = 1 }], Utilities.GetLocalize("preview_reward"), "", false, null);
    }

    private void OfferOtherSkins()
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_RESET_SPIN_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ResetLuckySpinPopup>()!.SetData(_resetData, RefreshSpin, Price.currencyId);
    }

    private async void RefreshSpin()
    {
        // nobody turns a wheel that is about to change
        isAsking = true;
        _goLoading.SetActive(true);
        SetSpinButtons(false);
        var isRead = await Playfab.PlayerService.GetDragonSpin();
        await Playfab.PlayerService.GetDragonSpinPlayerData();
        // Cleared before SetData, which would leave the turn buttons off otherwise.
        isAsking = false;
        if (!this.Exists())
            return;
        _goLoading.SetActive(false);
        TakeRecords();
        SetData();
        // After a failed read an empty setting says nothing about the wheel, so only a good answer
        // is reported.
        if (isRead && _setting.LsRoiSpinnerPriceData.Count == 0)
        {
            Log.Error(TAG, "the wheel has no price");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("UNKNOWN_ERROR"));
        }

        // Only one countdown may live, or each would ask the service anew at the end of the day.
        countDown?.Stop();
        countDown = Start(CountDownTime);
    }

    private async Task CountDownTime(Routine routine)
    {
        // the player's own turns may be read anew before the whole wheel is
        var end = _resetData.tsRefresh;
        _refreshedTimeTxt.Object.SetActive(true);
        // Runs on at 0, so the wheel is asked only once the day is over: with end at 259200 the
        // loop leaves at 259201. Reading tsRefresh here instead would see it move a day ahead at
        // midnight, and the wait would begin again.
        while (end - GlobalData.Get<DailyData>()?.estimatedServerTime is >= 0 and var left)
        {
            _refreshedTimeTxt.Value = Utilities.NewIn("Refresh_In_Hours", left);
            await routine.Seconds(1);
        }

        // A refresh during a turn would change slots and records that the running turn still uses.
        await routine.Until(() => !IsBusy);
        RefreshSpin();
    }
}
