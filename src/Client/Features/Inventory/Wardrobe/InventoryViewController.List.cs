namespace Duskhollow;

// The list below the figure: the skins of one part, or whole sets.
public sealed partial class InventoryViewController
{
    private const int numberOfCellsPerRow = 4;
    private const float ListDelay = 0.1f;

    [FromTemplate] private Dictionary<TypeSkin, Tab> tabs = [];
    [FromTemplate] private Text _txtKind = null!;
    [FromTemplate] private List tableView = null!;
    [FromTemplate] private Pattern<TripleCellSkinCollectionRow> skinRowPrefab = null!;
    [FromTemplate] private Pattern<SkinSetCellViewController> skinSetPrefab = null!;

    private TypeSkin tab_current_;
    private List<ItemSkin> allItemsSkin = [];
    private List<ItemSkin> lsShowSkin = [];

    // what the list showed last: the same thing again keeps its place
    private (TypeSkin, GenderSkin) listed = (TypeSkin.unknown, GenderSkin.both);

    /// <summary>Opens the list of a part, or that of the sets.</summary>
    public void TabClicked(TypeSkin typeSkin, bool isMute)
    {
        tab_current_ = typeSkin;
        _txtKind.Value = ItemSkin.KindOf(typeSkin);
        ShowOwnedSets();
        foreach (var (type, tab) in tabs)
            tab.Choose(type == typeSkin);
        OfferFilter();
        if (typeSkin == TypeSkin.skinSet)
        {
            Cancel(LoadScroll);
            Later(LoadSkinSetScrollerData, ListDelay);
            return;
        }

        Cancel(LoadSkinSetScrollerData);
        ApplyFilter(_inventoryFilterSetting);
        if (!isMute)
            Sounds.PlaySound(AUDIOLIST.btn_tap);
    }

    /// <summary>The same as a tap on the tab.</summary>
    public void TabTypeSkinClicked(TypeSkin typeSkin) => tabs.GetValueOrDefault(typeSkin)?.Click();

    /// <summary>What the outfit on show has on the open part; while trying on, that is the one that the figure tries.</summary>
    public string IdSkinUse() => OnShow.GetSkinByType(tab_current_);

    private SkinCharacter OnShow => (isViewSkin ? _inventoryManager.TryOutSkin : null) ?? _inventoryManager.GetSkinCharacter(setSkinQuipment_, _gender);

    private void ListenToTabs()
    {
        foreach (var (type, tab) in tabs)
            tab.Clicked += () => TabClicked(type, false);
    }

    private void LoadScroll()
    {
        LoadDataScroll();
        Select(IdSkinUse());
    }

    private void LoadDataScroll()
    {
        lsShowSkin = [.. allItemsSkin];
        tableView.Show([.. Enumerable.Range(0, (lsShowSkin.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow)], FillRow, skinRowPrefab);
        StartAtTop();
    }

    private void LoadSkinSetScrollerData()
    {
        // an event's shop has nothing of most sets
        var sets = _gender == GenderSkin.male ? _inventoryManager.lsMaleSkinSetViewData : _inventoryManager.lsFemaleSkinSetViewData;
        tableView.Show(sets.FindAll(static set => set.lsItemSkin.Count > 0), FillSet, skinSetPrefab);
        StartAtTop();
    }

    private void StartAtTop()
    {
        if (listed == (tab_current_, _gender))
            return;
        listed = (tab_current_, _gender);
        tableView.ScrollPosition = 0;
    }

    private void FillRow(TripleCellSkinCollectionRow row, int number) =>
        row.SetData(lsShowSkin, number * numberOfCellsPerRow, Shown(IdSkinUse()), _buyStrategy, BuyItemSkin, OnEquippedItemSkin);

    // among the sets, all that the figure has on carries the mark
    private void MarkParts(SceneObject sets)
    {
        foreach (var cell in sets.FindAll<CellViewItemSkin>())
            cell.ItemSkinSelected(cell.itemSkin is { } skin && OnShow.IsSkinEquipped(skin) ? skin.item_id : "");
    }

    private void FillSet(SkinSetCellViewController block, SkinSetCellViewData set)
    {
        block.SetData(set.lsItemSkin, set.data.id, IdSkinUse(), _buyStrategy, BuyItemSkin, OnEquippedItemSkin, set.data.tsExpiredNewStatus);
        MarkParts(block.Object);
        block.OnEquipSet = OnSkinSetEquiped;
        block.OnTryOutSet = OnTryOutSkinSetEquiped;
    }
}
