/*
 * Runs the two wheels of the season menu: a turning one that is paid with gems and a roulette of
 * outfits that is paid with orbs. Both go the same way: check the price, lock the menu with
 * SetIsPlayAnim(true), await Draw, then play a routine that leads to the prize already decided.
 * Winnings are counted in _dictHalloweenItems, which the menu's other part declares and shows
 * through UpdateCurrency. Each way out after the lock has to release it again, or the menu stays
 * blocked.
 */
using System.Globalization;

namespace Duskhollow;

// The roulette for gems, and the one for orbs.
public sealed partial class HalloweenMenuController
{
    /// <summary>
    /// Eight slots make 45 degrees each. A result's index is multiplied by that angle, so the slots
    /// on the wheel must stand in the order of Prizes.
    /// </summary>
    private const int _nbSpinSlots = 8;
    private const float SlotAngle = 360f / _nbSpinSlots;
    /// <summary>
    /// Three whole turns. It has to stay a multiple of 360, or the wheel would stop at the wrong
    /// slot.
    /// </summary>
    private const int FullTurns = 1080;
    private const int ManyPumpkins = 31;
    /// <summary>
    /// Used twice: as the time that the roulette counts down, and as the pause on the prize before
    /// the menu is released.
    /// </summary>
    private const float RouletteSeconds = 2.5f;

    // what it brings, as the service knows it
    private const string SeasonWheel = "season_spin";
    private const string OrbWheel = "season_orbs";

    /// <summary>
    /// Turns per click. _spinTimes is read with the same index, so it needs an entry for each of
    /// these.
    /// </summary>
    private static readonly int[] modes = [1, 5, 10];

    [FromTemplate] private SpinSlotView[] _slots = null!;
    [FromTemplate] private Box _spinTranform = null!;
    [FromTemplate] private SpinLight[] lights = null!;
    [FromTemplate] private SceneObject _spinPs = null!;
    [FromTemplate] private SceneObject _pumpkinPs = null!;
    [FromTemplate] private SceneObject _ghostOrbFxObj = null!;
    [FromTemplate] private SceneObject _choosedSpinObj = null!;
    [FromTemplate] private SceneObject[] _spinMeters = null!;
    [FromTemplate] private Button _spinBtn = null!;
    [FromTemplate] private Text _spinPriceTxt = null!;
    [FromTemplate] private Button _spinModeBtn = null!;
    [FromTemplate] private Text _spinModeTxt = null!;
    [FromTemplate] private float[] _spinTimes = null!;
    [FromTemplate] private Button _buyOrbBtn = null!;
    [FromTemplate] private Button _useOrbBtn = null!;
    [FromTemplate] private HalloweenRewardView[] _lsRewards = null!;

    private WheelLights play = null!;
    private int mode;

    /// <summary>
    /// Read afresh on each use. Without season data the list is empty, and the wheel opens with its
    /// slots unfilled.
    /// </summary>
    private static List<RewardSpin> Prizes => GlobalData.Get<HalloweenSpinner>()?.setting?.lsReward ?? [];

    private static List<GhostOrbReward> OrbPrizes => GlobalData.Get<GhostOrbSpinner>()?.setting?.lsReward ?? [];

    private static int PriceGem => GlobalData.Get<HalloweenSpinner>()?.setting?.priceGem ?? 0;

    /// <summary>
    /// The price of one turn is rounded before it is multiplied. With 9 gems and a discount of 0.5,
    /// 4.5 becomes 4 (half goes to the even number), so ten turns cost 40, not 45.
    /// </summary>
    private int SpinPrice => modes[mode] * (int)Math.Round(Season is { shouldEnablePromotion: true } sale ? (1 - sale.promotionDiscount) * PriceGem : PriceGem, MidpointRounding.ToEven);

    /// <summary>
    /// Called once from OnCreate. It must run before a tab opens, since OpenSpinMenu uses play.
    /// </summary>
    private void ListenToWheels()
    {
        play = WheelLights.Of(this, lights, 0.07f);
        _spinBtn.Clicked += StartSpin;
        _spinModeBtn.Clicked += () => SetSpinMode((mode + 1) % modes.Length);
        _useOrbBtn.Clicked += UseOrb;
        _buyOrbBtn.Clicked += BuyOrb;
    }

    private void OpenSpinMenu()
    {
        play.Wait();
        SetSpinMode(0);
        // Zip stops at the shorter of the two, so a list of prizes that is too short or too long
        // does no harm here.
        foreach (var (slot, prize) in _slots.Zip(Prizes))
            slot.SetData(prize.type == GhostOrb ? running.currencyName2 : running.currencyName1, prize.quantity);
        SetIsPlayAnim(false);
    }

    private void SetSpinMode(int chosen)
    {
        mode = chosen;
        _spinModeTxt.Value = "x" + modes[mode].ToString(CultureInfo.InvariantCulture);
        _spinPriceTxt.Value = SpinPrice.ToString("N0", CultureInfo.CurrentCulture);
        for (var i = 0; i < _spinMeters.Length; i++)
            _spinMeters[i].SetActive(i < modes[mode]);
    }

    private async void StartSpin()
    {
        Sounds.PlaySound("spin_click");
        if (CurrencyManager.Instance.Quantity(Currency.GEM) < SpinPrice)
        {
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
            return;
        }

        // Locked before the await, so that no second turn, tab change or Escape can come in while
        // the answer is on its way.
        SetIsPlayAnim(true);
        var results = Draw is { } draw ? await this.Still(draw(SeasonWheel, modes[mode])) : null;
        if (results is null)
            SetIsPlayAnim(false);
        else
            Start(routine => RotateSpin(routine, results));
    }

    private async Task RotateSpin(Routine routine, List<SpinResult> results)
    {
        play.Chase();
        for (var i = 0; i < results.Count; i++)
        {
            _spinPs.SetActive(true);
            Sounds.PlaySound(modes[mode] > 5 ? "spin_long" : "spin_short");
            // Takes the whole turns off, so that the next target is far away again. After index 3
            // the wheel stands at -1215, which becomes -135. Index 5 then aims at -1305 and turns
            // 1170 degrees; without this step it would turn only 90.
            _spinTranform.Turn %= 360;
            await routine.For(_spinTranform.TurnTo(-(results[i].index * SlotAngle) - FullTurns, _spinTimes[mode]).Ease(Ease.OutCubic));
            // Meters go out from the last to the first, one for each finished turn.
            _spinMeters[results.Count - 1 - i].SetActive(false);
            _spinPs.SetActive(false);
            // An index outside the list, or a prize without a type, adds nothing, and the turns
            // after it still play.
            if (Prizes.ElementAtOrDefault(results[i].index) is { type: { } type } prize)
            {
                _dictHalloweenItems[type] = _dictHalloweenItems.GetValueOrDefault(type) + prize.quantity;
                UpdateCurrency();
                ShowRewardFxSpin(type, prize.quantity);
            }

            _choosedSpinObj.SetActive(true);
            await routine.Seconds(0.8f);
            _choosedSpinObj.SetActive(false);
        }

        play.Wait();
        // Lights the meters again, which the turns have put out, and works out the price anew.
        SetSpinMode(mode);
        SetIsPlayAnim(false);
    }

    private void ShowRewardFxSpin(string type, int quantity)
    {
        var effect = type == GhostOrb ? _ghostOrbFxObj : _pumpkinPs;
        // Off and on again, so that the effect starts over when the same kind is won twice in a
        // row.
        effect.SetActive(false);
        effect.SetActive(true);
        // 30 pumpkins still get the small sound, 31 the normal one. Orbs get the normal one at any
        // quantity.
        Sounds.PlaySound(type == Pumpkin && quantity < ManyPumpkins ? "pumpkin_reward_small" : "pumpkin_reward_normal");
    }

    // orbs

    private void LoadOrbShopData()
    {
        // Views without a prize are hidden. There must be a view for each prize, because the
        // roulette uses the prize's index for both.
        for (var i = 0; i < _lsRewards.Length; i++)
        {
            _lsRewards[i].Object.SetActive(i < OrbPrizes.Count);
            if (i < OrbPrizes.Count)
                _lsRewards[i].SetData(_dictHalloweenItems, OrbPrizes[i]);
        }
    }

    private void BuyOrb() =>
        Popups.ShowPopup<BuyGhostOrbPopup>(UtilityUI.canvasOverlayTf!).SetData(running, _dictHalloweenItems, UpdateCurrency);

    private async void UseOrb()
    {
        if (_dictHalloweenItems.GetValueOrDefault(GhostOrb) < 1)
        {
            Notices.Show("not_enough_" + running.currencyName2, 1.5f);
            return;
        }

        SetIsPlayAnim(true);
        var results = Draw is { } draw ? await this.Still(draw(OrbWheel, 1)) : null;
        // The orb is taken only after this check. It also turns away an index past the last prize,
        // which the roulette would never reach, and any index when there are no prizes.
        if (results is not [var result] || result.index >= OrbPrizes.Count)
        {
            SetIsPlayAnim(false);
            return;
        }

        _dictHalloweenItems[GhostOrb]--;
        UpdateCurrency();
        Start(routine => PlayRouletteAnim(routine, result.index));
    }

    // it runs from prize to prize, slower and slower, until its time is over and it comes by the right one
    private async Task PlayRouletteAnim(Routine routine, int stop)
    {
        var left = RouletteSeconds;
        var index = 0;
        // Steps 0 to 4 wait 0.1 s, 5 to 9 wait 0.02, 10 to 14 wait 0.05, and every five steps
        // after that 0.05 more. Each step waits twice but counts once, so the 2.5 s are used up
        // after about 27 steps, some 5 s on the clock. Then it goes on until it reaches the stop.
        for (var step = 0; index != stop || left > 0; step++)
        {
            var wait = step < 5 ? 0.1f : Math.Max(0.02f, ((step / 5) - 1) * 0.05f);
            _lsRewards[index].ShowGoldFrame();
            left -= wait;
            await routine.Seconds(wait);
            _lsRewards[index].HideGoldFrame();
            index = (index + 1) % OrbPrizes.Count;
            await routine.Seconds(wait);
        }

        // True only when the outfit has just been unlocked. The shop's list is then out of date
        // and is loaded again.
        if (_lsRewards[stop].CheckCanClaim(_inventoryManager))
            _pumpkinShopController.ReloadDataInventory();
        await routine.Seconds(RouletteSeconds);
        SetIsPlayAnim(false);
    }
}

/// <summary>A slot of a season's roulette.</summary>
public sealed class SpinSlotView : Component
{
    [FromTemplate] private Image _rewardImg = null!;
    [FromTemplate] private Text _quantityTxt = null!;

    public void SetData(string currency, int quantity)
    {
        // Icons are looked up in lower case, so the currency "PK" takes the icon "pk".
        _rewardImg.Sprite = Assets.GetIcon(currency.ToLowerInvariant());
        _quantityTxt.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
    }
}
