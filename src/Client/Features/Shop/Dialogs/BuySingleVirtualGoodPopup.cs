/*
 * Shows one item with its icon, price and, if wanted, a banner, and asks for a yes. SetData fills
 * the view and keeps the callback; pressing the buy button runs it and closes the dialog without
 * waiting for a result.
 */
namespace Duskhollow;

/// <summary>Asks whether the player wants one thing of an event's shop. Whoever opened it does the buying.</summary>
public sealed class BuySingleVirtualGoodPopup : BasePopup
{
    [FromTemplate] private Image _imgVirtualGood = null!;
    [FromTemplate] private Button _buyBtn = null!;
    [FromTemplate] private Image _priceIcon = null!;
    [FromTemplate] private Text _priceTxt = null!;
    [FromTemplate] private Image _imgBanner = null!;

    private Action? _cbBuy;

    public void SetData(string iconIdVirtualGood, string currency, int price, bool isShowBanner, Action? cbBuy)
    {
        _cbBuy = cbBuy;
        _imgBanner.Object.SetActive(false);
        // A frame is shown around something: the default avatar is cut round, and the frame's
        // prefab is loaded onto it. Other goods are plain icons.
        if (iconIdVirtualGood.Contains("frame"))
        {
            _imgVirtualGood.Sprite = Assets.GetIcon("avatarDefault");
            _imgVirtualGood.Write("radius", "round");
            Assets.LoadSkinPrefab(iconIdVirtualGood, _imgVirtualGood.Object);
        }
        else
        {
            _imgVirtualGood.Sprite = Assets.GetIcon(iconIdVirtualGood);
        }

        if (isShowBanner && Screens.eventData.shopType is { Length: > 0 } shop)
        {
            _imgBanner.Object.SetActive(true);
            // The name is built from the shop type and the kind of goods: shop type "a" with an
            // icon id containing "box" gives banner_popup_a_giftbox, and any other id
            // banner_popup_a_gem.
            _imgBanner.Sprite = Assets.GetIcon($"banner_popup_{shop}_{(iconIdVirtualGood.Contains("box") ? "giftbox" : "gem")}");
        }

        _priceIcon.Sprite = Assets.GetIcon(Utilities.GetCurrencyIconId(currency));
        _priceTxt.Value = Utilities.FormatNumberWithCommas(price);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _buyBtn.Clicked += BtnActionBuy;
    }

    private void BtnActionBuy()
    {
        _cbBuy?.Invoke();
        Hide();
    }
}
