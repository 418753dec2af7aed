/*
 * Runs the paid turns of the wheel, from the click to the list of winnings. TrySpin checks the
 * money, StartSpin asks the service, Book writes price and winnings into the local records,
 * ShowDrawn turns the answer into slots and cells, and SpinWheel plays them one by one. The end of
 * SpinWheel and Skip both lead to UpdateAfterSpin, which frees the wheel again. isAsking covers
 * the request and turning the show; while either is set, StartSpin refuses and ShowNews leaves the
 * records alone. Prices and currency come from SetSpinPrice, which has to run again after the
 * records change.
 */
using System.Globalization;

namespace Duskhollow;

// One turn or ten: paid, drawn by the service, shown one after the other.
public sealed partial class WheelMenuController
{
    private const int _nbSpinSlots = 12;
    private const float SlotAngle = 360f / _nbSpinSlots;
    private const int FullTurns = 720;
    private const float _spinTime = 1.2f;
    private const float LastLook = 0.6f;
    private const int Many = 10;

    [FromTemplate] private Box _rtSpinner = null!;
    [FromTemplate] private Button _spinOneBtn = null!;
    [FromTemplate] private Button _spinTenBtn = null!;
    [FromTemplate] private Button _skipBtn = null!;
    [FromTemplate] private SceneObject _goSpinOneFreeNotification = null!;
    [FromTemplate] private Image _imgSpinOnePriceIcon = null!;
    [FromTemplate] private Image _imgSpinTenPriceIcon = null!;
    [FromTemplate] private Image _imgSpinTenPriceAgainIcon = null!;
    [FromTemplate] private Text _spinOnePriceTxt = null!;
    [FromTemplate] private Text _spinTenPriceTxt = null!;
    [FromTemplate] private Text _spinTenPriceAgainTxt = null!;
    [FromTemplate] private SceneObject _goSpinBanner = null!;
    [FromTemplate] private SceneObject _goSpinResult = null!;
    [FromTemplate] private WheelResultCell[] _lsResultCell = null!;
    [FromTemplate] private SceneObject _goResultPopup = null!;
    [FromTemplate] private WheelResultCell[] _lsBigResultCell = null!;
    [FromTemplate] private Button _closeResultBtn = null!;
    [FromTemplate] private Button _spinTenAgainBtn = null!;

    private readonly List<ResultData> _lsResultData = [];
    private string _currencyType = Currency.GEM;
    private int _spinOnePrice;
    private int _spinTenPrice;
    private bool isAsking;
    private Routine? turning;

    private bool IsBusy => isAsking || turning is not null;

    /// <summary>
    /// Book raises the number, so the price for a first turn is gone at the next SetSpinPrice.
    /// </summary>
    private bool IsFirstTime => _player.playerSpinDailyData.numberSpinToday <= 0;

    private void ListenToSpinButtons()
    {
        _spinOneBtn.Clicked += () => TrySpin(1);
        _spinTenBtn.Clicked += () => TrySpin(Many);
        _spinTenAgainBtn.Clicked += () =>
        {
            // Checked before the popup closes, so that a player who is short keeps the results in
            // view.
            if (!HasEnoughCurrency(_spinTenPrice))
                return;
            _closeResultBtn.Click();
            StartSpin(Many);
        };
        _closeResultBtn.Clicked += () => _goResultPopup.SetActive(false);
        _skipBtn.Clicked += Skip;
    }

    // as long as there is a key, turns are paid with keys
    private void SetSpinPrice()
    {
        // One key is enough to leave gems out: with 3 keys ten turns still cost 10 keys, the label
        // reads 3/10 and the button goes silent. With no key left both prices come from the
        // setting.
        var keys = CurrencyManager.Instance.Quantity(Currency.KEY_DRAGON_SPIN);
        _currencyType = keys > 0 ? Currency.KEY_DRAGON_SPIN : Currency.GEM;
        (_spinOnePrice, _spinTenPrice) = keys > 0
            ? (IsFirstTime ? 0 : 1, Many)
            : ((int)(IsFirstTime ? Price.firstTimePrice : Price.oneTimePrice), (int)Price.tenTimesPrice);
        _spinOnePriceTxt.Value = _spinOnePrice < 1 ? Utilities.GetLocalize("free") : PriceText(_spinOnePrice);
        _spinTenPriceTxt.Value = _spinTenPriceAgainTxt.Value = PriceText(_spinTenPrice);
        _imgSpinOnePriceIcon.Object.SetActive(_spinOnePrice >= 1);
        _imgSpinOnePriceIcon.Sprite = _imgSpinTenPriceIcon.Sprite = _imgSpinTenPriceAgainIcon.Sprite = Assets.GetIcon(_currencyType.ToLowerInvariant());
        _goSpinOneFreeNotification.SetActive(IsFirstTime);
        _spinTenBtn.SetState("silent", CurrencyManager.Instance.Quantity(_currencyType) < _spinTenPrice);
        _spinTenAgainBtn.SetState("silent", CurrencyManager.Instance.Quantity(_currencyType) < _spinTenPrice);
        SetSpinButtons(!IsBusy);

        string PriceText(int price) => keys > 0 ? $"{keys}/{price}" : price.ToString("N0", CultureInfo.CurrentCulture);
    }

    // without prizes there is nothing to pay for
    private void SetSpinButtons(bool areOn) =>
        _spinOneBtn.Interactable = _spinTenBtn.Interactable = areOn && _setting.LsItemReward.Count > 0 && _setting.LsRoiSpinnerPriceData.Count > 0;

    private bool HasEnoughCurrency(int price)
    {
        if (CurrencyManager.Instance.Quantity(_currencyType) >= price)
            return true;
        Notices.Show(_currencyType == Currency.GEM ? "NOT_ENOUGH_GEM" : "NOT_ENOUGH_KEY", 1.5f);
        Sounds.PlaySound("not_ready");
        return false;
    }

    private void TrySpin(int quantity)
    {
        if (HasEnoughCurrency(quantity == 1 ? _spinOnePrice : _spinTenPrice))
            StartSpin(quantity);
    }

    private async void StartSpin(int quantity)
    {
        if (IsBusy)
            return;
        // Set before the first await, so a second click finds the wheel busy. Book runs while it
        // still stands, so money and data events that arrive meanwhile do not make ShowNews redraw
        // halfway.
        isAsking = true;
        _goLoading.SetActive(true);
        SetSpinButtons(false);
        var response = await Playfab.ApiService.SpinRoiSpinner(quantity, Price.currencyId, DragonSpin);
        var results = response.HasError ? null : response.result?.data;
        if (results is not null)
            Book(results, quantity);
        isAsking = false;
        if (!this.Exists())
            return;
        _goLoading.SetActive(false);
        if (results is null || !ShowDrawn(results))
        {
            SetSpinButtons(true);
            return;
        }

        // what was won shows only when the wheel has told it
        _possessions.Hold(this);
        turning = Start(SpinWheel);
    }

    // whoever leaves while the wheel turns has won all the same
    private void Book(List<SpinResult> results, int quantity)
    {
        // The price is the one SetSpinPrice last put on the button; 0 is a free turn and skips
        // Consume.
        var price = quantity == 1 ? _spinOnePrice : _spinTenPrice;
        if (price > 0)
            CurrencyManager.Instance.Consume(_currencyType, price, "spin_dragon_wheel");
        // Written between Consume and Earn, so the price shows at once but gems won do not give
        // the result away.
        if (this.Exists())
            _gemTxt.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);
        foreach (var result in results)
            CurrencyManager.Instance.Earn(result.reward, result.quantity);
        // Both numbers grow by the prizes that came, not by the turns asked for.
        _player.playerSpinStates.spinProgress += results.Count;
        _player.playerSpinDailyData.numberSpinToday += results.Count;
        GlobalData.Set(_player);
    }

    /// <summary>
    /// Fills _lsResultData and the cells, or returns false at the first result without a slot; what
    /// was filled by then is cleared at the next call.
    /// </summary>
    private bool ShowDrawn(List<SpinResult> results)
    {
        _lsResultData.Clear();
        foreach (var cell in _lsResultCell.Concat(_lsBigResultCell))
            cell.Object.SetActive(false);
        foreach (var result in results)
        {
            // A reward id found among the outfits decides the slot by itself, so index matters
            // only for things. Things stand on the even slots: index 3 gives slot 6, while an
            // outfit brings the slot that ShowPrizes gave it.
            var skin = _dictSkin.GetValueOrDefault(result.reward);
            if (skin is null && (result.index < 0 || result.index >= _setting.LsItemReward.Count))
            {
                Log.Error(TAG, $"there is no prize {result.index}");
                Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
                return false;
            }

            var i = _lsResultData.Count;
            var quantity = skin is null ? _setting.LsItemReward[result.index].quantity : 1;
            _lsResultData.Add(skin is null
                ? new() { index = result.index, slotIndex = 2 * result.index, quantity = quantity }
                : new() { index = skin.index, skinId = result.reward, slotIndex = skin.slotIndex, quantity = 1 });
            if (i >= _lsResultCell.Length)
                continue;
            _lsResultCell[i].SetData(result.reward, quantity, skin is not null);
            _lsBigResultCell[i].SetData(result.reward, quantity, skin is not null);
            // The big cells can be switched on at once, as UpdateAfterSpin opens their popup only
            // at the end; the small ones wait for SpinWheel.
            _lsBigResultCell[i].Object.SetActive(true);
        }

        return true;
    }

    private async Task SpinWheel(Routine routine)
    {
        _goSpinBanner.SetActive(false);
        _skipBtn.Object.SetActive(true);
        Utilities.FadeInPanel(_goSpinResult, FadeSeconds);
        for (var i = 0; i < _lsResultData.Count; i++)
        {
            var result = _lsResultData[i];
            Sounds.PlaySound("spin_new_year");

            // the slots stand clockwise, so the wheel turns the other way to bring one up
            _rtSpinner.Turn %= 360;
            // Slot 6 ends at -(30 * 6.5 + 720) = -915, its middle brought up after two more
            // rounds. The remainder above takes that back to -195, so a next turn to slot 0,
            // ending at -735, still runs 540 degrees; without the remainder it would run
            // backwards.
            await routine.For(_rtSpinner.TurnTo(-((SlotAngle * (result.slotIndex + 0.5f)) + FullTurns), _spinTime).Ease(Ease.InOutCubic));
            _lsRewardCell[result.slotIndex].PlayAnim();
            if (i < _lsResultCell.Length)
                _lsResultCell[i].Object.SetActive(true);
            Sounds.PlaySound("spin_choose");
            if (!string.IsNullOrEmpty(result.skinId))
                await ShowRewardSkin(routine, result.skinId);
        }

        await routine.Seconds(LastLook);
        UpdateAfterSpin();
    }

    private async Task ShowRewardSkin(Routine routine, string skinId)
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_REWARDS_POPUP, UtilityUI.canvasOverlayTf!).Get<RewardsPopup>()!;
        popup.SetDataSkin([GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == skinId) ?? new() { item_id = skinId }], "");
        var isClosed = false;
        popup.SetCallbackDestroy(() => isClosed = true);
        await routine.Until(() => isClosed);
    }

    private void Skip()
    {
        // Nothing turns any more once UpdateAfterSpin has run, so a late press cannot show the
        // results twice.
        if (turning is null)
            return;
        // Stopping the routine keeps it from reaching its own UpdateAfterSpin later.
        turning.Stop();
        _rtSpinner.StopTweens();
        UpdateAfterSpin();
    }

    private void UpdateAfterSpin()
    {
        // Cleared first, since SetSpinPrice below turns the buttons on only when IsBusy is false.
        // LetGo likewise comes before the money and the owned outfits are read, so the winnings
        // are in what they show.
        turning = null;
        _possessions.LetGo(this);
        _skipBtn.Object.SetActive(false);
        _goSpinBanner.SetActive(true);
        Sounds.PlaySound("spin_result");
        Utilities.FadeInPanel(_goResultPopup, FadeSeconds, () => Utilities.FadeOutPanel(_goSpinResult, FadeSeconds));
        _gemTxt.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);
        ShowOwned();
        ShowTurns();
        SetSpinPrice();
        // The cells in use hold the same _player object that Book counted up, so they need no new
        // SetData.
        foreach (var cell in _lsProgressRewardCell)
            cell.UpdateData();
        _lsResultData.Clear();
    }
}
