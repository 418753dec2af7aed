/*
 * Reads the bag when it is created, then redraws the list when a tab, a signal or a balance
 * changes. OnCreate wires the tabs and listeners and starts GetBag; later changes end in
 * OnItemDataChanged, which rebuilds _lsItemInBag from GlobalData and hands it to the table in rows
 * of three. Until the bag has been read, _isDataReady holds the pages back.
 */
namespace Duskhollow;

/// <summary>The player's bag. What is used elsewhere leads there; effects are put on here; the rest opens its own dialog.</summary>
public sealed partial class BagPopup : BasePopup
{
    private const string TAG = nameof(BagPopup);
    private const int numberOfCellsPerRow = 3;
    private const float ReadyCheckSeconds = 0.3f;

    [FromTemplate] private Tab[] _lsTabs = null!;
    [FromTemplate] private List tableView = null!;
    [FromTemplate] private Pattern<TripleCellItemBag> tripleCellItemBag = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    /// <summary>
    /// Ids registered with CurrencyManager, in the exact form used there. Add succeeds once per id,
    /// so rebuilding the list doesn't register twice, and OnDestroyed can unregister the same ids.
    /// </summary>
    private readonly HashSet<string> heard = [];
    private List<BagItemUiData> _lsItemInBag = [];
    private BagTab _currentTab;
    private bool _isDataReady;
    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    /// <summary>Opens a page, as soon as the bag is there.</summary>
    public void SetData(BagTab tab) => Start(async routine =>
    {
        while (!_isDataReady)
            await routine.Seconds(ReadyCheckSeconds);
        _lsTabs[(int)tab].Click();
    });

    protected override void OnCreate()
    {
        base.OnCreate();
        _requireManagerData = IBaseItemBag.RequireManagerData.Find();
        for (var i = 0; i < _lsTabs.Length; i++)
        {
            // A tab's position in the template must equal its BagTab value. The variable lives
            // inside the loop so that each handler keeps its own tab; capturing i would give them
            // all the final count.
            var tab = (BagTab)i;
            _lsTabs[i].Clicked += () =>
            {
                // A click starts the page at the top; refreshes call Turn directly and skip this.
                tableView.ScrollPosition = 0;
                Turn(tab);
            };
        }

        this.RegisterListener<CoupleDataUpdateSignal>(OnCoupleUpdated);
        this.RegisterListener<PlayfabPlayerData>(OnPlayerRead);
        GetBag();
    }

    protected override void OnDestroyed()
    {
        foreach (var id in heard)
            CurrencyManager.Instance.UnregisterUpdateEvent(id, OnItemDataChanged);
    }

    private async void GetBag()
    {
        _goLoading.SetActive(true);
        var answer = await this.Still(Playfab.PlayerService.GetInventoryData());
        _goLoading.SetActive(false);
        if (answer != "ok")
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), answer);
            return;
        }

        // Set before Turn, which loads nothing while this is false.
        _isDataReady = true;
        Turn(_currentTab);
    }

    // the ring of a declined proposal is back
    private void OnCoupleUpdated(CoupleDataUpdateSignal signal) => Turn(_currentTab);

    // what is worn stands in that record
    private void OnPlayerRead(PlayfabPlayerData player) => Turn(_currentTab);

    private void Turn(BagTab tab)
    {
        _currentTab = tab;
        if (_isDataReady)
            OnItemDataChanged(0);
    }

    // a balance has changed, or the bag was read anew
    private void OnItemDataChanged(int quantity)
    {
        _lsItemInBag = LoadDataItem(GlobalData.Get<BagData>());
        foreach (var item in _lsItemInBag)
        {
            var id = item.type == BagItemType.FRAGMENT ? item.itemId : item.itemId.ToLowerInvariant();
            if (heard.Add(id))
                CurrencyManager.Instance.RegisterUpdateEvent(id, OnItemDataChanged);
        }

        LoadItemsDataToUI();
    }

    private void LoadItemsDataToUI()
    {
        // OrderBy is stable, so things of equal rarity keep the order of LoadDataItem.
        var sorted = _lsItemInBag.OrderBy(static item => item.rare).ToList();
        // The number of rows is rounded up: 7 things give (7 + 2) / 3 = 3 rows, starting at 0, 3
        // and 6, and an empty bag gives 2 / 3 = 0 rows.
        tableView.Show(
            [.. Enumerable.Range(0, (sorted.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow)],
            (row, number) => row.SetData(sorted, number * numberOfCellsPerRow, Admin.playerData, OnEquipableSelected, _requireManagerData, isOwned: true),
            tripleCellItemBag);
    }
}
