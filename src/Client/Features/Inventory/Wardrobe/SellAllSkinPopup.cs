/*
 * Shows what the player's spare skins are worth in fragments and sells them all in one request.
 * SetData must come first: it filters the spares, sums their worth per fragment kind for
 * PriceTotal and fills the table through LoadDataScroll. SellClicked then sends the request,
 * reports success through the callback and a notice, and ends in ClosePopup, which also reloads
 * the inventory.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Turns all spare copies into fragments.</summary>
public sealed class SellAllSkinPopup : BasePopup
{
    private const int numberOfCellsPerRow = 3;

    [FromTemplate] private List _tableView = null!;
    [FromTemplate] private Pattern<TripleCellSellAllSkinCollectionRow> TripleCellCollectionRowPrefab = null!;
    [FromTemplate] private SceneObject _goTotal = null!;
    [FromTemplate] private Text _txtCommon = null!;
    [FromTemplate] private Image _imgCommon = null!;
    [FromTemplate] private Text _txtRare = null!;
    [FromTemplate] private Image _imgRare = null!;
    [FromTemplate] private Text _txtEpic = null!;
    [FromTemplate] private Image _imgEpic = null!;
    [FromTemplate] private Button _btnSell = null!;
    [FromTemplate] private SceneObject _loadingObj = null!;

    private List<ItemSkin> allItemsSkin = [];
    private SkinDetachFragmentSetting skinDetachFragmentSetting = new();
    private InventoryManager _inventoryManager = null!;
    private Action? _buySuccess;

    public void SetData(InventoryManager service, IReadOnlyList<ItemSkin> spares, SkinDetachFragmentSetting table, Action? cbSuccess)
    {
        (_inventoryManager, skinDetachFragmentSetting, _buySuccess) = (service, table, cbSuccess);
        // Counts the spares before the filter below, so the button also works when only clan skins
        // are left; SellClicked answers that case with an error notice.
        _btnSell.Interactable = spares.Count > 0;
        allItemsSkin = [.. spares.Where(static skin => skin is { is_owned: true, shopType: not ShopType.Clan })];
        _goTotal.SetActive(allItemsSkin.Count > 0);
        // Rarities that share a fragment kind fall into one sum: 3 copies at a unit price of 20
        // add 60 to their kind.
        PriceTotal(allItemsSkin.GroupBy(static skin => CellViewSellItemSkin.FragmentOf(skin.rarity), skin => skin.quantity * CellViewSellItemSkin.UnitPrice(skin.rarity, table))
            .ToDictionary(static group => group.Key, static group => group.Sum()));
        LoadDataScroll();
    }

    public void ClosePopup()
    {
        Hide();
        _inventoryManager.ReloadDataInventory();
    }

    protected override void OnFirstFrame() => _btnSell.Clicked += SellClicked;

    private void PriceTotal(Dictionary<Rarity, int> totals)
    {
        foreach (var (rarity, text, icon) in new[] { (Rarity.Common, _txtCommon, _imgCommon), (Rarity.Rare, _txtRare, _imgRare), (Rarity.Epic, _txtEpic, _imgEpic) })
        {
            // A kind without an entry loses both its text and its icon, so a zero is not shown.
            text.Object.SetActive(totals.ContainsKey(rarity));
            icon.Object.SetActive(totals.ContainsKey(rarity));
            text.Value = totals.GetValueOrDefault(rarity).ToString("N0", CultureInfo.CurrentCulture);
            icon.Sprite = Assets.GetIcon("frag" + rarity.ToString().ToLowerInvariant());
        }
    }

    private void LoadDataScroll()
    {
        // Rounds up so that a partly filled last row still appears: 7 skins give (7 + 2) / 3 = 3
        // rows, starting at skins 0, 3 and 6.
        _tableView.Show(
            [.. Enumerable.Range(0, (allItemsSkin.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow)],
            (row, number) => row.SetData(allItemsSkin, number * numberOfCellsPerRow, skinDetachFragmentSetting, Assets),
            TripleCellCollectionRowPrefab);
    }

    private async void SellClicked()
    {
        if (allItemsSkin.Count == 0)
        {
            Notices.Show("ERROR_SELL_SKIN", 1.5f);
            ClosePopup();
            return;
        }

        _loadingObj.SetActive(true);
        var response = await Playfab.ApiService.ExchangeDuplicateItems();
        if (!response.HasError)
        {
            // Runs before the check for the popup's existence, so the caller hears of the sale
            // even if the popup went away during the wait.
            _buySuccess?.Invoke();
            Notices.Show("SELL_SKIN_SUCCESS", 1.5f);
        }

        // The popup may be destroyed while the request runs; its objects must not be touched after
        // that.
        if (!this.Exists())
            return;
        _loadingObj.SetActive(false);
        ClosePopup();
    }
}
