using System.Globalization;

namespace Duskhollow;

/// <summary>A skin that the player tries on and may buy. A tap takes it off the list.</summary>
public sealed class CellViewItemBuySkinTry : Component
{
    [FromTemplate] private Button _btnTap = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Image bgImg = null!;
    [FromTemplate] private SceneObject lockDailyDealObj = null!;
    [FromTemplate] private SceneObject _goPrice = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;
    [FromTemplate] private SceneObject _imgClan = null!;
    [FromTemplate] private Text _txtClanLevel = null!;

    private SkinPicture? picture;

    public delegate void DeleteSkin(ItemSkin skin);

    /// <summary>A skin shall not be bought after all.</summary>
    public static event DeleteSkin? DeleteSkinClicked;

    public ItemSkin? itemSkin { get; private set; }

    /// <param name="skin">Null leaves the place empty.</param>
    /// <param name="priceRate">What a gem is worth in the money of the shop.</param>
    public void SetData(ItemSkin? skin, VipModel? vipModel, IBuyStrategy buyStrategy, string shop, float priceRate, RequireManagerData requireManagerData)
    {
        itemSkin = skin;
        Box.Alpha = skin is null ? 0 : 1;
        Box.Interactable = skin is not null;
        if (skin is null)
            return;
        var (assets, sold) = (requireManagerData.assetsManager, requireManagerData.dataAdmin.clientSettingSystemData.setting.isAllowBuyItemOnShop);
        (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(skin.item_id));
        bgImg.Sprite = assets.GetIcon(skin.rarity.ToString());
        var (price, currency) = skin.shopType switch
        {
            ShopType.Clan => (skin.price_gem.ToString("N0", CultureInfo.CurrentCulture), Currency.GEM_TOPAZ),
            ShopType.Reward => ("???", buyStrategy.BuyCurrency),
            _ => (MathF.Floor(priceRate * skin.price_gem).ToString("N0", CultureInfo.CurrentCulture), shop == "" ? Currency.GEM : buyStrategy.BuyCurrency),
        };
        _goPrice.SetActive(sold);
        _txtPrice.Value = price;
        _imgPriceIcon.Sprite = assets.GetIcon(currency.ToLowerInvariant());
        lockDailyDealObj.SetActive(!sold && !skin.is_owned);
        _imgClan.SetActive(skin.shopType == ShopType.Clan);
        _txtClanLevel.Object.SetActive(skin.shopType == ShopType.Clan);
        _txtClanLevel.Value = "Lv. " + skin.levelRequire.ToString(CultureInfo.CurrentCulture);
    }

    public void ItemClick()
    {
        if (itemSkin is not null)
            DeleteSkinClicked?.Invoke(itemSkin);
    }

    protected override void OnCreate() => _btnTap.Clicked += ItemClick;

    protected override void OnDestroyed() => picture?.Dispose();

    /// <summary>Whom the cells need; the dialog hands them in.</summary>
    public sealed record RequireManagerData(AssetsManager assetsManager, SoundManager soundManager, DataAdmin dataAdmin, SkinCachingController skinCachingController);
}
