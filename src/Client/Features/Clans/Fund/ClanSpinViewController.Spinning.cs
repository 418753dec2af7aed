/*
 * Plays a paid turn of the prize board. Spin checks the clan's level, then SpinClan or SpinPlayer
 * checks the balance, asks the service for the prizes and gathers them for the reward popup. Only
 * with these results in hand does PlaySpinAnimation run the light, once for each prize, so the
 * animation decides nothing. It drives spinState, which the skip button and the tabs in the other
 * half of the class use too, and its finally block resets the page and shows the prizes.
 */
using System.Globalization;

namespace Duskhollow;

// A turn: paid, drawn by the service, and then played.
public sealed partial class ClanSpinViewController
{
    private const string MemberSpinner = "clan_member_spin";
    private const int RoundsBeforeStop = 3;

    [FromTemplate(Optional = true)] private Curve spinCurve = new((0, 0), (1, 1));
    [FromTemplate(Optional = true)] private float spinMinTimeToTravel = 0.03f;
    [FromTemplate(Optional = true)] private float curveAnimationFactor = 0.25f;

    /// <summary>Over how many cells the light runs. It begins on the first one and makes whole rounds before it goes to the prize.</summary>
    /// <param name="index">The prize's place, counted from 1 on the clan's board and from 0 on the player's.</param>
    internal static int StepsTo(int index, int cells, bool isClanSpin) => (cells + (isClanSpin ? 0 : 1) + index) % cells + RoundsBeforeStop * cells;

    private async void Spin(int count)
    {
        if ((_clanWorld.clanInfo?.level ?? 0) < ClanScreens.Setting.unlockSpinLevel)
        {
            Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("CLAN_SPIN_LOCKED"), $"{ClanScreens.Setting.unlockSpinLevel}"));
            return;
        }

        // Hidden before the wait, so that no second turn can be started while the first is on its
        // way.
        SetSpinButtonVisable(false);
        // Kept for the whole turn, since currentTab may change during the wait.
        var isClanSpin = currentTab == ClanSpinTab.Clan;
        (List<SpinResult> Results, GrantedItemsResult Granted)? won = null;
        await this.Still(ClanScreens.Wait(async () => won = isClanSpin ? await SpinClan(count) : await SpinPlayer(count)));
        if (won is not { } prizes || !Object.Active)
        {
            SetSpinButtonVisable(true);
            return;
        }

        StopRoutines();
        Start(routine => PlaySpinAnimation(routine, prizes.Results, prizes.Granted, isClanSpin));
    }

    private async Task<(List<SpinResult>, GrantedItemsResult)?> SpinClan(int spinCount)
    {
        // Only a count of 10 has a price of its own; the buttons pass 1 or 10.
        var price = spinCount == 10 ? clanSpinV2Setting.spinPriceSetting.spinTenPrice : clanSpinV2Setting.spinPriceSetting.spinOnePrice;
        if (clan.gemFund < price)
        {
            Notices.Show("NotEnoughGemsInFund");
            return null;
        }

        var response = await ClanScreens.Api.PlayClanSpin(clan.clanId, spinCount);
        if (response.HasError || response.result?.data is not { } answer)
            return null;

        var granted = new GrantedItemsResult();
        foreach (var prize in answer.lsSpinResult)
            Grant(granted, prize.rewardId, prize.quantity, clanSpinV2Setting.lsClanSpinReward.Find(row => row.spinId == prize.spinId)?.rewardDayDuration ?? 0);
        // PlaceOf reads the second part of the id between underscores: "prize_7" gives 7, and
        // "prize" gives 0. Places on the clan's board begin at 1, so 0 means that no cell is
        // known.
        return (answer.lsSpinResult.ConvertAll(static prize => new SpinResult { reward = prize.rewardId, quantity = prize.quantity, index = PlaceOf(prize.spinId) }), granted);
    }

    private async Task<(List<SpinResult>, GrantedItemsResult)?> SpinPlayer(int spinCount)
    {
        var price = (int)(spinCount == 10 ? MemberPrice!.tenTimesPrice : MemberPrice!.oneTimePrice);
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, price))
        {
            Notices.Show("NOT_ENOUGH_GEM");
            return null;
        }

        var response = await ClanScreens.Api.SpinRoiSpinner(spinCount, Currency.GEM, MemberSpinner);
        if (response.HasError || response.result?.data is not { } results)
            return null;
        // Comes after the service has answered with results, so a failed turn takes no gems here.
        CurrencyManager.Instance.Consume(Currency.GEM, price, "");
        var granted = new GrantedItemsResult();
        results.ForEach(prize => Grant(granted, prize.reward, prize.quantity, 0));
        return (results, granted);
    }

    private void Grant(GrantedItemsResult granted, string reward, int quantity, int days)
    {
        if (CurrencyManager.Instance.IsCurrency(reward))
        {
            granted.lsGrantedCurrency.Add(new GrantedCurrency { currencyId = reward, quantity = quantity });
            return;
        }

        _clanWorld.MarkClanInventoryDirty();
        // An item with a duration is listed by its days: 7 days and quantity 1 give 7, while 0
        // days and quantity 1 give 1.
        granted.lsGrantedItem.Add(new GrandedItem { itemId = reward, quantity = days > 0 ? days : quantity });
    }

    /// <summary>The number at the end of a prize's id; 0 without one.</summary>
    private static int PlaceOf(string spinId) =>
        spinId.Split('_') is [_, var number, ..] && int.TryParse(number, CultureInfo.InvariantCulture, out var place) ? place : 0;

    private async Task PlaySpinAnimation(Routine routine, List<SpinResult> results, GrantedItemsResult granted, bool isClanSpin)
    {
        // Stays false when the animation is broken off before its end; the reward popup then gets
        // no callback to read the clan anew.
        var isShown = false;
        ClanScreens.Manager<Possessions>().Hold(this);
        ShowBalance(isClanSpin ? clan.gemFund : CurrencyManager.Instance.Shown(Currency.GEM));
        try
        {
            spinState = ClanSpinState.SpinPlayingAnimation;
            OnSpinStart?.Invoke();
            SetSpinButtonVisable(false);
            _btnSpinSkip.Object.SetActive(true);
            foreach (var result in results)
            {
                // The skip button sets this state. A run already under way still goes on to its
                // prize, but the later ones are left out; granted holds them all regardless.
                if (spinState == ClanSpinState.SpinComplete)
                    break;
                // a prize that stands on no cell is given without a run
                if (!isClanSpin || result.index > 0)
                    await Run(routine, StepsTo(result.index, lsDiceCellData.Length, isClanSpin));
            }

            isShown = true;
        }
        finally
        {
            // also when the player has left the page: what was won is still shown
            spinState = ClanSpinState.NotStart;
            ClanScreens.Manager<Possessions>().LetGo(this);
            if (this.Exists())
            {
                SetSpinButtonVisable(true);
                _btnSpinSkip.Object.SetActive(false);
            }

            OnSpinComplete?.Invoke();
            Popups.ShowGrantedReward(granted, isShown ? ReadAnew : null);
        }
    }

    private async Task Run(Routine routine, int total)
    {
        for (var i = 0; i < total; i++)
        {
            // The pause before the next cell, in seconds. With the default factors a curve value
            // of 0 gives 0.03 and a value of 1 gives 0.28, so a rising curve slows the light
            // towards the prize.
            var travel = curveAnimationFactor * spinCurve.At(i / (float)total) + spinMinTimeToTravel;
            // The remainder leads the light round the board. With 12 cells, clan place 5 and
            // player place 4 both give 5 + 3 * 12 = 41 steps; the last i is 40, and 40 % 12 = 4 is
            // the fifth cell.
            var cell = lsDiceCellData[i % lsDiceCellData.Length];
            cell.PlaySelectedAnimation(travel);
            // The last step stands on the prize, which is held half a second longer than the cells
            // passed on the way.
            if (i == total - 1)
            {
                cell.ResetSelectedAnimation(1);
                await routine.RealSeconds(0.5f);
            }

            Sounds.PlaySound(AUDIOLIST.spin_choose);
            await routine.RealSeconds(travel);
        }
    }

    private async void ReadAnew()
    {
        await ClanScreens.Wait(ClanScreens.ReadAnew);
        // SetData replaces the clan shown, which brings the fund after the turn onto the page.
        if (this.Exists() && _clanWorld.clanInfo is { } fresh)
            SetData(fresh, clanSpinV2Setting);
    }
}
