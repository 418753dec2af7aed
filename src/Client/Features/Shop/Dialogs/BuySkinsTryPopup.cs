/*
 * Lists skins in rows of three with their total price, and buys what is left in the list in one
 * go. SetData takes the skins, a strategy that knows price and currency, and the function that
 * does the buying. ShowRows rebuilds rows and total from allItemsSkin, and runs again whenever
 * DeleteSkin takes one out. BuyClicked checks the balance, awaits the purchase and closes through
 * ClosePopup.
 */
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

    private Func<IReadOnlyList<ItemSkin>, Task<bool>> buy = null!;

    /// <param name="buy">Buys them, and tells whether it has worked.</param>
    public void SetData(IReadOnlyList<ItemSkin> itemSkins, IBuyStrategy buyStrategy, Func<IReadOnlyList<ItemSkin>, Task<bool>> buy)
    {
        _buyBtn.Interactable = itemSkins.Count > 0;
        (_buyStrategy, this.buy) = (buyStrategy, buy);
        // A list of its own, since DeleteSkin removes from it and the caller's list must stay
        // whole.
        allItemsSkin = [.. itemSkins];
        ShowRows();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _buyBtn.Clicked += BuyClicked;
    }

    private void ShowRows()
    {
        // Rounds up, so a row that isn't full still shows: 7 skins give (7 + 2) / 3 = 3 rows,
        // starting at 0, 3 and 6.
        var rows = Enumerable.Range(0, (allItemsSkin.Count + numberOfCellsPerRow - 1) / numberOfCellsPerRow).ToList();
        _tableView.Show<TripleCellBuySkinTryCollectionRow, int>(
            rows, (row, number) => row.SetData(allItemsSkin, number * numberOfCellsPerRow, _buyStrategy, DeleteSkin), TripleCellCollectionRowTemplate);
        // Prices are added into one number, and the currency is taken from the first skin, so the
        // skins must share one currency.
        _priceTotal = allItemsSkin.Sum(_buyStrategy.PriceOf);
        if (allItemsSkin is [var first, ..])
            money = _buyStrategy.MoneyOf(first);
        _currencyIcon.Sprite = Assets.GetIcon(money.ToLowerInvariant());
        _totalTxt.Value = Utilities.GetLocalize("total") + ":  " + _priceTotal.ToString("N0", CultureInfo.CurrentCulture);
    }

    private async void BuyClicked()
    {
        if (!CurrencyManager.Instance.HasEnough(money, _priceTotal))
        {
            Refuse(_buyStrategy is BuySkinForMoney shop ? shop.NotEnough : "NOT_ENOUGH_MONEY");
            return;
        }

        if (allItemsSkin.Count == 0)
        {
            Refuse("ERROR_BUY_SKIN");
            ClosePopup();
            return;
        }

        _buyBtn.Interactable = false;
        // A failed purchase only adds a sound here; the dialog closes either way.
        if (!await buy(allItemsSkin))
            Sounds.PlaySound(AUDIOLIST.not_ready);
        ClosePopup();
    }

    private void Refuse(string reason)
    {
        Notices.Show(reason);
        Sounds.PlaySound(AUDIOLIST.not_ready);
    }

    private void ClosePopup()
    {
        // The dialog may have gone during the purchase. The inventory is reloaded even then.
        if (this.Exists())
            Hide();
        GameInstaller.Instance.GetManager<InventoryManager>().ReloadDataInventory();
    }

    private void DeleteSkin(ItemSkin skin)
    {
        allItemsSkin.Remove(skin);
        // the next one comes into its place
        Game.Current.Pointer.Answer();
        // Nothing has been bought on this way out, so it hides directly, without the reload in
        // ClosePopup.
        if (allItemsSkin.Count == 0)
            Hide();
        else
            ShowRows();
    }
}
