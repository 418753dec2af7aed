using System.Globalization;

namespace Duskhollow;

/// <summary>Sells a pack for real money: shows what is in it, lets the player pay, and then the way to the next VIP level.</summary>
public sealed partial class BuyIAPPackPopup : BasePopup
{
    private const string TAG = nameof(BuyIAPPackPopup);

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<RewardCell> _rewardCell = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Button _confirmBtn = null!;
    [FromTemplate] private Text _priceTxt = null!;
    [FromTemplate] private Button _okBtn = null!;
    [FromTemplate] private Text _descTxt = null!;
    [FromTemplate] private Text _rewardDescTxt = null!;
    [FromTemplate] private List<string> _lsTopImgs = [];
    [FromTemplate] private Image _topImg = null!;
    [FromTemplate] private SceneObject _goSale = null!;
    [FromTemplate] private Text _txtSale = null!;
    [FromTemplate] private Text _txtOrigPrice = null!;

    private readonly List<RewardData> _source = [];
    private ItemShop _packData = new();
    private IReadOnlyDictionary<string, object>? _extraParam;
    private Action? _successCB;
    private bool _isShowDeal;

    /// <summary>During a sale: the cheaper product that is bought in place of the pack.</summary>
    private string _packDiscount = "";

    [Manager] private Possessions _possessions = null!;

    /// <summary>Opens the dialog for a pack.</summary>
    /// <inheritdoc cref="SetData"/>
    public static void Open(
        ItemShop pack, Action? successCB, bool isShowDeal = false, string discountPack = "", IReadOnlyDictionary<string, object>? extraParam = null,
        IReadOnlyDictionary<string, int>? dictOverrideReward = null, bool isShowBanner = false, string template = Constant.PATH_BUY_IAP_PACK_POPUP)
    {
        var dialog = Assets.LoadSceneObject(template, UtilityUI.canvasOverlayTf!);
        dialog.Get<BuyIAPPackPopup>()!.SetData(pack, successCB, isShowDeal, discountPack, extraParam, dictOverrideReward, isShowBanner);
    }

    /// <param name="successCB">Runs when the player has bought the pack and seen what it brought.</param>
    /// <param name="isShowDeal">Whether gems are doubled.</param>
    /// <param name="discountPack">The product to sell in place of the pack's own, or nothing.</param>
    /// <param name="extraParam">Says from which offer it is bought.</param>
    /// <param name="dictOverrideReward">What to show in place of the pack's own contents.</param>
    public void SetData(
        ItemShop pack, Action? successCB, bool isShowDeal, string discountPack, IReadOnlyDictionary<string, object>? extraParam,
        IReadOnlyDictionary<string, int>? dictOverrideReward, bool isShowBanner)
    {
        _packData = pack.Clone();
        _successCB = successCB;
        _isShowDeal = isShowDeal;
        _extraParam = extraParam;
        _goSale.SetActive(false);
        _txtOrigPrice.Object.SetActive(false);
        if (discountPack != "")
            _packData.uid = discountPack;
        _topImg.Object.SetActive(isShowBanner);
        Utilities.SetPriceLocalize(Uid, _priceTxt);
        Describe();
        ListRewards(dictOverrideReward);
        _scroller.Show<RewardCell, RewardData>(_source, (cell, reward) => cell.SetData(reward, Assets, false), _rewardCell);
    }

    /// <summary>Shows a pack that was bought elsewhere, with what comes after paying.</summary>
    public void SetDataWhenSuccess(ItemShop pack, Action? successCB, bool isShowDeal)
    {
        SetData(pack, successCB, isShowDeal, "", null, null, false);
        SuccessAction();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UtilityUI.ShowLoadingWaiting(false);
        _confirmBtn.Clicked += ConfirmBuyPack;
        _okBtn.Clicked += OkBtn_OnClicked;
        Admin.OnDiscountEventUpdate += OnDiscountEventUpdate;
    }

    protected override void OnDestroyed() => Admin.OnDiscountEventUpdate -= OnDiscountEventUpdate;

    private string Uid => _packData.uid ?? "";

    private bool IsDoubled => Uid.Contains("_gem") && _isShowDeal;

    private void Describe()
    {
        if (Uid == Constant.pack_investment_offer)
            Tell("desc_for_investment_offer");
        else if (IsDoubled)
            Hint("x2_gem_deal");
        if (Uid.Contains(Constant.pack_iap_remove_ads))
        {
            CheckPriceRemoveAds();
            _topImg.Sprite = _lsTopImgs[2];
            Tell("buy_remove_ads_des");
        }

        // a card pays day by day
        if (Uid.Contains("iap_monthly"))
            Hint("Monthly_Card_On_Purchase_Reminder");

        void Tell(string key)
        {
            _rewardDescTxt.Object.SetActive(true);
            _rewardDescTxt.Value = Utilities.GetLocalize(key);
            _scroller.Object.SetActive(false);
        }

        void Hint(string key)
        {
            _descTxt.Object.SetActive(true);
            _descTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), _packData.gem.ToString("N0", CultureInfo.CurrentCulture));
        }
    }

    private void ListRewards(IReadOnlyDictionary<string, int>? instead)
    {
        _source.Clear();
        if (instead is { Count: > 0 })
        {
            foreach (var (id, quantity) in instead)
                if (id == "vipPoint")
                    _packData.vipPoint = quantity;
                else
                    _source.Add(new RewardData { icon = id, quantity = quantity });
        }
        else
        {
            Add("gm", _packData.gem);
            Add("gl", _packData.gold);
            Add("fragcommon", _packData.fragCommon);
            Add("fragrare", _packData.fragRare);
            Add("fragepic", _packData.fragEpic);
        }

        Add("vippoint", _packData.vipPoint);

        void Add(string icon, int quantity)
        {
            if (quantity > 0)
                _source.Add(new RewardData { icon = icon, quantity = quantity });
        }
    }

    private void OnDiscountEventUpdate(bool isOn) => CheckPriceRemoveAds();

    // also runs for other packs, when a sale begins or ends while the player looks at them
    private void CheckPriceRemoveAds() => _packDiscount = ShopPrices.Show(Uid, _priceTxt, _txtOrigPrice, _goSale, _txtSale);

    private async void ConfirmBuyPack()
    {
        // what is bought is what the price on the button is for
        var product = _packDiscount != "" ? _packDiscount : Uid;
        _confirmBtn.Interactable = false;

        // what comes in shows after the way to the next VIP level
        _possessions.Hold(this);
        var isBought = await this.Still(Waiting.For(IAPManager.Instance.Buy(product, _extraParam)));
        if (isBought)
        {
            Log.Info(TAG, "ConfirmBuyPack SUCCESS " + product);
            SuccessAction();
            return;
        }

        Log.Warning(TAG, "ConfirmBuyPack FAILED " + product);
        Hide();
    }
}
