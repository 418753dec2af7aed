namespace Duskhollow;

/// <summary>A skin that is sold for gold today. It doesn't buy by itself: the screen around it does.</summary>
public sealed class DailyDealItem : Component
{
    [FromTemplate] private Image skinIconImg = null!;
    [FromTemplate] private Image bgImg = null!;
    [FromTemplate] private Image genderImg = null!;
    [FromTemplate] private Image categoryImg = null!;
    [FromTemplate] private Text priceGoldTxt = null!;
    [FromTemplate] private SceneObject priceObj = null!;
    [FromTemplate] private SceneObject purchasedObj = null!;
    [FromTemplate] private Button buySkinBtn = null!;

    private SkinPicture picture = null!;
    [Manager] private InventoryManager inventory = null!;
    private ItemSkin? itemSkin;

    /// <summary>Asks for a purchase.</summary>
    /// <param name="callback">To be run when it has worked.</param>
    public delegate void BuyItemSkinDailyDeal(ItemSkin itemSkin, Action callback);

    /// <summary>The player wants to buy the skin of one of these cells.</summary>
    public BuyItemSkinDailyDeal? BuyItemSkinDailyDealClicked { private get; set; }

    // the record may be one of a catalogue that has been read anew since
    private bool IsOwned => itemSkin is not null && inventory.IsSkinOwned(itemSkin.item_id);

    public void SetData(ItemSkin? itemSkin)
    {
        Object.SetActive(true);
        this.itemSkin = itemSkin;
        if (itemSkin is null)
            return;
        bgImg.Sprite = Assets.GetIcon(itemSkin.rarity.ToString());
        priceGoldTxt.Value = Utilities.FormatNumberWithCommas(itemSkin.price_gold);
        genderImg.Sprite = Assets.GetIcon(itemSkin.gender.ToString());
        categoryImg.Sprite = Assets.GetIcon(itemSkin.item_type.ToString());
        SetOwner(IsOwned);
        picture.Show(SkinPicture.IconOf(itemSkin.item_id));
    }

    public void ItemClick()
    {
        if (itemSkin is null)
            return;
        if (IsOwned)
            Notices.Show("ALREADY_BEEN_PURCHASED");
        else
            BuyItemSkinDailyDealClicked?.Invoke(itemSkin, BuySuccess);
        Utilities.FxButtonPress(Sounds, Box);
    }

    public void BuySuccess() => SetOwner(true);

    public void SetOwner(bool isOwner)
    {
        priceObj.SetActive(!isOwner);
        purchasedObj.SetActive(isOwner);
    }

    protected override void OnCreate()
    {
        picture = new SkinPicture(skinIconImg);
        buySkinBtn.Clicked += ItemClick;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        picture.Dispose();
    }

    // a box may have brought it
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(InventoryData) && IsOwned)
            SetOwner(true);
    }
}
