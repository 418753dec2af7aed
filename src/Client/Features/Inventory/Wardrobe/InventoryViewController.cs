/*
 * Joins the figure, the gender and outfit buttons and the list to the inventory manager, which
 * holds the outfits. OnCreate subscribes and then asks for the skins; their arrival runs
 * LoadEquipDetailAndTabHat, which sets Gender and opens the hats. A tapped skin goes through
 * OnEquippedItemSkin to TryOn, which works on a copy, or to Wear, which only asks the manager.
 * EquipSkinAction, attached to the manager's EquipInventoryEvent, then dresses the figures and
 * moves the mark.
 */
using System.Globalization;

namespace Duskhollow;

// The wardrobe: whom the player dresses, and in which of three outfits. Home shows it as a tab, events as their skin shop.
public sealed partial class InventoryViewController : Component
{
    private const string TAG = "InventoryViewControllerTag";

    [FromTemplate] private CharacterPrefab character_prefab = null!;
    [FromTemplate] private Button femaleBtn = null!;
    [FromTemplate] private SceneObject femaleSelectedObj = null!;
    [FromTemplate] private Button maleBtn = null!;
    [FromTemplate] private SceneObject maleSelectedObj = null!;
    [FromTemplate] private Button setABtn = null!;
    [FromTemplate] private Button setBBtn = null!;
    [FromTemplate] private Button setCBtn = null!;
    [FromTemplate] private SceneObject setASelectedObj = null!;
    [FromTemplate] private SceneObject setBSelectedObj = null!;
    [FromTemplate] private SceneObject setCSelectedObj = null!;
    [FromTemplate] private Button topUIBtn = null!;
    [FromTemplate] private SceneObject topUIOnImg = null!;
    [FromTemplate] private SceneObject topUIOffImg = null!;
    [FromTemplate] private Text _txtNbOfSkinSetOwned = null!;
    [FromTemplate(Optional = true)] private string _shopType = "";

    [Manager] private InventoryManager _inventoryManager = null!;
    [Manager] private AddressableDownloadManager _downloads = null!;
    private GenderSkin _gender = GenderSkin.male;
    private SetSkinQuipment setSkinQuipment_;
    /// <summary>
    /// OfferFilter and SetBtnBuyTryOutVisible ask this too, so a change of tab or a tried skin
    /// doesn't bring back a button that SwitchTopUI has hidden.
    /// </summary>
    private bool _isTopUIVisible = true;

    /// <summary>The figure at home, which changes its clothes, too.</summary>
    public CharacterPrefab? characterPrefab_Home { get; set; }

    /// <summary>Whom the player dresses. Setting it shows that figure in its chosen outfit.</summary>
    public GenderSkin Gender
    {
        get => _gender;
        set
        {
            // The field goes first, because the outfit setter and ShowOwnedSets below read it.
            _gender = value;
            // This goes through the property, so the figures are dressed as well. Setting the same
            // gender again is therefore useful: it fetches the manager's chosen outfit anew, which
            // is how trying on ends.
            setSkinQuipment = value == GenderSkin.male ? _inventoryManager.setSkinEquipmentMale : _inventoryManager.setSkinEquipmentFemale;
            maleBtn.Interactable = value != GenderSkin.male;
            femaleBtn.Interactable = value != GenderSkin.female;
            maleSelectedObj.SetActive(value == GenderSkin.male);
            femaleSelectedObj.SetActive(value == GenderSkin.female);
            ShowOwnedSets();
        }
    }

    /// <summary>The outfit on show. Setting it dresses the figures.</summary>
    public SetSkinQuipment setSkinQuipment
    {
        get => setSkinQuipment_;
        set
        {
            setSkinQuipment_ = value;
            var outfit = _inventoryManager.GetSkinCharacter(value, _gender);
            character_prefab.SetData(outfit);
            if (characterPrefab_Home.Exists())
                characterPrefab_Home.SetData(outfit);
            outfit.isChange = true;
            foreach (var (set, button, mark) in Outfits)
            {
                // The button of the outfit on show is disabled, so only the other two can be
                // tapped.
                button.Interactable = set != value;
                mark.SetActive(set == value);
            }
        }
    }

    /// <summary>
    /// Computed on each read, as a field initialiser couldn't refer to the buttons.
    /// </summary>
    private (SetSkinQuipment, Button, SceneObject)[] Outfits =>
        [(SetSkinQuipment.setA, setABtn, setASelectedObj), (SetSkinQuipment.setB, setBBtn, setBSelectedObj), (SetSkinQuipment.setC, setCBtn, setCSelectedObj)];

    /// <summary>Reads the skins anew: something was won or bought.</summary>
    public void ReloadDataInventory() => _inventoryManager.GetAllItemShopSkin(OnReloadInventoryEvent, _shopType);

    protected override void OnCreate()
    {
        SetShopType(_shopType);
        // Named methods rather than lambdas, so that OnDestroyed can detach the same handlers from
        // the manager.
        _inventoryManager.LoadDataInventoryEvent += LoadEquipDetailAndTabHat;
        _inventoryManager.ReloadDataInventoryEvent += OnReloadInventoryEvent;
        _inventoryManager.ReloadEquippedSkinEvent += ReloadEquippedSkin;
        _inventoryManager.EquipInventoryEvent += EquipSkinAction;
        _downloads.DownloadSuccessEvent += ReloadDataWithAddressable;
        this.RegisterListener<OnChangeLanguageSignal>(_ => tableView.RefreshActiveCellViews());

        maleBtn.Clicked += () => ChangeGender(GenderSkin.male);
        femaleBtn.Clicked += () => ChangeGender(GenderSkin.female);
        foreach (var (set, button, _) in Outfits)
            button.Clicked += () =>
            {
                // Comes before the choice, while the outfit being tried on is still the current
                // one.
                EndTrying();
                _inventoryManager.SelectSkinSet(set, _gender, () =>
                {
                    // The gender is the same, but its setter now finds the newly selected outfit;
                    // the tab click after it lists and marks the skins for that outfit.
                    Gender = _gender;
                    TabTypeSkinClicked(tab_current_);
                });
            };
        topUIBtn.Clicked += SwitchTopUI;
        ListenToTabs();
        ListenToTrying();
        ListenToFilter();
        infoBtn.Clicked += ShowInfoInventoryPopup;
        // Stays last: the answer opens a tab, which needs the shop type, the handlers and the
        // loaded filter.
        _inventoryManager.GetAllItemShopSkin(LoadEquipDetailAndTabHat, _shopType);
    }

    // what arrives later is there when the wardrobe opens the next time
    protected override void OnDeactivated() => _downloads.DownloadSuccessEvent -= ReloadDataWithAddressable;

    protected override void OnDestroyed()
    {
        _inventoryManager.LoadDataInventoryEvent -= LoadEquipDetailAndTabHat;
        _inventoryManager.ReloadDataInventoryEvent -= OnReloadInventoryEvent;
        _inventoryManager.ReloadEquippedSkinEvent -= ReloadEquippedSkin;
        _inventoryManager.EquipInventoryEvent -= EquipSkinAction;
    }

    private void LoadEquipDetailAndTabHat()
    {
        _inventoryManager.GetSkinCollection();
        Gender = _inventoryManager.gender;
        // Muted, since nobody tapped. Each LoadDataInventoryEvent leads back to the hats, whatever
        // tab was open.
        TabClicked(TypeSkin.hat, true);
    }

    private void OnReloadInventoryEvent()
    {
        // Both are kept before TabClicked, which may replace the list and set the sort toggle by
        // the filter.
        var (shown, dearestFirst) = (allItemsSkin, sortToggle.Chosen);
        TabClicked(tab_current_, true);
        if (!Object.Active)
            return;

        // whoever is choosing finds everything where it was, also what he has just bought
        sortToggle.Choose(dearestFirst);
        // Skins still listed keep their old order and new ones follow: A, B, C shown and B, A, D
        // read anew give A, B, D. This takes effect because TabClicked only schedules LoadScroll,
        // which reads the field ListDelay later.
        allItemsSkin = [.. shown.Intersect(allItemsSkin).Union(allItemsSkin)];
    }

    private void ReloadEquippedSkin() => Gender = _inventoryManager.gender;

    private void ReloadDataWithAddressable(string label) => ReloadDataInventory();

    private void ChangeGender(GenderSkin gender)
    {
        // Ends first, while _gender still names the figure that is trying things on.
        EndTrying();
        _inventoryManager.SetGender(gender);
        Gender = gender;
        TabTypeSkinClicked(tab_current_);
    }

    /// <summary>
    /// Depends on both gender and tab, so the Gender setter and TabClicked both call it. With 3
    /// sets owned, the number shows on every tab and the kind's name disappears only over the sets;
    /// with none, the number's parent is hidden and the name stays.
    /// </summary>
    private void ShowOwnedSets()
    {
        var owned = _inventoryManager.GetNbOfOwnedSkinSet(_gender);
        _txtNbOfSkinSetOwned.Object.Parent!.SetActive(owned > 0);
        _txtNbOfSkinSetOwned.Value = owned.ToString(CultureInfo.CurrentCulture);
        // over the list of the sets, their number says the same
        _txtKind.Object.SetActive(owned == 0 || tab_current_ != TypeSkin.skinSet);
    }

    // more room for the figure
    private void SwitchTopUI()
    {
        _isTopUIVisible = !_isTopUIVisible;
        topUIOnImg.SetActive(_isTopUIVisible);
        topUIOffImg.SetActive(!_isTopUIVisible);
        foreach (var part in new[] { setABtn.Object.Parent!, maleBtn.Object, femaleBtn.Object, tryOutBtn.Object })
            part.SetActive(_isTopUIVisible);
        // The filter and buy buttons can't simply follow the switch, as they also depend on the
        // tab and on what is tried on, so their own methods decide.
        OfferFilter();
        OfferTried();
    }

    /// <summary>Puts a skin on or takes it off: of the outfit, or only for a look.</summary>
    private void OnEquippedItemSkin(ItemSkin itemSkin)
    {
        if (isViewSkin)
            TryOn(itemSkin);
        else
            Wear(itemSkin);
    }

    /// <summary>
    /// Changes no figure itself. Bought skins come through here too, so one for the other gender
    /// brings the notice instead of being put on.
    /// </summary>
    private void Wear(ItemSkin itemSkin)
    {
        if (Fits(itemSkin))
            _inventoryManager.EquipItemSkin(setSkinQuipment_, itemSkin, _gender);
        else
            Notices.Show("This doesn't fit this figure.", 1.5f);
    }

    /// <summary>
    /// Whole widens a set whose ids all lie in one zodiac box by the owned skins of that box: with
    /// a, b, c, d in the box, the set a, b and c owned, it gives a, b, c. An empty set matches no
    /// box. ToList settles the choice before the first skin goes on, as each change of the outfit
    /// could alter the answer for the next.
    /// </summary>
    private void OnSkinSetEquiped(IReadOnlyList<ItemSkin> skins)
    {
        // a second time would take it off
        foreach (var skin in Whole(skins).Where(skin => isViewSkin || !_inventoryManager.CheckRemoveItem(skin, _gender)).ToList())
            OnEquippedItemSkin(skin);
    }

    // signs share their wings, their scenes and what they hold with others
    private IEnumerable<ItemSkin> Whole(IReadOnlyList<ItemSkin> set) =>
        ZodiacCollection.Boxes.Values.FirstOrDefault(box => set.Count > 0 && set.All(skin => box.lsSkinId?.Contains(skin.item_id) == true)) is { lsSkinId: { } parts }
            ? set.Union(_inventoryManager.lsItemSkins.Where(skin => skin.is_owned && parts.Contains(skin.item_id)))
            : set;

    // every wardrobe, and home, shows what was put on
    private void EquipSkinAction(ItemSkin itemSkin, bool isRemoveSkin)
    {
        // The event isn't tied to this wardrobe's figure, so a skin of the other gender is passed
        // over.
        if (!Fits(itemSkin))
            return;
        // a tombstone waits for its day
        if (itemSkin.item_type != TypeSkin.tombstone)
            foreach (var figure in new[] { character_prefab, characterPrefab_Home }.Where(static figure => figure.Exists()))
                if (isRemoveSkin)
                    figure!.RemoveSkin(itemSkin.item_id);
                else
                    figure!.LoadSkin(itemSkin.item_id);
        // An empty id clears the marks, except among the hats, where Shown turns it into the bare
        // hair. Over the sets the id is ignored and the marks are read from the outfit.
        Select(isRemoveSkin ? "" : itemSkin.item_id);
    }

    /// <summary>
    /// Listing, wearing and the event handler share this rule, so what is listed can also be worn
    /// by the figure on show.
    /// </summary>
    private bool Fits(ItemSkin skin) => skin.gender == GenderSkin.both || skin.gender == _gender;
}
