/*
 * Turns a GrantedItemsResult into booked possessions and a popup that shows them.
 * ShowGrantedReward sorts the grants into skins to unlock, currencies to earn and totals to list,
 * books the first two through UnlockRewards, and then opens either a box or a list. The booking
 * comes first and lies outside the try block, so it stands even if the popup can't be opened. A
 * box is also handed to LateRewards until it is unpacked, so that an interrupted opening can be
 * repeated. The gem cashback takes the same path with a single made-up grant.
 */
using System.Globalization;

namespace Duskhollow;

// What a purchase or a claim has brought: it is booked, then shown.
public partial class PopupManager
{
    /// <summary>Boxes that open in front of the player, instead of being listed.</summary>
    private static readonly TypeLotteryBox[] openedBoxes =
        [TypeLotteryBox.SmallBox, TypeLotteryBox.BigBox, TypeLotteryBox.HugeBox, TypeLotteryBox.SantaClausBox, TypeLotteryBox.GiftBox];

    /// <summary>Books granted items and currencies in the player's bag and purse, and shows them.</summary>
    /// <param name="closeCb">Runs when the player has seen enough.</param>
    /// <param name="overridedDescription">Another title than the usual one.</param>
    /// <param name="isShowSpecialReward">The large form.</param>
    public virtual void ShowGrantedReward(
        GrantedItemsResult reward, Action? closeCb = null, Box? tfOverride = null, string overridedDescription = "", bool isShowSpecialReward = false)
    {
        // Three views of the same grants: items holds distinct ids to unlock, currencies holds
        // merged amounts to earn, and totals holds the quantity per id for the list, in order of
        // first appearance.
        var (items, currencies, totals) = (new List<string>(), new List<GrantedCurrency>(), new OrderedDictionary<string, int>());
        TypeLotteryBox? box = null;
        foreach (var currency in reward.lsGrantedCurrency)
        {
            AddCurrencyReward(currencies, currency);
            AddToDictReward(totals, currency.currencyId, currency.quantity);
        }

        foreach (var item in reward.lsGrantedItem)
        {
            // An item without contents is the gift itself. One with contents is a mere wrapper:
            // what is inside gets booked and counted, the wrapper doesn't.
            if (item.lsContainedItem.Count == 0)
            {
                AddGiftFromLsGrantedItem(item, currencies, items, totals);
                continue;
            }

            foreach (var inside in item.lsContainedItem)
                AddGiftFromLsGrantedItem(inside, currencies, items, totals);
            // With several such boxes the last one decides the look, and the contents of all of
            // them are shown in it. A wrapper of another kind leaves box as it is.
            if (Enum.TryParse<TypeLotteryBox>(item.itemId, out var kind) && openedBoxes.Contains(kind))
                box = kind;
        }

        UnlockRewards(items, currencies);
        try
        {
            if (box is { } type)
            {
                var opening = Open<OpenLotteryBoxPopup>(Constant.PATH_OPEN_LOTTERY_BOX_POPUP, tfOverride ?? UtilityUI.canvasOverlayTf);
                // UnlockRewards has run by now, so the box is told not to unlock anything again.
                opening.Setup(type, items, isDailyClaim: false, isNeedToUnlockReward: false, currencies);

                // a match that begins takes it away half unpacked
                var late = GameInstaller.Instance.GetManager<LateRewards>();
                // Keep ignores a prize it already holds, so this also works when LateRewards
                // itself is showing it. Seen takes it out when the box closes.
                late.Keep(reward);
                opening.closeCb = () =>
                {
                    late.Seen(reward);
                    closeCb?.Invoke();
                };
            }
            else
            {
                var list = Open<EventRewardPopup>(
                    isShowSpecialReward ? Constant.PATH_BIG_REWARD_FROM_ATTRACTIVE_GIFT_POPUP : Constant.PATH_SMALL_EVENT_REWARD_POPUP,
                    tfOverride ?? UtilityUI.LowPopupContainerTf);
                list.SetData(
                    [.. totals.Select(static entry => new EventProgressRewardData { itemId = entry.Key, quantity = entry.Value })],
                    overridedDescription != "" ? overridedDescription : Utilities.GetLocalize("you_received"), "", true, closeCb);
            }
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"the rewards can't be shown: {error.Message}");
        }
    }

    /// <summary>Shows gems that come back for a gift, and lets them fly to their counter.</summary>
    public virtual async void ShowAttractiveGiftGemCashback(int randomGemCashback, double totalMultiplier, float delayTimeBeforeShow)
    {
        // The multiplier is a fraction shown as a percentage: 0.5 becomes 50 %.
        var message = Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_CASHBACK").Replace("{multiple}", totalMultiplier.ToString("P0", CultureInfo.CurrentCulture));
        // The cast drops the fraction, so 2.9 waits two seconds.
        await Game.Current.Main.Delay(TimeSpan.FromSeconds((int)delayTimeBeforeShow));
        // The manager may be gone after the wait, and then nothing is booked or shown.
        if (this.Exists())
            ShowGrantedReward(
                new GrantedItemsResult { lsGrantedCurrency = [new GrantedCurrency { currencyId = Currency.GEM, quantity = randomGemCashback }] },
                () => GameInstaller.Instance.GetManager<FxCurrency>().ShowFxGem(null, randomGemCashback), UtilityUI.canvasOverlayTf, message, true);
    }

    /// <summary>
    /// Keeps one entry per currency: 5 and then 10 of the same id become 15. The first grant is
    /// copied, because adding to the caller's object would change the reward that LateRewards may
    /// save.
    /// </summary>
    internal static void AddCurrencyReward(List<GrantedCurrency> currencies, GrantedCurrency currency)
    {
        if (currencies.Find(known => known.currencyId == currency.currencyId) is { } known)
            known.quantity += currency.quantity;
        else
            currencies.Add(new GrantedCurrency { currencyId = currency.currencyId, quantity = currency.quantity });
    }

    private static void AddToDictReward(OrderedDictionary<string, int> totals, string id, int quantity) => totals[id] = totals.GetValueOrDefault(id) + quantity;

    /// <summary>
    /// A skin is unlocked once however often it comes, while its quantities still add up in totals:
    /// two grants of 1 give one id and a total of 2. Currencies may arrive as items and are told
    /// apart by their id.
    /// </summary>
    private static void AddGiftFromLsGrantedItem(GrandedItem item, List<GrantedCurrency> currencies, List<string> items, OrderedDictionary<string, int> totals)
    {
        if (CurrencyManager.Instance.IsCurrency(item.itemId))
            AddCurrencyReward(currencies, new GrantedCurrency { currencyId = item.itemId, quantity = item.quantity });
        else if (!items.Contains(item.itemId))
            items.Add(item.itemId);
        AddToDictReward(totals, item.itemId, item.quantity);
    }

    private static void UnlockRewards(List<string> items, List<GrantedCurrency> currencies)
    {
        var inventory = GameInstaller.Instance.GetManager<InventoryManager>();
        foreach (var id in items)
            inventory.UnlockSkinById(id);
        foreach (var currency in currencies)
            CurrencyManager.Instance.Earn(currency.currencyId, currency.quantity);
    }
}
