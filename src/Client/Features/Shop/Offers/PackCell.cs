/*
 * Draws one pack and keeps what a purchase of it needs. A SetData overload stores the pack and the
 * callback, then fills texts, pictures and overlays; the uid decides whether the pack is free, for
 * money or for gems. Money packs get their price from ShopPrices, and the sale product it returns
 * is kept for the buy popup. From OnCreate to OnDestroyed the cell also listens for discount
 * updates, so that a money price on screen follows a sale.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A pack in the shop: free, for real money, or for gems.</summary>
public sealed partial class PackCell : Component
{
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private SceneObject _goStarFx = null!;
    [FromTemplate] private Image _imgPack = null!;
    [FromTemplate] private SceneObject _goSingleReward = null!;
    [FromTemplate] private Image _imgReward = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate] private SceneObject _goMultiReward = null!;
    [FromTemplate] private List<SceneObject> _goRewards = [];
    [FromTemplate] private List<Image> _imgRewards = [];
    [FromTemplate] private List<Text> _txtRewards = [];
    [FromTemplate] private Text _txtLimit = null!;
    [FromTemplate] private SceneObject _goVip = null!;
    [FromTemplate] private Text _txtVip = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtRegularPrice = null!;
    [FromTemplate] private SceneObject _goSubDes = null!;
    [FromTemplate] private Text _txtSubDes = null!;
    [FromTemplate] private SceneObject _goDeal = null!;
    [FromTemplate] private SceneObject _goSale = null!;
    [FromTemplate] private Text _txtSale = null!;
    [FromTemplate] private SceneObject _goBlack = null!;
    [FromTemplate] private Box _goCheck = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goNotice = null!;

    private ItemShop _item = new();
    /// <summary>
    /// Stays null when the cell is filled by the event overload alone; OnBuySuccess then notes no
    /// purchase.
    /// </summary>
    private DailyData? _dailyData;
    private Action? _buySuccessCB;
    /// <summary>
    /// The product sold in place of the usual one during a sale, or "" without a sale. SetPriceIAP
    /// sets it together with the price shown, so the two belong to the same product.
    /// </summary>
    private string _discountProductId = "";

    private string Uid => _item.uid ?? "";

    private bool IsFree => Uid.Contains("_free");

    /// <summary>
    /// Free wins over money: a uid such as "iap_free_1" holds both marks and counts as free. A uid
    /// with neither mark is paid for with gems.
    /// </summary>
    private bool IsForMoney => !IsFree && Uid.Contains("iap");

    /// <summary>Shows a pack of the shop.</summary>
    public void SetData(DailyData? dailyData, ItemShop item, PackStatus packStatus, bool freePackNotify, bool isShowDeal, Action? buySuccessCB)
    {
        (_dailyData, _item, _buySuccessCB) = (dailyData, item, buySuccessCB);
        _goNotice.SetActive(IsFree && freePackNotify);
        _goLoading.SetActive(false);
        // The dark cover lies over bought and expired packs alike; the check mark below is for
        // bought ones alone.
        _goBlack.SetActive(packStatus != PackStatus.Actived);
        _goCheck.Object.SetActive(packStatus == PackStatus.Purchased);
        _btnBuy.Interactable = packStatus == PackStatus.Actived;
        // Needs both the caller's wish and the general switch. BuyPack reads this visible state
        // again and passes it to the buy popup, so hiding the object also changes what the popup
        // is told.
        _goDeal.SetActive(isShowDeal && Admin.IsShowDeal);
        if (item.shop == TypeShop.Gems)
            ShowGems();
        else
            ShowSeveral();
        if (IsFree)
            _txtPrice.Value = Utilities.GetLocalize("GET_FREE");
        else if (IsForMoney)
            SetPriceIAP();
        else
            _txtPrice.Value = Utilities.FormatNumberWithCommas((long)item.price);
        _goSubDes.SetActive(!string.IsNullOrEmpty(item.subDes));
        _txtSubDes.Value = Utilities.GetLocalize(item.subDes ?? "");
        if (item.vipPoint == 0)
            return;
        _goVip.SetActive(true);
        _txtVip.Value = $"+{Number(item.vipPoint)}";
    }

    /// <summary>Shows a pack of an event, which costs gems.</summary>
    public void SetData(ItemShop itemShop, Action? success)
    {
        (_item, _buySuccessCB) = (itemShop, success);
        if (itemShop.shop == TypeShop.Event)
        {
            _goMultiReward.SetActive(false);
            _txtLimit.Object.SetActive(false);
            _goSingleReward.SetActive(true);
            // One picture and one amount fit here, so a pack with several things, or none, leaves
            // both as they were.
            if (itemShop.dictItem is { Count: 1 } only)
            {
                _imgReward.Sprite = Assets.GetIcon(only.First().Key.ToLowerInvariant());
                _txtQuantity.Value = Number(only.First().Value);
            }

            // A path with "no_image" means that there is no picture for this uid; the one already
            // in place is then kept.
            if (Assets.GetIcon(Uid) is var picture && !picture.Contains("no_image"))
                _imgPack.Sprite = picture;
        }

        _txtPrice.Value = Utilities.FormatNumberWithCommas((long)itemShop.price);
        _imgPriceIcon.Object.SetActive(true);
    }

    protected override void OnCreate()
    {
        _btnBuy.Clicked += BuyPack;
        // Taken off again in OnDestroyed; otherwise the event would go on calling a cell that is
        // gone.
        Admin.OnDiscountEventUpdate += OnUpdateDiscount;
    }

    protected override void OnDestroyed() => Admin.OnDiscountEventUpdate -= OnUpdateDiscount;

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    private void ShowGems()
    {
        _goSingleReward.SetActive(true);
        _goMultiReward.SetActive(false);
        _txtLimit.Object.SetActive(false);
        _txtQuantity.Value = Number(_item.gem);
        // Drops the first four characters of the uid to get the icon's name: "iap_gem_1" gives
        // "gem_1". A uid of four characters or fewer is used whole, so the slice can't run past
        // its end.
        _imgPack.Sprite = Assets.GetIcon(Uid.Length > 4 ? Uid[4..] : Uid);
        // The sparkle depends on the number of gems in the pack, compared with a limit from the
        // settings; an amount equal to the limit has it too.
        _goStarFx.SetActive(_item.gem >= Admin.clientSettingSystemData.setting.gemShopItemPriceForShowStarFx);
    }

    private void ShowSeveral()
    {
        _goStarFx.SetActive(false);
        _goSingleReward.SetActive(false);
        _goMultiReward.SetActive(true);
        _txtLimit.Object.SetActive(true);
        // Free packs show their gold in the first place, the others their gems.
        var isGold = Uid.Contains("free");
        Reward(0, isGold ? "gl" : "gm", isGold ? _item.gold : _item.gem, true);
        // Fragments keep their fixed places: with none rare and 5 epic, place 1 is hidden and
        // place 2 shows 5.
        Reward(1, "fragrare", _item.fragRare, _item.fragRare > 0);
        Reward(2, "fragepic", _item.fragEpic, _item.fragEpic > 0);
        _txtLimit.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("purchasable_1_time"), Number(_item.limit));
        // Leaves out the first two parts of the uid: "iap_x_daily_1" gives "daily_1".
        _imgPack.Sprite = Assets.GetIcon(string.Join('_', Uid.Split('_').Skip(2)));

        void Reward(int place, string icon, int amount, bool isShown)
        {
            _goRewards[place].SetActive(isShown);
            _imgRewards[place].Sprite = Assets.GetIcon(icon);
            _txtRewards[place].Value = Number(amount);
        }
    }

    /// <summary>
    /// Sets the id anew on each call, so once a sale is over "" replaces the sale product.
    /// </summary>
    private void SetPriceIAP() => _discountProductId = ShopPrices.Show(Uid, _txtPrice, _txtRegularPrice, _goSale, _txtSale);

    private void OnUpdateDiscount(bool isDiscount)
    {
        // Free and gem packs don't take their price from the store, so a sale leaves them alone.
        if (IsForMoney)
            SetPriceIAP();
    }
}
