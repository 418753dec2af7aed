using System.Globalization;

namespace Duskhollow;

/// <summary>Sells at once everything that the player tries on and doesn't own.</summary>
public sealed class BuySkinsTryPopup : BasePopup
{
    private const int numberOfCellsPerRow = 3;

    [FromTemplate] private List _tableView = null!;
    [FromTemplate] private Pattern<TripleCellBuySkinTryCollectionRow> TripleCellCollectionRowTemplate = null!;
    [FromTemplate] private Text _totalTxt = null!;
    [FromTemplate] private Image _currencyIcon = null!;
    [FromTemplate] private Button _buyBtn = null!;

    private List<ItemSkin> allItemsSkin = [];
    private IBuyStrategy _buyStrategy = new BuySkinWithGem();
    private int _priceTotal;
    private string money = Currency.GEM;

    private Action<IReadOnlyList<ItemSkin>>? _buySuccess;
    private Action<IReadOnlyList<ItemSkin>>? _buyFailed;
    private IBuyStrategy.RequireManagerData managers = null!;

    public void SetData(IReadOnlyList<ItemSkin> itemSkins, IBuyStrategy buyStrategy, Action<IReadOnlyList<ItemSkin>>? cbBuySuccess, Action<IReadOnlyList<ItemSkin>>? cbBuyFailed)
    {
        _buyBtn.Interactable = itemSkins.Count > 0;
        (_buyStrategy, _buySuccess, _buyFailed) = (buyStrategy, cbBuySuccess, cbBuyFailed);
        allItemsSkin = [.. itemSkins.Where(static skin => skin is { is_owned: false, shopType: ShopType.Normal })];
        ShowRows();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        managers = IBuyStrategy.RequireManagerData.Find();
        _buyBtn.Clicked += BuyClicked;
    }

    private void ShowRows()
    {
        var rows = Enumerable.Range(0, (allItemsSkin.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow).ToList();
        _tableView.Show<TripleCellBuySkinTryCollectionRow, int>(
            rows, (row, number) => row.SetData(allItemsSkin, number * numberOfCellsPerRow, _buyStrategy, DeleteSkin), TripleCellCollectionRowTemplate);
        _priceTotal = allItemsSkin.Sum(_buyStrategy.PriceOf);
        if (allItemsSkin is [var first, ..])
            money = _buyStrategy.MoneyOf(first);
        _currencyIcon.Sprite = _assetsManager.GetIcon(money.ToLowerInvariant());
        _totalTxt.Value = Utilities.GetLocalize("total") + ":  " + _priceTotal.ToString("N0", CultureInfo.CurrentCulture);
    }

    private void BuyClicked()
    {
        if (!managers.currencyManager.HasEnough(money, _priceTotal))
        {
            Refuse(money == Currency.GEM ? "NOT_ENOUGH_GEM" : "NOT_ENOUGH_MONEY");
            return;
        }

        if (allItemsSkin.Count == 0)
        {
            Refuse("ERROR_BUY_SKIN");
            ClosePopup();
            return;
        }

        _buyBtn.Interactable = false;
        _buyStrategy.BuySkin(allItemsSkin, Sold, Failed, managers);

        void Sold(IReadOnlyList<ItemSkin> skins)
        {
            // what was only tried on until now is put on
            InventoryViewController.isViewSkin = false;
            _buySuccess?.Invoke(skins);
            InventoryViewController.isViewSkin = true;
            ClosePopup();
        }

        void Failed(IReadOnlyList<ItemSkin> skins)
        {
            _buyFailed?.Invoke(skins);
            _gameInstaller.GetManager<SoundManager>().PlaySound(AUDIOLIST.not_ready);
            ClosePopup();
        }
    }

    private void Refuse(string reason)
    {
        Notices.Show(reason);
        _gameInstaller.GetManager<SoundManager>().PlaySound(AUDIOLIST.not_ready);
    }

    private void ClosePopup()
    {
        if (this.Exists())
            Hide();
        managers.inventoryManager.ReloadDataInventory();
    }

    private void DeleteSkin(ItemSkin skin)
    {
        allItemsSkin.Remove(skin);
        if (allItemsSkin.Count == 0)
            Hide();
        else
            ShowRows();
    }
}
