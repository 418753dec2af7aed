using System.Globalization;

namespace Duskhollow;

/// <summary>The picture of one thing out of a box.</summary>
public sealed class LotteryItemWhenOpen : Component
{
    [FromTemplate] private Image imgBackground = null!;
    [FromTemplate] private Image imgSkin = null!;
    [FromTemplate] private Image imgCurrency = null!;
    [FromTemplate] private Text txtQuantity = null!;
    [FromTemplate] private SceneObject goCurrency = null!;
    [FromTemplate] private Text txtName = null!;
    [FromTemplate] private SceneObject txtGravestone = null!;

    private SkinPicture? picture;

    public void SetData(string currencyId, int currencyQuantity, AssetsManager assetsManager)
    {
        goCurrency.SetActive(true);
        imgSkin.Object.SetActive(false);
        imgBackground.Sprite = assetsManager.GetIcon(nameof(Rarity.Common));
        imgCurrency.Sprite = assetsManager.GetIcon(currencyId.ToLowerInvariant());
        txtQuantity.Value = currencyQuantity > 1 ? currencyQuantity.ToString("N0", CultureInfo.CurrentCulture) : "";
    }

    /// <param name="skinRarity">Name of the rarity, which also is that of its ground.</param>
    public void SetData(string skinId, string skinRarity, AssetsManager assetsManager)
    {
        goCurrency.SetActive(false);
        imgSkin.Object.SetActive(true);
        imgBackground.Sprite = assetsManager.GetIcon(skinRarity);
        (picture ??= new SkinPicture(imgSkin)).Show(SkinPicture.IconOf(skinId));

        // nobody would find it on the figure
        txtGravestone.SetActive(Utilities.GetTypeSkin(skinId) == TypeSkin.tombstone);
    }

    /// <summary>Says what it is.</summary>
    public void ShowName(string name)
    {
        txtName.Object.SetActive(name != "");
        txtName.Value = name;
    }

    protected override void OnDestroyed() => picture?.Dispose();
}

/// <summary>Lets a skin out of a box be put on at once.</summary>
public sealed class LotteryRewardItem : Component
{
    [FromTemplate] private Toggle toggleEquip = null!;
    [FromTemplate(Optional = true)] private SceneObject? txtWorn;
    [FromTemplate(Optional = true)] private Image? imgGender;

    private ItemSkin? currentItem;
    private InventoryManager? _inventoryManager;

    /// <summary>The player wants to wear it, or not any more.</summary>
    public event Action? Changed;

    /// <summary>What it is; null for what nobody can wear.</summary>
    public ItemSkin? Item => currentItem;

    /// <summary>Whether it shall be put on.</summary>
    public bool IsChosen => currentItem is not null && toggleEquip.Chosen;

    /// <summary>Makes way for another one: nobody wears two hats.</summary>
    public void GiveWayTo(LotteryRewardItem other)
    {
        if (other != this && other.IsChosen && IsChosen && currentItem!.item_type == other.currentItem!.item_type && currentItem.gender == other.currentItem.gender)
            toggleEquip.Choose(false);
    }

    /// <param name="itemId">The skin; null for what nobody can wear.</param>
    public void SetData(PlayfabManager playfabManager, string? itemId, InventoryManager? model)
    {
        _inventoryManager = model;
        currentItem = itemId is null ? null : playfabManager.PlayerService.ConvertItemIdToSkin(itemId);
        toggleEquip.Object.SetActive(currentItem is not null);
        RewardCellView.ShowWhoseIs(itemId ?? "", imgGender);

        // what the other figure wears nobody would see
        toggleEquip.Choose(currentItem is not null && (currentItem.gender == GenderSkin.both || currentItem.gender == model?.gender));
    }

    /// <summary>The player wears it already.</summary>
    public void ShowWorn() => txtWorn?.SetActive(true);

    /// <summary>Nothing else came out that could be worn: the popup's button says enough.</summary>
    public void StandAlone() => toggleEquip.Object.SetActive(!toggleEquip.Chosen);

    /// <summary>Puts it on, if the player has chosen it; tells whether.</summary>
    public bool EquipItemReward()
    {
        if (!IsChosen)
            return false;
        _inventoryManager?.EquipSkin(currentItem!);
        return true;
    }

    /// <summary>Tells that what was chosen is worn, and by whom.</summary>
    public static void TellWorn(IEnumerable<LotteryRewardItem> items) =>
        GameInstaller.Instance.GetManager<InventoryManager>().TellWorn([.. items.Where(static item => item.IsChosen).Select(static item => item.currentItem!)]);

    protected override void OnCreate() => toggleEquip.Changed += _ => Changed?.Invoke();
}
