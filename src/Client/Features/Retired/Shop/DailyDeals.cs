/*
 * Three cards for deals of the day, a lottery box, gold and a pack for money, share one click path
 * in DailyDeal. ItemClick asks MayBuy, checks whether the deal is still open and calls Ask, which
 * raises the card's own event with BuySuccess as the callback. The listener carries out the
 * purchase and runs that callback, which turns the card to its purchased look. Setup has to fill a
 * card before it can be used.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the deals of the day beside the skins have in common: each can be bought once. They don't buy by themselves; whoever listens does.</summary>
public abstract class DailyDeal : Component
{
    [FromTemplate] private SceneObject priceObj = null!;
    [FromTemplate] private SceneObject purchasedObj = null!;

    /// <summary>
    /// False until SetOwner runs, so a card that wasn't set up counts as purchased.
    /// </summary>
    private bool isCanBuy;

    protected abstract Button BuyButton { get; }

    public void ItemClick()
    {
        // Comes before the check for an earlier purchase and gives its own notice, if any. A
        // refusal here also skips the button effect at the end.
        if (!MayBuy())
            return;
        if (!isCanBuy)
            Notices.Show("ALREADY_BEEN_PURCHASED");
        else
            Ask();
        Utilities.FxButtonPress(Sounds, Box);
    }

    public void BuySuccess() => SetOwner(false);

    /// <summary>
    /// True means that the deal is still for sale, not that the player owns it: it shows the price,
    /// and false shows the purchased mark.
    /// </summary>
    public void SetOwner(bool isCanBuy)
    {
        this.isCanBuy = isCanBuy;
        priceObj.SetActive(isCanBuy);
        purchasedObj.SetActive(!isCanBuy);
    }

    /// <summary>Tells those who listen that the player wants it.</summary>
    protected abstract void Ask();

    /// <summary>
    /// Says whether the click may go on at all; a card with a condition of its own overrides it.
    /// </summary>
    protected virtual bool MayBuy() => true;

    protected override void OnCreate() => BuyButton.Clicked += ItemClick;
}

/// <summary>A lottery box for gems.</summary>
public sealed class DailyDealBoxItem : DailyDeal
{
    [FromTemplate] private List<string> sprites = [];
    [FromTemplate] private Image boxIcon = null!;
    [FromTemplate] private Text priceOldTxt = null!;
    [FromTemplate] private Text priceNewTxt = null!;
    [FromTemplate] private Button buyBtn = null!;

    private ShopInGamePack _box = new();

    public delegate void BuyDailyDealBox(int boxId, Action callback);

    public event BuyDailyDealBox? buyDailyDealBoxClicked;

    protected override Button BuyButton => buyBtn;

    public void Setup(ShopInGamePack box, bool isCanBuy)
    {
        _box = box;
        // Box uids count from 1 and the list from 0, so uid 1 takes sprites[0]. A uid of 0, or one
        // above the number of sprites, throws.
        boxIcon.Sprite = sprites[(int)box.uid - 1];
        priceNewTxt.Value = Utilities.FormatNumberWithCommas(box.price);
        priceOldTxt.Value = "";
        SetOwner(isCanBuy);
    }

    protected override bool MayBuy()
    {
        // Only compares the gems with the price; taking them is left to the listener.
        if (Admin.playerData.gem >= _box.price)
            return true;
        Notices.Show("NOT_ENOUGH_GEM", 1.5f);
        Sounds.PlaySound(AUDIOLIST.not_ready);
        return false;
    }

    protected override void Ask() => buyDailyDealBoxClicked?.Invoke((int)_box.uid, BuySuccess);
}

/// <summary>Free gold.</summary>
public sealed class DailyDealGoldItem : DailyDeal
{
    [FromTemplate] private Text priceTxt = null!;
    [FromTemplate] private Button buySkinBtn = null!;

    public delegate void GetGoldFreeDailyDeal(Action callback);

    public event GetGoldFreeDailyDeal? getGoldFreeDailyDealClicked;

    protected override Button BuyButton => buySkinBtn;

    public void Setup(bool isCanGetGold)
    {
        priceTxt.Value = Utilities.GetLocalize("GET_FREE");
        SetOwner(isCanGetGold);
    }

    protected override void Ask() => getGoldFreeDailyDealClicked?.Invoke(BuySuccess);
}

/// <summary>A pack of money for real money.</summary>
public sealed class DailyDealIAPItem : DailyDeal
{
    [FromTemplate] private Image iconImg = null!;
    [FromTemplate] private Text valueTxt = null!;
    [FromTemplate] private Text priceOldTxt = null!;
    [FromTemplate] private Text priceNewTxt = null!;
    [FromTemplate] private Text discountTxt = null!;
    [FromTemplate] private Text ticketBonusTxt = null!;
    [FromTemplate] private Button buyBtn = null!;

    /// <summary>
    /// Null when there is no pack to sell; the card is then hidden and MayBuy refuses.
    /// </summary>
    private ItemCurrency? _itemCurrency;

    public delegate void BuyDailyDealIAP(ItemCurrency itemCurrency, Action callback);

    public event BuyDailyDealIAP? buyDailyDealIAPClicked;

    protected override Button BuyButton => buyBtn;

    public void Setup(ItemCurrency? itemCurrency, bool isCanBuy)
    {
        _itemCurrency = itemCurrency;
        // Set on both paths, so a card hidden by an earlier null comes back with the next pack.
        Object.SetActive(itemCurrency is not null);
        if (itemCurrency is null)
            return;
        // When GetIcon answers with the default sprite, the picture that the card already has is
        // kept.
        if (Assets is var assets && assets.GetIcon(itemCurrency.name) is var icon && icon != assets.DefaultSpr)
            iconImg.Sprite = icon;
        Utilities.SetPriceLocalize(itemCurrency.id, priceNewTxt);
        Utilities.SetPriceLocalize(itemCurrency.old_id, priceOldTxt);
        // Old price and percentage appear together, only for a discount above 0; 50 reads "-50%".
        priceOldTxt.Object.SetActive(itemCurrency.discount > 0);
        discountTxt.Object.SetActive(itemCurrency.discount > 0);
        discountTxt.Value = string.Create(CultureInfo.InvariantCulture, $"-{itemCurrency.discount}%");
        valueTxt.Value = itemCurrency.value.ToString("N0", CultureInfo.CurrentCulture);
        // Switches the box around the text, so that its frame goes with it when there are no
        // tickets. A redPacket of 3 reads "+3".
        ticketBonusTxt.Box.Outer!.Object.SetActive(itemCurrency.redPacket > 0);
        ticketBonusTxt.Value = string.Create(CultureInfo.InvariantCulture, $"+{itemCurrency.redPacket}");
        SetOwner(isCanBuy);
    }

    protected override bool MayBuy() => _itemCurrency is not null;

    /// <summary>
    /// The pack can't be null here, because ItemClick calls Ask only after MayBuy has checked it.
    /// </summary>
    protected override void Ask() => buyDailyDealIAPClicked?.Invoke(_itemCurrency!, BuySuccess);
}
