/*
 * Lists the season's packs: sweets sold for gems, and frames sold for the season's currency. The
 * shop copies one cell for each pack, and the cell decides by IsFrame which currency, price and
 * pictures it uses. A press opens a purchase dialog, whose callback buys through Season.Buy and
 * then adds the granted currencies to the balance.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Sweets for gems, and frames for sweets.</summary>
public sealed class Noel2020ShopCandyController : Component
{
    [FromTemplate] private Box tfProductCandyContainer = null!;
    [FromTemplate] private Pattern<Noel2020ProductCandyCellController> goProductCandyCell = null!;

    protected override void OnFirstFrame()
    {
        foreach (var pack in Season.Data.dictProductCandyData.Values.Concat(Season.Data.dictNoelPack.Values))
            goProductCandyCell.Copy(tfProductCandyContainer).SetData(pack, Season.Money);
    }
}

/// <summary>One pack.</summary>
public sealed class Noel2020ProductCandyCellController : Component
{
    private const int FrameSize = 5;

    [FromTemplate] private SceneObject _imgOwned = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Image _imgCandyPack = null!;
    [FromTemplate] private Text _txtCandyQuantity = null!;
    [FromTemplate] private Text _txtGemQuantity = null!;
    [FromTemplate] private Image imgPrice = null!;
    [FromTemplate] private Button _btnBuy = null!;

    private Noel2020.ProductCandyData _product = new();
    private string _currency = "";

    private bool IsFrame => _product.frame != "";

    /// <summary>
    /// A frame costs the season's currency, with the price read from candy. For a pack of sweets
    /// candy is the amount on the label, and the price is in gems.
    /// </summary>
    private (string Currency, int Price) Price => IsFrame ? (_currency, _product.candy) : (Currency.GEM, _product.priceGem);

    public void SetData(Noel2020.ProductCandyData product, string currency)
    {
        (_product, _currency) = (product, currency);
        // The fifth part of the id: a_b_c_d_500 gives 500, and an id with fewer parts gives an
        // empty text instead of failing.
        var size = product.packId.Split('_').ElementAtOrDefault(FrameSize - 1) ?? "";
        _imgBg.Sprite = Assets.GetIcon($"platform_{currency}_{(IsFrame ? "1500" : size)}");
        _imgCandyPack.Sprite = IsFrame ? Assets.GetIcon("avatarDefault") : EventScreens.Icon($"{currency}_{size}", currency);
        _imgCandyPack.Write("radius", IsFrame ? "round" : "0");
        // any other frame is destroyed when it is hidden; this one has to outlast a look at another tab
        if (IsFrame && Assets.LoadSkinPrefab(product.frame, _imgCandyPack.Object)?.Get<FrameController>() is { } frame)
            frame.IsProfile = true;
        _txtCandyQuantity.Object.SetActive(!IsFrame);
        _txtCandyQuantity.Value = product.candy.ToString("N0", CultureInfo.CurrentCulture);
        _txtGemQuantity.Value = Price.Price.ToString("N0", CultureInfo.CurrentCulture);
        imgPrice.Sprite = Assets.GetIcon(Price.Currency.ToLowerInvariant());
        // Without bag data the comparison with null is false, so the frame counts as not owned.
        ShowOwned(IsFrame && GlobalData.Get<BagData>()?.GetItemQuantity(product.frame, "frame") > 0);
    }

    protected override void OnCreate() => _btnBuy.Clicked += () =>
    {
        var popup = Popups.ShowPopup<BuySingleVirtualGoodPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(IsFrame ? _product.frame : _currency, Price.Currency, Price.Price, true, HandleBuyPack);
    };

    private void ShowOwned(bool isOwned)
    {
        _imgOwned.SetActive(isOwned);
        _btnBuy.Interactable = !isOwned;
    }

    private async void HandleBuyPack()
    {
        // Season.Buy has already told the player of a failure, and has taken the price when it
        // succeeded.
        if (await Season.Buy(_product.packId, Price.Price, Price.Currency) is not { } given)
            return;
        foreach (var money in given.lsGrantedCurrency)
            CurrencyManager.Instance.Earn(money.currencyId, money.quantity);
        EventScreens.Notice("BUY_SUCCESS");
        // The balance above is counted even if the cell is gone by now. A frame becomes owned and
        // locks its button; a pack of sweets can be bought again.
        if (this.Exists())
            ShowOwned(IsFrame);
    }
}
