namespace Duskhollow;

/// <summary>Asks whether the player wants to buy a skin. Whoever opened it does the buying.</summary>
public sealed class BuySkinPopup : BasePopup
{
    [FromTemplate] private Image iconSkinImg = null!;
    [FromTemplate] private Button _buyBtn = null!;
    [FromTemplate] private Image _priceIcon = null!;
    [FromTemplate] private Text _priceTxt = null!;

    private SkinPicture picture = null!;
    private Action? _callback;

    /// <param name="callback">Runs when the player agrees.</param>
    /// <param name="shop">"daily" sells for gold; nothing is the wardrobe; anything else has a price rate of its own.</param>
    public void SetData(ItemSkin item_skin, Action? callback, IBuyStrategy buyStrategy, string shop, float priceRate, VipModel? vipData)
    {
        _callback = callback;
        var icon = shop == "" && item_skin.shopType == ShopType.Normal ? Currency.GEM : buyStrategy.BuyCurrency;
        var price = item_skin.price_gem;
        if (item_skin.shopType == ShopType.Clan)
            icon = Currency.GEM_TOPAZ;
        else if (shop == "daily")
            (icon, price) = (Currency.GOLD, item_skin.price_gold);
        else if (shop != "")
            price = (int)MathF.Floor(priceRate * item_skin.price_gem);
        _priceIcon.Sprite = _assetsManager.GetIcon(icon.ToLowerInvariant());
        _priceTxt.Value = Utilities.FormatNumberWithCommas(price);
        picture.Show(SkinPicture.IconOf(item_skin.item_id));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        picture = new SkinPicture(iconSkinImg);
        _buyBtn.Clicked += BuySkin;
    }

    protected override void OnDestroyed() => picture.Dispose();

    private void BuySkin()
    {
        // a second press buys nothing more
        var callback = _callback;
        _callback = null;
        callback?.Invoke();
        Hide();
    }
}
