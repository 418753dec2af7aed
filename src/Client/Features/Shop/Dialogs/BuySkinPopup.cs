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
    public void SetData(ItemSkin item_skin, Action? callback, IBuyStrategy buyStrategy)
    {
        _callback = callback;
        _priceIcon.Sprite = Assets.GetIcon(buyStrategy.MoneyOf(item_skin).ToLowerInvariant());
        _priceTxt.Value = Utilities.FormatNumberWithCommas(buyStrategy.PriceOf(item_skin));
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
