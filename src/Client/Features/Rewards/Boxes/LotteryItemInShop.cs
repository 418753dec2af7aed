/*
 * Sells one lottery box for gems. Setup has to hand over the pack first, because the price check,
 * the info popup and the gift popup read the lotteryBox it stores. Using the box compares the
 * player's gems with the price, awaits the purchase, and only after a grant takes the gems off and
 * shows the rewards. Gifting makes the same gem check and then leaves the rest to SendGiftPopup.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A box of surprises on sale: it can be looked up, opened at once or given to a friend.</summary>
public sealed class LotteryItemInShop : Component
{
    [FromTemplate] private Button _btnItem = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnUse = null!;
    [FromTemplate] private Button _btnGift = null!;
    [FromTemplate] private Text _txtPrice = null!;

    private bool isBuying;

    public ShopInGamePack lotteryBox { get; private set; } = new();

    public void Setup(ShopInGamePack lotteryBox)
    {
        this.lotteryBox = lotteryBox;
        // Grouped in the player's culture and without decimals: 1200 reads 1,200 in English.
        _txtPrice.Value = lotteryBox.price.ToString("N0", CultureInfo.CurrentCulture);
    }

    /// <summary>Tells what can be in it.</summary>
    public void InfoClick() => Popups.ShowPopup<InfoLoteryBoxPopup>(Constant.PATH_INFO_LOTTERY_BOX_POPUP, UtilityUI.canvasOverlayTf!).Setup(lotteryBox);

    public void UseClick()
    {
        if (IsEnoughGem())
            BuyBoxAndOpen(lotteryBox);
        else
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
    }

    public bool IsEnoughGem() => Admin.playerData.gem >= lotteryBox.price;

    /// <summary>Buys the box and opens it.</summary>
    public async void BuyBoxAndOpen(ShopInGamePack lotteryBox)
    {
        // a second tap would buy a second box
        if (isBuying)
            return;
        isBuying = true;
        GrantedItemsResult? granted;
        try
        {
            granted = await Waiting.For(Playfab.PlayerService.PurchaseItem($"{lotteryBox.uid}", 1, lotteryBox.price, Currency.GEM));
        }
        finally
        {
            // Runs on failure too, so an exception from the purchase doesn't leave the box locked
            // against later taps.
            isBuying = false;
        }

        if (granted is null)
        {
            Notices.Show("BUY_FAILED", 1.5f);
            return;
        }

        // The gems go only now: a null grant has returned above, and the balance stayed as it was.
        CurrencyManager.Instance.Consume(Currency.GEM, lotteryBox.price, $"{lotteryBox.uid}");
        Popups.ShowGrantedReward(granted);
        TrackingService.LogEvent($"buy_and_open_{(int)lotteryBox.uid}");
        await Playfab.PlayerService.WritePlayerEvent("PlayerActionEvent", new() { ["quest_type"] = $"BuyAndOpen{lotteryBox.uid}", ["action_number"] = 1 });
    }

    protected override void OnCreate()
    {
        _btnItem.Clicked += InfoClick;
        _btnInfo.Clicked += InfoClick;
        _btnUse.Clicked += UseClick;
        _btnGift.Clicked += GiftClick;
    }

    private void GiftClick()
    {
        if (!SendGiftPopup.IsAllowed())
            return;
        if (!IsEnoughGem())
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
        else
            Popups.ShowPopup<SendGiftPopup>(UtilityUI.canvasOverlayTf!).Setup(lotteryBox);
    }
}
