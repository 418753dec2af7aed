/*
 * Changes a battle pass at the service: it claims rewards, activates a season or its premium
 * track, and buys a level with gems. These go through Change, which lets one run at a time and
 * then reads the pass again with GetBattlePass, so the page shows what the service holds. Buying
 * the ticket pack takes another way: BuyPack opens the purchase popup, and its callback either
 * uses tickets at once or, for a gift, reads the running season. Season, prices and ticket needs
 * come from _battlePassResponse, which a new reading may replace.
 */
using System.Globalization;

namespace Duskhollow;

// what the player takes, buys and gives away; each changes the pass at the service, and the page reads it again
public sealed partial class BattlePassController
{
    /// <summary>The pack that brings a ticket for the premium pass.</summary>
    public const string BATTLE_PASS_IAP_PACK_ID = Constant.pack_iap_battle_pass_25;

    private const int UsualVipPoints = 300;
    private const double UsualPrice = 9.99;

    /// <summary>
    /// Set from the start of a change until the pass has been read again; Change turns a second
    /// request away meanwhile.
    /// </summary>
    private bool isChanging;

    private int Season => _battlePassResponse.Season;

    private async Task ClaimBattlePassReward(int level, string track)
    {
        // Filled inside the call and used after Change has returned, so the reward popup opens
        // only when the new reading is over. It stays null when the service sends no reward data,
        // and then only the event is logged.
        GrantedItemsResult? granted = null;
        if (!await Change(async () =>
            {
                var response = await Playfab.ApiService.ClaimRewardBattlePass(Season, level, track);
                granted = response.result?.data;
                return !response.HasError;
            }))
            return;
        if (granted is not null)
            Popups.ShowGrantedReward(granted);
        TrackingService.LogEvent($"bp{Season}_btn_claimed_{level}");
    }

    /// <summary>Asks the service for a change, one at a time, and shows the season as it is then.</summary>
    private async Task<bool> Change(Func<Task<bool>> call)
    {
        // A second tap during a change gets false, the same answer as a failed call, so callers
        // simply stop.
        if (isChanging)
            return false;
        isChanging = true;
        try
        {
            return await Waiting.For(Send());
        }
        finally
        {
            // Stands in finally because an exception from the call or the reading would otherwise
            // leave the page refusing later changes.
            isChanging = false;
        }

        async Task<bool> Send()
        {
            if (!await call())
                return false;
            // The result of this reading isn't looked at: true means that the service accepted the
            // change, even if the page couldn't get the new pass.
            await GetBattlePass(Season, true);
            return true;
        }
    }

    private void OfferPremium()
    {
        if (_battlePassResponse.IsPurchase)
            return;
        var offer = Popups.ShowPopup<BuyBattlePassViewPopup>(UtilityUI.canvasOverlayTf!);
        // Two ways lead to premium: buying the pack, after which OnBuySuccessAndActive goes
        // straight on to UseTickets, or using tickets already owned, after a question.
        offer.SetData(_battlePassResponse, Tickets, () => BuyPack(OnBuySuccessAndActive, null), AskForTickets);
    }

    private void BuyPack(Action cbSuccess, Dictionary<string, object>? extraParam)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        // The pattern turns away a missing service as well as one that isn't initialized yet.
        if (IAPManager.Instance.Service is not { Initialized: true })
        {
            Notices.Show("IAP_INITIALIZING");
            return;
        }

        // Only the VIP points follow the catalog; the price in the pack is the fixed UsualPrice.
        var pack = new ItemShop { uid = BATTLE_PASS_IAP_PACK_ID, vipPoint = VipPoints(), price = UsualPrice, des = "", shop = "" };
        BuyIAPPackPopup.Open(pack, cbSuccess, extraParam: extraParam, dictOverrideReward: new Dictionary<string, int> { ["icon_ticket_battlepass"] = 1 });
    }

    private static int VipPoints()
    {
        var custom = GlobalData.Get<Dictionary<string, CatalogItem>>()?.GetValueOrDefault(BATTLE_PASS_IAP_PACK_ID)?.CustomData;
        // The custom data is JSON with vipPoint as a number or a text. A value of 450 gives 450; a
        // missing one, or one that is no whole number such as 12.5, gives UsualVipPoints, 300.
        return Utilities.DeserializeObject<Dictionary<string, object>>(custom ?? "")?.GetValueOrDefault("vipPoint") is { } points
            && int.TryParse(points.ToString(), CultureInfo.InvariantCulture, out var number) ? number : UsualVipPoints;
    }

    private async void OnBuySuccessAndActive()
    {
        Log.Info(TAG, "OnBuySuccessAndActive");
        await UseTickets();
    }

    private void AskForTickets()
    {
        var question = Utilities.GetLocalize("active_battle_pass_premium_ticket_des")
            .Replace("{0}", _battlePassResponse.requiredTicketsForActivePremium.ToString(CultureInfo.CurrentCulture))
            .Replace("{1}", Tickets.Quantity.ToString(CultureInfo.CurrentCulture));
        var popup = Popups.ShowPopup<UseTickedBattlePassPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(question, () => UseTickets().Forget());
    }

    private async Task UseTickets()
    {
        var needed = _battlePassResponse.requiredTicketsForActivePremium;
        // Checked here because both the purchase and the question end in this method. With 2
        // needed, a stock of 2 is enough and 1 leads to the error.
        if (Tickets.Quantity < needed)
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("NOT_ENOUGH_PREMIUM_TICKET"));
            return;
        }

        // What follows runs only after the activation was accepted and the reading is over, so the
        // unlock popup gets the pass that the page holds by then.
        if (!await Change(async () => !(await Playfab.ApiService.ActivePremiumBattlePass(Season, BATTLE_PASS_IAP_PACK_ID)).HasError))
            return;
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        TrackingService.LogEvent($"bp{Season}_active_premium");
        Popups.ShowPopup<UnLockRewardBattlePass>(Constant.PATH_UNLOCK_REWARD_BATTLE_PASS_POPUP_PREFAB, UtilityUI.canvasOverlayTf!).SetData(_battlePassResponse);
    }

    private void ShowTickets()
    {
        // Runs from SetData and also when the ticket data alone changes, so the count doesn't wait
        // for a new pass.
        _ticketTxt.Value = Tickets.Quantity.ToString(CultureInfo.CurrentCulture);
        _txtPrice.Value = Utilities.GetLocalize(_battlePassResponse.IsPurchase ? "owning" : "buy");
    }

    private void AskForLevel()
    {
        // another season may begin before the answer
        var (season, price) = (Season, _battlePassResponse.requiredGemForUnlockedLevel);
        var question = Popups.ShowPopup<ConfirmGemPopup>(UtilityUI.canvasOverlayTf!);
        question.SetTitle(Utilities.GetLocalize("Unlocked_item"));
        question.SetTextOk(price.ToString("N0", CultureInfo.CurrentCulture));
        question.SetDescription(Utilities.GetLocalize("buy_battle_pass_exp_des"));
        question.DisableCancelButton();
        question.EnableOkButton(async () =>
        {
            // The balance is checked at the tap and not when the popup opens, since it may change
            // in between. The price stays the one that the popup showed.
            if (!CurrencyManager.Instance.HasEnough(Currency.GEM, price))
                Popups.ShowPopupGenericError(Utilities.GetLocalize("NOT_ENOUGH_GEM"));
            else
                await Change(async () =>
                {
                    var isBought = !(await Playfab.ApiService.LevelUpPurchase(season)).HasError;
                    // Gems leave the local balance only once the service has sold the level, so a
                    // refused purchase takes nothing off.
                    if (isBought)
                        CurrencyManager.Instance.Consume(Currency.GEM, price, "");
                    return isBought;
                });
        });
    }

    private async void ActiveSeason()
    {
        if (_battlePassResponse.IsActive)
            return;
        await Change(async () =>
        {
            if ((await Playfab.ApiService.ActiveSeasonBattlePass(Season)).HasError)
                return false;
            // Exactly the activated season ends up unlocked: after activating 4, season 3 turns to
            // false. This happens before Change reads the pass again; without a stored list there
            // is nothing to mark.
            foreach (var season in GlobalData.Get<List<SeasonData>>() ?? [])
                season.IsUnlock = season.SeasonId == Season;
            return true;
        });
    }

    private void OpenGifts()
    {
        var gifts = Popups.ShowPopup<SendBattlepassPopup>(Constant.PATH_BATTLE_PASS_SENT_GIFT, UtilityUI.canvasOverlayTf!);
        // The friend's id travels with the purchase as an extra parameter, and unlike the player's
        // own purchase this one doesn't go on to UseTickets.
        gifts.Setup(
            (friendId, cbSuccess) => BuyPack(async () =>
            {
                TrackingService.LogEvent(Constant.bp_send_ticket_success);
                // Reads the running season, which may be another than the one on the page; the
                // gift popup hears of success only when this reading worked.
                if (await GetBattlePass(Admin.GetCurrentUnlockBattlePassSeasonId(), true))
                    cbSuccess();
            }, new Dictionary<string, object> { ["friend_id"] = friendId, ["message"] = "" }),
            _battlePassResponse.processGiftPoint);
    }
}
