namespace Duskhollow;

// Trying on: the skins that the player taps go on a copy of the outfit, and those that he doesn't own can be bought together.
public sealed partial class InventoryViewController
{
    private const int VisitsWithHand = 2;

    [FromTemplate] private Text tryOnDescriptionTxt = null!;
    [FromTemplate] private Button tryOutBtn = null!;
    [FromTemplate] private SceneObject tryOutSelectedObj = null!;
    [FromTemplate] private SceneObject tryOutEnabledImg = null!;
    [FromTemplate] private SceneObject tryOutDisabledImg = null!;
    [FromTemplate] private Button buyTryOutBtn = null!;
    [FromTemplate] private SceneObject obj_tutorial_hand_right_inventory = null!;

    private readonly List<ItemSkin> _lsSkinsTryOn = [];

    private List<ItemSkin> TriedForSale => _lsSkinsTryOn.FindAll(static skin => skin is { is_owned: false, shopType: ShopType.Normal });

    /// <summary>Whether skins are only tried on, in all wardrobes.</summary>
    public static bool isViewSkin { get; set; }

    /// <summary>On the first visits a hand shows where everything can be tried on.</summary>
    public void ShowHandToNewcomer()
    {
        var visits = DataManager.GetInt(SaveTag.TUTORIAL_HAND_RIGHT);
        obj_tutorial_hand_right_inventory.SetActive(visits < VisitsWithHand);
        if (visits < VisitsWithHand)
            DataManager.SetInt(SaveTag.TUTORIAL_HAND_RIGHT, visits + 1);
    }

    /// <summary>Begins or ends trying on.</summary>
    public void BtnTryOutClicked()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        isViewSkin = !isViewSkin;
        obj_tutorial_hand_right_inventory.SetActive(false);
        ShowTrying();
        if (isViewSkin)
        {
            _inventoryManager.TryOutSkin = new SkinCharacter(_inventoryManager.GetSkinCharacter(setSkinQuipment_, _gender));
            character_prefab.SetSkinCharacterWithoutReload(_inventoryManager.TryOutSkin);
            return;
        }

        Gender = _gender;
        Select(IdSkinUse());
        _lsSkinsTryOn.Clear();
        _inventoryManager.TryOutSkin = null;
    }

    public void SetBtnBuyTryOutVisible(bool isVisible) => buyTryOutBtn.Object.SetActive(isVisible && _isTopUIVisible);

    /// <summary>Puts a whole set on for a look; when something is being tried on already, that ends.</summary>
    public void OnTryOutSkinSetEquiped(IReadOnlyList<ItemSkin> skins)
    {
        tryOutBtn.Click();
        if (isViewSkin)
            foreach (var skin in skins)
                OnEquippedItemSkin(skin);
    }

    // what is tried on was chosen for this figure and this outfit
    private void EndTrying()
    {
        if (isViewSkin)
            BtnTryOutClicked();
    }

    /// <summary>Puts the mark on a skin of the list; an empty id is none.</summary>
    private void Select(string id)
    {
        if (tab_current_ == TypeSkin.skinSet)
        {
            MarkParts(tableView.Object);
            return;
        }

        foreach (var cell in tableView.Object.FindAll<CellViewItemSkin>())
            cell.ItemSkinSelected(Shown(id));
    }

    // who takes the hat off has plain hair on
    private string Shown(string id) => id.Length == 0 && tab_current_ == TypeSkin.hat ? CharacterPrefab.Bare(_gender).hat : id;

    private void ListenToTrying()
    {
        isViewSkin = false;
        ShowTrying();
        tryOutBtn.Clicked += BtnTryOutClicked;
        buyTryOutBtn.Clicked += BuySkinsTryOnClicked;
    }

    private void ShowTrying()
    {
        tryOutSelectedObj.SetActive(isViewSkin);
        tryOnDescriptionTxt.Object.SetActive(isViewSkin);
        tryOutEnabledImg.SetActive(!isViewSkin);
        tryOutDisabledImg.SetActive(isViewSkin);
        OfferTried();
    }

    private void OfferTried()
    {
        SetBtnBuyTryOutVisible(isViewSkin && TriedForSale.Count > 0);
        tryOnDescriptionTxt.Value = _lsSkinsTryOn is [.., { shopType: not ShopType.Normal } last]
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("TRY_ON_WHERE_FROM"), CellViewItemSkin.WhereFrom(last))
            : Content.Current.Texts.Get("You are only trying these on");
    }

    private void TryOn(ItemSkin itemSkin)
    {
        var isRemove = InventoryManager.IsRemovable(itemSkin.item_type) && _lsSkinsTryOn.Exists(tried => tried.item_id == itemSkin.item_id);
        if (itemSkin.item_type != TypeSkin.tombstone)
        {
            if (_inventoryManager.TryOutSkin is { } outfit)
                Playfab.PlayerService.SetDataEquip(outfit, itemSkin, isRemove);
            if (isRemove)
                character_prefab.RemoveSkin(itemSkin.item_id);
            else
                character_prefab.LoadSkin(itemSkin.item_id);
        }

        Select(isRemove ? "" : itemSkin.item_id);
        _lsSkinsTryOn.RemoveAll(tried => tried.item_type == itemSkin.item_type);
        if (!itemSkin.is_owned && !isRemove)
            _lsSkinsTryOn.Add(itemSkin);
        OfferTried();
        TrackingService.LogEvent("zInventoryBtnTryItem", itemSkin.GetTrackingParameter());
    }
}
